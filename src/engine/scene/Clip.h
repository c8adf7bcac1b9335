#pragma once
#include "engine/scene/Node.h"

namespace engine {

class Clip : public Node {  // shows its children inside a shape
 public:
  static Clip* create(Size);
  static Clip* create(Node* stencil, float alphaAbove = 0);  // belongs to the clip and lies in its space
};

}  // namespace engine
