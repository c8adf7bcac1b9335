/*
 * Runs the crafting panel: five pages with tabs, a choice of modes on the compound page, and items
 * laid into slots from the bag. The game layer passes an item to UpdateCurComItem, which asks the
 * crafting rules for a slot, reserves room for a material and adds a cell to the page. `m_laid`
 * and the slots in `m_state` describe the same items and have to change together. Taking an item
 * out, changing the page, confirming and closing all go through giveBack, which unlocks the item
 * and tells the bag. A request is sent before the slots are emptied.
 */
#include "older/windows/crafting/CraftingWindow.h"

#include "core/text/Translate.h"
#include "older/windows/crafting/CraftingFiles.h"
#include "older/windows/crafting/CraftingLayout.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemActions.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/items/KuiItemdesc.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr uint32_t kDoubleTapTicks = 18;
constexpr int kPopupTag = 1001;
constexpr engine::Color3B kCyan{0, 255, 255};

using namespace panelSize;
constexpr PanelPlace kFirstTab{20, H - 33};  // its left edge
constexpr float kTabPitch = 80;
constexpr PanelPlace kPage{W / 2, H / 2 - 10}, kModes{30, H - 56}, kRule{W - 170, H - 40},
    kConfirm{W - 140, 40}, kCancel{W - 70, 40}, kClose{W / 2, 13};
constexpr float kModePitch = 20, kRuleWidth = 150;

// A name of the first material slot stands for the whole material room.
struct SlotName {
  int slot;
  const char* key;
  PanelPlace at;  // on the page's picture
};
struct PageInfo {
  CraftingPage page;
  const char *tab, *background;
  const char* confirm;  // the key of what the button says
  const char* rule;     // in the file of rules
  request::CraftItem::Kind craft;
  std::vector<SlotName> names;
};

// Built on first use and kept. The tabs stand in this order, and the names of a page have the same
// order as its labels in `m_slotNames`.
const std::vector<PageInfo>& pages() {
  using namespace craftingFile;
  using enum CraftingPage;
  static const std::vector<PageInfo> pages{
      {Compound,
       kCompoundTab,
       kCompoundPage,
       "Btn_Refined",
       "Compound",
       request::CraftItem::Compound,
       {{0, "Label_Ring", {W / 4 + 16, H - 52}},
        {1, "Label_Necklace", {W / 2 - 21, 76}},
        {2, "Label_Pendant", {51, 76}}}},
      {Distill,
       kDistillTab,
       kDistillPage,
       "Btn_Extract",
       "Distill",
       request::CraftItem::Distill,
       {{0, "Label_Blue_Item", {55, H / 2 + 20}},
        {1, "Label_Blue_GemStone", {115, 175}},
        {2, "Label_Stone", {115, 98}},
        {3, "Label_Material", {175, H / 2 + 20}}}},
      {Forge,
       kForgeTab,
       kForgePage,
       "Btn_Manufacture",
       "Forge",
       request::CraftItem::Forge,
       {{0, "Label_Blue_Item", {110, H / 2 + 20}}, {1, "Label_Blue_GemStone", {195, 210}}}},
      {Enchase,
       kEnchaseTab,
       kDistillPage,
       "Btn_Inlay",
       "Enchase",
       request::CraftItem::Enchase,
       {{0, "Label_Purple_Item", {55, H / 2 + 20}},
        {1, "Label_Blue_GemStone", {115, 155}},
        {2, "Label_Ore", {115, 115}},
        {3, "Label_Material", {175, H / 2 + 20}}}},
      {Atlas,
       kAtlasTab,
       kAtlasPage,
       "Btn_Melt",
       "Atlas",
       request::CraftItem::Atlas,
       {{0, "Label_Material", {175, 188}},
        {1, "Label_Material", {195, 120}},
        {2, "Label_Material", {175, 60}},
        {3, "Label_Material", {49, 60}},
        {4, "Label_Material", {25, 120}},
        {5, "Label_Material", {49, 188}},
        {6, "Label_DoPho", {68, 120}},
        {7, "Label_Blue_GemStone", {159, 120}},
        {8, "Label_Material", {110, 120}}}},
  };
  return pages;
}

// The result is dereferenced unchecked, so each page in use needs an entry in pages(); the same
// holds for the modes below.
const PageInfo& infoOf(CraftingPage page) { return *std::ranges::find(pages(), page, &PageInfo::page); }

