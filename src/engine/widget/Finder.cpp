/*
 * Searches the screen by going through the nodes in the order in which they are drawn. Each query
 * lists the shown nodes of the running scene and the overlay anew, back to front, and `find` walks
 * that list from the front. Whether a node can be seen is judged at its middle alone, by the clips
 * above it in the tree and by the nodes later in the list. To recognise pictures and covers, a
 * node draws into a scratch painter, and the quads in its queue are examined.
 */
#include "engine/widget/Finder.h"

#include <algorithm>

#include "engine/base/App.h"
#include "engine/picture/Painter.h"
#include "engine/picture/Queue.h"
#include "engine/scene/Label.h"
#include "engine/scene/Panel.h"
#include "engine/scene/RichText.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Sprite.h"
#include "engine/scene/Touches.h"
#include "engine/system/Screen.h"
#include "engine/widget/Button.h"
#include "engine/widget/TextField.h"

namespace engine {
namespace {

// Smaller or fainter things, such as frames, marks and highlights, leave what is below them readable.
constexpr Size kSmallestCover{150, 100};
constexpr uint8_t kFaintestCover = 100;
constexpr float kMargin = 8192;  // where `drawsQuad` puts the node's origin

// Calls the test with the command and the four corners of each quad that the node itself draws.
template <class Test>
bool drawsQuad(Node& node, Test test) {
  Painter painter;
  painter.begin({2 * kMargin, 2 * kMargin});
  // `draw` and not `visit`, so that children add no quads of their own. The origin lies in the
  // middle of the painter's area, which leaves room for parts left of it or below it, and the
  // scale of 1 gives quads in the node's own points.
  node.draw(painter, {1, 0, 0, 1, kMargin, kMargin});
  const auto& queue = painter.queue();
  // Each four vertices are one quad, and a shorter rest is skipped: 10 vertices give the quads
  // that start at 0 and 4.
  for (const auto& command : queue.commands)
    for (uint32_t i = 0; i + 3 < command.vertices; i += 4)
      if (test(command, queue.vertices.data() + command.vertex + i)) return true;
  return false;
}

bool draws(Node& node, const Frame& picture) {
  const Size whole = picture.texture()->size();
  Rect pixels = picture.pixels();
  if (picture.turned()) std::swap(pixels.width, pixels.height);
  return drawsQuad(node, [&](const auto& command, const Vertex* corners) {
    // Corners 0 and 3 are opposite, so this is the middle of the piece of texture that the quad
    // shows. With u from 0.25 to 0.5 in a texture 1024 wide, it is pixel 384. One matching piece
    // is enough, as in a nine-sliced picture.
    const Vec2 center = (corners[0].uv + corners[3].uv) / 2;
    return command.texture == picture.texture() &&
           pixels.contains({center.x * whole.width, center.y * whole.height});
  });
}

bool isInsideClips(const Node& node, Vec2 at) {
  // Begins with the parent, so the node's own clip does not count against it.
  for (const Node* above = node.parent(); above; above = above->parent())
    if (!above->showsAt(at)) return false;
  return true;
}

// A node counts as inside itself.
bool isInside(const Node* node, const Node& ancestor) {
  while (node && node != &ancestor) node = node->parent();
  return node != nullptr;
}

bool drawsOver(Node& cover, Vec2 at) {
  // These tests come first because they need no drawing.
  if (!cover.covers(at) || !isInsideClips(cover, at)) return false;
  // The transparent margin of a trimmed picture is not drawn, and hides nothing.
  const Vec2 point = cover.toOwn(at) + Vec2{kMargin, kMargin};
  return drawsQuad(cover, [&](const auto&, const Vertex* corners) {
    const Vec2 first = corners[0].at - point, opposite = corners[3].at - point;
    // The point is within the quad if the opposite corners lie on different sides of it on both
    // axes: distances of -5 and 20 have a negative product, 5 and 20 a positive one. Zero, on the
    // edge, counts as within.
    return corners->color.a >= kFaintestCover && first.x * opposite.x <= 0 && first.y * opposite.y <= 0;
  });
}

bool hides(Node& cover, Vec2 at) {
  if (cover.globalZ() < 0 || !(dynamic_cast<Sprite*>(&cover) || dynamic_cast<Panel*>(&cover))) return false;
  // Measured in the world, so scale counts: a picture of 100 by 60 is a cover at scale 2, but not
  // at 1. A mirrored node has a negative extent, hence `std::abs` below.
  const Vec2 extent = cover.toWorld({cover.size().width, cover.size().height}) - cover.toWorld({});
  return std::abs(extent.x) >= kSmallestCover.width && std::abs(extent.y) >= kSmallestCover.height &&
         drawsOver(cover, at);
}

// The shown nodes of the scene and the overlay, back to front.
class DrawingOrder {
 public:
  DrawingOrder() {
    // The list stays empty during a fade, so `isUncovered` is false then and `textsOnScreen` is
    // empty.
    if (app().scenes.fading()) return;
    for (Node* root : {static_cast<Node*>(app().scenes.running()), &app().scenes.overlay()}) {
      // An index, because `collect` makes the vector grow and would invalidate an iterator. Scene
      // and overlay are sorted separately, so that no global z in the scene rises above the
      // overlay; the stable sort keeps the tree's order among equals.
      const auto first = std::ssize(m_nodes);
      if (root) collect(*root);
      std::stable_sort(m_nodes.begin() + first, m_nodes.end(),
                       [](const Node* a, const Node* b) { return a->globalZ() < b->globalZ(); });
    }
  }

