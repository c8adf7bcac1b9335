/*
 * Turns an item into the colored lines of its description, for the two editions and for goods on
 * sale. describe, describeVN and goodsLines feed a Description from the lowest line upwards, and
 * takeTopDown reverses the list at the end, so the order of the add calls is the layout. The
 * helpers return an empty text for what doesn't apply, and add drops it. Labels come from the
 * language and core texts, while the stone, suit and fusion lookups go to the item tables.
 * Requirements, suit members and worn places are judged against Player[1].
 */
#include "older/world/items/ItemLines.h"

#include <algorithm>
#include <ranges>
#include <span>

#include "core/settings/KIniFile.h"
#include "core/settings/KTabFile.h"
#include "core/text/Format.h"
#include "core/text/Translate.h"
#include "engine/base/Text.h"
#include "older/world/items/AttributeTables.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/ItemWear.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/items/MagicDesc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/LanguageText.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using engine::Color3B;

constexpr Color3B kGray{166, 166, 166}, kMagenta{255, 0, 255}, kBlue{100, 100, 255}, kGoods{140, 255, 255};
constexpr int kMostSuitMembers = 10;
constexpr size_t kIntroLength = 512;

template <class... A>
std::string formatted(const std::string& format, const A&... values) {
  char text[1024];
  return t_sprintf(text, format.c_str(), values...) < 0 ? "" : text;
}

bool isEquipment(const KItem& item) { return item.Genre == ItemGenre::kEquipment; }
bool isMineral(const KItem& item, std::initializer_list<int> types) {
  return item.Genre == ItemGenre::kMine && std::ranges::find(types, item.ParticularType) != types.end();
}
bool isStone(const KItem& item) {  // holds an attribute for other gear
  return item.Genre == ItemGenre::kMine && item.ParticularType >= 200 && item.ParticularType <= 205;
}
// The range check also guards the index into kSeries, which has five entries; callers read kSeries
// only after this returns true.
bool showsSeries(const KItem& item, std::initializer_list<int> minerals = {150, 152, 154}) {
  return item.Series >= 0 && item.Series < 5 &&
         (isEquipment(item) || isStone(item) || isMineral(item, minerals));
}

struct SuitColors {  // of a member that the player lacks, owns, wears
  Color3B none, owned, worn;
};
constexpr SuitColors kSuitColors{{110, 110, 0}, {234, 189, 11}, {255, 90, 0}};
constexpr SuitColors kSuitColorsVN{{110, 110, 0}, {0, 175, 0}, {0, 255, 0}};

// The newline goes between rows only, so an empty row leaves no blank line.
void appendRow(std::string& text, const std::string& row) {
  if (!row.empty()) text += (text.empty() ? "" : "\n") + row;
}

// Lines are added from bottom to top, as the windows stack them.
class Description {
 public:
  // Keeps references, so item and view must outlive the object; goodsLines therefore needs its
  // view as a named variable.
  Description(const KItem& item, const ItemView& view) : m_item(item), m_view(view) {}

  void add(const std::string& text, Color3B color) {
    if (!text.empty()) m_lines.push_back({.text = text, .color = color});
  }
  void addMarked(const std::string& text, Color3B color = kWhite) {
    if (!text.empty()) m_lines.push_back({.text = text, .color = color, .hasMarks = true});
  }
  void addTitle(const std::string& text) {
    m_lines.push_back({.text = text, .color = nameColor(m_item), .isTitle = true});
  }
  // Moves the lines out, so this must be the last call.
  std::vector<ItemLine> takeTopDown() {
    std::ranges::reverse(m_lines);
    return std::move(m_lines);
  }

  void addSuit(const SuitColors&);
  // Called in this order, the attributes from refining end up lowest and the fusion text highest.
  void addAttributes(Color3B emptySlot, bool isVietnamese) {
    addRefined();
    addMagic(emptySlot);
    addRequirements();
    addBase(isVietnamese);
    addStone();
    addFusion();
  }
  // Cut after translating and before encoding, so the limit applies to the translated text and
  // can't split what encodedText produces.
  void addIntro() {
    addMarked(encodedText(std::string(engine::cutText(translate(m_item.Intro.c_str()), kIntroLength))));
  }

