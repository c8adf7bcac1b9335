#pragma once
// The character window. It shows the player's own character, or another player after `setObservedPlayer`.
// Each tab is in a file of its own.
#include <optional>
#include <string>
#include <vector>

#include "gui/kit/ZELGuiDialog.h"
#include "model/items/SoulChain.h"
#include "protocol/Mounts.h"

class ZELGuiCharacterProperty : public ZELGuiDialog {
 public:
  static constexpr int kSceneTag = 16;
  enum Tab : int {
    kEquipmentTab = 5,
    kAttributesTab = 6,
    kDressupTab = 8,
    kMountTab = 9
  };  // the buttons' tags

  static ZELGuiCharacterProperty* create();
  bool init();
  void onEnter() override;
  void onExit() override;
  void setVisible(bool) override;
  void update(float) override { showLifeAndMana(); }
  void onClose();

  void switchToTab(int tab);
  void refreshCurrentTab();
  void RefreshLook();

  // ---- Equipment
  void updateEquips();
  const _Object* findEquipItem(int subSlot, int equipCell) const;  // of the shown character; null: none
  std::vector<_Object> collectEquips() const;
  int computeEquipByMakerType() const;  // see ZELEquipSuit::makerSetLevel
  void showSuitTooltip() const;

  // ---- Attributes; always those of the main player
  void updateLabels();
  void showAddPointBox(int attribute, const std::string& attributeName);
  void closeAddPointBox();
  void sendAddPoint(int attribute, int amount);

  // ---- Equipment sets
  void updateDressupTab();
  void refreshDressupSkillSlot();
  static void showDressupSkillPicker();
  static void showDressupSlotTip(const _Object& item, int slot, Vec2 touchEnd);
  void showRenameSetBox();

  // ---- Another player. The window never returns to the player's own character.
  void setObservedPlayer(const std::string& name, int charType, const std::vector<_Object>& items, int face,
                         uint32_t mountWord);
  void setObservedHorseData(const t_HorseData*);  // null: none
  bool isObserving() const { return m_observed.has_value(); }

  // Nothing calls these.
  int currentTab() const { return m_currentTab; }
  void updateStats(const std::string&, int, int, int, int, int, int, int, int, int, int) { updateLabels(); }

 private:
  struct ObservedPlayer {
    std::string name;
    int charType, face;
    std::vector<_Object> items;
    uint32_t mountNpcId;
    std::optional<t_HorseData> horse = {};
  };

  Vec2 fromTop(float x, float y) const;
  Node* addPage();  // holds the controls of one tab that are made in code
  Label* addValueLabel(Node& page, Vec2 fromTopLeft, Color3B = {255, 230, 190}, float size = 14);
  void buildTabButtons();
  void showLayoutControls();
  void updateAvatarIcon();

  void buildEquipmentTab();
  WornItemAt wornItemLookup() const;
  void updatePaperDoll(int charType);
  void updateSetEffect();
  void onEquipSlotClicked(int subSlot, int equipCell, const Node& sender) const;

  void buildAttributesTab();
  void showLifeAndMana();
  void buildDressupTab();
  void buildObserveMountTab();
  void updateObserveMountTab();

  int m_currentTab = -1;
  std::optional<ObservedPlayer> m_observed;
  Sprite* m_headerPicture = nullptr;
  Node* m_avatarNode = nullptr;
  Label* m_nameLabel = nullptr;

  Node *m_equipmentPage = nullptr, *m_paperDoll = nullptr;
  std::vector<Label*> m_summaryLabels;

  Node* m_attributesPage = nullptr;
  std::vector<Label*> m_attributeLabels;
  Label* m_professionLabel = nullptr;
  Button* m_titlesButton = nullptr;
  WeakPtr<Node> m_addPointBox;

  Node* m_dressupPage = nullptr;
  Label *m_setTitle = nullptr, *m_setCounter = nullptr;
  WeakPtr<Node> m_renameBox;

  Node *m_mountPage = nullptr, *m_mountPicture = nullptr;
  Label* m_mountName = nullptr;
  ScrollView* m_mountBonuses = nullptr;
  std::vector<std::pair<Panel*, Label*>> m_mountParts;  // cell and caption
};
