#include "Gallery.h"

namespace {

const TextStyle kText{.size = 15, .color = {0xff, 0xf0, 0xc8}},
    kQuiet{.size = 15, .color = {0x7c, 0x74, 0x65}};

Button* button(const std::string& kind, const std::string& text) {
  Button* one = Button::create("gallery/" + kind, "gallery/" + kind + "-pressed", "gallery/button-disabled");
  one->setTitle(text, kText);
  return one;
}

void build(Node& room) {
  gallery::note(room, "buttons: plain, wide, disabled, greyed without a picture for it, without a picture",
                {40, 500});
  room.add(button("button", "Mời"), {90, 465})->whenClicked([] {});
  Button* wide = room.add(button("jade", "Vào trò chơi"), {240, 465});
  wide->setSlices(true, {12, 12, 72, 12});
  wide->setSize({170, 44});
  Button* off = room.add(button("button", "Rời bang"), {390, 465});
  off->setEnabled(false);
  off->title()->setStyle(kQuiet);
  Button* grey = room.add(Button::create("gallery/button"), {500, 465});
  grey->setTitle("Xám", kText);
  grey->setBright(false);
  Button* bare = room.add(Button::create(), {620, 465});
  bare->setSize({90, 36});
  bare->setTitle("Chỉ có chữ", kText);

  gallery::note(room, "check boxes, sliders", {40, 410});
  Label* told = gallery::note(room, "", {620, 370});
  for (int i = 0; i < 3; ++i) {
    CheckBox* box =
        room.add(CheckBox::create("gallery/box", "gallery/mark"), {60 + 40.f * static_cast<float>(i), 380});
    box->setChecked(i == 1);
    box->whenChanged([told](bool on) { told->setText(on ? "bật" : "tắt"); });
  }
  for (int i = 0; i < 2; ++i) {
    Slider* slider = room.add(Slider::create("gallery/bar", "gallery/bar-fill", "gallery/knob"),
                              {300 + 190.f * static_cast<float>(i), 380});
    slider->setSize({160, 16});
    slider->setPercent(i ? 100 : 40);
    slider->whenChanged([told](int percent) { told->setText(std::to_string(percent)); });
  }

  gallery::note(room, "lists scroll with a finger, the mouse or the wheel", {40, 330});
  for (int i = 0; i < 3; ++i) {
    ListView* list = room.add(ListView::create({230, 270}), {40 + 260.f * static_cast<float>(i), 40});
    list->setFill({0, 0, 0, 90});
    list->setGap(i == 1 ? 8 : 2);
    list->setAcross(i == 2 ? Align::Centre : Align::Start);
    list->setBar(true, {0xc9, 0x99, 0x3f}, 4, {3, 3});
    for (int row = 0; row < 30; ++row) {
      if (i == 2) {
        list->append(button(row % 3 ? "button" : "jade", "Dòng " + std::to_string(row + 1)));
        continue;
      }
      Panel* line = Panel::create({220, i == 1 ? 46.f : 28.f});
      line->setFill(row % 2 ? Color4B{0x43, 0x36, 0x2a} : Color4B{0x33, 0x28, 0x20});
      Label* text = line->add(Label::create("Dòng thứ " + std::to_string(row + 1), kText),
                              {i == 1 ? 56.f : 10.f, i == 1 ? 23.f : 14.f});
      text->setAnchor({0, 0.5f});
      if (i == 1) line->add(Sprite::create("gallery/coin"), {26, 23})->setScale(0.55f);
      line->whenClicked([told, row] { told->setText("dòng " + std::to_string(row + 1)); });
      list->append(line);
    }
    if (i == 1) list->toBottom();
  }
  ScrollView* view = room.add(ScrollView::create({220, 270}), {820, 40});
  view->setInnerSize({220, 600});
  view->setFill({0, 0, 0, 90});
  view->setBar(true, {0xc9, 0x99, 0x3f}, 4, {3, 3});
  for (int i = 0; i < 36; ++i)
    view->inner().add(Sprite::create("gallery/cell"),
                      {34 + 47.f * static_cast<float>(i % 4), 570 - 47.f * static_cast<float>(i / 4)});
}

const gallery::Page page{"Widgets", build};

}  // namespace
