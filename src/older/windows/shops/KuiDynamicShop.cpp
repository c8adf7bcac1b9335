#include "older/windows/shops/KuiDynamicShop.h"

#include "core/settings/KTabFile.h"
#include "core/text/Translate.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/items/KuiItemdesc.h"
#include "older/windows/items/MoneyText.h"
#include "older/windows/kit/AmountBox.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/shops/KuiShop.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KBuySell.h"
#include "older/world/items/Places.h"
#include "older/world/items/ShopPages.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr int kPopupTag = 1001, kBoxTag = 1005;
constexpr int kColumns = 3, kRows = 4, kOnPage = kColumns * kRows;
constexpr int kMostTabs = 13;
constexpr engine::Color3B kNameColor{218, 165, 32}, kCaptionColor{255, 168, 94}, kPriceColor{85, 255, 145};

std::string plain(const char* name) { return "\\spr\\ui3\\older\\market" + std::string(name) + ".spr"; }

}  // namespace

KuiDynamicShop::~KuiDynamicShop() = default;

KuiDynamicShop* KuiDynamicShop::create(int firstTab) {
  using namespace panelSize;
  return make<KuiDynamicShop>(firstTab, Style{.panel = plain(""),
                                              .tab = plain("_tab"),
                                              .card = "",
                                              .buy = plain("_buy"),
                                              .at = {W / 2 - 216, H / 2 + 30},
                                              .firstTab = {56, 58},
                                              .tabStep = {72, 26},
                                              .tabsInRow = 5,
                                              .firstCell = {90, 126},
                                              .cellStep = {110, 80},
                                              .cell = 52,
                                              .balanceAt = {28, 24},
                                              .pageAt = {325, 54},
                                              .close = {plain("_close"), {200, 24}},
                                              .previous = {plain("_arrow"), {290, 54}},
                                              .next = {plain("_arrow"), {360, 54}}});
}

bool KuiDynamicShop::init(int firstTab, const Style& style) {
  if (!OlderDialog::init({.panel = style.panel, .at = style.at, .movable = true})) return false;
  m_style = style;
  m_balance = addText("", style.balanceAt, static_cast<float>(__FontSize));
  m_balance->setStyle(olderText(kRed));
  m_balance->setAnchor({0, 0.5f});
  if (!style.card.empty())
    addText(coreText("G_STRING_XU_MARKET"), style.balanceAt - Vec2{80, 0}, static_cast<float>(__FontSize),
            kYellow)
        ->setAnchor({0, 0.5f});
  m_pageText = addText("", style.pageAt, static_cast<float>(__FontSize), kYellow);
  addTabs();
  const auto add = [this](const Style::Key& key, const char* name, std::function<void()> pressed) {
    Button* const button = addButton(key.sprite, key.at, std::move(pressed));
    if (button) button->setName(name);
    return button;
  };
  add(style.close, "close", [this] { buttonCallBackFunc(); });
  Button* const previous = add(style.previous, "previous", [this] { backCallBackFunc(); });
  if (previous && style.previous.sprite == style.next.sprite) previous->setFlip(true, false);
  add(style.next, "next", [this] { nextCallBackFunc(); });
  if (style.card.empty())
    add({style.buy, {200, 54}}, "buy", [this] {
      if (m_chosen) return buy(m_chosen->object.index, 1);
      showBox(coreText("Item_Miss_Error"));
    });
  ask(request::AskTaskValue{TaskValue::kBattlePoints});
  SellSortChange(std::max(firstTab, 0));
  return true;
}

void KuiDynamicShop::addTabs() {
  KTabFile table;
  if (!table.Load("\\settings\\Marketshop\\type.txt")) return;
  const std::string normal = sprFrame(m_style.tab, 0), pressed = sprFrame(m_style.tab, 1);
  for (int i = 0; i < std::min(table.GetHeight() - 1, kMostTabs); ++i) {
    char title[80] = "";
    Tab tab;
    table.GetString(i + 2, "shopname", "", title, sizeof title);
    table.GetInteger(i + 2, "shopid", -1, &tab.shop);
    const int column = i % m_style.tabsInRow, row = i / m_style.tabsInRow;
    const Vec2 at{m_style.firstTab.x + m_style.tabStep.x * static_cast<float>(column),
                  panel().size().height - m_style.firstTab.y - m_style.tabStep.y * static_cast<float>(row)};
    tab.key = panel().add(OlderButton::create(normal, pressed), at, 1);
    tab.key->setTitle(translate(title), olderText(kWhite, 14));
    tab.key->title()->shrinkToWidth(tab.key->size().width - 8);
    tab.key->whenClicked([this, i] { SellSortChange(i); });
    m_tabs.push_back(tab);
  }
}

