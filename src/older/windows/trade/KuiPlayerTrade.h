#pragma once
#include "older/windows/items/CellGrid.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/windows/kit/PressGuard.h"
#include "older/world/shell/Records.h"

// A trade with another player: the own bag, what each of them offers, and money. An offer must be locked
// before it can be confirmed, and what is locked is what is exchanged.
class KuiPlayerTrade : public OlderDialog {
 public:
  struct Style {
    std::string panel;
    PanelPlace at;             // of the panel's middle, on the screen
    Rect bag, offer, partner;  // the lists, on the panel
    CellGrid::Look grid;       // of the lists
    Vec2 nameAt, moneyAt, entryAt, partnerMoneyAt, stateAt;
    std::string lock, confirm, cancel;  // sprites of the keys
    Vec2 lockAt, confirmAt, cancelAt;
    bool hasOfferKeys = false;  // keys that offer the chosen item and take it back; else its popup has them
  };
  static KuiPlayerTrade* create(const KUiPlayerItem& partner);
  bool init(const KUiPlayerItem& partner, const Style&);

  void UpdateData();                                       // reads bag and money again
  void UpdateItem(const KUiObjAtRegion*, int placed);      // of the bag; null: all
  void UpdateGiveItem(const KUiObjAtRegion*, int placed);  // of the own offer
  void UpdateTarGiveItem(const KUiObjAtRegion*, int placed);
  void UpdateTradeOperData();                  // locks and confirmations have changed
  void __ClosePad() { buttonCallBackFunc(); }  // the trade has ended

  void okCallBackFunc_();    // locks the offer, or unlocks it
  void tradeCallBackFunc();  // confirms the trade, or takes that back
  void cancelCallBackFunc();
  void zhengCallBackFunc();  // the bag's list closes its gaps

 protected:
  ~KuiPlayerTrade() override;

 private:
  void touchedBeside(const Touch&) override;  // no item is chosen any more
  int OnModififyMoney();                      // cuts the typed amount to what the player has
  void OnAdjustedMoney();                     // and offers it
  void showOffered(int money);
  void update(float) override;
  void moveChosen(const CellList&, int room, PressGuard&);
  CellList* addList(Rect, int columns, int rows, int container);

  Style m_style;
  WeakPtr<CellList> m_bag, m_offer, m_partner;
  WeakPtr<Label> m_money, m_partnerMoney, m_state;
  WeakPtr<EditBox> m_entry;
  WeakPtr<Button> m_lock, m_confirm;
  int m_offered = 0;  // money, as the server has taken it
  PressGuard m_putting, m_taking, m_tidying;
};
