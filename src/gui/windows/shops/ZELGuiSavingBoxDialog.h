#pragma once
// The player's storage: three chests, shown one at a time. Items go in from the bag's item menu.
#include "gui/kit/ZELGuiDialog.h"
#include "model/shops/Storage.h"

class ZELGuiSavingBoxDialog : public ZELGuiDialog {
 public:
  static ZELGuiSavingBoxDialog* create() { return make<ZELGuiSavingBoxDialog>(); }
  bool init();
  void onExit() override;

  void ResetContents();  // back to the first chest
  void selectTab(int chest);
  bool IsCurrentBoxLocked() const;  // the player doesn't own it
  void StoreItemFromBag(uint32_t itemId);

 private:
  void buildGrid();
  void refreshBox();
  void showItemPopup(const _Object& item);
  void closeItemPopup();

  int m_chest = 0;
  Node* m_gridLayer = nullptr;
  Label* m_lockedNotice = nullptr;
  Label* m_ownerName = nullptr;
  std::vector<Panel*> m_cells;
  std::vector<Button*> m_tabs;
  WeakPtr<Node> m_itemCard;
};
