// The report of a battle between two camps: how it stands, what the player has done, and the ten best.
#include <array>

#include "core/text/Translate.h"
#include "older/windows/guide/KuiCometoMap.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Ticks.h"

namespace {

constexpr size_t kItems = 5, kTop = 10;
// Page row 2 shows report.items[3] and page row 4 shows report.items[2]. The ItemName texts of the
// file stand in page order, so their order and this one go together.
constexpr size_t kItemRows[kItems] = {0, 1, 3, 4, 2};  // of the report, for each row on the page

struct Column {
  const char* key;
  float x;
};
// Each x is the middle of its column, for the heading and the cells alike. The order must match
// that of `cells` in showTop, which fills the table by index.
constexpr Column kColumns[] = {
    {"Label_Event_Faction", 58},  {"Label_Event_TopTen", 140},     {"Label_Event_Grade", 222},
    {"Label_Event_KillNpc", 282}, {"Label_Event_KillPlayer", 348}, {"Label_Event_MaxKill", 412},
    {"Label_Event_GetItem", 474}, {"Label_Event_GetFlag", 534},    {"Label_Event_Death", 594}};

// init creates the labels once, and update then changes their texts, with a fresh report asked for
// on each call.
class BattlePage : public GuidePage {
 public:
  bool init(Size size) {
    setSize(size);
    KIniFile file;
    // Without the file the page stays blank but still opens: no label is made and startUpdates is
    // not reached.
    if (!file.Load("\\Ui\\Ui3\\即时战报界面.ini")) return true;
    constexpr const char* kSides[] = {"Label_Time_fktong", "Label_Time_fkkim"};
    for (size_t side = 0; side < m_sides.size(); ++side) {
      m_sides[side] = guideText(file, "FactionName", std::to_string(side).c_str());
      if (m_sides[side].empty()) m_sides[side] = coreText(kSides[side]);
    }
    const float top = size.height - 100;
    m_title = write("", {36, top}, 14, kHead);
    m_counts = write("", {size.width / 2 + 20, top}, 14, kHead, 0.5f);
    m_time = write("", {size.width - 36, top}, 14, kHead, 1);
    addLine(size.height - 115);
    addItems(file, size.height - 125);
    m_own = write("", {36, size.height - 233}, 14, kWhite);
    addLine(size.height / 2 - 25);
    addTable(guideNumber(file, "Main", "Left_Right"), size.height - 258);
    startUpdates();
    // Fills the labels at once instead of leaving them blank until the next update. It must come
    // after addItems and addTable, since update checks m_title alone and then writes through the
    // pointers they set.
    update(0);
    return true;
  }

  Color4B groundTint() const override { return {0, 30, 19, 200}; }

  void update(float) override {
    if (!m_title) return;
    const KUiBattleReport report = ask(query::BattleReport{});
    m_title->setText(!report.title.text().empty() ? translate(report.title.text().c_str())
                                                  : coreText("Label_Event_BattleWar"));
    const std::string people = coreText("Label_Event_People");
    m_counts->setText(textf("%s %d %s   %s %d %s", m_sides[0].c_str(), report.leftCount, people.c_str(),
                            m_sides[1].c_str(), report.rightCount, people.c_str()));
    // Only its amount counts, not its sign.
    const int seconds = static_cast<int>(std::abs(int64_t{report.timeLeft}) / kTicksPerSecond);
    // The two numbers are whole minutes and the seconds left over: 3725 seconds give 62 and 5.
    m_time->setText(coreText("Label_Event_TimeLeft") + " " +
                    coreText("Label_Time_h_m", seconds / 60, seconds % 60));
    for (size_t item = 0; item < kItems; ++item) {
      const KUiBattleReport::Item& own = report.items[kItemRows[item]];
      m_items[item][0]->setText(std::to_string(own.count));
      m_items[item][1]->setText(std::to_string(own.grade));
    }
    // The last number is the count of report.items[3], the same one that stands in the third item
    // row.
    m_own->setText(textf("%s %d      %s %d      %s %d", coreText("Label_Event_SelfCurGrade").c_str(),
                         report.selfGrade, coreText("Label_Event_SelfCurDeath").c_str(), report.selfDeaths,
                         coreText("Label_Event_SelfCurMaxKill").c_str(), report.items[kItemRows[2]].count));
    for (size_t row = 0; row < kTop; ++row) showTop(row);
  }

