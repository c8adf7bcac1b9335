#include "older/windows/guide/KuiCometoMap.h"

#include <algorithm>

#include "core/UiSound.h"
#include "core/text/Translate.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"

namespace {

GuidePage* makeMaps(engine::Size size) {
  constexpr int kChinese = 1;
  return makeMapPage(size, _clientlanguage == kChinese ? "\\Ui\\Ui3\\uiactivityguide\\recommendmap.ini"
                                                       : "\\Ui\\Ui3\\uiactivityguide\\recommendmap_vn.ini");
}
GuidePage* makeEvents(engine::Size size) { return makeEventPage(size, "\\settings\\task\\tasklist.ini"); }

constexpr KuiCometoMap::Page kPages[] = {{"Btn_Event_GetOnline", makeAwardPage},
                                         {"Btn_Event_Teleport", makeMaps, false},
                                         {"Btn_Event_EventAnnounce", makeEvents},
                                         {"Btn_Event_TopServer", makeRankingPage},
                                         {"Btn_Event_WarReport", makeBattlePage}};
constexpr engine::Color3B kShown{255, 255, 0};

}  // namespace

const KuiCometoMap::Edition kGuide{"ui/selcolor.png", kPages};

bool KuiCometoMap::init(const Edition& edition) {
  constexpr Size kPanel{656, 460};
  if (!OlderDialog::init({.panel = edition.panel, .size = kPanel, .movable = true})) return false;
  const std::span<const Page> pages = m_pages = edition.pages;
  m_rankings.ArrangeDefaultData();
  const Size size = panel().size();
  Sprite* const ground = panel().add(Sprite::create("ui/calendarpage.png"), {19, 14});
  ground->setAnchor({});
  constexpr const char* kTab = "\\spr\\Ui3\\activityguide\\pagebutton.spr";
  float x = 24;
  for (size_t i = 0; i < pages.size(); ++i) {
    m_buttons.push_back(nullptr);
    if (!pages[i].hasButton) continue;
    Button* const tab = OlderButton::create(sprFrame(kTab, 0), sprFrame(kTab, 1));
    tab->setTitle(coreText(pages[i].title), {.size = 14, .font = _language_FontPath});
    tab->setSlices(true);
    tab->setSize({std::max(80.0F, tab->title()->size().width + 20), 24});
    tab->whenClicked([this, i] { showPage(i); });
    tab->setName(pages[i].title);
    m_buttons.back() = panel().add(tab, {x + tab->size().width / 2, size.height - 34}, 2);
    x += tab->size().width + 5;
  }
  if (Button* const close = addButton("\\spr\\Ui3\\activityguide\\closebutton.spr",
                                      {size.width - 66, size.height - 34}, [this] { buttonCallBackFunc(); }))
    close->setName("close");
  if (!sprFrame("\\spr\\Ui3\\activityguide\\gameicon.spr", 0).empty())
    panel().add(Sprite::create("ui/logo.png"), {(x + size.width - 110) / 2, size.height - 34}, 1);
  const auto first = std::ranges::find(pages, true, &Page::hasButton);
  if (first != pages.end()) showPage(static_cast<size_t>(first - pages.begin()));
  return true;
}

void KuiCometoMap::showPage(size_t page) {
  if (m_page) m_page->removeFromParent();
  m_page = panel().add(m_pages[page].make(panel().size()), {}, 1);
  m_page->setRankings(m_rankings);
  for (size_t i = 0; i < m_buttons.size(); ++i)
    if (m_buttons[i]) m_buttons[i]->title()->setColor(i == page ? kShown : kWhite);
}

void KgameWorld::huodongCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  if (!Player[1].CheckTrading()) open(slot::kGuide, KuiCometoMap::create(kGuide));
}

void KgameWorld::NewRankArrive(unsigned list, KRankMessage* rows) {
  auto* const guide = dialog<KuiCometoMap>(slot::kGuide);
  if (guide && rows && list)
    guide->rankings().NewRankArrive(static_cast<int>(list >> 16), {rows, list & 0xFFFF});
}
