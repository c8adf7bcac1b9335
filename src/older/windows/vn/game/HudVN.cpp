#include "older/windows/vn/game/HudVN.h"

#include "core/settings/KIniFile.h"
#include "engine/base/LocalTime.h"
#include "net/CGameClient.h"
#include "older/windows/game/AttackKeys.h"
#include "older/windows/hud/KuiMyMenu.h"
#include "older/windows/hud/Rocker.h"
#include "older/windows/hud/RunScaleItem.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/login/ClientChoices.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/windows/vn/hud/Toolbar.h"
#include "older/windows/vn/hud/TopBarVN.h"
#include "older/windows/vn/people/KuiFriendListVN.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerMenuState.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkillList.h"

namespace {

constexpr int kHudZ = 5;
constexpr char kMapSettings[] = "\\ui\\ui3\\Ý¡µØÝ¼_Ý¡.ini";  // stored in a wrong code page
using Pressed = void (KgameWorldVN::*)(Node*);

std::string toolbarPicture(const std::string& name) { return "ui_vn/toolbar/" + name + ".png"; }

// "x" has the pictures x.png and, pressed, x2.png.
Button* makeKey(const std::string& name, float scale, KgameWorldVN& world, Pressed pressed,
                const std::string& held = "") {
  Button* const key = Button::create(toolbarPicture(name), toolbarPicture(held.empty() ? name + "2" : held));
  key->setName(name);
  key->setScale(scale);
  if (pressed) key->whenClicked([&world, pressed, key] { (world.*pressed)(key); });
  return key;
}

struct SideKey {
  const char* name;
  float scale;
  Vec2 at;  // from the screen's upper right corner; the lower left corner of the key
  Pressed pressed;
};
constexpr SideKey kUnderMap[] = {{"xephang", 0.5f, {-185, -45}, &KgameWorldVN::huodongCallback},
                                 {"hangdong", 0.5f, {-185, -95}, &KgameWorldVN::caveCallback},
                                 {"auto", 0.5f, {-185, -145}, &KgameWorldVN::autoCallback_}};

// A switch shows one picture for each of its states.
struct SwitchLook {
  const char *normal, *pressed;
};
void showSwitch(Button* key, int& shown, int state, std::span<const SwitchLook> looks) {
  if (!key || state == shown || state < 0 || state >= static_cast<int>(looks.size())) return;
  shown = state;
  const SwitchLook& look = looks[static_cast<size_t>(state)];
  key->setPictures(toolbarPicture(look.normal), toolbarPicture(look.pressed));
}
void setBlinking(Button* key, bool on) {
  constexpr int kBlink = 1;
  key->stopAction(kBlink);
  key->setOpacity(255);
  if (on) key->run(act::forever(act::sequence({act::fadeTo(1, 80), act::fadeTo(1, 255)})), kBlink);
}
constexpr SwitchLook kRunLooks[] = {{"dichay", "dichay2"}, {"dichay2", "dichay"}};
constexpr SwitchLook kPkLooks[] = {
    {"trangthai", "trangthai2"}, {"trangthai2", "trangthai"}, {"trangthai3", "trangthai"}};
constexpr SwitchLook kTradeLooks[] = {{"giaodich", "giaodich2"}, {"giaodich2", "giaodich"}};

}  // namespace

void HudVN::build() {
  app().pictures.loadAtlas("ui_vn/UiKgameWorld.plist");
  m_pAttackAimSprite = addMarker("ui/user_skill_.png", 150, 0.15f, 0.25f);
  m_pRoleDirSprite = addMarker("ui/dir_role_new_1.png", 100, 0.3f, 0.3f);
  buildStick();
  buildStatus();
  buildSides();
  buildToolbar();
  addLight("KgameWorld/attack_%d.png");

  m_top = KuiTopControlVN::create_(0);
  m_world.addChild(m_top, kHudZ, 63);
  m_states = KuiStateSkillControlVN::create_(0);
  m_world.addChild(m_states, kHudZ, 63);
  KIniFile map;
  if (map.Load(kMapSettings)) readMapRect(map);
}

