/*
 * Lists the ids and sizes of the messages about characters and objects on the map, and hands them
 * out as kFigureMessages. The rows stay in a constant array private to this file, and the exported
 * span only points at it. No row names a function, unlike those that `onOlder` makes for the
 * session messages. The ids ascend but have gaps, and some of the ids between them belong to the
 * other tables: 87 and 88, for example, are session messages.
 */
#include "world/messages/OlderDispatch.h"

namespace {

// A size has to match what the server sends under that id. Counted as for GetProtocolSize, it
// includes the id: the 13 of id 85 is one byte of id and 12 bytes of content. Only 76, 79 and 149
// have no fixed size and are marked kVariable instead.
constexpr OlderHandler kRows[] = {
    {.id = 73, .size = 304},                       // SyncWorld
    {.id = 74, .size = 211},                       // SyncPlayer
    {.id = 75, .size = 302},                       // SyncPlayerMin
    {.id = 76, .size = OlderHandler::kVariable},   // SyncNpc
    {.id = 77, .size = 223},                       // SyncNpcMin
    {.id = 78, .size = 25},                        // SyncNpcMinPlayer
    {.id = 79, .size = OlderHandler::kVariable},   // SyncObjectAdd
    {.id = 80, .size = 6},                         // SyncObjectState
    {.id = 81, .size = 6},                         // SyncObjectDir
    {.id = 82, .size = 6},                         // SyncObjectRemove
    {.id = 83, .size = 13},                        // SyncObjectTrap
    {.id = 84, .size = 9},                         // NetCommandRemoveNpc
    {.id = 85, .size = 13},                        // NetCommandWalk
    {.id = 86, .size = 13},                        // NetCommandRun
    {.id = 89, .size = 13},                        // NetCommandJump
    {.id = 90, .size = 265},                       // NetCommandChat
    {.id = 91, .size = 17},                        // NetCommandHurt
    {.id = 92, .size = 69},                        // NetCommandDeath
    {.id = 93, .size = 6},                         // NetCommandChgCurCamp
    {.id = 94, .size = 6},                         // NetCommandChgCamp
    {.id = 95, .size = 2},                         // NetCommandSetTmpCamp
    {.id = 96, .size = 37},                        // NetCommandSkill
    {.id = 140, .size = 149},                      // s2cUpdateNpcState
    {.id = 144, .size = 69},                       // NetCommandSit
    {.id = 145, .size = 25},                       // NetCommandStand
    {.id = 147, .size = 37},                       // s2cDirectlyCastSkill
    {.id = 149, .size = OlderHandler::kVariable},  // SyncStateEffect
    {.id = 154, .size = 9},                        // PlayerRevive
    {.id = 155, .size = 69},                       // RequestNpcFail
    {.id = 160, .size = 2},                        // s2cChangeWeather
    {.id = 169, .size = 6},                        // NpcSleepSync
    {.id = 175, .size = 7},                        // s2cNpcGoldChange
    {.id = 178, .size = 9},                        // NetCommandSetRankFF
    {.id = 185, .size = 13},                       // SyncSecMov
    {.id = 200, .size = 45},                       // s2csynnpcinfocallback
    {.id = 203, .size = 9},                        // s2csyncplayermap
    {.id = 204, .size = 13},                       // s2csynconeclearstate
    {.id = 205, .size = 19},                       // s2csyncnodataeffect
    {.id = 206, .size = 25},                       // s2cnpcsetpos
    {.id = 213, .size = 13},                       // s2cobjadd_vn
};

}  // namespace

// The span takes its length from the array, so a new row needs no other change here. It stays
// valid because the array lives as long as the program.
extern const std::span<const OlderHandler> kFigureMessages = kRows;
