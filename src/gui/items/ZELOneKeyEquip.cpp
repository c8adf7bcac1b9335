/*
 * Keeps the equipment sets, edits them and puts one on. setFromServer fills m_sets, each edit
 * marks its set as dirty so that a later arrival does not overwrite it, and save sends a set and
 * then asks for the server's copy again. equipSet compares the set with what is worn, sends the
 * moves that are needed and, if the set has a skill, starts a repeating task that casts it once
 * the pieces are in place. Windows follow along through the update event.
 */
#include "gui/items/ZELOneKeyEquip.h"

#include <algorithm>

#include "core/Singleton.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/items/PlayerItems.h"
#include "model/items/ItemRequests.h"
#include "model/items/ItemUtil.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/SkillRules.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// The position in this table is also the index into slotItemIds, which is saved with the set, so
// reordering the rows would assign stored items to other places. A sub-slot and a cell are the x
// and y of a worn item's location.
constexpr OneKeySlotDef kSlots[kOutfitSlots] = {
    {0, EquipCell::Head, "Nón"},
    {0, EquipCell::Neck, "Dây chuyền"},
    {1, EquipCell::Wrist, "Bao tay P"},
    {0, EquipCell::Wrist, "Bao tay T"},
    {1, EquipCell::Finger, "Nhẫn P"},
    {0, EquipCell::Finger, "Nhẫn T"},
    {0, EquipCell::Feet, "Giày"},
    {0, EquipCell::Belt, "Thắt lưng"},
    {0, EquipCell::Body, "Y phục"},
    {0, EquipCell::RightHand, "Vũ khí P"},
    {0, EquipCell::LeftHand, "Vũ khí T"},
    {0, EquipCell::Jewelry, "Trang sức T"},
    {1, EquipCell::Jewelry, "Trang sức P"},
    {0, EquipCell::Fashion, "Trang phục"},
    {0, EquipCell::Amulet, "Hộ thân phù"},
    {0, EquipCell::Medal, "Huân chương"},
    {0, EquipCell::Wings, "Cánh"},
    {0, EquipCell::FirstHorseGear, "Chân ngựa", true},
    {0, EquipCell::FirstHorseGear + 1, "Roi ngựa", true},
    {0, EquipCell::FirstHorseGear + 2, "Yên ngựa", true},
    {0, EquipCell::FirstHorseGear + 3, "Giáp ngựa", true},
    {0, EquipCell::FirstHorseGear + 4, "Bàn đạp", true},
    {0, EquipCell::HorseCard, "Thẻ Chiến Mã", true},
};

constexpr float kSkillCheckSeconds = 0.1f;
// The skill waits 300 ms after all pieces have been seen in place, but at most about 3 seconds in
// total.
constexpr int64_t kSkillDelayMs = 300, kSkillTimeoutMs = 3000;

int clamped(int set) { return std::clamp(set, 0, kOutfitCount - 1); }
bool isSlot(int slot) { return slot >= 0 && slot < kOutfitSlots; }
// Jewelry has two sub-slots as well but is left out, since its place depends on the kinds of the
// pieces there.
bool isPaired(uint16_t cell) { return cell == EquipCell::Wrist || cell == EquipCell::Finger; }

uint32_t characterId() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  return player ? player->characterId() : 0;
}

// 0 stands for an empty place, and also for a record whose base id is 0.
uint32_t wornId(uint16_t cell, uint16_t subSlot) {
  const _Object* item = findWornItem(ownedItems(), cell, subSlot);
  return item && item->baseId != 0 ? item->thisId : 0;
}

// A piece in the storage or in a box would change places with the worn one there.
bool isAtHand(const _Object* item) { return item && (item->location.isInBag() || item->location.isWorn()); }

// Lists the recorded pieces that are neither worn nor in the bag. One that is owned but lies
// elsewhere appears under its own name; one that can't be found, or has no table row, under the
// label of its slot.
std::string missingPieces(const One_Key_Equip& set) {
  std::string names;
  for (int slot = 0; slot < kOutfitSlots; ++slot) {
    const uint32_t id = set.slotItemIds[slot];
    const _Object* const item = id != 0 ? findItem(ownedItems(), id) : nullptr;
    if (id == 0 || isAtHand(item)) continue;
    const _ObjectBase* const row = item ? GetObjectBase(item->baseId) : nullptr;
    names += (names.empty() ? "" : ", ") + (row ? row->name.text() : std::string(kSlots[slot].label));
  }
  return names;
}

void announce() { app().events.emit(ZELOneKeyEquip::kEventUpdated); }

}  // namespace

