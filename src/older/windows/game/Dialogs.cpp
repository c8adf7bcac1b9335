// Which dialogs are open, and what they do to each other.
#include <algorithm>

#include "older/windows/chat/Kuiplayerfun.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/OlderDialog.h"

// Worked out anew by updateOpenState(): the openUiState of the last open slot in m_open that has a
// nonzero one, or 0 if there is none.
int nOpenUiState = 0;

// Gives null for a tag that no slot has, such as that of a plain child of the world.
const DialogSlot* slotOfTag(int tag) {
  const auto found = std::ranges::find(slot::kAll, tag, &DialogSlot::tag);
  return found == std::end(slot::kAll) ? nullptr : *found;
}

// A null dialog is ignored, so the result of a failed create() can be passed straight in. The slot
// has to be listed in slot::kAll: m_open stores what slotOfTag() finds, and its readers
// dereference that without a check.
void KgameWorld::open(const DialogSlot& slot, Node* dialog) {
  if (!dialog) return;
  // Holds the dialog through the closing and removing below, which may take it out of the world if
  // it was already there.
  const RefPtr<Node> keep = dialog;
  if (slot.sweeps) closeDialog(false);
  for (const int tag : slot.closes)
    if (const DialogSlot* other = slotOfTag(tag)) close(*other);
  removeChild(slot.tag);
  addChild(dialog, slot.z, slot.tag);
  // The last one decides what the bag offers; one that is kept is opened beside the others.
  m_open.insert(slot.kept ? m_open.begin() : m_open.end(), slotOfTag(slot.tag));
  updateOpenState();
}

void KgameWorld::close(const DialogSlot& slot) {
  Node* const open = dialog(slot);
  if (!open) return;
  // A hidden window keeps its place in m_open, so the state must be updated here. For a removed
  // one, lost() erases the slot and does that.
  if (slot.kept) {
    open->setVisible(false);
    updateOpenState();
  } else {
    removeChild(slot.tag);
  }
}

// Returns false if the slot holds no such window, so the caller knows that it still has to open
// one. The window closes only if it is the last visible dialog among the children whose panel
// covers its own panel's position; if a later one covers that point, or if it is hidden itself, it
// is raised instead.
bool KgameWorld::closeOrRaise(const DialogSlot& slot) {
  auto* const window = dialog<OlderDialog>(slot);
  if (!window) return false;
  const Vec2 middle = window->panel().position();
  const Node* front = nullptr;
  for (const Node* const child : children())
    if (const auto* const other = dynamic_cast<const OlderDialog*>(child);
        other && other->isVisible() && other->panel().covers(middle))
      front = other;
  if (front == window) {
    close(slot);
  } else {
    window->bringToFront();
  }
  return true;
}

bool KgameWorld::isOpen(const DialogSlot& slot) const {
  const Node* const open = dialog(slot);
  return open && (!slot.kept || open->isVisible());
}

void KgameWorld::lost(Node& child) {
  // A child that is no dialog gives a null slot, which erases nothing.
  if (std::erase(m_open, slotOfTag(child.tag())) > 0) updateOpenState();
}

void KgameWorld::updateOpenState() {
  nOpenUiState = 0;
  bool locked = false, hidesChat = false;
  for (const DialogSlot* slot : m_open) {
    if (!isOpen(*slot)) continue;
    // Later slots overwrite earlier ones, but a zero leaves the value alone: states 3, 0 and 5 in
    // this order give 5, and 3 and 0 give 3.
    if (slot->openUiState) nOpenUiState = slot->openUiState;
    locked |= slot->locksMenus;
    hidesChat |= coversChat(*slot);
  }
  setDialogEnble(!locked);
  setchatDelegate(!hidesChat);
}

void KgameWorld::closeDialog(bool all) {
  for (const DialogSlot* slot : slot::kAll)
    if (slot->swept) close(*slot);
  if (!all) return;
  // Removed and not closed, so the node goes even if its slot is a kept one.
  removeChild(slot::kAutoPlay.tag);
  UpDataToTeamInfo(nullptr);
}

bool KgameWorld::CanOpenUI() const {
  int sum = 0;
  for (const DialogSlot* slot : m_open)
    if (isOpen(*slot)) sum += slot->weight;
  // One open dialog of weight 1 still leaves room for another; two of them, or a single one of
  // weight 2, do not.
  return sum < 2;
}

bool KgameWorld::CheckOpenUI(int tag) {
  const DialogSlot* const slot = slotOfTag(tag);
  return slot && isOpen(*slot);
}

void KgameWorld::CloseOpenUI(int tag) {
  if (const DialogSlot* const slot = slotOfTag(tag)) close(*slot);
}

void KgameWorld::setPadCanMove(int kind, bool can) {
  constexpr int kWindows = 0;
  if (kind != kWindows) return;
  for (const DialogSlot* slot : {&slot::kCharacter, &slot::kCompanionBag, &slot::kTeam, &slot::kOwnStall})
    if (auto* const window = dialog<OlderDialog>(*slot)) window->setCanMove(can);
  if (auto* const chat = dialog<Kuiplayerfun>(slot::kChat)) chat->setCanMove(can);
}

bool KgameWorld::blocksWalking() const {
  return std::ranges::any_of(m_open,
                             [&](const DialogSlot* slot) { return slot->blocksWalking && isOpen(*slot); });
}
