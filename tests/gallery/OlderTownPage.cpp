// The sample town of the older world, which can be dragged about.
#include "Gallery.h"
#include "OlderData.h"
#include "older/windows/draw/DirectDrawing.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/MapGeometry.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr int kTown = 1, kStartX = 54080, kStartY = 105500;  // map units

class TownView : public KgameWorld {  // only the map, without a HUD
 public:
  bool init() {
    setGameLayer(this);
    listen({.began = [](const Touch&) { return true; },
            .moved =
                [this](const Touch& touch) {
                  const Vec2 way = touch.at - touch.before;
                  // The focus moves against the drag in x, so that the map goes along with the
                  // pointer. In y the sign is turned, because map y runs the other way, and one
                  // screen unit counts as two map units: a drag by (10, 5) changes m_x by -10 and
                  // m_y by +10. Fractions are cut off before the doubling.
                  lookAt(m_x - static_cast<int>(way.x), m_y + 2 * static_cast<int>(way.y));
                }});
    return true;
  }
  // Clears the pointer that init() set, so that it doesn't outlive the view.
  ~TownView() override { setGameLayer(nullptr); }

  void lookAt(int x, int y) {
    m_x = x;
    m_y = y;
    // Repeated on each drag, as the new point may lie in another region than the last one.
    SubWorld->LoadMapC(kTown, map::regionIdAt(x, y), false);
    g_ScenePlace->SetFocusPosition(x, y);
    g_ScenePlace->setIsPaint(true);
  }
  void update(float) override { g_ScenePlace->Breathe(); }
  void draw(Painter& painter, const Transform& toScreen) override {
    // Lives until draw() returns, so it is in place throughout Paint().
    const DirectDrawing drawing(painter, toScreen);
    g_ScenePlace->Paint();
  }

 private:
  int m_x = 0, m_y = 0;
};

void build(Node& area) {
  openOlderData();
  SubWorld->LoadMapC(kTown, map::regionIdAt(kStartX, kStartY), false);  // clears what other pages left there
  auto* const town = area.add(make<TownView>(), {});
  town->setSize(area.size());
  g_ScenePlace->SetRepresentAreaSize(static_cast<int>(visibleSize.width),
                                     static_cast<int>(visibleSize.height));
  town->lookAt(kStartX, kStartY);
}

const gallery::Page page{"Older town", build};

}  // namespace
