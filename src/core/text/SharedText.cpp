/*
 * Keeps one entry for each different text: the constructor finds or adds it in a table under a
 * lock, and the object holds just a pointer to it. Entries are never changed or deleted, so the
 * accessors need no lock and equal texts have equal pointers.
 */
#include "core/text/SharedText.h"

#include <mutex>
#include <unordered_map>

#include "core/files/Paths.h"

struct SharedText::Entry {
  std::string text;
  uint32_t fileId;
};

SharedText::SharedText(std::string_view text) {
  if (text.empty()) return;
  static std::mutex lock;
  static auto& entries =
      *new std::unordered_map<std::string_view, const Entry*>;  // needed until the very end
  const std::scoped_lock hold(lock);
  auto found = entries.find(text);
  if (found == entries.end()) {
    std::string own(text);
    const uint32_t id = g_FileName2Id(own.c_str());
    const auto* entry = new Entry{std::move(own), id};
    // The key views the entry's own string, because the caller's text may be gone later.
    found = entries.emplace(entry->text, entry).first;
  }
  m_entry = found->second;
}

const std::string& SharedText::text() const {
  static const std::string none;
  return m_entry ? m_entry->text : none;
}

uint32_t SharedText::fileId() const {
  static const uint32_t none = g_FileName2Id("");
  return m_entry ? m_entry->fileId : none;
}
