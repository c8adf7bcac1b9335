#pragma once
// Tables of the requests and queries that a subject answers. A function says what its parameter is, a record
// or a number, and takes as many of the other arguments (int, int, const char* text) as it needs:
//
//   int buy(KUiObjAtRegion* goods, int count) { … }
//   constexpr CallRow kRows[] = {row<buy>(Request::Buy), row<sell>(Request::Sell)};
//   extern const std::span<const CallRow> kItemRequests = kRows;
#include <cstdint>
#include <span>
#include <tuple>
#include <type_traits>
#include <utility>

#include "older/world/shell/Codes.h"

struct CallRow {
  unsigned code;
  int (*call)(uintptr_t parameter, int value, int value2, const char* text);
};

namespace detail {

template <class T>
T callArgument(uintptr_t parameter) {
  if constexpr (std::is_pointer_v<T>) {
    return reinterpret_cast<T>(parameter);
  } else {
    return static_cast<T>(parameter);
  }
}

template <auto function, class First, class... Rest>
int callWith(int (*)(First, Rest...), uintptr_t parameter, int value, int value2, const char* text) {
  const std::tuple others{value, value2, text};
  return [&]<size_t... I>(std::index_sequence<I...>) {
    return function(callArgument<First>(parameter), std::get<I>(others)...);
  }(std::index_sequence_for<Rest...>());
}
template <auto function>
int callWith(int (*)(), uintptr_t, int, int, const char*) {
  return function();
}

}  // namespace detail

template <auto function, class Code>
constexpr CallRow row(Code code) {
  return {static_cast<unsigned>(code), [](uintptr_t parameter, int value, int value2, const char* text) {
            return detail::callWith<function>(function, parameter, value, value2, text);
          }};
}

// The tables, each in the folder of its subject.
extern const std::span<const CallRow> kItemRequests, kStallRequests, kPlayerRequests, kTradeRequests,
    kServiceRequests, kSkillRequests, kAutoPlayRequests;
extern const std::span<const CallRow> kItemQueries, kStallQueries, kPlayerQueries, kTradeQueries,
    kServiceQueries, kSkillQueries;
