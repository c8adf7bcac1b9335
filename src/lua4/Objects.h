#pragma once
// The types of script values.
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <vector>

#include "lua4/lua.h"

namespace lua4 {

enum Type : int32_t { kUserdata, kNil, kNumber, kString, kTable, kFunction, kPrototype };

// The base of all garbage-collected objects.
struct Object {
  Object* next;
  uint8_t type;
  bool marked;
};

struct String;
class Table;
struct Function;
struct Userdata;

struct Value {
  union {
    double number;
    Object* object;
    String* string;
    Table* table;
    Function* function;
    Userdata* userdata;
  };
  Type type;

  bool isNil() const { return type == kNil; }
  static Value nil() {
    Value v;
    v.object = nullptr;
    v.type = kNil;
    return v;
  }
  static Value of(double n) {
    Value v;
    v.number = n;
    v.type = kNumber;
    return v;
  }
  static Value of(Object* object, Type type) {
    Value v;
    v.object = object;
    v.type = type;
    return v;
  }
  static Value of(String* s) { return of(reinterpret_cast<Object*>(s), kString); }
  static Value of(Table* t) { return of(reinterpret_cast<Object*>(t), kTable); }
  static Value of(Function* f) { return of(reinterpret_cast<Object*>(f), kFunction); }
  static Value truth(bool yes) { return yes ? of(1.0) : nil(); }
};

// Strings are interned: equal strings have equal addresses. The bytes and a NUL follow this record.
struct String : Object {
  uint32_t hash;
  uint32_t length;
  char* text() { return reinterpret_cast<char*>(this + 1); }
  const char* text() const { return reinterpret_cast<const char*>(this + 1); }
};

struct Userdata : Object {
  bool owned;      // the memory follows this record
  bool finalized;  // its `gc` method has been called
  int tag;
  size_t size;
  void* pointer;
};

using Instruction = uint32_t;

struct LocalVariable {
  String* name;  // null in a stripped chunk
  int from, to;  // the range of instructions in which it is live
};

// The code of a function, shared by all functions made from it.
struct Prototype : Object {
  Prototype* gray;
  std::vector<Instruction> code;
  std::vector<String*> strings;
  std::vector<double> numbers;
  std::vector<Prototype*> functions;
  std::vector<int> lines;  // of each instruction; empty in a stripped chunk
  std::vector<LocalVariable> locals;
  String* source;
  int lineDefined;  // 0: the main chunk
  int parameters;
  bool variadic;
  int stackSize;
  int upvalues;    // how many its code uses
  size_t counted;  // bytes reported to the collector
};

struct Function : Object {
  Function* gray;
  lua_CFunction native;  // or null
  Prototype* prototype;
  int upvalueCount;
  Value* upvalues() { return reinterpret_cast<Value*>(this + 1); }
};

// Same value in the sense of `==` and of table keys.
inline bool equal(const Value& a, const Value& b) {
  if (a.type != b.type) return false;
  if (a.type == kNumber) return a.number == b.number;
  if (a.type == kNil || a.object == b.object) return true;
  return a.type == kUserdata && a.userdata->pointer == b.userdata->pointer &&
         a.userdata->tag == b.userdata->tag;
}

}  // namespace lua4
