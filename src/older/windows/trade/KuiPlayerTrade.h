#pragma once
#include "older/windows/items/CellGrid.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/windows/kit/PressGuard.h"
#include "older/world/shell/Records.h"

// A trade with another player: the own bag, what each of them offers, and money. An offer must be locked
// before it can be confirmed, and what is locked is what is exchanged.
class KuiPlayerTrade : public OlderDialog {
 public:
  struct List {
    PanelPlace corner, size;  // the lower left corner
    CellGrid::Look grid;
  };
  struct Key {
    std::string sprite;
    PanelPlace at;
  };
  struct Style {
    std::string panel;
    PanelPlace at;  // of the panel's middle, on the screen
    PanelPlace name, partnerMoney, state, entry, money;
    List bag, offer, partner;
    Key lock, confirm, cancel;
    // Keys that offer the chosen item and take it back; else its popup has them. The place is that of the
    // first one.
    bool hasOfferKeys = false;
    PanelPlace offerKeys = {};
  };
  static KuiPlayerTrade* create(const KUiPlayerItem& partner);
  bool init(const KUiPlayerItem& partner, const Style&);
  void onExit() override;  // cancels the trade if that goes on: without its window nobody could end it
  void giveWay() { m_isReplaced = true; }  // the trade goes on in another window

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
  void touchedBeside(const Touch&) override { choose(nullptr); }
  void choose(const CellGrid*);  // what is chosen in the other lists isn't any more
  int OnModififyMoney();         // cuts the typed amount to what the player has
  void OnAdjustedMoney();        // and offers it
  void showOffered(int money);
  std::string amountText(int money) const;
  void update(float) override;
  void moveChosen(const CellList&, int room, PressGuard&);
  CellList* addList(const List&, int container);
  void addOfferKeys();

  Style m_style;
  WeakPtr<CellList> m_bag, m_offer, m_partner;
  WeakPtr<Label> m_money, m_partnerMoney, m_state;
  WeakPtr<EditBox> m_entry;
  WeakPtr<Button> m_lock, m_confirm;
  int m_offered = 0;  // money, as the server has taken it
  bool m_isReplaced = false;
  PressGuard m_putting, m_taking, m_tidying;
};
