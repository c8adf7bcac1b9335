// ZELEntity: building the layers of a character, for the player's own and for all others.
#include "protocol/ItemKinds.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELPropertyManager.h"
#include "res/tables/ZELTableManager.h"
#include "scene/entities/FigurePose.h"
#include "scene/entities/PartAnimation.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELEntity.h"

namespace {

// The values from kBody to kHair are indexes into the tables of getPartZOrder, so a new part needs
// an entry in each of them. The mount lies outside the tables and is handled separately.
enum Part { kMount = -1, kBody, kBodyPattern, kLeftWeapon, kLeftPattern, kRightWeapon, kRightPattern, kHair };

constexpr Vec2 kPartPosition{0, 32};
constexpr int kAllDirections = 8;
constexpr uint32_t kDefaultPicture = 1;

// A picture of 0 means that nothing is drawn, and a negative pattern that there is no glow. The
// table stores unsigned numbers, so an entry of UINT32_MAX turns into -1 here.
struct Weapon {
  uint32_t item = 0;
  int32_t picture = 0, pattern = -1;
};

Weapon weaponOf(uint32_t item) {
  const _ObjectBase* row = itemRow(item);
  if (!row) return {};
  return {item, static_cast<int32_t>(row->wornPicture), static_cast<int32_t>(row->wornPicture2)};
}

Sprite* createPart(const stResourceLocation& location, float frameDelay, int direction, int directionCount,
                   bool pingPong = false) {
  return ZELPakManager::getInstance()->createCharAnimationSprite(
      location, frameDelay, pictureDirection(direction, directionCount), directionCount, pingPong);
}

// Continues a new sprite where the old one stopped. The new animation may have fewer frames, so
// the index wraps around: 9 becomes 3 in an animation of 6 frames, and a negative index becomes 0.
void resume(const Sprite* part, float elapsedMs, int index, bool reverse = false) {
  ZELCharAnimComponent* animation = animationOf(part);
  if (!animation) return;
  animation->elapsedMs = elapsedMs;
  animation->index = std::max(index, 0) % frameCountOf(*animation);
  animation->reverse = reverse;
  animation->show();
}

}  // namespace

// Higher numbers are drawn in front, and a pattern lies directly above its own picture. Seen from
// behind (0) both weapons are behind the body, from the front (4) both are before it. In
// directions 1 to 3 the right weapon is in front and the left one behind, in the remaining ones
// the reverse.
int ZELEntity::getPartZOrder(int part, int direction, bool /*mounted*/) {
  constexpr int kNorth[] = {20, 21, 10, 11, 12, 13, 22}, kEastward[] = {20, 21, 10, 11, 30, 31, 22};
  constexpr int kSouth[] = {10, 11, 22, 23, 20, 21, 12}, kWestward[] = {20, 21, 30, 31, 10, 11, 22};
  if (part == kMount) return -10;
  if (part < kBody || part > kHair) return 0;
  if (direction == 0) return kNorth[part];
  if (direction == 4) return kSouth[part];
  return direction < 4 ? kEastward[part] : kWestward[part];
}

// A positive override wins over everything. Death is tested before the range check, as it has an
// animation of its own when riding. Other actions in the range are shifted by Pose::RidingStand
// for riders, and anything outside the range becomes 1.
int ZELEntity::getAniActionID(ZELEntityAction action, bool riding, int overrideId) {
  if (overrideId > 0) return overrideId;
  if (action == ZELEntityAction::Death) return riding ? 27 : animationIndexOf(action);
  if (action < ZELEntityAction::Stand || action > ZELEntityAction::Strike) return 1;
  return animationIndexOf(action) + (riding ? int{Pose::RidingStand} : 0);
}

// The property table is asked for action + 1. On failure `group` still holds the action itself and
// `directions` is 0, and buildMount tries these values all the same. An entry without a direction
// count is taken to have eight.
bool ZELEntity::resolveAniGroup(uint32_t propertyId, int action, int& group, int& directions) {
  group = action;
  directions = 0;
  if (propertyId == 0 || action < 0) return false;
  const CharacterAction* entry =
      ZELPropertyManager::getInstance()->getCharacterProperty(propertyId)->action(action + 1);
  if (!entry || entry->animationGroup < 0) return false;
  group = entry->animationGroup;
  directions = entry->directionCount > 0 ? entry->directionCount : kAllDirections;
  return true;
}

