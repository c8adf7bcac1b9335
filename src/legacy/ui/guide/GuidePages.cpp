// The guide's smaller pages: awards for time online, maps to go to, events and the report of a battle.
#include <array>
#include <cstring>

#include "core/settings/KIniFile.h"
#include "core/text/Translate.h"
#include "gui/kit/SelectableList.h"
#include "legacy/ui/guide/KuiCometoMap.h"
#include "legacy/ui/kit/SprFrame.h"
#include "world/player/RoleRecords.h"
#include "world/shell/ClientValues.h"
#include "world/shell/Core.h"
#include "world/shell/CoreShell.h"

namespace {

constexpr engine::Color3B kHead{255, 226, 140}, kText{252, 235, 200}, kYellow{255, 255, 0};

engine::TextStyle text(float size, engine::Color3B color = kText) {
  return {.size = size, .color = color, .font = _language_FontPath};
}
std::string coreText(const char* key) { return translate(strCoreInfo[key].c_str()); }
std::string value(const KIniFile& file, const std::string& section, const char* key) {
  const char* const found = file.FindValue(section.c_str(), key);
  return translate(found ? found : "");
}
// Returns absent if the key is missing, so a caller can tell a default from a stored 0.
int number(const KIniFile& file, const std::string& section, const char* key, int absent = 0) {
  int found = absent;
  file.GetInteger(section.c_str(), key, absent, &found);
  return found;
}

// What the pages below share: labels and buttons that are added as children as they are made, so
// the pages may keep plain pointers to them.
class Page : public GuidePage {
 protected:
  // The last argument is the horizontal anchor: with 0 the words start at the given point, with
  // 0.5 they are centred on it, with 1 they end there.
  Label* write(const std::string& words, Vec2 at, float size = 14, engine::Color3B color = kText,
               float across = 0) {
    Label* const label = add(Label::create(words, text(size, color)), at, 1);
    label->setAnchor({across, 0.5f});
    return label;
  }
  Button* key(const std::string& words, Vec2 at, std::function<void()> clicked) {
    constexpr const char* kKey = "\\spr\\Ui3\\activityguide\\pagebutton.spr";
    Button* const button = add(Button::create(sprFrame(kKey, 0), sprFrame(kKey, 1)), at, 1);
    button->setSlices(true);
    button->setSize({150, 28});
    button->setTitle(words, text(14));
    button->whenClicked(std::move(clicked));
    button->setName(words);
    return button;
  }
};

// ---- Awards

class AwardPage : public Page {
 public:
  bool init(Size size) {
    setSize(size);
    m_time = write("", {40, size.height - 90}, 16, kYellow);
    constexpr float kBarY = 120;
    const auto bar = [&](const char* picture) {
      Sprite* const part = add(Sprite::create(sprFrame(picture, 0)), {40, size.height - kBarY}, 1);
      // Anchored at its left edge, so that scaling in update() lets the bar grow to the right from
      // a fixed start.
      part->setAnchor({0, 0.5f});
      return part;
    };
    bar("\\spr\\Ui3\\activityguide\\progressbarback.spr");
    m_bar = bar("\\spr\\Ui3\\activityguide\\progressbar.spr");
    // The same minutes stand in update(), which enables the buttons by them; the two lists have to
    // agree.
    constexpr int kMinutes[] = {60, 180, 360, 720};
    for (int award = 0; award < 4; ++award) {
      const float y = size.height - 180 - 50 * static_cast<float>(award);
      write(textf("%d phút", kMinutes[award]), {40, y}, 15);
      m_awards[static_cast<size_t>(award)] =
          key(coreText(textf("AwardKind%d", award).c_str()), {260, y}, [this, award] { claim(award); });
    }
    startUpdates();
    // Fills in the time, the bar and the state of the buttons before the first frame.
    update(0);
    return true;
  }

  void update(float) override {
    constexpr int kFullBar = 1400, kMinutes[] = {60, 180, 360, 720};
    KUiOnlineAwardInfo info;
    query(Query::OnlineTime, &info);
    m_minutes = info.hours * 60 + info.minutes;
    m_time->setText(textf("Thời gian trực tuyến: %d giờ %d phút", info.hours, info.minutes));
    // The bar is full at 1400 minutes and stays so beyond: 11 hours 40 minutes are 700 minutes,
    // which is half.
    m_bar->setScale(std::clamp(static_cast<float>(m_minutes) / kFullBar, 0.0F, 1.0F), 1);
    // The core keeps the first two awards in the opposite order to the buttons: button 0 belongs
    // to slot 1, button 1 to slot 0.
    constexpr size_t kSlots[] = {1, 0, 2, 3};
    // A slot holds minutes that are taken off the time online, and the remainder must reach the
    // award's own minutes. With 200 minutes online and 150 in slot 1, the first button has 50 of
    // 60 and stays off; it comes on at 210.
    for (size_t award = 0; award < m_awards.size(); ++award)
      m_awards[award]->setEnabled(m_minutes - info.awards[kSlots[award]] >= kMinutes[award]);
  }

