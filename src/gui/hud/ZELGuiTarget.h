#pragma once
// The frame at the top center of the game screen that shows the selected entity.
#include <cstdint>

#include "engine/scene/Layer.h"

namespace engine {
class Button;
class Gauge;
class Label;
}  // namespace engine
class ZELEntity;

class ZELGuiTarget : public engine::Layer {
 public:
  static ZELGuiTarget* create();
  bool init();

  ZELEntity* getTargetEntity() const;  // null: none
  void setTargetEntity(ZELEntity*);    // null empties the frame
  void updateTargetHP();               // shows the current target again; called every frame
  void refreshTargetHP();              // only the gauges and their text
  void refreshFollowButton();
  void updateAvatar(ZELEntity*);
  void clearTarget();  // empties the frame, the portrait too

  bool isFrameVisible() const;
  engine::Vec2 getStateRowAnchorWorld() const;  // upper left corner of the target's state icons

 private:
  static constexpr int64_t kNoAvatar = -1;

  engine::Button* addButton(const char* title, float x, void (ZELGuiTarget::*clicked)());
  void addCloseBox();
  void showButtons(bool shown);
  void showVitals(const ZELEntity&);
  void openPlayerMenu();
  void toggleFollow();

  engine::Node* m_frame = nullptr;
  engine::Node* m_avatarHolder = nullptr;
  engine::Label* m_name = nullptr;
  engine::Label* m_vitals = nullptr;
  engine::Gauge* m_hp = nullptr;
  engine::Gauge* m_mp = nullptr;
  engine::Button* m_menuButton = nullptr;
  engine::Button* m_followButton = nullptr;
  int64_t m_avatarKey = kNoAvatar;         // temp id and picture number of the portrait
  engine::WeakPtr<engine::Node> m_target;  // a ZELEntity
};
