/*
 * Builds the guide from an Edition, with a button for each page that has a place for one, and
 * shows one page at a time in the panel. showPage drops the old page, makes the new one, hands it
 * the rankings and takes the ground's picture and tint from it. The store belongs to the dialog,
 * so the rankings stay when the page changes. KgameWorld opens the dialog and passes arriving rows
 * to its store.
 */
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
#include "older/world/shell/PlayerTexts.h"

namespace {

GuidePage* makeMaps(engine::Size size) {
  return makeMapPage(size, _clientlanguage == kChinese ? "\\Ui\\Ui3\\uiactivityguide\\recommendmap.ini"
                                                       : "\\Ui\\Ui3\\uiactivityguide\\recommendmap_vn.ini");
}
GuidePage* makeEvents(engine::Size size) { return makeEventPage(size, "\\settings\\task\\tasklist.ini"); }

// The second page has no buttonX, so it gets no button and can't be the one shown first;
// showPage(1) still reaches it.
constexpr KuiCometoMap::Page kPages[] = {{"Btn_Event_GetOnline", makeAwardPage, 70},
                                         {"Btn_Event_Teleport", makeMaps},
                                         {"Btn_Event_EventAnnounce", makeEvents, 280},
                                         {"Btn_Event_TopServer", makeRankingPage, 385},
                                         {"Btn_Event_WarReport", makeBattlePage, 490}};
using namespace panelSize;
constexpr PanelLength kButtonsY = H - 45;
constexpr PanelPlace kGround{19, 23}, kClose{W / 2, 13}, kLogo{30, H - 90}, kTitle{W / 2, H - 18};
constexpr engine::Color3B kShown{255, 255, 0};

}  // namespace

const KuiCometoMap::Edition kGuide{"ui/selcolor.png",
                                   "\\spr\\Ui3\\activityguide\\closebutton.spr",
                                   1,
                                   "\\spr\\Ui3\\activityguide\\gameicon.spr",
                                   "",
                                   kPages};

bool KuiCometoMap::init(const Edition& edition) {
  if (!OlderDialog::init({.panel = edition.panel, .movable = true})) return false;
  const std::span<const Page> pages = m_pages = edition.pages;
  // Comes before the first showPage, since a page may read the rankings as soon as it gets them.
  m_rankings.ArrangeDefaultData();
  const Size size = panel().size();
  m_ground = panel().add(Sprite::create("ui/calendarpage.png"), kGround.on(size));
  m_ground->setAnchor({});
  // Null keeps the place of a page without a button, so that an index means the same page in
  // m_buttons and m_pages.
  for (size_t i = 0; i < pages.size(); ++i)
    m_buttons.push_back(pages[i].buttonX > 0 ? addPageButton(i) : nullptr);
  if (OlderButton* const close = addButton(edition.close, kClose, [this] { buttonCallBackFunc(); })) {
    close->setScale(edition.closeScale);
    close->setName("close");
  }
  // Of an .spr the first frame is taken; another name is used as the picture itself, and an empty
  // one adds no logo.
  if (const std::string logo =
          std::string(edition.logo).ends_with(".spr") ? sprFrame(edition.logo, 0) : edition.logo;
      !logo.empty())
    panel().add(Sprite::create(logo), kLogo.on(size), 1)->setAnchor({});
  if (*edition.title) addText(coreText(edition.title), kTitle, 20);
  const auto first = std::ranges::find_if(pages, [](const Page& page) { return page.buttonX > 0; });
  if (first != pages.end()) showPage(static_cast<size_t>(first - pages.begin()));
  return true;
}

Button* KuiCometoMap::addPageButton(size_t page) {
  constexpr const char* kPicture = "\\spr\\Ui3\\activityguide\\pagebutton.spr";
  // Buttons at 280, 385 and 490 are 105 apart, so one of 103 leaves a gap of 2.
  constexpr float kLeast = 80, kMost = 103;  // between two pages
  OlderButton* const button =
      addButton(kPicture, {m_pages[page].buttonX, kButtonsY}, [this, page] { showPage(page); });
  if (!button) return nullptr;
  button->setTitle(coreText(m_pages[page].title), {.size = 14, .font = _language_FontPath});
  button->title()->shrinkToWidth(kMost - 6);
  button->setSlices(true);
  // A title 70 wide gives 90; one of 97, the most after shrinking, would give 117 and is cut to
  // 103.
  button->setSize({std::clamp(button->title()->size().width + 20, kLeast, kMost), 20});
  button->setName(m_pages[page].title);
  return button;
}

void KuiCometoMap::showPage(size_t page) {
  if (m_page) m_page->removeFromParent();
  m_page = panel().add(m_pages[page].make(panel().size()), {}, 1);
  m_page->setRankings(m_rankings);
  m_ground->setPicture(m_page->groundPicture());
  const Color4B tint = m_page->groundTint();
  m_ground->setColor({tint.r, tint.g, tint.b});
  m_ground->setOpacity(tint.a);
  for (size_t i = 0; i < m_buttons.size(); ++i)
    if (m_buttons[i]) m_buttons[i]->title()->setColor(i == page ? kShown : kWhite);
}

void KgameWorld::huodongCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  if (!Player[1].CheckTrading()) open(slot::kGuide, KuiCometoMap::create(kGuide));
}

// `list` holds the ranking's id in the high 16 bits and the number of rows in the low 16:
// 0x00050003 is three rows of ranking 5. Rows that arrive with the guide closed are dropped.
void KgameWorld::NewRankArrive(unsigned list, KRankMessage* rows) {
  auto* const guide = dialog<KuiCometoMap>(slot::kGuide);
  if (guide && rows && list)
    guide->rankings().NewRankArrive(static_cast<int>(list >> 16), {rows, list & 0xFFFF});
}
