#pragma once
#include "lua4/Objects.h"

namespace lua4 {

// Keys and values in slots. Scripts may have come to rely on the order of traversal, so the rules that place
// a key are fixed: see Table.cpp. A table whose keys are 1, 2, 3, ... in this order keeps plain values
// instead ("packed"); its order is the one that the slots would give.
class Table : public Object {
 public:
  Table* gray;
  int tag;

  void init(int expected);
  void destroy(lua_State*);

  // The value of a key, or the shared nil. Never null; not to be written to.
  const Value* find(const Value& key) const;
  const Value* find(const String* key) const;
  const Value* find(double key) const {
    if (m_items) {
      if (key >= 1 && key <= m_count) {
        const uint32_t i = static_cast<uint32_t>(key);
        if (i == key) return &m_items[i - 1];
      }
      return &kNothing;
    }
    return findNumber(key);
  }

  // The value of a key that is there already and may be written to, or null.
  Value* existing(const Value& key) {
    const Value* v = find(key);
    return v == &kNothing ? nullptr : const_cast<Value*>(v);
  }
  Value* existing(const String* key) {
    const Value* v = find(key);
    return v == &kNothing ? nullptr : const_cast<Value*>(v);
  }

  void set(lua_State*, const Value& key, const Value& value);  // the key isn't nil
  void set(lua_State*, double key, const Value& value);
  void setItems(lua_State*, int first, const Value* values, int count);  // from the last to the first

  // The pair after the one with this key; nil starts. 0 at the end, -1 when the key isn't there.
  int pairAfter(const Value& key, Value* pair) const;
  double length() const;  // the largest positive number with a value
  size_t slots() const { return m_size; }

  template <class Visit>
  void each(Visit visit) const {
    if (m_items) {
      for (uint32_t i = 0; i < m_count; ++i) visit(Value::nil(), m_items[i]);
    } else if (m_nodes) {
      for (uint32_t i = 0; i < m_size; ++i)
        if (!m_nodes[i].value.isNil()) visit(m_nodes[i].key, m_nodes[i].value);
    }
  }

 private:
  struct Node {
    Value value;
    Value key;  // nil: never used. The object of a key without a value may be gone.
    uint32_t hash;
    int32_t next;  // slot of the next key with the same home, or -1
  };

  static const Value kNothing;

  const Value* findNumber(double key) const;
  int slotOf(const Value& key, uint32_t hash) const;
  void add(lua_State*, Value key, Value value);  // a key that isn't there
  Value* insert(lua_State*, const Value& key, uint32_t hash);
  void rebuild(lua_State*);
  void unpack(lua_State*);
  bool append(lua_State*, const Value& value);
  void allocateNodes(lua_State*, uint32_t size);

  Node* m_nodes;
  Value* m_items;
  uint32_t m_size;   // slots, a power of two; those of a new table are made for its first key
  uint32_t m_count;  // packed: number of items
  int32_t m_mark;    // no free slot lies above this one
};

}  // namespace lua4
