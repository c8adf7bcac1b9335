/*
 * Turns guild and family records into one common form and keeps the member list up to date. Full
 * member rows carry their presence, while change broadcasts are converted without one, so
 * applyChange() works it out from the kind of change and the entry it already has. The remaining
 * methods only read the group and build the sorted list and the texts to show.
 */
#include "model/social/Group.h"

#include <algorithm>

using std::to_string;

namespace {

constexpr size_t kMaxNoteBytes = 254;

// Leaves out the field's last byte, so at most 254 of the 255 are read.
std::string noteOf(const FixedText<255>& field) { return std::string(textIn({field.bytes, kMaxNoteBytes})); }

// Fields not listed keep their defaults: without guildFieldsOf() a member has no family name, and
// without withPresence() it is offline.
template <class Record>
GroupMember commonFieldsOf(const Record& record) {
  return {.name = record.name.text(),
          .title = record.title.text(),
          .iconId = record.iconId,
          .contribution = record.contribution};
}

template <class Record>
GroupMember guildFieldsOf(const Record& record) {
  GroupMember member = commonFieldsOf(record);
  member.family = record.septName.text();
  member.headsFamily = record.isSeptHead != 0;
  return member;
}

GroupMember withPresence(GroupMember member, uint8_t online) {
  member.online = online != 0;
  return member;
}

}  // namespace

GroupInfo groupInfoOf(const stUnionBaseInfoCmd& record) {
  return {record.unionName.text(), record.masterName.text(), noteOf(record.note), record.level,
          record.prosperity,       record.activity};
}

GroupInfo groupInfoOf(const stSeptBaseInfoCmd& record) {
  return {record.septName.text(), record.leaderName.text(), noteOf(record.note), record.level, record.repute};
}

GroupMember groupMemberOf(const stUnionRember& row) { return withPresence(guildFieldsOf(row), row.online); }
GroupMember groupMemberOf(const stSeptRember& row) { return withPresence(commonFieldsOf(row), row.online); }
GroupMember groupMemberOf(const stBroadcastMemberInfo& change) { return guildFieldsOf(change); }
GroupMember groupMemberOf(const stBroadcastSeptMemberInfo& change) { return commonFieldsOf(change); }

void Group::applyChange(MemberChange change, GroupMember member) {
  if (change == MemberChange::Removed) {
    members.erase(member.name);
    return;
  }
  GroupMember& stored = members[member.name];
  // Must run before the entry is overwritten: a change that is neither Online nor Offline keeps
  // the stored presence. A name that is new here starts offline unless the change is Online.
  member.online = change == MemberChange::Online || (change != MemberChange::Offline && stored.online);
  stored = std::move(member);
}

std::vector<const GroupMember*> Group::membersBeside(const std::string& player) const {
  std::vector<const GroupMember*> others;
  for (const auto& [name, member] : members)
    if (name != player) others.push_back(&member);
  // The map yields the names in order, and the stable sort keeps that order within each family.
  // The pointers lead into `members`, so they dangle once their entry is erased.
  std::ranges::stable_sort(others, {}, &GroupMember::family);
  return others;
}

std::string Group::rankLabel(const std::string& name) const {
  const auto member = members.find(name);
  // A family is headed by its leader, whereas a guild can hold several such members, each flagged
  // in its own entry.
  const bool headsFamily =
      kind == GroupKind::Family ? name == info.leader : member != members.end() && member->second.headsFamily;
  return headsFamily ? "Tộc Trưởng" : "";
}

std::string Group::infoText() const {
  if (kind == GroupKind::Guild)
    return "Bang hội: " + info.name + "\nBang chủ: " + info.leader + "\nCấp: " + to_string(info.level) +
           "\nĐộ phồn vinh: " + to_string(info.standing) + "\nHành động: " + to_string(info.activity);
  return "Gia tộc: " + info.name + "\nTộc trưởng: " + info.leader + "\nCấp: " + to_string(info.level) +
         "   Thanh danh: " + to_string(info.standing);
}

std::string Group::noteText(const std::string& player) const {
  if (!info.note.empty()) return "Công cáo: " + info.note;
  // The hint to tap is for those who may set the notice: the leader, or a player with the Notice
  // bit in `power`.
  return allows(player, GuildPower::Notice) ? "(Chạm để đặt công cáo)" : "(Chưa có công cáo)";
}
