#pragma once
// The skill trees: each school has a basic tree (1) and three more (2 to 4).
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

struct _SkillBase;

inline constexpr int kShownSchools = 5, kTreesPerSchool = 4, kBasicTree = 1;
// A skill of this school can't be learned in a tree; a player of this school may learn from all schools.
inline constexpr int kSpecialSchool = 9;
// Of the schools 1 to 8.
inline constexpr const char* kSchoolNames[] = {"Võ Thuật",   "Xạ Thuật",    "Pháp Thuật", "Triệu Hồi",
                                               "Tiên Thuật", "Thích Khách", "Vệ Sĩ",      "Thương Hệ"};

std::string skillTreeName(int school, int tree);  // empty for schools that aren't shown
int skillTreePicture(int school, int tree);       // a frame in group 26 of "interfaces"; -1: none

// Where the icons stand in their trees' pictures. The file has a section "[n]" for each tree, with
// n = school × 4 + tree − 5, and in it lines "skill id=x,y".
class SkillIconPlaces {
 public:
  struct Place {
    int x, y;  // from the picture's top left corner
    bool operator==(const Place&) const = default;
  };

  static SkillIconPlaces parse(std::string_view text);
  static const SkillIconPlaces& shared();  // "datas/skillicon.ini", read once

  std::optional<Place> find(const _SkillBase&) const;  // none: the skill has no icon

 private:
  std::map<std::pair<int64_t, int64_t>, Place> m_places;  // by section and skill
};
