#include "older/windows/crafting/CraftingWindow.h"

#include "core/text/Translate.h"
#include "older/windows/crafting/CraftingFiles.h"
#include "older/windows/crafting/CraftingLayout.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemActions.h"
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

constexpr int kMaterialColumns = 2;
constexpr uint32_t kDoubleTapTicks = 18;
constexpr int kPopupTag = 1001;
constexpr engine::Color3B kCaption{0, 255, 255};
constexpr char kSlot[] = "\\spr\\ui3\\older\\forge_slot.spr";
constexpr float kRuleWidth = 150;

struct SlotName {
  int slot;
  const char* key;
};
struct PageInfo {
  CraftingPage page;
  const char *tab, *background;
  const char* confirm;  // the key of what the button says
  const char* rule;     // in the file of rules
  request::CraftItem::Kind craft;
  std::vector<SlotName> names;
};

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
       {{0, "Label_Ring"}, {1, "Label_Necklace"}, {2, "Label_Pendant"}}},
      {Distill,
       kDistillTab,
       kDistillPage,
       "Btn_Extract",
       "Distill",
       request::CraftItem::Distill,
       {{0, "Label_Blue_Item"}, {1, "Label_Blue_GemStone"}, {2, "Label_Stone"}, {3, "Label_Material"}}},
      {Forge,
       kForgeTab,
       kForgePage,
       "Btn_Manufacture",
       "Forge",
       request::CraftItem::Forge,
       {{0, "Label_Blue_Item"}, {1, "Label_Blue_GemStone"}}},
      {Enchase,
       kEnchaseTab,
       kDistillPage,
       "Btn_Inlay",
       "Enchase",
       request::CraftItem::Enchase,
       {{0, "Label_Purple_Item"}, {1, "Label_Blue_GemStone"}, {2, "Label_Ore"}, {3, "Label_Material"}}},
      {Atlas,
       kAtlasTab,
       kAtlasPage,
       "Btn_Melt",
       "Atlas",
       request::CraftItem::Atlas,
       {{6, "Label_DoPho"},
        {7, "Label_Blue_GemStone"},
        {0, "Label_Material"},
        {1, "Label_Material"},
        {2, "Label_Material"},
        {3, "Label_Material"},
        {4, "Label_Material"},
        {5, "Label_Material"},
        {8, "Label_Material"}}},
  };
  return pages;
}

const PageInfo& infoOf(CraftingPage page) { return *std::ranges::find(pages(), page, &PageInfo::page); }

struct ModeInfo {
  CompoundMode mode;
  const char *name, *rule, *notice;
  const char* slotNames[3];
};
constexpr ModeInfo kModes[] = {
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

const ModeInfo& infoOf(CompoundMode mode) { return *std::ranges::find(kModes, mode, &ModeInfo::mode); }

KItemList& items() { return Player[1].m_ItemList; }

Button* textButton(const std::string& text) {
  Button* const button = OlderButton::create("ui/textbg_1.png", "ui/state/life_pk.png");
  button->setTitle(text, {.size = 14, .color = kYellow});
  return button;
}

}  // namespace

CraftingWindow::~CraftingWindow() = default;

bool CraftingWindow::init(const Kind& kind) {
  const Size screen = app().screen.visibleSize();
  if (!OlderDialog::init({.panel = craftingFile::kPanel,
                          .at = {std::max(screen.width / 2 - 220, 296.f), screen.height / 2},
                          .movable = true}))
    return false;
  m_kind = kind;
  m_state.refusesSameMaterial = kind.refusesSameMaterial;
  m_rules.Load(craftingFile::kRules);
  addTabs();
  for (const PageInfo& info : pages()) addPage(info.page);
  addModes();
  addKeys();
  showPage(CraftingPage::Compound);
  m_modes->setVisible(false);
  return true;
}

void CraftingWindow::addTabs() {
  const float height = panel().size().height;
  float x = 20;
  for (const PageInfo& info : pages()) {
    Button* const tab = addButton(info.tab, {x, height - 33}, [this, page = info.page] { showPage(page); });
    x += 80;
    if (!tab) continue;
    tab->setAnchor({0, 0.5f});
    tab->setName(info.rule);
    m_tabs[info.page] = tab;
  }
}

