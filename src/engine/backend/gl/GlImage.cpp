/*
 * Holds pictures as textures, small ones together on large shared pages, bigger ones and canvases
 * on their own. Pixels wait in memory until prepare() first needs them on the GPU; leavePage()
 * later copies a picture out of its page if someone needs a whole texture. Space on a page is
 * returned in two steps: free() only notes it, and reuse() hands it out again before the next
 * gathering. Images hold the pages weakly, so one that outlives them makes no more GL calls.
 */
#include "engine/backend/gl/GlImage.h"

#include <algorithm>
#include <cstring>

namespace engine::gl {
namespace {

// Smoothing mixes in the color of transparent pixels at a picture's edge, so give them a neighbor's color.
void spreadColors(Pixels& pixels) {
  const int width = pixels.width, height = pixels.height;
  auto* const rgba = pixels.rgba.data();
  const auto at = [&](int x, int y) { return rgba + (static_cast<size_t>(y) * width + x) * 4; };
  // One spare column at each end, so that looking at x - 1 and x + 1 needs no bounds check.
  std::vector<uint8_t> inColumn(width + 2);  // whether this row or an adjacent one has a visible pixel
  for (int y = 0; y < height; ++y) {
    const uint8_t *above = at(0, std::max(y - 1, 0)), *row = at(0, y),
                  *below = at(0, std::min(y + 1, height - 1));
    for (int x = 0; x < width; ++x) inColumn[x + 1] = above[x * 4 + 3] | row[x * 4 + 3] | below[x * 4 + 3];
    for (int x = 0; x < width; ++x) {
      uint8_t* const pixel = at(x, y);
      // True for most of a sheet.
      if (pixel[3] || !(inColumn[x] | inColumn[x + 1] | inColumn[x + 2])) continue;
      // Takes the average of the visible neighbors: reds of 200 and 100 give 150. Alpha stays 0,
      // so a filled pixel doesn't count as visible for the next ones, and the work can be done in
      // place.
      int sum[3]{}, count = 0;
      for (int ny = std::max(y - 1, 0); ny <= std::min(y + 1, height - 1); ++ny) {
        for (int nx = std::max(x - 1, 0); nx <= std::min(x + 1, width - 1); ++nx) {
          const uint8_t* const near = at(nx, ny);
          if (!near[3]) continue;
          for (int i = 0; i < 3; ++i) sum[i] += near[i];
          ++count;
        }
      }
      for (int i = 0; i < 3 && count; ++i) pixel[i] = static_cast<uint8_t>(sum[i] / count);
    }
  }
}

// The picture with its outermost pixels repeated, as if it were clamped at its edges.
std::vector<uint8_t> withEdge(const Pixels& pixels) {
  const int width = pixels.width + 2, height = pixels.height + 2;
  std::vector<uint8_t> framed(static_cast<size_t>(width) * height * 4);
  for (int y = 0; y < height; ++y) {
    // For a picture 4 high, y 0 and 1 both read row 0, and y 4 and 5 both read row 3. The picture
    // must have at least one row and one column.
    const int row = std::clamp(y - 1, 0, pixels.height - 1);
    const uint8_t* from = pixels.rgba.data() + static_cast<size_t>(row) * pixels.width * 4;
    uint8_t* to = framed.data() + static_cast<size_t>(y) * width * 4;
    std::memcpy(to, from, 4);
    std::memcpy(to + 4, from, static_cast<size_t>(pixels.width) * 4);
    std::memcpy(to + 4 + pixels.width * 4, from + (pixels.width - 1) * 4, 4);
  }
  return framed;
}

}  // namespace

// With null pixels the memory is reserved but its content is undefined. The new texture stays
// bound, which leavePage() relies on.
GLuint makeTexture(int width, int height, const uint8_t* rgba, bool smooth) {
  GLuint texture = 0;
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D, texture);
  const GLint filter = smooth ? GL_LINEAR : GL_NEAREST;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
  // ES 2 samples textures whose sides aren't powers of two only with clamping and without mipmaps.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
  return texture;
}

// ---- Pages

Pages::~Pages() {
  for (const Page& page : m_pages) glDeleteTextures(1, &page.texture);
}

std::optional<Pages::Place> Pages::put(const Pixels& pixels, bool smooth) {
  if (pixels.width > kLargestShared || pixels.height > kLargestShared) return std::nullopt;
  // The repeated edge keeps smoothing from mixing in the neighbors on the page.
  const auto framed = withEdge(pixels);
  const auto write = [&](Page& page) -> std::optional<Place> {
    // Filtering is set for a whole texture, so a page can't mix smooth and sharp pictures.
    if (page.smooth != smooth) return std::nullopt;
    const auto at = page.shelves.take(pixels.width + 2, pixels.height + 2);
    if (!at) return std::nullopt;
    glBindTexture(GL_TEXTURE_2D, page.texture);
    glTexSubImage2D(GL_TEXTURE_2D, 0, at->x, at->y, at->width, at->height, GL_RGBA, GL_UNSIGNED_BYTE,
                    framed.data());
    return Place{page.texture, *at};
  };
  for (Page& page : m_pages)
    if (const auto place = write(page)) return place;
  // The largest framed picture is 258 pixels a side, far less than a new page offers.
  m_pages.push_back({makeTexture(pageSide(smooth), pageSide(smooth), nullptr, smooth), smooth});
  return write(m_pages.back());
}

void Pages::free(const Place& place) { m_freed.push_back(place); }

