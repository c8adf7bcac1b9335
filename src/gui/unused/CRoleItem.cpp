/*
 * Represents one item of the player: its object data, its row in the item table and the cells that
 * show it. SetObject fills the first two and comes first, as nearly all answers about kind, price,
 * cooldown and use are worked out from them. The cells form a list whose front entry is the true
 * cell, while the others are virtual ones that hold part of the count during a drag. The checks
 * for trading and selling tell the player the reason when they refuse, so calling them is not
 * without effect.
 */
#include "gui/unused/CRoleItem.h"

#include <algorithm>

#include "core/Singleton.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/items/PlayerItems.h"
#include "model/items/ItemPrices.h"
#include "model/items/ItemUtil.h"
#include "model/items/KindSets.h"
#include "model/items/tooltips/ItemTips.h"
#include "render/sound/ZELSoundManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr uint8_t kHighestUpgradeLevel = 201;
constexpr IdSet kUsableIds{671, 821, 831, 841, 909};
constexpr IdSet kUsableKinds{15, 17, 19, 20,       23,       25, 31,  33, 51,
                             58, 60, 62, {66, 68}, {72, 74}, 78, 292, 293};

// Always returns false, so that a check can show its reason and fail in one statement.
bool refuse(const char* reason) {
  ZELGameGuiManager::showToast(reason);
  return false;
}

}  // namespace

void TableRender(const ItemTable*, float) { singleton<CToolTips>(); }

uint32_t CRoleItem::kind() const { return m_row ? m_row->kind : 0; }

// For an unknown base id it returns false with m_object already replaced and m_row null; the name
// and s_dwMaxThisID keep their old values. Methods that read m_row directly must therefore allow
// for null.
bool CRoleItem::SetObject(const _Object& object) {
  m_object = object;
  m_object.upgradeLevel = std::min(object.upgradeLevel, kHighestUpgradeLevel);
  m_row = GetObjectBase(object.baseId);
  if (!m_row) return false;
  SetName(BuildDisplayName(m_object));
  // The plus sign turns the field into a plain value, so that both arguments of std::max have the
  // same type.
  s_dwMaxThisID = std::max(s_dwMaxThisID, +object.thisId);
  return true;
}

void CRoleItem::OnUpdateDur(uint16_t dur, uint16_t maxDur) {
  m_object.dur = dur;
  m_object.maxDur = maxDur;
}

void CRoleItem::OnSplit(const stSplitObjectPropertyUserCmd& split) {
  stAddObjectPropertyUserCmd added{.object = m_object};
  added.object.thisId = split.newId;
  // Never more than the stack holds: 4 taken from 10 leaves 6, while a request for 15 moves all 10
  // and leaves 0.
  added.object.count = std::min(+split.count, +m_object.count);
  added.object.location = split.to;
  m_object.count -= added.object.count;

  ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player) return;
  // An emptied stack is removed before the new one is added. Removal may end this item's life, so
  // only local variables are used after it.
  if (m_object.count == 0) player->RemoveItem(m_object.thisId);
  player->AddItem(added);
}

uint32_t CRoleItem::GetMaxCount() const { return m_row ? m_row->maxCount : 1; }

uint32_t CRoleItem::GetExteriorCount() const { return shownCount(m_object); }

// A copy can't be copied again. This item owns the copy, and a further call destroys the previous
// one, so earlier pointers to it become invalid.
CRoleItem* CRoleItem::Copy(const stObjectLocation& to) {
  if (m_source) return nullptr;
  m_copy = std::make_unique<CRoleItem>();
  m_copy->SetObject(m_object);
  // Must come after SetObject, which overwrites the whole object, including its location.
  m_copy->m_object.location = to;
  m_copy->m_source = this;
  return m_copy.get();
}

std::vector<CRoleItem::Cell>::iterator CRoleItem::findCell(const Node* cell) {
  return std::ranges::find(m_cells, cell, &Cell::node);
}

