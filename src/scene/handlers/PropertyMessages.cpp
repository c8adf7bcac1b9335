// Command 4, first stage: the player's items, skills and hot keys, and the full data of characters.
#include <algorithm>

#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HotkeySlot.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/items/ZELItemShortcut.h"
#include "gui/items/ZELOneKeyEquip.h"
#include "gui/windows/character/ZELGuiCharacterProperty.h"
#include "gui/windows/skills/ZELGuiSkillTree.h"
#include "model/character/ZELAccelKeyManager.h"
#include "protocol/CharacterSheet.h"
#include "protocol/Items.h"
#include "protocol/Properties.h"
#include "protocol/Shortcuts.h"
#include "protocol/Skills.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/handlers/OpenWindow.h"
#include "scene/handlers/SceneHandlers.h"

namespace {

// The function takes (player, record, message). Without a character the message has no effect.
template <class Record, class Function>
SceneHandler onPlayer(Function function) {
  // The check for a character is made when a message arrives, not when the table is built, so the
  // handlers can take the player by reference.
  return onScene<Record>([function](ZELGameScene& scene, const Record& record, const Message& message) {
    if (scene.m_mainPlayer) function(*scene.m_mainPlayer, record, message);
  });
}

// ---- Hot keys

constexpr size_t kMaxHotkeyEntries = 36;
// Entries of these groups are passed over in onShortcuts, even if their key would match a slot.
constexpr uint8_t kGroupsOfOtherKeys[] = {100, 254, kItemKeyGroup};

// The keys F1 to F12, or 1 to 9 and 0.
std::optional<uint32_t> slotOfKey(uint8_t key) {
  // Both key ranges share the slots. The first skill key and '1' give slot 0, while the tenth
  // skill key and '0' give slot 9. Slots 10 and 11 can be reached only by the last two skill keys.
  if (key >= kFirstSkillKey && key < kFirstSkillKey + 12) return key - kFirstSkillKey;
  if (key >= '1' && key <= '9') return key - '1';
  if (key == '0') return 9;
  return std::nullopt;
}

void onShortcuts(ZELGameScene& scene, const ShortcutList& list, const Message& message) {
  const auto entries = message.list<ShortcutEntry>(sizeof list, list.count);
  // Fewer entries than announced means that the message was cut short. It is then ignored as a
  // whole, before anything is changed, so the old hot keys stay.
  if (entries.size() < list.count) return;
  // The key manager gets the complete message, including the groups and keys that the loop below
  // leaves out.
  ZELAccelKeyManager::getInstance()->SetAttrib(message);
  ZELItemShortcut::clearLegacyLocalCache();

  std::vector<HotkeySlot> slots;
  // At most 36 entries are read here, however many the message holds.
  for (const ShortcutEntry& entry : entries.first(std::min(entries.size(), kMaxHotkeyEntries))) {
    const std::optional<uint32_t> slot = slotOfKey(static_cast<uint8_t>(entry.key));
    if (!slot || std::ranges::count(kGroupsOfOtherKeys, entry.group) > 0) continue;
    slots.push_back({.slot = *slot, .type = static_cast<uint8_t>(entry.type), .id = entry.id});
    // An entry that isn't a skill writes 0, which wipes the skill this slot held before. Slots
    // that the list doesn't name keep their id.
    const uint32_t skill = entry.type == kShortcutSkill ? +entry.id : 0;
    scene.m_hotkeySkillIds[*slot] = skill;
    // The player's own array has kHotkeySkills places, which needn't cover all 12 slots, hence the
    // bound.
    if (scene.m_mainPlayer && *slot < ZELMainPlayer::kHotkeySkills)
      scene.m_mainPlayer->m_hotkeySkillIds[*slot] = skill;
  }
  if (scene.m_hud) scene.m_hud->updateHotkeys(slots);
}

// ---- Full data

std::vector<_Object> itemsOf(const CharacterFullData& data, const Message& message) {
  std::vector<_Object> items;
  // Entries with a base id of 0 hold no item and are left out, both for the own bag and for an
  // observed player.
  for (const ItemEntry& entry : message.list<ItemEntry>(sizeof data, data.itemCount))
    if (entry.object.baseId != 0) items.push_back(entry.object);
  return items;
}

void onFullData(ZELGameScene& scene, const CharacterFullData& data, const Message& message) {
  // The player is created here if there is none yet, so this message can be the first to arrive.
  ZELMainPlayer& player = scene.ensureMainPlayer();
  const t_MapUserData& look = data.mapData;
  // The same message also brings the data of others. While m_tempId is 0, the player has no data
  // yet and the record is taken as the player's own. With m_tempId 7, a record for 7 refreshes the
  // player and one for 9 only fills the observing window.
  if (player.m_tempId != 0 && player.m_tempId != data.tempId) {
    if (auto* window = ZELGameGuiManager::getInstance()->replaceWindow<ZELGuiCharacterProperty>()) {
      zorder::lift(window);  // it may have been asked for in a ranking
      window->setObservedPlayer(look.name.text(), look.charType, itemsOf(data, message), look.face,
                                look.sculpt.mount);
    }
    return;
  }
  // A copy is needed because the message is const, and its main data has to carry the temp id of
  // the outer record.
  t_MainUserData numbers = data.mainData;
  numbers.tempId = data.tempId;
  player.setPlayerInfo(look);  // before the windows are told of the new data
  applyOwnData(scene, numbers);
  player.setEquipment(look.sculpt);
  // Equipment, riding and states all go in before the single animation refresh, so the figure is
  // drawn from the complete new data.
  player.setRiding(look.states.has(State::Riding));
  player.syncServerStates(look.states);
  player.refreshAnimation();
  // The items are sent through the ordinary AddItem path as Refresh, not as newly gained ones.
  for (const _Object& item : itemsOf(data, message))
    player.AddItem(withId(stAddObjectPropertyUserCmd{.action = ItemAction::Refresh, .object = item}));
  ZELOneKeyEquip::getInstance()->requestFromServer();
}

// ---- Skills

void refreshSkillTree() {
  // Only an open tree needs this. The skill handlers call it after changing the player, so that
  // the tree shows the new state.
  if (auto* tree = openWindow<ZELGuiSkillTree>()) tree->RefreshState(false);
}

using Player = ZELMainPlayer;

// A single added item may create the player, whereas the onPlayer entries are dropped without one.
// EntityHpMp is registered with kPropertyHpMp, as the same record also serves the map command.
// Data of an observed horse is lost if the character window isn't open.
const SceneHandler kHandlers[] = {
    onScene<stAddObjectPropertyUserCmd>(
        [](ZELGameScene& scene, const auto& added) { scene.ensureMainPlayer().AddItem(added); }),
    onPlayer<ItemList>([](Player& player, const ItemList& list, const Message& message) {
      // Each entry brings its own action, so one list can mix different kinds of additions.
      for (const ItemEntry& entry : message.list<ItemEntry>(sizeof list, list.count))
        player.AddItem(entry.object, entry.action);
    }),
    onPlayer<stRemoveObjectPropertyUserCmd>(
        [](Player& player, auto& removed, auto&) { player.RemoveItem(removed.thisId); }),
    onPlayer<stSwapObjectPropertyUserCmd>([](Player& player, auto& swap, auto&) { player.SwapItem(swap); }),
    onPlayer<stSplitObjectPropertyUserCmd>(
        [](Player& player, auto& split, auto&) { player.SplitItem(split); }),
    onPlayer<stRefCountObjectPropertyUserCmd>(
        [](Player& player, auto& count, auto&) { player.RefItemCount(count); }),
    onPlayer<ItemDurability>([](Player& player, auto& item, auto&) {
      player.UpdateItemDurability(item.thisId, item.dur, item.maxDur);
    }),

    onPlayer<stAddUserSkillPropertyUserCmd>([](Player& player, auto& skill, auto&) {
      player.AddSkill(skill);
      refreshSkillTree();
    }),
    onPlayer<SkillRemoved>([](Player& player, auto& skill, auto&) {
      player.RemoveSkill(skill);
      refreshSkillTree();
    }),
    onPlayer<AllSkillsRemoved>([](Player& player, auto&, auto&) {
      player.RemoveAllSkill();
      refreshSkillTree();
    }),

    onScene<ShortcutList>(onShortcuts),
    onScene<CharacterFullData>(onFullData),
    onScene<EntityHpMp>(
        [](ZELGameScene& scene, const EntityHpMp& values) { applyHpMp(scene, values, false); },
        kPropertyHpMp),
    onScene<ObservedHorse>([](ZELGameScene&, const ObservedHorse& horse) {
      if (auto* window = openWindow<ZELGuiCharacterProperty>()) window->setObservedHorseData(&horse.value);
    }),
    onScene<OutfitList>([](ZELGameScene&, const OutfitList& list) {
      ZELOneKeyEquip::getInstance()->setFromServer(list.sets);
    }),
};

}  // namespace

bool ZELGameScene::parsePropertyMessage(const Message& message) {
  return dispatch(kHandlers, message, *this);
}
