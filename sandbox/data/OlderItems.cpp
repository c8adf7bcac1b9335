/*
 * Reads the two text tables of the older game into lists of attributes and items. Small parsers
 * turn cells such as ranges and name lists into values and refuse malformed words through the
 * table line. Reading order gives the numbers: drawn attributes are counted through, and items are
 * counted separately for each file. The table writer relies on both, using the attribute numbers
 * to work out line numbers, so reordering a source table changes the references in the generated
 * files.
 */
#include "sandbox/data/OlderItems.h"

#include <algorithm>
#include <sstream>

#include "older/world/figures/KNpcAttribModify.h"
#include "older/world/items/KItem.h"
#include "sandbox/data/TextTable.h"

namespace {

// The genre and detail type that an item gets from the file it belongs to.
struct File {
  int genre, detail;
};
// The keys are the accepted file names and also the names that gold equipment gives for what it is
// worn as. The two gold files hold many kinds, so their -1 is a placeholder that the worn kind
// replaces.
const std::map<std::string, File> kFiles{{"MeleeWeapon", {0, EquipKind::kMelee}},
                                         {"rangeweapon", {0, EquipKind::kRange}},
                                         {"Armor", {0, EquipKind::kArmor}},
                                         {"Ring", {0, EquipKind::kRing}},
                                         {"Amulet", {0, EquipKind::kAmulet}},
                                         {"Boot", {0, EquipKind::kBoots}},
                                         {"Belt", {0, EquipKind::kBelt}},
                                         {"Helm", {0, EquipKind::kHelm}},
                                         {"Cuff", {0, EquipKind::kCuff}},
                                         {"Pendant", {0, EquipKind::kPendant}},
                                         {"Horse", {0, EquipKind::kHorse}},
                                         {"Mask", {0, EquipKind::kMask}},
                                         {"Pifeng", {0, EquipKind::kCape}},
                                         {"Yinjian", {0, EquipKind::kSeal}},
                                         {"Shipin", {0, EquipKind::kOrnament}},
                                         {"GoldItem", {0, -1}},
                                         {"platinaequip", {0, -1}},
                                         {"potion", {ItemGenre::kMedicine, 0}},
                                         {"mine", {ItemGenre::kMine, 0}},
                                         {"questkey", {ItemGenre::kQuest, 0}},
                                         {"TownPortal", {ItemGenre::kTownPortal, 0}},
                                         {"fusion", {ItemGenre::kFusion, 0}}};

int typeOf(const std::string& name, Line& line) {
  const int type = magicAttributeOf(name.c_str());
  if (type < 0) line.refuse("there is no attribute " + name);
  return type;
}

// "lifemax_v=10-20+5": 10 to 20, and 5 more for each level; ",3" behind it is the second value.
std::vector<OlderItem::Value> valuesOf(Line& line, const std::string& column) {
  std::vector<OlderItem::Value> values;
  std::istringstream words(line.text(column));
  for (std::string word; words >> word;) {
    const size_t sign = word.find('=');
    if (sign == std::string::npos) line.refuse(word + " has no value");
    OlderItem::Value value{.type = typeOf(word.substr(0, sign), line)};
    const std::string text = word.substr(sign + 1);
    // Each number is read up to the first character that isn't a digit, so "10-20+5,3" gives 10
    // here, then 20, 5 and 3 behind their signs. Without a "-" the minimum and maximum are the
    // same.
    value.min = value.max = std::atoi(text.c_str());
    if (const size_t at = text.find('-'); at != std::string::npos) value.max = std::atoi(&text[at + 1]);
    if (const size_t at = text.find('+'); at != std::string::npos) value.more = std::atoi(&text[at + 1]);
    if (const size_t at = text.find(','); at != std::string::npos) value.second = std::atoi(&text[at + 1]);
    values.push_back(value);
  }
  return values;
}

// "lifemax_v:5 …"
std::vector<OlderItem::Row> rowsOf(Line& line, const std::string& column) {
  std::vector<OlderItem::Row> rows;
  std::istringstream words(line.text(column));
  for (std::string word; words >> word;) {
    const size_t sign = word.find(':');
    if (sign == std::string::npos) line.refuse(word + " has no level");
    // Here the number is a level of the attribute and not its value, which depends on the
    // attribute's step.
    rows.push_back({typeOf(word.substr(0, sign), line), std::atoi(&word[sign + 1])});
  }
  return rows;
}

// "Kim Sang dược, Hồi Huyết đan"
std::vector<std::string> namesOf(Line& line) {
  constexpr std::string_view kSeparator = ", ";
  std::vector<std::string> names;
  std::string rest = line.text("names");
  while (!rest.empty()) {
    // Without a further separator the rest is the last name. Erasing past the end is harmless, as
    // the string cuts the count to what is left. An empty cell gives no names.
    const size_t end = std::min(rest.find(kSeparator), rest.size());
    names.push_back(rest.substr(0, end));
    rest.erase(0, end + kSeparator.size());
  }
  return names;
}

}  // namespace

