#pragma once
// The skill of the main attack and the eight skill keys beside it, which the player fills from the skill
// window. They are kept in "accinfo.ini" for each character. Main thread.
#include <array>
#include <cstdint>
#include <string>

#include "engine/engine.h"

class Hud;

// For skills without a picture. The name is stored like this in the data.
inline constexpr char kDefaultSkillIcon[] = "\\spr\\Ui\\¼¼ÄÜÍ¼±ê\\icon_sk_ty_ap.spr";

class AttackKeys {
 public:
  static constexpr int kCount = 8;
  struct Key {
    int skill = 0;              // 0: free
    int mode = 0;               // how it finds its target, see KuiMyMenu
    uint32_t nextUse = 0;       // tick; 0: now
    float cooldownRate = 0;     // 1 / its ticks
    WeakPtr<Node> button = {};  // in the HUD's menu of skill keys
    WeakPtr<Node> mask = {};    // darkens it while it cools down
    WeakPtr<Label> seconds = {};
    WeakPtr<Sprite> aura = {};  // turns around the skill while it is the active aura
  };

  explicit AttackKeys(Hud& hud) : m_hud(hud) {}
  bool setMain(int skill, const std::string& icon);  // false: no picture; the HUD keeps the former one
  void setWeaponAttack();  // the main attack becomes the plain one of the weapon in hand
  static void saveMain(int skill, int genre, const std::string& icon);
  // Puts a skill on the first free key. `toggle`: takes it off if it is on one. False: no key is free.
  bool put(int skill, int mode, int genre, const std::string& icon, bool toggle);
  void restore();                                // the character's saved keys
  static void forget();                          // empties them in the file
  void auxiliaryskillCallback(int skill) const;  // its key was pressed: at its own target
  void cast(int skill, float x, float y) const;  // at a point of the screen, y down
  void startCooldown(int skill, uint32_t until);
  void activateAuras() const;
  static void switchOnAura(int skill);  // in place of another one. It isn't saved as the player's choice
  void refresh();                       // each frame

  int getIndexBySkillID(int skill) const;  // -1: on no key
  int modeOf(int skill) const;
  const std::array<Key, kCount>& keys() const { return m_AuxSkill; }
  int m_nMainSkillId = 0;

 private:
  void clear(int index);
  void renewMain();
  bool build(int index, const std::string& icon);  // false: no picture, so no key is seen

  Hud& m_hud;
  int m_lostMain = 0;  // taken back by the server; the main attack again once it is learned anew
  std::array<Key, kCount> m_AuxSkill;
};
