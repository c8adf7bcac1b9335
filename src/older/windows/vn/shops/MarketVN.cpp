/*
 * Shows the market, where each of the goods has a card with its prices and a key to buy it.
 * arrange gives all goods a page and a cell, showPage lays out the empty cards, and addGoods then
 * writes on the card of its cell. The key leads to askCount, whose answer is passed to buy. Cards
 * and cells are placed by the same steps from the grid's corner, so they have to be changed
 * together.
 */
#include <array>

#include "core/UiSound.h"
#include "core/text/Translate.h"
#include "older/windows/items/MoneyText.h"
#include "older/windows/kit/AmountBox.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/shops/KuiDynamicShop.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/KBuySell.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using namespace panelSize;

// The first is for the name on a card, the second for the captions, the third for the upper price.
constexpr engine::Color3B kNameColor{218, 165, 32}, kTitleColor{255, 168, 94}, kPriceColor{85, 255, 145};
constexpr int kColumns = 3, kRows = 4, kOnPage = kColumns * kRows, kBoxTag = 1005;

KuiDynamicShop::Style style() {
  return {.panel = "\\spr\\ui3\\uidynamicshop\\main1.spr",
          .at = {W / 2, H / 2 + 20},
          .anchor = {0.5f, 0.5f},
          .gridCorner = {60, H - 166},
          .close = {"\\ui\\dynamicshop\\btn_close.spr", {W / 2, 15}},
          .previous = {"\\ui\\dynamicshop\\btn_prev.spr", {440, 432}},
          .next = {"\\ui\\dynamicshop\\btn_next.spr", {580, 432}}};
}
constexpr PanelPlace kBalanceTitle{25, 434};
KuiDynamicShop::Head head() {
  return {.tab = "\\spr\\ui3\\uidynamicshop\\menu.spr",
          .firstTab = {75, H - 66},
          .tabsInRow = 7,
          .mostTabs = 13,
          .indent = 1,
          .tabLetters = 16,
          .balance = {105, 434}};
}
// From the grid's corner.
constexpr Vec2 kCard{65, 1}, kStep{205, -95};
constexpr Rect kGoods{-30, -24, 49, 49};
// On a card. Both prices have a caption at their left.
constexpr PanelPlace kName{W / 2, H - 10}, kPriceTitle{W / 4 + 15, H / 2 + 12},
    kPrice{W / 4 + 140, H / 2 + 12}, kNumber{W / 4 - 44, H / 2 - 35}, kBuy{171, 16};
constexpr float kPriceStep = 17;

// Rows go down while y grows upwards, hence the negative step. Column 2 in row 1 gives {410, -95},
// which puts the card at {475, -94} from the grid's corner.
Vec2 stepsTo(int x, int y) { return {kStep.x * static_cast<float>(x), kStep.y * static_cast<float>(y)}; }

}  // namespace

// Each of its goods has a card with its name, its price and a key to buy it.
class KuiDynamicShopVN : public KuiDynamicShop {
 public:
  bool init(int firstTab) {
    // The common part comes first: it takes the style and the head, and the line added below needs
    // the finished panel.
    if (!KuiDynamicShop::init(firstTab, style(), head())) return false;
    addLine(coreText("G_STRING_XU_MARKET"), kBalanceTitle, kYellow);
    return true;
  }

 private:
  void arrange() override;
  void showPage() override;
  void addGoods(const KUiShopPageItem&) override;
  void askCount(int column, const std::string& title);

  std::array<WeakPtr<Sprite>, kOnPage> m_cards;
};

// Fills row by row. Number 17 goes to page 17 / 12 = 1, column 17 % 3 = 2 and row 5 / 3 = 1.
void KuiDynamicShopVN::arrange() {
  for (int i = 0; KUiShopPageItem & goods : m_goods) {
    goods.x = i % kColumns;
    goods.y = i % kOnPage / kColumns;
    goods.width = goods.height = 1;
    goods.page = i++ / kOnPage;
  }
}

