// The way into the older game, in both editions.
#include "sandbox/realm/Bytes.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Plays the way into the game from the start screen, first smoothly and then with refusals,
// silence and lost connections. tell orders a fault from the realm just before the tap that is to
// meet it, and "behave" ends a lasting one before the next case. Steps of a scenario can build on
// each other: the character made in characters is the one that deletes removes. Two clients on one
// account, and connections lost in the world or while it loads, have scenarios of their own.
void start(Player& player) {
  player.checkpoint("start screen", "Số hiệu phiên bản: 1");
  player.tap("options");
  player.checkpoint("options", "Nhạc nền");
  player.tap("Đóng lại");
  player.tap("sign up");
  player.checkpoint("how accounts are made", "bằng một tên mới");
  player.tap("bằng một tên mới");
  player.tap(older::kStart);
  player.checkpoint("servers", "Hoa Sen");
  player.tap("Trúc Xanh");
  player.see(older::kLogIn);
  older::fillForm(player, "veteran", "demo");
  player.checkpoint("account", older::kLogIn);
  player.tap(older::kLogIn);
  player.checkpoint("characters", "PhongVân");
  player.tap(older::kConfirm);
  player.checkpoint("loading", "loading...");
  player.checkpoint("world", "FPS");
  const std::string kept = realm::readFile(player.folder() / "accinfo.ini");
  // Asking for the name as well as for the missing password keeps an empty file from passing.
  player.check("the account is kept in the settings, its password isn't",
               kept.find("veteran") != std::string::npos && kept.find("demo") == std::string::npos);
}

const Scenario kLogin{600, "older-login", {{.play = start, .game = Game::Older}}, Needs::Update};

// ---- Characters

void characters(Player& player) {
  // This account must begin without characters. The one made below is what deletes expects to
  // find.
  older::logIn(player, "moitaikhoan", "matkhau");
  player.checkpoint("no character yet", "Chưa có nhân vật nào");
  player.tap(older::kCreate);
  player.checkpoint("birthplace", "Làng Trúc");
  player.tap(older::kCancel);
  player.see("Chưa có nhân vật nào");
  player.tap(older::kCreate);
  player.tap("Bến Sông");
  player.tap(older::kConfirm);
  player.see("role name");
  player.tap("element 3");
  // Each refusal leaves the form open, so only the name is filled in again: first one that is too
  // short, then one that another character has, then one that is accepted.
  player.fill("role name", "Lâm");
  player.tap(older::kConfirm);
  player.checkpoint("the name is too short", "quá ngắn");
  player.tap("quá ngắn");
  player.fill("role name", "PhongVân");
  player.tap(older::kConfirm);
  player.checkpoint("the name is taken", "có thể đã có người dùng");
  player.tap("có thể đã có người dùng");
  player.fill("role name", "Lâm Phong Vũ");
  player.picture("new character");
  player.tap(older::kConfirm);
  player.checkpoint("the new character is in town", "FPS");
  player.checkpoint("where the game begins", "Trưởng làng ở giữa quảng trường");
}

void deletes(Player& player) {
  older::logIn(player, "moitaikhoan", "matkhau");
  player.checkpoint("it is in the list", "Lâm Phong Vũ");
  player.tap(older::kErase);
  player.fill("second password", "123456");
  player.picture("second password");
  player.tap("delete");
  // The request must have reached the realm before its answer is looked for.
  player.waitFor("older-delete", 1);
  player.checkpoint("the deletion is asked for", "Đã gửi yêu cầu xóa Lâm Phong Vũ");
  player.tap("Đã gửi yêu cầu");
  player.tap(older::kCancel);
  // Logging in again fetches a new list, so the check sees what the realm holds and not what this
  // screen had before.
  older::logIn(player, "moitaikhoan", "matkhau");
  player.checkpoint("the list is without the deleted one", "Chưa có nhân vật nào");
}

const Scenario kCharacters{
    601,
    "older-characters",
    {{.play = characters, .game = Game::Older}, {.play = deletes, .game = Game::Older}}};

// ---- Troubles

