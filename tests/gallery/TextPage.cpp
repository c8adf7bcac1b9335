/*
 * Shows labels in two pages: one for sizes, areas and characters that need other fonts, one for
 * styles, node properties and a bitmap font. Small helpers make the labels, and the builders
 * arrange them in cards. The bitmap samples depend on the digit font that is registered together
 * with the sample pictures.
 */
#include "Gallery.h"

namespace {

using gallery::card, gallery::spread;

constexpr Color3B kGold{0xff, 0xe2, 0x96};
const std::string kVerse = "Nước Đại Việt ta từ trước, vốn xưng nền văn hiến đã lâu.";

void sizes(Node& card, TextStyle style) {
  float top = card.size().height - 2;
  for (const float size : {10.f, 11.f, 12.f, 13.f, 14.f, 16.f, 18.f}) {
    style.size = size;
    Label* line = card.add(Label::create(kVerse, style), {0, top});
    // Anchored at its upper left, so that `top` is the upper edge of the line. The next line then
    // starts 7 below the real height of this one, whatever the font makes of the size.
    line->setAnchor({0, 1});
    top -= line->size().height + 7;
  }
}

Node* textInArea(const std::string& text, float size, Align align, bool shrinks) {
  Panel* ground = LayerColor::create({0, 0, 0, 90}, {186, 92});
  Label* label = ground->add(Label::create(text, {.size = size}), {93, 46});
  // The ground is 186 by 92, so the area leaves 6 free at the sides and 4 above and below. The
  // same alignment is used on both axes.
  label->setArea({174, 84}, align, align);
  label->setShrink(shrinks);
  return ground;
}

void buildSizes(Node& area) {
  sizes(card(area, "Sizes from 10 to 18", {0, 0, 6, 5}), {});
  sizes(card(area, "With an outline", {6, 0, 6, 5}), {.color = kGold, .outline = 1});
  spread(card(area, "Areas", {0, 5, 12, 4}),
         {{"from the start", textInArea(kVerse, 16, Align::Start, false)},
          {"in the middle", textInArea(kVerse, 16, Align::Center, false)},
          {"at the end", textInArea(kVerse, 16, Align::End, false)},
          {"shrunk from 34", textInArea(kVerse, 34, Align::Start, true)},
          {"never enlarged", textInArea("Giáo chủ", 22, Align::Center, true)}});
  const auto letters = [](const char* text) { return Label::create(text, {.size = 22}); };
  // In the second sample, a dot below and a circumflex follow the e as characters of their own and
  // should look like one letter. The last holds 0xff and 0xfe, bytes that never occur in UTF-8;
  // the space after each also ends the escape, which would otherwise take in the b or c.
  spread(card(area, "What one font lacks comes from the next", {0, 9, 12, 3}),
         {{"Vietnamese", letters("ẪỆỜỠỰ ặểỗờỡữ")},
          {"marks typed one by one", letters("Vie\u0323\u0302t Nam")},
          {"Chinese", letters("剑客 江湖")},
          {"symbols", letters("★ ▲ ♥ ☺ 😀")},
          {"bytes that are no text", letters("a\xff b\xfe c")}});
}

void buildStyles(Node& area) {
  const auto styled = [](const char* text, TextStyle style) {
    // Overrides the size in each style, so the samples differ in nothing but their looks.
    style.size = 30;
    return Label::create(text, style);
  };
  spread(
      card(area, "Styles", {0, 0, 12, 4}),
      {{"plain", styled("Sông Trúc", {})},
       {"black outline", styled("Đèn Hoa", {.color = kGold, .outline = 2})},
       {"colored outline", styled("Hồng Bàng", {.outline = 2, .outlineColor = {0x8c, 0x1c, 0x12}})},
       {"underlined", styled("Ngoạn cảnh", {.color = {0x9f, 0xe0, 0xa8}, .outline = 1, .underline = true})},
       {"half clear", styled("Mờ ảo", {.color = kGold, .opacity = 130})}});

  std::vector<gallery::Exhibit> all;
  const auto next = [&](const char* caption) {
    Label* label = Label::create("Trường Sơn", {.size = 22, .outline = 1});
    all.push_back({caption, label});
    return label;
  };
  next("turned")->setRotation(-12);
  next("smaller")->setScale(0.6f);
  next("larger")->setScale(1.35f);
  next("tinted")->setColor({0xff, 0x90, 0x70});
  next("faded")->setOpacity(110);
  next("stretched")->setScale(1.2f, 0.9f);
  spread(card(area, "As any node", {0, 4, 12, 4}), all);

  // The font has just the ten digits and the minus sign, so the texts keep to these. It is
  // described with a size of 36, at which it appears as drawn; 50 enlarges it by about 1.4.
  const auto digits = [](const char* text, float size, Color3B color) {
    return Label::create(text, {.size = size, .color = color, .font = "gallery/digits.fnt"});
  };
  spread(card(area, "A bitmap font", {0, 8, 12, 4}), {{"as it was drawn", digits("0123456", 36, kWhite)},
                                                      {"smaller", digits("7890", 22, kWhite)},
                                                      {"tinted", digits("-358", 36, {0xff, 0x60, 0x50})},
                                                      {"larger", digits("249", 50, {0x9f, 0xff, 0xa8})}});
}

const gallery::Page sizesPage{"Text", buildSizes}, stylesPage{"Text styles", buildStyles};

}  // namespace
