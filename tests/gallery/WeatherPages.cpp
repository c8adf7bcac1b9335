// Rain and snow over a map, from the sample data.
#include "Gallery.h"
#include "core/files/Paths.h"
#include "core/settings/Settings.h"
#include "render/map/ZELMapLayer.h"
#include "render/particles/CWeatherMgr.h"
#include "render/particles/ZELParticleSysManager.h"
#include "res/ResFile.h"

namespace {

// The search paths come first, because client.ini is read through them.
void useSampleData() {
  app().files.setSearchPaths({ZEL_SAMPLE_DATA "/update/", ZEL_SAMPLE_DATA "/packaged/"});
  setSettings(Settings(app().files.readText("client.ini")));
  m_SDcardDirPath = ZEL_SAMPLE_DATA "/update/";
  InitFilePackHelper();
  ForgetAllPacks();
}

class WeatherView : public Node {
 public:
  bool init(WeatherKind kind) {
    // Drops the shared particle system, so that nothing from an earlier weather page is left in
    // this one.
    ZELParticleSysManager::destroyInstance();
    m_weather.ChangeWeather(kind, 3, "");
    // Runs 400 steps of 1/60 second, about 6.7 seconds, before the first picture.
    for (int frame = 0; frame < 400; ++frame) update(1 / 60.f);  // until it fills the screen
    for (const bool pass : {false, true}) addChild(ZELParticleRenderNode::create(pass));
    startUpdates();
    return true;
  }

  void update(float dt) override {
    m_weather.Update(dt);
    // Unlike the weather, which takes the time step, the particle system is given the total time
    // so far.
    ZELParticleSysManager::getInstance()->Update(m_time += dt);
  }

 private:
  CWeatherMgr m_weather;
  float m_time = 0;
};

void build(Node& area, WeatherKind kind) {
  // Must precede the map, which is loaded from this data. The weather is added after the map, to
  // be drawn over it.
  useSampleData();
  Node* world = area.add(make<Node>(), {-56.f * kMapCellWidth, 66.f * kMapCellHeight});
  world->add(ZELMapLayer::create(), {})->loadMap("fenghuangcheng-main");
  area.addChild(make<WeatherView>(kind));
}

const gallery::Page rain{"Weather: rain", [](Node& area) { build(area, WeatherKind::Rain); }};
const gallery::Page snow{"Weather: snow", [](Node& area) { build(area, WeatherKind::Snow); }};

}  // namespace
