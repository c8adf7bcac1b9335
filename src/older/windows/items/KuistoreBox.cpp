#include "older/windows/items/KuistoreBox.h"

#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/items/KuiItemKuo.h"
#include "older/windows/items/KuigetMoney.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"

void KgameWorld::openStorebox() {
  open(slot::kStorage, KuistoreBox::create());
  open(slot::kBag, KuiItem::create(1));
}
void KgameWorld::UpdateStoreBox(KUiObjAtRegion* object, int placed) {
  if (auto* const box = dialog<KuistoreBox>(slot::kStorage)) box->UpdateItem(object, placed);
}
void KgameWorld::UpdateExBox(KUiObjAtRegion* object, int placed, int container) {
  if (auto* const box = dialog<KuistoreBox>(slot::kStorage)) box->UpdateExItem(object, placed, container);
}

KuistoreBox::~KuistoreBox() = default;

KuistoreBox* KuistoreBox::create() {
  using namespace panelSize;
  return make<KuistoreBox>(Style{.panel = "\\spr\\ui3\\older\\store.spr",
                                 .at = {W / 2 - 145, H / 2 + 30},
                                 .items = plainItemArea(),
                                 .moneyAt = {60, 88}});
}

bool KuistoreBox::init(const Style& style) {
  if (!OlderDialog::init(
          {.panel = style.panel, .at = style.at, .anchor = style.anchor, .modal = false, .movable = true}))
    return false;
  m_money = addText("", style.moneyAt, static_cast<float>(__FontSize), kYellow);
  m_money->setAnchor({0, 0});
  addItems(style.items, Place::Storage);
  addKeys();
  return true;
}

void KuistoreBox::addKeys() {
  const float middle = panel().size().width / 2;
  const auto add = [this](const char* name, Vec2 at, std::function<void()> pressed) {
    addButton("\\spr\\ui3\\older\\store_" + std::string(name) + ".spr", at, std::move(pressed));
  };
  add("take", {middle - 50, 71}, [this] { quCallBackFunc(); });
  add("drop", {middle, 71}, [this] { qiCallBackFunc(); });
  add("tidy", {middle + 50, 71}, [this] { zenliCallBackFunc(); });
  add("money", {middle - 50, 41}, [this] { getmoneyCallBackFunc(); });
  add("box", {middle, 41}, [this] { openboxCallBackFunc(); });
  add("close", {middle + 50, 41}, [this] { buttonCallBackFunc(); });
}

std::string KuistoreBox::textOf(Refusal refusal) const {
  switch (refusal) {
    case Refusal::NothingChosen: return "Hãy chọn vật phẩm";
    case Refusal::CannotThrow: return "Không thể vứt";
    default: return "Đang tự động";
  }
}

std::string KuistoreBox::amountText(int money) const { return std::to_string(money); }

void KuistoreBox::update(float) {
  if (m_money && g_pCoreShell)
    m_money->setText(
        amountText(Player[1].m_ItemList.m_Room[static_cast<size_t>(infoOf(Place::Storage)->room)].m_nMoney));
}

void KuistoreBox::UpdateItem(const KUiObjAtRegion* object, int placed) {
  if (shownPlace() == Place::Storage) ContainerWindow::UpdateItem(object, placed);
}

void KuistoreBox::UpdateExItem(const KUiObjAtRegion* object, int placed, int container) {
  if (auto* const boxes = child<KuiItemKuo>(kBoxesTag)) boxes->UpdateItem(object, placed, container);
  if (container == infoOf(shownPlace())->container) ContainerWindow::UpdateItem(object, placed);
}

void KuistoreBox::askMoney(int direction) {
  removeChild(kMoneyTag);
  addChild(KuigetMoney::create(direction), 2, kMoneyTag);
}
void KuistoreBox::getmoneyCallBackFunc() { askMoney(KuigetMoney::kWithdraw); }
void KuistoreBox::sendMoneyCallBackFunc() { askMoney(KuigetMoney::kStore); }

void KuistoreBox::openboxCallBackFunc() {
  if (child(kBoxesTag)) return;
  KuiItemKuo* const boxes = KuiItemKuo::create();
  if (!boxes) return;
  addChild(boxes, 2, kBoxesTag);
  if (!g_GameWorld) return;
  g_GameWorld->open2CloseItemPad(false);
  boxes->setcoloseButton([](Node*) {
    if (g_GameWorld) g_GameWorld->open2CloseItemPad(true);
  });
}
