/*
 * Places the keys, bars and markers of the plain HUD in the game world and then keeps them up to
 * date with the player's numbers. build() has to run first and in its given order, because later
 * steps measure from nodes that earlier ones made. A click ends in a callback of the world, which
 * gets the pressed key. After that, refresh() copies life, experience and target into the bars as
 * long as the player has a character, and showFunctions() shows or hides the row of functions and
 * moves the automatic key to fit.
 */
#include "older/windows/game/PlainHud.h"

#include <cmath>

#include "core/settings/KIniFile.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/Widgets.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/game/PlainBar.h"
#include "older/windows/hud/KuiEffectMenu.h"
#include "older/windows/hud/KuiMyMenu.h"
#include "older/windows/hud/KuiStateSkillControl.h"
#include "older/windows/hud/KuiTopControl.h"
#include "older/windows/hud/Rocker.h"
#include "older/windows/hud/RunScaleItem.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/skills/KuiSortSkill.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr int kHudZ = 5, kOverKeys = 6;

// ---- Places, from the upper left corner of the screen to the lower right one
constexpr Vec2 kTarget{10, 10};                       // from the screen's upper left corner
constexpr Vec2 kAward{12, -24}, kUpgrade{45, -23};    // from that corner, below the target's frame
constexpr Vec2 kGuide{-150, -30}, kArena{-150, -65};  // from the upper right corner, beside the map
constexpr Vec2 kAuction{-200, -30}, kShop{-200, -60};
constexpr Vec2 kStick{100, 100}, kSkillKeys{-20, 20};
constexpr Vec2 kTrace{-30, 60}, kChat{-30, 25};           // from the left end of the chat bar
constexpr Vec2 kSystem{0, 40};                            // from the middle of the other functions
constexpr Vec2 kPicker{8, 1};                             // from the right end of the chat bar
constexpr Vec2 kMainSkill{23, 48}, kOtherSkills{58, 48};  // on the picker
constexpr Vec2 kAim{40, 40}, kPick{40, 90};               // from the picker's right edge
constexpr Vec2 kAttack{-65, 50};                          // from the lower right corner

constexpr char kMapSettings[] = "\\ui\\ui3\\小地图_小.ini";
constexpr engine::Color3B kNoTarget{140, 140, 140};
using Pressed = void (KgameWorld::*)(Node*);

// One row of the table below. The width is the side of the square whose area the key gets, not its
// width on the screen, see scaleToArea().
struct SprKey {
  const char *name, *sprite;
  Pressed pressed;
  float width = 36;
};
// They stand in the row in this order, since buildFunctions() lines them up as it reads them.
constexpr SprKey kFunctions[] = {{"role", "newui\\人物", &KgameWorld::mRoleStatusCallback},
                                 {"bag", "newui\\包裹", &KgameWorld::mItemsCallback},
                                 {"companion", "newui\\子母袋", &KgameWorld::mItemExCallback},
                                 {"skills", "newui\\技能", &KgameWorld::mSkillsCallback},
                                 {"task", "newui\\任务", &KgameWorld::mTaskCallback},
                                 {"team", "newui\\队伍", &KgameWorld::mTeamCallback},
                                 {"sit", "按钮条按钮\\打坐", &KgameWorld::mianSitCallback},
                                 {"horse", "按钮条按钮\\骑马", &KgameWorld::mianHorseCallback}};
constexpr char kMain[] = "\\spr\\ui3\\主界面\\";
// The name is stored in a wrong code page; the second one is how it reads.
constexpr const char* kSystemKey[] = {"\\spr\\ui3\\÷˜ΩÁ√Ê\\newui\\œµÕ≥∞¥≈•.spr",
                                      "\\spr\\ui3\\主界面\\newui\\系统按钮.spr"};

// To the area of a square of this width: long keys stay large enough for a finger.
void scaleToArea(Node& key, float width) {
  // The square root of the area is the side of a square just as large. A picture of 72 by 18 has
  // 36, so with a width of 36 it keeps its scale of 1; fitting its long side would leave it only 9
  // high.
  const Size size = key.size();
  key.setScale(width / std::sqrt(size.width * size.height));
}

}  // namespace