void HudVN::buildStick() {
  constexpr Vec2 kPlace{200, 150};
  m_world.add(Sprite::create("KgameWorld/life_bg_null.png"), kPlace, 0)->setOpacity(80);
  Sprite* const knob = Sprite::create("KgameWorld/yaoganx.png");
  knob->setScale(2);
  m_pRocker = HRocker::HRockerWithCenter(kPlace, 85, knob, Sprite::create("KgameWorld/useskill_b.png"), true);
  m_world.addChild(m_pRocker, 3);
  m_pAuxSkillMenu = KuiMyMenu::create();
  m_pAuxSkillMenu->setDialogPosition({-20, 20});
  m_world.addChild(m_pAuxSkillMenu, kHudZ);
}

void HudVN::buildToolbar() {
  auto& world = static_cast<KgameWorldVN&>(m_world);
  const Size screen = m_world.size();
  m_toolbar = m_world.add(make<Node>(), {screen.width / 2, screen.height - 30}, kHudZ);
  std::vector<Node*> keys;
  for (const ToolbarKey& key : kToolbarKeys) {
    Button* const button = addKey(makeToolbarKey(key, 0.6f, m_world));
    if (key.pressed) button->whenClicked([&world, &key, button] { (world.*key.pressed)(button); });
    m_toolbar->addChild(button);
    keys.push_back(button);
  }
  engine::lineUp(keys, false, 5);
  m_hide = m_world.add(makeKey("hide", 1, world, &KgameWorldVN::hideItemCallback),
                       {screen.width - 210, screen.height - 30}, kHudZ);
}

void HudVN::buildSides() {
  auto& world = static_cast<KgameWorldVN&>(m_world);
  const float width = m_world.size().width, height = m_world.size().height;
  const auto place = [&](Button* key, Vec2 at) { return m_world.add(addKey(key), at, kHudZ); };

  m_left = m_world.add(make<Node>(), {30, height / 2 - 20}, kHudZ);
  m_trade = makeKey("giaodich", 0.6f, world, &KgameWorldVN::mianExcCallback);
  m_run = makeKey("dichay", 0.6f, world, &KgameWorldVN::mianRunCallback);
  m_pk = makeKey("trangthai", 0.6f, world, &KgameWorldVN::mianPkCallback);
  const std::vector<Node*> keys{m_trade, makeKey("giaotiep", 0.6f, world, &KgameWorldVN::mSelectNPCCallback),
                                makeKey("ngoi", 0.6f, world, &KgameWorldVN::mianSitCallback), m_run, m_pk};
  for (Node* key : keys) m_left->addChild(addKey(static_cast<Button*>(key)));
  engine::lineUp(keys, true, 0);

  for (const SideKey& key : kUnderMap)
    place(makeKey(key.name, key.scale, world, key.pressed), Vec2{width, height} + key.at)->setAnchor({0, 0});
  m_autoPlay = place(makeKey("autoplay", 0.95f, world, &KgameWorldVN::ActiveAuto, "autoplay4"),
                     {width - 140, height / 2 + 75});
  place(makeKey("horse", 0.95f, world, &KgameWorldVN::mianHorseCallback), {width - 140, height / 2 + 10});
  place(makeKey("nhatnhanh", 0.6f, world, &KgameWorldVN::pickCallback), {width / 2 + 210, 30});

  m_message =
      place(makeKey("mess", 0.95f, world, &KgameWorldVN::mMessageCallback), {width - 250, height / 2 - 30});
  m_message->setAnchor({0, 0});
  m_messageCount = m_message->add(
      Label::create("0", {.size = 18, .color = kYellow, .outline = 1, .font = "fonts/font_18.fnt"}), {0, 55},
      1);
  m_messageCount->setAnchor({0, 0});
  m_message->setVisible(false);

  m_main = RunScaleItem::create("KgameWorld/mr-1_new.png", "KgameWorld/mr-2_new.png", 1.2f, nullptr);
  m_main->whenClicked([&world, this] { world.mianSkillCallback(m_main); });
  m_main->setName("attack");
  place(m_main, {width - 140, 80});
}

