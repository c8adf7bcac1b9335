/*
 * Builds a gallery page of edit fields, each in a card of its own and set to one kind of input,
 * alignment or length. box() makes the card with an empty field in it, and build() sets up the
 * returned field afterwards. That order works because the field's size comes from the card and not
 * from its text.
 */
#include "Gallery.h"

namespace {

const TextStyle kText{.size = 18}, kHint{.size = 18, .color = {0xa0, 0xa0, 0xa0}};

EditBox* box(Node& area, const std::string& title, gallery::Cells cells, bool tall = false) {
  Node& card = gallery::card(area, title, cells);
  // An ordinary field is 38 high, and a tall one fills the whole inside of the card.
  EditBox* one = EditBox::create({card.size().width, tall ? card.size().height : 38}, "gallery/field");
  one->setStyle(kText);
  gallery::spread(card, {{"", one}});
  return one;
}

void build(Node& area) {
  box(area, "Empty", {0, 0, 4, 3})->setPlaceholder("Nhập nội dung...", kHint);
  box(area, "A text", {4, 0, 4, 3})->setText("Ước gì được nấy");
  EditBox* secret = box(area, "A password, of 12 letters at most", {8, 0, 4, 3});
  secret->setPassword(true);
  secret->setMaxLength(12);
  secret->setText("Mật khẩu");

  EditBox* digits = box(area, "Digits only, at the right", {0, 3, 4, 3});
  digits->setInput(EditBox::Numeric);
  digits->setAlign(Align::End);
  digits->setText("1234567");
  EditBox* place = box(area, "Digits, commas and stops, in the middle", {4, 3, 4, 3});
  place->setInput(EditBox::Decimal);
  place->setAlign(Align::Center);
  place->setText("100,200");
  box(area, "Longer than the field: it scrolls", {8, 3, 4, 3})
      ->setText("Tiếng Việt còn trong mọi người, Việt Nam");

  EditBox* lines = box(area, "Several rows; Enter begins a new one", {0, 6, 8, 6}, true);
  lines->setInput(EditBox::Lines);
  lines->setText(
      "Bố cáo của bang hội:\n\nMỗi tối thứ bảy, lúc 20 giờ, toàn bang cùng nhau thủ thành. Ai vắng mặt xin "
      "báo trước cho bang chủ hoặc trưởng lão.\n\nChúc anh em vui vẻ!");
  EditBox* busy = box(area, "Being edited", {8, 6, 4, 3});
  busy->setText("Đang gõ chữ Việt");
  busy->beginEditing();

  TextField* bare = TextField::create({.size = 22, .color = {0xff, 0xe2, 0x96}, .outline = 1});
  // Set before spread() runs, since this field is as large as its text and is centred by the size
  // it has then.
  bare->setText("Gõ vào đây");
  gallery::spread(gallery::card(area, "No background, as large as its text", {8, 9, 4, 3}), {{"", bare}});
}

const gallery::Page page{"Fields", build};

}  // namespace
