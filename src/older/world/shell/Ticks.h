#pragma once

// The world's clock.
inline constexpr int kTicksPerSecond = 18, kTicksPerMinute = 60 * kTicksPerSecond;
