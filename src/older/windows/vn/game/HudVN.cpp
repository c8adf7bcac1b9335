/*
 * Builds the keys, bars and status texts around the game's picture and keeps them up to date.
 * build creates every part once, in member pointers that the later functions use unchecked, so it
 * has to run first. After that refresh is the clock: it updates bars, switches and the target
 * about ten times a second and the status once a second. Presses go the other way, to operations
 * of KgameWorldVN. Switches remember the state they last showed, so that frequent calls change
 * pictures only when something is new.
 */
#include "older/windows/vn/game/HudVN.h"

#include "core/settings/KIniFile.h"
#include "engine/base/LocalTime.h"
#include "gui/kit/DoubleClick.h"
#include "net/CGameClient.h"
#include "older/windows/hud/KuiMyMenu.h"
#include "older/windows/hud/Rocker.h"
#include "older/windows/hud/RunScaleItem.h"
#include "older/windows/kit/PanelPlace.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/login/ClientChoices.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/windows/vn/hud/Toolbar.h"
#include "older/windows/vn/hud/TopBarVN.h"
#include "older/windows/vn/people/KuiPlayerSelFunVN.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerMenuState.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"

namespace {

// The light lies one step above the keys, so that it is not covered by them.
constexpr int kHudZ = 5, kOverKeys = 6;

// ---- Places on the screen, from the top to the bottom
using namespace panelSize;
constexpr PanelPlace kToolbar{W / 2, H - 30}, kHide{W - 210, H - 30};
constexpr PanelPlace kRanking{W - 185, H - 45}, kTravel{W - 185, H - 95}, kAutoSettings{W - 185, H - 145};
constexpr PanelPlace kAutoPlay{W - 140, H / 2 + 75}, kHorse{W - 140, H / 2 + 10};
constexpr PanelPlace kLeftKeys{30, H / 2 - 20};
constexpr PanelPlace kMessage{W - 250, H / 2 - 30};
constexpr Vec2 kMessageCount{0, 55};  // on that key
constexpr PanelPlace kStick{200, 150}, kSkillKeys{-20, 20};
constexpr PanelPlace kAttack{W - 105, 45};  // the key's lower right corner
constexpr PanelPlace kChatBox{W / 2 - 10, 30}, kPickUp{W / 2 + 210, 30},
    kPickUpUnderHorse{W - 140, H / 2 - 55};
constexpr Vec2 kExperience{43, 0}, kStamina{43, -10};  // from the chat box's lower left corner
constexpr Vec2 kStatus{34, 30}, kBattery{130, 20};     // the left edge; the middle
// Half of the missing width is what buildStatus moves the status to the left; buildSides moves the
// pick-up key away entirely.
constexpr float kNarrow = 1028;  // on smaller screens both ends of the chat bar need room

constexpr char kMapSettings[] = "\\ui\\ui3\\Ý¡µØÝ¼_Ý¡.ini";  // stored in a wrong code page
using Pressed = void (KgameWorldVN::*)(Node*);

std::string toolbarPicture(const std::string& name) { return "ui_vn/toolbar/" + name + ".png"; }

// "x" has the pictures x.png and, pressed, x2.png.
Button* makeKey(const std::string& name, float scale, KgameWorldVN& world, Pressed pressed,
                const std::string& held = "") {
  // With a name in held, that picture replaces x2.png when pressed, as for the autoplay key, whose
  // x2 is not used.
  Button* const key = Button::create(toolbarPicture(name), toolbarPicture(held.empty() ? name + "2" : held));
  key->setName(name);
  key->setScale(scale);
  // Without an operation the key gets no handler, and the caller can set its own. The world is
  // captured by reference and has to outlive the key.
  if (pressed) key->whenClicked(kit::oncePerDoubleClick([&world, pressed, key] { (world.*pressed)(key); }));
  return key;
}

struct MapKey {
  const char* name;
  PanelPlace at;  // the key's lower left corner
  Pressed pressed;
};
constexpr MapKey kBesideMap[] = {{"xephang", kRanking, &KgameWorldVN::huodongCallback},
                                 {"hangdong", kTravel, &KgameWorldVN::caveCallback},
                                 {"auto", kAutoSettings, &KgameWorldVN::autoCallback_}};

// A switch shows one picture for each of its states.
struct SwitchLook {
  const char *normal, *pressed;
};
void showSwitch(Button* key, int& shown, int state, std::span<const SwitchLook> looks) {
  // A state equal to the one shown needs no work, and one without a look is ignored: with the
  // three of kPkLooks, -1 or 3 leaves the key as it is.
  if (!key || state == shown || state < 0 || state >= static_cast<int>(looks.size())) return;
  shown = state;
  const SwitchLook& look = looks[static_cast<size_t>(state)];
  key->setPictures(toolbarPicture(look.normal), toolbarPicture(look.pressed));
}
void setBlinking(Button* key, bool on) {
  constexpr int kBlink = 1;
  // Stops the former blinking and restores full opacity first. Without this, a key switched off in
  // mid-fade would stay pale, and repeated calls would pile up actions.
  key->stopAction(kBlink);
  key->setOpacity(255);
  if (on) key->run(act::forever(act::sequence({act::fadeTo(1, 80), act::fadeTo(1, 255)})), kBlink);
}
// While pressed, a switch shows the normal picture of the other state, as a preview of the change.
constexpr SwitchLook kRunLooks[] = {{"dichay", "dichay2"}, {"dichay2", "dichay"}};
constexpr SwitchLook kPkLooks[] = {
    {"trangthai", "trangthai2"}, {"trangthai2", "trangthai"}, {"trangthai3", "trangthai"}};
constexpr SwitchLook kTradeLooks[] = {{"giaodich", "giaodich2"}, {"giaodich2", "giaodich"}};

}  // namespace

