#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/picture/Lettering.h"
#include "engine/scene/Widget.h"

namespace engine {

// A flow of runs and nodes, in rows from the top down; a row is as high as its highest. Nodes become
// children: they can be found and pressed like any other.
class RichText : public Widget {
 public:
  static RichText* create(float width = 0);            // 0: as wide as its text
  void addText(const std::string&, const TextStyle&);  // an empty one adds nothing
  void addNode(Node*);  // with the size that it has; its place closes when it is removed
  void addBreak();      // one at the very end begins no row
  void clear();
  void setRowGap(float);
  void setAcross(Align);     // of each row in the text's width
  int rows() const;          // this and size() lay out at once
  std::string text() const;  // of all runs

  Size size() const override;
  void setSize(Size) override;  // sets the width alone: the height follows from the text
  void visit(Painter&, const Transform&) override;
  void draw(Painter&, const Transform&) override;

 protected:
  void lost(Node&) override;

 private:
  struct Item {  // a run, a node or a break
    std::string text;
    std::unique_ptr<Lettering> run;
    Node* node = nullptr;      // a child
    mutable size_t first = 0;  // its first letter, counted through all items
  };
  void arrange() const;

  std::vector<Item> m_items;
  float m_width = 0, m_gap = 0;
  Align m_across = Align::Start;
  mutable bool m_arranged = false;
  mutable Size m_textSize;
  mutable int m_rows = 0;
};

}  // namespace engine
