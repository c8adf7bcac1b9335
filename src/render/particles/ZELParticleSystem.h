#pragma once
// One particle system in screen space, where y runs downwards from the top edge.
// Only the weather is made of them, and nothing uses that.
#include <string>
#include <vector>

#include "render/particles/ParticleFile.h"
#include "render/particles/ZELParticle.h"

struct stRectI {
  int32_t minX = 0, minY = 0, maxX = 0, maxY = 0;
};
using stPointF = Vec2;

class ZELParticleSystem {
 public:
  static constexpr float kEndless = -1, kGravity = 9.8f;
  static constexpr uint32_t kMaxParticles = 1024;  // without fragments

  ZELParticleSystem(std::unique_ptr<ZELParticleEmiter>, std::unique_ptr<ZELParticleSysMove>);  // may be null

  void Init();  // restarts its clock
  void Play(float duration);
  void RePlay();                                      // it emits again once the living particles have died
  void Stop();                                        // it emits no more, and ends with its last particle
  void Pause();                                       // it stands still until Play or RePlay
  void Update(float time, stPointF characterOffset);  // absolute seconds; a step above 0.1 s counts as none
  bool isPlaying() const { return m_playing; }
  bool isVisible() const { return m_visible; }

  bool InitDevice();  // loads the textures; false when one is missing
  void UnInitDevice() { m_textures.clear(); }
  void SetTextureNum(int count);
  Texture* GetTexture(int index) const;  // the index is clamped; null: missing

  void SetPositionInGameSpace(Vec2 position) { screenPosition = position; }
  void MoveTo(Vec2 pathOffset) { m_previousOffset = std::exchange(m_pathOffset, pathOffset); }
  bool IsMoving() const { return m_movement != nullptr; }
  void ReleaseEmiter() { m_emitter.reset(); }
  void DeleteAllParticles();
  const std::vector<ZELParticle>& particles() const { return m_particles; }  // the oldest first
  uint32_t particleCount() const { return m_liveCount; }                     // without fragments

  float GetOtherForceStrength(bool fixed) const;  // not fixed: signed by its mode
  int32_t GetBombStrength() const { return trailer.burstStrength; }
  float UpdateBomb();  // milliseconds since the burst began; ends it when they are up
  int32_t GetBombLeftLife() const;

  int32_t id = -1;
  std::string name;
  std::string followUpName;  // the manager loads that system when this one has ended
  ParticleHeader header;
  ParticleTrailer trailer;
  Vec2 screenPosition, attractionTarget;
  stRectI liveRange{0, 0, 1280, 1024};
  float spreadDegrees = 180;  // without an emitter
  float renderScale = 1;
  bool loop = true;
  bool renderPass = true;  // which render node draws it
  bool wrap = false;       // particles that leave the live range come back on the other side
  bool followsCharacter = true;
  bool burstActive = false;  // pushes the particles outwards; only a caller starts it

 private:
  float advanceClock(float time);
  float burstMs() const { return (m_totalTime - trailer.burstStart) * 1000; }
  void updateParticles(float dt, Vec2 offset);
  void emit(float dt);
  ZELParticle createParticle() const;

  std::unique_ptr<ZELParticleEmiter> m_emitter;
  std::unique_ptr<ZELParticleSysMove> m_movement;
  std::vector<RefPtr<Texture>> m_textures;
  std::vector<ZELParticle> m_particles;
  std::vector<ZELParticle> m_survivors;  // a buffer for each update, kept to save allocations
  uint32_t m_liveCount = 0;

  float m_lastTime = 0, m_totalTime = 0, m_emissionDue = 0;
  Vec2 m_previousOffset, m_pathOffset;
  bool m_playing = false, m_visible = false, m_restart = false, m_drain = false, m_emissionPaused = false;
  bool m_stopping = false, m_suspended = false;
};