void HudVN::build() {
  // The atlas is loaded before the functions below create keys from toolbar pictures.
  app().pictures.loadAtlas("ui_vn/UiKgameWorld.plist");
  m_pAttackAimSprite = addMarker("ui/user_skill_.png", 150, 0.15f, 0.25f);
  m_pRoleDirSprite = addMarker("ui/dir_role_new_1.png", 100, 0.3f, 0.3f);
  buildStick();
  buildStatus();
  buildSides();
  buildToolbar();
  addLight("KgameWorld/attack_%d.png", kOverKeys);

  m_top = KuiTopControlVN::create_(0);
  m_world.addChild(m_top, kHudZ, 63);
  m_states = KuiStateSkillControlVN::create_(0);
  m_world.addChild(m_states, kHudZ, 63);
  KIniFile map;
  // If the settings cannot be loaded, the map's rectangle keeps its former values.
  if (map.Load(kMapSettings)) readMapRect(map);
}

void HudVN::buildStick() {
  const Vec2 stick = kStick.on(m_world.size());
  m_world.add(Sprite::create("KgameWorld/life_bg_null.png"), stick, 0)->setOpacity(80);
  Sprite* const knob = Sprite::create("KgameWorld/yaoganx.png");
  knob->setScale(2);
  m_pRocker = HRocker::HRockerWithCenter(stick, 85, knob, Sprite::create("KgameWorld/useskill_b.png"), true);
  m_world.addChild(m_pRocker, 3);
  m_pAuxSkillMenu = KuiMyMenu::create();
  m_pAuxSkillMenu->setDialogPosition(kSkillKeys.on(m_world.size()));
  m_world.addChild(m_pAuxSkillMenu, kHudZ);
}

void HudVN::buildToolbar() {
  // An unchecked cast: this HUD must be created for a KgameWorldVN, because the keys call that
  // class's operations.
  auto& world = static_cast<KgameWorldVN&>(m_world);
  m_toolbar = m_world.add(make<Node>(), kToolbar.on(m_world.size()), kHudZ);
  std::vector<Node*> keys;
  for (const ToolbarKey& key : kToolbarKeys) {
    Button* const button = addKey(makeToolbarKey(key, 0.6f, m_world));
    if (key.pressed)
      button->whenClicked(kit::oncePerDoubleClick([&world, &key, button] { (world.*key.pressed)(button); }));
    m_toolbar->addChild(button);
    keys.push_back(button);
  }
  // Comes after the loop, because the row can be laid out only when all the keys and their sizes
  // are known.
  engine::lineUp(keys, false, 5);
  // Added to the world and not to m_toolbar, so that it stays visible when the toolbar is hidden
  // and can bring it back.
  m_hide = m_world.add(makeKey("hide", 1, world, &KgameWorldVN::hideItemCallback), kHide.on(m_world.size()),
                       kHudZ);
}

