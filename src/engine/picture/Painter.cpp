/*
 * Turns quads, triangles, lines and points into vertices and draw commands, and keeps the clips
 * and layers that they belong to. Lines, points and slanted clip boxes all go through quad; quad
 * and triangles write their vertices first and then call Queue::add, which takes the newest ones
 * as the command's own. While a stencil is open, commands go to its clip instead of the main list.
 * A frame starts with begin, a stencil needs useStencil before endClip, and order then gives the
 * main commands by layer and global z.
 */
#include "engine/picture/Painter.h"

#include <algorithm>
#include <array>
#include <bit>

#include "engine/picture/Queue.h"

namespace engine {
namespace {

// Boxes that don't meet give a size of 0, not a negative one: x from 0 to 10 and from 20 to 30
// gives x = 20 and width max(0, 10 - 20) = 0.
Rect common(const Rect& a, const Rect& b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(0.f, std::min(a.x + a.width, b.x + b.width) - x),
          std::max(0.f, std::min(a.y + a.height, b.y + b.height) - y)};
}

// In points: more than the float rounding error on a screen, less than the GPU's subpixel precision.
constexpr float kOverlap = 1.f / 4096;

// Scaling and mirroring keep b and c at 0, quarter turns keep a and d at 0; under any other
// transform a box stops being parallel to the axes.
bool isUpright(const Transform& t) { return (t.b == 0 && t.c == 0) || (t.a == 0 && t.d == 0); }

// Starts inside out, so that the first point sets both corners. Without points it stays that way,
// which useStencil relies on for an empty shape.
struct Bounds {
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  void take(Vec2 at) {
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  Rect box() const { return {low.x, low.y, high.x - low.x, high.y - low.y}; }
};

// Returns an integer that sorts in the same order as the float.
uint32_t sortable(float z) {
  // The bits of positive floats grow with the value, those of negative ones shrink. So negatives
  // are inverted and the rest get the top bit: -1 becomes 0x407FFFFF, 0 becomes 0x80000000 and 1
  // becomes 0xBF800000.
  const auto bits = std::bit_cast<uint32_t>(z + 0.f);  // −0 is 0
  return bits & 0x80000000u ? ~bits : bits | 0x80000000u;
}

}  // namespace

// ---- The queue

void Painter::Queue::begin(Size size) {
  visible = size;
  view = {0, 0, size.width, size.height};
  vertices.clear();
  indices.clear();
  commands.clear();
  clips.clear();
  // Holds the index of each layer's first command. The first layer exists from the start, so
  // layers.back() is valid in add.
  layers.assign(1, 0);
  clip = stencil = -1;
}

// The command's vertices and indices are the last ones in their buffers.
void Painter::Queue::add(const Brush& brush, uint32_t count, uint32_t indexCount, bool beyond) {
  auto& target = stencil < 0 ? commands : clips[stencil].shapes;
  const auto first = static_cast<uint32_t>(vertices.size()) - count;
  Texture* texture = brush.texture;
  Material* material = brush.material;
  // Joins the new vertices to the last command where nothing in the drawing state differs. The
  // size check keeps a layer's first command out of the previous layer, where it would be sorted
  // with the wrong commands.
  if (!indexCount && target.size() > (stencil < 0 ? layers.back() : 0)) {
    Command& last = target.back();
    if (last.texture == texture && last.globalZ == brush.globalZ && last.material == material &&
        last.clip == clip && last.blend == brush.blend && last.beyond == beyond && !last.indices &&
        last.vertex + last.vertices == first && last.vertices + count <= 65536) {
      last.vertices += count;
      return;
    }
  }
  const auto index = static_cast<uint32_t>(indices.size()) - indexCount;
  target.push_back(
      {texture, material, brush.blend, brush.globalZ, clip, first, count, index, indexCount, beyond});
}

// The new clip lies within the current view, so a nested clip can't show more than its parent. It
// keeps the parent's index for endClip to return to.
void Painter::Queue::enterClip(Rect box) {
  view = common(view, box);
  clips.push_back({clip, view, {}});
  clip = static_cast<int>(clips.size()) - 1;
}

// Sorts each layer by global z, stably. A radix sort, because there are thousands of commands and few
// distinct values.
const std::vector<uint32_t>& Painter::Queue::order() {
  const size_t count = commands.size();
  m_order.resize(count);
  m_spare.resize(count);
  for (size_t i = 0; i < count; ++i) m_order[i] = static_cast<uint32_t>(i);
  for (size_t layer = 0; layer < layers.size(); ++layer) {
    const size_t begin = layers[layer], end = layer + 1 < layers.size() ? layers[layer + 1] : count;
    const auto byZ = [](const Command& a, const Command& b) { return a.globalZ < b.globalZ; };
    // The indexes set above are already right for a layer in order, empty ones included, so the
    // passes below have at least two commands to sort.
    if (std::is_sorted(commands.begin() + begin, commands.begin() + end, byZ)) continue;
    // Goes from the lowest byte to the highest. Each pass keeps the order of equal digits, so the
    // earlier passes still decide among them.
    for (int shift = 0; shift < 32; shift += 8) {
      // Counts are stored one place higher, so that the running sum turns starts[d] into the first
      // place for digit d. Digits 2, 0, 2 give starts 0, 1, 1, 3: the 0 goes to place 0, the two
      // 2s to places 1 and 2.
      std::array<uint32_t, 257> starts{};
      const auto digit = [&](uint32_t i) { return sortable(commands[i].globalZ) >> shift & 255; };
      for (size_t i = begin; i < end; ++i) ++starts[digit(m_order[i]) + 1];
      // All commands share this byte, so the pass would move nothing.
      if (starts[digit(m_order[begin]) + 1] == end - begin) continue;
      for (size_t i = 1; i < starts.size(); ++i) starts[i] += starts[i - 1];
      for (size_t i = begin; i < end; ++i) m_spare[begin + starts[digit(m_order[i])]++] = m_order[i];
      std::copy(m_spare.begin() + begin, m_spare.begin() + end, m_order.begin() + begin);
    }
  }
  return m_order;
}

// ---- The painter

Painter::Painter() : m_queue(std::make_unique<Queue>()) {}
Painter::~Painter() = default;

void Painter::begin(Size visible) {
  m_queue->begin(visible);
  m_reached.clear();
  m_layer = 0;
}

bool Painter::shows(const Transform& t, const Rect& place) const {
  const Rect& view = m_queue->view;
  const Vec2 half{place.width / 2, place.height / 2}, middle = t.apply(Vec2{place.x, place.y} + half);
  // Half the size of the upright box around the transformed place; the absolute values also cover
  // mirrored places. A square of side 10 turned by 45° reaches about 7.07 each way, so a slanted
  // quad can count as shown when only the corner of that box is in view.
  const Vec2 reach{std::abs(t.a * half.x) + std::abs(t.c * half.y),
                   std::abs(t.b * half.x) + std::abs(t.d * half.y)};
  return middle.x + reach.x > view.x && middle.x - reach.x < view.x + view.width &&
         middle.y + reach.y > view.y && middle.y - reach.y < view.y + view.height;  // also false for NaN
}

void Painter::quad(const Brush& brush, const Transform& t, Rect place, Rect pixels, bool turned) {
  if (!shows(t, place)) return;
  Queue& queue = *m_queue;
  const Vec2 low = t.apply(Vec2{place.x, place.y});
  Vec2 right{t.a * place.width, t.b * place.width}, up{t.c * place.height, t.d * place.height};
  if (right.x > 0) right.x += kOverlap;  // so that rounding never opens a seam between neighbors
  if (up.y > 0) up.y += kOverlap;
  const Vec2 corners[] = {low + up, low + up + right, low, low + right};  // reading order

  Vec2 first, across{1, 0}, down{0, 1};  // uv of the upright picture's top left corner, and along its edges
  bool beyond = false;
  if (const Texture* texture = brush.texture) {
    const Size size = texture->size();
    const float u = 1 / size.width, v = 1 / size.height;
    const float wide = turned ? pixels.height : pixels.width, high = turned ? pixels.width : pixels.height;
    beyond = pixels.x < 0 || pixels.y < 0 || pixels.x + wide > size.width || pixels.y + high > size.height;
    // A turned picture starts at the top right of its area in the texture. With pixels {10, 20,
    // 30, 40} the area is 40 wide and 30 high: the upright top left is at (50, 20), across leads
    // 30 down and down leads 40 to the left.
    if (turned) {
      first = {(pixels.x + pixels.height) * u, pixels.y * v};
      across = {0, pixels.width * v};
      down = {-pixels.height * u, 0};
    } else {
      first = {pixels.x * u, pixels.y * v};
      across = {pixels.width * u, 0};
      down = {0, pixels.height * v};
    }
  }
  Vertex* to = queue.vertices.add(4);
  to[0] = {corners[0], first, brush.color};
  to[1] = {corners[1], first + across, brush.color};
  to[2] = {corners[2], first + down, brush.color};
  to[3] = {corners[3], first + across + down, brush.color};
  queue.add(brush, 4, 0, beyond);
}

void Painter::triangles(const Brush& brush, const Transform& t, std::span<const Vertex> vertices,
                        std::span<const uint16_t> indices) {
  // Leftover indices that make no whole triangle are dropped: 7 become 6.
  indices = indices.first(indices.size() / 3 * 3);
  if (indices.empty() || vertices.empty() || vertices.size() > 65536) return;
  // One index past the given vertices drops the whole call, since it would reach vertices of other
  // commands.
  if (*std::max_element(indices.begin(), indices.end()) >= vertices.size()) return;
  const Color4B tint = brush.color;
  // Multiplies with 255 as one, rounded to the nearest: 255 leaves the other factor as it is, and
  // 128 times 128 gives 64.
  const auto times = [](uint8_t a, uint8_t b) { return static_cast<uint8_t>((a * b + 127) / 255); };
  Vertex* to = m_queue->vertices.add(vertices.size());
  bool beyond = false;
  Bounds bounds;
  for (const Vertex& v : vertices) {
    // Written as a negation so that a NaN counts as beyond the texture too.
    beyond |= !(v.uv.x >= 0 && v.uv.x <= 1 && v.uv.y >= 0 && v.uv.y <= 1);
    const Color4B color = tint == Color4B{} ? v.color
                                            : Color4B{times(v.color.r, tint.r), times(v.color.g, tint.g),
                                                      times(v.color.b, tint.b), times(v.color.a, tint.a)};
    *to = {t.apply(v.at), v.uv, color};
    bounds.take(to++->at);
  }
  // The bounds are known only after the vertices are written, so hidden ones are taken back here,
  // before indices or a command refer to them.
  if (!bounds.box().overlaps(m_queue->view)) return m_queue->vertices.takeBack(vertices.size());
  std::copy(indices.begin(), indices.end(), m_queue->indices.add(indices.size()));
  m_queue->add(brush, static_cast<uint32_t>(vertices.size()), static_cast<uint32_t>(indices.size()), beyond);
}

void Painter::lines(const Brush& brush, const Transform& t, std::span<const Vec2> along, float width) {
  for (size_t i = 1; i < along.size(); ++i) {
    const Vec2 way = (along[i] - along[i - 1]).normalized();
    // The segment's own x axis runs along it from its start and its y axis across it, so that a
    // plain quad centered on y = 0 covers it. Segments are separate quads, without joints between
    // them.
    const Transform here{way.x, way.y, -way.y, way.x, along[i - 1].x, along[i - 1].y};
    quad(brush, t * here, {0, -width / 2, along[i].distance(along[i - 1]), width}, {});
  }
}

void Painter::points(const Brush& brush, const Transform& t, std::span<const Vec2> places, float size) {
  for (const Vec2 at : places) quad(brush, t, {at.x - size / 2, at.y - size / 2, size, size}, {});
}

// An axis-aligned box becomes a screen rectangle; any other needs a stencil shape.
void Painter::beginClip(const Transform& t, Size box) {
  const Rect all{0, 0, box.width, box.height};
  if (isUpright(t)) {
    m_queue->enterClip(t.apply(all));
    return;
  }
  // The quad is drawn while the stencil is open, so it lands in the clip's shapes and not on the
  // screen. The threshold of -1 is below any alpha.
  beginStencil(-1);
  quad({}, t, all, {});
  useStencil();
}

void Painter::beginStencil(float alphaAbove) {
  // The shape isn't known yet, so the clip starts with the whole current view and useStencil
  // narrows it.
  m_queue->enterClip(m_queue->view);
  m_queue->clips.back().alphaAbove = alphaAbove;
  // Remembered so that a stencil opened inside another one's shape returns to it.
  m_queue->clips.back().outerStencil = m_queue->stencil;
  m_queue->stencil = m_queue->clip;
}

Rect Painter::useStencil() {
  Queue& queue = *m_queue;
  if (queue.stencil < 0) return {};
  Queue::Clip& clip = queue.clips[queue.stencil];
  Bounds bounds;
  for (const auto& shape : clip.shapes)
    for (uint32_t i = 0; i < shape.vertices; ++i) bounds.take(queue.vertices.data()[shape.vertex + i].at);
  // A stencil without shapes has inside-out bounds, which gives a box of size 0 far off the
  // screen, and shows then rejects what is drawn in it.
  clip.box = common(clip.box, bounds.box());
  queue.view = clip.box;
  queue.stencil = clip.outerStencil;
  return clip.box;
}

void Painter::endClip() {
  Queue& queue = *m_queue;
  if (queue.clip < 0) return;
  // The clip itself stays in the list until the next frame, because queued commands refer to it by
  // index.
  queue.clip = queue.clips[queue.clip].outer;
  queue.view =
      queue.clip < 0 ? Rect{0, 0, queue.visible.width, queue.visible.height} : queue.clips[queue.clip].box;
}

void Painter::nextLayer() {
  // Counts in step with the queue's layers, so that a touch can be matched to the layer its node
  // was drawn in.
  ++m_layer;
  m_queue->layers.push_back(m_queue->commands.size());
}

void Painter::reach(Node& node, float globalZ) { m_reached.push_back({&node, m_layer, globalZ}); }

}  // namespace engine
