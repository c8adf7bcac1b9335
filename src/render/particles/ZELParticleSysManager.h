#pragma once
// Loads particle systems by name, steps them and draws them. Where names repeat, the first system counts.
// Only the weather is made of them, and nothing uses that.
#include <memory>
#include <string>
#include <vector>

#include "render/particles/ZELParticleSystem.h"

class ZELParticleSysManager {
 public:
  static constexpr size_t kMaxSystems = 100;

  static ZELParticleSysManager* getInstance();
  static void destroyInstance();  // the next `getInstance` gives an empty one

  // "datas\particle\SampleEffect\NAME.psf". False: no such file, or too many systems.
  bool LoadOneParticleSystem(const std::string& name, Vec2 screenPosition);
  bool UnLoadOneParticleSystem(const std::string& name);
  void DestroyParticleSys() { m_systems.clear(); }

  // Null when there is none. A system may end in any `Update`, so keep its id rather than the pointer.
  ZELParticleSystem* FindParticleSys(const std::string& name) const;
  ZELParticleSystem* FindParticleSysByID(int32_t id) const;
  ZELParticleSystem* lastLoaded() const { return FindParticleSysByID(m_lastId); }

  bool PlayParticleSystem(const std::string& name, float duration);
  bool StopParticleSystem(const std::string& name);
  bool PauseParticleSystem(const std::string& name);
  uint32_t GetTotalParticleNum() const;

  void UpdateCharacterMovingOffset(stPointF);  // each frame, so that particles stay behind as the view moves
  void Update(float time);                     // absolute seconds
  void RenderSystems(engine::Painter&, const engine::Transform&, float globalZ, bool pass,
                     float visibleHeight) const;

 private:
  std::vector<std::unique_ptr<ZELParticleSystem>> m_systems;  // in load order
  int32_t m_lastId = 0;
  std::optional<stPointF> m_characterPoint;
  stPointF m_characterOffset;
  float m_time = 0;
};

// Draws the systems of one render pass. Belongs at the origin of the screen.
class ZELParticleRenderNode : public Node {
 public:
  static ZELParticleRenderNode* create(bool pass) { return make<ZELParticleRenderNode>(pass); }
  bool init(bool pass);
  void draw(engine::Painter&, const engine::Transform&) override;

 private:
  bool m_pass = true;
};
