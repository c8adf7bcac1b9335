#pragma once
// What one can do with another player; the target frame opens it. A tap beside it closes it.
#include <string>

#include "engine/engine.h"

class ZELEntity;
class ZELGameScene;

class ZELGuiPlayerMenu : public Layer {
 public:
  static ZELGuiPlayerMenu* show(Node* parent, const ZELEntity*);  // replaces the open one
  static void closeCurrent();

  bool init();

  // Each closes the menu if it succeeds.
  void onViewInfo() const;
  void onPrivateChat() const;
  void onInviteTeam() const;
  void onAddFriend() const;
  void onTrade() const;
  void onGiveFlower() const;
  void onOpenShop() const;

 private:
  void buildFor(const ZELEntity&);
  void addGroup(const char* caption, uint32_t id, std::string (ZELGameScene::*nameOf)(uint32_t), Vec2 at);
  Button* addActionButton(const std::string& label, Vec2 at, void (ZELGuiPlayerMenu::*action)() const);
  bool isInSight() const;
  static void notifyNotReady(const char* featureName);

  Panel* m_panel = nullptr;
  uint32_t m_targetId = 0;
  std::string m_targetName;
};
