#pragma once
#include <map>
#include <memory>
#include <string>

#include "sandbox/realm/Serialize.h"

namespace realm {

// The data that services keep for one character, one player or the world. Services use it through State.h.
class StateStore {
 public:
  // Created on first use. Saved data that doesn't fit the type is kept in the file under another name. What
  // was kept there before is used if it fits, as after a return from another version; else the default value.
  template <class T>
  T& saved(const std::string& name) {
    Slot& slot = m_saved[name];
    if (!slot.value) {
      slot.value = load<T>(decode(slot.text));
      if (!slot.value) {
        slot.value = load<T>(decode(keepUnread(name, slot.text)));
        if (!slot.value) slot.value = std::make_shared<T>();
      }
      slot.write = [](std::string& bytes, const void* value) {
        serialize(bytes, *static_cast<const T*>(value));
      };
    }
    return *static_cast<T*>(slot.value.get());
  }

  template <class T>
  T& unsaved(const void* key) {
    std::shared_ptr<void>& value = m_unsaved[key];
    if (!value) value = std::make_shared<T>();
    return *static_cast<T*>(value.get());
  }

  // The saved values as text for the file, by name.
  std::map<std::string, std::string> encoded() const;
  void restore(const std::string& name, std::string text) { m_saved[name].text = std::move(text); }

  std::string owner;  // for the log

 private:
  struct Slot {
    std::string text;  // from the file
    std::shared_ptr<void> value;
    void (*write)(std::string& bytes, const void* value) = nullptr;
  };

  static std::string decode(const std::string& text);
  std::string keepUnread(const std::string& name, const std::string& text);  // returns the text kept before

  // Null if the bytes don't fit.
  template <class T>
  static std::shared_ptr<T> load(std::string_view bytes) {
    try {
      auto value = std::make_shared<T>();
      if (!bytes.empty()) deserialize(bytes, *value);
      return bytes.empty() ? value : nullptr;
    } catch (const std::out_of_range&) {
      return nullptr;
    }
  }

  std::map<std::string, Slot> m_saved;
  std::map<const void*, std::shared_ptr<void>> m_unsaved;
};

}  // namespace realm
