// Potions, antidotes, the return to town, and the character's states.
#include <algorithm>

#include "core/settings/KTabFile.h"
#include "core/text/Translate.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/items/Loot.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayerTeam.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/skills/KSkillManager.h"

namespace {

constexpr int kDoubleExperience = 440, kHeal = 93;  // skills
constexpr int kHealingFaction = 4;
constexpr int kHealRadius = 400;  // map units
// castBuff and castAura both walk through the keys 0 to 4 and remember in autoState where they
// stopped.
constexpr int kAuxiliaryKeys = 5;
constexpr int kFull = 100;                // per cent; a limit may be above it
constexpr int kLongestPause = 1'800'000;  // ms; until he goes home for what his last trip hasn't brought

// Which skills each faction casts on its own people.
Global<KTabFile> buffTable{[](KTabFile& table) {
  if (!table.Load("\\settings\\Ai\\skill.txt")) showBox("Missing the config file of skill", "Warning");
}};

// Rounds down, so 199 of 200 gives 99. The product is made in 64 bits, as value * 100 would
// overflow an int above 21,474,836. A maximum of zero gives 0 instead of a division by zero.
int percent(int value, int most) { return most ? static_cast<int>(int64_t{value} * 100 / most) : 0; }

// Sums the stacks, not the items: two stacks of 5 and 3 give 8. The callback returns false even
// for a match, because true would end the search at the first item.
template <class Matches>
int countAtHand(Matches matches) {
  int count = 0;
  findOwnItem([&](const KItem& item, const ItemListEntry& at) {
    if (isAtHand(at) && matches(item)) count += item.StackCount;
    return false;
  });
  return count;
}

// UseTDP takes either kind, while NeedNum(4) looks for the town portal genre alone.
bool isReturnScroll(const KItem& item) {
  return item.Genre == ItemGenre::kTownPortal ||
         (item.Genre == ItemGenre::kMine && item.ParticularType >= 162 && item.ParticularType <= 164);
}
bool isTalisman(const KItem& item) { return item.Genre == ItemGenre::kMine && item.ParticularType == 165; }

// The character itself, or a team mate in reach.
bool isAnyoneHurt() {
  const int own = Player[1].m_nNpcIndex;
  for (int slot = 1; slot < kNpcSlots; ++slot) {
    if (!Npc->isUsed(slot)) continue;
    const KNpc& npc = Npc[slot];
    const bool isHurt = !isGone(npc) && npc.m_CurrentLife < npc.m_CurrentLifeMax;
    // The character counts at whatever place he is; others have to be in his team and within
    // kHealRadius. The cheap test of life comes first, so distances are worked out only for hurt
    // team mates.
    if (isHurt && (slot == own || (g_Team[0].has(npc.m_ID) && NpcSet->GetDistance(slot, own) <= kHealRadius)))
      return true;
  }
  return false;
}

}  // namespace

// In town it only notes the reason, and MHRecover clears that note at the start of each frame, so
// it stays just as long as some check repeats it. In the field it tells the player and uses a
// scroll. UseTDP then sets m_pause to kPause; without a scroll the much longer pause of 18,000
// frames keeps the same text from coming again and again.
void AutoPlay::warn(const std::string& text) {
  constexpr int kWithoutScroll = 18'000;
  if (!Player[1].npc().m_FightMode) {
    m_missing = text;
    return;
  }
  tell(text);
  if (!UseTDP(true)) m_pause = kWithoutScroll;
}

