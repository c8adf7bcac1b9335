// Parts of the layer that are being written; each goes as its real file comes.
#include "engine/backend/Assembly.h"

namespace engine {

std::unique_ptr<Graphics> makeOffscreenGraphics(Size) { return std::make_unique<Graphics>(); }

}  // namespace engine
