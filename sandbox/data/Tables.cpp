// The game's tables, effects, states and models: for each, which column fills which field.
#include <array>
#include <sstream>

#include "engine/engine.h"
#include "protocol/ItemKinds.h"
#include "res/tables/GameTables.h"
#include "res/tables/MagicProperties.h"
#include "sandbox/data/Makers.h"
#include "sandbox/data/PackWriter.h"
#include "sandbox/data/TextTable.h"

namespace {

namespace fs = std::filesystem;

constexpr uint32_t kNoPicture = 0xFFFFFFFF;

// By the item's kind; the numbers are those of tables/sounds.txt.
void setSounds(_ObjectBase& row, uint32_t nameColor) {
  // Reads kind, physAttackMin and wornPicture, so the row must have these before the call.
  constexpr uint32_t kThud = 2, kCoins = 3, kSwallow = 4, kBladeSwing = 20001, kBladeHit = 10001;
  // One field carries either a colour or a sound number. The table's colour stays only for an item
  // that is no potion or food and no worn weapon, since the lines below overwrite it for those.
  row.nameColour = nameColor;  // of what makes no sound
  row.pickupSound = row.kind == ItemKind::Silver ? kCoins : kThud;
  if (row.kind == ItemKind::Potion || row.kind == ItemKind::Food) row.nameColour = kSwallow;
  // Both conditions are needed: an item that adds attack but has no worn picture keeps what it has
  // in nameColour and gets no hit sound.
  if (row.physAttackMin > 0 && row.wornPicture != 0) {
    row.nameColour = kBladeSwing;
    row.hitSound = kBladeHit;
  }
}

// Rows start zeroed.

void fill(_ObjectBase& row, Line& line) {
  // Each call marks its column as read, and readTable throws for a column that is left over. A new
  // column in items.txt therefore needs a line here, while a field that a line doesn't give reads
  // as 0 or as an empty text.
  row.id = line.number("id");
  row.name = line.text<32>("name");
  row.kind = line.number("kind");
  row.maxCount = line.number("stack");
  row.reqLevel = line.number("level");
  row.seriesKey = line.number("series");
  row.gradeKey = line.number("grade");
  row.addLife = line.number("life");
  row.addMana = line.number("mana");
  row.physAttackMin = line.number("attackMin");
  // Two columns share the field, as in magicAttackMax and price2 below. A missing one counts as 0,
  // so a line with only columns=4 stores 4, but a line that gives both stores their sum.
  row.physAttackMax = line.number("attackMax") + line.number("columns");
  row.magicAttackMin = line.number("magicMin");
  row.magicAttackMax = line.number("magicMax") + line.number("rows");
  row.physDefence = line.number("defence");
  row.magicDefence = line.number("magicDefence");
  row.attackSpeed = line.number("attackSpeed");
  row.moveSpeed = line.number("speed");
  row.hitRate = line.number("hit");
  row.dodgeRate = line.number("dodge");
  row.equipSlot = line.number("slot");
  // Compares the kinds by their numbers, so this depends on the order of the values in ItemKind: a
  // kind below Amulet is left out even if it has a slot.
  row.starUpgradable = row.equipSlot != 0 && row.kind >= ItemKind::Amulet;
  row.composeMaxLevel = line.number("composeLevels");
  row.composeNext = line.number("next");
  row.questUseKind = line.number("group");
  // A group in the table wins. Without one the item is grouped by its own kind, except for quest
  // items, which stay at 0.
  if (row.questUseKind == 0 && row.kind != ItemKind::Quest) row.questUseKind = row.kind;
  row.craftSkill = line.text<32>("craft");
  row.materials = line.text<256>("formula");
  row.value = line.number("value");
  row.price = line.integer("price");
  row.wornPicture = line.number("worn");
  row.wornPicture2 = kNoPicture;
  // Icon 7 gives ground frame 7, icon frame 7 and picture frame 107. The icon has to be set before
  // the next line reads it.
  row.groundFrame = row.iconFrame = line.number("icon");
  row.pictureFrame = 100 + row.iconFrame;  // the lower frames of its group are the bare bodies
  row.price2 = line.integer("goldPrice") + line.integer("composePrice");
  row.priceFlags = line.number("currency");
  // Kept as a plain string at first, so that the sentence on the level can be appended before the
  // text goes into its fixed field.
  std::string description = line.text<256>("description").text();
  // The client's description of these has no line for it.
  const bool hidesLevel =
      row.kind == ItemKind::Potion || row.kind == ItemKind::Food || row.kind == ItemKind::SubBag;
  // Levels 0 and 1 add nothing, as they keep out no one.
  if (hidesLevel && row.reqLevel > 1) description += textf(" Dùng từ cấp %u.", row.reqLevel);
  row.description = fixedText<256>(description);
  // Comes last because it looks at the kind, the attack and the worn picture set above.
  setSounds(row, line.number("color"));
}

void fill(_HairStyle& row, Line& line) {
  row.id = line.number("id");
  row.name = line.text<32>("name");
  row.characterType = line.number("type");
  row.actionPicture = row.pictureFrame = line.number("picture");
  row.price = line.number("price");
  row.forNewCharacters = line.number("new");
}

void fill(_HairColor& row, Line& line) {
  row.id = line.number("id");
  row.name = line.text<32>("name");
  // The table gives red, green and blue only, and the top byte is filled in here: 0x804020 becomes
  // 0xFF804020.
  row.colour = 0xFF000000 | line.number("colour");
  row.price = line.number("price");
}

void fill(_HeadList& row, Line& line) {
  row.id = line.number("id");
  row.name = line.text<16>("name");
  row.characterType = line.number("type");
  row.picture = line.number("picture");
  row.price = line.number("price");
}

void fill(_NpcBase& row, Line& line) {
  row.id = line.number("id");
  row.name = line.text<32>("name");
  row.type = line.number("type");
  row.level = line.number("level");
  row.picture = row.bodyAnimation = line.number("picture");
}

void fill(KnightTitle& row, Line& line) {
  row.id = line.number("id");
  row.title = line.text<32>("title");
  row.threshold = line.number("from");
}

// What each further level brings in the realm, by the skill's type. Passive skills have their own sentences.
constexpr std::array kEachLevel{" Mỗi cấp thêm 15% sức tấn công.", " Mỗi cấp kéo dài thêm 25%.",
                                " Mỗi cấp kéo dài thêm 25%.", ""};
// Skills of this school get no sentence from kEachLevel.
constexpr uint32_t kAnySchool = 9;  // of what isn't learned with points

void fill(_SkillBase& row, Line& line) {
  row.id = line.number("id");
  row.name = line.text<32>("name");
  // The row is the skill's first level; levelsOf counts on from here.
  row.level = 1;
  row.school = line.number("school");
  row.branch = line.number("branch");
  row.needed[0].id = line.number("after");
  // A required skill without a level means level 1 of it. afterLevel is read only if there is such
  // a skill, so a line that gives the level without the skill is refused as having an unknown
  // field.
  row.needed[0].level = row.needed[0].id != 0 ? std::max(line.number("afterLevel"), 1u) : 0;
  // Unlike the first requirement, this one has no default level: after2 alone leaves 0.
  row.needed[1] = {line.number("after2"), line.number("after2Level")};
  row.reqLevel = line.number("level");
  row.cooldownMs = line.number("cooldown");
  row.branchPoints = line.number("points");
  row.relatedSkill = line.number("icon");
  // An empty column passes only because "" is among the choices; any other word that isn't listed
  // is refused. The values are sets of bits: "anyFriend" is "companion" with 0x10 added, as
  // "friend" is "self" with 0x10 added.
  row.flags = line.choice<uint32_t>("target", {{"", 0},
                                               {"self", 0x01},
                                               {"friend", 0x11},
                                               {"companion", 0x241},
                                               {"anyFriend", 0x251},
                                               {"enemy", 0x20}});
  row.range = line.number("range");
  row.type = line.number("type");
  row.magicId = line.number("magic");
  // Only the word "no" forbids it, so an empty column allows riding.
  row.usableRiding = line.text("riding") != "no";
  row.weaponKinds = line.text<32>("weapons");
  row.bookItem = line.number("book");
  row.manaCost = line.number("mana");
  row.extraLine = line.text<512>("description");
  // at() throws for a type above 3, so a skill of an ordinary school must have a type from 0 to 3,
  // and type 3 adds an empty sentence. For kAnySchool the type isn't looked up here and may be any
  // number.
  if (row.school != kAnySchool) row.extraLine.set(row.extraLine.text() + kEachLevel.at(row.type));
}

void fill(MagicDataPropertyLayout& row, Line& line) {
  row.name = line.text<40>("name");
  // Has no choice for an empty word, so each effect must name its place. The same holds for
  // "plays" below, while the other choices have a default.
  row.placeKind = line.choice<uint32_t>("place", {{"caster", 0}, {"target", 1}});
  row.moveKind = line.choice<int32_t>("move", {{"", 1}, {"fly", 2}, {"fall", 4}, {"chase", 6}});
  row.followMode = line.choice<int32_t>("follow", {{"", 0}, {"caster", 1}, {"target", 2}, {"steer", 5}});
  row.lifeFromServer = line.text("life") == "state";
  // The word "state" must not reach integer(), which would refuse it as not a number.
  row.lifeMs = row.lifeFromServer ? 0 : line.integer("life");
  row.speed = line.integer("speed");
  row.angle = line.text<16>("angle");
  row.sprite = line.text<16>("sprite");
  row.frameDelayMs = line.integer("frameMs");
  // A missing or negative number of directions becomes 1.
  row.directionCount = std::max(line.integer("directions"), 1);
  row.animEndMode = line.choice<int32_t>("plays", {{"loop", 1}, {"once", 2}});
  row.depthKind = 4;  // before the figure of its cell; the kind for the ground lies under our border tiles
  row.depthBias = line.choice<int32_t>("depth", {{"", 0}, {"ground", -96}, {"front", 40}});
  row.characterEffect = line.choice<int32_t>("look", {{"", 0}, {"trail", 1}, {"fade", 2}});
  row.explosionMagic = line.text<16>("impact");
  row.attackKind = line.integer("attack");
  row.blendKind = line.choice<int32_t>("blend", {{"", 0}, {"bright", 1}, {"add", 3}});
  row.sound = line.text<16>("sound");
  row.soundMode = row.sound.view().empty() ? 0 : 3;
  // Works as a switch: any number but 0 adds the same event.
  if (line.number("shake")) row.frameEvents[0] = {.action = 9, .trigger = 4, .param = 1};

  // The table can describe one spawner per effect; further ones stay zeroed.
  auto& spawner = row.spawners[0];
  spawner.magic = line.text<16>("spawn");
  spawner.pattern = line.integer("pattern");
  spawner.kind = line.choice<int32_t>("when", {{"", 0}, {"start", 3}, {"random", 7}, {"often", 8}});
  spawner.intervalMs = line.integer("every");
}

void fill(CharacterStateBase_t& row, Line& line) {
  row.id = line.number("id");
  row.skillId = line.number("icon");
  row.effects[0] = line.number("magic");
  row.effects[1] = line.number("magic2");
}

void fill(CharacterAction& row, Line& line) {
  row.priority = line.integer("priority");
  row.animationGroup = line.integer("frame");
  row.directionCount = 8;
  row.playMode = line.choice<uint32_t>("plays", {{"round", 0}, {"back", 7}});
  row.frameMs = line.integer("frameMs");
  row.stepLength = line.integer("length");
  row.sound = line.text<16>("sound");
  // The column names the frame of the first footstep, and the other foot follows four frames
  // later: 3 gives events at 3 and 7. As 0 means no footsteps, a step at frame 0 can't be
  // expressed.
  if (const int32_t step = line.integer("step")) {
    constexpr int32_t kFramesPerStep = 4;
    row.events[0] = {.kind = CharacterAction::Event::kFootstep, .frame = step};
    row.events[1] = {.kind = CharacterAction::Event::kFootstep, .frame = step + kFramesPerStep};
  }
}

// The row's type picks the overload of fill, which has to be declared above this template to be
// found.
template <class Row>
std::vector<Row> rowsOf(const fs::path& table) {
  std::vector<Row> rows;
  readTable(table, [&](Line& line) { fill(rows.emplace_back(), line); });
  return rows;
}

// Each further level has higher requirements and needs no book.
std::vector<_SkillBase> levelsOf(const std::vector<_SkillBase>& skills) {
  // Gives seven rows per skill, levels 1 to 7, in the order of the skills. A row is stored first
  // and raised afterwards, so level 1 keeps the table's values, including its book. With level 10
  // and mana 20 the rows begin 10 and 20, 15 and 25, 20 and 31.
  constexpr uint32_t kLevels = 7;
  std::vector<_SkillBase> levels;
  // A copy, which is raised step by step while the caller's row stays at level 1.
  for (_SkillBase row : skills) {
    for (; row.level <= kLevels; ++row.level) {
      levels.push_back(row);
      row.reqLevel += 5;
      // Grows by a quarter of the last cost, rounded down, so a cost below 4 stays the same at all
      // levels.
      row.manaCost += row.manaCost / 4;
      row.bookItem = 0;
    }
  }
  return levels;
}

// An effect's id is its index in the file.
std::vector<MagicDataPropertyLayout> effects(const fs::path& table) {
  std::vector<MagicDataPropertyLayout> rows;
  readTable(table, [&](Line& line) {
    const size_t id = line.number("id");
    // Without this check, resize would cut off rows that are already filled. After ids 0 to 2 the
    // size is 3: id 5 is accepted and leaves zeroed rows at 3 and 4, but a second id 2 is refused.
    if (id < rows.size()) line.refuse("the ids must be ascending");
    rows.resize(id);
    fill(rows.emplace_back(), line);
  });
  return rows;
}

// Action a of a model has index a + 1 in its file.
void addModels(DataBundle& bundle, const fs::path& table) {
  // One line of the table may serve several models, so all files are gathered here and added to
  // the bundle only after the last line.
  std::map<uint32_t, std::vector<CharacterAction>> models;
  readTable(table, [&](Line& line) {
    std::istringstream numbers(line.text("models"));
    // Takes a list such as 1,2,12. An empty list runs no round, so the other columns stay unread
    // and readTable refuses the line.
    for (std::string number; std::getline(numbers, number, ',');) {
      std::vector<CharacterAction>& actions = models[static_cast<uint32_t>(std::stoul(number))];
      // Index 0 is left to a filler. Action 0 goes to index 1, and if action 3 comes next, it goes
      // to index 4 with fillers at 2 and 3.
      const size_t place = line.number("action") + 1;
      if (place < actions.size()) line.refuse("the actions of a model must be ascending");
      // Fillers have group -1, because a zeroed row would look like an action that uses group 0.
      actions.resize(place, {.animationGroup = -1});
      // Runs once per model on the same line. This works because reading a value doesn't remove it
      // from the line's words.
      fill(actions.emplace_back(), line);
    }
  });
  for (const auto& [model, actions] : models)
    bundle.add(engine::textf("datas/character/%04u.pro", model), tableFile(actions));
}

// Shared by addGameTables and laterChanges, which must write to the same path for the later table
// to take the place of the first.
constexpr char kHairStyles[] = "datas/tables/hairstyle.tbl";

}  // namespace

