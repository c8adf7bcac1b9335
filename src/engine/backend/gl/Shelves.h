#pragma once
#include <optional>
#include <vector>

namespace engine::gl {

// Room for many small pictures in a large one: shelves of like height, filled from the left.
class Shelves {
 public:
  explicit Shelves(int side) : m_side(side) {}
  struct Place {
    int x, y, width, height;
  };
  std::optional<Place> take(int width, int height);
  void give(const Place&);  // back, as it was taken
  bool empty() const { return m_shelves.empty(); }

 private:
  struct Gap {
    int x, width;
  };
  struct Shelf {
    int y, height;
    std::vector<Gap> gaps;  // by x; neighbours are one
  };
  Shelf* open(int height);  // a new one; null: no room

  int m_side;
  std::vector<Shelf> m_shelves;  // by y
};

}  // namespace engine::gl
