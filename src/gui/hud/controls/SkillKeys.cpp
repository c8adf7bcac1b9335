/*
 * Draws the skill keys, runs their cooldowns and turns a press into a skill selection on the
 * player. Bindings arrive through updateHotkeys(), which rebuilds only the keys whose skill
 * changed. A key's gauge is also its cooldown clock: startCooldown() animates it down to 0, and
 * press() reads its percentage to decide whether the key is ready. A key without a button can hold
 * a skill but has no gauge, label or highlight, so these pointers are checked before use.
 */
#include "gui/hud/controls/SkillKeys.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HudParts.h"
#include "gui/items/ZELOneKeyEquip.h"
#include "protocol/Send.h"
#include "protocol/Shortcuts.h"
#include "protocol/Skills.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr float kIconShare = 0.9f, kClipShare = 0.85f;  // of the button's size
constexpr float kCountdownStep = 0.1f;

// Using an attack skill also blocks the other quick ones for a moment.
constexpr uint32_t kPassiveType = 3, kSharedCooldownFlags = 0x2E, kLongestSharedCooldownMs = 4000;
constexpr float kSharedCooldownSeconds = 1.5f;

const _SkillBase* skillRow(uint32_t id) {
  return id ? ZELTableManager::getInstance()->getSkillBase(id) : nullptr;
}

// One of the masked flags is enough. A passive skill or an id without a row neither starts the
// shared cooldown nor is blocked by it.
bool sharesCooldown(const _SkillBase* row) {
  return row && row->type != kPassiveType && (row->flags & kSharedCooldownFlags);
}

bool isPlainAttack(uint32_t id) {
  return id == kSkillAttackButton || id == kSkillPlainAttack || id == kSkillBowAttack;
}

// The plain attack ids stand for one another, so a key bound to one of them lights up while
// another is selected.
bool isSameSkill(uint32_t a, uint32_t b) { return a == b || (isPlainAttack(a) && isPlainAttack(b)); }

// Plain attacks and gathering are allowed without looking them up among the player's learned
// skills.
bool canUse(const ZELMainPlayer& player, uint32_t id) {
  if (isPlainAttack(id) || id == kSkillGather) return true;
  const CRoleSkill* skill = player.FindSkillByID(id);
  return skill && skill->isLearned();
}

Sprite* createSkillIcon(uint32_t id) {
  const _SkillBase* row = skillRow(id);
  if (!row || row->relatedSkill == 0) return nullptr;
  return ZELPakManager::getInstance()->createSprite({"icons", 1, static_cast<int32_t>(row->relatedSkill)});
}

// On a button 100 wide the visible circle has a radius of 42.5. The clip is made even without an
// icon, because draw() hangs the cooldown shade in it.
Clip* addRoundIcon(Node& button, Sprite* icon, int z) {
  const Size size = button.size();
  Clip* clip = button.add(createRoundClip(centerOf(size), kClipShare * size.width / 2), {}, z);
  if (icon) clip->add(icon, centerOf(size))->setScale(kIconShare * scaleToFit(icon->size(), size));
  return clip;
}

}  // namespace

// The pointers must be dropped together with the children they point to; only the button and its
// place in the layout survive.
void SkillKeys::Key::clear() {
  if (button) button->removeChildren();
  *this = {.button = button};
}

// Needs a button and a freshly cleared key, or the nodes would pile up. The shade is a child of
// the round clip, so the sweep is cut to the same circle as the icon; the countdown lies above
// both.
void SkillKeys::Key::draw() {
  const Size size = button->size();
  highlight = button->add(Sprite::create("UI/skill/skill_icon_select.png"), centerOf(size), 1);
  highlight->setScale(scaleToFit(highlight->size(), size));
  highlight->setVisible(false);

  Sprite* shade = Sprite::plain(size);
  shade->setColor({0, 0, 0});
  shade->setOpacity(150);
  sweep = addRoundIcon(*button, createSkillIcon(skillId), 7)->add(Gauge::create(shade), centerOf(size), 8);
  sweep->setRadial(true);
  sweep->setPercent(0);
  countdown = addLabel(*button, "", hudText(24), centerOf(size), kCentered, 9);
}

SkillKeys::SkillKeys(Node& hud) {
  for (int i = 0; i < kCount; ++i) {
    m_keys[i].button = hud.child(textf("SkillBtn%d", i + 1));
    m_keys[i].clear();
  }
  if (Node* attack = hud.child("AttackBtn")) addRoundIcon(*attack, Sprite::create("skill_default.png"), 1);
}

void SkillKeys::syncHotkeysFromPlayer() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player) return;
  std::vector<HotkeySlot> slots;
  // All slots are listed, including those with skill 0, so keys that the player has unbound are
  // emptied too.
  for (uint32_t i = 0; i < kCount; ++i) slots.push_back({i, kShortcutSkill, player->m_hotkeySkillIds[i]});
  updateHotkeys(slots);
}

