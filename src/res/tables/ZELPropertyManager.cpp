/*
 * Loads effect, state and model records from data files and answers lookups by id, name and skill.
 * Effects come first from one big table, whose row index is the effect's id, and then from one
 * file per id. The impact delay is computed from these records by following the names of spawned
 * effects, which are found only after loadMagicProperty has succeeded. Returned pointers lead into
 * the manager's own containers.
 */
#include "res/tables/ZELPropertyManager.h"

#include <algorithm>
#include <cstring>

#include "engine/base.h"
#include "res/ResFile.h"
#include "res/streams/FileHelpers.h"
#include "res/streams/LittleEndian.h"

namespace {
constexpr size_t kNameLength = 15;
constexpr size_t kShortestRow = 68;  // up to the speed field; a count that implies shorter rows is invalid
constexpr int kDeepestLink = 3;

// An empty file counts as absent, so the second source is tried; an empty result means that
// neither had data.
std::vector<uint8_t> readData(const std::string& path) {
  if (auto bytes = engine::app().files.read(path); bytes && !bytes->empty()) return std::move(*bytes);
  return readResFile(backslashed(path)).value_or(std::vector<uint8_t>());
}

template <class Record>
Record recordOf(const uint8_t* bytes, size_t size) {
  Record record{};
  std::memcpy(&record, bytes, std::min(size, sizeof record));
  return record;
}

std::string shortName(std::string_view name) { return std::string(name.substr(0, kNameLength)); }

// Up to the NUL, including truncated letters: names are compared, not shown.
std::string_view rawText(const char* bytes, size_t width) { return {bytes, strnlen(bytes, width)}; }

bool isEmpty(const MagicDataPropertyLayout& row) { return !row.name.bytes[0] && !row.sprite.bytes[0]; }

}  // namespace

ZELPropertyManager* ZELPropertyManager::getInstance() {
  static ZELPropertyManager instance;
  return &instance;
}

bool ZELPropertyManager::loadMagicProperty(const std::string& path) {
  if (m_loaded) return true;
  const std::vector<uint8_t> bytes = readData(path);
  if (bytes.size() < 4) return false;
  const uint32_t count = word32(bytes.data());
  // The row size follows from the file's length, so shorter rows load too: 1828 bytes with count 2
  // give 912. The minimum size also bounds the count before memory is reserved.
  const size_t rowSize = count ? (bytes.size() - 4) / count : 0;
  if (count && rowSize < kShortestRow) return false;

  m_rows.reserve(count);
  for (uint32_t i = 0; i < count; ++i) {
    m_rows.push_back(recordOf<MagicDataPropertyLayout>(bytes.data() + 4 + i * rowSize, rowSize));
    const auto& name = m_rows.back().name;
    // The first of several rows with equal short names wins.
    if (name.bytes[0]) m_rowByName.try_emplace(shortName(rawText(name.bytes, sizeof name)), i);
  }
  return m_loaded = true;
}

bool ZELPropertyManager::loadCharacterStateBase(const std::string& path) {
  if (!m_states.empty()) return true;
  const std::vector<uint8_t> bytes = readData(path);
  if (bytes.size() < 4) return false;
  const uint32_t count = word32(bytes.data());
  constexpr size_t kSize = sizeof(CharacterStateBase_t);
  if (bytes.size() < 4 + uint64_t{count} * kSize) return false;
  for (uint32_t i = 0; i < count; ++i) {
    const auto state = recordOf<CharacterStateBase_t>(bytes.data() + 4 + i * kSize, kSize);
    m_states.insert_or_assign(state.id, state);
  }
  return true;
}

