// What the windows ask of the player's guild.
#include "core/files/Paths.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Records.h"

namespace {

// The values are part of the interface of TongOperation. Codes not listed do nothing there and
// return 0.
enum Operation { kFound = 0, kMember = 3, kAcceptApplicant = 4, kName = 8, kAcceptInvitation = 14 };

int changeMember(KCoreShell& shell, const KTongMemberRequest& request, const char* name) {
  KPlayerTong& guild = Player[1].m_cTong;
  KUiPlayerItem person;
  int kind = 0;
  switch (request.kind) {
    case KTongMemberRequest::kKick: guild.ApplyKick(request.figure, request.index, name); break;
    case KTongMemberRequest::kInstate:
      guild.ApplyInstate(request.figure, request.index, request.newFigure, request.newIndex, name);
      break;
    case KTongMemberRequest::kHandOver: guild.ApplyChangeMaster(request.figure, request.index, name); break;
    case KTongMemberRequest::kLeave: guild.ApplyLeave(); break;
    case KTongMemberRequest::kJoin:
      // Joining and inviting need the id of a figure, so the name is looked up among the players
      // known here. If it isn't found, no request is made. `kind` only fills the required
      // argument.
      if (shell.FindSpecialNPC(name, &person, kind)) guild.ApplyAddTong(person.id);
      break;
    case KTongMemberRequest::kInvite:
      if (shell.FindSpecialNPC(name, &person, kind)) guild.ApplyInviteTong(person.id);
      break;
    default: break;
  }
  return 0;
}

}  // namespace

// The meaning of the arguments depends on the code. For kMember, `parameter` points to the request
// and `value` to a name; for the two acceptances they are an id and a yes or no; for kName,
// `parameter` points to the record to fill. Only founding a guild returns a result of its own.
int KCoreShell::TongOperation(unsigned code, uintptr_t parameter, intptr_t value, int, const char* text) {
  KPlayerTong& guild = Player[1].m_cTong;
  const auto number = static_cast<int>(value);
  if (code == kFound && text) return guild.ApplyCreateTong(number, text);
  if (code == kMember && parameter)
    changeMember(*this, *reinterpret_cast<const KTongMemberRequest*>(parameter),
                 reinterpret_cast<const char*>(value));
  if (code == kAcceptApplicant && parameter && text)
    guild.AcceptMember(static_cast<int>(parameter), g_FileName2Id(text), number != 0);
  if (code == kAcceptInvitation && parameter && text)
    guild.AcceptInvite(static_cast<int>(parameter), g_FileName2Id(text), number != 0);
  if (code == kName && parameter) {
    auto& item = *reinterpret_cast<KUiPlayerItem*>(parameter);
    const std::string name = guild.GetTongName();
    // copy returns how many characters it wrote, which is where the terminator belongs: a name of
    // 5 ends at guild[5]. A longer name is cut, leaving room for it.
    item.guild[name.copy(item.guild, sizeof item.guild - 1)] = '\0';
  }
  return 0;
}
