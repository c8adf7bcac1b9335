// The title of an owned item's tooltip and the rows of stars below it.
#include <algorithm>

#include "model/items/ItemUtil.h"
#include "model/items/tooltips/OwnedItemTips.h"

using engine::textf;
using namespace TipColor;
using namespace TipPack;

namespace owned_tips {
namespace {

// Gear of these kinds without a quality flag goes straight to titleWithStars with kPlainStars. The
// test comes before leveledKind, so a kind listed here never reaches the level layouts.
constexpr IdSet kPlainGearKinds{{ItemKind::FirstGear, ItemKind::LastGear},
                                {ItemKind::FirstBanner, ItemKind::LastBanner}};
// An item must match both this set and kLeveledMaterialIds to get a level word. The kind or the id
// alone is not enough.
constexpr IdSet kLeveledMaterialKinds{16, 27, 37};
constexpr IdSet kLeveledMaterialIds{506, 507,        516, 517, 526,  527,  536,  537,  {546, 548}, 550,
                                    552, {561, 565}, 852, 877, 1507, 1517, 1527, 1537, 1547};
// Here, unlike the material sets, a match in either kRowColorKinds or kRowColorIds is enough.
constexpr IdSet kRowColorKinds{15, 27,  31,  34,         44,  49,         57,  {66, 68}, {72, 74},
                               78, 119, 124, {126, 128}, 140, {203, 205}, 217, 218};
constexpr IdSet kRowColorIds{756, 757, 760, 761};

// Sized by kElements, the same bound that element() checks before it indexes.
constexpr uint32_t kElementColors[_Object::kElements] = {0xFFABA000, 0xFF588526, 0xFFA67C51, 0xFF00AEEF,
                                                         0xFFFF3A2B};
// Indexed by stars - 1. From 12 stars on titleWithStars leaves the colour as it was.
constexpr uint32_t kStarColors[] = {White, Blue,  Blue,       Gold,       Gold,      Green,
                                    Green, Amber, DeepPurple, DeepPurple, DeepPurple};  // of 1 to 11 stars

// A frame holds from `from` up to the next row's start, and the last row is open-ended. Counts
// below the first row have no frame, which some callers use to switch to text.
struct FrameRange {
  int from, frame;
};
// Frames go up in twos because the one after each belongs to the unlit star. The table starts at
// 1, so a grade that is not 0 finds a row.
constexpr FrameRange kLitDragonStars[] = {
    {1, 30}, {4, 32}, {7, 34}, {10, 36}, {13, 38}};  // unlit: the next frame
// Must keep starting at 1: purpleStars() and the star stones in write() use the row without a null
// test.
constexpr FrameRange kPurpleStars[] = {{1, 500},  {6, 501},  {11, 502}, {12, 503},
                                       {13, 504}, {14, 505}, {15, 506}};
// Starts where the text stars of colored() end, so a count gets either text or icons. 14 stars use
// frame 80.
constexpr FrameRange kColoredStars[] = {{11, 50}, {13, 80}, {15, 100}};
constexpr FrameRange kPlainStars[] = {{10, 14}, {11, 15}, {12, 50}, {13, 80}, {15, 100}};
// The last row covers everything from 12 up: 13 stars use frame 50 here but 80 in kPlainStars.
constexpr FrameRange kOtherGearStars[] = {{10, 14}, {11, 15}, {12, 50}};

constexpr TipIcon kDragonPhoenixBackgrounds[] = {  // of levels 1 to 16
    {Interfaces3, 111, 1},  {Interfaces3, 111, 3},  {Interfaces3, 111, 5},  {Interfaces3, 111, 7},
    {Interfaces3, 111, 9},  {Interfaces3, 111, 11}, {Interfaces3, 111, 12}, {Interfaces3, 111, 13},
    {Interfaces3, 111, 14}, {Interfaces3, 111, 15}, {Interfaces3, 111, 16}, {Interfaces3, 72, 1},
    {Interfaces3, 81, 1},   {Interfaces3, 81, 2},   {Interfaces3, 82, 3},   {Interfaces3, 82, 4}};

// Divine weapons and beasts have six grades.
constexpr struct {
  // The steps are uneven: grades 1 and 2 span ten levels each, grades 3 to 5 twenty, and grade 6
  // starts at 81 with no upper end.
  int from, grade;
  const char* beastName;
} kDivineGrades[] = {{1, 1, "Nhất"}, {11, 2, "Nhị"}, {21, 3, "Tam"},
                     {41, 4, "Tứ"},  {61, 5, "Ngũ"}, {81, 6, "Lục"}};
// Above this level the text with the level is dropped, while the grade icons are still drawn.
constexpr int kHighestDivineLevel = 10000;

// The first row starts at the lowest 16-bit value, so every level finds a row. leveledKind()
// relies on this and does not test for null.
constexpr struct {
  int from;
  const char* prefix;
  uint32_t color;
} kAlbumGrades[] = {{INT16_MIN, "Phổ thông-", White},
                    {101, "Cường hóa-", 0xFF2470FF},
                    {201, "Tinh xảo-", 0xFFFFFA00},
                    {301, "Vô hạ-", Green},
                    {401, "Hoàn mỹ-", 0xFF8718C6},
                    {501, "Trác việt-", 0xFFFD5E04},
                    {601, "Hiếm-", Red}};

// The first matching flag wins, so an item with both Purple and Gold gets the purple colour. With
// none of the four flags the title is white.
uint32_t qualityColor(uint16_t flags) {
  if (flags & ItemQuality::Purple) return 0xFFB800ED;
  if (flags & ItemQuality::Holy) return Mint;
  if (flags & ItemQuality::Gold) return Gold;
  return flags & ItemQuality::Fine ? Blue : White;
}

// Splits the name once in the constructor, then write() picks one layout for the item. The layouts
// share the writer and its current colour. The object keeps references to parts of the tip and
// must not outlive it.
class Header {
 public:
  explicit Header(const Tip& tip)
      : m_out(tip.out), m_item(tip.item), m_row(tip.row), m_kind(tip.kind), m_stars(tip.item.upgradeLevel) {
    // The digit 0 separates a second line from the title.
    const std::string name = BuildDisplayName(m_item);
    // The split is at the first 0: "A0B10" gives the prefix "A" and the title "B10". What stands
    // before the mark is shown below the title, not above it.
    if (const size_t mark = name.find('0'); mark != std::string::npos) {
      m_prefix = name.substr(0, mark);
      m_title = name.substr(mark + 1);
    } else if (!kFashionKinds.contains(m_kind)) {
      // A fashion item without the mark keeps both strings empty, since write() gives it a fixed
      // heading instead of a name.
      m_title = name;
    }
  }