void CRoleItem::OnAddCell(const Node* cell, uint32_t count) {
  if (const auto known = findCell(cell); known != m_cells.end())
    known->count = count;
  else
    m_cells.push_back({cell, count});
}

// Makes the cell the front entry, which is what marks it as the true one. An older entry for it is
// dropped first, so that a cell is listed only once.
void CRoleItem::SetTrueCell(const Node* cell, uint32_t count) {
  if (const auto known = findCell(cell); known != m_cells.end()) m_cells.erase(known);
  m_cells.insert(m_cells.begin(), {cell, count});
}

void CRoleItem::SetTrueCellCount(uint32_t count) {
  if (!m_cells.empty()) m_cells.front().count = count;
}

void CRoleItem::OnRemoveCell(const Node* cell) {
  const auto known = findCell(cell);
  if (known == m_cells.end()) return;
  const uint32_t count = known->count;
  m_cells.erase(known);
  // For stackable items the count of the removed cell goes back to the front one: with 7 and 3,
  // removing the 3 leaves 10. If the front cell itself goes, the next one takes its place and its
  // count.
  if (GetMaxCount() > 1 && !m_cells.empty()) m_cells.front().count += count;
}

void CRoleItem::DestoryAllVirtualCell() {
  if (!s_bDragging || m_cells.empty()) return;
  // Keeps the true cell alone and gives it the full count again, whatever the virtual cells held.
  m_cells.resize(1);
  SetTrueCellCount(m_object.count);
}

bool CRoleItem::IsCanUse() const {
  if (kUsableIds.contains(m_object.baseId) || kUsableKinds.contains(kind())) return true;
  return kind() == ItemKind::Quest && (m_row->composeNext == 0 || m_row->questUseKind == ItemKind::Quest);
}

// With startCooldown false this only asks; with true, a permitted use also starts the wait. The
// table gives seconds: with a cooldown of 5, a use at 1000 ms blocks until 6000 ms. The first use
// is always allowed, and so is an item without a row.
bool CRoleItem::CanUseItemNowAttack(bool startCooldown) {
  const int64_t now = app().clock.steadyMs(), cooldownMs = m_row ? m_row->cooldown * int64_t{1000} : 0;
  if (m_lastUseMs && now - *m_lastUseMs < cooldownMs) return false;
  if (startCooldown) m_lastUseMs = now;
  return true;
}

bool CRoleItem::NeedConsiderDur() const {
  return m_object.location.isWorn() && m_object.maxDur != 0 && !IsCanUse() && !IsArrow() &&
         kind() != ItemKind::MakeToBox;
}

int CRoleItem::IsCallDutyItem() const {
  switch (m_object.baseId) {
    case 841: return 0;
    case 821: return 1;
    case 831: return 2;
    default: return 3;
  }
}

bool CRoleItem::CanMoveTo(const stObjectLocation& to) const {
  if (to.type != LocationType::TradeTable) return true;
  if (m_object.locked) return refuse("Trang bị đã Khóa Linh Hồn không thể giao dịch!");
  if (IsArrow()) return refuse("Mũi tên không thể giao dịch!");
  if (kind() == ItemKind::Quest) return refuse("Vật phẩm nhiệm vụ không thể giao dịch!");
  return true;
}

bool CRoleItem::AddTradItem() const {
  if (m_object.location.type != LocationType::Bag)
    return refuse("Chỉ vật phẩm trong túi chính mới có thể giao dịch!");
  // Only the type of this location matters: it makes CanMoveTo apply its trading rules.
  return CanMoveTo({LocationType::TradeTable, 0, 0, 0});
}

bool CRoleItem::MoveItem2MyShop() const {
  if (m_object.locked) return refuse("Vật phẩm đã khóa không thể bán!");
  if (kind() == ItemKind::Quest) return refuse("Vật phẩm nhiệm vụ không thể bán!");
  return true;
}

