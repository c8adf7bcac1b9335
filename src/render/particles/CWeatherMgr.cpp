/*
 * Shows the rain or snow that a map's table sets for a zone and day. LoadMapWetherInfo has to fill
 * the table first; OnZoneOrDayChange then passes the matching entry to ChangeWeather, which starts
 * it at once if nothing is shown and otherwise sets up a fade. Update drives the rest: fade
 * changes the old emission and swaps the systems, and PopNextWeather raises the new one from zero.
 * The shown system is kept as an id and looked up when needed, so one that has gone counts as no
 * weather.
 */
#include "render/particles/CWeatherMgr.h"

#include "core/Singleton.h"
#include "render/particles/ZELParticleSysManager.h"
#include "res/ResFile.h"

namespace {

using enum WeatherKind;

constexpr uint32_t kIntensity[] = {0, 50, 80, 110, 140, 170};
constexpr int kMaxLevel = 5;
constexpr float kFadeSeconds = 10;
constexpr int kRainStartY = -100;  // above the screen
constexpr char kSplashes[] = "RainGround", kLightning[] = "LightenEffect";

struct Instance {
  std::optional<CWeatherMgr> manager;
};

ZELParticleSysManager& particles() { return *ZELParticleSysManager::getInstance(); }

uint32_t intensityOf(int level) { return kIntensity[std::clamp(level, 0, kMaxLevel)]; }
// Level 3 gives 4 * 110 = 440 for rain and 110 for snow.
uint32_t emissionOf(WeatherKind kind, int level) { return (kind == Rain ? 4 : 1) * intensityOf(level); }
bool hasParticles(WeatherKind kind) { return kind == Rain || kind == Snow; }
const char* systemNameOf(WeatherKind kind) { return g_wetherName[static_cast<size_t>(kind)]; }

}  // namespace

void ZELCreateWeatherMgr() {
  if (!GetWeatherMgr()) singleton<Instance>().manager.emplace();
}

void ZELDestroyWeatherMgr() {
  if (CWeatherMgr* manager = GetWeatherMgr()) manager->ReleaseAllWeather();
  singleton<Instance>().manager.reset();
}

CWeatherMgr* GetWeatherMgr() {
  auto& manager = singleton<Instance>().manager;
  return manager ? &*manager : nullptr;
}

CWeatherMgr::CWeatherMgr() {
  const Size visible = app().screen.visibleSize();
  m_liveRange = {0, 0, static_cast<int32_t>(visible.width), static_cast<int32_t>(visible.height)};
}

void CWeatherMgr::LoadMapWetherInfo(const std::string& mapName) {
  const auto bytes = readResFile("datas\\mapsinfo.xml");
  m_zoneWeather = parseWeatherTable(bytes ? textOf(*bytes) : "", mapName);
}

// A zone with entries of its own does not fall back to those of the whole map, even on a day that
// none of its entries covers. The pointer leads into the table, so it must not be kept across
// LoadMapWetherInfo.
const std::vector<stZoneWetherInfo>* CWeatherMgr::GetMapZoneWetherInfo(int zone) const {
  auto entries = m_zoneWeather.find(static_cast<uint32_t>(zone));
  if (entries == m_zoneWeather.end()) entries = m_zoneWeather.find(kWholeMapZone);
  return entries == m_zoneWeather.end() ? nullptr : &entries->second;
}

const stZoneWetherInfo* CWeatherMgr::GetMapZoneWetherInfo(int zone, int day) const {
  if (const auto* entries = GetMapZoneWetherInfo(zone))
    for (const stZoneWetherInfo& entry : *entries)
      if (entry.start <= day && day <= entry.end) return &entry;
  return nullptr;
}

void CWeatherMgr::OnZoneOrDayChange(int zone, int day) {
  if (const stZoneWetherInfo* entry = GetMapZoneWetherInfo(zone, day))
    ChangeWeather(entry->kind, entry->level, entry->backMusic);
  else
    ChangeWeather(None, -1, "");
}

ZELParticleSystem* CWeatherMgr::curSystem() const { return particles().FindParticleSysByID(m_curSystemId); }

void CWeatherMgr::ChangeWeather(WeatherKind kind, int level, const std::string& sound) {
  if (kind == Cloud) return ChangeWeather(None, -1, "");
  const ZELParticleSystem* shown = curSystem();
  // During a fade, asking for the shown weather again calls the fade off.
  if (shown && kind == m_curKind && level == m_curLevel && !m_transitioning) return;
  m_ramping = false;
  m_elapsed = 0;
  // The shown system can be one set by PlayParticleTypeWeather, which records no kind. It stays,
  // and the request is dropped.
  if (shown && !hasParticles(m_curKind)) return;

  m_targetKind = kind;
  m_targetLevel = shown ? std::min(level, kMaxLevel) : level;
  m_targetSound = cutText(sound, 31);
  m_transitioning = shown != nullptr;
  if (!shown) return PlayNextWeather();
  // The rate is the change per second over 10 seconds: rain at level 3 giving way to snow gets (0
  // - 440) / 10 = -44. The subtraction is done in floats because an unsigned one would wrap
  // around.
  const uint32_t target = kind == m_curKind ? emissionOf(kind, level) : 0;
  m_rate = (static_cast<float>(target) - static_cast<float>(shown->header.emissionRate)) / kFadeSeconds;
}

