/*
 * Maintains the three lists of `friendStore`. Additions go through `add`, which touches one list;
 * removals and new states go through `inAllLists`, since one name may stand in several. Both raise
 * `changes`, even if no list was altered.
 */
#include "older/world/player/FriendStore.h"

#include <algorithm>
#include <string_view>

namespace {

using Relations = std::vector<RelationInfo>;

Relations::iterator find(Relations& list, std::string_view name) {
  return std::find_if(list.begin(), list.end(), [&](const RelationInfo& one) { return one.name == name; });
}

void add(Relations& list, std::string_view name, int state) {
  // A name that is already listed keeps its old state; `SyncState` is the way to change it.
  if (find(list, name) == list.end()) list.push_back({state, std::string(name)});
  ++friendStore->changes;
}

// `change` may erase the entry, because the iterator isn't used again after the call.
template <class Change>
void inAllLists(const char* name, Change change) {
  for (Relations* list : {&friendStore->m_brothers, &friendStore->m_pks, &friendStore->m_blackList})
    if (const auto found = find(*list, name); found != list->end()) change(*list, found);
  ++friendStore->changes;
}

}  // namespace

Global<FriendStore> friendStore;

void AddList(const char* kind, const char* name, int state) {
  // A kind that matches none of the three is ignored.
  const std::string_view key = kind;
  if (key == "friend") add(friendStore->m_brothers, name, state);
  if (key == "killer") add(friendStore->m_pks, name, state);
  if (key == "blacklist") add(friendStore->m_blackList, name, state);
}

void AddFriend(int, int, const char* name) { add(friendStore->m_brothers, name, 1); }

void EraseFriend(const char* name) {
  inAllLists(name, [](Relations& list, Relations::iterator found) { list.erase(found); });
}

void SyncState(const char* name, int state) {
  inAllLists(name, [&](Relations&, Relations::iterator found) { found->state = state; });
}