const std::string& OlderItem::nameAt(int level) const {
  // Levels below 1 count as 1, and a level without its own name falls back to the shared one: with
  // two names, level 3 uses `name`. The reference points into the item and lasts no longer than
  // it.
  const auto index = static_cast<size_t>(std::max(level, 1) - 1);
  return index < names.size() ? names[index] : name;
}

int OlderItem::objectRow() const {
  constexpr int kGear = 1, kNecklace = 36, kRing = 37, kOther = 38;
  // The genre is tested first, because other genres use the detail type as a plain counter that
  // could equal an equipment kind.
  if (genre != ItemGenre::kEquipment) return kOther;
  if (detail == EquipKind::kRing) return kRing;
  return detail == EquipKind::kAmulet || detail == EquipKind::kPendant ? kNecklace : kGear;
}

OlderItems::OlderItems(const std::filesystem::path& tables) {
  int drawn = 0;
  readTable(tables / "older_attributes.txt", [&](Line& line) {
    OlderAttribute attribute{.name = line.text("name"),
                             .text = line.text("text"),
                             .step = line.integer("step"),
                             .slot = line.integer("slot"),
                             .on = line.text("on")};
    attribute.type = typeOf(attribute.name, line);
    // Attributes without a step are skipped in the count and keep -1, so the numbers have no gaps
    // and match the blocks of ten rows in the written tables.
    if (attribute.step) attribute.drawn = drawn++;
    attributes.push_back(std::move(attribute));
  });

  // One counter for each file, starting at 0 when a file first appears.
  std::map<std::string, int> counts;
  readTable(tables / "older_items.txt", [&](Line& line) {
    OlderItem item{.id = line.text("id"),
                   .file = line.text("file"),
                   .name = line.text("name"),
                   .picture = line.text("picture"),
                   .intro = line.text("intro"),
                   .price = line.integer("price"),
                   .names = namesOf(line),
                   .basic = valuesOf(line, "basic"),
                   .needs = valuesOf(line, "needs"),
                   .magic = rowsOf(line, "magic"),
                   .yin = rowsOf(line, "yin"),
                   .stackable = line.integer("stack"),
                   .look = line.integer("look"),
                   .width = std::max(line.integer("width"), 1),
                   .height = std::max(line.integer("height"), 1),
                   .suit = line.text("suit")};
    // Fusion items take their attribute from a column of their own, replacing what was read above.
    if (item.file == "fusion") item.magic = rowsOf(line, "fused");
    const File file = line.choice<File>("file", kFiles);
    const std::string worn = line.text("worn");
    // Gold equipment starts at 1 and the rest at 0. The third item of a file has row 2, or 3 if it
    // is gold.
    item.row = counts[item.file]++ + item.isGold();
    item.genre = file.genre;
    // Only gold looks up what it is worn as; a name that isn't in the map throws
    // std::out_of_range.
    item.detail = item.isGold() ? kFiles.at(worn).detail : file.detail;
    item.particular = item.isGold() ? 0 : item.row;
    // This has to come before type and subtype are derived, as they fall back on these numbers.
    // The third potion gets detail 2 and particular 0, and so type 2 and subtype 0 unless the
    // table sets them.
    if (item.genre == ItemGenre::kMedicine || item.genre == ItemGenre::kQuest) {
      item.detail = item.row;  // these are counted by their detail type
      item.particular = 0;
    }
    const int type = line.integer("type"), subtype = line.integer("subtype");
    // A number in the table wins, but 0 means that none is given, so it can't be used to force a
    // type of 0.
    item.type = type ? type : item.detail;
    item.subtype = subtype ? subtype : item.particular;
    if (item.genre == ItemGenre::kMedicine) item.stackable = 1;
    items.push_back(std::move(item));
  });
}

// Searches the list from the front. The pointer leads into the vector, so it is lost if items are
// added later; an unknown id gives null.
const OlderItem* OlderItems::find(const std::string& id) const {
  const auto found = std::ranges::find(items, id, &OlderItem::id);
  return found == items.end() ? nullptr : &*found;
}

int OlderItems::line(int type, int level) const {
  const auto found = std::ranges::find(attributes, type, &OlderAttribute::type);
  return found == attributes.end() || found->drawn < 0
             ? 0
             : 2 + found->drawn * OlderAttribute::kLevels + level - 1;
}