  // The order of the tests is the precedence: the amulet kind beats the quality flags, and these
  // beat the layouts chosen by kind. leveledKind() must write nothing when it returns false,
  // because otherItem() then writes the title.
  void write() {
    constexpr uint16_t kColored = ItemQuality::Fine | ItemQuality::Gold | ItemQuality::Holy;
    // Set before the layouts because purple(), colored() and others write the title without
    // choosing a colour.
    m_out.color(qualityColor(m_item.kindFlags));
    if (kFashionKinds.contains(m_kind)) m_out.color(Green).text("Thời trang hiện tại");
    if (m_stars == 14 || m_stars == 15) m_out.background({Interfaces3, 111, m_stars == 15 ? 4 : 1}).spacer();

    if (m_kind == ItemKind::Amulet)
      amulet();
    else if (m_item.kindFlags & ItemQuality::Purple)
      purple();
    else if (m_item.kindFlags & kColored)
      colored();
    else if (kPlainGearKinds.contains(m_kind))
      titleWithStars(kPlainStars);
    else if (!leveledKind())
      otherItem();

    // This row is added below whichever layout was used. The stone's place in the id range is its
    // star count: the seventh stone shows seven icons of frame 501.
    if (m_row.id >= ItemId::FirstStarStone && m_row.id <= ItemId::LastStarStone) {
      const int stars = static_cast<int>(m_row.id - ItemId::FirstStarStone) + 1;
      m_out.spacer().icons(stars, markIcon(rangeOf(kPurpleStars, stars)->frame));
    }
  }

