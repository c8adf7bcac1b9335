#pragma once
// The gallery shows what the layer can draw and what can be pressed, one file a page:
//
//   static const gallery::Page page{"Buttons", [](Node& room) { spread(card(room, ...), ...); }};
#include <functional>
#include <string>
#include <vector>

#include "engine/engine.h"

using namespace engine;

namespace gallery {

inline constexpr Size kRoom{1072, 540};  // below the title
inline constexpr float kMargin = 24;

struct Page {
  Page(std::string name, std::function<void(Node& room)> build);
};

struct Entry {
  std::string name;
  std::function<void(Node&)> build;
};
const std::vector<Entry>& pages();  // by name

// A titled card on the room's grid of 12 by 12 cells, counted from the upper left. Answers the node inside
// its margins, whose size says how much room there is.
struct Cells {
  int column, row, columns, rows;
};
Node& card(Node& room, const std::string& title, Cells);

// Side by side across a card, each in the middle of its share and above its caption. What has no size stands
// there with its origin.
struct Exhibit {
  std::string caption;
  Node* node;
};
void spread(Node& card, const std::vector<Exhibit>&);

// A small quiet line that says what stands there; by its lower left corner.
Label* note(Node& parent, const std::string& text, Vec2 at);

}  // namespace gallery
