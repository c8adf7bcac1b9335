/*
 * Turns the bytes of a particle file into a header, an emitter, a movement and a trailer. The
 * header is copied as one block, and a reader then walks through the rest, with the kinds in the
 * header deciding which fields come next. Since no block stores its length, each one must consume
 * exactly its own bytes or everything after it shifts. Data that ends early is not an error after
 * the required part of the header.
 */
#include "render/particles/ParticleFile.h"

#include <cstring>

#include "render/particles/ParticleTextures.h"

namespace {

// A cursor that cannot run past the end. With 3 bytes left, a 4-byte field yields its fallback and
// the 3 bytes are dropped, so the fields after it fall back as well.
class FieldReader {
 public:
  explicit FieldReader(std::span<const uint8_t> bytes) : m_rest(bytes) {}

  template <class T>
  T next(T fallback = {}) {
    if (m_rest.size() >= sizeof(T)) std::memcpy(&fallback, m_rest.data(), sizeof(T));
    skip(sizeof(T));
    return fallback;
  }
  template <class... T>
  void read(T&... fields) {  // what is cut off becomes 0
    ((fields = next<T>()), ...);
  }
  void skip(size_t bytes) { m_rest = m_rest.subspan(std::min(bytes, m_rest.size())); }
  size_t left() const { return m_rest.size(); }

 private:
  std::span<const uint8_t> m_rest;
};

// The order of the member pointers is the order in the file. Constructor defaults are overwritten,
// with 0 where data is cut off, and angles are stored as read, without conversion from degrees.
template <class T, class... Field>
std::unique_ptr<T> readObject(FieldReader& reader, Field T::*... fields) {
  auto object = std::make_unique<T>();
  reader.read((*object).*fields...);
  return object;
}

std::unique_ptr<ZELParticleEmiter> readPointList(FieldReader& reader) {
  constexpr size_t kUnusedBytes = 28;
  auto list = std::make_unique<ZELEmiterPointList>();
  const auto count = reader.next<int32_t>();
  reader.skip(kUnusedBytes);
  // The count comes from the file, so it is limited to the points that the remaining bytes can
  // hold: 20 bytes allow 2. A count of 0 or less leaves the list empty.
  list->AllocateMem(static_cast<int>(std::min<int64_t>(count, static_cast<int64_t>(reader.left() / 8))));
  for (Vec2& point : list->points) reader.read(point.x, point.y);
  return list;
}

std::unique_ptr<ZELParticleEmiter> readEmitter(FieldReader& reader, EmitterKind kind) {
  switch (kind) {
    case EmitterKind::Point:
      return readObject(reader, &ZELEmiterPoint::firstAngle, &ZELEmiterPoint::lastAngle);
    case EmitterKind::Line:
      return readObject(reader, &ZELEmiterLine::length, &ZELEmiterLine::angle, &ZELEmiterLine::mode);
    case EmitterKind::Circle:
    case EmitterKind::Sphere: return readObject(reader, &ZELEmiterCircle::radius, &ZELEmiterCircle::mode);
    case EmitterKind::Plane: return readObject(reader, &ZELEmiterPlane::width, &ZELEmiterPlane::height);
    case EmitterKind::PointList: return readPointList(reader);
  }
  // An unknown kind consumes nothing, so the next block is read from the same place.
  return nullptr;
}

std::unique_ptr<ZELParticleSysMove> readMovement(FieldReader& reader, MovementKind kind) {
  switch (kind) {
    case MovementKind::Circle: {
      auto circle = readObject(reader, &ZELMovementCircle::radiusX, &ZELMovementCircle::radiusY);
      // Unlike the radii, a direction that is cut off counts as positive.
      circle->positive = static_cast<bool>(reader.next(Bool32{1}));
      return circle;
    }
    case MovementKind::Line: return readObject(reader, &ZELMovementLine::angle);
    case MovementKind::LineBack:
      return readObject(reader, &ZELMovementLineBack::angle, &ZELMovementLineBack::length);
    case MovementKind::Wave:
      return readObject(reader, &ZELMovementWave::amplitude, &ZELMovementWave::wavelength,
                        &ZELMovementWave::decay, &ZELMovementWave::angle);
  }
  return nullptr;
}

}  // namespace

std::optional<ParticleFile> ParticleFile::parse(std::span<const uint8_t> bytes) {
  if (bytes.size() < offsetof(ParticleHeader, emitterValues)) return std::nullopt;
  ParticleFile file;
  // Only whole 4-byte fields are copied: of 130 bytes, 128 are used, which fills the first emitter
  // value and leaves the second at 0.
  std::memcpy(&file.header, bytes.data(), std::min(bytes.size() / 4 * 4, sizeof file.header));
  FieldReader reader(bytes);
  reader.skip(sizeof file.header);

  file.emitter = readEmitter(reader, file.header.emitterKind);
  if (file.emitter) std::ranges::copy(file.header.emitterValues, file.emitter->storedValues);
  if (file.header.hasMovement) {
    // The speed precedes the movement's own fields, so it is held until the object exists.
    const auto speed = reader.next<float>();
    reader.skip(4);
    file.movement = readMovement(reader, file.header.movementKind);
    if (file.movement) file.movement->speed = speed;
  }
  // Read field by field because the struct has padding after the blend mode and the file has none.
  // Each field is its own fallback, which preserves the defaults.
  file.trailer.eachField([&](auto&... fields) { ((fields = reader.next(fields)), ...); });
  // Choosing a texture by age needs at least one.
  file.trailer.textureCount = std::clamp(file.trailer.textureCount, 1, g_zelParticleTexNameNum);
  return file;
}
