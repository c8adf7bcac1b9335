// Nothing calls these functions: no script of the client shares values.
#include "older/world/scripts/KScriptValueSet.h"

#include <algorithm>

#include "core/settings/KIniFile.h"

namespace {

// In bytes, without the closing zero; the buffer in Load has one more for it.
constexpr size_t kLongestName = 39, kLongestValue = 99;
constexpr char kTexts[] = "StringValue", kNumbers[] = "IntegerValue";

// Serves both lists, constant or not, and gives the first entry of that name or the end.
template <class List>
auto find(List& list, std::string_view name) {
  return std::find_if(list.begin(), list.end(), [&](const auto& value) { return value.name == name; });
}

template <class Visit>
void eachKey(const KIniFile& file, const char* section, Visit visit) {
  // An empty key asks for the first one, and each key found leads to the next. The call gets a
  // copy because it writes its result into the same buffer.
  char key[128] = "";
  while (file.GetNextKey(section, std::string(key).c_str(), key)) visit(key);
}

}  // namespace

Global<KScriptValueSet> g_ScriptValueSet;

// Adds to what is there without clearing it. A name that is already in the list gets a second
// entry behind the first, and since searches stop at the first, the earlier value still counts. If
// the file can't be loaded, the lists stay as they are.
int KScriptValueSet::Load(const char* name) {
  KIniFile file;
  if (!file.Load(name)) return 0;
  eachKey(file, kTexts, [&](const char* key) {
    char text[kLongestValue + 1];
    file.GetString(kTexts, key, "", text, sizeof text);
    AddValue(key, text);
  });
  eachKey(file, kNumbers, [&](const char* key) {
    int value = 0;
    file.GetInteger(kNumbers, key, 0, &value);
    AddValue(key, value);
  });
  return 1;
}

int KScriptValueSet::Save(const char* name) const {
  KIniFile file;
  // Reads what the file holds first, so that the values are written into it and its other keys
  // remain. The result isn't checked: a new file has nothing to read.
  file.Load(name);
  for (const TStringValueNode& value : m_StringList)
    file.WriteString(kTexts, value.name.c_str(), value.value.c_str());
  for (const TIntegerValueNode& value : m_IntegerList)
    file.WriteInteger(kNumbers, value.name.c_str(), value.value);
  file.Save(name);
  return 1;
}

// Returns 1 if a value was replaced and 0 if it had to be added; 0 is no failure.
int KScriptValueSet::SetValue(const char* name, const char* text) {
  const auto found = find(m_StringList, name);
  if (found == m_StringList.end()) {
    AddValue(name, text);
    return 0;
  }
  found->value = std::string(text).substr(0, kLongestValue);
  return 1;
}
int KScriptValueSet::SetValue(const char* name, int value) {
  const auto found = find(m_IntegerList, name);
  if (found == m_IntegerList.end()) {
    AddValue(name, value);
    return 0;
  }
  found->value = value;
  return 1;
}

// Doesn't look for the name; SetValue does that before it comes here.
void KScriptValueSet::AddValue(const char* name, const char* text) {
  m_StringList.push_back(
      {std::string(name).substr(0, kLongestName), std::string(text).substr(0, kLongestValue)});
}
void KScriptValueSet::AddValue(const char* name, int value) {
  m_IntegerList.push_back({std::string(name).substr(0, kLongestName), value});
}

// The pointer leads into the list itself and stays good while other entries are added, as a
// std::list doesn't move them.
template <class Node>
const Node* KScriptValueSet::SearchValue(const std::list<Node>& values, std::string_view name) {
  const auto found = find(values, name);
  return found == values.end() ? nullptr : &*found;
}

// `out` is written in either case, with "" for an unknown name. Only the result tells that from a
// stored empty text.
int KScriptValueSet::GetValue(const char* name, std::string* out) const {
  const TStringValueNode* const found = SearchValue(m_StringList, name);
  *out = found ? found->value : "";
  return found != nullptr;
}
// Here an unknown name gives 0, which may also be a stored value.
int KScriptValueSet::GetValue(const char* name, int* out) const {
  const TIntegerValueNode* const found = SearchValue(m_IntegerList, name);
  *out = found ? found->value : 0;
  return found != nullptr;
}
