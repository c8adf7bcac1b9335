#pragma once
// Places on a panel or screen, written for any size of it. A window has them in one table at the top of its
// file:
//
//   using namespace panelSize;
//   constexpr PanelPlace kTitle{W / 2, H - 30}, kClose{W - 70, 45};
#include "engine/engine.h"

// A share of a width or height, and points.
struct PanelLength {
  float share = 0, points = 0;
  constexpr PanelLength(float points) : points(points) {}
  constexpr PanelLength(float share, float points) : share(share), points(points) {}
  constexpr float of(float whole) const { return share * whole + points; }

  friend constexpr PanelLength operator+(PanelLength a, PanelLength b) {
    return {a.share + b.share, a.points + b.points};
  }
  friend constexpr PanelLength operator-(PanelLength a, PanelLength b) {
    return {a.share - b.share, a.points - b.points};
  }
  friend constexpr PanelLength operator*(PanelLength a, float times) {
    return {a.share * times, a.points * times};
  }
  friend constexpr PanelLength operator/(PanelLength a, float parts) { return a * (1 / parts); }
};

namespace panelSize {
inline constexpr PanelLength W{1, 0}, H{1, 0};
}

// From the lower left corner.
struct PanelPlace {
  PanelLength x = 0, y = 0;
  constexpr PanelPlace() = default;
  constexpr PanelPlace(PanelLength x, PanelLength y) : x(x), y(y) {}
  PanelPlace(Vec2 at) : x(at.x), y(at.y) {}
  Vec2 on(Size panel) const { return {x.of(panel.width), y.of(panel.height)}; }
};

struct PanelArea {
  PanelPlace corner;  // the lower left one
  PanelLength width = 0, height = 0;
  Rect on(Size panel) const {
    const Vec2 at = corner.on(panel);
    return {at.x, at.y, width.of(panel.width), height.of(panel.height)};
  }
};