// The limits are exclusive: a material asks from level 3, starred gear from level 9. Quality and
// the kinds in kAlways ask at any level.
bool CRoleItem::IsNeedConfirmBeforeSell() const {
  constexpr IdSet kStarred = kCharacterGearKinds | IdSet{21, 30, 52, 53, 120, 121};
  constexpr IdSet kAlways{27, 37, 46, 52, 53, 59};
  return (kind() == ItemKind::Material && m_object.upgradeLevel > 2) ||
         (kStarred.contains(kind()) && m_object.upgradeLevel > 8) ||
         (m_object.kindFlags & (ItemQuality::Gold | ItemQuality::Holy | ItemQuality::Purple)) ||
         kAlways.contains(kind());
}

bool CRoleItem::ItemTableEvent(const ItemTable& table, int event, Vec2) {
  if (!s_bCanMoveItem || (event != LeftButtonDown && event != RightButtonDown)) return false;
  if (table.type == LocationType::OtherStall || table.type == LocationType::StallView) return true;
  // A left press ends here without a message; only a right press on one's own stall is answered
  // with a reason.
  if (event == LeftButtonDown) return false;
  if (table.type == LocationType::OwnStall)
    return refuse("Vật phẩm này đang được bày bán, không thể thực hiện thao tác");
  if (table.type != LocationType::ShopGoods)
    logLine(LogLevel::Debug, "items", textf("Table Type:%u", table.type));
  return false;
}

uint32_t CRoleItem::GetPrice(int priceKind) const {
  constexpr int kDurabilityStep = 25;
  const uint32_t price = m_row ? static_cast<uint32_t>(m_row->price) : 0;
  switch (priceKind) {
    case ListPrice: return toMoney(GetItemPrice(static_cast<float>(price)));
    case BuyPrice: return m_object.isPreview() ? price : 0;
    case SellPrice: {
      const int left = IsArrow() ? m_object.dur : m_object.dur / kDurabilityStep * kDurabilityStep;
      const int wholeShares = m_object.maxDur ? left / m_object.maxDur : 1;
      return toMoney(GetItemPrice(static_cast<float>(price) * static_cast<float>(wholeShares) * 0.25f));
    }
    case StallPrice: return m_stallPrice;
    default: return price;
  }
}

uint32_t CRoleItem::GetItemTotalPrice(const _Object& item) {
  // Multiplied as double, because 1000 pieces at 5,000,000 already exceed 32 bits.
  return toMoney(static_cast<double>(item.count) * item.price);
}

const CToolTips& CRoleItem::ShowToolTips() {
  // The price flag goes into a local value, so the price leaves the tooltip as soon as
  // m_stallPrice is 0 again.
  const unsigned flags = m_stallPrice ? m_tipFlags | TipFlag::Price : m_tipFlags;
  return *UpdateMyObjectToolTips(m_object, m_row, m_tips, flags, playerItems(), playerLevel());
}

void CRoleItem::SetImage() {
  images = {GetItemPicLocation(m_object), GetItemPatternPicLocation(m_object),
            GetItemPattern2PicLocation(m_object)};
}

void CRoleItem::SetHoleImage() {
  constexpr char kPack[] = "data\\interfaces.gl";
  holeImages = {{{kPack, 4, kOpenSocketFrame}, {kPack, 4, gemFrame(ItemId::SoulGem)}}};
}

int CRoleItem::GetDiamondResourceFrameFromID(uint32_t gemBaseId) { return gemFrame(gemBaseId); }

// Only plays the sound of money; neither the item nor the player's money is changed here.
void CRoleItem::Sell() const {
  ZELSoundManager& sounds = *ZELSoundManager::getInstance();
  sounds.playItemSound(static_cast<unsigned>(sounds.getMoneySound()));
}

// Likewise just the sound. The counts change in OnSplit.
void CRoleItem::SplitItem() const {
  if (m_row) ZELSoundManager::getInstance()->playItemSound(m_row->pickupSound);
}