// Lists what to try when a mount has no pictures for the wanted state, the closest movement first
// and standing last. The arrays are static, so the returned span stays valid.
std::span<const int> ZELEntity::horseAniFallbacks(ZELEntityAction action) {
  static constexpr int kWalking[] = {Pose::RidingRun, Pose::Walk, Pose::Run, Pose::RidingStand, Pose::Stand};
  static constexpr int kRunning[] = {Pose::RidingRun, Pose::Run, Pose::Walk, Pose::RidingStand, Pose::Stand};
  static constexpr int kStanding[] = {Pose::RidingStand, Pose::Stand};
  if (action == ZELEntityAction::Walk) return kWalking;
  if (action == ZELEntityAction::Run) return kRunning;
  return kStanding;
}

// A budget of 0 means no limit. At least one build is let through before the limit applies, so
// that figures still appear when a single build takes longer than the budget. The budget is in
// milliseconds and the sum in microseconds: 4 is reached at 4000.
bool ZELEntity::isBuildBudgetSpent() {
  const ZELPakManager* packs = ZELPakManager::getInstance();
  return packs->charBuildBudgetMs != 0 && packs->charBuildCount > 0 &&
         packs->charBuildMicros >= packs->charBuildBudgetMs * 1000;
}

// Clears the figure for a rebuild and returns how far its animations had got, to be handed to
// finishParts. The phases must be read before the sprites are removed.
ZELEntity::Phases ZELEntity::removeParts() {
  const auto phaseOf = [](const Sprite* part) {
    const ZELCharAnimComponent* animation = animationOf(part);
    return animation ? Phase{animation->elapsedMs, animation->index, animation->reverse} : Phase{};
  };
  const Phases phases{phaseOf(m_horseSprite), phaseOf(m_bodySprite)};
  for (Sprite* part : parts())
    if (part) part->removeFromParent();
  // The next build may leave out some parts, so no pointer may keep its old value.
  m_horseSprite = m_horseOverlaySprite = m_bodySprite = m_bodyOverlaySprite = m_hairSprite = nullptr;
  m_leftWeaponSprite = m_leftWeaponOverlaySprite = m_rightWeaponSprite = m_rightWeaponOverlaySprite = nullptr;
  // The request to start over holds for one rebuild: it is cleared here, and the new parts begin
  // at the first frame.
  return std::exchange(m_startsOver, false) ? Phases{} : phases;
}

// Comes after the new parts are built. The mount and its glow continue with the mount's phase and
// all else with the body's, so the layers of a figure stay in step.
void ZELEntity::finishParts(const Phases& phases) {
  for (const Sprite* part : parts()) {
    const Phase& phase = part == m_horseSprite || part == m_horseOverlaySprite ? phases.mount : phases.body;
    resume(part, phase.elapsedMs, phase.index, phase.reverse);
  }
  // Must follow the loop above, so that death and the timed actions are set to end at their last
  // frame in the new sprites too.
  if (m_action == ZELEntityAction::Death || timedActionSeconds(m_action) > 0) stopAnimationAtLastFrame();
  applyMoveAnimationSpeed();
  updateLabelPositions();
}

// The spa has precedence, and the bike is tried only if no bather was built. A dead figure can't
// be a bather but can still be a cyclist. The result tells whether one of them took the place of
// the body.
bool ZELEntity::buildSpecialBody(const Phase& body) {
  const bool built = (m_state578On && !m_dead && buildSpaAnimation(body.index, body.elapsedMs)) ||
                     (m_state333On && buildBikeAnimation(body.index, body.elapsedMs));
  if (built) updateLabelPositions();
  return built;
}

bool ZELEntity::buildSpaAnimation(int frameIndex, float elapsedMs) {
  const bool moving = m_walking || isMoveAction(m_action);
  const stResourceLocation bather("data\\Interfaces1.gl", m_bodyType == 1 ? 43 : 44, moving ? 1 : 0);
  m_bodySprite = add(createPart(bather, 0.26f, m_direction, kAllDirections), kPartPosition,
                     getPartZOrder(kBody, m_direction, false));
  resume(m_bodySprite, elapsedMs, frameIndex);
  return m_bodySprite != nullptr;
}

