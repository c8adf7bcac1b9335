/*
 * Shows a fixed NPC's trade options as a store of their own, without the dialogue. Opening it
 * sends a talk request and marks the store as pending; the dialogue that results is handed to
 * OpenPortableShopFrom, which copies its options into menus, closes it and shows the store. From
 * there the selection runs downward: a menu fills the page list, a page fills the goods, and the
 * goods fill the grid. The window is hidden, not destroyed, so the next opening refills the same
 * nodes.
 */
#include "gui/windows/shops/ZELGuiPortableShop.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/SelectableList.h"
#include "gui/kit/TabRow.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/WindowFrame.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "gui/windows/shops/GoodsGrid.h"
#include "gui/windows/shops/ZELGuiNpcTrade.h"
#include "protocol/NpcDialog.h"
#include "protocol/Send.h"

namespace {

constexpr float kLeft = 34, kBottom = 20, kContentWidth = 727, kContentHeight = 356;
constexpr float kPageListWidth = 0.26f * kContentWidth;
constexpr Color3B kActiveText{255, 230, 120}, kPageText{230, 225, 200};

}  // namespace

ZELGuiPortableShop* ZELGameGuiManager::AddPortableShop() {
  return openWindow<ZELGuiPortableShop>({WindowParent::GameScene, zorder::kLowPanel});
}

void ZELGameGuiManager::OpenPortableShop() {
  auto* const shop = window<ZELGuiPortableShop>();
  // A visible store is hidden by the same call. While a request is pending no second one goes out,
  // and the mark is set only if the send succeeded.
  if (shop && shop->isVisible()) {
    shop->hide();
  } else if (!IsPortableShopPending() && send(NpcTalkRequest{.npcId = ZELGuiPortableShop::kNpcId})) {
    setPortableShopPending(true);
  }
}

bool ZELGameGuiManager::OpenPortableShopFrom(ZELGuiNpcDialog* dialog) {
  // The pending mark is cleared before anything can fail, or a dialogue without goods would block
  // each later opening.
  setPortableShopPending(false);
  ZELGuiPortableShop* const shop = dialog ? AddPortableShop() : nullptr;
  // On failure the dialogue is left open and the caller learns that the store didn't take it over.
  if (!shop || !shop->BuildFrom(dialog)) return false;
  dialog->close();
  shop->show();
  return true;
}

bool ZELGuiPortableShop::init() {
  if (!Layer::init()) return false;
  setName("portableShop");
  setVisible(false);
  buildPanel();
  return true;
}

void ZELGuiPortableShop::buildPanel() {
  m_panel = kit::addWindowFrame(*this, {.title = "Tạp hóa", .closeScale = 0.6f}, [this] { hide(); });
  m_pageList = m_panel->add(kit::SelectableList::create({kPageListWidth, kContentHeight},
                                                        {.height = 38,
                                                         .gap = 4,
                                                         .selected = {90, 70, 10, 160},
                                                         .text = {.size = 15, .color = kPageText},
                                                         .textInset = 8},
                                                        [this](int page) { setActivePage(page); }),
                            {kLeft, kBottom}, 2);
  m_pageList->setFill({10, 14, 24, 140});

  // The goods take what the page list leaves: 34 + 189 + 14 puts their left edge at about 237, and
  // the width up to 761 is about 524.
  const float left = kLeft + kPageListWidth + 14;
  const Size size{kLeft + kContentWidth - left, kContentHeight};
  Node* const frame = kit::addFill(*m_panel, {0, 0, 0, 220}, {left, kBottom, size.width, size.height}, 2);
  kit::addBorder(*frame, {184, 138, 0}, 3);
  m_grid = frame->add(GoodsGrid::create({size.width - 16, size.height - 16}, {.columns = 11, .pitch = 46}),
                      {8, 8}, 2);
  m_emptyNotice = kit::addLabel(*frame, "Cửa hàng chưa có mặt hàng nào.",
                                {.size = 15, .color = {170, 170, 170}}, kit::centerOf(*frame));
  m_emptyNotice->setVisible(false);
}

