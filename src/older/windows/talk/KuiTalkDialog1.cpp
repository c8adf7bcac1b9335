/*
 * Puts a question on a small panel and turns the tapped key into the request that fits its kind,
 * or into a call of the stored act. Both init methods build the panel through showQuestion and
 * then add the keys, and both keys end in answer(). The notice of a death differs: it has one key,
 * hides instead of closing, and is closed by update once the character is no longer gone.
 */
#include "older/windows/talk/KuiTalkDialog1.h"

#include "engine/scene/Touches.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/player/TradeRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"

namespace {

constexpr char kPanel[] = "\\update10\\spr\\Ui3\\UiTalkDialog\\main_talk.spr";
using namespace panelSize;
// The question starts 128 left of the middle and is 256 wide, so it is centred; the two keys stand
// 70 to either side.
constexpr PanelLength kQuestionLeft = W / 2 - 128, kAgreeX = W / 2 - 70, kRefuseX = W / 2 + 70,
                      kOnlyX = W / 2;
constexpr float kQuestionWidth = 256;

}  // namespace

bool KuiTalkDialog1::showQuestion(const std::string& text, const Answers& answers) {
  // Stored before anything else because the modal setting here and the keys in addAnswer depend on
  // it.
  m_opensByItself = answers.opensByItself;
  if (!OlderDialog::init({.panel = kPanel, .modal = !m_opensByItself})) return false;
  if (!m_opensByItself) app().touches.addMessage(*this);
  const PanelPlace corner{kQuestionLeft, answers.questionTop};
  Label* const question =
      panel().add(Label::create(text, olderText(kYellow, 14)), corner.on(panel().size()), 1);
  question->setAnchor({0, 1});
  question->setArea({kQuestionWidth, 0}, Align::Center);
  return true;
}

bool KuiTalkDialog1::init(const std::string& text, int kind, uint32_t value, const std::string& name,
                          const Answers& answers) {
  if (!showQuestion(text, answers)) return false;
  // Has to be set before the keys are added: addAnswer reads it to decide whether they react to
  // Return and Esc.
  m_kind = kind;
  m_value = value;
  m_name = name;
  if (kind == Death)
    addAnswer(coreText("G_TEXT_DEATH_RETURN"), {kOnlyX, answers.keysY}, true, 12);
  else
    addAnswers(coreText(answers.agree), coreText(answers.refuse), answers.keysY);
  return true;
}

bool KuiTalkDialog1::init(const std::string& text, const std::string& agree, std::function<void()> act,
                          const Answers& answers) {
  if (!showQuestion(text, answers)) return false;
  // m_kind keeps its default OwnQuestion here, which is how answer() comes to run the act;
  // refusing only closes the window.
  m_act = std::move(act);
  addAnswers(agree, "Thôi", answers.keysY);
  return true;
}

void KuiTalkDialog1::addAnswers(const std::string& agree, const std::string& refuse, PanelLength y) {
  addAnswer(agree, {kAgreeX, y}, true);
  addAnswer(refuse, {kRefuseX, y}, false);
}

void KuiTalkDialog1::addAnswer(const std::string& text, PanelPlace at, bool agrees, float letters) {
  Button* const key = OlderButton::create("ui/textbg.png");
  key->setName(agrees ? "agree" : "refuse");
  if (m_kind != Death && !m_opensByItself) key->setKeys({agrees ? engine::Key::Return : engine::Key::Escape});
  key->setTitle(text, olderText(kWhite, letters));
  key->whenClicked([this, agrees] { answer(agrees); });
  panel().add(key, at.on(panel().size()), 1);
}

// Without an answer of the server, the player has to ask again.
void KuiTalkDialog1::hideForAWhile() {
  constexpr float kSeconds = 30;
  setVisible(false);
  // If the character lives again, update closes the window; otherwise it comes back after these 30
  // seconds.
  tasks().after(kSeconds, "show again", [this] {
    setVisible(true);
    bringToFront();
    app().touches.markUnexpected(*this);
  });
}

void KuiTalkDialog1::update(float) {
  if (m_kind == Death && !isGone(Player[1].npc())) buttonCallBackFunc();
}

void KuiTalkDialog1::answer(bool agrees) {
  // Closing may drop the last reference to this window, yet the switch below still reads its
  // members and may run m_act.
  const RefPtr<Node> keep = this;
  if (m_kind == Death)
    hideForAWhile();
  else
    buttonCallBackFunc();  // first: the act may open the next question
  switch (m_kind) {
    case Death: ask(request::Revive{}); break;
    case TeamInvitation:
      // An invitation without an asker, value 0, is closed without a reply.
      if (m_value != 0) ask(request::AnswerTeamInvitation{m_value, agrees});
      break;
    case TeamApplication: ask(request::AnswerApplicant{m_value, agrees}); break;
    case FriendRequest: ask(request::AnswerFriend{m_name, agrees}); break;
    case TradeRequest: ask(request::AnswerTrade{m_value, agrees}); break;
    case GuildApplication: ask(request::AnswerGuildApplicant{m_value, m_name, agrees}); break;
    case GuildInvitation: ask(request::AnswerGuildInvitation{m_value, m_name, agrees}); break;
    case OwnQuestion:
      if (agrees) m_act();
      break;
    default: break;
  }
}
