#pragma once
#include "older/windows/character/RoleValues.h"
#include "older/windows/character/WornItems.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/windows/kit/PressGuard.h"

class Meridians;

// The player's own character: its values, its gear and its meridians.
class KuiRoleState : public OlderDialog {
 public:
  enum Page { kAttributes = 1, kGear = 2, kMeridians = 3, kTitle = 4 };
  static KuiRoleState* create(bool withMeridians = false) { return make<KuiRoleState>(withMeridians); }
  bool init(bool withMeridians);

  void addDialogData() override;
  virtual void onTouchItem(OlderCell&);  // shows its description
  virtual void BreathAttributeUpdate();
  void update(float) override;
  void showPage(int page);

 protected:
  ~KuiRoleState() override;
  void touchedBeside(const Touch&) override;
  static void askForValues();  // the server sends them again
  static void spend(int attribute, int points);
  void addGear(Node& parent, const WornItems::Places&, Vec2 corner, bool draggable);

  RoleValues m_values;
  RoleLines m_lines;
  WeakPtr<WornItems> m_gear;

 private:
  static void addGround(Node& page, const char* picture);
  void addAttributes(Node& page);
  void addGearPage(Node& page);
  void addCallBackFunc();        // spends the typed points, or tells the player why not
  void buttonEqCallBackFunc();   // takes the chosen item off
  void buttonxiuCallBackFunc();  // repairs it
  int takeChosen(PressGuard& pressed);
  void showVip();

  std::array<WeakPtr<Node>, 5> m_pages;
  std::array<WeakPtr<Button>, 5> m_pageButtons;
  std::array<WeakPtr<EditBox>, BaseAttribute::kCount> m_points;
  WeakPtr<Sprite> m_vipBar;
  WeakPtr<Label> m_vip, m_vipPercent;
  WeakPtr<Meridians> m_meridians;
  RoleLines m_gearLines;
  PressGuard m_takenOff, m_repaired;
  bool m_withMeridians = false;
  bool m_areSpent = false;  // the typed points: they stay for the next press, until others are typed
};
