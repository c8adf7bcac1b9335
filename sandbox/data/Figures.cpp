// The characters of the older game: their settings, and the tables that say which sprites make up a body.
#include <algorithm>
#include <set>
#include <span>

#include "engine/base/Text.h"
#include "older/world/figures/NpcCodes.h"
#include "older/world/looks/NpcResFiles.h"
#include "sandbox/data/Makers.h"
#include "sandbox/data/TextTable.h"

namespace {

using engine::textf;
using Row = std::vector<std::string>;

// The first cell is told by its address, not by its text, so empty or equal cells still get their
// tab. An empty row gives a bare line end.
std::string joined(const Row& cells) {
  std::string line;
  for (const std::string& cell : cells) line += (&cell == cells.data() ? "" : "\t") + cell;
  return line + "\r\n";
}

class Table {  // of the older runtime
 public:
  explicit Table(const Row& heading) : m_text(joined(heading)) {}
  // Rows are not checked against the heading. A shorter row leaves its last columns out, as the
  // rows for kinds in addOthers and the fillers in addFigures do.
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
// The index is the number of the motion, so rows must not change places. A missing row would hold
// null pointers, from which movementsByWeapon would build strings. Names in the two player columns
// must occur in kPlayerFrames, those in the last column in kMonsterFrames.
constexpr Movement kMovements[Motion::kCount] = {
    {"FightStand", "st", "rst", "st"},   {"Stand1", "st", "rst", "st"},   {"Stand2", "st", "rst", "st"},
    {"FightWalk", "wlk", "rrun", "wlk"}, {"Walk", "wlk", "rrun", "wlk"},  {"FightRun", "run", "rrun", "wlk"},
    {"Run", "run", "rrun", "wlk"},       {"Hurt", "hurt", "rst", "hurt"}, {"Die", "die", "die", "die"},
    {"Attack1", "at1", "rat", "at"},     {"Attack2", "at1", "rat", "at"}, {"Cast", "mgc", "rmgc", "at"},
    {"Sit", "sit", "rst", "st"},         {"Jump", "jump", "rrun", "wlk"}};

// The movements of players, with the frames in each of 8 directions.
struct Frames {
  const char* movement;
  int count;
};
// The part and shadow tables take their columns from this order, and the list of movements takes
// its rows from it.
constexpr Frames kPlayerFrames[] = {{"st", 8},  {"wlk", 8},  {"run", 8}, {"at1", 6}, {"at2", 5},
                                    {"mgc", 5}, {"hurt", 4}, {"die", 4}, {"sit", 2}, {"jump", 4},
                                    {"rst", 2}, {"rrun", 2}, {"rat", 6}, {"rmgc", 5}};
// A horse has its own counts: under a rider with 2 frames of rrun it shows 8.
constexpr Frames kHorseFrames[] = {{"rst", 4}, {"rrun", 8}};
constexpr Frames kMonsterFrames[] = {{"st", 8}, {"wlk", 8}, {"at", 6}, {"hurt", 4}, {"die", 4}};

// The std::string makes this compare text, not pointers. Zero means that the movement is not in
// the list, which addPart reads as having no sprite.
int framesOf(std::span<const Frames> all, const std::string& movement) {
  const auto found = std::ranges::find(all, movement, &Frames::movement);
  return found == all.end() ? 0 : found->count;
}
// Eight frames give "64,8,8": all frames, the directions, and the argument again.
std::string info(int frames) { return textf("%d,8,%d", 8 * frames, frames); }

// The parts of a player's body, each with the sprites of its styles. Four parts belong to a group: helm,
// armor, weapon, horse, cloak. A part is hidden in styles without a sprite.
struct Part {
  const char* name;
  // The number divided by 4 is the group and the remainder the place in it: HorseHead, 13, is the
  // second of group 3. drawingOrder writes the same numbers as literals, so both must change
  // together.
  int number;
  // The index is the number of the style. An empty string keeps the number of a style that shows
  // nothing.
  std::vector<std::string> styles;
  bool menOnly = false;  // women use the same sprites
};
// Both hands list all kWeapons styles, so that an index means the same weapon in each: 4 hides the
// right hand and puts the bow in the left.
const Part kParts[] = {{"Head", 0, {"hair1", "hair2", "hair3"}},
                       {"Body", 4, {"body1", "body2", "body3"}},
                       {"RightHand", 8, {"", "sword", "saber", "staff", ""}},
                       {"LeftHand", 9, {"", "", "", "", "bow"}},
                       {"Horse", 12, {"horse1", "horse2"}, true},
                       {"HorseHead", 13, {"horse1head", "horse2head"}, true},
                       {"Cloak", 16, {"", "cloak1", "cloak2"}}};
constexpr int kWeapons = 5, kBow = 4;  // styles

void addPart(DataBundle& bundle, const Part& part, const std::string& sex) {
  Row heading{"Style"};
  for (const Frames& frames : kPlayerFrames) heading.emplace_back(frames.movement);
  // Copies the heading before the shared column joins it, since only the sprite table has that
  // column.
  Table infos(heading);
  heading.emplace_back(npcres::kSharedColumn);
  Table sprites(heading);
  for (const std::string& style : part.styles) {
    Row files{style.empty() ? "none" : style}, numbers = files;
    for (const auto& [movement, count] : kPlayerFrames) {
      const bool horse = style.starts_with("horse");
      // Horses have no sprites of their own for these two, so they stand: horse1 shows
      // horse1_rst.spr with "32,8,4" in both.
      const std::string shown =
          movement == std::string("rat") || movement == std::string("rmgc") ? "rst" : movement;
      // framesOf gives 0 for a horse in movements such as st or die, which leaves the sprite cell
      // empty below.
      const int frames = horse ? framesOf(kHorseFrames, shown) : count;
      const bool held = part.number == 8 || part.number == 9;  // put down while sitting
      const bool hasSprite = !style.empty() && frames && !(held && movement == std::string("sit"));
      files.push_back(hasSprite ? style + "_" + (horse ? shown : movement) + ".spr" : "");
      // A horse without a sprite gets "8,8,1" rather than zeros. A hidden style keeps the usual
      // numbers.
      numbers.push_back(info(std::max(1, frames)));
    }
    // Sprite names carry no sex, so this column is all that sets the women's horse tables apart
    // from the men's.
    files.emplace_back(part.menOnly && sex == "lady" ? "1" : "0");
    sprites.add(files);
    infos.add(numbers);
  }
  // addPlayers writes the same name, such as Horse_lady.txt, into the row of the kind, so both
  // places must build it alike.
  const std::string name = std::string(part.name) + "_" + sex;
  bundle.add(file((name + ".txt").c_str()), sprites.text());
  bundle.add(file((name + npcres::kInfoEnding).c_str()), infos.text());
}

// For each weapon the movement that shows what a character does.
std::string movementsByWeapon(const char* Movement::* kind) {
  Row heading{"Weapon"};
  for (const Movement& movement : kMovements) heading.emplace_back(movement.action);
  Table table(heading);
  for (int weapon = 0; weapon < kWeapons; ++weapon) {
    Row row{std::to_string(weapon)};
    for (const Movement& movement : kMovements) {
      const std::string shown = movement.*kind;
      // Only the bow differs: at1 becomes at2 and, on horseback, rat becomes rmgc. Its other
      // movements stay as they are.
      row.push_back(weapon != kBow ? shown : shown == "at1" ? "at2" : shown == "rat" ? "rmgc" : shown);
    }
    table.add(row);
  }
  return table.text();
}

// Parts from back to front, behind a number that only single frames use. Directions are clockwise from down.
// A hand is behind the body on its far side, and so is the cloak of whoever lies on it.
std::string drawingOrder() {
  std::string text;
  for (const char* action : {"DEFAULT", "die"}) {
    text += textf("[%s]\r\n", action);
    for (int i = 0; i < 16; ++i) {
      const int direction = i % 8;
      // In directions 3 to 5 the figure faces away, so its cloak moves in front of the body.
      const bool back = direction >= 3 && direction <= 5 && action != std::string_view("die");
      const bool headInFront = direction <= 1 || direction == 7;  // of the horse, before its rider
      const bool rightBehind = direction >= 1 && direction <= 4, leftBehind = direction >= 4;
      // Opposite conditions place 16, 13, 8 and 9 exactly once each. In the default section this
      // gives Dir1=0,12,16,4,13,0,8,9 and Dir5=0,13,12,8,9,4,16,0. The first 0 is the extra
      // number, the second one the head.
      text += textf("Dir%d=0%s,12%s%s%s,4%s%s,0%s%s\r\n", i + 1, headInFront ? "" : ",13", back ? "" : ",16",
                    rightBehind ? ",8" : "", leftBehind ? ",9" : "", back ? ",16" : "",
                    headInFront ? ",13" : "", rightBehind ? "" : ",8", leftBehind ? "" : ",9");
    }
  }
  return text;
}

void addPlayers(DataBundle& bundle, Table& kinds) {
  Table movements({"Name"});
  for (const Frames& frames : kPlayerFrames) movements.add({frames.movement});
  bundle.add(file(npcres::kCharacterActions), movements.text());

  Table parts({"Group", "Description", "1", "2", "3", "4"});
  // No part belongs to group 5, so its row stays blank.
  for (int group = 0; group < 6; ++group) {
    Row row{std::to_string(group), "", "", "", "", ""};
    for (const Part& part : kParts)
      if (part.number / 4 == group) row[static_cast<size_t>(part.number % 4 + 2)] = part.name;
    parts.add(row);
  }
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
    // The cells follow the heading in addFigures, which ends with one column for each part in the
    // order of kParts.
    Row row{type,           "SpecialNpc", std::string("spr\\npcres\\") + folder, "parts.txt", "on_foot.txt",
            "on_horse.txt", "order.ini"};
    for (const Part& part : kParts) row.push_back(std::string(part.name) + "_" + sex + ".txt");
    kinds.add(row);
    Row shadow{type};
    for (const Frames& frames : kPlayerFrames) {
      const std::string movement = frames.movement;
      // Mounted movements are told by their first letter, so "run" has to be excepted. rst, rrun,
      // rat and rmgc thus share shadow_rst.spr.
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
    // The name alone decides: the prefix picks the folder and whether the body has movements
    // besides standing.
    const bool fights = body.starts_with("enemy");
    kinds.add({body, "", std::string("spr\\npcres\\") + (fights ? "enemy\\" : "passerby\\") + body});
    Row files{body}, numbers{body};
    for (const Movement& movement : kMovements) {
      // enemy003 running shows enemy003_wlk.spr with "64,8,8". A body without the prefix stands in
      // every column.
      const std::string shown = fights ? movement.monster : "st";
      files.push_back(textf("%s_%s.spr", body.c_str(), shown.c_str()));
      numbers.push_back(info(framesOf(kMonsterFrames, shown)));
    }
    sprites.add(files);
    infos.add(numbers);
  }
  bundle.add(npcres::kOrdinarySprites, sprites.text());
  // Dialogs and item descriptions spell its name in UTF-8.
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
    // This also refuses a repeated number, as next is already one past it.
    if (row < next) line.refuse("rows must rise");
    // Keeps each figure at its row number: with next 3 and row 5, rows 3 and 4 become nameless
    // fillers. Their body is not put into bodies here, so enemy003 gets sprites only if a line of
    // the table uses it.
    for (; next < row; ++next) settings.add({"", "3", "6", "0", "enemy003"});
    ++next;
    const std::string body = line.text("body"), speed = line.text("speed");
    bodies.insert(body);
    // Running is twice as fast as walking. std::stoi throws if the speed does not begin with a
    // number.
    settings.add({line.text("name"), line.text("kind"), line.text("camp"), line.text("series"), body,
                  line.text("stature"), speed, std::to_string(2 * std::stoi(speed)), line.text("life"),
                  line.text("perLevel"), "12", "18", "15", "0"});
  });
  bundle.add("\\settings\\npcs.txt", settings.text());

