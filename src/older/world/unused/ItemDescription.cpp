// The whole description of an item as one text with color marks. Popups show the lines of
// ItemLines.h instead.
#include <algorithm>
#include <cstring>

#include "core/script/KLuaScript.h"
#include "core/settings/KIniFile.h"
#include "core/text/Format.h"
#include "core/text/Translate.h"
#include "engine/base/Text.h"
#include "older/world/items/AttributeTables.h"
#include "older/world/items/ItemLines.h"
#include "older/world/items/KFaction.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/items/MagicDesc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/LanguageText.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// The position is the item's series, 0 to 4, and kSeriesNames runs in the same order. A change to
// one array needs the same change in the other, or an item gets the name of one series in the
// color of another.
constexpr const char* kSeriesColors[] = {"Metal", "Wood", "Water", "Fire", "Earth"};
constexpr const char* kSeriesNames[] = {"CLIENT_UI_SERIAL_METAL", "CLIENT_UI_SERIAL_WOOD",
                                        "CLIENT_UI_SERIAL_WATER", "CLIENT_UI_SERIAL_FIRE",
                                        "CLIENT_UI_SERIAL_EARTH"};

// Added to an item's ItemValue[1] to get its row in the index of attributes: ItemValue[1] = 3
// leads to row 4.
constexpr int kInlayStoneRows = 1;
// In bytes, not letters. SetItemInfo cuts the script's answer to this length.
constexpr size_t kScriptTextLength = 255;

// The mark that ends a color is the same word without a value, "<color>", so each colored piece
// must be closed before plain text follows.
std::string colored(const char* color, const std::string& text) {
  return "<color=" + std::string(color) + ">" + text + "<color>";
}
std::string framed(const std::string& text) { return "<bclr=blue><color=White>" + text + "<color><bclr>"; }

// Lives for one GetDesc call and only refers to the item, so it must not outlive it. The methods
// append to `out`, which makes the order of their calls the order of the lines.
struct Text {
  const KItem& item;
  int active;
  bool isWorn;
  std::string out;

  bool isEquipment() const { return item.Genre == ItemGenre::kEquipment; }
  // Both ends belong to the range, so isMine(150, 150) asks for a single type.
  bool isMine(int first, int last) const {
    return item.Genre == ItemGenre::kMine && item.ParticularType >= first && item.ParticularType <= last;
  }
  void line(const std::string& text) { out += text + "\n"; }
  void attribute(const char* color, const KMagicAttrib& attribute) {  // nothing without a text
    if (const std::string text = g_MagicDesc->GetDesc(&attribute); !text.empty()) line(colored(color, text));
  }

  void name();
  void binding();
  void price(int divisor);
  void quest();
  void stone(int row, bool hasQuality);
  void series();
  void fusion();
  void base();
  void durability();
  void magic();
  void fused();
  void expiry();
  void activation();
  void refined();
  void suit();
};

// The title grows as plain text first and is wrapped in one color at the end. For platina gear the
// background mark is opened before the title and closed after it, so both places must test the
// same condition.
void Text::name() {
  const char* color = "White";
  if (isEquipment()) {
    if (item.IsPlatina()) out += "<bclr=blue>";
    // The first match wins: gear that is both platina and gold gets the platina color. Blue needs
    // only a first magic attribute.
    color = item.IsPlatina()               ? "white"
            : item.IsGold()                ? "Yellow"
            : item.IsPurple()              ? "Purple"
            : item.MagicAttrib[0].Type > 0 ? "Blue"
                                           : "White";
  }
  std::string title = translate(item.Name.c_str());
  if (isEquipment()) {
    if (isWorn) title += coreText("Desc_Worn");
    if (item.EnhanceLevel) {
      const std::string level = "+" + std::to_string(item.EnhanceLevel);
      // Platina gear already stands on a blue background, so its "+7" needs no marks. Other gear
      // gets a background of its own for the level alone.
      title += item.IsPlatina() ? level : "<bclr=White><color=blue>" + level + "<color><bclr>";
    }
    // A shown level of 0 leaves the brackets out.
    if (const int level = shownLevel(item.Level))
      title += "(" + std::to_string(level) + " " + coreText("Desc_Level") + ")";
  } else if (item.Level > 10 && item.EnhanceLevel == 0) {
    title += "[" + std::to_string(item.Level) + "]" + coreText("Desc_Level");
  }
  line(colored(color, title) + (isEquipment() && item.IsPlatina() ? "<bclr>" : ""));
}

