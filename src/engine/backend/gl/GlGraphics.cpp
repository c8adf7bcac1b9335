/*
 * Turns a painter's queue into OpenGL draw calls. draw() gathers clip shapes and commands into one
 * vertex list and one index list, cut into batches, uploads both, and then replays the batches,
 * changing GL state only where a batch differs from the one before. The window, the off-screen
 * image and canvases all go through drawOn() and draw() and differ only in their Target. The
 * record of the current program, texture, base vertex, clip and blending holds for a single
 * draw(), which resets it, because uploads and clears in between bind things of their own.
 */
#include "engine/backend/gl/GlGraphics.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstddef>
#include <cstring>

#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/system/Screen.h"

namespace engine::gl {
namespace {

constexpr char kPlain[] = "void main() { gl_FragColor = texture2D(u_texture, v_uv) * v_color; }";

// For blend modes that ignore alpha: multiplies by alpha, so that transparent pixels add nothing.
constexpr char kGlow[] = R"(void main() {
  vec4 c = texture2D(u_texture, v_uv);
  gl_FragColor = vec4(c.rgb * v_color.rgb * (v_color.a * min(c.a * 255.0, 1.0)), c.a * v_color.a);
})";

// Discarded pixels leave the stencil untouched, so a shape counts only where its alpha exceeds the
// threshold. The color written doesn't matter, since enterClip() turns color writes off.
constexpr char kShape[] = R"(uniform float u_alphaAbove;
void main() {
  if (texture2D(u_texture, v_uv).a * v_color.a <= u_alphaAbove) discard;
  gl_FragColor = vec4(1.0);
})";

constexpr uint32_t kMostVertices = 65536;  // the limit of 16-bit indices

// GL takes a buffer offset as a pointer.
const void* inBuffer(size_t offset) { return std::bit_cast<const void*>(offset); }

GLenum factorOf(Factor factor) {
  switch (factor) {
    case Factor::One: return GL_ONE;
    case Factor::SourceAlpha: return GL_SRC_ALPHA;
    case Factor::SourceColor: return GL_SRC_COLOR;
    case Factor::OneMinusSourceAlpha: return GL_ONE_MINUS_SRC_ALPHA;
    case Factor::OneMinusSourceColor: return GL_ONE_MINUS_SRC_COLOR;
  }
  return GL_ONE;
}

// On failure the fault is logged and the result is null. gather() then drops the commands that
// need this program.
std::unique_ptr<GlProgram> compileOwn(const Graphics* maker, const std::shared_ptr<Pages>& pages,
                                      const char* source) {
  std::string fault;
  auto program = GlProgram::compile(maker, pages, source, fault);
  if (!program) logLine(LogLevel::Error, "engine", "drawing program: " + fault);
  return program;
}

}  // namespace

// Needs a current GL context. m_pages is declared before the programs, so it already exists when
// they are compiled.
GlGraphics::GlGraphics(Size pixels)
    : m_plain(compileOwn(this, m_pages, kPlain)),
      m_glow(compileOwn(this, m_pages, kGlow)),
      m_shape(compileOwn(this, m_pages, kShape)) {
  setSize(pixels);
  glGenBuffers(1, &m_vertexBuffer);
  glGenBuffers(1, &m_indexBuffer);
  glGenFramebuffers(1, &m_canvasBuffer);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  const Pixels white{1, 1, 32, false, {255, 255, 255, 255}};
  // Two white pixels, because materials need a texture of their own. m_white can stay on a shared
  // page, where untextured commands join the batches of small pictures; a single image used for
  // both would leave that page for good at the first material.
  m_white = std::make_unique<GlImage>(m_pages, this, white);
  m_whiteAlone = std::make_unique<GlImage>(m_pages, this, white);
}

