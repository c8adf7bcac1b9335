// The effects of skills that spawn others, leave a trail or follow their caster, and the far field.
#include "render/effects/ZELMagicEffect.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

// Those with a picture.
int countEffects(const Node& node, int magicId) {
  const auto* effect = dynamic_cast<const ZELMagicEffect*>(&node);
  int count = effect && effect->magicId() == magicId && effect->sprite();
  for (const Node* child : node.children()) count += countEffects(*child, magicId);
  return count;
}

struct Cast {
  const char* name;
  uint32_t weapon, skill;
  int magicId;    // of sandbox/data/tables/effects.txt: what must show
  float seconds;  // from then until the picture
};
constexpr uint32_t kSpikeTrap = 118;
constexpr Cast kCasts[] = {
    {"meteors fall", realm::item::Staff, realm::skill::FireRain, 33, 0.45f},
    {"swords fall", realm::item::DragonSword, realm::skill::ThousandSwords, 36, 0.25f},
    {"ice strikes", realm::item::Staff, realm::skill::IceArrow, 31, 0.15f},
    {"spikes under the enemy", realm::item::Bow, kSpikeTrap, 39, 0.2f},
    {"a sword wave", realm::item::DragonSword, realm::skill::SwordWave, 9, 0.2f},
    {"a whirlwind", realm::item::DragonSword, realm::skill::Whirlwind, 17, 0.15f},
    {"rage lasts", realm::item::DragonSword, realm::skill::Rage, 23, 0.7f},
};

// A cast ends a walk, and on a slow machine the last one may come late. So the character may have to set off
// again. A monster may stand on one of the cells beside the target.
void walkBetweenCasts(Player& player, uint32_t target) {
  constexpr int kRows[] = {0, 1, -1};
  size_t tries = 0;
  player.waitUntil("the character is close to the target", [&] {
    if (!mainPlayer().isStandingStill()) return false;
    const Vec2 place = gameScene().FindCharacterByID(target)->getMapGrid();
    if (stepsBetween(ownCell(), place) <= 1) return true;
    const int row = kRows[tries++ % std::size(kRows)];
    gameScene().gotoGrid(static_cast<int>(place.x) - 1, static_cast<int>(place.y) + row, true);
    return false;
  });
}

void castAll(Player& player) {
  const std::string hero = mainPlayer().m_name;
  player.tell("freeze on");
  player.tell(textf("place %s nanjiao 54 37", hero.c_str()));
  player.waitUntil("the field is shown",
                   [] { return gameScene().m_mapFileName == "nanjiao" && gameScene().isMapShown(); });
  const auto foe = static_cast<uint32_t>(
      std::stoul(player.tell(textf("spawn %s %u 3 0", hero.c_str(), realm::npc::BullKing))));
  for (const Cast& cast : kCasts) {
    player.tell(textf("skill %s %u 1", hero.c_str(), cast.skill));
    player.tell(textf("wear %s %u", hero.c_str(), cast.weapon));
    const uint32_t target = cast.skill == realm::skill::Rage ? mainPlayer().m_tempId : foe;
    player.waitUntil("skill and target are known", [&] {
      return mainPlayer().FindSkillByID(cast.skill) && mainPlayer().holdsWeaponFor(cast.skill) &&
             gameScene().FindCharacterByID(target);
    });
    if (cast.skill == realm::skill::Whirlwind) walkBetweenCasts(player, target);
    // A slow machine may miss an effect that is short.
    player.checkSoon(cast.name, [&] {
      if (countEffects(gameScene(), cast.magicId) > 0) return true;
      mainPlayer().castSkillOnTarget(cast.skill, target);
      return false;
    });
    player.input.wait(cast.seconds);
    player.picture(cast.name);
    player.input.wait(1.4f);  // the pace that the server allows
  }
}

const Scenario kSkillEffects{48, "skill-effects", {inGame(castAll)}};

}  // namespace
}  // namespace tour