void Text::binding() {
  line(colored("green", languageText(item.Bound < 1 ? "CLIENT_UI_NOBANG" : "CLIENT_UI_BANG")));
  // Restriction has two meanings. With RestrictionIsLevel it is a level and is printed as a
  // number; otherwise it is the number in a key of the "List" section, so 53 reads "53_name" and
  // shows the translated place.
  if (item.Restriction > 0) {
    char place[64];
    g_NpcMapDropRate->GetString("List", textf("%d_name", item.Restriction).c_str(), "", place, sizeof place);
    line(colored("yellow", languageText(isEquipment() ? "CLIENT_UI_LOCK_0" : "CLIENT_UI_LOCK_1") +
                               (item.RestrictionIsLevel
                                    ? coreText("Desc_Level") + "<" + std::to_string(item.Restriction)
                                    : translate(place))));
  }
  if (!isEquipment())
    line(item.Tradeable == 1 ? colored("Green", coreText("Desc_Tradeable"))
                             : colored("Red", coreText("Desc_NotTradeable")));
  if (item.EnhanceLevel > 0) {
    std::string stars;
    // The test of the level inside the loop head means all or nothing: level 3 gives three stars,
    // level 12 gives none. The empty text then makes the next line write "12" and a word instead.
    for (int i = 0; i < item.EnhanceLevel && item.EnhanceLevel <= 10; ++i) stars += coreText("Desc_Star");
    if (stars.empty()) stars = std::to_string(item.EnhanceLevel) + coreText("Desc_StarWord");
    line(coreText("Desc_Stars") + framed(stars));
  }
}

void Text::price(int divisor) {
  // The divisor must not be 0, which GetDesc checks before the call. The division drops the
  // remainder.
  const int value = item.Price / divisor;
  std::string text = coreText("Desc_Price") + std::to_string(value > 9999 ? value / 10000 : value);
  if (value > 9999) text += " " + languageText("CLIENT_UI_Unit_6");
  // Above 9999 the value is split at 10000: 123456 becomes 12 with the larger unit, then 3456. For
  // 20000 the rest is 0 and is left out, so only the 2 stands before the units.
  if (value > 9999 && value % 10000) text += " " + std::to_string(value % 10000);
  line(text + " " + languageText("CLIENT_UI_Unit_3"));
}

// What a stone gives, and to which gear. `row`: in the index of attributes.
void Text::stone(int row, bool hasQuality) {
  const StoneText text = stoneTextAt(row);
  line(colored("Yellow", coreText("Desc_Inlay") + ":") + colored("Cyan", text.effect));
  line(colored("Yellow", coreText("Desc_InlayPlace") + ":") + colored("Cyan", text.gear));
  if (!hasQuality) return;
  int first = 0;
  // The index gives the first row of the attribute's levels, and the item's level is counted on
  // from there: a start of 40 and level 3 read row 43. Only the lower end of its first range is
  // shown.
  attributeLevelIndex->GetInteger(row, "MAGATTRLVL_START", 0, &first);
  const KMACP range = magicAttribTable->rangeAt(first + item.Level);
  line(colored("Blue", coreText("Desc_QualityValue", item.Level, range.ranges[0].min)));
}

