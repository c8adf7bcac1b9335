/*
 * Checks how loading tips are parsed, downloaded and cached, and how the loading overlay shows
 * progress and goes away. Requests are numbered in the order they are sent, and answer() replies
 * to one by its number: the feed comes first and its pictures follow. Tips live in a singleton, so
 * a test assigns an empty value to it to act out a restart, while the files on disk stay.
 */
#include "gui/kit/Widgets.h"
#include "gui/loading/ZELLoadingLayer.h"
#include "gui/loading/ZELLoadingTips.h"
#include "support/GameTest.h"

namespace {

struct Loading : EmptySceneTest {
  void answer(size_t request, std::string_view body) {
    test.answer(request, {.ok = true, .status = 200, .body = {body.begin(), body.end()}});
    // The reply is followed by a frame so that its effects can be checked at once.
    test.frame();
  }
  ZELLoadingTips& tips = *ZELLoadingTips::getInstance();
};

TEST(LoadingTips, ResolvePicturesAgainstTheBaseAddress) {
  const auto tips =
      ZELLoadingTips::parseFeed(R"(<feed baseurl="https://h/s"><tip image="a.png" text=" một ">x</tip>
    <tip/><tip image="http://o/b.png"/><tip> hai </tip></feed>)");
  ASSERT_EQ(tips.size(), 3u);
  EXPECT_EQ(tips[0].imageUrl + tips[0].text, "https://h/s/a.pngmột");
  EXPECT_EQ(tips[1].imageUrl, "http://o/b.png");
  EXPECT_EQ(tips[2].imageUrl + tips[2].text, "hai");
}

TEST(LoadingTips, NameCachedPicturesByAHashOfTheAddress) {
  EXPECT_EQ(ZELLoadingTips::localNameForUrl("a"), "177670.img");
  // A short ending is kept in lower case. One that is too long, holds other characters or is
  // merely a dot in the host name becomes .img.
  const std::pair<const char*, const char*> cases[] = {{"h/a.PNG", ".png"},
                                                       {"h/a.jpeg", ".jpeg"},
                                                       {"h/a.large", ".img"},
                                                       {"h.vn/a", ".img"},
                                                       {"h/a.\\x", ".img"}};
  for (const auto& [url, ending] : cases)
    EXPECT_TRUE(ZELLoadingTips::localNameForUrl(url).ends_with(ending)) << url;
}

TEST_F(Loading, KeepsTheLastGoodFeedAndItsPicturesOverARestart) {
  tips.init("https://h/feed");
  // The byte order mark before the XML must not spoil the parsing.
  answer(0, "\xEF\xBB\xBF<loading><tip image='https://h/a.png'>Mẹo</tip></loading>");
  EXPECT_EQ(tips.getLocalImagePath(*tips.pickRandomTip()), "");
  ASSERT_EQ(test.requests.size(), 2u) << "one download for each picture";
  answer(1, "picture");

  tips = {};
  tips.init("https://h/feed");
  // Just the feed is requested again; its picture is already on disk.
  ASSERT_EQ(test.requests.size(), 3u);
  // A feed without tips does not replace the stored one.
  answer(2, "<loading/>");
  EXPECT_EQ(app().files.readText(tips.getLocalImagePath(*tips.pickRandomTip())), "picture");
  EXPECT_NE(app().files.readText(app().files.writableFolder() + "loading_tips.xml").find("Mẹo"),
            std::string::npos);

  tips = {};
  tips.init("https://h/feed");
  answer(3, "<loading><tip image='https://h/b.png'/></loading>");
  // The new picture has not been answered yet, so the folder is empty.
  EXPECT_TRUE(app().files.list(tips.cacheDir()).empty()) << "the former picture takes no space any more";
}

// The feed and its pictures may come over plain HTTP, so anybody between may answer.
TEST_F(Loading, AFeedCannotFillTheDisk) {
  std::string feed;
  for (int i = 0; i < 500; ++i) feed += textf("<tip image='http://h/%d.png'/>", i);
  tips.init("http://h/feed");
  answer(0, "<loading>" + feed + "</loading>");
  // One request is the feed, so 100 of its 500 pictures are fetched.
  EXPECT_EQ(test.requests.size(), 101u);
  // One byte more than 8 MiB, so this picture is not stored and the next one is the only file.
  answer(1, std::string((8 << 20) + 1, 'x'));
  answer(2, "picture");
  EXPECT_EQ(app().files.list(app().files.writableFolder() + "loading_tips").size(), 1u);
}

TEST_F(Loading, TheOverlayFollowsTheProgressSmoothlyAndFadesOut) {
  Button* const below = kit::addButton(scene(), {}, {200, 200}, [] { FAIL(); });
  const WeakPtr<ZELLoadingLayer> layer = ZELLoadingLayer::show(&scene(), "Đông Giao");
  EXPECT_TRUE(sees("Đang vào bản đồ...") && sees("Đang vào: Đông Giao"));
  // The overlay takes the touch, so the button underneath cannot be pressed.
  EXPECT_FALSE(test.tap(*below));
  test.frame();
  layer->setProgress(1.5f);
  for (int i = 0; i < 9; ++i) test.frame();
  // The bar moves towards its goal frame by frame, so nine frames after 1.5 was set it is still
  // short of the end.
  EXPECT_TRUE(sees("65%")) << screenTexts();
  layer->close();
  test.run(0.2f);
  // A second close must not restart the fade: 0.2 and 0.1 seconds together are enough.
  layer->close();
  test.run(0.1f);
  EXPECT_FALSE(layer);
}

}  // namespace