ZELParticleSystem* CWeatherMgr::startSystem(const std::string& name, Vec2 position, uint32_t emissionRate) {
  particles().LoadOneParticleSystem(name, position);
  ZELParticleSystem* system = particles().FindParticleSys(name);
  if (!system) return nullptr;
  system->header.emissionRate = emissionRate;
  system->wrap = true;
  system->liveRange = m_liveRange;
  system->Play(ZELParticleSystem::kEndless);
  return system;
}

// Clears the current weather first, so an early return leaves it at none. Rain is two systems, the
// splashes at full emission from the start and the drops from zero; without the splashes no rain
// starts.
void CWeatherMgr::PlayNextWeather() {
  m_curSystemId = m_curLevel = -1;
  m_curKind = None;
  m_ramping = false;
  if (!hasParticles(m_targetKind) || m_targetLevel < 0 || m_targetLevel > kMaxLevel) return;

  const bool rain = m_targetKind == Rain;
  if (rain) {
    const Size visible = app().screen.visibleSize();
    ZELParticleSystem* splashes =
        startSystem(kSplashes, {visible.width / 2, visible.height / 2}, 6 * intensityOf(m_targetLevel));
    if (!splashes) return;
    splashes->renderPass = false;
  }
  ZELParticleSystem* system =
      startSystem(systemNameOf(m_targetKind), rain ? GetRainLocation() : GetSnowLocation(), 0);
  if (!system) return;
  if (rain) system->header.burstOnDeath = {};
  PlaySound();
  m_curSystemId = system->id;
  m_curKind = m_targetKind;
  m_curLevel = m_targetLevel;
  m_ramping = true;
}

void CWeatherMgr::Update(float dt) {
  if (m_transitioning) fade(dt);
  PopNextWeather();
}

void CWeatherMgr::fade(float dt) {
  m_elapsed += dt;
  ZELParticleSystem* shown = curSystem();
  if (!shown || !hasParticles(m_curKind)) return;

  const bool staying = m_targetKind == m_curKind;
  const float emission = std::trunc(static_cast<float>(shown->header.emissionRate) + m_rate * dt);
  // Rain ends its fade once the emission falls below 1. Snow of level 3 that is down to 0 waits
  // until the 10 seconds are over, because trunc(0 - 11 * 0.016) is still zero; this gives the
  // last flakes time to fall.
  if (emission >= (m_curKind == Rain ? 1 : 0) && m_elapsed < kFadeSeconds) {
    shown->header.emissionRate = static_cast<uint32_t>(std::abs(emission));
    if (m_curKind == Snow) shown->wrap = staying;  // the last flakes leave the screen
    return;
  }
  m_transitioning = false;
  // The same kind keeps its system and gets the exact emission of the new level, without a new
  // sound. Another kind needs the release first, as PlayNextWeather clears the id and kind by
  // which the old systems are unloaded.
  if (staying) {
    m_curLevel = m_targetLevel;
    shown->header.emissionRate = emissionOf(m_curKind, m_curLevel);
  } else {
    ReleaseAllWeather();
    PlayNextWeather();
  }
}

// Counts calls, not seconds: rain at level 3 climbs by 3 and stops after 147 calls at 441, one
// above its target, while snow reaches 110 after 110 calls.
void CWeatherMgr::PopNextWeather() {
  ZELParticleSystem* shown = m_ramping ? curSystem() : nullptr;
  if (!shown) return;
  m_ramping = hasParticles(m_curKind) && shown->header.emissionRate < emissionOf(m_curKind, m_curLevel);
  if (m_ramping) shown->header.emissionRate += m_curKind == Rain ? 3 : 1;
}

void CWeatherMgr::ReleaseAllWeather() {
  if (curSystem() && hasParticles(m_curKind)) {
    particles().UnLoadOneParticleSystem(systemNameOf(m_curKind));
    if (m_curKind == Rain)
      for (const char* name : {kSplashes, kLightning}) particles().UnLoadOneParticleSystem(name);
  }
  m_curSystemId = m_curLevel = -1;
  m_curKind = None;
}

void CWeatherMgr::PlaySound() const {
  if (playWeatherSound) playWeatherSound(m_targetSound);
}

void CWeatherMgr::ResetLiveRange(stRectI range) {
  m_liveRange = range;
  ZELParticleSystem* shown = curSystem();
  if (!shown) return;
  if (m_curKind == Snow) shown->SetPositionInGameSpace(GetSnowLocation());
  // The splashes keep the range as given, but for the drops it begins at -100, the height at which
  // GetRainLocation places them.
  if (m_curKind == Rain) {
    if (ZELParticleSystem* splashes = particles().FindParticleSys(kSplashes)) {
      const int x = range.maxX / 2, y = range.maxY / 2;
      splashes->SetPositionInGameSpace({static_cast<float>(x), static_cast<float>(y)});
      splashes->liveRange = range;
    }
    m_liveRange.minY = kRainStartY;
    shown->SetPositionInGameSpace(GetRainLocation());
  }
  shown->liveRange = m_liveRange;
}

Vec2 CWeatherMgr::GetRainLocation() { return {app().screen.visibleSize().width / 2, kRainStartY}; }
Vec2 CWeatherMgr::GetSnowLocation() { return {app().screen.visibleSize().width / 2, 0}; }

// Records the id but no kind, so while the kind is None ReleaseAllWeather forgets this system
// without unloading it.
void CWeatherMgr::PlayParticleTypeWeather(bool wrap) {
  ZELParticleSystem* system = particles().lastLoaded();
  if (!system) return;
  system->wrap = wrap;
  system->liveRange = m_liveRange;
  system->Play(ZELParticleSystem::kEndless);
  m_curSystemId = system->id;
}
