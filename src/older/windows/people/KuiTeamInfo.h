#pragma once
#include <map>

#include "engine/engine.h"
#include "older/world/player/KPlayerTeam.h"

// The members of the team with their life, at the edge of the screen. A tap opens a member's menu.
class KuiTeamInfo : public Layer {
 public:
  static KuiTeamInfo* create_() { return make<KuiTeamInfo>(); }
  bool init();
  void UpdateData(const KUiPlayerTeam*);  // null: asks the world
  void update(float) override;

  float m_trackerLeft = 0;  // where the task tracker stood, which makes room for this

 private:
  struct memberListData {
    WeakPtr<Node> frame;
    WeakPtr<Sprite> portrait, life, mana;
    WeakPtr<Label> name;
    uint32_t id = 0;

    void setPicPersent();  // the life of a character that is in sight, and the own mana
  };
  void showPortrait(const memberListData&);

  std::array<memberListData, 8> m_members;
  // By the members' ids. The team's list doesn't name their sex, so there is none until a member has been
  // seen.
  std::map<uint32_t, std::string> m_portraits;
};