// Returns nullptr if the sprite has no first frame, so a caller has to test the key before using
// it. The place counts from the parent, or from the world if none is given.
Button* PlainHud::addSprKey(const char* name, const std::string& sprite, float width, Vec2 at,
                            Pressed pressed, Node* parent) {
  // Frame 0 is the normal picture and frame 2 the pressed one. Where there is no frame 2, frame 1
  // takes its place.
  const std::string normal = sprFrame(sprite, 0), last = sprFrame(sprite, 2);
  if (normal.empty()) return nullptr;  // without its picture there is no key
  Button* const key = Button::create(normal, last.empty() ? sprFrame(sprite, 1) : last);
  key->setName(name);
  scaleToArea(*key, width);
  // The closure keeps the HUD and the key as bare pointers, so the HUD has to outlive the keys
  // that it adds.
  key->whenClicked(kit::oncePerDoubleClick([this, key, pressed] { (m_world.*pressed)(key); }));
  return (parent ? *parent : m_world).add(addKey(key), at, kHudZ);
}

void PlainHud::build() {
  m_pAttackAimSprite = addMarker("selpic/pkno1tong-012.png", 255, 1, 1);

  Sprite* const knob = Sprite::create("yaoganx.png");
  knob->setScale(1.3f);
  m_pRocker = HRocker::HRockerWithCenter(kStick, 120, knob, Sprite::create("yaoganz.png"), true);
  m_world.addChild(m_pRocker, kHudZ);

  // buildActions() must follow buildTarget() and buildSkills(): it reads the height of m_target
  // and the right edge of m_picker, and both pointers are null before.
  buildFunctions();
  buildTarget();
  buildTopRight();
  buildSkills();
  buildActions();
  addLight("attack/attack_%d.png", kOverKeys);
  m_pTopControl = KuiTopControl::create_(0);
  m_world.addChild(m_pTopControl, kHudZ, 63);
  m_pStateSkillControl = KuiStateSkillControl::create_(0);
  m_world.addChild(m_pStateSkillControl, kHudZ, 63);
  // As soon as this pointer is set, the world's setUiplayerPos() passes the player's place on to
  // the menu; before that it skips it.
  m_pAuxSkillMenu = KuiMyMenu::create();
  m_pAuxSkillMenu->setDialogPosition(kSkillKeys);
  m_world.addChild(m_pAuxSkillMenu, kHudZ);  // over the other keys, under the windows
  // The player may put it over the stick.
  if (Node* const tracker = m_world.dialog(slot::kTaskTracker)) tracker->bringToFront();
}

// They take the place of the chat's lines, see showFunctions.
void PlainHud::buildFunctions() {
  m_functions = m_world.add(make<Node>(), PlainBar(m_world.size()).functions(), kHudZ);
  std::vector<Node*> keys;
  for (const SprKey& key : kFunctions)
    keys.push_back(addSprKey(key.name, std::string(kMain) + key.sprite + ".spr", key.width, {}, key.pressed,
                             m_functions));
  // The keys were all added at the same place and are spread only here. The system key is added
  // afterwards and is not in the list, so it keeps its own place, kSystem.
  engine::lineUp(keys, false, 2);
  // The first name that gives a picture wins. Without the break there could be two system keys on
  // top of each other.
  for (const char* const sprite : kSystemKey)
    if (addSprKey("system", sprite, 36, kSystem, &KgameWorld::mOptionsCallback, m_functions)) break;
  showFunctions(false);
}

void PlainHud::showFunctions(bool shown) {
  m_functions->setVisible(shown);
  // The visibility has to be set before, because placeAutomatic() reads it. During
  // buildFunctions() there is no automatic key yet; buildActions() places it once it is made.
  if (m_automatic) placeAutomatic();
}