void Text::quest() {
  if (item.Genre != ItemGenre::kQuest) return;
  if (item.DetailType == 374 || item.DetailType == 375)
    line(colored("Blue", "(" + coreText("Desc_Quality", item.Level) + ")"));
  // A level outside 1 to 6 is shown as 6, so levels 0 and 9 read the same.
  if (item.DetailType == 371)
    line(colored("Blue",
                 "(" + coreText("Desc_Quality", item.Level >= 1 && item.Level <= 6 ? item.Level : 6) + ")"));
  const std::string rare = coreText("Desc_RareWord");
  // The test for an empty word is needed because find() reports an empty text as found at 0, and
  // then each quest item would count as rare.
  if (!rare.empty() && translate(item.Name.c_str()).find(rare) != std::string::npos)
    line(colored("Blue", coreText("Desc_Rare")));
  if (item.ItemValue[1] > 0) stone(item.ItemValue[1] + kInlayStoneRows, true);
}

void Text::series() {
  const bool has =
      isEquipment() || isMine(150, 150) || isMine(152, 152) || isMine(154, 154) || isMine(200, 205);
  // Series indexes two arrays of five, so values outside 0 to 4 must end here.
  if (!has || item.Series < 0 || item.Series > 4) return;
  line(colored("White", languageText("CLIENT_UI_SERIAL_HEAD")) + " " +
       colored(kSeriesColors[item.Series], languageText(kSeriesNames[item.Series])));
}

void Text::fusion() {
  if (item.Genre != ItemGenre::kFusion) return;
  const FusionText fusion = fusionOf(item);
  line(colored("Yellow", coreText("Desc_Fused") + ":") + colored("Cyan", fusion.effect));
  line(colored("Blue", fusion.quality));
  for (const std::string& gear : fusion.gear) line(framed(gear));
}

void Text::base() {
  // Row 0 stands for "no stone". The false leaves out the quality line, which quest() asks for.
  if (const int row = stoneRowOf(item)) stone(row, false);
  if (isMine(147, 147) || isMine(149, 154) || isMine(196, 201))
    line(colored("Blue", textf("Level: %d", item.Level)));
  // The durability entry is not described by its own attribute. It only marks the place where
  // durability() writes the item's present state, and an item without such an entry gets no
  // durability line.
  for (const KMagicAttrib& property : item.BaseAttrib)
    property.Type == Attribute::kDurability ? durability() : attribute("White", property);
  // A requirement that Player[1] does not meet is shown in red, so the text depends on that
  // player's state at the moment of the call.
  for (const KMagicAttrib& requirement : item.RequireAttrib)
    attribute(Player[1].m_ItemList.EnoughAttrib(&requirement, -1, 0) ? "White" : "Red", requirement);
}

void Text::durability() {
  const int left = item.Durability;
  // 0 and -1 are special values and leave before the "left/maximum" form is used.
  if (left == 0) return line("<c=Red>Trang bi hong<c>");
  if (left == -1) return line("<c=Yellow>Khong the pha huy<c>");
  struct Style {
    const char *color, *label;
  };
  const bool isMask = isEquipment() && item.DetailType == EquipKind::kMask;
  // The mask is tested first, so it keeps its count label in blue even with 3 or fewer left. For
  // other items 3 is red and 4 is white.
  const Style style = isMask      ? Style{"blue", "CLIENT_UI_ITEM_COUNT"}
                      : left <= 3 ? Style{"red", "CLIENT_UI_ITEM_NEEDFIX"}
                                  : Style{"White", "CLIENT_UI_ITEM_LIFE"};
  line(colored(style.color, languageText(style.label) + textf("%d/%d", left, item.GetMaxDurability())));
}

