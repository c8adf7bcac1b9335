/*
 * Turns the sprite text of a record into one animated child of the effect. `build` parses the
 * name, picks a frame by direction, lets `findSprite` search the packs, and then sets blend, place
 * and end of animation. The pack that had the picture is remembered for all effects. `tryPack`
 * also settles whether each direction has its own animation or is a part of a shared one, and
 * `playOnce` and `retargetSpriteDirection` depend on that result.
 */
#include "render/effects/EffectSprite.h"

#include <unordered_map>

#include "core/Singleton.h"
#include "render/effects/Directions.h"
#include "render/effects/MagicText.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/MagicProperties.h"

namespace {

constexpr int kNoSpriteGroup = 92;
constexpr float kDegreesPerRadian = 57.29578f;
constexpr float kCanvasLift = 22;

// The pack that has the sprite of "pack|group|frame"; "" when none has it.
struct ResolvedPacks {
  // Held in a singleton, so one effect's search spares later effects with the same key from
  // repeating it.
  std::unordered_map<std::string, std::string> s_resolvedPackCache;
};

std::vector<std::string> candidatePacks(const EffectSpriteName& name) {
  // A named pack is the only candidate; otherwise "magic" and "magic2" to "magic9" are tried in
  // that order.
  if (!name.pack.empty()) return {name.pack};
  std::vector<std::string> packs{"magic"};
  for (int number = 2; number <= 9; ++number) packs.push_back("magic" + std::to_string(number));
  return packs;
}

Blend blendOf(int blendKind) {
  using engine::Factor;
  switch (blendKind) {
    case 1:
    case 2: return {Factor::One, Factor::One};
    case 3: return kAdd;
    case 8: return {Factor::SourceColor, Factor::OneMinusSourceColor};
    default: return {};
  }
}

enum class AnimationEnd { Loop, KeepLastFrame, RemoveEffect, HideSprite };

AnimationEnd animationEndOf(int animEndMode) {
  switch (animEndMode) {
    case 1:
    case 5: return AnimationEnd::Loop;
    case -1:
    case 0: return AnimationEnd::KeepLastFrame;
    case 2:
    case 3: return AnimationEnd::RemoveEffect;
    // Any mode not listed hides the sprite at the end but leaves the effect in place.
    default: return AnimationEnd::HideSprite;
  }
}

}  // namespace

EffectSpriteName EffectSpriteName::parse(std::string_view text, int baseFrame) {
  constexpr size_t kNone = std::string_view::npos;
  EffectSpriteName name;
  name.projectile = text.find("obj") != kNone || text.find("Obj") != kNone;
  if (!isMagicTextSet(text)) return name;

  // A backslash takes precedence over a slash when the text has both.
  const size_t separator = text.find('\\') != kNone ? text.find('\\') : text.find('/');
  name.group = leadingInteger(text);
  // "pack/123" begins with no number, so the group comes from behind the separator: 123. "12/7"
  // already has group 12 and keeps it.
  if (name.group == 0 && separator != kNone) name.group = leadingInteger(text.substr(separator + 1));
  // A text of "0" borrows the base frame as its group: with base frame 7 the group is 7. With base
  // frame 0 it means no sprite, as `wanted` shows below.
  if (text == "0") name.group = baseFrame;
  // "obj" anywhere in the text overrides the pack written before the separator.
  if (name.projectile)
    name.pack = "obj";
  else if (separator != kNone)
    name.pack = text.substr(0, separator);
  name.wanted = name.group >= 0 && name.group != kNoSpriteGroup && !(text == "0" && baseFrame == 0);
  return name;
}

int EffectSprite::directionAlong(Vec2 heading) const {
  // Every count other than 16 is handled with eight directions.
  return m_directionCount == 16 ? directionOf16(heading.x, heading.y) : directionOf8(heading.x, heading.y);
}

void EffectSprite::build(Node& effect, const MagicDataPropertyLayout& record, Vec2 from, Vec2 to,
                         int direction, bool fromWeapon) {
  const int baseFrame = record.baseFrame;
  m_name = EffectSpriteName::parse(record.sprite.view(), baseFrame);
  if (!m_name.wanted) return;

  m_directionCount = record.directionCount;
  m_frameDelay = record.frameDelayMs >= 1 ? static_cast<float>(record.frameDelayMs) / 1000 : 0.1f;
  // With a single direction the base frame itself picks the picture, and the heading plays no
  // part.
  if (m_directionCount == 1) {
    m_direction = baseFrame;
    findSprite(baseFrame, baseFrame);
  } else {
    // The given direction counts only when there is no way to derive one from the path; a negative
    // one is ignored.
    m_direction = from == to && direction >= 0 ? direction : directionAlong(to - from);
    // Projectiles take frame 0 whatever their direction, because they are rotated instead.
    findSprite(m_name.projectile || m_directionCount < 2 ? 0 : m_direction, baseFrame);
  }
  if (!m_sprite) return;

  m_sprite->setBlend(blendOf(record.blendKind));
  const Size canvas = m_sprite->size();
  // Pictures on these two square canvases are raised by 22 pixels, except those that come from a
  // weapon.
  if (!fromWeapon && (canvas == Size{512, 512} || canvas == Size{256, 256}))
    m_sprite->setPosition({0, kCanvasLift});
  effect.addChild(m_sprite);
  // Projectiles keep looping whatever `animEndMode` says.
  if (!m_name.projectile)
    playOnce(record.animEndMode);
  else if (from.distance(to) < 0.01f)
    m_sprite->setRotation(static_cast<float>(m_direction) * 45 - 90);
  else
    rotateAlong(to - from);
}