void Pages::reuse() {
  for (const Place& place : std::exchange(m_freed, {})) {
    const auto page = std::find_if(m_pages.begin(), m_pages.end(),
                                   [&](const Page& one) { return one.texture == place.texture; });
    if (page == m_pages.end()) continue;
    page->shelves.give(place.at);
    const auto alike = [&](const Page& one) { return one.smooth == page->smooth; };
    // An empty page is deleted unless it is the last of its kind. Keeping that one avoids making a
    // page again as soon as the next picture arrives.
    if (!page->shelves.empty() || std::count_if(m_pages.begin(), m_pages.end(), alike) == 1) continue;
    glDeleteTextures(1, &page->texture);
    m_pages.erase(page);
  }
}

// ---- Images

GlImage::GlImage(const std::shared_ptr<Pages>& pages, const Graphics* maker, Pixels pixels)
    : m_pages(pages),
      m_maker(maker),
      m_width(pixels.width),
      m_height(pixels.height),
      m_waiting(std::move(pixels)) {}

GlImage::GlImage(const std::shared_ptr<Pages>& pages, const Graphics* maker, Size canvas, float scale)
    : m_pages(pages), m_maker(maker) {
  // The 1 avoids dividing by zero for an empty canvas. A canvas that would exceed the largest side
  // gets a lower scale instead of being cut off.
  const float largest = std::max({canvas.width, canvas.height, 1.f});
  m_scale = std::min(scale, kMaxPictureSide / largest);
  m_width = std::max(static_cast<int>(std::ceil(canvas.width * m_scale)), 1);
  m_height = std::max(static_cast<int>(std::ceil(canvas.height * m_scale)), 1);
  // Sides are rounded up to whole pixels, so uv 1 must stop short of the texture's end. A width of
  // 100.5 at scale 1.5 needs 150.75 of 151 pixels, a reach of about 0.998.
  m_reach = {canvas.width * m_scale / static_cast<float>(m_width),
             canvas.height * m_scale / static_cast<float>(m_height)};
  m_texture = makeTexture(m_width, m_height, nullptr, true);
}

GlImage::~GlImage() {
  const auto pages = m_pages.lock();
  if (!pages || !m_texture) return;
  // A page's texture belongs to all pictures on it, so only the place is given back.
  if (m_shared) {
    pages->free(*m_shared);
  } else {
    glDeleteTextures(1, &m_texture);
  }
}

void GlImage::prepare(bool whole) {
  // Nothing to do if the texture exists, unless a whole one is wanted and the picture still sits
  // on a page. A picture with its own texture keeps it, even when whole is false.
  if (m_texture && !(whole && m_shared)) return;
  const auto pages = m_pages.lock();
  if (!pages) return;
  if (m_texture) return leavePage();
  Pixels pixels = m_waiting.take();
  // Sharp sampling mixes no neighbors, so it doesn't need this.
  if (m_smooth && pixels.alpha) spreadColors(pixels);
  if (!whole) m_shared = pages->put(pixels, m_smooth);
  if (m_shared) {
    m_texture = m_shared->texture;
    const auto side = static_cast<float>(pageSide(m_smooth));
    // The added 1 skips the edge that put() placed around the picture.
    m_from = {static_cast<float>(m_shared->at.x + 1) / side, static_cast<float>(m_shared->at.y + 1) / side};
    m_reach = {static_cast<float>(m_width) / side, static_cast<float>(m_height) / side};
  } else {
    m_texture = makeTexture(m_width, m_height, pixels.rgba.data(), m_smooth);
  }
}

// Copies the picture out of its shared page, for users that need a texture of its own.
void GlImage::leavePage() {
  if (!m_shared) return;
  const Pages::Place place = *m_shared;
  // Gathering can lead here while a canvas or the off-screen image is bound for drawing, so that
  // binding has to be restored.
  GLint former = 0;
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &former);
  GLuint buffer = 0;
  glGenFramebuffers(1, &buffer);
  glBindFramebuffer(GL_FRAMEBUFFER, buffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, place.texture, 0);
  m_texture = makeTexture(m_width, m_height, nullptr, m_smooth);
  // Reads from the page through the framebuffer, since ES 2 has no direct copy between textures.
  // The edge is left behind.
  glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, place.at.x + 1, place.at.y + 1, m_width, m_height);
  glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(former));
  glDeleteFramebuffers(1, &buffer);
  if (const auto pages = m_pages.lock()) pages->free(place);
  m_shared.reset();
  m_from = {};
  m_reach = {1, 1};
}

// The part must lie inside the picture, since nothing is clipped here. Canvases ignore the call.
void GlImage::change(int x, int y, const Pixels& part) {
  if (m_pages.expired() || isCanvas()) return;
  if (!m_texture) {
    Pixels& pixels = m_waiting.change();
    for (int row = 0; row < part.height; ++row)
      std::memcpy(&pixels.rgba[(static_cast<size_t>(y + row) * m_width + x) * 4],
                  &part.rgba[static_cast<size_t>(row) * part.width * 4], static_cast<size_t>(part.width) * 4);
    return;
  }
  // With a texture of its own, the picture has no repeated edge that would need the change too.
  prepare(true);
  glBindTexture(GL_TEXTURE_2D, m_texture);
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE,
                  part.rgba.data());
}

void GlImage::setSmooth(bool smooth) {
  if (smooth == m_smooth) return;
  m_smooth = smooth;
  // Before the upload the flag is enough, because prepare() picks the page or filter by it. Later
  // the picture has to leave its page, whose filter applies to the other pictures as well.
  if (m_pages.expired() || !m_texture) return;
  prepare(true);
  glBindTexture(GL_TEXTURE_2D, m_texture);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
}

}  // namespace engine::gl