 private:
  bool takesStars() const { return kStarGearKinds.contains(m_kind); }
  // Fills the top byte that the row's colour may lack: 0x00FF00 becomes 0xFF00FF00, the form of
  // the other colours here.
  TipWriter& inRowColor() { return m_out.color(m_row.nameColour | 0xFF000000); }

  // An index outside the table means no element, and nothing is written.
  void element() {
    const uint16_t index = m_item.soulElement;
    if (index < _Object::kElements)
      m_out.textIn(kElementColors[index], "[" + std::string(c_itemTipWords[TipWord::Elements + index]) + "]");
  }

  void secondLine() {
    if (!m_prefix.empty()) m_out.spacer().text(m_prefix);
  }

  // The level word goes on the title's own line, after the element. The prefix has to come last
  // because it starts a new line.
  void title(std::string_view levelText = "") {
    m_out.text(m_title);
    element();
    m_out.text(levelText);
    secondLine();
  }

  void purple() {
    constexpr int kHighestShownRefinement = 15;
    const int chant = static_cast<int16_t>(m_item.dragonPhoenixLevel);
    // Levels 1 to 16 have a background of their own. Any other level, 0 and negative ones
    // included, falls back to one of two chosen by stars: below 15, or 15 and up.
    if (chant >= 1 && chant <= std::ssize(kDragonPhoenixBackgrounds))
      m_out.background(kDragonPhoenixBackgrounds[chant - 1]);
    else
      m_out.background(m_stars < 15 ? TipIcon{Interfaces, 3, 2501} : TipIcon{Interfaces, 150, 5051});
    m_out.spacer().background(markIcon(71));
    if (m_item.artifactGrade) m_out.text("Thần khí ");
    m_out.text(m_title);
    // A refinement above 15 is left out of the title.
    if (m_item.refineLevel <= kHighestShownRefinement) m_out.number("+%u", m_item.refineLevel);
    element();
    m_out.background({Interfaces1, 1, 7});
    secondLine();
    dragonStars();
    purpleStars();
  }

  // Draws starGrade stars, of which the first dragonStarLevel are lit: grade 7 with 3 lit gives
  // three of frame 34 and four of frame 35.
  void dragonStars() {
    const int grade = m_item.starGrade, lit = m_item.dragonStarLevel;
    // The break depends on grade or level alone, so it is written even where the next test ends
    // the method without a row.
    if (grade || lit) m_out.lineBreak();
    if (!grade || !m_stars || !takesStars()) return;
    const int frame = rangeOf(kLitDragonStars, grade)->frame;
    // The animation is chosen by the length of the whole row, so lit and unlit stars move alike.
    const auto add = grade <= 9 ? &CToolTips::AddAnimation3 : &CToolTips::AddAnimation4;
    m_out.icons(lit, {Interfaces1, 32, frame}, add).icons(grade - lit, {Interfaces1, 32, frame + 1}, add);
  }

  // The first starGrade stars are animated and the rest are still: 12 stars with grade 5 give five
  // animated and seven still icons, all of frame 502.
  void purpleStars() {
    if (!m_stars) return;
    m_out.lineBreak();
    if (!takesStars()) return;
    const TipIcon star = markIcon(rangeOf(kPurpleStars, m_stars)->frame);
    const int grade = m_item.starGrade;
    m_out.icons(grade, star, grade <= 9 ? &CToolTips::AddAnimation5 : &CToolTips::AddAnimation6);
    // Up to 10 stars, the still ones are written as yellow text instead of icons.
    if (m_stars > 10)
      m_out.icons(m_stars - grade, star);
    else
      m_out.textIn(Yellow, starText(m_stars - grade));
  }

  void colored() {
    if (m_stars > 14) m_out.icon({Interfaces1, 21, 3});
    title();
    // Leaves out the stars counted by starGrade: 8 stars with grade 3 show 5 here.
    if (m_stars >= 1 && m_stars <= 10) m_out.spacer().textIn(Yellow, starText(m_stars - m_item.starGrade));
    if (const FrameRange* star = rangeOf(kColoredStars, m_stars)) {
      m_out.lineBreak();
      if (takesStars()) m_out.icons(m_stars, markIcon(star->frame));
    }
  }