bool ZELEntity::buildBikeAnimation(int frameIndex, float elapsedMs) {
  const bool moving = m_walking || isMoveAction(m_action);
  const int state = moving ? Pose::RidingRun : Pose::RidingStand;
  const float frameDelay = moving ? 0.06f : 0.19f;
  const stResourceLocation cyclist("pattern\\body23", m_bodyType == 1 ? 146 : 147, state);
  // The cyclist has z 0 and the bike 1, so the bike covers the rider, unlike a horse, which lies
  // below. Without a cyclist the build fails and no bike is added.
  m_bodySprite = add(createPart(cyclist, frameDelay, m_direction, kAllDirections), kPartPosition, 0);
  if (!m_bodySprite) return false;
  m_horseSprite =
      add(createPart({"npc20", 701, state}, frameDelay, m_direction, kAllDirections), kPartPosition, 1);
  resume(m_bodySprite, elapsedMs, frameIndex);
  // Both take the phase of the body and share one frame delay, so that rider and bike move
  // together.
  resume(m_horseSprite, elapsedMs, frameIndex);
  return true;
}

// The glow is blended additively and kept in m_horseOverlaySprite, so removeParts clears it along
// with the mount.
Sprite* ZELEntity::createHorseFootEffect(int group, int frame, int directionCount, float frameDelay, int z) {
  m_horseOverlaySprite = add(
      createPart({"pattern/npc", group, frame}, frameDelay, m_direction, directionCount), kPartPosition, z);
  if (m_horseOverlaySprite) m_horseOverlaySprite->setBlend(kAdd);
  return m_horseOverlaySprite;
}

// The id found here serves as the picture number, as the key for the animation groups and as the
// sound id. A mount without a row in the table uses its own id.
void ZELEntity::buildMount(const FigurePose& pose) {
  const _NpcBase* row = ZELTableManager::getInstance()->getNpcBase(mountId());
  m_horseSoundId = row ? row->bodyAnimation : mountId();
  const auto picture = static_cast<int>(m_horseSoundId);

  int group = 0, directions = 0;
  const auto tryState = [&](int state) {
    resolveAniGroup(m_horseSoundId, state, group, directions);
    m_horseSprite =
        add(createPart({"npc", picture, group}, pose.frameDelay, m_direction, directions, pose.pingPong),
            kPartPosition, -1);
  };
  // During an attack the rider strikes while the mount stands still.
  const int wanted = isAttackAnimation(m_action) ? Pose::RidingStand : pose.state;
  tryState(wanted);
  // Goes on until one of the states yields a sprite. The wanted state has been tried already and
  // is skipped: a running mount that lacks RidingRun goes on to Run, then Walk.
  for (const int fallback : horseAniFallbacks(m_action))
    if (!m_horseSprite && fallback != wanted) tryState(fallback);

  // `group` and `directions` still belong to the state that succeeded, so the glow matches the
  // mount even after a fallback.
  if (m_horseSprite && shouldShowHorseFootEffectOnRide())
    createHorseFootEffect(picture, group, directions, pose.frameDelay, -1);
}

// The state is separate from the pose, so that a fallback can replace the animation while the
// delay and the ping-pong mode stay the same. Patterns are blended additively because they are a
// glow over the picture beneath.
Sprite* ZELEntity::addLayer(const char* group, uint32_t picture, int state, const FigurePose& pose,
                            int part) {
  Sprite* layer = createPart({group, static_cast<int32_t>(picture), state}, pose.frameDelay, m_direction, 0,
                             pose.pingPong);
  if (layer && (part == kBodyPattern || part == kLeftPattern || part == kRightPattern)) layer->setBlend(kAdd);
  return add(layer, kPartPosition, getPartZOrder(part, m_direction, isMounted()));
}

// The body comes first, because it decides which animation its pattern and the weapons must use.
// Sitting figures are drawn without weapons.
void ZELEntity::buildCharacterLayers(const FigurePose& pose, Owner owner) {
  const int state = buildBody(pose, owner);
  const char* patterns = owner == Owner::MainPlayer ? "pattern/body2" : "pattern/Body1";
  m_bodyOverlaySprite = addLayer(patterns, m_animSoundId, state, pose, kBodyPattern);
  buildHair(pose, state, owner);
  if (m_action != ZELEntityAction::Sit) buildWeapons(state, pose);
}

