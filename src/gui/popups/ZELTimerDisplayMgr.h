#pragma once
#include <cstdint>
#include <map>

#include "engine/engine.h"

enum TIMER_TYPE : int { TIMER_SPA = 0 };  // the hot-spring bath

// Countdowns that are shown on the HUD.
class ZELTimerDisplayMgr {
 public:
  struct MyTimer {
    bool start(int ms);  // false, and no change, unless `ms` is positive
    bool update();       // true when the time has run out

    int remainingMs = 0;
    int durationMs = 0;
    uint32_t lastTickMs = 0;
  };

  static ZELTimerDisplayMgr* getInstance();

  bool addTimer(TIMER_TYPE, int ms);  // starts or restarts it
  void removeTimer(TIMER_TYPE);
  void showTimers(float dt);  // the HUD calls this every frame
  void update();
  void showSpaTimer(uint32_t ms);
  void hideSpaLabel();

 private:
  std::map<TIMER_TYPE, MyTimer> m_timers;
  WeakPtr<Label> m_spaLabel;
};