struct ModeInfo {
  CompoundMode mode;
  const char *name, *rule, *notice;
  const char* slotNames[3];
};
// Each mode names exactly three slots, matching the three labels of the compound page that setMode
// rewrites.
constexpr ModeInfo kCompoundModes[] = {
    {CompoundMode::Refine,
     "Label_Refined_Blue_GemStone",
     "Compound",
     "Label_Choose_Refined_By_Blue_GemStone",
     {"Label_Ring", "Label_Necklace", "Label_Pendant"}},
    {CompoundMode::GemStones,
     "Label_LevelUp_Blue_GemStone",
     "UpCryolite",
     "Label_Choose_LevelUp_By_Blue_GemStone",
     {"Label_Blue_GemStone", "Label_Blue_GemStone", "Label_Blue_GemStone"}},
    {CompoundMode::Ores,
     "Label_LevelUp_Attribute_Ore",
     "UpPropMine",
     "Label_Choose_LevelUp_By_Attribute_Ore",
     {"Label_Attribute_Ore", "Label_Attribute_Ore", "Label_Attribute_Ore"}},
};

const ModeInfo& infoOf(CompoundMode mode) {
  return *std::ranges::find(kCompoundModes, mode, &ModeInfo::mode);
}

KItemList& items() { return Player[1].m_ItemList; }

// The key becomes as wide as its words.
void setWords(Button& key, const std::string& words, float letters = 14) {
  constexpr float kHeight = 20, kRims = 4;
  // A key that already has words keeps their colour, so one that has turned white stays white when
  // its words change. New words are yellow.
  key.setTitle(words, {.size = letters, .color = key.title() ? key.title()->style().color : kYellow});
  // Measured after the title is set, since the width comes from it.
  key.setSize({key.title()->size().width + kRims, kHeight});
}

Button* textButton(const std::string& text, float letters = 14) {
  Button* const button = OlderButton::create("ui/textbg_1.png", "ui/state/life_pk.png");
  setWords(*button, text, letters);
  return button;
}

// The words of a key are white once it has been used.
void markUsed(Button& key) {
  TextStyle style = key.title()->style();
  style.color = kWhite;
  key.title()->setStyle(style);
}

}  // namespace

CraftingWindow::~CraftingWindow() = default;

// Builds the parts in the order they depend on each other: sizes before pages, tabs and pages
// before the modes, and the confirm key and the rule text before showPage, which writes to both.
bool CraftingWindow::init(const Kind& kind) {
  if (!OlderDialog::init({.panel = craftingFile::kPanel, .at = {W / 2 - 220, H / 2}, .movable = true}))
    return false;
  m_kind = kind;
  m_state.refusesSameMaterial = kind.refusesSameMaterial;
  m_rules.Load(craftingFile::kRules);
  m_sizes.panel = panel().size();
  addTabs();
  for (const PageInfo& info : pages()) addPage(info.page);
  addModes();
  addKeys();
  showPage(CraftingPage::Compound);
  // showPage has just shown the modes along with the compound page. They are hidden at the start
  // and appear when the player taps that page's tab.
  m_modes->setVisible(false);
  return true;
}

void CraftingWindow::addTabs() {
  PanelPlace at = kFirstTab;
  for (const PageInfo& info : pages()) {
    Button* const tab = addButton(info.tab, at, [this, page = info.page] { showPage(page); });
    // Moved on even if the button couldn't be made, so the tabs after it keep their places.
    at.x = at.x + kTabPitch;
    if (!tab) continue;
    tab->setAnchor({0, 0.5f});
    tab->setName(info.rule);
    m_tabs[info.page] = tab;
  }
}

// Adds the page's node at the panel's origin, so that boxes from boxOfSlot can be used on it
// directly. The picture and the names hang below that node and are hidden with it.
void CraftingWindow::addPage(CraftingPage page) {
  const PageInfo& info = infoOf(page);
  Node* const node = m_pages[page] = panel().add(make<Node>(), {}, 1);
  Sprite* const picture =
      node->add(Sprite::create(sprFrame(info.background, 0)), kPage.on(m_sizes.panel), -1);
  const bool isCompound = page == CraftingPage::Compound;
  // Kept for boxOfSlot, which needs this width for the compound slots.
  if (isCompound) m_sizes.compoundPage = picture->size().width;
  // Long names have several rows, or they would run into each other.
  constexpr float kWidth = 42;
  const TextStyle letters = olderText(isCompound ? kCyan : kWhite, 10);
  for (const SlotName& name : info.names) {
    Label* const label =
        picture->add(Label::create(coreText(name.key), letters), name.at.on(picture->size()));
    // The width is fixed and the height left at 0, so the words wrap instead of growing sideways.
    label->setArea({kWidth, 0}, engine::Align::Center);
    m_slotNames[page].emplace_back(label);
  }
}

