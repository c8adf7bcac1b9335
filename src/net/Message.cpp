#include "net/Message.h"

#include "engine/engine.h"

std::string_view Message::text(size_t offset, size_t width) const {
  if (offset >= size()) return {};
  return textIn(engine::textOf(m_bytes).substr(offset, width));
}
