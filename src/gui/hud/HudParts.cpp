/*
 * Builds the text styles, clips, menu covers and portraits that the parts of the HUD share, and
 * passes on the player's activity to the game scene. The functions keep no state between calls.
 */
#include "gui/hud/HudParts.h"

#include "engine/scene/Touches.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/ZELGameScene.h"

namespace {
constexpr int kFaceGroup = 33;
constexpr float kFaceFrameSeconds = 0.12f;
}  // namespace

TextStyle hudText(float size, Color3B color, float outline, uint8_t outlineOpacity) {
  return {.size = size,
          .color = color,
          .outline = outline,
          .outlineColor = {0, 0, 0, outlineOpacity},
          .font = kit::kFont};
}

TextStyle hudSmallText(Color3B color) {
  return {.size = 12, .color = color, .outline = 1, .font = kit::kPlainFont};
}

float scaleToFit(Size content, Size room) {
  if (content.width <= 0 || content.height <= 0) return 1;
  // The smaller ratio makes both sides fit without distortion: content of 100 x 50 in a room of 50
  // x 50 gets 0.5.
  return std::min(room.width / content.width, room.height / content.height);
}

Clip* createRoundClip(Vec2 center, float radius, int segments) {
  auto* circle = make<Shapes>();
  circle->disc(center, radius, kWhite, segments);
  return Clip::create(circle, 0.5f);
}

Panel* addMenuCover(Node& hud, int z, std::function<void()> close) {
  Panel* cover = hud.add(Panel::create(hud.size()), {}, z);
  cover->setGlobalZ(1);  // the mini map and the quest tracker lie above the HUD
  // The cover hands `close` to closePopup instead of running it directly in its own click handler.
  cover->whenClicked([close = std::move(close)] { app().touches.closePopup(close); });
  return cover;
}

Sprite* createFacePortrait(int face) {
  ZELPakManager* sprites = ZELPakManager::getInstance();
  const stResourceLocation location{"interfaces", kFaceGroup, face};
  Sprite* portrait = sprites->createAnimationSprite(location, kFaceFrameSeconds);
  // Falls back to the still picture when no animation could be made.
  return portrait ? portrait : sprites->createSprite(location);
}

void notePlayerActivity() {
  if (ZELGameScene* scene = ZELGameScene::getInstance()) scene->noteUserActivity();
}
