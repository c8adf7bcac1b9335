// The bicycle race.
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/race/ZELGuiBikeDlg.h"
#include "protocol/Handlers.h"
#include "protocol/Race.h"
#include "scene/handlers/Handlers.h"

namespace {

ZELGuiBikeDlg& raceHud() { return *ZELGameGuiManager::getInstance()->AddBike(); }

const Handler kHandlers[] = {
    on<RaceCardGiven>([](const RaceCardGiven& card) { raceHud().Additem(card.baseId); }),
    on<RaceState>([](const RaceState& race) {
      raceHud().SetRaceActive(race.running == 1);
      raceHud().Clear();
    }),
    on<RaceWaypoint>([](const RaceWaypoint& next) { raceHud().SetNavArrow(next.x, next.y, next.hidden); }),
};

}  // namespace

bool ParseBikeMessage(const Message& message) { return dispatch(kHandlers, message); }
