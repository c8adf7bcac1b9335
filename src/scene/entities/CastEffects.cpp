/*
 * Finds the effect of a skill and the point a cast is aimed at, then shows the effect and notes
 * its arrival. `launchCastEffect` keeps these last two apart: the nodes need a layer and enabled
 * effects, while the impact time needs only a valid effect and a scene.
 */
#include "scene/entities/CastEffects.h"

#include "protocol/Skills.h"
#include "render/effects/ZELMagicEffect.h"
#include "res/tables/ZELPropertyManager.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELEntity.h"

int magicOfSkill(uint32_t skillId) {
  const int magicId = ZELTableManager::getInstance()->getSkillMagicID(skillId);
  const bool known =
      magicId >= 0 && ZELPropertyManager::getInstance()->getMagicProperty(static_cast<uint32_t>(magicId));
  return known ? magicId : -1;
}

Vec2 castTargetPoint(const SkillCast& cast, Vec2 otherwise) {
  if (const ZELEntity* target = findNpcOrCharacter(cast.targetId)) return target->position();
  // Cell 0, 0 counts as no cell at all; one coordinate other than 0 is enough to make it a target.
  return cast.targetX != 0 || cast.targetY != 0 ? pointOfCell(cast.targetX, cast.targetY) : otherwise;
}

void launchCastEffect(const SkillCast& cast, const CastEffect& effect, Node* layer) {
  if (effect.magicId < 0) return;
  if (layer && !ZELMagicEffect::isCastFxDisabled()) {
    const auto launch = [&](int magicId) {
      layer->addChild(ZELMagicEffect::create(
          magicId, effect.from, effect.to, static_cast<int>(cast.targetId), static_cast<int>(cast.casterId),
          -1, cast.direction, -1, effect.fromWeapon, ZELMagicEffect::serverSkillLifeMs(cast.skillId)));
    };
    launch(effect.magicId);
    const int arrow = effect.withArrow ? magicOfSkill(kSkillBowAttack) : -1;
    // If the cast's own effect is already that of the bow attack, a second one isn't added.
    if (arrow >= 0 && arrow != effect.magicId) launch(arrow);
  }
  if (ZELGameScene* scene = ZELGameScene::getInstance()) {
    const int delayMs = ZELPropertyManager::getInstance()->computeEffectImpactDelayMs(
        static_cast<uint32_t>(effect.magicId), effect.from.distance(effect.to));
    // The scene gets a moment, not a delay: at clock 10000 with a delay of 400 it is 10400.
    scene->recordSkillImpactTime(cast.casterId, entityClockMs() + delayMs);
  }
}
