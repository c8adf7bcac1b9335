#pragma once
// How the world tells its client about changes:
//
//   notify(notice::TradeStarts{partner});  // the notices are in NoticeRecords.h
//
// Main thread.
#include <any>
#include <cstdint>

#include "older/world/shell/NoticeRecords.h"

class IClientCallback {
 public:
  virtual ~IClientCallback() = default;
  virtual void CoreDataChanged(const std::any& notice) = 0;
  // Nothing calls these two; chat goes to the game layer.
  virtual void ChannelMessageArrival(unsigned /*channel*/, char* /*sender*/, const char* /*text*/,
                                     uint16_t /*length*/, bool, unsigned) {}
  virtual void MSNMessageArrival(char* /*sender*/, char* /*receiver*/, const char* /*text*/,
                                 uint16_t /*length*/, bool, unsigned) {}
};

// Passes notices on to the game layer.
class KClientCallback : public IClientCallback {
 public:
  void CoreDataChanged(const std::any& notice) override;
};
extern KClientCallback g_ClientCallback;

void CoreDataChanged(const std::any& notice);  // nothing without a receiver

template <class Notice>
void notify(const Notice& notice) {
  CoreDataChanged(notice);
}
