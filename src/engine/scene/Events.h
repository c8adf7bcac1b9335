#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// A subscription to an event; it ends when this object is destroyed.
class Listening {
 public:
  Listening() = default;

 private:
  friend class Events;
  struct Ear;
  std::shared_ptr<Ear> m_ear;
};

// Named events without data. A listener added during an event gets only later ones.
class Events {
 public:
  void emit(const std::string& name);  // returns when every listener has run; may be nested
  [[nodiscard]] Listening on(const std::string& name, std::function<void()>);  // lasts as long as the result
  bool enabled() const { return m_enabled; }
  void setEnabled(bool enabled) { m_enabled = enabled; }  // off: emit does nothing

 private:
  std::map<std::string, std::vector<std::weak_ptr<Listening::Ear>>> m_ears;
  bool m_enabled = true;
};

}  // namespace engine
