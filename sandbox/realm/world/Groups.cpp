/*
 * Keeps families and guilds in one saved list, handles both with the same functions, and tells the
 * members who are in the game of changes. The leader is the first member, so a new one is made by
 * moving him to the front. A change is made in the list first, and membershipChanged() follows,
 * because it looks the groups up again. A change in a family goes on to the guild of that member,
 * whose row shows the family and whose rights may depend on it. Callers hear of endings and new
 * leaders through events.
 */
#include "sandbox/realm/world/Groups.h"

#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Relations.h"
#include "sandbox/realm/world/Stats.h"

namespace realm {
namespace {

// A std::list, so that a Group& stays valid while other groups are added or removed.
constexpr Saved<std::list<Group>> kGroups{"groups"};
constexpr Saved<uint32_t> kLastGroupId{"last-group-id"};

uint16_t iconOf(World& world, const Member& member) {
  constexpr size_t kIcons = 6;
  const Character* const character = world.accounts.findCharacter(member.name);
  // From 1 to 6: face 8 gives 1 + 7 % 6 = 2. Without a character record the length of the name
  // stands in, so the icon is still the same at each call.
  return static_cast<uint16_t>(1 + (character ? character->face - 1 : member.name.size()) % kIcons);
}

// A row of the member list or a broadcast; their fields have the same names.
template <class Record>
Record describe(World& world, const Member& member) {
  Record record{};
  record.name.set(member.name);
  record.title.set(member.title);
  record.iconId = iconOf(world, member);
  record.contribution = member.contribution;
  // Decided at compile time: a record type without such a field simply skips the step, which lets
  // one template serve both rows and broadcasts.
  if constexpr (requires { record.online; }) record.online = world.findPlayer(member.name) != nullptr;
  if constexpr (requires { record.septName; }) {
    if (const Group* const family = groupOf(world, GroupKind::Family, member.name)) {
      record.septName.set(family->name);
      record.isSeptHead = family->leader() == member.name;
    }
  }
  return record;
}

template <class Record>
MessageBuilder changeOf(World& world, const Member& member, MemberChange change) {
  Record record = describe<Record>(world, member);
  record.kind = change;
  return MessageBuilder(record);
}

MessageBuilder infoOf(const Group& group) {
  const auto name = fixedText<32>(group.name), leader = fixedText<32>(group.leader());
  const auto note = fixedText<255>(group.note);
  if (group.kind == GroupKind::Family)
    return MessageBuilder(stSeptBaseInfoCmd{.septName = name,
                                            .leaderName = leader,
                                            .note = note,
                                            .repute = group.standing,
                                            .level = group.level});
  // Activity is 10 for each member, so 12 members give 120.
  return MessageBuilder(stUnionBaseInfoCmd{.unionName = name,
                                           .masterName = leader,
                                           .level = static_cast<uint16_t>(group.level),
                                           .note = note,
                                           .prosperity = group.standing,
                                           .activity = static_cast<uint32_t>(10 * group.members.size())});
}

void tellMembers(World& world, const Group& group, const std::string& news) {
  for (const Member& member : group.members)
    if (Player* const player = world.findPlayer(member.name)) notice(*player, news);
}

// Only heads of families can be given rights in a guild.
void takeBackRights(World& world, Group& guild, Member& member) {
  const Group* const family = groupOf(world, GroupKind::Family, member.name);
  // Nothing to do for a member with the default rights or one who still leads a family.
  if (member.power == Member{}.power || (family && family->leader() == member.name)) return;
  member.power = Member{}.power;
  if (Player* const player = world.findPlayer(member.name)) sendGroup(*player, guild);
}

// Updates the label over the character, and the family that its guild lists it with.
void membershipChanged(World& world, GroupKind kind, const std::string& name) {
  if (Player* const player = world.findPlayer(name)) {
    if (!world.habits.groupNews) characterChanged(*player);
    updateInRelations(*player);
  }
  // A guild is looked up only for a change in a family. It is found through this very name, so
  // member() can't be null here.
  if (Group* const guild = kind == GroupKind::Family ? groupOf(world, GroupKind::Guild, name) : nullptr) {
    takeBackRights(world, *guild, *guild->member(name));
    announceMember(world, *guild, *guild->member(name), MemberChange::Updated);
  }
}

}  // namespace

// The pointer leads into the list: don't keep it while members are added, removed or reordered.
Member* Group::member(std::string_view wanted) {
  const auto found = std::ranges::find(members, wanted, &Member::name);
  return found == members.end() ? nullptr : &*found;
}

std::list<Group>& allGroups(World& world) { return kGroups.of(world); }

Group* findGroup(World& world, GroupKind kind, std::string_view name) {
  for (Group& group : allGroups(world))
    if (group.kind == kind && group.name == name) return &group;
  return nullptr;
}

Group* groupOf(World& world, GroupKind kind, std::string_view memberName) {
  for (Group& group : allGroups(world))
    if (group.kind == kind && group.member(memberName)) return &group;
  return nullptr;
}

std::string guildNameOf(World& world, std::string_view memberName) {
  const Group* const guild = groupOf(world, GroupKind::Guild, memberName);
  return guild ? guild->name : "";
}

std::string nounOf(GroupKind kind) { return kind == GroupKind::Guild ? "bang hội" : "gia tộc"; }

Group* ownGroup(Player& player, GroupKind kind) {
  Group* const group = groupOf(player.world, kind, player.name());
  if (!group) refuse(player, "Bạn chưa có " + nounOf(kind) + ".");
  return group;
}

Group* managedGroup(Player& player, GroupKind kind, GuildPower power) {
  Group* const group = ownGroup(player, kind);
  // The leader needs no rights of his own in the mask. A null group is passed on without a second
  // message, as ownGroup() has already told the player.
  if (!group || group->leader() == player.name() || (group->member(player.name())->power & maskOf(power)))
    return group;
  refuse(player, "Bạn không có quyền làm việc này.");
  return nullptr;
}

Group& addGroup(World& world, Group values) {
  // Runs over the new group's own copy of the members, so changes to their former groups don't
  // disturb the loop. If a founder leads his former group, all of it is disbanded.
  for (const Member& member : values.members) {
    Group* const former = groupOf(world, values.kind, member.name);
    if (former && former->leader() == member.name)
      disband(world, *former);
    else if (former)
      removeMember(world, *former, member.name, false);
  }
  values.id = ++kLastGroupId.of(world);
  Group& group = allGroups(world).emplace_back(std::move(values));
  // The group has to be in the list by now, because membershipChanged() finds it there.
  for (const Member& member : group.members) {
    if (Player* const player = world.findPlayer(member.name)) sendGroup(*player, group);
    membershipChanged(world, group.kind, member.name);
  }
  return group;
}

void disband(World& world, Group& group) {
  // The erase destroys `group`, and the members must still be told, so all that follows uses this
  // copy. The caller's reference is dead afterwards.
  const Group former = group;
  std::erase_if(allGroups(world), [&](const Group& other) { return other.id == former.id; });
  sendToMembers(world, former, MessageBuilder(GroupSignal{}, former.messages().leave));
  for (const Member& member : former.members) {
    notice(world, member.name, former.name + " đã giải tán.");
    membershipChanged(world, former.kind, member.name);
  }
  events::groupEnded(world, former);
}

void addMember(World& world, Group& group, const std::string& name) {
  Player* const player = world.findPlayer(name);
  // Sent before the newcomer is in the list, so it reaches only the others; he gets the complete
  // list from sendGroup().
  announceMember(world, group, {name}, player ? MemberChange::Online : MemberChange::Offline);
  group.members.push_back({name});
  if (player)
    sendGroup(*player, group);
  else
    notice(world, name, "Bạn đã được nhận vào " + group.name + ".");
  announceInfo(world, group);  // the activity depends on the number of members
  membershipChanged(world, group.kind, name);
  tellMembers(world, group, name + " đã gia nhập " + group.name + ".");
}

// The name is a copy, since a reference to the one inside group.members wouldn't outlive the
// erase.
void removeMember(World& world, Group& group, std::string name, bool expelled) {
  // An expelled member is still in the list here and gets this broadcast too. For one who leaves
  // by himself it is sent after the erase, to the others only.
  if (expelled) announceMember(world, group, {name}, MemberChange::Removed);
  std::erase_if(group.members, [&](const Member& member) { return member.name == name; });
  for (Member& member : group.members)
    if (member.vote == name) member.vote.clear();
  if (!expelled) announceMember(world, group, {name}, MemberChange::Removed);
  if (Player* const player = world.findPlayer(name))
    player->send(MessageBuilder(GroupSignal{}, group.messages().leave));
  else if (expelled)
    notice(world, name, "Bạn đã bị khai trừ khỏi " + group.name + ".");
  announceInfo(world, group);
  membershipChanged(world, group.kind, name);
  tellMembers(world, group, name + (expelled ? " đã bị khai trừ khỏi " : " đã rời ") + group.name + ".");
}

void makeLeader(World& world, Group& group, const std::string& name) {
  const std::string former = group.leader();
  // The name has to be a member's, or the rotation would run past the end. Making C the leader of
  // A, B, C, D gives C, A, B, D: the others keep their order.
  const auto heir = std::ranges::find(group.members, name, &Member::name);
  std::rotate(group.members.begin(), heir, heir + 1);
  announceInfo(world, group);
  membershipChanged(world, group.kind, former);
  membershipChanged(world, group.kind, group.leader());
  tellMembers(world, group, group.leader() + " nay đứng đầu " + group.name + ".");
  events::leaderChanged(world, group);
}

void sendGroup(Player& player, Group& group) {
  const bool isGuild = group.kind == GroupKind::Guild;
  MessageBuilder list(GroupMemberList{.count = static_cast<uint16_t>(group.members.size())},
                      group.messages().members);
  for (const Member& member : group.members) {
    if (isGuild)
      list.add(describe<stUnionRember>(player.world, member));
    else
      list.add(describe<stSeptRember>(player.world, member));
  }
  player.send(infoOf(group));
  player.send(list);
  // Sent to guild members only, and the player has to be one. takeBackRights() relies on this to
  // deliver the reduced rights.
  if (isGuild) player.send(stReturnUnionMemberInfoCmd{.power = {group.member(player.name())->power, 0}});
}

void announceInfo(World& world, const Group& group) { sendToMembers(world, group, infoOf(group)); }

// The member needn't be in the group: on joining and leaving a bare {name} is passed, with
// defaults for the rest.
void announceMember(World& world, const Group& group, const Member& member, MemberChange change) {
  sendToMembers(world, group,
                group.kind == GroupKind::Guild ? changeOf<stBroadcastMemberInfo>(world, member, change)
                                               : changeOf<stBroadcastSeptMemberInfo>(world, member, change));
}

// Goes by the members of the group it is given, not by the saved list, so disband() can still
// reach them through its copy.
void sendToMembers(World& world, const Group& group, const MessageBuilder& message) {
  for (const Member& member : group.members)
    if (Player* const player = world.findPlayer(member.name)) player->send(message);
}

}  // namespace realm
