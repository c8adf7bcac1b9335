/*
 * Shows one frame of a texture, stretched to the sprite's size or cut into nine slices, and can
 * run an animation through it. Frame changes pass through showFrame(), which also updates the
 * brush's texture and has measure() work out the size and the culling bounds. While something
 * plays, step() turns the elapsed time into a frame. draw() and drawInside() both get their
 * rectangles from eachPiece(), so trimming, flipping and slicing are the same for both;
 * drawInside() then clips each rectangle by its edges.
 */
#include "engine/scene/Sprite.h"

#include <cmath>

#include "engine/base/App.h"

namespace engine {
namespace {

constexpr char kPlainKey[] = "engine: white";

// One white pixel, shared by all plain sprites through its key; size and color come from the
// sprite.
Texture* plainTexture() {
  Pictures& pictures = app().pictures;
  if (Texture* known = pictures.texture(kPlainKey)) return known;
  return pictures.add(kPlainKey, Pixels{1, 1, 32, false, {255, 255, 255, 255}});
}

// A rectangle after up to four straight cuts.
struct Polygon {
  // A straight cut adds at most one corner to a convex shape: 4 corners and 4 cuts make 8.
  static constexpr size_t kMost = 8;
  Vec2 corners[kMost];
  size_t count = 0;

  // Keeps the corners on the inner side and adds a point wherever a side crosses the edge. With
  // depths 3 and -1 that point lies 3 / (3 + 1) = 0.75 of the way to the next corner. The signs
  // differ there, so the divisor is not 0.
  Polygon inside(const Sprite::Edge& edge) const {
    const auto depth = [&](Vec2 p) {
      return (p.x - edge.at.x) * edge.inwards.x + (p.y - edge.at.y) * edge.inwards.y;
    };
    Polygon kept;
    const auto keep = [&](Vec2 p) {
      if (kept.count < kMost) kept.corners[kept.count++] = p;
    };
    for (size_t i = 0; i < count; ++i) {
      const Vec2 p = corners[i], next = corners[(i + 1) % count];
      const float here = depth(p), there = depth(next);
      if (here >= 0) keep(p);
      if ((here >= 0) != (there >= 0)) keep(p + (next - p) * (here / (here - there)));
    }
    return kept;
  }
};

}  // namespace

// The state of one run. It is held by a shared pointer, so that step() can keep it while the
// sprite lets go of it.
struct Sprite::Playing {
  RefPtr<Animation> animation;
  Play how;
  float time = 0;
  RefPtr<Frame> before;