void Text::magic() {
  if (!isEquipment()) return;
  const bool isGold = item.IsGold(), isPurple = item.IsPurple();
  for (int i = 0; i < static_cast<int>(item.MagicAttrib.size()); ++i) {
    const KMagicAttrib& magic = item.MagicAttrib[static_cast<size_t>(i)];
    // Odd positions hold the hidden attributes, and position i belongs to pair i / 2. With active
    // = 1, position 1 is lit while 3 and 5 are dim. Even positions are never dim.
    const bool isDim = i % 2 && i / 2 >= active;
    if (magic.Type) {
      // Dim is tested before purple, so a dim attribute of purple gear is DBlue and not Purple.
      const char* color = isDim      ? (isGold ? "DYellow" : "DBlue")
                          : isGold   ? "HYellow"
                          : isPurple ? "Purple"
                                     : "HBlue";
      attribute(color, magic);
    } else if (isPurple && i < item.GetPoint()) {
      // An empty entry of purple gear counts as an open place only below GetPoint(). Beyond that
      // it writes nothing.
      line("<color=GYellow>" + coreText("Desc_NotInlaid") + "<color=white>");
    }
  }
  if (!isGold) return;
  // The first of these lights up from level 5, the later ones from level 10.
  for (size_t i = 0; i < item.YinAttrib.size(); ++i)
    attribute(item.Level > (i ? 9 : 4) ? "HYellow" : "DYellow", item.YinAttrib[i]);
}

void Text::fused() {
  if (item.RongMax <= 0 || item.RongCount <= 0) return;
  // IsWhere matters here only for gear that is neither gold nor purple: negative gives a single
  // line in place of the attributes, positive selects the washed wording and color.
  const bool isBlue = !item.IsGold() && !item.IsPurple(), isWashed = isBlue && item.IsWhere > 0;
  if (isBlue && item.IsWhere < 0)
    return line(colored("Yellow", coreText(item.IsWhere == -1 ? "Desc_Refine_1" : "Desc_Refine_2")));
  // The smaller of the two counts keeps the loop inside RongAttrib when RongCount is larger than
  // the array.
  for (int i = 0; i < std::min<int>(item.RongCount, static_cast<int>(item.RongAttrib.size())); ++i) {
    const KMagicAttrib& attribute = item.RongAttrib[static_cast<size_t>(i)];
    const std::string text = attribute.Type ? g_MagicDesc->GetDesc(&attribute)
                                            : coreText(isWashed ? "Desc_NotWashed" : "Desc_NotRefined");
    line(isWashed ? colored("Cyan", text) : framed(text));
  }
}

void Text::expiry() {
  if (item.ExpireYear <= 0) return;
  const auto until = [&](const char* key) {
    return coreText(key, item.ExpireYear, item.ExpireMonth, item.ExpireDay, item.ExpireHour,
                    item.ExpireMinute);
  };
  // With IsWhere of 1 or more, an expired item gets this one line. Other expired items get two:
  // the green date and then a red note.
  if (item.IsWhere >= 1 && !item.InForce) return line(colored("Red", until("Desc_ExpiredAt")));
  line(colored("Green", until("Desc_UsableUntil")));
  if (!item.InForce) line(colored("Red", coreText("Desc_Expired")));
}

// What the player must wear for the hidden attributes to work.
void Text::activation() {
  // Starts as 1 and is also the default passed to the setting, so the hint appears unless the
  // setting turns it off.
  int isShown = 1;
  g_GameSetTing->GetInteger("SYSTEM", "IsShowDesc", 1, &isShown);
  if (isWorn || !item.MagicAttrib[0].Type || !isShown) return;
  // The position is the gear's DetailType and the value the number in CLIENT_UI_SUPPORT_n. The -1
  // at position 3 selects the ring text instead.
  constexpr int kTextOfKind[] = {0, 0, 4, -1, 4, 1, 3, 0, 2, 2};
  line("");
  const bool isKnown =
      isEquipment() && item.DetailType >= 0 && item.DetailType < static_cast<int>(std::size(kTextOfKind));
  if (!isKnown || item.Series < 0 || item.Series > 4)
    return line(colored("Cyan", coreText("Desc_ActiveHelp")));
  // The table turns the item's series into the one that supports it. The result indexes the names
  // and colors, so its entries must stay within 0 to 4.
  const int feeding = g_nAccruedSeries[static_cast<size_t>(item.Series)], text = kTextOfKind[item.DetailType];
  const std::string series = languageText(kSeriesNames[feeding]);
  char hint[128];
  // Formatted in each case, but a negative text number makes the next line ignore the hint.
  t_sprintf(hint, languageText(textf("CLIENT_UI_SUPPORT_%d", text).c_str()).c_str(), series);
  line(colored(kSeriesColors[feeding], text < 0 ? series + ": " + coreText("Desc_ActiveRing") : hint));
}

