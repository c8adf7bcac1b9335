#pragma once
#include <climits>
#include <map>
#include <mutex>
#include <string>

namespace realm {

// What the realm does at a step in place of answering well. README.md tells what each means.
struct Deed {
  enum Kind { None, Silent, Slow, Cut, Garbage, Refuse, Flood, Outside };
  Kind kind = None;
  int number = 0;  // Slow: milliseconds. Refuse: the code. Flood: messages.
  int after = 0;   // so many times all goes well first
  int times = INT_MAX;
};

// The deeds that were ordered, and how often each step was reached. Any thread.
class Mischief {
 public:
  void order(const std::string& step, const Deed& deed) {
    const std::lock_guard guard(m_lock);
    m_deeds[step] = deed;
  }

  void behave() {
    const std::lock_guard guard(m_lock);
    m_deeds.clear();
  }

  // Counts the step; what to do this time.
  Deed reach(const std::string& step) {
    const std::lock_guard guard(m_lock);
    ++m_counts[step];
    const auto found = m_deeds.find(step);
    if (found == m_deeds.end()) return {};
    Deed& deed = found->second;
    if (deed.after > 0) {
      --deed.after;
      return {};
    }
    if (deed.times == 0) return {};
    --deed.times;
    return deed;
  }

  bool isSilent(const std::string& step) {
    const std::lock_guard guard(m_lock);
    const auto found = m_deeds.find(step);
    return found != m_deeds.end() && found->second.kind == Deed::Silent;
  }

  int count(const std::string& step) {
    const std::lock_guard guard(m_lock);
    return m_counts[step];
  }

  void recount() {
    const std::lock_guard guard(m_lock);
    m_counts.clear();
  }

 private:
  std::mutex m_lock;
  std::map<std::string, Deed> m_deeds;
  std::map<std::string, int> m_counts;
};

}  // namespace realm
