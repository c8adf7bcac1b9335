#include "Gallery.h"

namespace {

constexpr Color3B kGold{0xff, 0xe2, 0x96};
const std::string kVerse = "Nước Đại Việt ta từ trước, vốn xưng nền văn hiến đã lâu.";

void build(Node& room) {
  gallery::note(room, "every size, plain and with an outline", {40, 510});
  float top = 500;
  for (const float size : {11.f, 12.f, 13.f, 14.f, 16.f, 18.f, 20.f}) {
    for (const float outline : {0.f, 1.f}) {
      Label* line = room.add(
          Label::create(kVerse, {.size = size, .color = outline > 0 ? kGold : kWhite, .outline = outline}),
          {outline > 0 ? 560.f : 40.f, top});
      line->setAnchor({0, 1});
      if (outline > 0) top -= line->size().height + 2;
    }
  }

  gallery::note(room, "outlines of any colour, lines below, letters of three fonts", {40, 322});
  const TextStyle titles[] = {{.size = 30, .color = kGold, .outline = 2},
                              {.size = 30, .color = kWhite, .outline = 2, .outlineColor = {0x8c, 0x1c, 0x12}},
                              {.size = 30,
                               .color = {0x9f, 0xe0, 0xa8},
                               .outline = 1,
                               .outlineColor = {0, 0, 0, 150},
                               .underline = true},
                              {.size = 30, .color = kGold, .opacity = 130}};
  const char* words[] = {"Sông Trúc, Đèn Hoa", "Hồng Bàng", "Thưởng ngoạn", "Mờ ảo"};
  float left = 40;
  for (int i = 0; i < 4; ++i) {
    Label* title = room.add(Label::create(words[i], titles[i]), {left, 298});
    title->setAnchor({0, 0.5f});
    left += title->size().width + 24;
  }
  room.add(Label::create("Kiếm 剑客 ☺ ★ ▲ 😀", {.size = 22, .outline = 1}), {left + 20, 298})
      ->setAnchor({0, 0.5f});

  gallery::note(room, "areas: rows wrap and stand where they are told, letters shrink until they fit",
                {40, 250});
  const Align ways[] = {Align::Start, Align::Centre, Align::End};
  for (int i = 0; i < 5; ++i) {
    const Vec2 at{40 + 200.f * static_cast<float>(i), 120};
    room.add(LayerColor::create({0, 0, 0, 90}, {190, 110}), at);
    Label* text =
        room.add(Label::create(i < 4 ? kVerse : "Ngũ Độc Giáo Chủ", {.size = i < 3 ? 16.f : 34.f}), at);
    text->setAnchor({});
    text->setArea({190, i < 4 ? 110.f : 40.f}, ways[i % 3], ways[i % 3]);
    text->setShrink(i >= 3);
  }

  gallery::note(room, "turned, scaled, tinted, faded", {40, 90});
  const auto sample = [&](float x) {
    return room.add(Label::create("Trường Sơn", {.size = 22, .outline = 1}), {x, 50});
  };
  sample(110)->setRotation(-12);
  sample(270)->setScale(0.6f);
  sample(450)->setScale(1.6f);
  sample(640)->setColor({0xff, 0x90, 0x70});
  sample(790)->setOpacity(110);
  sample(940)->setScale(1.3f, 0.8f);
}

const gallery::Page page{"Text", build};

}  // namespace