  const std::vector<Node*>& nodes() const { return m_nodes; }

  // `covers`: whether a node that is drawn later hides the place.
  bool canBeSeen(size_t index, bool (*covers)(Node&, Vec2) = hides) const {
    const Node& node = *m_nodes[index];
    const Vec2 center = centerOf(node);
    const Size screen = app().screen.visibleSize();
    if (!Rect{0, 0, screen.width, screen.height}.contains(center) || !isInsideClips(node, center))
      return false;
    // Descendants are drawn later too, but belong to the node and do not hide it. A parent can
    // hide its child of negative z, which is drawn before it.
    return std::none_of(m_nodes.begin() + static_cast<ptrdiff_t>(index) + 1, m_nodes.end(),
                        [&](Node* later) { return covers(*later, center) && !isInside(later, node); });
  }

 private:
  // An invisible node drops out with its whole subtree.
  void collect(Node& node) {
    if (!node.isVisible()) return;
    const Children children = node.children();
    for (Node* child : children)
      if (child->z() < 0) collect(*child);
    m_nodes.push_back(&node);
    for (Node* child : children)
      if (child->z() >= 0) collect(*child);
  }

  std::vector<Node*> m_nodes;
};

Node* find(const std::string& what, bool mustBeSeen) {
  Pictures& pictures = app().pictures;
  RefPtr<Frame> picture = pictures.frame(what);
  if (!picture) picture = Frame::create(pictures.texture(what));
  const DrawingOrder order;
  Node* partial = nullptr;
  for (size_t i = order.nodes().size(); i-- > 0;) {
    Node& node = *order.nodes()[i];
    const std::string text = textOn(node);
    const bool exact = text == what || node.name() == what || (picture && draws(node, *picture.get()));
    // The frontmost partial match is kept while the search goes on, since an exact one farther
    // back wins: for "Buy", a label "Buy" is preferred to "Buy all" in front of it.
    if (!exact && (partial || text.find(what) == std::string::npos)) continue;
    if (mustBeSeen && !order.canBeSeen(i)) continue;
    if (exact) return &node;
    partial = &node;
  }
  return partial;
}

// The ancestor that is a direct child of the scene or the overlay.
const Node* windowOf(const Node* node) {
  while (node->parent() && node->parent()->parent()) node = node->parent();
  return node;
}

}  // namespace

std::string textOn(const Node& node) {
  if (const auto* label = dynamic_cast<const Label*>(&node)) return label->text();
  if (const auto* rich = dynamic_cast<const RichText*>(&node)) return rich->text();
  // An empty field shows its placeholder, so that is the text a player reads there.
  if (const auto* field = dynamic_cast<const TextField*>(&node))
    return field->text().empty() ? field->placeholder() : field->text();
  return "";
}

Node* findOnScreen(const std::string& what) { return find(what, true); }
Node* findShown(const std::string& what) { return find(what, false); }

Button* buttonAround(Node* node) {
  for (; node; node = node->parent())
    if (auto* const button = dynamic_cast<Button*>(node)) return button;
  return nullptr;
}

bool isUncovered(const Node& node) {
  const DrawingOrder order;
  // A node that is not shown is missing from the list and counts as covered.
  const auto found = std::ranges::find(order.nodes(), &node);
  return found != order.nodes().end() &&
         order.canBeSeen(static_cast<size_t>(found - order.nodes().begin()), drawsOver);
}

std::string textsOnScreen() {
  const DrawingOrder order;
  std::string texts;
  for (size_t i = 0; i < order.nodes().size(); ++i)
    if (const std::string text = textOn(*order.nodes()[i]); !text.empty() && order.canBeSeen(i))
      texts += text + "\n";
  return texts;
}

Vec2 centerOf(const Node& node) { return node.toWorld({node.size().width / 2, node.size().height / 2}); }

Rect screenAreaOf(const Node& node) {
  const Vec2 low = node.toWorld({}), high = node.toWorld({node.size().width, node.size().height});
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Windows are compared, not nodes: a press taken by another node of the same window counts as
// well.
bool tookLastPress(const Node& node) {
  const Node* const taker = app().touches.lastTaker();
  return taker && windowOf(taker) == windowOf(&node);
}

}  // namespace engine