// Server, clock, network and frame rate in the lower left corner; the experience over the chat bar.
void HudVN::buildStatus() {
  const auto text = [&](const char* font, float size, engine::Color3B color, Vec2 at, Vec2 anchor, int z) {
    Label* const label =
        m_world.add(Label::create("", {.size = size, .color = color, .outline = 1, .font = font}), at, z);
    label->setAnchor(anchor);
    return label;
  };
  constexpr char kFont[] = "fonts/font_16.fnt";
  constexpr float kLine = 20, kNarrow = 1000;
  const float left = m_world.size().width < kNarrow ? 8 : 32;  // clear of the chat bar
  const float batteryAt = left + 72;
  m_server = text(kFont, 16, kGreen, {left, kLine + 9}, {0, 0}, kHudZ);
  m_clock = text(kFont, 16, kGreen, {left, kLine}, {0, 0.5f}, kHudZ);
  m_network = text(kFont, 16, kGreen, {batteryAt + 47, kLine}, {0, 0.5f}, kHudZ);

  Sprite* const battery =
      m_world.add(Sprite::create("KgameWorld/battery_small.png"), {batteryAt + 20, kLine}, kHudZ);
  battery->setScale(1.2f, 1);
  Sprite* const level = Sprite::create("64x64.png");
  const Size inside{battery->size().width - 4, battery->size().height - 4};
  level->setSize(inside);
  level->setColor(kGreen);
  m_battery = battery->add(engine::Gauge::create(level), {inside.width / 2 + 2, inside.height / 2 + 2}, 1);

  const Vec2 chatBox{m_world.size().width / 2 - 164, 10};  // its lower left corner
  m_experienceBar =
      m_world.add(Sprite::create(sprFrame("\\ui\\chatlist\\expbar.spr", 0)), chatBox + Vec2{43, 0}, kHudZ);
  m_experienceBar->setAnchor({0, 0});
  m_experienceBar->setScale(1, 2);
  Sprite* const stamina = m_world.add(Sprite::create("KgameWorld/tili.png"), chatBox + Vec2{43, -10}, kHudZ);
  stamina->setAnchor({0, 0});
  stamina->setScale(1.1f, 1.3f);
  m_experience = text("fonts/font_14.fnt", 14, kYellow,
                      chatBox + Vec2{43 + m_experienceBar->size().width / 2, 7}, {0.5f, 0.5f}, kHudZ);
}

// Beside the character's window the keys at the left edge and the skills rest.
void HudVN::setMenusEnabled(bool enabled) {
  Hud::setMenusEnabled(enabled);
  const bool rests = !enabled || m_world.isOpen(slot::kCharacter);
  for (Node* const key : m_left->children()) static_cast<Button*>(key)->setTouchable(!rests);
  if (rests) {
    m_pAuxSkillMenu->Inactive();
  } else {
    m_pAuxSkillMenu->Active();
  }
}

// ---- While the game runs

void HudVN::refresh(float seconds) {
  m_sinceBars += seconds;
  m_sinceStatus += seconds;
  if (m_sinceBars < 0.1f || !Player[1].hasNpc()) return;
  m_sinceBars = 0;
  refreshBars();
  refreshSwitches();
  showTarget();
  if (m_sinceStatus < 1) return;
  m_sinceStatus = 0;
  refreshStatus();
}

void HudVN::refreshBars() {
  const KNpc& own = Player[1].npc();
  const auto show = [&](int value, int maximum, KuiTopControl::Kind kind) {
    m_top->upRoleInfo(static_cast<float>(value), static_cast<float>(maximum), kind);
  };
  show(own.m_CurrentLife, own.m_CurrentLifeMax, KuiTopControl::Life);
  show(own.m_CurrentMana, own.m_CurrentManaMax, KuiTopControl::Mana);
  show(own.m_CurrentStamina, own.m_CurrentStaminaMax, KuiTopControl::Stamina);
  show(own.m_Level, 0, KuiTopControl::Level);
  show(Player[1].m_nSyncValue1, 0, KuiTopControl::Extra);  // the reputation
  m_states->refresh();
}

