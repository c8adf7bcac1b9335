#pragma once
#include <map>

#include "core/settings/KIniFile.h"
#include "older/windows/crafting/CraftingLayout.h"
#include "older/windows/game/DialogSlot.h"
#include "older/windows/items/OlderCell.h"
#include "older/windows/kit/OlderDialog.h"

// Five ways to make one thing out of others. What lies in the slots stays in the bag, locked; the last few
// slots take up room of their own. Whatever isn't used goes back, however the window closes.
class CraftingWindow : public OlderDialog {
 public:
  bool getPadCondition(int item) const;  // whether the page takes it; if not, the player is told why
  void UpdateCurComItem(const KUiObjAtRegion*, int add);  // lays a locked item into its slot
  void changePage();                                      // gives everything back
  void showPage(CraftingPage);
  void chooseMode(CompoundMode);
  void confirm();
  void onExit() override;
  void forget(int item);  // it has left the bag

 protected:
  struct Kind {
    bool refusesSameMaterial = false;
    int atlasFlag = 0;  // travels with the request of the atlas page
  };
  bool init(const Kind&);
  ~CraftingWindow() override;

 private:
  void addTabs();
  void addPage(CraftingPage);
  void addModes();
  void addKeys();
  void showRule(const char* key);
  void setMode(CompoundMode);
  void showSlotNames();
  void touchedBeside(const Touch&) override { choose(0); }
  void tap(int item);
  void choose(int item);  // its picture turns red, the others white; 0: none
  void giveBack(int item);

  struct Laid {
    KUiItemdObject object;
    int slot = 0;
    WeakPtr<OlderCell> cell;
    uint32_t tappedAt = 0;  // ticks; 0: not yet
  };
  Kind m_kind;
  CraftingSizes m_sizes;
  CraftingState m_state;
  std::map<int, Laid> m_laid;  // by item
  std::map<CraftingPage, WeakPtr<Node>> m_pages;
  std::map<CraftingPage, WeakPtr<Button>> m_tabs;
  std::map<CraftingPage, std::vector<WeakPtr<Label>>> m_slotNames;
  WeakPtr<Node> m_modes;
  WeakPtr<Label> m_rule;
  WeakPtr<Button> m_confirm;
  KIniFile m_rules;
};

class KuiCompoundItem : public CraftingWindow {
 public:
  static KuiCompoundItem* create() { return make<KuiCompoundItem>(); }
  bool init() { return CraftingWindow::init({.refusesSameMaterial = true}); }
};
class KuiWenGamgItem : public CraftingWindow {
 public:
  static KuiWenGamgItem* create() { return make<KuiWenGamgItem>(); }
  bool init() { return CraftingWindow::init({.atlasFlag = 1}); }
};
