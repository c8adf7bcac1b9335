// ZELGuiMount: changes of the character's horse, pet and bodyguard.
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/mounts/ZELGuiMount.h"
#include "model/mounts/Companions.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// Needs a main player, so records may be set, read or cleared only while one exists.
Companions& stores() { return ZELGameScene::getMainPlayer()->companions(); }

// Null for any other kind, the horse's included; the functions below then do nothing or return
// null.
std::optional<t_PetData>* petStore(int kind) {
  if (kind == CompanionKind::Pet) return &stores().pet;
  return kind == CompanionKind::Bodyguard ? &stores().bodyguard : nullptr;
}

// The tab of the cartoon pets shows none of these records, and each refresh disables its buttons.
void refreshWindow() {
  // Asks for an existing manager only, so data that arrives early does not create one. The record
  // is stored anyway and drawn when the window opens.
  const ZELGameGuiManager* manager = ZELGameGuiManager::existingInstance();
  auto* const window = manager ? manager->window<ZELGuiMount>() : nullptr;
  if (window && window->activeTab() != ZELGuiMount::PetTab::Cartoon) window->UpdateContents();
}

}  // namespace

// Null is ignored and does not clear the record; that takes ClearHorseData.
void ZELGuiMount::SetHorseData(const t_HorseData* data) {
  if (!data) return;
  stores().horse = *data;
  refreshWindow();
}

// Points into the player's store, so it must not be kept beyond a ClearHorseData or the player's
// life.
const t_HorseData* ZELGuiMount::GetHorseData() { return stores().horse ? &*stores().horse : nullptr; }

void ZELGuiMount::ClearHorseData() {
  stores().horse.reset();
  refreshWindow();
}

void ZELGuiMount::SetPetData(int kind, const t_PetData* data) {
  auto* const store = petStore(kind);
  if (!data || !store) return;
  *store = *data;
  refreshWindow();
}

const t_PetData* ZELGuiMount::GetPetData(int kind) {
  const auto* const store = petStore(kind);
  return store && *store ? &**store : nullptr;
}

void ZELGuiMount::ClearPetData(int kind) {
  auto* const store = petStore(kind);
  if (!store) return;
  store->reset();
  refreshWindow();
}

// Changes two values of a record already received; without one there is nothing to update.
void ZELGuiMount::UpdatePetHpExp(int kind, unsigned hp, unsigned exp) {
  auto* const store = petStore(kind);
  if (!store || !*store) return;
  (*store)->hp = hp;
  (*store)->exp = exp;
  refreshWindow();
}
