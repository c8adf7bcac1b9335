/*
 * Gives render tests their common ground: a scene with a world node to add things to, and helpers
 * that write sprite groups into the data folder. The constructor empties the property table and
 * runs one frame before the test body starts; the destructor drops the singletons, so nothing
 * cached reaches the next test. A test writes its files before the code that reads them runs.
 */
#pragma once
// A running scene with an empty data folder; every cache starts fresh.
#include <gtest/gtest.h>

#include "core/Singleton.h"
#include "res/DataFolder.h"
#include "res/SamplePictures.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELPropertyManager.h"
#include "sandbox/data/GrpWriter.h"

class RenderTest : public testing::Test {
 protected:
  RenderTest() : data({1280, 720}) {
    *ZELPropertyManager::getInstance() = {};
    auto* scene = make<Scene>();
    app().scenes.replace(scene);
    world = scene->add(make<Node>(), {});
    data.app.frame();
  }
  ~RenderTest() override {
    resetSingletons();
    ZELPakManager::destroyInstance();
  }

  // A sprite group whose animations all have that many plain frames.
  void addGroup(const std::string& pack, int group, int animations, int frames, int width = 8,
                int height = 8) {
    GrpWriter writer;
    for (int i = 0; i < animations; ++i) {
      writer.animation(100);
      for (int frame = 0; frame < frames; ++frame) writer.frame(sample::plain(width, height, kRed));
    }
    addGroup(pack, group, writer);
  }
  void addGroup(const std::string& pack, int group, GrpWriter& writer) {
    // The group number is padded to five digits: group 1 of "terrain" becomes
    // data/terrain/00001.grp.
    data.write(textf("data/%s/%05d.grp", pack.c_str(), group), writer.file());
  }

  DataFolder data;
  Node* world = nullptr;
};

inline testing::AssertionResult isNear(Vec2 actual, Vec2 expected, float tolerance = 0.01f) {
  // A coordinate that is NaN fails, as the comparison is then false.
  if (actual.distance(expected) <= tolerance) return testing::AssertionSuccess();
  return testing::AssertionFailure() << "is (" << actual.x << ", " << actual.y << ")";
}
