// Nothing calls these functions: the map is drawn without light.
#include "older/world/map/EnvironmentLight.h"

void EnvironmentLight::SetLight(KLColor color, int key) {
  if (key >= 0 && key < static_cast<int>(m_keys.size())) m_keys[static_cast<size_t>(key)] = color;
}

// Blends channel by channel and cuts off fractions; part 0 gives `from`, 1 gives `to`, and
// anything outside of that gives black.
uint32_t EnvironmentLight::ChaZhiColor(KLColor from, KLColor to, float part) {
  if (part < 0 || part > 1) return kBlack;
  const auto between = [part](int a, int b) {
    return static_cast<uint32_t>((1 - part) * static_cast<float>(a) + part * static_cast<float>(b)) & 0xFF;
  };
  return kBlack | between(from.red, to.red) << 16 | between(from.green, to.green) << 8 |
         between(from.blue, to.blue);
}

// Finds the span that holds the minute and blends its two keys by how much of it has passed. With
// the initial colors, minute 360 is halfway from key 1 to key 2: (24, 24, 40) and (56, 56, 59)
// give (40, 40, 49), or 0xFF282831.
uint32_t EnvironmentLight::GetEnvironmentLight(int minute) const {
  // The light changes from one key to the other between these minutes, and stays in between.
  struct Change {
    int from, to;
    size_t first, last;
  };
  // The spans exclude their end and join without gaps, so no minute matches two. Equal keys keep
  // the color steady.
  constexpr Change kDay[] = {{0, 60, 0, 0},      {60, 180, 0, 1},    {180, 300, 1, 1},
                             {300, 420, 1, 2},   {420, 540, 2, 3},   {540, 660, 3, 4},
                             {660, 780, 4, 4},   {780, 900, 4, 3},   {900, 1020, 3, 5},
                             {1020, 1140, 5, 6}, {1140, 1260, 6, 0}, {1260, kMinutes, 0, 0}};
  for (const Change& change : kDay)
    if (minute >= change.from && minute < change.to)
      return ChaZhiColor(
          m_keys[change.first], m_keys[change.last],
          static_cast<float>(minute - change.from) / static_cast<float>(change.to - change.from));
  return kBlack;
}
