/*
 * Lets the player price items of the bag, name the stall, and open or close it. The handlers of
 * most keys work on the cell chosen in the grid or on the kept name and send their requests
 * through itemAction or ask(). Boxes hang on the dialog under fixed tags, so opening one takes
 * away the one before it. Whether the stall is open isn't concluded from a key press: update()
 * reads it from NpcSet and puts a lock over the dialog or takes it off. The currency of new prices
 * is kept in Player[1], the name both here and in g_GameWorld.
 */
#include "older/windows/trade/KuiSellItem.h"

#include "core/UiSound.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemActions.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/items/MoneyText.h"
#include "older/windows/kit/AmountBox.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/trade/KuiLockscree.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Places.h"
#include "older/world/items/StallRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// kPopupTag and kComparedTag are only removed here, never added, so their values have to agree
// with the code that adds those children.
constexpr int kPopupTag = 1001, kComparedTag = 1002, kNameTag = 1003, kPriceTag = 1004, kLockTag = 100;

using namespace panelSize;

constexpr PanelPlace kGoods{24, H - 72}, kName{W / 2 - 63, 113}, kPrice{W / 2 - 3, 113},
    kOpen{W / 2 + 63, 113}, kMove{W / 2, 73}, kHost{W / 2 + 65, 73}, kClose{W / 2, 45}, kKind{40, 75};
constexpr Size kKindKey{60, 30};

// An empty name gives the panel's own picture, stall.spr; "_price" gives stall_price.spr.
std::string picture(const char* name) { return "\\spr\\ui3\\older\\stall" + std::string(name) + ".spr"; }

}  // namespace

void KgameWorld::playerSellCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  // Comes before the check of the bag, so that a second press leaves the open dialog alone and
  // shows no message.
  if (isOpen(slot::kOwnStall)) return;
  if (nOpenUiState == OpenUi::kShop || isOpen(slot::kBag))
    return tellPlayer("Hãy đóng hành trang trước khi bày sạp.");
  open(slot::kOwnStall, KuiSellItem::create());
}

KuiSellItem::~KuiSellItem() = default;

bool KuiSellItem::init() {
  if (!OlderDialog::init({.panel = picture(""), .at = {250, H / 2 + 30}, .movable = true})) return false;
  // The name in g_GameWorld outlives this dialog. The default text stands in only while that one
  // is empty, and isn't written back before the player confirms a name.
  if (g_GameWorld) m_name = g_GameWorld->m_szStallName;
  if (m_name.empty()) m_name = coreText("Label_ShopName");
  m_grid = panel().add(CellGrid::create({.container = Container::kBag}), kGoods.on(panel().size()), 1);
  m_grid->tapped = [this](OlderCell& cell) {
    openBox(kPriceTag, nullptr);  // it asks about another item
    showItemPopup(*this, cell.tapped(), ItemView::Own);
  };
  const auto add = [&](const char* name, PanelPlace at, std::function<void()> pressed) {
    // The node's name leaves out the underscore that the picture's name needs: "_price" becomes
    // "price".
    if (Button* const key = addButton(picture(name), at, std::move(pressed))) key->setName(name + 1);
  };
  add("_name", kName, [this] { gaoCallBackFunc(); });
  add("_price", kPrice, [this] { biaoCallBackFunc(); });
  add("_open", kOpen, [this] { tanCallBackFunc(); });
  add("_move", kMove, [this] { zhengCallBackFunc(); });
  add("_host", kHost, [this] { tuoguanCallBackFunc(); });
  add("_close", kClose, [this] { buttonCallBackFunc(); });
  addKinds();
  UpdateData();
  return true;
}

// A key that unfolds the two kinds of money.
void KuiSellItem::addKinds() {
  const std::string label = "\\spr\\Ui3\\买卖\\新奇珍阁界面\\通用的二字标签.spr";
  const Vec2 at = kKind.on(panel().size());
  const auto add = [&](Node& parent, const char* text, Vec2 at, std::function<void()> pressed) {
    Button* const key = parent.add(OlderButton::create(sprFrame(label, 0), sprFrame(label, 1)), at, 1);
    key->setSize(kKindKey);
    key->setTitle(coreText(text), olderText(kWhite, 16));
    key->title()->shrinkToWidth(kKindKey.width - 8);
    key->setName(text);
    key->whenClicked(std::move(pressed));
  };
  // Stands at the place of the key that unfolds it, so the two choices lie 30 and 60 above that
  // key, and one layer higher than the panel's other keys.
  m_kinds = panel().add(make<Node>(), at, 2);
  add(*m_kinds, "Sell_By_Money", {0, kKindKey.height}, [this] { menuTanCallback(false); });
  add(*m_kinds, "Sell_By_Gold", {0, 2 * kKindKey.height}, [this] { menuTanCallback(true); });
  m_kinds->setVisible(false);
  add(panel(), "Sell_Kind", at, [this] { m_kinds->setVisible(!m_kinds->isVisible()); });
}

void KuiSellItem::menuTanCallback(bool inXu) {
  // Prices that are already set keep their currency, as no item is touched here. An open price box
  // has taken over the old currency, which is why it has to go.
  Player[1].m_pricesAreInXu = inXu;
  m_kinds->setVisible(false);
  openBox(kPriceTag, nullptr);  // it asks for the other kind
  replaceBox(coreText("G_TITLE_SYSTEM") + " " + coreText(inXu ? "SellGoldMess" : "SellMoneyMess"));
}