ZELOneKeyEquip* ZELOneKeyEquip::getInstance() { return &singleton<ZELOneKeyEquip>(); }

ZELOneKeyEquip::ZELOneKeyEquip() { forgetCharacter(); }

void ZELOneKeyEquip::forgetCharacter() {
  m_sets = {};
  m_dirty = {};
  m_activeIndex = 0;
  m_lastEquippedIndex = -1;
  // Each set carries its own position, so blank sets must be numbered again.
  for (int set = 0; set < kOutfitCount; ++set) m_sets[set].index = set;
}

std::span<const OneKeySlotDef, kOutfitSlots> ZELOneKeyEquip::getSlotDefs() { return kSlots; }

// ---- The server's copy

void ZELOneKeyEquip::requestFromServer() const {
  if (const uint32_t id = characterId()) send(OutfitListRequest{.value = id});
}

void ZELOneKeyEquip::setFromServer(const One_Key_Equip* sets) {
  if (!sets) return;
  for (int set = 0; set < kOutfitCount; ++set) {
    if (m_dirty[set]) continue;
    m_sets[set] = sets[set];
    // The position in the array decides, whatever number the record brought along.
    m_sets[set].index = set;
    m_sets[set].name.set(sets[set].name.text());  // terminates it
  }
  announce();
}

bool ZELOneKeyEquip::save(int set) {
  if (!send(SaveOutfitRequest{.set = *getSet(set), .playerId = characterId()})) return false;
  // The mark must go before the reply to the next request arrives, or setFromServer would pass
  // over this set. After a failed send it stays, and the edits remain protected.
  m_dirty[clamped(set)] = false;
  requestFromServer();
  return true;
}

// ---- Questions

const One_Key_Equip* ZELOneKeyEquip::getSet(int set) const { return &m_sets[clamped(set)]; }

std::string ZELOneKeyEquip::getSetName(int set) const {
  const std::string name = getSet(set)->name.text();
  return name.empty() ? textf("Bộ thứ %d", clamped(set) + 1) : name;
}

uint32_t ZELOneKeyEquip::getSetSkill(int set) const {
  const uint32_t skill = getSet(set)->skillId;
  return skill == One_Key_Equip::kUnsetSkill ? 0 : skill;
}

const _Object* ZELOneKeyEquip::findSlotItem(int set, int slot) const {
  const uint32_t id = isSlot(slot) ? +getSet(set)->slotItemIds[slot] : 0;
  return id != 0 ? findItem(ownedItems(), id) : nullptr;
}

bool ZELOneKeyEquip::isConfigured(int set) const {
  for (int slot = 0; slot < kOutfitSlots; ++slot)
    if (getSet(set)->slotItemIds[slot] != 0) return true;
  return false;
}

// A slot without a recorded item accepts whatever is worn there. An empty set would therefore pass
// the loop, which is why the last line asks whether anything is recorded.
bool ZELOneKeyEquip::isSetWorn(int set) const {
  for (int slot = 0; slot < kOutfitSlots; ++slot) {
    const uint32_t id = getSet(set)->slotItemIds[slot];
    if (id != 0 && id != wornId(kSlots[slot].equipCell, kSlots[slot].subSlot)) return false;
  }
  return isConfigured(set);
}

int ZELOneKeyEquip::countConfiguredSets() const {
  int count = 0;
  for (int set = 0; set < kOutfitCount; ++set) count += isConfigured(set);
  return count;
}

int ZELOneKeyEquip::getCurrentEquippedSetIndex() const {
  // Several sets can count as worn at once, for example two with the same pieces. The one put on
  // last then wins over a lower index.
  if (m_lastEquippedIndex >= 0 && isSetWorn(m_lastEquippedIndex)) return m_lastEquippedIndex;
  for (int set = 0; set < kOutfitCount; ++set)
    if (isSetWorn(set)) return set;
  return m_lastEquippedIndex;
}

// ---- Editing

void ZELOneKeyEquip::setActiveIndex(int set) { m_activeIndex = clamped(set); }

void ZELOneKeyEquip::markEdited(int set) {
  m_dirty[clamped(set)] = true;
  announce();
}

void ZELOneKeyEquip::setSetName(int set, const std::string& text) {
  // The stored name includes the number: "Boss" for set 0 becomes "1.Boss". Pass the text without
  // such a prefix, or it will be doubled.
  m_sets[clamped(set)].name.set(textf("%d.%s", clamped(set) + 1, text.c_str()));
  markEdited(set);
}

