#pragma once
// Which animation of a figure's pictures shows an action, and how it is played.
#include "scene/entities/EntityAction.h"

// Animations inside a figure's picture. On foot, the number of most actions is also their animation.
namespace Pose {
enum : int {
  Stand = 0,
  Walk = 1,
  Run = 2,
  RidingStand = 14,
  RidingWalk = 15,
  RidingRun = 16,
  RidingStrike = 17,
  RidingSpell = 18,
  RidingDeath = 20,
  RidingBow = 22,
  Gather = 24,
  UnarmedRidingStand = 25,  // followed by walk and run
  RidingShot = 34,          // is drawn as RidingBow
};
}  // namespace Pose

enum class Stance { OnFoot, Rider, UnarmedRider, HorsePet };

struct FigurePose {
  int state = Pose::Stand;
  int hairState = Pose::Stand;  // hair has no animations of its own for unarmed riders and archers
  float frameDelay = 0;         // seconds
  bool pingPong = false;
};

FigurePose figurePose(ZELEntityAction, int actionParam, Stance, const CharacterDataProperty& model);

Stance riderStance(uint32_t rightHandItem);

// Which of a picture's directions shows an entity's. directionCount: 0 if the picture doesn't name it,
// then 8.
constexpr int pictureDirection(int direction, int directionCount) {
  return directionCount > 0 ? direction * directionCount / 8 : direction;
}