void addGameTables(DataBundle& bundle, const fs::path& tables) {
  // Read once for two files: one gets the skills as they are, the other a row for each level.
  const auto skills = rowsOf<_SkillBase>(tables / "skills.txt");
  bundle.add("datas/tables/objectbase.tbl", tableFile(rowsOf<_ObjectBase>(tables / "items.txt")));
  bundle.add(kHairStyles, tableFile(rowsOf<_HairStyle>(tables / "hair_styles.txt")));
  bundle.add("datas/tables/HairColour.tbl", tableFile(rowsOf<_HairColor>(tables / "hair_colours.txt")));
  bundle.add("datas/tables/HeadListBase.tbl", tableFile(rowsOf<_HeadList>(tables / "heads.txt")));
  bundle.add("datas/tables/npcbase.tbl", tableFile(rowsOf<_NpcBase>(tables / "npcs.txt")));
  bundle.add("datas/tables/knight.tbl", tableFile(rowsOf<KnightTitle>(tables / "titles.txt")));
  bundle.add("datas/tables/skillbase.tbl", tableFile(skills));
  bundle.add("datas/tables/skilllevelbase.tbl", tableFile(levelsOf(skills)));
  bundle.add("datas/tables/characterstatebase.tbl",
             tableFile(rowsOf<CharacterStateBase_t>(tables / "states.txt")));
  bundle.add("datas/magic/0000.pro", tableFile(effects(tables / "effects.txt")));
  addModels(bundle, tables / "models.txt");
}

