#pragma once
// What tracker and journal do outside their own windows.
#include <cstdint>
#include <string>

class ZELGameScene;
class ZELNpc;

inline constexpr char kNoRouteToQuestPlace[] = "Không tìm thấy đường tới vị trí cần tới";

// Lets the quest list show its announcements and countdowns.
void connectQuestNotices();

// Asks the server to remove the quest, and keeps the scene from announcing that as a completion.
void abandonQuest(uint32_t id);

// The NPC who can give or take quests nearest to a cell; null if none is within 12 cells.
ZELNpc* findQuestNpcNear(const ZELGameScene& scene, int x, int y);
// Walks up to the NPC; the main player talks to it on arrival.
void walkToAndTalk(ZELGameScene& scene, const ZELNpc& npc);

std::string currentMapName();  // without the "country@" in front
// "country@map", as the fly request needs it; empty if the country is unknown.
std::string flightTargetName(const std::string& mapName);
