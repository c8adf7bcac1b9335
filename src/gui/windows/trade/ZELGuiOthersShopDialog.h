#pragma once
// Another player's street stall. `ZELGuiShopDialog::OnOpenShop` opens it, and the server fills it.
#include <array>
#include <span>

#include "gui/kit/ZELGuiDialog.h"
#include "gui/windows/trade/TradeParts.h"
#include "protocol/Trade.h"

class ZELGuiOthersShopDialog : public ZELGuiDialog {
 public:
  static ZELGuiOthersShopDialog* create() { return make<ZELGuiOthersShopDialog>(); }
  bool init(const std::string& layoutFile = "");
  void close() override;

  void OpenFor(uint32_t ownerId, const char* ownerName);  // the name may be null
  void SetOwner(const char* name);
  uint32_t ownerId() const { return m_ownerId; }  // 0: closed
  void markLoaded() { m_loaded = true; }
  bool bCanClose() const;  // false for the first seconds, unless all goods have arrived

  bool AddItem(const _Object& item, unsigned column, unsigned row, uint32_t price);  // false: no such cell
  void RemoveItem(unsigned column, unsigned row);
  void RemoveItemByID(uint32_t itemId);
  void RemoveAllItem();
  void RequestBuyItem(uint32_t itemId);

  // These apply to the window that the window manager holds, if any.
  static void ParseAddObjectCmd(const stAddObjectSellUserCmd*);
  static void ParseAddObjectListCmd(std::span<const StallItem> goods);

 private:
  void refreshTable();
  void onSlotClicked(int cell) { showItemPopup(*m_view.grid->cell(cell)); }
  void showItemPopup(const ItemCell&);
  void askBuyItem(int cell);
  void buyIfUnchanged(uint32_t ownerId, const StallItem& asked);
  void onCloseClicked();

  std::array<std::optional<StallItem>, 42> m_goods;  // row by row
  uint32_t m_ownerId = 0;
  bool m_loaded = false;
  int64_t m_openedMs = 0;
  trade::StallPanel m_view;
  WeakPtr<Node> m_itemPopup;
};