  // Stars are icons where the table has one for their number, and text otherwise.
  template <size_t N>
  void titleWithStars(const FrameRange (&frames)[N]) {
    title();
    if (!m_stars) return;
    // The colour changes only after the title has been written, so it applies to the stars and not
    // to the name.
    if (m_stars <= std::ssize(kStarColors)) m_out.color(kStarColors[m_stars - 1]);
    m_out.lineBreak();
    // Kinds that take no star icons get text even when the table has a frame for their count.
    if (const FrameRange* star = rangeOf(frames, m_stars); star && takesStars())
      m_out.icons(m_stars, markIcon(star->frame));
    else
      m_out.text(starText(m_stars));
  }

  void amulet() {
    constexpr int kFullRow = 15;
    inRowColor().text(m_title).number(" + %u", m_stars);
    // Without inlays the amulet ends with its title line. With them both rows always have 15
    // icons, whatever the star count.
    if (!m_item.shenfuInlaysMade) return;
    m_out.spacer().background({Interfaces3, 117, 102});
    m_out.lineBreak().icons(kFullRow, {Interfaces1, 32, 38}, &CToolTips::AddAnimation4);
    m_out.lineBreak().icons(kFullRow, {Interfaces4, 9, 129}, &CToolTips::AddAnimation6);
    m_out.lineBreak().overlay({Interfaces3, 114, 15});
  }

  void frost() {
    constexpr uint32_t kFirstId = 3860, kLastId = 3865;
    const int level = m_item.frostLevel;
    inRowColor().text(m_title).color(Blue);
    // The grade follows from the id: 3862 is grade 3. Ids outside the range show neither grade nor
    // level, just the name and any icons.
    if (m_item.baseId >= kFirstId && m_item.baseId <= kLastId)
      m_out.label(textf("\n\nPhẩm chất hiện tại: Bậc %u\nCấp nuôi dưỡng Hàn Băng: %d cấp",
                        m_item.baseId - kFirstId + 1, level));
    m_out.spacer();
    // The last step is 100, not 101, so that the highest threshold closes the row with a tenth
    // icon. Level 35 shows three.
    for (const int threshold : {11, 21, 31, 41, 51, 61, 71, 81, 91, 100})
      if (level >= threshold) m_out.icon({Interfaces1, 10, 5});
  }

  void wings() {
    constexpr int kLevelsPerGrade = 200, kGrades = 9;
    // Subtracting 1 keeps level 200 in grade 1, as its last level; 201 becomes grade 2, level 1.
    // The max keeps level 0 from going negative.
    const int level = m_item.wingLevel, gradesDone = std::max(level - 1, 0) / kLevelsPerGrade;
    inRowColor().text(m_title).color(Blue);
    // From level 1801 on nine grades are done and only the name is shown.
    if (gradesDone < kGrades)
      m_out.label(textf("\nPhẩm chất cánh hiện tại: Bậc %d\nCấp tinh luyện: %d cấp", gradesDone + 1,
                        level - gradesDone * kLevelsPerGrade));
  }

  void divineWeapon() {
    const int level = m_item.divineWeaponLevel;
    // Null for level 0. The text then says grade 1 with +0, and no icons are drawn.
    const auto* grade = rangeOf(kDivineGrades, level);
    inRowColor().text(level ? "Thần binh-" : "").text(m_title).color(Blue);
    if (level <= kHighestDivineLevel)
      m_out.label(textf("\nPhẩm chất thần binh hiện tại: Bậc %d\nCấp tinh luyện: +%d cấp",
                        grade ? grade->grade : 1, level));
    m_out.lineBreak().icons(grade ? grade->grade : 0, {Interfaces1, 10, 5});
  }