// The frame of each new target, until the player closes it.
void HudVN::showTarget() {
  const int target = Player[1].npc().m_TargetNpc;
  if (target == std::exchange(m_shownTarget, target) || !Npc->isSlot(target) || Npc[target].m_Index < 1)
    return;
  if (!m_world.isOpen(slot::kPlayerMenu)) m_world.OpenSelNpcDialog(target, -1);
}

void HudVN::refreshSwitches() {
  // The plain attack is that of the weapon in hand, which may have changed.
  const int attack = m_world.m_attackKeys->m_nMainSkillId;
  if (KSkillList::isBasic(attack) && attack != Player[1].npc().GetCurActiveWeaponSkill())
    m_world.setattackSprInfo(0, 0, "", false);
  // The friends' window lies where the invitations' key is.
  m_message->setZ(m_world.child(KuiFriendListVN::kTag) ? kHudZ + 1 : kHudZ);
  showSwitch(m_run, m_shownRun, Player[1].m_bRunMode ? 1 : 0, kRunLooks);
  showSwitch(m_pk, m_shownPk, ask(query::PkMode{}), kPkLooks);
  showSwitch(m_trade, m_shownTrade, Player[1].npc().GetMenuState() == MenuState::kTradeOpen ? 1 : 0,
             kTradeLooks);
}

void HudVN::refreshStatus() {
  m_server->setText(m_ClientChoices.szServerTitle);
  m_clock->setText(engine::localTime(app().clock.wallMs() / 1000, "%H:%M:%S"));
  const bool isLost = !g_pClient || !g_pClient->m_bConnected;
  const std::string network = g_ScenePlace->isPaint() ? textf("%dms", g_SubWorldSet->m_nPing)
                                                      : textf("%d %d", g_SubWorldSet->m_nPing, isLost);
  m_network->setText(
      textf("%s FPS %.0f", network.c_str(), static_cast<double>(app().screen.measuredFrameRate())));
  const float battery = app().device.ask<float>("getBatteryLevel").value_or(-1);
  m_battery->setPercent(battery < 0 ? 100 : battery);  // -1: there is none

  const int experience = Player[1].m_nExp, next = Player[1].m_nNextLevelExp;
  const double share = next > 0 ? std::min(1.0, std::abs(static_cast<double>(experience)) / next) : 0;
  m_experienceBar->setScale(static_cast<float>(share), 2);
  m_experienceBar->setColor(experience < 0 ? engine::Color3B{255, 0, 255} : kWhite);
  m_experience->setText(textf("%d/%d (%.2f %%)", std::abs(experience), next, share * 100));

  if (options->nIsOpenAutoPlay && g_pCoreShell && !ask(query::IsAutomatic{}) &&
      !std::exchange(m_bIsHasCheckedAutoPlay, 1))
    static_cast<KgameWorldVN&>(m_world).ActiveAuto(nullptr);
}

// ---- Keys that change

void HudVN::showMainSkill(const std::string& icon) {
  if (m_mainIcon) m_mainIcon->removeFromParent();
  const Size size = m_main->size();
  m_mainIcon = m_main->add(roundIcon(icon, 29), {size.width / 2, size.height / 2}, 3);
}

void HudVN::showAutoPlay(bool runs) {
  m_autoPlay->setPictures(toolbarPicture(runs ? "autoplay3" : "autoplay"), toolbarPicture("autoplay4"));
  setBlinking(m_autoPlay, runs);
}

void HudVN::toggleToolbar() {
  const bool shown = !m_toolbar->isVisible();
  m_toolbar->setVisible(shown);
  m_hide->setPictures(toolbarPicture(shown ? "hide2" : "hide"), toolbarPicture(shown ? "hide" : "hide2"));
}

void HudVN::showWaitingQuestions(size_t count) {
  m_message->setVisible(count > 0);
  setBlinking(m_message, count > 0);
  m_messageCount->setText(std::to_string(count));
}
