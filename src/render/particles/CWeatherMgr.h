#pragma once
// Rain and snow over the screen. A change fades the emission for at most 10 s. Nothing uses it: the game
// creates no weather manager. A scene that wants one also steps the particle manager and adds its render
// nodes.
#include <functional>

#include "render/particles/WeatherTable.h"
#include "render/particles/ZELParticleSystem.h"

class CWeatherMgr {
 public:
  CWeatherMgr();

  void LoadMapWetherInfo(const std::string& mapName);
  const std::vector<stZoneWetherInfo>* GetMapZoneWetherInfo(int zone) const;  // else the map's, else null
  const stZoneWetherInfo* GetMapZoneWetherInfo(int zone, int day) const;
  void OnZoneOrDayChange(int zone, int day);

  void ChangeWeather(WeatherKind, int level, const std::string& sound);  // level: 0 to 5; clouds show nothing
  void Update(float dt);
  void PopNextWeather();  // raises the emission of a new weather by one step
  void ReleaseAllWeather();
  void CloseWeatherEffect() { ReleaseAllWeather(); }
  void OpenWeatherEffect() {}
  void PlaySound() const;
  WeatherKind kind() const { return m_curKind; }
  int level() const { return m_curLevel; }

  void ResetLiveRange(stRectI);
  static Vec2 GetRainLocation();
  static Vec2 GetSnowLocation();
  void PlayParticleTypeWeather(bool wrap);  // shows the particle system that was loaded last

  std::function<void(const std::string& name)> playWeatherSound;  // set by whoever creates the manager

 private:
  ZELParticleSystem* curSystem() const;  // null: nothing is shown
  ZELParticleSystem* startSystem(const std::string& name, Vec2 position, uint32_t emissionRate);
  void PlayNextWeather();
  void fade(float dt);

  WeatherKind m_curKind = WeatherKind::None, m_targetKind = WeatherKind::None;
  int m_curLevel = -1, m_targetLevel = -1;
  std::string m_targetSound;
  int32_t m_curSystemId = -1;
  stRectI m_liveRange;
  bool m_transitioning = true, m_ramping = false;
  float m_rate = 0, m_elapsed = 0;  // of a fade: emission change per second, seconds so far
  WeatherTable m_zoneWeather;
};

void ZELCreateWeatherMgr();
void ZELDestroyWeatherMgr();
CWeatherMgr* GetWeatherMgr();  // null unless one was created
