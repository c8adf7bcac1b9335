/*
 * Checks who gets Return and Escape when a text field and messages with key buttons compete for
 * them. Each test stacks messages with open(), whose buttons add their answer to heard, as the
 * field does when it is confirmed or cancelled. told() returns heard and empties it, so each
 * expectation covers only what came since the one before. Time matters: a message answers to keys
 * only after it has been in front for a moment, which the tests pass with run().
 */
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/scene/Touches.h"
#include "engine/test/TestApp.h"

using namespace engine;

namespace {

// A field, and a message with a button for each key. `heard` has what they were told.
class MessageKeysTest : public testing::Test {
 protected:
  MessageKeysTest() {
    app().scenes.replace(scene);
    field = scene->add(EditBox::create({200, 30}), {300, 100});
    field->whenConfirmed([this] { heard += "confirmed "; });
    field->whenCancelled([this] { heard += "cancelled "; });
    test.frame();
    field->beginEditing();
  }
  Node* open(const std::string& name, int z = 1) {
    Layer* const message = make<Layer>();
    message->listen({.began = [](const Touch&) { return true; }, .area = message});
    Touches::addMessage(*message);
    for (const Key key : {Key::Return, Key::Escape}) {
      Button* const button = message->add(Button::create(), {key == Key::Return ? 200.f : 400.f, 300});
      button->setSize({60, 40});
      button->setKeys({key});
      // name and key are copied, since the click comes after open() has returned.
      button->whenClicked([this, name, key, message] {
        heard += name + (key == Key::Return ? " yes " : " no ");
        message->removeFromParent();
      });
    }
    scene->addChild(message, z);
    test.frame();
    return message;
  }
  std::string told() { return std::exchange(heard, {}); }

  std::string heard;
  // Built before scene, so the app is there when make<Scene>() runs.
  TestApp test;
  Scene* scene = make<Scene>();
  EditBox* field = nullptr;
};

TEST_F(MessageKeysTest, BelongToTheMessageInFrontAfterAMoment) {
  for (const Key key : {Key::Return, Key::Escape})
    for (const bool isEdited : {true, false}) {
      // The last press below must reach the field in both states, even when it isn't being edited.
      isEdited ? field->beginEditing() : field->endEditing();
      open("first");
      open("second");
      test.pressKey(key);
      test.run(0.4f);
      test.pressKey(key);
      EXPECT_EQ(told(), "") << "he can't have read it";
      test.run(0.2f);
      // About 0.6 s have passed by now, enough for the fresh press below, but a key that is still
      // held doesn't count.
      app().touches.pressKey(key, false, true);
      EXPECT_EQ(told(), "") << "held since before";
      test.pressKey(key);
      test.frame();
      EXPECT_EQ(told(), key == Key::Return ? "second yes " : "second no ");
      // The first message is as old as the second, but its wait begins when it comes to the front,
      // so it needs another 0.6 s.
      test.pressKey(key);
      EXPECT_EQ(told(), "") << "the one behind it was hidden until now";
      test.run(0.6f);
      test.pressKey(key);
      EXPECT_EQ(told(), key == Key::Return ? "first yes " : "first no ");
      test.run(0.6f);
      test.pressKey(key);
      EXPECT_EQ(told(), key == Key::Return ? "confirmed " : "cancelled ") << isEdited;
    }
}

TEST_F(MessageKeysTest, PressedAgainOrHeldAfterTheAnswerDoNothingToThePromptBehind) {
  for (const Key key : {Key::Return, Key::Escape}) {
    field->beginEditing();
    open("question");
    test.run(1);
    test.pressKey(key);
    EXPECT_EQ(told(), key == Key::Return ? "question yes " : "question no ");
    // 0.2 s after the answer even a fresh press is refused. After 0.8 s the field takes one,
    // though still not a held key.
    test.run(0.2f);
    test.pressKey(key);
    EXPECT_EQ(told(), "") << "one press too many";
    test.run(0.6f);
    app().touches.pressKey(key, false, true);
    EXPECT_EQ(told(), "") << "still held";
    test.pressKey(key);
    EXPECT_EQ(told(), key == Key::Return ? "confirmed " : "cancelled ");
  }
}

TEST_F(MessageKeysTest, BelongToAFieldInFrontOfTheMessage) {
  // With a z of -1 the message lies behind the field, so Return isn't its own however long it has
  // been open.
  open("behind", -1);
  test.run(1);
  field->beginEditing();
  test.pressKey(Key::Return);
  EXPECT_EQ(told(), "confirmed ");
}

TEST_F(MessageKeysTest, TypingGoesOnBehindAMessageAndReturnSendsTheLinesOfAChat) {
  // With Send the field keeps Return although the question has waited long enough; Escape still
  // goes to the question.
  field->setReturn(EditBox::Send);
  Node* const message = open("question");
  test.run(1);
  test.tap({50, 500});  // on the message, beside its buttons
  test.type("chào");
  EXPECT_EQ(field->text(), "chào");
  test.pressKey(Key::Return);
  EXPECT_EQ(told(), "confirmed ");
  field->beginEditing();
  test.pressKey(Key::Escape);
  EXPECT_EQ(told(), "question no ");
  EXPECT_TRUE(field->isEditing());
  EXPECT_FALSE(message->parent());
}

// Its box is as large as the screen, but lets presses through beside what it shows.
TEST_F(MessageKeysTest, APressBesideAQuestionEndsTheTypingWithTheUnfinishedWord) {
  std::string sent;
  Button* const send = scene->add(Button::create(), {500, 100});
  send->setSize({60, 40});
  send->whenClicked([&] { sent = field->text(); });
  Layer* const question = make<Layer>();
  Touches::addMessage(*question);
  scene->addChild(question, 1);
  test.run(1);
  test.type("xin ");
  // This word is still unfinished when the button is tapped. It must be in the text before the
  // click handler reads it, or sent would lack it.
  app().keyboard.typing()->composing("chào", 4);
  test.tap(*send);
  EXPECT_EQ(sent, "xin chào");
}

TEST_F(MessageKeysTest, AnAnswerToWhatHasOpenedByItselfDoesNotEndTheTyping) {
  Panel* const question = scene->add(Panel::create({200, 100}), {500, 300});
  Touches::markUnexpected(*question);  // without keys, it isn't such a message
  Button* const answer = question->add(Button::create(), {100, 50});
  answer->setSize({60, 40});
  test.run(1);
  test.tap(*answer);
  // Nothing calls beginEditing() again, so the text arrives only if the tap has left the field in
  // use.
  test.type("chào");
  EXPECT_EQ(field->text(), "chào");
}

TEST_F(MessageKeysTest, ReturnBeginsANewRowOfALetterThatAQuestionInterrupts) {
  field->setInput(EditBox::Lines);
  Touches::markUnexpected(*open("question"));
  test.run(1);
  test.type("chào");
  test.pressKey(Key::Return);
  EXPECT_EQ(field->text(), "chào\n");
  EXPECT_EQ(told(), "");
  // Unlike the question it isn't marked as unexpected, so it takes Return even from a field with
  // several lines.
  open("refusal");  // of what he has just done
  test.run(1);
  test.pressKey(Key::Return);
  EXPECT_EQ(told(), "refusal yes ");
}

}  // namespace
