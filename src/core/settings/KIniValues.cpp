// Values of settings files as numbers, lists and blocks.
#include <cstdio>
#include <cstdlib>
#include <string>

#include "core/settings/KIniFile.h"
#include "core/text/Format.h"
#include "core/text/NumberList.h"
#include "core/text/ZrtStrings.h"

namespace {

constexpr uint32_t kNumberBufferSize = 64, kListBufferSize = 256, kBlockBufferSize = 512;

int hexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  return c >= 'A' && c <= 'F' ? c - 'A' + 10 : -1;
}

}  // namespace

bool KIniFile::GetKeyValue(const char* section, const char* key, char* out, uint32_t size) const {
  const char* const value = FindValue(section, key);
  if (value) TextBuffer(out, size).set(value);
  return value != nullptr;
}

bool KIniFile::GetString(const char* section, const char* key, const char* absent, char* out,
                         uint32_t size) const {
  const bool found = GetKeyValue(section, key, out, size);
  if (!found) TextBuffer(out, size).set(absent ? absent : "");
  return found;
}

bool KIniFile::GetInteger(const char* section, const char* key, int absent, int* out) const {
  char text[kNumberBufferSize];
  const bool found = GetKeyValue(section, key, text, sizeof text);
  *out = found ? std::atoi(text) : absent;
  return found;
}

bool KIniFile::GetDouble(const char* section, const char* key, double absent, double* out) const {
  char text[kNumberBufferSize];
  const bool found = GetKeyValue(section, key, text, sizeof text);
  *out = found ? std::atof(text) : absent;
  return found;
}

bool KIniFile::GetFloat(const char* section, const char* key, float absent, float* out) const {
  double value;
  const bool found = GetDouble(section, key, absent, &value);
  *out = static_cast<float>(value);
  return found;
}

void KIniFile::GetInteger2(const char* section, const char* key, int* a, int* b) const {
  char text[kNumberBufferSize];
  if (!GetKeyValue(section, key, text, sizeof text)) return;
  const char* const comma = std::strchr(text, ',');
  *a = std::atoi(text);
  *b = comma ? std::atoi(comma + 1) : 0;
}

bool KIniFile::GetFloat2(const char* section, const char* key, float* a, float* b) const {
  char text[kNumberBufferSize];
  if (!GetKeyValue(section, key, text, sizeof text)) return false;
  const char* const comma = std::strchr(text, ',');
  *a = static_cast<float>(std::atof(text));
  *b = comma ? static_cast<float>(std::atof(comma + 1)) : 0;
  return true;
}

int KIniFile::GetInts(const char* section, const char* key, int* out, int most) const {
  char text[kListBufferSize];
  if (!GetKeyValue(section, key, text, sizeof text)) return 0;
  return readNumbers(text, ',', out, most);
}

int KIniFile::GetFloats(const char* section, const char* key, float* out, int most) const {
  char text[kListBufferSize];
  if (!GetKeyValue(section, key, text, sizeof text)) return 0;
  return readNumbers(text, ',', out, most);
}

void KIniFile::GetRect(const char* section, const char* key, tagRECT* out) const {
  char text[kListBufferSize];
  if (!GetKeyValue(section, key, text, sizeof text)) return;
  const char* cursor = text;
  for (int64_t* side : {&out->left, &out->top, &out->right, &out->bottom}) {
    *side = ZRT_StringGetInt(&cursor, 0);
    ZRT_StringSkipSymbol(&cursor, ',');
  }
}

bool KIniFile::GetBool(const char* section, const char* key, int* out) const {
  const char* const value = FindValue(section, key);
  if (value) *out = value[0] == 'T';
  return value != nullptr;
}

void KIniFile::GetStruct(const char* section, const char* key, void* out, uint32_t size) const {
  char text[kBlockBufferSize];
  if (!GetKeyValue(section, key, text, sizeof text) || std::strlen(text) != size * size_t{2}) return;
  std::string block;
  for (const char* at = text; *at; at += 2) {
    const int high = hexDigit(at[0]), low = hexDigit(at[1]);
    if (high < 0 || low < 0) return;
    block += static_cast<char>(high << 4 | low);
  }
  block.copy(static_cast<char*>(out), size);
}

bool KIniFile::WriteString(const char* section, const char* key, const char* value) {
  return SetKeyValue(section, key, value ? value : "");
}

bool KIniFile::WriteInteger(const char* section, const char* key, int value) {
  return SetKeyValue(section, key, std::to_string(value));
}

bool KIniFile::WriteInteger2(const char* section, const char* key, int a, int b) {
  return SetKeyValue(section, key, std::to_string(a) + "," + std::to_string(b));
}

bool KIniFile::WriteFloat(const char* section, const char* key, float value) {
  return SetKeyValue(section, key, std::to_string(value));
}

bool KIniFile::WriteFloat2(const char* section, const char* key, float a, float b) {
  return SetKeyValue(section, key, std::to_string(a) + "," + std::to_string(b));
}

bool KIniFile::WriteStruct(const char* section, const char* key, const void* block, uint32_t size) {
  if (size >= 256) return false;
  std::string text;
  for (uint32_t i = 0; i < size; ++i) {
    char digits[kTextBufferSize];
    t_sprintf(digits, "%02X", static_cast<const uint8_t*>(block)[i]);
    text += digits;
  }
  return SetKeyValue(section, key, text);
}