// Runs for each frame, in town as well. The checks that may send him home share m_pause: the first
// one that warns in the field sets it, and the later ones in the same frame then stay quiet. In
// town m_pause is held at 0, so each check can renew m_missing there.
void AutoPlay::MHRecover() {
  const KNpc& own = Player[1].npc();
  const AutoOptions& options = *autoOptions;
  const int life = percent(own.m_CurrentLife, own.m_CurrentLifeMax);
  m_pause = own.m_FightMode ? std::max(m_pause - 1, 0) : 0;
  m_missing.clear();
  if (options.on(Auto::TDUseTTLCK) && own.m_FightMode && checkDoubleExperience()) return;

  const int leastLife = options.number(Auto::TPLifeEdit);
  if (options.on(Auto::TPLifeLCK) && life < leastLife && !m_pause)
    warn(textf("Auto: Sinh lực dưới phần trăm máu %d/%d tự phù !", life, leastLife));
  checkStock();
  drinkPotions();

  if (options.on(Auto::TDUseGiaiDocCK)) {
    // Lacking all means that the number missing has reached the number wanted, so a single
    // antidote left is normally enough to stay in the field.
    const int wanted = options.potionsToBuy(3), missing = NeedNum(3);
    const bool lacksAll = wanted > 0 && missing >= wanted;
    // Restarted in each frame in town, so it really counts from the moment he leaves. If the trip
    // brought no antidotes, he hunts for 30 minutes before their lack sends him back; if it
    // brought some, the pause is over at once.
    if (!own.m_FightMode) m_noAntidotePause.start(lacksAll ? kLongestPause : 0);
    if (lacksAll && own.m_FightMode && !m_pause && m_noAntidotePause.isOver())
      warn(textf("Auto: Mua Binh Giai doc dang bat: %d/%s tu phu", missing,
                 options.text(Auto::AmountAntidote).c_str()));
    constexpr int kLasts = 800;  // ms
    if (m_antidotePause.isOver() && own.m_NormalState[NormalState::kPoison].Time > 0) {
      useOwnItem(isAntidote);
      m_antidotePause.start(kLasts);  // also after a refusal, or its message would come each frame
    }
  }
  if (options.on(Auto::TPDmgEqCK)) {
    const int least = options.number(Auto::TPDmgEqEdit);
    for (const int slot : Player[1].m_ItemList.m_EquipItem) {
      const KItem& item = Item[slot];
      // Slot 0 is an empty place, and a durability of -1 is left out. Gear at its full durability
      // doesn't count either, or a limit above its maximum would send him back to town again and
      // again with nothing to repair.
      const bool isWorn = slot && item.Durability != -1 && item.Durability < item.GetMaxDurability();
      if (isWorn && item.Durability <= least && !m_pause)
        warn(textf("Auto: Trang bị độ bền dưới %d/%d tự phù!", item.Durability, least));
    }
  }
  // Has to stay before the return below: in town it restarts the pause for a full bag.
  CheckInventory();
  if (!own.m_FightMode) return;  // a town may refuse each skill with a message
  if (Player[1].m_cFaction.m_nCurFaction == kHealingFaction) DoNgaMiBuff();
  DoSkillBuff();
  // Counted after DoNgaMiBuff and only in the field. A heal sets it to 0, this makes it 1 in the
  // same frame, and so the next heal can come 30 frames later.
  ++autoState->m_nNMBuffCount;
}

// While the state lasts, it is looked at only now and then. True: it lasts, and this frame does nothing else.
bool AutoPlay::checkDoubleExperience() {
  constexpr int64_t kSecond = 1000, kLooksAgain = 30 * kSecond, kLasts = 1800 * kSecond;
  // While the pause runs, the answer is false and the rest of MHRecover goes on. Only the frame
  // that finds the state ends early, about once in 30 seconds.
  if (!m_doubleExperiencePause.isOver()) return false;
  if (Player[1].npc().IsNpcStateExist(kDoubleExperience)) {
    m_doubleExperiencePause.start(kLooksAgain);
    return true;
  }
  // A used item starts a pause of 1,800,000 ms, half an hour. If none is found, no pause starts
  // and the next frame searches again.
  if (useOwnItem([](const KItem& item) {
        const int type = item.ParticularType;  // gear has such numbers, too
        return item.Genre != ItemGenre::kEquipment && (type == 253 || type == 254 || type == 64);
      }))
    m_doubleExperiencePause.start(kLasts);
  return false;
}

void AutoPlay::checkStock() {
  if (autoOptions->on(Auto::TPLifeCK) && !m_pause)
    if (const int count = countAtHand(isLifePotion); count < 1)
      warn(textf("Auto: Hết bình sinh lực còn %d bình tự phù !", count));
  // Who can carry no more hunts without. With more than that, he could drink nothing.
  const int carried = Player[1].m_ItemList.GetLimitItemCountID(ItemGenre::kMedicine);
  if (autoOptions->on(Auto::TPManaCK) && !m_pause && carried != kMostMedicine)
    if (const int count = countAtHand(isManaPotion); count < 1)
      warn(textf("Auto: Hết bình nội lực còn %d bình tự phù !", count));
}

