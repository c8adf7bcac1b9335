/*
 * Collects an account name and two passwords, checks them and hands them to an
 * AccountRegistration. While `m_attempt` holds one, `update` polls it for a result, shows the
 * matching text and clears it for the next try. Messages share one child tag, so a later one
 * replaces an earlier one.
 */
#include "older/windows/unused/KuiAccreg.h"

#include "core/files/dataChecksum.h"
#include "core/settings/KIniFile.h"
#include "older/windows/login/Klogin_f.h"
#include "older/windows/login/KuiWarnInfo.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using namespace panelSize;

constexpr char kPanel[] = "\\ui\\login\\registerbox.spr";
constexpr size_t kLongest = 16;

constexpr struct {
  const char* hint;
  PanelPlace at;
  float letters;
} kFields[] = {{"input your account", {W / 2 + 16, 135}, 15},
               {"input your password", {W / 2 + 16, 100}, 16},
               {"input your epassword", {W / 2 + 16, 65}, 16}};
constexpr float kBeside = 5, kBelow = 7;  // the keys

constexpr std::pair<AccountRegistration::Result, const char*> kTexts[] = {
    {AccountRegistration::Unreachable, "G_ERROR_GAMESERVER_CONNECT_FAILED"},
    {AccountRegistration::NotSent, "G_ACC_REG_CAN_NOT_SEND"},
    {AccountRegistration::Silent, "G_ACC_REG_END_TIME"},
    {AccountRegistration::Failed, "G_ACC_REG_REGISTER_FAIL"},
    {AccountRegistration::Registered, "G_ACC_REG_REGISTER_SUCCESS"},
    {AccountRegistration::Exists, "G_ACC_REG_ACCOUNT_EXIST"},
    {AccountRegistration::Refused, "G_ACC_REG_REGISTER_FAIL_GM"}};

// Gives "" when decryption fails, so a caller needs no check of its own.
std::string plainSetting(const KIniFile& file, const char* key) {
  char scrambled[64] = "", text[64] = "";
  file.GetString("list", key, "", scrambled, sizeof scrambled);
  return dataChecksum::SimplyDecrypt(text, scrambled) ? text : "";
}

}  // namespace

bool KuiAccreg::init() {
  if (!OlderDialog::init({.panel = kPanel, .shade = {112, 128, 144, 150}, .anchor = {0.5f, 1}})) return false;
  for (size_t i = 0; i < m_fields.size(); ++i) {
    EditBox* const field = EditBox::create({200, 24});
    const TextStyle letters{.size = kFields[i].letters, .font = _language_FontPath};
    field->setStyle(letters);
    field->setPlaceholder(kFields[i].hint, letters);
    field->setMaxLength(kLongest);
    // Only the account, field 0, is shown in clear letters.
    field->setPassword(i > 0);
    m_fields[i] = panel().add(field, kFields[i].at.on(panel().size()), 5);
  }
  m_fields.back()->whenConfirmed([this] { mianLoginCallback(); });
  Button* const confirm = addButton(kPlainSkin.logIn, {}, [this] { mianLoginCallback(); }, {.pressed = 2});
  Button* const cancel =
      addButton(kPlainSkin.cancelLogin, {}, [this] { buttonCallBackFunc(); }, {.pressed = 2});
  // `left` is the edge where the next key begins. Two keys 80 wide get their centres at 45 and
  // 130; a key that is null leaves no gap.
  float left = kBeside;
  for (Button* const key : {confirm, cancel}) {
    if (!key) continue;
    key->setPosition({left + key->size().width / 2, kBelow + key->size().height / 2});
    left += key->size().width + kBeside;
  }
  startUpdates();
  return true;
}

void KuiAccreg::say(const std::string& text) {
  removeChild(57);
  addChild(KuiWarnInfo::ccMessageBox_new(text, "", KuiWarnInfo::ClosesOnTouch, 0, 0), 5, 57);
}

void KuiAccreg::mianLoginCallback() {
  // Further clicks are ignored while a registration runs, so it is neither replaced nor sent
  // twice.
  if (m_attempt) return;
  for (const WeakPtr<EditBox>& field : m_fields) {
    const std::string text = field->text();
    const bool fits = !text.empty() && text.size() <= kLongest;
    // The first unfit field gets the focus and ends the check. "ab_1" has a good length but a
    // wrong sign, so it gets the text for invalid strings; an empty field gets the one for the
    // length. The test against 0x80 keeps out bytes of non-ASCII letters whatever the locale.
    const bool isGood =
        std::ranges::all_of(text, [](unsigned char c) { return c < 0x80 && std::isalnum(c); });
    if (fits && isGood) continue;
    field->beginEditing();
    return say(coreText(fits ? "G_LOGIN_INVALID_STRING" : "G_LOGIN_INVALID_MIN"));
  }
  KIniFile file;
  file.Load("\\data\\paklist.ini");
  // `atoi` turns an empty port setting into 0. The fields are read here, after all three have
  // passed.
  m_attempt.emplace(plainSetting(file, "accinfo"),
                    static_cast<uint16_t>(std::atoi(plainSetting(file, "accpint").c_str())),
                    m_fields[0]->text(), m_fields[1]->text(), m_fields[2]->text());
  say("Đang kết nối đến máy chủ");
}

void KuiAccreg::update(float) {
  const auto result = m_attempt ? m_attempt->result() : std::nullopt;
  // No attempt, or one without an outcome yet: look again at the next update.
  if (!result) return;
  // `result` is a copy, so it outlives the attempt. The reset lets the player try again after a
  // failure.
  m_attempt.reset();
  for (const auto& [kind, key] : kTexts)
    if (kind == *result) say(coreText(key));
  // Success runs the same handler as the cancel key; after other results the form keeps its
  // entries for another try.
  if (*result == AccountRegistration::Registered) buttonCallBackFunc();
}
