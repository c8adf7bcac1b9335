/*
 * Keeps the character's key bindings as a list in which an entry is found by its key and group
 * together. `SetAttrib()` fills it from the server; binding and deleting change only this copy,
 * until `Save()` sends the whole list. Call `Save()` only once `isLoaded()` is true, as it doesn't
 * check this itself and sends whatever is held.
 */
#include "model/character/ZELAccelKeyManager.h"

#include <algorithm>

#include "core/Singleton.h"
#include "engine/base/App.h"
#include "engine/scene/Events.h"
#include "protocol/Send.h"

namespace {
constexpr size_t kMaxSavedEntries = 78;  // the message must stay below 1,024 bytes
}

ZELAccelKeyManager* ZELAccelKeyManager::getInstance() { return &singleton<ZELAccelKeyManager>(); }

void ZELAccelKeyManager::SetAttrib(const Message& message) {
  const auto* list = message.as<ShortcutList>();
  if (!list) return;
  const auto received = message.list<ShortcutEntry>(sizeof *list, list->count);
  // Must come before `clear()`, so that the old list survives a short message.
  if (received.size() < list->count) return;

  m_entries.clear();
  // Entries of a type above `kLastShortcutType` are dropped, so a later `Save()` sends the list
  // without them.
  for (const ShortcutEntry& entry : received)
    if (entry.type <= kLastShortcutType) m_entries.push_back(entry);
  m_mark = list->mark;
  m_loaded = true;
  // Comes last, so that listeners find the new entries and `isLoaded()` true.
  engine::app().events.emit(kEventUpdated);
}

void ZELAccelKeyManager::markLoadedIfEmpty() {
  if (m_entries.empty()) m_loaded = true;
}

void ZELAccelKeyManager::Reset() { *this = {}; }

std::vector<ShortcutEntry>::const_iterator ZELAccelKeyManager::find(unsigned char key,
                                                                    unsigned char group) const {
  return std::find_if(m_entries.begin(), m_entries.end(), [&](const ShortcutEntry& entry) {
    return entry.group == group && static_cast<uint8_t>(entry.key) == key;
  });
}

bool ZELAccelKeyManager::GetID(unsigned char key, unsigned char group, unsigned int& type,
                               unsigned int& id) const {
  const auto found = find(key, group);
  if (found == m_entries.end()) return false;
  type = found->type;
  id = found->id;
  return true;
}

void ZELAccelKeyManager::SetKey(unsigned char key, unsigned char group, unsigned int type, unsigned int id) {
  if (const auto found = find(key, group); found != m_entries.end()) {
    if (found->type == type && found->id == id) return;
    // The old binding is removed first, so that the key doesn't get a second entry in its group.
    // The new one goes to the end of the list.
    m_entries.erase(found);
  }
  m_entries.push_back({.key = key, .type = type, .id = id, .group = group});
}

bool ZELAccelKeyManager::DeleteKey(unsigned char key, unsigned char group) {
  const auto found = find(key, group);
  if (found == m_entries.end()) return false;
  m_entries.erase(found);
  return true;
}

void ZELAccelKeyManager::DeleteAccessKeyByType(unsigned int type) {
  std::erase_if(m_entries, [&](const ShortcutEntry& entry) { return entry.type == type; });
}

void ZELAccelKeyManager::DeleteKeyBySkillID(unsigned int id) {
  std::erase_if(m_entries,
                [&](const ShortcutEntry& entry) { return entry.type == kShortcutSkill && entry.id == id; });
}

void ZELAccelKeyManager::Save() const {
  if (m_entries.size() > kMaxSavedEntries) return;
  // The mark of the last `ShortcutList` goes back unchanged; it is 0 if none has arrived.
  const ShortcutList list{.count = static_cast<uint16_t>(m_entries.size()), .mark = m_mark};
  send(MessageBuilder(list).addAll(m_entries));
}
