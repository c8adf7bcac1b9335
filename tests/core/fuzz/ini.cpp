// Settings files, plain and packed: saving and reloading must preserve what was read.
#include <cstdlib>

#include "core/StorageFolder.h"
#include "core/settings/KIniFile.h"

// Starting from an empty name, each call asks for the name that follows the one in the buffer and
// overwrites it. Only section names and values are collected; the number readers run for their
// parsing alone.
static std::string all(const KIniFile& ini) {
  std::string text;
  for (char section[64] = ""; ini.GetNextSection(section, section);) {
    text += section;
    int numbers[8];
    for (char key[300] = ""; ini.GetNextKey(section, key, key);) {
      ini.GetInt8(section, key, numbers);
      ini.GetStruct(section, key, numbers, sizeof numbers);
      if (const char* value = ini.FindValue(section, key)) text += value;
    }
  }
  return text;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static const StorageFolder storage;
  storage.write("a.ini", std::string(reinterpret_cast<const char*>(data), size));
  KIniFile ini, again;
  if (!ini.Load("a.ini")) return 0;
  // Saves over its own source, then compares both objects through the same walk.
  if (!ini.Save("a.ini") || !again.Load("a.ini") || all(ini) != all(again)) std::abort();
  return 0;
}
