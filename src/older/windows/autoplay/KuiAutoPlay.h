#pragma once
// The settings of automatic play, on five pages. The dialog also carries the steps themselves: it is made
// once, and closing it only hides it.
#include "older/windows/game/SteadySteps.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/world/autoplay/AutoOptions.h"

class KuiAutoPlay : public OlderDialog {
 public:
  static KuiAutoPlay* create() { return make<KuiAutoPlay>(); }
  bool init();
  void update(float seconds) override;  // the steps of automatic play that are due
  void setVisible(bool) override;
  void onExit() override;
  void touchPageBtnEvent(int page);  // shows it, from 0

 private:
  static constexpr int kPages = 5, kSkillSlots = 3;

  void addTabs();
  void addOptions();
  Node* addField(Node& page, const AutoOption&, Vec2 at);  // at its left end
  Node* addCheck(Node& page, const AutoOption&, Vec2 at);
  Node* AddComboBox(Node& page, const AutoOption&, Vec2 at);
  void openRows(Button& key, const AutoOption&);
  void tapped(Auto check);
  void refreshChecks();
  void addSkillSlots(Node& page, Vec2 at);
  void showSkill(int slot);
  void chooseSkill(int slot);  // opens the list of skills
  Node& openPopup();           // for a list; a press beside it closes it
  void addAttributeTable(Node& page);
  void buttonSaveCallBackFunc();  // back to the defaults
  void hide();

  struct Check {
    Auto id;
    WeakPtr<Button> box;
  };
  SteadySteps m_steps;
  std::vector<Check> m_checks;
  std::array<Node*, kPages> m_pages{};
  std::array<WeakPtr<Button>, kPages> m_tabs;
  std::array<WeakPtr<Button>, kSkillSlots> m_skills;
  WeakPtr<TextField> m_around;  // shows the point around which it fights
  WeakPtr<Node> m_popup;        // with the open list of a choice or of skills
};