void CraftingWindow::addModes() {
  // The tab may be missing; the modes are then placed without the shift to its middle.
  const Button* const tab = m_tabs[CraftingPage::Compound].get();
  const Vec2 middleOfTab{tab ? tab->size().width / 2 : 0, 0};
  Node* const modes = m_modes =
      m_pages[CraftingPage::Compound]->add(make<Node>(), kModes.on(m_sizes.panel) + middleOfTab, 2);
  float y = 0;
  for (const ModeInfo& info : kCompoundModes) {
    Button* const button = textButton(coreText(info.name), 12);
    button->setName(info.rule);
    button->whenClicked([this, mode = info.mode] { chooseMode(mode); });
    modes->add(button, {0, y});
    // One mode below the other: the keys stand at 0, -20 and -40.
    y -= kModePitch;
  }
}

void CraftingWindow::addKeys() {
  m_rule = addText("", kRule, 12, kCyan);
  m_rule->setAnchor({0, 1});
  m_rule->setArea({kRuleWidth, 0});
  if (Button* const close = addButton(craftingFile::kClose, kClose, [this] { buttonCallBackFunc(); }))
    close->setName("close");
  m_confirm = panel().add(textButton(""), kConfirm.on(m_sizes.panel), 1);
  m_confirm->setName("confirm");
  // The words turn white even if confirm finds a needed slot empty.
  m_confirm->whenClicked([this] {
    markUsed(*m_confirm);
    confirm();
  });
  Button* const cancel = panel().add(textButton(coreText("Btn_Cancel")), kCancel.on(m_sizes.panel), 1);
  cancel->setName("cancel");
  cancel->whenClicked([this, cancel] {
    markUsed(*cancel);
    // Cancelling returns the laid items to the bag; the page and the window stay as they are.
    changePage();
  });
}

void CraftingWindow::showRule(const char* key) {
  char text[512];
  m_rules.GetString("RuleInfo", key, "", text, sizeof text);
  m_rule->setText(translate(text));
}

void CraftingWindow::showPage(CraftingPage page) {
  // Comes before the new page is stored, because forget uses the stored page to tell materials
  // from other items. Done later, material cells could stay reserved.
  changePage();
  m_state.page = page;
  m_modes->setVisible(page == CraftingPage::Compound);
  for (auto& [other, node] : m_pages) node->setVisible(other == page);
  for (auto& [other, tab] : m_tabs) {  // that of the shown page looks pressed
    if (!tab) continue;
    const char* const picture = infoOf(other).tab;
    // The shown page's tab uses frame 1 for both pictures; the other tabs have frame 0 and show
    // frame 1 when pressed.
    tab->setPictures(sprFrame(picture, other == page), sprFrame(picture, 1));
  }
  const PageInfo& info = infoOf(page);
  setWords(*m_confirm, coreText(info.confirm));
  showRule(info.rule);
  // Each visit starts with Refine. This also replaces the rule text and the slot names that an
  // earlier mode left behind.
  if (page == CraftingPage::Compound) setMode(CompoundMode::Refine);
}

// Sets the mode that placementOf reads for the compound page and rewrites the texts that depend on
// it. The page itself isn't touched.
void CraftingWindow::setMode(CompoundMode mode) {
  const ModeInfo& info = infoOf(mode);
  m_state.mode = mode;
  showRule(info.rule);
  const auto& names = m_slotNames[CraftingPage::Compound];
  for (size_t i = 0; i < names.size(); ++i) names[i]->setText(coreText(info.slotNames[i]));
}

// A name stands in its slot until something lies there.
void CraftingWindow::showSlotNames() {
  const SlotRange materials = materialSlots(m_state.page);
  const std::vector<SlotName>& names = infoOf(m_state.page).names;
  for (size_t i = 0; i < names.size(); ++i) {
    // The material room has a single name, so an item in any material slot hides it: with one in
    // slot 5, the name of slot 3 disappears. Other names disappear with their own slot.
    const bool isTaken = std::ranges::any_of(m_laid, [&, slot = names[i].slot](const auto& laid) {
      return laid.second.slot == slot || (materials.contains(slot) && materials.contains(laid.second.slot));
    });
    m_slotNames[m_state.page][i]->setVisible(!isTaken);
  }
}

void CraftingWindow::chooseMode(CompoundMode mode) {
  setMode(mode);
  replaceBox(coreText(infoOf(mode).notice));
  m_modes->setVisible(false);
}

// ---- Items

