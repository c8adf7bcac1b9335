#pragma once
#include <string>

#include "core/files/Paths.h"
#include "core/text/Strings.h"
#include "engine/engine.h"

// Puts plain pictures into the cache in place of a sprite's frames, so that a window can be built without
// data.
inline void fakeSprite(std::string path, Size size, int frames = 3) {
  g_StrLower(path.data());
  const auto width = static_cast<uint32_t>(size.width), height = static_cast<uint32_t>(size.height);
  for (int frame = 0; frame < frames; ++frame)
    app().pictures.add(textf("%u-%d", g_FileName2Id(path.c_str()), frame),
                       engine::Pixels{static_cast<int>(width), static_cast<int>(height), 32, true,
                                      std::vector<uint8_t>(size_t{width} * height * 4)});
}
