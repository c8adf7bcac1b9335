#include "Gallery.h"

namespace {

const TextStyle kText{.size = 18}, kHint{.size = 18, .color = {0xa0, 0xa0, 0xa0}};

EditBox* box(Node& room, const std::string& note, Vec2 corner, Size size) {
  gallery::note(room, note, {corner.x, corner.y + size.height + 5});
  EditBox* one = room.add(EditBox::create(size, "gallery/field"), corner);
  one->setAnchor({});
  one->setStyle(kText);
  return one;
}

void build(Node& room) {
  box(room, "empty", {40, 440}, {300, 36})->setPlaceholder("Nhập nội dung...", kHint);
  box(room, "a text", {380, 440}, {300, 36})->setText("Ước gì được nấy");
  EditBox* secret = box(room, "a password, of 12 letters at most", {720, 440}, {300, 36});
  secret->setPassword(true);
  secret->setMaxLength(12);
  secret->setText("Mật khẩu");

  EditBox* digits = box(room, "digits only", {40, 360}, {300, 36});
  digits->setInput(EditBox::Numeric);
  digits->setAlign(Align::End);
  digits->setText("1234567");
  EditBox* place = box(room, "digits, commas and stops, in the middle", {380, 360}, {300, 36});
  place->setInput(EditBox::Decimal);
  place->setAlign(Align::Centre);
  place->setText("100,200");
  box(room, "longer than the field", {720, 360}, {300, 36})
      ->setText("Tiếng Việt còn trong mọi người, Việt Nam");

  EditBox* lines = box(room, "several rows; Enter begins a new one", {40, 150}, {640, 170});
  lines->setInput(EditBox::Lines);
  lines->setText(
      "Bố cáo của bang hội:\n\nMỗi tối thứ bảy, lúc 20 giờ, toàn bang cùng nhau thủ thành. Ai vắng mặt xin "
      "báo trước "
      "cho bang chủ hoặc trưởng lão.\nChúc anh em vui vẻ!");
  EditBox* busy = box(room, "being edited", {720, 284}, {300, 36});
  busy->setText("Đang gõ chữ Việt ở cuối một dòng dài");
  busy->beginEditing();

  gallery::note(room, "a field without a background, as large as its text", {720, 215});
  TextField* bare =
      room.add(TextField::create({.size = 22, .color = {0xff, 0xe2, 0x96}, .outline = 1}), {720, 190});
  bare->setAnchor({0, 0.5f});
  bare->setText("Gõ vào đây");
}

const gallery::Page page{"Fields", build};

}  // namespace