// GL ignores the name 0, so a stencil buffer that was never made needs no check. The members are
// destroyed after this body in reverse order, so m_pages is still there when the images return
// their textures.
GlGraphics::~GlGraphics() {
  const GLuint buffers[] = {m_vertexBuffer, m_indexBuffer};
  glDeleteBuffers(2, buffers);
  glDeleteFramebuffers(1, &m_canvasBuffer);
  glDeleteRenderbuffers(1, &m_stencilBuffer);
}

// At least one pixel each way, because draw() divides by the size. An off-screen image is made
// anew to follow the window, and its old content is lost.
void GlGraphics::setSize(Size pixels) {
  m_width = std::max(static_cast<int>(pixels.width), 1);
  m_height = std::max(static_cast<int>(pixels.height), 1);
  if (m_aside) drawAside();
}

void GlGraphics::drawAside() {
  const Size size{static_cast<float>(m_width), static_cast<float>(m_height)};
  m_aside = std::make_unique<GlImage>(m_pages, this, size, 1);
}

std::unique_ptr<Image> GlGraphics::upload(Pixels&& pixels) {
  return std::make_unique<GlImage>(m_pages, this, std::move(pixels));
}

// A failure is stored as null too, so a broken source is compiled and logged once, however often
// it is requested.
std::shared_ptr<Material::Program> GlGraphics::compile(const std::string& source) {
  const auto [known, fresh] = m_programs.try_emplace(source);
  if (fresh) {
    std::string fault;
    known->second = GlProgram::compile(this, m_pages, source, fault);
    if (!known->second) logLine(LogLevel::Error, "engine", "fragment program: " + fault);
  }
  return known->second;
}

// ---- Canvases

std::unique_ptr<Image> GlGraphics::canvas(Size size) {
  auto image = std::make_unique<GlImage>(m_pages, this, size, std::max(app().screen.scale(), 1.f));
  // A new texture's content is undefined until it is cleared.
  clear(*image, {0, 0, 0, 0});
  return image;
}

void GlGraphics::drawOn(const GlImage* image) {
  glBindFramebuffer(GL_FRAMEBUFFER, image ? m_canvasBuffer : 0);
  if (!image) return;
  const GlImage& canvas = *image;
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, canvas.texture(), 0);
  // Canvases share one stencil buffer. ES 2 requires all attachments of a framebuffer to have the
  // same size, so the storage is replaced whenever the canvas size differs from the last one.
  if (!m_stencilBuffer || canvas.width() != m_stencilWidth || canvas.height() != m_stencilHeight) {
    m_stencilWidth = canvas.width();
    m_stencilHeight = canvas.height();
    if (!m_stencilBuffer) glGenRenderbuffers(1, &m_stencilBuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, m_stencilBuffer);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, m_stencilWidth, m_stencilHeight);
  }
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, m_stencilBuffer);
}

void GlGraphics::clear(Image& image, Color4B color) {
  if (image.maker() != this) return;
  drawOn(&static_cast<GlImage&>(image));
  // A canvas holds colors multiplied by alpha. For red 255 and alpha 51, alpha is 0.2 and part is
  // 0.2 / 255, so red is cleared to 0.2.
  const float alpha = static_cast<float>(color.a) / 255, part = alpha / 255;
  // glClear obeys the scissor, which draw() leaves enabled.
  glDisable(GL_SCISSOR_TEST);
  glClearColor(color.r * part, color.g * part, color.b * part, alpha);
  glClear(GL_COLOR_BUFFER_BIT);
}

void GlGraphics::show(Painter& painter, Image& image) {
  if (image.maker() != this) return;
  const auto& canvas = static_cast<GlImage&>(image);
  // draw() resets the figures, so they are put back afterwards and drawing a canvas doesn't
  // disturb the count of the last frame.
  const Figures figures = m_figures;
  const float scale = canvas.scale();
  drawOn(&canvas);
  // The negative upward scale flips the picture. With 100 visible points at scale 2, y 0 lands on
  // pixel 200 and y 100 on pixel 0. Nothing is cleared here, so new drawing adds to what the
  // canvas holds.
  draw(painter.queue(),
       {canvas.width(), canvas.height(), {0, painter.queue().visible.height * scale}, scale, -scale});
  m_figures = figures;
  // While it is attached, the driver keeps the canvas's memory even after it is deleted.
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, 0, 0);
}

