#pragma once
// Guilds and families. Members are kept by name, and some of them are no characters: those are always
// offline.
#include <list>

#include "model/social/GroupTraits.h"
#include "sandbox/realm/Event.h"
#include "sandbox/realm/State.h"

namespace realm {

struct Member {
  std::string name, title = {};
  uint32_t contribution = 0;
  uint8_t power = maskOf(GuildPower::Ordinary);
  std::string vote = {};  // the candidate that the member has signed for
  auto fields() { return std::tie(name, title, contribution, power, vote); }
};

struct Group {
  GroupKind kind = GroupKind::Guild;
  std::string name, note = {};
  uint32_t country = 1, level = 1, standing = 0;
  std::vector<Member> members = {};  // the leader is the first
  uint32_t id = 0;
  uint64_t funds = 0;
  auto fields() { return std::tie(kind, name, note, country, level, standing, members, id, funds); }

  const std::string& leader() const { return members.front().name; }
  Member* member(std::string_view name);  // null if there is none
  const GroupMessages& messages() const { return traitsOf(kind).messages; }
};

std::list<Group>& allGroups(World&);
Group* findGroup(World&, GroupKind, std::string_view name);  // null if there is none
Group* groupOf(World&, GroupKind, std::string_view memberName);
std::string guildNameOf(World&, std::string_view memberName);  // empty without a guild

std::string nounOf(GroupKind);

// The player's group; the second only for its leader and for members with that power. Both tell the player
// why they return null.
Group* ownGroup(Player&, GroupKind);
Group* managedGroup(Player&, GroupKind, GuildPower);

// These five tell the members who are in the game.
Group& addGroup(World&, Group);  // its members leave the groups that they were in
void disband(World&, Group&);
void addMember(World&, Group&, const std::string& name);
void removeMember(World&, Group&, std::string name, bool expelled);  // not for the leader
void makeLeader(World&, Group&, const std::string& name);            // of a member

void sendGroup(Player&, Group&);  // information, members and the player's permissions
void announceInfo(World&, const Group&);
void announceMember(World&, const Group&, const Member&, MemberChange);
void sendToMembers(World&, const Group&, const MessageBuilder&);

namespace events {
inline constinit Event<World&, const Group&> groupEnded, leaderChanged;
}

}  // namespace realm
