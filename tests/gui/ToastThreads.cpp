#include <gtest/gtest.h>

#include <thread>

#include "engine/test/TestApp.h"
#include "gui/ZELGameGuiManager.h"

TEST(Toast, MayComeFromAnyThread) {
  engine::TestApp test;
  app().scenes.replace(make<Scene>());
  {
    const auto raiseMany = [] {
      for (int i = 0; i < 500; ++i) ZELGameGuiManager::showToast(std::to_string(i));
    };
    const std::jthread first(raiseMany), second(raiseMany);
    test.run(0.5f);
  }
  test.frame();
  EXPECT_EQ(app().scenes.running()->find<Label>(1)->text(), "499");
}
