/*
 * Owns the loaded particle systems, finds them by name or id and steps them. Loading reads a file,
 * builds a system from it and appends it to the list; an update steps the systems in that order
 * and replaces one that has ended by its follow-up. The character's offset must be refreshed
 * before each update, because the last one is applied again otherwise. The time given to an update
 * is also kept for drawing.
 */
#include "render/particles/ZELParticleSysManager.h"

#include "core/Singleton.h"
#include "res/ResFile.h"

ZELParticleSysManager* ZELParticleSysManager::getInstance() { return &singleton<ZELParticleSysManager>(); }

// The manager object itself stays, so pointers to it remain valid, while pointers to its systems
// do not.
void ZELParticleSysManager::destroyInstance() { *getInstance() = {}; }

bool ZELParticleSysManager::LoadOneParticleSystem(const std::string& name, Vec2 screenPosition) {
  if (name.empty() || m_systems.size() >= kMaxSystems) return false;
  const auto bytes = readResFile("datas\\particle\\SampleEffect\\" + name + ".psf");
  auto file = bytes ? ParticleFile::parse(*bytes) : std::nullopt;
  if (!file) return false;

  auto system = std::make_unique<ZELParticleSystem>(std::move(file->emitter), std::move(file->movement));
  system->header = file->header;
  system->trailer = file->trailer;
  system->screenPosition = screenPosition;
  // Searches compare the shortened name, so a longer one passed in full is not found.
  system->name = cutText(name, 255);
  // Several systems may share a name; the id tells them apart.
  system->id = ++m_lastId;
  system->InitDevice();
  m_systems.push_back(std::move(system));
  return true;
}

bool ZELParticleSysManager::UnLoadOneParticleSystem(const std::string& name) {
  const ZELParticleSystem* found = FindParticleSys(name);
  // Removes only the first system of that name. If none was found, the null pointer matches no
  // entry and the result is false.
  return std::erase_if(m_systems, [&](const auto& system) { return system.get() == found; }) > 0;
}

ZELParticleSystem* ZELParticleSysManager::FindParticleSys(const std::string& name) const {
  const auto found = std::ranges::find(m_systems, name, &ZELParticleSystem::name);
  return found == m_systems.end() ? nullptr : found->get();
}

ZELParticleSystem* ZELParticleSysManager::FindParticleSysByID(int32_t id) const {
  const auto found = std::ranges::find(m_systems, id, &ZELParticleSystem::id);
  return found == m_systems.end() ? nullptr : found->get();
}

bool ZELParticleSysManager::PlayParticleSystem(const std::string& name, float duration) {
  ZELParticleSystem* system = FindParticleSys(name);
  if (system) system->Play(duration);
  // True means that the system exists, and says nothing about its state.
  return system != nullptr;
}

bool ZELParticleSysManager::StopParticleSystem(const std::string& name) {
  ZELParticleSystem* system = FindParticleSys(name);
  if (system) system->Stop();
  return system != nullptr;
}

bool ZELParticleSysManager::PauseParticleSystem(const std::string& name) {
  ZELParticleSystem* system = FindParticleSys(name);
  if (system) system->Pause();
  return system != nullptr;
}

uint32_t ZELParticleSysManager::GetTotalParticleNum() const {
  uint32_t total = 0;
  for (const auto& system : m_systems) total += system->particleCount();
  return total;
}

void ZELParticleSysManager::UpdateCharacterMovingOffset(stPointF point) {
  // The old point minus the new one: a character going from 100 to 110 shifts the particles by
  // -10. The first call has no old point and gives 0.
  m_characterOffset = m_characterPoint.value_or(point) - point;
  m_characterPoint = point;
}

// At most one system ends per call; those after it wait for the next.
void ZELParticleSysManager::Update(float time) {
  m_time = time;
  for (auto entry = m_systems.begin(); entry != m_systems.end(); ++entry) {
    (*entry)->Update(time, (*entry)->followsCharacter ? m_characterOffset : stPointF{});
    if ((*entry)->isPlaying()) continue;
    // Taken out of the list so that its follow-up name and position outlive the erasure. Erasing
    // before loading also frees a place when the list is full. An empty follow-up name loads
    // nothing.
    const std::unique_ptr<ZELParticleSystem> ended = std::move(*entry);
    m_systems.erase(entry);
    LoadOneParticleSystem(ended->followUpName, ended->screenPosition);
    // The list has changed, so the iterator can't be used any further.
    return;
  }
}
