/*
 * Keeps countdowns by type and shows the one for the hot-spring bath on the HUD. Each frame
 * `showTimers` first drops that timer if the player isn't bathing, then lets `update` subtract the
 * time passed and remove what has run out, and last writes the rest into the label. The label is
 * made when first needed and is held weakly, because it is a child of the HUD and can go with it.
 */
#include "gui/popups/ZELTimerDisplayMgr.h"

#include "core/Singleton.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/kit/Widgets.h"
#include "model/States.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

uint32_t nowMs() { return static_cast<uint32_t>(app().clock.steadyMs()); }

}  // namespace

bool ZELTimerDisplayMgr::MyTimer::start(int ms) {
  if (ms <= 0) return false;
  remainingMs = durationMs = ms;
  lastTickMs = nowMs();
  return true;
}

// Subtracts the time since the last call, but no more than what is left: with 10 ms left and 16
// passed, the rest is 0, not -6. The unsigned difference stays right when the 32-bit clock wraps:
// from 4294967290 to 10 it is 16.
bool ZELTimerDisplayMgr::MyTimer::update() {
  const uint32_t now = nowMs();
  const uint32_t elapsed = now - std::exchange(lastTickMs, now);
  remainingMs -= static_cast<int>(std::min(elapsed, static_cast<uint32_t>(remainingMs)));
  return remainingMs == 0;
}

ZELTimerDisplayMgr* ZELTimerDisplayMgr::getInstance() { return &singleton<ZELTimerDisplayMgr>(); }

// `ms` is tested first, because `m_timers[type]` would otherwise create an entry that was never
// started.
bool ZELTimerDisplayMgr::addTimer(TIMER_TYPE type, int ms) { return ms > 0 && m_timers[type].start(ms); }

void ZELTimerDisplayMgr::removeTimer(TIMER_TYPE type) {
  m_timers.erase(type);
  if (type == TIMER_SPA) hideSpaLabel();
}

void ZELTimerDisplayMgr::hideSpaLabel() {
  if (m_spaLabel) m_spaLabel->removeFromParent();
}

void ZELTimerDisplayMgr::update() {
  for (auto next = m_timers.begin(); next != m_timers.end();) {
    // The iterator moves on before the entry may be erased; erasing from a map leaves the other
    // iterators valid.
    auto& [type, timer] = *next++;
    if (timer.update()) removeTimer(type);
  }
}

void ZELTimerDisplayMgr::showTimers(float) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!player || !(player->hasServerState(State::Spa) || player->m_state578On)) removeTimer(TIMER_SPA);
  update();
  if (const auto spa = m_timers.find(TIMER_SPA); spa != m_timers.end())
    showSpaTimer(static_cast<uint32_t>(spa->second.remainingMs));
}

void ZELTimerDisplayMgr::showSpaTimer(uint32_t ms) {
  const ZELGameScene* const scene = ZELGameScene::getInstance();
  Node* const hud = scene ? scene->m_hud : nullptr;
  if (!hud) return;
  // A label left under an earlier HUD is removed and made again under the present one.
  if (!m_spaLabel || m_spaLabel->parent() != hud) {
    hideSpaLabel();
    const Size screen = kit::screenSize();
    // Above the other countdowns: higher up it would lie behind the buttons and the mini map.
    m_spaLabel =
        kit::addFittedLabel(*hud, "", {.size = 14, .color = kGreen, .outline = 1},
                            {screen.width - 8, 0.62f * screen.height + 4}, 0.5f * screen.width, {1, 0}, 500);
  }
  // Rounds down to whole seconds: 3725900 ms is shown as 1 hour, 2 minutes and 5 seconds.
  const uint32_t seconds = ms / 1000;
  m_spaLabel->setText(textf("Thời gian tắm suối nước nóng còn lại:%u Giờ%u Phút%u Giây", seconds / 3600 % 24,
                            seconds / 60 % 60, seconds % 60));
}
