#pragma once
// How the world tells its client about changes. The receiver copies what it keeps of a record: it is valid
// only during the call. Main thread.
#include <cstdint>
#include <type_traits>

#include "older/world/shell/Codes.h"

class IClientCallback {
 public:
  virtual ~IClientCallback() = default;
  virtual void CoreDataChanged(unsigned code, uintptr_t data, long value, int extra) = 0;
  // Nothing calls these two; chat goes to the game layer.
  virtual void ChannelMessageArrival(unsigned /*channel*/, char* /*sender*/, const char* /*text*/,
                                     uint16_t /*length*/, bool, unsigned) {}
  virtual void MSNMessageArrival(char* /*sender*/, char* /*receiver*/, const char* /*text*/,
                                 uint16_t /*length*/, bool, unsigned) {}
};

// Passes notices on to the game layer.
class KClientCallback : public IClientCallback {
 public:
  void CoreDataChanged(unsigned code, uintptr_t data, long value, int extra) override;
};
extern KClientCallback g_ClientCallback;

void CoreDataChanged(unsigned code, uintptr_t data, long value, int extra);  // nothing without a receiver

// A record's address, or a number, as it travels through requests and notices.
template <class T>
uintptr_t noticeData(T data) {
  if constexpr (std::is_pointer_v<T>) {
    return reinterpret_cast<uintptr_t>(data);
  } else {
    return static_cast<uintptr_t>(data);
  }
}

// notify(Notice::TradeStarts, &partner); `value` too may be a record.
template <class Data = int, class Value = int>
void notify(Notice code, Data data = {}, Value value = {}, int extra = 0) {
  CoreDataChanged(static_cast<unsigned>(code), noticeData(data), static_cast<long>(noticeData(value)), extra);
}
