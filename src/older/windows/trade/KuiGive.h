#pragma once
#include "older/windows/items/CellGrid.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/NoticeRecords.h"

// Somebody asks for items. What the player puts in here leaves the bag when it is confirmed; everything goes
// back if the window closes in any other way. In the plain edition the items stay in the bag, locked, and two
// quick taps take one back.
class KuiGive_New : public OlderDialog {
 public:
  struct Style {
    std::string panel;
    PanelPlace at;  // of the middle of its right edge, on the screen: the bag stands beside it
    PanelPlace title;
    PanelPlace textCorner;  // the lower left one
    PanelLength textWidth;
    float textHeight;  // a longer text scrolls
    PanelPlace gridCorner;
    CellGrid::Look grid;
    std::string confirm, cancel;  // sprites of the keys
    PanelPlace confirmAt, cancelAt;
  };
  static KuiGive_New* create(const KUiGiveInfo&, int kind);
  bool init(const KUiGiveInfo&, int kind, const Style&);

  void onExit() override;

  // Somebody else asks by now: the items go back, but the server must not take a refusal for the new
  // request's.
  void giveWay() { m_isReplaced = true; }

  void UpdateGiveItem(const KUiObjAtRegion*, int placed);
  void okCallBackFunc();

  // Nothing calls this.
  void UpdateGiveItemData();  // shows all of them anew

 protected:
  ~KuiGive_New() override;
  static Style plainStyle();
  CellGrid& gifts() const { return *m_grid; }
  void touchedBeside(const Touch&) override;  // brings a closed bag back

 private:
  struct Given {
    KUiObjAtRegion object;
    uint32_t tappedAt = 0;  // the world's tick; 0: not yet
  };
  bool AddGiveObject(const KUiObjAtRegion&);  // false: it has no picture
  void tap(OlderCell&);
  void btnCallBackFunc_quxia(const KUiObjAtRegion&);  // back into the bag
  void send(request::GiveItems::Kind);
  void addRequest(const std::string& text, const Style&);

  KUiGiveInfo m_asked;
  int m_kind = 0;
  bool m_answered = false, m_isReplaced = false;
  std::vector<Given> m_given;  // in the order in which they came
  WeakPtr<CellGrid> m_grid;
};