void HudVN::buildSides() {
  auto& world = static_cast<KgameWorldVN&>(m_world);
  const Size screen = m_world.size();
  const auto place = [&](Button* key, PanelPlace at) {
    return m_world.add(addKey(key), at.on(screen), kHudZ);
  };

  Node* const left = m_world.add(make<Node>(), kLeftKeys.on(screen), kHudZ);
  // These three are kept as members because refreshSwitches changes their pictures later.
  m_trade = makeKey("giaodich", 0.6f, world, &KgameWorldVN::mianExcCallback);
  m_run = makeKey("dichay", 0.6f, world, &KgameWorldVN::mianRunCallback);
  m_pk = makeKey("trangthai", 0.6f, world, &KgameWorldVN::mianPkCallback);
  const std::vector<Node*> keys{m_trade, makeKey("giaotiep", 0.6f, world, &KgameWorldVN::mSelectNPCCallback),
                                makeKey("ngoi", 0.6f, world, &KgameWorldVN::mianSitCallback), m_run, m_pk};
  for (Node* key : keys) left->addChild(addKey(static_cast<Button*>(key)));
  engine::lineUp(keys, true, 0);

  for (const MapKey& key : kBesideMap)
    place(makeKey(key.name, 0.5f, world, key.pressed), key.at)->setAnchor({0, 0});
  m_autoPlay = place(makeKey("autoplay", 0.95f, world, &KgameWorldVN::ActiveAuto, "autoplay4"), kAutoPlay);
  place(makeKey("horse", 0.95f, world, &KgameWorldVN::mianHorseCallback), kHorse);
  Button* const pick = makeKey("nhatnhanh", 0.6f, world, nullptr);
  pick->whenClicked([&world, pick] { world.pickCallback(pick); });  // each of several quick presses counts
  // On a narrow screen the place beside the chat bar is given up for one under the horse key.
  place(pick, screen.width < kNarrow ? kPickUpUnderHorse : kPickUp);

  m_message = place(makeKey("mess", 0.95f, world, &KgameWorldVN::mMessageCallback), kMessage);
  m_message->setAnchor({0, 0});
  m_messageCount = m_message->add(
      Label::create("0", {.size = 18, .color = kYellow, .outline = 1, .font = "fonts/font_18.fnt"}),
      kMessageCount, 1);
  m_messageCount->setAnchor({0, 0});
  // Hidden until showWaitingQuestions reports at least one question.
  m_message->setVisible(false);

  m_main = RunScaleItem::create("KgameWorld/mr-1_new.png", "KgameWorld/mr-2_new.png", 1.2f, nullptr);
  m_main->whenClicked([&world, this] { world.mianSkillCallback(m_main); });
  m_main->setName("attack");
  const Size key = m_main->size();
  // kAttack is the lower right corner, but a node is placed by its middle. A key of 120 by 120
  // therefore moves by (-60, 60).
  place(m_main, kAttack.on(screen) + Vec2{-key.width / 2, key.height / 2});
}

