#pragma once
// The exchange of items and silver with another player. The upper half shows the partner's offer.
#include "gui/kit/ZELGuiDialog.h"
#include "protocol/Trade.h"

class ItemCell;
class ItemGrid;

class ZELGuiTrade : public ZELGuiDialog {
 public:
  enum MoneyKind : uint32_t { kOwnMoney = 4, kPartnerMoney = 5 };

  static ZELGuiTrade* create() { return make<ZELGuiTrade>(); }
  static ZELGuiTrade* running();  // null unless a trade is in progress
  bool offers(uint32_t itemId) const;
  // Ends the trade and the question about one on this client only: the connection or the scene is gone.
  static void abandon();
  bool init(const std::string& layoutFile = "");
  void close() override { onCloseClicked(); }

  // ---- The server's messages
  void BeginTrade(const stBeginTradeUserCmd*);
  void OtherCommitTrade();
  void InsertObject(const _Object*);
  void DeleteObject(uint32_t itemId);
  void CancelTrade();
  void FinalTrade();

  // ---- The player's offer
  bool AddTradeItem(const _Object& item);  // true: it was offered
  void RemoveTradeItem(uint32_t itemId);
  void OpenMoneyInput();
  void SetMoney(uint32_t kind, uint32_t amount);  // the own silver is also offered
  static const _Object* findMoneyItem();          // null: the main bag holds no silver

  bool IsEdit() const { return !m_own.confirmed && !m_partner.confirmed; }
  void OnItemChange();  // clears both confirmations
  void InitData();

  // Nothing calls this.
  uint32_t GetMoney(uint32_t kind) const;

 private:
  struct Side {
    std::vector<_Object> items;  // item k is shown in cell k
    uint32_t silver = 0;
    bool confirmed = false;
    Label* name = nullptr;
    ItemGrid* grid = nullptr;
    Panel* silverBox = nullptr;
  };

  void buildUI();
  void buildSide(Side&, float top);
  void refreshTables();
  void refreshMoneyLabels();
  void refreshCommitState();
  void showItemPopup(const ItemCell&, bool own);
  void partnerHasChanged();
  bool mayChangeOffer(const char* refusal) const;
  bool confirmMoney(uint64_t amount, uint32_t held);
  void onMySlotClicked(int cell);
  void onMyCommitClicked();
  void onCloseClicked();

  bool m_trading = false;
  Side m_own, m_partner;
  Button* m_confirm = nullptr;
  Label* m_partnerStatus = nullptr;
  WeakPtr<Node> m_moneyPrompt, m_itemPopup;
};
