/*
 * Loads and saves the options of automatic play and answers the questions that depend on them.
 * Tables pair each store key with a pointer to its member, and `load()` and `save()` walk the same
 * tables, so a value is written and read under one name. The other methods work on the members as
 * they stand, without touching the store. `passesPickupFilters()` gets its filters as an argument
 * and decides by an item's kind and, for gear, its color.
 */
#include "model/autoplay/AutoPlayOptions.h"

#include <algorithm>

#include "engine/base.h"
#include "protocol/ItemKinds.h"

namespace {

using Options = AutoPlayOptions;

// A switch is saved only if it has a row here; its default comes from the initializer in the
// header.
constexpr std::pair<const char*, bool Options::*> kSwitches[] = {
    {"auto_begin_origin", &Options::auto_begin_origin},
    {"auto_begin_range", &Options::auto_begin_range},
    {"auto_use_magic", &Options::auto_use_magic},
    {"auto_in_team", &Options::auto_in_team},
    {"auto_buff_team", &Options::auto_buff_team},
    {"auto_picup", &Options::auto_picup},
    {"auto_prot_hp", &Options::auto_prot_hp},
    {"auto_prot_mp", &Options::auto_prot_mp},
    {"auto_prot_hp_20", &Options::auto_prot_hp_20},
    {"auto_prot_mp_20", &Options::auto_prot_mp_20},
    {"auto_ds_aid", &Options::auto_ds_aid},
    {"auto_ds_resume", &Options::auto_ds_resume},
    {"auto_ds_resurrect", &Options::auto_ds_resurrect},
    {"auto_ds_stealth", &Options::auto_ds_stealth},
};

constexpr std::pair<const char*, int Options::*> kNumbers[] = {
    {"auto_need_hp", &Options::auto_need_hp},   {"auto_need_mp", &Options::auto_need_mp},
    {"auto_combo_hp", &Options::auto_combo_hp}, {"auto_combo_mp", &Options::auto_combo_mp},
    {"auto_range_x", &Options::auto_range_x},   {"auto_range_y", &Options::auto_range_y},
    {"auto_range_r", &Options::auto_range_r},   {"auto_sit_x", &Options::auto_sit_x},
    {"auto_sit_y", &Options::auto_sit_y},
};

// In the order of `PickupFilter::Index`, because `load()` and `save()` pair them with
// `pickupFilters` by position.
constexpr const char* kFilterKeys[PickupFilter::Count] = {
    "auto_nhat_trang",   "auto_nhat_xanh",       "auto_nhat_xanhla",  "auto_nhat_vang",
    "auto_nhat_nhiemvu", "auto_nhat_nguyenlieu", "auto_nhat_mattich", "auto_nhat_thuoc"};

constexpr std::pair<const char*, std::string Options::*> kTexts[] = {
    {"auto_state_skills", &Options::auto_state_skills},
    {"auto_range_map", &Options::auto_range_map},
    {"auto_sit_map", &Options::auto_sit_map},
};

// Kinds 16 and 49 are both quest and material kinds, so either filter lets them through.
constexpr uint32_t kQuestKinds[] = {16, 34, 49}, kBookKinds[] = {44, 57},
                   kMedicineKinds[] = {17, 58, 62, 72, 148};
constexpr uint32_t kMaterialKinds[] = {16, 18, 27, 49, 66, 67, 78, 203, 204, 205, 206, 207};

bool isAmong(uint32_t value, std::span<const uint32_t> values) {
  return std::ranges::count(values, value) > 0;
}

// By the color of its name, if it has several marks.
PickupFilter::Index classOfGear(uint16_t grade) {
  // The order of the tests decides for gear with several marks: Gold with SetPiece is Gold, while
  // SetPiece alone is Green.
  if (grade & (ItemQuality::Holy | ItemQuality::Purple)) return PickupFilter::Green;
  if (grade & ItemQuality::Gold) return PickupFilter::Gold;
  if (grade & ItemQuality::Fine) return PickupFilter::Blue;
  return grade & ItemQuality::SetPiece ? PickupFilter::Green : PickupFilter::White;
}

}  // namespace

void AutoPlayOptions::load() {
  const engine::Store& store = app().store;
  const AutoPlayOptions defaults;
  // The defaults come from a fresh object, not from the current values, which may have been
  // changed since.
  for (const auto& [key, member] : kSwitches) this->*member = store.flag(key, defaults.*member);
  for (const auto& [key, member] : kNumbers) this->*member = store.number(key, defaults.*member);
  for (size_t i = 0; i < pickupFilters.size(); ++i) pickupFilters[i] = store.flag(kFilterKeys[i], false);
  for (const auto& [key, member] : kTexts) this->*member = store.text(key, "");
  // A stored number may lie outside the list of medicines: 9 becomes 6 here, and -1 becomes 0.
  auto_combo_hp = std::clamp(auto_combo_hp, 0, kHpMedicines - 1);
  auto_combo_mp = std::clamp(auto_combo_mp, 0, kMpMedicines - 1);
}

void AutoPlayOptions::save() const {
  engine::Store& store = app().store;
  for (const auto& [key, member] : kSwitches) store.setFlag(key, this->*member);
  for (const auto& [key, member] : kNumbers) store.setNumber(key, this->*member);
  for (size_t i = 0; i < pickupFilters.size(); ++i) store.setFlag(kFilterKeys[i], pickupFilters[i]);
  for (const auto& [key, member] : kTexts) store.setText(key, this->*member);
  store.flush();
}

std::set<uint32_t> AutoPlayOptions::chosenSkills() const {
  std::set<uint32_t> ids;
  // An id counts only if a ';' follows it, which is also where strtoul stops: "12;7;" gives {7,
  // 12}, but "12;7" gives only {12}.
  for (size_t start = 0, end; (end = auto_state_skills.find(';', start)) != std::string::npos;
       start = end + 1)
    ids.insert(static_cast<uint32_t>(std::strtoul(&auto_state_skills[start], nullptr, 10)));
  return ids;
}

bool AutoPlayOptions::isInArea(const std::string& map, int x, int y) const {
  const bool limited =
      auto_begin_range && auto_range_r > 0 && (auto_range_map.empty() || auto_range_map == map);
  // Taking the larger distance makes the area a square: with center (10, 10) and radius 5, (15,
  // 15) is inside and (16, 10) is outside.
  return !limited || std::max(std::abs(x - auto_range_x), std::abs(y - auto_range_y)) <= auto_range_r;
}

bool AutoPlayOptions::hasSitPlace(const std::string& map) const {
  return (auto_sit_x != 0 || auto_sit_y != 0) && (auto_sit_map.empty() || auto_sit_map == map);
}

bool passesPickupFilters(const PickupFilters& filters, uint32_t kind, bool isGear, uint16_t grade) {
  const bool takesAll = std::ranges::count(filters, filters[0]) == std::ssize(filters);  // none or all are on
  // Gear whose color filter is off isn't refused yet: its kind may still pass below.
  if (takesAll || (isGear && filters[classOfGear(grade)])) return true;
  return (filters[PickupFilter::Quest] && isAmong(kind, kQuestKinds)) ||
         (filters[PickupFilter::Material] && isAmong(kind, kMaterialKinds)) ||
         (filters[PickupFilter::SecretBook] && isAmong(kind, kBookKinds)) ||
         (filters[PickupFilter::Medicine] && isAmong(kind, kMedicineKinds));
}
