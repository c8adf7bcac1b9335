#include "model/ModelHooks.h"
#include "render/sound/ZELSoundManager.h"
#include "support/GameTest.h"

namespace {

using ModelWiring = EmptySceneTest;

TEST_F(ModelWiring, GivesTheModelsToastsTheNumberPadAndMusic) {
  modelHooks().showToast("Mã không đúng");
  EXPECT_TRUE(sees("Mã không đúng"));

  std::string code;
  modelHooks().askForCode("Mã khóa", "", [&](const std::string& digits) { code = digits; });
  tapAll({"0", "7", "Xác nhận"});
  EXPECT_EQ(code, "07");

  modelHooks().playMusic("CWarOk.MP3");
  ZELSoundManager::getInstance()->waitForMusicSearch();
  test.run(0.05f);
  ASSERT_FALSE(test.sounds.empty());
  EXPECT_TRUE(test.sounds.back().path.ends_with("CWarOk.MP3"));
}

}  // namespace
