#pragma once
#include "lua4/Objects.h"

namespace lua4 {

// A hash table. Scripts may rely on the traversal order, so the rules for placing a key are fixed: see
// Table.cpp. A table whose keys were added as 1, 2, 3, ... stores a plain array instead ("packed"), with the
// same traversal order as the hashed form.
class Table : public Object {
 public:
  Table* gray;
  int tag;

  void init(int expected);
  void destroy(lua_State*);

  // Returns the key's value, or the shared nil. Never null; read-only.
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

  // Returns the writable value of an existing key, or null.
  Value* existing(const Value& key) {
    const Value* v = find(key);
    return v == &kNothing ? nullptr : const_cast<Value*>(v);
  }
  Value* existing(const String* key) {
    const Value* v = find(key);
    return v == &kNothing ? nullptr : const_cast<Value*>(v);
  }

  void set(lua_State*, const Value& key, const Value& value);  // the key must not be nil
  void set(lua_State*, double key, const Value& value);
  void setItems(lua_State*, int first, const Value* values, int count);  // from the last to the first

  // Finds the pair after this key; nil gives the first. Returns 0 at the end, -1 if the key is missing.
  int pairAfter(const Value& key, Value* pair) const;
  double length() const;  // the largest positive numeric key with a value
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
    Value key;  // nil: never used. If the value is nil, the key's object may have been collected.
    uint32_t hash;
    int32_t next;  // the next slot in the collision chain, or -1
  };

  static const Value kNothing;

  const Value* findNumber(double key) const;
  int slotOf(const Value& key, uint32_t hash) const;
  void add(lua_State*, Value key, Value value);  // the key must be new
  Value* insert(lua_State*, const Value& key, uint32_t hash);
  void rebuild(lua_State*);
  void unpack(lua_State*);
  bool append(lua_State*, const Value& value);
  void allocateNodes(lua_State*, uint32_t size);

  Node* m_nodes;
  Value* m_items;
  uint32_t m_size;   // slot count, a power of two; allocated when the first key is added
  uint32_t m_count;  // packed: number of items
  int32_t m_mark;    // there is no free slot above this index
};

}  // namespace lua4
