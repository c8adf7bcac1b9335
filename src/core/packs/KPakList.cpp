/*
 * Opens the packs named in a settings file and merges their element ids into one map, through
 * which names are resolved to element references. Reads then go to the pack whose index the
 * reference holds. The indices in m_places and in references are positions in m_packs, so the map
 * must be rebuilt when the packs change, and old references must not be used after that.
 */
#include "core/packs/KPakList.h"

#include <algorithm>
#include <string>

#include "core/files/KFile.h"
#include "core/files/NameHash.h"
#include "core/files/Paths.h"
#include "core/files/PlayerFiles.h"
#include "core/settings/KIniFile.h"
#include "core/text/Translate.h"

KPakList* g_pPakList = nullptr;

namespace {

constexpr int kMostPacks = 128;

// A file's name inside the packs: "\settings\foo.ini".
std::string packPath(const char* name) {
  char path[1024] = "\\";
  // Writes behind the leading backslash, hence one byte less room.
  g_GetPackPath({path + 1, sizeof path - 1}, name);
  return path;
}

}  // namespace

KPakList::KPakList() { g_pPakList = this; }

KPakList::~KPakList() {
  Close();
  // A newer list may have taken over the global pointer, which must then stay.
  if (g_pPakList == this) g_pPakList = nullptr;
}

int KPakList::Open(const char* settingsFile, int) {
  Close();
  KIniFile settings;
  char name[32];
  // "Path" only has to be present; its value is not used, as packs are opened from /data/.
  if (!settings.Load(settingsFile) || !settings.GetString("Package", "Path", "", name, sizeof name)) return 0;
  for (int number = 0; number < kMostPacks; ++number) {
    settings.GetString("Package", std::to_string(number).c_str(), "", name, sizeof name);
    // Gaps in the numbering are allowed.
    if (!*name) continue;
    auto pack = std::make_unique<XPackFile>();
    // The pack gets its index in m_packs, not its number in the settings. If only 0 and 2 are
    // named and both open, they become 0 and 1; a pack that fails to open takes no index.
    if (pack->Open(diskPath(std::string("/data/") + name).c_str(), static_cast<int>(m_packs.size())))
      m_packs.push_back(std::move(pack));
  }
  BuildIdMap();
  return static_cast<int>(m_packs.size());
}

void KPakList::Close() {
  m_places.clear();
  m_packs.clear();
}

// try_emplace keeps the first place of an id, which gives earlier packs precedence. Id 0 marks an
// element to leave out.
void KPakList::BuildIdMap() {
  m_places.clear();
  for (int32_t pack = 0; pack < static_cast<int32_t>(m_packs.size()); ++pack)
    for (int32_t element = 0; element < m_packs[pack]->elements(); ++element)
      if (const uint32_t id = m_packs[pack]->GetElemId(element))
        m_places.try_emplace(id, Place{pack, element});
}

// References can hold any index, so the range check here protects all forwarding methods below.
const XPackFile* KPakList::pack(int index) const {
  return index >= 0 && index < static_cast<int>(m_packs.size()) ? m_packs[index].get() : nullptr;
}

bool KPakList::pFindElemFileA(uint32_t id, XPackElemFileRef& ref) const {
  const auto found = m_places.find(id);
  return found != m_places.end() && m_packs[found->second.pack]->XFindElemFile(id, ref);
}

bool KPakList::pFindElemFile(const char* name, XPackElemFileRef& ref) const {
  return name && pFindElemFileA(g_FileName2Id(packPath(name).c_str()), ref);
}

bool KPakList::pGetFilePath(const char* name, XPackElemFileRef& ref, int kind) const {
  // Files belonging to the player are not looked up in packs.
  if (!name || !*name || m_packs.empty() || isPlayersFile(name)) return false;
  const std::string path = packPath(name);
  const auto isThere = [&](const std::string& spelling) { return pFindElemFileA(nameHash(spelling), ref); };
  const bool any = kind == 0;
  // Stops at the first spelling found, so `ref` belongs to that one. A kind such as 3 tries only
  // the name as given.
  return ((kind != 1 && kind != 2) && isThere(path)) ||
         ((any || kind == 1) && isThere(convertText(path, "utf-8", "gb2312"))) ||
         ((any || kind == 2) && isThere(convertText(path, "gb2312", "utf-8")));
}

uint32_t KPakList::FileNameToId(const char* name) {
  uint64_t id = 0;
  for (int64_t place = 1; name && *name; ++name, ++place) {
    // Each byte is weighted by its position from 1, so in "ab" the b counts as 98 * 2 = 196.
    // KImageStore2::ImageNameToId has no such weight, and the two ids agree only by chance beyond
    // one character. A null or empty name gives 305419896, not 0.
    const auto byte = static_cast<int8_t>(*name >= 'A' && *name <= 'Z' ? *name + 32 : *name);
    id = (id + static_cast<uint64_t>(byte * place)) % 0x8000000B * 0xFFFFFFEF;
  }
  return static_cast<uint32_t>(id) ^ 305419896;
}

uint32_t KPakList::ElemFileRead(XPackElemFileRef& ref, void* out, uint32_t length) const {
  const XPackFile* from = pack(ref.pack);
  return from ? from->XElemFileRead(ref, out, length) : 0;
}

std::optional<std::vector<uint8_t>> KPakList::ReadElemFile(const XPackElemFileRef& ref) const {
  const XPackFile* from = pack(ref.pack);
  return from ? from->ReadElemFile(ref.element) : std::nullopt;
}

SprHeader* KPakList::GetSprHeader(const XPackElemFileRef& ref, SprFrameEntry*& frameTable) const {
  frameTable = nullptr;
  const XPackFile* from = pack(ref.pack);
  return from ? from->GetSprHeader(ref, frameTable) : nullptr;
}

SprFrame* KPakList::GetSprFrame(int index, const SprHeader* header, int frame, uint32_t& size) const {
  size = 0;
  const XPackFile* from = pack(index);
  return from ? from->GetSprFrame(header, frame, size) : nullptr;
}
