// The guide of the older client with each of its pages, its maps, and the plain edition's guild windows.
#include <cstring>

#include "Gallery.h"
#include "OlderData.h"
#include "older/windows/guide/KuiCometoMap.h"
#include "older/windows/maps/KuiMaxMap.h"
#include "older/windows/maps/OlderMap.h"
#include "older/windows/unused/KuiAttackSkillsMenu.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/Battle.h"

namespace {

// As the server reports it.
void reportBattle() {
  // The last entry, with zeros, fills up the list of items.
  KUiBattleReport report{.leftCount = 42,
                         .rightCount = 38,
                         .timeLeft = 18 * 754,
                         .selfGrade = 1250,
                         .selfDeaths = 3,
                         .items = {{4, 200}, {2, 60}, {1, 500}, {12, 240}, {0, 0}}};
  report.title.set("Tống Kim đại chiến");
  // The report is copied as raw bytes, so the header must have room for the whole struct, and a
  // change to the struct changes what the window reads.
  std::memcpy(Player[1].m_RankHeader.data(), &report, sizeof report);
  int place = 1;
  for (const char* name : {"PhongVân", "ThiênVũ", "NguyệtNga", "ĐộcCôKiếm"}) {
    // The place, from 1 to 4, gives each player different values: the sides alternate 2, 1, 2, 1,
    // the grades are 5400, 2700, 1800 and 1350, and whole division turns 31 kills into 31, 15, 10
    // and 7.
    KUiBattleTopEntry entry{.side = static_cast<uint8_t>(1 + place % 2),
                            .valid = 1,
                            .grade = 5400 / place,
                            .deaths = place,
                            .killPlayer = 31 / place,
                            .killNpc = 120 / place,
                            .getFlag = 5 / place,
                            .maxKill = 9 / place,
                            .getItem = 12 / place};
    entry.name.set(name);
    // The place counts from 1 and the entries from 0, hence the subtraction. The increment in the
    // same expression moves on to the next player.
    std::memcpy(Player[1].m_RankEntry[static_cast<size_t>(place++ - 1)].data(), &entry, sizeof entry);
  }
}

// The page and the edition are template arguments, so each combination is a separate plain
// function that fits the table of pages.
template <size_t page, const KuiCometoMap::Edition& edition = kGuide>
void showGuide(Node& area) {
  openOlderWorld();
  // The report goes in after the world is open and before the guide is created.
  reportBattle();
  auto* const guide = area.add(KuiCometoMap::create(edition), {});
  KRankMessage ranks[4];
  int level = 92;
  for (KRankMessage& rank : ranks) {
    constexpr const char* kNames[] = {"PhongVân", "ThiênVũ", "NguyệtNga", "ĐộcCôKiếm"};
    std::strcpy(rank.Text, kNames[&rank - ranks]);
    // The level drops before it is stored, so the ranks show 85, 78, 71 and 64. The name is found
    // by the rank's distance from the start of the array, which needs as many names as ranks.
    rank.Value = level -= 7;
  }
  guide->rankings().NewRankArrive(1, ranks);
  guide->showPage(page);
}

template <class Window>
void showMap(Node& area) {
  // The world has to be open before the shown map is set, and the map is set before the window is
  // created.
  openOlderWorld();
  *shownMap = {{100, 100, 113, 108}, "\\maps\\fenghuangcheng-main24.jpg", 0};
  if (Window* const window = Window::create()) area.add(window, {});
}

const gallery::Page kPages[] = {
    {"Older guide: awards", showGuide<0>}, {"Older guide: maps", showGuide<1>},
    {"Older guide: events", showGuide<2>}, {"Older guide: rankings", showGuide<3>},
    {"Older guide: battle", showGuide<4>}, {"Older guide of the edition", showGuide<0, kGuideVN>},
    {"Older map", showMap<KuiMaxMap>},     {"Older map with a mask", showMap<KuiAttackSkillsMenu>},
};

}  // namespace
