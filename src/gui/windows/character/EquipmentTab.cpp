// The worn items around a picture of the character, and what they earn as a set.
#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemPopup.h"
#include "gui/items/PlayerItems.h"
#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/windows/character/CharacterParts.h"
#include "gui/windows/character/ZELGuiCharacterProperty.h"
#include "gui/windows/shops/ZELGuiNpcTrade.h"
#include "model/character/ZELEquipSuit.h"
#include "model/items/ItemUtil.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// Where the top left corner of the body picture lands, counted right and down from the paper doll
// node.
constexpr Vec2 kPaperDollOrigin{160, 150};
constexpr float kPopupMargin = 10;
constexpr int kBodyGroup = 3, kSetEffectGroup = 3;
constexpr int kSetEffectFrames[] = {0, 0, 0, 204, 201, 200, 202, 205};  // by maker set level; 0: no effect
constexpr char kSetEffectName[] = "SetMakerEffect";
// The order is a contract with updateEquips, which fills the labels by index: attack, magic
// attack, defence, magic defence.
constexpr Vec2 kSummaryPlaces[] = {{110, 460}, {110, 475}, {280, 460}, {280, 475}};

// Null unless the trade window exists, is attached to a parent and offers repairs. Callers ask
// again each time instead of keeping the pointer, as the shop can close in between.
ZELGuiNpcTrade* openRepairShop() {
  auto* shop = ZELGameGuiManager::getInstance()->window<ZELGuiNpcTrade>();
  return shop && shop->parent() && shop->repairs() ? shop : nullptr;
}

void showRepairPopup(const _Object& item, Vec2 near) {
  // Keeps the two ids and not the item, because the button may be pressed much later. The shop is
  // looked up again at that moment, and if it has closed meanwhile, a toast says that the repair
  // NPC is needed.
  const auto repair = [thisId = item.thisId, baseId = item.baseId] {
    if (ZELGuiNpcTrade* shop = openRepairShop()) {
      shop->RepairItem(thisId, baseId);
    } else {
      ZELGameGuiManager::showToast("Bạn cần đứng ở NPC sửa chữa!");
    }
  };
  showItemPopup(item, {.flags = TipFlag::RepairCost,
                       .buttons = {{"Sửa chữa", repair}},
                       .near = near,
                       .margin = kPopupMargin});
}

// While a shop that repairs the item is open, a tap offers the repair instead of the slot's own popup.
void offerRepair(Node& slot, const _Object& item) {
  constexpr float kTapDistance = 10;
  // Decides whether this listener takes the touch. With no repair shop open, or one that does not
  // repair this item, it declines, and the slot's own click handler can answer.
  const auto began = [&slot, baseId = item.baseId](const Touch& touch) {
    const ZELGuiNpcTrade* shop = openRepairShop();
    return shop && shop->IsRepairObject(baseId) && slot.covers(touch.at);
  };
  // Holds a copy of the item, so a change to the player's items between the touch and the popup
  // does no harm. A finger that moved more than 10 from its start was dragging, and nothing opens.
  const auto ended = [item](const Touch& touch) {
    if ((touch.at - touch.start).length() <= kTapDistance) showRepairPopup(item, touch.at);
  };
  // The listening node is a child of the slot, so it goes away with the slot that `began` refers
  // to.
  slot.add(make<Node>(), {}, 20)->listen({.began = began, .ended = ended});
}

// The lines hang down from the node's origin, and its size is theirs.
Node* createSuitLines(const std::vector<ZELEquipSuit::Section>& sections) {
  constexpr float kLineGap = 4, kSectionGap = 10;
  Node* lines = make<Node>();
  Size size;
  const auto addLine = [&](const std::string& text, float fontSize, Color3B color) {
    const Size line =
        kit::addLabel(*lines, text, {.size = fontSize, .color = color}, {0, -size.height}, {0, 1})->size();
    size = {std::max(size.width, line.width), size.height + line.height + kLineGap};
  };
  for (const ZELEquipSuit::Section& section : sections) {
    // Nothing goes above the first section, since the height is still 0 there.
    if (size.height > 0) size.height += kSectionGap;
    addLine(section.title, 15, section.color);
    for (const std::string& line : section.lines) addLine(line, 14, ZELEquipSuit::kValueColor);
  }
  // With no section to show, a hint takes their place; the footer follows in both cases.
  if (sections.empty()) addLine("Chưa đủ món để thành bộ trang bị nào.", 14, {200, 200, 200});
  size.height += kSectionGap;
  addLine(ZELEquipSuit::kFooterNote, 14, ZELEquipSuit::kFooterColor);
  lines->setSize(size);
  return lines;
}

}  // namespace