// Server, clock, network and frame rate in the lower left corner; the experience in the chat box.
void HudVN::buildStatus() {
  const auto text = [&](const char* font, float size, engine::Color3B color, Vec2 at) {
    return m_world.add(Label::create("", {.size = size, .color = color, .outline = 1, .font = font}), at,
                       kHudZ);
  };
  const Size screen = m_world.size();
  // 0 on screens of 1028 and more. At 960 it is (960 - 1028) / 2 = -34, which moves the status
  // from 34 to the very edge and the battery from 130 to 96.
  const Vec2 aside{std::min(0.f, (screen.width - kNarrow) / 2), 0};
  m_status = text("fonts/font_16.fnt", 16, kGreen, kStatus + aside);
  m_status->setAnchor({0, 0.5f});
  Sprite* const battery =
      m_world.add(Sprite::create("KgameWorld/battery_small.png"), kBattery + aside, kHudZ);
  battery->setScale(1.2f, 1);
  Sprite* const level = Sprite::create("64x64.png");
  // Leaves a rim of 2 on each side: in a picture of 30 by 14 the filling is 26 by 10 and centred
  // at (15, 7).
  const Size inside{battery->size().width - 4, battery->size().height - 4};
  level->setSize(inside);
  level->setColor(kGreen);
  m_battery = battery->add(engine::Gauge::create(level), {inside.width / 2 + 2, inside.height / 2 + 2}, 1);

  const Size box = sprSize("\\ui\\chatlist\\chatbox.spr");
  // kChatBox has to match the box's place in ChatBarVN, otherwise experience and stamina lie
  // beside the box.
  const Vec2 corner = kChatBox.on(screen) - Vec2{box.width / 2, box.height / 2};
  const auto strip = [&](Sprite* picture, Vec2 at) {
    // Anchored at the lower left, so the experience bar grows to the right when refreshStatus
    // changes its width.
    picture->setAnchor({0, 0});
    return m_world.add(picture, corner + at, kHudZ);
  };
  m_experienceBar = strip(Sprite::create(sprFrame("\\ui\\chatlist\\expbar.spr", 0)), kExperience);
  m_experienceBar->setScale(1, 2);
  strip(Sprite::create("KgameWorld/tili.png"), kStamina)->setScale(1.1f, 1.3f);
  const Size bar = m_experienceBar->size();
  m_experience =
      text("fonts/font_14.fnt", 14, kYellow, corner + kExperience + Vec2{bar.width / 2, 3 + bar.height / 2});
}

float HudVN::teamLeft() const {
  constexpr float kHalfKey = 20, kGap = 5;
  // With the keys' middle at 30, this gives 30 + 20 + 5 = 55.
  return kLeftKeys.on(m_world.size()).x + kHalfKey + kGap;
}

// ---- While the game runs

void HudVN::refresh(float seconds) {
  m_sinceBars += seconds;
  m_sinceStatus += seconds;
  // The times go on adding up while there is no own figure, so everything is refreshed as soon as
  // it appears. With frames of 0.016 s the bars follow at every seventh frame, at 0.112 s.
  if (m_sinceBars < 0.1f || !Player[1].hasNpc()) return;
  m_sinceBars = 0;
  refreshBars();
  refreshSwitches();
  showTarget();
  // Checked only when the bars are due, so the status can come slightly later than one second.
  if (m_sinceStatus < 1) return;
  m_sinceStatus = 0;
  refreshStatus();
  startAutoPlay();
}

void HudVN::refreshBars() {
  const KNpc& own = Player[1].npc();
  m_top->upRoleInfo(own.m_CurrentLife, own.m_CurrentLifeMax, KuiTopControl::Life);
  m_top->upRoleInfo(own.m_CurrentMana, own.m_CurrentManaMax, KuiTopControl::Mana);
  m_top->upRoleInfo(own.m_CurrentStamina, own.m_CurrentStaminaMax, KuiTopControl::Stamina);
  // Level and repute are plain numbers without a maximum, hence the 0.
  m_top->upRoleInfo(own.m_Level, 0, KuiTopControl::Level);
  m_top->upRoleInfo(Player[1].m_cRepute.m_nValue, 0, KuiTopControl::Extra);
  m_states->refresh();
}

// The frame of each new target, until the player closes it.
void HudVN::showTarget() {
  const int target = Player[1].npc().m_TargetNpc;
  // The exchange stands first so that the target is remembered in every case; a frame closed by
  // the player then stays closed while the target is the same. isSlot has to come before
  // Npc[target], which needs a valid index.
  if (target == std::exchange(m_shownTarget, target) || !Npc->isSlot(target) || Npc[target].m_Index < 1)
    return;
  if (!m_world.isOpen(slot::kChosenCharacter))
    m_world.open(slot::kChosenCharacter, KuiPlayerSelFunVN::create(target, false));
}

