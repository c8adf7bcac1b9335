/*
 * Lets the player price items of the bag, name a stall and open or close it. UpdateData fills the
 * grid from the shell's list, and pricing and moving act on the cell chosen there. A name typed
 * into the box waits in m_name until tanCallBackFunc sends it with the request. The boxes for name
 * and price share one tag, so that opening one replaces the other.
 */
#include "legacy/ui/trade/KuiSellItem.h"

#include <vector>

#include "core/UiSound.h"
#include "legacy/game/KgameWorld.h"
#include "legacy/ui/items/ItemActions.h"
#include "legacy/ui/kit/AmountBox.h"
#include "world/figures/KNpcSet.h"
#include "world/items/Places.h"
#include "world/player/KPlayer.h"
#include "world/shell/Core.h"
#include "world/shell/CoreShell.h"
#include "world/shell/Globals.h"

namespace {

constexpr int kBoxTag = 1003;

std::string picture(const char* name) { return "\\spr\\ui3\\older\\stall" + std::string(name) + ".spr"; }
void tell(const std::string& text) { ccMessageBox_new(text.c_str(), "", false, 1); }

}  // namespace

void KgameWorld::playerSellCallback(Node*) {
  UiSoundPlay_Ui(2);
  constexpr int kBesideShop = 7;
  // With the bag or the stall already open, or in state 7, the key only plays its sound.
  if (nOpenUiState != kBesideShop && !isOpen(slot::kBag) && !isOpen(slot::kOwnStall))
    open(slot::kOwnStall, KuiSellItem::create());
}

KuiSellItem::~KuiSellItem() = default;

bool KuiSellItem::init() {
  const float middle = app().screen.visibleSize().height / 2;
  if (!OlderDialog::init({.panel = picture(""), .at = {250, middle + 30}, .modal = false, .movable = true}))
    return false;
  // This default goes out with the request if the player never enters a name.
  m_name = coreText("Label_ShopName");
  const Size size = panel().size();
  m_grid = panel().add(CellGrid::create({.pitch = 28, .cell = 26, .container = Container::kBag}),
                       {24, size.height - 72}, 1);
  addButton(picture("_close"), {size.width / 2, 45}, [this] { buttonCallBackFunc(); });
  addButton(picture("_move"), {size.width / 2, 79}, [this] { zhengCallBackFunc(); });
  addButton(picture("_host"), {size.width / 2 + 63, 79}, [] { request(Request::PlayOffline); });
  addButton(picture("_name"), {size.width / 2 - 63, 113}, [this] { gaoCallBackFunc(); });
  addButton(picture("_price"), {size.width / 2, 113}, [this] { biaoCallBackFunc(); });
  addButton(picture("_open"), {size.width / 2 + 63, 113}, [this] { tanCallBackFunc(); });
  UpdateData();
  return true;
}

void KuiSellItem::UpdateData() {
  // The first query has no buffer and only returns the count; the second fills a buffer of that
  // size. A negative result is raised to 0, since -1 turned into size_t would ask for a huge
  // vector.
  std::vector<KUiObjAtPlace> items(static_cast<size_t>(std::max(0, query(Query::BagItems))));
  if (!items.empty()) query(Query::BagItems, items.data(), static_cast<int>(items.size()));
  m_grid->show(items);
}

void KuiSellItem::zhengCallBackFunc() {
  constexpr int kBagRoom = 0;
  const OlderCell* const cell = m_grid->chosen();
  if (!cell) return tell(coreText("Item_Miss_Error"));
  itemAction::move(cell->object, Container::kBag, kBagRoom);
}

void KuiSellItem::gaoCallBackFunc() {
  // A box left open under this tag is removed first, so that two never lie on top of each other.
  removeChild(kBoxTag);
  addChild(AmountBox::create({.title = coreText("InputStoreName"), .kind = AmountBox::Kind::Name, .most = 36},
                             [this](const AmountBox::Answer& answer) {
                               // An answer that tests false leaves the former name in place.
                               if (answer) m_name = answer->text;
                             }),
           2, kBoxTag);
}

void KuiSellItem::biaoCallBackFunc() {
  const OlderCell* const cell = m_grid->chosen();
  if (!cell) return tell(coreText("Item_Miss_Error"));
  removeChild(kBoxTag);
  // The callback takes the object out of the cell when the box opens, so the price goes to that
  // item even if another cell is chosen before the answer comes.
  addChild(AmountBox::create({.title = coreText("InputMoney"), .kind = AmountBox::Kind::Price},
                             [priced = cell->object](const AmountBox::Answer& answer) {
                               if (answer)
                                 itemAction::setPrice(priced, static_cast<int>(answer->number()),
                                                      answer->inXu);
                             }),
           2, kBoxTag);
}

void KuiSellItem::tanCallBackFunc() {
  constexpr int kOnlyPriced = 1;
  const bool isSelling = NpcSet->GetNPCBaiTan(Player[1].m_nNpcIndex) == 1;
  // Opening needs at least one priced item. Closing skips the check, so a stall whose priced items
  // are gone can still be closed.
  if (!isSelling && query(Query::BagItems, 0, kOnlyPriced) <= 0) return tell(coreText("Item_Pricing_Error"));
  // The last argument is the wanted state: true while no stall is open, false to close the open
  // one.
  request(Request::OpenStall, m_name.c_str(), !isSelling);
}
