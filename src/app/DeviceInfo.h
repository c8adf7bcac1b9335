#pragma once

struct DeviceInfo {
  static int getOSVersion();  // the API level; -1: unknown

  // Nothing calls this.
  static float getDeviceBatteryPercentage();  // -1: unknown
};
