// ZELEntity: what a mount allows, and when its feet glow.
#include "model/mounts/Companions.h"
#include "res/tables/GameTables.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/Titles.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// Both are npc ids of horses. Ids below the first one never glow through their attributes, but the
// owner's privileges can still make them.
constexpr uint32_t kFirstGlowingHorse = 3201, kEasilyGlowingPet = 3203;
constexpr int kFineAttributes = 9, kPerfectAttributes = 12;

struct OwnHorse {
  uint32_t id;
  int lowestAttribute;
};

// Describes the horse of the player himself by the weakest of its four percentages, so one low
// value is enough to miss a threshold. Empty without a player or a horse.
std::optional<OwnHorse> ownHorse() {
  ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!player || !player->companions().horse) return std::nullopt;
  const t_HorseData& horse = *player->companions().horse;
  return OwnHorse{horse.npcId, std::min({horse.attackPercent, horse.defencePercent, horse.magicAttackPercent,
                                         horse.magicDefencePercent})};
}

bool hasFootEffectPrivilege(const ZELEntity& owner) {
  return owner.hasState(State::HorseFootEffect) ||
         (owner.m_sculpt.mount & t_MapUserSculpt::kMountFootEffect) || hasRoyalTitle(owner.m_userData);
}

}  // namespace

// On foot, or when the table has no row for the mount, the answer is yes. A rider whose mount id
// is still 0 is judged by item 255.
bool ZELEntity::IsRideFightHorse() const {
  constexpr uint32_t kWarHorseKind = 22, kUnnamedMount = 255;
  if (!m_riding) return true;
  const _ObjectBase* row = itemRow(mountId() != 0 ? mountId() : kUnnamedMount);
  return !row || row->kind == kWarHorseKind;
}

// When ridden, horse 3201 needs 12 in its weakest attribute and later ones 9. Other players'
// attributes aren't known here, so for them the privileges decide.
bool ZELEntity::shouldShowHorseFootEffectOnRide() const {
  const auto horse = IsMainRole() ? ownHorse() : std::nullopt;
  if (horse && horse->id >= kFirstGlowingHorse &&
      horse->lowestAttribute >= (horse->id == kFirstGlowingHorse ? kPerfectAttributes : kFineAttributes))
    return true;
  return isPlayerFigure() && hasFootEffectPrivilege(*this);
}

// As a pet the rule is stricter: just 3203 gets by with 9, and the others need 12. So horse 3202
// with a weakest value of 10 glows when ridden but not when it follows.
bool ZELEntity::shouldShowHorseFootEffectAsPet(uint32_t ownerTempId) const {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  if (!scene) return false;
  const auto horse = scene->isMainPlayer(ownerTempId) ? ownHorse() : std::nullopt;
  if (horse && horse->id >= kFirstGlowingHorse &&
      horse->lowestAttribute >= (horse->id == kEasilyGlowingPet ? kFineAttributes : kPerfectAttributes))
    return true;
  const ZELEntity* owner = scene->FindCharacterByID(ownerTempId);
  return owner && hasFootEffectPrivilege(*owner);
}
