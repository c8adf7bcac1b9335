#pragma once
// The client's copy of the player's guild or family. `GroupTraits.h` has what differs between the two.
#include <map>
#include <string>
#include <vector>

#include "protocol/Groups.h"

enum class GroupKind { Guild, Family };

struct GroupInfo {
  std::string name, leader, note;
  uint32_t level = 0;
  uint32_t standing = 0;  // a guild's prosperity, a family's repute
  uint32_t activity = 0;  // guilds only
};

struct GroupMember {
  std::string name, title;
  std::string family = {};   // guilds only
  bool headsFamily = false;  // guilds only
  bool online = false;
  uint16_t iconId = 0;
  uint32_t contribution = 0;
};

GroupInfo groupInfoOf(const stUnionBaseInfoCmd&);
GroupInfo groupInfoOf(const stSeptBaseInfoCmd&);
GroupMember groupMemberOf(const stUnionRember&);
GroupMember groupMemberOf(const stSeptRember&);
GroupMember groupMemberOf(const stBroadcastMemberInfo&);
GroupMember groupMemberOf(const stBroadcastSeptMemberInfo&);

struct Group {
  GroupKind kind;
  GroupInfo info = {};
  std::map<std::string, GroupMember> members = {};  // by name; may be left over after the player was expelled
  uint8_t power = 0;                                // the player's permission bits; guilds only

  bool joined() const { return !info.name.empty(); }
  bool hasMember(const std::string& name) const {
    return joined() && !name.empty() && members.contains(name);
  }
  bool isLedBy(const std::string& name) const { return joined() && name == info.leader; }
  bool allows(const std::string& player, GuildPower wanted) const {
    return isLedBy(player) || (power & maskOf(wanted)) != 0;
  }

  void applyChange(MemberChange, GroupMember);
  // Everybody but the player, ordered by family and then by name.
  std::vector<const GroupMember*> membersBeside(const std::string& player) const;
  std::string rankLabel(const std::string& name) const;
  std::string infoText() const;
  std::string noteText(const std::string& player) const;  // as that player sees it
};
