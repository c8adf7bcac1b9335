#pragma once
// The client's copy of the shortcut keys that the server keeps for the character. Main thread.
#include <cstdint>
#include <vector>

#include "model/EventNames.h"
#include "protocol/Shortcuts.h"

class ZELAccelKeyManager {
 public:
  static constexpr const char* kEventUpdated = events::kAccelKeyUpdated;  // the server's list has arrived

  static ZELAccelKeyManager* getInstance();

  // Replaces the list with that of a `ShortcutList` message. A message that is cut short is ignored.
  void SetAttrib(const Message&);
  // Lets the player bind keys when the server sends no list.
  void markLoadedIfEmpty();
  bool isLoaded() const { return m_loaded; }
  // Forgets the list, so that the next character neither sees nor saves it.
  void Reset();

  // False leaves `type` and `id` as they are.
  bool GetID(unsigned char key, unsigned char group, unsigned int& type, unsigned int& id) const;
  void SetKey(unsigned char key, unsigned char group, unsigned int type, unsigned int id);
  bool DeleteKey(unsigned char key, unsigned char group);  // false: it wasn't bound
  void DeleteAccessKeyByType(unsigned int type);
  void DeleteKeyBySkillID(unsigned int id);
  const std::vector<ShortcutEntry>& entries() const { return m_entries; }

  void Save() const;  // sends the whole list, unless it has more than 78 entries

 private:
  std::vector<ShortcutEntry>::const_iterator find(unsigned char key, unsigned char group) const;

  std::vector<ShortcutEntry> m_entries;
  uint8_t m_mark = 0;
  bool m_loaded = false;
};
