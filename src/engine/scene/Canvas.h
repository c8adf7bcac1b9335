#pragma once
#include <memory>

#include "engine/picture/Picture.h"

namespace engine {

class Node;

class Canvas : public Ref {  // an off-screen picture, upright
 public:
  static Canvas* create(Size);  // each side kept within 1..kMaxPictureSide
  void clear(Color4B = {0, 0, 0, 0});
  void draw(Node&);                               // at any moment, not only while drawing
  Texture* texture() const { return m_texture; }  // outlives the canvas

 private:
  RefPtr<Texture> m_texture;
};

}  // namespace engine
