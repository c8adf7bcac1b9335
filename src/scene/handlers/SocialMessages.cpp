// Guild, family and relation messages.
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "gui/windows/social/ZELGuiApplyConn.h"
#include "gui/windows/social/ZELGuiBallot.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "model/EventNames.h"
#include "model/social/GroupTraits.h"
#include "protocol/Countries.h"
#include "protocol/Handlers.h"
#include "protocol/Names.h"
#include "scene/ZELGameScene.h"
#include "scene/handlers/Handlers.h"
#include "scene/handlers/OpenWindow.h"

namespace {

using Social = ZELGuiWorldConn;
using Handlers = std::vector<Handler>;

// The records and functions that differ between the twins.
struct Guild {
  static constexpr GroupKind kKind = GroupKind::Guild;
  using Info = stUnionBaseInfoCmd;
  using Member = stUnionRember;
  using Change = stBroadcastMemberInfo;
  using Name = UnionNameAnswer;
  // The functions take G as a template argument and write through this pointer, so one body serves
  // both twins. It must point at the name of the player's own group.
  static constexpr std::string* kOwnName = &g_myUnionName;
  static constexpr auto kSetName = &ZELGameScene::setUnionNameByID;
  static constexpr auto kShowRanking = &ZELGuiNpcDialog::ShowUnionSort;
};
// Has to offer the same member names as Guild, with matching meanings, because the templates below
// reach them only through G. A member added to one twin and used in a template is needed in the
// other too.
struct Family {
  static constexpr GroupKind kKind = GroupKind::Family;
  using Info = stSeptBaseInfoCmd;
  using Member = stSeptRember;
  using Change = stBroadcastSeptMemberInfo;
  using Name = SeptNameAnswer;
  static constexpr std::string* kOwnName = &g_mySeptName;
  static constexpr auto kSetName = &ZELGameScene::setSeptNameByID;
  static constexpr auto kShowRanking = &ZELGuiNpcDialog::ShowSeptSort;
};

// Turns the twin's own record into the common GroupInfo first, so that the window needs no
// knowledge of the two record layouts.
template <class G>
void takeInfo(const typename G::Info& record) {
  const GroupInfo info = groupInfoOf(record);
  Social::OnGroupBaseInfo(G::kKind, info);
  *G::kOwnName = info.name;
  // Comes after the name is stored, so a listener that reads the global finds the new one. Without
  // a player there is nothing to refresh, but window and name are still updated.
  if (ZELGameScene::getMainPlayer()) app().events.emit(events::kRefreshUnionSept);
}

// The rows follow the fixed head of the message, which is why reading starts at sizeof list. A
// list without rows is passed on as well, as an empty vector.
template <class G>
void takeMembers(const GroupMemberList& list, const Message& message) {
  std::vector<GroupMember> members;
  for (const auto& row : message.list<typename G::Member>(sizeof list, list.count))
    members.push_back(groupMemberOf(row));
  Social::OnGroupAllMember(G::kKind, members);
}

// The changed member goes through an overload of the same conversion as the rows of the full list,
// so both reach the window in one form.
template <class G>
void takeChange(const typename G::Change& change) {
  Social::OnGroupMemberBroadcast(G::kKind, change.kind, groupMemberOf(change));
}

// Undoes what takeInfo stored: after this the global holds an empty name until the next base info
// arrives.
template <class G>
void leave(const GroupSignal&) {
  Social::OnGroupLeft(G::kKind);
  G::kOwnName->clear();
}

// The last argument is the reverse of the record's append flag: a message with append set
// continues the list, one without it starts afresh. With no ballot window the candidates are
// dropped.
template <class G>
void takeCandidates(const GroupCandidateList& list, const Message& message) {
  if (auto* const ballot = openWindow<ZELGuiBallot>())
    ballot->OnVoteList(G::kKind, message.list<GroupCandidate>(sizeof list, list.count), !list.append);
}

template <class G>
void takeVote(const GroupVote& vote) {
  if (auto* const ballot = openWindow<ZELGuiBallot>()) ballot->OnVoteResult(G::kKind, vote);
}

// The record only selects the row in the table; both receivers read the whole message themselves.
// The second call doesn't depend on the dialog.
template <class G>
void takeRanking(const CountryRanking&, const Message& message) {
  // The inner parentheses are needed because a call binds more tightly than ->*.
  if (auto* const dialog = openWindow<ZELGuiNpcDialog>()) (dialog->*G::kShowRanking)(message);
  Social::OnGroupRankResult(G::kKind, message);
}

template <class G>
void takeDirectory(const GroupDirectory& list, const Message& message) {
  if (auto* const applications = openWindow<ZELGuiApplyConn>())
    applications->OnGroupList(G::kKind, list, message);
}

// The answer carries the id it was asked for, so it can name any group, not just the player's own.
// It is dropped while no scene exists.
template <class G>
void takeName(const typename G::Name& answer) {
  if (ZELGameScene* const scene = ZELGameScene::getInstance())
    (scene->*G::kSetName)(answer.id, answer.name.text());
}

// Lets only the Answer operation through; a record with another op ends here without effect.
void takeMemberPower(const stUnionMemberPower& record) {
  if (record.op == stUnionMemberPower::Answer) Social::OnUnionMemberPowerRespond(record);
}

// Builds the table of one twin. Rows that only one twin has come in through own and stand first;
// the common rows are appended to them.
template <class G>
Handlers groupHandlers(Handlers own = {}) {
  // The ids come from the traits because a shared record can't tell its message: GroupSignal alone
  // serves found, created and leave, for both twins. Info, Change and Name are separate types for
  // each twin and need no id here.
  const GroupMessages& ids = traitsOf(G::kKind).messages;
  own.insert(
      own.end(),
      {on<GroupSignal>([](const auto&) { Social::OnGroupStatusCheck(G::kKind); }, ids.found),
       on<GroupSignal>([](const auto&) { Social::OnGroupCreated(G::kKind); }, ids.created),
       on<GroupNote>([](const auto& note) { Social::OnGroupNote(G::kKind, note); }, ids.note),
       on<GroupInvitation>([](const auto& record) { Social::OnGroupAddMemberQuestion(G::kKind, record); },
                           ids.invitation),
       on<GroupApplication>([](const auto& record) { Social::OnGroupJoinRequest(G::kKind, record); },
                            ids.application),
       on<typename G::Info>(takeInfo<G>), on<typename G::Change>(takeChange<G>),
       on<typename G::Name>(takeName<G>), on<GroupMemberList>(takeMembers<G>, ids.members),
       on<GroupSignal>(leave<G>, ids.leave), on<GroupCandidateList>(takeCandidates<G>, ids.candidates),
       on<GroupVote>(takeVote<G>, ids.vote), on<CountryRanking>(takeRanking<G>, ids.ranking),
       on<GroupDirectory>(takeDirectory<G>, ids.directory)});
  return own;
}

}  // namespace

bool ParseUnionMessage(const Message& message) {
  // Built at the first call and kept, since the rows depend on traits that are looked up at run
  // time. The two rows given here have no counterpart for families.
  static const Handlers kHandlers = groupHandlers<Guild>(
      {on<stReturnUnionMemberInfoCmd>(Social::OnUnionMyPower), on<stUnionMemberPower>(takeMemberPower)});
  return dispatch(kHandlers, message);
}

bool ParseSeptMessage(const Message& message) {
  static const Handlers kHandlers = groupHandlers<Family>();
  return dispatch(kHandlers, message);
}

// Relations have no twin, so their table is written out directly and doesn't go through
// groupHandlers.
bool ParseRelationMessage(const Message& message) {
  static const Handlers kHandlers{on<stSendRelationListCmd>(Social::OnRelationList),
                                  on<stRelationStatusCmd>(Social::OnRelationStatus)};
  return dispatch(kHandlers, message);
}
