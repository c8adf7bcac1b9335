// Guild, family and relation messages. They feed the social window, which the first of them creates.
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
using SocialHandlers = std::vector<HandlerOf<Social>>;

// The records and functions that differ between the twins.
struct Guild {
  static constexpr GroupKind kKind = GroupKind::Guild;
  using Info = stUnionBaseInfoCmd;
  using Member = stUnionRember;
  using Change = stBroadcastMemberInfo;
  using Name = UnionNameAnswer;
  static constexpr std::string* kOwnName = &g_myUnionName;
  static constexpr auto kSetName = &ZELGameScene::setUnionNameByID;
  static constexpr auto kShowRanking = &ZELGuiNpcDialog::ShowUnionSort;
};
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

template <class G>
void takeInfo(Social& social, const typename G::Info& record) {
  const GroupInfo info = groupInfoOf(record);
  social.OnGroupBaseInfo(G::kKind, info);
  *G::kOwnName = info.name;
  if (ZELGameScene::getMainPlayer()) app().events.emit(events::kRefreshUnionSept);
}

template <class G>
void takeMembers(Social& social, const GroupMemberList& list, const Message& message) {
  std::vector<GroupMember> members;
  for (const auto& row : message.list<typename G::Member>(sizeof list, list.count))
    members.push_back(groupMemberOf(row));
  social.OnGroupAllMember(G::kKind, members);
}

template <class G>
void takeChange(Social& social, const typename G::Change& change) {
  social.OnGroupMemberBroadcast(G::kKind, change.kind, groupMemberOf(change));
}

template <class G>
void leave(Social& social, const GroupSignal&) {
  social.OnGroupLeft(G::kKind);
  G::kOwnName->clear();
}

template <class G>
void takeCandidates(Social&, const GroupCandidateList& list, const Message& message) {
  if (auto* const ballot = openWindow<ZELGuiBallot>())
    ballot->OnVoteList(G::kKind, message.list<GroupCandidate>(sizeof list, list.count), !list.append);
}

template <class G>
void takeVote(Social&, const GroupVote& vote) {
  if (auto* const ballot = openWindow<ZELGuiBallot>()) ballot->OnVoteResult(G::kKind, vote);
}

template <class G>
void takeRanking(Social&, const CountryRanking&, const Message& message) {
  if (auto* const dialog = openWindow<ZELGuiNpcDialog>()) (dialog->*G::kShowRanking)(message);
  Social::OnGroupRankResult(G::kKind, message);
}

template <class G>
void takeDirectory(Social&, const GroupDirectory& list, const Message& message) {
  if (auto* const applications = openWindow<ZELGuiApplyConn>())
    applications->OnGroupList(G::kKind, list, message);
}

template <class G>
void takeName(Social&, const typename G::Name& answer) {
  if (ZELGameScene* const scene = ZELGameScene::getInstance())
    (scene->*G::kSetName)(answer.id, answer.name.text());
}

void takeMemberPower(Social&, const stUnionMemberPower& record) {
  if (record.op == stUnionMemberPower::Answer) Social::OnUnionMemberPowerRespond(record);
}

template <class G>
SocialHandlers groupHandlers(SocialHandlers own = {}) {
  const GroupMessages& ids = traitsOf(G::kKind).messages;
  own.insert(
      own.end(),
      {on<GroupSignal, Social>([](Social& social, const auto&) { social.OnGroupStatusCheck(G::kKind); },
                               ids.found),
       on<GroupSignal, Social>([](Social& social, const auto&) { social.OnGroupCreated(G::kKind); },
                               ids.created),
       on<GroupNote, Social>([](Social& social, const auto& note) { social.OnGroupNote(G::kKind, note); },
                             ids.note),
       on<GroupInvitation, Social>(
           [](Social&, const auto& record) { Social::OnGroupAddMemberQuestion(G::kKind, record); },
           ids.invitation),
       on<GroupApplication, Social>(
           [](Social&, const auto& record) { Social::OnGroupJoinRequest(G::kKind, record); },
           ids.application),
       on<typename G::Info, Social>(takeInfo<G>), on<typename G::Change, Social>(takeChange<G>),
       on<typename G::Name, Social>(takeName<G>), on<GroupMemberList, Social>(takeMembers<G>, ids.members),
       on<GroupSignal, Social>(leave<G>, ids.leave),
       on<GroupCandidateList, Social>(takeCandidates<G>, ids.candidates),
       on<GroupVote, Social>(takeVote<G>, ids.vote), on<CountryRanking, Social>(takeRanking<G>, ids.ranking),
       on<GroupDirectory, Social>(takeDirectory<G>, ids.directory)});
  return own;
}

// A message that is too short is dropped, but counts as handled.
bool parse(const SocialHandlers& handlers, const Message& message) {
  ZELGameGuiManager* const gui = ZELGameGuiManager::existingInstance();
  if (!gui) return false;
  return dispatch(handlers, message, *gui->AddWorldConn()) ||
         std::ranges::find(handlers, idOf(message), &HandlerOf<Social>::id) != handlers.end();
}

}  // namespace

bool ParseUnionMessage(const Message& message) {
  static const SocialHandlers kHandlers =
      groupHandlers<Guild>({on<stReturnUnionMemberInfoCmd, Social>(&Social::OnUnionMyPower),
                            on<stUnionMemberPower, Social>(takeMemberPower)});
  return parse(kHandlers, message);
}

bool ParseSeptMessage(const Message& message) {
  static const SocialHandlers kHandlers = groupHandlers<Family>();
  return parse(kHandlers, message);
}

bool ParseRelationMessage(const Message& message) {
  static const SocialHandlers kHandlers{on<stSendRelationListCmd, Social>(&Social::OnRelationList),
                                        on<stRelationStatusCmd, Social>(&Social::OnRelationStatus)};
  return parse(kHandlers, message);
}
