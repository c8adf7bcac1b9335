/*
 * Runs one particle system from an absolute clock. Update turns the time into a step, ends or
 * restarts the system when its duration is up, moves the living particles and only then emits new
 * ones. Play, RePlay, Stop and Pause only set the state that the next Update acts on. m_liveCount
 * counts the particles that aren't fragments, so code that adds or removes one must keep it in
 * step with m_particles.
 */
#include "render/particles/ZELParticleSystem.h"

#include "render/particles/ParticleTextures.h"

namespace {

constexpr float kLongestStep = 0.1f, kMaxLife = 20, kMaxGravity = 98, kMaxSpeed = 1000;

float varied(float value, float variance) { return value + randomFactor() * variance; }

}  // namespace

ZELParticleSystem::ZELParticleSystem(std::unique_ptr<ZELParticleEmiter> emitter,
                                     std::unique_ptr<ZELParticleSysMove> movement)
    : m_emitter(std::move(emitter)), m_movement(std::move(movement)) {
  header.duration = kEndless;
}

// Living particles stay. m_restart makes the next step 0, since the last Update may be long ago.
void ZELParticleSystem::Init() {
  m_emissionDue = m_totalTime = 0;
  m_emissionPaused = burstActive = m_stopping = m_suspended = false;
  m_previousOffset = m_pathOffset = {};
  m_restart = true;
}

// It emits at once, beside particles left from before. loop stays as it is, so a looping system
// without a follow-up goes on through RePlay when the duration is up.
void ZELParticleSystem::Play(float duration) {
  Init();
  m_drain = false;
  m_playing = m_visible = true;
  header.duration = duration;
}

// m_drain holds back new particles until m_particles is empty, fragments included.
void ZELParticleSystem::RePlay() {
  Init();
  m_playing = m_visible = m_drain = loop = true;
}

// m_suspended must go, or Update would return early and the remaining particles would never die.
// m_stopping keeps loop from restarting the system.
void ZELParticleSystem::Stop() {
  m_playing = m_suspended = false;
  m_stopping = m_drain = true;
}

void ZELParticleSystem::Pause() {
  m_playing = false;
  m_suspended = true;
}

bool ZELParticleSystem::InitDevice() {
  trailer.textureCount = std::max(trailer.textureCount, 1);
  m_textures.clear();
  for (int64_t i = 0; i < trailer.textureCount; ++i) {
    // The sum is taken in 64 bits against overflow. An index outside the table leaves a null in
    // its place, which keeps the later textures at their positions.
    const int64_t index = header.firstTexture + i;
    const bool known = index >= 0 && index < g_zelParticleTexNameNum;
    m_textures.emplace_back(known ? ZELLoadParticleTexture(g_zelParticleTexName[index]) : nullptr);
  }
  return std::ranges::all_of(m_textures, [](const Texture* texture) { return texture != nullptr; });
}

void ZELParticleSystem::SetTextureNum(int count) {
  if (count <= 0 || count == trailer.textureCount) return;
  trailer.textureCount = count;
  InitDevice();
}

Texture* ZELParticleSystem::GetTexture(int index) const {
  // With no textures the upper bound below would be -1, less than the lower one, which std::clamp
  // doesn't allow.
  if (m_textures.empty()) return nullptr;
  return m_textures[static_cast<size_t>(std::clamp(index, 0, static_cast<int>(m_textures.size()) - 1))];
}

void ZELParticleSystem::DeleteAllParticles() {
  m_particles.clear();
  m_liveCount = 0;
}

float ZELParticleSystem::GetOtherForceStrength(bool fixed) const {
  const float strength = trailer.otherForceStrength;
  if (fixed) return strength;
  switch (trailer.otherForceMode) {
    case OtherForce::Left: return -strength;
    case OtherForce::Right: return strength;
    case OtherForce::Random: return strength * randomFactor();
    default: return 0;
  }
}

float ZELParticleSystem::UpdateBomb() {
  if (!burstActive) return 0;
  // The call that finds the time up still returns the elapsed milliseconds; the next one returns
  // 0.
  if (GetBombLeftLife() == 0) burstActive = false;
  return burstMs();
}

int32_t ZELParticleSystem::GetBombLeftLife() const {
  // For a burst of 500 ms that started at 2 s, a clock of 2.25 s leaves 500 - 250 = 250 ms.
  const double left = trailer.burstDurationMs - std::trunc(double{burstMs()});
  return left > 0 ? static_cast<int32_t>(std::min<double>(left, INT32_MAX)) : 0;
}

