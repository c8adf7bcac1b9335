// What characters and monsters do. The own character has already done it, except where noted.
#include "older/world/figures/KNpcAI.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/KSellItem.h"
#include "older/world/messages/FigurePlace.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"
#include "protocol/older/Figures.h"

namespace {

// ---- Moving

template <NPCCMD command, bool others, class Record>
void moves(const Record& record) {
  // One body for walking, running, jumping and teleporting. `command` is the order given to the
  // figure, and `others` leaves out the own character.
  KNpc* const npc = figureOf(record.npc);
  if (!npc || (others && isOwnFigure(*npc))) return;
  // The refresh is stamped before the checks below, so an order that is dropped still counts as a
  // sign of life.
  stampRefresh(*npc);
  if (isOwnFigure(*npc)) {
    // While he has sat down and m_lateWays is not over, ways from the server are ignored so that
    // he stays seated. The first one after that clears the flag.
    if (Player[1].m_hasSatDown && !Player[1].m_lateWays.isOver()) return;
    Player[1].m_hasSatDown = false;
    StartedWays& started = Player[1].m_startedWays;
    // A way that he has already started comes back as an answer and needs no second order.
    if (started.isRepeated(command, record.x, record.y)) return;
    // This leads him away from where he is going; the answers that follow lead him back. The stick does so
    // by itself.
    if (!gameLayer().isSteering()) started = {};
  }
  npc->SendSerCommand(command, record.x, record.y);
}
// When the own character follows somebody, he walks only when the server says so.
constexpr auto NetCommandWalk = moves<NPCCMD::Walk, false, FigureWalks>;
constexpr auto NetCommandRun = moves<NPCCMD::Run, false, FigureRuns>;
// With `others` true, the own character's jumps and teleports are ignored here; s2cnpcsetpos and
// NetCommandStand can still move him.
constexpr auto NetCommandJump = moves<NPCCMD::Jump, true, FigureJumps>;
constexpr auto SyncSecMov = moves<NPCCMD::Teleport, true, FigureTeleports>;

void NetCommandSit(const FigureSits& sits) {
  KNpc* const npc = figureOf(sits.npc);
  if (!npc || isOwnFigure(*npc)) return;
  npc->SendSerCommand(NPCCMD::Sit);
  stampRefresh(*npc);
}

void putInRegion(KNpc& npc, FigurePlace place, int oldRegionId, bool moveView) {
  // The old cell is given up while the figure still has its old region, and the new one is taken
  // only after the change. place.region is a slot, whereas NpcChangeRegion wants the region's id.
  leaveCell(npc);
  SubWorld->NpcChangeRegion(oldRegionId, SubWorld->region(place.region).m_RegionID, npc.m_Index, moveView);
  takeCell(npc, place);
}

// Puts a figure at a place that may lie outside the loaded part of the map. NetCommandStand falls
// back on it for the own character.
void s2cnpcsetpos(const FigureMovedTo& moved) {
  KNpc* const npc = figureOf(moved.npc);
  if (!npc || !SubWorld->isOpen()) return;
  leaveCell(*npc);
  const int regionId = map::regionIdAt(moved.x, moved.y);
  if (npc->m_RegionIdx < 0 || npc->m_RegionId != regionId)
    SubWorld->NpcChangeRegion(npc->m_RegionIdx < 0 ? -1 : npc->m_RegionId, regionId, npc->m_Index, true);
  // The place is looked up only after the change of region, which may alter what is loaded. A cell
  // is taken only if the figure has arrived in the region of that place.
  const std::optional<FigurePlace> place = figurePlaceAt(moved.x, moved.y);
  if (!place || npc->m_RegionIdx != place->region) return;
  takeCell(*npc, *place);
  if (isOwnFigure(*npc)) {  // his way ends here
    Player[1].m_orders.forget(PlayerOrders::kWay);
    Player[1].m_startedWays = {};
  }
  npc->SendSerCommand(NPCCMD::Stand);
  stampRefresh(*npc);
}

void NetCommandStand(const FigureStands& stands) {
  KNpc* const npc = figureOf(stands.npc);
  if (!npc) return;
  stampRefresh(*npc);
  // For others the message is a plain order to stand. For the own character it is a correction of
  // his place, made only if he is too far off.
  if (!isOwnFigure(*npc)) return npc->SendSerCommand(NPCCMD::Stand);
  if (npc->m_Kind != NpcKind::kPlayer) return;
  if (stands.x <= 0 && stands.y <= 0) return;  // it names no place
  constexpr int kTolerated = 256;              // map units
  int x = 0, y = 0;
  npc->GetMpsPos(&x, &y);
  // Small differences are left alone so that he does not jerk: 200 units off he stays, at 256 he
  // is moved.
  if (KSubWorld::GetDistance(x, y, stands.x, stands.y) < kTolerated) return;
  Player[1].m_startedWays = {};  // from there, the server leads him along the ways that it hears of late
  std::optional<FigurePlace> place = figurePlaceAt(stands.x, stands.y);
  if (!place)  // too far away for the loaded part of the map
    return s2cnpcsetpos({.npc = stands.npc, .x = stands.x, .y = stands.y});
  // figurePlaceAt works from x and y alone; the exact offsets inside the cell are taken from the
  // message.
  place->offX = stands.offX;
  place->offY = stands.offY;
  Player[1].goOnAfterwards();  // the server may have ignored his way; he would run on the spot
  putInRegion(*npc, *place, npc->m_RegionIdx < 0 ? -1 : npc->m_RegionId, false);
}

// ---- Skills

// Replaces a target's id by its slot. False: there is no such target.
bool findTarget(int x, int& y) {
  // The two numbers have two meanings. With x at 0 or above they are a place and stay as they are.
  // With x at -1, y is a figure's id and becomes its slot. Other negative values, and figures
  // without a region, give no target.
  if (x >= 0) return true;
  const KNpc* const target = x == -1 ? figureOf(static_cast<uint32_t>(y)) : nullptr;
  if (!target || target->m_RegionIdx < 0) return false;
  y = target->m_Index;
  return true;
}

void NetCommandSkill(const FigureUsesSkill& casts) {
  // A copy, because findTarget may overwrite it and the record is const.
  int y = casts.y;
  KNpc* const caster = figureOf(casts.npc);
  if (!caster || isOwnFigure(*caster) || !findTarget(casts.x, y)) return;
  // Level and enhancement go into the caster's list before the command, so that they are in place
  // when the figure casts.
  caster->m_SkillList.SetSkillLevel(casts.skill, casts.level);
  caster->m_SkillList.SetSkillEnChance(casts.skill, casts.enhancement);
  caster->SendSerCommand(NPCCMD::Skill, casts.skill, casts.x, y);
  stampRefresh(*caster);
}

void s2cDirectlyCastSkill(const FigureCastsAtOnce& casts) {
  int x = casts.x, y = casts.y;
  if (!findTarget(x, y)) return;
  // This cast needs a place, so a target is replaced by where it stands at this moment. GetMpsPos
  // overwrites y, which is why the slot is kept aside.
  if (x == -1) {
    const int target = y;
    Npc[target].GetMpsPos(&x, &y);
  }
  const KNpc* const caster = figureOf(casts.npc);
  if (!caster || casts.skill <= 0 || casts.level <= 0) return;
  // Unlike NetCommandSkill, this also serves the own character. The skill comes from the manager
  // by id and level, not from the caster's list, and is cast without a command to the figure.
  KSkill* const skill = g_SkillManager->ordinary(casts.skill, casts.level);
  if (!skill) return;
  skill->m_nEnChance = casts.enhancement;
  skill->Cast(caster->m_Index, x, y, 0, LauncherNpc);
}

// ---- Damage, death and return

void NetCommandHurt(const FigureHurt& hurt) {
  if (KNpc* const npc = figureOf(hurt.npc)) npc->ProcNetCommand(NPCCMD::Hurt, hurt.frames, hurt.x, hurt.y);
}

void NetCommandDeath(const FigureDies& dies) {
  KNpc* const npc = figureOf(dies.npc);
  if (!npc) return;
  npc->ProcNetCommand(NPCCMD::Death);
  // The life is set here, so the figure counts as having none whatever the last report said. Its
  // states end with it.
  npc->m_CurrentLife = 0;
  npc->ClearNormalState();
}

// Takes a figure out for good. The lists that know it by its index are cleared first, and NpcSet
// gives up the slot last. With leavesRegion false the region's own list is not touched, but the
// cell is still freed.
void removeFigure(KNpc& npc, bool leavesRegion) {
  NpcAI->loseFriend(npc.m_Index);
  if (npc.m_RegionIdx >= 0) {
    if (leavesRegion) SubWorld->region(npc.m_RegionIdx).RemoveNpc(npc.m_Index);
    leaveCell(npc);
  }
  NpcSet->Remove(npc.m_Index, 1);
}

void PlayerRevive(const FigureRevives& revives) {
  KNpc* const npc = figureOf(revives.npc);
  if (!npc) return;
  // The own character rises in any case. Another figure rises only with a kind of 2 or more; with
  // 0 or 1 it is removed, and SyncNpc builds it anew when the server shows it.
  if (isOwnFigure(*npc) || revives.kind > 1) return npc->ProcNetCommand(NPCCMD::Revive);
  removeFigure(*npc, true);
}

void NetCommandRemoveNpc(const FigureGone& gone) {
  KNpc* const npc = figureOf(gone.npc);
  if (!npc) return;
  // The own figure is not removed from the set: only the sprites are freed.
  if (isOwnFigure(*npc)) return gameLayer().FreeAllSprite();
  // Must come before the removal: an open stall would otherwise go on showing the goods of an
  // owner who is gone.
  if (gone.npc == g_cSellItem->OwnerId) notify(notice::StallCloses{});
  removeFigure(*npc, gone.leavesRegion);
}

// ---- Speech and values

void NetCommandChat(const FigureSays& says) {
  KNpc* const npc = figureOf(says.npc);
  if (!npc) return;
  const std::string text = encodedText(says.text.text());
  // The length is that of the converted text, which may differ from the length sent.
  npc->SetChatInfo(npc->m_Name.c_str(), text.c_str(), static_cast<int>(text.size()));
  stampRefresh(*npc);
}

void NetCommandChgCurCamp(const FigureCurrentCamp& message) {
  if (KNpc* const npc = figureOf(message.npc)) npc->SetCurrentCamp(message.camp);
}
void NetCommandChgCamp(const FigureBaseCamp& message) {
  if (KNpc* const npc = figureOf(message.npc)) npc->SetCamp(message.camp);
}
void NetCommandSetRankFF(const FigureHonor& message) {
  if (KNpc* const npc = figureOf(message.npc)) npc->SetRankFF(message.honor);
}
void NpcSleepSync(const FigureSleeps& message) {
  if (KNpc* const npc = figureOf(message.npc)) npc->m_Sleep = message.sleeps;
}
void s2cNpcGoldChange(const FigureGolden& message) {
  KNpc* const npc = figureOf(message.npc);
  // Only monsters and the two show kinds take a gold type from this message; for players it is
  // ignored.
  if (npc &&
      (npc->m_Kind == NpcKind::kMonster || npc->m_Kind == NpcKind::kShow || npc->m_Kind == NpcKind::kShow2))
    npc->m_Gold.SetGoldCurrentType(message.goldType, 0);
}

// ---- States of the own character

void SyncStateEffect(const OwnStateEffect& effect, const Message& message) {
  std::array<KMagicAttrib, kStateAttributes> attributes;
  // The list is limited to the size of the array, so the loop cannot write past it. Only the
  // entries sent are passed on as valid.
  const auto sent = message.list<StateAttribute>(sizeof effect, attributes.size());
  for (size_t i = 0; i < sent.size(); ++i)
    attributes[i] = {sent[i].type, {sent[i].values[0], sent[i].values[1], sent[i].values[2]}};
  KPlayer& player = Player[1];
  if (player.hasNpc())
    player.npc().SetStateSkillEffect(player.m_nNpcIndex, effect.skill, effect.level, attributes.data(),
                                     static_cast<int>(sent.size()), effect.time, effect.replace);
}

void s2csynconeclearstate(const OwnStateTime& state) {
  KNpc* const npc = figureOf(state.npc);
  // The message names a figure, but the time is kept only for the own character.
  if (npc && isOwnFigure(*npc)) npc->SetSkillLeftTime(static_cast<int>(state.skill), state.time);
}

void s2csyncnodataeffect(const OwnPlainEffect& effect) {
  KPlayer& player = Player[1];
  if (player.hasNpc())
    player.npc().SetToolNoStateEffect(player.m_nNpcIndex, effect.skill, effect.level, effect.time);
}

// Each onOlder row ties a record type to the function that takes it. A new message needs a row
// here, or its function is never called.
constexpr OlderHandler kRows[] = {
    onOlder<FigureGone, NetCommandRemoveNpc>(), onOlder<FigureWalks, NetCommandWalk>(),
    onOlder<FigureRuns, NetCommandRun>(), onOlder<FigureJumps, NetCommandJump>(),
    onOlder<FigureSays, NetCommandChat>(), onOlder<FigureHurt, NetCommandHurt>(),
    onOlder<FigureDies, NetCommandDeath>(), onOlder<FigureCurrentCamp, NetCommandChgCurCamp>(),
    onOlder<FigureBaseCamp, NetCommandChgCamp>(), onOlder<FigureUsesSkill, NetCommandSkill>(),
    onOlder<FigureSits, NetCommandSit>(), onOlder<FigureStands, NetCommandStand>(),
    onOlder<FigureCastsAtOnce, s2cDirectlyCastSkill>(), onOlder<OwnStateEffect, SyncStateEffect>(),
    onOlder<FigureRevives, PlayerRevive>(), onOlder<FigureSleeps, NpcSleepSync>(),
    onOlder<FigureGolden, s2cNpcGoldChange>(), onOlder<FigureHonor, NetCommandSetRankFF>(),
    onOlder<FigureTeleports, SyncSecMov>(), onOlder<OwnStateTime, s2csynconeclearstate>(),
    onOlder<OwnPlainEffect, s2csyncnodataeffect>(), onOlder<FigureMovedTo, s2cnpcsetpos>(),
    // Without effect
    ignoredOlder(95, 2),     // NetCommandSetTmpCamp
    ignoredOlder(140, 149),  // s2cUpdateNpcState
    ignoredOlder(160, 2),    // s2cChangeWeather
    ignoredOlder(203, 9),    // s2csyncplayermap
};

}  // namespace

extern const std::span<const OlderHandler> kFigureCommands = kRows;