// Above the chat's lines, or closer to the keys in their place. On narrow screens another key is there.
void PlainHud::placeAutomatic() {
  // Half of the 36 that the function keys measure, to get from the middle of their row to its
  // upper edge.
  constexpr float kHalfKey = 18;
  const PlainBar bar(m_world.size());
  const Rect lines = bar.lines();
  const bool isLow = m_functions->isVisible() && !bar.isNarrow;
  const float below = isLow ? bar.functions().y + kHalfKey : lines.y + lines.height;
  // The key is measured by the menu's first child, so the menu must not be empty. With lines that
  // end at 60 and a key 40 high, its middle comes to 60 + 20 + 1 = 81.
  const float height = m_automatic->children().front()->size().height;
  m_automatic->setDialogPosition({m_world.size().width / 2, below + height / 2 + 1});
}

void PlainHud::buildTarget() {
  Sprite* const frame = Sprite::create("ui/state/roleheadpic.png");
  const Size size = frame->size();
  frame->setAnchor({0, 0});
  // The y axis points up and the anchor is the lower left corner, so the frame's own height is
  // taken off too: on a screen 640 high, a frame of 60 lies at 640 - 60 - 10 = 570.
  m_target = m_world.add(frame, {kTarget.x, m_world.size().height - size.height - kTarget.y}, kHudZ);
  // Otherwise a tap on the frame could also reach the world below and send the character there.
  kit::swallowTouches(*m_target);
  m_targetLife = m_target->add(Sprite::create(sprFrame(std::string(kMain) + "生命条.spr", 0)), {2, 2}, 1);
  // refreshTarget() shortens the bar by its horizontal scale. With the anchor at the left, that
  // end stays where it is and the bar shrinks from the right.
  m_targetLife->setAnchor({0, 0});
  m_targetLife->setSize({size.width - 4, m_targetLife->size().height});
  m_pTargetLifeLabel =
      m_target->add(Label::create("0", {.size = 14, .outline = 1, .font = "fonts/number_16_w.fnt"}),
                    {2 + m_targetLife->size().width / 2, 9}, 2);
  m_pTargetTimeLabel =
      m_target->add(Label::create("00:00:00", {.size = 16, .outline = 1, .font = "fonts/font_16.fnt"}),
                    m_pTargetLifeLabel->position() + Vec2{0, 16}, 2);
  m_pTargetPortrait = m_target->add(Sprite::create("ui/selnpc/0-0.png"), {size.width / 2, size.height / 2});
  m_pTargetPortrait->setScale(0.7f);
}

void PlainHud::buildTopRight() {
  const Vec2 corner{m_world.size().width, m_world.size().height};
  addSprKey("guide", "\\spr\\Ui3\\activityguide\\guidebutton.spr", 28, corner + kGuide,
            &KgameWorld::huodongCallback);
  addSprKey("arena", "\\spr\\Ui3\\arena\\ico.spr", 27, corner + kArena, &KgameWorld::autoCallback_);
  Button* const auction = addSprKey("auction", std::string(kMain) + "newui\\拍卖行按钮.spr", 29,
                                    corner + kAuction, &KgameWorld::mPaimaiCallback);
  Button* const shop = addSprKey("shop", std::string(kMain) + "newui\\奇珍阁按钮.spr", 29, corner + kShop,
                                 &KgameWorld::mQizCallback);
  KIniFile file;
  // Without the settings both keys stay visible, and the map's rectangle is not read either.
  if (!file.Load(kMapSettings)) return;
  const auto show = [&](Button* key, const char* setting) {
    // The value starts at 0, which is also the default, so a key that the settings don't mention
    // is hidden.
    int value = 0;
    file.GetInteger("shop", setting, 0, &value);
    if (key) key->setVisible(value > 0);
  };
  show(auction, "shop_1");
  show(shop, "shop_2");
  readMapRect(file);
}

