// Layout files, built and drawn. The pack "a" has pictures in its group 1.
#include <cstddef>
#include <cstdint>

#include "gui/kit/ZELGuiParser.h"
#include "res/DataFolder.h"
#include "res/SamplePictures.h"
#include "res/sprites/ZELPakManager.h"
#include "sandbox/data/GrpWriter.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t length) {
  static const engine::Pixels gem = sample::gem(20, 12, 2);
  static DataFolder data;
  static const std::string file =
      data.write("data/a/00001.grp", GrpWriter().frame(gem).frame(gem).frame(gem).file());

  auto* scene = make<Scene>();
  if (const auto layout = ZELGuiParser::createFromText(textOf({bytes, length}))) {
    scene->addChild(layout->getRootNode());
    layout->setButtonState(layout->checkButtonHit({10, 760}), true);
    layout->setElementVisible(2, false);
  }
  app().scenes.replace(scene);
  data.app.frame();
  ZELPakManager::destroyInstance();  // it remembers every name that is missing
  return 0;
}
