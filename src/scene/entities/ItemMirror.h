#pragma once
// The client's copy of the player's items. It changes only as the server says. The operations return whether
// they found their item.
#include <map>

#include "protocol/Items.h"

class ItemMirror {
 public:
  const std::map<uint32_t, _Object>& all() const { return m_items; }
  const _Object* find(uint32_t id) const;
  const _Object* at(uint32_t type, uint16_t x, uint16_t y) const;  // the lowest id there, in any table

  void put(const _Object& item) { m_items[uint32_t{item.thisId}] = item; }
  bool remove(uint32_t id);
  bool move(uint32_t id, const stObjectLocation& to);  // an item that lies there takes the old place
  bool split(const stSplitObjectPropertyUserCmd&);
  bool setCount(uint32_t id, uint32_t count);
  bool setDurability(uint32_t id, uint32_t durability, uint32_t maximum);  // maximum 0: unchanged

 private:
  _Object* edit(uint32_t id);

  std::map<uint32_t, _Object> m_items;
};