// The picker and its two keys open the lists of skills.
void PlainHud::buildSkills() {
  const PlainBar bar(m_world.size());
  m_picker = m_world.add(make<Node>(), Vec2{bar.left + bar.width, 0} + kPicker, kHudZ);
  // One callback serves all the picker's keys and gets the key itself; the tag tells which list it
  // belongs to. They are added without a place, which the caller sets once it knows their size.
  const auto add = [this](const char* name, const std::string& normal, const std::string& pressed, int tag) {
    Button* const key = Button::create(normal, pressed);
    key->setName(name);
    key->setTag(tag);
    key->whenClicked([this, key] { m_world.mianSortSillCallback(key); });
    return m_picker->add(addKey(key), {});
  };
  constexpr char kArrow[] = "ui/sortskill_r_1.png", kPressedArrow[] = "ui/sortskill_r_2.png";
  Button* const ground = add("skill picker", kArrow, kPressedArrow, KuiSortSkill::Left);
  // The picker has no picture of its own and so takes the size of its first key. buildActions()
  // needs that to find its right edge.
  m_picker->setSize(ground->size());
  ground->setPosition({ground->size().width / 2, ground->size().height / 2});
  const std::string icon = sprFrame("\\spr\\Ui\\技能图标\\icon_sk_ty_ap.spr", 0);
  // The picker is complete enough for buildActions() by now. m_pMainSkillIcon stays null in this
  // case, and the key for the other list is left out as well.
  if (icon.empty()) return;
  m_pMainSkillIcon = add("main skills", icon, icon, KuiSortSkill::Left);
  // The heights in the table count from the bottom of the screen, but the picker lies at 1
  // already: 48 - 1 = 47 on the picker is 48 on the screen.
  m_pMainSkillIcon->setPosition(kMainSkill - Vec2{0, kPicker.y});
  m_pMainSkillIcon->setSize({28, 28});
  Button* const others = add("other skills", kArrow, kPressedArrow, KuiSortSkill::Right);
  others->setPosition(kOtherSkills - Vec2{0, kPicker.y});
  others->setScale(0.8f);
}

void PlainHud::buildActions() {
  const PlainBar bar(m_world.size());
  // With a bar from 200 to 600 the picker starts at 608. If it is 40 wide, the right edge is 648
  // and the aim key comes to 688.
  const Vec2 left{bar.left, 0}, right{m_picker->position().x + m_picker->size().width, 0};
  // For keys with ordinary pictures instead of sprite frames. They have no double click filter, so
  // quick presses in a row all reach the callback.
  const auto addPicture = [this](const char* name, const char* normal, const char* pressed, float width,
                                 Vec2 at, Pressed action) {
    Button* const key = Button::create(normal, pressed);
    key->setName(name);
    scaleToArea(*key, width);
    key->whenClicked([this, key, action] { (m_world.*action)(key); });
    m_world.add(addKey(key), at, kHudZ);
  };
  addPicture("aim", "attack/model/kind_z.png", "attack/model/kind_z.png", 26, right + kAim,
             &KgameWorld::useModelCallback);
  addPicture("pick", "ui/btn/pick_01.png", "ui/btn/pick_02.png", 48, right + kPick,
             &KgameWorld::pickCallback);
  addSprKey("trace", "\\spr\\Ui4\\主界面\\任务指南资源\\opentracebtn.spr", 34, left + kTrace,
            &KgameWorld::hideItemCallback);
  addSprKey("chat", std::string(kMain) + "newui\\聊天室.spr", 36, left + kChat,
            &KgameWorld::playerfunCallback);
  // The frame's margin of 10 is not in this. On a screen 640 high with a frame of 60, the award
  // key is at 640 - 60 - 24 = 556, which is 14 below the frame's lower edge at 570.
  const Vec2 underTarget{0, m_world.size().height - m_target->size().height};
  const auto addUnderTarget = [&](const char* name, const char* sprite, Vec2 at, Pressed action) {
    // The places in the table give the left edge of a square key, while keys are placed by their
    // middle: 12 + 13.5 = 25.5 for the award.
    constexpr float kWidth = 27;
    addSprKey(name, sprite, kWidth, underTarget + at + Vec2{kWidth / 2, 0}, action);
  };
  addUnderTarget("award", "\\spr\\Ui4\\主界面\\levelupaward\\nextlevelawardbtn.spr", kAward,
                 &KgameWorld::playerSellCallback);
  addUnderTarget("upgrade", "\\spr\\Ui3\\Durvamel助手\\open.spr", kUpgrade, &KgameWorld::qiangItemCallback);

  RunScaleItem* const attack = RunScaleItem::create("ui/at/mr-1.png", "ui/at/mr-2.png", 1.2f, nullptr);
  attack->whenClicked([this, attack] { m_world.mianSkillCallback(attack); });
  attack->setName("attack");
  const Size size = attack->size();
  // Half the size is added so that kAttack is the gap between the key's edges and those of the
  // screen. A key 100 wide on a screen of 1000 has its middle at 1000 - 50 - 65 = 885 and ends at
  // 935.
  m_world.add(addKey(attack), Vec2{m_world.size().width - size.width / 2, size.height / 2} + kAttack, kHudZ);

  Button* const automatic =
      Button::create(sprFrame("\\ui\\btn01\\zidong1.png", 0), sprFrame("\\ui\\btn01\\zidong2.png", 0));
  automatic->setName("automatic");
  automatic->whenClicked(kit::oncePerDoubleClick([this, automatic] { m_world.startOpenAuto(automatic); }));
  m_automatic = KuiEffectMenu::menuWithItem(automatic);
  m_automatic->setEffect("\\ui\\btn01\\effect\\effect", 12, 1);
  // m_automatic has to be set before this call. From here on showFunctions() moves the key too.
  placeAutomatic();
  m_world.addChild(m_automatic, kHudZ);
}

