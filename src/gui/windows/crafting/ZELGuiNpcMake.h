#pragma once
// Crafting at an NPC. Depending on the make type (model/crafting/Modify.h) the window makes new items or
// changes one that the player owns.
#include "gui/kit/ZELGuiDialog.h"
#include "gui/windows/crafting/GroupedList.h"
#include "gui/windows/crafting/MaterialList.h"
#include "model/crafting/Modify.h"
#include "net/Awaited.h"

class ZELGuiNpcMake : public ZELGuiDialog {
 public:
  static ZELGuiNpcMake* create(int makeType);  // null: the layout is missing
  bool init(int makeType);
  void update(float dt) override;
  void onExit() override;

  // `params`: the list of item types (see `readFormulaList`) and the title. `keep` uses the former ones.
  void LoadData(const std::vector<std::string>& params, bool keep, uint32_t unused = 0);

  void DisMake(const stFoundItemPropertyUserCmd&);
  void countMaterialsAgain();                       // unless the player is at work with them
  void Response(const stResponsePropertyUserCmd&);  // ignored unless a request is waiting for it

 private:
  // ---- ZELGuiNpcMakeLayout.cpp
  void fitPanelToArt(Panel&);
  void placeWidgets();
  Vec2 artPt(float x, float belowTop) const;
  Label* placeLabel(int tag, Vec2 at, float fontSize = 0);

  // ---- ZELGuiNpcMake.cpp: making, and what all modes share
  bool changesOwnItem() const { return isModifyFamilyState(m_makeType) || isHoleMakeState(m_makeType); }
  void parseFormulaList(const std::string& text);
  void setMaterialRows(MaterialRows);
  void clearInfo();
  void showCost(uint32_t cost);
  void onMakeButtonClicked();
  void finishProgress();
  void showWheel();
  void stepWheel(float dt);
  static void SendGuessFinish();
  void startMakeLoopEffect();
  void stopMakeLoopEffect();
  void playMakeEffect(int effect);
  void showItemTooltip(uint32_t baseId) const;
  void showOwnedItemTooltip(uint32_t thisId) const;
  void showTooltipPopup(const _Object&) const;

  // ---- ZELGuiNpcMakeFormulas.cpp: new items
  void loadFormulas();
  void setMakeableFilter(bool);
  void onEnableMakeButtonClicked();
  void refreshPropList();
  void selectFormula(uint32_t baseId, bool showTooltip);
  void refreshMaterialList();
  void refreshMaterialButtons();
  void onMaterialAdd(size_t index);
  void onMaterialLess(size_t index);
  void updateInfo();
  void sendMakeCmd();

  // ---- ZELGuiNpcMakeModify.cpp: modify, raise the level, open a socket
  void loadTargets();
  std::vector<const _Object*> listedBagItems() const;  // of the types in `m_formulaIds`
  void refreshPropListModify();
  void refreshPropListHoleMake();
  void refreshTargetList();
  void selectModifyTarget(uint32_t thisId);
  void selectHoleMakeTarget(uint32_t thisId);
  void refreshMaterialListModify();
  void refreshModifyMaterialButtons();
  void onModifyMaterialAdd(size_t index);
  void onModifyMaterialLess(size_t index);
  void updateCurrentFamilyInfo();
  void sendModifyCmd(const MaterialEntry& stone) const;
  void sendMakelvCmd(const std::vector<MaterialEntry>&) const;
  void sendHoleMakeCmd(const MaterialEntry& stone) const;
  void sendTargetCmd();

  int m_makeType = 0;
  std::vector<std::string> m_params;
  std::vector<uint32_t> m_formulaIds;  // products, or the types of item that can be changed
  uint32_t m_selectedFormula = 0;
  ModifyTarget m_target;
  MaterialRows m_materials;
  bool m_onlyMakeable = false;
  bool m_makeEnabled = false, m_moneyEnough = false;
  bool m_making = false;  // the bar runs; the choice can't be changed meanwhile
  bool m_awaitingResult = false;
  Awaited m_answer;      // nothing else is made until it is here or missing
  float m_progress = 0;  // percent

  // A layout may lack any of these.
  GroupedList m_list;
  MaterialList m_materialList;
  Label *m_moneyText = nullptr, *m_titleText = nullptr;
  std::array<Label*, 4> m_qualityTexts{};
  Button *m_makeButton = nullptr, *m_filterButton = nullptr;
  Node* m_progressBar = nullptr;
  WeakPtr<Sprite> m_loopEffect;

  // The guessing wheel. No layout has one, and without a disc its countdown doesn't run.
  Node *m_wheelPanel = nullptr, *m_wheelDisc = nullptr;
  bool m_wheelRunning = false;
  float m_wheelSecondsLeft = 0;
};
