/*
 * Lists the ids and sizes of the messages about teams, factions, friends, chat and fights between
 * players, and exports them as kSocialMessages. The rows are data only: no function is named in
 * them. The ids ascend from 99 to 191 with gaps, and some of the ids between belong to other
 * tables, such as 114 to kOwnMessages and 135 to kWindowMessages. Before adding a row, look for
 * its id in those tables too.
 */
#include "world/messages/OlderDispatch.h"

namespace {

// Counted as for GetProtocolSize, a fixed size includes the id: the 5 of id 102 leaves 4 bytes of
// content, and the 1 of ids 101 and 110 leaves none. The rows marked kVariable, such as 112 and
// 129, can't be given a number because the length differs from message to message. The largest
// fixed size is the 1729 of id 191.
constexpr OlderHandler kRows[] = {
    {.id = 99, .size = 37},                        // s2cShowTeamInfo
    {.id = 100, .size = 570},                      // s2cUpdataSelfTeamInfo
    {.id = 101, .size = 1},                        // s2cApplyTeamInfoFalse
    {.id = 102, .size = 5},                        // s2cCreateTeam
    {.id = 103, .size = 2},                        // s2cApplyCreateTeamFalse
    {.id = 104, .size = 2},                        // s2cSetTeamState
    {.id = 105, .size = 5},                        // s2cApplyAddTeam
    {.id = 106, .size = 71},                       // s2cTeamAddMember
    {.id = 107, .size = 5},                        // s2cLeaveTeam
    {.id = 108, .size = 9},                        // s2cTeamChangeCaptain
    {.id = 109, .size = 8},                        // s2cSetFactionData
    {.id = 110, .size = 1},                        // s2cLeaveFaction
    {.id = 111, .size = 4},                        // s2cFactionSkillOpen
    {.id = 112, .size = OlderHandler::kVariable},  // s2cGetChat
    {.id = 113, .size = 5},                        // s2cGetLeadExp
    {.id = 115, .size = 7},                        // s2cGetTeammateLevel
    {.id = 124, .size = 69},                       // s2cChatGetApplyAddFriend
    {.id = 125, .size = 73},                       // s2cChatAddFriend
    {.id = 126, .size = 67},                       // s2cChatBeRefusedAddFriend
    {.id = 127, .size = 5},                        // s2cChatAddFriendFail
    {.id = 128, .size = 9},                        // s2cChatLoginFriendNoName
    {.id = 129, .size = OlderHandler::kVariable},  // s2cChatLoginFriendName
    {.id = 130, .size = 73},                       // s2cChatAddOneFriend
    {.id = 131, .size = 9},                        // s2cChatFriendOnline
    {.id = 132, .size = 5},                        // s2cChatDeleteFriend
    {.id = 133, .size = 5},                        // s2cChatFriendOffLine
    {.id = 134, .size = 202},                      // s2cSyncRoleList
    {.id = 139, .size = OlderHandler::kVariable},  // s2cChatScreenSingleError
    {.id = 141, .size = OlderHandler::kVariable},  // s2cTeamInviteAdd
    {.id = 161, .size = 2},                        // s2cPKSyncNormalFlag
    {.id = 162, .size = OlderHandler::kVariable},  // s2cPKSyncEnmityState
    {.id = 163, .size = OlderHandler::kVariable},  // s2cPKSyncExerciseState
    {.id = 164, .size = 5},                        // s2cPKValueSync
    {.id = 165, .size = 5},                        // s2cReputeValueSync
    {.id = 166, .size = 5},                        // s2cFuYuanValueSync
    {.id = 167, .size = 41},                       // s2cReBornValueSync
    {.id = 173, .size = 67},                       // s2cTongCreate
    {.id = 191, .size = 1729},                     // s2cgettongback
};

}  // namespace

// Points at the rows above without copying them; they are constant and last as long as the
// program.
extern const std::span<const OlderHandler> kSocialMessages = kRows;
