/*
 * Asks the device for its battery level and API level, turning a missing answer into -1 for the
 * callers.
 */
#include "app/DeviceInfo.h"

#include "engine/engine.h"

float DeviceInfo::getDeviceBatteryPercentage() {
  const auto percent = app().device.ask<float>("getBatteryLevel");
  if (!percent) logLine(LogLevel::Info, "ZELBattery", "Không tìm thấy phương thức getBatteryLevel");
  return percent.value_or(-1);
}

int DeviceInfo::getOSVersion() { return app().device.ask<int>("getAndroidVersion").value_or(-1); }
