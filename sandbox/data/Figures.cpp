// The characters of the older game: their settings, and the tables that say which sprites make up a body.
#include <algorithm>
#include <set>
#include <span>

#include "engine/base/Text.h"
#include "sandbox/data/Makers.h"
#include "sandbox/data/TextTable.h"
#include "world/figures/NpcCodes.h"
#include "world/looks/NpcResFiles.h"

namespace {

using engine::textf;
using Row = std::vector<std::string>;

std::string joined(const Row& cells) {
  std::string line;
  for (const std::string& cell : cells) line += (&cell == cells.data() ? "" : "\t") + cell;
  return line + "\r\n";
}

class Table {  // of the older runtime
 public:
  explicit Table(Row heading) : m_text(joined(heading)) {}
  void add(const Row& row) { m_text += joined(row); }
  const std::string& text() const { return m_text; }

 private:
  std::string m_text;
};

std::string file(const char* name) { return std::string(npcres::kFolder) + name; }

// What a character does, in the order of `Motion`, and the movement of its sprites that shows it. A player
// has others on horseback. Monsters have fewer movements.
struct Movement {
  const char* action;
  const char* onFoot;
  const char* onHorse;
  const char* monster;
};
constexpr Movement kMovements[Motion::kCount] = {
    {"FightStand", "st", "rst", "st"},   {"Stand1", "st", "rst", "st"},   {"Stand2", "st", "rst", "st"},
    {"FightWalk", "wlk", "rrun", "wlk"}, {"Walk", "wlk", "rrun", "wlk"},  {"FightRun", "run", "rrun", "wlk"},
    {"Run", "run", "rrun", "wlk"},       {"Hurt", "hurt", "rst", "hurt"}, {"Die", "die", "rdie", "die"},
    {"Attack1", "at1", "rat", "at"},     {"Attack2", "at1", "rat", "at"}, {"Cast", "mgc", "rmgc", "at"},
    {"Sit", "sit", "rst", "st"},         {"Jump", "jump", "rrun", "wlk"}};

// The movements of players, with the frames in each of 8 directions.
struct Frames {
  const char* movement;
  int count;
};
constexpr Frames kPlayerFrames[] = {{"st", 8},  {"wlk", 8},  {"run", 8}, {"at1", 6},  {"at2", 5},
                                    {"mgc", 5}, {"hurt", 4}, {"die", 4}, {"sit", 2},  {"jump", 4},
                                    {"rst", 2}, {"rrun", 2}, {"rat", 6}, {"rmgc", 5}, {"rdie", 4}};
constexpr Frames kHorseFrames[] = {{"rst", 4}, {"rrun", 8}, {"rdie", 4}};
constexpr Frames kMonsterFrames[] = {{"st", 5}, {"wlk", 8}, {"at", 6}, {"hurt", 4}, {"die", 4}};

int framesOf(std::span<const Frames> all, const std::string& movement) {
  const auto found = std::ranges::find(all, movement, &Frames::movement);
  return found == all.end() ? 0 : found->count;
}
std::string info(int frames) { return textf("%d,8,%d", 8 * frames, frames); }

// The parts of a player's body, each with the sprites of its styles. Part 4 × n belongs to group n: helm,
// armor, weapon, horse.
struct Part {
  const char* name;
  std::vector<std::string> styles;  // "": nothing to see
  bool menOnly;                     // women use the same sprites
};
const Part kParts[] = {{"Head", {"hair1", "hair2"}, false},
                       {"Body", {"body1", "body2", "body3"}, false},
                       {"Weapon", {"", "sword", "saber", "staff", "bow"}, true},
                       {"Horse", {"horse1", "horse2"}, true}};
constexpr int kBow = 4;

void addPart(DataBundle& bundle, const Part& part, const std::string& sex) {
  Row heading{"Style"};
  for (const Frames& frames : kPlayerFrames) heading.emplace_back(frames.movement);
  Table infos(heading);
  heading.emplace_back(npcres::kSharedColumn);
  Table sprites(heading);
  for (const std::string& style : part.styles) {
    Row files{style.empty() ? "none" : style}, numbers = files;
    for (const auto& [movement, count] : kPlayerFrames) {
      const bool horse = style.starts_with("horse");
      const std::string shown =
          movement == std::string("rat") || movement == std::string("rmgc") ? "rst" : movement;
      const int frames = horse ? framesOf(kHorseFrames, shown) : count;
      const bool hasSprite = !style.empty() && frames && !(part.menOnly && movement == std::string("sit"));
      files.push_back(hasSprite ? style + "_" + (horse ? shown : movement) + ".spr" : "");
      numbers.push_back(info(std::max(1, frames)));
    }
    files.emplace_back(part.menOnly && sex == "lady" ? "1" : "0");
    sprites.add(files);
    infos.add(numbers);
  }
  const std::string name = std::string(part.name) + "_" + sex;
  bundle.add(file((name + ".txt").c_str()), sprites.text());
  bundle.add(file((name + npcres::kInfoEnding).c_str()), infos.text());
}

// For each weapon the movement that shows what a character does.
std::string movementsByWeapon(const char* Movement::*kind) {
  Row heading{"Weapon"};
  for (const Movement& movement : kMovements) heading.emplace_back(movement.action);
  Table table(heading);
  const std::vector<std::string>& weapons = kParts[2].styles;
  for (size_t weapon = 0; weapon < weapons.size(); ++weapon) {
    Row row{weapons[weapon].empty() ? "none" : weapons[weapon]};
    for (const Movement& movement : kMovements) {
      const std::string shown = movement.*kind;
      row.push_back(weapon == kBow && shown == "at1" ? "at2" : shown);
    }
    table.add(row);
  }
  return table.text();
}

// Parts from back to front, behind a number that only single frames use. The weapon is behind the body while
// the character looks to the left or up.
std::string drawingOrder() {
  std::string text = "[DEFAULT]\r\n";
  for (int direction = 0; direction < 16; ++direction) {
    const bool weaponBehind = direction % 8 >= 1 && direction % 8 <= 4;
    text += textf("Dir%d=0,12,%s\r\n", direction + 1, weaponBehind ? "8,4,0" : "4,0,8");
  }
  return text;
}

void addPlayers(DataBundle& bundle, Table& kinds) {
  Table movements({"Name"});
  for (const Frames& frames : kPlayerFrames) movements.add({frames.movement});
  bundle.add(file(npcres::kCharacterActions), movements.text());

  Table parts({"Group", "Description", "1", "2", "3", "4"});
  for (size_t group = 0; group < 6; ++group)
    parts.add({std::to_string(group), "", group < std::size(kParts) ? kParts[group].name : "", "", "", ""});
  bundle.add(file("parts.txt"), parts.text());
  bundle.add(file("on_foot.txt"), movementsByWeapon(&Movement::onFoot));
  bundle.add(file("on_horse.txt"), movementsByWeapon(&Movement::onHorse));
  bundle.add(file("order.ini"), drawingOrder());

  Row heading{"Type"};
  for (const Frames& frames : kPlayerFrames) {
    heading.emplace_back(frames.movement);
    heading.emplace_back(std::string(frames.movement) + " info");
  }
  Table shadows(heading);
  for (const auto& [type, sex, folder] :
       {std::array{"MainMan", "man", "man"}, std::array{"MainLady", "lady", "woman"}}) {
    for (const Part& part : kParts) addPart(bundle, part, sex);
    Row row{type,           "SpecialNpc", std::string("spr\\npcres\\") + folder, "parts.txt", "on_foot.txt",
            "on_horse.txt", "order.ini"};
    for (const Part& part : kParts) row.push_back(std::string(part.name) + "_" + sex + ".txt");
    kinds.add(row);
    Row shadow{type};
    for (const Frames& frames : kPlayerFrames) {
      const std::string movement = frames.movement;
      const char* const shape = movement.ends_with("die")                        ? "die"
                                : movement.starts_with('r') && movement != "run" ? "rst"
                                                                                 : "st";
      shadow.push_back(std::string("shadow_") + shape + ".spr");
      shadow.emplace_back("1,1,1");
    }
    shadows.add(shadow);
  }
  bundle.add(npcres::kCharacterShadows, shadows.text());
}

// Everybody else: one sprite for each action.
void addOthers(DataBundle& bundle, Table& kinds, const std::set<std::string>& bodies) {
  Table actions({"Name"});
  Row heading{"Type"};
  for (const Movement& movement : kMovements) {
    actions.add({movement.action});
    heading.emplace_back(movement.action);
  }
  bundle.add(file(npcres::kNpcActions), actions.text());
  Table sprites(heading), infos(heading);
  for (const std::string& body : bodies) {
    const bool fights = body.starts_with("enemy");
    kinds.add({body, "", std::string("spr\\npcres\\") + (fights ? "enemy\\" : "passerby\\") + body});
    Row files{body}, numbers{body};
    for (const Movement& movement : kMovements) {
      const std::string shown = fights ? movement.monster : "st";
      files.push_back(body + "_" + shown + ".spr");
      numbers.push_back(info(framesOf(kMonsterFrames, shown)));
    }
    sprites.add(files);
    infos.add(numbers);
  }
  bundle.add(npcres::kOrdinarySprites, sprites.text());
  bundle.add("\\settings\\npcres\\普通npc资源.txt", sprites.text());
  bundle.add(npcres::kOrdinaryInfo, infos.text());
}

}  // namespace

