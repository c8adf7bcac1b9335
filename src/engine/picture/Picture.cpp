/*
 * Creates textures, frames and animations, and keeps a total of the bytes of living textures. The
 * create methods return null for input they can't use, except that an empty texture takes any
 * size. setImage adds a texture's bytes to the total and the destructor takes them back, using the
 * stored size.
 */
#include "engine/picture/Picture.h"

#include <atomic>

#include "engine/base/App.h"
#include "engine/picture/Graphics.h"

namespace engine {
namespace {

std::atomic<size_t> livingBytes{0};

// Four bytes a pixel, so 1024 by 1024 counts as 4194304. Textures without pixels are counted by
// their size as well.
size_t bytesOf(Size size) { return static_cast<size_t>(size.width) * static_cast<size_t>(size.height) * 4; }

}  // namespace

Texture::Texture() = default;
Texture::~Texture() { livingBytes -= bytesOf(m_size); }

void Texture::setImage(Size size, std::unique_ptr<Image> image) {
  m_size = size;
  m_image = std::move(image);
  livingBytes += bytesOf(size);
}

Texture* Texture::create(Pixels pixels) {
  const int width = pixels.width, height = pixels.height;
  if (width <= 0 || height <= 0 || width > kMaxPictureSide || height > kMaxPictureSide) return nullptr;
  if (pixels.rgba.size() != static_cast<size_t>(width) * height * 4) return nullptr;
  auto* texture = new Texture;
  texture->setImage({static_cast<float>(width), static_cast<float>(height)},
                    app().graphics.upload(std::move(pixels)));
  return texture;
}

Texture* Texture::empty(Size size) {
  auto* texture = new Texture;
  texture->setImage(size, std::make_unique<Image>());
  return texture;
}

void Texture::setSmooth(bool smooth) { m_image->setSmooth(smooth); }

void Texture::change(int x, int y, const Pixels& part) {
  // A part that crosses an edge is ignored as a whole, not cut: 20 pixels at x = 90 don't fit a
  // width of 100.
  const bool inside = x >= 0 && y >= 0 && part.width > 0 && part.height > 0 &&
                      x + part.width <= m_size.width && y + part.height <= m_size.height;
  if (inside && part.rgba.size() == static_cast<size_t>(part.width) * part.height * 4)
    m_image->change(x, y, part);
}

Frame* Frame::create(Texture* texture) {
  if (!texture) return nullptr;
  return create(texture, {0, 0, texture->size().width, texture->size().height});
}

Frame* Frame::create(Texture* texture, Rect pixels, Vec2 offset, Size whole, bool turned) {
  if (!texture) return nullptr;
  auto* frame = new Frame;
  frame->m_texture = texture;
  frame->m_pixels = pixels;
  frame->m_offset = offset;
  // A whole of the default size means an untrimmed picture.
  frame->m_whole = whole == Size{} ? Size{pixels.width, pixels.height} : whole;
  frame->m_turned = turned;
  return frame;
}

// Half the trimmed space leads from centers to corners: a whole 100 wide, pixels 60 wide and an
// offset of 5 give 5 + 20 = 25.
Vec2 Frame::corner() const {
  return {m_offset.x + (m_whole.width - m_pixels.width) / 2,
          m_offset.y + (m_whole.height - m_pixels.height) / 2};
}

Animation* Animation::create(std::vector<RefPtr<Frame>> frames, float secondsPerFrame) {
  // Comes before the check for emptiness, so that a list of nulls alone gives no animation.
  std::erase(frames, nullptr);
  if (frames.empty()) return nullptr;
  auto* animation = new Animation;
  animation->m_frames = std::move(frames);
  animation->m_secondsPerFrame = secondsPerFrame;
  return animation;
}

size_t Pictures::bytes() const { return livingBytes; }

}  // namespace engine