void CraftingWindow::addPage(CraftingPage page) {
  const PageInfo& info = infoOf(page);
  const Size size = panel().size();
  Node* const node = m_pages[page] = panel().add(make<Node>(), {}, 1);
  Vec2 least{size.width, size.height}, most;
  const auto addSlot = [&](const Rect& box) {
    least = {std::min(least.x, box.x), std::min(least.y, box.y)};
    most = {std::max(most.x, box.x + box.width), std::max(most.y, box.y + box.height)};
    Sprite* const field = Sprite::create(sprFrame(kSlot, 0));
    field->setAnchor({0, 0});
    field->setSize({box.width, box.height});
    node->add(field, {box.x, size.height - box.y - box.height});
  };
  const SlotRange materials = materialSlots(page);
  const int fixed = page == CraftingPage::Atlas ? 8 : page == CraftingPage::Forge ? 2 : 3;
  for (int slot = 0; slot < fixed; ++slot) addSlot(boxOfSlot(page, slot));
  for (int i = 0; materials.last >= 0 && i < 8; ++i)
    addSlot(boxOfSlot(page, materials.first, i % kMaterialColumns, i / kMaterialColumns));

  for (const SlotName& name : info.names) {
    const bool isGrid = materials.contains(name.slot);
    const Rect box = boxOfSlot(page, name.slot, 0, 0, isGrid ? kMaterialColumns : 1);
    Label* const label = Label::create(coreText(name.key), olderText(kCaption, 12));
    label->setAnchor({0.5f, 0});
    node->add(label, {box.x + box.width / 2, size.height - box.y + 4}, 1);
    if (page == CraftingPage::Compound) m_slotNames.emplace_back(label);
  }
  const Vec2 middle{(size.width - kRuleWidth) / 2, size.height / 2 - 10},
      shift = middle - Vec2{(least.x + most.x) / 2, size.height - (least.y + most.y) / 2};
  node->setPosition(shift);
  if (Sprite* const background = Sprite::create(sprFrame(info.background, 0)))
    node->add(background, middle - shift, -1);
}

void CraftingWindow::addModes() {
  Node& page = *m_pages[CraftingPage::Compound];
  // Beside the first slot, which the page's own place moves.
  Node* const modes = m_modes =
      page.add(make<Node>(), Vec2{30, panel().size().height - 60} - page.position(), 2);
  float y = 0;
  for (const ModeInfo& info : kModes) {
    Button* const button = textButton(coreText(info.name));
    button->setAnchor({0, 1});
    button->setSize({150, 22});
    button->setName(info.rule);
    button->whenClicked([this, mode = info.mode] { chooseMode(mode); });
    modes->add(button, {0, y});
    y -= 24;
  }
}

void CraftingWindow::addKeys() {
  const Size size = panel().size();
  m_rule = addText("", {size.width - kRuleWidth - 20, size.height - 50}, 12, kCaption);
  m_rule->setAnchor({0, 1});
  m_rule->setArea({kRuleWidth, 0});
  if (Button* const close =
          addButton(craftingFile::kClose, {size.width / 2, 17}, [this] { buttonCallBackFunc(); }))
    close->setName("close");
  m_confirm = panel().add(textButton(""), {size.width - 124, 40}, 1);
  m_confirm->setSize({82, 24});
  m_confirm->setName("confirm");
  m_confirm->whenClicked([this] { confirm(); });
  Button* const cancel = panel().add(textButton(coreText("Btn_Cancel")), {size.width - 46, 40}, 1);
  cancel->setSize({62, 24});
  cancel->setName("cancel");
  cancel->whenClicked([this] { changePage(); });
}

void CraftingWindow::showRule(const char* key) {
  char text[512];
  m_rules.GetString("RuleInfo", key, "", text, sizeof text);
  m_rule->setText(translate(text));
}

void CraftingWindow::showPage(CraftingPage page) {
  changePage();
  m_state.page = page;
  m_modes->setVisible(page == CraftingPage::Compound);
  for (auto& [other, node] : m_pages) node->setVisible(other == page);
  for (auto& [other, tab] : m_tabs) {  // that of the shown page looks pressed
    const char* const picture = infoOf(other).tab;
    tab->setPictures(sprFrame(picture, other == page), sprFrame(picture, 1));
  }
  const PageInfo& info = infoOf(page);
  m_confirm->setTitle(coreText(info.confirm), {.size = 14, .color = kYellow});
  showRule(info.rule);
  if (page == CraftingPage::Compound) setMode(CompoundMode::Refine);
}

void CraftingWindow::setMode(CompoundMode mode) {
  const ModeInfo& info = infoOf(mode);
  m_state.mode = mode;
  showRule(info.rule);
  const std::string kind = mode == CompoundMode::GemStones ? " " + coreText("Label_Ore") : "";
  for (size_t i = 0; i < m_slotNames.size(); ++i) m_slotNames[i]->setText(coreText(info.slotNames[i]) + kind);
}

void CraftingWindow::chooseMode(CompoundMode mode) {
  setMode(mode);
  replaceBox(coreText(infoOf(mode).notice));
  m_modes->setVisible(false);
}

// ---- Items

bool CraftingWindow::getPadCondition(int item) const {
  if (!Item->isSlot(item)) return false;
  const Placement placement = placementOf(Item[item], m_state);
  if (placement.slot < 0 && placement.refusal) replaceBox(coreText(placement.refusal));
  return placement.slot >= 0;
}

