#pragma once
// Which window lies on top. Most take their z-order from a counter, so the one used last is above the others;
// some have a fixed band above the counter's range.

namespace engine {
class Node;
}

namespace zorder {

inline constexpr int kNext = 0;  // in a `WindowPlace`: take the counter's value
inline constexpr int kHud = 10;
inline constexpr int kMiniMap = 20;
inline constexpr int kChat = 200;
inline constexpr int kCounterStart = 300;
inline constexpr int kLowPanel = 900;  // a minimum; see `atLeast`
inline constexpr int kCounterLimit = 9000;
inline constexpr int kPanel = 9500;
inline constexpr int kSubPanel = 9600;
inline constexpr int kBox = 9800;  // message and input boxes; see `forBox`
inline constexpr int kWorldMap = 9999;
inline constexpr int kNumberPad = 25000;
inline constexpr int kToast = 26000;
inline constexpr int kLoading = 100000;

// Advances the counter. At its limit the running scene's windows are renumbered from the start, in their
// order.
int next();
// The next z-order, but at least `minimum`. The counter continues above the result.
int atLeast(int minimum);
// Gives the node the next z-order. Null and nodes in a fixed band above the counter stay as they are.
void raise(engine::Node*);
// Whether the middle of the window's panel lies behind that of another one, which it can be raised above.
bool isHidden(const engine::Node& window, const engine::Node* panel);
// `kBox`, or just above the highest open window or prompt of the scene if that is higher.
int forBox(const engine::Node& scene);
int aboveWindows(const engine::Node& scene, int minimum);  // the same with another minimum
// Puts the window above all others, also those of a fixed band. It returns to the counter's range once these
// have closed, except for message boxes, so that windows opened later lie above it.
void lift(engine::Node* window);

}  // namespace zorder
