#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "core/Global.h"
#include "net/Message.h"

// What another character wears, as real items, so that windows can describe them.
class KViewItem {
 public:
  uint32_t OwnerId = 0;
  std::string OwnerName;
  int RefreshCounter = 0;
  std::array<int, 15> ItemIndex{};  // slots, by Gear; 0: nothing is worn there

  void ApplyViewEquip(int npc);  // asks the server
  void GetData(const Message&, int update);
  void DeleteAll();
  void DeleteNewAll(int keep);

  // Nothing calls these.
  void Init();
  int FindIdx(int item) const;
  void UpdateItem(uint32_t owner);
  void Check(int count, uint32_t owner);
  int GetCount() const { return RefreshCounter < 16 ? -1 : Count; }

 private:
  std::array<int, 15> EntryId{}, OldItem{};
  int Count = 0;
};
inline Global<KViewItem> g_cViewItem;
