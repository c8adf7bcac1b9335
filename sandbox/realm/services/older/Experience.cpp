// Experience, levels, and the attribute points that they give.
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Teams.h"
#include "sandbox/data/OlderLevels.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderCombat.h"
#include "sandbox/realm/older/OlderExperience.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderSkills.h"
#include "sandbox/realm/older/OlderTeams.h"

namespace realm {
namespace {

// Turns kills into experience, experience into levels, and levels into points to spend. A kill's
// reward is split among the killer's companions on the map; earnOlder adds each share and calls
// levelUp for as long as the total pays for a level, and spend later turns free points into
// attributes. The maxima of life, stamina and mana are stored and raised in place, so both levelUp
// and spend must tell the client the new values.
const olderLevel::Growth& growthOf(const OlderPlayer& player) {
  return olderLevel::kGrowth.at(player.sheet.series);
}

// From some level on he belongs to a faction of his element.
void joinFaction(OlderPlayer& player) {
  constexpr int kFromLevel = 10;
  OlderSheet& sheet = player.sheet;
  // This runs at each entry and at each new level, so a faction he already has must end it. The
  // call at entry serves those who are past the level but still have none.
  if (player.level < kFromLevel || sheet.faction >= 0) return;
  // The factions given here have even numbers: series 3 gives faction 6.
  sheet.faction = static_cast<int8_t>(sheet.series * 2);
  player.send(FactionChanged{
      .camp = player.camp, .faction = sheet.faction, .firstFaction = sheet.faction, .joined = 1});
}

void levelUp(OlderPlayer& player) {
  const olderBag::GearBonus& gear = olderBag::gearBonus(player);
  const olderLevel::Growth& growth = growthOf(player);
  Character& character = player.character;
  OlderSheet& sheet = player.sheet;
  ++player.level;
  character.freePoints += olderLevel::kAttributePoints;
  character.skillPoints += olderLevel::kSkillPoints;
  player.maxLife += growth.life;
  sheet.maxStamina += growth.stamina;
  sheet.maxMana += growth.mana;
  olderBag::updateLook(player);  // a skill's share of his life grows, too
  // The refill comes after updateLook, which may still raise the most life. A dead player gets the
  // higher maxima, but the level doesn't bring him back to life.
  if (player.isAlive()) {
    sheet.mana = sheet.maxMana;
    sheet.stamina = sheet.maxStamina;
    player.life = player.maxLife;
  }
  // The maxima go out without the share of his gear: a most life of 500 with 60 from gear is sent
  // as 440.
  player.send(LevelReached{.level = static_cast<uint16_t>(player.level),
                           .attributePoints = static_cast<int32_t>(character.freePoints),
                           .skillPoints = static_cast<int32_t>(character.skillPoints),
                           .lifeMax = player.maxLife - gear.life,
                           .staminaMax = sheet.maxStamina - gear.stamina,
                           .manaMax = sheet.maxMana - gear.mana});
  learnOlderSkillsOfLevel(player);
  joinFaction(player);
  sendFigureState(player);
  player.send(stateOf(player));  // his rank, and whether he has boxes now
  for (OlderPlayer* const mate : companionsOnMap(player))
    if (mate != &player)
      mate->send(TeammateLevel{.level = static_cast<uint16_t>(player.level), .npc = player.id});
  for (OlderPlayer& other : player.world.players)  // only this tells them the level
    if (other.inSight.contains(player.id)) showFigure(other, player);
}

void rewardKill(OlderNpc& npc, OlderPlayer* killer) {
  if (!killer) return;
  const std::vector<OlderPlayer*> players = companionsOnMap(*killer);
  // Equal weights ask for an even split, whoever struck the blow. An npc of level 4 is worth 20 +
  // 15 * 4 = 80 in total.
  const std::vector<uint32_t> shares =
      shareExperience(static_cast<uint32_t>(20 + 15 * npc.level), std::vector<uint64_t>(players.size(), 1));
  for (size_t i = 0; i < players.size(); ++i) {
    earnOlder(*players[i], static_cast<int>(shares[i]));
    // A captain gains a point of leadership for each kill that he has a share in, even if a mate
    // made it.
    if (players[i]->teamRole == TeamRole::Captain)
      players[i]->send(LeadershipChanged{.value = ++players[i]->sheet.leadership});
  }
}

void spend(OlderPlayer& player, const SpendAttribute& request) {
  enum Kind : uint8_t { Strength, Dexterity, Vitality, Energy };
  OlderSheet& sheet = player.sheet;
  // The request's kind is the index here, so this order must stay that of Kind.
  int* const values[] = {&sheet.strength, &sheet.dexterity, &sheet.vitality, &sheet.energy};
  // Points below 1 are refused before the cast, which would make a huge number of a negative one.
  // The last test keeps the unsigned freePoints from wrapping below zero.
  if (request.kind > Energy || request.points < 1 ||
      static_cast<uint32_t>(request.points) > player.character.freePoints)
    return;
  const olderLevel::Growth& growth = growthOf(player);
  player.character.freePoints -= static_cast<uint32_t>(request.points);
  *values[request.kind] += request.points;
  // Vitality raises only the maxima, not the present life or stamina. With 5 life per point, 3
  // points add 15.
  if (request.kind == Vitality) {
    player.maxLife += request.points * growth.lifePerVitality;
    sheet.maxStamina += request.points * growth.staminaPerVitality;
    olderBag::updateLook(player);
  }
  if (request.kind == Energy) sheet.maxMana += request.points * growth.manaPerEnergy;
  player.send(AttributeChanged{.kind = request.kind,
                               .value = *values[request.kind],
                               .currentStrength = sheet.strength,
                               .pointsLeft = static_cast<int32_t>(player.character.freePoints)});
  sendVitals(player);
}

const Service kExperience{
    when(events::older::killed, rewardKill),
    when(events::older::entered, joinFaction),
    on<AskUpdate>(Stage::OlderPlaying, "older-values",
                  [](OlderPlayer& player, const AskUpdate&) { sendVitals(player); }),
    on<SpendAttribute>(Stage::OlderPlaying, "older-attribute", spend),
    command("older-experience",
            [](Arguments& words) {
              OlderPlayer& player = words.olderPlayer();
              earnOlder(player, words.number());
            }),
};

}  // namespace

void earnOlder(OlderPlayer& player, int experience) {
  uint32_t& has = player.character.experience;
  has += static_cast<uint32_t>(std::max(experience, 0));
  // One gain may pay for several levels. The price is looked up by the present level, so it must
  // be taken off before levelUp raises that: with prices of 100 and 200, a total of 350 gives two
  // levels and leaves 50. At the highest level experience just adds up.
  while (player.level < olderLevel::kHighest &&
         has >= static_cast<uint32_t>(olderLevel::experience(player.level))) {
    has -= static_cast<uint32_t>(olderLevel::experience(player.level));
    levelUp(player);
  }
  player.send(ExperienceChanged{.value = static_cast<int32_t>(has)});
}

}  // namespace realm
