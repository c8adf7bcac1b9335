// ZELNpc: building its picture.
#include <unordered_set>

#include "core/Singleton.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELPropertyManager.h"
#include "scene/entities/FigurePose.h"
#include "scene/entities/ZELNpc.h"

namespace {

// The last resort when an NPC's own picture yields no sprite.
constexpr uint32_t kStandInPicture = 1;
constexpr int kBodyZ = 1;

// These NPCs are drawn with their feet higher up on the canvas.
constexpr uint32_t kFirstLoweredNpc = 42360, kLastLoweredNpc = 42369;
constexpr float kLoweredBy = 120;

// How far buildNpcSprite had to go from the wanted picture; the log shows it as 0, 1 or 2.
enum class Fallback { None, OtherAnimation, OtherPicture };

struct LoggedNpcs {
  std::unordered_set<uint32_t> ids;
};

// One line for each kind of NPC helps to find pictures that are missing or placed wrongly.
void logFirstPicture(const ZELNpc& npc, int group, int directions, Fallback fallback) {
  // insert reports whether the id is new, so later pictures of the same npcId are not logged.
  if (!singleton<LoggedNpcs>().ids.insert(npc.npcId()).second) return;
  const Size size = npc.bodySprite()->size();
  const Vec2 cell = npc.getMapGrid(), at = npc.bodySprite()->position();
  // The body is expected at (0, 32), with half a pixel of tolerance.
  const bool shifted = std::abs(at.x) > 0.5f || std::abs(at.y - 32) > 0.5f;
  logLine(LogLevel::Info, "ZEL_HINH",
          textf("[HINH] NPC npcID=%u pic=%u '%s' o=(%d,%d) khung=%.0fx%.0f nhom=%d huong=%d buoc=%d -> "
                "sprite tai (%.0f,%.0f)%s",
                npc.npcId(), npc.npcPicture(), npc.m_name.c_str(), static_cast<int>(cell.x),
                static_cast<int>(cell.y), size.width, size.height, group, directions,
                static_cast<int>(fallback), at.x, at.y, shifted ? "  [DA NAN DIEM NEO]" : ""));
}

}  // namespace

// Holds what the built picture depends on. Whatever else the build comes to use must be added here
// too, or refreshAnimation will take the old picture for current and keep it.
ZELNpc::AnimBuildKey ZELNpc::makeAnimBuildKey() const {
  return {.action = m_action,
          .actionParam = m_actionParam,
          .direction = m_direction,
          .bodyType = m_bodyType,
          .npcPicture = m_npcPicture,
          .hairColor = hairColor(),
          .riding = m_riding,
          .horsePet = isHorsePet(),
          .playerCharacter = m_isCharacter,
          .dead = m_dead,
          .spa = m_state578On,
          .bike = m_state333On,
          .horseFootOnRide = shouldShowHorseFootEffectOnRide(),
          .horseFootAsPet = isHorsePet() && shouldShowHorseFootEffectAsPet(m_pet->ownerId),
          .sculpt = {m_sculpt.mount, m_sculpt.hairStyle, m_sculpt.body, m_sculpt.unused, m_sculpt.leftHand,
                     m_sculpt.rightHand}};
}

// Brings the picture in line with the present state. If the key is unchanged, only speed and
// labels are updated; otherwise the parts are removed and built anew, unless the build has to
// wait.
void ZELNpc::refreshAnimation() {
  if (m_dead && hidesOnDeath()) {
    setVisible(false);
    return;
  }
  const AnimBuildKey key = makeAnimBuildKey();
  // In the spa or bike state, or when the animation is to start over, the parts are rebuilt even
  // with an equal key.
  if (m_builtKey == key && !key.spa && !key.bike && m_bodySprite && !m_startsOver) {
    m_awaitingFirstRefresh = false;
    applyMoveAnimationSpeed();
    updateLabelPositions();
    return;
  }
  // A message may change the action of a new NPC whose record has not been applied yet.
  const bool awaitsRecord = !m_isCharacter && npcId() == 0 && m_record.tempId != m_tempId;
  // A postponed build returns before any part is removed, so the old picture stays up. The flag
  // records that a refresh is still due.
  m_awaitingFirstRefresh = awaitsRecord || m_crowdHidden || m_culled || isBuildBudgetSpent();
  if (m_awaitingFirstRefresh) return;
  // Cleared before building, so that the early exits below leave no key behind and the next call
  // builds again.
  m_builtKey.reset();

  const Stance stance = isMounted()    ? riderStance(m_sculpt.rightHand)
                        : isHorsePet() ? Stance::HorsePet
                                       : Stance::OnFoot;
  const uint32_t model = m_isCharacter ? 0 : m_npcPicture != 0 ? m_npcPicture : m_animSoundId;
  const FigurePose pose = figurePose(m_action, m_actionParam, stance,
                                     *ZELPropertyManager::getInstance()->getCharacterProperty(model));
  // Removing the parts returns their phases, which must be kept for the special body or for
  // finishParts.
  const Phases phases = removeParts();
  if (m_isCharacter && buildSpecialBody(phases.body)) return;
  if (isMounted()) buildMount(pose);
  if (m_isCharacter) {
    buildCharacterLayers(pose, Owner::Other);
  } else if (!buildNpcSprite(pose)) {
    setVisible(false);
    return;
  }
  finishParts(phases);
  m_builtKey = key;
}

bool ZELNpc::buildNpcSprite(const FigurePose& pose) {
  m_animSoundId = m_npcPicture;
  int group = 0, directions = 0;
  Fallback used = Fallback::None;
  const auto tryPicture = [&](uint32_t picture, int state, Fallback fallback) {
    // Once a sprite is found, further calls do nothing, so the order of the calls below is the
    // order of preference. It also keeps group and directions those of the sprite found.
    if (m_bodySprite) return;
    resolveAniGroup(picture, state, group, directions);
    m_bodySprite = ZELPakManager::getInstance()->createCharAnimationSprite(
        {"npc", static_cast<int32_t>(picture), group}, pose.frameDelay,
        pictureDirection(m_direction, directions), directions, pose.pingPong);
    used = fallback;
  };

  tryPicture(m_npcPicture, pose.state, Fallback::None);
  if (isHorsePet())
    for (const int state : horseAniFallbacks(m_action))
      if (state != pose.state) tryPicture(m_npcPicture, state, Fallback::OtherAnimation);
  // This must come before the standing pose is tried, or a dead NPC would be shown standing.
  if (!m_bodySprite && m_action == ZELEntityAction::Death) return false;
  if (pose.state != Pose::Stand) tryPicture(m_npcPicture, Pose::Stand, Fallback::OtherAnimation);
  tryPicture(kStandInPicture, Pose::Stand, Fallback::OtherPicture);
  // Even without any sprite this counts as built: the key is stored, and the search isn't repeated
  // until something in it changes.
  if (!m_bodySprite) return true;

  const bool lowered =
      m_npcPicture != kUnknownPicture && npcId() >= kFirstLoweredNpc && npcId() <= kLastLoweredNpc;
  add(m_bodySprite, partPosFromCanvas(m_bodySprite->size()) - Vec2{0, lowered ? kLoweredBy : 0}, kBodyZ);
  logFirstPicture(*this, group, directions, used);
  // The hoof effect gets the group and direction count that were really found, so that it fits a
  // fallback too.
  if (isHorsePet() && shouldShowHorseFootEffectAsPet(m_pet->ownerId))
    createHorseFootEffect(static_cast<int>(m_npcPicture), group, directions, pose.frameDelay, kBodyZ);
  return true;
}