// ---- The screen

void GlGraphics::show(Painter& painter) {
  Queue& queue = painter.queue();
  const Size points = queue.visible;
  const Fit fit = fitWhole({static_cast<float>(m_width), static_cast<float>(m_height)}, points);
  drawOn(m_aside.get());
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 1);  // the letterbox bars
  glClear(GL_COLOR_BUFFER_BIT);
  // setScissor() reads m_target, so it has to be set before the clear below, although draw() sets
  // it again.
  m_target = {m_width, m_height, fit.corner, fit.scale, fit.scale};
  // The scissor confines this second clear to the visible points, so the bars stay black. For a
  // black clear color the first clear was enough.
  if (m_clearColor.rgb() != Color3B{0, 0, 0}) {
    setScissor({0, 0, points.width, points.height});
    glClearColor(m_clearColor.r / 255.f, m_clearColor.g / 255.f, m_clearColor.b / 255.f, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  draw(queue, m_target);
}

Pixels GlGraphics::picture() {
  Pixels pixels{m_width, m_height, 32, false, {}};
  const size_t stride = static_cast<size_t>(m_width) * 4;
  std::vector<uint8_t> upsideDown(stride * m_height);
  pixels.rgba.resize(upsideDown.size());
  drawOn(m_aside.get());
  glReadPixels(0, 0, m_width, m_height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.data());
  // GL returns the bottom row first. With a height of 3, row 0 comes from row 2.
  for (int y = 0; y < m_height; ++y)
    std::memcpy(&pixels.rgba[stride * y], &upsideDown[stride * (m_height - 1 - y)], stride);
  for (size_t i = 3; i < pixels.rgba.size(); i += 4) pixels.rgba[i] = 255;
  return pixels;
}

// ---- Drawing

// Writes a command's vertices for the GPU, and extends the last batch or starts a new one.
void GlGraphics::gather(Queue& queue, const Queue::Command& command, std::vector<Batch>& batches,
                        bool shape) {
  // A shape counts only by its alpha, so its material is ignored.
  Material* const material = shape ? nullptr : command.material;
  GlImage* image = (material ? m_whiteAlone : m_white).get();
  if (command.texture) {
    Image* own = command.texture->image();
    if (!own || own->maker() != this) return;
    image = static_cast<GlImage*>(own);
  }
  // Must come before texture(), from() and reach() are read, since it can change all three. On a
  // shared page, uv outside 0 to 1 would show the neighboring pictures, hence the separate
  // texture. If the picture leaves its page here, batches already gathered still draw from the old
  // place, which stays untouched until the next reuse().
  image->prepare(material || (command.texture && command.beyond));

  // Canvas colors are already multiplied by alpha, so canvases can do without the glow program.
  const bool ignoresAlpha = command.blend.source != Factor::SourceAlpha && !image->isCanvas();
  GlProgram* program = (shape ? m_shape : ignoresAlpha ? m_glow : m_plain).get();
  // The same material as in the last batch has its program checked and its textures prepared
  // already.
  if (material && !batches.empty() && batches.back().material == material) {
    program = batches.back().program;
  } else if (material) {
    // Null if the program belongs to another kind of Graphics. The command is then dropped below.
    program = dynamic_cast<GlProgram*>(material->program());
    if (program && program->maker() != this) program = nullptr;
    for (const auto& [name, texture] : material->textures())
      if (texture && texture->image()->maker() == this)
        static_cast<GlImage*>(texture->image())->prepare(true);
  }
  if (!program) return;

  const auto first = static_cast<uint32_t>(m_vertices.size());
  // Indices count from the batch's first vertex and must fit in 16 bits. A quad starting 65532
  // vertices after it still joins, with 65535 as its highest index; the next one doesn't. Shapes
  // skip the clip comparison because each clip has a batch list of its own.
  const bool joins = !batches.empty() && [&] {
    const Batch& last = batches.back();
    return last.texture == image->texture() && last.program == program && last.material == material &&
           last.blend == command.blend && last.canvas == image->isCanvas() &&
           (shape || last.clip == command.clip) && first + command.vertices - last.vertex <= kMostVertices;
  }();
  if (!joins) {
    // As many draw calls as possible share one base vertex.
    const bool reaches =
        !batches.empty() && first + command.vertices - batches.back().vertex <= kMostVertices;
    // Keeping the base spares call() from setting the vertex pointers again. A new base restarts
    // the indices at 0.
    const uint32_t base = reaches ? batches.back().vertex : first;
    batches.push_back({image->texture(), program, material, command.blend, image->isCanvas(), command.clip,
                       base, static_cast<uint32_t>(m_indices.size()), 0});
  }
  Batch& batch = batches.back();

  const Vertex* const from = queue.vertices.data() + command.vertex;
  m_vertices.insert(m_vertices.end(), from, from + command.vertices);
  // Taken after the insertion, which may move the list.
  Vertex* const to = m_vertices.data() + first;
  if (!material) {
    // Maps uv from the picture to its place on the page. For a picture 100 wide whose pixels start
    // at 51 on a page of 1016, uv 0.5 becomes 101 / 1016. Without a texture the reach is zero, so
    // each vertex samples the same point of the white picture.
    const Vec2 start = image->from(), reach = command.texture ? image->reach() : Vec2{};
    if (start != Vec2{} || reach != Vec2{1, 1})
      for (uint32_t i = 0; i < command.vertices; ++i)
        to[i].uv = {start.x + to[i].uv.x * reach.x, start.y + to[i].uv.y * reach.y};
  }
  // Vertex colors must be multiplied by alpha as well, to match the canvas. Adding 127 rounds to
  // nearest: 200 at alpha 128 gives 25727 / 255, which is 100.
  if (image->isCanvas() && !shape) {
    for (uint32_t i = 0; i < command.vertices; ++i) {
      Color4B& c = to[i].color;
      const auto faded = [&](int part) { return static_cast<uint8_t>((part * c.a + 127) / 255); };
      c = {faded(c.r), faded(c.g), faded(c.b), c.a};
    }
  }

  const uint32_t base = first - batch.vertex;
  if (command.indices) {
    const uint16_t* const indices = queue.indices.data() + command.index;
    for (uint32_t i = 0; i < command.indices; ++i)
      m_indices.push_back(static_cast<uint16_t>(base + indices[i]));
    batch.indices += command.indices;
    return;
  }
  // Without indices the vertices must come in complete fours, in zigzag order: both triangles
  // share corners 1 and 2. A quad at base 8 gets 8, 9, 10 and 10, 9, 11.
  const size_t at = m_indices.size();
  const uint32_t quads = command.vertices / 4;
  m_indices.resize(at + quads * 6);
  uint16_t* index = m_indices.data() + at;
  for (uint32_t v = base; v < base + command.vertices; v += 4)
    for (const uint32_t corner : {0u, 1u, 2u, 2u, 1u, 3u}) *index++ = static_cast<uint16_t>(v + corner);
  batch.indices += quads * 6;
}

void GlGraphics::draw(Queue& queue, const Target& target) {
  m_target = target;
  m_figures = {};
  m_vertices.clear();
  m_indices.clear();
  m_batches.clear();
  // Has to precede gathering, which may upload into the space. The old batches are gone by now, so
  // nothing refers to the freed places.
  m_pages->reuse();
  // The list doesn't shrink, so the inner lists keep their memory from frame to frame.
  m_shapes.resize(std::max(m_shapes.size(), queue.clips.size()));
  for (size_t i = 0; i < queue.clips.size(); ++i) {
    m_shapes[i].clear();
    for (const auto& shape : queue.clips[i].shapes) gather(queue, shape, m_shapes[i], true);
  }
  for (const uint32_t i : queue.order()) gather(queue, queue.commands[i], m_batches, false);
  if (m_indices.empty()) return;

  const auto width = static_cast<float>(target.width), height = static_cast<float>(target.height);
  // Scale and offset that take points to GL's range of -1 to 1. With a width of 800, 2 pixels per
  // point and the origin at 0, they are 0.005 and -1, so point 400 lands on 1, the right edge.
  m_view[0] = 2 * target.across / width;
  m_view[1] = 2 * target.upward / height;
  m_view[2] = 2 * target.zero.x / width - 1;
  m_view[3] = 2 * target.zero.y / height - 1;

  const auto bytes = [](const auto& list) { return static_cast<GLsizeiptr>(list.size() * sizeof list[0]); };
  glViewport(0, 0, target.width, target.height);
  glBindBuffer(GL_ARRAY_BUFFER, m_vertexBuffer);
  glBufferData(GL_ARRAY_BUFFER, bytes(m_vertices), m_vertices.data(), GL_STREAM_DRAW);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indexBuffer);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, bytes(m_indices), m_indices.data(), GL_STREAM_DRAW);
  for (const GLuint attribute : {kAt, kUv, kColor}) glEnableVertexAttribArray(attribute);
  glEnable(GL_BLEND);
  glEnable(GL_SCISSOR_TEST);
  glDisable(GL_STENCIL_TEST);
  // Gathering may have bound other textures, so nothing is assumed about the current state. These
  // values make the first batch set everything.
  m_program = nullptr;
  m_material = nullptr;
  m_texture = 0;
  m_base = UINT32_MAX;
  m_clip = m_stencil = -2;
  m_blendKnown = false;
  for (const Batch& batch : m_batches) {
    if (batch.clip != m_clip) enterClip(queue, batch.clip);
    call(batch, false);
  }
  glDisable(GL_STENCIL_TEST);
}