void EffectSprite::findSprite(int frame, int baseFrame) {
  const std::string key =
      textf("%s|%d|%d", m_name.pack.empty() ? "magic" : m_name.pack.c_str(), m_name.group, frame);
  const auto [resolved, isNew] = singleton<ResolvedPacks>().s_resolvedPackCache.try_emplace(key);
  // An empty entry from an earlier search means that nothing was found, so neither the search nor
  // the log line is repeated.
  if (!isNew && resolved->second.empty()) return;

  // Once a pack is known, only that one is asked.
  const std::vector<std::string> packs = isNew ? candidatePacks(m_name) : std::vector{resolved->second};
  const auto tryFrame = [&](int number) {
    return std::ranges::any_of(packs,
                               [&](const std::string& pack) { return tryPack(pack, number, baseFrame); });
  };
  // The wanted frame is tried in all candidate packs before the base frame is tried in any.
  if (tryFrame(frame) || (baseFrame != frame && tryFrame(baseFrame)))
    resolved->second = m_spritePack;
  else if (isNew)
    logLine(LogLevel::Error, "render", "no picture for an effect: " + key);
}

bool EffectSprite::tryPack(const std::string& pack, int frame, int baseFrame) {
  ZELPakManager& factory = *ZELPakManager::getInstance();
  int parts = 0;
  if (m_directionCount >= 2 && !m_name.projectile) {
    const int animations = factory.getGroupAnimCount({pack, m_name.group, frame});
    // Fewer animations than directions means they share one. With 8 directions and 1 animation,
    // `parts` becomes 8, the frame becomes the base frame, and `m_direction` selects the eighth to
    // play.
    if (animations > 0 && animations < m_directionCount) {
      parts = m_directionCount;
      frame = baseFrame;
    }
  }
  m_sprite = factory.createAnimationSprite({pack, m_name.group, frame}, m_frameDelay, &m_frameCount, parts,
                                           parts ? m_direction : 0);
  if (!m_sprite) return false;
  // Recorded only on success, since `playOnce` and `retargetSpriteDirection` use these fields to
  // ask for the same picture again.
  m_spritePack = pack;
  m_spriteFrame = frame;
  m_directionParts = parts;
  return true;
}

// The factory's sprite loops; this replaces the loop for the modes that end.
void EffectSprite::playOnce(int animEndMode) {
  const AnimationEnd end = animationEndOf(animEndMode);
  if (end == AnimationEnd::Loop) return;
  // Must match the key under which the animation is stored, or the sprite goes on looping. Pack
  // "magic2", group 7, frame 3 gives "anim_magic2_007_00003"; direction 5 of 8 parts adds "_d5/8".
  std::string key = textf("anim_%s_%03d_%05d", m_spritePack.c_str(), m_name.group, m_spriteFrame);
  if (m_directionParts >= 2) key += textf("_d%d/%d", m_direction, m_directionParts);
  Animation* animation = app().pictures.animation(key);
  if (!animation) return;

  m_sprite->play(animation, {.forever = false, .done = [sprite = m_sprite, end] {
                               if (end == AnimationEnd::HideSprite) sprite->setVisible(false);
                               // The sprite's parent is the effect node that `build` added it to,
                               // so removing it ends the whole effect.
                               if (end == AnimationEnd::RemoveEffect && sprite->parent())
                                 sprite->parent()->removeFromParent();
                             }});
}

void EffectSprite::rotateAlong(Vec2 heading) {
  // Rotation runs clockwise while y points up, hence the negated y: straight down, (0, -1), gives
  // 90 degrees.
  if (m_sprite) m_sprite->setRotation(std::atan2(-heading.y, heading.x) * kDegreesPerRadian);
}

void EffectSprite::turnTowards(Vec2 heading) { retargetSpriteDirection(directionAlong(heading)); }

void EffectSprite::retargetSpriteDirection(int direction) {
  if (!m_sprite || m_directionCount < 2 || direction < 0 || direction >= m_directionCount ||
      direction == m_direction)
    return;
  const bool packed = m_directionParts > 1;
  // In a shared animation the frame stays and only the part changes; otherwise the direction is
  // the frame.
  const int frame = packed ? m_spriteFrame : direction;
  Sprite* sprite = ZELPakManager::getInstance()->createAnimationSprite(
      {m_spritePack, m_name.group, frame}, m_frameDelay, nullptr, m_directionParts, packed ? direction : 0);
  // When there is no picture for the new direction, the old sprite and direction stay.
  if (!sprite) return;

  // The new sprite starts with default looks, so whatever has to survive a turn is copied here.
  sprite->setBlend(m_sprite->blend());
  sprite->setAnchor(m_sprite->anchor());
  sprite->setRotation(m_sprite->rotation());
  sprite->setOpacity(m_sprite->opacity());
  sprite->setColor(m_sprite->color());
  m_sprite->parent()->add(sprite, m_sprite->position());
  // The old sprite goes last, because its parent and position were needed to place the new one.
  std::exchange(m_sprite, sprite)->removeFromParent();
  m_spriteFrame = frame;
  m_direction = direction;
}
