#pragma once
#include <climits>
#include <map>
#include <mutex>
#include <string>
#include <vector>

namespace realm {

// What the realm does at a step instead of answering normally. README.md describes each kind.
struct Fault {
  enum Kind { None, Silent, Slow, Cut, Garbage, Refuse, Flood, Outside, Without };
  Kind kind = None;
  int number = 0;  // Slow: milliseconds. Refuse: the code. Flood: messages. Without: the kind, from 0.
  int after = 0;   // the step first succeeds this many times
  int times = INT_MAX;
  std::vector<std::string> kinds = {};  // Without: of the messages until now
};

// The injected faults, and how often each step was reached. Thread-safe.
class FaultInjector {
 public:
  void inject(const std::string& step, const Fault& fault) {
    const std::lock_guard guard(m_lock);
    m_faults[step] = fault;
  }

  void clear() {
    const std::lock_guard guard(m_lock);
    m_faults.clear();
  }

  // Counts the step and returns the fault to apply this time.
  Fault reach(const std::string& step) {
    const std::lock_guard guard(m_lock);
    ++m_counts[step];
    const auto found = m_faults.find(step);
    if (found == m_faults.end()) return {};
    Fault& fault = found->second;
    if (fault.after > 0) {
      --fault.after;
      return {};
    }
    if (fault.times == 0) return {};
    --fault.times;
    return fault;
  }

  bool isSilent(const std::string& step) {
    const std::lock_guard guard(m_lock);
    const auto found = m_faults.find(step);
    return found != m_faults.end() && found->second.kind == Fault::Silent;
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
  std::map<std::string, Fault> m_faults;
  std::map<std::string, int> m_counts;
};

}  // namespace realm
