#pragma once
// The player's relations, as the server sends them.
#include <string>
#include <vector>

#include "core/Global.h"

struct RelationInfo {
  int state = 0;  // 0: away
  std::string name;
};

struct FriendStore {
  std::vector<RelationInfo> m_brothers, m_pks, m_blackList;  // friends, killers, blocked; oldest first
  int changes = 0;  // grows with each change, so that an open window knows when to redraw
};
extern Global<FriendStore> friendStore;

void AddList(const char* kind, const char* name, int state);  // "friend", "killer" or "blacklist"
void AddFriend(int, int, const char* name);
void EraseFriend(const char* name);  // from all lists
void SyncState(const char* name, int state);
