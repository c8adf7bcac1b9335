// Questions, talk, rewards and tasks of the older game, with long texts, as the server sends them.
#include "Gallery.h"
#include "OlderData.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/talk/KuiDialog.h"
#include "older/windows/talk/KuiTalkDialog.h"
#include "older/windows/talk/KuiTalkDialog1.h"
#include "older/windows/talk/Kuilaotou.h"
#include "older/windows/tasks/Kuitasktrace.h"
#include "older/windows/vn/tasks/KuiTaskInfoVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/NpcCodes.h"
#include "older/world/player/DialogState.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

// Shows the older game's questions, talk, rewards, notices and task journals with texts of the
// kind a server sends. Each page calls enter, which opens the world and sets up figure 1 for
// player 1, then creates a window and places it at the screen's corner through add. This long
// text, with colour tags, a line break and a position, is shared by the question, the talk and the
// journal.
constexpr char kLong[] =
    "<c=yellow>Trưởng làng<c>: Từ ngày <c=red>Hắc Phong trại<c> chiếm đèo, dân làng không ai dám lên núi hái "
    "thuốc. Thợ săn già họ Trần đã đi dò đường ba hôm rồi chưa thấy về, vợ con ông ấy ngày nào cũng ra đầu "
    "làng ngóng trông.\nNgươi hãy đến <c=green>Đông Giao<c> (208/207), hỏi người gác cổng xem có ai gặp ông "
    "ấy không, rồi theo lối mòn bên suối mà tìm. (:05) Nhớ mang theo thuốc!";

void enter() {
  openOlderWorld();
  // The player points to figure slot 1, and the figure holds the same number. The two must agree.
  Player[1].m_nNpcIndex = 1;
  Npc[1].m_Index = 1;
  // Applies to all pages here, not only to the one about death, since they share this function.
  Npc[1].m_Doing = Doing::kRevive;
}

// Builds a question with any number of answers by going round the six texts: 24 answers use each
// text four times, and 0 leaves the list empty.
KUiQuestionAndAnswer question(size_t answers) {
  constexpr const char* kAnswers[] = {"Ta nhận lời, xin trưởng làng cứ yên tâm",
                                      "Đường đến Đông Giao đi thế nào?",
                                      "Mua thuốc",
                                      "Hắc Phong trại có bao nhiêu người, ai cầm đầu?",
                                      "Để ta suy nghĩ thêm",
                                      "Cáo từ"};
  KUiQuestionAndAnswer asked{.question = kLong};
  for (size_t i = 0; i < answers; ++i) asked.answers.push_back({kAnswers[i % std::size(kAnswers)]});
  return asked;
}

// A window that could not be created is left out instead of being added as null.
void add(Node& area, Node* window) {
  if (window) area.add(window, area.toOwn({0, 0}));
}

// Takes the base type, so both editions' journals get the same three entries. The check for null
// comes first because the entries are added through the pointer.
void showJournal(Node& area, KuiTaskInfo* journal) {
  if (!journal) return;
  add(area, journal);
  // The entries are numbered 0, 1 and 2 in the last argument. Only the third passes true.
  journal->addmsgInfo("<c=yellow>Tìm thợ săn mất tích<c>", false, 0);
  journal->addmsgInfo(kLong, false, 1);
  journal->addmsgInfo("<c=green>Đã hỏi người gác cổng: 0/1<c>", true, 2);
}

const gallery::Page kPages[] = {
    {"Older question",
     [](Node& area) {
       enter();
       // Passed by address below. It lives until this lambda returns, which covers the whole call
       // of create.
       const KUiNpcSpr picture{npcActionSprite(0, 2), 7};
       add(area, KuiDialog::create(question(6), &picture, 30));
     }},
    {"Older question, 24 answers",
     [](Node& area) {
       enter();
       // This picture is named by its path, while the page before gets one from npcActionSprite.
       const KUiNpcSpr picture{"\\spr\\quest\\1.spr", 1};
       add(area, KuiDialog::create(question(24), &picture, 1));
     }},
    {"Older talk",
     [](Node& area) {
       enter();
       add(area, KuiTalkDialog::create({{.text = kLong}}));
     }},
    {"Older reward",
     [](Node& area) {
       enter();
       add(area,
           Kuilaotou::create({.values = {1, 2, 3},
                              .title = "Ngươi đã tìm được thợ săn họ Trần và đưa ông ấy về làng bình an. "
                                       "Dân làng góp được ít quà mọn, hãy chọn lấy một phần thưởng."}));
     }},
    {"Older death",
     [](Node& area) {
       enter();
       add(area, KuiTalkDialog1::create("Bạn đã trọng thương", KuiTalkDialog1::Death, 0, "", {}));
     }},
    {"Older invitation",
     [](Node& area) {
       enter();
       add(area,
           KuiTalkDialog1::create("PhongVân mời bạn vào tổ đội", KuiTalkDialog1::TeamInvitation, 1, "", {}));
     }},
    {"Older journal",
     [](Node& area) {
       enter();
       showJournal(area, KuiTaskInfoVN::create());
     }},
    {"Older journal, plain", [](Node& area) {
       enter();
       showJournal(area, KuiTaskInfo::create());
       Kuitasktrace* const tracker = Kuitasktrace::create();
       // The journal is on the page by now, so without a tracker the page still shows that.
       if (!tracker) return;
       add(area, tracker);
       tracker->addmsgIntolist("<c=cyan>Diệt lợn rừng<c> <c=yellow>Lợn rừng đã diệt: 3/5<c>", 1);
     }}};

}  // namespace
