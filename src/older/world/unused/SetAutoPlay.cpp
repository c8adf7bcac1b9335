/*
 * Applies one numbered option of automatic play to the own character, `Player[1]`. `carryOut`
 * stores the plain options in the player or its `UnofferedOptions` and hands the others to helpers
 * that use items, record a route, prepare buffs, choose the attack skill or follow the captain. A
 * helper's result becomes the result of the request, and only `takeLeftSkill` can return false.
 * Numbers without a case change nothing and still return true.
 */
#include "older/world/unused/SetAutoPlay.h"

#include <algorithm>

#include "core/files/Paths.h"
#include "core/settings/KIniFile.h"
#include "core/text/Format.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// The format needs exactly one %u, which takes the number made from the character's name.
std::string ownFile(const char* format) {  // of this character
  return textf(format, g_FileName2Id(Player[1].npc().m_Name.c_str()));
}

bool useScroll(int value) {
  constexpr int kQuestScroll = 35;
  KPlayer& player = Player[1];
  if (!value || !player.npc().m_FightMode) return true;
  const bool used = useOwnItem([](const KItem& item) {
    return item.Genre == ItemGenre::kTownPortal ||
           (item.Genre == ItemGenre::kQuest && item.DetailType == kQuestScroll);
  });
  // Holds the value only if an item was really used. While it isn't 0, `KCoreShell::Guaji` doesn't
  // start following. The early return above leaves the former value in place.
  player.m_nScroll = used ? value : 0;
  return true;
}

// Walking appends to the route while it is recorded. Only then is the file written.
bool recordRoute(int value) {
  KPlayer& player = Player[1];
  const std::string file = ownFile("vq50ai/%u_Pos.txt");
  uint8_t& isRecording = player.setUnoffered().m_cRecordRoute;
  // The reference still shows the state before this call, as it is assigned only at the end. So a
  // 1 during a recording first saves and empties the old route, then begins a new one, while a 0
  // just ends the recording.
  if (isRecording) {
    player.m_RecordedRoute.Save(file.c_str());
    player.m_RecordedRoute.Clear();
  }
  if (value == 1) player.m_RecordedRoute.CreatFile(file.c_str());
  isRecording = static_cast<uint8_t>(value);
  return true;
}

bool setBuff(int slot, int isOn) {
  // Slots count from 1 and the array from 0. Other slots are ignored, without reporting a failure.
  if (slot < 1 || slot > 4) return true;
  KPlayer& player = Player[1];
  UnofferedOptions::Buff& buff = player.setUnoffered().m_Buff[static_cast<size_t>(slot - 1)];
  buff.enabled = static_cast<uint8_t>(isOn);
  buff.kind = 5;
  buff.task = player.m_cTask.GetSaveVal(TaskValue::kFaction);
  // The table has one row per faction value, shifted by one, and one column per slot: value 3 and
  // slot 2 read row 4, column skill_2. With a value of 0 or less the slot keeps its former skill.
  if (buff.task > 0)
    player.m_BuffTable.GetInteger(buff.task + 1, textf("skill_%d", slot).c_str(), 0, &buff.skill);
  return true;
}

// Items whose state still lasts aren't used again.
bool isStillActive(const KItem& item) {
  struct Kind {
    int genre, detail, skill;
  };
  // Each state can come from two items, one of either genre: {4, 95} and {2, 72} both give 440. An
  // item that isn't listed never counts as active, so it can be used again at once.
  constexpr Kind kKinds[] = {{4, 95, 440}, {4, 96, 441}, {4, 97, 442},
                             {2, 72, 440}, {2, 73, 441}, {2, 74, 442}};
  return std::ranges::any_of(kKinds, [&](const Kind& kind) {
    return kind.genre == item.Genre && kind.detail == item.DetailType &&
           Player[1].npc().GetSkillLeftTime(kind.skill) >= 1;
  });
}

bool useStacks(int value) {
  KPlayer& player = Player[1];
  player.setUnoffered().m_cUseStack = static_cast<uint8_t>(value);
  if (!value) return true;
  // Matches are collected first and used after the search, so no item is used while the list is
  // still being walked.
  std::vector<ItemListEntry> used;
  findOwnItem([&](const KItem& item, const ItemListEntry& at) {
    const int kind[] = {item.Genre, item.DetailType, item.ParticularType};
    if (!isAtHand(at) || (item.Genre != ItemGenre::kQuest && item.Genre != ItemGenre::kMine) ||
        !KNpcSet::CheckForBit(kind, "IsUseStack", 3) || isStillActive(item))
      return false;
    for (int row = 1; row <= std::min(player.m_StackItems.GetHeight(), 16); ++row) {
      char part[64];
      player.m_StackItems.GetString(row, 1, "", part, sizeof part);
      // An empty cell must be skipped, because an empty text is found in every name and would let
      // any item through.
      if (!*part || item.Name.find(part) == std::string::npos) continue;
      used.push_back(at);
      // One matching row is enough. Going on could add the same item twice.
      break;
    }
    // False even for a match, so that the search goes on to the other items.
    return false;
  });
  for (const ItemListEntry& entry : used) player.ApplyUseItem(entry.nIdx, entry.position());
  return true;
}

