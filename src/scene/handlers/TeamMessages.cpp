// The player's team.
#include "scene/handlers/TeamMessages.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/windows/team/ZELGuiTeam.h"
#include "protocol/Handlers.h"

namespace {

// Fixes the context to the team window, so each row names only its record.
template <class Record, class Function>
HandlerOf<ZELGuiTeam> onTeam(Function function) {
  return on<Record, ZELGuiTeam>(function);
}

// A method that takes the record itself is named directly. The lambdas adapt those that take
// nothing, or only an id.
const HandlerOf<ZELGuiTeam> kHandlers[] = {
    onTeam<TeamDissolved>([](ZELGuiTeam& team, const TeamDissolved&) { team.BreakTeam(); }),
    onTeam<stAddTeamMemberUserCmd>(&ZELGuiTeam::AddTeamMember),
    onTeam<RemoveTeamMemberMessage>([](ZELGuiTeam& team, const RemoveTeamMemberMessage& removal) {
      team.RemoveTeamMember(removal.tempId);
    }),
    onTeam<stReturnTeamMemberPosition>(&ZELGuiTeam::SetTeamPosition),
    onTeam<stTeamMemberOfflineUserCmd>(&ZELGuiTeam::OnTeamerOffLine),
    onTeam<stExpModeTeamMemberUserCmd>(&ZELGuiTeam::SetExpMode),
    onTeam<stObjModeTeamMemberUserCmd>(&ZELGuiTeam::SetItemMode),
    onTeam<stTeamModeUserCmd>(&ZELGuiTeam::SetTeamMode),
    onTeam<stFreshTeamMemberUserCmd>(&ZELGuiTeam::RefreshTeamMember),
    onTeam<TeamInvitation>(&ZELGuiTeam::onInvitation),
};

}  // namespace

bool ParseTeamMessage(const Message& message) {
  // The window is obtained before the table is searched, so AddTeam runs for each message given to
  // this function, even one that no row matches. Its result is dereferenced and must not be null.
  return dispatch(kHandlers, message, *ZELGameGuiManager::getInstance()->AddTeam());
}
