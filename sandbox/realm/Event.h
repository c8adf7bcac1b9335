#pragma once
#include <algorithm>
#include <functional>
#include <vector>

namespace realm {

// A list of functions that services add to with `when`. Declare one as `inline constinit` in a header.
template <class Result, class... Arguments>
class Listeners {
 public:
  using Function = std::function<Result(Arguments...)>;

  void add(Function function, int order) {
    m_entries.insert(std::ranges::upper_bound(m_entries, order, {}, &Entry::order),
                     {order, std::move(function)});
  }

  // Functions of one order run the other way round.
  void backwards(Arguments... arguments) const {
    for (auto first = m_entries.begin(); first != m_entries.end();) {
      const auto last = std::ranges::upper_bound(first, m_entries.end(), first->order, {}, &Entry::order);
      for (auto entry = last; entry != first;) (--entry)->function(arguments...);
      first = last;
    }
  }

  Result operator()(Arguments... arguments) const {
    if constexpr (std::is_void_v<Result>) {
      for (const Entry& entry : m_entries) entry.function(arguments...);
    } else {
      return std::ranges::any_of(m_entries, [&](const Entry& entry) { return entry.function(arguments...); });
    }
  }

 private:
  struct Entry {
    int order;
    Function function;
  };
  std::vector<Entry> m_entries;
};

// Calls all of its functions.
template <class... Arguments>
using Event = Listeners<void, Arguments...>;

// Calls its functions until one returns true, and returns whether one did.
template <class... Arguments>
using Hook = Listeners<bool, Arguments...>;

}  // namespace realm