bool ZELGuiPortableShop::BuildFrom(const ZELGuiNpcDialog* dialog) {
  if (!dialog) return false;
  // Menus are gathered aside and replace the old ones only if at least one is usable, so a failed
  // build leaves the earlier content whole.
  std::vector<ShopMenu> menus;
  for (const ZELGuiNpcDialog::stAction& option : dialog->actions) {
    if (option.action != NpcAction::Trade || option.params.empty()) continue;
    ShopMenu menu{shopMenuName(option.labelText), parsePortableShopPages(option.params[0])};
    // An option whose pages can't be parsed into any entry would be an empty tab, so it is
    // dropped. An option without a name borrows that of its first page.
    if (menu.pages.empty()) continue;
    if (menu.name.empty()) menu.name = menu.pages.front().name;
    menus.push_back(std::move(menu));
  }
  if (menus.empty()) return false;
  m_menus = std::move(menus);
  rebuildTabs();
  setActiveMenu(0);
  return true;
}

void ZELGuiPortableShop::show() {
  setVisible(true);
  ZELGameGuiManager::raise(this);
}

void ZELGuiPortableShop::hide() {
  // The buy card is not part of this window, so hiding the store alone would leave it on screen.
  ZELGuiNpcTrade::CloseBuyPopupStatic();
  setVisible(false);
}

void ZELGuiPortableShop::rebuildTabs() {
  constexpr float kUsualWidth = 145, kGap = 6;
  if (m_tabs) m_tabs->removeFromParent();
  std::vector<std::string> names;
  names.reserve(m_menus.size());
  for (const ShopMenu& menu : m_menus) names.push_back(menu.name);
  // The count can't be zero here, because BuildFrom refuses an empty set. Five menus get 733 / 5 -
  // 6 = 140.6 each; four would get 177.25 and are held to 145.
  const float width = std::clamp((kContentWidth + kGap) / names.size() - kGap, 1.f, kUsualWidth);
  const kit::TabStyle style{.open = "UI/comm/common_button_39.png",
                            .closed = "UI/comm/common_button_38.png",
                            .size = {width, 46},
                            .step = {width + kGap, 0},
                            .text = {.size = 14, .color = {220, 220, 220}},
                            .openColor = kActiveText};
  m_tabs = m_panel->add(kit::TabRow::create(names, style, [this](int menu) { setActiveMenu(menu); }),
                        {kLeft + width / 2, 409}, 3);
}

void ZELGuiPortableShop::setActiveMenu(int menu) {
  if (menu < 0 || menu >= std::ssize(m_menus)) return;
  // The index is stored first, since both the page list and setActivePage read the menu through
  // it. The rows must exist before the first page is selected.
  m_activeMenu = menu;
  m_tabs->select(menu);
  rebuildPageList();
  setActivePage(0);
}

void ZELGuiPortableShop::rebuildPageList() {
  m_pageList->clearRows();
  for (const ShopPage& page : m_menus[m_activeMenu].pages) m_pageList->addRow(page.name);
}

void ZELGuiPortableShop::setActivePage(int page) {
  if (m_activeMenu < 0 || page < 0 || page >= std::ssize(m_menus[m_activeMenu].pages)) return;
  m_pageList->select(page);
  // Repaints the labels of all rows, so the one chosen before loses its colour. The new style
  // replaces the old one, which is why the text size is carried over.
  for (int index = 0; index < m_pageList->rows(); ++index)
    for (Node* child : m_pageList->row(index)->children())
      if (auto* const label = dynamic_cast<Label*>(child))
        label->setStyle({.size = label->style().size, .color = index == page ? kActiveText : kPageText});
  // ParseTradeString appends, so the goods of the previous page have to go first.
  m_goods.clear();
  ZELGuiNpcTrade::ParseTradeString(m_goods, m_menus[m_activeMenu].pages[page].trade.c_str());
  rebuildItemGrid();
}

void ZELGuiPortableShop::rebuildItemGrid() {
  m_emptyNotice->setVisible(m_goods.empty());
  m_grid->showGoods(m_goods);
}