// Returns the animation that the other layers must match: the wanted one, or what stands in for it.
int ZELEntity::buildBody(const FigurePose& pose, Owner owner) {
  const _ObjectBase* armor = itemRow(m_sculpt.body);
  // Without a row for the armour, or with a picture of 0 or UINT32_MAX, the figure wears the
  // default picture of its body type.
  const uint32_t armorPicture = armor ? armor->wornPicture : 0;
  const bool dressed = armorPicture != 0 && armorPicture != UINT32_MAX;
  m_animSoundId =
      dressed ? armorPicture : ZELTableManager::getCharTypeInfo(static_cast<int>(m_bodyType))->bodyPicture;

  int state = pose.state;
  m_bodySprite = addLayer("body", m_animSoundId, state, pose, kBody);
  // Does nothing once there is a body or if the state has just been tried. `state` remembers the
  // latest attempt, which is what the method returns.
  const auto fallBackTo = [&](int fallback) {
    if (m_bodySprite || state == fallback) return;
    state = fallback;
    m_bodySprite = addLayer("body", m_animSoundId, state, pose, kBody);
  };
  // Riders try the riding strike and the riding stand first, and everyone ends with the plain
  // stand.
  if (isMounted()) {
    fallBackTo(Pose::RidingStrike);
    fallBackTo(Pose::RidingStand);
  }
  fallBackTo(Pose::Stand);
  // The last resort is another picture, for when the figure's own has no usable animation at all.
  if (!m_bodySprite)
    m_bodySprite =
        addLayer("body", kDefaultPicture, owner == Owner::MainPlayer ? pose.state : state, pose, kBody);
  if (!m_bodySprite) {
    logLine(LogLevel::Error, "ZEL_HINH",
            textf("[HINH] KHONG dung duoc lop THAN: bodyID=%u co_trong_bang=%d dwActionPic=%u -> bodyPic=%d "
                  "action=%d huong=%d",
                  m_sculpt.body, armor ? 1 : 0, armorPicture, static_cast<int>(m_animSoundId), state,
                  m_direction));
  }
  return state;
}

// A hair picture of 0 means that no hair is drawn.
void ZELEntity::buildHair(const FigurePose& pose, int bodyState, Owner owner) {
  const uint32_t picture = resolveHairPicID();
  if (picture == 0) return;
  // On foot the player's hair follows the animation that the body really got, fallbacks included.
  // In all other cases the pose names the state for the hair.
  const int wanted = owner == Owner::MainPlayer && !isMounted() ? bodyState : pose.hairState;
  m_hairSprite = addLayer("hair", picture, wanted, pose, kHair);
  // The same order as for the body, so that both end up in the same animation.
  const auto fallBackTo = [&](int fallback) {
    if (!m_hairSprite && fallback != wanted) m_hairSprite = addLayer("hair", picture, fallback, pose, kHair);
  };
  if (isMounted()) {
    fallBackTo(Pose::RidingStrike);
    fallBackTo(Pose::RidingStand);
  }
  fallBackTo(Pose::Stand);
  // Colouring comes last, because a fallback may have created a new sprite.
  applyHairColor();
}

void ZELEntity::buildWeapons(int bodyState, const FigurePose& pose) {
  // An item in the left hand is drawn only if it is a shield.
  Weapon left = isItemOfKind(m_sculpt.leftHand, ItemKind::Shield) ? weaponOf(m_sculpt.leftHand) : Weapon{};
  Weapon right = weaponOf(m_sculpt.rightHand);
  // A bow is equipped in the right hand but drawn in the left. The exchange empties the right
  // hand, so the bow isn't drawn twice, and it takes the place of a shield.
  if (holdsBow()) left = std::exchange(right, {});

  const auto addPattern = [&](const char* group, const Weapon& weapon, Part part) -> Sprite* {
    if (weapon.pattern < 0) return nullptr;
    Sprite* pattern = addLayer(group, static_cast<uint32_t>(weapon.pattern), bodyState, pose, part);
    // The colour depends on the item and is given to the pattern, not to the weapon's own picture.
    applyWeaponColor(pattern, weapon.item);
    return pattern;
  };
  if (right.picture > 0) {
    m_rightWeaponSprite =
        addLayer("weaponr", static_cast<uint32_t>(right.picture), bodyState, pose, kRightWeapon);
    m_rightWeaponOverlaySprite = addPattern("pattern/weaponr", right, kRightPattern);
  }
  if (left.picture > 0) {
    m_leftWeaponSprite =
        addLayer("weaponl", static_cast<uint32_t>(left.picture), bodyState, pose, kLeftWeapon);
    m_leftWeaponOverlaySprite = addPattern("pattern/weaponl", left, kLeftPattern);
  }
}
