#pragma once
#include <memory>

#include "engine/picture/Painter.h"

namespace engine {

class Graphics;

// A texture as the drawing backend keeps it.
class Image {
 public:
  virtual ~Image() = default;
  virtual const Graphics* maker() const { return nullptr; }             // the backend that can draw it
  virtual void change(int /*x*/, int /*y*/, const Pixels& /*part*/) {}  // from the top left
  virtual void setSmooth(bool) {}
};

// The drawing backend. This one draws nothing: the client without a screen.
class Graphics {
 public:
  virtual ~Graphics() = default;
  virtual bool needsPixels() const { return false; }  // false: a picture's size is enough
  virtual std::unique_ptr<Image> upload(Pixels&&) { return std::make_unique<Image>(); }
  virtual std::unique_ptr<Image> canvas(Size) { return std::make_unique<Image>(); }  // clear at first
  virtual void clear(Image& /*canvas*/, Color4B) {}
  // null: failed to compile
  virtual std::shared_ptr<Material::Program> compile(const std::string& fragmentSource);
  virtual void show(Painter&) {}                     // on the screen
  virtual void show(Painter&, Image& /*canvas*/) {}  // in an off-screen picture
  virtual Pixels picture() { return {}; }            // what is on the screen
};

// A backend that renders off screen.
std::unique_ptr<Graphics> makeOffscreenGraphics(Size pixels);

}  // namespace engine