bool CraftingWindow::getPadCondition(int item) const {
  // The index is checked first, since it is used to read the item. This function answers whether
  // the item would be taken and lays nothing.
  if (!Item->isSlot(item)) return false;
  const Placement placement = placementOf(Item[item], m_state);
  // A refusal without a reason still gives false, just without a message.
  if (placement.slot < 0 && placement.refusal) replaceBox(coreText(placement.refusal));
  return placement.slot >= 0;
}

// Lays an item into the shown page, or returns it to the bag with a reason. Nothing happens for a
// null object, `add` of 0, an invalid index or an item already laid.
void CraftingWindow::UpdateCurComItem(const KUiObjAtRegion* object, int add) {
  if (!object || !add || !Item->isSlot(object->index) || m_laid.contains(object->index)) return;
  const KItem& item = Item[object->index];
  Laid laid{.object = {*object, Container::kItemBox}};
  const Placement placement = placementOf(item, m_state);
  laid.slot = placement.slot;
  const bool isMaterial = materialSlots(m_state.page).contains(laid.slot);
  ItemPos place;
  // A material needs two things, a slot of the rules and free cells of its size in the material
  // room. Either may be lacking while the other is there.
  if (placement.slot < 0 ||
      (isMaterial && !items().SearchItemPosition(item.Width, item.Height, &place, itemRoom::kMaterials))) {
    const char* const reason = placement.slot < 0 ? placement.refusal : "Compount_NotEnoughSpace";
    if (reason) replaceBox(coreText(reason));
    // The item isn't in `m_laid` yet, so this merely unlocks it and refreshes the bag.
    giveBack(object->index);
    return;
  }
  if (isMaterial) {
    // Occupies the cells, so that the next search doesn't offer them again. The position is kept
    // in `laid`, as forget needs it to free them.
    items().PlaceItem(place.nX, place.nY, object->index, item.Width, item.Height, itemRoom::kMaterials);
    laid.object.x = place.nX;
    laid.object.y = place.nY;
  }
  // For a slot outside the material room the cell position has no effect: boxOfSlot finds such a
  // slot in its table.
  const Rect box = boxOfSlot(m_sizes, m_state.page, laid.slot, place.nX, place.nY, item.Width, item.Height);
  laid.cell =
      m_pages[m_state.page]->add(OlderCell::create(laid.object, {box.width, box.height}), {box.x, box.y}, 2);
  laid.cell->setState(itemLook::isUnusable(laid.object) ? itemLook::State::Unusable
                                                        : itemLook::State::Normal);
  // The index is copied into the listener because `object` belongs to the caller and may be gone
  // by the time of the tap.
  laid.cell->listen({.began = [this, cell = laid.cell.get(), index = object->index](const Touch& touch) {
    if (!cell->covers(touch.at)) return false;
    tap(index);
    return true;
  }});
  m_state.slots[static_cast<size_t>(laid.slot)] = object->index;
  m_laid.emplace(object->index, std::move(laid));
  showSlotNames();
}

void CraftingWindow::choose(int item) {
  for (const auto& [other, laid] : m_laid)
    if (laid.cell) laid.cell->setChosen(other == item);
}

// The first tap describes it, a second one soon after takes it out.
void CraftingWindow::tap(int item) {
  choose(item);
  const auto found = m_laid.find(item);
  // The time comes from the core shell; without it a tap marks the item but neither describes nor
  // removes it.
  if (found == m_laid.end() || !g_pCoreShell) return;
  Laid& laid = found->second;
  const uint32_t now = std::max(g_pCoreShell->GetSubGameTime(), 1u);  // 0: not tapped yet
  removeChild(kPopupTag);
  // A tap at tick 100 followed by one at 118 takes the item out; at 119 it is described again and
  // the wait starts anew.
  if (laid.tappedAt && now - laid.tappedAt <= kDoubleTapTicks) {
    giveBack(item);
    // giveBack has erased the entry that `laid` refers to, so nothing may use it from here on.
    return;
  }
  laid.tappedAt = now;
  KuiItemdesc* const popup = createItemPopup(laid.cell->tapped(), {});
  // The second tap has to reach the cell while the description is open, so the popup is told about
  // the cell.
  popup->letThrough(laid.cell.get());
  addChild(popup, 2, kPopupTag);
}