// The server may refuse a stall, and closes one whose goods are sold.
void KuiSellItem::update(float) {
  const bool sells = NpcSet->GetNPCBaiTan(Player[1].m_nNpcIndex) == 1;
  // exchange() stores the new state and returns the old one, so the rest runs only on a change. As
  // m_sells starts as false, a dialog that is created while the stall is open still gets its lock
  // on the first update.
  if (std::exchange(m_sells, sells) == sells) return;
  removeChild(kLockTag);
  KuiLockscree* const lock = sells ? KuiLockscree::create() : nullptr;
  if (!lock) return;
  for (const int tag : {kNameTag, kPriceTag})
    openBox(tag, nullptr);  // under the lock nobody could close them
  // The key of the lock has its own copy of the name and needs nothing from the dialog; false asks
  // the server to close the stall.
  lock->setcoloseButton([name = m_name](Node*) { ask(request::OpenStall{name, false}); });
  addChild(lock, 5, kLockTag);
}

void KuiSellItem::UpdateData() { m_grid->show(ask(query::Items{Place::Bag})); }

void KuiSellItem::UpdateItem(const KUiObjAtRegion* object, int placed) {
  if (!object) return UpdateData();
  m_grid->change(*object, placed);
}

// The popup and its comparison go before the choice is looked at, so they vanish even if nothing
// is chosen and only the message appears.
const OlderCell* KuiSellItem::chosen() {
  removeChild(kPopupTag);
  removeChild(kComparedTag);
  if (!m_grid->chosen()) showBox(coreText("Item_Miss_Error"));
  return m_grid->chosen();
}

void KuiSellItem::openBox(int tag, Node* box) {
  removeChild(tag);
  if (box) addChild(box, 2, tag);
}

void KuiSellItem::zhengCallBackFunc() {
  const OlderCell* const cell = chosen();
  // The guard is asked only when there is a cell, and by the item's index; no request goes out for
  // a press that it turns down.
  if (cell && m_moving.accepts(cell->object.index))
    itemAction::move(cell->object, Container::kBag, itemRoom::kBag);
}

void KuiSellItem::tuoguanCallBackFunc() { ask(request::PlayOffline{}); }

void KuiSellItem::gaoCallBackFunc() {
  // The name box and the price box exclude each other: each of the two handlers closes the other's
  // box first.
  openBox(kPriceTag, nullptr);
  openBox(kNameTag, AmountBox::create({.title = coreText("InputStoreName"),
                                       .kind = AmountBox::Kind::Name,
                                       .maxLength = 36,
                                       .text = m_name,
                                       .titleLetters = 14},
                                      [this](const AmountBox::Answer& answer) {
                                        // Without an answer the old name stays. Nothing is sent
                                        // here either: the server gets the name with the next
                                        // OpenStall.
                                        if (!answer) return;
                                        m_name = answer->text;
                                        if (g_GameWorld) g_GameWorld->m_szStallName = m_name;
                                      }));
}

void KuiSellItem::biaoCallBackFunc() {
  const OlderCell* const cell = chosen();
  if (!cell) return;
  constexpr int kMoney = 1, kXu = 2;
  const KItem& item = Item[cell->object.index];
  const bool inXu = Player[1].m_pricesAreInXu;
  const int currency = inXu ? kXu : kMoney;
  // The old price is filled in only if it is in the currency chosen now. A price of 500 with
  // PriceCurrency 2 appears as "500" while inXu is true; with inXu false the box starts empty.
  const bool isPriced = item.StallPrice > 0 && (item.PriceCurrency == kXu) == inXu;
  openBox(kNameTag, nullptr);
  openBox(kPriceTag,
          AmountBox::create(
              {.title = titleOfPrice(item) + " (" + coreText(inXu ? "Sell_By_Gold" : "Sell_By_Money") + ")",
               .maxLength = 10,
               .text = isPriced ? std::to_string(item.StallPrice) : "",
               .highest = INT32_MAX,
               .titleLetters = 14},
              [this, priced = cell->object, currency](const AmountBox::Answer& answer) {
                // The item and the currency are copies from when the box was opened, so a later
                // choice in the grid can't redirect the price. Ten digits can exceed an int, hence
                // the limit of INT32_MAX above, which is the most this cast can hold.
                if (answer) itemAction::setPrice(priced, static_cast<int>(answer->number()), currency);
                m_grid->refresh(priced.index);  // what has a price is marked
              }));
}

void KuiSellItem::tanCallBackFunc() {
  // The same test as in update(), so this key closes the stall exactly when the lock would be
  // shown.
  if (NpcSet->GetNPCBaiTan(Player[1].m_nNpcIndex) == 1) {
    ask(request::OpenStall{m_name, false});
    return;
  }
  // Without a single priced item no request is sent. After a request the dialog stays as it is
  // until update() sees the stall open.
  if (ask(query::Items{.onlyPriced = true}).empty()) return showBox(coreText("Item_Pricing_Error"));
  ask(request::OpenStall{m_name});
}
