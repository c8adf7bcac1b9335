#include "sandbox/realm/older/OlderCombat.h"

#include "sandbox/data/OlderLevels.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderSkills.h"

namespace realm {
namespace {

constexpr int kStaggerFrames = 8;
constexpr std::chrono::seconds kRespawn{8};

// The client frees the figure after its last pictures, so the next one needs another id.
void die(OlderNpc& npc, OlderPlayer* by) {
  OlderWorld& world = npc.world;
  world.sendToOnlookers(npc, FigureDies{.npc = npc.id});
  events::older::killed(npc, by);
  for (OlderPlayer& player : world.players) player.inSight.erase(npc.id);
  if (npc.info.respawns) world.after(kRespawn, [&world, info = npc.info] { world.addNpc(info); });
  world.removeNpc(npc.id);
}

// It is thrown back by a cell, if there is room.
void stagger(OlderNpc& npc, const OlderFigure& by) {
  const auto away = [](int from, int to) { return OlderPlace::kCell * ((to > from) - (to < from)); };
  const OlderPlace behind{npc.place.map, npc.place.x + away(by.place.x, npc.place.x),
                          npc.place.y + away(by.place.y, npc.place.y)};
  if (isWalkable(npc.world.base, behind)) npc.place = behind;
  npc.goal = npc.place;
  npc.world.sendToOnlookers(
      npc, FigureHurt{.npc = npc.id, .frames = kStaggerFrames, .x = npc.place.x, .y = npc.place.y});
}

}  // namespace

void wound(OlderFigure& target, int damage, OlderFigure* by) {
  if (!target.isAlive()) return;
  target.life = std::clamp(target.life - damage, 0, target.maxLife);
  if (auto* const npc = dynamic_cast<OlderNpc*>(&target)) {
    sendFigureState(target);
    if (by) npc->foe = by->id;
    if (!npc->isAlive()) return die(*npc, dynamic_cast<OlderPlayer*>(by));
    if (by && npc->world.base.habits.olderFullFights) stagger(*npc, *by);
    return;
  }
  auto& player = static_cast<OlderPlayer&>(target);
  sendVitals(player);
  sendFigureState(player);
  // The client would end his own blow, which lands all the same.
  if (player.isAlive() && Clock::now() < player.strikesUntil) return;
  player.doing = OlderFigure::Stands;
  if (player.isAlive())
    return player.world.sendToSelfAndOnlookers(
        player,
        FigureHurt{.npc = player.id, .frames = kStaggerFrames, .x = player.place.x, .y = player.place.y});
  player.goal = player.place;
  player.world.sendToSelfAndOnlookers(player, FigureDies{.npc = player.id});
  events::older::died(player, by);
}

// A blow is physical, and also of the element that its figure's series has. Armor keeps off less of it the
// higher the attacker's level is: gear grows with the levels, too.
void landBlow(OlderFigure& target, int damage, OlderFigure& by) {
  if (const auto* const player = dynamic_cast<const OlderPlayer*>(&target)) {
    constexpr int kForce = 100, kForcePerLevel = 5, kLeastShare = 4;  // a quarter of a blow always lands
    struct Resistance {
      const char* attribute;
      size_t ofLevels;  // in Growth::resist
    };
    constexpr std::array<Resistance, 5> kResistances{
        {{"physicsres_p", 4}, {"poisonres_p", 2}, {"coldres_p", 1}, {"fireres_p", 0}, {"lightingres_p", 3}}};
    const auto has = [player](const char* attribute) { return olderBonusOf(*player, attribute); };
    const auto resists = [&](const Resistance& one) {
      const olderLevel::Growth& growth = olderLevel::kGrowth.at(player->sheet.series);
      return has(one.attribute) + player->level * growth.resist.at(one.ofLevels) / 100;
    };
    const int resisted = resists(kResistances[0]) + (by.series ? resists(kResistances.at(by.series)) : 0);
    const int defense = has("armordefense_v") + has("adddefense_v");
    const int force = kForce + kForcePerLevel * by.level;
    damage = std::max(damage * (100 - resisted) / 100 * force / (force + defense), damage / kLeastShare);
  }
  wound(target, std::max(damage, 1), &by);
}

void heal(OlderPlayer& player, int life, int mana) {
  player.life = std::min(player.maxLife, player.life + life);
  player.sheet.mana = std::min(player.sheet.maxMana, player.sheet.mana + mana);
  sendVitals(player);
}

}  // namespace realm
