/*
 * Converts the app's wall clock to local time, packed into one number.
 */
#include "older/world/items/ItemLocks.h"

#include <ctime>

#include "engine/base/App.h"
#include "engine/base/Clock.h"

int hourNow() {  // YYYYMMDDHH
  const auto seconds = static_cast<time_t>(engine::app().clock.wallMs() / 1000);
  std::tm now{};
  localtime_r(&seconds, &now);
  // Year 2024, `tm_mon` 2, day 5, hour 14: 2024030514.
  return (((now.tm_year + 1900) * 100 + now.tm_mon + 1) * 100 + now.tm_mday) * 100 + now.tm_hour;
}