 private:
  void addMagic(Color3B emptySlot);
  void addRefined();
  void addRequirements();
  void addBase(bool isVietnamese);
  void addStone();
  void addFusion();
  std::string durability(bool isVietnamese) const;

  const KItem& m_item;
  const ItemView& m_view;
  std::vector<ItemLine> m_lines;
};

// Colors follow the member's owned value: 2 is worn, 1 is owned, anything else is lacking. The
// first member is added first and thus ends up lowest.
void Description::addSuit(const SuitColors& colors) {
  if (!isEquipment(m_item) || m_item.getItemKind() != 1) return;
  for (const SuitMember& member : suitOf(m_item) | std::views::take(kMostSuitMembers))
    add(member.name, member.owned == 2 ? colors.worn : member.owned == 1 ? colors.owned : colors.none);
}

void Description::addMagic(Color3B emptySlot) {
  if (!isEquipment(m_item)) return;
  // Runs from the last entry to the first, so that entry 0 stands on top once the lines are
  // reversed.
  for (int i = static_cast<int>(m_item.MagicAttrib.size()) - 1; i >= 0; --i) {
    const KMagicAttrib& attribute = m_item.MagicAttrib[static_cast<size_t>(i)];
    // The same rule as in applyAll: even entries count unconditionally, and with view.active at 1
    // entry 1 is lit while 3 and 5 are gray.
    const bool isActive = i % 2 == 0 || m_view.active > i / 2;
    if (attribute.Type) {
      add(g_MagicDesc->GetDesc_New(&attribute), isActive ? nameColor(m_item) : kGray);
    } else if (m_item.IsPurple() && i + 1 <= m_item.GetPoint()) {
      // An open slot of purple gear: with GetPoint() at 3, entries 0 to 2 show this text while
      // they have no attribute.
      add(languageText("CLIENT_UI_ITEM_NULL"), emptySlot);
    }
  }
}

// What refining has added, and what gold gear has from some level on.
void Description::addRefined() {
  if (!isEquipment(m_item)) return;
  // Clamping keeps a negative or too large RongCount within the array: -1 gives no entries, and a
  // count above its size gives them all.
  const auto refined =
      std::span(m_item.RongAttrib)
          .first(std::clamp<size_t>(std::max(m_item.RongCount, 0), 0, m_item.RongAttrib.size()));
  for (const KMagicAttrib& attribute : refined | std::views::reverse)
    if (attribute.Type) add(g_MagicDesc->GetDesc_New(&attribute), kGoods);
  if (!m_item.IsGold()) return;
  constexpr int kFromLevel[] = {5, 10};
  // Added in the order 1, 0, so the one for level 5 stands above the one for level 10. Below its
  // level an attribute is still shown, in gray.
  for (const size_t i : {1, 0})
    if (const KMagicAttrib& attribute = m_item.YinAttrib[i]; attribute.Type)
      add(g_MagicDesc->GetDesc_New(&attribute), m_item.Level >= kFromLevel[i] ? nameColor(m_item) : kGray);
}

void Description::addRequirements() {
  for (const KMagicAttrib& requirement : m_item.RequireAttrib)
    if (requirement.Type >= 1)
      add(g_MagicDesc->GetDesc_New(&requirement),
          Player[1].m_ItemList.EnoughAttrib(&requirement, -1, 0) ? kWhite : kRed);
}

