#pragma once
#include "engine/picture/Picture.h"

namespace engine {

// Decodes a picture that is only shown as large as `place`, in pixels. A JPEG becomes as small as still
// covers it, which saves time and memory; other kinds keep their size.
std::optional<Pixels> decodeCovering(Bytes, Size place);

}  // namespace engine
