#pragma once
#include "engine/scene/Label.h"

namespace engine {

class RichText : public Widget {  // a flow of runs and nodes; a row is as high as its highest
 public:
  static RichText* create(float width = 0);  // 0: as wide as its text
  void addText(const std::string&, const TextStyle&);
  void addNode(Node*);
  void addBreak();
  void clear();
  void setRowGap(float);
  int rows() const;  // this and size() lay out at once
};

}  // namespace engine
