/*
 * Shows a dialog with a masked field and hands what was typed to the caller's `confirmed`; nothing
 * is checked here except that the field isn't empty. The confirm key and the field's own
 * confirmation run the same closure, while cancelling closes the dialog without calling the
 * caller.
 */
#include "older/windows/login/SecondPassword.h"

#include "older/world/shell/ClientValues.h"

namespace {

constexpr char kPanel[] = "\\update10\\spr\\ui3\\uitalkdialog\\main_talk.spr";
constexpr char kConfirm[] = "\\ui\\common\\btn_confirm_1.spr", kCancel[] = "\\ui\\common\\btn_cancel_1.spr";
constexpr int kLongestPassword = 16;
constexpr Size kField{220, 30};

}  // namespace

SecondPassword* SecondPassword::create(const std::string& role,
                                       std::function<void(const std::string&)> confirmed) {
  return make<SecondPassword>(role, std::move(confirmed));
}

bool SecondPassword::init(const std::string& role, std::function<void(const std::string&)> confirmed) {
  if (!OlderDialog::init({.panel = kPanel})) return false;
  const Size size = panel().size();
  const Vec2 middle{size.width / 2, size.height / 2};
  addText("Nhập mật khẩu cấp hai để xóa nhân vật " + role, middle + Vec2{0, 50}, 16, kYellow);
  const Vec2 corner = middle - Vec2{kField.width, kField.height} / 2;
  // The lighter layer is 4 larger both ways and starts 2 lower on each axis, which leaves a border
  // 2 wide around the field: 224 by 34 behind 220 by 30.
  panel().add(engine::LayerColor::create({201, 153, 63, 255}, {kField.width + 4, kField.height + 4}),
              corner - Vec2{2, 2});
  panel().add(engine::LayerColor::create({20, 16, 12, 255}, kField), corner);
  EditBox* const field = EditBox::create({kField.width - 12, kField.height - 4});
  field->setStyle({.size = 16, .font = _language_FontPath});
  field->setPassword(true);
  field->setMaxLength(kLongestPassword);
  field->setName("second password");
  panel().add(field, middle, 1);
  field->beginEditing();
  const auto confirm = [this, field, confirmed = std::move(confirmed)] {
    if (field->text().empty()) return field->beginEditing();
    // The caller gets the text before the dialog closes, because the field belongs to the dialog's
    // panel.
    confirmed(field->text());
    buttonCallBackFunc();
  };
  field->whenConfirmed(confirm);
  field->whenCancelled([this] { buttonCallBackFunc(); });
  if (Button* const key = addButton(kConfirm, middle - Vec2{60, 60}, confirm)) key->setName("delete");
  addButton(kCancel, middle - Vec2{-60, 60}, [this] { buttonCallBackFunc(); });
  return true;
}
