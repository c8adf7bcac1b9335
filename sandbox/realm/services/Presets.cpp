// The prepared accounts, and the level, gear and skills of each kind of new character. Other services add
// their share on events::created.
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Skills.h"
#include "sandbox/realm/world/Stats.h"

namespace realm {
namespace {

// Creates the prepared accounts when the world starts, and equips new characters according to
// their preset. createAccounts only names the character; the handlers of events::created do the
// rest in a fixed order, with equip first, the other services between and fillHpAndMp last. equip
// hands the experienced presets to equipVeteran and gives the others plain gear and goods. Worn
// pieces go through wear, goods through give, and the shortcuts are appended by teach and
// bindItemKeys.
constexpr char kPassword[] = "demo";
constexpr int kBeforeOtherServices = -10, kAfterOtherServices = 10;

// `face` also serves as the hair style when createAccounts makes the character.
struct PreparedAccount {
  const char *account, *name;
  Preset preset;
  uint32_t face;
};
constexpr PreparedAccount kAccounts[] = {
    {"beginner", "TiểuLong", Preset::Beginner, 1},
    {"veteran", "PhongVân", Preset::Veteran, 3},
    {"king", "ThiênVũ", Preset::King, 5},
};

struct Goods {
  uint32_t baseId, count;
};
constexpr Goods kBeginnerGoods[] = {{item::Silver, 300}, {item::SmallHpPotion, 10}, {item::SmallMpPotion, 5},
                                    {item::LeafHat, 1},  {item::Dragonfly, 3},      {item::TownScroll, 2}};
constexpr Goods kVeteranGoods[] = {{item::Silver, 2'583'450},  {item::Gold, 500},
                                   {item::BonusPoints, 120},   {item::LargeHpPotion, 60},
                                   {item::LargeMpPotion, 40},  {item::RiceCake, 12},
                                   {item::Dragonfly, 20},      {item::TownScroll, 5},
                                   {item::MapScroll, 5},       {ItemId::FlyingCharm2, 5},
                                   {item::BambooSword, 1},     {item::Bow, 1},
                                   {item::LeatherArmor, 1},    {item::JadeRing, 1},
                                   {item::IronOre, 30},        {item::Wood, 12},
                                   {item::Hide, 12},           {item::Ginseng, 10},
                                   {item::Mushroom, 20},       {item::BoarMeat, 8},
                                   {item::StarStone, 8},       {ItemId::FineStarStone, 4},
                                   {ItemId::FixingStone, 3},   {ItemId::SoulGem, 1},
                                   {ItemId::LockStone, 2},     {ItemId::SingleAttributeReset, 2},
                                   {ItemId::TreasureChest, 3}, {item::Rose, 9},
                                   {item::Fireworks, 5}};
constexpr Goods kBotGoods[] = {{item::Silver, 50'000},
                               {item::MediumHpPotion, 20},
                               {item::Ginseng, 10},
                               {item::JadeRing, 1},
                               {item::SteelBlade, 1}};

constexpr uint32_t kPlainGear[] = {item::IronSword, item::ClothCoat, item::ClothShoes};
// What the bots that walk about wear, by their face.
constexpr uint32_t kOutfits[][2] = {
    {item::Bow, item::LeatherArmor},    {item::Staff, item::ClothCoat},
    {item::IronSword, item::ClothCoat}, {item::SteelBlade, item::LeatherArmor},
    {item::Fan, item::Costume},         {item::DragonSword, item::DragonArmor}};
// The second bracer and the second ring aren't repeats: wear puts them into the other place of the
// same cell.
constexpr uint32_t kDragonSet[] = {item::DragonSword,  item::DragonHelmet,   item::DragonArmor,
                                   item::DragonShield, item::DragonNecklace, item::DragonBracer,
                                   item::DragonBracer, item::DragonRing,     item::DragonRing,
                                   item::DragonBelt,   item::DragonBoots};
constexpr uint32_t kAccessories[] = {item::SmallBag, ItemId::MakeToBox, item::Pendant, item::Medal,
                                     item::Amulet,   item::Horseshoe,   item::Reins,   item::Saddle};

// The first eight are put on the skill keys.
constexpr uint32_t kVeteranSkills[] = {
    skill::WindCut,  skill::FirePalm, skill::ThousandSwords, skill::Thunder,   skill::GoldenBell,
    skill::IceArrow, skill::Healing,  skill::Whirlwind,      skill::SwordWave, skill::Toughness};

void wear(Player& player, const _Object& item) {
  // The base id must have an item row, since its equipSlot decides the cell.
  const auto cell = static_cast<uint16_t>(findItemRow(player.world, item.baseId)->equipSlot);
  // The third part of the location is 0 for the first item in a cell and 1 if something is worn
  // there already. The first ring gets 0 and the second 1. A third would get 1 again, so a set may
  // hold two pieces for a cell at most.
  putItem(player, item, {LocationType::Worn, 0, wornItem(player, cell) != nullptr, cell});
}

void give(Player& player, std::span<const Goods> goods) {
  for (const auto& [baseId, count] : goods) giveItem(player, baseId, count);
}

void teach(Player& player, std::span<const uint32_t> skills, uint16_t level) {
  constexpr uint32_t kSkillKeys = 8;
  for (uint32_t i = 0; i < skills.size(); ++i) {
    setSkillLevel(player, skills[i], level);
    // The index decides the key: skill 0 gets kFirstSkillKey and skill 7 the last of the eight. Of
    // the ten veteran skills, SwordWave and Toughness come after that and are learnt without a
    // key.
    if (i < kSkillKeys)
      kShortcuts.of(player).push_back({kFirstSkillKey + i, kShortcutSkill, skills[i], kSkillKeyGroup});
  }
}

void bindItemKeys(Player& player, std::initializer_list<uint32_t> baseIds) {
  // Keys are handed out in the order of the arguments, starting at kFirstItemKey. A shortcut holds
  // a base id, not the id of a single item.
  uint32_t key = kFirstItemKey;
  for (const uint32_t baseId : baseIds)
    kShortcuts.of(player).push_back({key++, kShortcutItem, baseId, kItemKeyGroup});
}

_Object makeSetPiece(const Player& owner, uint32_t baseId, uint32_t stars) {
  _Object piece = makeItem(owner.world, baseId);
  addStars(piece, stars);
  piece.kindFlags = ItemQuality::Holy | ItemQuality::SetPiece;
  piece.attrs[0] = 6;
  piece.attrs[4] = 4;
  // Multiplying first keeps the integer result close to four fifths: a maxDur of 99 gives 396 / 5
  // = 79, whereas 99 / 5 * 4 would give 76.
  piece.dur = piece.maxDur * 4 / 5;
  piece.maker.set(owner.name());
  // The sword and the armour get one filled socket and one open one. The gem depends on the piece.
  if (baseId == item::DragonSword || baseId == item::DragonArmor) {
    piece.gems[0] = baseId == item::DragonSword ? ItemId::SoulGem : ItemId::ArmorGem;
    piece.gems[1] = _Object::kOpenSocket;
  }
  return piece;
}

void equipVeteran(Player& player, bool isKing) {
  Character& character = player.character;
  character.school = school::Sword;
  character.mount = npc::WarHorse;
  // The court's kingOf and the king's extra attack in strengthenKing recognise a king by this
  // ending of the title, so the words must stay the same in all three places.
  if (isKing) character.title = "Quốc vương";
  for (const uint32_t baseId : kDragonSet) wear(player, makeSetPiece(player, baseId, isKing ? 12 : 7));
  for (const uint32_t baseId : kAccessories) wear(player, makeItem(player.world, baseId));
  give(player, kVeteranGoods);
  teach(player, kVeteranSkills, 3);
  bindItemKeys(player, {item::LargeHpPotion, item::LargeMpPotion, item::TownScroll});
  kSpentPoints.of(player) = {100, 130, 50, 55, 40};
  setLevel(player, isKing ? 100 : 80);
  // The level has to be set by now, because the experience is a share of what this level needs:
  // two fifths, so a need of 1000 gives 400. The points below are also assigned after setLevel, so
  // that these values are the ones that remain.
  character.experience = experienceForNextLevel(character.level) * 2 / 5;
  character.freePoints = 20;
  character.skillPoints = 12;
}

void equip(Player& player, Preset preset) {
  // This stands before the presets part ways, so veterans, beginners and bots alike start with the
  // three crafts at level 1.
  for (const uint32_t craft : {skill::Smithing, skill::Cooking, skill::Alchemy})
    setSkillLevel(player, craft, 1);
  if (isExperienced(preset)) return equipVeteran(player, preset == Preset::King);
  std::span<const uint32_t> gear = kPlainGear;
  // The remainder keeps the index inside the table of six outfits: face 8 gives 8 % 6 = 2, the
  // iron sword with the cloth coat. The span merely views the static tables, so nothing is copied.
  if (preset == Preset::Walker) gear = kOutfits[player.character.face % std::size(kOutfits)];
  for (const uint32_t baseId : gear) wear(player, makeItem(player.world, baseId));
  if (preset == Preset::Beginner) {
    give(player, kBeginnerGoods);
    // The temporary array lives until teach returns, which is long enough, as teach stores the
    // numbers and not the span.
    teach(player, std::array<uint32_t, 1>{skill::WindCut}, 1);
    bindItemKeys(player, {item::SmallHpPotion, item::SmallMpPotion});
  } else {
    give(player, kBotGoods);
  }
}

// The maximum depends on level, gear and mount, so this has to run after the handlers that set
// them. Earlier, the character would begin with less than his full hp and mp.
void fillHpAndMp(Player& player, Preset) {
  const Stats stats = statsOf(player);  // with the horse and the marks on the gear, which other services give
  setHpAndMp(player, stats.maxHp, stats.maxMp);
}

void createAccounts(World& world) {
  for (const PreparedAccount& prepared : kAccounts) {
    // Either a known account or a taken character name skips the entry. Later starts of a saved
    // world therefore neither duplicate the prepared characters nor reset the password and the
    // progress made with them.
    if (world.accounts.find(prepared.account) || world.accounts.findCharacter(prepared.name)) continue;
    Account& account = world.accounts.named(prepared.account);
    account.setPassword(kPassword);
    createCharacter(world, account,
                    {.name = prepared.name, .face = prepared.face, .hairStyle = prepared.face},
                    prepared.preset);
  }
}

const Service kPresets{
    when(events::started, createAccounts, start::Characters),
    when(events::created, equip, kBeforeOtherServices),
    when(events::created, fillHpAndMp, kAfterOtherServices),
};

}  // namespace
}  // namespace realm
