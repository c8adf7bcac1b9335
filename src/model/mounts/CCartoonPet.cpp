/*
 * Sends the requests about cartoon pets and keeps the list that the server's messages fill. A
 * request for following or training leaves the record as it is; a new state arrives with
 * AddCartoon, which replaces the whole record. Rename is different and changes the local name as
 * soon as the request is sent. A pet finds its neighbors, and whether it may follow or train, by
 * asking the one shared list. The list reports its changes through callbacks, each of which may be
 * unset.
 */
#include "model/mounts/CCartoonPet.h"

#include <algorithm>

#include "core/Singleton.h"
#include "protocol/NpcServices.h"
#include "protocol/Send.h"
#include "res/tables/ZELTableManager.h"

void CCartoonPet::BuyCartoonPet(uint32_t kind) { send(BuyCartoonPetRequest{.value = kind}); }
void CCartoonPet::CartoonFollow(uint32_t petId) { send(CartoonFollowRequest{.value = petId}); }
void CCartoonPet::CartoonLetOut(uint32_t petId) { send(StartTrainingRequest{.value = petId}); }
void CCartoonPet::GetBackCartoon() { send(EndTrainingRequest{}); }
void CCartoonPet::DrawExpCartoon(uint32_t petId) { send(DrawCartoonExpRequest{.value = petId}); }
void CCartoonPet::AutoRepair(uint32_t petId, bool on) { send(AutoRepairRequest{.id = petId, .on = on}); }

void CCartoonPet::AddCent(uint32_t petId, uint32_t seconds) {
  send(BuyTrainingTimeRequest{.id = petId, .seconds = seconds});
}

void CCartoonPet::Rename(std::string_view name) {
  // The order matters: an empty name sends nothing, and a failed sending leaves the old name in
  // the record.
  if (!name.empty() && send(RenameCartoonRequest{.id = id, .name = fixedText<32>(name)}))
    record.name.set(name);
}

const _NpcBase* CCartoonPet::GetNpcBase() const {
  return ZELTableManager::getInstance()->getNpcBase(record.npcId);
}

int CCartoonPet::GetIndexInCartoonPetList() const { return GetCartoonPetList()->indexOf(id); }

// The index test is needed because a pet outside the list has index -1, and -1 + 1 would find the
// first pet as its neighbor.
bool CCartoonPet::IsHaveNext() const { return GetIndexInCartoonPetList() >= 0 && GetNextCartoon(); }

CCartoonPet* CCartoonPet::GetNextCartoon() const {
  // For the last pet the index equals the size, for which GetAt returns null.
  return GetCartoonPetList()->GetAt(GetIndexInCartoonPetList() + 1);
}

CCartoonPet* CCartoonPet::GetPreCartoon() const {
  // The first pet asks for index -1 and an unlisted one for -2; GetAt answers both with null.
  return GetCartoonPetList()->GetAt(GetIndexInCartoonPetList() - 1);
}

bool CCartoonPet::IsCanFollow() const {
  // One pet follows at a time, so the current follower has to be put away before another may go.
  return record.state == CartoonState::PutAway && !GetCartoonPetList()->IsHaveFollowCartoonPet();
}

bool CCartoonPet::IsCanStartTraining() const {
  // Needs training time that is already bought, and no pet in the list that is waiting or adopted,
  // as only one trains at a time.
  return record.state == CartoonState::PutAway && record.trainingSeconds != 0 &&
         !GetCartoonPetList()->IsHaveLetoutCartoonPet();
}

std::string CCartoonPet::CartoonState2String(const CCartoonPet* pet) {
  return pet ? CartoonState2String(pet->record.state, pet) : std::string();
}

