// Talk, tasks and their rewards in the older game, and the task journal of both editions.
#include "older/windows/game/KgameWorld.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Plays through conversations and tasks twice: at length in the older edition, and as a shorter
// way through the journal of the plain one. In the first, a cook's riddle is followed by a visit
// to the smith and a boar hunt, and both tasks are paid by the village elder at the end. Texts on
// the screen serve as keys and as proof of progress, while positions, money and experience are
// read from the client's globals. The parts depend on each other's tasks and on where the
// character has been led.
constexpr char kElder[] = "Trưởng làng";

// Accepts the visit to the smith, then speaks to the elder again to hear the direction. trace
// needs this task in the journal.
void takeTask(Player& player) {
  older::visit(player, "elder", kElder);
  player.checkpoint("question", "Kể chuyện về thành này");
  player.tap("Nhận việc");
  player.tap("Thăm thợ rèn");
  player.checkpoint("task offered", "Xin nhận việc");
  player.tap("Xin nhận việc");
  player.checkpoint("talk", "trông cậy vào ngươi");
  player.tap("trông cậy vào ngươi");
  // The talk has to be gone before the elder is tapped, or the tap would come while the old text
  // is still shown.
  player.waitUntilGone("trông cậy vào ngươi");
  older::tapFigure(player, kElder);
  player.tap("Hỏi lại việc đã nhận");
  player.checkpoint("the elder says where to go", "phía tây quảng trường");
  player.tap("phía tây quảng trường");
}

void trace(Player& player) {
  g_GameWorld->mTaskCallback(nullptr);
  player.tap("Dân trong thành");
  player.tap("Thăm thợ rèn");
  player.checkpoint("journal", "Đã gặp thợ rèn");
  player.tap("track");
  player.tap("close");
  player.checkpoint("tracker", "Đã gặp thợ rèn");
  player.tap("Đã gặp thợ rèn");
  // First the start of the way is awaited, then its end. Without the first check, the second could
  // pass at once because nobody is following a way yet.
  player.checkSoon("its line leads to the goal", [] { return g_fp->isFollowing(); });
  player.waitUntil("the character is there", [] { return !g_fp->isFollowing(); });
}

void helpTheCook(Player& player) {
  constexpr char kCook[] = "Đầu bếp";
  older::visit(player, "innkeeper", kCook);
  player.tap("Giúp nấu canh");
  player.checkpoint("a meal is cooked", "Đang nấu canh");
  player.waitFor("older-progress", 1);
  older::tapFigure(player, kCook);
  player.tap("Đố vui");
  // Three chickens have two legs each, which makes 6.
  player.fill("amount", "6");
  player.checkpoint("a riddle", "Ba con gà có mấy chân?");
  // Read before the answer is sent, so that any rise counts as the pay.
  const int money = ::Player[1].m_ItemList.GetMoneyAmount();
  player.tap("confirm");
  player.checkSoon("a solved riddle pays", [&] { return ::Player[1].m_ItemList.GetMoneyAmount() > money; });
}

void talk(Player& player) {
  older::enterWorld(player);
  player.tell("freeze on");
  helpTheCook(player);
  takeTask(player);
  trace(player);
  // No visit is needed, as trace has already brought the character to the smith.
  older::tapFigure(player, "Thợ rèn");
  player.tap("Trưởng làng gửi lời chào");
  player.checkpoint("the tracker follows the task", "Về báo trưởng làng");

  older::visit(player, "elder", kElder);
  player.tap("Nhận việc");
  player.tap("Diệt lợn rừng");
  player.tap("Xin nhận việc");
  player.tap("trông cậy vào ngươi");
  player.tell("older-task PhongVân 0 5");
  older::tapFigure(player, kElder);
  player.tap("Báo đã xong việc");
  player.checkpoint("reward", "Diệt lợn rừng: đã xong");
  // Both values are taken before the first reward. The 5000 in the last check is therefore the sum
  // that the two rewards bring together, not the second one alone.
  const int experience = ::Player[1].m_nExp, money = ::Player[1].m_ItemList.GetMoneyAmount();
  player.tap("reward_2");
  // The change in experience shows that the first reward has been booked before the second is
  // chosen.
  player.waitUntil("the reward is paid", [&] { return ::Player[1].m_nExp != experience; });
  player.checkpoint("the other task's reward", "Thăm thợ rèn: đã xong");
  player.tap("reward_1");
  player.checkSoon("each task brings its reward",
                   [&] { return ::Player[1].m_ItemList.GetMoneyAmount() == money + 5000; });
}

const Scenario kTalk{610, "older-talk", {{.play = talk, .game = Game::Older}}};

// Starts from a task that hasn't been accepted yet: its tracked line leads to the elder, who gives
// it out. Once it is accepted, the line has another text, and a tap on that leads out of the town
// to the field.
void plainJournal(Player& player) {
  player.tap(older::kStart);
  player.tap("Miền Bắc");
  player.tap("Trúc Xanh");
  player.see(older::kLogIn);
  older::fillForm(player, "beginner", "demo");
  player.tap(older::kLogIn);
  player.see("TiểuLong");
  player.tap(older::kConfirm);
  player.tap("trace");  // shows the keys of the functions
  player.tap("task");
  player.tap("Dân trong thành");
  player.tap("Diệt lợn rừng");
  player.checkpoint("plain journal", "Chưa nhận");
  player.tap("track");
  player.tap("close");
  player.checkpoint("plain tracker", "Chưa nhận");
  player.tap("Chưa nhận");
  player.waitUntil("its line has led to the elder", [] { return !g_fp->isFollowing(); });
  older::tapFigure(player, kElder);
  player.tap("Nhận việc");
  player.tap("answer_0");
  player.tap("Xin nhận việc");
  player.tap("trông cậy vào ngươi");
  player.tap("Lợn rừng đã diệt");
  // The arrival is recognised by the number of the map, since the goal lies outside the one where
  // the way began.
  player.checkSoon("its line leads to another map",
                   [] { return SubWorld->m_SubWorldID == realm::kOlderField; });
  player.checkpoint("among the boars", "Đông Giao");
}

const Scenario kPlain{609, "older-plain-journal", {{.play = plainJournal, .game = Game::OlderPlain}}};

}  // namespace
}  // namespace tour
