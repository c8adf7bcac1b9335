/*
 * Reads the game's tables into memory and looks rows up by id. The loaders share readRows, which
 * either delivers a complete table or leaves a text in m_strLastError; the rows then go into a
 * map, a list or both. Object, NPC and skill tables add to what is loaded, while the others
 * replace it. Lookups return pointers into these containers, so a replacing load or
 * destroyInstance ends the pointers taken from them before.
 */
#include "res/tables/ZELTableManager.h"

#include <algorithm>
#include <cstdio>
#include <memory>
#include <optional>
#include <tuple>

#include "engine/base.h"
#include "engine/system/SafeFiles.h"
#include "res/ResFile.h"
#include "res/streams/FileHelpers.h"
#include "res/streams/LittleEndian.h"

namespace {
std::unique_ptr<ZELTableManager> instance;

// Describes the archive that should hold the item table, for the error when it can't be read.
std::string packDiagnosis() {
  constexpr char kPack[] = "data/datas.pak";
  const engine::Files& files = engine::app().files;
  const std::string path = files.fullPath(kPack);
  if (path.empty() || path == kPack) return "NOT FOUND IN DIR!";

  std::string text = "PAK IS AT " + path + " BUT stream null.\n\nDIAG: ";
  if (!files.exists(path)) return text + "NOT EXIST.\n";
  const engine::FileHandle file = engine::openOrdinaryFile(path, "rb");
  if (!file) return text + "FOPEN FAIL.\n";
  std::fseek(file.get(), 0, SEEK_END);
  const long size = std::ftell(file.get());
  std::rewind(file.get());
  text += engine::textf("Exists. Size=%ld.\n", size);
  uint8_t head[20];
  if (size < 32 || std::fread(head, 1, sizeof head, file.get()) != sizeof head) return text;
  // Keeps the message printable: the bytes 'A', 1, 'B', 'C' appear as A?BC.
  std::string magic(head, head + 4);
  for (char& c : magic)
    if (c < ' ' || c > '~') c = '?';
  return text + engine::textf("Magic=%s (Hex: %u)\nVer=%u Files=%u\n", magic.c_str(), word32(head),
                              word32(head + 4), word32(head + 8));
}

struct FailureTexts {
  const char* open;
  const char* data;
  bool appendSize;  // append the expected size to `data`
};

// A partly read table is never returned. `error` changes only on failure, so after a success it
// still holds the last failure.
template <class Row>
std::optional<std::vector<Row>> readRows(const std::string& path, const FailureTexts& texts,
                                         std::string& error) {
  const ResFile file(OpenResFile(backslashed(path)));
  if (!file) {
    error = texts.open + path;
    return std::nullopt;
  }
  uint32_t count = 0;
  if (file->getSize() < sizeof count || !file->_read(&count, sizeof count)) {
    error = "Read count fail: " + path;
    return std::nullopt;
  }
  std::vector<Row> rows;
  // In 64 bits, because 5,000,000 rows of 1008 bytes need 5,040,000,000 and would wrap in 32.
  // Comparing with the file's size before the resize keeps a damaged count from claiming huge
  // memory; extra bytes at the end are accepted.
  const uint64_t size = uint64_t{count} * sizeof(Row);
  if (size <= file->getSize() - sizeof count) {
    rows.resize(count);
    if (!count || file->_read(rows.data(), static_cast<uint32_t>(size))) return rows;
  }
  error = texts.data;
  if (texts.appendSize) error += std::to_string(count) + " * " + std::to_string(sizeof(Row));
  return std::nullopt;
}

// Of rows with one id the last wins, also over rows from earlier loads. Such a row is overwritten
// in place, so pointers to it stay valid but show the new data.
template <class Row>
void add(std::unordered_map<uint32_t, Row>& table, const std::vector<Row>& rows) {
  table.reserve(table.size() + rows.size());
  for (const Row& row : rows) table.insert_or_assign(row.id, row);
}

// A failed read leaves the old table and list untouched. The map is filled before the list takes
// over the rows, as the move empties them.
template <class Row>
bool replace(std::unordered_map<uint32_t, Row>& table, std::vector<Row>& list,
             std::optional<std::vector<Row>>&& rows) {
  if (!rows) return false;
  table.clear();
  add(table, *rows);
  list = std::move(*rows);
  return true;
}

template <class Row>
const Row* find(const std::unordered_map<uint32_t, Row>& table, uint32_t id) {
  const auto place = table.find(id);
  return place == table.end() ? nullptr : &place->second;
}

// The sort and the binary search must use this same key: (5, 2) comes before (5, 10), and that
// before (6, 1).
auto skillOrder(const _SkillBase& s) { return std::pair<uint32_t, uint32_t>(s.id, s.level); }
}  // namespace

ZELTableManager* ZELTableManager::getInstance() {
  if (!instance) instance = std::make_unique<ZELTableManager>();
  return instance.get();
}

void ZELTableManager::destroyInstance() { instance.reset(); }

bool ZELTableManager::loadObjectBase(const std::string& path) {
  const auto rows = readRows<_ObjectBase>(path, {"Fail: ", "Read data fail: ", true}, m_strLastError);
  // Only the text for a failed open begins with "Fail: "; the others begin with "Read", so they
  // get no diagnosis.
  if (!rows && m_strLastError.starts_with("Fail: ")) m_strLastError += " " + packDiagnosis();
  if (rows) add(objects, *rows);
  return rows.has_value();
}

