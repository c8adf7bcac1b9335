// What the scenes of the older login send, byte by byte, and what they accept.
#include <gtest/gtest.h>

#include "core/settings/KIniFile.h"
#include "legacy/OlderPictures.h"
#include "legacy/login/KuiSelPlayer_new.h"
#include "legacy/login/OlderClient.h"
#include "legacy/login/OlderLogin.h"
#include "legacy/vn/login/KuiNewPlayerVN.h"
#include "net/Peer.h"

namespace {

// Connects a real client to a local peer, so that the tests can read the bytes a scene sends. The
// base OlderClient brings the m_ values that the scenes work on.
struct LoginScenes : testing::Test, OlderClient {
  LoginScenes() {
    // Both ends must use the same cipher and key, or heard() would not give back the plain bytes
    // that the tests compare.
    server.reads = server.writes = Peer::kRc5;
    server.rc5Key = settings().connectionKey;
    // EXPECT and not ASSERT, because ASSERT returns from the function, which a constructor doesn't
    // allow.
    EXPECT_TRUE(connection.FsGameServerConnectTo("127.0.0.1", server.port()));
    server.accept();
    m_bIsClientConnecting = 1;
    m_ClientChoices.nServer = 2;
    m_nNumRole = 0;
  }
  ~LoginScenes() override {
    // The destructor's body runs before the members are destroyed, so the global stops pointing at
    // connection while that still exists.
    nAcclient = previous;
    m_bIsClientConnecting = 0;
    m_nNumRole = 0;
  }
  // Without a frame this is an empty string, so the comparisons through substr fail normally
  // instead of throwing.
  std::string heard() { return server.receive().value_or(Peer::Frame{}).body; }

