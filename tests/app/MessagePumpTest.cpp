/*
 * Feeds hand-made messages to the message pump and checks what they leave in the game state, the
 * scene, the country and the message boxes. A message is put together by MessageBuilder or written
 * as hex, where the first two bytes are the command and its parameter and the content starts after
 * six bytes. Several messages deliberately claim more than they carry, to show that the readers go
 * by the real length.
 */
#include "app/unused/MessagePump.h"

#include "engine/widget/MessageBox.h"
#include "gui/ZELGameGuiManager.h"
#include "model/countries/CCountry.h"
#include "net/CGameState.h"
#include "protocol/Gifts.h"
#include "protocol/Names.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELNpc.h"
#include "scene/unused/CCharacter.h"
#include "tests/support/GameTest.h"

namespace {

class MessagePump : public GameTest {
 protected:
  // Message gets only a pointer and a length here, so the bytes have to live until the dispatch is
  // over. The reference parameter sees to that, also for a temporary string.
  static void pump(const std::string& bytes) { dispatchPumpMessage(Message(bytes.data(), bytes.size())); }
  static void pump(const MessageBuilder& message) { pump(message.bytes()); }
  // The code is the one byte behind the header: 18 gives 01 03 00 00 00 00 12.
  static std::string loginError(int code) { return fromHex("0103 00000000") + static_cast<char>(code); }
};

TEST_F(MessagePump, ShowsLoginErrorsAndRemembersTheGeneralOnes) {
  struct Case {
    int code, phase;
    bool box;
    const char* remembered;
  };
  // In phase 1 code 4 opens no box but is still remembered, while code 18 opens one and leaves
  // null. EXPECT_STREQ takes two null pointers as equal.
  for (const Case& each :
       {Case{4, 0, true, "Mật khẩu không chính xác"}, Case{4, 1, false, "Mật khẩu không chính xác"},
        Case{18, 1, true, nullptr}, Case{21, 0, true, "Lỗi hệ thống (Unknown)"}}) {
    SCOPED_TRACE(each.code);
    GetGameState().m_nPhase = each.phase;
    pump(loginError(each.code));
    // This also closes the box, so the next case starts without one.
    EXPECT_EQ(engine::closeMessageBox(), each.box);
    EXPECT_STREQ(g_pszLoginErrorMessage, each.remembered);
  }
}

TEST_F(MessagePump, CutsThePassportToTheMessage) {
  // The bytes ff ff announce 65535 bytes, but only three follow, and only these may be kept.
  pump(fromHex("010b 00000000 ffff 0a0b0c"));
  EXPECT_EQ(g_JpegPassport, (std::vector<uint8_t>{10, 11, 12}));
}

TEST_F(MessagePump, AddsAndRemovesCompactEntities) {
  // stateCount claims nine entries and one follows; the NPC has to appear all the same.
  pump(MessageBuilder(
           NpcAppearsCompact{.npc = {.info = {.tempId = 7, .npcId = 101}, .x = 30, .y = 40, .stateCount = 9}})
           .add(StateEntry{10'000}));
  test.run(0.5f);
  ASSERT_TRUE(scene().FindNpcByID(7));
  EXPECT_EQ(scene().FindNpcByID(7)->getMapGrid(), (Vec2{30, 40}));

  // Here too the count is too high: three are announced, and one id follows.
  pump(MessageBuilder(NpcsLeave{.count = 3}).add(TempIdEntry{7}));
  EXPECT_FALSE(scene().FindNpcByID(7));
}

TEST_F(MessagePump, StopsABatchAtAnUnknownGroup) {
  // The first group is complete, the second has a kind without a reader. Parsing must then return
  // false, as the size of the unknown entries can't be told, but the item already read stays in
  // the scene.
  const std::string batch = MessageBuilder(MapBatch{})
                                .add(MapBatchGroup{1, MapBatchKind::Items})
                                .add(t_MapObjectData{.tempId = 9, .baseId = 1})
                                .add(MapBatchGroup{1, static_cast<MapBatchKind>(5)})
                                .bytes();
  EXPECT_FALSE(ParseMapDataMessage(Message(batch.data(), batch.size())));
  EXPECT_TRUE(scene().findEntity(ZELGameScene::Kind::Item, 9));
}

TEST_F(MessagePump, HandlesAllyBusyServerAndSeptName) {
  pump(MessageBuilder(stUpdateCountryAlly{.countryId = 2}));
  // Starts at 0, so that a 2 can only come from the message.
  uint32_t ally = 0;
  EXPECT_TRUE(CCountry::Singleton->GetAllyCountry(ally) && ally == 2);
  pump(MessageBuilder(stUpdateCountryAlly{}));

  pump(fromHex("1f0c 00000000 00 01"));
  EXPECT_TRUE(sees("Máy chủ bận"));
  pump(MessageBuilder(SeptNameAnswer{.id = 5, .name = fixedText<32>("Lam")}));
  EXPECT_EQ(scene().getSeptNameByID(5), "Lam");
}

TEST_F(MessagePump, GivesEachOfficerMessageToItsOffice) {
  const CCountry& country = *CCountry::Singleton;
  const std::pair<const char*, const std::string*> offices[] = {
      {"163d", &country.m_catcher}, {"163e", &country.m_catchex},   {"163f", &country.m_censor},
      {"1640", &country.m_censos},  {"1641", &country.m_yuanshuai}, {"1642", &country.m_zaixiang}};
  for (const auto& [id, holder] : offices) {
    // The four characters and 28 zeros fill 32 bytes. As the name differs for each office, a
    // message that reached the wrong one would show.
    pump(fromHex(id) + fromHex("00000000") + id + std::string(28, '\0'));  // the id is also the name
    EXPECT_EQ(*holder, id);
  }
}

TEST_F(MessagePump, ReadsNothingBeyondAnyMessage) {
  // 15 commands, 80 parameters and 4 lengths make 4800 messages. Length 2 ends right behind the
  // parameter and length 6 right behind the header.
  for (const int command : {2, 3, 5, 6, 12, 21, 24, 27, 31, 35, 39, 44, 45, 47, 50})
    for (int parameter = 0; parameter < 80; ++parameter)
      for (const size_t length : {2, 6, 9, 24}) {
        // With 0xFF everywhere, any count or length in the content is as large as its unsigned
        // type allows.
        std::vector<uint8_t> bytes(length, 0xFF);  // on the heap, where the sanitizer sees its end
        bytes[0] = static_cast<uint8_t>(command);
        bytes[1] = static_cast<uint8_t>(parameter);
        dispatchPumpMessage(Message(bytes.data(), bytes.size()));
      }
  while (engine::closeMessageBox()) continue;
  test.frame();
  EXPECT_TRUE(ZELGameScene::getMainPlayer());
}

TEST_F(MessagePump, CharacterRulesReadTitleAndWeapon) {
  CCharacter character;
  // The blanks around the title must not matter. The title alone isn't enough, though: with
  // charType 2 the same text makes no king.
  character.m_data.title = fixedText<36>("  Hoàng đế\t");
  character.m_data.charType = 2;
  EXPECT_FALSE(character.IsKing());
  character.m_data.charType = 1;
  EXPECT_TRUE(character.IsEmperor() && character.IsKing());

  character.m_data.sculpt.rightHand = 1;
  character.m_data.sculpt.leftHand = 999'999;
  EXPECT_EQ(character.GetRightWeaponType(), 105u);
  EXPECT_EQ(character.GetLeftWeaponType(), 0u);
}

}  // namespace
