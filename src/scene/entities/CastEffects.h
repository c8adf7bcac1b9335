#pragma once
// The visuals of a skill cast.
#include "engine/engine.h"
#include "protocol/Combat.h"

struct MagicDataPropertyLayout;

int magicOfSkill(uint32_t skillId);  // -1: the skill has no effect, or the effect has no record

// Where the cast is aimed: at its target if that is in sight, else at its cell, else at `otherwise`.
Vec2 castTargetPoint(const SkillCast&, Vec2 otherwise);

struct CastEffect {
  int magicId = -1;
  Vec2 from, to;
  bool fromWeapon = false;
  bool withArrow = false;  // the effect of the plain bow attack flies along
};

// Adds the effect to the layer, unless that is null or effects are switched off. In any case it notes when
// the effect arrives, because the cast's hits are shown then.
void launchCastEffect(const SkillCast&, const CastEffect&, Node* layer);
