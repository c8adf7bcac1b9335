// Characters and monsters in sight: what they are and where they stand. What they do is in
// FigureCommands.cpp.
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/items/KSellItem.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/messages/FigurePlace.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/Entry.h"
#include "protocol/older/Figures.h"

namespace {

// ---- The map

// Each map may count its ticks from another time. What is kept as a tick moves along, so that nobody's last
// report and no skill's next cast lies hours away.
void moveClock(uint32_t tick) {
  // The difference is unsigned and may wrap, which still gives the right sum. From 5000 to 200 it
  // stands for -4800, so a signal of 4900 becomes 100: a hundred ticks ago on both clocks.
  const uint32_t now = std::exchange(SubWorld->m_dwCurrentTime, tick), change = tick - now;
  // Slot 0 is no figure: it starts the walk through the set and also ends it.
  for (int slot = NpcSet->GetNextIdx(0); slot; slot = NpcSet->GetNextIdx(slot))
    Npc[slot].m_SyncSignal = static_cast<int>(static_cast<uint32_t>(Npc[slot].m_SyncSignal) + change);
  if (!Player[1].hasNpc()) return;
  KNpc& own = Player[1].npc();
  for (KSkillList::Entry& skill : own.m_SkillList.m_Skills) {
    // A cast still to come keeps its distance: with the clock going from 5000 to 200, 5600 becomes
    // 800, 600 ticks ahead both times. One that is already due becomes 0, since shifting it could
    // wrap to a huge tick.
    for (uint32_t* const next : {&skill.nNextCastTime, &skill.nNextHorseCastTime})
      *next = *next > now ? *next + change : 0;
    if (skill.nSkillId > 0)
      gameLayer().setSkillNextUseTime(own.m_HorseType ? skill.nNextHorseCastTime : skill.nNextCastTime,
                                      skill.nSkillId);
  }
}

void SyncWorld(const MapEntered& entered) {
  KPlayer& player = Player[1];
  // He is stopped before the map changes, so that no way from the old map goes on in the new one.
  if (player.hasNpc()) player.npc().SendSerCommand(NPCCMD::Stand);
  KSubWorld& map = *SubWorld;
  const int mapId = static_cast<int>(entered.mapId);
  // A message about the map he is already on loads nothing, but the clock and the values below are
  // still taken over.
  if (mapId != map.m_SubWorldID) map.LoadMapC(mapId, entered.regionId, false);
  moveClock(entered.tick);
  map.m_nSync296 = entered.mapValue3;
  map.m_nSync292 = entered.mapValue2;
  map.m_byteSync9 = entered.mapValue1;
  map.m_MapTexts[KSubWorld::kNameText] = entered.text.text();

  char type[32];
  // A map without an entry yields "null", which does not contain "City", so the city's data are
  // read only for maps marked as one.
  g_NpcMapDropRate->GetString("List", textf("%d_MapType", mapId).c_str(), "null", type, sizeof type);
  if (std::string_view(type).find("City") == std::string_view::npos) return;
  // The empty braces stand for the array member, which the copy below fills.
  map.m_City = {entered.cityByte1, entered.cityValue1, entered.cityByte2, {}, entered.cityValue2};
  std::copy(std::begin(entered.cityData), std::end(entered.cityData), map.m_City.fourth.begin());
}

// ---- Players

// Getting on or off a horse changes what the worn items do.
void rideHorse(KNpc& npc, int rides) {
  // State messages repeat the same value, so the own character's values are worked out anew only
  // on a real change, and only if he wears a horse.
  if (rides == npc.m_RideHorse) return;
  npc.m_RideHorse = rides;
  if (!isOwnFigure(npc) || !Player[1].m_ItemList.m_EquipItem[static_cast<size_t>(Gear::Horse)]) return;
  Player[1].UpdataCurData();
}

// What both records of a player have.
template <class Record>
void copyPlayer(const Record& from, KNpc& npc) {
  // The stall checks further down compare the new value with the old one, so m_IsStall may only be
  // overwritten after them.
  npc.m_Kind = NpcKind::kPlayer;
  // A horse of -1 means on foot; 0 is already a horse.
  rideHorse(npc, from.horse != -1);
  npc.m_CurrentWalkSpeed = from.walkSpeed;
  npc.m_CurrentRunSpeed = from.runSpeed;
  npc.m_HelmType = from.helm;
  npc.m_ArmorType = from.armor;
  npc.m_WeaponType = from.weapon;
  npc.m_HorseType = from.horse;
  npc.m_RankId = from.rank;
  npc.SetRankFF(from.honor);
  npc.m_GmMark = from.gmMark;
  npc.m_FactionAdvance = from.factionAdvance;
  npc.m_PiFeng = from.cloak;
  npc.m_Totem = from.totem;
  npc.m_TongFigure = from.guildFigure;
  npc.m_TongName = from.guild.text();
  npc.m_SecondText = from.text.text();
  npc.m_RoleValue = {from.roleValue1, from.roleValue2, from.roleValue3};
  if (isOwnFigure(npc)) Player[1].m_nGuildKind = from.guildFigure;

  // The name is asked for when a stall opens or its value changes: 0 to 1 and 1 to 2 ask, a
  // repeated 1 does not.
  if (from.stall && from.stall != npc.m_IsStall) SendClientCmdShopName(npc.m_ID);
  if (isOwnFigure(npc) && from.stall && !npc.m_IsStall) halt();  // he may have gone on since he asked for it
  if (isOwnFigure(npc) && npc.m_IsStall && !from.stall) tellPlayer("Sạp hàng đã đóng.");
  // It may open again at other prices.
  if (npc.m_IsStall && !from.stall && npc.m_ID == g_cSellItem->OwnerId) notify(notice::StallCloses{});
  npc.m_IsStall = from.stall;

  // kPeaceful goes before kPk if both are set. With neither, the mode is kKill.
  npc.m_PKFlag = from.flags & PlayerFlag::kPeaceful ? PkMode::kPeace
                 : from.flags & PlayerFlag::kPk     ? PkMode::kFight
                                                    : PkMode::kKill;
  npc.SetFightMode((from.flags & PlayerFlag::kFightMode) != 0);
  npc.SetBayBan((from.flags & PlayerFlag::kBayBan) != 0);
}

void SyncPlayer(const PlayerShown& shown) {
  KNpc* const npc = figureOf(shown.npc);
  // A player not yet known is skipped, not created: figures come into being in SyncNpc.
  if (!npc) return;
  copyPlayer(shown, *npc);
  npc->m_BianShen = shown.mount;
  npc->m_PlayerValue[0] = shown.value3;
  npc->m_PlayerBytes = std::to_array(shown.value4);
}

void SyncPlayerMin(const PlayerState& state) {
  KNpc* const npc = figureOf(state.npc);
  if (!npc) return;
  copyPlayer(state, *npc);
  npc->m_AutoFight = state.autoPlay;
  npc->m_MeridianValue = {state.meridianValue1, state.meridianValue2};
  npc->m_CityId = state.cityMark;
  npc->m_AllyGroupId = state.allyGroup;
  npc->m_PKGroupId = state.pkGroup;
  npc->m_SyncPeople = state.syncPeople;
  // The first value belongs to SyncPlayer and is carried over; this record brings only the other
  // three.
  npc->m_PlayerValue = {npc->m_PlayerValue[0], state.value5, state.value6, state.value7};
  npc->m_PlayerFlag = (state.flags & PlayerFlag::kFlag3) != 0;
  // The name is valid only while the stall is open, so with a closed one the record's text is
  // ignored.
  if (state.stall) npc->SetstrInfo(NpcText::kStall, state.stallName.text());
  npc->m_ExBoxId = state.boxes;
  npc->m_ExItemId = state.companionBag;
  // What follows is kept once for the own player and must not be overwritten by the states of
  // others.
  if (!isOwnFigure(*npc)) return;
  __open_autoact = state.autoPlay != 0;
  KPlayer& player = Player[1];
  player.m_nSyncMinValue1 = state.value1;
  player.m_nSyncMinValue2 = state.value2;
  player.m_cSyncMinValue3 = state.value3;
  player.m_nSyncMinValue4 = state.value4;
}

// ---- All characters

// What is left of a large monster's life may be less than a thousandth.
void setLife(KNpc& npc, int permille) {
  // Rounding must not make a living monster look dead: 3 thousandths of 200 is 600 / 1000 = 0, so
  // it is raised to 1. Other kinds, and monsters that are gone, may reach 0.
  const int64_t least = npc.m_Kind != NpcKind::kMonster || isGone(npc) ? 0 : 1;
  // The product needs 64 bits: 1000 times 3000000 no longer fits in an int.
  npc.m_CurrentLife = static_cast<int>(std::max(int64_t{permille} * npc.m_CurrentLifeMax / 1000, least));
}

void SyncNpc(const FigureShown& shown, const Message& message) {
  const std::optional<FigurePlace> place = figurePlaceAt(shown.x, shown.y);
  // Without a loaded place nothing is changed or created, and a pending request stays pending.
  if (!place) return;
  KNpc* npc = figureOf(shown.npc);
  if (npc) {
    // This has to be read before the change of region, which gives the figure a region. The own
    // character never counts as appearing.
    const bool appears = npc->m_RegionIdx < 0 && !isOwnFigure(*npc);
    leaveCell(*npc);
    // Two numbers share one field: 0x00050014 is setting 5 at level 20.
    npc->m_NpcSettingIdx = shown.templateAndLevel >> 16;
    npc->m_Level = shown.templateAndLevel & 0xFFFF;
    const int newId = SubWorld->region(place->region).m_RegionID;
    if (npc->m_RegionIdx != place->region)
      SubWorld->NpcChangeRegion(npc->m_RegionIdx < 0 ? -1 : npc->m_RegionId, newId, npc->m_Index, false);
    // The regions around the own character may have moved to other slots.
    if (const auto now = figurePlaceAt(shown.x, shown.y)) takeCell(*npc, *now);
    if (appears) {  // what has happened out of sight is told anew: it may have risen or closed its team
      npc->ProcNetCommand(NPCCMD::Stand);
      npc->SetMenuState(MenuState::kNone);
    }
  } else {
    const int slot = NpcSet->AddServerNpcA(shown.templateAndLevel, 0, shown.x, shown.y, -1);
    // If no slot could be had, the request stays in the list, so SyncNpcMin does not ask again.
    if (!Npc->isSlot(slot)) return;
    npc = &Npc[slot];
    npc->m_ID = shown.npc;
    npc->m_SyncPeople = 0;
    // The request is answered. Left in the list, it would stop SyncNpcMin from asking again once
    // the figure has been removed.
    NpcSet->RemoveNpcRequest(shown.npc);
  }
  // The kind must be set before setLife below, which treats monsters differently.
  npc->m_Kind = shown.kind;
  npc->SetCamp(shown.camp);
  npc->SetCurrentCamp(shown.currentCamp);
  npc->SetSeries(shown.series);
  npc->m_Gold.SetGoldCurrentType(shown.goldType, 0);
  npc->m_ShownBytes = std::to_array(shown.values);
  // A negative value brings no life, and without a known maximum there is nothing to take a share
  // of.
  if (shown.lifePermille >= 0 && npc->m_CurrentLifeMax > 0) setLife(*npc, shown.lifePermille);
  npc->SendSerCommand(NPCCMD{shown.command}, shown.x, shown.y, 0);
  stampRefresh(*npc);
  // The name is not part of the record: it is the rest of the message, cut to 63.
  npc->m_Name = engine::cutText(message.text(sizeof shown), 63);
}

// How far the place is from a character, in cells.
std::pair<int, int> cellsFrom(const KNpc& npc, const FigurePlace& place) {
  // Cells are counted across regions. From cell 2 of one column of regions to cell 1 of the next,
  // it is kColumns - 1 cells.
  const map::Region a = map::regionOfId(npc.m_RegionId), b = SubWorld->region(place.region).place();
  return {std::abs((b.column - a.column) * map::kColumns + place.cellX - npc.m_MapX),
          std::abs((b.row - a.row) * map::kRows + place.cellY - npc.m_MapY)};
}

void moveOther(KNpc& npc, const FigureState& state, FigurePlace place) {
  // Within a region the place is left alone here; the commands for walking and running move the
  // figure there.
  if (npc.m_RegionIdx == place.region) return;
  const bool appears = npc.m_RegionIdx < 0;
  if (!appears) {
    leaveCell(npc);
    // Needs the old m_RegionIdx, so it must run before the new one is stored below.
    SubWorld->region(npc.m_RegionIdx).RemoveNpc(npc.m_Index);
  }
  KRegion& region = SubWorld->region(place.region);
  region.AddNpc(npc.m_Index);
  npc.m_RegionIdx = place.region;
  npc.m_RegionId = region.m_RegionID;
  place.offX = state.offX;
  place.offY = state.offY;
  takeCell(npc, place);
  // A figure coming into sight takes on what it is doing now. Only sitting is told apart;
  // everything else begins as standing.
  if (appears && npc.m_Doing != state.doing)
    npc.ProcNetCommand(state.doing == Doing::kSit ? NPCCMD::Sit : NPCCMD::Stand);
}

void syncOther(KNpc& npc, const FigureState& state, const FigurePlace& place) {
  const int oldLife = npc.m_CurrentLife;
  // Stores the new maximum and compares the old one with it. If the maximum itself has changed, a
  // lower life need not come from a blow, so no loss is shown.
  const bool isAsBefore = std::exchange(npc.m_CurrentLifeMax, +state.lifeMax) == state.lifeMax;
  npc.m_LifePermille = state.lifePermille;
  // Without a usable life in the message the old one stays, but not below 0.
  if (state.lifeSign >= 0 && npc.m_CurrentLifeMax >= 1) {
    setLife(npc, state.lifePermille);
  } else {
    npc.m_CurrentLife = std::max(npc.m_CurrentLife, 0);
  }
  const bool showsLoss = npc.m_Kind == NpcKind::kMonster || npc.m_Kind == NpcKind::kCompanion;
  if (showsLoss && isAsBefore && npc.m_CurrentLife < oldLife) {
    // From 500 to 350 the loss is 150. At 0 thousandths setLife still leaves a living monster 1,
    // so nothing is subtracted and the full 500 is shown.
    npc.SetBlood(oldLife - (state.lifePermille ? npc.m_CurrentLife : 0));
    if (npc.m_Doing != Doing::kHurt) {  // else the blow moves it
      leaveCell(npc);
      takeCell(npc, place);
    }
  }
  npc.SetCurrentCamp(state.currentCamp);
  // The direction is held to 0 to 63, so 70 becomes 63. Figures without m_SyncDir keep their own.
  if (npc.m_SyncDir) npc.m_Dir = std::clamp(+state.direction, 0, 63);
}

// The states last until the server says otherwise, at the latest with one of its next messages.
void syncStates(KNpc& npc, uint8_t states) {
  constexpr int kTicks = 120;  // as long as a figure stays without one
  struct Shown {
    uint8_t flag;
    size_t state;
  };
  constexpr Shown kStates[] = {
      {StateFlag::kFrozen, NormalState::kFreeze},      {StateFlag::kPoisoned, NormalState::kPoison},
      {StateFlag::kConfused, NormalState::kConfusion}, {StateFlag::kStunned, NormalState::kStun},
      {StateFlag::kHidden, NormalState::kHidden},      {StateFlag::kBurning, NormalState::kBurn}};
  for (const auto& [flag, state] : kStates) {
    int& time = npc.m_NormalState[state].Time;
    // A flag lengthens a short time but never cuts a longer one: 30 becomes 120 and 300 stays.
    // Without the flag the state ends at once.
    time = states & flag ? std::max(time, kTicks) : 0;
  }
}

void SyncNpcMin(const FigureState& state) {
  KPlayer& player = Player[1];
  // Death and return have messages of their own; a state report must not interfere with them.
  if (state.doing == Doing::kDeath || state.doing == Doing::kRevive) return;
  const std::optional<FigurePlace> place = figurePlaceAt(state.x, state.y);
  // The distance is measured from the own character, so he needs a region himself.
  if (!place || !player.hasNpc() || player.npc().m_RegionIdx < 0) return;
  constexpr int kFarthest = 30;
  const auto [dx, dy] = cellsFrom(player.npc(), *place);
  // Each direction counts by itself: 30 cells are near enough, 31 are not. Figures beyond that are
  // neither updated nor asked for.
  if (dx > kFarthest || dy > kFarthest) return;

  KNpc* const npc = figureOf(state.npc);
  if (!npc) {
    // An unknown figure is asked for once. The entry stays until SyncNpc shows it or
    // RequestNpcFail reports that there is none.
    if (NpcSet->IsNpcRequestExist(state.npc)) return;
    SendClientCmdRequestNpc(state.npc);
    NpcSet->InsertNpcRequest(state.npc);
    return;
  }
  // The own character's place and life are not taken from this message. For others the region
  // comes first, since syncOther may take a cell in it.
  if (!isOwnFigure(*npc)) {
    moveOther(*npc, state, *place);
    syncOther(*npc, state, *place);
  }
  syncStates(*npc, state.states);
  npc->m_TimerSeconds = state.countdown;
  // Zero means nothing new, and frames received earlier stay.
  if (state.specialFrames) {
    npc->m_SpecialFrames = state.specialFrames;
    npc->m_HasSpecialFrames = true;
  }
  npc->SetNpcState(state.stateGraphics);
  npc->SetRankFF(state.honor);
  npc->m_TitleId = state.title;
  npc->m_TitleId2 = state.title2;
  npc->m_LuckFactor = {state.luckFactor1, state.luckFactor2};
  npc->m_MinValue = {state.value25,  state.value29,  state.value33,  state.value37,
                     state.value46,  state.value50,  state.value54,  state.value122,
                     state.value134, state.value146, state.value150, state.value167};
  npc->m_MinBytes = std::to_array(state.values138);
  npc->m_Name = state.name.text();
  // With the option set, the mount sent here is not taken over.
  if (!options->nIsShowSamePlayer) npc->m_BianShen = state.mount;
  stampRefresh(*npc);
}

void RequestNpcFail(const NoSuchFigure& message) {
  // Once the entry is gone, a later state message may ask for this id again.
  if (NpcSet->IsNpcRequestExist(message.npc)) NpcSet->RemoveNpcRequest(message.npc);
}

void s2csynnpcinfocallback(const FigureInfo& message) {
  if (KNpc* const npc = figureOf(message.npc))
    std::copy(std::begin(message.info), std::end(message.info), npc->m_Info.begin());
}

// ---- The own character's position

void SyncNpcMinPlayer(const OwnFigureAt& at) {
  KNpc* const npc = figureOf(at.npc);
  if (!npc || !isOwnFigure(*npc)) return;
  // The time is taken over even if the place further down cannot be used.
  Player[1].SetExtGameTime(static_cast<uint32_t>(at.gameTime));
  std::optional<FigurePlace> place = figurePlaceAt(at.x, at.y);
  // This only brings him back when he has no region or the place is not loaded. Otherwise he keeps
  // the place that he has.
  if (npc->m_RegionIdx < 0 || !place) {
    const int regionId = map::regionIdAt(at.x, at.y);
    if (!place) {
      leaveCell(*npc);
      // He leaves the old region while its slot is still known. The map is then loaded around the
      // new region, and the place is looked up a second time because the first lookup found
      // nothing.
      if (npc->m_RegionIdx >= 0) SubWorld->region(npc->m_RegionIdx).RemoveNpc(npc->m_Index);
      npc->m_RegionIdx = -1;
      SubWorld->LoadMapC(SubWorld->m_SubWorldID, regionId, false);
      place = figurePlaceAt(at.x, at.y);
      if (!place) return;
    }
    // The -1 says that he comes from no region, which holds on both ways to this line.
    SubWorld->NpcChangeRegion(-1, regionId, npc->m_Index, false);
    place->offX = at.offX;
    place->offY = at.offY;
    takeCell(*npc, *place);
  }
  npc->m_HurtMove = {};
  stampRefresh(*npc);
  // Reached only when he has a region; the returns above leave the painting as it was.
  g_ScenePlace->setIsPaint(true);
}

// Links each record to its function. SyncNpc and RequestNpcFail belong together here: both close
// the requests that SyncNpcMin opens.
constexpr OlderHandler kRows[] = {
    onOlder<MapEntered, SyncWorld>(),        onOlder<PlayerShown, SyncPlayer>(),
    onOlder<PlayerState, SyncPlayerMin>(),   onOlder<FigureShown, SyncNpc>(),
    onOlder<FigureState, SyncNpcMin>(),      onOlder<OwnFigureAt, SyncNpcMinPlayer>(),
    onOlder<NoSuchFigure, RequestNpcFail>(), onOlder<FigureInfo, s2csynnpcinfocallback>(),
};

}  // namespace

extern const std::span<const OlderHandler> kFigureMessages = kRows;
