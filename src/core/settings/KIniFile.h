#pragma once
// Settings files: sections of lines "key=value", in the order of the file. Nothing is trimmed, upper and
// lower case differ, and lines that don't begin with an ASCII letter or digit are comments. A section may be
// named with or without its brackets; what stands before the first one belongs to "MAIN".
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>

#include "core/Rect.h"
#include "core/memory/KMemStack.h"
#include "core/text/TextBuffer.h"

class KIniFile {
 public:
  KIniFile() = default;
  KIniFile(const KIniFile&) = delete;
  KIniFile& operator=(const KIniFile&) = delete;

  bool Load(const char* name, int createIfMissing = 0, int lookupKind = 0);
  bool LoadPack(const char* name, int lookupKind = 0);
  void LoadText(std::string_view text);
  bool Save(const char* name);  // all of it, or the old file stays
  bool SavePack(const char* name);
  void Clear();

  // The value as it stands, until the file is cleared; null when there is none.
  const char* FindValue(const char* section, const char* key) const;

  // True or a count when the key exists. Without it `out` gets the default or, where there is none, stays.
  bool GetString(const char* section, const char* key, const char* absent, char* out, uint32_t size) const;
  bool GetInteger(const char* section, const char* key, int absent, int* out) const;
  void GetInteger2(const char* section, const char* key, int* a, int* b) const;  // "a,b"
  bool GetFloat(const char* section, const char* key, float absent, float* out) const;
  bool GetDouble(const char* section, const char* key, double absent, double* out) const;
  bool GetFloat2(const char* section, const char* key, float* a, float* b) const;

  // Lists such as "1,2,3": how many were numbers.
  int GetInt2(const char* section, const char* key, int* out) const { return GetInts(section, key, out, 2); }
  int GetInt3(const char* section, const char* key, int* out) const { return GetInts(section, key, out, 3); }
  int GetInt5(const char* section, const char* key, int* out) const { return GetInts(section, key, out, 5); }
  int GetInt8(const char* section, const char* key, int* out) const { return GetInts(section, key, out, 8); }
  int GetFloat3(const char* section, const char* key, float* out) const {
    return GetFloats(section, key, out, 3);
  }
  int GetFloat4(const char* section, const char* key, float* out) const {
    return GetFloats(section, key, out, 4);
  }
  int GetFloat8(const char* section, const char* key, float* out) const {
    return GetFloats(section, key, out, 8);
  }

  void GetRect(const char* section, const char* key, tagRECT* out) const;
  bool GetBool(const char* section, const char* key, int* out) const;  // 1 for what begins with 'T'
  void GetStruct(const char* section, const char* key, void* out, uint32_t size) const;

  bool IsSectionExist(const char* section) const;
  bool GetNextSection(const char* previous, TextBuffer out) const;  // previous "": the first
  bool GetNextKey(const char* section, const char* previous, TextBuffer out) const;
  int GetSectionCount() const;

  bool WriteString(const char* section, const char* key, const char* value);
  bool WriteInteger(const char* section, const char* key, int value);
  bool WriteInteger2(const char* section, const char* key, int a, int b);
  bool WriteFloat(const char* section, const char* key, float value);
  bool WriteFloat2(const char* section, const char* key, float a, float b);
  bool WriteStruct(const char* section, const char* key, const void* block, uint32_t size);  // size < 256
  bool EraseSection(const char* section);  // its keys; the section stays, empty
  bool EraseKey(const char* section, const char* key);

 private:
  struct Key {
    uint32_t id;
    const char* name;
    const char* value;
    Key* next;
  };
  struct Section {
    uint32_t id;
    const char* name;  // with brackets
    Key* first;
    Key* last;
    Section* next;
  };

  int GetInts(const char* section, const char* key, int* out, int most) const;
  int GetFloats(const char* section, const char* key, float* out, int most) const;
  static uint32_t String2Id(const char* text);
  Section* findSection(const char* name) const;
  Key* findKey(const char* section, const char* key) const;
  bool GetKeyValue(const char* section, const char* key, char* out, uint32_t size) const;
  bool SetKeyValue(const char* section, const char* key, std::string_view value);
  const char* keep(std::string_view text);
  template <class T>
  T* record();
  std::string text() const;

  // Texts and records are given back all at once.
  KMemStack m_memory;
  Section* m_first = nullptr;
  Section* m_last = nullptr;
  std::unordered_map<uint32_t, Section*> m_sections;
  std::unordered_map<uint64_t, Key*> m_keys;  // by the ids of section and key
};

extern int g_IniCodecKind;  // how Save writes: 0 plain text
void g_SetIniCodec(int kind);