// The order of the checks matters: -1 is reported as lasting forever even if the durability isn't
// known, and only then does an unknown value give an empty text. In the Vietnamese edition a
// broken item gets a text of its own, without numbers.
std::string Description::durability(bool isVietnamese) const {
  const int value = m_item.Durability;
  if (value == -1) return languageText("CLIENT_UI_ITEM_FOREVER");
  if (!m_item.KnowsDurability) return "";
  if (isVietnamese && isBroken(m_item)) return languageText("CLIENT_UI_ITEM_BROKEN");
  const int worn = isVietnamese ? 5 : 3;  // from here on it needs a repair
  // A mask shows its durability as a count. For other items a value of 4 asks for a repair in the
  // Vietnamese edition, where the limit is 5, but not in the other, where it is 3; 0 gets the
  // plain label.
  const char* label = isEquipment(m_item) && m_item.DetailType == EquipKind::kMask ? "CLIENT_UI_ITEM_COUNT"
                      : value >= 1 && value <= worn                                ? "CLIENT_UI_ITEM_NEEDFIX"
                                                                                   : "CLIENT_UI_ITEM_LIFE";
  const std::string text = formatted("%s%d/%d", languageText(label), value, m_item.GetMaxDurability());
  const int price = !isBroken(m_item) && m_item.CanBeRepaired() ? m_item.GetRepairPrice() : 0;
  return price > 0 ? text + textf(" (sửa: %d lượng)", price) : text;
}

// The base attributes make up one entry of several rows, so they keep their array order and aren't
// reversed like the single lines.
void Description::addBase(bool isVietnamese) {
  std::string text;
  for (const KMagicAttrib& attribute : m_item.BaseAttrib) {
    if (attribute.Type < 1) continue;
    appendRow(text, attribute.Type == Attribute::kDurability ? durability(isVietnamese)
                                                             : g_MagicDesc->GetDesc_New(&attribute));
  }
  add(text, kWhite);
}

void Description::addStone() {
  const int row = stoneRowOf(m_item);
  if (!row) return;
  const StoneText stone = stoneTextAt(row);
  add(languageText("CLIENT_UI_ITEM_SHUXING") + stone.effect + "\n" + languageText("CLIENT_UI_ITEM_POS_X") +
          stone.gear,
      kYellow);
}

void Description::addFusion() {
  if (m_item.Genre != ItemGenre::kFusion) return;
  const FusionText fusion = fusionOf(m_item);
  for (const std::string& gear : fusion.gear) add(gear, kWhite);
  add(fusion.quality, kBlue);
  const std::string label = coreText("Desc_Fused");
  // Without a label the effect stands alone; without an effect the empty text is passed on and
  // dropped, rather than leaving a bare label.
  add(label.empty() || fusion.effect.empty() ? fusion.effect : label + ": " + fusion.effect, kYellow);
}

std::string boundTo(const KItem& item) {
  if (item.Restriction < 1) return "";
  char place[64];
  // Restriction is either a level or the number of a list entry: 53 looks up the key "53_name" in
  // the section List, with "null data" as the default.
  if (item.RestrictionIsLevel) {
    TextBuffer(place).set(formatted("%s<%d%s", languageText("CLIENT_UI_Unit_1"), item.Restriction,
                                    languageText("CLIENT_UI_Unit_2")));
  } else {
    g_NpcMapDropRate->GetString("List", textf("%d_name", item.Restriction).c_str(), "null data", place,
                                sizeof place);
  }
  return languageText(isEquipment(item) ? "CLIENT_UI_LOCK_0" : "CLIENT_UI_LOCK_1") + translate(place);
}

std::string currencyName(const KItem& item) {
  constexpr const char* kKeys[] = {"CLIENT_UI_Unit_3", "CLIENT_UI_Unit_3", "CLIENT_UI_Unit_4",
                                   "CLIENT_UI_Unit_5", "CLIENT_UI_Unit_5", "CLIENT_UI_Unit_11",
                                   "CLIENT_UI_Unit_12"};
  if (!item.KnowsCurrency) return "";
  return languageText(item.PriceCurrency < std::size(kKeys) ? kKeys[item.PriceCurrency] : "CLIENT_UI_Unit_5");
}

