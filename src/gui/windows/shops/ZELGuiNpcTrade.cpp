/*
 * Runs the window of a trading NPC, from opening and docking it to showing pages of goods and
 * sending repair requests. The manager opens the window and sets its mode; SetParam then splits
 * the option's parameters into pages, a sell list and a repair list, and SetPage parses one page
 * at a time for the grid. The mode must be set before SetParam, since it decides which parameter
 * is the title. Controls are looked up in a layout file and may be missing, so their users check
 * for null.
 */
#include "gui/windows/shops/ZELGuiNpcTrade.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/TabRow.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/bag/BagDocking.h"
#include "gui/windows/shops/Deals.h"
#include "gui/windows/shops/GoodsGrid.h"
#include "protocol/Send.h"
#include "protocol/Shops.h"

namespace {

enum ControlTag { kTitle = 1, kListArea = 2, kTabBar = 3, kRepairOne = 100, kRepairAll = 101 };

constexpr uint32_t kFirstStarterGear = 690, kLastStarterGear = 694;
constexpr char kTabPicture[] = "UI/CommonUI/tab2_btn_N.png";

// With the anchor in the top left corner, the given point is that corner and the node extends down
// and to the right.
void placeByTopLeft(Node& node, Vec2 at, Size size) {
  node.setAnchor({0, 1});
  node.setPosition(at);
  node.setSize(size);
}

void setUpButton(Button* button, std::function<void()> onClick) {
  if (!button) return;
  button->whenClicked(std::move(onClick));
  // A button that already has a picture from the layout keeps it; only a bare one gets the common
  // look.
  if (button->child("picture")) return;
  button->setPictures("UI/UIcommon/Button_B5_1.png", "UI/UIcommon/Button_B5_3.png");
  button->setSlices(true);
}

}  // namespace

ZELGuiNpcTrade* ZELGameGuiManager::AddNpcTrade(unsigned repair) {
  deal::closeBeside(deal::Shop);
  auto* const shop = openWindow<ZELGuiNpcTrade>(
      {WindowParent::None}, std::string(repair ? "gui/npcrepairtradedialog.xml" : "gui/npctradedialog.xml"));
  if (!shop) return nullptr;
  // Docking happens just when the window is newly attached, so a repeated call leaves a shop that
  // is already on screen, and the bag, where they are.
  if (!shop->parent()) {
    attach(shop);
    bag::showRightOf(shop->ArtRightEdgeX());
  }
  // The mode comes first, because the default title is chosen from it.
  shop->mode = static_cast<ZELGuiNpcTrade::Mode>(repair);
  shop->RefreshRepairMoney();
  shop->setVisible(true);
  return shop;
}

bool ZELGuiNpcTrade::init(const std::string& layoutFile) {
  if (!ZELGuiDialog::init(layoutFile)) return false;
  setName("npcShop");
  Node* const panel = layout();
  // Without a panel the window still counts as created; its control pointers stay null.
  if (!panel) return true;
  kit::addBackground(*panel, "UI/operation1/Opration1_background_01.png");
  panel->setScale(1.2f);
  panel->setAnchor({0, 0.5f});
  panel->setPosition({0, kit::screenCenter().y});
  kit::addButton(
      *panel, {.picture = "UI/CommonUI/btn9_1_btn.png", .name = "close"},
      {panel->size().width - 2, panel->size().height - 15}, [this] { close(); }, 100)
      ->setScale(0.6f);

  m_title = getLabel(kTitle);
  if (m_title) {
    m_title->setStyle({.size = 17, .color = kit::kTitleColor, .outline = 1});
    m_title->setArea(m_title->size(), Align::Center, Align::Center);
    m_title->setShrink(true);
  }
  if (Panel* const area = getLayout(kListArea)) {
    placeByTopLeft(*area, {25, 395}, {320, 320});
    m_grid = area->add(
        GoodsGrid::create(area->size(), {.columns = 7, .pitch = 45, .left = 2, .fillsLastRow = true}), {});
  }
  m_tabBar = getLayout(kTabBar);
  if (m_tabBar) placeByTopLeft(*m_tabBar, {25, 80}, {320, 40});
  setUpButton(getButton(kRepairOne), [this] { onRepairOneClicked(); });
  // Repairing everything sends a request at once, so a double click must not send it twice. The
  // single repair only shows the bag and a hint.
  setUpButton(getButton(kRepairAll), kit::oncePerDoubleClick([this] { onRepairAllClicked(); }));
  return true;
}

void ZELGuiNpcTrade::close() {
  ZELGameGuiManager* const manager = ZELGameGuiManager::getInstance();
  closeBuyPopup();
  ZELGuiDialog::close();
  // Forgets the window only if it is still the registered one, so closing an old window can't drop
  // its successor.
  if (manager->window<ZELGuiNpcTrade>() == this) manager->forgetWindow<ZELGuiNpcTrade>();
}

// Covers removal that doesn't go through close(), which would otherwise leave the buy card behind.
void ZELGuiNpcTrade::onExit() {
  closeBuyPopup();
  ZELGuiDialog::onExit();
}

