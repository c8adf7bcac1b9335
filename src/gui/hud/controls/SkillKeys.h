#pragma once
#include <array>
#include <optional>
#include <vector>

#include "engine/engine.h"
#include "gui/hud/HotkeySlot.h"

// The attack button's picture and the seven skill keys with their cooldowns.
class SkillKeys {
 public:
  static constexpr int kCount = 7;

  explicit SkillKeys(Node& hud);

  void syncHotkeysFromPlayer();
  void updateHotkeys(const std::vector<HotkeySlot>&);  // keys that aren't listed stay
  void press(int slot);
  void startSkillCooldownByID(uint32_t skillId);
  void startCooldown(int slot, float seconds, bool onlyIfIdle);
  float cooldownPercent(int slot) const;  // 0: ready
  void refreshSkillActiveHighlight();

 private:
  struct Key {
    Node* button = nullptr;
    uint32_t skillId = 0;  // 0: empty, or bound to something that is no skill
    Node* highlight = nullptr;
    Gauge* sweep = nullptr;
    Label* countdown = nullptr;
    bool onlySharesCooldown = false;

    void clear();
    void draw();
  };

  std::array<Key, kCount> m_keys;
  std::optional<uint32_t> m_highlightedSkill;
};
