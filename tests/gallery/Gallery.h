#pragma once
// The gallery shows what the layer can draw and what can be pressed, one file a page:
//
//   static const gallery::Page page{"Buttons", [](Node& room) { room.add(...); }};
#include <functional>
#include <string>
#include <vector>

#include "engine/engine.h"

namespace gallery {

inline constexpr Size kRoom{1072, 540};  // below the title

struct Page {
  Page(std::string name, std::function<void(Node& room)> build);
};

struct Entry {
  std::string name;
  std::function<void(Node&)> build;
};
const std::vector<Entry>& pages();  // by name

// A small quiet line that says what stands there; by its lower left corner.
Label* note(Node& room, const std::string& text, Vec2 at);

}  // namespace gallery
