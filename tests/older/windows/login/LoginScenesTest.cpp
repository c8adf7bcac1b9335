// What the scenes of the older login send, byte by byte, and what they accept.
#include <gtest/gtest.h>

#include "core/files/dataChecksum.h"
#include "core/settings/KIniFile.h"
#include "core/settings/Settings.h"
#include "engine/widget/Finder.h"
#include "login/Account.h"
#include "net/Peer.h"
#include "net/Waiting.h"
#include "older/windows/OlderPictures.h"
#include "older/windows/login/Klogin.h"
#include "older/windows/login/KuiSelPlayer_new.h"
#include "older/windows/login/KuiSelserver.h"
#include "older/windows/login/OlderClient.h"
#include "older/windows/login/OlderLogin.h"
#include "older/windows/login/RedirectedClient.h"
#include "older/windows/vn/login/KuiNewPlayerVN.h"
#include "older/windows/vn/login/KuiSelserverVN.h"
#include "older/world/shell/Core.h"

namespace {

// Gives each test a local server with a client connected to it and sets the globals that the login
// scenes read. What a scene sends can then be read back with heard.
struct LoginScenes : testing::Test, OlderClient {
  LoginScenes() {
    // Both ends need the same cipher and key, or the bytes that arrive couldn't be compared with
    // plain ones.
    server.reads = server.writes = Peer::kRc5;
    server.rc5Key = settings().connectionKey;
    EXPECT_TRUE(connection.FsGameServerConnectTo("127.0.0.1", server.port()));
    server.accept();
    // The connection was made here and not by a scene, so the flag has to be set by hand.
    m_bIsClientConnecting = 1;
    m_ClientChoices.nServer = 2;
    m_nNumRole = 0;
  }
  ~LoginScenes() override {
    {
      // Taken and released at once, only to wait for an attempt to connect that still holds it.
      const std::lock_guard attempt(connection.m_ConnectTurn);
    }  // ends before its client does
    // Restored before the members are destroyed, else nAcclient would point to a dead connection.
    nAcclient = previous;
    m_bIsClientConnecting = 0;
    m_nNumRole = 0;
  }
  // If no frame arrives the text is empty, so a missing request shows up as a failed comparison.
  std::string heard() { return server.receive().value_or(Peer::Frame{}).body; }
  // The account's field takes the typing from the start, but the one for the password has to be
  // tapped first.
  void logIn() {
    fakeSprite("\\ui\\login\\loginbox.spr", {400, 200});
    app().scenes.replace(Klogin::scene());
    player.run(1);
    player.type("lan");
    player.tap(*engine::findOnScreen("password"));
    player.type("abc");
    player.pressReturn();
  }

