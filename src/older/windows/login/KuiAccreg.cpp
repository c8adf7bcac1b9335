/*
 * Lets the player register an account from a small dialog. mianLoginCallback() checks the three
 * fields and starts an attempt with the server address and port from a settings file. update()
 * then asks that attempt for its result, shows the matching text and drops it. m_attempt is the
 * only state: while it is set, a second confirmation does nothing.
 */
#include "older/windows/login/KuiAccreg.h"

#include "core/files/dataChecksum.h"
#include "core/settings/KIniFile.h"
#include "older/windows/login/Klogin_f.h"
#include "older/windows/login/KuiWarnInfo.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kPanel[] = "\\ui\\login\\registerbox.spr";
constexpr size_t kLongest = 16;

constexpr struct {
  const char* hint;
  float y;
  int letters;
} kFields[] = {
    {"input your account", 53, 16}, {"input your password", 15, 16}, {"input your epassword", -23, 16}};

constexpr std::pair<AccountRegistration::Result, const char*> kTexts[] = {
    {AccountRegistration::Unreachable, "G_ERROR_GAMESERVER_CONNECT_FAILED"},
    {AccountRegistration::NotSent, "G_ACC_REG_CAN_NOT_SEND"},
    {AccountRegistration::Silent, "G_ACC_REG_END_TIME"},
    {AccountRegistration::Failed, "G_ACC_REG_REGISTER_FAIL"},
    {AccountRegistration::Registered, "G_ACC_REG_REGISTER_SUCCESS"},
    {AccountRegistration::Exists, "G_ACC_REG_ACCOUNT_EXIST"},
    {AccountRegistration::Refused, "G_ACC_REG_REGISTER_FAIL_GM"}};

// Reads a setting and decrypts it; if that fails the result is empty.
std::string plainSetting(const KIniFile& file, const char* key) {
  char scrambled[64] = "", text[64] = "";
  file.GetString("list", key, "", scrambled, sizeof scrambled);
  return dataChecksum::SimplyDecrypt(text, scrambled) ? text : "";
}

}  // namespace

bool KuiAccreg::init() {
  if (!OlderDialog::init({.panel = kPanel})) return false;
  const Vec2 middle{panel().size().width / 2, panel().size().height / 2};
  for (size_t i = 0; i < m_fields.size(); ++i) {
    EditBox* const field = EditBox::create({200, 24});
    const TextStyle letters{.size = 16, .font = _language_FontPath};
    field->setStyle(letters);
    field->setPlaceholder(kFields[i].hint, letters);
    field->setMaxLength(kFields[i].letters);
    field->setPassword(i > 0);
    // Fields are placed from the panel's middle, 25 to the right and 38 apart: 53, 15 and -23.
    // Each index needs its own row in kFields.
    m_fields[i] = panel().add(field, middle + Vec2{25, kFields[i].y}, 1);
  }
  m_fields.back()->whenConfirmed([this] { mianLoginCallback(); });
  addButton("\\ui\\common\\btn_confirm_1.spr", middle - Vec2{60, 80}, [this] { mianLoginCallback(); });
  addButton("\\ui\\common\\btn_cancel_1.spr", middle - Vec2{-60, 80}, [this] { buttonCallBackFunc(); });
  startUpdates();
  return true;
}

void KuiAccreg::say(const char* key) {
  // The message shown before goes first, so tag 57 belongs to one message at a time.
  removeChild(57);
  addChild(KuiWarnInfo::ccMessageBox_new(coreText(key), "", KuiWarnInfo::ClosesOnTouch, 0, 0), 5, 57);
}

void KuiAccreg::mianLoginCallback() {
  if (m_attempt) return;
  for (const WeakPtr<EditBox>& field : m_fields) {
    const std::string text = field->text();
    if (text.empty() || text.size() > kLongest) return say("G_LOGIN_INVALID_MIN");
    // The ASCII test comes first because isalnum depends on the locale for higher bytes. Letters
    // and digits pass; a space or an accented letter does not.
    const bool isGood =
        std::ranges::all_of(text, [](unsigned char c) { return c < 0x80 && std::isalnum(c); });
    if (!isGood) return say("G_LOGIN_INVALID_STRING");
  }
  KIniFile file;
  file.Load("\\data\\paklist.ini");
  m_attempt.emplace(plainSetting(file, "accinfo"),
                    static_cast<uint16_t>(std::atoi(plainSetting(file, "accpint").c_str())),
                    m_fields[0]->text(), m_fields[1]->text(), m_fields[2]->text());
  say("G_ACC_REG_CAN_SEND_SUCCES");
}

void KuiAccreg::update(float) {
  // Empty while there is no attempt or it is still running.
  const auto result = m_attempt ? m_attempt->result() : std::nullopt;
  if (!result) return;
  // The result is a copy, so the attempt can go now, which lets the player confirm again after a
  // failure.
  m_attempt.reset();
  for (const auto& [kind, key] : kTexts)
    if (kind == *result) say(key);
  if (*result == AccountRegistration::Registered) buttonCallBackFunc();
}
