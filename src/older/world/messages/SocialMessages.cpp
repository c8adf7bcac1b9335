// Teams, fights with players, factions and friends.
#include "older/world/figures/KNpc.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerSet.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"
#include "protocol/older/Friends.h"
#include "protocol/older/Guilds.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Teams.h"

namespace {

// The player's own side of a team (flag, role, applications) is kept apart from the list of its
// members in group(). Handlers that change the team have to keep both in step.
KPlayerTeam& team() { return Player[1].m_cTeam; }
KTeam& group() { return g_Team[0]; }

constexpr MessageStyle kTeamNews{.kind = 3, .subKind = 9, .third = 3};

void refreshTeam() {
  team().UpdateInterface();
  team().UpdateamUI();
}

// ---- The team. When a message doesn't fit the team known here, the server is asked for the whole team.

KTeam::Member memberOf(uint32_t id, int level, std::string name) {
  // Id 0 marks an empty place, so level and name are ignored with it.
  if (!id) return {};
  return {.id = static_cast<int>(id), .level = level, .name = std::move(name)};
}

void setLeadership(uint32_t experience, int oldLevel) {
  const KTeamLeadExp& table = PlayerSet->m_cLeadExp;
  player().m_nLeadExp = experience;
  // The level comes first, because the experience for the next one is looked up by it. The old
  // level is passed to GetLevel along with the experience.
  player().m_nLeadLevel = table.GetLevel(experience, oldLevel);
  player().m_dwLeadNextExp = table.GetLevelExp(player().m_nLeadLevel);
}

void s2cUpdataSelfTeamInfo(const TeamReceived& received) {
  // Without a captain the message describes no team, and nothing known here changes.
  if (!received.captain) return;
  team().m_nFlag = 1;
  // The level is worked out from 0 here, while s2cGetLeadExp passes the level the player already
  // has.
  setLeadership(static_cast<uint32_t>(received.leadExperience), 0);
  // When the table yields 0 for the next level, the level itself is stored in its place.
  if (!player().m_dwLeadNextExp) player().m_dwLeadNextExp = static_cast<uint32_t>(player().m_nLeadLevel);
  // The message doesn't state the player's role; it follows from comparing the captain's id with
  // that of the own character.
  if (received.captain == player().npc().m_ID) {
    team().m_nFigure = KPlayerTeam::kCaptain;
  } else {
    team().m_nFigure = KPlayerTeam::kMember;
    // Applications concern only a captain, so a mere member drops them.
    team().m_nApplyCaptainID = team().m_nApplyCaptainTime = 0;
    team().ReleaseList();
  }
  KTeam& known = group();
  known.m_Captain = memberOf(received.captain, received.captainLevel, received.captainName.text());
  known.m_nTeamServerID = received.number;
  // Counts the occupied places anew. The captain is stored apart and not included: member ids 7, 0
  // and 9 give 2.
  known.m_nMemNum = 0;
  for (size_t i = 0; i < known.m_Member.size(); ++i) {
    // Every place is overwritten, also the empty ones, so nobody from an earlier team remains.
    known.m_Member[i] =
        memberOf(received.members[i], received.memberLevels[i], received.memberNames[i].text());
    known.m_nMemNum += known.m_Member[i].id > 0;
  }
  if (received.open) {
    known.SetTeamOpen();
  } else {
    known.SetTeamClose();
  }
  refreshTeam();
}

void s2cApplyCreateTeamFalse(const TeamNotCreated& message) {
  // Happens for every value; only a value of 0 also asks the server for the team.
  KPlayerTeam::forgetGuests();
  if (!message.value) player().ApplySelfTeamInfo();
}

void s2cCreateTeam(const TeamCreated& created) {
  KNpc& npc = player().npc();
  // The player's own character becomes the captain, and the message supplies the number of the
  // team on the server.
  group().CreateTeam(static_cast<int>(npc.m_ID), npc.m_Name.c_str(), npc.m_Level,
                     static_cast<uint32_t>(created.value));
  // The flag is set after Release, so whatever Release resets, the player counts as being in a
  // team afterwards.
  team().Release();
  team().m_nFlag = 1;
  npc.RestoreCurrentCamp();
  tellPlayer(coreText("MSG_TEAM_CREATE"));
  // The same text is given twice, first in the default style and then in this one.
  tellPlayer(coreText("MSG_TEAM_CREATE"), {.kind = 3, .subKind = 1, .third = 1});
  constexpr int kTeamEffect = 2;
  npc.SetInstantSpr(kTeamEffect);
  refreshTeam();
}

void s2cSetTeamState(const TeamOpened& opened) {
  // Only a captain should get this message. If the role known here differs, the whole team is
  // asked for instead.
  if (!team().isCaptain()) return player().ApplySelfTeamInfo();
  // Pending applications are dropped both when the team opens and when it closes.
  team().ReleaseList();
  if (opened.value) {
    group().SetTeamOpen();
  } else {
    group().SetTeamClose();
  }
  tellPlayer(coreText(opened.value ? "MSG_TEAM_OPEN" : "MSG_TEAM_CLOSE"));
}

void s2cApplyAddTeam(const TeamApplication& application) { player().s2cApplyAddTeam(application); }

void s2cTeamAddMember(const TeamMemberAdded& added) {
  if (!team().m_nFlag) return player().ApplySelfTeamInfo();
  const std::string name = added.name.text();
  // If the member can't be added, the application stays in the list and no news is shown.
  if (!group().AddMember(added.npc, added.level, name.c_str())) return;
  team().DeleteOneFromApplyList(added.npc);
  refreshTeam();
  tellPlayer(coreText("MSG_TEAM_ADD_MEMBER", name));
}

void s2cLeaveTeam(const TeamMemberLeft& left) {
  const auto id = static_cast<uint32_t>(left.value);
  KNpc& npc = player().npc();
  // The own id ends the whole team here, while another id removes just that member. Outside a team
  // only the windows are refreshed.
  if (team().m_nFlag && id == npc.m_ID) {
    team().m_nFlag = 0;
    team().m_nApplyCaptainID = 0;
    group().Release();
    // Only the sign of an open team is taken away; any other menu state stays.
    if (npc.GetMenuState() == MenuState::kTeamOpen) npc.SetMenuState(MenuState::kNone);
  } else if (team().m_nFlag) {
    group().DeleteMember(id);
  }
  refreshTeam();
}

void s2cTeamChangeCaptain(const TeamCaptainChanged& changed) {
  KTeam& known = group();
  const int slot = known.FindMemberID(changed.captain);
  // The change fits only if the player is in a team, the successor is among the members and the
  // old captain is the one known here. Otherwise the whole team is asked for.
  if (!team().m_nFlag || slot < 0 || static_cast<int>(changed.oldCaptain) != known.m_Captain.id)
    return player().ApplySelfTeamInfo();
  KTeam::Member& successor = known.m_Member[static_cast<size_t>(slot)];
  const uint32_t own = player().npc().m_ID;
  // Has to come before the swap: successor refers to a place in the list, which holds the old
  // captain afterwards. The new captain reads the old one's name, everybody else reads the new
  // one's.
  tellPlayer(changed.captain == own ? coreText("MSG_TEAM_CHANGE_CAPTAIN_SELF", known.m_Captain.name)
                                    : coreText("MSG_TEAM_CHANGE_CAPTAIN", successor.name),
             kTeamNews);
  // The old captain takes the successor's place, so the number of members stays the same. With
  // captain 5 and members 7 and 9, a change to 7 gives captain 7 and members 5 and 9.
  std::swap(known.m_Captain, successor);
  // The role changes only for the two who swapped places; for other members it stays as it is.
  if (own == changed.captain || own == changed.oldCaptain) {
    team().m_nFigure = own == changed.captain ? KPlayerTeam::kCaptain : KPlayerTeam::kMember;
    team().ReleaseList();
  }
  refreshTeam();
}

void s2cGetTeammateLevel(const TeammateLevel& message) {
  if (!team().m_nFlag) return player().ApplySelfTeamInfo();
  KTeam& known = group();
  const auto id = static_cast<int>(message.npc);
  // The captain isn't kept in m_Member and has to be compared separately.
  if (known.m_Captain.id == id) known.m_Captain.level = message.level;
  const int slot = known.FindMemberID(message.npc);
  if (slot >= 0) known.m_Member[static_cast<size_t>(slot)].level = message.level;
}

void s2cTeamInviteAdd(const TEAM_INVITE_ADD_SYNC& invitation, const Message& message) {
  // With this setting the invitation is answered with 1 at once and doesn't reach ReceiveInvite.
  if (player().unoffered().acceptsTeamRequests()) return KPlayerTeam::ReplyInvite(invitation.npc, 1);
  team().ReceiveInvite(invitation, message);
}

void s2cGetLeadExp(const LeadershipChanged& changed) {
  setLeadership(static_cast<uint32_t>(changed.value), player().m_nLeadLevel);
}

// ---- Faction

void s2cSetFactionData(const FactionChanged& changed) {
  player().npc().SetCamp(changed.camp);
  KPlayerFaction& faction = player().m_cFaction;
  faction.m_nCurFaction = changed.faction;
  faction.m_nFirstFaction = changed.firstFaction;
  faction.m_nAddTimes = changed.joined;
  notify(notice::GroupsChanged{});
}
void s2cLeaveFaction(const FactionLeft&) {
  constexpr int kNoFactionCamp = 4;
  player().m_cFaction.LeaveFaction();
  player().npc().SetCamp(kNoFactionCamp);
  notify(notice::GroupsChanged{});
}
void s2cFactionSkillOpen(const FactionSkillsOpened& opened) {
  // Nothing is opened here. A faction other than the known one shows that the data is out of date,
  // so it is requested again.
  if (player().m_cFaction.GetCurFactionNo() != opened.faction) KPlayer::ApplyFactionData();
}

// ---- Fights with players and other values

std::string nameBehind(const Message& message, size_t offset, size_t limit) {
  // The name lies behind the fixed part of the message, at offset. The copy into a std::string
  // adds the terminating zero that callers need for c_str().
  return std::string(engine::cutText(message.text(offset), limit));
}

void s2cPKSyncNormalFlag(const PkModeChanged& changed) { player().m_cPK.SetNormalPKState(changed.value, 1); }
void s2cPKSyncEnmityState(const EnmityChanged& changed, const Message& message) {
  // The string is a temporary, so the pointer is valid only until this call returns.
  player().m_cPK.SetEnmityPKState(changed.state, changed.npc,
                                  nameBehind(message, sizeof changed, 31).c_str());
}
void s2cPKSyncExerciseState(const ExerciseChanged& changed, const Message& message) {
  player().m_cPK.SetExercisePKState(changed.state, changed.npc,
                                    nameBehind(message, sizeof changed, 31).c_str());
}
void s2cPKValueSync(const PkValueChanged& changed) { player().m_cPK.SetPKValue(changed.value); }
void s2cReputeValueSync(const ReputeChanged& changed) { player().m_cRepute.SetReputeValue(changed.value); }
void s2cFuYuanValueSync(const FortuneChanged& changed) { player().m_cFuYuan.SetFuYuanValue(changed.value); }
void s2cReBornValueSync(const ReBornChanged& changed) { player().m_cReBorn.SetReBornValue(changed.rank); }

// ---- Friends

void s2cChatGetApplyAddFriend(const FriendApplies& applies) {
  KUiPlayerItem asker;
  // string_view::copy writes no terminating zero. At most sizeof - 1 characters are copied, so the
  // last byte keeps the value that KUiPlayerItem gave it.
  applies.name.view().copy(asker.name, sizeof asker.name - 1);
  asker.index = static_cast<int>(applies.npc);
  tellPlayer(coreText("MSG_CHAT_GET_FRIEND_APPLY", asker.name),
             {.kind = 4, .subKind = 11, .third = 3, .parameter = MessageStyle::kAnswered}, &asker);
}
void s2cChatAddFriend(const FriendAdded& added) {
  KUiPlayerItem other;
  added.name.view().copy(other.name, sizeof other.name - 1);
  other.id = added.values[0];
  other.index = static_cast<int>(added.values[1]);
  tellPlayer(coreText("MSG_CHAT_ADD_FRIEND_SUCCESS", other.name),
             {.kind = 4, .subKind = 10, .third = 2, .parameter = MessageStyle::kAnswered}, &other);
}
void s2cChatBeRefusedAddFriend(const FriendRefused& refused) {
  // The length counts 2 more than the name has. Raising it to 2 first keeps the unsigned
  // subtraction from wrapping: 10 gives 8, and 0 gives 0 instead of a huge number.
  const size_t length = std::max<size_t>(refused.textLength, 2) - 2;
  const std::string name(refused.name.view().substr(0, length));
  tellPlayer(coreText("MSG_CHAT_REFUSE_FRIEND", name), {.kind = 4, .subKind = 1, .third = 1});
}
void s2cChatFriendOnline(const FriendOnline& online) {
  KPlayer::ChatFriendOnLine(online.values[0], online.values[1]);
}

// ---- Guild

void s2cTongCreate(const TONG_CREATE_SYNC& created) { player().m_cTong.Create(created); }

void s2cgettongback(const GuildAnswer& answer) {
  constexpr int kInfo = 1, kList = 5;
  // The kind decides which part of the answer is read, info or list. Answers of other kinds have
  // no effect.
  if (answer.kind == kInfo) {
    KTongAnswer info{.kind = kInfo, .name = answer.info.name.text(), .longText = answer.info.longText.text()};
    for (size_t i = 0; i < info.texts.size(); ++i) info.texts[i] = answer.info.texts[i].text();
    std::copy(std::begin(answer.info.values), std::end(answer.info.values), info.values.begin());
    notify(notice::GuildReply{info});
  } else if (answer.kind == kList) {
    KTongAnswerList list;
    // With a count below 1 the notice still goes out, with an empty list, so the receiver learns
    // that there are no entries.
    if (answer.list.count >= 1) {
      list.kind = answer.kind;
      list.value = answer.list.value;
      // At most 20 entries are read, whatever count the message states: 25 gives 20.
      for (int i = 0; i < std::min(+answer.list.count, 20); ++i)
        list.entries.push_back(
            {.name = answer.list.entries[i].name.text(), .figure = answer.list.entries[i].value});
    }
    notify(notice::GuildReplyList{list});
  }
}

// The rows of ignoredOlder give an id and a size but no handler, so these messages are stepped
// over and the ones behind them in the frame are still found.
constexpr OlderHandler kRows[] = {
    onOlder<TeamReceived, s2cUpdataSelfTeamInfo>(), onOlder<TeamCreated, s2cCreateTeam>(),
    onOlder<TeamNotCreated, s2cApplyCreateTeamFalse>(), onOlder<TeamOpened, s2cSetTeamState>(),
    onOlder<TeamApplication, s2cApplyAddTeam>(), onOlder<TeamMemberAdded, s2cTeamAddMember>(),
    onOlder<TeamMemberLeft, s2cLeaveTeam>(), onOlder<TeamCaptainChanged, s2cTeamChangeCaptain>(),
    onOlder<TeammateLevel, s2cGetTeammateLevel>(), onOlder<TEAM_INVITE_ADD_SYNC, s2cTeamInviteAdd>(),
    onOlder<LeadershipChanged, s2cGetLeadExp>(), onOlder<FactionChanged, s2cSetFactionData>(),
    onOlder<FactionLeft, s2cLeaveFaction>(), onOlder<FactionSkillsOpened, s2cFactionSkillOpen>(),
    onOlder<PkModeChanged, s2cPKSyncNormalFlag>(), onOlder<EnmityChanged, s2cPKSyncEnmityState>(),
    onOlder<ExerciseChanged, s2cPKSyncExerciseState>(), onOlder<PkValueChanged, s2cPKValueSync>(),
    onOlder<ReputeChanged, s2cReputeValueSync>(), onOlder<FortuneChanged, s2cFuYuanValueSync>(),
    onOlder<ReBornChanged, s2cReBornValueSync>(), onOlder<FriendApplies, s2cChatGetApplyAddFriend>(),
    onOlder<FriendAdded, s2cChatAddFriend>(), onOlder<FriendRefused, s2cChatBeRefusedAddFriend>(),
    onOlder<FriendOnline, s2cChatFriendOnline>(), onOlder<TONG_CREATE_SYNC, s2cTongCreate>(),
    onOlder<GuildAnswer, s2cgettongback>(),
    // Without effect
    ignoredOlder(99, 37),                        // s2cShowTeamInfo
    ignoredOlder(101, 1),                        // s2cApplyTeamInfoFalse
    ignoredOlder(112, OlderHandler::kVariable),  // s2cGetChat
    ignoredOlder(127, 5),                        // s2cChatAddFriendFail
    ignoredOlder(128, 9),                        // s2cChatLoginFriendNoName
    ignoredOlder(129, OlderHandler::kVariable),  // s2cChatLoginFriendName
    ignoredOlder(130, 73),                       // s2cChatAddOneFriend
    ignoredOlder(132, 5),                        // s2cChatDeleteFriend
    ignoredOlder(133, 5),                        // s2cChatFriendOffLine
    ignoredOlder(134, 202),                      // s2cSyncRoleList
    ignoredOlder(139, OlderHandler::kVariable),  // s2cChatScreenSingleError
};

}  // namespace

extern const std::span<const OlderHandler> kSocialMessages = kRows;