  Peer server;
  CGameClient connection{2, 2, 262144, 8192, 0};
  CGameClient* const previous = std::exchange(nAcclient, &connection);  // an earlier test's
};

// Makes members of either edition's scene reachable and replaces the typed name, so that names can
// be checked without a field or a keyboard.
template <class Edition>
struct NamingOf : Edition {
  using Edition::chooseSex, Edition::m_name, Edition::m_series;
  std::string typed;
  std::string typedName() const override { return typed; }
  std::string checked(const std::string& name) {
    typed = name;
    // The base depends on the template parameter, so checkedName is found only through this.
    return this->checkedName();
  }
};
using Naming = NamingOf<KuiNewPlayerVN>;

TEST_F(LoginScenes, CreatesACharacter) {
  nNativePlaceId = 7;
  Naming* const scene = make<Naming>();
  show(scene);
  scene->mSellistCallBack(2);  // water has women only
  scene->m_name = "TieuLong";
  ASSERT_TRUE(scene->CreateRole());
  // The length of 27 is given because the text holds zero bytes and would otherwise end at the
  // first. The 7 of nNativePlaceId stands before the name as two bytes, the low one first.
  EXPECT_EQ(heard().substr(0, 27),
            std::string("\x45\x0D\0\0\0\0\0\0\0\0\x02\0\0\0\x01\x02\x07\0TieuLong\0", 27));
  EXPECT_FALSE(scene->CreateRole()) << "it waits for the answer";
  const auto isSaid = [] { return engine::findOnScreen("Đang tạo nhân vật...") != nullptr; };
  // The message is tapped away before the second press, so that finding it again means it was
  // shown anew.
  player.run(1);
  player.tap(Vec2{20, 20});
  player.run(1);
  EXPECT_FALSE(isSaid());
  scene->mainEnterCallback();
  EXPECT_TRUE(isSaid()) << "who presses again learns that it goes on";

  // The last byte tells the outcome: 1 for a character that was created, 0 in the test of the
  // taken name.
  const std::string created = "\x9D" + std::string(64, '\0') + '\1';
  scene->AcceptNetMsg(Message(created.data(), created.size()));
  EXPECT_EQ(m_nNumRole, 1);
  EXPECT_TRUE(m_RoleList[0].isWoman) << "her portrait";
  KIniFile kept;
  ASSERT_TRUE(kept.Load("accinfo.ini"));
  EXPECT_STREQ(kept.FindValue("info", "role"), "TieuLong") << "a reconnect enters with the new character";

  GameServerNotice notice{.assigned = 1};
  // It differs from the listed TieuLong in the case of one letter, so the search in the list must
  // not depend on it.
  setRawText(notice.role, std::string("Tieulong"));  // as the server has corrected it
  setRawText(notice.account, olderLogin::GetAccountPassword().name);
  olderLogin::HandOver handOver;
  handOver.begin(notice, true);
  EXPECT_STREQ(m_ClientChoices.szRoleName, "Tieulong") << "and finds her in the list";
  // The hand-over goes on in steps, so update is asked again until it has a result.
  EXPECT_TRUE(soon([&] { return handOver.update().has_value(); }));
  // The test disposes of the client that is left. The pointer is cleared before the object goes,
  // so it never points to a deleted one.
  delete std::exchange(g_pClient, nullptr);
}

TEST_F(LoginScenes, ARefusedVersionIsNamedAlsoWithoutTheAccount) {
  Klogin* const scene = make<Klogin>();
  show(scene);
  scene->ProcessAccountLoginResponse(AccountReply{.result = AccountReply::WrongVersion});
  EXPECT_EQ(player.boxes, std::vector<std::string>{"G_TEXT_WRONG_VERSION"});
}

TEST_F(LoginScenes, TheKeysKeepTheirPlacesWhateverTheirSize) {
  fakeSprite("\\ui\\login\\loginbox.spr", {400, 200});
  // A layout that set the keys side by side by their width couldn't give a distance of 150 for
  // both sizes.
  for (const float width : {60.f, 140.f}) {
    fakeSprite(kPlainSkin.logIn, {width, 30});
    fakeSprite(kPlainSkin.cancelLogin, {width, 30});
    show(make<Klogin>());
    player.frame();
    const Node *const logIn = engine::findOnScreen("log in"), *const cancel = engine::findOnScreen("cancel");
    ASSERT_TRUE(logIn && cancel) << width;
    EXPECT_EQ(cancel->position() - logIn->position(), Vec2(150, 0)) << width;
  }
}

TEST_F(LoginScenes, WhoHasNoCharacterIsToldSo) {
  show(make<KuiSelPlayer_new>());
  player.frame();
  EXPECT_TRUE(engine::findOnScreen("Chưa có nhân vật")) << engine::textsOnScreen();
}

TEST_F(LoginScenes, AcceptsNamesWithVietnameseLetters) {
  Naming* const scene = make<Naming>();
  show(scene);
  const std::pair<const char*, bool> cases[] = {
      {"Anh Hùng", true}, {"Hùng", false}, {"Anh_Hung", false}, {"", false}, {"Mười bảy chữ cái!", false}};
  for (const auto& [name, isGood] : cases) EXPECT_EQ(!scene->checked(name).empty(), isGood) << name;
  // Blanks at the end are cut off and don't spoil the name.
  EXPECT_EQ(scene->checked("TieuLong  "), "TieuLong");
}

TEST_F(LoginScenes, ThePlainEditionCountsBytes) {
  auto* const scene = make<NamingOf<KuiNewPlayer>>();
  show(scene);
  // In UTF-8 Hùng takes 5 bytes and Hương 7, so the lower limit lies between them. The upper one
  // is exactly 24.
  const std::pair<std::string, bool> cases[] = {
      {"Hùng", false}, {"Hương", true}, {std::string(24, 'a'), true}, {std::string(25, 'a'), false}};
  for (const auto& [name, isGood] : cases) EXPECT_EQ(!scene->checked(name).empty(), isGood) << name;
}

TEST_F(LoginScenes, ASeriesCanBeChosenWithoutItsPicture) {
  // Only the name box gets a picture, so the element has to take the tap without one.
  fakeSprite(kPlainSkin.nameBox, {800, 70});
  auto* const scene = make<NamingOf<KuiNewPlayer>>();
  show(scene);
  player.frame();
  player.tap(*engine::findOnScreen("element 4"));
  EXPECT_EQ(scene->m_series, 4);
}

TEST_F(LoginScenes, WhoChoosesAnElementGoesOnTyping) {
  KuiNewPlayer* const scene = make<KuiNewPlayer>();
  show(scene);
  player.frame();
  auto* const field = dynamic_cast<engine::EditBox*>(engine::findOnScreen("role name"));
  ASSERT_TRUE(field);
  field->endEditing();  // as a press elsewhere does
  scene->mSellistCallBack(2);
  EXPECT_TRUE(field->isEditing());
}

TEST(ChineseNames, CountsWhatMayBeginALetter) {
  // A pair counts if both of its bytes fit, and the search moves on by one byte. So A4 A4 40 gives
  // 2, for A4 A4 and for A4 40.
  const std::pair<std::string, int> cases[] = {
      {"", 0},         {"A", 0},        {"Anh", 0},      {"\x81\x40", 1},    {"\x80\x40", 0},
      {"\xA4\xA1", 1}, {"\xAA\xA1", 0}, {"\xA4\x7E", 1}, {"\xA4\xA4\x40", 2}};  // the last: its middle byte
                                                                                // is tried, too
  for (const auto& [text, count] : cases) EXPECT_EQ(KuiNewPlayer::_GetBig5Count(text), count) << text;
}

TEST_F(LoginScenes, ADoubleClickOnACharacterEntersTheGame) {
  m_nNumRole = 2;
  m_RoleList[0] = {"An", 0, 0, 5};
  m_RoleList[1] = {"Lan", 1, 1, 5};
  show(make<KuiSelPlayer_new>());
  const Vec2 middle{app().screen.visibleSize().width / 2, app().screen.visibleSize().height / 2};
  player.frame();
  // Two quick taps on different characters are no double click, so neither may enter the game.
  EXPECT_TRUE(player.tap(middle - Vec2{220, 0}));
  EXPECT_TRUE(player.tap(middle));
  EXPECT_STREQ(m_ClientChoices.szRoleName, "") << "each was chosen once";
  // The pause keeps the tap on Lan from joining the double click that follows.
  player.run(1);
  player.doubleClick(middle);
  EXPECT_STREQ(m_ClientChoices.szRoleName, "Lan");
  // One letter for the kind, then the name filled up with zeros to 64 bytes: 1 + 3 + 61 = 65.
  EXPECT_EQ(heard().substr(0, 65), "lLan" + std::string(61, '\0'));
  KIniFile kept;
  ASSERT_TRUE(kept.Load("accinfo.ini"));
  EXPECT_STREQ(kept.FindValue("info", "role"), "Lan") << "a reconnect enters with her";
}

TEST_F(LoginScenes, TheRemainingPlayTimeIsSplitIntoDaysHoursAndMinutes) {
  strCoreInfo["Label_Time_d_h_m"] = "%dd %dh %dm";
  m_VipType = 0;  // pays by time
  // A minute that has begun counts as a whole one, so 4 min 5 s show as 5. INT32_MAX is 24855
  // days, 3 h, 14 min and 7 s. Adding 59 to it before dividing would overflow an int.
  const std::pair<int, const char*> cases[] = {{((2 * 24 + 3) * 60 + 4) * 60 + 5, "2d 3h 5m"},  // rounded up
                                               {INT32_MAX, "24855d 3h 15m"}};
  for (const auto& [seconds, text] : cases) {
    m_LeftTime = seconds;
    show(make<KuiSelPlayer_new>());
    EXPECT_TRUE(engine::findOnScreen(text)) << engine::textsOnScreen();
  }
  // Both are globals that outlast the fixture, so a later test would otherwise find them changed.
  m_LeftTime = 0;
  strCoreInfo.clear();
}

// An address as the list of servers holds it. A key of blanks changes no letter.
std::string scrambled(const std::string& plain) {
  // A length is written as one letter, '@' plus twice the length after XOR with the mask. With a
  // mask of 0, a length of 8 gives 64 + 16 = 80, the letter P.
  const auto letterFor = [](size_t length) {
    return std::string(1, static_cast<char>('@' + 2 * (length ^ settings().lengthMask)));
  };
  // At least one blank is used, even if the settings allow a key of length 0.
  const size_t key = std::max<size_t>(settings().shortestKey, 1);
  std::string text = letterFor(key) + std::string(key, ' ') + letterFor(plain.size()) + plain;
  text.resize(32, '#');
  // The swap works in place, so it comes last, when the text has its full 32 bytes.
  dataChecksum::pgSwapChars(text.data());
  return text;
}

// Changes the limits for the length of a key as long as it lives. The destructor puts the old
// settings back even if an assertion leaves the test early.
struct ScrambledAddresses {  // can be read meanwhile
  ScrambledAddresses() {
    Settings own = before;
    own.shortestKey = 1;
    own.longestKey = 30;
    setSettings(own);
  }
  ~ScrambledAddresses() { setSettings(before); }
  // Initialized before the body of the constructor runs, so it holds the settings as they were.
  const Settings before = settings();
};

TEST_F(LoginScenes, AWrongCountInTheServerListDoesNotFreezeTheStart) {
  // The counts announce two thousand million entries where there is one. A loop that went through
  // them all would hold up the scene.
  folder.write("update10/fsqarnivox.ini",
               "[List]\r\nRegionCount=2000000000\r\nRegion_0=North\r\n0_IsOpen=1\r\n"
               "[Region_0]\r\nCount=2000000000\r\n0_Title=Town\r\n0_IsOpen=1\r\n");
  fakeSprite("\\ui\\login\\loginbox.spr", {400, 200});
  show(make<KuiSelserver>());
  player.frame();
  EXPECT_TRUE(press(player, "North") && press(player, "Town")) << engine::textsOnScreen();
  show(make<KuiSelserverVN>());
  player.frame();
  EXPECT_TRUE(engine::findOnScreen("Town")) << engine::textsOnScreen();
}

TEST_F(LoginScenes, LogsInToTheTappedServer) {
  // It must exist before the list is written, because scrambled reads the same settings as the
  // scene does later.
  const ScrambledAddresses readable;
  folder.write("settings/ver/xfsvervq.ini", "[CilentVer]\r\nver=1\r\n");
  folder.write("data/paklist.ini", "[Package]\r\n");
  std::string list =
      "[List]\r\nRegionCount=2\r\nRegion_0=North\r\n0_IsOpen=1\r\nRegion_1=South\r\n1_IsOpen=1\r\n";
  for (int region = 0; region < 2; ++region) {
    list += textf("[Region_%d]\r\nCount=2\r\n", region);
    for (int server = 0; server < 2; ++server)
      list += textf("%d_Title=Town %d.%d\r\n%d_IsOpen=1\r\n%d_mapid=%d\r\n%d_Address=%s\r\n", server, region,
                    server, server, server, 50 + 10 * region + server, server,
                    scrambled(textf("10.0.%d.%d", region, server)).c_str());
  }
  folder.write("update10/fsqarnivox.ini", list);
  fakeSprite("\\ui\\login\\loginbox.spr", {400, 200});
  // Notes the address it is asked for but connects to the server of this test, so no real address
  // is needed.
  RedirectedClient redirected(server.port());
  nAcclient = &redirected;
  app().scenes.replace(KuiSelserver::scene());
  player.frame();
  ASSERT_TRUE(press(player, "South") && press(player, "Town 1.1")) << engine::textsOnScreen();
  const auto find = [&](const char* name) {
    player.frame();
    return engine::findOnScreen(name);
  };
  // The field appears only after a while, so frames are run until it is there.
  ASSERT_TRUE(soon([&] { return find("password") != nullptr; })) << engine::textsOnScreen();
  server.accept();
  EXPECT_EQ(redirected.wantedAddress, "10.0.1.1");

  for (const auto& [field, text] : {std::pair{"account", "lan"}, {"password", "abc"}}) {
    player.tap(*find(field));
    player.type(text);
  }
  player.pressReturn();
  AccountLogin login;
  const std::string bytes = heard();
  // The smaller size is copied, so that a short message isn't read past its end and a long one
  // doesn't overrun the record.
  std::memcpy(&login, bytes.data(), std::min(sizeof login, bytes.size()));
  EXPECT_EQ(rawText(login.account), "lan");
  // The MD5 digest of abc in capital letters, which is sent in place of the password.
  EXPECT_EQ(rawText(login.password), "90DAD17FCFF9DC007EECF3757E79146E");
  // South is Region_1 in the list, but the message counts regions from 1.
  EXPECT_EQ(int{login.region}, 2);
  EXPECT_EQ(int{login.mapId}, 61);
  EXPECT_EQ(rememberedAccount().name, "") << "it may be mistyped";
  AccountReply reply{.result = olderLogin::kLoginKind | AccountReply::LoggedIn, .version = 1};
  reply.length = sizeof reply - 1;
  // The case differs from what was typed. The reply must still be taken as the answer to this
  // login, and the name is remembered as typed.
  setRawText(reply.account, std::string("Lan"));  // as the server writes it
  setRawText(reply.password, rawText(login.password));
  auto* const scene = dynamic_cast<Klogin*>(*app().scenes.running()->children().begin());
  ASSERT_TRUE(scene);
  scene->ProcessAccountLoginResponse(reply);
  EXPECT_EQ(rememberedAccount().name, "lan") << "for the next time";
  EXPECT_TRUE(isthisVer) << "the server names no version of the data";
  KIniFile kept;
  ASSERT_TRUE(kept.Load("accinfo.ini"));
  EXPECT_EQ(kept.FindValue("info", "reginfoip"), scrambled("10.0.1.1")) << "a reconnect goes there, too";
  // The client is a local of this test, so the connection is ended while it still exists.
  olderLogin::closeAccountServer();
}

TEST_F(LoginScenes, TheWayBackToTheCharactersNeedsNoPassword) {
  RedirectedClient redirected(server.port());
  nAcclient = &redirected;
  // Nothing is typed in this test: the address, the account and the digest are those of the former
  // login.
  setRawText(m_ClientChoices.szAddress, std::string("10.0.1.1"));
  // What is stored is already a digest, so it must go out unchanged and not be digested again.
  olderLogin::SetAccountPassword("lan", "DIGEST");
  app().scenes.replace(Klogin::again());
  ASSERT_TRUE(soon([&] {
    player.frame();
    return m_bIsClientConnecting != 0;
  }));
  server.accept();
  EXPECT_EQ(redirected.wantedAddress, "10.0.1.1");
  AccountLogin login;
  const std::string bytes = heard();
  std::memcpy(&login, bytes.data(), std::min(sizeof login, bytes.size()));
  EXPECT_EQ(rawText(login.account), "lan");
  EXPECT_EQ(rawText(login.password), "DIGEST");

  AccountReply reply{.result = olderLogin::kLoginKind | AccountReply::InProgress};  // the former login's end
  reply.length = sizeof reply - 1;
  // Name and digest are taken from the request, so that the reply fits this login.
  std::memcpy(reply.account, login.account, sizeof reply.account);
  std::memcpy(reply.password, login.password, sizeof reply.password);
  auto* const scene = dynamic_cast<Klogin*>(*app().scenes.running()->children().begin());
  ASSERT_TRUE(scene);
  scene->ProcessAccountLoginResponse(reply);
  // Cleared by hand, so that the wait below can only end with a new connection.
  m_bIsClientConnecting = 0;
  player.run(3.1f);
  ASSERT_TRUE(soon([&] {
    player.frame();
    return m_bIsClientConnecting != 0;
  })) << "it tries again";
  server.accept();
  // The name begins at byte 11, and the zero after it shows that it ends after three letters.
  EXPECT_EQ(heard().substr(11, 4), std::string("lan\0", 4));
  olderLogin::closeAccountServer();
}

TEST_F(LoginScenes, MusicPlaysOnFromSceneToSceneAndBeginsAgainAfterAGame) {
  // A tune from an earlier test may still play, as the music outlasts its scene.
  LoginScene::stopMusic();
  for (const char* const tune : {"Music001.mp3", "Music002.mp3", "Music003.mp3"})
    folder.write("Music/" + std::string(tune), "-");
  const auto countPlaying = [this] {
    return std::ranges::count(player.sounds, true, &engine::Sound::playing);
  };
  // Two scenes in a row leave one sound playing, and the list grows by one each round: 1, then 2.
  // So the second scene goes on with the tune of the first, and a new one starts only after
  // stopMusic.
  for (int game = 0; game < 2; ++game) {
    show(make<KuiSelserver>());
    show(make<Klogin>());
    EXPECT_EQ(countPlaying(), 1) << game;
    EXPECT_EQ(std::ssize(player.sounds), game + 1);
    LoginScene::stopMusic();  // the game begins
    EXPECT_EQ(countPlaying(), 0) << game;
  }
}

TEST_F(LoginScenes, AnotherAccountNeedsItsOwnPassword) {
  fakeSprite("\\ui\\login\\loginbox.spr", {400, 200});
  rememberAccount({"hoa", "123"});
  rememberAccount({"lan", "abc"});
  app().scenes.replace(Klogin::scene());
  player.frame();
  auto* const account = dynamic_cast<TextField*>(engine::findOnScreen("account"));
  auto* const password = dynamic_cast<TextField*>(engine::findOnScreen("password"));
  ASSERT_TRUE(account && password);
  // As long as nobody has typed a password, the field follows the account. The unknown mai comes
  // after each known name, to show that a password that was filled in is taken away again.
  for (const auto& [name, kept] : {std::pair{"lan", "abc"}, {"mai", ""}, {"hoa", "123"}, {"mai", ""}}) {
    account->setText("");
    account->enterText(name);
    EXPECT_EQ(password->text(), kept) << name;
  }
  player.type("xyz");
  EXPECT_EQ(password->text(), "xyz") << "the cursor is there from the start";
  account->setText("");
  account->enterText("hoa");
  EXPECT_EQ(password->text(), "xyz") << "he has typed it himself";
}

TEST_F(LoginScenes, ALogoutOffersTheOwnAccountNotThatOfAnotherClient) {
  fakeSprite("\\ui\\login\\loginbox.spr", {400, 200});
  rememberAccount({"lan", "abc"});
  rememberAccount({"mai", "xyz"});  // another client in the same folder
  // With an own account the login offers lan, although mai was remembered later. Without one it
  // falls back to the latest, mai.
  for (const char* const own : {"lan", ""}) {
    olderLogin::SetAccountPassword(own, "DIGEST");
    make<KuiSelPlayer_new>()->mExit();  // from the characters back to the start
    // Leaving drops the digest but keeps the name, by which the login scene finds the own account.
    EXPECT_EQ(olderLogin::GetAccountPassword().digest, "");
    app().scenes.replace(Klogin::scene());
    player.frame();
    const auto* const account = dynamic_cast<TextField*>(engine::findOnScreen("account"));
    const auto* const password = dynamic_cast<TextField*>(engine::findOnScreen("password"));
    ASSERT_TRUE(account && password);
    EXPECT_EQ(account->text(), *own ? "lan" : "mai");
    EXPECT_EQ(password->text(), *own ? "abc" : "xyz");
  }
}

// Nobody sees what is typed there; in the account's field everybody would.
TEST_F(LoginScenes, AfterARefusalThePasswordIsTypedAnew) {
  fakeSprite("\\ui\\login\\loginbox.spr", {400, 200});
  // With this value each attempt is refused on the spot, so the test needs no answer from a
  // server.
  m_ClientChoices.nServer = 0;
  app().scenes.replace(Klogin::scene());
  player.frame();
  auto* const account = dynamic_cast<TextField*>(engine::findOnScreen("account"));
  auto* const password = dynamic_cast<TextField*>(engine::findOnScreen("password"));
  ASSERT_TRUE(account && password);
  player.type("lan ");  // as copied from somewhere
  // Return in the account's field leads on to the password, so the loop can type without a tap.
  player.pressReturn();
  for (const char* const typed : {"abc", "xyz"}) {
    player.type(typed);
    // In the second round the field holds xyz and not abcxyz, so the refusal has emptied it and
    // left the cursor there.
    EXPECT_EQ(password->text(), typed);
    player.pressReturn();
    player.frame();
    ASSERT_TRUE(engine::findOnScreen("G_LOGIN_INVALID_SERVER")) << engine::textsOnScreen();
    player.tap(Vec2{20, 20});
    player.frame();
  }
}

// The server never answers here, so the login is still waiting when its message is tapped away.
// Return must then bring the message back.
TEST_F(LoginScenes, WhoPressesAgainDuringTheLoginIsToldThatItGoesOn) {
  logIn();
  player.run(1);
  ASSERT_TRUE(engine::findOnScreen("WARM_INFO_LOGIN")) << engine::textsOnScreen();
  player.tap(Vec2{20, 20});
  player.run(1);
  ASSERT_FALSE(engine::findOnScreen("WARM_INFO_LOGIN"));
  player.pressReturn();
  player.frame();
  EXPECT_TRUE(engine::findOnScreen("WARM_INFO_LOGIN")) << engine::textsOnScreen();
}

TEST_F(LoginScenes, DeletesTheChosenCharacter) {
  m_nNumRole = 2;
  m_RoleList[0] = {"An", 0, 0, 5};
  m_RoleList[1] = {"Lan", 1, 1, 5};
  KuiSelPlayer_new* const scene = make<KuiSelPlayer_new>();
  show(scene);
  // The picture belongs to the question for the second password, so it is needed only before
  // mainDelCallback.
  fakeSprite("\\update10\\spr\\ui3\\uitalkdialog\\main_talk.spr", {700, 200});
  player.tap(Vec2{app().screen.visibleSize().width / 2, app().screen.visibleSize().height / 2});
  scene->mainDelCallback();
  player.frame();
  player.type("secret");
  player.pressReturn();
  const std::string asked = heard();
  // Both sides are cast, because a byte above 0x7F is negative where char is signed. at throws if
  // nothing was heard.
  ASSERT_EQ(static_cast<uint8_t>(asked.at(0)), static_cast<uint8_t>(DeleteRole::kId));
  DeleteRole request{};
  std::memcpy(&request, asked.data(), std::min(sizeof request, asked.size()));
  EXPECT_EQ(rawText(request.name), "Lan");
  EXPECT_EQ(rawText(request.secondPassword), "secret");
  player.frame();
  EXPECT_TRUE(engine::findOnScreen("Đã gửi yêu cầu xóa Lan.")) << engine::textsOnScreen();
  EXPECT_TRUE(scene->onStage() && m_bIsClientConnecting && connection.m_bConnected)
      << "the server may need the connection for it";
  EXPECT_EQ(m_nNumRole, 2) << "until the next login";
}

TEST_F(LoginScenes, ATakenNameLeavesThePlayerChoosing) {
  Naming* const scene = make<Naming>();
  show(scene);
  scene->m_name = "TieuLong";
  ASSERT_TRUE(scene->CreateRole());
  const std::string refused = "\x9D" + std::string(65, '\0');
  scene->AcceptNetMsg(Message(refused.data(), refused.size()));
  player.run(0.1f);
  EXPECT_TRUE(scene->onStage());
  // A second request is refused while the first waits for its answer, so success here shows that
  // the refusal has ended the wait.
  EXPECT_TRUE(scene->CreateRole()) << "with another name";
}

TEST_F(LoginScenes, TheCursorComesBackWhenAMessageCloses) {
  KuiNewPlayer* const scene = make<KuiNewPlayer>();
  show(scene);
  // This raises a message, which takes the cursor from the field. The tap below closes it, and the
  // typing must arrive without a tap on the field.
  scene->mainEnterCallback();  // without a name
  player.frame();
  player.tap({400, 300});
  player.frame();
  player.type("An");
  const auto* const field = dynamic_cast<TextField*>(engine::findOnScreen("role name"));
  ASSERT_TRUE(field);
  EXPECT_EQ(field->text(), "An");
}

// A server that ends idle connections must not take away what the player has typed.
TEST_F(LoginScenes, AClosedConnectionIsOpenedAgainByTheLogin) {
  // The login has only this address to go by when it opens the connection itself.
  setRawText(m_ClientChoices.szAddress, std::string("10.0.1.1"));
  RedirectedClient redirected(server.port());
  nAcclient = &redirected;  // it isn't connected
  logIn();
  EXPECT_TRUE(soon([&] {
    player.frame();
    return redirected.wantedAddress == "10.0.1.1" && m_bIsClientConnecting != 0;
  }));
  olderLogin::closeAccountServer();
}

TEST_F(LoginScenes, CountsTheCharactersThatArrive) {
  // The count is the byte at offset 14, and each character after it takes 67 bytes. Only those
  // that are there as a whole may be counted, whatever number is announced.
  const auto roles = [](char count, int whole) {
    std::string bytes = "7" + std::string(13, '\0') + count;
    for (int i = 0; i < whole; ++i) bytes += "Lan" + std::string(64, '\0');
    olderLogin::ProcessRoleListResponse(Message(bytes.data(), bytes.size()));
    return m_nNumRole;
  };
  // As a signed byte 0xFE is -2, which must not pass for 254 characters.
  EXPECT_EQ(roles('\xFE', 3), 0) << "a negative count";
  EXPECT_EQ(roles(9, 3), 3);
  EXPECT_EQ(roles(3, 1), 1) << "the message ends early";
}

}  // namespace
