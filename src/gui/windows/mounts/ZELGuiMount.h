#pragma once
// The window of the player's horse, pet, bodyguard and cartoon pets.
#include <array>

#include "engine/engine.h"
#include "protocol/Mounts.h"

class CCartoonPet;

class ZELGuiMount : public Layer {
 public:
  enum class PetTab { Horse, Pet, Bodyguard, Cartoon };

  // ---- The records as the server last sent them (CompanionStores.cpp). They need no window. `kind` is a
  // CompanionKind; null: there is none.
  static void SetHorseData(const t_HorseData*);
  static const t_HorseData* GetHorseData();
  static void ClearHorseData();
  static void SetPetData(int kind, const t_PetData*);
  static const t_PetData* GetPetData(int kind);
  static void ClearPetData(int kind);
  static void UpdatePetHpExp(int kind, unsigned hp, unsigned exp);

  // ---- The window
  static ZELGuiMount* create() { return make<ZELGuiMount>(); }
  static void toggle();
  bool init();
  void show();
  void hide() { setVisible(false); }
  void setActiveTab(PetTab);  // also asks the server for its record
  PetTab activeTab() const { return m_tab; }
  void UpdateContents();

  // ---- Called by the cartoon pet list
  void OnUpdateCartoonPet(unsigned id);
  void OnRemoveCartoonPet(unsigned id);
  void OnCartoonListReleased();

 private:
  static constexpr Size kPanelSize{406, 502};
  static constexpr int kPromptZ = 9900;
  static constexpr int kLongestName = 31;  // bytes
  static constexpr size_t kTabCount = 4, kEquipSlotCount = 6;

  struct EquipSlot {
    Node* widget = nullptr;
    Label* caption = nullptr;
  };
  struct HorsePage {
    Node* node = nullptr;
    Label *tier = nullptr, *timeLeft = nullptr, *speedBonus = nullptr;
    std::array<Label*, 10> stats{};
    std::array<EquipSlot, kEquipSlotCount> slots{};
    Button *follow = nullptr, *release = nullptr;
  };
  struct PetPage {
    Node* node = nullptr;
    std::array<Label*, 12> stats{};
    Button* rename = nullptr;
  };
  struct CartoonPage {
    Node* node = nullptr;
    Label *spirit = nullptr, *trainingTime = nullptr, *state = nullptr, *drawableExp = nullptr,
          *exp = nullptr;
    Node* expTrack = nullptr;
    Sprite* expBar = nullptr;  // null if its picture is missing
    Button *previous = nullptr, *next = nullptr, *putOut = nullptr, *putIn = nullptr;
    Button *stopTraining = nullptr, *startTraining = nullptr, *startRepair = nullptr, *endRepair = nullptr;
    Button *addCent = nullptr, *feed = nullptr, *getExp = nullptr, *rename = nullptr;
  };

  void buildPanel();
  void buildTabs();
  Node* addPage();
  static Button* addPageButton(Node& page, const char* title, Vec2 at, std::function<void()> onClick,
                               Size = {104, 36}, float fontSize = 17);
  // One line that starts at `at` and ends at the panel's edge at the latest.
  static Label* addLine(Node& page, Vec2 at, float width, float fontSize = 15, Color3B = kWhite);
  static void enableButton(Button*, bool enabled);  // also cancels a delayed enabling
  static void sendRequestData(int kind);
  void showHeading(const std::string& title, const std::string& subtitle);
  void showHeading(const std::string& name, unsigned level);
  void refreshPetTypeImage(unsigned npcId);

  // HorseTab.cpp
  void buildHorsePage();
  void refreshHorseInfo();
  void refreshStats();
  void refreshEquipSlots();
  static void onFollowMaster();
  static void onRemoveHorse();

  // PetTab.cpp
  void buildPetPage();
  void refreshPetTab(int kind);
  static void showRenamePrompt(int kind);

  // CartoonTab.cpp
  void buildCartoonPage();
  void UpdateCartoonTab();
  void SetCurCartoonPet(CCartoonPet*);
  void showNoCartoonPet();
  void refreshCartoonExpBar(const CCartoonPet*);
  static void delayEnableBtn(Button*, bool enable);
  static void refreshKey(Button*, bool allowed);  // an enabled one stays so
  static void showAndEnableGrouped(Button* first, Button* second, bool firstAllowed, bool secondAllowed);
  void onCartoonPre();
  void onCartoonNext();
  void onCartoonPutout();
  void onCartoonPutin();
  void onCartoonStopTraining();
  void onCartoonStartTraining();
  void onStartAutoRepair();
  void onEndAutoRepair();
  void onCartoonAddCent();
  void onCartoonFeed();
  void onCartoonGetExp();
  void onCartoonRename();

  // CartoonPrompts.cpp
  void showCartoonRenamePrompt();
  static void showAddCentPrompt(unsigned id);

  Panel* m_panel = nullptr;  // scaled as a whole, so its children use design units
  WeakPtr<Sprite> m_picture, m_icon;
  Label *m_title = nullptr, *m_level = nullptr;
  HorsePage m_horse;
  PetPage m_pet;
  CartoonPage m_cartoon;
  CCartoonPet* m_shownPet = nullptr;  // the list's callbacks clear it before the pet is freed
  std::array<Sprite*, kTabCount> m_tabImages{};
  std::array<Label*, kTabCount> m_tabLabels{};
  PetTab m_tab = PetTab::Horse;
};