void ZELGuiNpcTrade::SetParam(const std::vector<std::string>& params) {
  // A missing parameter reads as an empty text, so a short list needs no checks below.
  const auto param = [&](size_t index) { return index < params.size() ? params[index].c_str() : ""; };
  closeBuyPopup();
  m_goods.clear();
  m_sellList.clear();
  m_repairList.clear();
  m_pages = parseShopPages(param(0));
  rebuildTabs();
  // SetPage redraws the grid itself. Without pages it would return early and the old goods would
  // stay visible, so the emptied list is drawn directly.
  if (m_pages.empty()) {
    updateTable();
  } else {
    SetPage(0);
  }
  ParseTradeString(m_sellList, param(1));
  if (repairs()) ParseTradeString(m_repairList, param(2));
  // The repair list takes index 2 in a repair shop and pushes the title to 3. An absent or empty
  // title leaves the mode's default in place.
  const size_t titleIndex = repairs() ? 3 : 2;
  if (m_title && titleIndex < params.size() && !params[titleIndex].empty())
    m_title->setText(params[titleIndex]);
}

void ZELGuiNpcTrade::rebuildTabs() {
  if (!m_tabBar) return;
  if (m_tabs) m_tabs->removeFromParent();
  std::vector<std::string> labels;
  labels.reserve(m_pages.size());
  for (const ShopPage& page : m_pages) labels.push_back(page.name);
  constexpr float kUsualWidth = 60, kGap = 2;
  const float pages = std::max(static_cast<float>(m_pages.size()), 1.f);
  // Tabs shrink to fit the bar but don't grow past their usual width. In a bar 320 wide, 8 pages
  // get 322 / 8 - 2 = 38.25 each, while 3 pages would get about 105 and are held to 60.
  const float width = std::clamp((m_tabBar->size().width + kGap) / pages - kGap, 1.f, kUsualWidth);
  const kit::TabStyle style{.open = kTabPicture,
                            .closed = kTabPicture,
                            .size = {width, 25},
                            .step = {width + kGap, 0},
                            .upsideDown = true,
                            .text = {.size = 14, .color = kWhite},
                            .openColor = kYellow};
  m_tabs = m_tabBar->add(kit::TabRow::create(labels, style, [this](int page) { SetPage(page); }),
                         {style.size.width / 2, m_tabBar->size().height / 2});
}

// An index out of range changes nothing, so the page shown before stays.
void ZELGuiNpcTrade::SetPage(int page) {
  if (page < 0 || page >= std::ssize(m_pages)) return;
  m_goods.clear();
  ParseTradeString(m_goods, m_pages[page].trade.c_str());
  if (m_tabs) m_tabs->select(page);
  updateTable();
}

void ZELGuiNpcTrade::AddBuyPage(const char*, const char* tradeString) {
  m_pages.push_back({"", tradeString ? tradeString : ""});
}

void ZELGuiNpcTrade::AddBuyObject(const _ObjectBase* row, int32_t count, int32_t level) {
  if (row) m_goods.push_back({row, count, level});
}

void ZELGuiNpcTrade::updateTable() {
  if (m_grid) m_grid->showGoods(m_goods);
}

void ZELGuiNpcTrade::RefreshRepairMoney() {
  const bool byGold = mode == Mode::RepairByGold || mode == Mode::GoldRepairRequest;
  if (m_title) m_title->setText(byGold ? "Mua bán & sửa chữa" : "Mua bán");
}

float ZELGuiNpcTrade::ArtRightEdgeX() const {
  // The panel is scaled, so its width has to be converted to world coordinates before it can be
  // compared with the screen.
  return layout() ? layout()->toWorld({layout()->size().width, 0}).x : 0;
}

void ZELGuiNpcTrade::keepClearOfShop(ZELGuiDialog& window) {
  const auto* const shop = ZELGameGuiManager::getInstance()->window<ZELGuiNpcTrade>();
  Node* const panel = window.layout();
  if (!shop || !shop->parent() || !panel) return;
  if (shop->ArtRightEdgeX() > kit::screenCenter().x) return;  // it was dragged away from the left edge
  const float left = panel->toWorld({}).x, width = panel->toWorld({panel->size().width, 0}).x - left;
  constexpr float kGap = 12;  // the shop's close key sticks out
  // The wanted edge is capped so that the window doesn't run off the right side. On a screen 800
  // wide, a window 500 wide goes no further than 300, even if it then overlaps the shop.
  const float wanted = std::min(shop->ArtRightEdgeX() + kGap, kit::screenSize().width - width);
  // Moves only to the right; a window that is already clear keeps its place.
  if (left < wanted) panel->setPosition(panel->position() + Vec2{wanted - left, 0});
}

void ZELGuiNpcTrade::ParseTradeString(GoodsList& list, const char* text) {
  if (text) appendGoods(list, text, ZELTableManager::getInstance()->objects);
}

// Starter gear is refused here with a notice and no request is sent. The range includes both ends.
bool ZELGuiNpcTrade::RepairItem(uint32_t itemId, uint32_t baseId) {
  if (baseId >= kFirstStarterGear && baseId <= kLastStarterGear) {
    ZELGameGuiManager::showToast("Trang bị tân thủ không thể sửa chữa!");
    return false;
  }
  return sendRepair(itemId);
}

void ZELGuiNpcTrade::onRepairOneClicked() {
  bag::showRightOf(ArtRightEdgeX());
  ZELGameGuiManager::showToast("Chạm vào món đồ trong hành trang rồi bấm \"Sửa\"");
}

void ZELGuiNpcTrade::onRepairAllClicked() { sendRepair(RepairRequest::kEverything); }

bool ZELGuiNpcTrade::sendRepair(uint32_t itemId) const {
  // Only GoldRepairRequest uses the separate gold message; RepairByGold goes out as an ordinary
  // repair request, like the other modes.
  if (mode == Mode::GoldRepairRequest) return send(RepairByGoldRequest{.value = itemId});
  return send(RepairRequest{.itemId = itemId});
}