void addFigures(DataBundle& bundle, const std::filesystem::path& tables) {
  Table settings({"Name", "Kind", "Camp", "Series", "NpcResType", "Stature", "WalkSpeed", "RunSpeed",
                  "LifeParam1", "LifeParam2", "WalkFrame", "StandFrame", "DeathFrame", "CorpseIdx"});
  std::set<std::string> bodies;
  int next = 0;
  readTable(tables / "figures.txt", [&](Line& line) {
    const int row = line.integer("row");
    if (row < next) line.refuse("rows must rise");
    for (; next < row; ++next) settings.add({"", "3", "6", "0", "enemy003"});
    ++next;
    const std::string body = line.text("body"), speed = line.text("speed");
    bodies.insert(body);
    settings.add({line.text("name"), line.text("kind"), line.text("camp"), line.text("series"), body,
                  line.text("stature"), speed, std::to_string(2 * std::stoi(speed)), line.text("life"),
                  line.text("perLevel"), "12", "18", "15", "0"});
  });
  bundle.add("\\settings\\npcs.txt", settings.text());

  Table kinds({"Type", npcres::kKindColumn, npcres::kPathColumn, npcres::kPartsColumn,
               npcres::kStyleOnFootColumn, npcres::kStyleOnHorseColumn, npcres::kSortColumn, "Head", "Body",
               "Weapon", "Horse"});
  addPlayers(bundle, kinds);
  addOthers(bundle, kinds, bodies);
  bundle.add(npcres::kKinds, kinds.text());
  bundle.add("\\settings\\npcres\\人物类型.txt", kinds.text());

  Table states(
      {"Number", "Sprite", "Position", "Loop", "BehindFrom", "BehindTo", "Frames", "Directions", "Interval"});
  states.add({"1", "\\spr\\skill\\state\\foot.spr", "Foot", "Loop", "0", "0", "12", "1", "12"});
  states.add({"2", "\\spr\\skill\\state\\body.spr", "Body", "Loop", "0", "6", "12", "1", "12"});
  states.add({"3", "\\spr\\skill\\state\\head.spr", "Head", "Loop", "0", "0", "8", "1", "8"});
  bundle.add(npcres::kStateGraphics, states.text());

  Table menus({"State", "Sprite"});
  for (const char* state : {"team", "trade", "trading", "sleep"})
    menus.add({state, std::string("\\spr\\ui3\\npc\\menu_") + state + ".spr"});
  bundle.add("\\settings\\npcres\\menustate.txt", menus.text());
  Table effects({"Number", "Use", "Sprite"});
  effects.add({"0", "", ""});
  effects.add({"1", "stands up again", "\\spr\\skill\\effect\\heal.spr"});
  bundle.add(npcres::kInstantEffects, effects.text());
}
