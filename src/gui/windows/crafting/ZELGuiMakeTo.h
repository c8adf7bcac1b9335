#pragma once
// The window of a worn make-to box. With the items in its five slots the player composes materials, adds
// stars, inlays a soul stone or locks equipment. The rules are in model/crafting/UpgradeRules.h.
#include <array>

#include "gui/kit/ZELGuiDialog.h"
#include "model/crafting/UpgradeRules.h"
#include "protocol/Crafting.h"

class ZELGuiMakeTo : public ZELGuiDialog {
 public:
  // `boxSlotIndex`: the place where the box is worn, 0 or 1. Null if the layout is missing.
  static ZELGuiMakeTo* create(const _Object& box, int boxSlotIndex);
  static void open(const _Object& box, int boxSlotIndex);  // side by side with the bag, which fills its slots
  static std::vector<ZELGuiMakeTo*> openWindows();         // among the game scene's children
  static void onMakeResult(const stResponsePropertyUserCmd&);  // also while no window is open
  static void tellThingsInside();                              // to who leaves them there
  bool init(const _Object& box, int boxSlotIndex);
  void onExit() override;

  void TransferItemIn(const _Object& item);
  void Response(const stResponsePropertyUserCmd*);  // null: no animation

  void InitTableInfo(const _Object& box, int boxSlotIndex);
  void RefreshTableInfo();
  void InitData();             // writes the page's default texts
  bool UpdateData(bool show);  // true: the request may be sent. `show`: a toast may say why not
  void SendCmd();              // the key rests until the outcome has been seen
  void SetContext(const std::string& text, bool show);
  int GetItemCount();

  // Nothing calls these.
  bool CheckMoney(int amount) const;
  int GetChangeNumBySingle() const { return m_composeFactor; }

 private:
  // ---- ZELGuiMakeToLayout.cpp
  void setupControlsFromXML(Size area);
  void addTabAndActionButtons(Size area);
  void addAutoStarButtons();
  void refreshTabVisibility();
  void setupItemSlotTouchHandler(Widget&, int slot);
  void displayItemInSlot(int slot, const _Object* item);
  void showTransferPopup(const _Object& item);
  void showAutoLevelPicker();
  void setAutoStarTarget(int stars);

  void selectPage(MakeToPage);
  void FlashItemData();
  const _Object* firstInSlot(int slot) const;  // in `m_items`; null: the slot is empty
  BoxSnapshot snapshot();
  bool hasUsesLeft() const;
  void InitChange();
  void InitUp();
  void InitKaChange();
  void InitKaMake();
  void showRate(int percent);
  bool sendRequest() const;
  void refreshExecuteButton();
  void restAfterResult();  // no click starts an operation meanwhile
  void watchForResult();
  void checkMakeResult();
  void playMakeEffect(bool success);
  void setAutoStar(bool on);
  void AotuUpdateUp();

  uint32_t m_boxThisId = 0;
  uint8_t m_boxSlotIndex = 0;
  bool m_openedUsedUp = false;
  MakeToPage m_page = MakeToPage::Change;
  int m_composeFactor = kDefaultComposeFactor;
  bool m_allowed = false;
  bool m_autoStarOn = false;
  int m_autoStarTarget = kMaxStars;
  std::vector<_Object> m_items;  // copies, in the order of the slots
  BoxSnapshot m_beforeRequest;
  bool m_boxShowsResult = false;  // nothing else was about to change the box's content

  std::array<Widget*, kBoxSlotCount> m_slots{};
  std::array<Button*, 4> m_tabButtons{};
  Label *m_costLabel = nullptr, *m_rateLabel = nullptr, *m_hintLabel = nullptr;
  Button* m_executeButton = nullptr;
  Button *m_factorButton = nullptr, *m_autoButton = nullptr, *m_targetButton = nullptr;  // optional
  Node* m_factorCaption = nullptr;                                                       // optional
};