void KuiDynamicShop::SellSortChange(int number) {
  if (!g_pCoreShell || number < 0 || number >= static_cast<int>(m_tabs.size())) return;
  for (size_t i = 0; i < m_tabs.size(); ++i)
    m_tabs[i].key->title()->setColor(static_cast<int>(i) == number ? kYellow : kWhite);
  m_shop = m_tabs[static_cast<size_t>(number)].shop;
  ask(request::OpenMarket{m_shop});
  m_goods.clear();
  std::vector<KUiShopPageItem> goods(
      static_cast<size_t>(std::max(0, g_pCoreShell->GetDataDynamicShop(m_shop, nullptr, 0))));
  if (!goods.empty()) g_pCoreShell->GetDataDynamicShop(m_shop, goods.data(), static_cast<int>(goods.size()));
  for (const KUiShopPageItem& good : goods)
    if (good.kind) m_goods.push_back(good.index);
  SetPage(0);
}

int KuiDynamicShop::pages() const {
  return std::max(1, (static_cast<int>(m_goods.size()) + kOnPage - 1) / kOnPage);
}

void KuiDynamicShop::SetPage(int page) {
  if (page < 0 || page >= pages()) return;
  m_page = page;
  m_chosen = nullptr;
  removeChild(kPopupTag);
  m_pageText->setText(std::to_string(page + 1) + "/" + std::to_string(pages()));
  if (m_cells) m_cells->removeFromParent();
  m_cells = panel().add(make<Node>(), {0, panel().size().height}, 1);
  for (int i = 0; i < kOnPage; ++i) {
    const int column = i % kColumns, row = i / kColumns, number = page * kOnPage + i;
    const Vec2 at{m_style.firstCell.x + m_style.cellStep.x * static_cast<float>(column),
                  -m_style.firstCell.y - m_style.cellStep.y * static_cast<float>(row)};
    if (!m_style.card.empty()) m_cells->add(Sprite::create(sprFrame(m_style.card, 0)), at);
    if (number >= static_cast<int>(m_goods.size())) continue;
    const int goods = m_goods[static_cast<size_t>(number)];
    if (isOffered(BuySell->GetItemIndex(m_shop, goods))) addGoods(goods, at);
  }
}

void KuiDynamicShop::addGoods(int column, Vec2 at) {
  const KItem* const item = BuySell->GetItemidx(BuySell->GetItemIndex(m_shop, column));
  if (!item) return;
  KUiItemdObject object;
  object.kind = UiObject::kShopGoods;
  object.index = column;
  const float size = m_style.cell;
  const bool hasCard = !m_style.card.empty();
  const Vec2 corner = hasCard ? at - Vec2{95, 24} : at - Vec2{size / 2, size / 2};
  OlderCell* const cell = m_cells->add(OlderCell::create(object, {size, size}), corner, 1);
  cell->setAnchor({0, 0});
  cell->setName("goods_" + std::to_string(column));
  cell->whenClicked([this, cell] {
    moveChoice(m_chosen, cell);
    removeChild(kPopupTag);
    addChild(createGoodsPopup(m_shop, cell->tapped(), [] {}), 2, kPopupTag);
  });
  if (!hasCard) return;

  const auto addLine = [&](const std::string& text, Vec2 from, engine::Color3B color, float width,
                           Vec2 anchor) {
    Label* const label = m_cells->add(Label::create(text, olderText(color, 12)), at + from, 1);
    label->setAnchor(anchor);
    label->shrinkToWidth(width);
  };
  addLine(translate(item->Name.c_str()), {0, 34}, kNameColor, 190, {0.5f, 0.5f});
  const std::string price = moneyText(item->Price, item->PriceCurrency);
  addLine(coreText("Label_Base_Price"), {-36, 13}, kCaptionColor, 60, {0, 0.5f});
  addLine(coreText("Lable_Present_Price"), {-36, -4}, kCaptionColor, 60, {0, 0.5f});
  addLine(price, {92, 13}, kPriceColor, 66, {1, 0.5f});
  addLine(price, {92, -4}, kGreen, 66, {1, 0.5f});
  if (const int number = BuySell->goodsNumber(BuySell->GetItemIndex(m_shop, column)))
    addLine(coreText("G_ITEM_35", number), {-95, -35}, kGreen, 120, {0, 0.5f});
  Button* const key = m_cells->add(OlderButton::create(sprFrame(m_style.buy, 0), sprFrame(m_style.buy, 1)),
                                   at + Vec2{68, -30}, 1);
  key->setName("buy_" + std::to_string(column));
  key->whenClicked([this, column] { askCount(column); });
}

void KuiDynamicShop::askCount(int column) {
  if (child(kBoxTag)) return;
  addChild(AmountBox::create({.title = coreText("ITEM_DESC_QUANTITY"), .maxLength = 3, .text = "1"},
                             [this, column](const AmountBox::Answer& answer) {
                               if (answer) buy(column, static_cast<int>(std::max(answer->number(), 1u)));
                             }),
           6, kBoxTag);
}

void KuiDynamicShop::buy(int column, int count) { ask(request::BuyGoods{column, count}); }

void KuiDynamicShop::update(float) { m_balance->setText(std::to_string(ask(query::Xu{})) + " Xu"); }
