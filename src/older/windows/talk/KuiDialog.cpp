#include "older/windows/talk/KuiDialog.h"

#include "core/text/Translate.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/KuiShowSprite.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/SprFrame.h"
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
constexpr int kColumns = 3, kLastRow = 6;  // the last row goes on to the right
constexpr float kMostShrinking = 1.3f;     // of an answer in one row
constexpr int kFramesPerSecond = 18;       // only in the countdown's start: each drawn frame takes one off

}  // namespace

void KgameWorld::CreatNpcDialog(KUiQuestionAndAnswer* question, KUiNpcSpr* picture, int seconds) {
  if (question) open(slot::kQuestion, KuiDialog::create(*question, picture, seconds));
}

bool KuiDialog::init(const KUiQuestionAndAnswer& question, const KUiNpcSpr* picture, int seconds) {
  if (!OlderDialog::init({.panel = kPanel})) {
    app().device.messageBox(translate(kPanel), kPanel);
    return false;
  }
  m_countdown = seconds * kFramesPerSecond;
  addQuestion(question.question);
  for (const auto& answer : question.answers) addAnswer(static_cast<int>(m_answers.size()), answer.text);
  if (picture && !picture->path.empty()) addPicture(*picture);
  if (m_countdown > kFramesPerSecond) {
    m_closeLabel = panel().add(Label::create("", olderText(kWhite, 16)), kCountdown.on(panel().size()), 1);
    showCountdown();
  }
  return true;
}

void KuiDialog::addQuestion(const std::string& text) {
  std::string rest = translate(text.c_str());
  for (size_t tab; (tab = rest.find('\t')) != std::string::npos;) rest.replace(tab, 1, "    ");
  Vec2 corner = kQuestion.on(panel().size());
  while (!rest.empty()) {
    const size_t end = std::min(rest.find('\n'), rest.size());
    RichText* const line =
        CustomRichLabel(rest.substr(0, end), _language_FontPath, 14, {kQuestionWidth, 0}, kWhite);
    rest.erase(0, end + 1);
    corner.y -= line->size().height;
    panel().add(line, corner, 1);
    corner.y -= kBetweenLines;
  }
}

void KuiDialog::addAnswer(int index, const std::string& text) {
  Sprite* const cell = Sprite::create(kAnswer);
  cell->setAnchor({0, 0});
  const Size size = cell->size();
  const int inRows = kColumns * (kLastRow - 1);
  const int column = index < inRows ? index % kColumns : index - inRows;
  const int row = index < inRows ? index / kColumns + 1 : kLastRow;
  const Vec2 fromFirst{static_cast<float>(column) * (size.width + kBetweenAnswers),
                       -static_cast<float>(row) * size.height};
  panel().add(cell, kAnswers.on(panel().size()) + fromFirst, 1);
  cell->setName(textf("answer_%d", index));
  Label* const label = Label::create(translate(text.c_str()), olderText(kWhite, 14));
  const Size inside{size.width - 14, size.height - 14};
  if (label->textSize().width <= inside.width * kMostShrinking) {
    label->shrinkToWidth(inside.width);
  } else {  // in two rows
    label->setArea(inside, Align::Centre, Align::Centre);
    label->setShrink(true);
  }
  cell->add(label, {size.width / 2, size.height / 2});
  m_answers.push_back(cell);
}

void KuiDialog::addPicture(const KUiNpcSpr& picture) {
  if (picture.frames > 1) {
    KuiShowSprite* const body = KuiShowSprite::create(picture.path, {}, {}, {.frames = picture.frames});
    const Size size = body->getShowSize();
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
  if (!m_closeLabel || m_countdown <= 0) return;
  --m_countdown;
  showCountdown();
  if (m_countdown == 0) buttonCallBackFunc();
}

void KuiDialog::touchedBeside(const Touch& touch) {
  constexpr int64_t kDoubleTapTicks = 5;
  for (size_t i = 0; i < m_answers.size(); ++i) {  // they are pictures, not buttons
    if (!m_answers[i] || !m_answers[i]->covers(touch.at)) continue;
    const int chosen = static_cast<int>(i);
    buttonCallBackFunc(m_answers[i].get());
    ask(request::ChooseAnswer{chosen});
    return;
  }
  const int64_t now = g_pCoreShell ? g_pCoreShell->GetSubGameTime() : 0;
  const bool second = m_lastTapTick >= 0 && now - m_lastTapTick <= kDoubleTapTicks;
  m_lastTapTick = second ? -1 : now;
  if (second) buttonCallBackFunc();
}
