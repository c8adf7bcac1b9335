#pragma once
// The saved options of automatic play. The members are named after their keys in `app().store`.
#include <array>
#include <cstdint>
#include <set>
#include <string>

// The classes of items that automatic pickup tells apart.
namespace PickupFilter {
enum Index { White, Blue, Green, Gold, Quest, Material, SecretBook, Medicine, Count };
}
using PickupFilters = std::array<bool, PickupFilter::Count>;

struct AutoPlayOptions {
  static constexpr int kHpMedicines = 7, kMpMedicines = 6;

  bool auto_begin_origin = false;  // fight in place
  bool auto_begin_range = false;   // keep to the area
  bool auto_use_magic = false;     // cast the chosen support skills
  bool auto_in_team = false;       // accept team invitations
  bool auto_buff_team = false;
  bool auto_picup = false;
  bool auto_prot_hp = true, auto_prot_mp = false;    // drink below the limits that follow
  bool auto_ds_aid = false, auto_ds_resume = false;  // with both, an idle character sits down
  // Only stored: nothing acts on them, so their check boxes are gray.
  bool auto_prot_hp_20 = false, auto_prot_mp_20 = false, auto_ds_resurrect = false, auto_ds_stealth = false;
  PickupFilters pickupFilters{};

  int auto_need_hp = 50, auto_need_mp = 50;                  // percent
  int auto_combo_hp = 0, auto_combo_mp = 0;                  // the chosen medicines
  int auto_range_x = 0, auto_range_y = 0, auto_range_r = 0;  // cells
  int auto_sit_x = 0, auto_sit_y = 0;                        // (0, 0): none
  std::string auto_range_map, auto_sit_map;                  // where these cells are; empty: on every map
  std::string auto_state_skills;                             // the chosen skills, like "12;7;"

  void load();
  void save() const;
  std::set<uint32_t> chosenSkills() const;
  bool isInArea(const std::string& map, int x, int y) const;  // true where no area is set
  bool hasSitPlace(const std::string& map) const;
};

// A copy of the options above. Automatic pickup reads its filters and `neverPicked`.
struct stAutoGameConfig {
  bool enabled = false, pickUp = false;
  std::set<uint32_t> neverPicked;  // item base ids
  PickupFilters filters{};
};

// With all filters off, or all on, everything passes. `grade` is the color flag of a ground item.
bool passesPickupFilters(const PickupFilters&, uint32_t kind, bool isGear, uint16_t grade);
