#pragma once
// Tables that lead from a received message to the function that handles it. See README.md.
#include <algorithm>
#include <cstring>
#include <functional>
#include <optional>
#include <type_traits>

#include "protocol/MessageId.h"

// The length below which a message is ignored: the record's `kMinimumSize` if it has one, else its size.
template <class Record>
constexpr size_t minimumSizeOf() {
  if constexpr (requires { Record::kMinimumSize; }) {
    return Record::kMinimumSize;
  } else {
    return sizeof(Record);
  }
}

// A copy of the record at the start of the message. Fields beyond the message's end are zero.
template <class Record>
std::optional<Record> readRecord(const Message& message) {
  static_assert(std::is_trivially_copyable_v<Record> && alignof(Record) == 1, "declare it packed");
  if (message.size() < minimumSizeOf<Record>()) return std::nullopt;
  Record record{};
  std::memcpy(static_cast<void*>(&record), message.bytes().data(), std::min(message.size(), sizeof record));
  return record;
}

// One row of a table. `Context` is what the handlers get before the record, such as the object that they are
// members of.
template <class... Context>
struct HandlerOf {
  MessageId id;
  std::function<bool(Context&..., const Message&)> handle;  // false: the message was too short
};
using Handler = HandlerOf<>;

// The function takes (context..., record) or, to read what follows the record, (context..., record, message).
// Pass an id for a record that serves several messages.
template <class Record, class... Context, class Function>
HandlerOf<Context...> on(Function function, MessageId id = Record::kId) {
  return {id, [function](Context&... context, const Message& message) {
            const std::optional<Record> record = readRecord<Record>(message);
            if (!record) return false;
            if constexpr (std::is_invocable_v<Function, Context&..., const Record&, const Message&>) {
              std::invoke(function, context..., *record, message);
            } else {
              std::invoke(function, context..., *record);
            }
            return true;
          }};
}

// Returns false if the table has no row for the message, or the message is too short for its record.
template <class Table, class... Context>
bool dispatch(const Table& handlers, const Message& message, Context&... context) {
  if (message.size() < 2) return false;
  const MessageId id = idOf(message);
  for (const auto& handler : handlers)
    if (handler.id == id) return handler.handle(context..., message);
  return false;
}
