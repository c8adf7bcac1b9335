#pragma once
// The shop of a trading NPC: pages of goods, and repairs. Selling is in the bag's item menu.
#include "gui/kit/ZELGuiDialog.h"
#include "model/shops/Goods.h"

class GoodsGrid;
namespace kit {
class TabRow;
}

class ZELGuiNpcTrade : public ZELGuiDialog {
 public:
  // The first three are the codes of the dialogue's trade options.
  enum class Mode : unsigned { Trade, Repair, RepairByGold, GoldRepairRequest };
  static constexpr char kBuyPopupName[] = "__shop_overlay__";

  static ZELGuiNpcTrade* create(const std::string& layout) { return make<ZELGuiNpcTrade>(layout); }
  bool init(const std::string& layout);
  void close() override;  // the next opening builds a new window
  void onExit() override;

  // The option's parameters: pages string, sell list, repair list (only of a repair shop), title.
  void SetParam(const std::vector<std::string>& params);
  void SetPage(int page);
  void updateTable();
  void RefreshRepairMoney();  // shows the mode's default title

  bool IsRepairObject(uint32_t baseId) const { return containsGood(m_repairList, baseId); }
  bool repairs() const { return mode == Mode::Repair || mode == Mode::RepairByGold; }
  bool RepairItem(uint32_t itemId, uint32_t baseId);  // true: the request went out
  float ArtRightEdgeX() const;                        // in world coordinates

  // If a shop is open in the left half of the screen, moves the window to the right of it.
  static void keepClearOfShop(ZELGuiDialog& window);

  static void ParseTradeString(GoodsList& list, const char* text);  // appends; the text may be null

  // ---- The buy card (BuyCard.cpp), which the portable shop uses too
  static void ShowBuyPopupStatic(const stBuyObject& good, const Node* anchor);  // null: centered
  static void CloseBuyPopupStatic();
  void closeBuyPopup() { CloseBuyPopupStatic(); }

  Mode mode = Mode::Trade;

  // Nothing calls these.
  void AddBuyPage(const char* label, const char* tradeString);  // without a tab
  void AddBuyObject(const _ObjectBase* row, int32_t count, int32_t level);
  bool IsBuyObject(uint32_t baseId) const { return containsGood(m_goods, baseId); }
  bool IsSellObject(uint32_t baseId) const { return containsGood(m_sellList, baseId); }
  void showBuyPopup(const stBuyObject& good, const Node* anchor) { ShowBuyPopupStatic(good, anchor); }

 private:
  void rebuildTabs();
  void onRepairOneClicked();
  void onRepairAllClicked();
  bool sendRepair(uint32_t itemId) const;

  std::vector<ShopPage> m_pages;
  GoodsList m_goods, m_sellList, m_repairList;
  // Each is null if the layout lacks its control.
  Label* m_title = nullptr;
  Panel* m_tabBar = nullptr;
  kit::TabRow* m_tabs = nullptr;
  GoodsGrid* m_grid = nullptr;
};
