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
constexpr Award kAwards[] = {{1, 1}, {0, 1}, {2, 60}, {3, 60}};

class AwardPage : public GuidePage {
 public:
  bool init(Size size) {
    setSize(size);
    const float top = size.height - 100;
    m_time = write("", {44, top}, 16, kYellow);
    addBar("\\spr\\Ui3\\activityguide\\progressbarback.spr", {300, top});
    m_bar = addBar("\\spr\\Ui3\\activityguide\\progressbar.spr", {300, top});
    add(KuiShowSprite::create("\\spr\\npcres\\passerby\\passerby239\\passerby239.spr", {90, 130}, {},
                              {.refreshesClock = true}),
        {}, 1);
    KIniFile file;
    if (file.Load("\\Ui\\Ui3\\uiactivityguide\\activitycalendar.ini")) addAwards(file);
    startUpdates();
    update(0);
    return true;
  }

  void update(float) override {
    constexpr float kFullBar = 1400;  // minutes
    const KUiOnlineAwardInfo info = ask(query::OnlineTime{});
    m_minutes = info.hours * 60 + info.minutes;
    m_time->setText(info.time);
    if (m_bar) m_bar->setScale(std::clamp(static_cast<float>(m_minutes) / kFullBar, 0.0F, 1.0F), 1);
    for (size_t award = 0; award < m_buttons.size(); ++award) {
      if (!m_buttons[award]) continue;
      const bool isReady = m_minutes - info.awards[kAwards[award].slot] >= kAwards[award].minutes;
      m_buttons[award]->setEnabled(isReady);
      m_buttons[award]->title()->setColor(isReady ? kYellow : kGray);
    }
  }

 private:
  Sprite* addBar(const char* picture, Vec2 at) {
    Sprite* const bar = add(Sprite::create(sprFrame(picture, 0)), at, 1);
    bar->setAnchor({0, 0.5f});
    return bar;
  }

  void addAwards(const KIniFile& file) {
    constexpr float kX = 440, kPitch = 42;
    float y = size().height - 160;
    Label* const about = write(coreText("Label_DescInfo"), {kX, y}, 14, kYellow, 0.5f);
    about->setArea({280, 0}, Align::Centre);
    y -= 60;
    for (size_t award = 0; award < m_buttons.size(); ++award, y -= kPitch) {
      const std::string section = "AwardKind" + std::to_string(award);
      const char* const key = file.FindValue(section.c_str(), "Text");
      Button* const button = OlderButton::create("ui/btn_sel.png", "ui/statelan.png", "ui/btn_sel.png");
      button->setSlices(true);
      button->setSize({220, 32});
      button->setTitle(coreText(key ? key : section.c_str()), style(15, kYellow));
      button->setName(section);
      button->whenClicked([this, award] { touchAwardBtnEvent(award); });
      m_buttons[award] = add(button, {kX, y}, 1);
    }
  }

  void touchAwardBtnEvent(size_t award) { ask(request::ClaimAward{static_cast<int>(award), m_minutes}); }

  int m_minutes = 0;
  Label* m_time = nullptr;  // a child, as all below
  Sprite* m_bar = nullptr;
  std::array<Button*, std::size(kAwards)> m_buttons{};
};

}  // namespace

GuidePage* makeAwardPage(engine::Size size) { return make<AwardPage>(size); }