bool ZELTableManager::loadHairStyle(const std::string& path) {
  return replace(
      hairStyles, hairStyleList,
      readRows<_HairStyle>(path, {"Open fail: ", "Read data fail (HairStyle): ", true}, m_strLastError));
}

bool ZELTableManager::loadHairColor(const std::string& path) {
  return replace(
      hairColors, hairColorList,
      readRows<_HairColor>(path, {"Cannot open: ", "Read data fail (HairColor)", false}, m_strLastError));
}

bool ZELTableManager::loadHeadList(const std::string& path) {
  return replace(
      heads, headList,
      readRows<_HeadList>(path, {"Cannot open: ", "Read data fail (HeadList)", false}, m_strLastError));
}

bool ZELTableManager::loadNpcBase(const std::string& path) {
  const auto rows =
      readRows<_NpcBase>(path, {"Open fail: ", "Read data fail (NpcBase): ", true}, m_strLastError);
  if (rows) add(npcs, *rows);
  return rows.has_value();
}

bool ZELTableManager::loadKnight(const std::string& path) {
  auto rows = readRows<KnightTitle>(path, {"Open fail: ", "Read data fail (Knight): ", true}, m_strLastError);
  if (rows) knightTitles = std::move(*rows);
  return rows.has_value();
}

bool ZELTableManager::loadSkillBase(const std::string& path) {
  const auto rows =
      readRows<_SkillBase>(path, {"Open fail: ", "Read data fail (SkillBase): ", true}, m_strLastError);
  if (rows) add(skills, *rows);
  return rows.has_value();
}

bool ZELTableManager::loadSkillLevelBase(const std::string& path) {
  auto rows =
      readRows<_SkillBase>(path, {"Open fail: ", "Read data fail (SkillLevelBase): ", true}, m_strLastError);
  if (!rows) return false;
  skillLevels = std::move(*rows);
  // Stable, so of two rows with equal id and level, getSkillLevelBase finds the one that came
  // first in the file.
  std::stable_sort(skillLevels.begin(), skillLevels.end(),
                   [](const _SkillBase& a, const _SkillBase& b) { return skillOrder(a) < skillOrder(b); });
  return true;
}

const _ObjectBase* ZELTableManager::getObjectBase(uint32_t id) const { return find(objects, id); }
const _HairStyle* ZELTableManager::getHairStyle(uint32_t id) const { return find(hairStyles, id); }
const _HairColor* ZELTableManager::getHairColor(uint32_t id) const { return find(hairColors, id); }
const _HeadList* ZELTableManager::getHeadInfo(uint32_t id) const { return find(heads, id); }
const _NpcBase* ZELTableManager::getNpcBase(uint32_t id) const { return find(npcs, id); }
const _SkillBase* ZELTableManager::getSkillBase(uint32_t id) const { return find(skills, id); }

const _SkillBase* ZELTableManager::getSkillLevelBase(uint32_t skillId, uint32_t level) const {
  const std::pair<uint32_t, uint32_t> wanted(skillId, level);
  const auto place = std::lower_bound(skillLevels.begin(), skillLevels.end(), wanted,
                                      [](const _SkillBase& s, const auto& w) { return skillOrder(s) < w; });
  return place != skillLevels.end() && skillOrder(*place) == wanted ? &*place : nullptr;
}

const _SkillBase* ZELTableManager::getSkillLevelByUpItemID(uint32_t itemId) const {
  const auto place = std::find_if(skillLevels.begin(), skillLevels.end(),
                                  [itemId](const _SkillBase& s) { return s.bookItem == itemId; });
  // A bookItem of 0 means that no book is needed, so item 0 would match such rows and gives null
  // instead.
  return itemId && place != skillLevels.end() ? &*place : nullptr;
}

int32_t ZELTableManager::getSkillMagicID(uint32_t skillId) const {
  const _SkillBase* skill = getSkillBase(skillId);
  if (!skill || skill->magicId == 0) return -1;
  // weaponKinds and kind share the same bytes. A list such as "12,5" read as a number is neither
  // 0, 1 nor 4, so a leading digit is accepted separately. Without one the number decides: kind 4
  // has magic, kind 2 gives -1.
  const std::string_view weapons = skill->weaponKinds.view();
  const bool listsWeapons = !weapons.empty() && weapons.front() >= '0' && weapons.front() <= '9';
  const bool hasMagic = listsWeapons || skill->kind == 0 || skill->kind == 1 || skill->kind == 4;
  return hasMagic ? static_cast<int32_t>(skill->magicId) : -1;
}

std::string ZELTableManager::getKnightName(uint32_t number) const {
  const KnightTitle* reached = nullptr;
  // Needs ascending thresholds in the file, since the search stops at the first one above the
  // number. With 0, 100 and 500, the number 250 gets the title of 100; a number below the first
  // threshold gets an empty text.
  for (const KnightTitle& title : knightTitles) {
    if (title.threshold > number) break;
    reached = &title;
  }
  return reached ? reached->title.text() : "";
}

const CharTypeInfo* ZELTableManager::getCharTypeInfo(int type) {
  static constexpr CharTypeInfo kTypes[] = {{0, 0, 1, 1, {"Thất nghiệp"}, {0, 0, 1, 2, 3, 4}, {}, 7},
                                            {1, 0, 1, 1, {"Hiệp khách"}, {0, 0, 1, 2, 3, 4}, {}, 7},
                                            {2, 1, 2, 2, {"Hiệp nữ"}, {1, 0, 11, 12, 13, 14}, {}, 8}};
  // Other types fall back to the first row, so the result is never null.
  return &kTypes[type == 1 || type == 2 ? type : 0];
}
