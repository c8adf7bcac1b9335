/*
 * Answers questions by looking up the method's name in a table that provide fills; an unknown name
 * or empty function gives monostate, which ask turns into null.
 */
#include "engine/system/Device.h"

namespace engine {

void Device::provide(const std::string& method, std::function<Value(const std::string&)> answer) {
  m_methods[method] = std::move(answer);
}

Device::Value Device::askValue(const std::string& method, const std::string& text) {
  const auto found = m_methods.find(method);
  if (found == m_methods.end() || !found->second) return {};
  const auto answer = found->second;  // a copy: the method may replace itself
  return answer(text);
}

}  // namespace engine