// ---- While the game runs

void PlainHud::refresh(float) {
  // refreshTarget() relies on this test, as it reads the player's character without asking again.
  if (!Player[1].hasNpc()) return;
  const KNpc& own = Player[1].npc();
  m_pTopControl->upRoleInfo(own.m_CurrentLife, own.m_CurrentLifeMax, KuiTopControl::Life);
  m_pTopControl->upRoleInfo(own.m_CurrentMana, own.m_CurrentManaMax, KuiTopControl::Mana);
  m_pTopControl->upRoleInfo(own.m_CurrentStamina, own.m_CurrentStaminaMax, KuiTopControl::Stamina);
  m_pTopControl->upRoleInfo(Player[1].m_nExp, Player[1].m_nNextLevelExp, KuiTopControl::Experience);
  // A level has no upper limit to compare with, hence the 0.
  m_pTopControl->upRoleInfo(own.m_Level, 0, KuiTopControl::Level);
  m_pStateSkillControl->refresh();
  refreshTarget();
  startAutoPlay();
}

void PlainHud::refreshTarget() {
  const int index = Player[1].npc().m_TargetNpc;
  const bool has = Npc->isSlot(index);
  // Without a target the own character stands in, so that his timer can still be seen. His life is
  // not shown: the text is empty and the bar full and gray.
  const KNpc& shown = has ? Npc[index] : Player[1].npc();
  m_pTargetLifeLabel->setText(has ? std::to_string(shown.m_CurrentLife) : "");
  // 3725 seconds become 01:02:05: 3725 / 3600 is 1, 62 % 60 is 2 and 3725 % 60 is 5. At 0 or less
  // the label is hidden.
  const int seconds = shown.m_TimerSeconds;
  m_pTargetTimeLabel->setVisible(seconds > 0);
  if (seconds > 0)
    m_pTargetTimeLabel->setText(textf("%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60));
  m_targetLife->setColor(has ? kWhite : kNoTarget);
  m_pTargetPortrait->setColor(has ? kWhite : kNoTarget);
  // Both sides become float first, since whole numbers would give 0 for everything below full
  // life: 120 of 480 is 0.25. A maximum of 0 counts as an empty bar.
  const float share = shown.m_CurrentLifeMax > 0 ? static_cast<float>(shown.m_CurrentLife) /
                                                       static_cast<float>(shown.m_CurrentLifeMax)
                                                 : 0;
  m_targetLife->setScale(has ? std::clamp(share, 0.f, 1.f) : 1, 1);
}

// Both states of the key get the same picture, as when it was made. Does nothing if buildSkills()
// found no icon and so made no key.
void PlainHud::showMainSkill(const std::string& icon) {
  if (m_pMainSkillIcon) m_pMainSkillIcon->setPictures(icon, icon);
}
