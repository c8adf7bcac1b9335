#pragma once
#include "legacy/ui/kit/OlderDialog.h"
#include "world/player/KPlayerTeam.h"
#include "world/shell/Records.h"

// The team: its members, and who stands nearby and may be invited.
class KuiTeam : public OlderDialog {
 public:
  struct Look {
    std::string panel, open;          // `open`: the box that opens the team to others
    std::array<std::string, 6> keys;  // invite, kick, hand over, refresh, leave, close
    float scale;
    Size row, list;
    Vec2 level, box, members;
    int pressed;  // the frame of a pressed key
  };
  static KuiTeam* create() { return make<KuiTeam>(); }
  bool init();
  void UpdateData(const KUiPlayerTeam*);  // null: asks the world
  void OnRefresh();                       // who is nearby

 protected:
  bool init(const Look&);
  virtual void boxChanged(bool checked);

 private:
  enum Action { Invite, Kick, HandOver, Refresh, Leave, Close };
  void act(Action);
  void addRow(ListView&, const KUiPlayerItem&, int& selected, int number);

  Look m_look;
  KUiPlayerTeam m_team;
  std::vector<KUiPlayerItem> m_members, m_nearby;
  int m_member = -1, m_neighbor = -1;  // chosen rows
  WeakPtr<ListView> m_memberList, m_nearbyList;
  WeakPtr<engine::CheckBox> m_box;
  WeakPtr<Label> m_level;
  std::vector<WeakPtr<Button>> m_keys;
};
