#pragma once
// Small helpers and constants that the parts of the HUD share.
#include <functional>
#include <string>

#include "engine/engine.h"
#include "gui/kit/Widgets.h"

// Z-orders of what the code adds to the HUD; laid-out elements have their own.
namespace HudZ {
enum : int {
  MiniChat = 5,
  Level = 10,
  GaugeText = 11,
  PkButton = 20,
  CombatPower = 25,
  MailNotice = 30,
  ItemCell = 34,
  CenterMessages = 40,
  DressupRow = 60,
  StateRows = 100,
  PkList = 300,
  MakeToMenu = 400,
  Countdown = 500,
  GatherBar = 900,
};
}

// The values of "GroupLabel" that the code knows.
inline constexpr char kFunctionGroup[] = "chucnang", kShortcutGroup[] = "phimtat", kTopGroup[] = "TopHeader";

inline constexpr Color3B kHudGold{255, 225, 100};

// Text with a black outline of that width and opacity.
TextStyle hudText(float size, Color3B color = kWhite, float outline = 1, uint8_t outlineOpacity = 255);
TextStyle hudSmallText(Color3B color = kWhite);
using kit::addLabel;

inline constexpr Vec2 kCentered{0.5f, 0.5f};
inline Vec2 centerOf(Size size) { return {size.width / 2, size.height / 2}; }
float scaleToFit(Size content, Size room);  // 1 for empty content
Clip* createRoundClip(Vec2 center, float radius, int segments = 50);

// Covers the screen, and with it all windows, to hold a menu of the HUD. A press beside the menu calls
// `close`.
Panel* addMenuCover(Node& hud, int z, std::function<void()> close);

Sprite* createFacePortrait(int face);  // animated where the data has several frames; null: none
void notePlayerActivity();             // tells the game scene, if there is one
