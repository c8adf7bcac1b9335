/*
 * Adds keys to the description of a skill: put it on the main or an extra attack key, spend a
 * point on it, choose how it finds its target. init builds the keys below the text, and makeRoom
 * then moves everything onto the screen. renew shows or hides them as the skill's level changes.
 * The handlers change the attack keys of g_GameWorld and end with refresh, which asks the skill
 * window to describe the selected skill again.
 */
#include "older/windows/vn/skills/KuiSkilldescVN.h"

#include <algorithm>

#include "older/windows/game/AttackKeys.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/skills/Kuiskill.h"
#include "older/world/items/KItemList.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillList.h"
#include "older/world/skills/KSkillManager.h"

namespace {

constexpr int kKind = KUiSkillData::kWindow;
constexpr float kGap = 4;
constexpr int kGroundZ = 1;  // of the keys; the text is below it
// The name under which renew finds the group that addTargetModes builds.
constexpr char kTargetModes[] = "target modes";

struct TargetMode {
  const char* label;
  int mode;
};
// Listed from top to bottom. The position is not the mode: the third entry stands for mode 1.
constexpr TargetMode kModes[] = {
    {"Tự tìm mục tiêu", 0}, {"Không mục tiêu", 2}, {"Chạm và nhả", 1}, {"Hướng nhìn", 3}};

// These grow only by use.
constexpr int kPracticed[] = {380,  328,  357,  359,  372,  375,  318,  319,  321,  339,  302,  342,
                              361,  362,  322,  323,  325,  365,  368,  353,  355,  336,  337,  717,
                              716,  715,  714,  713,  712,  711,  710,  709,  708,  1055, 1056, 1057,
                              1058, 1059, 1060, 1066, 1067, 1069, 1070, 1071, 1110, 1061, 1062, 1114,
                              1063, 1065, 1073, 1074, 1075, 1076, 1078, 1079, 1080, 1081};

struct Keys {  // on which it can be put
  bool main = false, extra = false;
};
// An unknown or basic skill fits neither place. For a KSkill, LRSkill 0 allows both, 1 only the
// main key, 2 only the extra ones, and any other value none. Other kinds of skill fit both, except
// that the thief style is kept off the main key.
Keys keysFor(int skill, int level) {
  const ISkill* const known = g_SkillManager->GetSkill(skill, level);
  if (!known || KSkillList::isBasic(skill)) return {};
  const auto* const ordinary = dynamic_cast<const KSkill*>(known);
  if (!ordinary) return {.main = known->GetSkillStyle() != SkillStyle::kThief, .extra = true};
  return {.main = ordinary->LRSkill == 0 || ordinary->LRSkill == 1,
          .extra = ordinary->LRSkill == 0 || ordinary->LRSkill == 2};
}

}  // namespace

KuiSkilldescVN* KuiSkilldescVN::create(const SkillView& view, Rect beside) {
  auto* const description = make<KuiSkilldescVN>(view, beside);
  // init makes the keys even for a skill that is not learned; this call hides them.
  if (description) description->renew(view);
  return description;
}

bool KuiSkilldescVN::init(const SkillView& view, Rect beside) {
  if (!KuiSkilldesc::init(view, beside)) return false;
  const AttackKeys* const keys = g_GameWorld ? g_GameWorld->m_attackKeys.get() : nullptr;
  // A skill at level 0 is looked up at level 1, so its keys exist already and need only be shown
  // once it is learned.
  const auto [main, extra] = keysFor(view.id, std::max(view.level, 1));
  const bool isMain = keys && keys->m_nMainSkillId == view.id;
  const int key = keys ? keys->getIndexBySkillID(view.id) : -1;
  if (main)
    addKey(isMain ? "\\ui\\btn_skill\\remove_main.spr" : "\\ui\\btn_skill\\main.spr", "main",
           &KuiSkilldescVN::mainCallBackFunc);
  if (extra)
    addKey(key >= 0 ? "\\ui\\btn_skill\\remove_extra.spr" : "\\ui\\btn_skill\\extra.spr", "extra",
           &KuiSkilldescVN::extraCallBackFunc);
  OlderButton* const addPoint = isHighest(view) ? nullptr
                                                : addKey("\\ui\\btn_skill\\addpoint.spr", "add point",
                                                         &KuiSkilldescVN::addPointCallBackFunc);
  if (addPoint) addPoint->setRepeated();
  // Only now are the width and the height of the whole row known, which the ground needs.
  if (m_rowHeight > 0) addGround(Panel::create(), m_rowHeight);
  if (extra) {
    // key is -1 when there are no attack keys, so `keys` is not null here.
    m_targetMode = key >= 0 ? keys->modeOf(view.id) : 0;
    addTargetModes();
  }
  makeRoom(beside);
  return true;
}

float KuiSkilldescVN::letters() const { return static_cast<float>(__FontSize - 2); }

void KuiSkilldescVN::renew(const SkillView& view) {
  m_skill = view;
  KuiSkilldesc::renew(view);
  const bool isLearned = view.level > 0;
  // A name without a node is skipped, since init makes only the keys that suit the skill.
  for (const auto& [name, isShown] : {std::pair<const char*, bool>{"main", isLearned},
                                      {"extra", isLearned},
                                      {kTargetModes, isLearned},
                                      {"add point", !isHighest(view)}})
    if (Node* const node = panel().child(name)) node->setVisible(isShown);
}