 private:
  // `y` is the height of the heading, and each item goes 18 lower. From size.height - 125 the five
  // rows run from size.height - 143 to size.height - 215, which leaves the next step, size.height
  // - 233, for m_own.
  void addItems(const KIniFile& file, float y) {
    constexpr float kCount = 320, kGrade = 440, kPitch = 18;
    write(coreText("Label_Event_SelfReport"), {36, y}, 14, kHead);
    write(coreText("Label_Event_ObjNum"), {kCount, y}, 14, kHead, 0.5f);
    write(coreText("Label_Event_Grade"), {kGrade, y}, 14, kHead, 0.5f);
    for (size_t item = 0; item < kItems; ++item) {
      y -= kPitch;
      write(guideText(file, "ItemName", std::to_string(item + 1).c_str()), {50, y}, 14, kWhite);
      m_items[item] = {write("0", {kCount, y}, 14, kWhite, 0.5f), write("0", {kGrade, y}, 14, kWhite, 0.5f)};
    }
  }

  void addLine(float y) {
    Node* const line = add(LayerColor::create({0, 255, 255, 130}), {20, y}, 1);
    line->setSize({size().width - 40, 2});
  }

  // Every `period`th row has another color.
  void addTable(int period, float y) {
    constexpr float kPitch = 16;
    for (const Column& column : kColumns) write(coreText(column.key), {column.x, y}, 13, kHead, 0.5f);
    for (size_t row = 0; row < kTop; ++row) {
      const auto number = static_cast<int>(row);
      // A period of 3 marks rows 0, 3, 6 and 9. With 0, which is also the value when the file has
      // none, or a negative one, the remainder isn't taken and just the first row is marked.
      const bool isMarked = period > 0 ? number % period == 0 : number == 0;
      y -= kPitch;
      for (size_t column = 0; column < std::size(kColumns); ++column)
        m_table[row][column] = write("", {kColumns[column].x, y}, 12, isMarked ? kHead : kWhite, 0.5f);
    }
  }

  void showTop(size_t row) {
    const KUiBattleTopEntry top = ask(query::BattleTopEntry{static_cast<int>(row)});
    // Sides count from 1 here and from 0 in m_sides, so side 2 takes m_sides[1]. Another value
    // leaves the cell blank instead of reading outside the array.
    const std::string cells[] = {top.side == 1 || top.side == 2 ? m_sides[top.side - 1u] : "",
                                 translate(top.name.text().c_str()),
                                 std::to_string(top.grade),
                                 std::to_string(top.killNpc),
                                 std::to_string(top.killPlayer),
                                 std::to_string(top.maxKill),
                                 std::to_string(top.getItem),
                                 std::to_string(top.getFlag),
                                 std::to_string(top.deaths)};
    // An entry that isn't valid blanks its whole row, so nothing of an earlier report stays when
    // the list gets shorter.
    for (size_t column = 0; column < std::size(cells); ++column)
      m_table[row][column]->setText(top.valid ? cells[column] : "");
  }

  std::array<std::string, 2> m_sides;
  Label *m_title = nullptr, *m_counts = nullptr, *m_time = nullptr,
        *m_own = nullptr;  // children, as all below
  std::array<std::array<Label*, 2>, kItems> m_items{};
  std::array<std::array<Label*, std::size(kColumns)>, kTop> m_table{};
};

}  // namespace

GuidePage* makeBattlePage(engine::Size size) { return make<BattlePage>(size); }