// Takes the skill that the attack button had when automatic play was set up.
bool takeLeftSkill(int value) {
  KPlayer& player = Player[1];
  const KNpc& npc = player.npc();
  if (value <= 0 || !npc.m_FightMode) return true;
  UnofferedOptions& options = player.setUnoffered();
  // Reset before the settings are read, so this happens even if the file or the skill turns out to
  // be missing.
  options.m_BuffState = {player.m_cTask.GetSaveVal(TaskValue::kFaction), 0, 5};
  KIniFile settings;
  if (!settings.Load(ownFile("vq50ai/autoset/%u_set.ini").c_str())) {
    tellPlayer(ownFile("File vq50ai/autoset/%u_set.ini cấu hình tên nhân vật không tồn  tại!"));
    return true;
  }
  // Stays 0 when the key is missing, which the next test treats as no skill chosen.
  int skill = 0;
  settings.GetInteger("AAAA", "LeftSkill_0", 0, &skill);
  if (skill < 1) {
    tellPlayer("Vui lòng đặt kỹ năng nhấp chuột trái và nhấp vào thanh kỹ năng phím tắt!");
    return false;
  }
  // The skill is already on the button, so the options stay as they were and the caller gets
  // false.
  if (skill == player.m_nLeftSkill) return false;
  options.m_nUseLeftSkill = 1;
  options.m_nLeftSkillSetting = skill;
  // The options above keep the skill even if the character hasn't learned it. The button changes
  // only if it's in the skill list.
  if (npc.m_SkillList.FindSame(skill)) player.SetLeftSkill(skill, true);
  return true;
}

bool followCaptain(int value) {
  KPlayer& player = Player[1];
  player.setUnoffered().m_nFollowCaptain = value;
  const KPlayerTeam& team = player.m_cTeam;
  // The option is already stored here. What follows is a single step towards the captain, which is
  // left out for the captain himself.
  if (!value || !team.m_nFlag || team.isCaptain()) return true;
  const int slot = NpcSet->SearchID(static_cast<uint32_t>(g_Team[0].m_Captain.id));
  // The captain isn't among the figures known here, so there is nothing to follow yet.
  if (slot < 1) return true;
  const KNpc& captain = Npc[slot];
  KNpc& npc = player.npc();
  // If the captain has a target, the character takes the same one with its left skill. Otherwise
  // the captain himself becomes the target.
  if (captain.m_TargetNpc > 0) npc.SetActiveSkill(npc.m_SkillList.FindSame(player.m_nLeftSkill));
  npc.m_TargetNpc = captain.m_TargetNpc > 0 ? captain.m_TargetNpc : slot;
  if (captain.m_Doing == Doing::kSit && !npc.m_RideHorse && npc.m_Doing != Doing::kSit) own::sit(npc);
  return true;
}

}  // namespace

UnofferedOptions& KPlayer::setUnoffered() { return m_unoffered; }

bool request::carryOut(const SetAutoPlay& wanted) {
  const auto [setting, value, value2] = wanted;
  KPlayer& player = Player[1];
  UnofferedOptions& options = player.setUnoffered();
  // Keeps the low 8 bits only, so 256 would be stored as 0.
  const auto byte = [value = wanted.value] { return static_cast<uint8_t>(value); };
  switch (setting) {
    case 0: useOwnItem(isLifePotion); break;
    case 1: useOwnItem(isManaPotion); break;
    case 2: return useScroll(value);
    case 3: options.m_AutoSearchRadius = value; break;
    case 4: options.m_nFilterEquip1 = value; break;
    case 5: options.m_nFilterEquip2 = value; break;
    case 6: options.m_AutoRoundSeconds = value; break;
    case 7:
      options.m_AutoRouteOn = value > 0;
      // Switching the route on or off both forget the progress, so a later start begins at index
      // 0.
      player.m_AutoRouteIndex = 0;
      player.m_AutoRouteChosen = false;
      options.m_cRecordRoute = 0;
      break;
    case 8: return recordRoute(value);
    case 9: options.m_AutoPick.money = value; break;
    case 10: options.m_cTeamSwitch1 = byte(); break;
    case 11: options.m_cTeamSwitch2 = byte(); break;
    case 12: options.m_AutoPick.coloredItems = value; break;
    case 14: options.m_AutoPick.namedItems = value; break;
    case 17: options.m_nPickLimit = value; break;
    case 20: options.m_AutoPause = value; break;
    case 21: return setBuff(value, value2);
    case 26: return useStacks(value);
    case 27: return takeLeftSkill(value);
    case 28: player.m_AutoSpareGold = byte(); break;
    case 29: return followCaptain(value);
    case 31: options.m_AutoPick.coloredAndMoney = value; break;
    default: break;
  }
  // Both equipment filters share this one count, so the later request wins. It's held within 0 to
  // 6: a `value2` of 9 gives 6 and -1 gives 0.
  if (setting == 4 || setting == 5) options.m_cMinMagicCount = static_cast<uint8_t>(std::clamp(value2, 0, 6));
  return true;
}