// Returns the time step.
float ZELParticleSystem::advanceClock(float time) {
  float dt = time - m_lastTime;
  // The exchange comes first, so the flag is cleared whatever the other tests say. Going from 5 s
  // to 5.25 s counts as 0, but m_lastTime still moves on, so the next frame is normal again.
  if (std::exchange(m_restart, false) || std::abs(m_lastTime) < 1e-6f || std::abs(dt) > kLongestStep) dt = 0;
  m_lastTime = time;
  m_totalTime += dt;
  return dt;
}

void ZELParticleSystem::Update(float time, stPointF characterOffset) {
  m_playing = m_visible = true;
  if (m_suspended) return;
  const float dt = advanceClock(time);
  m_emissionPaused = m_totalTime > trailer.pauseStart && m_totalTime < trailer.pauseEnd;
  if (header.duration != kEndless && m_totalTime >= header.duration) {
    if (loop && followUpName.empty() && !m_stopping)
      RePlay();
    else
      m_playing = m_visible = false;
  }
  UpdateBomb();
  m_pathOffset = m_movement ? m_movement->offsetAt(m_totalTime) : Vec2{};
  updateParticles(dt, characterOffset);
  emit(dt);
  // This must follow emit, which places new particles by both offsets.
  m_previousOffset = m_pathOffset;
}

void ZELParticleSystem::updateParticles(float dt, Vec2 offset) {
  m_survivors.clear();
  const auto step = [&](ZELParticle& particle) {
    const bool alive = particle.Update(dt, offset, *this);
    if (alive) m_survivors.push_back(particle);
    return alive;
  };
  for (ZELParticle& particle : m_particles) {
    // Fragments were never counted and don't burst again. New ones take their first step at once
    // and go into m_survivors, so the loop over m_particles isn't disturbed.
    if (step(particle) || particle.isFragment) continue;
    --m_liveCount;
    for (int i = 0; header.burstOnDeath && i < ZELParticle::kFragmentCount; ++i) {
      ZELParticle fragment = particle.fragment(i);
      step(fragment);
    }
  }
  m_particles.swap(m_survivors);
}

void ZELParticleSystem::emit(float dt) {
  // The particles of a pause come out together after it.
  m_emissionDue += static_cast<float>(header.emissionRate) * dt;
  const float due = m_emissionPaused ? 0 : std::trunc(m_emissionDue);
  // Taken off even if draining, a burst or the limit then holds the particles back, so those don't
  // pile up. At 48 a second and a step of 1/32 s, 1.5 are due: one comes now, and the half that is
  // kept makes it two next time.
  m_emissionDue -= due;

  if (m_drain) {
    if (!m_particles.empty()) return;
    if (!loop || m_stopping) {
      m_playing = m_visible = false;
      return;
    }
    m_drain = false;
  }
  if (burstActive) return;
  for (int i = 0; static_cast<float>(i) < due && m_liveCount < kMaxParticles; ++i, ++m_liveCount)
    m_particles.push_back(createParticle());
}

ZELParticle ZELParticleSystem::createParticle() const {
  ZELParticle particle;
  // The life must be set first, as the ramps below run over it.
  particle.life = std::clamp(varied(header.life, header.lifeVariance), 0.f, kMaxLife);
  const auto ramp = [&](float from, float to) { return ZELParticle::Ramp::between(from, to, particle.life); };
  for (int i = 0; i < 3; ++i)
    particle.color[i] =
        ramp(std::clamp(varied(header.startColor[i], header.colorVariance[i]), 0.f, 1.f), header.endColor[i]);
  particle.alpha =
      ramp(std::clamp(varied(header.startAlpha, header.alphaVariance), 0.f, 1.f), header.endAlpha);
  particle.size = ramp(varied(header.startSize, header.sizeVariance), header.endSize);
  // The header counts in multiples of 9.8: a start of 12 gives 117.6, which is cut to 98.
  const float gravity = varied(header.startGravity, header.gravityVariance) * kGravity;
  particle.gravity = ramp(std::clamp(gravity, -kMaxGravity, kMaxGravity), header.endGravity * kGravity);

  // Spread along the path between two frames, or a fast system would leave one clump for each
  // frame.
  particle.position = m_previousOffset + (m_pathOffset - m_previousOffset) * randomFactor();
  const Vec2 direction = m_emitter ? m_emitter->emit(particle.position).normalized()
                                   : unitVector(spreadDegrees * randomFactor() * kFullTurn / 180);
  // The lower limit keeps a large variance from reversing the direction.
  particle.velocity = direction * std::clamp(varied(header.speed, header.speedVariance), 0.f, kMaxSpeed);
  return particle;
}
