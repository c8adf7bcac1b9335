#pragma once
// The gallery shows what the engine can draw and its widgets, one page per file:
//
//   static const gallery::Page page{"Buttons", [](Node& area) { spread(card(area, ...), ...); }};
#include <functional>
#include <string>
#include <vector>

#include "engine/engine.h"

using namespace engine;

namespace gallery {

inline constexpr Size kPageSize{1072, 540};  // below the title
inline constexpr float kMargin = 24;

struct Page {
  Page(std::string name, std::function<void(Node& area)> build);
};

struct Entry {
  std::string name;
  std::function<void(Node&)> build;
};
const std::vector<Entry>& pages();  // by name

// A titled card on the page's grid of 12 by 12 cells, counted from the upper left. Returns the node inside
// its margins, whose size is the available space.
struct Cells {
  int column, row, columns, rows;
};
Node& card(Node& area, const std::string& title, Cells);

// Spreads exhibits evenly across a card, each above its caption. A node without a size is placed by its
// origin.
struct Exhibit {
  std::string caption;
  Node* node;
};
void spread(Node& card, const std::vector<Exhibit>&);

// A small caption, placed by its lower-left corner.
Label* note(Node& parent, const std::string& text, Vec2 at);

}  // namespace gallery