  Row heading{"Type",
              npcres::kKindColumn,
              npcres::kPathColumn,
              npcres::kPartsColumn,
              npcres::kStyleOnFootColumn,
              npcres::kStyleOnHorseColumn,
              npcres::kSortColumn};
  for (const Part& part : kParts) heading.emplace_back(part.name);
  // The two calls below append their rows to this table, so its text may only be taken after both.
  // addOthers also needs bodies, which reading figures.txt has filled.
  Table kinds(heading);
  addPlayers(bundle, kinds);
  addOthers(bundle, kinds, bodies);
  bundle.add(npcres::kKinds, kinds.text());
  // Dialogs and item descriptions spell its name in UTF-8.
  bundle.add("\\settings\\npcres\\人物类型.txt", kinds.text());

  Table states(
      {"Number", "Sprite", "Position", "Loop", "BehindFrom", "BehindTo", "Frames", "Directions", "Interval"});
  states.add({"1", "\\spr\\skill\\state\\foot.spr", "Foot", "Loop", "0", "0", "12", "1", "12"});
  states.add({"2", "\\spr\\skill\\state\\body.spr", "Body", "Loop", "0", "6", "12", "1", "12"});
  states.add({"3", "\\spr\\skill\\state\\head.spr", "Head", "Loop", "0", "0", "8", "1", "8"});
  bundle.add(npcres::kStateGraphics, states.text());

  // What the cloak tells about fortune, for both editions of the mark beside a name
  std::string fortune = "[FortuneRank]\r\ncount=2\r\n";
  // The end of this loop must match the count above. Rank 1 writes the keys 1 and Spr_1 with the
  // same sprite.
  for (int rank = 1; rank <= 2; ++rank)
    for (const char* key : {"", "Spr_"})
      fortune += textf("%s%d=\\spr\\ui3\\npc\\fortune%d.spr\r\n", key, rank, rank);
  bundle.add("\\ui\\npcbobo.ini", fortune);

  Table menus({"State", "Sprite"});
  for (const char* state : {"team", "trade", "trading", "sleep"})
    menus.add({state, std::string("\\spr\\ui3\\npc\\menu_") + state + ".spr"});
  bundle.add("\\settings\\npcres\\menustate.txt", menus.text());
  Table effects({"Number", "Use", "Sprite"});
  effects.add({"0", "reaches a level", "\\spr\\skill\\effect\\cast.spr"});
  effects.add({"1", "stands up again", "\\spr\\skill\\effect\\heal.spr"});
  effects.add({"2", "founds a team", "\\spr\\skill\\effect\\cast.spr"});
  bundle.add(npcres::kInstantEffects, effects.text());
}
