/*
 * Draws a batch of dots as tinted quads that share one generated picture. The picture is made at
 * the first draw that has dots and is found by its name in the picture store afterwards. Dots stay
 * in the list until clear() is called.
 */
#include "gui/hud/maps/MapDots.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kPixels = 32;
constexpr float kRim = 0.2f;  // of the radius

// White, so that it can be tinted; the black rim stays black.
Texture* dotPicture() {
  constexpr char kName[] = "map dot";
  if (Texture* const known = app().pictures.texture(kName)) return known;
  engine::Pixels pixels{kPixels, kPixels, 32, true, {}};
  constexpr float kMiddle = kPixels / 2.f;
  for (int y = 0; y < kPixels; ++y)
    for (int x = 0; x < kPixels; ++x) {
      const float way =
          std::hypot(static_cast<float>(x) + 0.5f - kMiddle, static_cast<float>(y) + 0.5f - kMiddle);
      const auto share = [way](float radius) {  // of the pixel that lies inside
        // The edge is softened over one pixel: full half a pixel inside the radius, half on it,
        // zero half a pixel outside.
        return static_cast<uint8_t>(std::lround(255 * std::clamp(radius - way + 0.5f, 0.f, 1.f)));
      };
      // White ends at radius 12.8 but opacity only at 15.5, which leaves the black rim between
      // them.
      const uint8_t light = share(kMiddle * (1 - kRim));
      pixels.rgba.insert(pixels.rgba.end(), {light, light, light, share(kMiddle - 0.5f)});
    }
  return app().pictures.add(kName, pixels);
}

}  // namespace

void MapDots::draw(engine::Painter& painter, const engine::Transform& toScreen) {
  if (m_dots.empty()) return;
  engine::Brush brush{.texture = dotPicture(), .globalZ = globalZ()};
  for (const Dot& dot : m_dots) {
    brush.color = dot.color;
    painter.quad(brush, toScreen,
                 {dot.center.x - dot.radius, dot.center.y - dot.radius, 2 * dot.radius, 2 * dot.radius},
                 {0, 0, kPixels, kPixels});
  }
}
