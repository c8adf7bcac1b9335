/*
 * Builds the HUD of the game screen and passes the game's calls on to the parts in `m_controls`,
 * each of which runs one piece of it. `init` sets the order: picture atlases, then the laid-out
 * nodes, then the controls, then the named buttons, events and start tasks. After that, data
 * arrives in two ways: events refresh item cells, outfits, mail and stat points when something
 * changes, while `update` reads the main player's values every frame. `m_controls` exists only
 * once `init` has reached it, and the forwarding methods use it unchecked, so they must not be
 * called earlier.
 */
#include "gui/hud/ZELGuiMain.h"

#include "core/Singleton.h"
#include "engine/system/Pointer.h"
#include "gui/KeptForNextEntry.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HudAction.h"
#include "gui/hud/HudControls.h"
#include "gui/hud/HudLayout.h"
#include "gui/hud/HudParts.h"
#include "gui/hud/ZELGuiState.h"
#include "gui/items/ZELItemShortcut.h"
#include "gui/kit/DoubleClick.h"
#include "gui/popups/ZELTimerDisplayMgr.h"
#include "model/character/CombatPower.h"
#include "model/character/ZELAccelKeyManager.h"
#include "model/mail/ZELMailManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr const char* kSheets[] = {"UI/operation1.plist",   "UI/operation.plist",   "UI/operation_2.plist",
                                   "UI/operation_pc.plist", "UI/comm.plist",        "UI/comm01.plist",
                                   "UI/CommonUI.plist",     "UI/UIcommon_01.plist", "UI/skill.plist",
                                   "UI/role.plist",         "UI/icons_zel.plist",   "UI/zel_icons.plist"};

// The lower right corner with the attack and skill keys, in layout units.
constexpr Size kGuardedCorner{250, 260};

// Keys of windows, riding and automatic play.
constexpr bool isSwitch(int actionId) {
  // This range test depends on the order of the ids in HudAction.h: a new id placed between
  // `Settings` and `Nearby` becomes a switch too. `ZoomOutMiniMap` lies in that range but is left
  // out, so `loadLayout` gives it the plain click handler.
  return actionId >= HudAction::Settings && actionId <= HudAction::Nearby &&
         actionId != HudAction::ZoomOutMiniMap;
}

}  // namespace

// `statPoints` takes the button that `pkMode` holds, so `pkMode` must be constructed first. C++
// initializes members in the order of their declaration in HudControls.h, whatever the order of
// this list.
HudControls::HudControls(ZELGuiMain& hud)
    : itemCells(hud),
      groupToggles(hud),
      mailNotice(hud),
      gauges(hud),
      pkMode(hud),
      statPoints(hud, pkMode.button()),
      joystick(hud),
      skillKeys(hud),
      posture(hud),
      makeToSlots(hud),
      dressupRow(hud),
      countdowns(hud),
      centerMessages(hud) {}

ZELGuiMain* ZELGuiMain::create() { return make<ZELGuiMain>(); }
ZELGuiMain::ZELGuiMain() = default;
// Defined here because the header only declares `HudControls`, and the `unique_ptr` needs the
// complete type to delete it.
ZELGuiMain::~ZELGuiMain() = default;

// On a visible width of 1,280 points, for example, a layout unit is 1.25 points. Height plays no
// part, so a taller screen gets more room and not larger controls.
float ZELGuiMain::layoutScale() { return app().screen.visibleSize().width / kHudDesignWidth; }

bool ZELGuiMain::init() {
  if (!Layer::init()) return false;
  setName("ZELGuiMain");
  for (const char* sheet : kSheets) app().pictures.loadAtlas(sheet);
  loadLayout();
  m_controls = std::make_unique<HudControls>(*this);
  // These calls flip a state and don't set one. They restore what was kept from the last entry
  // only because the controls were built just above and nothing has toggled them yet.
  if (singleton<KeptForNextEntry>().areItemKeysShown) m_controls->groupToggles.toggleFunctionGroup();
  if (singleton<KeptForNextEntry>().areTopKeysFolded) m_controls->groupToggles.toggleTopHeaderGroup();
  attachNamedButtons();
  subscribe();
  scheduleStartTasks();
  // A touch counts as player activity wherever it lands. The result is true only for the guarded
  // corner and the visible avatar plate, which keeps such a touch from the map.
  listen({.began = [this](const Touch& touch) {
    notePlayerActivity();
    const Node* const plate = child("PlayerInfoBg");
    return isInGuardedCorner(touch.at) || (plate && plate->isVisible() && plate->covers(touch.at));
  }});
  startUpdates();
  syncHotkeysFromPlayer();
  addChild(ZELGuiState::create(), HudZ::StateRows);
  buildMiniChatBar();
  return true;
}

void ZELGuiMain::loadLayout() {
  // An element for which no node can be made is skipped and the rest still load. Groups are filled
  // in passing, so their nodes keep the order of the file.
  for (const HudElement& element : readHudLayout(app().files.readText("gui/mobile_ui.json"), size())) {
    Node* node = createHudNode(element);
    if (!node) continue;
    addChild(node, element.z);
    if (element.group) group(*element.group).push_back(node);
    // A button without a positive action id gets no handler here; `attachNamedButtons` can still
    // give it one by its name.
    if (auto* button = dynamic_cast<Button*>(node); button && element.actionId > 0) {
      // The id is copied into the handler, since `element` is gone when the click comes.
      const auto click = [this, id = element.actionId] { onButtonClicked(id); };
      button->whenClicked(isSwitch(element.actionId) ? kit::oncePerDoubleClick(click) : click);
    }
  }
}

