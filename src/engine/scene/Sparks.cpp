/*
 * Shows a burst of glowing dots that fly apart from the node's origin, slow down, sink and fade.
 * init() makes all sparks at once, step() moves them and takes the node from its parent when the
 * last has died, and draw() paints each as a tinted quad of one shared glow texture.
 */
#include "engine/scene/Sparks.h"

#include <numbers>
#include <random>

#include "engine/base/App.h"

namespace engine {
namespace {

constexpr int kSparks = 160;
constexpr float kSpeed = 260, kFall = 90, kDrag = 1.6f, kSize = 14;
constexpr Color3B kColors[] = {{255, 214, 120}, {255, 120, 80}, {140, 220, 170}, {255, 240, 200}};

// A soft round light.
Texture* glowTexture() {
  constexpr char kKey[] = "engine: glow";
  // The key lets later bursts find the texture instead of building it again.
  if (Texture* known = app().pictures.texture(kKey)) return known;
  constexpr int kSide = 32;
  Pixels pixels{kSide, kSide, 32, true, {}};
  for (int y = 0; y < kSide; ++y) {
    for (int x = 0; x < kSide; ++x) {
      // Measured from the pixel's center, in halves of the side; corners lie beyond 1 and become
      // fully transparent.
      const float away = Vec2{x + 0.5f - kSide / 2.f, y + 0.5f - kSide / 2.f}.length() / (kSide / 2.f);
      const float light = std::max(1 - away, 0.f);
      pixels.rgba.insert(pixels.rgba.end(), {255, 255, 255, static_cast<uint8_t>(light * light * 255)});
    }
  }
  return app().pictures.add(kKey, pixels);
}

}  // namespace

Sparks* Sparks::firework() { return make<Sparks>(); }

bool Sparks::init() {
  if (!Node::init()) return false;
  static std::minstd_rand random;
  const auto between = [](float low, float high) {
    return std::uniform_real_distribution<float>(low, high)(random);
  };
  m_glow = glowTexture();
  for (int i = 0; i < kSparks; ++i) {
    const float angle = between(0, 2 * std::numbers::pi_v<float>);
    // The root makes up for outer rings having more area; speeds run from about 82 to 260.
    const float speed = kSpeed * std::sqrt(between(0.1f, 1));  // evenly over the disc
    m_sparks.push_back({{},
                        Vec2{std::cos(angle), std::sin(angle)} * speed,
                        between(0.9f, 1.8f),
                        0,
                        kColors[static_cast<size_t>(i) % std::size(kColors)]});
  }
  setStepping(true);
  return true;
}

void Sparks::step(float dt) {
  for (Spark& spark : m_sparks) {
    spark.age += dt;
    spark.at += spark.way * dt;
    // The exponential makes the drag independent of how time is cut into steps.
    spark.way = spark.way * std::exp(-kDrag * dt) + Vec2{0, -kFall * dt};
  }
  // Must follow aging, so that draw() never sees a spark with less than nothing left.
  std::erase_if(m_sparks, [](const Spark& spark) { return spark.age >= spark.life; });
  if (m_sparks.empty()) removeFromParent();
}

void Sparks::draw(Painter& painter, const Transform& toScreen) {
  Brush brush{.texture = m_glow, .blend = kAdd, .globalZ = globalZ()};
  const Size pixels = m_glow->size();
  const Color4B shade = this->shade();
  for (const Spark& spark : m_sparks) {
    // The side shrinks from 14 towards 5.6, while the opacity drops only in the second half of a
    // life.
    const float left = 1 - spark.age / spark.life, side = kSize * (0.4f + 0.6f * left);
    brush.color = {spark.color, static_cast<uint8_t>(static_cast<float>(shade.a) * std::min(left * 2, 1.f))};
    painter.quad(brush, toScreen, {spark.at.x - side / 2, spark.at.y - side / 2, side, side},
                 {0, 0, pixels.width, pixels.height});
  }
}

}  // namespace engine
