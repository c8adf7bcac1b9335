#pragma once
#include "gui/kit/HeldParts.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/world/player/KPlayerTeam.h"
#include "older/world/shell/Records.h"

// The team: its members, and who stands nearby and may be invited.
class KuiTeam : public OlderDialog {
 public:
  struct Look {
    std::string panel, open;          // `open`: the box that opens the team to others
    std::array<std::string, 6> keys;  // invite, kick, hand over, refresh, leave, close
    float scale;
    Size row, list;
    Vec2 level, box;
    PanelPlace members;
    int pressed;  // the frame of a pressed key
  };
  static KuiTeam* create() { return make<KuiTeam>(); }
  bool init();
  void UpdateData(const KUiPlayerTeam*);  // null: asks the world
  void OnRefresh();                       // who is nearby

 protected:
  bool init(const Look&);
  static void askToLeave();
  virtual void selectedBoxStateEvent(bool checked);
  virtual bool isBoxChecked(const KUiPlayerTeam& team) const { return team.captain && team.open; }

 private:
  enum Action { Invite, Kick, HandOver, Refresh, Leave, Close };
  void act(Action);
  void addRow(ListView&, const KUiPlayerItem&, uint32_t& chosen);

  Look m_look;
  KUiPlayerTeam m_team;
  std::vector<KUiPlayerItem> m_members, m_nearby;
  uint32_t m_member = 0, m_neighbor = 0;  // who is chosen, by their ids; 0: nobody
  WeakPtr<ListView> m_memberList, m_nearbyList;
  WeakPtr<engine::CheckBox> m_box;
  WeakPtr<Label> m_level;
  std::vector<WeakPtr<Button>> m_keys;
  kit::HeldParts m_heldRows{*this, [this] { UpdateData(nullptr); }};
};
