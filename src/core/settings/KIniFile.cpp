/*
 * Parses INI text into sections and keys, hands out their values and writes them back as plain or
 * packed text. Strings and records live in one memory stack; linked lists keep the file order,
 * while hash maps find entries by the ids of their names. Plain and unpacked text both pass
 * through LoadText, which stores each line with SetKeyValue. Saving goes the other way: text()
 * walks the lists, and SavePack encodes the result behind a head. Lists and maps describe the same
 * records, so code that removes a key must update both.
 */
#include "core/settings/KIniFile.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <memory>

#include "core/files/DataFile.h"
#include "core/files/KFile.h"
#include "core/files/Paths.h"
#include "core/packs/KCodec.h"
#include "core/text/Strings.h"

int g_IniCodecKind = kCodecStored;
void g_SetIniCodec(int kind) { g_IniCodecKind = kind; }

namespace {

// Counts the brackets but not the terminator.
constexpr size_t kLongestSection = 63;

// Copied to and from the file as raw bytes, so the order and size of the fields are the file
// format.
struct PackHead {
  char magic[4];
  uint32_t textSize;
  uint32_t packedSize;
  uint32_t codec;
};
static_assert(sizeof(PackHead) == 16);
constexpr char kMagic[] = {'P', 'A', 'C', 'K'};

// The array has no terminator, so its length must be given.
bool isPacked(std::string_view bytes) { return bytes.starts_with(std::string_view(kMagic, sizeof kMagic)); }

// No codec compresses better than this ratio; a file that claims a larger size is rejected.
constexpr uint64_t kMaxCompressionRatio = 256;

std::optional<std::string> unpack(std::string_view bytes) {
  PackHead head;
  if (bytes.size() < sizeof head || !isPacked(bytes)) return std::nullopt;
  std::memcpy(&head, bytes.data(), sizeof head);
  bytes.remove_prefix(sizeof head);
  // The 64-bit constant keeps the product from overflowing: a packed size of 10 allows at most 256
  // * 11 = 2816 bytes of text. This is checked before the buffer is allocated.
  if (head.packedSize > bytes.size() || head.textSize > kMaxCompressionRatio * (head.packedSize + 1ull))
    return std::nullopt;
  KCodec* codec = nullptr;
  g_InitCodec(codec, static_cast<int>(head.codec));
  if (!codec) return std::nullopt;
  std::string text(head.textSize, '\0'), packed(bytes.substr(0, head.packedSize));
  TCodeInfo info{text.data(), head.textSize, packed.data(), head.packedSize};
  // A text shorter than the head claims is rejected as well.
  const bool whole = codec->Decode(info) && info.dataLength == head.textSize;
  g_FreeCodec(codec, static_cast<int>(head.codec));
  return whole ? std::optional(text) : std::nullopt;
}

// The bracketed name of a section.
class SectionName {
 public:
  // "A" and "[A]" give the same name, and null gives "[]". A name that already begins with a
  // bracket is taken as it is.
  SectionName(const char* name) {
    std::string whole = name ? name : "";
    if (whole.empty() || whole[0] != '[') whole = "[" + whole + "]";
    TextBuffer(m_text).set(whole);
  }
  const char* text() const { return m_text; }

