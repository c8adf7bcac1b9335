// Numbered operations on the map. Windows ask `g_ScenePlace` instead.
#include "older/world/figures/KNpc.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Records.h"

namespace {

using City = KPlayerTong::AttAckInfo;

// The gap from 8 to 14 belongs to the cities, which `cityOfOperation` translates.
enum Operation {
  kInfo = 0,
  kPicture = 1,
  kShow = 2,
  kPaint = 3,
  kDrag = 4,
  kFollow = 5,
  kRunTo = 6,
  kFind = 7,
  kNoCity = 15,
  kStopRun = 16
};
constexpr const char* kNone = "ÔÝÎÞ";  // "none yet", damaged by a conversion; it stays so
constexpr int kCities = 7;

int cityOfOperation(unsigned code) {  // 0: none
  // The position in this list, plus one, is the city's number: code 13 is second and gives 2, code
  // 14 is last and gives 7.
  constexpr unsigned kCodes[kCities] = {8, 13, 12, 9, 10, 11, 14};
  const auto found = std::find(std::begin(kCodes), std::end(kCodes), code);
  return found == std::end(kCodes) ? 0 : static_cast<int>(found - std::begin(kCodes)) + 1;
}

// Writes only the three city fields. A null city gives the placeholder texts and number 0.
void describe(KUiSceneTimeInfo& info, const City* city) {
  info.cityText1 = city ? city->text1 : kNone;
  info.cityText2 = city ? city->text2 : kNone;
  info.city = city ? city->number : 0;
}

const City* cityHere(const std::string& map) {
  const auto& cities = Player[1].m_cTong.m_Cities;
  // The lowest number wins if several cities list the map. `maps` is one text searched for the
  // name, so an empty name must be refused: it would be found in any city. Looking up with `find`
  // adds no entry for an unknown city.
  for (int number = 1; number <= kCities; ++number)
    if (const auto city = cities.find(number);
        city != cities.end() && !map.empty() && city->second.maps.find(map) != std::string::npos)
      return &city->second;
  return nullptr;
}

void fill(KUiSceneTimeInfo& info) {
  constexpr int kMinutes = 1440, kTicksOfMinute = 100;
  const KScenePlaceC::SceneName scene = g_ScenePlace->GetSceneNameAndFocus();
  info.name = scene.name;
  info.type = scene.type;
  info.mapId = scene.mapId;
  info.x = scene.x;
  info.y = scene.y;
  // The time of day in minutes, from 0 to 1439. A time of 150,000 is 1,500 minutes, which wraps to
  // 60, or 01:00.
  info.minute = static_cast<int>(SubWorld->m_dwCurrentTime / kTicksOfMinute % kMinutes);
  describe(info, cityHere(scene.name));
  info.cityValue1 = SubWorld->m_City.first;
  info.cityValue2 = static_cast<int>(SubWorld->m_City.second);
  info.guildText1 = SubWorld->m_MapTexts[KSubWorld::kGuildText1];
  info.guildText2 = SubWorld->m_MapTexts[KSubWorld::kGuildText2];
  info.playerName = Player[1].npc().m_Name;
  info.guildName = Player[1].m_cTong.GetTongName();
  info.taskValue = Player[1].m_cTask.GetSaveVal(TaskValue::kFaction);
}

}  // namespace

// The code decides what `parameter` is: a plain number for the map commands, a `KSceneMapInfo`
// address for `kPicture`, and a `KUiSceneTimeInfo` address for the rest. A caller that mixes them
// up makes a number be used as an address. Only `kPicture` can return something other than 0.
int KCoreShell::SceneMapOperation(unsigned code, uintptr_t parameter, int value) {
  const auto number = static_cast<int>(parameter);
  switch (code) {
    case kPicture: return parameter && g_ScenePlace->GetMapInfo(*reinterpret_cast<KSceneMapInfo*>(parameter));
    case kShow: g_ScenePlace->SetMapParam(static_cast<unsigned>(parameter), value); return 0;
    case kPaint: g_ScenePlace->PaintMap(number, value); return 0;
    case kDrag: g_ScenePlace->SetMapFocusPositionOffset(number, value); return 0;
    case kFollow: g_ScenePlace->FollowMapMove(value != 0); return 0;
    case kRunTo: g_ScenePlace->DrawGreenLine(number, value, 0); return 0;
    case kFind: g_ScenePlace->FindPos(number, value, 1); return 0;
    case kStopRun: g_ScenePlace->DelGreenLine(); return 0;
    default: break;
  }
  auto* const info = reinterpret_cast<KUiSceneTimeInfo*>(parameter);
  if (!info) return 0;
  const int city = cityOfOperation(code);
  if (code == kInfo) fill(*info);
  // The index operator adds an empty entry for a city not yet known, so the pointer is valid and
  // the window gets that entry's texts instead of the placeholder.
  if (city) describe(*info, &Player[1].m_cTong.m_Cities[city]);
  if (code == kNoCity) describe(*info, nullptr);
  return 0;
}
