#pragma once
// The heads-up display (HUD) of the game screen. Its pictures and buttons come from "gui/mobile_ui.json"; the
// classes beside this one give them their behavior. This header has what the rest of the game calls.
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Layer.h"
#include "gui/hud/HotkeySlot.h"

struct ChatItemLink;
struct HudControls;
struct t_MainUserData;
class MiniChat;
class ZELEntity;

class ZELGuiMain : public engine::Layer {
 public:
  static ZELGuiMain* create();
  ZELGuiMain();
  ~ZELGuiMain() override;
  bool init();
  void update(float dt) override;

  // Points per layout unit: the visible width is 1,024 units.
  static float layoutScale();
  static bool isInGuardedCorner(engine::Vec2 at);  // where a finger reaches only the skill keys, not the map
  // The laid-out nodes with this "GroupLabel", in file order.
  std::vector<engine::Node*>& group(const std::string& label) { return m_groups[label]; }
  HudControls& controls() { return *m_controls; }  // see HudControls.h

  // ---- Gauges and avatar. A negative value or a maximum below 1 keeps the stored one.
  void updateHealth(int hp, int maxHp);
  void updateMana(int mp, int maxMp);
  void updateExp(long long exp, long long maxExp);
  // A level above 0 sets the level text, a face of 0 or more the avatar. The other arguments have no effect.
  void updateCharacterInfo(const std::string& name, int level, int face, int unused);
  static int ComputeCombatPower(const t_MainUserData&);
  void updateCombatPower(int power);

  // ---- Joystick. The game scene polls it every frame.
  bool isJoystickActive() const;
  engine::Vec2 getJoystickDir() const;  // unit length, or zero
  float getJoystickPower() const;       // 0 to 1
  void resetJoystick();

  // ---- Skill keys and item cells
  void syncHotkeysFromPlayer();
  void updateHotkeys(const std::vector<HotkeySlot>&);
  void startSkillCooldownByID(unsigned int skillId);
  void refreshItemShortcuts();

  // ---- Buttons
  void onButtonClicked(int actionId);  // see HudAction.h
  void updatePKMode(const std::string& text);
  void refreshStatPointButton();
  void openStatPointPanel();

  // ---- Countdown lines and center messages
  void addTaskTimeMessage(unsigned int id, const char* text, unsigned int seconds);  // the same id restarts
  void removeTaskTimeMessage(unsigned int id);
  // Ignored during the first 5 seconds of play.
  void showScreenCenterMessage(const std::string& text, const engine::Color3B& color, float seconds);

  // ---- Mini chat. A null `displayName` means the sender's name.
  void buildMiniChatBar();
  void addMiniChatMessage(unsigned type, unsigned code, unsigned titleForm, const char* senderName,
                          const char* text, const std::vector<ChatItemLink>& links, const char* displayName);
  void updateMiniChat(float dt);

  // These have no effect: the mini map, the skill keys and the target frame get their data directly.
  void updateMinimap(int, int, int, int) {}
  void setTargetEntity(ZELEntity*) {}

  // Nothing calls this.
  void updateSkill(unsigned int, unsigned short) {}

 private:
  void loadLayout();
  void attachNamedButtons();
  void subscribe();
  void scheduleStartTasks();

  std::map<std::string, std::vector<engine::Node*>> m_groups;
  std::unique_ptr<HudControls> m_controls;
  MiniChat* m_miniChat = nullptr;  // a child
};
