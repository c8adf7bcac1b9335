#pragma once
// A window onto the picture of the current map: it follows the player, can be dragged, and shows the
// characters around and the way that he goes.
#include "core/Global.h"
#include "core/Rect.h"
#include "engine/engine.h"

struct ShownMap {  // the current map's picture; the scene tells it with each frame
  RECT maxMapRc;   // its regions
  std::string maxMapPicPath;
  int _nbPicMapType = 0;  // 1: a plain file, which stands in for a map without a picture
  bool isOwnPicture() const { return _nbPicMapType == 0; }
};
inline Global<ShownMap> shownMap;
RefPtr<Sprite> mapPicture();  // null: it is missing

class OlderMap : public Node {
 public:
  enum class Hidden : uint8_t {  // which players who hide have no dot
    Enemies,
    Strangers,  // all but the own team
    Everyone    // except in a battle of two camps, where the dots show the camps
  };
  struct Look {
    Size window;
    Hidden hidden = Hidden::Enemies;
    bool isLarge = false;  // with the names of "\settings\MapTraffic.ini" and the goal's coordinates
  };
  struct Place {
    int x = 0, y = 0;  // map units
    bool operator==(const Place&) const = default;
  };
  static constexpr int kStepX = 256, kStepY = 512;  // map units of a step of the coordinates
  struct Tap {
    static constexpr uint32_t kQuick = 10, kNever = UINT32_MAX;
    Place place;
    uint32_t sinceLast = kNever;  // ticks since the last one, if none beside the map came between
    bool isSecond = false;        // of two quick ones
  };

  static OlderMap* create(const Look& look) { return make<OlderMap>(look); }
  bool init(const Look&);
  void update(float) override;

  void whenTapped(std::function<void(const Tap&)> tapped) { m_tapped = std::move(tapped); }
  Vec2 pointOf(Place) const;  // on the picture
  void showGoal(Place);       // puts the flag there; into the middle, unless a finger holds the map

  // For tests
  Vec2 onScreen(Place place) const { return m_picture ? m_picture->toWorld(pointOf(place)) : Vec2{}; }
  bool hasPicture() const { return m_picture; }

 private:
  class Marks;
  bool began(const Touch&);
  void drag(const Touch&);
  void release(const Touch&, bool taps);
  Place placeAt(Vec2 onScreen) const;
  bool upDataMap();  // shows the current map's picture; false: there is none yet
  void addPlaces();
  void centerOn(Place);

  Look m_look;
  WeakPtr<Node> m_window;
  WeakPtr<Sprite> m_picture, m_flag;
  WeakPtr<Label> m_goal;
  std::string m_shown;  // the picture's path
  std::function<void(const Tap&)> m_tapped;
  uint32_t m_lastTap = 0;  // ticks; 0: none
  bool m_wasSecond = false;
  std::optional<int> m_finger;  // that holds the map
  std::optional<Tap> m_tap;     // what that is, if it doesn't move
  Vec2 m_held;
  float m_rest = 0;  // seconds until it follows the player again
};

std::string placeText(OlderMap::Place);  // "215/118", as the player reads and types it
