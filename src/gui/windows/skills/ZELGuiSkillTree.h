#pragma once
// The skill window: a school's trees on the left; on the right the chosen skill's details or the shortcut
// slots.
#include <array>
#include <map>

#include "gui/kit/ZELGuiDialog.h"
#include "model/skills/SkillLearning.h"
#include "model/skills/SkillTrees.h"

class ZELGuiSkillTree : public ZELGuiDialog {
 public:
  static ZELGuiSkillTree* create() { return make<ZELGuiSkillTree>(); }  // null without its layout file
  static void open();                                                   // closes the window if it is in front
  bool init();
  void RefreshState(bool unused = false);

 private:
  static constexpr size_t kShortcutCount = 8, kShownShortcuts = 7;
  static constexpr char kNothingChosen[] = "Vui lòng chọn 1 kỹ năng bên trái trước!";
  static constexpr Color3B kNumberColor{255, 220, 0};
  enum Page { kSkillPage, kShortcutPage, kPageCount };

  struct Icon {
    int school = 0, tree = 0;
    SkillIconPlaces::Place place{};
    Button* button = nullptr;
    Sprite *picture = nullptr, *highlight = nullptr;
    Label* level = nullptr;  // on its badge
  };

  static SkillLearner learner();  // the main player; without one, a character that has nothing
  static Sprite* createSkillIcon(const _SkillBase&);
  // A small number on a disc; `at` is its top left corner.
  static Label* addBadge(Node& parent, Vec2 at, int z, float fontSize, const std::string& text);

  Button* layoutButton(int tag, int z);  // the layout's, emptied, or else a new one
  void buildFrame();
  void buildTabs();
  void buildTreeView();
  void InitIcon();
  void RefreshTreeTypeName();
  void ResetTree(bool jumpToTop);
  void ResetIconPos();
  bool isInView(const Icon& icon) const { return icon.school == m_school && icon.tree == m_tree; }
  void refreshIcon(uint32_t skillId, const Icon&, const SkillLearner&) const;
  void selectIconNear(Vec2 point);
  void onTabSelected(int school);
  void onTreeSelected(int tree);
  void onSkillSelected(uint32_t skillId);

  // SkillDetailPage.cpp
  void createSkillDetailPanel();
  void buildSkillPage(Node& page);
  void onDetailTabSelected(int page);
  void showSkillDetail(uint32_t skillId);
  void onLearnSkill(uint32_t skillId);

  // SkillShortcutPage.cpp
  void buildShortcutPage(Node& page);
  void syncShortcutsFromPlayer();
  bool showShortcut(size_t slot, uint32_t skillId);  // false: the skill has no icon, and the slot is empty
  void onShortcutSlotSelected(size_t slot);
  void sendShortcutKeysToServer() const;

  int m_school = 1, m_tree = kBasicTree;
  uint32_t m_detailSkillId = 0;  // the skill that the player chose, and the page shows; 0: none yet
  std::map<uint32_t, Icon> m_icons;
  ScrollView* m_treeView = nullptr;
  Sprite* m_treePicture = nullptr;
  Shapes* m_selectionFrame = nullptr;
  Label* m_freePoints = nullptr;
  std::array<Button*, kShownSchools> m_schoolTabs{};
  std::array<Button*, kTreesPerSchool> m_treeButtons{};

  std::array<Button*, kPageCount> m_pageButtons{};
  std::array<Node*, kPageCount> m_pages{};
  Label* m_skillName = nullptr;
  ScrollView* m_descriptionView = nullptr;
  RichText* m_description = nullptr;
  Button* m_learnButton = nullptr;

  std::array<Button*, kShownShortcuts> m_slotButtons{};
  std::array<uint32_t, kShortcutCount> m_slotSkillIds{};  // 0: empty
  Sprite* m_slotMark = nullptr;
};
