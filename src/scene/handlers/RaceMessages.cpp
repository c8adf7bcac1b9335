// The bicycle race and the hot spring.
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/race/ZELGuiBikeDlg.h"
#include "gui/popups/ZELTimerDisplayMgr.h"
#include "protocol/Handlers.h"
#include "protocol/PumpMessages.h"
#include "protocol/Race.h"
#include "scene/handlers/Handlers.h"

namespace {

// The result is dereferenced at once, so AddBike has to return a window here.
ZELGuiBikeDlg& raceHud() { return *ZELGameGuiManager::getInstance()->AddBike(); }

const Handler kHandlers[] = {
    on<RaceCardGiven>([](const RaceCardGiven& card) { raceHud().Additem(card.baseId); }),
    on<RaceState>([](const RaceState& race) {
      // Only the value 1 means running. The HUD is cleared on every change of state, at the start
      // as well as at the end.
      raceHud().SetRaceActive(race.running == 1);
      raceHud().Clear();
    }),
    on<RaceWaypoint>([](const RaceWaypoint& next) { raceHud().SetNavArrow(next.x, next.y, next.hidden); }),
};

const Handler kHotSpringHandlers[] = {on<HotSpringTime>([](const HotSpringTime& time) {
  // The product is formed in 64 bits and then capped, so it fits the int that the timer takes. A
  // value of 90 gives 90000, while 3000000 would give 3000000000 and is cut to 2147483647.
  const uint64_t ms = std::min<uint64_t>(uint64_t{time.value} * 1000, INT32_MAX);
  ZELTimerDisplayMgr::getInstance()->addTimer(TIMER_SPA, static_cast<int>(ms));
})};

}  // namespace

bool ParseBikeMessage(const Message& message) { return dispatch(kHandlers, message); }

bool ParseMiniFuncMessage(const Message& message) { return dispatch(kHotSpringHandlers, message); }