// "23 vạn 4567 lượng"; numbers from `split` on are written in ten thousands. `mark`: the color of the
// numbers. `pieces`: of a stack that is sold as a whole.
std::string priceText(const char* label, int price, const std::string& currency, int split, int pieces,
                      const std::string& mark = "") {
  const std::string end = mark.empty() ? "" : "<c>";
  std::string text = languageText(label) + " ";
  // At a price of 30000, a split of 40000 prints the whole number, while a split of 10000 prints 3
  // ten thousands and leaves out the rest of 0.
  if (price < split) {
    text += mark + std::to_string(price) + end;
  } else {
    text += mark + std::to_string(price / 10000) + " " + languageText("CLIENT_UI_Unit_6") + end;
    if (price % 10000) text += " " + mark + std::to_string(price % 10000) + end;
  }
  return text + " " + currency + (pieces > 1 ? textf(" / %d cái", pieces) : "");
}

constexpr int kSplitPrice = 40000, kSplitPriceVN = 10000;

std::string lockText(const KItem& item) {
  switch (item.LockState) {
    case ItemBinding::kForever: return languageText("CLIENT_UI_LOCK_ITEM_1");
    case ItemBinding::kBySystem: return languageText("CLIENT_UI_LOCK_ITEM_2");
    case ItemBinding::kByPlayer: return languageText("CLIENT_UI_LOCK_ITEM_3");
    case ItemBinding::kUntilLater: {
      // LockTime packs year, month, day and hour into decimal digits: 2031052018 reads as 18:00
      // 20-05-2031. With the year in front, plain comparison orders the times; a lock that has run
      // out gives no text.
      const int end = item.LockTime;
      if (end <= hourNow()) return "";
      return formatted(
          languageText("CLIENT_UI_LOCK_ITEM_4"),
          textf("%02d:00 %02d-%02d-%d", end % 100, end / 100 % 100, end / 10000 % 100, end / 1000000));
    }
    default: return "";
  }
}

std::string expiryText(const KItem& item) {
  if (item.ExpireYear == 0) return "";
  if (!item.CheckItemTime()) return languageText("CLIENT_UI_HSD_VP");
  return formatted(languageText("CLIENT_UI_HSD"), item.ExpireHour, item.ExpireMinute, item.ExpireDay,
                   item.ExpireMonth, item.ExpireYear);
}

std::string boundBlock(const KItem& item, const ItemView& view) {
  std::string text;
  // Of what others wear, the server tells neither the durability nor whether it is bound.
  const std::string lock = lockText(item);
  if (!lock.empty()) appendRow(text, lock);
  // With a lock line present, the line for an unbound item is left out; a bound item gets both.
  if (item.KnowsDurability && (item.Bound || lock.empty()))
    appendRow(text, languageText(item.Bound ? "CLIENT_UI_BANG" : "CLIENT_UI_NOBANG"));
  appendRow(text, boundTo(item));
  // The stall price wins over the shop price, and only it mentions the pieces of the stack.
  const bool sells = view.mode == ItemView::Own && item.StallPrice >= 1;
  if (sells || view.place == ItemView::InShop)
    appendRow(text,
              priceText(sells ? "CLIENT_UI_Unit_7" : "CLIENT_UI_Unit_8", sells ? item.StallPrice : item.Price,
                        currencyName(item), kSplitPrice, sells ? item.StackCount : 1));
  return text;
}

// Indexed by an item's Series, 0 to 4, so the order of the rows must not change.
constexpr struct {
  const char *name, *plainName;
  Color3B color;
} kSeries[] = {
    {"CLIENT_UI_SERIAL_METAL", "CLIENT_UI_SEX_METAL", {246, 255, 117}},
    {"CLIENT_UI_SERIAL_WOOD", "CLIENT_UI_SEX_WOOD", {0, 255, 120}},
    {"CLIENT_UI_SERIAL_WATER", "CLIENT_UI_SEX_WATER", {78, 124, 255}},
    {"CLIENT_UI_SERIAL_FIRE", "CLIENT_UI_SEX_FIRE", {255, 90, 0}},
    {"CLIENT_UI_SERIAL_EARTH", "CLIENT_UI_SEX_EARTH", {254, 207, 179}},
};

