/*
 * Declares a HUD that makes its nodes in build() and keeps pointers to those that change later, so
 * build() must come before refresh() and showFunctions().
 */
#pragma once
#include "older/windows/game/Hud.h"

class KuiEffectMenu;
class KuiStateSkillControl;
class KuiTopControl;

// The HUD of the plain edition.
class PlainHud : public Hud {
 public:
  using Hud::Hud;
  void build() override;
  void refresh(float seconds) override;
  void showMainSkill(const std::string& icon) override;
  void showFunctions(bool) override;

 private:
  void buildFunctions();
  void buildTarget();
  void buildTopRight();
  void buildSkills();
  void buildActions();
  // The callback is a method of the world, so a new key needs one there with this signature.
  Button* addSprKey(const char* name, const std::string& sprite, float width, Vec2 at,
                    void (KgameWorld::*pressed)(Node*), Node* parent = nullptr);
  void refreshTarget();
  void placeAutomatic();

  Node *m_functions = nullptr, *m_picker = nullptr;
  // Null until buildActions(), which showFunctions() allows for.
  KuiEffectMenu* m_automatic = nullptr;
  KuiTopControl* m_pTopControl = nullptr;
  KuiStateSkillControl* m_pStateSkillControl = nullptr;
  Sprite *m_target = nullptr, *m_targetLife = nullptr, *m_pTargetPortrait = nullptr;
  Label *m_pTargetLifeLabel = nullptr, *m_pTargetTimeLabel = nullptr;
  Button* m_pMainSkillIcon = nullptr;
};
