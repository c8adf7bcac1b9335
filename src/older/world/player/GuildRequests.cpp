/*
 * Carries out what windows ask about guilds by passing it on to the `KPlayerTong` of the player in
 * slot 1. Requests about members and titles are first sorted by kind or rank, as each has a method
 * of its own there. Where a `carryOut` returns a bool, it is that method's answer, or false for a
 * rank without titles.
 */
#include "older/world/player/GuildRequests.h"

#include "core/files/Paths.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

KPlayerTong& guild() { return Player[1].m_cTong; }

// Searches only the characters in `NpcSet`, and only while the player's own character is in a
// region; otherwise the answer is 0 before any search.
uint32_t idOf(const std::string& name) {  // 0: nobody here has it
  if (name.empty() || Player[1].npc().m_RegionIdx < 0) return 0;
  const int slot = NpcSet->SearchName(name.c_str(), NpcKind::kPlayer);
  return Npc->isSlot(slot) ? Npc[slot].m_ID : 0;
}

}  // namespace

bool request::carryOut(const FoundGuild& wanted) {
  return guild().ApplyCreateTong(wanted.camp, wanted.name.c_str());
}

void request::carryOut(const ChangeGuildMember& wanted) {
  const KTongMemberRequest& change = wanted.change;
  const char* const name = wanted.name.c_str();
  // Kicking, instating and handing over name the member by rank, place and name. Joining and
  // inviting need the id of a character instead.
  switch (change.kind) {
    case KTongMemberRequest::kKick: guild().ApplyKick(change.figure, change.index, name); break;
    case KTongMemberRequest::kInstate:
      guild().ApplyInstate(change.figure, change.index, change.newFigure, change.newIndex, name);
      break;
    case KTongMemberRequest::kHandOver: guild().ApplyChangeMaster(change.figure, change.index, name); break;
    case KTongMemberRequest::kLeave: guild().ApplyLeave(); break;
    case KTongMemberRequest::kJoin:
      // With an id of 0 nothing is asked, and the caller isn't told.
      if (const uint32_t id = idOf(wanted.name)) guild().ApplyAddTong(id);
      break;
    case KTongMemberRequest::kInvite:
      if (const uint32_t id = idOf(wanted.name)) guild().ApplyInviteTong(id);
      break;
    default: break;
  }
}

void request::carryOut(const AnswerGuildApplicant& wanted) {
  // The name is passed on as the number that `g_FileName2Id` makes of it, not as text.
  guild().AcceptMember(static_cast<int>(wanted.npcId), g_FileName2Id(wanted.name.c_str()), wanted.accept);
}
void request::carryOut(const AnswerGuildInvitation& wanted) {
  guild().AcceptInvite(static_cast<int>(wanted.npcId), g_FileName2Id(wanted.name.c_str()), wanted.accept);
}

bool request::carryOut(const AskGuild& wanted) {
  return guild().ApplyInfo(wanted.what, static_cast<int>(wanted.guild), wanted.from, wanted.to, wanted.order,
                           wanted.member.c_str());
}

bool request::carryOut(const ChangeGuildTitle& wanted) {
  const char *const name = wanted.name.c_str(), *const title = wanted.title.c_str();
  // The number comes straight from the window; one that is none of the four ranks ends in
  // `default` and gives false.
  switch (TongFigure{wanted.figure}) {
    // The title of members is shared, so `name` isn't used; `index` tells whether it is the
    // women's or the men's.
    case TongFigure::Member: return guild().SetTongNormalTitle(title, wanted.index);
    case TongFigure::Manager: return guild().SetTongManagerTitle(name, title, wanted.index);
    case TongFigure::Director: return guild().SetTongDirectorTitle(name, title, wanted.index);
    case TongFigure::Master: return guild().SetTongMasterTitle(name, title);
    default: return false;
  }
}

bool request::carryOut(const ChangeGuildRights& wanted) {
  return guild().ApplyPower(wanted.name.c_str(), wanted.index, wanted.rights);
}
bool request::carryOut(const ChangeGuildCamp& wanted) {
  // The camp is cut to one byte, so only 0 to 255 arrive unchanged.
  return guild().SetTongCamp(static_cast<uint8_t>(wanted.camp));
}
bool request::carryOut(const ChangeGuildAnnouncement& wanted) {
  return guild().ApplyChangeAnnounce(wanted.text.c_str());
}
bool request::carryOut(const MoveGuildMoney& wanted) {
  // `ApplyGetMoney` takes money out of the guild and `ApplySaveMoney` pays it in.
  return wanted.takesOut ? guild().ApplyGetMoney(wanted.amount) : guild().ApplySaveMoney(wanted.amount);
}
