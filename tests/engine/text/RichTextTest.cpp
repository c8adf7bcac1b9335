/*
 * Checks how RichText lines up runs of text and nodes in rows, wraps and aligns them, and closes
 * the gap when a node goes away. The expected sizes come from Labels with the same text and style,
 * so they follow the font in use.
 */
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/test/TestApp.h"

namespace engine {
namespace {

Size sizeOf(const std::string& text, const TextStyle& style) { return Label::create(text, style)->size(); }

TEST(RichText, FlowsRunsAndNodesInRowsAsHighAsTheirHighest) {
  const TestApp test;
  const TextStyle small{.size = 16}, large{.size = 24, .color = kYellow};
  RichText* flow = RichText::create();
  EXPECT_EQ(flow->size(), Size{});
  flow->addText("Người chơi ", small);
  // An empty run mustn't add any width.
  flow->addText("", large);
  flow->addText("Thành", large);
  const float text = sizeOf("Người chơi ", small).width + sizeOf("Thành", large).width;
  EXPECT_FLOAT_EQ(flow->size().width, text);
  EXPECT_FLOAT_EQ(flow->size().height, sizeOf("", large).height);

  Panel* face = Panel::create({40, 40});
  face->setName("face");
  flow->addNode(face);
  EXPECT_FLOAT_EQ(flow->size().width, text + 40);
  EXPECT_FLOAT_EQ(flow->size().height, 40);
  EXPECT_EQ(face->box().x, text);
  // A break at the end makes no row until something follows it.
  flow->addBreak();
  EXPECT_EQ(flow->rows(), 1);
  flow->addText("hết", small);
  flow->setRowGap(5);
  EXPECT_EQ(flow->rows(), 2);
  // 40 for the row with the face, 5 for the gap, then a row of small text.
  EXPECT_FLOAT_EQ(flow->size().height, 45 + sizeOf("", small).height);
  // Heights count from the bottom, so the first row lies above the second one and the gap.
  EXPECT_FLOAT_EQ(face->box().y, 5 + sizeOf("", small).height);
  EXPECT_EQ(flow->text(), "Người chơi Thành\nhết");

  flow->clear();
  EXPECT_EQ(flow->rows(), 0);
  EXPECT_EQ(face->parent(), nullptr);
}

TEST(RichText, WrapsAtItsWidthAndKeepsWordsOfSeveralRunsTogether) {
  const TestApp test;
  const TextStyle style;
  // Too narrow for the "!", which belongs to another run than the start of its word.
  RichText* flow = RichText::create(sizeOf("Nhận được Kiếm", style).width);
  flow->addText("Nhận được ", style);
  flow->addText("Kiế", {.color = kRed});
  flow->addText("m!", style);
  EXPECT_EQ(flow->rows(), 2);  // "Kiếm!" wraps as one word
  flow->setSize({500, 0});
  EXPECT_EQ(flow->rows(), 1);
  EXPECT_EQ(flow->size().width, 500);
}

TEST(RichText, AlignsEachRowInItsWidth) {
  TestApp test;
  RichText* const flow = RichText::create(100);
  Node* const node = Sprite::plain({20, 10});
  flow->addNode(node);
  // The position is the node's middle. At a width of 20 in a row of 100 it is 10 at the start, 50
  // in the center and 100 - 10 = 90 at the end.
  for (const auto& [across, middle] :
       {std::pair{Align::Start, 10.f}, {Align::Center, 50.f}, {Align::End, 90.f}}) {
    flow->setAcross(across);
    // Called for the layout, which moves the node; the result isn't needed.
    flow->size();
    EXPECT_EQ(node->position().x, middle);
  }
}

TEST(RichText, ItsNodesCanBePressedAndRemovedAtAnyTime) {
  TestApp test;
  auto* scene = make<Scene>();
  RichText* flow = scene->add(RichText::create(), {300, 300});
  Panel* link = Panel::create({40, 20});
  int clicks = 0;
  link->whenClicked([&] {
    ++clicks;
    // Removes the node while its own click is being handled.
    link->removeFromParent();
  });
  flow->addText("Xem ", {});
  flow->addNode(link);
  app().scenes.replace(scene);
  test.frame();
  EXPECT_TRUE(test.tap(*link));
  EXPECT_EQ(clicks, 1);
  EXPECT_FLOAT_EQ(flow->size().width, sizeOf("Xem ", {}).width) << "its place closes";
  test.frame();
  // The new run joins the text before the removed node, in the same row.
  flow->addText("nữa", {});
  EXPECT_FLOAT_EQ(flow->size().width, sizeOf("Xem nữa", {}).width);
  EXPECT_EQ(flow->rows(), 1);
}

}  // namespace
}  // namespace engine