// Pointers stay valid while m_single grows, since an unordered_map doesn't move its elements.
const MagicDataPropertyLayout* ZELPropertyManager::getMagicProperty(uint32_t id) {
  if (id < m_rows.size() && !isEmpty(m_rows[id])) return &m_rows[id];
  if (const auto known = m_single.find(id); known != m_single.end()) return &known->second;
  if (!id || m_missing.contains(id)) return nullptr;  // file 0 is the table itself
  const std::vector<uint8_t> bytes = readData(engine::textf("datas/magic/%04d.pro", static_cast<int>(id)));
  if (bytes.empty()) {
    m_missing.insert(id);
    return nullptr;
  }
  return &m_single.emplace(id, recordOf<MagicDataPropertyLayout>(bytes.data(), bytes.size())).first->second;
}

int32_t ZELPropertyManager::getMagicPropertyIDByName(const std::string& name) const {
  const auto place = name.empty() ? m_rowByName.end() : m_rowByName.find(shortName(name));
  return place == m_rowByName.end() ? -1 : static_cast<int32_t>(place->second);
}

const CharacterStateBase_t* ZELPropertyManager::getCharacterState(uint32_t id) const {
  const auto place = m_states.find(id);
  return place == m_states.end() ? nullptr : &place->second;
}

void ZELPropertyManager::collectStateIDsForSkill(uint32_t skillId, uint32_t secondSkillId,
                                                 std::vector<uint32_t>& out) const {
  out.clear();
  for (const auto& [id, state] : m_states)
    if (state.skillId == skillId || (secondSkillId && state.skillId == secondSkillId)) out.push_back(id);
}

const CharacterDataProperty* ZELPropertyManager::getCharacterProperty(uint32_t id) {
  // A new entry is zeroed and stays even without a file, so the file is looked for once per id.
  const auto [place, isNew] = m_characters.try_emplace(id);
  CharacterDataProperty& property = place->second;
  if (!isNew) return &property;
  const std::vector<uint8_t> bytes = readData(engine::textf("datas/character/%04u.pro", id));
  // Stops before `usable`, which is worked out below. A file of 1004 bytes with count 10 has room
  // for (1004 - 4) / 200 = 5 actions; the largest result is 81, the size of the array.
  const size_t size = std::min<size_t>(bytes.size(), CharacterDataProperty::kFromFile);
  if (size) std::memcpy(&property, bytes.data(), size);
  if (size >= 4)
    property.usable = static_cast<uint16_t>(
        std::min<size_t>(std::max(property.count, 0), (size - 4) / sizeof(CharacterAction)));
  return &property;
}

int ZELPropertyManager::computeEffectImpactDelayMs(uint32_t magicId, float distance, int depth) {
  // The depth limit ends chains that lead back to themselves: the first effect and at most three
  // links count.
  const MagicDataPropertyLayout* magic = depth > kDeepestLink ? nullptr : getMagicProperty(magicId);
  if (!magic) return 0;
  int delay = std::max(magic->lifeMs, 0);
  if (magic->travelsToTarget() && magic->speed >= 1) {
    constexpr float kLongest = 1e9f;
    const float ms = distance / static_cast<float>(magic->speed) * 1000;
    const int travel = static_cast<int>(ms > 0 ? std::min(ms, kLongest) : 0);
    // With distance 300 and speed 600 the travel takes 500 ms; a life of 400 cuts that to 400, and
    // a life of 0 leaves 500.
    delay = magic->lifeMs < 1 ? travel : std::min(delay, travel);
  }

  int linked = 0;
  for (const auto& spawner : magic->spawners) {
    const std::string name(rawText(spawner.magic.bytes, sizeof spawner.magic));
    if (spawner.kind != 4 || name.starts_with("null") || name.starts_with("Null")) continue;
    const int32_t next = getMagicPropertyIDByName(name);
    if (next < 1) continue;
    linked = computeEffectImpactDelayMs(static_cast<uint32_t>(next), distance, depth + 1);
    break;
  }
  // Here even an effect that doesn't travel adds its life: 300 ms before a linked 500 give 800.
  // Without a linked delay it counts as 0.
  if (linked) return static_cast<int>(std::min<int64_t>(int64_t{delay} + linked, INT32_MAX));
  return magic->travelsToTarget() ? delay : 0;
}