void HudVN::refreshSwitches() {
  showSwitch(m_run, m_shownRun, Player[1].m_bRunMode ? 1 : 0, kRunLooks);
  // The answer serves directly as the index into kPkLooks.
  showSwitch(m_pk, m_shownPk, ask(query::PkMode{}), kPkLooks);
  showSwitch(m_trade, m_shownTrade, Player[1].npc().GetMenuState() == MenuState::kTradeOpen ? 1 : 0,
             kTradeLooks);
  showAutoPlay(ask(query::IsAutomatic{}));
}

void HudVN::refreshStatus() {
  const bool isLost = !g_pClient || !g_pClient->m_bConnected;
  // While the scene is painted this reads like "45ms"; otherwise like "45 1", where the second
  // number is 1 if the connection is lost and 0 if not.
  const std::string network = g_ScenePlace->isPaint() ? textf("%dms", g_SubWorldSet->m_nPing)
                                                      : textf("%d %d", g_SubWorldSet->m_nPing, isLost);
  // The battery's picture stands in the gap.
  m_status->setText(textf("%s\n%s               %s  FPS %.0f", m_ClientChoices.szServerTitle,
                          engine::localTime(app().clock.wallMs() / 1000, "%H:%M:%S").c_str(), network.c_str(),
                          static_cast<double>(app().screen.measuredFrameRate())));
  const float battery = app().device.ask<float>("getBatteryLevel").value_or(-1);
  m_battery->setPercent(battery < 0 ? 100 : battery);  // -1: there is none

  const int experience = Player[1].m_nExp, next = Player[1].m_nNextLevelExp;
  // Experience can be negative, so its amount counts: -250 of 1000 fills a quarter and reads
  // "250/1000 (25.00 %)", with only the bar's colour telling the difference. More than needed
  // stops at 1, and a next level of 0 gives 0 instead of a division by zero.
  const double share = next > 0 ? std::min(1.0, std::abs(static_cast<double>(experience)) / next) : 0;
  // Sets both factors, so the height of 2 from buildStatus must be repeated here.
  m_experienceBar->setScale(static_cast<float>(share), 2);
  m_experienceBar->setColor(experience < 0 ? engine::Color3B{255, 0, 255} : kWhite);
  m_experience->setText(textf("%d/%d (%.2f %%)", std::abs(experience), next, share * 100));
}

// ---- Keys that change

void HudVN::showMainSkill(const std::string& icon) {
  const Vec2 middle{m_main->size().width / 2, m_main->size().height / 2};
  // An existing icon shows that the frame is there too, so the frame is added only with the first
  // icon and later calls replace just the icon above it.
  if (m_mainIcon) {
    m_mainIcon->removeFromParent();
  } else {
    m_main->add(Sprite::create("KgameWorld/mainskillmix.png"), middle, 2)->setScale(0.82f);
  }
  m_mainIcon = m_main->add(roundIcon(icon, 36), middle, 3);
}

void HudVN::showAutoPlay(bool runs) {
  // Called about ten times a second; without this return the blinking would start afresh each time
  // and never get through a fade.
  if (std::exchange(m_showsAutoPlay, runs) == runs) return;
  m_autoPlay->setPictures(toolbarPicture(runs ? "autoplay3" : "autoplay"), toolbarPicture("autoplay4"));
  setBlinking(m_autoPlay, runs);
}

void HudVN::toggleToolbar() {
  // The toolbar's own visibility is the state, so there is no second flag to keep in step. The two
  // pictures of the key change places with it.
  const bool shown = !m_toolbar->isVisible();
  m_toolbar->setVisible(shown);
  m_hide->setPictures(toolbarPicture(shown ? "hide" : "hide2"), toolbarPicture(shown ? "hide2" : "hide"));
}

void HudVN::showWaitingQuestions(size_t count) {
  // Has to come before setVisible, since it marks the key only when it changes from hidden to
  // visible, not with each further question.
  if (count > 0 && !m_message->isVisible()) engine::Touches::markNew(*m_message);
  m_message->setVisible(count > 0);
  setBlinking(m_message, count > 0);
  m_messageCount->setText(std::to_string(count));
}
