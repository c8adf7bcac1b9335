#pragma once
// An owned item as table-based item windows see it: its record, the cells that show it, and the rules to ask
// before a move, a trade or a sale. The bag and the other windows work on `_Object` directly.
#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "engine/engine.h"
#include "model/items/CObjectBase.h"
#include "model/items/tooltips/CToolTips.h"
#include "protocol/Items.h"

struct _ObjectBase;

// A grid of cells that shows one container.
struct ItemTable {
  uint32_t type = LocationType::None;
  uint32_t container = 0;
};

// This client keeps no tables, so these have nothing to find or draw.
inline ItemTable* GetItemTable(const stObjectLocation&) { return nullptr; }
inline void SetMoneyText(uint32_t /*money*/, unsigned /*flags*/) {}
void TableRender(const ItemTable*, float seconds);  // only creates the tooltip that all tables share

class CRoleItem : public CObjectBase {
 public:
  enum TableEvent { LeftButtonDown = 513, RightButtonDown = 516 };
  enum PriceKind { ListPrice = -1, BuyPrice, SellPrice, StallPrice };
  struct Cell {
    const Node* node;
    uint32_t count;
  };

  static inline uint32_t s_dwMaxThisID = 0;  // the highest `thisId` that was ever stored
  static inline bool s_bCanMoveItem = true;
  static inline bool s_bDragging = false;  // an item is being dragged between tables

  CRoleItem() = default;
  CRoleItem(const CRoleItem&) = delete;
  CRoleItem& operator=(const CRoleItem&) = delete;

  // ---- The record

  bool SetObject(const _Object&);  // false: it has no table row
  bool SetAttrib(const stAddObjectPropertyUserCmd& message) { return SetObject(message.object); }
  void OnSetCount(const stRefCountObjectPropertyUserCmd& message) { m_object.count = message.count; }
  void OnUpdateDur(uint16_t dur, uint16_t maxDur);
  void OnSplit(const stSplitObjectPropertyUserCmd&);  // also adds the new stack to the main player's items
  const _Object& GetObject() const { return m_object; }

  uint32_t GetMaxCount() const;
  uint32_t GetExteriorCount() const;
  bool IsArrow() const { return kind() == ItemKind::Arrows; }

  // ---- A copy shows the item in a second place. Its source owns it; a new copy replaces the former one.

  CRoleItem* Copy(const stObjectLocation& to);  // null: this is a copy itself
  CRoleItem* CopyTo(const ItemTable& table) { return Copy({table.type, table.container, 0, 0}); }
  void ClearItemImage() { m_copy.reset(); }
  CRoleItem* GetCopy() const { return m_copy.get(); }
  CRoleItem* GetSource() const { return m_source; }  // null: this is no copy

  // ---- The cells that show it; the first is the one in which it really lies.

  void OnAddCell(const Node* cell, uint32_t count);
  void SetTrueCell(const Node* cell, uint32_t count);
  void SetTrueCellCount(uint32_t count);
  void OnRemoveCell(const Node* cell);
  void DestoryAllCell() { m_cells.clear(); }
  void DestoryAllVirtualCell();
  void MoveBackOldLocation() { DestoryAllVirtualCell(); }
  void OnRemove() { DestoryAllCell(); }
  const std::vector<Cell>& cells() const { return m_cells; }

  // ---- Use

  bool IsCanUse() const;
  bool CanUseItemNow() { return CanUseItemNowAttack(true); }
  bool CanUseItemNowAttack(bool startCooldown);
  bool NeedConsiderDur() const;
  int IsCallDutyItem() const;
  bool IsShowActiveItem() const { return m_object.soulChainBaseId[0] != 0; }

  // ---- Trade and sale. Each refusal shows a toast.

  bool CanMoveTo(const stObjectLocation& to) const;  // also for a split
  bool AddTradItem() const;
  bool MoveItem2MyShop() const;
  bool IsNeedConfirmBeforeSell() const;
  static bool ItemTableEvent(const ItemTable& table, int event, Vec2 point);  // true: allowed

  uint32_t GetPrice(int priceKind) const;
  uint32_t GetRepairPrice(int priceKind) const { return GetPrice(priceKind); }
  static uint32_t GetItemTotalPrice(const _Object&);
  void SetStallPrice(uint32_t price) { m_stallPrice = price; }  // 0: not for sale

  // ---- Tooltip and pictures

  void SetTipFlags(unsigned flags) { m_tipFlags = flags; }
  const CToolTips& ShowToolTips();  // built anew, since it depends on the player's level and items
  const CToolTips& ShowToolTipsTopLeftPrefer() { return ShowToolTips(); }
  const CToolTips& UpdateToolTips() { return ShowToolTips(); }

  void SetImage();
  void SetHoleImage();
  static int GetDiamondResourceFrameFromID(uint32_t gemBaseId);  // -1: not a gem
  std::array<stResourceLocation, 3> images;                      // the icon and its two patterns
  std::array<stResourceLocation, 2> holeImages;                  // an open and a filled socket

  void Sell() const;       // plays the money sound
  void SplitItem() const;  // plays the pick-up sound

  // ---- Hooks of the table windows. Without such windows they have nothing to do.

  bool IsCanEquip() const { return true; }
  bool EquipArrow() { return false; }
  bool IsBelongToMakerSet() const { return false; }
  bool AddItemToExchange() { return false; }
  static CRoleItem* GetFloatRoleItem() { return nullptr; }
  static const char* GetFloatItemName() { return ""; }
  static int GetFloatItemThisID() { return -1; }
  int GetStoreTableIndex() const { return -1; }
  static bool IsEnabledPack(const ItemTable& table) { return table.type != LocationType::SubBag; }
  static void MoveBackFloatItem() {}
  void Save() {}
  void UnionTo(CRoleItem&) {}
  void OnUpdate() {}
  void OnSwap(const stSwapObjectPropertyUserCmd&) {}
  void AccessKeyOnRemove() {}
  void EquipItem() {}
  void EquipHandsArm() {}
  void ActiveItem() {}
  void DeleteItemFromShop() {}
  void OnMoveItemOnMailTable() {}
  void RoleItemRender() {}

 private:
  uint32_t kind() const;
  std::vector<Cell>::iterator findCell(const Node* cell);

  _Object m_object{};
  const _ObjectBase* m_row = nullptr;
  std::vector<Cell> m_cells;
  CToolTips m_tips;
  unsigned m_tipFlags = 0;
  std::unique_ptr<CRoleItem> m_copy;
  CRoleItem* m_source = nullptr;
  uint32_t m_stallPrice = 0;
  std::optional<int64_t> m_lastUseMs;
};
