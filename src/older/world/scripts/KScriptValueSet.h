#pragma once
#include <list>
#include <string>
#include <string_view>

#include "core/Global.h"

// Named values that scripts share, and that can be saved in a settings file. Nothing uses them.
class KScriptValueSet {
 public:
  struct TStringValueNode {
    std::string name, value;
  };
  struct TIntegerValueNode {
    std::string name;
    int value;
  };

  int Load(const char* file);
  int Save(const char* file) const;
  int SetValue(const char* name, const char* text);  // 0: it is new
  int SetValue(const char* name, int value);
  void AddValue(const char* name, const char* text);
  void AddValue(const char* name, int value);
  int GetValue(const char* name, std::string* out) const;  // 0: none, and out is cleared
  int GetValue(const char* name, int* out) const;

 private:
  template <class Node>
  static const Node* SearchValue(const std::list<Node>&, std::string_view name);  // null: none

  std::list<TStringValueNode> m_StringList;
  std::list<TIntegerValueNode> m_IntegerList;
};
extern Global<KScriptValueSet> g_ScriptValueSet;