// Called from MHRecover, and from update while he follows somebody, when the other steps are left
// out.
void AutoPlay::drinkPotions() {
  const KNpc& own = Player[1].npc();
  if (own.m_IsStall) return;  // he may be selling them
  if (autoOptions->on(Auto::LifeCK)) drink(true, percent(own.m_CurrentLife, own.m_CurrentLifeMax));
  if (autoOptions->on(Auto::ManaCK)) drink(false, percent(own.m_CurrentMana, own.m_CurrentManaMax));
}

void AutoPlay::drink(bool life, int percent) {
  const AutoOptions& options = *autoOptions;
  const int first = options.number(life ? Auto::Life1 : Auto::Mana1);
  const int second = options.number(life ? Auto::Life2 : Auto::Mana2);
  // The higher of the two limits decides: with 30 and 50 he drinks below 50 per cent. A limit of
  // 120 works like 100, so nothing is drunk at full life or mana.
  if (percent >= std::min(std::max(first, second), kFull)) return;
  Deadline& pause = life ? m_lifePause : m_manaPause;
  if (!pause.isOver()) return;
  useOwnItem(life ? isLifePotion : isManaPotion);
  // Starts even if no potion was found or used, so a failed attempt isn't repeated in each frame.
  // Life and mana have pauses of their own and don't hold each other up.
  pause.start(options.number(life ? Auto::Life3 : Auto::Mana3));
}

// Works only in the field; in town it returns 0 and leaves m_nScroll as it was. With `use` false
// it just clears m_nScroll. On success it also forgets the loot that was tried in vain, and holds
// back further warnings for kPause frames.
int AutoPlay::UseTDP(bool use) {
  KPlayer& player = Player[1];
  if (use && !player.npc().m_FightMode) return 0;
  player.m_nScroll = use && useOwnItem(isReturnScroll);
  if (!player.m_nScroll) return 0;
  m_bad.Reset();
  m_pause = kPause;
  return 1;
}

// The counterpart of UseTDP: it works only in town and takes a talisman instead of a scroll.
int AutoPlay::UseTHP(bool use) {
  KPlayer& player = Player[1];
  if (use && player.npc().m_FightMode) return 0;
  player.m_nScroll = use && useOwnItem(isTalisman);
  if (!player.m_nScroll) return 0;
  m_bad.Reset();
  m_pause = kPause;
  return 1;
}

// Uses nothing up: it only looks for a talisman at hand and writes the result to m_nScroll, which
// UseTDP and UseTHP set as well.
int AutoPlay::CheckThanHanhPhu(bool check) {
  const bool has = check && findOwnItem([](const KItem& item, const ItemListEntry& at) {
                     return isAtHand(at) && isTalisman(item);
                   });
  Player[1].m_nScroll = has;
  if (has) m_pause = kPause;
  return has;
}

// What is left in the bag after the errands belongs to the player. The fewer free cells that leaves, the less
// the next trip would bring.
void AutoPlay::CheckInventory() {
  // A negative count becomes 0, which also keeps the divisor free + 1 in the next line at 1 or
  // more.
  const int free = std::max(freeCells({}), 0);
  // With no free cell the pause is 30 minutes, with 5 free cells 1,800,000 / 6 ms, that is 5
  // minutes. As each frame in town starts it anew, it counts from his departure. The option's
  // limit is raised to at least 1 below, so a setting of 0 still reacts to a completely full bag.
  if (!Player[1].npc().m_FightMode) return m_fullBagPause.start(kLongestPause / (free + 1));
  if (autoOptions->on(Auto::TPFullResposCK) &&
      free < std::max(autoOptions->number(Auto::TPFullResposEdit), 1) && !m_pause && m_fullBagPause.isOver())
    warn("Auto: Hành trang hết chỗ tu phu");
}

