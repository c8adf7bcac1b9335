#include "render/DataText.h"

#include <algorithm>

#include "engine/engine.h"
#include "res/ResFile.h"

std::string readDataText(const std::string& path) {
  if (std::string text = app().files.readText(path); !text.empty()) return text;
  std::string packPath = path;  // the engine's files have looked into the packs, but not below "data/"
  std::ranges::replace(packPath, '/', '\\');
  const auto bytes = readResFile(packPath);
  return bytes ? std::string(textOf(*bytes)) : "";
}