void ZELOneKeyEquip::setSetSkill(int set, uint32_t skill) {
  m_sets[clamped(set)].skillId = skill == One_Key_Equip::kUnsetSkill ? 0 : skill;
  markEdited(set);
}

void ZELOneKeyEquip::setSlotItem(int set, int slot, uint32_t itemId) {
  if (!isSlot(slot)) return;
  m_sets[clamped(set)].slotItemIds[slot] = itemId;
  markEdited(set);
}

void ZELOneKeyEquip::clearSet(int set) {
  // Writes the slots directly, so that the event is raised once, by setSetSkill, and not for each
  // slot. The name is kept.
  for (int slot = 0; slot < kOutfitSlots; ++slot) m_sets[clamped(set)].slotItemIds[slot] = 0;
  setSetSkill(set, 0);
}

void ZELOneKeyEquip::readWornEquip(int set) {
  // Without the player's items the set stays as it was. Otherwise empty places are recorded as 0,
  // and the skill is dropped along with the old pieces.
  if (!playerItems()) return;
  for (int slot = 0; slot < kOutfitSlots; ++slot)
    m_sets[clamped(set)].slotItemIds[slot] = wornId(kSlots[slot].equipCell, kSlots[slot].subSlot);
  setSetSkill(set, 0);
}

// ---- Putting a set on

// The planned moves count as done, so that two pieces of a set don't go to the same place.
std::optional<stObjectLocation> ZELOneKeyEquip::placeFor(const _Object& item, int preferredSubSlot,
                                                         const Moves& planned) const {
  const uint32_t kind = kindOfItem(item.baseId);
  const uint16_t cell = IsEquipItem(kind);
  if (cell == EquipCell::None) return std::nullopt;
  // Answers with the kind that the place will hold after the planned moves: a planned piece takes
  // precedence over the one worn there now.
  const auto kindAt = [&](uint16_t subSlot) {  // 0: the place is free
    const auto move = std::ranges::find(planned, wornLocation(cell, subSlot), &PendingSwap::to);
    const _Object* worn = move != planned.end() ? findItem(ownedItems(), move->itemId)
                                                : findWornItem(ownedItems(), cell, subSlot);
    return worn ? kindOfItem(worn->baseId) : 0;
  };

  uint16_t subSlot = 0;
  if (isPaired(cell)) {
    // Without a preference the first free sub-slot is taken. If both are full, `last` flips and
    // names the one to replace: it starts at 1, so the first piece goes to 0, the next to 1, then
    // 0 again. This changes a member even though the method is const, so merely asking for a place
    // advances the turn.
    uint16_t& last = cell == EquipCell::Wrist ? m_lastWrist : m_lastFinger;
    if (preferredSubSlot == 0 || preferredSubSlot == 1) {
      subSlot = static_cast<uint16_t>(preferredSubSlot);
    } else if (kindAt(0) != 0) {
      if (kindAt(1) != 0) last = 1 - last;
      subSlot = kindAt(1) != 0 ? last : 1;
    }
  } else if (cell == EquipCell::Jewelry && kindAt(0) != kind) {
    // A piece replaces one of its own kind if there is one. With kind A in 0 and B in 1, a new A
    // stays at 0, while a new B or C goes to 1. With 0 free and no equal kind in 1, it goes to 0.
    subSlot = kindAt(1) == kind || kindAt(0) != 0;
  }
  return wornLocation(cell, subSlot);
}

bool ZELOneKeyEquip::resolveEquipCell(const _Object& item, int preferredSubSlot, int& subSlot,
                                      int& equipCell) const {
  const std::optional<stObjectLocation> place = placeFor(item, preferredSubSlot, {});
  // The output arguments are left untouched on failure.
  if (!place) return false;
  subSlot = place->x;
  equipCell = place->y;
  return true;
}

