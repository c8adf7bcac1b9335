/*
 * Plays the frames of a sprite inside a container that has the size of the whole sprite. `init`
 * loads frame 0, which also tells the number of frames, the interval and the size; from then on
 * `update` asks the clock which frame is due and has `load` replace the picture when it changes.
 * At the end of a round `ended` calls back or removes the layer, if either was asked for.
 */
#include "older/windows/kit/KuiShowSprite.h"

#include "core/packs/Kgetinidata.h"
#include "core/text/Strings.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/shell/FrameClock.h"
#include "older/world/shell/Globals.h"

namespace {

// Of large sprites without a middle point.
constexpr int kLargeFrom = 160;
constexpr Vec2 kLargeMiddle{160, 192};

std::string lowerCase(std::string path) {
  // Works in place, on the copy that the parameter holds.
  g_StrLower(path.data());
  return path;
}

}  // namespace

KuiShowSprite* KuiShowSprite::create(const std::string& path, Vec2 at, Callback callback,
                                     SpriteOptions options) {
  return make<KuiShowSprite>(path, at, std::move(callback), options);
}

bool KuiShowSprite::init(const std::string& path, Vec2 at, Callback callback, const SpriteOptions& options) {
  if (!Layer::init()) return false;
  m_path = lowerCase(path);
  m_options = options;
  m_callback = std::move(callback);
  m_container = add(make<Node>(), at);
  // The clock is brought up to date before it is read, or the first frame would start at an old
  // time and end too early.
  IR_UpdateTime();
  m_time = IR_GetCurrentTime();
  // Needs the loaded picture for its width. In a layer 800 wide, a picture of 101 goes to
  // floor(349.5) = 349, a whole pixel, which keeps it sharp.
  if (load(0) && at.x < 0) setShowPosition({std::floor((size().width - m_picture->size().width) / 2), at.y});
  if (m_options.takesTouches || m_options.hearsTouches)
    listen({.began = [this](const Touch& touch) {
      if (m_options.hearsTouches && m_picture && m_container->covers(touch.at) && m_callback)
        m_callback(m_container);
      return m_options.takesTouches;
    }});
  startUpdates();
  return true;
}

bool KuiShowSprite::load(int frame) {
  int width = 0, height = 0, frames = 0;
  SPRFRAMSINFO info{};
  Texture* const texture = _getinidata.findinidata_one(m_path.c_str(), frame, width, height, frames, &info);
  // Nothing has been touched yet, so a frame that can't be loaded leaves the previous picture in
  // place.
  if (!texture) return false;
  if (frame == 0) {
    m_frames = m_options.frames > 0 ? m_options.frames : frames;
    if (info.interval > 0) m_interval = info.interval;
    m_canvas = {static_cast<float>(info.width), static_cast<float>(info.height)};
    m_container->setSize(m_canvas);
  }
  Vec2 corner;  // the frame's upper left one, from that of the sprite, y down
  if (m_options.onMap) {
    int x = 0, y = 0;
    SubWorld->GetLocalPositionByMps(x, y, 0);
    corner = {static_cast<float>(x), static_cast<float>(y)};
  }
  if (m_options.fromCenter) {
    // A middle point of 0, 0 counts as none. A sprite more than 160 wide then gets the usual one
    // of large sprites, and a smaller one stays with its corner at the place.
    if (info.centerX != 0 || info.centerY != 0) {
      corner = corner - Vec2{static_cast<float>(info.centerX), static_cast<float>(info.centerY)};
    } else if (info.width > kLargeFrom) {
      corner = corner - kLargeMiddle;
    }
  }
  if (!m_options.ignoresOffsets)
    corner = corner + Vec2{static_cast<float>(info.offsetX), static_cast<float>(info.offsetY)};

  Sprite* const picture = Sprite::create(texture);
  picture->setAnchor({0, 0});
  // The new frame takes over the visibility; otherwise a hidden sprite would reappear with its
  // next frame.
  if (m_picture) {
    picture->setVisible(m_picture->isVisible());
    m_picture->removeFromParent();
  }
  // Turns y around, from down to up: in a sprite 100 high, a frame 30 high that begins 10 below
  // the top gets y = 100 - 10 - 30 = 60.
  Vec2 at{corner.x, m_canvas.height - corner.y - picture->size().height};
  if (m_centered) at = at - Vec2{m_canvas.width, m_canvas.height} / 2;
  m_picture = m_container->add(picture, at);
  return true;
}

void KuiShowSprite::update(float) {
  if (m_options.refreshesClock) IR_UpdateTime();
  if (m_frames < 2) {  // a still picture, or a missing one, does not stay for ever
    if (m_removedAtEnd && IR_GetRemainTime(m_interval, m_time) == 0) ended();
    return;
  }
  const int before = m_frame;
  IR_NextFrame(m_frame, m_frames, m_interval, m_time);
  if (m_frame == before) return;
  load(m_frame);
  // Of 8 frames, a step from 6 to 1 misses frame 7 but is noticed because the number fell. A
  // normal round gets here twice, at 7 and again at 0; the flags in `ended` keep each effect from
  // repeating.
  if (m_frame == m_frames - 1 || m_frame < before) ended();  // the clock may step over the last one
}

void KuiShowSprite::ended() {
  // A copy, as the callback may replace `m_callback` or remove the layer while it runs. If both
  // flags are set, the first call of `ended` calls back and the next one removes the layer.
  const Callback callback = m_callback;
  if (m_callsAtEnd) {
    m_callsAtEnd = false;
    if (callback) callback(nullptr);
  } else if (m_removedAtEnd) {
    m_removedAtEnd = false;
    removeShowSprite();
  }
}

void KuiShowSprite::upSpriteData(const std::string& path) {
  const std::string wanted = lowerCase(path);
  m_frame = 0;
  // With the same sprite the clock isn't restarted, and the shown picture stays until the next
  // change of frame.
  if (wanted == m_path) return;
  m_path = wanted;
  IR_UpdateTime();
  m_time = IR_GetCurrentTime();
  load(0);
}

void KuiShowSprite::setShowPosition(Vec2 at) { m_container->setPosition(at); }

void KuiShowSprite::setShowVisible(bool visible) {
  if (m_picture) m_picture->setVisible(visible);
}

void KuiShowSprite::setShowTga(int tag) { m_container->setTag(tag); }
int KuiShowSprite::getShowTga() const { return m_container->tag(); }

void KuiShowSprite::removeShowSprite() {
  const Callback callback = m_callback;
  if (callback) callback(nullptr);
  removeFromParent();
}
