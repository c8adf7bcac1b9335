#pragma once
// The settings window: player options, automatic play, automatic pickup and the item hot keys.
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "gui/items/ZELItemShortcut.h"
#include "gui/kit/ZELGuiDialog.h"
#include "model/PlayerOptions.h"

class ZELGuiSettings : public ZELGuiDialog {
 public:
  enum Tab { OptionsTab, AutoPlayTab, PickupTab, ShortcutTab, TabCount };

  static ZELGuiSettings* create() { return make<ZELGuiSettings>(); }
  // Keeps the screen on unless the player allows the device to lock it.
  static void applyScreenLockSetting();

  bool init();
  void onExit() override;  // saves

  void selectTab(int tab);
  void onLoadSettings();
  void onSaveSettings();
  void onSaveAutoSettings(bool viaSaveButton);  // `viaSaveButton`: also tells the player
  void refreshShortcutSlots();
  void refreshAutoSkillList();
  // A list in the middle of the screen. A tap beside it closes it without a choice.
  void showListPicker(const std::vector<std::string>& items, int selected,
                      const std::function<void(int)>& onPick);

 private:
  struct PercentSlider {
    Slider* slider = nullptr;
    Label* label = nullptr;
    void show(int percent) const;
    int percent() const { return slider->percent(); }
  };
  struct OptionBox {
    const option::Flag* option;
    CheckBox* box;
  };
  struct NumberEdit {
    int* value;  // an option of automatic play
    EditBox* box;
    std::string* map;  // null unless the value belongs to a cell: becomes the map on which it was typed
  };
  struct ShortcutSlot {
    Widget* picture = nullptr;
    Label* name = nullptr;
  };

  void buildTabBar(Node& panel);
  void buildPageOptions();
  void buildPageAuto();
  void buildFightGroup(Node& content);
  void buildSkillGroup(Node& content);
  void buildMedicineGroup(Node& content);
  void buildSupportGroup(Node& content);
  void buildPagePickup();
  void buildPageShortcuts();

  void addSlider(PercentSlider&, const std::string& title, float y);
  void onVolumeSliderChanged(const PercentSlider&);
  void onSaveButton();
  void askToQuit();
  void pickShortcutItem(int slot);

  void addNumberEdit(Node& parent, Vec2 at, float width, int& value, int maxLength,
                     std::string* map = nullptr);
  void readNumbers();
  void showNumber(const int& value);
  void addMedicinePicker(Node& parent, Vec2 at, std::vector<std::string> names, int& choice);
  void openSkillPicker();
  void pickSkill(int index);
  void refreshPlayBoxes();

  std::array<Button*, TabCount> m_tabs{};
  std::array<Node*, TabCount> m_pages{};
  int m_tab = OptionsTab;
  Label* m_title = nullptr;

  std::vector<OptionBox> m_optionBoxes;
  PercentSlider m_zoom, m_music, m_effects, m_voice;
  std::array<ShortcutSlot, ZELItemShortcut::kSlotCount> m_slots;

  std::vector<NumberEdit> m_numberEdits;
  CheckBox *m_playBox = nullptr, *m_attackBox = nullptr;
  Button* m_skillPicker = nullptr;
  ListView* m_chosenSkills = nullptr;
  int m_pickedSkill = -1;  // in the list of support skills
  WeakPtr<Node> m_listPicker, m_quitQuestion;
};
