/*
 * Builds the frame of the social window and switches between its tabs. `buildPanel` creates the
 * pages up front, and `setActiveTab` then shows the one that belongs to the tab and brings it up
 * to date. Family and guild share a page, whose content follows `m_activeTab`. Other code can open
 * or close the window through `toggle`, which relies on `showing` to tell whether a given tab is
 * on display.
 */
#include "gui/windows/social/ZELGuiWorldConn.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/WindowFrame.h"
#include "gui/windows/social/SocialParts.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

using namespace social;

namespace {
// Indexed by `TabType`, so the order must be that of the enum.
const std::vector<std::string> kTabTitles{"Hảo Hữu", "Gia Tộc", "Bang Hội", "Sư Môn", "Quốc Gia"};
}

ZELGuiWorldConn* ZELGameGuiManager::AddWorldConn(CChatChannel*) {
  return openWindow<ZELGuiWorldConn>({WindowParent::RunningScene, zorder::kPanel});
}

bool ZELGuiWorldConn::init() {
  if (!Layer::init()) return false;
  // Opening the window only creates it; it stays hidden until `show`.
  setVisible(false);
  buildPanel();
  return true;
}

void ZELGuiWorldConn::buildPanel() {
  m_panel = kit::addWindowFrame(*this,
                                {.picture = "UI/UIcommon_01/background_big_02.png",
                                 .size = kPanelSize,
                                 .screenShare = 1,
                                 .titleColor = kHeadingColor,
                                 .titleOutline = 2,
                                 .titleAt = Vec2{kPanelSize.width / 2, 568},
                                 .closeAt = Vec2{1000, 568}},
                                [this] { hide(); });
  m_titleLabel = m_panel->child<Label>("title");

  kit::TabStyle style = tabStyle({146, 46});
  style.upsideDown = true;
  // The x is 515 - 2 * 146 = 223, the centre of the first of five adjoining tabs when the row is
  // centred in the panel.
  m_tabs = m_panel->add(
      kit::TabRow::create(kTabTitles, style, [this](int tab) { setActiveTab(static_cast<TabType>(tab)); }),
      {kPanelSize.width / 2 - 2 * style.size.width, 37}, 2);

  buildGroupContent();
  buildFriendContent();
  buildCountryContent();
  m_placeholderLabel =
      kit::addTextArea(*m_panel, "", {.size = 16, .color = {200, 200, 200}},
                       {kPanelSize.width / 2, (kTop + kBottom) / 2}, {kPanelSize.width - 100, 200});
  // Has to come last, because it uses the pages, the tab row and both labels created above.
  setActiveTab(TabType::Union);
}

void ZELGuiWorldConn::toggle(TabType tab) {
  // A window that is open on another tab is not hidden but switched to this one.
  if (ZELGuiWorldConn* const window = showing(tab))
    window->hide();
  else
    ZELGameGuiManager::getInstance()->AddWorldConn()->show(tab);
}

void ZELGuiWorldConn::show(TabType tab) {
  setVisible(true);
  setActiveTab(tab);
}

void ZELGuiWorldConn::hide() {
  setVisible(false);
  closeMenuAndPrompt();
}

void ZELGuiWorldConn::setActiveTab(TabType tab) {
  // Set before the pages are refreshed, since `shownKind` derives guild or family from it.
  m_activeTab = tab;
  const std::string& title = kTabTitles[static_cast<size_t>(tab)];
  m_titleLabel->setText(title);
  m_tabs->select(static_cast<int>(tab));
  m_friendPage->setVisible(tab == TabType::Friend);
  m_unionSeptPage->setVisible(tab == TabType::Sept || tab == TabType::Union);
  m_placeholderLabel->setVisible(tab == TabType::Mentorship);
  m_countryPage->setVisible(tab == TabType::Country);
  switch (tab) {
    case TabType::Friend: setFriendSubTab(m_friendSubTab); break;
    case TabType::Sept:
    case TabType::Union:
      refreshGroupUI(shownKind());
      m_memberList->scrollTo(0);
      break;
    case TabType::Mentorship:
      m_placeholderLabel->setText(title + "\n\nChức năng này đang phát triển.");
      break;
    case TabType::Country: enterCountryPage(); break;
  }
}

ZELGuiWorldConn* ZELGuiWorldConn::showing(TabType tab) {
  auto* const window = ZELGameGuiManager::getInstance()->window<ZELGuiWorldConn>();
  // The window is null until it is first opened; a hidden one keeps its last tab, so visibility is
  // tested too.
  return window && window->isVisible() && window->m_activeTab == tab ? window : nullptr;
}

SocialTies& ZELGuiWorldConn::ties() { return ZELGameScene::getMainPlayer()->social(); }

std::string ZELGuiWorldConn::mainPlayerName() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // Without a main player the name is empty.
  return player ? player->m_name : "";
}