 private:
  // Sends the current minutes in the award's slot, with the same order of slots as in update().
  // The last argument is the number of the button, not of the slot.
  void claim(int award) {
    constexpr size_t kSlots[] = {1, 0, 2, 3};
    KUiOnlineAwardInfo wanted;
    wanted.awards[kSlots[award]] = m_minutes;
    query(Query::ClaimAward, &wanted, award);
  }

  int m_minutes = 0;
  WeakPtr<Label> m_time;
  WeakPtr<Sprite> m_bar;
  std::array<Button*, 4> m_awards{};  // children
};

// ---- Maps by level

class MapPage : public Page {
 public:
  bool init(Size size) {
    constexpr int kBands = 20, kMaps = 7, kGoes = 3;
    setSize(size);
    KIniFile file;
    // Without the file the page still succeeds and is just empty.
    if (!file.Load("\\update10\\Ui\\Ui3\\uiactivityguide\\recommendmap_vn.ini")) return true;
    // Eight bands if the key is missing, and no more than 20 whatever the file says.
    const int count = std::clamp(number(file, "ValueConfig", "lvlCount", 8), 0, kBands);
    for (int band = 1; band <= count; ++band) {
      const std::string section = textf("recommend_%d", band);
      const float y = size.height - 60 - 36 * static_cast<float>(band);
      write(value(file, section, "Text"), {36, y}, 15, kHead);
      // Zeroed, because a 0 ends the row: a list that is short or absent stops at the first place
      // not filled.
      int maps[8] = {};
      file.GetInt8(section.c_str(), "maps", maps);
      float x = 170;
      // Seven maps at most, 156 apart. With the list 3, 5 there are two buttons, at x 245 and 401.
      // The file counts maps from 1 and the request from 0, so map 3 is asked for as 2.
      for (int i = 0; i < kMaps && maps[i]; ++i, x += 156)
        key(value(file, textf("map_%d", maps[i]), "MapName"), {x + 75, y},
            [map = maps[i]] { request(Request::GoToTask, 0, map - 1, kGoes); });
    }
    return true;
  }
};

// ---- Events

class EventPage : public Page {
 public:
  bool init(Size size) {
    setSize(size);
    kit::RowStyle style{.height = 34, .gap = 2, .even = {40, 32, 24, 200}};
    style.text = text(15);
    auto* const list = add(kit::SelectableList::create({size.width - 48, size.height - 90}, style), {24, 20});
    KIniFile file;
    if (!file.Load("\\update10\\settings\\task\\tasklist.ini")) return true;
    // Sections count from Task_0, and the cap of 200 bounds the list if the file gives a larger
    // count.
    for (int event = 0; event < std::min(number(file, "List", "Count"), 200); ++event) {
      const std::string section = textf("Task_%d", event);
      // An event without the key is shown. A hidden one gets no row but keeps its number, so the
      // events after it still send their own.
      if (!number(file, section, "IsShow", 1)) continue;
      engine::Panel* const row = list->addRow(value(file, section, "TaskName"));
      // Left without a value, so it may be read only if both numbers were found. 9 and 5 become
      // "09:05"; otherwise the time is blank.
      int time[2];
      const std::string at =
          file.GetInt2(section.c_str(), "TaskTime", time) == 2 ? textf("%02d:%02d", time[0], time[1]) : "";
      row->add(Label::create(at, text(15, kHead)), {row->size().width - 220, row->size().height / 2});
      Button* const join = Button::create(sprFrame("\\spr\\Ui3\\activityguide\\pagebutton.spr", 0),
                                          sprFrame("\\spr\\Ui3\\activityguide\\pagebutton.spr", 1));
      join->setTitle("Tham gia", text(13));
      // The request counts events from 1: Task_0 is asked for as 1.
      join->whenClicked([event] { request(Request::JoinEvent, event + 1, 1); });
      row->add(join, {row->size().width - 70, row->size().height / 2});
    }
    return true;
  }
};

// ---- The report of a battle

#pragma pack(push, 1)
struct KUiBattleReport {
  // The core fills this record and the next through a byte pointer, so the order, width and
  // packing of the fields, the unused ones included, must stay as they are.
  char title[36];
  int32_t leftCount, rightCount, timeLeft, unused[2], selfGrade, selfDeaths, items[5][2];
  int32_t unused2[2];
};
struct KUiBattleTopEntry {
  uint8_t side;
  char name[67];
  int32_t valid, unused, grade, deaths, killPlayer, killNpc, unused2[2], getFlag;
  uint8_t unused3[28];
};
#pragma pack(pop)
// Checks the packed layout: 36 + 19 * 4 = 112 for the report, and 1 + 67 + 9 * 4 + 28 = 132 for an
// entry.
static_assert(sizeof(KUiBattleReport) == 112 && sizeof(KUiBattleTopEntry) == 132);

// A name may fill its field with no zero at the end, so the length is bounded by the field.
template <size_t N>
std::string textOf(const char (&field)[N]) {
  return translate(std::string(field, strnlen(field, N)).c_str());
}

class BattlePage : public Page {
 public:
  bool init(Size size) {
    setSize(size);
    KIniFile file;
    constexpr const char* kFile = "\\Ui\\Ui3\\即时战报界面.ini";
    // If the file is missing, the names of both sides stay empty and the page works without them.
    if (file.Load(kFile))
      for (size_t side = 0; side < m_sides.size(); ++side)
        m_sides[side] = value(file, "FactionName", std::to_string(side).c_str());
    for (size_t line = 0; line < m_lines.size(); ++line)
      m_lines[line] =
          write("", {36, size.height - 76 - 22 * static_cast<float>(line)}, 15, line ? kText : kHead);
    constexpr const char* kHeads[] = {"Phe", "Tên", "Điểm", "Diệt quái", "Diệt địch", "Cờ", "Tử vong"};
    for (size_t column = 0; column < std::size(kHeads); ++column) {
      const float x = 36 + 86 * static_cast<float>(column);
      write(kHeads[column], {x, size.height - 172}, 14, kHead);
      // The cells are created once and empty; update() only changes their text.
      for (size_t row = 0; row < kRows; ++row)
        m_table[row][column] = write("", {x, size.height - 194 - 20 * static_cast<float>(row)}, 13);
    }
    startUpdates();
    update(0);
    return true;
  }

