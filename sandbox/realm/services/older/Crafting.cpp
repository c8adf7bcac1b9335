// Making things out of others: compounding, the smith's forge, and taking equipment apart.
#include "core/settings/KTabFile.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/KItem.h"
#include "older/world/items/MagicDesc.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/Windows.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderAwards.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm {
namespace {

namespace bag = olderBag;

// The client sends these numbers, and kNeeded is indexed by them, so neither the order nor the
// first value may change alone.
enum Kind { Refine = 1, GemStones, Ores, Distill, Forge, Enchase, Atlas };
using Materials = std::vector<OwnedItem>;  // in the order of the window's slots

constexpr int kHighest = 10;
// The first entry only fills the place of kind 0, which doesn't exist. Enchase, for instance, is 6
// and needs 3 materials.
constexpr size_t kNeeded[] = {0, 3, 3, 3, 3, 2, 3, 8};  // materials of each kind

bool isProtected(const OwnedItem& item) { return item.lockState == ItemBinding::kByPlayer; }

// The first id of 0 ends the list. One bad id empties the whole list instead of being skipped,
// since a gap would move the later materials into other slots; made() then finds too few and
// refuses.
Materials materialsOf(OlderPlayer& player, const CompoundItems& request) {
  Materials items;
  uint32_t ids[sizeof request.items / sizeof(uint32_t)];
  // Copied as bytes into an array of its own, so that the ids can be read without regard to how
  // the record is aligned.
  std::memcpy(ids, request.items, sizeof ids);
  for (const uint32_t id : ids) {
    if (id == 0) break;
    const OwnedItem* const item = bag::findFree(player, id);
    // Otherwise one item named three times could pass for three materials.
    const bool isTwice = std::ranges::find(items, id, &OwnedItem::id) != items.end();
    if (!item || isTwice || item->place != static_cast<int>(Place::Bag) || isProtected(*item)) return {};
    // A copy, not a pointer: compound() still reads the materials while it removes the originals
    // from the bag.
    items.push_back(*item);
  }
  return items;
}

// Blue gear has a first attribute, but neither a gold id nor a grade. Enchase wants a grade, so
// what passes here can't be enchased.
bool isBlue(const OwnedItem& item) {
  const ItemReceived record = bag::recordOf(item);
  return record.genre == ItemGenre::kEquipment && !record.goldId && !item.grade && item.magic[0];
}
// The attributes must agree in value and in order.
bool isSame(const OwnedItem& a, const OwnedItem& b) {
  return a.name.view() == b.name.view() && a.level == b.level && std::ranges::equal(a.magic, b.magic);
}

// The attribute that an ore takes out of gear.
int distilled(const OwnedItem& gear) {
  constexpr const char* kAttributes[] = {"lifemax_v", "physicsres_p", "manamax_v",
                                         "coldres_p", "strength_v",   "fireres_p"};
  // Depends on nothing but the seed, so the same piece gives the same attribute each time. Seed 8
  // leaves 2 when divided by 6, which is "manamax_v".
  return g_String2MagicID(kAttributes[gear.seed % std::ssize(kAttributes)]);
}

// Nothing: they don't belong together.
std::optional<OwnedItem> made(OlderPlayer& player, int kind, const Materials& from) {
  // The kind comes from the client and must be checked before it indexes kNeeded. More materials
  // than needed are allowed; the slots read below lie within the needed ones.
  if (kind < Refine || kind > Atlas || from.size() < kNeeded[kind]) return {};
  const OwnedItem& first = from[0];
  const std::string name = first.name.text();
  // The gem is expected in the second slot, or in the eighth for Atlas. Each kind needs at least
  // two materials, so the index is valid.
  const bool hasGem = from[kind == Atlas ? 7 : 1].name.view() == "bluestone";
  switch (kind) {
    case Refine:
      // Three blue pieces are enough; they needn't be alike. The first one gives the product its
      // name, level and series.
      if (!isBlue(first) || !isBlue(from[1]) || !isBlue(from[2]) || first.level >= kHighest) return {};
      // One level higher, with as many attributes as the first piece has, but at least three: two
      // empty slots make 6 - 2 = 4, while four empty ones would make 2 and are raised to 3. The
      // best enhancement of the three is kept.
      return bag::make(
          player, name,
          {.level = first.level + 1,
           .series = first.series,
           .blue = std::max(3, static_cast<int>(6 - std::ranges::count(first.magic, 0))),
           .enhancement = std::max({first.enhancement, from[1].enhancement, from[2].enhancement})});
    case GemStones:
    case Ores: {
      // Three equal stones or ores become one of the next level: three of level 4 make one of
      // level 5.
      if (!isSame(first, from[1]) || !isSame(first, from[2]) || first.level >= kHighest) return {};
      OwnedItem better = bag::make(player, name, {.level = first.level + 1});
      // The attributes are carried over by hand, because make() is told only the name and the
      // level.
      std::ranges::copy(first.magic, better.magic);
      return better;
    }
    case Distill: {
      if (!isBlue(first) || !hasGem) return {};
      // The ore takes the level of the gear, and that level later sets the strength of what
      // Enchase puts in.
      OwnedItem ore = bag::make(player, "attribute_ore", {.level = first.level});
      ore.magic[0] = distilled(first);
      return ore;
    }
    case Forge: {
      if (!isBlue(first) || !hasGem) return {};
      // A stone of level 1 adds nothing. Gear of level 5 with a stone of level 3 gets attributes
      // of level 7, and 9 with 4 would be 12 but stops at 10. The gear's own level stays.
      const int level = std::min(first.level + from[1].level - 1, kHighest);  // of its attributes
      return bag::make(player, name,
                       {.level = first.level,
                        .series = first.series,
                        .purple = {{"lifemax_v", level}, {"physicsres_p", level}},
                        .enhancement = first.enhancement});
    }
    case Enchase: {
      const OwnedItem& ore = from[2];
      // Worked on as a copy, so a refusal further down leaves the player's piece untouched.
      OwnedItem gear = first;
      // Every second attribute is hidden: the client counts it only beside matching gear, but the realm
      // always. So life and mana go into the others, or the wearer's maxima would jump up and down in fights.
      const std::string attribute = g_MagicID2String(ore.magic[0]);
      // With the first three slots filled, strength goes into the fourth, but life must go on to
      // the fifth. Steps of two meet the end of the array exactly only if it has an even number of
      // slots, which the search relies on.
      const int step = attribute == "lifemax_v" || attribute == "manamax_v" ? 2 : 1;
      int* slot = gear.magic;
      while (slot != std::end(gear.magic) && *slot) slot += step;
      // A search that reached the end found no room. This has to be refused before the next
      // statement writes to the slot. That statement makes a passing item of the ore's level just
      // to read the attribute from it.
      if (!first.grade || !hasGem || !ore.magic[0] || slot == std::end(gear.magic)) return {};
      *slot = bag::make(player, name, {.purple = {{attribute, ore.level}}}).magic[0];
      return gear;
    }
    // Only Atlas can get here, as other numbers were turned away at the top.
    default:
      if (from[6].name.view() != "atlas" || !hasGem) return {};
      // The armor comes first; whoever has one by countOf() gets the helm.
      return bag::make(player, bag::countOf(player, "gold_armor") ? "gold_helm" : "gold_armor",
                       {.level = kHighest});
  }
}

// Called after made() has failed, possibly with no materials at all, so it must check before it
// looks at the first. It infers the reason from the kind and that item's level.
const char* refusalOf(int kind, const Materials& materials) {
  const bool raisesLevel = kind == Refine || kind == GemStones || kind == Ores;
  if (raisesLevel && !materials.empty() && materials[0].level >= kHighest)
    return "Vật liệu đã đạt cấp cao nhất!";
  if (kind == Enchase) return "Vật liệu không hợp, hoặc món này không nhận thêm sinh lực và nội lực!";
  return "Vật liệu không hợp, không thể chế tác!";
}

// One piece of each needed material is used up. Those for better luck stay: nothing fails here. Without a
// product nothing is used up.
void compound(OlderPlayer& player, const CompoundItems& request) {
  Materials materials = materialsOf(player, request);
  const std::optional<OwnedItem> product = made(player, request.kind, materials);
  // Drops the extra materials from the list so that they aren't removed below. A product proves
  // that there are enough, so this can only shorten it.
  if (product) materials.resize(kNeeded[request.kind]);
  // A material with a count of 1 vanishes and leaves its cell to the product. If each comes from a
  // larger stack, no cell is freed and one must be empty already.
  const bool hasRoom = std::ranges::count(materials, 1, &OwnedItem::count) > 0 || bag::freeCells(player) > 0;
  if (!product || !hasRoom) {
    tellOlder(player, product ? "Hành trang không đủ chỗ!" : refusalOf(request.kind, materials));
    return bag::refuse(player);
  }
  // Removal comes before adding, since the product may need the cell that becomes free.
  for (const OwnedItem& item : materials) bag::remove(player, item.id, 1);
  bag::add(player, *product);
}

// The template that a smith makes of each kind.
constexpr const char* kForged[] = {"sword", "bow",       "leather", "ring",         "necklace",
                                   "boots", "jade_belt", "helmet",  "steel_bracer", "pendant"};

void forge(OlderPlayer& player, int kind, int series, int level) {
  // These values come straight from the client's script request, and kind is an index into
  // kForged.
  if (kind < 0 || kind >= std::ssize(kForged) || series < 1 || series > 5 || level < 1 || level > kHighest)
    return bag::refuse(player);
  // As in "\settings\duanzhao.txt"
  const int pieces = 2 + level, money = 500 * level * (kind > 1 ? 1 : 2);
  // pay() stands last because it takes the money: it is reached only when the room and the pieces
  // are there.
  if (bag::freeCells(player) == 0 || bag::countOf(player, "broken_gear") < pieces || !bag::pay(player, money))
    return bag::refuse(player);
  bag::take(player, "broken_gear", pieces);
  // The window counts the series from 1 to 5, items from 0 to 4.
  bag::give(player, kForged[kind], {.level = level, .series = series - 1, .blue = 4});
}

void dismantle(OlderPlayer& player, uint32_t id) {
  const OwnedItem* const item = bag::findFree(player, id);
  if (!item || item->place != static_cast<int>(Place::Bag) || isProtected(*item) || !isBlue(*item))
    return bag::refuse(player);
  // Read before the removal, because the pointer leads to the very item that is removed.
  const int level = item->level;
  bag::remove(player, id);
  // A third of the gear's level, rounded down but at least 1: level 10 gives a stone of level 3,
  // level 2 one of level 1.
  bag::give(player, "bluestone", {.level = std::max(level / 3, 1)});
}

void runScript(OlderPlayer& player, const DoServerScript& request) {
  constexpr int kDismantle = -1, kForge = -2;
  // Negative numbers are the two actions handled here. Others are taken for awards, and if there
  // is no such award to give, the client still gets a refusal.
  switch (request.values[0]) {
    case kDismantle: return dismantle(player, static_cast<uint32_t>(request.values[1]));
    case kForge: return forge(player, request.values[1], request.values[2], request.values[3]);
    default:
      if (!giveOlderAward(player, request.values[0], request.values[1])) bag::refuse(player);
  }
}

// The plain client's key for upgrades asks for this window.
void openSystemWindow(OlderPlayer& player, const RunServerScript& request) {
  constexpr int kUpgrade = 2, kWeapon = 0;
  if (request.values[0] == kUpgrade) player.send(OpenForge{.value = kWeapon});
}

// older-craft NAME compound|engraving|forge [KIND]: opens the window
void openByCommand(Arguments& words) {
  OlderPlayer& player = words.olderPlayer();
  const std::string window = words.word();
  // An unknown window name opens nothing. KIND is read only for the forge.
  if (window == "compound") player.send(OpenCompound{});
  if (window == "engraving") player.send(OpenEngraving{});
  if (window == "forge") player.send(OpenForge{.value = static_cast<uint8_t>(words.number())});
}

void chooseForge(OlderPlayer& player) {
  // In the order of kForged, as the position of a name becomes the kind that the window is opened
  // with.
  constexpr const char* kNames[std::size(kForged)] = {"Kiếm", "Cung", "Giáp",   "Nhẫn",    "Dây chuyền",
                                                      "Ủng",  "Đai",  "Mũ trụ", "Hộ uyển", "Ngọc bội"};
  std::vector<OlderChoice> choices;
  for (size_t kind = 0; kind < std::size(kForged); ++kind)
    choices.push_back({kNames[kind], [kind](OlderPlayer& smith) {
                         // Runs when the player chooses, long after the loop, so the kind is
                         // captured by value. The window's order then comes back through
                         // runScript() to forge().
                         smith.send(OpenForge{.value = static_cast<uint8_t>(kind)});
                       }});
  choices.push_back({"Thôi", {}});
  askOlder(
      player,
      "Đem mảnh trang bị vỡ đến đây, ta rèn cho món mới. Món cấp 1 ai cũng mặc được, mỗi cấp sau cần thêm "
      "9 cấp nhân vật. Cung còn cần thân pháp, giáp và mũ trụ cần sức mạnh. Ngũ hành: 1 Kim, 2 Mộc, 3 Thủy, "
      "4 Hỏa, 5 Thổ. Ngươi muốn gì?",
      std::move(choices));
}

const OlderOffer kForging{olderTemplate::kSmith, "Rèn trang bị", chooseForge},
    kEngraving{olderTemplate::kSmith, "Chế tạo trang bị",
               [](OlderPlayer& player) { player.send(OpenEngraving{}); }},
    kCompounding{olderTemplate::kJeweler, "Ghép đá và khoáng",
                 [](OlderPlayer& player) { player.send(OpenCompound{}); }};

const Service kCrafting{
    on<CompoundItems>(Stage::OlderPlaying, "older-compound", compound),
    on<DoServerScript>(Stage::OlderPlaying, "older-script", runScript),
    on<RunServerScript>(Stage::OlderPlaying, "older-system-window", openSystemWindow),
    command("older-craft", openByCommand),
};

}  // namespace
}  // namespace realm
