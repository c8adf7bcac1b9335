// How keys are placed. The number of slots is a power of two.
// - A key's home slot is its hash modulo the number of slots. Keys with the same home are chained from there.
// - A mark starts at the last slot and only moves down, past used slots. A new key whose home is taken goes
//   to the marked slot. If the key in its home has a different home, that key moves there instead.
// - When no slot is free, the pairs that have a value are rehashed into more, fewer or as many slots.
// Keys 1, 2, 3, ... added in order always land in their homes, so a packed table has the same order.
#include "lua4/Table.h"

#include <algorithm>
#include <cmath>

#include "lua4/State.h"

namespace lua4 {
namespace {

constexpr uint32_t kFewest = 4;
constexpr uint32_t kMost = 1u << 27;

uint32_t hashOf(double n) {
  if (!(std::fabs(n) < 9e18)) return 0;
  return static_cast<uint32_t>(static_cast<int64_t>(n));
}

uint32_t hashOf(const Value& key) {
  switch (key.type) {
    case kNumber: return hashOf(key.number);
    case kString: return key.string->hash;
    case kUserdata: return static_cast<uint32_t>(reinterpret_cast<uintptr_t>(key.userdata->pointer) >> 3);
    default: return static_cast<uint32_t>(reinterpret_cast<uintptr_t>(key.object) >> 4);
  }
}

// A stored key may point to a freed object, so addresses are compared before anything is read.
bool sameKey(const Value& stored, uint32_t storedHash, const Value& key, uint32_t hash) {
  if (stored.type != key.type || storedHash != hash) return false;
  if (key.type == kNumber) return stored.number == key.number;
  return stored.object == key.object;
}

}  // namespace

const Value Table::kNothing = Value::nil();

void Table::init(int expected) {
  gray = nullptr;
  tag = kTable;
  m_nodes = nullptr;
  m_items = nullptr;
  m_count = 0;
  m_mark = 0;
  m_size = kFewest;
  while (m_size <= static_cast<uint32_t>(std::max(expected, 0)) && m_size < kMost) m_size *= 2;
}

void Table::destroy(lua_State* L) {
  release(L, m_nodes, m_nodes ? sizeof(Node) * m_size : 0);
  release(L, m_items, m_items ? sizeof(Value) * m_size : 0);
}

void Table::allocateNodes(lua_State* L, uint32_t size) {
  if (size > kMost) fail(L, "table overflow");
  m_nodes = static_cast<Node*>(allocate(L, sizeof(Node) * size));
  m_size = size;
  m_mark = static_cast<int32_t>(size) - 1;
  for (uint32_t i = 0; i < size; ++i) m_nodes[i] = {Value::nil(), Value::nil(), 0, -1};
}

int Table::slotOf(const Value& key, uint32_t hash) const {
  if (!m_nodes) return -1;
  for (int i = static_cast<int>(hash & (m_size - 1)); i >= 0; i = m_nodes[i].next)
    if (sameKey(m_nodes[i].key, m_nodes[i].hash, key, hash)) return i;
  return -1;
}

const Value* Table::find(const String* key) const {
  if (!m_nodes) return &kNothing;
  const Node* node = &m_nodes[key->hash & (m_size - 1)];
  for (;;) {
    if (node->key.object == key && node->key.type == kString && node->hash == key->hash) return &node->value;
    if (node->next < 0) return &kNothing;
    node = &m_nodes[node->next];
  }
}

const Value* Table::findNumber(double key) const {
  if (!m_nodes) return &kNothing;
  const Node* node = &m_nodes[hashOf(key) & (m_size - 1)];
  for (;;) {
    if (node->key.type == kNumber && node->key.number == key) return &node->value;
    if (node->next < 0) return &kNothing;
    node = &m_nodes[node->next];
  }
}

const Value* Table::find(const Value& key) const {
  if (key.type == kNumber) return find(key.number);
  if (key.type == kString) return find(key.string);
  if (key.type == kNil) return &kNothing;
  const int slot = slotOf(key, hashOf(key));
  return slot < 0 ? &kNothing : &m_nodes[slot].value;
}

void Table::unpack(lua_State* L) {
  Value* items = m_items;
  const uint32_t count = m_count;
  allocateNodes(L, m_size);
  for (uint32_t i = 1; i <= count; ++i)
    m_nodes[i & (m_size - 1)] = {items[i - 1], Value::of(static_cast<double>(i)), i, -1};
  if (count == m_size - 1) m_mark = 0;
  m_items = nullptr;
  m_count = 0;
  release(L, items, sizeof(Value) * m_size);
}

void Table::rebuild(lua_State* L) {
  Node* old = m_nodes;
  const uint32_t oldSize = m_size;
  uint32_t live = 0;
  for (uint32_t i = 0; i < oldSize; ++i) live += !old[i].value.isNil();
  uint32_t size = oldSize;
  if (live >= oldSize - oldSize / 4) {
    size = oldSize * 2;
  } else if (live <= oldSize / 4 && oldSize > kFewest) {
    size = oldSize / 2;
  }
  allocateNodes(L, size);
  for (uint32_t i = 0; i < oldSize; ++i)
    if (!old[i].value.isNil()) *insert(L, old[i].key, old[i].hash) = old[i].value;
  release(L, old, sizeof(Node) * oldSize);
}

Value* Table::insert(lua_State* L, const Value& key, uint32_t hash) {
  if (!m_nodes) allocateNodes(L, m_size);
  if (!m_nodes[m_mark].key.isNil()) rebuild(L);  // full: the last rebuild ran out of memory
  const int32_t slot = static_cast<int32_t>(hash & (m_size - 1));
  Node* home = &m_nodes[slot];
  if (!home->key.isNil()) {
    Node* free = &m_nodes[m_mark];
    const int32_t other = static_cast<int32_t>(home->hash & (m_size - 1));
    if (slot > m_mark && other != slot) {
      int32_t before = other;
      while (m_nodes[before].next != slot) before = m_nodes[before].next;
      *free = *home;
      m_nodes[before].next = m_mark;
      *home = {Value::nil(), Value::nil(), 0, -1};
    } else {
      free->next = home->next;
      home->next = m_mark;
      home = free;
    }
  }
  home->key = key;
  home->hash = hash;
  while (!m_nodes[m_mark].key.isNil()) {
    if (m_mark == 0) {
      const Value kept = key;  // a copy: it may be in a slot of this table
      home->value = Value::nil();
      rebuild(L);
      return insert(L, kept, hash);
    }
    --m_mark;
  }
  return &home->value;
}

// Appends to a packed table; returns false if the table can't stay packed.
bool Table::append(lua_State* L, const Value& value) {
  const Value kept = value;
  if (!m_items) m_items = static_cast<Value*>(allocate(L, sizeof(Value) * m_size));
  if (m_count + 1 == m_size) {
    for (uint32_t i = 0; i < m_count; ++i)
      if (m_items[i].isNil()) return false;
    if (m_size >= kMost) fail(L, "table overflow");
    Value* grown = static_cast<Value*>(allocate(L, sizeof(Value) * m_size * 2));
    std::copy(m_items, m_items + m_count, grown);
    release(L, m_items, sizeof(Value) * m_size);
    m_items = grown;
    m_size *= 2;
  }
  m_items[m_count++] = kept;
  return true;
}

void Table::add(lua_State* L, Value key, Value value) {
  if (m_items) unpack(L);
  const uint32_t hash = hashOf(key);
  if (L->restricted && m_nodes) {  // a script can choose colliding keys, which slows every later lookup
    size_t linked = 0;
    for (int i = static_cast<int>(hash & (m_size - 1)); i >= 0; i = m_nodes[i].next) ++linked;
    work(L, linked >> 3);
  }
  *insert(L, key, hash) = value;
}

void Table::set(lua_State* L, double key, const Value& value) {
  if (Value* there = const_cast<Value*>(find(key)); there != &kNothing) {
    *there = value;
    return;
  }
  if (value.isNil()) return;
  if (!m_nodes && key == m_count + 1.0 && append(L, value)) return;
  add(L, Value::of(key), value);
}

void Table::set(lua_State* L, const Value& key, const Value& value) {
  if (key.type == kNumber) return set(L, key.number, value);
  if (Value* there = existing(key)) {
    *there = value;
    return;
  }
  if (!value.isNil()) add(L, key, value);
}

void Table::setItems(lua_State* L, int first, const Value* values, int count) {
  if (!m_nodes && first == static_cast<int>(m_count) + 1 && m_count + count < m_size) {
    if (!m_items) m_items = static_cast<Value*>(allocate(L, sizeof(Value) * m_size));
    std::copy(values, values + count, m_items + m_count);
    m_count += count;
    return;
  }
  for (int i = count - 1; i >= 0; --i) set(L, first + static_cast<double>(i), values[i]);
}

int Table::pairAfter(const Value& key, Value* pair) const {
  uint32_t from = 0;
  if (m_items) {
    if (!key.isNil()) {
      if (key.type != kNumber || find(key.number) == &kNothing) return -1;
      from = static_cast<uint32_t>(key.number);
    }
    for (; from < m_count; ++from) {
      if (m_items[from].isNil()) continue;
      pair[0] = Value::of(from + 1.0);
      pair[1] = m_items[from];
      return 1;
    }
    return 0;
  }
  if (!key.isNil()) {
    const int slot = slotOf(key, hashOf(key));
    if (slot < 0) return -1;
    from = static_cast<uint32_t>(slot) + 1;
  }
  if (!m_nodes) return 0;
  for (; from < m_size; ++from) {
    if (m_nodes[from].value.isNil()) continue;
    pair[0] = m_nodes[from].key;
    pair[1] = m_nodes[from].value;
    return 1;
  }
  return 0;
}

double Table::length() const {
  if (m_items) {
    uint32_t n = m_count;
    while (n > 0 && m_items[n - 1].isNil()) --n;
    return n;
  }
  double most = 0;
  if (m_nodes) {
    for (uint32_t i = 0; i < m_size; ++i)
      if (m_nodes[i].key.type == kNumber && !m_nodes[i].value.isNil())
        most = std::max(most, m_nodes[i].key.number);
  }
  return most;
}

}  // namespace lua4