// Removes an item from the window without telling the bag. It undoes what UpdateCurComItem did:
// reserved cells, the drawn cell, the slot and the entry. An item that isn't laid is ignored.
void CraftingWindow::forget(int item) {
  const auto found = m_laid.find(item);
  if (found == m_laid.end()) return;
  items().setLock(item, 0);
  const Laid& laid = found->second;
  // Correct just while `m_state.page` is still the page on which the item was laid.
  if (materialSlots(m_state.page).contains(laid.slot))
    items().PickUpItem(laid.object.x, laid.object.y, item, laid.object.width, laid.object.height,
                       itemRoom::kMaterials);
  if (laid.cell) laid.cell->removeFromParent();
  m_state.slots[static_cast<size_t>(laid.slot)] = 0;
  // Erased last, since `laid` refers into this entry.
  m_laid.erase(found);
  showSlotNames();
}

// Takes an item out and lets the bag show it as free. It also serves items that were never laid,
// which is why it unlocks by itself before forget.
void CraftingWindow::giveBack(int item) {
  items().setLock(item, 0);
  forget(item);
  const ItemListEntry* const entry = items().entryOf(item);
  // An item that has left the player's list has no position to report, so the bag isn't told.
  if (!g_GameWorld || !entry) return;
  KUiObjAtRegion object = itemObject(item, entry->position());
  // With no second object the call refreshes the bag and can't lay the item again. The bag reads
  // the lock there, so it has to be cleared before.
  g_GameWorld->upItemDataUi(&object, nullptr, 0);
}

// Starts from the beginning each time, because giveBack erases the entry. The loop ends as each
// round removes one.
void CraftingWindow::changePage() {
  while (!m_laid.empty()) giveBack(m_laid.begin()->first);
}

void CraftingWindow::onExit() {
  // Done before the base class exits, so closing the window by whatever way leaves no item locked
  // or lying in the material room.
  changePage();
  OlderDialog::onExit();
}

// Sends the laid items as one request. With a needed slot empty, the player is told so and the
// items stay where they are.
void CraftingWindow::confirm() {
  const auto sent = materialsToSend(m_state);
  if (!sent) return replaceBox(coreText("Compount_LessMaterial"));
  const bool isCompound = m_state.page == CraftingPage::Compound;
  // On the compound page the kind is the mode less one: Refine, 2, is sent as 1, GemStones as 2
  // and Ores as 3. Other pages take it from their entry. `count` includes the materials.
  ask(request::CraftItem{.materials = {*sent},
                         .kind = isCompound ? static_cast<int>(m_state.mode) - 1 : infoOf(m_state.page).craft,
                         .count = filledSlots(*sent),
                         .value = m_state.page == CraftingPage::Atlas ? m_kind.atlasFlag : 0});
  // The request holds its own copy of the slots, so they can be emptied now.
  changePage();
}

// ---- The game layer

namespace {

// Both crafting windows open alike: the window in its slot, the bag beside it, and then the tie
// that closes it with the bag.
template <class Window>
void openCrafting(KgameWorld& world, const DialogSlot& slot) {
  Window* const window = Window::create();
  if (!window) return;
  world.open(slot, window);
  world.mItemsCallback(nullptr);  // the bag beside it
  world.closeWithBag(slot);
}

// If both are open, the compound window gets the items. Null if neither is.
CraftingWindow* openWindow(const KgameWorld& world) {
  if (auto* const compound = world.dialog<CraftingWindow>(slot::kCompound)) return compound;
  return world.dialog<CraftingWindow>(slot::kCrafting);
}

}  // namespace

void KgameWorld::OpenComItemDialog() { openCrafting<KuiCompoundItem>(*this, slot::kCompound); }
void KgameWorld::OpenWenItemDialog() { openCrafting<KuiWenGamgItem>(*this, slot::kCrafting); }

bool KgameWorld::getPadCondition(int item) const {
  const CraftingWindow* const window = openWindow(*this);
  return window && window->getPadCondition(item);
}

// Carries changes between the bag and the windows beside it. `object` is refreshed in the bag;
// `second` goes into the gift or the crafting window according to `kind`, and without it nothing
// is laid. A null `object` stops everything, even when `second` is given.
void KgameWorld::upItemDataUi(KUiObjAtRegion* object, KUiObjAtRegion* second, int kind) {
  if (!object) return;
  if (auto* const bag = dialog<KuiItem>(slot::kBag))
    bag->UpdateItemOrDer(object->index, object->kind, items().getLock(object->index) != 0);
  constexpr int kIntoGift = 12, kIntoCrafting = 13;
  if (second && kind == kIntoGift) UpdateGiveItem(second, 1);
  if (CraftingWindow* const window = second && kind == kIntoCrafting ? openWindow(*this) : nullptr)
    window->UpdateCurComItem(second, 1);
}
