// The edition's guide: only the rankings have a button.
#include "core/UiSound.h"
#include "older/windows/guide/KuiCometoMap.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

// kPages holds makers that take only a size, so this wrapper and the next one supply the settings
// file that the shared makers also need.
GuidePage* makeMaps(engine::Size size) {
  return makeMapPage(size, "\\update10\\Ui\\Ui3\\uiactivityguide\\recommendmap_vn.ini");
}
GuidePage* makeEvents(engine::Size size) {
  return makeEventPage(size, "\\update10\\settings\\task\\tasklist.ini");
}

// Ties the name of each button to the function that makes its page.
constexpr KuiCometoMap::Page kPages[] = {{"Btn_Event_TopServer", makeRankingPageVN, 60},
                                         {"Btn_Event_GetOnline", makeAwardPage},
                                         {"Btn_Event_Teleport", makeMaps},
                                         {"Btn_Event_EventAnnounce", makeEvents},
                                         {"Btn_Event_WarReport", makeBattlePage}};

}  // namespace

// The button name given here repeats the first entry of kPages, so rename both together. The pages
// themselves come in as the last value.
const KuiCometoMap::Edition kGuideVN{"\\spr\\Ui3\\activityguide\\activityguideui.spr",
                                     "\\ui\\task\\btn_cancel_small.spr",
                                     1.3f,
                                     "ui/logo.png",
                                     "Btn_Event_TopServer",
                                     kPages};

void KgameWorldVN::huodongCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  // During a trade the click is still heard, but no guide is created or opened.
  if (!Player[1].CheckTrading()) open(slot::kGuide, KuiCometoMap::create(kGuideVN));
}
