/*
 * Shows what another player wears, with a few lines about him; a derived window can pass its own
 * Style to the protected init.
 */
#pragma once
#include "older/windows/character/RoleValues.h"
#include "older/windows/character/WornItems.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/world/shell/Records.h"

// What another player wears.
class KuiViewRoleState : public OlderDialog {
 public:
  static KuiViewRoleState* create(const KUiPlayerItem& player) { return make<KuiViewRoleState>(player); }
  bool init(const KUiPlayerItem&);
  void UpdateData(const KUiPlayerItem&);

 protected:
  struct Style {
    std::string panel;
    // RoleLines keeps this span and reads it at each show, so the array behind it has to outlive
    // the window.
    std::span<const RoleLine> lines;
    WornItems::Places places;
    std::string closeButton;
    PanelPlace closeAt;
  };
  bool init(const KUiPlayerItem&, const Style&);

 private:
  void touchedBeside(const Touch&) override { m_gear->choose(nullptr); }
  void onTouchItem(OlderCell&);

  RoleValues m_values;
  RoleLines m_lines;
  WeakPtr<WornItems> m_gear;
};
