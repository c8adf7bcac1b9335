#pragma once
// Taps on the world: they choose a character or a thing on the ground, and walk. The HUD and the windows lie
// above and take their own touches first.
#include <optional>

#include "engine/engine.h"

class KgameWorld;

struct ViewPoint {  // of the screen, whole numbers, y down
  int x, y;
};
ViewPoint viewPoint(Vec2 world);

// A place on the map, for what is done later: the view moves on until then.
class MapPoint {
 public:
  explicit MapPoint(ViewPoint);
  ViewPoint onScreen() const;

 private:
  int m_x, m_y;
};

class WorldTouches {
 public:
  explicit WorldTouches(KgameWorld&);
  virtual ~WorldTouches() = default;
  bool canTouch() const;  // no window, no trade, a connection
  static bool canAct();   // the last two

  struct Aim {
    std::optional<int> npc = {};  // 0: nobody; without a value he stays with whom he has
    std::optional<int> object = {};
    std::optional<ViewPoint> way = {};
    bool besideWindows = false;  // a key asks for it, so no open window hinders him
  };
  static void goFor(const Aim&);  // as soon as the character is free
  void tap(Vec2 at);
  static bool isPlayerHere();  // with an input within the last minute

 protected:
  virtual bool onTouchesBegan(const Touch&);  // false: nothing was touched
  virtual void onTouchesEnded(const Touch&) {}
  virtual Aim aimAt(Vec2 at);                                // also opens what a tap there shows
  virtual void visitStall(int npc) { goFor({.npc = npc}); }  // he walks there, and it opens
  static int characterAt(ViewPoint, int& kind);              // 0: nobody
  // By its picture, or by its name if that covers nobody; `way` then leads there.
  int objectAt(Vec2 at, bool coversSomebody, ViewPoint& way) const;

  KgameWorld& m_world;

 private:
  void remember(Vec2 at);
  int sellerAt(Vec2 at) const;  // whose stall's sign is there; 0: nobody's, or his own
  // The id of the one whose sign was pressed. It may have moved once the finger is lifted: he sits down, or
  // the view follows the player.
  uint32_t m_pressedSeller = 0;
  // Of several quick taps:
  bool m_beganOnSomebody = false;  // not on the ground, to run there
  bool m_hasChosen = false;        // somebody, whom the next ones may miss
};
