// From the server list to the character list, with and without server faults.
#include "sandbox/realm/Bytes.h"
#include "sandbox/tour/Steps.h"

namespace tour {
namespace {

// Logs in again and again, first with a realm that behaves, then with a web service, a login
// server and a gateway that refuse, stall, break off or send garbage. An order sets the fault, a
// tap starts the login, and the status line shows how the client takes it. The message counts
// prove that nothing is sent twice, and respondsToTouch that the screen isn't blocked meanwhile.
// The first fault of a troubles scenario is set by its commands, later ones by the functions
// themselves.
constexpr char kConnecting[] = "Đang kết nối tới Máy Chủ...", kAccepted[] = "Đăng nhập Thành Công!";
constexpr char kNoConnection[] = "Không thể kết nối tới Máy Chủ!";

// Toggles the eye beside the password twice, while the status line stays unchanged.
bool respondsToTouch(Player& player, const std::string& status) {
  // The password must be in the form and hidden at the start, and is hidden again at the end. A
  // blocked screen would miss a tap, and one of the pictures or the password wouldn't show.
  player.tap("view.png");
  const bool shown = player.sees(kPassword);
  player.tap("hide.png");
  return shown && player.sees("view.png") && player.sees(status);
}

void login(Player& player) {
  player.see(kServerList);
  player.tap("Hoa Sen");
  player.checkpoint("server list", "Đang bảo trì");
  player.tap("Xác nhận");
  player.checkpoint("chosen server", kChosenServer);
  fillForm(player, "lukhach");
  player.checkpoint("login", "lukhach");
  player.tap("view.png");
  player.input.pressReturn();  // the eye leaves the cursor in the password
  player.see(kCharacterList);
  player.checkpoint("character list", "Tên: TiêuPhongVân");

  player.tap("UI/denglu/denglu_btn_back.png");
  fillForm(player, "lukhach", "quenroi");
  player.tap("Đăng nhập");
  player.checkpoint("wrong password", "Sai tài khoản hoặc mật khẩu!");
  player.closeBox();

  // The form still holds the wrong password; the saved one is used.
  player.tap("Quay lại");
  player.tap("Vào Game");
  player.see(kCharacterList);
  // Three logins: by the return key, with the wrong password and with the saved account. The wrong
  // password ends at the login server, so the gateway is asked only twice.
  player.check("the remembered account logs in; nothing is sent twice",
               player.count("login") == 3 && player.count("gateway") == 2);

  // Reads the settings file itself and looks for both texts as they were typed.
  const std::string kept = realm::readFile(player.folder() / "accinfo.ini");
  player.check("the account is kept in the settings, its password isn't",
               kept.find("lukhach") != std::string::npos && kept.find(kPassword) == std::string::npos);
}

const Scenario kLogin{
    20, "login", {{login, {"character lukhach TiêuPhongVân", "character lukhach LâmPhiVũ"}}}, Needs::Network};

// ---- The web service

void noServerList(Player& player) {
  player.checkpoint("server list is refused", "Không thể tải danh sách máy chủ!");
  const std::pair<const char*, const char*> cases[] = {
      {"servers garbage", "Lỗi định dạng dữ liệu máy chủ!"},
      {"servers cut", "Không thể tải danh sách máy chủ!"},
      {"servers slow 1000", "Hoa Sen"},
  };
  // "servers slow" has to stay last: it ends with the list open, from which a server is chosen
  // after the loop.
  for (const auto& [order, seen] : cases) {
    player.tell(order);
    // The order comes first, because closing and reopening the list makes the client ask the web
    // service again.
    player.tap("Hủy");
    player.tap("Chưa chọn máy chủ");
    player.see(seen);
    // The test is the see above; this only records the case under the name of its order.
    player.check(order, true);
  }
  chooseServer(player, "Tùng Bách");
  fillForm(player, "an");
  player.tap("Đăng nhập");
  player.checkpoint("server under maintenance", "Máy chủ đang khởi động");
  player.closeBox();
  player.tap("Quay lại");
  player.tap(kChosenServer);
  chooseServer(player);
}

void silentWeb(Player& player) {
  fillForm(player, "an");
  player.tap("Đăng nhập");
  player.see(kNoCharacters);
  // The web service never answers, yet the login goes on: the clock shows that the client did
  // wait, the count that it then logged in once.
  player.check("a silent web service holds the login up for 8 s only",
               player.seconds() >= 8 && player.count("login") == 1);
}

void forcedUpdate(Player& player) { player.checkpoint("forced update", "Đã có phiên bản mới"); }

// Each part sets its own fault. The second starts from fresh counts because it expects exactly one
// login, and the third first ends the silence of the second.
const Scenario kWeb{50,
                    "web-troubles",
                    {
                        {noServerList, {"servers refuse"}},
                        {silentWeb, {"recount", "servers silent"}},
                        {forcedUpdate, {"behave", "forced-update on"}},
                    },
                    Needs::Network};

// ---- The login server

void logInAgain(Player& player, const std::string& order) {
  // Needs the filled login form on the screen. The old fault is cleared before the new one is set,
  // as "behave" would undo that as well, and the tap comes last so that it meets the new fault and
  // fresh counts.
  player.tell("behave");
  player.tell("recount");
  player.tell(order);
  player.tap("Đăng nhập");
}

void loginServer(Player& player) {
  logIn(player, "an");
  player.checkpoint("login server can't be reached", kNoConnection);

  // Both outlive the loop, so the checks judge its last try: the first in which the screen
  // answered, or else the third.
  bool answers = false;
  float took = 0;
  for (int tries = 0; tries < 3 && !answers; ++tries) {  // a busy machine may need the 5 s for two taps
    const float began = player.seconds();
    logInAgain(player, "login-listener stalled");
    player.see(kConnecting);
    player.input.wait(0.3f);
    answers = respondsToTouch(player, kConnecting);
    player.see(kNoConnection);
    // The time runs from before the tap and so includes a little more than the client's own wait.
    // It's good for a lower bound only.
    took = player.seconds() - began;
  }
  player.check("the screen answers while connecting hangs", answers);
  player.check("connecting is given up after 5 s", took >= 5);

  logInAgain(player, "login refuse 9");
  player.checkpoint("server is full", "Máy chủ đã đầy");
  player.closeBox();

  const std::pair<std::string, const char*> faults[] = {
      {"silent", kConnecting}, {"cut", "Máy chủ đăng nhập đã đóng kết nối."}, {"garbage", kConnecting}};
  for (const auto& [fault, status] : faults) {
    logInAgain(player, "login " + fault);
    player.waitFor("login", 1);
    // A second message, if the client sent one, gets a second to arrive before the counts are
    // compared.
    player.input.wait(1);
    player.check("login " + fault + ": the screen answers, nothing is sent twice",
                 respondsToTouch(player, status) && player.count("hello") == 1 && player.count("login") == 1);
  }

  logInAgain(player, "login slow 1500");
  // Told after logInAgain, whose "behave" would cancel it. The slow answer of the login server
  // leaves time for the order to arrive before the client turns to the gateway.
  player.tell("gateway slow 1500");
  player.see(kNoCharacters);
  player.check("slow servers let the player in", player.count("login") == 1 && player.count("gateway") == 1);
}

const Scenario kLoginServer{51, "login-troubles", {{loginServer, {"login-listener closed"}}}, Needs::Network};

// ---- The gateway

void gateway(Player& player) {
  logIn(player, "an");
  player.checkpoint("gateway can't be reached", "Lỗi kết nối máy chủ trò chơi!");

  logInAgain(player, "gateway refuse 15");
  player.checkpoint("gateway refuses", "Đăng nhập thất bại! Mã lỗi: 15");
  player.closeBox();

  // Declared outside the loop because the check for 20 s needs the start of the last round.
  // "silent" must therefore stay last.
  float began = 0;
  for (const std::string fault : {"cut", "garbage", "silent"}) {
    began = player.seconds();
    logInAgain(player, "gateway " + fault);
    player.waitFor("gateway", 1);
    player.input.wait(1);
    // The login server has accepted by now, so its success message is the status that must stay
    // while the gateway misbehaves.
    player.check("gateway " + fault + ": the screen answers, nothing is sent twice",
                 respondsToTouch(player, kAccepted) && player.count("gateway") == 1);
  }
  player.checkpoint("gateway stays silent", "Máy chủ không phản hồi. Vui lòng đăng nhập lại.");
  player.check("it is given up after 20 s", player.seconds() - began >= 20 && player.count("gateway") == 1);
  player.closeBox();

  logInAgain(player, "gateway flood 1000");
  player.see(kNoCharacters);
  player.check("the next login gets in, through a flood of messages", player.count("gateway") == 1);
}

const Scenario kGateway{52, "gateway-troubles", {{gateway, {"gateway-listener closed"}}}, Needs::Network};

}  // namespace
}  // namespace tour
