/*
 * Runs a countdown in a dimmed box and reports the finished work according to the bar's type. A
 * bar is built hidden; StartCountDown shows it and sets the time, update takes off each frame's
 * dt, and refreshBar draws the fill and the seconds left. Cancelling, or a player who is missing
 * or dead, leads to ShutDown, which hides the bar without a message and leaves it ready for
 * another StartCountDown.
 */
#include "gui/windows/rankings/ZELGuiProgressBarDlg.h"

#include "gui/kit/Widgets.h"
#include "protocol/Rankings.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// Times up to this count as zero, which also keeps refreshBar from dividing by a zero total.
constexpr float kNoTime = 0.001f;
constexpr Rect kBar{30, 56, 320, 18};
constexpr char kButtonPicture[] = "UI/UIcommon/Frame_C07_04.png";

const char* textOfType(ZEL_PROGRESSBAR_TYPE type) {
  if (type == PROGRESSBAR_DISMANTLE) return "Đang tháo dỡ tài nguyên Thái Miếu...";
  return type == PROGRESSBAR_REPLACE ? "Đang thay tài nguyên Thái Miếu..." : "";
}

ZELGuiProgressBarDlg* openBar(int slot, ZEL_PROGRESSBAR_TYPE type) {
  auto* const bar = ZELGameGuiManager::getInstance()->openWindow<ZELGuiProgressBarDlg>({.slot = slot}, type);
  ZELGameGuiManager::raise(bar);
  return bar;
}

}  // namespace

ZELGuiProgressBarDlg* ZELGameGuiManager::AddDlgProgressBar(ZEL_PROGRESSBAR_TYPE type) {
  return openBar(0, type);
}
ZELGuiProgressBarDlg* ZELGameGuiManager::AddDlg2ProgressBar(ZEL_PROGRESSBAR_TYPE type) {
  return openBar(1, type);
}

void ZELGuiProgressBarDlg::shutDownAll() {
  // A further slot passed to openBar must be added here too, or its bar would keep running.
  for (const int slot : {0, 1})
    if (auto* const bar = ZELGameGuiManager::getInstance()->window<ZELGuiProgressBarDlg>(slot))
      bar->ShutDown();
}

bool ZELGuiProgressBarDlg::initWithType(ZEL_PROGRESSBAR_TYPE type) {
  m_barType = type;
  hide();
  kit::addDimmer(*this, 120);
  Panel& box = *kit::addBox(*this, {380, 130}, kit::screenCenter());
  kit::addBorder(box, kit::kGoldBorder);
  kit::addTextArea(box, textOfType(type), {.size = 16, .color = {255, 230, 160}}, {190, 102}, {356, 40});
  kit::addFill(box, {255, 255, 255, 40}, kBar);
  m_barFill = kit::addFill(box, {90, 190, 90, 235}, kBar);
  m_timeLabel = kit::addLabel(box, "", {.size = 13, .color = {235, 235, 235}}, {190, 65});
  kit::addButton(box,
                 {.picture = kButtonPicture,
                  .size = {130, 36},
                  .title = "Hủy",
                  .style = {.size = 15, .color = {235, 225, 195}}},
                 {190, 28}, [this] { ShutDown(); });
  startUpdates();
  // Needs m_barFill and m_timeLabel; with m_total still 0 it draws an empty bar and no text.
  refreshBar();
  return true;
}

void ZELGuiProgressBarDlg::StartCountDown(float seconds) {
  m_remaining = m_total = seconds;
  m_running = seconds > kNoTime;
  setVisible(m_running);
  refreshBar();
}

void ZELGuiProgressBarDlg::ShutDown() {
  m_running = false;
  hide();
}

void ZELGuiProgressBarDlg::update(float dt) {
  if (!m_running) return;
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!player || player->isDeadOrDying()) return ShutDown();
  const bool over = m_remaining - dt <= kNoTime;
  m_remaining = over ? 0 : m_remaining - dt;
  refreshBar();
  if (!over) return;
  // Stops first, so the report below is sent once: the next update returns at the m_running test.
  ShutDown();
  OnTimeUp();
}

void ZELGuiProgressBarDlg::refreshBar() {
  const bool timed = m_total > kNoTime;
  // With 10 seconds in total and 6 left, done is 0.4 and the fill is 128 of 320 wide.
  const float done = timed ? std::clamp(1 - m_remaining / m_total, 0.f, 1.f) : 0;
  m_barFill->setSize({done * kBar.width, kBar.height});
  m_timeLabel->setText(timed ? textf("%.1f giây", m_remaining) : "");
}

void ZELGuiProgressBarDlg::OnTimeUp() const {
  if (m_barType == PROGRESSBAR_DISMANTLE) send(TempleDismantled{});
  if (m_barType == PROGRESSBAR_REPLACE) send(TempleBricksReplaced{});
}