// For a potion, the wanted amount is cut to kMostMedicine and the usable stacks of that name are
// taken off: 20 wanted and 12 at hand give 8. More than wanted gives 0, as does an unknown kind.
// Names are compared after translation, since the option holds the translated one.
int AutoPlay::NeedNum(int kind) const {
  constexpr int kScroll = 4;
  if (kind == kScroll)
    return findOwnItem([](const KItem& item, const ItemListEntry& at) {
             return isInBag(at) && item.Genre == ItemGenre::kTownPortal;
           }) != nullptr;
  if (kind < 1 || kind > 3) return 0;
  const std::string& name = autoOptions->text(kBoughtPotions[kind - 1].name);
  int missing = std::min(autoOptions->number(kBoughtPotions[kind - 1].amount), kMostMedicine);
  findOwnItem([&](const KItem& item, const ItemListEntry& at) {
    if (isAtHand(at) && isUsable(item) && translate(item.Name.c_str()) == name) missing -= item.StackCount;
    return false;
  });
  return std::max(missing, 0);
}

// The counter goes back to 0 before the skill is checked. So a character who can't cast it now
// tries again only after the usual wait, not in each frame.
void AutoPlay::healWithSkill() {
  autoState->m_nNMBuffCount = 0;
  const ISkill* const heal = Player[1].npc().castableSkill(kHeal);
  if (!heal || heal->IsAura() || !g_pCoreShell) return;  // it goes on fighting
  Player[1].SetRightSkill(kHeal);
  autoState->m_bDoingBuffNM = g_pCoreShell->UseSkill(0, 0, kHeal, 1) == 1;
}

// Heals at most one figure per call, himself before others. The counter starts at 30 on each new
// map, so the first heal needs no wait. A limit of 0 turns all of it off.
void AutoPlay::DoNgaMiBuff() {
  constexpr int kBetweenHeals = 30;
  AutoState& state = *autoState;
  if (state.m_nNMBuffCount >= kBetweenHeals) state.m_bDoingBuffNM = false;
  const int least = autoOptions->number(Auto::NMBuffEdit);
  const KPlayer& player = Player[1];
  const KNpc& own = player.npc();
  if (!least || state.m_nNMBuffCount < kBetweenHeals) return;
  // The counter isn't touched here, so the heal stays due and is tried again in the next frame.
  if (!own.m_FreeForCommand) return;  // as soon as his stroke is over
  // Where the maximum is 0, the life itself is read as a percentage: 40 gives 40. Otherwise
  // percent would return 0 and such a figure would always seem weak.
  const auto isWeak = [&](const KNpc& npc) {
    return percent(npc.m_CurrentLife, npc.m_CurrentLifeMax ? npc.m_CurrentLifeMax : 100) < least;
  };
  if (isWeak(own)) return healWithSkill();
  // With both options on, this one wins: only team mates are healed. With the other alone, it is
  // whoever has the same current camp.
  const bool teamOnly = autoOptions->on(Auto::NMBuffToDoiCK);
  if (!teamOnly && !autoOptions->on(Auto::NMBuffCK)) return;
  for (int slot = 1; slot < kNpcSlots; ++slot) {
    if (!Npc->isUsed(slot) || slot == player.m_nNpcIndex) continue;
    KNpc& npc = Npc[slot];
    if (isGone(npc) || npc.m_Kind != NpcKind::kPlayer || npc.m_Name.empty() || !isWeak(npc) ||
        NpcSet->GetDistance(slot, player.m_nNpcIndex) > kHealRadius)
      continue;
    const bool isFriend = teamOnly ? g_Team[0].has(npc.m_ID) : npc.m_CurrentCamp == own.m_CurrentCamp;
    if (!isFriend) continue;
    healWithSkill();
    npc.m_CurrentLife = npc.m_CurrentLifeMax;  // until the server says more, others come first
    return;
  }
}

// The two countdowns are independent, but a frame that has dealt with a buff casts no aura. The
// healing faction skips the buffs, as DoNgaMiBuff serves it, and still gets its auras.
void AutoPlay::DoSkillBuff() {
  AutoState& state = *autoState;
  if (state.m_nCurSkillBuffCount) --state.m_nCurSkillBuffCount;
  if (state.m_nCurSkillAuraCount) --state.m_nCurSkillAuraCount;
  const bool buffs = state.m_nCurSkillBuffCount <= 0 && Player[1].npc().m_FreeForCommand &&
                     Player[1].m_cFaction.m_nCurFaction != kHealingFaction;
  if (buffs && castBuff()) return;
  if (state.m_nCurSkillAuraCount <= 0) castAura();
}

