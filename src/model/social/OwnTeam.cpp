/*
 * Searches the team's members from front to back by id or by name; FindMember() turns the end
 * iterator of FindMemberIt() into null.
 */
#include "model/social/OwnTeam.h"

#include <algorithm>

OwnTeam::Members::iterator OwnTeam::FindMemberIt(uint32_t tempId) {
  return std::ranges::find(members, tempId, &stTeamMember::tempId);
}

OwnTeam::Members::iterator OwnTeam::FindMemberIt(std::string_view name) {
  return std::ranges::find(members, name, &stTeamMember::name);
}

stTeamMember* OwnTeam::FindMember(uint32_t tempId) {
  const auto found = FindMemberIt(tempId);
  // Points into the vector, so adding or removing members can invalidate it.
  return found == members.end() ? nullptr : &*found;
}

stTeamMember* OwnTeam::FindMember(std::string_view name) {
  const auto found = FindMemberIt(name);
  return found == members.end() ? nullptr : &*found;
}
