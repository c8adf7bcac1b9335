/*
 * Turns the figures of the world into the records from which a client draws them. showFigure
 * introduces a figure to one onlooker and notes it in his inSight, and hideFigure takes it out
 * again; later changes go out through sendState and sendFigureState. Players need a PlayerState
 * and a FigureState, NPCs only the latter. The records are built anew at each sending, so a change
 * has to be stored in the figure before it is sent.
 */
#include "sandbox/realm/older/OlderLook.h"

#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderSkills.h"
#include "sandbox/realm/older/OlderStorage.h"
#include "sandbox/realm/older/OlderTeams.h"

namespace realm {
namespace {

// Negative, so they can't be mistaken for a row, which counts from 0.
constexpr int kMan = -1, kWoman = -2;  // in place of a row of the table
constexpr int kSight = 28 * OlderPlace::kCell;
constexpr std::string_view kGameMaster = "BạchLiên";  // a bot with that sign
constexpr int kThousand = 1000;

int permilleOf(const OlderFigure& figure) {
  // Rounded down: 45 of 120 life give 375. A maximum of 0 gives 0 instead of a division by zero.
  return figure.maxLife > 0 ? std::clamp(figure.life * kThousand / figure.maxLife, 0, kThousand) : 0;
}

int rowOf(const OlderFigure& figure) {
  if (const auto* const npc = dynamic_cast<const OlderNpc*>(&figure)) return npc->info.row;
  return static_cast<const OlderPlayer&>(figure).sheet.isWoman ? kWoman : kMan;
}

uint8_t flagsOf(const OlderPlayer& player) {
  // The place goes before the mode: in the town even a PK mode shows as peaceful.
  if (isPeaceful(player.place)) return PlayerFlag::kPeaceful;
  constexpr uint8_t kModes[] = {PlayerFlag::kPeaceful, PlayerFlag::kPk, 0};
  return PlayerFlag::kFightMode | kModes[std::min<size_t>(player.sheet.pkMode, 2)];
}

// Of playertitle.txt and RankSetting.txt in sandbox/data/older/settings, which begin with 1 and 2.
int titleOf(const OlderPlayer& player) {
  constexpr uint32_t kTitles = 12;
  // A client's player of level 80 gets 80 / 25 - 1 = 2, and below level 50 it is 0. Bots have no
  // session and get 1 to 12 by their id, so theirs doesn't change with the level.
  return player.session ? std::clamp(player.level / 25 - 1, 0, 3) : 1 + static_cast<int>(player.id % kTitles);
}
// Level 60 gives 2 + 2 = 4; from level 100 on it stays 6.
int rankOf(const OlderPlayer& player) { return 2 + std::min(player.level / 25, 4); }

FigureState figureStateOf(const OlderFigure& figure) {
  FigureState state{.npc = figure.id,
                    .x = figure.place.x,
                    .y = figure.place.y,
                    .currentCamp = figure.camp,
                    .doing = figure.doing,
                    .states = figure.states,
                    .luckFactor1 = 1,
                    .lifePermille = permilleOf(figure),
                    .luckFactor2 = 1,
                    .lifeMax = figure.maxLife};
  state.name.set(figure.name);
  if (const auto* const player = dynamic_cast<const OlderPlayer*>(&figure)) {
    // lifePermille needs no bonus, which would raise life and maximum alike.
    state.lifeMax = withBonus(player->world, player->maxLife);
    state.title = titleOf(*player);
    state.mount = player->look.mask;
    std::ranges::copy(stateGraphicsOf(*player), state.stateGraphics);
  }
  return state;
}

// The shorter record that goes ahead at the first sight.
PlayerShown shown(const PlayerState& state, const OlderLook& look) {
  // Taken from the same PlayerState that is sent next, so the two can't disagree. Only the mask
  // comes from the look, as stateOf doesn't fill it in.
  return {.walkSpeed = state.walkSpeed,
          .runSpeed = state.runSpeed,
          .helm = state.helm,
          .armor = state.armor,
          .weapon = state.weapon,
          .horse = state.horse,
          .rank = state.rank,
          .npc = state.npc,
          .flags = state.flags,
          .mount = look.mask,
          .cloak = state.cloak,
          .stall = state.stall,
          .guild = state.guild,
          .text = state.text,
          .guildFigure = state.guildFigure,
          .honor = state.honor,
          .gmMark = state.gmMark,
          .factionAdvance = state.factionAdvance,
          .roleValue1 = state.roleValue1,
          .roleValue2 = state.roleValue2,
          .roleValue3 = state.roleValue3,
          .totem = state.totem};
}

}  // namespace

bool isPeaceful(const OlderPlace& place) { return place.map == kOlderTown; }

bool isBeside(const OlderPlace& a, const OlderPlace& b) {
  return a.map == b.map && std::abs(a.x / OlderPlace::kRegionWidth - b.x / OlderPlace::kRegionWidth) <= 1 &&
         std::abs(a.y / OlderPlace::kRegionHeight - b.y / OlderPlace::kRegionHeight) <= 1;
}

bool isInView(const OlderPlayer& player, const OlderFigure& figure) {
  // The regions matter even within the 896 map units of kSight: x = 500 and x = 1030 are only 530
  // apart, but lie in columns 0 and 2, so the figure isn't in view.
  return distance(player.place, figure.place) <= kSight && isBeside(player.place, figure.place);
}

PlayerState stateOf(const OlderPlayer& player) {
  const OlderSpeed speed = speedOf(player);
  PlayerState state{.npc = player.id,
                    .walkSpeed = speed.walk,
                    .runSpeed = speed.run,
                    .helm = player.look.helm,
                    .armor = player.look.armor,
                    .weapon = player.look.weapon,
                    .horse = player.look.horse,
                    .rank = rankOf(player),
                    .flags = flagsOf(player),
                    .cloak = player.look.cloak,
                    .autoPlay = player.playsItself,
                    .gmMark = player.name == kGameMaster,
                    .roleValue1 = player.sheet.reputation,
                    .allyGroup = teamNumber(player),
                    .pkGroup = -1};
  state.guild.set(player.guild);
  state.guildFigure = player.guildRank;
  state.stallName.set(player.stall);
  state.stall = !player.stall.empty();
  state.boxes = hasBoxes(player) ? 3 : 0;
  state.companionBag = hasBoxes(player);
  return state;
}

void showFigure(OlderPlayer& onlooker, const OlderFigure& figure) {
  const auto* const npc = dynamic_cast<const OlderNpc*>(&figure);
  // In templateAndLevel the row fills the upper 16 bits and the level the lower ones: a woman of
  // level 30 is -2 * 65,536 + 30, or 0xFFFE001E.
  onlooker.send(FigureShown{.camp = figure.camp,
                            .currentCamp = figure.camp,
                            .series = figure.series,
                            .command = figure.doing,
                            .kind = figure.kind,
                            .x = figure.place.x,
                            .y = figure.place.y,
                            .npc = figure.id,
                            .templateAndLevel = rowOf(figure) * 0x10000 + figure.level,
                            .goldType = static_cast<uint16_t>(npc ? npc->gold : 0),
                            .lifePermille = permilleOf(figure)},
                figure.name);
  if (const auto* const player = dynamic_cast<const OlderPlayer*>(&figure)) {
    const PlayerState state = stateOf(*player);
    onlooker.send(shown(state, player->look));
    onlooker.send(state);
  }
  onlooker.send(figureStateOf(figure));
  // His own figure isn't entered in inSight, so hideFigure would send nothing for it.
  if (figure.id == onlooker.id) return;
  onlooker.inSight.insert(figure.id);
  if (figure.isMoving())  // the client would leave it standing there
    onlooker.send(FigureWalks{.npc = figure.id, .x = figure.goal.x, .y = figure.goal.y});
  if (!figure.isAlive()) onlooker.send(FigureDies{.npc = figure.id});  // he lies there until he returns
}

void hideFigure(OlderPlayer& onlooker, uint32_t id) {
  // Nothing is sent for a figure that the client doesn't know, so a second call has no effect.
  if (onlooker.inSight.erase(id) > 0) onlooker.send(FigureGone{.npc = id, .leavesRegion = 1});
}

// Other servers have bonuses that the client can't work out.
int withBonus(const OlderWorld& world, int value) {
  // 100 becomes 120; fractions are dropped, so 7 becomes 8.
  return world.base.habits.olderFullFights ? value * 6 / 5 : value;
}

void sendVitals(OlderPlayer& player) {
  const OlderSheet& sheet = player.sheet;
  // Only what is told grows: wound and heal go on reckoning with the stored life and mana. Stamina
  // is told without the bonus.
  const auto told = [&player](int value) { return withBonus(player.world, value); };
  player.send(OwnVitals{.life = told(player.life),
                        .stamina = sheet.stamina,
                        .mana = told(sheet.mana),
                        .team = player.teamRole,
                        .lifeMax = told(player.maxLife),
                        .staminaMax = sheet.maxStamina,
                        .manaMax = told(sheet.maxMana),
                        .specialPointMax = 100});
}

void sendState(OlderPlayer& player) { player.world.sendToSelfAndOnlookers(player, stateOf(player)); }

void sendFigureState(const OlderFigure& figure) {
  // Unlike sendState it also serves NPCs, whose life and place onlookers learn from it.
  figure.world.sendToSelfAndOnlookers(figure, figureStateOf(figure));
}

}  // namespace realm
