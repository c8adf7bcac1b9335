// Nearly every ground tile is a separate texture; shared pages must make that as cheap as one texture.
#include <GLES2/gl2.h>

#include <vector>

#include "Bench.h"
#include "engine/engine.h"
#include "engine/test/TestApp.h"

using namespace engine;

namespace {

constexpr int kSide = 32, kColumns = 42, kRows = 28;

// Every fourth byte is alpha and stays 255, so the picture is opaque. The others grow by 7 and
// wrap at 256.
Texture* speckled(int width, int height) {
  Pixels pixels{width, height, 32, false, std::vector<uint8_t>(static_cast<size_t>(width * height) * 4)};
  for (size_t i = 0; i < pixels.rgba.size(); ++i)
    pixels.rgba[i] = static_cast<uint8_t>(i % 4 == 3 ? 255 : i * 7);
  return Texture::create(std::move(pixels));
}

// Numbers run along the rows: tile 43 is column 1 of row 1, at (32, 32).
Rect tile(int number) {
  const int column = number % kColumns, row = number / kColumns;
  return {static_cast<float>(column * kSide), static_cast<float>(row * kSide), kSide, kSide};
}

// The baseline: all quads share one brush. A tile's rectangle serves both as its place on the
// screen and as its part of the large picture.
class OneCall : public Node {
 public:
  void draw(Painter& painter, const Transform& toScreen) override {
    for (int i = 0; i < kColumns * kRows; ++i) painter.quad(m_brush, toScreen, tile(i), tile(i));
  }

 private:
  Brush m_brush{.texture = speckled(kColumns * kSide, kRows* kSide)};
};

// Both nodes stay in the overlay, and show makes just one of them visible for each frame. The zero
// anchor makes the sprites cover the same rectangles as the quads. Returns -1 if the app yields no
// picture.
double measure() {
  TestApp test({kColumns * kSide, kRows * kSide}, true);
  if (test.picture().rgba.empty()) return -1;
  const RefPtr<Node> sprites = make<Node>(), oneCall = make<OneCall>();
  for (int i = 0; i < kColumns * kRows; ++i)
    sprites->add(Sprite::create(speckled(kSide, kSide)), {tile(i).x, tile(i).y})->setAnchor({});
  for (Node* node : {sprites.get(), oneCall.get()}) app().scenes.overlay().addChild(node);
  const auto show = [&](bool own) {
    sprites->setVisible(own);
    oneCall->setVisible(!own);
    test.frame();
    glFinish();
  };
  return bench::ratio([&] { show(true); }, [&] { show(false); }, 100);
}

const bench::Row row{"drawing 1,176 sprites of 32 x 32, each with its own texture", 2, measure};

}  // namespace
