#pragma once

struct DeviceInfo {
  static float getDeviceBatteryPercentage();  // -1: unknown
  static int getOSVersion();                  // the API level; -1: unknown
};
