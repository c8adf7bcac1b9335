#pragma once
// The bar in the middle of the HUD while the player gathers a resource. It follows the resource's HP.
#include <cstdint>

#include "engine/scene/Node.h"

namespace engine {
class Gauge;
class Label;
}  // namespace engine

class ZELGatherProgress : public engine::Node {
 public:
  // Called each time the gathering skill is sent at the NPC with this temp id.
  static void onGatherHit(uint32_t targetId);
  static ZELGatherProgress* ensure();  // the HUD's bar, created on first use; null without a HUD

  bool init();
  void update(float dt) override;
  void begin(uint32_t targetId);
  void setPercent(float percent);
  void finish(bool success);
  void hideNow(bool standUp);

 private:
  void initBar();
  void advance(float dt, bool targetHasHp);

  engine::Gauge* m_bar = nullptr;
  engine::Label* m_label = nullptr;
  uint32_t m_targetId = 0;
  bool m_active = false, m_finished = false;
  float m_sinceSuccess = 0, m_sinceHit = 0;
  float m_shownPercent = 0;
  float m_targetPercent = 0;  // the highest that the resource's HP has shown
};
