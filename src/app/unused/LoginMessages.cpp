/*
 * Handles the messages of the login and of the character selection, each group through its own
 * handler table. Login errors become a message box, a notification, a stored text or the step to
 * character creation. Both tables write g_JpegPassport, so the latest message that carries a
 * passport replaces the earlier one. g_pszLoginErrorMessage is reset by every login message and
 * thus describes the latest one at most.
 */
#include "app/unused/MessagePump.h"
#include "core/Singleton.h"
#include "gui/ZELGameGuiManager.h"
#include "login/ZELCreateRoleScene.h"
#include "model/EventNames.h"
#include "model/countries/CCountry.h"
#include "net/CGameState.h"
#include "protocol/Characters.h"
#include "protocol/Handlers.h"
#include "protocol/Login.h"
#include "protocol/PumpMessages.h"

const char* g_pszLoginErrorMessage = nullptr;
std::vector<uint8_t> g_JpegPassport;

CreateRoleManager& GetCreateRoleManager() { return singleton<CreateRoleManager>(); }

namespace {

// The index is the code in the server's message, so the order must stay and new texts belong at
// the end.
constexpr const char* kLoginErrors[] = {
    "Lỗi hệ thống (Unknown)",
    "Phiên bản quá cũ, vui lòng cập nhật Client",
    "Lỗi xác thực (UUID)",
    "Lỗi kết nối Cơ sở dữ liệu",
    "Mật khẩu không chính xác",
    "Thay đổi mật khẩu thành công",
    "Tài khoản đang được sử dụng",
    "Tài khoản đang bị khóa",
    "Cổng đăng nhập đang bảo trì",
    "Số lượng người chơi đã đạt giới hạn",
    "Tài khoản đã tồn tại trên hệ thống",
    "Đăng ký tài khoản thành công",
    "Tên nhân vật đã được sử dụng",
    "Tài khoản không tồn tại trên máy chủ",
    "Tên tài khoản đã tồn tại",
    "Kết nối tới máy chủ quá hạn (Timeout)",
    "Giao dịch thanh toán thất bại",
    "Mã kiểm tra (Captcha) không chính xác",
    "Tài khoản đã bị khóa",
    "Tài khoản đang chờ kích hoạt email/sdt",
    "Khu vực này chỉ dành cho tài khoản cũ",
};
// Names just the codes that showLoginError treats specially. Each value is also an index into
// kLoginErrors.
enum LoginError : uint8_t {
  OldVersion = 1,
  PasswordChanged = 5,
  AccountExists = 10,
  Registered = 11,
  NameTaken = 12,
  NoCharacter = 13,
  Locked = 18,
  NotActivated = 19,
  OldAccountsOnly = 20,
};

void keepPassport(const Message& message, size_t offset, size_t size) {
  const auto bytes = message.list<uint8_t>(offset, size);
  g_JpegPassport.assign(bytes.begin(), bytes.end());
}

void showLoginError(const stLoginFailUserCmd& failure) {
  // A code beyond the table, such as 21, becomes 0 and gets the general text.
  const uint8_t code = failure.code < std::size(kLoginErrors) ? failure.code : 0;
  const char* const text = kLoginErrors[code];
  switch (code) {
    case OldVersion: ZELGameGuiManager::getInstance()->AddMessageBox(text); break;
    case NoCharacter: CreateRole(); break;
    case PasswordChanged:
    case AccountExists:
    case Registered:
    case NameTaken:
    case Locked:
    case NotActivated:
    case OldAccountsOnly: showNotification(text); break;
    default:
      // During kLoggingIn the text is only stored; in other phases it is shown as well. The
      // pointer stays valid because the texts are literals.
      g_pszLoginErrorMessage = text;
      if (GetGameState().m_nPhase != CGameState::kLoggingIn) showNotification(text);
  }
}

const Handler kLoginHandlers[] = {
    on<stLoginFailUserCmd>(showLoginError),
    on<LoginPassport>([](const LoginPassport& passport, const Message& message) {
      keepPassport(message, sizeof passport, passport.size);
    }),
    on<stCountryInfoUserCmd>([](const stCountryInfoUserCmd&, const Message& message) {
      CCountry::Singleton->SetCountryList(message);
      app().events.emit(events::kRefreshCountryNames);
    }),
};

void takeCharacterList(const stCharListUserCmd& list, const Message& message) {
  logLine(LogLevel::Debug, "login", "Đã nhận danh sách nhân vật từ máy chủ!");
  // A character list that arrives during the game takes the client back to the login phase. Other
  // phases stay as they are.
  if (GetGameState().m_nPhase == CGameState::kInGame) GetGameState().m_nPhase = CGameState::kLoggingIn;
  // Despite its name, `reserved` is the length of the passport that follows the fixed part.
  keepPassport(message, sizeof list, list.reserved);
}

void takeNameCheck(const stCheckCharNameUserCmd& check) {
  // Other results neither set the flag nor show anything.
  if (check.result != 1 && check.result != 2) return;
  GetCreateRoleManager().nameRefused = true;
  showNotification(check.result == 1 ? "Tên nhân vật trùng lặp!" : "Tên nhân vật không hợp lệ!");
}

const Handler kSelectHandlers[] = {
    on<stCharListUserCmd>(takeCharacterList),
    on<stCheckCharNameUserCmd>(takeNameCheck),
    on<WrongNumberPassword>([](const WrongNumberPassword&) { showNotification("Sai mật khẩu số!"); }),
};

}  // namespace

bool ParseLoginMessage(const Message& message) {
  // Must come before the dispatch, because a handler may set the text anew.
  g_pszLoginErrorMessage = nullptr;
  return dispatch(kLoginHandlers, message) || hasParameterIn(message, NoEffect::kLogon);
}

bool ParseSelectMessage(const Message& message) { return dispatch(kSelectHandlers, message); }