void Text::refined() {
  if (item.RongMax > 0 && item.IsGold()) {
    // An entry with type 0 is an empty place, so only the filled ones count towards RongMax.
    const auto used =
        std::ranges::count_if(item.RongAttrib, [](const KMagicAttrib& a) { return a.Type != 0; });
    line(colored("Green", coreText("Desc_RefinedCount", static_cast<int>(used), item.RongMax)));
    line(coreText("Desc_RefinedLevel", item.RongLevel));
  } else if (item.RongMax > 0 && isEquipment() && item.IsWhere == -1) {
    // This branch is for gear whose IsWhere is -1, and the count shown is a fixed 0.
    line(colored("Green", coreText("Desc_WashedCount", 0, item.RongMax)));
    line(coreText("Desc_WashedMost", item.RongMax));
  }
  if (item.RongValue > 0) {
    line(colored("HGREEN", coreText("Desc_Value", item.RongValue)));
    line("50VQ-" + coreText("Desc_ValueNote"));
  }
}

void Text::suit() {
  if (!isEquipment() || !item.IsGold()) return;
  constexpr const char* kColors[] = {"DGreen", "HGreen", "Fire"};
  // `owned` is used as an index, so suitOf must give 0, 1 or 2.
  for (const auto& [name, owned] : suitOf(item)) line(colored(kColors[owned], name));
}

}  // namespace

// `activeHidden` is how many hidden attributes are lit, and only an `equipped` of exactly 1 counts
// as worn. A price needs a positive divisor, which also keeps price() from dividing by zero.
std::string KItem::GetDesc(bool showPrice, int priceDivisor, int activeHidden, int equipped) const {
  Text text{*this, activeHidden, equipped == 1, {}};
  text.name();
  text.binding();
  if (showPrice && priceDivisor > 0) text.price(priceDivisor);
  text.quest();
  text.series();
  if (!Intro.empty()) text.line(translate(Intro.c_str()));
  text.fusion();
  text.base();
  text.magic();
  text.fused();
  text.expiry();
  text.activation();
  text.refined();
  text.suit();
  return text.out;
}

// IntroRef holds the path of a script before the call and its answer afterwards. The ending is the
// only sign of which it is, so a repeated call leaves an answer alone unless it too ends with
// ".lua".
void KItem::SetItemInfo(int value) {
  if (!IntroRef.ends_with(".lua")) return;
  KLuaScript script;
  script.InitForData();
  // Stays in place when the script does not load, the call fails, or the result is neither a
  // number nor a text.
  std::string answer = colored("Red", "data error");
  if (script.Load(IntroRef.c_str(), 0) &&
      script.CallFunction("GetItemDescription", 1, "sds", Name.c_str(),
                          value >= 1 ? value : BaseAttrib[0].Value[0], "")) {
    int number = 0;
    const char* text = nullptr;
    // The number must be tried first, because lua_isstring also accepts numbers. A text such as
    // "12" passes lua_isnumber and takes this branch too.
    if (lua_isnumber(script.state(), -1) && script.GetValuesFromStack("d", &number)) {
      answer = std::to_string(number);
    } else if (lua_isstring(script.state(), -1) && script.GetValuesFromStack("s", &text) && text) {
      // The characters belong to the Lua state, so they are copied while `script` still lives.
      answer = text;
    }
  }
  IntroRef = answer.substr(0, kScriptTextLength);
}
