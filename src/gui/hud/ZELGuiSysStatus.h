#pragma once
// The strip at the top right of the game screen: local time, network icon, battery and ping time.
#include "engine/scene/Node.h"

namespace engine {
class Gauge;
class Label;
class Sprite;
}  // namespace engine

class ZELGuiSysStatus : public engine::Node {
 public:
  static constexpr int kPingGoodMs = 150, kPingSlowMs = 300;

  static ZELGuiSysStatus* create();
  bool init();
  void update(float dt) override;

  void refreshClock();
  void refreshBattery();
  void refreshNetwork();
  void showPing(int ms);  // negative: not measured yet
  void relayout();

 private:
  engine::Label* m_clock = nullptr;
  engine::Sprite* m_networkIcon = nullptr;
  engine::Sprite* m_batteryFrame = nullptr;
  engine::Gauge* m_batteryFill = nullptr;
  engine::Label* m_ping = nullptr;
  float m_sinceClock = 0, m_sinceBattery = 0, m_sinceNetwork = 0;
  int m_shownMinute = -1, m_shownPing = -2;
  float m_pingWidth = 0;  // of the widest text
};
