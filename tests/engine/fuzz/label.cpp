// Arbitrary bytes as a text: measured, wrapped, shrunk, drawn and typed into a field. The first two bytes
// choose the area and the style.
#include <cmath>

#include "engine/engine.h"
#include "engine/system/Keyboard.h"
#include "engine/test/TestApp.h"

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  // Made once and shared by all inputs, so each run has to leave an empty scene behind.
  static TestApp test;
  if (size < 2) return 0;
  const float width = data[0], look = data[1];
  const std::string text(textOf({data + 2, size - 2}));
  // Sizes from 0 to 63.75 and outlines from 0 to below 3, so the extremes are tried as well.
  const TextStyle style{.size = look / 4, .outline = std::fmod(look, 3.f), .underline = look > 128};

  auto* scene = make<Scene>();
  auto* label = scene->add(Label::create(text, style), {500, 300});
  label->setArea({width, look}, Align::Center, Align::End);
  label->setShrink(look > 64);
  auto* flow = scene->add(RichText::create(width), {500, 300});
  flow->addText(text, style);
  flow->addNode(make<Node>());
  flow->addText(text, {});
  auto* field = scene->add(EditBox::create({width, look}), {500, 300});
  field->setInput(look > 200 ? EditBox::Lines : EditBox::Any);
  field->setPassword(look < 20);
  field->setMaxLength(data[0] % 16);
  field->setText(text);
  app().scenes.replace(scene);
  test.frame();
  field->beginEditing();
  // Null if the field did not take the keyboard.
  if (Typing* typing = app().keyboard.typing()) {
    typing->composing(text, data[1]);
    test.frame();
    typing->typed(text);
    for (const Key key : {Key::Left, Key::Up, Key::Backspace, Key::Home, Key::Delete, Key::Down, Key::End})
      typing->pressed(key, look > 100);
    // Taps the middle of the field while it is being edited.
    test.tap(Vec2{500, 300});
  }
  test.frame();
  // One infinite or NaN part makes the whole sum so, which lets a single check cover all three.
  if (!std::isfinite(label->size().width + flow->size().height + field->size().width)) __builtin_trap();
  // Frees the nodes of this input before the next.
  app().scenes.replace(make<Scene>());
  test.frame();
  return 0;
}
