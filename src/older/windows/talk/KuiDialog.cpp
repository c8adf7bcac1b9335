/*
 * Shows a question with its answers, a picture of the speaker and sometimes a countdown that
 * closes it. init lays out the text first, then one key for each answer, then the picture and the
 * countdown. An answer closes the window and sends its index. A question without answers is only a
 * text, which keys or a single tap beside it can close.
 */
#include "older/windows/talk/KuiDialog.h"

#include "core/text/Translate.h"
#include "engine/scene/Touches.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/KuiShowSprite.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/talk/KuiTalkDialog.h"
#include "older/world/player/DialogState.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kPanel[] = "\\update10\\spr\\ui3\\uidialog\\main_msgsel.spr";
constexpr char kAnswer[] = "ui/textbg3_2.png";
using namespace panelSize;
constexpr PanelPlace kCountdown{50, H - 20}, kQuestion{140, H - 20};
constexpr PanelPlace kBody{80, H - 124}, kPortrait{70, H - 175};  // its middle; the middle of its foot
constexpr PanelPlace kAnswers{40, H - 205};                       // the upper left corner of the first one
constexpr float kQuestionWidth = 540, kBetweenLines = 2, kBetweenAnswers = 10;
constexpr int kColumns = 3, kRows = 6;  // of answers with their full height
constexpr Size kUsualAnswer{200, 38};   // without its picture
constexpr float kMostShrinking = 1.3f;  // of an answer in one row
constexpr int kFramesPerSecond = 18;    // only in the countdown's start: each drawn frame takes one off

}  // namespace

void KgameWorld::CreatNpcDialog(KUiQuestionAndAnswer* question, KUiNpcSpr* picture, int seconds) {
  if (!question) return;
  open(slot::kQuestion, KuiDialog::create(*question, picture, seconds));
  // The talk is raised after the question has opened, so that it isn't hidden by it. If the new
  // question has answers of its own, the talk forgets the one it kept.
  auto* const talk = dialog<KuiTalkDialog>(slot::kTalk);  // what was said before
  if (!talk) return;
  talk->bringToFront();
  if (!question->answers.empty()) talk->forgetAnswer();
}

bool KuiDialog::init(const KUiQuestionAndAnswer& question, const KUiNpcSpr* picture, int seconds) {
  if (!OlderDialog::init({.panel = kPanel})) return false;
  // Counted in updates, not in seconds: 5 seconds start at 90.
  m_countdown = seconds * kFramesPerSecond;
  addQuestion(question.question);
  const int count = static_cast<int>(question.answers.size());
  for (int i = 0; i < count; ++i) addAnswer(i, count, question.answers[static_cast<size_t>(i)].text);
  m_isOnlyText = count == 0;
  if (m_isOnlyText) {
    app().touches.addMessage(*this);
    setKeys({engine::Key::Return, engine::Key::Escape});
  }
  if (picture && !picture->path.empty()) addPicture(*picture);
  // One second or less gets no label, and update then does nothing, so such a question doesn't
  // close by itself.
  if (m_countdown > kFramesPerSecond) {
    m_closeLabel = panel().add(Label::create("", olderText(kWhite, 16)), kCountdown.on(panel().size()), 1);
    showCountdown();
  }
  return true;
}

void KuiDialog::addQuestion(const std::string& text) {
  std::string rest = translate(text.c_str());
  // Each tab becomes four spaces. The loop ends because the replacement has no tab in it.
  for (size_t tab; (tab = rest.find('\t')) != std::string::npos;) rest.replace(tab, 1, "    ");
  RichText* const question = CustomRichLabel(rest, _language_FontPath, 14, {kQuestionWidth, 0}, kWhite);
  question->setRowGap(kBetweenLines);
  // The text is placed by its lower edge, so its height is taken off to keep the upper edge at
  // kQuestion however many rows it has.
  panel().add(question, kQuestion.on(panel().size()) - Vec2{0, question->size().height}, 1);
}

