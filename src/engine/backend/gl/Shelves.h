#pragma once
#include <optional>
#include <vector>

namespace engine::gl {

// Packs many small pictures into a large one: shelves of similar height, filled from the left.
class Shelves {
 public:
  explicit Shelves(int side) : m_side(side) {}
  struct Place {
    int x, y, width, height;
  };
  std::optional<Place> take(int width, int height);
  void give(const Place&);  // returns a rectangle that `take` handed out
  bool empty() const { return m_shelves.empty(); }

 private:
  struct Gap {
    int x, width;
  };
  struct Shelf {
    int y, height;
    std::vector<Gap> gaps;  // sorted by x; adjacent gaps are merged
  };
  Shelf* open(int height);  // starts a new shelf; null: no space

  int m_side;
  std::vector<Shelf> m_shelves;  // by y
};

}  // namespace engine::gl
