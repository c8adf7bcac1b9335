// The day's events, with the time at which each starts and a key to take part.
#include <algorithm>

#include "gui/kit/SelectableList.h"
#include "gui/kit/Widgets.h"
#include "older/windows/guide/KuiCometoMap.h"
#include "older/windows/kit/OlderButton.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// init makes one row for each event that the settings show, and a row's key sends a request with
// the event's number.
class EventPage : public GuidePage {
 public:
  bool init(Size size, const char* settings) {
    constexpr int kMost = 200;
    setSize(size);
    const kit::RowStyle row{.height = 25, .gap = 2, .even = rowColor()};
    m_list = add(kit::SelectableList::create({500, 333}, row), {40, 26});
    KIniFile file;
    // The list is already in place, so a missing file gives an empty page rather than none.
    if (!file.Load(settings)) return true;
    for (int event = 0; event < std::min(guideNumber(file, "List", "Count"), kMost); ++event) {
      const std::string section = "Task_" + std::to_string(event);
      // Hidden events keep their number, so the others don't shift: Task_0 is event 1 and Task_4
      // is event 5, whether or not those between are shown. An event without IsShow is shown.
      if (guideNumber(file, section, "IsShow", 1)) addEvent(file, section, event + 1);
    }
    return true;
  }

 private:
  void addEvent(const KIniFile& file, const std::string& section, int event) {
    engine::Panel* const row = m_list->addRow();
    addRowPicture(*row);
    const float middle = row->size().height / 2;
    constexpr float kNameWidth = 225;  // up to the time
    kit::addFittedLabel(*row, guideText(file, section, "TaskName"), style(16, kYellow), {12, middle},
                        kNameWidth, {0, 0.5f});
    int time[2];
    std::string start = coreText("Btn_Event_StartTime");
    // `time` has no values until both numbers are read, so it is used just then; 9 and 5 give "
    // 09:05".
    if (file.GetInt2(section.c_str(), "TaskTime", time) == 2) start += textf(" %02d:%02d", time[0], time[1]);
    row->add(Label::create(start, style(16, kGreen)), {300, middle});
    Button* const join = OlderButton::create(kRowPicture, kPressedRow);
    join->setTitle(coreText("Btn_Event_Join"), style(16, kYellow));
    join->setSlices(true);
    // The title must be set first, since the key's width follows from it.
    join->setSize({join->title()->size().width + 20, 20});
    join->setName("join " + std::to_string(event));
    // The number is captured by value, since the click comes after addEvent has returned.
    join->whenClicked([event] { selectedListItemEvent_HuoDOng(event); });
    row->add(join, {420, middle});
  }

  static void selectedListItemEvent_HuoDOng(int event) { ask(request::JoinEvent{event}); }

  kit::SelectableList* m_list = nullptr;  // a child
};

}  // namespace

GuidePage* makeEventPage(engine::Size size, const char* file) { return make<EventPage>(size, file); }
