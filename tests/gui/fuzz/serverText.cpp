// Text from the server or another player, shown in every way that the window manager offers.
#include "engine/test/TestApp.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "model/text/Vietnamese.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t length) {
  static engine::TestApp test;
  const std::string text(textOf({bytes, length}));
  auto* scene = make<Scene>();
  app().scenes.replace(scene);
  test.frame();

  ZELGameGuiManager::showToast(text);
  ZELGameGuiManager::AddServerSystemMessage(text);
  scene->addChild(ZELGuiMessageBox::create(zeltext::composeNFC(text), text.c_str(), true));
  ZELGuiChat::LinkNodes links;
  ZELGuiChat::appendContentElements(scene->add(RichText::create(200), {}), text, kWhite, 14, {{1, 1, text}},
                                    links);
  test.frame();
  return 0;
}
