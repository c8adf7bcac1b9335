#pragma once
// INI files: sections of "key=value" lines, kept in file order. Nothing is trimmed, names are case-sensitive,
// and lines that don't begin with an ASCII letter or digit are comments. A section name may be given with or
// without brackets. Keys before the first section belong to "MAIN".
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
  bool Save(const char* name);  // atomic: on failure the old file is kept
  bool SavePack(const char* name);
  void Clear();

  // Returns the raw value, valid until the file is cleared, or null if the key is missing.
  const char* FindValue(const char* section, const char* key) const;

  // These return true or a count if the key exists. Otherwise `out` gets the default, or is unchanged if the
  // function takes none.
  bool GetString(const char* section, const char* key, const char* absent, char* out, uint32_t size) const;
  bool GetInteger(const char* section, const char* key, int absent, int* out) const;
  void GetInteger2(const char* section, const char* key, int* a, int* b) const;  // "a,b"
  bool GetFloat(const char* section, const char* key, float absent, float* out) const;
  bool GetDouble(const char* section, const char* key, double absent, double* out) const;
  bool GetFloat2(const char* section, const char* key, float* a, float* b) const;

  // These read lists such as "1,2,3" and return how many numbers were read.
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
  bool GetBool(const char* section, const char* key, int* out) const;  // 1 if the value begins with 'T'
  void GetStruct(const char* section, const char* key, void* out, uint32_t size) const;

  bool IsSectionExist(const char* section) const;
  bool GetNextSection(const char* previous, TextBuffer out) const;  // pass "" to get the first section
  bool GetNextKey(const char* section, const char* previous, TextBuffer out) const;
  int GetSectionCount() const;

  bool WriteString(const char* section, const char* key, const char* value);
  bool WriteInteger(const char* section, const char* key, int value);
  bool WriteInteger2(const char* section, const char* key, int a, int b);
  bool WriteFloat(const char* section, const char* key, float value);
  bool WriteFloat2(const char* section, const char* key, float a, float b);
  bool WriteStruct(const char* section, const char* key, const void* block, uint32_t size);  // size < 256
  bool EraseSection(const char* section);  // removes its keys; the empty section is kept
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

  // Holds all strings and records, which are freed together.
  KMemStack m_memory;
  Section* m_first = nullptr;
  Section* m_last = nullptr;
  std::unordered_map<uint32_t, Section*> m_sections;
  std::unordered_map<uint64_t, Key*> m_keys;  // by the ids of section and key
};

extern int g_IniCodecKind;  // the codec that Save uses; 0: plain text
void g_SetIniCodec(int kind);
