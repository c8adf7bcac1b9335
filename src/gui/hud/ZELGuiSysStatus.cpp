/*
 * Shows the clock, network icon, battery and ping in one strip, each refreshed at its own
 * interval. `init` creates the parts and fills them once, then `update` adds up the frame time for
 * each of three timers. The clock and the ping remember what they last showed and do nothing while
 * it is unchanged. Only a new clock text moves the parts, so the first `refreshClock` also places
 * the strip and must come after all parts exist.
 */
#include "gui/hud/ZELGuiSysStatus.h"

#include <ctime>

#include "gui/hud/HudParts.h"
#include "gui/hud/ZELGuiMain.h"
#include "scene/connection/ZELNetPing.h"

namespace {

constexpr float kClockSeconds = 1, kBatterySeconds = 30, kNetworkSeconds = 0.5f;
constexpr int kLongestPingMs = 999;
constexpr float kGap = 6;
constexpr float kMiniMapWidth = 125.6f;
constexpr Vec2 kLeftMiddle{0, 0.5f};

struct PingLook {
  const char* icon;
  Color3B color;
};
constexpr PingLook kUnknown{"UI/operation_2/operation2_icon_wifi01.png", {200, 200, 200}};
constexpr PingLook kGood{"UI/operation_2/operation2_icon_wifi03.png", {60, 220, 60}};
constexpr PingLook kSlow{"UI/operation_2/operation2_icon_wifi02.png", {255, 210, 60}};
constexpr PingLook kBad{"UI/operation_2/operation2_icon_wifi01.png", {240, 60, 60}};

// Both limits are inclusive: 150 ms is still good, 151 slow and 301 bad. Unknown and bad share a
// picture and differ only in color.
const PingLook& lookOf(int ms) {
  if (ms < 0) return kUnknown;
  if (ms <= ZELGuiSysStatus::kPingGoodMs) return kGood;
  return ms <= ZELGuiSysStatus::kPingSlowMs ? kSlow : kBad;
}

// Adds the time, and starts over when the interval is reached.
bool isDue(float& elapsed, float dt, float interval) {
  elapsed += dt;
  if (elapsed < interval) return false;
  // The excess is dropped, so a long frame causes one refresh and not several.
  elapsed = 0;
  return true;
}

}  // namespace

ZELGuiSysStatus* ZELGuiSysStatus::create() { return make<ZELGuiSysStatus>(); }

bool ZELGuiSysStatus::init() {
  setName("ZELGuiSysStatus");
  m_clock = addLabel(*this, "00:00", hudSmallText(), {}, kLeftMiddle);
  m_networkIcon = add(Sprite::create(kUnknown.icon), {});
  m_batteryFrame = add(Sprite::create("UI/operation_2/operation2_icon_battery01.png"), {});
  m_batteryFill =
      m_batteryFrame->add(Gauge::create(Sprite::create("UI/operation_2/operation2_icon_battery02.png")),
                          {3, m_batteryFrame->size().height / 2}, 1);
  for (Node* part : std::initializer_list<Node*>{m_networkIcon, m_batteryFrame, m_batteryFill})
    part->setAnchor(kLeftMiddle);
  m_ping = addLabel(*this, "999ms", hudSmallText(), {}, {1, 0.5f});
  // Measured while the label holds its widest text. This fixed width is what `relayout` reserves,
  // so the neighbors stay put as the number changes.
  m_pingWidth = m_ping->size().width;

  refreshClock();
  refreshBattery();
  refreshNetwork();
  startUpdates();
  return true;
}

void ZELGuiSysStatus::update(float dt) {
  if (isDue(m_sinceClock, dt, kClockSeconds)) refreshClock();
  if (isDue(m_sinceBattery, dt, kBatterySeconds)) refreshBattery();
  if (isDue(m_sinceNetwork, dt, kNetworkSeconds)) refreshNetwork();
}

void ZELGuiSysStatus::refreshClock() {
  const std::time_t now = app().clock.wallMs() / 1000;
  std::tm local{};
  localtime_r(&now, &local);
  // Minutes since midnight, 0 to 1,439. The initial -1 never matches, so the first call always
  // draws.
  const int minute = local.tm_hour * 60 + local.tm_min;
  if (std::exchange(m_shownMinute, minute) == minute) return;
  m_clock->setText(textf("%d:%02d", local.tm_hour, local.tm_min));
  relayout();
}

void ZELGuiSysStatus::refreshBattery() {
  // Without an answer from the device the value is -1 and the bar keeps its last level.
  const float percent = app().device.ask<float>("getBatteryLevel").value_or(-1);
  if (percent >= 0) m_batteryFill->setPercent(std::round(percent));
}

void ZELGuiSysStatus::refreshNetwork() { showPing(ZELNetPing::getInstance()->m_rttMs); }

void ZELGuiSysStatus::showPing(int ms) {
  // The stored value starts at -2, so that even a first -1, "not measured", is drawn.
  if (std::exchange(m_shownPing, ms) == ms) return;
  m_networkIcon->setPicture(lookOf(ms).icon);
  m_ping->setColor(lookOf(ms).color);
  m_ping->setText(ms < 0 ? "---ms" : textf("%dms", std::min(ms, kLongestPingMs)));
}

// From right to left, beginning beside the mini map.
void ZELGuiSysStatus::relayout() {
  const Size screen = app().screen.visibleSize();
  const float u = ZELGuiMain::layoutScale();
  // This is the right edge of the ping text, which is anchored there. At a visible width of 1,024
  // it is 1,024 - 30 - 125.6 = 868.4.
  Vec2 at{screen.width - 30 * u - kMiniMapWidth, screen.height - 10.5f * u + 2};
  m_ping->setPosition(at);
  at.x -= m_pingWidth;
  for (Node* part : std::initializer_list<Node*>{m_batteryFrame, m_networkIcon, m_clock}) {
    // The other parts are anchored at their left edge, so each first moves left by the gap and its
    // own width. The clock comes last: when "9:59" grows to "10:00", only the clock shifts.
    at.x -= kGap + part->size().width;
    part->setPosition(at);
  }
}
