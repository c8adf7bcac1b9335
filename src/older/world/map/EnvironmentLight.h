#pragma once
// The color of the light at each minute of the game's day. Nothing uses it.
#include <array>
#include <cstdint>

struct KLColor {
  int red = 0, green = 0, blue = 0;
};

class EnvironmentLight {
 public:
  static constexpr int kMinutes = 1440;
  static constexpr uint32_t kBlack = 0xFF000000;

  void SetLight(KLColor color, int key);           // one of the 7 colors between which the light changes
  uint32_t GetEnvironmentLight(int minute) const;  // 0xAARRGGBB; black for a minute outside of the day
  static uint32_t ChaZhiColor(KLColor from, KLColor to, float part);

 private:
  std::array<KLColor, 7> m_keys{
      {{24, 24, 24}, {24, 24, 40}, {56, 56, 59}, {64, 64, 64}, {88, 88, 88}, {56, 48, 40}, {48, 42, 40}}};
};
