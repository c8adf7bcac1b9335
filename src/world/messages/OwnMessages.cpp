/*
 * Lists the ids and sizes of the messages about the player's own character, such as its skills,
 * items and money, and exports them as kOwnMessages. The rows only describe messages; none of them
 * names a function to call.
 */
#include "world/messages/OlderDispatch.h"

namespace {

// The sizes run from 1 to 3849, so a byte couldn't hold them. Where the id is counted in, as for
// GetProtocolSize, a size of 1 (ids 159 and 197) means a message without content. 118 and 192 are
// equally long, 808, but need a row each because a row holds a single id. 69, 123 and 195 vary in
// length.
constexpr OlderHandler kRows[] = {
    {.id = 68, .size = 83},                        // SyncCurPlayer
    {.id = 69, .size = OlderHandler::kVariable},   // s2cSyncAllSkill
    {.id = 70, .size = 31},                        // SyncCurNormalData
    {.id = 98, .size = 5},                         // s2cPlayerExp
    {.id = 114, .size = 27},                       // s2cLevelUp
    {.id = 116, .size = 14},                       // s2cGetCurAttribute
    {.id = 117, .size = 25},                       // s2cGetSkillLevel
    {.id = 118, .size = 808},                      // s2cSyncItem
    {.id = 119, .size = 21},                       // s2cRemoveItem
    {.id = 120, .size = 13},                       // s2cSyncMoney
    {.id = 121, .size = 5},                        // s2cSyncXu
    {.id = 122, .size = 37},                       // s2cMoveItem
    {.id = 123, .size = OlderHandler::kVariable},  // SyncScriptAction
    {.id = 158, .size = 37},                       // s2cItemAutoMove
    {.id = 159, .size = 1},                        // FinishedItemExchange
    {.id = 176, .size = 10},                       // ItemChangeDurability
    {.id = 183, .size = 69},                       // SyncMaskLock
    {.id = 192, .size = 808},                      // s2csyncequipitem
    {.id = 193, .size = 13},                       // s2ctaskcallback
    {.id = 195, .size = OlderHandler::kVariable},  // s2csyncitemposition
    {.id = 197, .size = 1},                        // s2csyncurupdata
    {.id = 198, .size = 33},                       // s2cJinMaicallback
    {.id = 201, .size = 33},                       // s2cpautoMovecallback
    {.id = 207, .size = 5},                        // s2cplayermissiondata
    {.id = 208, .size = 249},                      // s2csyncrankdata
    {.id = 214, .size = 41},                       // s2crolesyncvipvalue
    {.id = 217, .size = 20},                       // s2creturnitemlock
    {.id = 218, .size = 2},                        // s2cfindpathstate
    {.id = 219, .size = 9},                        // s2crefitemsync
    {.id = 220, .size = 3849},                     // s2cchestpwsync
};

}  // namespace

// `extern` gives the constant span external linkage; a const at namespace level is otherwise
// private to its file.
extern const std::span<const OlderHandler> kOwnMessages = kRows;