// Both sides go through translate3 so that they compare in the same form. An empty label must be
// ruled out, since a search for an empty text succeeds in every name.
bool isNamed(const std::string& name, const char* label) {
  const std::string word = translate3(coreText(label).c_str());
  return !word.empty() && translate3(name.c_str()).find(word) != std::string::npos;
}

// Gear gets the enhancement before the level: "Name+7[Lv3]" for EnhanceLevel 7 and Level 23, which
// shownLevel folds to 3. Other items show their raw level, and just when they are stones, by type
// or by name, that aren't enhanced.
std::string titleOf(const KItem& item) {
  const std::string name = translate(item.Name.c_str());
  const bool hasLevel = isStone(item) || isNamed(name, "Label_Stone") || isNamed(name, "Label_Blue_GemStone");
  if (!isEquipment(item))
    return item.EnhanceLevel == 0 && hasLevel ? formatted("%s[Lv%d]", name, item.Level) : name;
  const std::string enhanced = item.EnhanceLevel ? formatted("%s+%d", name, item.EnhanceLevel) : name;
  const int level = shownLevel(item.Level);
  return level ? formatted("%s[Lv%d]", enhanced, level) : enhanced;
}

// ---- Of the Vietnamese edition

std::string titleVN(const KItem& item, const ItemView& view) {
  const std::string name = translate(item.Name.c_str());
  std::string title = name;
  // Here the level is worked into the name by CLIENT_UI_CAP_ITEM and the enhancement follows it,
  // the reverse of titleOf.
  if (isEquipment(item)) {
    if (const int level = shownLevel(item.Level))
      title = formatted(languageText("CLIENT_UI_CAP_ITEM"), name, level);
    if (item.EnhanceLevel) title += formatted(" +%d", item.EnhanceLevel);
  } else if (item.EnhanceLevel == 0 &&
             (isStone(item) || isMineral(item, {131}) || item.ParticularType == 132 ||
              item.ParticularType == 147 || isNamed(name, "Label_Blue_GemStone"))) {
    title += formatted(languageText("CLIENT_UI_CAP_HT"), item.Level);
  }
  return view.mode == ItemView::Compared ? languageText("CLIENT_UI_HAVE_EQ") + title : title;
}

const std::string& ReturnSupportSeries(int series) {  // 0 to 4; the one that feeds it
  constexpr const char* kFeeds[] = {"CLIENT_UI_SUPPORT_EARTH", "CLIENT_UI_SUPPORT_WATER",
                                    "CLIENT_UI_SUPPORT_METAL", "CLIENT_UI_SUPPORT_MOOD",
                                    "CLIENT_UI_SUPPORT_FIRE"};
  return languageText(kFeeds[series]);
}

// Which series activates the hidden attributes of a worn item.
std::string supportText(const KItem& item, const ItemView& view) {
  constexpr int kTextOfPlace[] = {0, 4, 3, 0, 1, 2, 4, 1, 3, 2};
  const int place = Player[1].m_ItemList._getEquipPlaceByItemIdx(item.Index);
  // The place is checked against the ten entries of kTextOfPlace, and Series against the five that
  // ReturnSupportSeries indexes unchecked, before either is used. Place 4, for instance, picks
  // CLIENT_UI_SUPPORT_1.
  if (view.place != ItemView::Worn || !isEquipment(item) || item.GetMagicCount() < 2 || place < 0 ||
      place > 9 || item.Series < 0 || item.Series > 4)
    return "";
  return formatted(languageText(textf("CLIENT_UI_SUPPORT_%d", kTextOfPlace[place]).c_str()),
                   ReturnSupportSeries(item.Series));
}

