/*
 * Reads text from a message without passing its end; an offset beyond it gives empty text.
 */
#include "net/Message.h"

#include "engine/base.h"

std::string_view Message::text(size_t offset, size_t width) const {
  if (offset >= size()) return {};
  const std::string_view rest = engine::textOf(m_bytes).substr(offset);
  return width < rest.size() ? textIn(rest.substr(0, width)) : rest.substr(0, rest.find('\0'));
}