// Built from the same text files and by the same fill functions as the client's tables, so ids and
// values agree on both sides. Of the skills, only the table with a row for each level is included.
FileSet realmTables(const fs::path& tables) {
  return {{"realm/items.tbl", asText(tableFile(rowsOf<_ObjectBase>(tables / "items.txt")))},
          {"realm/npcs.tbl", asText(tableFile(rowsOf<_NpcBase>(tables / "npcs.txt")))},
          {"realm/hair_styles.tbl", asText(tableFile(rowsOf<_HairStyle>(tables / "hair_styles.txt")))},
          {"realm/hair_colors.tbl", asText(tableFile(rowsOf<_HairColor>(tables / "hair_colours.txt")))},
          {"realm/heads.tbl", asText(tableFile(rowsOf<_HeadList>(tables / "heads.txt")))},
          {"realm/skills.tbl", asText(tableFile(levelsOf(rowsOf<_SkillBase>(tables / "skills.txt"))))}};
}

// Writes the whole table of hair styles again, with only the first row's name changed. at() throws
// if the table has no rows.
FileSet laterChanges(const fs::path& tables) {
  auto styles = rowsOf<_HairStyle>(tables / "hair_styles.txt");
  styles.at(0).name.set("Tóc mùa xuân");
  // The news file comes first in the pack and shifts all other entries, so a stale index would read garbage.
  return {{"datas/_news.txt", "Kiểu tóc mới: Tóc mùa xuân.\n"}, {kHairStyles, asText(tableFile(styles))}};
}
