/*
 * Fills a bar by the world's clock and reports to the server when the time is up. init fixes the
 * duration before addDialogData makes the bar and takes the starting second, from which update
 * derives the width anew each time.
 */
#include "older/windows/hud/KuiProgressbar.h"

#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kPanel[] = "\\Spr\\Ui3\\progressbar\\progressbar_back.spr";
constexpr char kBar[] = "\\Spr\\Ui3\\progressbar\\progressbar_bit.spr";
constexpr int kDefaultSeconds = 10;

}  // namespace

void KgameWorld::openProgressbar(const KUiJinDuTiaoInfo* info) {
  // A running bar is always closed first, so there is one at most, and null merely closes it.
  close(slot::kProgress);
  if (info) open(slot::kProgress, KuiProgressbar::create(*info));
}

bool KuiProgressbar::init(const KUiJinDuTiaoInfo& info) {
  if (!OlderDialog::init({.panel = kPanel})) return false;
  m_info = info;
  // Also keeps update from dividing by zero.
  if (m_info.seconds < 1) m_info.seconds = kDefaultSeconds;
  addDialogData();
  return true;
}

void KuiProgressbar::addDialogData() {
  if (!g_pCoreShell) return;
  m_bar = panel().add(Sprite::create(sprFrame(kBar, 0)), {10, 7});
  m_bar->setAnchor({0, 0});
  m_bar->setScale(0, 1);
  const Size size = panel().size();
  addText(withoutMarks(m_info.title), {size.width / 2, size.height - 15})->setStyle(olderText(kYellow, 14));
  m_start = ask(query::WorldSeconds{});
}

void KuiProgressbar::update(float) {
  if (!m_bar || !g_pCoreShell) return;
  const int now = ask(query::WorldSeconds{}), elapsed = now - m_start;
  // 4 of 10 seconds give a width of 0.4. The limits hold the bar within its frame when an update
  // comes late.
  m_bar->setScale(std::clamp(static_cast<float>(elapsed) / static_cast<float>(m_info.seconds), 0.f, 1.f), 1);
  if (elapsed < m_info.seconds) return;
  // Starts the next round, for a bar whose last text is 1 stays open and fills again. Without this
  // it would report in every update.
  m_start = now;
  ask(request::FinishProgress{m_info});
  if (std::atoi(m_info.texts.back().c_str()) != 1) buttonCallBackFunc();
}

void KuiProgressbar::touchedBeside(const Touch&) {
  tellPlayer("Đã dừng giữa chừng.");  // the touch may have been meant for something else
  buttonCallBackFunc();
}