std::string CCartoonPet::CartoonState2String(uint8_t state, const CCartoonPet* pet) {
  constexpr const char* kTexts[] = {"Thu gọn", "Theo sau chủ nhân", "Đang chờ nhận nuôi", "Được nhận nuôi"};
  // The state is the index into the texts, so 0 to 3 are known and 4 gives an empty string. A new
  // state needs its text at the matching place.
  if (state >= std::size(kTexts)) return {};
  std::string text = kTexts[state];
  // The adopter's name is added only if a pet is given; the bare state still has its text without
  // one.
  if (state == CartoonState::Adopted && pet) text += " (" + pet->record.adopter.text() + ")";
  return text;
}

// ---- The list

CCartoonPetList* GetCartoonPetList() { return &singleton<CCartoonPetList>(); }

void CCartoonPetList::AddCartoon(const stAddCartoonCmd& added) {
  CCartoonPet* pet = GetCartoon(added.id);
  // Each pet has its own heap block, so a growing list doesn't move the others. A known pet is
  // overwritten in place below, which keeps pointers to it valid.
  if (!pet) pet = m_pets.emplace_back(std::make_unique<CCartoonPet>()).get();
  *pet = {.record = added.record, .id = added.id, .flag = added.flag};
  announceUpdate(added.id);
}

void CCartoonPetList::RemoveCartoon(const stRemoveCartoonCmd& removed) {
  if (const int index = indexOf(removed.id); index >= 0) {
    // Runs before the erasing, so the receiver can still look the pet up and let go of its
    // pointers.
    if (callbacks.removing) callbacks.removing(+removed.id);
    m_pets.erase(m_pets.begin() + index);
  }
  // Sent even if the id wasn't in the list.
  announceUpdate(kNoPet);
}

void CCartoonPetList::UpdateCartoonPet(const stHpExpCartoonCmd& values) {
  CCartoonPet* const pet = GetCartoon(values.id);
  // Values for an unknown pet are dropped without an announcement.
  if (!pet) return;
  pet->record.spirit = values.spirit;
  pet->record.exp = values.exp;
  announceUpdate(values.id);
}

void CCartoonPetList::Release() {
  // Comes before the clearing for the same reason as in RemoveCartoon. No update is announced
  // afterwards.
  if (callbacks.releasing) callbacks.releasing();
  m_pets.clear();
}

void CCartoonPetList::Rename(uint32_t id, std::string_view name) {
  if (CCartoonPet* const pet = GetCartoon(id)) pet->Rename(name);
}

CCartoonPet* CCartoonPetList::GetCartoon(uint32_t id) const { return GetAt(indexOf(id)); }

CCartoonPet* CCartoonPetList::GetCartoonByNpcID(uint32_t npcId) const {
  for (const auto& pet : m_pets)
    if (pet->record.npcId == npcId) return pet.get();
  return nullptr;
}

CCartoonPet* CCartoonPetList::GetAt(int index) const {
  // The sign is tested before the cast, as a negative index would become a huge one. The other
  // lookups rely on this check and pass -1 on freely.
  return index >= 0 && index < size() ? m_pets[static_cast<size_t>(index)].get() : nullptr;
}

int CCartoonPetList::indexOf(uint32_t id) const {
  const auto found = std::ranges::find(m_pets, id, [](const auto& pet) { return pet->id; });
  return found == m_pets.end() ? -1 : static_cast<int>(found - m_pets.begin());
}

int CCartoonPetList::GetCanUseCellsNum() const {
  constexpr int kLevelsPerCell = 10;
  int levels = 0;
  for (const auto& pet : m_pets) levels += pet->record.level;
  // One cell for each pet and one for every ten levels of all pets together: levels 12, 9 and 9
  // give 3 + 30 / 10 = 6. Dividing for each pet alone would give only 4.
  return size() + levels / kLevelsPerCell;
}

bool CCartoonPetList::hasPetIn(uint8_t state) const {
  return std::ranges::any_of(m_pets, [state](const auto& pet) { return pet->record.state == state; });
}

void CCartoonPetList::announceUpdate(uint32_t id) const {
  if (callbacks.updated) callbacks.updated(id);
}