 private:
  char m_text[kLongestSection + 1];
};

// Plain ranges don't depend on the locale and reject bytes above 0x7F.
bool startsKey(char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9'); }

// Keeps a value from adding lines to the saved file.
void append(std::string& text, const char* part) {
  // A value "a\nb" is saved as "a b", because its second half would otherwise be read back as a
  // line of its own.
  for (; *part; ++part) text += *part == '\r' || *part == '\n' ? ' ' : *part;
}

}  // namespace

bool KIniFile::Load(const char* name, int createIfMissing, int lookupKind) {
  if (!name || !*name) return false;
  // A load that fails after this point leaves the object empty.
  Clear();
  auto bytes = readDataFile(name, lookupKind);
  if (!bytes) {
    if (!createIfMissing) return false;
    if (!KFile().Append(name)) return true;  // creates it, but never truncates one that is merely unreadable
    bytes = readDataFile(name, lookupKind);
    if (!bytes) return false;
  }
  if (isPacked(*bytes)) return LoadPack(name, 0);
  LoadText(*bytes);
  return true;
}

bool KIniFile::LoadPack(const char* name, int lookupKind) {
  const auto bytes = readDataFile(name, lookupKind);
  const auto text = bytes ? unpack(*bytes) : std::nullopt;
  // The old contents are replaced only once the whole file has been unpacked.
  if (text) LoadText(*text);
  return text.has_value();
}

void KIniFile::LoadText(std::string_view text) {
  Clear();
  std::string section = "[MAIN]";
  while (!text.empty()) {
    // Either character ends a line. "\r\n" therefore yields an extra empty line, which is skipped.
    const size_t end = std::min(text.find_first_of("\r\n"), text.size());
    std::string line(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
    if (line.empty()) continue;
    if (line[0] == '[') {
      section = line.substr(0, kLongestSection);
    } else if (startsKey(line[0])) {
      // Only the first sign separates: "Path=a=b" has the value "a=b". Without one, the whole line
      // is the key and the value is empty.
      const size_t equals = line.find('=');
      const std::string value = equals == std::string::npos ? "" : line.substr(equals + 1);
      SetKeyValue(section.c_str(), line.substr(0, equals).c_str(), value);
    }
  }
}

// Comment lines are not stored by LoadText, so they are missing from the saved text.
std::string KIniFile::text() const {
  std::string all;
  for (const Section* section = m_first; section; section = section->next) {
    append(all, section->name);
    all += "\r\n";
    for (const Key* key = section->first; key; key = key->next) {
      append(all, key->name);
      all += '=';
      append(all, key->value);
      all += "\r\n";
    }
    all += "\r\n";
  }
  return all;
}

bool KIniFile::Save(const char* name) {
  if (!name || !*name) return false;
  return g_IniCodecKind == kCodecStored ? saveWhole(name, text()) : SavePack(name);
}

bool KIniFile::SavePack(const char* name) {
  if (!name || !*name) return false;
  KCodec* codec = nullptr;
  g_InitCodec(codec, g_IniCodecKind);
  if (!codec) return false;
  std::string plain = text();
  const auto size = static_cast<uint32_t>(plain.size());
  // Reserves the codec's upper bound behind the head, so the data is encoded in place.
  std::string file(sizeof(PackHead) + codec->GetPackLen(size), '\0');
  TCodeInfo info{plain.data(), size, file.data() + sizeof(PackHead), codec->GetPackLen(size)};
  const bool packed = codec->Encode(info);
  g_FreeCodec(codec, g_IniCodecKind);
  if (!packed) return false;
  PackHead head{{}, size, info.packLength, static_cast<uint32_t>(g_IniCodecKind)};
  std::memcpy(head.magic, kMagic, sizeof kMagic);
  std::memcpy(file.data(), &head, sizeof head);
  // Encode has set packLength to the size really used; the rest of the reserve is cut off.
  return saveWhole(name, std::string_view(file).substr(0, sizeof head + info.packLength));
}

void KIniFile::Clear() {
  // The maps and lists point into m_memory, so all of them are emptied along with it.
  m_first = m_last = nullptr;
  m_sections.clear();
  m_keys.clear();
  m_memory.FreeAllChunks();
}

uint32_t KIniFile::String2Id(const char* text) { return g_FileName2Id(text); }

KIniFile::Section* KIniFile::findSection(const char* name) const {
  const auto found = m_sections.find(String2Id(SectionName(name).text()));
  return found == m_sections.end() ? nullptr : found->second;
}

// The section goes into the upper half: section 1 and key 2 give 0x100000002. It must be widened
// before the shift.
static uint64_t placeOf(uint32_t section, uint32_t key) { return uint64_t{section} << 32 | key; }

KIniFile::Key* KIniFile::findKey(const char* section, const char* key) const {
  if (!key) return nullptr;
  const auto found = m_keys.find(placeOf(String2Id(SectionName(section).text()), String2Id(key)));
  return found == m_keys.end() ? nullptr : found->second;
}

const char* KIniFile::FindValue(const char* section, const char* key) const {
  const Key* const found = findKey(section, key);
  return found ? found->value : nullptr;
}

template <class T>
T* KIniFile::record() {
  // Strings leave the stack at odd offsets, so alignof(T) spare bytes are requested and std::align
  // moves to the next boundary. T{} clears the links.
  void* place = m_memory.Push(sizeof(T) + alignof(T));
  size_t space = sizeof(T) + alignof(T);
  return place ? new (std::align(alignof(T), sizeof(T), place, space)) T{} : nullptr;
}

const char* KIniFile::keep(std::string_view text) {
  // Values are read as C strings, so anything behind a zero byte would be out of reach.
  text = text.substr(0, text.find('\0'));
  char* const copy = static_cast<char*>(m_memory.Push(static_cast<int>(text.size()) + 1));
  if (!copy) return nullptr;
  copy[text.copy(copy, text.size())] = 0;
  return copy;
}

// Creates the section and key as needed; an existing key keeps its place and gets the new value.
// The old string stays in memory until Clear, so pointers from FindValue remain readable.
bool KIniFile::SetKeyValue(const char* sectionName, const char* keyName, std::string_view value) {
  if (!keyName) return false;
  const char* const kept = keep(value);
  if (!kept) return false;
  const SectionName name(sectionName);
  Section* section = findSection(name.text());
  if (!section) {
    section = record<Section>();
    // Fails before the section is linked, so no nameless section gets into the list or map.
    if (!section || !(section->name = keep(name.text()))) return false;
    section->id = String2Id(name.text());
    m_sections[section->id] = section;
    (m_last ? m_last->next : m_first) = section;
    m_last = section;
  }
  const uint32_t id = String2Id(keyName);
  // operator[] inserts a null entry for a new key, which is why the failure path erases it again.
  Key*& known = m_keys[placeOf(section->id, id)];
  if (!known) {
    Key* const key = record<Key>();
    if (!key || !(key->name = keep(keyName))) {
      m_keys.erase(placeOf(section->id, id));
      return false;
    }
    key->id = id;
    (section->last ? section->last->next : section->first) = key;
    // `known` refers to the map entry, so this completes both the list and the map.
    section->last = known = key;
  }
  known->value = kept;
  return true;
}

bool KIniFile::IsSectionExist(const char* section) const { return findSection(section) != nullptr; }

bool KIniFile::GetNextSection(const char* previous, TextBuffer out) const {
  const bool first = !previous || !*previous;
  const Section* const before = first ? nullptr : findSection(previous);
  // An unknown previous name ends the iteration, and `out` is then left unchanged.
  const Section* const next = first ? m_first : before ? before->next : nullptr;
  if (next) out.set(next->name, kLongestSection + 1);
  return next != nullptr;
}

bool KIniFile::GetNextKey(const char* section, const char* previous, TextBuffer out) const {
  const Section* const owner = findSection(section);
  if (!owner) return false;
  const bool first = !previous || !*previous;
  // The previous key must still exist, so a loop that erases keys has to fetch the next one first.
  const Key* const before = first ? nullptr : findKey(section, previous);
  const Key* const next = first ? owner->first : before ? before->next : nullptr;
  if (next) out.set(next->name, kPathBufferSize);
  return next != nullptr;
}

// Includes sections emptied by EraseSection.
int KIniFile::GetSectionCount() const { return static_cast<int>(m_sections.size()); }

bool KIniFile::EraseSection(const char* name) {
  Section* const section = findSection(name);
  if (!section) return true;
  // The map entries go first, while the list still leads to them. The section stays registered,
  // and a later key starts its list anew.
  for (const Key* key = section->first; key; key = key->next) m_keys.erase(placeOf(section->id, key->id));
  section->first = section->last = nullptr;
  return true;
}

bool KIniFile::EraseKey(const char* sectionName, const char* name) {
  const Key* const key = findKey(sectionName, name);
  if (!key) return true;
  Section* const section = findSection(sectionName);
  Key* before = nullptr;
  // The list is singly linked, so the predecessor has to be searched for. The search ends because
  // a key found in the map is also in its section's list.
  for (Key* other = section->first; other != key; other = other->next) before = other;
  (before ? before->next : section->first) = key->next;
  if (section->last == key) section->last = before;
  // The unlinked key can still be read here, since its memory is kept until Clear.
  m_keys.erase(placeOf(section->id, key->id));
  return true;
}