void ZELGuiMain::subscribe() {
  for (const char* event : {+ZELItemShortcut::kEventChanged, ZELAccelKeyManager::kEventUpdated,
                            +events::kItemUpdated, +events::kItemRemoved})
    whenEvent(event, [this] { refreshItemShortcuts(); });
  whenEvent(events::kItemUpdated, [this] { m_controls->makeToSlots.refreshMakeToSlots(); });
  whenEvent(events::kMainUserDataUpdated, [this] { refreshStatPointButton(); });
  const auto refreshOutfits = [this] { m_controls->dressupRow.refreshIfShown(); };
  whenEvent(events::kItemUpdated, refreshOutfits);
  whenEvent(events::kItemRemoved, refreshOutfits);
  whenEvent(events::kOneKeyEquipUpdated, refreshOutfits);
  whenEvent(ZELMailManager::kEventUnreadChanged, [this] { m_controls->mailNotice.refreshMailNotify(); });
}

void ZELGuiMain::scheduleStartTasks() {
  // The server sends no shortcut list for a character that has none.
  tasks().after(3, "item_shortcut_init", [this] {
    ZELAccelKeyManager::getInstance()->markLoadedIfEmpty();
    ZELItemShortcut::clearLegacyLocalCache();
    refreshItemShortcuts();
  });
  // The task cancels itself by this name. Being static, it can be used in the lambda without a
  // capture.
  static constexpr char kMailRequest[] = "mail_initial_request";
  // Tries every 2 seconds until the player has a nonzero id, sends a single request and then ends
  // itself.
  tasks().every(2, kMailRequest, [this](float) {
    ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
    if (!player || player->m_tempId == 0) return;  // a server ignores requests before he is in the world
    player->mail().RequestMailList();
    tasks().cancel(kMailRequest);
  });
}

// A finger that just misses a skill key must not send the character walking. A mouse hits what it points at.
bool ZELGuiMain::isInGuardedCorner(Vec2 at) {
  // With a visible width of 1,280 the scale is 1.25 and the corner 312.5 by 325 points, so a
  // finger at x 967.5 or more and y 325 or less is inside; y counts from the bottom.
  const Size corner = kGuardedCorner * layoutScale();
  return !engine::isMouseInUse && at.x >= app().screen.visibleSize().width - corner.width &&
         at.y <= corner.height;
}

void ZELGuiMain::update(float dt) {
  // Without a main player the gauges keep what they showed last, while the steps below still run.
  if (const ZELMainPlayer* player = ZELGameScene::getMainPlayer()) {
    updateHealth(player->m_hp, player->m_maxHp);
    updateMana(player->m_mp, player->m_maxMp);
    updateExp(player->m_exp, player->m_expMax);
    updateCharacterInfo(player->m_name, static_cast<int>(player->level()), static_cast<int>(player->m_faceId),
                        0);
  }
  m_controls->posture.refreshMountButton();
  m_controls->posture.refreshSitButton();
  m_controls->skillKeys.refreshSkillActiveHighlight();
  ZELTimerDisplayMgr::getInstance()->showTimers(dt);
  m_controls->countdowns.drawTaskTimeMessage();
  m_controls->centerMessages.updateGate();
  updateMiniChat(dt);
}

void ZELGuiMain::updateHealth(int hp, int maxHp) { m_controls->gauges.updateHealth(hp, maxHp); }
void ZELGuiMain::updateMana(int mp, int maxMp) { m_controls->gauges.updateMana(mp, maxMp); }
void ZELGuiMain::updateExp(long long exp, long long maxExp) { m_controls->gauges.updateExp(exp, maxExp); }
void ZELGuiMain::updateCombatPower(int power) { m_controls->gauges.updateCombatPower(power); }

void ZELGuiMain::updateCharacterInfo(const std::string&, int level, int face, int) {
  m_controls->gauges.showLevel(level);
  m_controls->gauges.showFace(face);
}

int ZELGuiMain::ComputeCombatPower(const t_MainUserData& data) { return combatPowerOf(data); }

bool ZELGuiMain::isJoystickActive() const { return m_controls->joystick.isActive(); }
Vec2 ZELGuiMain::getJoystickDir() const { return m_controls->joystick.direction(); }
float ZELGuiMain::getJoystickPower() const { return m_controls->joystick.power(); }
void ZELGuiMain::resetJoystick() { m_controls->joystick.release(); }

void ZELGuiMain::syncHotkeysFromPlayer() { m_controls->skillKeys.syncHotkeysFromPlayer(); }
void ZELGuiMain::updateHotkeys(const std::vector<HotkeySlot>& slots) {
  m_controls->skillKeys.updateHotkeys(slots);
}
void ZELGuiMain::startSkillCooldownByID(unsigned int skillId) {
  m_controls->skillKeys.startSkillCooldownByID(skillId);
}
void ZELGuiMain::refreshItemShortcuts() { m_controls->itemCells.refresh(); }

void ZELGuiMain::updatePKMode(const std::string& text) { m_controls->pkMode.setText(text); }
void ZELGuiMain::refreshStatPointButton() { m_controls->statPoints.refresh(); }

void ZELGuiMain::addTaskTimeMessage(unsigned int id, const char* text, unsigned int seconds) {
  // A null text is passed on as an empty one.
  m_controls->countdowns.add(id, text ? text : "", seconds);
}
void ZELGuiMain::removeTaskTimeMessage(unsigned int id) { m_controls->countdowns.remove(id); }
void ZELGuiMain::showScreenCenterMessage(const std::string& text, const Color3B& color, float seconds) {
  m_controls->centerMessages.show(text, color, seconds);
}

ZELGuiMain* ZELGameGuiManager::AddMain() {
  // An existing HUD is returned as it is, with its state; a second one is never built beside it.
  if (auto* hud = window<ZELGuiMain>()) return hud;
  return watchWindow(ZELGuiMain::create());
}
