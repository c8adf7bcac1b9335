#pragma once
#include "engine/scene/Node.h"

namespace engine {

class Layer : public Node {  // as large as the visible area, placed by its corner, scaled about its center
 public:
  bool init();
};

class Scene : public Layer {};

}  // namespace engine
