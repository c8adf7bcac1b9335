/*
 * Puts sprite animations in the middle of a panel, either looping or played once; the single run
 * starts from the looping sprite.
 */
#include "gui/windows/crafting/CraftEffects.h"

#include "gui/kit/Widgets.h"
#include "res/sprites/ZELPakManager.h"

namespace {

constexpr float kSecondsPerFrame = 0.08f, kStillSeconds = 1;
constexpr int kResultZ = 500;

}  // namespace

Sprite* addLoopingEffect(Node& panel, int group, int frame, int z) {
  Sprite* const effect =
      ZELPakManager::getInstance()->createAnimationSprite({"interfaces", group, frame}, kSecondsPerFrame);
  if (effect) effect->setName(textf("effect-%d-%d", group, frame));
  return panel.add(effect, kit::centerOf(panel), z);
}

void playEffectOnce(Node& panel, int group, int frame) {
  Sprite* const effect = addLoopingEffect(panel, group, frame, kResultZ);
  if (!effect) return;
  // The loop has to stop before the single run, whose end removes the sprite. Group 3 and frame 12
  // look up "anim_interfaces_003_00012".
  effect->stopActions();
  if (Animation* const animation =
          app().pictures.animation(textf("anim_interfaces_%03d_%05d", group, frame))) {
    effect->play(animation, {.forever = false, .done = [effect] { effect->removeFromParent(); }});
  } else {
    effect->run(act::sequence({act::delay(kStillSeconds), act::removeSelf()}));
  }
}