// True: it has cast one, or one still lasts.
bool AutoPlay::castBuff() {
  constexpr int kNextKey = 10, kAfterCast = 45, kNextRound = 300;
  AutoState& state = *autoState;
  for (; state.m_nCurSkillBuff < kAuxiliaryKeys; ++state.m_nCurSkillBuff) {
    const int onKey = gameLayer().auxiliarySkill(state.m_nCurSkillBuff);
    for (int k = 1; k <= 4; ++k) {
      int buff = 0;
      buffTable->GetInteger(Player[1].m_cFaction.m_nCurFaction + 2, textf("skill_%d", k).c_str(), 0, &buff);
      if (!buff) continue;
      // Looks at the state of the key's skill whether or not it is the one in this column, but
      // only if the faction has some buff in the table.
      if (onKey && Player[1].npc().IsNpcStateExist(onKey)) {
        state.m_nCurSkillBuffCount = kNextKey;
        ++state.m_nCurSkillBuff;
        return true;
      }
      if (onKey != buff) continue;
      state.m_bDoingBuff = true;
      g_pCoreShell->UseSkill(static_cast<int>(visibleSize.width / 2),
                             static_cast<int>(visibleSize.height / 2), buff, 1);
      state.m_nCurSkillBuffCount = kAfterCast;
      ++state.m_nCurSkillBuff;
      return true;
    }
  }
  state.m_nCurSkillBuff = 0;
  state.m_nCurSkillBuffCount = kNextRound;
  state.m_bDoingBuff = false;
  return false;
}

// Uses the next aura on the keys that isn't the active one, then waits 15 frames. After the last
// key it starts over at key 0 in the next frame; only with all keys empty does it wait there, too.
void AutoPlay::castAura() {
  constexpr int kPeriod = 15;
  AutoState& state = *autoState;
  bool hasSkill = false;
  for (int key = 0; key < kAuxiliaryKeys; ++key) hasSkill |= gameLayer().auxiliarySkill(key) > 0;
  for (; state.m_nCurSkillAura < kAuxiliaryKeys; ++state.m_nCurSkillAura) {
    const int id = gameLayer().auxiliarySkill(state.m_nCurSkillAura);
    const ISkill* const skill = id ? g_SkillManager->GetSkill(id, 1) : nullptr;
    if (!skill || !skill->IsAura() || Player[1].npc().m_AuraSkillId == id) continue;
    // The index moves on before the return, so the next call goes on behind this key.
    gameLayer().useAura(state.m_nCurSkillAura++);
    state.m_nCurSkillAuraCount = kPeriod;
    return;
  }
  state.m_nCurSkillAura = 0;
  if (!hasSkill) state.m_nCurSkillAuraCount = kPeriod;
}

// Casts the first chosen state that is missing and castable, then returns; the others wait for
// later calls. It does nothing in town or in the middle of a stroke, which a new command could
// disturb.
void AutoPlay::CastStateSkill() {
  KNpc& own = Player[1].npc();
  if (!own.m_FightMode || (own.m_Doing >= Doing::kMagic && own.m_Doing <= Doing::kAttack)) return;
  for (const int id : autoOptions->m_stateSkills) {
    if (id < 4 || KSkillList::isBasic(id)) continue;
    if (id == kHeal && !isAnyoneHurt()) continue;  // it leaves no state behind
    if (own.IsNpcStateExist(id) || !own.castableSkill(id)) continue;
    // The own figure gets the command with its local index, the server with the figure's id. Both
    // name the character himself as the target.
    own.SendSerCommand(NPCCMD::Skill, id, -1, own.m_Index);
    return SendClientCmdSkill(id, -1, static_cast<int>(own.m_ID));
  }
}

int AutoPlay::GetNextSkill(int kind, int after) {
  const KSkillList& skills = Player[1].npc().m_SkillList;
  switch (kind) {
    case 0: return skills.GetNextSkillState(after);
    case 1: return skills.GetNextSkillFight(after);
    case 2: return skills.GetNextSkillAura(after);
    default: return 0;
  }
}
