#pragma once
// What tracker and journal do outside their own windows.
#include <cstdint>
#include <functional>
#include <string>

#include "model/quests/QuestMarkup.h"

class ZELGameScene;
struct _Object;

inline constexpr char kNoRouteToQuestPlace[] = "Không tìm thấy đường tới vị trí cần tới";

// Lets the quest list show its announcements and countdowns.
void connectQuestNotices();

// Asks the server to remove the quest, and keeps the scene from announcing that as a completion.
void abandonQuest(uint32_t id);

// There is no route to the cell on which, or beside which, the player stands; a link to it has arrived at
// once.
bool standsAt(int x, int y);
// Walks there, or stops if the player `standsAt` the cell. False: there is no route.
bool goToPlace(int x, int y);
// Talks to the quest NPC nearest to the cell, or else to the player. Shows a toast if there is none.
void talkToQuestNpcNear(ZELGameScene& scene, int x, int y);

// The map to which one of the paragraph's links leads; empty: the present one. Words before a dash may also
// be a label or a townsperson's trade, so unless the paragraph begins with them and the link has the rest,
// they must be a known map.
std::string mapMeantBy(const BodyRun& link, const QuestParagraph& paragraph);
// False for an empty name. Abroad, a map of this name means the one in the player's own country, where quests
// are given and rewarded, but the goal of a quest that is under way may be here.
bool isAnotherMap(const std::string& mapName, bool isGoal = false);
const _Object* findFlyingItem();  // null if the bag has none
// Asks whether to fly there with an item from the bag, and to talk to the NPC there. `departed` runs when the
// player agreed.
void offerFlight(const std::string& mapName, int x, int y, std::function<void()> departed = {});