  void divineBeast() {
    const int level = m_item.rareGrade;
    const auto* grade = rangeOf(kDivineGrades, level);
    inRowColor().text(level ? "Hiếm Thế-" : "").text(m_title);
    // Unlike the weapon, a beast shows its level within the grade: level 25 is in the grade that
    // starts at 21 and reads "Tam phẩm +5".
    if (grade && level <= kHighestDivineLevel)
      m_out.text(textf(" %s phẩm +%d", grade->beastName, level - grade->from + 1));
    m_out.lineBreak().icons(grade ? grade->grade : 0, {Interfaces1, 10, 6});
  }

  // The kinds that show a level of their own. False: this kind has none.
  bool leveledKind() {
    const auto inRowColorWith = [&](int level) {
      inRowColor().text(m_title).color(Red).text(textf("[Cấp %d]", level));
    };
    const auto inRedWith = [&](const char* prefix, int level) {
      m_out.color(Red).text(prefix).text(m_title).text(textf("[%d cấp]", level));
    };
    // A new kind goes before the final else. That branch must stay free of output, since its false
    // sends the item on to otherItem().
    if (m_kind == ItemKind::ImperialSword) {
      inRowColorWith(m_item.kind88Level);
    } else if (m_kind == ItemKind::DragonRobe) {
      inRowColorWith(m_item.kind89Level);
    } else if (m_kind == ItemKind::Medal) {
      inRowColorWith(m_item.medalLevel);
    } else if (m_kind == ItemKind::Frost) {
      frost();
    } else if (m_kind == ItemKind::Wings) {
      wings();
    } else if (kDivineWeaponKinds.contains(m_kind)) {
      divineWeapon();
    } else if (kDivineBeastKinds.contains(m_kind)) {
      divineBeast();
    } else if (kAlbumKinds.contains(m_kind)) {
      const auto* grade = rangeOf(kAlbumGrades, static_cast<int16_t>(m_item.kindLevel221));
      m_out.color(grade->color).text(grade->prefix).text(m_title);
    } else if (kTreasureKinds.contains(m_kind)) {
      // The set holds more kinds than the one that gets a prefix; the others show an empty one.
      inRedWith(m_kind == ItemKind::Treasure ? "Pháp bảo-" : "", m_item.treasureLevel);
    } else if (kSpiritKinds.contains(m_kind)) {
      inRedWith(m_kind == ItemKind::Spirit ? "Nguyên thần-" : "", m_item.spiritLevel);
    } else if (kZodiacKinds.contains(m_kind)) {
      inRedWith("Thập Nhị Tinh Tú-", m_item.zodiacLevel);
    } else {
      return false;
    }
    return true;
  }

  void otherItem() {
    constexpr int kHighestColoredStone = 11, kFirstPurpleLevel = 4;
    const uint32_t id = m_item.baseId;
    if (kLeveledMaterialKinds.contains(m_kind) && kLeveledMaterialIds.contains(id)) {
      // Past the end of the colour table the title keeps the quality colour set in write().
      if (m_stars < std::ssize(kLevelColors)) m_out.color(kLevelColors[m_stars]);
      title(levelWord(m_stars));
    } else if (kLeveledStoneIds.contains(id)) {
      // Levels 4 to 11 share the colour of level 4, and from 12 on the title is white.
      m_out.color(m_stars > kHighestColoredStone ? +White
                                                 : kLevelColors[std::min(m_stars, kFirstPurpleLevel)]);
      title(levelWord(m_stars));
    } else if (kSpecialStoneIds.contains(id)) {
      m_out.color(Mint);
      title();
    } else {
      // Items in neither set keep the quality colour from write().
      if (kRowColorKinds.contains(m_kind) || kRowColorIds.contains(id)) inRowColor();
      titleWithStars(kOtherGearStars);
    }
  }

  TipWriter& m_out;
  const _Object& m_item;
  const _ObjectBase& m_row;
  const uint32_t m_kind;
  // Kept as an int so that differences such as m_stars - grade and comparisons with std::ssize are
  // signed.
  const int m_stars;
  std::string m_title, m_prefix;
};

}  // namespace

void writeHeader(const Tip& tip) { Header(tip).write(); }

}  // namespace owned_tips
