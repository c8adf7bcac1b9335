#pragma once
// Taps on the world: they choose a character or a thing on the ground, and walk. The HUD and the windows lie
// above and take their own touches first.
#include <optional>

#include "engine/engine.h"

class KgameWorld;

class WorldTouches {
 public:
  explicit WorldTouches(KgameWorld&);
  virtual ~WorldTouches() = default;
  void refresh();  // each frame
  // Somebody who taps right after a step is sent on a moment later, unless he does something else first.
  void forgetGoal() { m_goal.reset(); }

 protected:
  virtual bool onTouchesBegan(const Touch&);  // false: nothing was touched
  virtual void onTouchesEnded(const Touch&) {}
  bool canTouch() const;  // no window, no trade, a connection
  virtual void chooseCharacter(int x, int y);
  virtual void chooseObject(int x, int y);
  void walk(int x, int y);

  KgameWorld& m_world;

 private:
  struct Goal {  // on the map
    int x, y;
  };
  std::optional<Goal> m_goal;
};

struct ViewPoint {  // of the screen, whole numbers, y down
  int x, y;
};
ViewPoint viewPoint(Vec2 world);