void CraftingWindow::UpdateCurComItem(const KUiObjAtRegion* object, int add) {
  if (!object || !add || !Item->isSlot(object->index) || m_laid.contains(object->index)) return;
  const KItem& item = Item[object->index];
  Laid laid{.object = {*object, Container::kItemBox}};
  const Placement placement = placementOf(item, m_state);
  laid.slot = placement.slot;
  const bool isMaterial = materialSlots(m_state.page).contains(laid.slot);
  ItemPos place;
  if (placement.slot < 0 ||
      (isMaterial && !items().SearchItemPosition(item.Width, item.Height, &place, itemRoom::kMaterials))) {
    const char* const reason = placement.slot < 0 ? placement.refusal : "Compount_NotEnoughSpace";
    if (reason) replaceBox(coreText(reason));
    giveBack(object->index);
    return;
  }
  if (isMaterial) {
    items().PlaceItem(place.nX, place.nY, object->index, item.Width, item.Height, itemRoom::kMaterials);
    laid.object.x = place.nX;
    laid.object.y = place.nY;
  }
  const Rect box = boxOfSlot(m_state.page, laid.slot, place.nX, place.nY, item.Width, item.Height);
  laid.cell = m_pages[m_state.page]->add(OlderCell::create(laid.object, {box.width, box.height}),
                                         {box.x, panel().size().height - box.y - box.height}, 2);
  laid.cell->setState(itemLook::isUnusable(laid.object) ? itemLook::State::Unusable
                                                        : itemLook::State::Normal);
  laid.cell->listen({.began = [this, cell = laid.cell.get(), index = object->index](const Touch& touch) {
    if (!cell->covers(touch.at)) return false;
    tap(index);
    return true;
  }});
  m_state.slots[static_cast<size_t>(laid.slot)] = object->index;
  m_laid.emplace(object->index, std::move(laid));
}

void CraftingWindow::choose(int item) {
  for (const auto& [other, laid] : m_laid)
    if (laid.cell) laid.cell->setChosen(other == item);
}

// The first tap describes it, a second one soon after takes it out.
void CraftingWindow::tap(int item) {
  choose(item);
  const auto found = m_laid.find(item);
  if (found == m_laid.end() || !g_pCoreShell) return;
  Laid& laid = found->second;
  const uint32_t now = g_pCoreShell->GetSubGameTime();
  removeChild(kPopupTag);
  if (laid.tappedAt && now - laid.tappedAt <= kDoubleTapTicks) {
    giveBack(item);
    return;
  }
  laid.tappedAt = std::max(now, 1u);
  KuiItemdesc* const popup = KuiItemdesc::create(laid.cell->tapped(), {});
  popup->letThrough(laid.cell.get());
  addChild(popup, 2, kPopupTag);
}

void CraftingWindow::giveBack(int item) {
  items().setLock(item, 0);
  if (const auto found = m_laid.find(item); found != m_laid.end()) {
    const Laid& laid = found->second;
    if (materialSlots(m_state.page).contains(laid.slot))
      items().PickUpItem(laid.object.x, laid.object.y, item, laid.object.width, laid.object.height,
                         itemRoom::kMaterials);
    if (laid.cell) laid.cell->removeFromParent();
    m_state.slots[static_cast<size_t>(laid.slot)] = 0;
    m_laid.erase(found);
  }
  const ItemListEntry* const entry = items().entryOf(item);
  if (!g_GameWorld || !entry) return;
  KUiObjAtRegion object = itemObject(item, entry->position());
  g_GameWorld->upItemDataUi(&object, nullptr, 0);
}

void CraftingWindow::changePage() {
  while (!m_laid.empty()) giveBack(m_laid.begin()->first);
}

void CraftingWindow::onExit() {
  changePage();
  OlderDialog::onExit();
}

void CraftingWindow::confirm() {
  const auto sent = materialsToSend(m_state);
  if (!sent) return replaceBox(coreText("Compount_LessMaterial"));
  const bool isCompound = m_state.page == CraftingPage::Compound;
  ask(request::CraftItem{.materials = {*sent},
                         .kind = isCompound ? static_cast<int>(m_state.mode) - 1 : infoOf(m_state.page).craft,
                         .count = filledSlots(*sent),
                         .value = m_state.page == CraftingPage::Atlas ? m_kind.atlasFlag : 0});
  changePage();
}

// ---- The game layer

namespace {

template <class Window>
void openCrafting(KgameWorld& world, const DialogSlot& slot) {
  Window* const window = Window::create();
  if (!window) return;
  world.open(slot, window);
  world.mItemsCallback(nullptr);  // the bag beside it
  KuiItem* const bag = world.dialog<KuiItem>(slot::kBag);
  if (!bag) return;
  // The window needs the bag, and covers the key that would open it again.
  bag->setcoloseButton([&world, &slot](Node*) { world.close(slot); });
  const Rect own = window->panel().box(), beside = bag->panel().box();
  const float hidden = own.x + own.width - beside.x;
  if (hidden > 0) bag->panel().setPosition(bag->panel().position() + Vec2{hidden, 0});
}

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

void KgameWorld::upItemDataUi(KUiObjAtRegion* object, KUiObjAtRegion* second, int kind) {
  if (!object) return;
  if (auto* const bag = dialog<KuiItem>(slot::kBag))
    bag->UpdateItemOrDer(object->index, object->kind, items().getLock(object->index) != 0);
  constexpr int kIntoGift = 12, kIntoCrafting = 13;
  if (second && kind == kIntoGift) UpdateGiveItem(second, 1);
  if (CraftingWindow* const window = second && kind == kIntoCrafting ? openWindow(*this) : nullptr)
    window->UpdateCurComItem(second, 1);
}
