/*
 * Builds four dialogs about the storage's password on one base, each giving it a form of sprites
 * and field places. The confirm key, or confirming the last field, runs the dialog's own
 * confirm(), which reads its fields through code() or repeated(), sends one request and closes the
 * dialog; if a number is missing it returns before sending. The dialogs that set or change the
 * password also keep the copy in the autoplay options up to date.
 */
#include "older/windows/vn/items/ChestPasswords.h"

#include <algorithm>
#include <charconv>

#include "older/world/autoplay/AutoOptions.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr size_t kLongest = 10;
constexpr char kOk[] = "\\ui\\input\\btn_ok.spr", kCancel[] = "\\ui\\input\\btn_cancel.spr";

// It takes money out of the storage.
void tellAutoPlay(int password) {
  autoOptions->set(Auto::AIPassRuongEdit, std::to_string(password));
  autoOptions->save();
}

}  // namespace

ChestPasswordDialog::~ChestPasswordDialog() = default;

bool ChestPasswordDialog::init(const Form& form) {
  if (!OlderDialog::init({.panel = form.panel})) return false;
  // The order of the form's places gives each field its index, the one that text() and code()
  // take. The names count from 1, so field 0 is "password_1".
  for (const Vec2 at : form.fields) {
    EditBox* const field = panel().add(EditBox::create({112, 24}), at, 1);
    field->setStyle({.size = 24, .font = _language_FontPath});
    field->setInput(EditBox::Numeric);
    field->setPassword(true);
    field->setMaxLength(kLongest);
    field->setName("password_" + std::to_string(m_fields.size() + 1));
    field->whenCancelled([this] { finish(); });
    m_fields.push_back(field);
  }
  const auto confirmed = [this] {
    if (!m_fields.empty()) m_fields.front()->beginEditing();  // unless it closes, the player can go on
    confirm();
  };
  if (!m_fields.empty()) {
    m_fields.front()->beginEditing();
    m_fields.back()->whenConfirmed(confirmed);
  }
  const float middle = panel().size().width / 2;
  // The keys lie at equal distances from the middle: with keys.x 37, confirm is at middle - 37 and
  // cancel at middle + 37.
  Button* const ok = addButton(form.confirm, {middle - form.keys.x, form.keys.y}, confirmed);
  Button* const no = addButton(form.cancel, {middle + form.keys.x, form.keys.y}, [this] { finish(); });
  if (ok) ok->setName("confirm");
  if (no) no->setName("cancel");
  if (m_fields.empty()) setAnswers(ok, no);
  return true;
}

// The whole text must be decimal digits: from_chars takes no sign for an unsigned number and no
// leading space, and it fails on an empty text or an overflow. A new code must lie in 1 to
// 2147483647. An existing one may be larger and keeps its low 32 bits, so "4294967297" becomes 1.
std::optional<int> ChestPasswordDialog::codeOf(const std::string& text, bool isNew) {
  uint64_t code = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), code);
  if (error != std::errc{} || end != text.data() + text.size() || text.size() > kLongest) return {};
  if (isNew && (code == 0 || code > INT32_MAX)) return {};
  return static_cast<int>(static_cast<uint32_t>(code));  // earlier clients took longer ones and cut them so
}

std::optional<int> ChestPasswordDialog::code(size_t field, bool isNew) {
  const std::string typed = text(field);
  // An empty field gives nothing and no message.
  if (typed.empty()) return {};
  const auto code = codeOf(typed, isNew);
  if (!code) replaceBox(coreText(typed.size() > kLongest ? "Chest_WrongLengthOrNull" : "Chest_WrongPass"));
  return code;
}

std::optional<int> ChestPasswordDialog::repeated(size_t field, const char* refusal) {
  // Compared as typed, so "012" and "12" differ although both would give 12. The field after this
  // one must exist, too.
  if (text(field) == text(field + 1)) return code(field, true);
  replaceBox(coreText(refusal));
  return {};
}

bool KuiLockChestVN::init() {
  return ChestPasswordDialog::init({.panel = "\\ui\\chestlock\\createlock.spr",
                                    .fields = {{110, 69}, {110, 45}},
                                    .confirm = kOk,
                                    .cancel = kCancel,
                                    .keys = {37, 14}});
}
void KuiLockChestVN::confirm() {
  autoOptions->loadOnce();
  const auto chosen = repeated(0, "Chest_DifferencePass");
  if (!chosen) return;
  ask(request::SetStoragePassword{*chosen});
  // Only an option that already holds a password is updated; an empty one stays empty.
  if (!autoOptions->text(Auto::AIPassRuongEdit).empty()) tellAutoPlay(*chosen);
  finish();
}

bool KuiChangeLockChestVN::init() {
  return ChestPasswordDialog::init({.panel = "\\ui\\chestlock\\changelockchest.spr",
                                    .fields = {{123, 74}, {123, 54}, {123, 36}},
                                    .confirm = kOk,
                                    .cancel = kCancel,
                                    .keys = {37, 14}});
}
void KuiChangeLockChestVN::confirm() {
  autoOptions->loadOnce();
  if (text(1) != text(2)) return replaceBox(coreText("DifferencePass"));
  const auto old = code(0);
  // The new code is looked at only if the old one is valid, so the player gets at most one
  // message.
  const auto chosen = old ? code(1, true) : std::nullopt;
  if (!chosen) return;
  ask(request::ChangeStoragePassword{*old, *chosen});
  if (std::atoi(autoOptions->text(Auto::AIPassRuongEdit).c_str()) == *old) tellAutoPlay(*chosen);
  finish();
}

bool KuiDelLockChestVN::init() {
  return ChestPasswordDialog::init({.panel = "\\ui\\chestlock\\dellockchest.spr",
                                    .fields = {},
                                    .confirm = "\\UI\\common\\btn_confirm_2.spr",
                                    .cancel = "\\UI\\common\\btn_cancel_2.spr",
                                    .keys = {34, 17}});
}
void KuiDelLockChestVN::confirm() {
  ask(request::SetStoragePassword{});
  finish();
}

bool KuiUnLockChestVN::init() {
  return ChestPasswordDialog::init({.panel = "\\ui\\chestlock\\unlockchest.spr",
                                    .fields = {{90, 55}},
                                    .confirm = kOk,
                                    .cancel = kCancel,
                                    .keys = {37, 14}});
}
void KuiUnLockChestVN::confirm() {
  // Taken as an existing code, so 0 and numbers above the limit for new ones are still sent.
  const auto entered = code(0);
  if (!entered) return;
  ask(request::UnlockStorage{*entered});
  finish();
}
