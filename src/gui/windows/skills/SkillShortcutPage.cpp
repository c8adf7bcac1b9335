// ZELGuiSkillTree: the page "Phím tắt", which puts the chosen skill on one of the HUD's skill buttons.
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HudParts.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/skills/ZELGuiSkillTree.h"
#include "model/character/ZELAccelKeyManager.h"
#include "protocol/Send.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// The index is the slot number, so this table needs at least kShownShortcuts entries. The first
// five stand around the attack button, and the last two are smaller and off to the left.
constexpr struct {
  Vec2 at;
  float scale;
} kSlots[] = {{{140, 125}, 0.7f}, {{115, 175}, 0.7f}, {{140, 225}, 0.7f}, {{185, 260}, 0.7f},
              {{245, 265}, 0.7f}, {{95, 125}, 0.6f},  {{55, 125}, 0.6f}};

// Marks the clipped icon on a slot button, so that showShortcut can take it away and leave the
// number badge.
constexpr int kIconTag = 999;

// Lays the icon under a round clip that is slightly narrower than the button. On an 80 by 80
// button the clip's radius is 34, and a 40 by 40 icon is scaled by 1.8 to 72, which fills the 68
// wide circle.
void addRoundIcon(Button& button, Sprite* icon) {
  const Size room = button.size(), size = icon->size();
  const Vec2 center = kit::centerOf(button);
  Clip* const clip = createRoundClip(center, 0.85f * room.width / 2);
  button.addChild(clip, 1, kIconTag);
  clip->add(icon, center);
  // An empty sprite has size zero and would divide by it. The larger ratio is taken so that an
  // oblong icon leaves no gap.
  if (size.width > 0 && size.height > 0)
    icon->setScale(0.9f * std::max(room.width / size.width, room.height / size.height));
}

}  // namespace

void ZELGuiSkillTree::buildShortcutPage(Node& page) {
  kit::addLabel(page, "Chọn 1 kỹ năng rồi click vào ô để gán", {.size = 15}, {200, 390});
  Button* const attack = kit::addButton(
      page, {.picture = "UI/skill/skill_icon_15.png", .name = "attackSlot"}, {220, 160},
      [] { ZELGameGuiManager::tellPlayer("Không thể thiết lập kỹ năng vào nút đánh thường!"); });
  addRoundIcon(*attack, Sprite::create("skill_default.png"));

  for (size_t slot = 0; slot < kShownShortcuts; ++slot) {
    const std::string number = std::to_string(slot + 1);
    Button* const button = m_slotButtons[slot] =
        kit::addButton(page, {.picture = "UI/skill/skill_icon_16.png", .name = "skillSlot" + number},
                       kSlots[slot].at, [this, slot] { onShortcutSlotSelected(slot); });
    button->setScale(kSlots[slot].scale);
    // Layer 40 keeps the number above the icon, which addRoundIcon puts on layer 1.
    addBadge(*button, {button->size().width / 2, 10}, 40, 14, number);
  }
  m_slotMark = page.add(Sprite::create("UI/skill/skill_icon_12.png"), {}, 2);
  m_slotMark->setScale(0.85f);
  m_slotMark->setVisible(false);
}

// Takes the keys from the main player or, while there is none, from the scene. Only a slot whose
// id changed is redrawn, and the last of the eight slots is stored without a button. The slot
// buttons must exist before the first call.
void ZELGuiSkillTree::syncShortcutsFromPlayer() {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  if (!scene) return;
  for (size_t slot = 0; slot < kShortcutCount; ++slot) {
    const uint32_t skillId =
        scene->m_mainPlayer ? scene->m_mainPlayer->m_hotkeySkillIds[slot] : scene->m_hotkeySkillIds[slot];
    if (skillId == m_slotSkillIds[slot]) continue;
    m_slotSkillIds[slot] = skillId;
    if (slot < kShownShortcuts) showShortcut(slot, skillId);
  }
}

// The old icon goes first, so id 0 or an id without a table row leaves the slot bare. A skill
// whose own picture is missing gets the default one and still counts as shown.
bool ZELGuiSkillTree::showShortcut(size_t slot, uint32_t skillId) {
  m_slotButtons[slot]->removeChild(kIconTag);
  const _SkillBase* row = skillId ? ZELTableManager::getInstance()->getSkillBase(skillId) : nullptr;
  if (!row) return false;
  Sprite* const icon = createSkillIcon(*row);
  addRoundIcon(*m_slotButtons[slot], icon ? icon : Sprite::create("skill_default.png"));
  return true;
}

void ZELGuiSkillTree::onShortcutSlotSelected(size_t slot) {
  m_slotMark->setPosition(kSlots[slot].at);
  m_slotMark->setVisible(true);
  if (m_detailSkillId == 0) return ZELGameGuiManager::tellPlayer(kNothingChosen);
  // This is the learned level without the bonus, so a skill that has only bonus levels is refused.
  if (learner().skill(m_detailSkillId).level == 0)
    return ZELGameGuiManager::tellPlayer("Kỹ năng này chưa học hoặc chưa đủ cấp, không thể gán phím tắt!");

  syncShortcutsFromPlayer();  // the server may have sent other keys since the last refresh
  // The connection is tested first, so that without one the slot keeps its picture and its id.
  if (!isConnected() || !showShortcut(slot, m_detailSkillId)) return;
  // Must come before the sending, which reads this array. The other slots are not searched, so one
  // skill may sit on several.
  m_slotSkillIds[slot] = m_detailSkillId;
  sendShortcutKeysToServer();
  const std::string name = ZELTableManager::getInstance()->getSkillBase(m_detailSkillId)->name.text();
  ZELGameGuiManager::tellPlayer(
      textf("Đã gán kỹ năng %s vào ô %d!", name.c_str(), static_cast<int>(slot + 1)));
}

// The server keeps one list of skill keys and item keys, and each message replaces all of it.
void ZELGuiSkillTree::sendShortcutKeysToServer() const {
  ZELGameScene* const scene = ZELGameScene::getInstance();
  if (!scene || !scene->m_mainPlayer) return;
  ZELAccelKeyManager* const keys = ZELAccelKeyManager::getInstance();
  // Runs over all eight slots, the one without a button too, because a key left out here would not
  // be refreshed in the list.
  for (size_t slot = 0; slot < kShortcutCount; ++slot) {
    const uint32_t skillId = m_slotSkillIds[slot];
    keys->SetKey(static_cast<uint8_t>(kFirstSkillKey + slot), kSkillKeyGroup,
                 skillId ? kShortcutSkill : kShortcutNone, skillId);
    // With both copies equal to the slots, the next syncShortcutsFromPlayer finds no difference,
    // whichever of the two it reads.
    scene->m_hotkeySkillIds[slot] = scene->m_mainPlayer->m_hotkeySkillIds[slot] = skillId;
  }
  keys->Save();
  if (scene->m_hud) scene->m_hud->syncHotkeysFromPlayer();
}