std::string priceVN(const KItem& item, const ItemView& view) {
  const int currency = item.PriceCurrency;
  const std::string word = currencyName(item);
  // As in boundBlock, a stall price comes before the shop's. Here the currency's number also picks
  // the color of its name.
  if (view.mode == ItemView::Own && item.StallPrice >= 1) {
    const char* color = currency <= 1 ? "<c=metal>" : currency == 2 ? "<c=red>" : "<c=green>";
    return priceText("CLIENT_UI_Unit_7", item.StallPrice, color + word + "<c>", kSplitPriceVN,
                     item.StackCount, "<c=metal>");
  }
  if (view.place != ItemView::InShop) return "";
  const bool special = currency == 5 || currency == 6;
  return priceText("CLIENT_UI_Unit_8", item.Price, special ? "<c=green>" + word + "<c>" : word, kSplitPriceVN,
                   1);
}

std::string qualityText(const KItem& item) {
  if (isStone(item) || isMineral(item, {147}))
    return formatted(languageText("CLIENT_UI_PHAMCHAT"), item.Level);
  // For these two minerals Series is shown as a plain number, not as the name of a series.
  if (isMineral(item, {162, 163})) return formatted(languageText("CLIENT_UI_CONDU"), item.Series);
  return "";
}

}  // namespace

Color3B nameColor(const KItem& item) {
  if (!isEquipment(item)) return kGoods;
  switch (item.getItemKind()) {
    case 1: return kYellow;
    case 2: return kBlue;
    case 3: return kMagenta;
    default: return kWhite;
  }
}

FusionText fusionOf(const KItem& item) {
  // The assignment from a fusion record stored this row and put the kinds of gear into the magic
  // attributes; kinds outside 0 to kCount - 1 are skipped below.
  const int row = item.ItemValue[1];
  const std::string exclusive = coreText("Desc_ExclusiveWord");
  const bool isShare =
      !exclusive.empty() && translate(item.Name.c_str()).find(exclusive) != std::string::npos;
  FusionText fusion{.effect = translate(goldMagicTable->text(row, 1).c_str()),
                    .quality = coreText("Desc_QualityValue", item.RongLevel, goldMagicTable->number(row, 6)) +
                               (isShare ? "%" : "")};
  for (const KMagicAttrib& kind : item.MagicAttrib)
    if (kind.Value[0] >= 0 && kind.Value[0] < EquipKind::kCount)
      fusion.gear.push_back(
          coreText("Desc_FusesInto", coreText(textf("Desc_Kind_%d", kind.Value[0]).c_str())));
  return fusion;
}

StoneText stoneTextAt(int row) {
  const auto cell = [row](const char* column) {
    char text[128];
    attributeLevelIndex->GetString(row, column, "", text, sizeof text);
    return translate(text);
  };
  return {cell("DESC"), cell("FIT_EQUIP")};
}

int stoneRowOf(const KItem& item) {
  const int magicId = item.BaseAttrib[0].Value[0];
  if (!isStone(item) || magicId < 1) return 0;
  KTabFile& index = *attributeLevelIndex;
  for (int row = 1; row <= index.GetHeight(); ++row) {
    // The defaults make an incomplete row fail: a missing type reads as -1, not as the wanted 0,
    // and a missing id reads as 0, below the lowest magicId let in above.
    int id = 0, type = -1;
    index.GetInteger(row, "MAGIC_ID", 0, &id);
    index.GetInteger(row, "MAGIC_TTPE", -1, &type);
    if (id == magicId && type == 0) return row;
  }
  return 0;
}

