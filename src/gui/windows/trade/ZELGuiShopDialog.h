#pragma once
// The player's own street stall: items are priced here, and go on sale when the server accepts the stall.
#include <map>

#include "gui/KeptForNextEntry.h"
#include "gui/kit/ZELGuiDialog.h"
#include "gui/windows/trade/TradeParts.h"

class ZELGuiShopDialog : public ZELGuiDialog {
 public:
  static ZELGuiShopDialog* create() { return make<ZELGuiShopDialog>(); }
  // Opens the stall of any player, the own one included. False: nothing was opened for that owner.
  static bool OnOpenShop(uint32_t ownerId);
  bool init(const std::string& layoutFile = "");
  void close() override;     // also clears the stall, unlike the close button
  static void tellIfLost();  // after a reconnect, if the server has closed the stall meanwhile

  bool isSelling() const { return m_selling; }
  void RequestAddFromBag(const _Object& item);  // asks for its price
  bool bItemCanput(const _Object& item) const;  // tells the player why not
  bool AddItem(const _Object& item, uint32_t price);
  bool RemoveItem(uint32_t itemId);
  void RemoveAllItem();
  bool IsItemIn(uint32_t itemId) const;
  void finishSell();

  // The server's answers to the request to open the stall
  void OnMainRoleShopOpen();
  void OnCannotSell();
  void OnTakenOffByServer(uint32_t itemId);
  void OnClosedByServer();  // counts a second later; keeps the goods for the next stall

 protected:
  ~ZELGuiShopDialog() override;

 private:
  void restoreGoods();
  void setSelling(bool selling);
  bool mayChangeGoods() const;
  void openPriceInput(const _Object& item);
  bool confirmPrice(const _Object& item, uint64_t price);
  void openAdvInput();
  void onOkClicked();
  void onCloseClicked() { setVisible(false); }
  void SendAllItemToServer() const;
  void tickShopAdv();
  void pruneSoldItems();
  void refreshTable();
  void refreshOkButton();
  void onSlotClicked(int cell) { showItemPopup(*m_view.grid->cell(cell)); }
  void showItemPopup(const ItemCell&);

  std::vector<StallEntry> m_entries;                // entry k is shown in cell k
  std::map<uint32_t, uint32_t> m_rememberedPrices;  // by item id
  bool m_selling = false;
  std::string m_advert;
  trade::StallPanel m_view;
};