// Uniforms belong to a program, so each switch passes the view again and forgets the material,
// whose values call() then has to set anew.
void GlGraphics::use(GlProgram& program) {
  if (&program == m_program) return;
  program.use();
  program.setView(m_view);
  m_program = &program;
  m_material = nullptr;
}

// The program has to be current before a material sets its values. Shapes leave blending alone,
// because they write no color.
void GlGraphics::call(const Batch& batch, bool shape) {
  use(*batch.program);
  if (batch.material && batch.material != m_material) {
    batch.program->set(*batch.material);
    m_material = batch.material;
  }
  if (batch.texture != m_texture) glBindTexture(GL_TEXTURE_2D, m_texture = batch.texture);
  if (!shape && (!m_blendKnown || batch.blend != m_blend || batch.canvas != m_blendsCanvas)) {
    m_blend = batch.blend;
    m_blendsCanvas = batch.canvas;
    m_blendKnown = true;
    // Destination alpha matters only for canvases: normal blending adds to it, additive blending doesn't.
    const bool covers = m_blend.target == Factor::OneMinusSourceAlpha;
    // A canvas's colors already contain alpha. Red 255 at alpha 128 is stored as 128, and
    // multiplying again would darken it to 64.
    const Factor source =
        m_blendsCanvas && m_blend.source == Factor::SourceAlpha ? Factor::One : m_blend.source;
    glBlendFuncSeparate(factorOf(source), factorOf(m_blend.target), covers ? GL_ONE : GL_ZERO,
                        covers ? GL_ONE_MINUS_SRC_ALPHA : GL_ONE);
  }
  // ES 2 can't add a base vertex when drawing, so the attribute pointers are moved instead. They
  // refer to the vertex buffer that draw() has bound.
  if (batch.vertex != m_base) {
    m_base = batch.vertex;
    const auto member = [&](size_t offset) { return inBuffer(m_base * sizeof(Vertex) + offset); };
    constexpr GLsizei stride = sizeof(Vertex);
    glVertexAttribPointer(kAt, 2, GL_FLOAT, GL_FALSE, stride, member(offsetof(Vertex, at)));
    glVertexAttribPointer(kUv, 2, GL_FLOAT, GL_FALSE, stride, member(offsetof(Vertex, uv)));
    glVertexAttribPointer(kColor, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, member(offsetof(Vertex, color)));
  }
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.indices), GL_UNSIGNED_SHORT,
                 inBuffer(batch.index * sizeof(uint16_t)));
  ++m_figures.calls;
  // A quad is two triangles, or six indices. The triangles of clip shapes are counted too.
  m_figures.quads += static_cast<int>(batch.indices / 6);
}

