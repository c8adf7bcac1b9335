// Awards for the time that the player has been in the game.
#include <algorithm>
#include <array>

#include "older/windows/guide/KuiCometoMap.h"
#include "older/windows/kit/KuiShowSprite.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/player/RoleRecords.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// Each award can be taken again when more minutes have passed than the last time.
struct Award {
  size_t slot;  // where the world keeps those minutes
  int minutes;
};
// The index of an award is also the number sent when it is claimed, the number of its section in
// the settings and that of its place in kButtons, so the order must not change. The slots don't
// follow it: award 0 uses slot 1 and award 1 uses slot 0.
constexpr Award kAwards[] = {{1, 1}, {0, 1}, {2, 60}, {3, 60}};

using namespace panelSize;
constexpr PanelPlace kTime{90, H - 72}, kBar{270, H - 75}, kAbout{520, H - 175};
constexpr PanelPlace kButtons[] = {{520, H - 285}, {520, H - 310}, {520, H - 340}, {520, H - 365}};
constexpr Vec2 kFigure{19, 80};

class AwardPage : public GuidePage {
 public:
  // The size comes first, as the bars are placed by it. Without the settings there are no award
  // buttons, and the page shows only the time.
  bool init(Size size) {
    setSize(size);
    m_time = write("", kTime.on(size), 14, kYellow);
    // Both bars have the same place and depth, so the background has to be added before the bar
    // that fills up over it.
    addBar("\\spr\\Ui3\\activityguide\\progressbarback.spr");
    m_bar = addBar("\\spr\\Ui3\\activityguide\\progressbar.spr");
    add(KuiShowSprite::create("\\spr\\npcres\\passerby\\passerby239\\passerby239.spr", kFigure, {},
                              {.refreshesClock = true}),
        {}, 1);
    KIniFile file;
    if (file.Load("\\Ui\\Ui3\\uiactivityguide\\activitycalendar.ini")) addAwards(file);
    startUpdates();
    // Fills in the time and the state of the buttons at once, so they don't show their starting
    // values until the first regular update.
    update(0);
    return true;
  }

  std::string groundPicture() const override {
    return sprFrame("\\spr\\Ui3\\activityguide\\calendarpage.spr", 0);
  }

  void update(float) override {
    constexpr float kFullBar = 1400;  // minutes
    const KUiOnlineAwardInfo info = ask(query::OnlineTime{});
    // 2 hours and 5 minutes make 125.
    m_minutes = info.hours * 60 + info.minutes;
    m_time->setText(info.time);
    // 700 minutes fill half of the bar; from 1400 on it stays full.
    if (m_bar) m_bar->setScale(std::clamp(static_cast<float>(m_minutes) / kFullBar, 0.0F, 1.0F), 1);
    for (size_t award = 0; award < m_buttons.size(); ++award) {
      if (!m_buttons[award]) continue;
      // An award that needs 60 minutes and was last taken at 60 is not ready at 100, as only 40
      // have passed, but it is at 120.
      const bool isReady = m_minutes - info.awards[kAwards[award].slot] >= kAwards[award].minutes;
      m_buttons[award]->setEnabled(isReady);
      m_buttons[award]->title()->setStyle(style(14, isReady ? kYellow : kGray));
    }
  }

 private:
  Sprite* addBar(const char* picture) {
    Sprite* const bar = add(Sprite::create(sprFrame(picture, 0)), kBar.on(size()), 1);
    // The anchor is the lower left corner, so the bar grows to the right when update() scales it.
    bar->setAnchor({});
    return bar;
  }

  void addAwards(const KIniFile& file) {
    Label* const about = write(coreText("Label_DescInfo"), kAbout.on(size()), 14, kYellow, 0.5f);
    about->setArea({220, 0}, Align::Center);
    for (size_t award = 0; award < m_buttons.size(); ++award) {
      const std::string section = "AwardKind" + std::to_string(award);
      // Null if the settings have no text for this award; the button then gets the general one.
      const char* const key = file.FindValue(section.c_str(), "Text");
      Button* const button = OlderButton::create("ui/btn_sel.png", "ui/statelan.png", "ui/btn_sel.png");
      button->setSlices(true);
      button->setSize({200, 22});
      // update() colors the title itself, gray or yellow.
      button->setGrayWhenDisabled(false);
      button->setTitle(coreText(key ? key : "Btn_Award"), style(14, kYellow));
      button->setName(section);
      button->whenClicked([this, award] { touchAwardBtnEvent(award); });
      m_buttons[award] = add(button, kButtons[award].on(size()), 1);
    }
  }

  // The minutes are those of the last update, the same ones that enabled the button.
  void touchAwardBtnEvent(size_t award) { ask(request::ClaimAward{static_cast<int>(award), m_minutes}); }

  int m_minutes = 0;
  Label* m_time = nullptr;  // a child, as all below
  Sprite* m_bar = nullptr;
  // Empty until addAwards() has run, which is why update() tests each one. The size follows the
  // table, so a new award needs a place in kButtons too.
  std::array<Button*, std::size(kAwards)> m_buttons{};
};

}  // namespace

GuidePage* makeAwardPage(engine::Size size) { return make<AwardPage>(size); }