  Peer server;
  CGameClient connection{2, 2, 262144, 8192, 0};
  CGameClient* const previous = std::exchange(nAcclient, &connection);  // an earlier test's
};

// Supplies the typed name without an input field: checked() stores the text, and typedName()
// returns it in place of the field's. CreatesACharacter sets m_name directly and leaves typed
// empty.
struct Naming : KuiNewPlayerVN {
  using KuiNewPlayerVN::chooseSex, KuiNewPlayerVN::m_name;
  std::string typed;
  std::string typedName() const override { return typed; }
  std::string checked(const std::string& name) {
    typed = name;
    return checkedName();
  }
};

TEST_F(LoginScenes, CreatesACharacter) {
  nNativePlaceId = 7;
  Naming* const scene = make<Naming>();
  show(scene);
  scene->mSellistCallBack(2);  // water has women only
  scene->m_name = "TieuLong";
  ASSERT_TRUE(scene->CreateRole());
  // 18 bytes come before the name, then its 8 letters and a zero: 27. The length is passed because
  // the literal contains zeros and would end at the first one. The 7 set above is the \x07 ahead
  // of the name.
  EXPECT_EQ(heard().substr(0, 27),
            std::string("\x45\x0D\0\0\0\0\0\0\0\0\x02\0\0\0\x01\x02\x07\0TieuLong\0", 27));
  EXPECT_FALSE(scene->CreateRole()) << "it waits for the answer";

  const std::string created = "\x9D" + std::string(64, '\0') + '\1';
  scene->AcceptNetMsg(Message(created.data(), created.size()));
  EXPECT_EQ(m_nNumRole, 1);
  EXPECT_TRUE(m_RoleList[0].isWoman) << "her portrait";
  KIniFile kept;
  ASSERT_TRUE(kept.Load("accinfo.ini"));
  EXPECT_STREQ(kept.FindValue("info", "role"), "TieuLong") << "a reconnect enters with the new character";
}

TEST_F(LoginScenes, AcceptsNamesWithVietnameseLetters) {
  Naming* const scene = make<Naming>();
  show(scene);
  // "Hùng" has 4 letters and is too short, "Anh_Hung" contains an underscore, and the last name
  // has 17 letters and an exclamation mark. The ù itself is no obstacle, as the first name shows.
  const std::pair<const char*, bool> cases[] = {
      {"Anh Hùng", true}, {"Hùng", false}, {"Anh_Hung", false}, {"", false}, {"Mười bảy chữ cái!", false}};
  for (const auto& [name, isGood] : cases) EXPECT_EQ(!scene->checked(name).empty(), isGood) << name;
  EXPECT_EQ(scene->checked("TieuLong  "), "TieuLong");
}

// The count moves on by one byte, not by one letter: in A4 A4 40 both A4 A4 and A4 40 match, which
// makes 2.
TEST(ChineseNames, CountsWhatMayBeginALetter) {
  const std::pair<std::string, int> cases[] = {
      {"", 0},         {"A", 0},        {"Anh", 0},      {"\x81\x40", 1},    {"\x80\x40", 0},
      {"\xA4\xA1", 1}, {"\xAA\xA1", 0}, {"\xA4\x7E", 1}, {"\xA4\xA4\x40", 2}};  // the last: its middle byte
                                                                                // is tried, too
  for (const auto& [text, count] : cases) EXPECT_EQ(KuiNewPlayer::_GetBig5Count(text), count) << text;
}

TEST_F(LoginScenes, TwoQuickTapsEnterTheGame) {
  m_nNumRole = 2;
  m_RoleList[0] = {"An", 0, 0, 5};
  m_RoleList[1] = {"Lan", 1, 1, 5};
  show(make<KuiSelPlayer_new>());
  const Vec2 middle{app().screen.visibleSize().width / 2, app().screen.visibleSize().height / 2};
  const Vec2 first = middle - Vec2{220, 0}, second = middle;
  player.setWall(1000);
  EXPECT_TRUE(player.tap(first));
  player.setWall(1200);
  EXPECT_TRUE(player.tap(second)) << "too slow: it only chooses";
  EXPECT_STREQ(m_ClientChoices.szRoleName, "");
  // 1399 is 199 after the previous tap and enters the game; the gap of 200 before it did not.
  player.setWall(1399);
  EXPECT_TRUE(player.tap(second));
  EXPECT_STREQ(m_ClientChoices.szRoleName, "Lan");
  // The letter l and then the name in 64 bytes: 3 letters and 61 zeros.
  EXPECT_EQ(heard().substr(0, 65), "lLan" + std::string(61, '\0'));
}

TEST_F(LoginScenes, DeletesTheChosenCharacter) {
  m_nNumRole = 2;
  m_RoleList[0] = {"An", 0, 0, 5};
  m_RoleList[1] = {"Lan", 1, 1, 5};
  KuiSelPlayer_new* const scene = make<KuiSelPlayer_new>();
  show(scene);
  fakeSprite("\\update10\\spr\\ui3\\uitalkdialog\\main_talk.spr", {700, 200});
  player.tap(Vec2{app().screen.visibleSize().width / 2, app().screen.visibleSize().height / 2});
  scene->mainDelCallback();
  player.frame();
  player.type("secret");
  player.pressReturn();
  const std::string asked = heard();
  ASSERT_EQ(static_cast<uint8_t>(asked.at(0)), static_cast<uint8_t>(DeleteRole::kId));
  DeleteRole request{};
  // Copies no more than has arrived. The rest of request stays zero, so a short message fails the
  // comparisons below instead of being read past its end.
  std::memcpy(&request, asked.data(), std::min(sizeof request, asked.size()));
  EXPECT_EQ(rawText(request.name), "Lan");
  EXPECT_EQ(rawText(request.secondPassword), "secret");
}

TEST_F(LoginScenes, CountsTheCharactersThatArrive) {
  // Builds a list that claims count characters but holds whole of them: 15 bytes of head, the last
  // being the count, then 67 bytes for each character. The result must not exceed what is really
  // there.
  const auto roles = [](char count, int whole) {
    std::string bytes = "7" + std::string(13, '\0') + count;
    for (int i = 0; i < whole; ++i) bytes += "Lan" + std::string(64, '\0');
    olderLogin::ProcessRoleListResponse(Message(bytes.data(), bytes.size()));
    return m_nNumRole;
  };
  // FE is -2 as a signed byte.
  EXPECT_EQ(roles('\xFE', 3), 0) << "a negative count";
  EXPECT_EQ(roles(9, 3), 3);
  EXPECT_EQ(roles(3, 1), 1) << "the message ends early";
}

}  // namespace
