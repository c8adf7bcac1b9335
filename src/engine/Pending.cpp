// Parts of the layer that are being written; each goes as its real file comes.
#include "engine/backend/Assembly.h"

namespace engine {

struct Pictures::Inside {};
Pictures::Pictures() = default;
Pictures::~Pictures() = default;
Texture::Texture() = default;
Texture::~Texture() = default;

struct Painter::Queue {};
Painter::Painter() = default;
Painter::~Painter() = default;
void Painter::quad(const Brush&, const Transform&, Rect, Rect) {}
void Painter::begin(Size) {
  m_reached.clear();
  m_layer = 0;
}
void Painter::beginClip(const Transform&, Size) {}
void Painter::endClip() {}
void Painter::nextLayer() { ++m_layer; }
void Painter::reach(Node& node, float globalZ) { m_reached.push_back({&node, m_layer, globalZ}); }

std::unique_ptr<Fonts> makeFonts() { return std::make_unique<Fonts>(); }
std::unique_ptr<Graphics> makeOffscreenGraphics(Size) { return std::make_unique<Graphics>(); }

}  // namespace engine
