/*
 * Checks the audio and HTTP fakes of TestApp: sounds end when the test says so, and requests are
 * answered by a function it supplies.
 */
#include "engine/test/TestApp.h"

#include <gtest/gtest.h>

#include "engine/engine.h"

namespace engine {
namespace {

TEST(TestApp, FakesSoundsAndServers) {
  TestApp test;
  int ended = 0;
  const int first = app().audio.play("a.wav", false, 0.5f), second = app().audio.play("b.wav");
  for (const int id : {first, second}) app().audio.whenFinished(id, [&] { ++ended; });
  app().audio.stop(second);
  test.finish(1);  // a stopped sound doesn't report a natural end
  test.finish(0);
  // Ending the same sound twice mustn't report twice.
  test.finish(0);
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(test.sounds[0].playing);

  EXPECT_FALSE(app().http.fetch({.url = "https://a.vn"}).ok);
  test.server = [](const HttpRequest& request) {
    return HttpReply{.ok = true, .status = 200, .length = static_cast<int64_t>(request.url.size())};
  };
  // The URL has 12 characters, so the reply shows that the request reached the function.
  EXPECT_EQ(app().http.fetch({.url = "https://a.vn", .tag = "t"}).length, 12);
}

}  // namespace
}  // namespace engine
