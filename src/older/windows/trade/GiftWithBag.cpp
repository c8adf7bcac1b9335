// Nothing uses this window: KuiGive.cpp has the one that people see.
#include "older/windows/trade/GiftWithBag.h"

#include "older/windows/items/ItemActions.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/Places.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using namespace panelSize;

// Tags let a popup be found and removed later without keeping a pointer to it.
constexpr int kPopupTag = 1001, kComparedTag = 1002;

// The bag is right of the panel. Its picture stands in the middle of the screen's height, kLowered below it.
constexpr float kLowered = 50, kGridFromTop = 98;  // of the picture's height
constexpr PanelPlace kGrid{W + 25, 0}, kMoney{W + 60, 100}, kXu{W + 60, 78}, kPut{W + 38, 45};

}  // namespace

Kuigive::~Kuigive() = default;

bool Kuigive::init(const KUiGiveInfo& asked, int kind) {
  // The base builds the panel and the grid behind gifts(), so it has to succeed before anything
  // below touches either.
  if (!KuiGive_New::init(asked, kind, plainStyle())) return false;
  setCanMove(false);
  const Size size = panel().size();
  Sprite* const ground = Sprite::create(sprFrame("\\spr\\ui3\\older\\give_bag.spr", 0));
  const Size bag = ground->size();
  // The position is that of the picture's middle, hence half its width: beside a panel 300 wide, a
  // picture 200 wide stands at 400 and reaches from 300 to 500.
  panel().add(ground, {size.width + bag.width / 2, this->size().height / 2 - kLowered});
  m_bag = panel().add(CellGrid::create({.container = Container::kBag}),
                      kGrid.on(size) + Vec2{0, bag.height - kGridFromTop}, 1);
  m_bag->tapped = [this](OlderCell& cell) { tapBag(cell); };
  // The capture copies the base's handler before the assignment replaces it. A tap on a gift thus
  // drops the bag's choice first and then does all that the base does for a tap.
  gifts().tapped = [this, tapped = gifts().tapped](OlderCell& cell) {
    m_bag->choose(nullptr);
    tapped(cell);
  };
  const auto addAmount = [this](PanelPlace at) {
    Label* const label = addText("", at, 12);
    label->setAnchor({0, 0});
    return label;
  };
  m_money = addAmount(kMoney);
  m_xu = addAmount(kXu);

  Vec2 at = kPut.on(size);
  // Each key is placed where the last one ended, since `at` moves right by the key's own width.
  // The member pointer lets the three keys share this code.
  const auto add = [&](const std::string& normal, const std::string& pressed, void (Kuigive::*act)()) {
    OlderButton* const key = panel().add(OlderButton::create(normal, pressed), at, 1);
    key->whenClicked([this, act] { (this->*act)(); });
    at.x += key->size().width;
  };
  const std::string tidy = "\\spr\\Ui3\\主界面\\图标\\zenglibtn.spr";
  add("ui/btn/fz01.png", "ui/btn/fz02.png", &Kuigive::btnCallBackFunc_fangzhi);
  add("ui/btn/qx01.png", "ui/btn/qx02.png", &Kuigive::btnCallBackFunc_quxia);
  add(sprFrame(tidy, 0), sprFrame(tidy, 1), &Kuigive::zhengCallBackFunc);
  // Comes last because it fills m_bag, which must exist by now.
  UpdateItemData();
  return true;
}

void Kuigive::touchedBeside(const Touch&) {
  gifts().choose(nullptr);
  m_bag->choose(nullptr);
}

void Kuigive::update(float) {
  m_money->setText(std::to_string(ask(query::Money{})));
  m_xu->setText(std::to_string(ask(query::Xu{})) + " Xu");
}

// With an object only that item's entry changes; without one the whole bag is read from the world
// again.
void Kuigive::UpdateItem(const KUiObjAtRegion* object, int placed) {
  if (!object) return UpdateItemData();
  m_bag->change(*object, placed);
}
void Kuigive::UpdateItemData() { m_bag->show(ask(query::Items{Place::Bag})); }

// Dropping the gift's choice here mirrors the handler set in init(), so that the two grids don't
// both keep a chosen item.
void Kuigive::tapBag(OlderCell& cell) {
  gifts().choose(nullptr);
  showItemPopup(*this, cell.tapped(), ItemView::Own);
}

// Open popups go first, even if nothing is chosen. The guard is asked only once there is an item,
// so a press without a choice doesn't count for it.
void Kuigive::btnCallBackFunc_fangzhi() {
  removeChild(kPopupTag);
  removeChild(kComparedTag);
  const OlderCell* const cell = m_bag->chosen();
  if (!cell) return showBox("Hãy chọn vật phẩm");
  if (!m_moving.accepts(cell->object.index)) return showBox("Quá nhanh");
  itemAction::move(cell->object, Container::kBag, itemRoom::kGive);
}

// `container` tells where the item lies now, while the target is the bag's room in both uses. The
// guard is the one that btnCallBackFunc_fangzhi() asks too, so the three keys limit one another.
void Kuigive::moveBack(CellGrid& grid, int container) {
  const OlderCell* const cell = grid.chosen();
  if (!cell) return showBox(coreText("Item_Miss_Error"));
  if (!m_moving.accepts(cell->object.index)) return showBox(coreText("Item_To_Many_Interact_Error"));
  itemAction::move(cell->object, container, itemRoom::kBag);
}
void Kuigive::btnCallBackFunc_quxia() { moveBack(gifts(), Container::kGive); }
void Kuigive::zhengCallBackFunc() { moveBack(*m_bag, Container::kBag); }
