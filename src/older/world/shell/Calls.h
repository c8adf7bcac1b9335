#pragma once
// Tables of the functions that answer windows. A subject declares its records in a header, such as
// items/ItemRequests.h, and beside it has the functions and their table:
//
//   bool buy(const request::BuyGoods& wanted) { … }  // false: refused; without a result: true
//   int money(const query::Money&) { … }
//   constexpr AskRow kRows[] = {on<buy>(), on<money>()};
//   extern const std::span<const AskRow> kItemRequests = kRows;
#include <any>
#include <span>
#include <type_traits>
#include <typeinfo>

struct AskRow {
  const std::type_info* record;
  std::any (*answer)(const std::any& record);
};

namespace detail {
template <class Answer, class Record>
Record recordOf(Answer (*)(const Record&));
}

// The function that answers a record. Without a result of its own, it answers true.
template <auto function>
constexpr AskRow on() {
  using Record = decltype(detail::recordOf(function));
  return {&typeid(Record), [](const std::any& any) -> std::any {
            const Record& record = *std::any_cast<Record>(&any);
            if constexpr (std::is_void_v<decltype(function(record))>) {
              function(record);
              return true;
            } else {
              return function(record);
            }
          }};
}

// The tables, each in the folder of its subject.
extern const std::span<const AskRow> kItemRequests, kStallRequests, kPlayerRequests, kTradeRequests,
    kTeamRequests, kGuildRequests, kChatRequests, kServiceRequests, kSkillRequests, kAutoPlayRequests;