ZELOneKeyEquip::Moves ZELOneKeyEquip::planMoves(int set) const {
  Moves moves;
  const std::map<uint32_t, stObjectLocation> unanswered = recentMoves();
  // Being worn at the right place isn't enough: if a recent move sends another piece there, this
  // one is about to be pushed out and has to be sent again.
  const auto staysAt = [&](const stObjectLocation& place, uint32_t itemId) {
    return wornId(place.y, place.x) == itemId && std::ranges::none_of(unanswered, [&](const auto& move) {
             return move.first != itemId && move.second == place;
           });
  };
  // A place is reserved if another piece of this set goes there, or is worn there and stays.
  const auto isReserved = [&](const stObjectLocation& place, uint32_t itemId) {
    if (std::ranges::count(moves, place, &PendingSwap::to) > 0) return true;
    const uint32_t worn = wornId(place.y, place.x);
    if (worn == 0 || worn == itemId || std::ranges::count(moves, worn, &PendingSwap::itemId) > 0)
      return false;
    for (int slot = 0; slot < kOutfitSlots; ++slot)
      if (getSet(set)->slotItemIds[slot] == worn) return true;
    return false;
  };
  for (int slot = 0; slot < kOutfitSlots; ++slot) {
    const _Object* item = findSlotItem(set, slot);
    if (!isAtHand(item)) continue;
    // Wrist and finger pieces keep the side recorded in the set. For the others, -1 lets placeFor
    // choose from what is worn and planned.
    auto place = placeFor(*item, isPaired(kSlots[slot].equipCell) ? kSlots[slot].subSlot : -1, moves);
    if (!place || staysAt(*place, item->thisId)) continue;
    // Take two pieces of one kind, A worn in 0 and B in the bag. A stays, and placeFor proposes 0
    // for B, too, because the kinds match. As A belongs to the set and isn't moving, B is sent to
    // 1 instead.
    if (place->y == EquipCell::Jewelry && isReserved(*place, item->thisId))
      place = wornLocation(EquipCell::Jewelry, place->x == 0 ? 1 : 0);
    // Asked again because the place may have changed: a piece already worn on the other side needs
    // no move.
    if (!staysAt(*place, item->thisId)) moves.push_back({item->thisId, *place});
  }
  return moves;
}

void ZELOneKeyEquip::equipSet(int set) {
  if (!playerItems()) return;
  Moves moves = planMoves(set);
  // A failed send ends the change before the indexes and the skill are touched. Moves sent before
  // it are not taken back.
  for (const PendingSwap& move : moves)
    if (!sendMoveItem(move.itemId, move.to)) return ZELGameGuiManager::showToast("Chưa kết nối máy chủ!");

  m_activeIndex = m_lastEquippedIndex = clamped(set);
  const uint32_t skill = getSetSkill(set);
  if (const std::string missing = missingPieces(*getSet(set)); !missing.empty())
    ZELGameGuiManager::tellPlayer("Thiếu: " + missing);  // a toast is gone before a long list is read
  else
    ZELGameGuiManager::showToast(moves.empty() && skill == 0
                                     ? "Bộ trang bị này chưa thiết lập hoặc đã mặc sẵn!"
                                     : "Đã đổi sang: " + getSetName(set));
  // A cast still waiting from an earlier set must not fire after this one is put on.
  m_tasks.cancel(events::kOneKeyCastSkill);
  if (skill != 0) castSetSkillWhenReady(skill, std::move(moves));
  announce();
}

bool ZELOneKeyEquip::bringsAttack() const {
  const uint32_t skill = getSetSkill(m_lastEquippedIndex);
  return m_tasks.pending(events::kOneKeyCastSkill) &&
         isRepeatedSkill(ZELTableManager::getInstance()->getSkillBase(skill));
}

void ZELOneKeyEquip::forgetAttack() {
  // A waiting skill that isn't a repeated one is left to be cast.
  if (bringsAttack()) m_tasks.cancel(events::kOneKeyCastSkill);
}

void ZELOneKeyEquip::castSetSkillWhenReady(uint32_t skill, Moves moves) {
  if (moves.empty()) {
    ZELGameScene::getMainPlayer()->OnSelectSkill(skill, false);
    return;
  }
  // The function is mutable because it remembers between checks when all pieces were first seen in
  // place.
  auto check = [this, skill, moves = std::move(moves), startMs = app().clock.steadyMs(),
                arrivalMs = std::optional<int64_t>()](float) mutable {
    ZELMainPlayer* player = ZELGameScene::getMainPlayer();
    const int64_t nowMs = app().clock.steadyMs();
    const bool arrived = std::ranges::all_of(
        moves, [](const PendingSwap& move) { return wornId(move.to.y, move.to.x) == move.itemId; });
    if (arrived && !arrivalMs) arrivalMs = nowMs;
    // If the pieces are first seen after 700 ms, the cast comes with the first check from 1000 ms
    // on. If they never all arrive, it comes at 3000 ms regardless.
    const bool due = (arrived && nowMs - *arrivalMs >= kSkillDelayMs) || nowMs - startMs >= kSkillTimeoutMs;
    // Without a main player the task goes on to cancel itself and casts nothing.
    if (player && !due) return;
    m_tasks.cancel(events::kOneKeyCastSkill);
    if (player) player->OnSelectSkill(skill, false);
  };
  m_tasks.every(kSkillCheckSeconds, events::kOneKeyCastSkill, std::move(check));
}