// Many answers are lower, so that all of them stand on the panel.
void KuiDialog::addAnswer(int index, int count, const std::string& text) {
  Button* const cell = OlderButton::create(kAnswer);
  cell->setAnchor({0, 0});
  // Up to 18 answers keep the full height. 24 need 8 rows, so each gets 6 / 8 = 0.75 of it, and 38
  // becomes 28.5.
  const int rows = std::max(kRows, (count + kColumns - 1) / kColumns);
  const float height = kRows / static_cast<float>(rows);
  // If the picture gives no width, the usual size keeps the key visible and its place computable.
  Size size = cell->size().width > 0 ? cell->size() : kUsualAnswer;
  size.height *= height;
  cell->setSize(size);
  const int column = index % kColumns, row = index / kColumns;
  // One row is added because the cell hangs from its lower left corner, while kAnswers is an upper
  // one. Answer 4 at the usual size is 210 to the right, with its lower edge 76 down.
  const Vec2 fromFirst{static_cast<float>(column) * (size.width + kBetweenAnswers),
                       -static_cast<float>(row + 1) * size.height};
  panel().add(cell, kAnswers.on(panel().size()) + fromFirst, 1);
  cell->setName(textf("answer_%d", index));
  Label* const label = Label::create(withoutMarks(text), olderText(kWhite, 14));
  const Size inside{size.width - 14, size.height - 14 * height};
  // At a width of 200 there are 186 inside, so a text up to about 241 wide is shrunk into one row.
  // A longer one would become too small and wraps instead.
  if (label->textSize().width <= inside.width * kMostShrinking) {
    label->shrinkToWidth(inside.width);
  } else {  // in two rows
    label->setArea(inside, Align::Center, Align::Center);
    label->setShrink(true);
  }
  cell->add(label, {size.width / 2, size.height / 2});
  cell->whenClicked([this, index] { choose(index); });
}

void KuiDialog::choose(int answer) {
  // Closing can drop the last other reference to this window. `keep` holds it until the function
  // is done.
  const RefPtr<Node> keep = this;
  buttonCallBackFunc();
  ask(request::ChooseAnswer{answer});
}

void KuiDialog::addPicture(const KUiNpcSpr& picture) {
  if (picture.frames > 1) {
    KuiShowSprite* const body = KuiShowSprite::create(picture.path, {}, {}, {.frames = picture.frames});
    const Size size = body->getShowSize();
    // kBody is the middle of the figure, so half its size is taken off. A single frame stands on
    // its foot instead and is anchored there.
    body->setShowPosition(kBody.on(panel().size()) - Vec2{size.width, size.height} / 2);
    panel().addChild(body, 1);
    return;
  }
  Sprite* const portrait = Sprite::create(sprFrame(picture.path, 0));
  portrait->setAnchor({0.5f, 0});
  panel().add(portrait, kPortrait.on(panel().size()), 1);
}

void KuiDialog::showCountdown() {
  m_closeLabel->setText(coreText("Label_Close") + std::to_string(m_countdown));
}

void KuiDialog::update(float) {
  // Without a label there is no countdown, and once it has reached 0 the window isn't closed a
  // second time.
  if (!m_closeLabel || m_countdown <= 0) return;
  --m_countdown;
  showCountdown();
  if (m_countdown > 0) return;
  app().touches.markClosing(panel());
  buttonCallBackFunc();
}

void KuiDialog::touchedBeside(const Touch&) {
  constexpr int64_t kDoubleTapTicks = 5;
  const int64_t now = g_pCoreShell ? g_pCoreShell->GetSubGameTime() : 0;
  // Taps at ticks 100 and 104 are a pair and close the window. With 100 and 106 the later one
  // counts as a new first tap.
  const bool second = m_lastTapTick >= 0 && now - m_lastTapTick <= kDoubleTapTicks;
  // -1 means that no tap is waiting, so a third quick tap doesn't pair with the second.
  m_lastTapTick = second ? -1 : now;
  if (second || m_isOnlyText) buttonCallBackFunc();
}