  // Four frames there and back make 6 steps, shown as 0, 1, 2, 3, 2, 1: the ends are not repeated,
  // so rounds join smoothly. at() maps step 4 to 2 * 4 - 2 - 4 = 2.
  int steps() const {  // of one round
    const int count = static_cast<int>(animation->frames().size());
    return how.thereAndBack && count > 1 ? 2 * count - 2 : count;
  }
  Frame* at(int step) const {
    const auto& frames = animation->frames();
    const int count = static_cast<int>(frames.size());
    return frames[step < count ? step : 2 * count - 2 - step];
  }
};

Sprite* Sprite::create() { return make<Sprite>(); }
Sprite* Sprite::create(const std::string& picture) { return create(app().pictures.picture(picture)); }
Sprite* Sprite::create(Texture* texture) { return create(Frame::create(texture)); }

Sprite* Sprite::create(Frame* frame) {
  Sprite* sprite = create();
  sprite->setFrame(frame);
  return sprite;
}

Sprite* Sprite::plain(Size size) {
  Sprite* sprite = create(plainTexture());
  sprite->setSize(size);
  return sprite;
}

Sprite* Sprite::copy() const {
  Sprite* sprite = create();
  sprite->showFrame(m_frame);
  // Passes on the size that was set, not the current one: a copy without its own size still
  // follows its frames.
  sprite->setSize(m_ownSize);
  sprite->m_brush = m_brush;
  sprite->m_middle = m_middle;
  sprite->m_sliced = m_sliced;
  sprite->m_flipX = m_flipX;
  sprite->m_flipY = m_flipY;
  sprite->setAnchor(anchor());
  sprite->setColor(color());
  sprite->setOpacity(opacity());
  sprite->setScale(scaleX(), scaleY());
  sprite->setRotation(rotation());
  return sprite;
}

Frame* Sprite::frame() const { return m_frame; }

// Unlike setFrame() it accepts null, which copy() needs for an empty sprite and step() for
// restoring one.
void Sprite::showFrame(Frame* frame) {
  if (frame == m_frame) return;
  m_frame = frame;
  m_brush.texture = frame ? frame->texture() : nullptr;
  measure();
}

void Sprite::setFrame(Frame* frame) {
  if (frame) showFrame(frame);
}

bool Sprite::setPicture(const std::string& name) {
  Frame* frame = app().pictures.picture(name);
  setFrame(frame);
  return frame;
}

void Sprite::setSize(Size size) {
  m_ownSize = size;
  measure();
}

void Sprite::measure() {
  const Size now = m_ownSize == Size{} && m_frame ? m_frame->whole() : m_ownSize;
  Node::setSize(now);
  if (!m_frame) return;
  // A frame may extend beyond its untrimmed size, on either side, since it may be flipped.
  const auto overhang = [](float wanted, float whole, float pixels, float offset) {
    // For a whole of 100, 110 pixels and an offset of 3 it is 3 + 5 = 8, or 16 when the sprite is
    // stretched to 200. A frame trimmed well inside its whole gives 0.
    return std::max(std::abs(offset) + (pixels - whole) / 2, 0.f) * (whole > 0 ? wanted / whole : 1);
  };
  const Size whole = m_frame->whole();
  const float x = overhang(now.width, whole.width, m_frame->pixels().width, m_frame->offset().x);
  const float y = overhang(now.height, whole.height, m_frame->pixels().height, m_frame->offset().y);
  m_bounds = {-x, -y, now.width + 2 * x, now.height + 2 * y};
}

void Sprite::setSlices(bool on, Rect middle) {
  m_sliced = on;
  m_middle = middle;
}

void Sprite::setFlip(bool x, bool y) {
  m_flipX = x;
  m_flipY = y;
}

bool Sprite::flipX() const { return m_flipX; }
bool Sprite::flipY() const { return m_flipY; }
void Sprite::setBlend(Blend blend) { m_brush.blend = blend; }
Blend Sprite::blend() const { return m_brush.blend; }
void Sprite::setMaterial(Material* material) { m_brush.material = material; }

// ---- Playing

void Sprite::play(Animation* animation, Play how) {
  if (!animation) return;
  auto playing = std::make_shared<Playing>(Playing{animation, std::move(how), 0, m_frame});
  // So `restore` returns to the picture before the first of several interrupted animations, not to
  // a frame from the middle of one.
  if (m_playing) playing->before = m_playing->before;  // the previous animation was interrupted
  playing->time = std::max(playing->how.from, 0.f);
  m_playing = std::move(playing);
  setStepping(true);
  // Shows the starting frame at once. If `from` lies past a single round, or the round has no
  // length, the animation ends here and `done` runs before play() returns.
  step(0);
}

// Does not call `done`; that is left to step(), for animations that reach their end.
void Sprite::stop() {
  m_playing = nullptr;
  setStepping(false);
}

void Sprite::stopActions() {
  stop();
  Widget::stopActions();
}

void Sprite::step(float dt) {
  // A copy of the pointer: stop() below clears m_playing, and `done` may start another animation,
  // yet this one is still read.
  const auto playing = m_playing;
  if (!playing) return;
  playing->time += dt;
  const float each = playing->animation->secondsPerFrame();
  const int steps = playing->steps();
  const float round = each * static_cast<float>(steps);
  // A round without length shows its first frame; when it repeats forever it rests there, since
  // fmod by 0 has no usable result.
  if (!(round > 0)) {
    showFrame(playing->at(0));
    if (playing->how.forever) return;
  }
  if (playing->how.forever || playing->time < round) {
    playing->time = std::fmod(playing->time, round);
    // Rounding in the division could give `steps` itself, one past the last.
    showFrame(playing->at(std::min(static_cast<int>(playing->time / each), steps - 1)));
    return;
  }
  // Before `done`, so that an animation started by it is not stopped again.
  stop();
  if (playing->how.restore) {
    showFrame(playing->before);
  } else {
    // There and back ends where it began, otherwise the last frame stays.
    showFrame(playing->how.thereAndBack ? playing->at(0) : playing->at(steps - 1));
  }
  if (playing->how.done) playing->how.done();
}

// ---- Drawing

// Calls show(rectangle in the sprite, pixels of the texture) once, or for each of the nine slices.
template <class Show>
void Sprite::eachPiece(Show showPiece) const {
  const Rect pixels = m_frame->pixels();
  const Size whole = m_frame->whole(), now = size();
  const Vec2 corner = m_frame->corner();
  const bool turned = m_frame->turned();

  // `part` is in the upright picture, from its top left; `place` is from the sprite's lower-left corner.
  const auto show = [&](Rect part, Rect place) {
    // Mirrored by a negative size: in a width of 100, a place from 10 to 40 becomes x = 90 with
    // width -30. Users of the rectangle must cope with that, as drawInside() does by dividing by
    // the signed size.
    if (m_flipX) place = {now.width - place.x, place.y, -place.width, place.height};
    if (m_flipY) place = {place.x, now.height - place.y, place.width, -place.height};
    // A turned picture lies on its side in the texture: its top is at the right, and its left at
    // the smaller y. Only the position is converted; width and height stay those of the upright
    // picture.
    const Vec2 from = turned ? Vec2{pixels.x + pixels.height - part.y - part.height, pixels.y + part.x}
                             : Vec2{pixels.x + part.x, pixels.y + part.y};
    showPiece(place, Rect{from.x, from.y, part.width, part.height});
  };

  if (!m_sliced) {
    // Scaled by the untrimmed size, so the trimmed margins stretch along and frames of an
    // animation keep their places.
    const float x = whole.width > 0 ? now.width / whole.width : 1;
    const float y = whole.height > 0 ? now.height / whole.height : 1;
    show({0, 0, pixels.width, pixels.height},
         {corner.x * x, corner.y * y, pixels.width * x, pixels.height * y});
    return;
  }

  // Borders keep their size, unless the sprite is smaller than two of them. What was trimmed counts as
  // border.
  const Rect middle = m_middle.empty()
                          ? Rect{whole.width / 3, whole.height / 3, whole.width / 3, whole.height / 3}
                          : m_middle;
  struct Cut {
    float from[4], to[4];  // in the picture, in the sprite
  };
  // For a length of 90 with a middle from 30 to 60, a wanted 200 gives cuts at 0, 30, 170 and 200.
  // A wanted 40 is less than both borders, so they shrink by 40 / 60 and meet at 20.
  const auto cut = [](float length, float first, float size, float wanted) {
    const float last = std::max(length - first - size, 0.f);
    const float fit = first + last > wanted ? wanted / (first + last) : 1;
    return Cut{{0, first, length - last, length}, {0, first * fit, wanted - last * fit, wanted}};
  };
  const Cut across = cut(whole.width, middle.x, middle.width, now.width);
  const Cut down = cut(whole.height, middle.y, middle.height, now.height);
  // Slices are counted from the top, while the frame's corner is its lower left one.
  const float trimLeft = corner.x, trimTop = whole.height - corner.y - pixels.height;
  // Carries a position within strip i from the picture to the sprite; an empty strip has just its
  // start.
  const auto place = [](const Cut& c, int i, float at) {
    const float size = c.from[i + 1] - c.from[i];
    return size > 0 ? c.to[i] + (c.to[i + 1] - c.to[i]) * (at - c.from[i]) / size : c.to[i];
  };
  for (int row = 0; row < 3; ++row) {
    // Each slice is narrowed to the pixels that survived trimming; a slice with none of them is
    // skipped.
    const float top = std::max(down.from[row], trimTop);
    const float bottom = std::min(down.from[row + 1], trimTop + pixels.height);
    if (bottom <= top) continue;
    for (int column = 0; column < 3; ++column) {
      const float left = std::max(across.from[column], trimLeft);
      const float right = std::min(across.from[column + 1], trimLeft + pixels.width);
      if (right <= left) continue;
      // `down` runs from the top, the sprite from the bottom, so the bottom of the slice gives y.
      const float x = place(across, column, left), y = now.height - place(down, row, bottom);
      show({left - trimLeft, top - trimTop, right - left, bottom - top},
           {x, y, place(across, column, right) - x, now.height - place(down, row, top) - y});
    }
  }
}

void Sprite::draw(Painter& painter, const Transform& toScreen) {
  // m_bounds includes what reaches beyond the size, or such a frame would vanish too early at the
  // screen's edge.
  if (!m_frame || !painter.shows(toScreen, m_bounds)) return;
  m_brush.color = shade();
  if (!m_brush.color.a) return;
  m_brush.globalZ = globalZ();
  eachPiece(
      [&](Rect place, Rect pixels) { painter.quad(m_brush, toScreen, place, pixels, m_frame->turned()); });
}

void Sprite::drawInside(Painter& painter, const Transform& toScreen, Color4B tint, float globalZ,
                        std::initializer_list<Edge> edges) {
  if (!m_frame || !painter.shows(toScreen, m_bounds)) return;
  const Color4B own = shade();
  // Multiplies shares of 255, rounded: 255 with 255 stays 255, and 128 with 128 gives 64.
  const auto times = [](int a, int b) { return static_cast<uint8_t>((a * b + 127) / 255); };
  const Color4B color{times(own.r, tint.r), times(own.g, tint.g), times(own.b, tint.b), times(own.a, tint.a)};
  // The color goes into the vertices here, so the brush gets its default; draw() sets its own
  // again.
  m_brush.color = {};
  m_brush.globalZ = globalZ;
  const Size whole = m_frame->texture()->size();
  eachPiece([&](Rect place, Rect pixels) {
    Polygon shown{{{place.x, place.y},
                   {place.x + place.width, place.y},
                   {place.x + place.width, place.y + place.height},
                   {place.x, place.y + place.height}},
                  4};
    for (const Edge& edge : edges) shown = shown.inside(edge);
    // Nothing with an area is left, and (count - 2) below would wrap around at 0 or 1.
    if (shown.count < 3) return;
    Vertex vertices[Polygon::kMost];
    for (size_t i = 0; i < shown.count; ++i) {
      const Vec2 p = shown.corners[i];
      // Each corner takes its texture point from its place in the uncut rectangle, so cutting
      // hides parts of the picture without squeezing it.
      const float right = (p.x - place.x) / place.width, down = 1 - (p.y - place.y) / place.height;
      const Vec2 pixel = m_frame->turned()
                             ? Vec2{pixels.x + (1 - down) * pixels.height, pixels.y + right * pixels.width}
                             : Vec2{pixels.x + right * pixels.width, pixels.y + down * pixels.height};
      vertices[i] = {p, {pixel.x / whole.width, pixel.y / whole.height}, color};
    }
    // A fan from corner 0 suits any convex shape: 5 corners use the first 9 indices, 8 corners all
    // 18.
    constexpr uint16_t kFan[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6, 0, 6, 7};
    painter.triangles(m_brush, toScreen, {vertices, shown.count}, {kFan, (shown.count - 2) * 3});
  });
}

}  // namespace engine
