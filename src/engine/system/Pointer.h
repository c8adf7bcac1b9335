#pragma once
namespace engine {

// Whether the last press came from a mouse. A finger hides what it touches and rests on the screen's edges.
inline bool isMouseInUse = true;

}  // namespace engine