std::vector<SuitMember> suitOf(const KItem& item) {
  KTabFile table;
  table.Load((kItemTables + std::string(item.IsPlatina() ? "platinaequip.txt" : "GoldItem.txt")).c_str());
  std::vector<SuitMember> members;
  for (int i = 0; i < std::min(item.SuitCount, table.GetHeight()); ++i) {
    char name[80];
    // With GoldId 40 and SuitFirstId 3, the first member is read from row 40 and the next from row
    // 41. GetGoldColor is given members counted from 1, hence i + 1.
    table.GetString(item.GoldId - item.SuitFirstId + 3 + i, 1, "", name, sizeof name);
    members.push_back({translate(name), Player[1].m_ItemList.GetGoldColor(item.SuitId, i + 1)});
  }
  return members;
}

// Folds a level into the number shown: 7 stays 7, 23 gives 3, 20 gives 10, 345 gives 45 and 300
// gives 100. From 1000 on the result is 0, which the titles take as no level to show.
int shownLevel(int level) {
  if (level <= 10) return level;
  const int within = level < 100 ? 10 : level < 1000 ? 100 : 0;
  return !within ? 0 : level % within ? level % within : within;
}

std::string picturePathOf(const KItem& item) {
  if (item.Durability == 0) return "\\spr\\item\\cucsat.spr";
  return item.ImageFile.empty() ? "\\spr\\others\\问号.spr" : item.ImageFile.text();
}

std::vector<ItemLine> describe(const KItem& item, const ItemView& view) {
  Description lines(item, view);
  lines.addSuit(kSuitColors);
  lines.addMarked(expiryText(item));
  lines.addAttributes(nameColor(item), false);
  if (showsSeries(item))
    lines.add(languageText("CLIENT_UI_SERIAL_HEAD") + " " + languageText(kSeries[item.Series].name),
              kSeries[item.Series].color);
  lines.addIntro();
  lines.add(boundBlock(item, view), kWhite);
  lines.addTitle(titleOf(item));
  // Added after the title, so it stands above it.
  if (view.mode == ItemView::Compared) lines.add(languageText("CLIENT_UI_HAVE_EQ"), kYellow);
  return lines.takeTopDown();
}

namespace {
// The view says InShop so that boundBlock adds the price. A number of 0 leaves out its line.
std::vector<ItemLine> goodsLines(const KItem& item, int number, const std::string& title) {
  const ItemView view{.place = ItemView::InShop};
  Description lines(item, view);
  lines.addAttributes(nameColor(item), false);
  if (showsSeries(item)) lines.add(languageText(kSeries[item.Series].plainName), kWhite);
  lines.addIntro();
  if (number) lines.addMarked("<c=fire>" + coreText("G_ITEM_34", number) + "<c>", kGreen);
  lines.add(boundBlock(item, view), kWhite);
  lines.addTitle(title);
  return lines.takeTopDown();
}
}  // namespace

std::vector<ItemLine> describeGoods(const KItem& item, int number) {
  return goodsLines(item, number, titleOf(item));
}
std::vector<ItemLine> describeGoodsVN(const KItem& item, int number) {
  return goodsLines(item, number, titleVN(item, {}));
}

// Unlike describe, it adds lock, price and restriction as separate lines instead of one block, so
// their order is set by the calls here.
std::vector<ItemLine> describeVN(const KItem& item, const ItemView& view) {
  Description lines(item, view);
  lines.addSuit(kSuitColorsVN);
  lines.addMarked(expiryText(item));
  lines.addMarked(supportText(item, view));
  lines.addAttributes(kYellow, true);
  lines.addMarked(qualityText(item), kYellow);
  if (showsSeries(item, {131, 132, 150, 152, 154}))
    lines.addMarked(languageText(kSeries[item.Series].plainName));
  lines.addIntro();
  lines.addMarked(lockText(item), kGreen);
  lines.addMarked(priceVN(item, view));
  lines.addMarked(boundTo(item));
  // Only values above 1 get the line here, whereas boundBlock takes any nonzero one as bound.
  if (item.Bound > 1) lines.addMarked(languageText("CLIENT_UI_BANG"), kGreen);
  lines.addTitle(titleVN(item, view));
  return lines.takeTopDown();
}
