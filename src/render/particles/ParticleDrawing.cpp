// Drawing the particle systems as textured quads.
#include <ranges>

#include "render/particles/ZELParticleSysManager.h"

namespace {

// The counters run over all the systems of one pass, so systems loaded later are the first to lose
// quads when a limit is reached.
constexpr int kMaxQuads = 4096, kMaxBatches = 128;  // of one render node in one frame

Blend blendOf(uint8_t mode) {
  using enum engine::Factor;
  // A mode without a case, such as 0 or 5, gets ordinary alpha blending, whereas a file whose
  // trailer lacks the field keeps mode 3 and adds its light.
  switch (mode) {
    case 1: return {One, OneMinusSourceColor};
    case 2: return {One, One};
    case 3: return {SourceAlpha, One};
    case 4: return {One, OneMinusSourceAlpha};
    case 8: return {SourceColor, OneMinusSourceColor};
    default: return {SourceAlpha, OneMinusSourceAlpha};
  }
}

uint8_t byteOf(ZELParticle::Ramp ramp) {
  // Ramps may leave the range 0 to 1, and converting such a float to a byte would be undefined.
  // Negative values and NaN fail the comparison and give 0; 0.5 gives 127.
  return ramp.value > 0 ? static_cast<uint8_t>(std::min(ramp.value, 1.f) * 255) : 0;
}

// In whole pixels from the screen's top left; nothing when it is outside the live range.
std::optional<Vec2> screenPlace(const ZELParticle& particle, const ZELParticleSystem& system, Vec2 turn) {
  // The turn holds a cosine and a sine, so (0, 1) takes (10, 0) to (0, 10). Drift is added after
  // turning and scaling because it is already a distance on the screen.
  const Vec2 own = particle.position;
  const Vec2 turned{own.x * turn.x - own.y * turn.y, own.x * turn.y + own.y * turn.x};
  const Vec2 exact = particle.drift + turned * system.renderScale + system.screenPosition;
  Vec2 at{std::trunc(exact.x), std::trunc(exact.y)};

  const stRectI& range = system.liveRange;
  const Vec2 low{static_cast<float>(range.minX), static_cast<float>(range.minY)};
  const Vec2 high{static_cast<float>(range.maxX), static_cast<float>(range.maxY)};
  if (!system.wrap) {
    if (!Rect{low.x, low.y, high.x - low.x, high.y - low.y}.contains(at)) return std::nullopt;
    return at;
  }
  // Each test shifts by one range width or height at most: with x from 0 to 800, -30 becomes 770,
  // but 1700 becomes 900 and stays outside. Nothing is moved down from above the top edge.
  if (at.x < low.x) at.x += high.x - low.x;
  if (at.x > high.x) at.x -= high.x - low.x;
  if (at.y > high.y) at.y -= high.y - low.y;
  // An infinite or NaN coordinate makes the sum non-finite too, so one test covers both.
  if (!std::isfinite(at.x + at.y)) return std::nullopt;
  return at;
}

int textureIndex(const ZELParticle& particle, const ZELParticleSystem& system) {
  // Written as a negation so that a NaN life also ends here, before the division.
  if (!(system.header.life > 1e-6f)) return 0;
  const auto count = static_cast<float>(system.trailer.textureCount);
  // With a life of 4 s and 3 textures, age 3 gives 2.25 and so texture 2. The clamp is needed
  // because a particle's own life can exceed the header's; it relies on a count of at least 1,
  // which the parser ensures.
  return static_cast<int>(std::clamp(particle.age / system.header.life * count, 0.f, count - 1));
}

}  // namespace

void ZELParticleSysManager::RenderSystems(engine::Painter& painter, const engine::Transform& transform,
                                          float globalZ, bool pass, float visibleHeight) const {
  int quads = 0, batches = 0;
  for (const auto& system : m_systems) {
    if (system->renderPass != pass || !system->isVisible()) continue;
    // The angle follows from the time stored by the last Update, so a system turns as a whole and
    // no angle is accumulated.
    const Vec2 turn = unitVector(system->trailer.rotationSpeed * m_time);
    engine::Brush brush{.blend = blendOf(system->trailer.blendMode), .globalZ = globalZ};
    // Going backwards puts the particles at the front of the list on top.
    for (const ZELParticle& particle : system->particles() | std::views::reverse) {
      const auto at = screenPlace(particle, *system, turn);
      Texture* texture = at ? system->GetTexture(textureIndex(particle, *system)) : nullptr;
      const Size size{particle.size.value, particle.size.value * system->trailer.heightFactor};
      // A missing place leaves the texture null, so this also guards the uses of the place below.
      // A non-finite width makes the height non-finite whatever the factor, even 0.
      if (!texture || !std::isfinite(size.height)) continue;
      if (texture != brush.texture) {
        brush.texture = texture;
        ++batches;
      }
      // Returning gives up the remaining systems as well. The 4096th quad is still drawn.
      if (++quads > kMaxQuads || batches > kMaxBatches) return;
      brush.color = {byteOf(particle.color[0]), byteOf(particle.color[1]), byteOf(particle.color[2]),
                     byteOf(particle.alpha)};
      // Particle places count downwards and the painter's upwards. At a visible height of 720, y
      // 100 and height 20 give a lower edge of 610, which centres the quad on the particle.
      painter.quad(brush, transform,
                   {at->x - size.width / 2, visibleHeight - at->y - size.height / 2, size.width, size.height},
                   {0, 0, texture->size().width, texture->size().height});
    }
  }
}

bool ZELParticleRenderNode::init(bool pass) {
  m_pass = pass;
  return Node::init();
}

void ZELParticleRenderNode::draw(engine::Painter& painter, const engine::Transform& transform) {
  ZELParticleSysManager::getInstance()->RenderSystems(painter, transform, globalZ(), m_pass,
                                                      app().screen.visibleSize().height);
}
