/*
 * Names the skill trees, picks their pictures and finds where a skill's icon stands in them. Names
 * and pictures come from fixed tables indexed from 0, while schools and trees count from 1. The
 * icon places are parsed from text into one map keyed by section and skill id, and find() turns a
 * skill's school and branch into the section to look up.
 */
#include "model/skills/SkillTrees.h"

#include <charconv>
#include <set>

#include "core/Singleton.h"
#include "core/text/Trim.h"
#include "engine/base.h"
#include "res/ResFile.h"
#include "res/tables/GameTables.h"

namespace {

constexpr const char* kTreeNames[kShownSchools][kTreesPerSchool] = {
    {"Võ Học Cơ Bản", "Hệ Cuồng Bạo", "Hệ Ma Chiến", "Hệ Thủ Hộ"},
    {"Tiễn Thuật Cơ Bản", "Hệ Cung Tiễn", "Hệ Sủng Vật", "Hệ Cạm Bẫy"},
    {"Pháp Thuật Cơ Bản", "Hệ Hỏa", "Hệ Băng", "Hệ Điện"},
    {"Triệu Hồi Cơ Bản", "Hệ Vong Linh", "Hệ Thiên Thần", "Hệ Tự Nhiên"},
    {"Tiên Thuật Cơ Bản", "Hệ Thiên", "Hệ Địa", "Hệ Nhân"},
};

// Has rows for nine schools, unlike the names: school 6 gets picture 108 for its basic tree but no
// name, and -1 for its other trees.
constexpr int kTreePictures[kSpecialSchool][kTreesPerSchool] = {
    {100, 105, 105, 105}, {101, 105, 106, 105}, {102, 105, 105, 105},
    {103, 107, 107, 107}, {104, 105, 105, 105}, {108, -1, -1, -1},
    {108, -1, -1, -1},    {108, -1, -1, -1},    {900, 900, 900, 900},
};

constexpr int64_t kSpecialSection = 32, kLastSection = 100;

// `schools` has to be the row count of the table that is read next, since this is the only bounds
// check before the indexing.
bool isTree(int school, int tree, int schools) {
  return school >= 1 && school <= schools && tree >= 1 && tree <= kTreesPerSchool;
}

// The number at the start of the text, after any blanks; `otherwise` if there is none.
template <class Number>
Number leadingNumber(std::string_view text, Number otherwise) {
  // from_chars leaves its target alone when it finds no digits or the number doesn't fit, so
  // `otherwise` survives as the result.
  text = trimBlanks(text);
  if (!text.empty()) std::from_chars(text.data(), text.data() + text.size(), otherwise);
  return otherwise;
}

std::string readIconFile() {
  std::string text = app().files.readText("datas/skillicon.ini");
  if (!text.empty()) return text;
  const auto bytes = readResFile("datas\\skillicon.ini");
  return bytes ? std::string(bytes->begin(), bytes->end()) : std::string();
}

}  // namespace

std::string skillTreeName(int school, int tree) {
  return isTree(school, tree, kShownSchools) ? kTreeNames[school - 1][tree - 1] : "";
}

int skillTreePicture(int school, int tree) {
  return isTree(school, tree, kSpecialSchool) ? kTreePictures[school - 1][tree - 1] : -1;
}

SkillIconPlaces SkillIconPlaces::parse(std::string_view text) {
  constexpr size_t kNone = std::string_view::npos;
  SkillIconPlaces places;
  int64_t section = -1;  // nobody looks this one up
  std::set<int64_t> known;
  while (!text.empty()) {
    const std::string_view line = text.substr(0, text.find('\n'));
    // The last line may lack a line break; the minimum keeps this from removing more than is left.
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    const size_t bracket = line.find('['), equals = line.find('=');
    if (bracket != kNone) {
      section = leadingNumber<int64_t>(line.substr(bracket + 1), -1);
      // Lines of a repeated section go under -1, which find() rejects, so they can't mix with
      // those of the first.
      if (!known.insert(section).second) section = -1;  // the first section of a number holds
    } else if (equals != kNone) {
      const size_t comma = line.find(',', equals);
      // A line without a comma still takes its key, with 0,0, which find() reads as no icon.
      // "12=30,45" under "[6]" becomes {6, 12} at 30,45.
      const Place place = comma == kNone ? Place{}
                                         : Place{leadingNumber(line.substr(equals + 1), 0),
                                                 leadingNumber(line.substr(comma + 1), 0)};
      places.m_places.try_emplace({section, leadingNumber<int64_t>(line, -1)},
                                  place);  // the first line holds
    }
  }
  return places;
}

const SkillIconPlaces& SkillIconPlaces::shared() {
  struct Loaded {
    SkillIconPlaces places = parse(readIconFile());
  };
  return singleton<Loaded>().places;
}

std::optional<SkillIconPlaces::Place> SkillIconPlaces::find(const _SkillBase& skill) const {
  // School 2, branch 3 gives 2 × 4 + 3 − 5 = 6. Skills of the special school share section 32, the
  // next after the 31 of school 8, branch 4.
  const int64_t section = skill.school == kSpecialSchool
                              ? kSpecialSection
                              : int64_t{skill.school} * kTreesPerSchool + skill.branch - 5;
  if (section < 0 || section > kLastSection) return std::nullopt;
  const auto found = m_places.find({section, int64_t{skill.id}});
  if (found == m_places.end() || found->second == Place{}) return std::nullopt;
  return found->second;
}
