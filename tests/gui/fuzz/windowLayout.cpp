// A window's layout file, built and drawn.
#include "engine/test/TestApp.h"
#include "gui/kit/LayoutReader.h"
#include "res/sprites/ZELPakManager.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t length) {
  static engine::TestApp test;
  auto* scene = make<Scene>();
  scene->addChild(kit::parseLayout(textOf({bytes, length})));
  app().scenes.replace(scene);
  test.frame();
  ZELPakManager::destroyInstance();  // it remembers every name that is missing
  return 0;
}