void KuiSkilldescVN::addGround(Panel* ground, float height) {
  // m_keys.height adds up downwards from the text's lower edge. A row of 40 is put at -40, and
  // target modes of 96 after it at -136.
  m_keys.height += height;
  ground->setSize({std::max(panel().size().width, m_keys.width), height});
  ground->setFill(kBackground);
  panel().add(ground, {0, -m_keys.height}, kGroundZ);
}

// The keys may reach below the screen, or further to the right than the text: then all moves as far as it
// can. Keys that find no room even so cover the end of the text.
void KuiSkilldescVN::makeRoom(Rect beside) {
  // Say the screen is 480 high, the text 360 high at y 100, and the keys take 140. They reach 40
  // below the screen, but only 20 are free above, so all moves up by 20. 140 + 360 - 480 = 20 are
  // still hidden, and the keys alone are raised by that much over the text.
  const Rect text = panel().box();
  const float under = std::max(m_keys.height - text.y, 0.f), above = size().height - text.y - text.height;
  // Only a text to the left of `beside` is moved sideways, and never past the screen's left edge.
  const float over = text.x < beside.x ? std::clamp(m_keys.width - text.width, 0.f, text.x) : 0;
  panel().setPosition(panel().position() + Vec2{-over, std::min(under, above)});
  const float hidden = m_keys.height + text.height - size().height;
  if (hidden <= 0) return;
  m_covered = hidden;
  for (Node* const node : panel().children())
    if (node->z() >= kGroundZ) node->setPosition(node->position() + Vec2{0, hidden});
}

// The keys stand in a row below the text.
OlderButton* KuiSkilldescVN::addKey(const std::string& sprite, const char* name,
                                    void (KuiSkilldescVN::*pressed)()) {
  OlderButton* const button = addButton(sprite, {}, [this, pressed] { (this->*pressed)(); });
  if (!button) return nullptr;
  const Size size = button->size();
  button->setName(name);
  button->setZ(kGroundZ + 1);
  button->setAnchor({0, 0});
  // A key 32 high is put at -36 and makes the row 40 high, which leaves a gap of 4 above and below
  // it.
  button->setPosition({m_keys.width + kGap, -size.height - kGap});
  m_keys.width += size.width + kGap;
  m_rowHeight = size.height + 2 * kGap;
  return button;
}

void KuiSkilldescVN::addTargetModes() {
  Panel* const ground = Panel::create();
  ground->setName(kTargetModes);
  float y = kGap;
  for (size_t i = m_modes.size(); i-- > 0;) {  // the lowest first
    CheckBox* const box = CheckBox::create("ui/checkbox/001.png", "ui/checkbox/002.png");
    box->setAnchor({0, 0});
    m_modes[i] = ground->add(box, {kGap, y});
    y += box->size().height + kGap;
    // Set before the handler is attached, so building the group cannot change the attack keys.
    box->setChecked(kModes[i].mode == m_targetMode);
    box->whenChanged([this, i](bool) { touchValueToggle(i); });
    box->setName(kModes[i].label);
    Label* const caption =
        box->add(Label::create(kModes[i].label, olderText(kWhite, 12)), {40, box->size().height / 2});
    caption->setAnchor({0, 0.5f});
  }
  // y already includes a gap above the topmost box. It is taken off, because the row of keys above
  // ends with one of its own.
  addGround(ground, y - kGap);
}

void KuiSkilldescVN::refresh() {
  // Does nothing if the description does not stand in a skill window.
  if (auto* const window = dynamic_cast<Kuiskill*>(parent())) window->describeSelected();
}

std::string KuiSkilldescVN::icon() const { return g_SkillManager->GetSkill(m_skill.id, 1)->getIconPath(); }

void KuiSkilldescVN::mainCallBackFunc() {
  if (!g_GameWorld) return;
  // The key works both ways: a skill that is already the main one is taken off.
  if (g_GameWorld->m_attackKeys->m_nMainSkillId == m_skill.id) {
    g_GameWorld->setattackSprInfo(0, 0, "", true);  // the weapon's own attack again
  } else {
    g_GameWorld->setattackSprInfo(m_skill.id, kKind, icon().c_str(), true);
  }
  refresh();
}

void KuiSkilldescVN::extraCallBackFunc() {
  if (g_GameWorld) g_GameWorld->setaauxiliaryskillInfo(m_skill.id, m_targetMode, kKind, icon().c_str(), true);
  refresh();
}

// One of the four is always chosen. The skill stays on its key.
void KuiSkilldescVN::touchValueToggle(size_t chosen) {
  // All boxes are set, so a tap on the one that was chosen cannot leave the group without a tick.
  for (size_t i = 0; i < m_modes.size(); ++i) m_modes[i]->setChecked(i == chosen);
  const int former = std::exchange(m_targetMode, kModes[chosen].mode);
  const AttackKeys* const keys = g_GameWorld ? g_GameWorld->m_attackKeys.get() : nullptr;
  // Nothing is sent if the mode is the same and the skill is already on an extra key. With a new
  // mode, or without a key so far, it is set together with the mode.
  if (!keys || (former == m_targetMode && keys->getIndexBySkillID(m_skill.id) >= 0)) return;
  g_GameWorld->setaauxiliaryskillInfo(m_skill.id, m_targetMode, kKind, icon().c_str(), true);
  refresh();
}

void KuiSkilldescVN::addPointCallBackFunc() {
  // For these skills no point is spent; the player is told that only practice raises them.
  if (std::ranges::find(kPracticed, m_skill.id) != std::end(kPracticed)) {
    tellPlayer("Skill không thể nâng cấp, chỉ có luyện tập mới lên được!!!");
  } else {
    spendSkillPoint(m_skill.id);
  }
}