void SkillKeys::updateHotkeys(const std::vector<HotkeySlot>& slots) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  for (const HotkeySlot& slot : slots) {
    if (slot.slot >= kCount) continue;
    Key& key = m_keys[slot.slot];
    // A slot bound to something other than a skill counts as empty here and clears the key.
    const uint32_t skillId = slot.type == kShortcutSkill ? slot.id : 0;
    if (skillId == key.skillId) continue;  // its cooldown goes on
    key.clear();
    key.skillId = skillId;
    if (!skillId || !key.button) continue;
    key.draw();
    // The rebuilt key has a fresh gauge, so a cooldown that is still running is taken over from
    // the player: 2500 ms left becomes 2.5 seconds. The sweep starts from full again, over the
    // remaining time.
    if (const uint32_t leftMs = player ? player->skillCooldownLeftMs(skillId) : 0)
      startCooldown(static_cast<int>(slot.slot), static_cast<float>(leftMs) / 1000, false);
  }
  // New highlights start hidden. Forgetting the last selection makes the refresh go through the
  // keys even if the selected skill is the same.
  m_highlightedSkill.reset();
  refreshSkillActiveHighlight();
}

// The slot is used as an index unchecked and must be from 0 to kCount - 1.
void SkillKeys::press(int slot) {
  Key& key = m_keys[slot];
  // The character keeps a press that comes during the shared cooldown, and carries it out in time.
  if (cooldownPercent(slot) > 0 && !key.onlySharesCooldown)
    return ZELGameGuiManager::getInstance()->AddClientSystemMessage("Kỹ năng đang hồi chiêu!");
  ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player || !isConnected()) return;
  if (!key.skillId) return ZELGameGuiManager::showToast("Phím này chưa có kỹ năng - mở Kỹ năng để gán!");
  if (canUse(*player, key.skillId)) {
    ZELOneKeyEquip::getInstance()->forgetAttack();
    player->OnSelectSkill(key.skillId, true);
    return;
  }
  // This empties the key on screen only; a later updateHotkeys() with the same skill draws it
  // again, since the stored id is now 0.
  key.clear();
  ZELGameGuiManager::getInstance()->AddClientSystemMessage("Chưa học kỹ năng này!");
}

float SkillKeys::cooldownPercent(int slot) const {
  return m_keys[slot].sweep ? m_keys[slot].sweep->percent() : 0;
}

void SkillKeys::startSkillCooldownByID(uint32_t skillId) {
  if (skillId == 0 || std::ranges::count(m_keys, skillId, &Key::skillId) == 0) return;
  const _SkillBase* row = skillRow(skillId);
  // A skill without a row or with a cooldown of 0 still blocks its keys for one second.
  const float seconds = row && row->cooldownMs ? static_cast<float>(row->cooldownMs) / 1000 : 1;
  // The skill's own cooldown has to start before the shared one, which skips busy keys and so
  // leaves it alone. A skill of 8 seconds blocks the other quick keys for 1.5 seconds, one of 1
  // second for just 1.
  for (int slot = 0; slot < kCount; ++slot)
    if (m_keys[slot].skillId == skillId) startCooldown(slot, seconds, false);

  if (!sharesCooldown(row)) return;
  for (int slot = 0; slot < kCount; ++slot) {
    const _SkillBase* other = skillRow(m_keys[slot].skillId);
    if (sharesCooldown(other) && other->cooldownMs <= kLongestSharedCooldownMs)
      startCooldown(slot, std::min(seconds, kSharedCooldownSeconds), true);
  }
}

void SkillKeys::startCooldown(int slot, float seconds, bool onlyIfIdle) {
  if (slot < 0 || slot >= kCount || !m_keys[slot].sweep) return;
  if (onlyIfIdle && cooldownPercent(slot) > 0) return;
  // press() lets a key through while this is set, so it must be false for a skill's own cooldown.
  m_keys[slot].onlySharesCooldown = onlyIfIdle;
  Gauge* sweep = m_keys[slot].sweep;
  Label* countdown = m_keys[slot].countdown;
  // Without this, the animation of an earlier cooldown would keep moving the same gauge.
  sweep->stopActions();
  sweep->setPercent(100);
  sweep->run(act::percentTo(seconds, 0));

  countdown->stopActions();
  countdown->setText(textf("%.0f", seconds));
  const auto showRemaining = [=] {  // the two nodes are removed together
    // The time is derived from the gauge, so text and sweep can't drift apart: 40 percent of 3
    // seconds shows 1.2.
    const float remaining = seconds * sweep->percent() / 100;
    countdown->setText(remaining > kCountdownStep ? textf("%.1f", remaining) : "");
    if (remaining <= kCountdownStep) countdown->stopActions();
  };
  countdown->run(act::forever(act::sequence({act::delay(kCountdownStep), act::call(showRemaining)})));
}

void SkillKeys::refreshSkillActiveHighlight() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  const uint32_t selected = player ? player->m_repeatAttackSkill : 0;
  if (m_highlightedSkill == selected) return;
  m_highlightedSkill = selected;
  // An empty key would match a selection of 0, but it has no highlight to show.
  for (Key& key : m_keys)
    if (key.highlight) key.highlight->setVisible(isSameSkill(key.skillId, selected));
}
