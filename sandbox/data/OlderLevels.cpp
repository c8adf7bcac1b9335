// The tables of levels and of founding a guild.
#include "sandbox/data/OlderLevels.h"

#include "engine/base/Text.h"
#include "sandbox/data/Makers.h"

namespace {

class Lines {
 public:
  // Needs at least one cell. The fold puts a tab after each cell and the last tab then becomes the
  // line's end, so add(1, 100) appends "1\t100\n".
  template <class... Cells>
  void add(const Cells&... cells) {
    ((m_text += textOf(cells) + "\t"), ...);
    m_text.back() = '\n';
  }
  const std::string& text() const { return m_text; }

 private:
  static std::string textOf(const char* text) { return text; }
  static std::string textOf(const std::string& text) { return text; }
  static std::string textOf(int number) { return std::to_string(number); }
  std::string m_text;
};

std::string growthTable() {
  Lines lines;
  lines.add("Series", "Life", "Stamina", "Mana", "LifePerVitality", "StaminaPerVitality", "ManaPerEnergy",
            "LeadExpShare", "FireResist", "ColdResist", "PoisonResist", "LightResist", "PhysicsResist");
  int series = 0;
  // A row's series number is its place in kGrowth, so reordering that array renumbers the series.
  for (const olderLevel::Growth& g : olderLevel::kGrowth)
    lines.add(series++, g.life, g.stamina, g.mana, g.lifePerVitality, g.staminaPerVitality, g.manaPerEnergy,
              g.leadershipShare, g.resist[0], g.resist[1], g.resist[2], g.resist[3], g.resist[4]);
  return lines.text();
}

std::string newcomers() {
  constexpr const char* kSeries[] = {"metal", "wood", "water", "fire", "earth"};
  std::string text;
  // Names and attributes are paired by position alone, so kSeries has to keep the order of
  // kNewcomers.
  for (size_t i = 0; i < std::size(kSeries); ++i) {
    const olderLevel::Attributes& a = olderLevel::kNewcomers[i];
    text += engine::textf("[%s]\nStrength=%d\nDexterity=%d\nVitality=%d\nEngergy=%d\nLucky=%d\n", kSeries[i],
                          a.strength, a.dexterity, a.vitality, a.energy, a.luck);
  }
  return text;
}

}  // namespace

void addOlderLevels(DataBundle& bundle) {
  const std::string folder = "\\settings\\npc\\player\\";
  Lines experience, leadership;
  experience.add("Level", "Exp");
  // The curve runs from 60 + 40 + 0 = 100 at level 1, where the cubic term 1 / 4 is cut to 0, up
  // to 41,250,060 at level 500, far below the cap in experience().
  for (int level = 1; level <= olderLevel::kHighest; ++level)
    experience.add(level, olderLevel::experience(level));
  leadership.add("Level", "Exp", "Members");
  constexpr int kMembers = 7;  // besides the captain; nobody's leadership grows here
  // The total is 100 times the sum of 1 to level: 100, 300, 600 and so on. Multiplying before
  // halving loses nothing, as level * (level + 1) is even, and the largest product, 1,010,000,
  // fits an int.
  for (int level = 1; level <= 100; ++level) leadership.add(level, 100 * level * (level + 1) / 2, kMembers);

  bundle.add(folder + "level_exp.txt", experience.text());
  bundle.add(folder + "level_add.txt", growthTable());
  bundle.add(folder + "level_lead_exp.txt", leadership.text());
  bundle.add(folder + "newplayerbaseattribute.ini", newcomers());
  bundle.add("\\settings\\tong\\tongset.ini",
             "[TongCreate]\nLevel=30\nLeadLevel=1\nMoney=50000\nItem=-1\n[TongSet]\nCampFee=0\n");
}
