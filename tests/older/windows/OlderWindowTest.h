#pragma once
//   TEST_F(OlderWindowTest, BuysTheChosenGood) {
//     show(KuiShop::create(2));
//     ASSERT_TRUE(tap("buy"));
//     EXPECT_EQ(shell.last<request::BuyGoods>().goods, 3);
//   }
#include <gtest/gtest.h>

#include "core/Singleton.h"
#include "core/StorageFolder.h"
#include "engine/scene/Touches.h"
#include "engine/test/TestApp.h"
#include "engine/widget/Finder.h"
#include "older/windows/OlderPictures.h"
#include "older/world/Recording.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/shell/Core.h"

// A window on an empty screen. The world behind it only records what is asked.
class OlderWindowTest : public testing::Test {
 public:
  OlderWindowTest() {
    app().scenes.replace(make<Scene>());
    test.frame();
  }
  ~OlderWindowTest() override {  // the next test may have data
    app().scenes.replace(make<Scene>());
    test.frame();
    test.frame();
    strCoreInfo.clear();
    resetSingletons();
  }

  void show(Node* window) {
    ASSERT_TRUE(window) << "its panel's picture is missing";
    app().scenes.running()->addChild(window);
    test.frame();
  }
  // `what` is a text or part of one, a node's name or a picture's name.
  Node* find(const std::string& what) {
    test.frame();
    return engine::findOnScreen(what);
  }
  bool tap(const std::string& what) {  // false: not seen, or something lies above it
    const RefPtr<Node> node = find(what);
    return node && test.tap(*node.get());
  }

  TestApp test;
  StorageFolder folder;
  RecordingShell shell;
};
