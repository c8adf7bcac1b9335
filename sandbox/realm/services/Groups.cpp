// Founding, joining and running a guild or a family.
#include "sandbox/realm/world/Groups.h"

#include "model/text/Money.h"
#include "protocol/Chat.h"
#include "protocol/Countries.h"
#include "protocol/GuildDonation.h"
#include "protocol/Names.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/world/Chat.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Relations.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {
namespace {

// Runs guilds and families with one set of handlers, which onBoth registers once for each kind,
// while traitsOf and Group::messages supply the message ids of that kind. Most requests find the
// group by the player's name, change it and tell its members. Invitations and applications are two
// ways in that both end in admit, which also clears what the newcomer had applied for. The first
// member is the leader. Events cover the rest: entering, leaving, a deleted character and a change
// of leader.
constexpr GroupKind kGuild = GroupKind::Guild, kFamily = GroupKind::Family;
constexpr uint32_t kSilverPerContribution = 2000, kExperiencePerFamilyLevel = 500;

// The ids of the groups that have invited the player, and of those that it has applied to.
constexpr Unsaved<std::set<uint32_t>> kInvitations;
// An entry outlasts the session, so that a leader who is away can be asked later. It goes when the
// applicant founds or joins a group of that kind.
constexpr Saved<std::map<uint32_t, bool>> kApplications{"applications"};  // whether the leader was asked
// Saved, so that entering the game again on the same day doesn't bring a second portion.
constexpr Saved<int64_t> kFamilyExperienceDay{"family-experience-day"};

// Tells the player if not.
bool isFree(Player& player, GroupKind kind) {
  // A refusal counts as false, so callers can simply return when this fails.
  return !groupOf(player.world, kind, player.name()) || refuse(player, "Bạn đã có " + nounOf(kind) + ".");
}

// ---- Founding, joining and leaving

void allowFounding(Player& player, GroupKind kind, const GroupSignal& request) {
  // The request sent back under its own id is the permission to go on. Nothing is reserved by it,
  // so found checks everything again.
  if (isFree(player, kind)) player.send(MessageBuilder(request, traitsOf(kind).messages.found));
}

void forgetApplications(Character& character, World& world, GroupKind kind) {
  // Applications to groups of the other kind stay, since a player may have one guild and one
  // family.
  for (const Group& group : allGroups(world))
    if (group.kind == kind) kApplications.of(character).erase(group.id);
}

// Works with a name rather than a player, because a leader can admit an applicant who is offline.
// A name without a character in the accounts has no applications to forget and is simply added.
void admit(World& world, Group& group, const std::string& name) {
  if (Character* const character = world.accounts.findCharacter(name))
    forgetApplications(*character, world, group.kind);
  addMember(world, group, name);
}

void found(Player& player, GroupKind kind, const GroupName& request) {
  const std::string name = request.name.text();
  if (!isFree(player, kind)) return;
  if (!isUsableName(name)) return void(refuse(player, "Tên này không dùng được."));
  if (findGroup(player.world, kind, name)) return void(refuse(player, "Tên này đã có người dùng."));
  // A founder doesn't pass through admit, so its open applications have to be cleared here.
  forgetApplications(player.character, player.world, kind);
  player.send(MessageBuilder(GroupSignal{}, traitsOf(kind).messages.created));
  // The founder is the first and only member and so the leader.
  addGroup(player.world,
           {.kind = kind, .name = name, .country = player.character.country, .members = {{player.name()}}});
}

// A leader who invites an applicant admits it.
void invite(Player& player, GroupKind kind, const std::string& typed) {
  // What was typed is resolved once, and all later checks use the result.
  const std::string name = player.world.accounts.nameMeantBy(typed);
  Group* const group = ownGroup(player, kind);
  if (!group) return;
  if (groupOf(player.world, kind, name)) return void(refuse(player, "Người này đã có " + nounOf(kind) + "."));
  Character* const applicant = player.world.accounts.findCharacter(name);
  // This comes before the search for an online player, so an absent applicant can be admitted,
  // too. An invitation by a member who isn't the leader takes the usual way and needs the guest's
  // consent.
  if (applicant && group->leader() == player.name() && kApplications.of(*applicant).contains(group->id))
    return admit(player.world, *group, name);
  Player* const guest = player.world.findPlayer(name);
  if (!guest) return void(refuse(player, "Người này không trực tuyến."));
  if (hasBlocked(*guest, player)) return void(refuse(player, refusalOfBlocked(name)));
  // The entry is what makes a later acceptance valid. Without it, takeInvitation calls the
  // invitation expired.
  kInvitations.of(*guest).insert(group->id);
  guest->send(MessageBuilder(
      GroupInvitation{.name = fixedText<32>(player.name()), .groupName = fixedText<32>(group->name)},
      group->messages().invitation));
}

void takeInvitation(Player& player, GroupKind kind, const GroupInvitation& record) {
  // One record serves both directions. In a question the name is that of the guest, in an answer
  // that of the inviter.
  if (record.answer == GroupInvitation::Question) return invite(player, kind, record.name.text());
  Group* const group = findGroup(player.world, kind, record.groupName.view());
  // The erase returns how many entries it removed, so any answer uses the invitation up, even an
  // acceptance that is then refused because the player has a group. A group that no longer exists
  // counts as not open.
  const bool isOpen = group && kInvitations.of(player).erase(group->id);
  if (record.answer == GroupInvitation::Accepted) {
    if (!isFree(player, kind)) return;
    if (!isOpen) return void(refuse(player, "Lời mời đã hết hạn."));
    admit(player.world, *group, player.name());
  } else if (Player* const inviter = player.world.findPlayer(record.name.view()); inviter && isOpen) {
    // Reached only with an open invitation, so repeating the refusal doesn't bother the inviter
    // again.
    notice(*inviter, player.name() + " đã từ chối lời mời.");
  }
}

void sendDirectory(Player& player, GroupKind kind, const GroupDirectory&) {
  std::vector<GroupDirectory::Entry> entries;
  for (const Group& group : allGroups(player.world))
    if (group.kind == kind)
      entries.push_back(
          {fixedText<32>(group.name), fixedText<32>(group.leader()), fixedText<255>(group.note)});
  constexpr size_t kMany = 60, kPerMessage = 15;  // with the habit
  // With the habit the list is filled up to 60 entries. The numbers go on from the real groups:
  // after 3 of them the first addition is number 4. Every third position has an empty note.
  while (player.world.habits.fullPeople && entries.size() < kMany)
    entries.push_back({fixedText<32>("Hội thứ " + std::to_string(entries.size() + 1)),
                       fixedText<32>("LongĐế"),
                       fixedText<255>(entries.size() % 3 ? "Chào mừng bạn hữu bốn phương." : "")});
  size_t first = 0;
  // The body runs at least once, so an empty list still sends a message with count 0. 20 entries
  // make two messages, of 15 and 5, and only the second is marked to be appended.
  do {
    const auto part = std::span(entries).subspan(first, std::min(kPerMessage, entries.size() - first));
    player.send(
        MessageBuilder(GroupDirectory{.count = static_cast<uint32_t>(part.size()), .append = first > 0},
                       traitsOf(kind).messages.directory)
            .addAll(part));
    first += kPerMessage;
  } while (first < entries.size());
}

// Not one of the realm's own characters.
bool isPlayed(World& world, const std::string& name) {
  // Somebody online is judged by isBot, somebody offline by having a character in the accounts.
  const Player* const player = world.findPlayer(name);
  return player ? !player->isBot : world.accounts.findCharacter(name) != nullptr;
}

// A player who leads the group decides, if need be later. Others admit everybody of the group's country.
void applyToJoin(Player& player, GroupKind kind, const GroupApplication& request) {
  Group* const group = findGroup(player.world, kind, request.name.view());
  if (!isFree(player, kind)) return;
  if (!group) return void(refuse(player, "Không còn " + nounOf(kind) + " này nữa."));
  const MessageId id = group->messages().application;
  if (isPlayed(player.world, group->leader())) {
    Player* const leader = player.world.findPlayer(group->leader());
    if (leader && hasBlocked(*leader, player)) return void(refuse(player, refusalOfBlocked(leader->name())));
    // True if the leader is online and asked right away, false if showApplications has to do it
    // later. Applying again overwrites the entry instead of adding one.
    kApplications.of(player)[group->id] = leader != nullptr;
    if (leader)
      return leader->send(MessageBuilder(GroupApplication{.name = fixedText<32>(player.name())}, id));
    notice(player, group->leader() + " đang vắng mặt và sẽ được hỏi khi vào game.");
  } else if (group->country == player.character.country) {
    // Nobody could answer for a leader who isn't played, so the country decides at once.
    admit(player.world, *group, player.name());
  } else {
    player.send(
        MessageBuilder(GroupApplication{.name = request.name, .state = GroupApplication::Refused}, id));
    systemLine(player, group->name + " chỉ nhận người cùng nước.");
  }
}

// Those that came while the leader was away.
void showApplications(Player& leader) {
  for (const GroupKind kind : {kGuild, kFamily}) {
    const Group* const group = groupOf(leader.world, kind, leader.name());
    if (!group || group->leader() != leader.name()) continue;
    for (Character* const applicant : leader.world.accounts.characters()) {
      const auto application = kApplications.of(*applicant).find(group->id);
      // The test for end has to come first, as the next one uses the iterator. The exchange marks
      // the application as shown and skips it if it was before. An applicant who has found a group
      // of this kind meanwhile is marked but not shown.
      if (application == kApplications.of(*applicant).end() || std::exchange(application->second, true) ||
          groupOf(leader.world, kind, applicant->name))
        continue;
      leader.send(MessageBuilder(GroupApplication{.name = fixedText<32>(applicant->name)},
                                 group->messages().application));
    }
  }
}

// The group of a deleted leader goes to the oldest member who is played, or ends.
void forgetDeleted(World& world, const std::string& name) {
  for (const GroupKind kind : {kGuild, kFamily}) {
    Group* const group = groupOf(world, kind, name);
    if (!group) continue;
    if (group->leader() == name) {
      // The search begins after the first member, who is the deleted leader. The first hit is the
      // oldest, as long as members stand in the order in which they joined.
      const auto heir = std::find_if(group->members.begin() + 1, group->members.end(),
                                     [&](const Member& member) { return isPlayed(world, member.name); });
      if (heir == group->members.end()) {
        disband(world, *group);
        // The group is gone after disband, so the removal below must not be reached with its
        // pointer.
        continue;
      }
      // The heir's name is passed as a copy, because it lies in the very member list that changes
      // with the leader.
      makeLeader(world, *group, std::string(heir->name));
    }
    // By now the deleted character is an ordinary member, whether it led the group or not.
    removeMember(world, *group, name, false);
  }
}

// Unlike a deleted leader, one who leaves has no heir: the group ends. To make it last, the
// members have to vote for another leader first.
void leave(Player& player, GroupKind kind, const GroupSignal&) {
  Group* const group = ownGroup(player, kind);
  if (group && group->leader() == player.name())
    disband(player.world, *group);
  else if (group)
    removeMember(player.world, *group, player.name(), false);
}

// ---- Running a group

void expel(Player& player, GroupKind kind, const GroupName& request) {
  const std::string name = request.name.text();
  Group* const group = managedGroup(player, kind, GuildPower::Expel);
  if (!group) return;
  // The leader can't be expelled, not even by a member who holds the power to expel.
  if (!group->member(name) || name == group->leader())
    return void(refuse(player, "Không thể khai trừ người này."));
  removeMember(player.world, *group, name, true);
}

void retitle(Player& player, GroupKind kind, const GroupMemberTitle& request) {
  Group* const group = managedGroup(player, kind, GuildPower::Retitle);
  // Without the right, or if the member has left meanwhile, nothing happens.
  if (Member* const member = group ? group->member(request.name.view()) : nullptr) {
    member->title = request.title.text();
    announceMember(player.world, *group, *member, MemberChange::Updated);
  }
}

void setNote(Player& player, GroupKind kind, const GroupNote& request) {
  if (Group* const group = managedGroup(player, kind, GuildPower::Notice)) {
    group->note = request.note.text();
    // The request is passed on as it came, so the members get the same record that the writer
    // sent.
    sendToMembers(player.world, *group, MessageBuilder(request, group->messages().note));
  }
}

void handlePower(Player& player, const stUnionMemberPower& request) {
  // Even asking for a member's powers takes those of a master.
  Group* const guild = managedGroup(player, kGuild, GuildPower::Master);
  Member* const member = guild ? guild->member(request.memberName.view()) : nullptr;
  if (!member) return;
  if (request.op == stUnionMemberPower::Ask)
    return player.send(stUnionMemberPower{
        .memberName = request.memberName, .power = {member->power, 0}, .op = stUnionMemberPower::Answer});
  // The client's editor has no switches for what the master's powers include.
  constexpr uint8_t kIncluded = maskOf(GuildPower::Expel) | maskOf(GuildPower::Retitle);
  // Both bits are cleared whatever the client sent and return only together with Master, so taking
  // that away takes all three. The cast is needed because ~ works on int.
  member->power = request.power[0] & static_cast<uint8_t>(~kIncluded);
  if (member->power & maskOf(GuildPower::Master)) member->power |= kIncluded;
  notice(player, "Đã cập nhật quyền hạn của " + member->name + ".");
  // The member gets the whole guild again, so that its client learns of the new powers.
  if (Player* const other = player.world.findPlayer(member->name)) sendGroup(*other, *guild);
}

void sendCandidates(Player& player, GroupKind kind, const GroupCandidateList&) {
  const Group* const group = ownGroup(player, kind);
  if (!group) return;
  MessageBuilder list(GroupCandidateList{.count = static_cast<uint32_t>(group->members.size())},
                      group->messages().candidates);
  // Every member is a candidate, with as many votes as there are members whose vote holds its
  // name. If two of five have signed for one member and the others for nobody, it gets 2 and the
  // rest 0.
  for (const Member& member : group->members)
    list.add(GroupCandidate{
        fixedText<32>(member.name), fixedText<32>(group->leader()),
        static_cast<uint16_t>(std::ranges::count(group->members, member.name, &Member::vote))});
  player.send(list);
}

// Each member has one vote. Whom more than half of those who are played have signed for leads the group, if
// it is one of them.
void vote(Player& player, GroupKind kind, const GroupVote& request) {
  Group* const group = ownGroup(player, kind);
  if (!group) return;
  if (!group->member(request.candidate.view()))
    return void(refuse(player, "Người này không còn trong " + nounOf(kind) + "."));
  // A reference to the vote stored in the member. Assigning to it replaces the former choice,
  // which keeps it at one vote each.
  std::string& choice = group->member(player.name())->vote;
  const bool signs = request.value == GroupVote::kSign;
  // Signing twice for the same member is refused, and so is withdrawing a signature that was never
  // given.
  if (signs == (choice == request.candidate.view()))
    return void(refuse(player, signs ? "Bạn đã ký tên cho người này." : "Bạn chưa ký tên cho người này."));
  const auto announce = [&](uint8_t change) {
    if (!choice.empty())
      sendToMembers(player.world, *group,
                    MessageBuilder(GroupVote{.candidate = fixedText<32>(choice), .value = change},
                                   group->messages().vote));
  };
  // Announces the choice before and after the change. Going from one candidate to another sends a
  // removal and an addition, a first vote only the addition, a withdrawal only the removal.
  announce(GroupVote::kRemoved);
  choice = signs ? request.candidate.text() : "";
  announce(GroupVote::kAdded);
  // A copy, since choice lies in the member list, which changes when the leader does.
  const std::string candidate = choice;
  // After a withdrawal the candidate is empty, and this counts the members without a vote. The
  // test with isPlayed below has to keep that number from electing anybody.
  const auto votes = static_cast<size_t>(std::ranges::count(group->members, candidate, &Member::vote));
  const auto voters = static_cast<size_t>(std::ranges::count_if(
      group->members, [&](const Member& member) { return isPlayed(player.world, member.name); }));
  // Doubling the votes avoids rounding a half: with 4 voters, 2 votes give 4 > 4 and fail, while 3
  // are enough. With 5 voters it takes 3 as well.
  if (isPlayed(player.world, candidate) && candidate != group->leader() && 2 * votes > voters) {
    makeLeader(player.world, *group, candidate);
    for (const Member& member : group->members)  // an open list names the leader
      if (Player* const reader = player.world.findPlayer(member.name)) sendCandidates(*reader, kind, {});
  }
}

void sendFunds(Player& player, const GuildFundsQuery&) {
  if (const Group* const guild = ownGroup(player, kGuild))
    notice(player, "Quỹ bang hội: " + formatMoneyString(guild->funds) + ".");
}

void donate(Player& player, const GuildDonation& donation) {
  Group* const guild = ownGroup(player, kGuild);
  // Membership is tested first, so nobody without a guild is charged.
  if (!guild || !pay(player, donation.amount)) return;
  Member& donor = *guild->member(player.name());
  guild->funds += donation.amount;
  // Whole points only: 5000 silver give 2, though all of it goes into the funds. Two gifts of 1000
  // earn nothing, one of 2000 earns a point.
  guild->standing += donation.amount / kSilverPerContribution;
  donor.contribution += donation.amount / kSilverPerContribution;
  announceInfo(player.world, *guild);
  announceMember(player.world, *guild, donor, MemberChange::Updated);
  // The contribution is part of the player's map data, see describeGroups, so a donation changes
  // the character as well.
  characterChanged(player);
  sendFunds(player, {});
}

void giveFamilyExperience(Player& player, const FamilyExperienceRequest&) {
  const Group* const family = ownGroup(player, kFamily);
  if (!family) return;
  // The exchange stores today and returns the day of the last portion. It comes after the test for
  // a family, so that a player without one doesn't use up the day.
  if (std::exchange(kFamilyExperienceDay.of(player), today()) == today())
    return void(refuse(player, "Hôm nay bạn đã nhận kinh nghiệm gia tộc rồi."));
  // A family of level 3 gives 500 * 3 = 1500.
  gainExperience(player, kExperiencePerFamilyLevel * family->level);
  notice(player, "Bạn đã nhận kinh nghiệm gia tộc.");
}

// ---- What everybody may know

void sendRanking(Player& player, GroupKind kind, const GuildRankingRequest& request) {
  std::vector<CountryRanking::Entry> rows;
  // A request value of 0 limits the list to the player's own country, any other covers all
  // countries.
  for (const Group& group : allGroups(player.world))
    if (group.kind == kind && (request.value || group.country == player.character.country))
      rows.push_back({fixedText<32>(group.name),
                      group.standing,
                      {group.level, static_cast<uint32_t>(group.members.size())}});
  // Highest standing first. The sort is stable, so groups with equal standing keep the order in
  // which the world lists them.
  std::ranges::stable_sort(rows, std::greater(), [](const auto& row) { return +row.prestige; });
  player.send(
      MessageBuilder(CountryRanking{.kind = request.value, .count = static_cast<uint32_t>(rows.size())},
                     traitsOf(kind).messages.ranking)
          .addAll(rows));
}

// Guilds and families differ only in the type of the answer. The kind isn't compared, so ids must
// be unique across both, which the sets of invitations and applications need, too. An unknown id
// gets no answer.
template <class Answer>
void sendName(Player& player, const UnionNameRequest& request) {
  for (const Group& group : allGroups(player.world))
    if (group.id == request.id) player.send(Answer{.id = group.id, .name = fixedText<32>(group.name)});
}

void describeGroups(const Player& player, t_MapUserData& data) {
  if (Group* const guild = groupOf(player.world, kGuild, player.name())) {
    data.unionId = guild->id;
    // For the guild this is the player's own contribution, whereas the value for the family below
    // is the standing of the whole family.
    data.infoValue2 = guild->member(player.name())->contribution;
  }
  if (const Group* const family = groupOf(player.world, kFamily, player.name())) {
    data.septId = family->id;
    data.infoValue1 = family->standing;
  }
}

void announcePresence(Player& player, MemberChange change) {
  for (const GroupKind kind : {kGuild, kFamily})
    if (Group* const group = groupOf(player.world, kind, player.name())) {
      // Who enters gets the whole group first and then, like the other members, the news of the
      // own presence. Who leaves no longer needs the group.
      if (change == MemberChange::Online) sendGroup(player, *group);
      announceMember(player.world, *group, *group->member(player.name()), change);
    }
}

bool sharesChannel(Player& speaker, Player& listener, uint32_t channel) {
  if (channel != ChatType::Guild && channel != ChatType::Family) return false;
  // The speaker's group decides, and the listener only has to be in it. The speaker is a member,
  // too, and so hears itself.
  Group* const group = groupOf(speaker.world, channel == ChatType::Guild ? kGuild : kFamily, speaker.name());
  return group && group->member(listener.name());
}

// ---- Registration

// Handles a request of guilds and its twin, as the steps "guild-STEP" and "family-STEP".
template <class Record>
Registration onBoth(const std::string& step, MessageId GroupMessages::* id,
                    void (*handler)(Player&, GroupKind, const Record&)) {
  // Nothing is registered until the returned function runs, so it holds copies of its arguments.
  // The text behind c_str() lives to the end of the statement, which includes the final call that
  // registers the handler.
  return [=] {
    for (const GroupKind kind : {kGuild, kFamily})
      on<Record>(((kind == kGuild ? "guild-" : "family-") + step).c_str(),
                 [=](Player& player, const Record& record) { handler(player, kind, record); },
                 traitsOf(kind).messages.*id)();
  };
}

Registration botsAccept(MessageId id) {
  return observe<GroupInvitation>(
      [id](Player& bot, GroupInvitation invitation) {
        // Only the answer changes. The names of group and inviter have to go back as they came,
        // since takeInvitation looks both up.
        invitation.answer = GroupInvitation::Accepted;
        // The reply comes half a second later as a request of the bot, so it passes the same
        // checks as that of a player. The record is copied, as the original is gone by then.
        bot.after(500ms, [=](Player& self) { self.request(MessageBuilder(invitation, id)); });
      },
      id);
}

GroupKind readKind(Arguments& words) {
  return words.choice<GroupKind>({{"guild", kGuild}, {"family", kFamily}});
}

// group-invite NAME guild|family GUEST
void commandInvite(Arguments& words) {
  Player& player = words.player();
  // Read into a variable first, because C++ doesn't fix the order in which the arguments of a call
  // are evaluated, and the words must be taken from left to right.
  const GroupKind kind = readKind(words);
  invite(player, kind, words.word());
}

// group-apply NAME guild|family GROUP
void commandApply(Arguments& words) {
  Player& player = words.player();
  const GroupKind kind = readKind(words);
  // Takes the rest of the line, since names of groups may contain spaces.
  applyToJoin(player, kind, {.name = fixedText<32>(words.rest())});
}

// Both questions for a name share one record type, so the one for families has to state its id.
// Entering has two handlers, one for the presence and one for the applications that have waited.
const Service kGroups{
    onBoth("ask-to-found", &GroupMessages::found, allowFounding),
    onBoth("found", &GroupMessages::create, found),
    onBoth("invitation", &GroupMessages::invitation, takeInvitation),
    onBoth("directory", &GroupMessages::directory, sendDirectory),
    onBoth("apply", &GroupMessages::application, applyToJoin),
    onBoth("leave", &GroupMessages::leave, leave),
    onBoth("expel", &GroupMessages::expel, expel),
    onBoth("title", &GroupMessages::title, retitle),
    onBoth("note", &GroupMessages::note, setNote),
    onBoth("candidates", &GroupMessages::candidates, sendCandidates),
    onBoth("vote", &GroupMessages::vote, vote),
    onBoth("ranking", &GroupMessages::rankingRequest, sendRanking),
    on<stUnionMemberPower>("guild-power", handlePower),
    on<GuildDonation>("guild-donate", donate),
    on<GuildFundsQuery>("guild-funds", sendFunds),
    on<FamilyExperienceRequest>("family-experience", giveFamilyExperience),
    on<UnionNameRequest>("guild-name", sendName<UnionNameAnswer>),
    on<UnionNameRequest>("family-name", sendName<SeptNameAnswer>, SeptNameRequest::kId),

    when(events::describingMapData, describeGroups),
    when(events::entered, [](Player& player) { announcePresence(player, MemberChange::Online); }),
    when(events::entered, showApplications),
    when(events::leaderChanged,
         [](World& world, const Group& group) {
           // A new leader who is offline sees the waiting applications on entering instead.
           if (Player* const leader = world.findPlayer(group.leader())) showApplications(*leader);
         }),
    when(events::deleted, forgetDeleted),
    when(events::listsName,
         [](World& world, const std::string& name) {
           return groupOf(world, kGuild, name) || groupOf(world, kFamily, name);
         }),
    when(events::leaving, [](Player& player) { announcePresence(player, MemberChange::Offline); }),
    when(events::hearsChat, sharesChannel),
    botsAccept(kGuildMessages.invitation),
    botsAccept(kFamilyMessages.invitation),
    command("group-invite", commandInvite),
    command("group-apply", commandApply),

    onTalk(npc::GuildSteward,
           [](Dialog& dialog) {
             dialog.add("AddTong", "Lập bang hội");
             dialog.add("AddApplyConn", "Xin vào bang hội");
             dialog.add("AddTongBallot", "Bầu bang chủ");
             dialog.add("AddGiveUnionMoney", "Quyên góp cho bang");
             dialog.add("AddQueryUnionMoney", "Xem quỹ bang");
             // One script function shows four rankings, chosen by the number: 3 and 4 for guilds,
             // 1 and 2 for families, the lower of each pair for the player's country.
             dialog.add("QuerySeptAndUnionSort", "Bang hội trong nước", 3);
             dialog.add("QuerySeptAndUnionSort", "Bang hội thế giới", 4);
           }),
    onTalk(npc::FamilyElder,
           [](Dialog& dialog) {
             dialog.add("AddSept", "Lập gia tộc");
             // The number tells the client that this is about families. The guild steward's option
             // does without one.
             dialog.add("AddApplyConn", "Xin vào gia tộc", static_cast<int>(kFamily));
             dialog.add("AddSeptBallot", "Bầu tộc trưởng");
             const Group* const family = groupOf(dialog.player.world, kFamily, dialog.player.name());
             if (family &&
                 family->leader() == dialog.player.name())  // others have a key in the family's page
               dialog.add("AddRequestSeptNormalExp", "Nhận kinh nghiệm gia tộc");
             dialog.add("QuerySeptAndUnionSort", "Gia tộc trong nước", 1);
             dialog.add("QuerySeptAndUnionSort", "Gia tộc thế giới", 2);
           }),
};

}  // namespace
}  // namespace realm
