#pragma once
#include "engine/engine.h"

// The player's avatar, level, HP, MP, experience and combat power.
class PlayerGauges {
 public:
  explicit PlayerGauges(Node& hud);

  // A negative value or a maximum below 1 keeps the stored one.
  void updateHealth(int hp, int maxHp);
  void updateMana(int mp, int maxMp);
  void updateExp(long long exp, long long maxExp);
  void showLevel(int level);
  void showFace(int face);
  void updateCombatPower(int power);  // without effect: nothing builds its label

  // Nothing calls this.
  void buildCombatPowerLabel(Node* frame, float scale);

 private:
  struct Amount {
    long long value = 0, maximum = 1;
    bool shown = false;
    bool set(long long newValue, long long newMaximum);  // false: the display is up to date
    float fraction() const;
  };
  struct Bar {
    Amount amount;
    Gauge* gauge = nullptr;
    Label* label = nullptr;
    void show(const char* name, int value, int maximum);
  };

  void buildAvatar(const Node& frame);
  void buildLabels(const Node& frame);
  void buildExperienceBar();
  void placeAvatar(int face, float scale);

  Node& m_hud;
  Bar m_hp, m_mp;
  Amount m_exp;
  Sprite* m_expBar = nullptr;
  float m_expBarWidth = 0;  // when full, in points
  Label *m_expLabel = nullptr, *m_levelLabel = nullptr, *m_combatPowerLabel = nullptr;
  Node* m_avatar = nullptr;
  Size m_avatarRoom;  // inside its ring; empty without a ring
  int m_face = -1, m_level = 1, m_combatPower = -1;
};