void ZELGuiCharacterProperty::buildEquipmentTab() {
  m_equipmentPage = addPage();
  // Stands at the layout's top left corner, so the layers inside it are placed with negative
  // heights.
  m_paperDoll = m_equipmentPage->add(make<Node>(), fromTop(0, 0));
  m_paperDoll->setName("CharNode");
  m_equipmentPage->add(kit::createCommonButton("Hiệu ứng bộ"), {140, 253}, 10)->whenClicked([this] {
    showSuitTooltip();
  });
  for (const Vec2 at : kSummaryPlaces)
    m_summaryLabels.push_back(addValueLabel(*m_equipmentPage, at, {17, 220, 24}));
  // Slots that the layout lacks are skipped. The handler copies the table row but keeps the
  // widget's pointer, which it needs to know where to open the popup.
  for (const EquipSlot& slot : kEquipSlots)
    if (Widget* widget = getControl(slot.tag))
      widget->whenClicked([this, slot, widget] { onEquipSlotClicked(slot.subSlot, slot.cell, *widget); });
}

// The one place that decides whose items the window shows: the player's own, or those of the
// observed player. In the observed list, `x` holds the sub-slot and `y` the cell, and entries with
// base id 0 count as empty. The pointer leads into the stored items, so use it at once and do not
// keep it across an update.
const _Object* ZELGuiCharacterProperty::findEquipItem(int subSlot, int equipCell) const {
  if (!m_observed)
    return findWornItem(ownedItems(), static_cast<uint16_t>(equipCell), static_cast<uint16_t>(subSlot));
  for (const _Object& item : m_observed->items)
    if (item.baseId != 0 && item.location.x == subSlot && item.location.y == equipCell) return &item;
  return nullptr;
}

// The returned function refers back to this window, so it must not be called after the window is
// gone.
WornItemAt ZELGuiCharacterProperty::wornItemLookup() const {
  return [this](int subSlot, int equipCell) { return findEquipItem(subSlot, equipCell); };
}

// Returns copies. The player's own items are filtered down to the worn ones, while the observed
// list is taken as it came.
std::vector<_Object> ZELGuiCharacterProperty::collectEquips() const {
  if (m_observed) return m_observed->items;
  std::vector<_Object> worn;
  for (const auto& [id, item] : ownedItems())
    if (item.location.isWorn()) worn.push_back(item);
  return worn;
}

void ZELGuiCharacterProperty::updateEquips() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  // While another player is observed, `player` may be null. It is therefore read only where
  // `m_observed` is empty.
  if (!player && !m_observed) return;
  updatePaperDoll(m_observed ? m_observed->charType : static_cast<int>(player->m_bodyType));
  for (const EquipSlot& slot : kEquipSlots) {
    Widget* widget = getControl(slot.tag);
    const _Object* item = findEquipItem(slot.subSlot, slot.cell);
    ZELItemTooltipBuilder::fillItemSlot(widget, item, !m_observed, wornItemLookup(), true);
    coverSlotCaption(widget);
    // Repairs are offered on the player's own items alone. This comes after the fill, so that the
    // listening node lies over the finished slot.
    if (widget && item && !m_observed) offerRepair(*widget, *item);
  }
  updateSetEffect();

  // Cleared before the early return, so that no values of the player's own stay beside another
  // player's picture.
  for (Label* label : m_summaryLabels) label->setText("");
  if (m_observed) return;
  const t_MainUserData& data = player->m_mainUserData;
  m_summaryLabels[0]->setText(textf("%d - %d", +data.attackMin, +data.attackMax));
  m_summaryLabels[1]->setText(textf("%d - %d", +data.magicAttackMin, +data.magicAttackMax));
  m_summaryLabels[2]->setText(textf("%d", +data.defence));
  m_summaryLabels[3]->setText(textf("%d", +data.magicDefence));
}