void troubles(Player& player) {
  older::chooseServer(player);
  older::fillForm(player, "veteran", "sai");
  player.tap(older::kLogIn);
  player.checkpoint("wrong password", "không đúng");
  player.tap("không đúng");

  // The form still holds the wrong password, yet the answer must be the frozen account: the realm
  // refuses as it was told.
  player.tell("older-login refuse 11");
  player.tap(older::kLogIn);
  player.checkpoint("frozen account", "đóng băng");
  player.tap("đóng băng");
  player.tell("behave");

  older::fillForm(player, "veteran", "demo");
  player.tap(older::kLogIn);
  player.see(older::kErase);
  // Told only when the list of characters is in sight, so that the login itself succeeds and the
  // refusal meets the choice.
  player.tell("older-choose refuse 3");
  player.tap(older::kConfirm);
  player.checkpoint("full server", "đã đầy");
  player.closeBox();
  player.see(older::kStart);

  player.tell("behave");
  older::logIn(player, "veteran");
  player.tell("older-choose refuse 2");
  player.tap(older::kConfirm);
  player.checkpoint("server is off", "bảo trì");
  player.closeBox();

  player.tell("behave");
  // Now the connection itself fails, when a server is tapped. The list of servers stays, so the
  // next case can tap the same one.
  player.tell("older-login-listener closed");
  player.tap(older::kStart);
  player.tap("Trúc Xanh");
  player.checkpoint("no account server", "Không thể kết nối");
  player.tap("Không thể kết nối");
  player.tell("behave");

  player.tap("Trúc Xanh");
  player.see(older::kLogIn);
  // Lost while the form is open: nothing is said about it, and the login must connect again by
  // itself. On the list of characters below, the same loss must be reported.
  player.tell("drop");
  older::fillForm(player, "veteran", "demo");
  player.tap(older::kLogIn);
  player.checkpoint("logged in although the line was lost while typing", "PhongVân");
  player.tell("drop");
  player.checkpoint("lost while choosing", "Không thể kết nối");
  player.closeBox();

  older::logIn(player, "veteran");
  player.tap(older::kCreate);
  player.see("Bến Sông");
  player.tell("drop");
  player.tap(older::kConfirm);
  player.checkpoint("lost while creating a character", "Không thể kết nối");
  player.closeBox();
  player.see(older::kStart);

  older::chooseServer(player);
  older::fillForm(player, "veteran", "demo");
  player.tell("older-login silent");
  player.tap(older::kLogIn);
  // Both texts are needed: the first shows that the client waits for an answer, the second that it
  // gives up by itself.
  player.checkpoint("logging in", "Đang đăng nhập");
  player.checkpoint("silent server", "hết thời gian");
  player.tap("hết thời gian");
  player.tell("behave");
  // The form has kept the account, so it is sent again as it stands.
  player.tap(older::kLogIn);
  player.see(older::kErase);
  // Here the login and the choice go through, and the refusal comes only from the last step,
  // entering the game.
  player.tell("older-enter refuse");
  player.tap(older::kConfirm);
  player.checkpoint("refused by the game server", "Phiên bản đã cũ");
  player.closeBox();
  player.tell("behave");

  older::logIn(player, "veteran");
  older::enter(player);
  player.check("after all troubles the world opens", true);
}

// The account is in the game already.
void isThrownOut(Player& player) {
  // The line in the chat is also the signal for comesToo, which waits for it so as not to log in
  // before the first client is in the world.
  older::say(player, "Đã vào trấn");
  // Three choices: his own on the way in, the one of comesToo that is refused, and the one that
  // succeeds.
  player.waitFor("older-choose", 3);
  player.checkpoint("thrown out by the second login", "vừa được đăng nhập ở nơi khác");
  player.closeBox();
  player.see(older::kStart);
}

void comesToo(Player& player) {
  player.waitFor("older-say", 1);
  older::logIn(player, "veteran");
  // Limited to one refusal, so the second try below goes through without "behave".
  player.tell("older-choose refuse 1 times 1");
  player.tap(older::kConfirm);
  player.checkpoint("the account is in use", "ở nơi khác");
  player.closeBox();
  older::logIn(player, "veteran");
  older::enter(player);
  player.check("the second login ends the first", true);
}

const Scenario kTwice{
    605,
    "older-login-twice",
    {older::inTown(isThrownOut), {.play = comesToo, .player = 2, .alongside = true, .game = Game::Older}}};

const Scenario kTroubles{
    602, "older-login-troubles", {{.play = troubles, .game = Game::Older}}, Needs::Network};

void relink(Player& player) {
  player.tell("drop");
  // The first entry was the one that brought him to town, so the second is the one after the loss.
  player.waitFor("older-enter", 2);
  player.waitUntilGone("Thoát");
  player.checkpoint("back in the world after a lost connection", "FPS");
  older::say(player, "Đã trở lại");
  // The line comes back with the speaker's name before it, which his own typing couldn't show.
  player.see("PhongVân: Đã trở lại");
  player.check("the chat works again", true);
}

void loses(Player& player) {
  older::logIn(player, "veteran");
  player.tap(older::kConfirm);
  player.see("loading...");
  // The drop must fall between the first entry and the opened world, which is why the steps are
  // taken singly here and not with older::enter.
  player.waitFor("older-enter", 1);
  player.tell("drop");
  player.waitFor("older-enter", 2);
  player.waitUntilGone("Thoát");
  player.checkpoint("in the world although the connection was lost while loading", "FPS");
}

const Scenario kLoses{606, "older-lost-loading", {{.play = loses, .game = Game::Older}}};

const Scenario kRelink{604, "older-relink", {older::inTown(relink)}};

}  // namespace
}  // namespace tour
