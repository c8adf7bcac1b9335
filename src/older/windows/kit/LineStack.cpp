/*
 * Builds a node for each line and stacks them in two passes. The first one measures, as both the
 * common width and the top are known only after the last line; the second one places the nodes
 * from the top down.
 */
#include "older/windows/kit/LineStack.h"

#include <algorithm>
#include <vector>

#include "older/windows/kit/Markup.h"

namespace {

constexpr float kGap = 1;

Node* makeLine(const ItemLine& line, const LineStackStyle& style) {
  if (line.hasMarks) {
    RichText* const rich = RichText::create();
    rich->setAcross(Align::Center);
    AddMarkedText(*rich, line.text, {.color = line.color, .size = style.size});
    if (rich->size().width > style.width) rich->setSize({style.width, 0});
    return rich;
  }
  const TextStyle text =
      olderText(line.color, line.isTitle && style.titleSize > 0 ? style.titleSize : style.size);
  Label* const label = Label::create(line.text, text);
  // A width of 0 means no wrapping, so a short line keeps its own width and the stack can be
  // narrower than `style.width`.
  label->setArea({label->size().width > style.width ? style.width : 0, 0}, Align::Center);
  return label;
}

}  // namespace

Node* makeLineStack(std::span<const ItemLine> lines, LineStackStyle style) {
  Node* const stack = make<Node>();
  std::vector<Node*> nodes;
  Size size{style.least, 0};
  for (const ItemLine& line : lines) {
    Node* const node = makeLine(line, style);
    nodes.push_back(node);
    size.width = std::max(size.width, node->size().width);
    size.height += node->size().height + kGap;
  }
  float y = size.height;
  for (Node* node : nodes) {
    y -= node->size().height + kGap;
    node->setAnchor({0.5f, 0});
    stack->add(node, {size.width / 2, y});
  }
  stack->setSize(size);
  return stack;
}