// Rebuilds the figure from layers: body, then what is worn on it, then the left hand and the right
// hand on top. Called on each refresh of the tab, hence the clearing first.
void ZELGuiCharacterProperty::updatePaperDoll(int charType) {
  m_paperDoll->removeChildren();
  ZELPakManager& pictures = *ZELPakManager::getInstance();
  const stResourceLocation body{c_szItemGrpPack, kBodyGroup,
                                static_cast<int>(ZELTableManager::getCharTypeInfo(charType)->portraitFrame)};
  Rect base;
  // The body picture's place on its canvas is the reference for all layers. If it is missing or
  // empty, zeros are used and the layers keep their plain offsets.
  if (!pictures.getTexture(body, &base) || base.width <= 0 || base.height <= 0) base = {};

  const auto addLayer = [&](const stResourceLocation& location, int z) {
    // With the body at (20, 30) and a layer at (50, 70), the layer lands at (50 - 20 + 160, 70 -
    // 30 + 150) = (190, 190). The height is then negated because the node's axis points up.
    const Vec2 at = pictures.getTextureOffset(location) - Vec2{base.x, base.y} + kPaperDollOrigin;
    if (Sprite* layer = m_paperDoll->add(pictures.createSprite(location, true), {at.x, -at.y}, z))
      layer->setAnchor({0, 1});
  };
  const auto addWorn = [&](uint16_t cell, int z) {
    const _Object* item = findEquipItem(0, cell);
    const _ObjectBase* row = item ? GetObjectBase(item->baseId) : nullptr;
    // Arrows can occupy a hand's cell but are not drawn on the figure.
    if (row && row->kind != ItemKind::Arrows) addLayer(GetObjectBasePicLocation(row), z);
  };
  // A costume replaces both the bare body and the body armour, while the hands are drawn over it
  // in either case.
  if (const _Object* costume = findEquipItem(0, EquipCell::Fashion); costume && costume->baseId != 0) {
    addWorn(EquipCell::Fashion, 1);
  } else {
    addLayer(body, 0);
    addWorn(EquipCell::Body, 1);
  }
  addWorn(EquipCell::LeftHand, 2);
  addWorn(EquipCell::RightHand, 3);
}

// Shared by the equipment slots and the mount cells; an empty slot does nothing. The sender's
// position is relative to its parent, so the parent converts it to world coordinates.
void ZELGuiCharacterProperty::onEquipSlotClicked(int subSlot, int equipCell, const Node& sender) const {
  if (const _Object* item = findEquipItem(subSlot, equipCell))
    showItemPopup(
        *item,
        {.near = sender.parent()->toWorld(sender.position()), .margin = kPopupMargin, .yellowFrame = 210});
}

int ZELGuiCharacterProperty::computeEquipByMakerType() const {
  return ZELEquipSuit::makerSetLevel(collectEquips());
}

void ZELGuiCharacterProperty::updateSetEffect() {
  // A negative level counts as 0. Levels 0 to 2 have no effect, and level 3 plays frame 204.
  const int frame = kSetEffectFrames[std::max(computeEquipByMakerType(), 0)];
  const Node* shown = m_equipmentPage->child(kSetEffectName);
  // The tag remembers which frame is playing. Without this test, every refresh would start the
  // animation anew.
  if (shown && shown->tag() == frame) return;  // it goes on playing
  m_equipmentPage->removeChild(kSetEffectName);
  if (frame == 0) return;
  Sprite* effect = ZELPakManager::getInstance()->createAnimationSprite(
      {"data/interfaces.gl", kSetEffectGroup, frame}, 0.15f);
  // Stops here if the animation could not be created, as there is then nothing to name or tag.
  if (!m_equipmentPage->add(effect, m_paperDoll->position(), 11)) return;
  effect->setAnchor({0, 1});
  effect->setName(kSetEffectName);
  effect->setTag(frame);
}

void ZELGuiCharacterProperty::showSuitTooltip() const {
  constexpr float kPadding = 12, kScreenShare = 0.85f;
  Scene* scene = app().scenes.running();
  if (!scene) return;
  // The tooltip below takes the item popup's name and z, so an open popup has to go before it.
  closeItemPopup();
  Node* lines = createSuitLines(ZELEquipSuit::Build(collectEquips()));
  const Size inner{lines->size().width + 2 * kPadding, lines->size().height + 2 * kPadding};
  // Only the height is capped: on a screen 720 high, lines that need 900 get a panel of 612, and
  // the list scrolls through the rest.
  const Size size{inner.width, std::min(inner.height, kScreenShare * kit::screenSize().height)};

  LayerColor* panel = kit::addFill(*scene, {0, 0, 0, 230}, {0, 0, size.width, size.height}, kItemPopupZ);
  panel->setName(kItemPopupName);
  panel->setPosition(kit::screenCenter() - kit::centerOf(*panel));
  ScrollView* view = panel->add(ScrollView::create(size), {});
  view->setInnerSize(inner);
  // The lines hang down from their origin, so they start one padding below the top of the scrolled
  // area.
  view->inner().add(lines, {kPadding, inner.height - kPadding});
  kit::addBorder(*panel, kit::kGoldBorder, 2);
  // A touch outside closes the panel. False is returned either way, so the touch is not claimed
  // here and the list can still scroll.
  panel->listen({.began = [panel](const Touch& touch) {
    if (!panel->covers(touch.at)) panel->removeFromParent();
    return false;
  }});
}
