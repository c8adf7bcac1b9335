#pragma once
// What lies over the world: bars, keys, the stick. The class of each edition builds its own.
#include <string>
#include <vector>

#include "engine/engine.h"

class HRocker;
class KIniFile;
class KgameWorld;
class KuiMyMenu;

class Hud {
 public:
  explicit Hud(KgameWorld& world) : m_world(world) {}
  virtual ~Hud() = default;
  virtual void build() = 0;
  virtual void refresh(float seconds) = 0;                  // while the player is in the game, each frame
  virtual void showMainSkill(const std::string& icon) = 0;  // a picture's name in the cache
  virtual void showFunctions(bool) {}            // the plain edition's keys, in the place of the chat's lines
  virtual float teamLeft() const { return 10; }  // the left edge of the strip that shows the team
  int mapCorner() const;                         // where the map's picture begins, from the left
  void setMenusEnabled(bool);

  // The marker where an aimed skill will land. Points of the screen.
  void setAttackSprVisible(bool);
  void setAttackSprPosition(Vec2);

  void flash(const Node* key, float scale = 1);  // the light on a pressed key

  HRocker* m_pRocker = nullptr;
  KuiMyMenu* m_pAuxSkillMenu = nullptr;  // null without its pictures

  // Nothing calls these.
  Vec2 getAttackSprPosition() const { return m_pAttackAimSprite ? m_pAttackAimSprite->position() : Vec2{}; }
  Size getAttackSprContentSize() const { return m_pAttackAimSprite ? m_pAttackAimSprite->size() : Size{}; }
  float getAttackSprScale() const { return m_pAttackAimSprite ? m_pAttackAimSprite->scaleX() : 0.25f; }
  // The arrow that shows where the character looks.
  void setRoleDirVisible(bool);
  void setRoleDirPosition(Vec2);
  Vec2 getRoleDirPosition() const { return m_pRoleDirSprite ? m_pRoleDirSprite->position() : Vec2{}; }
  void setRoleDirRotation(Vec2 lookedAt);
  static void attackFinish(Sprite* light) { light->stopActions(); }

 protected:
  void startAutoPlay();  // at the beginning of a stay, if the player wants that
  template <class T>
  T* addKey(T* key) {  // takes no touches while a dialog locks the menus, see DialogSlot.h
    m_keys.push_back(key);
    return key;
  }
  void addLight(const char* frames, int z = 5);  // the pictures of the flash, with "%d"
  void readMapRect(const KIniFile&);             // the size of the map's picture
  Sprite* addMarker(const char* picture, uint8_t opacity, float across, float down);

  KgameWorld& m_world;
  Sprite* m_pAttackAimSprite = nullptr;
  Sprite* m_pRoleDirSprite = nullptr;

 private:
  std::vector<WeakPtr<engine::Widget>> m_keys;
  int m_mapWidth = 0;
  RefPtr<Animation> m_pAttackAnimation;
  WeakPtr<Sprite> m_pAttackEffectSprite;
};

Node* roundIcon(const std::string& frame, float radius);  // null without the picture