void KuiDynamicShopVN::showPage() {
  // An amount box that is still open asks about goods of the page that is being left.
  removeChild(kBoxTag);
  const std::string picture = sprFrame("\\spr\\ui3\\uidynamicshop\\cell.spr", 0);
  // All twelve cards are laid out, even if the page has fewer goods. They must be there before
  // addGoods runs, because it writes on them; -1 puts them below the goods.
  for (int i = 0; i < kOnPage; ++i)
    m_cards[static_cast<size_t>(i)] =
        cells().add(Sprite::create(picture), kCard + stepsTo(i % kColumns, i / kColumns), -1);
  GoodsWindow::showPage();
}

void KuiDynamicShopVN::addGoods(const KUiShopPageItem& goods) {
  const int number = BuySell->GetItemIndex(m_shop, goods.index);
  const KItem* const item = BuySell->GetItemidx(number);
  // Goods without an item leave their card empty.
  if (!item) return;
  const Vec2 steps = stepsTo(goods.x, goods.y);
  addCell(goods, {kGoods.x + steps.x, kGoods.y + steps.y, kGoods.width, kGoods.height});

  // The inverse of arrange: column 2 in row 1 is card 1 * 3 + 2 = 5.
  Sprite* const card = m_cards[static_cast<size_t>(goods.y * kColumns + goods.x)];
  // The anchor says which part of the text stands at the place: 0 its left end, 0.5 its middle, 1
  // its right end. So captions begin at one line and prices end at one. Text wider than `width` is
  // shrunk to it.
  const auto write = [card](const std::string& text, PanelPlace at, engine::Color3B color, float width,
                            float anchor) {
    Label* const label = card->add(Label::create(text, olderText(color, 12)), at.on(card->size()), 1);
    label->setAnchor({anchor, 0.5f});
    label->shrinkToWidth(width);
  };
  write(translate(item->Name.c_str()), kName, kNameColor, card->size().width - 10, 0.5f);
  write(coreText("Label_Base_Price"), kPriceTitle, kTitleColor, 60, 0);
  write(coreText("Lable_Present_Price"), {kPriceTitle.x, kPriceTitle.y - kPriceStep}, kTitleColor, 60, 0);
  const std::string price = moneyText(item->Price, item->PriceCurrency);
  write(price, kPrice, kPriceColor, 66, 1);
  write(price, {kPrice.x, kPrice.y - kPriceStep}, kGreen, 66, 1);
  // The number is written only if it is not zero.
  if (const int extra = BuySell->goodsNumber(number))
    write(coreText("G_ITEM_35", extra), kNumber, kGreen, 120, 0);

  const std::string buy = "\\ui\\dynamicshop\\btn_buy.spr";
  OlderButton* const key =
      card->add(OlderButton::create(sprFrame(buy, 0), sprFrame(buy, 1)), kBuy.on(card->size()), 1);
  key->setName("buy_" + std::to_string(goods.index));
  // The index and the title are copied, because the key is pressed long after `goods` and `item`
  // have gone out of scope.
  key->whenClicked([this, column = goods.index, title = titleOfPurchase(*item)] { askCount(column, title); });
}

void KuiDynamicShopVN::askCount(int column, const std::string& title) {
  // At most one amount box is open; a key on another card replaces it.
  removeChild(kBoxTag);
  AmountBox* const box = AmountBox::create({.title = title, .maxLength = 3, .text = "1"},
                                           [this, column](const AmountBox::Answer& answer) {
                                             // An answer of zero buys nothing, just like a box
                                             // closed without an answer. Three digits limit a
                                             // purchase to 999.
                                             if (answer && answer->number())
                                               buy(column, static_cast<int>(answer->number()));
                                           });
  if (!box) return;
  box->setScale(1.3f);
  addChild(box, 6, kBoxTag);
}

void KgameWorldVN::mQizCallback(Node*) {
  // Fighting and running automatic play both keep the market shut. One that is already open is
  // closed as well, and the reason is shown in its place.
  if (Player[1].npc().m_FightMode || ask(query::IsAutomatic{.orPaused = false})) {
    close(slot::kMarket);
    return replaceBox(coreText("G_DYN_SHOP_INVALID_OPEN"));
  }
  UiSoundPlay_Ui(kClickSound);
  open(slot::kMarket, make<KuiDynamicShopVN>(0));
}
