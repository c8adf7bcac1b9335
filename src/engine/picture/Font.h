#pragma once
#include <memory>

namespace engine {

// Glyphs and measures, in one store for all labels.
class Fonts {
 public:
  virtual ~Fonts() = default;
};

std::unique_ptr<Fonts> makeFonts();

}  // namespace engine