void GlGraphics::setScissor(Rect points) {
  const Target& t = m_target;
  const auto pixel = [](float at, int most) {
    return std::clamp(static_cast<int>(std::lround(at)), 0, most);
  };
  // Each edge is rounded by itself, not the size, so boxes that touch in points also touch in
  // pixels.
  const int left = pixel(t.zero.x + points.x * t.across, t.width);
  const int right = pixel(t.zero.x + (points.x + points.width) * t.across, t.width);
  const int foot = pixel(t.zero.y + points.y * t.upward, t.height);
  const int head = pixel(t.zero.y + (points.y + points.height) * t.upward, t.height);
  glEnable(GL_SCISSOR_TEST);
  // On a canvas, foot is above head. With the origin at 200 and -2 pixels per point, y 10 to 30
  // gives 180 and 140, so the box starts at 140 and is 40 high.
  glScissor(left, std::min(foot, head), right - left, std::abs(head - foot));
}

// Each shape increments the stencil where it is inside all enclosing shapes. Only pixels with the full count
// are drawn.
void GlGraphics::enterClip(const Queue& queue, int clip) {
  m_clip = clip;
  setScissor(clip < 0 ? Rect{0, 0, queue.visible.width, queue.visible.height} : queue.clips[clip].box);
  // Innermost first. Clips without shapes restrict drawing by their box alone and don't count
  // here.
  std::vector<int> shaped;
  for (int i = clip; i >= 0; i = queue.clips[i].outer)
    if (!queue.clips[i].shapes.empty()) shaped.push_back(i);
  if (shaped.empty()) {
    glDisable(GL_STENCIL_TEST);
    return;
  }
  glEnable(GL_STENCIL_TEST);
  // The stencil still holds this clip's count, for example after a few commands without shaped
  // clips in between, so only the test has to be restored.
  if (m_stencil == clip) {
    glStencilFunc(GL_EQUAL, static_cast<GLint>(shaped.size()), 0xff);
    return;
  }
  // The scissor is already set, so the clear and the shapes touch only this clip's box, and
  // nothing outside it is drawn while the clip holds.
  m_stencil = clip;
  glClearStencil(0);
  glClear(GL_STENCIL_BUFFER_BIT);
  glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
  glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
  GLint depth = 0;
  // Outermost first. With two shapes, the first raises 0 to 1, the second raises 1 to 2 only
  // inside the first, and drawing then requires 2. Overlapping triangles of one shape count once,
  // because a raised pixel no longer equals depth.
  for (size_t i = shaped.size(); i-- > 0; ++depth) {
    glStencilFunc(GL_EQUAL, depth, 0xff);
    use(*m_shape);
    m_shape->set("u_alphaAbove", queue.clips[shaped[i]].alphaAbove);
    for (const Batch& batch : m_shapes[shaped[i]]) call(batch, true);
  }
  // Color writes must be back on before the next batch or clear, or neither would show.
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
  glStencilFunc(GL_EQUAL, depth, 0xff);
}

}  // namespace engine::gl