  void update(float) override {
    constexpr int kTicks = 18;
    KUiBattleReport report{};
    query(Query::RankingHeader, reinterpret_cast<uint8_t*>(&report));
    // The time comes in ticks, 18 to the second, and its sign is dropped: -1800 gives 100 seconds,
    // shown as 1:40.
    const int seconds = std::abs(report.timeLeft) / kTicks;
    m_lines[0]->setText(textOf(report.title));
    m_lines[1]->setText(textf("%s: %d   %s: %d", m_sides[0].c_str(), report.leftCount, m_sides[1].c_str(),
                              report.rightCount));
    m_lines[2]->setText(textf("Còn lại %d:%02d", seconds / 60, seconds % 60));
    m_lines[3]->setText(textf("Điểm của bạn: %d   Tử vong: %d", report.selfGrade, report.selfDeaths));
    for (size_t row = 0; row < kRows; ++row) {
      // Zeroed for each row, so a query that writes nothing leaves valid at 0 and the row blank.
      KUiBattleTopEntry top{};
      query(Query::RankingRow, reinterpret_cast<uint8_t*>(&top), static_cast<int>(row));
      // Sides count from 1, so the value is checked before it picks a name: side 1 is m_sides[0],
      // and 0 or 3 shows no side.
      const bool isKnown = top.valid && (top.side == 1 || top.side == 2);
      // In the order of kHeads in init(), seven of each; a column added to one has to be added to
      // the other and to m_table.
      const std::string cells[] = {isKnown ? m_sides[top.side - 1u] : "",
                                   textOf(top.name),
                                   std::to_string(top.grade),
                                   std::to_string(top.killNpc),
                                   std::to_string(top.killPlayer),
                                   std::to_string(top.getFlag),
                                   std::to_string(top.deaths)};
      for (size_t column = 0; column < std::size(cells); ++column)
        m_table[row][column]->setText(top.valid ? cells[column] : "");
    }
  }

 private:
  static constexpr size_t kRows = 10;
  std::array<std::string, 2> m_sides;
  std::array<Label*, 4> m_lines{};  // all labels are children
  std::array<std::array<Label*, 7>, kRows> m_table{};
};

}  // namespace

// These have the signature of KuiCometoMap::Page::make, so the guide can create a page through a
// plain function pointer.
GuidePage* makeAwardPage(Size size) { return make<AwardPage>(size); }
GuidePage* makeMapPage(Size size) { return make<MapPage>(size); }
GuidePage* makeEventPage(Size size) { return make<EventPage>(size); }
GuidePage* makeBattlePage(Size size) { return make<BattlePage>(size); }
