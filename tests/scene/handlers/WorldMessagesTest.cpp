#include <random>

#include "gui/ZELGameGuiManager.h"
#include "model/quests/ZELTask.h"
#include "protocol/CartoonPets.h"
#include "protocol/CountryWars.h"
#include "protocol/Names.h"
#include "protocol/Properties.h"
#include "protocol/Quests.h"
#include "protocol/Relive.h"
#include "protocol/Shortcuts.h"
#include "protocol/Team.h"
#include "protocol/Travel.h"
#include "scene/SceneFixture.h"

namespace {

struct WorldMessages : SceneFixture {
  static t_MapNpcDataPos boarRecord(uint32_t tempId) { return {{{tempId, kBoar}, {}}, 12, 10}; }
  static ItemEntry item(uint32_t id, uint32_t baseId) {
    ItemEntry entry{};
    entry.object.thisId = id;
    entry.object.baseId = baseId;
    return entry;
  }
};

TEST_F(WorldMessages, ParkedMessagesAreHandledInOrder) {
  for (const int hp : {10, 20}) {
    const MainHpMp message = withId(MainHpMp{.hp = hp});
    ZELGameScene::pushUnhandledPacket(&message, sizeof message);
  }
  test.frame();
  EXPECT_EQ(player().m_hp, 20);
}

TEST_F(WorldMessages, TheOwnDataAbsorbsAFigureOfTheSameId) {
  feed(CharacterAppearsCompact{.info = {.tempId = 7, .charType = 2, .face = 4}});
  ownData.tempId = 7;
  feed(MainUserDataMessage{.data = ownData});
  EXPECT_EQ(scene().m_entities.size(), 1u);
  EXPECT_EQ(scene().FindCharacterByID(7), &player());
  EXPECT_EQ(player().m_faceId, 4u);
  EXPECT_EQ(+player().m_sculpt.body, 2u);
}

TEST_F(WorldMessages, ACharacterIsReadFromItsBytes) {
  std::string bytes = fromHex("053c 00000000 07000000 416e");
  bytes.resize(1420);
  bytes[175] = 2;  // state 81
  bytes[1415] = 12;
  bytes[1417] = 11;
  feedBytes(bytes);
  const ZELEntity* const character = scene().FindCharacterByName("An");
  ASSERT_TRUE(character);
  EXPECT_TRUE(character->m_riding);
  EXPECT_EQ(character->getMapGrid(), (Vec2{12, 11}));
}

TEST_F(WorldMessages, CountsAreCutToTheMessage) {
  for (uint32_t id = 1; id <= 4; ++id) addNpc(id, kBoar, 12, 10);
  feedBytes(fromHex("053d 00000000 0a00 01000000 02000000 03000000"));
  EXPECT_EQ(scene().m_entities.size(), 2u);

  feed(MessageBuilder(stScrollMapPropertyUserCmd{.scrollId = 1, .count = 900})
           .add(fixedText<128>("Đông Giao")));
  EXPECT_TRUE(sees("Đông Giao"));
}

TEST_F(WorldMessages, ACompactNpcKeepsStatesUpTo9998) {
  feed(MessageBuilder(NpcAppearsCompact{.npc = {.info = {.tempId = 1, .npcId = kBoar}, .stateCount = 3}})
           .addAll(std::array<uint16_t, 3>{5, 9998, 9999}));
  const ZELNpc& boar = *scene().FindNpcByID(1);
  EXPECT_TRUE(boar.recordHasState(5));
  EXPECT_TRUE(boar.recordHasState(9998));
  EXPECT_FALSE(boar.recordHasState(9999));
}

TEST_F(WorldMessages, ABatchIsReadUpToItsLastWholeRecord) {
  MessageBuilder batch{MapBatch{}};
  batch.add(MapBatchGroup{2, MapBatchKind::Npcs}).add(boarRecord(1)).add(boarRecord(2));
  batch.add(MapBatchGroup{1, MapBatchKind::Buildings}).add(MapBuildingData{});
  batch.add(MapBatchGroup{1, MapBatchKind::Pets}).add(t_MapPetData{.tempId = 2, .kind = 3});
  batch.add(MapBatchGroup{2, MapBatchKind::Items})
      .add(t_MapObjectData{.tempId = 3})
      .add(t_MapObjectData{.tempId = 4});
  feedBytes(batch.bytes().substr(0, batch.bytes().size() - 1));
  EXPECT_EQ(scene().m_entities.size(), 4u);
  EXPECT_EQ(scene().FindNpcByID(2)->petKind(), 3);
  EXPECT_TRUE(scene().FindCharacterByID(3));
}

TEST_F(WorldMessages, NoMessageRemovesOrMountsTheOwnCharacter) {
  feed(CharacterLeaves{.tempId = kOwnId});
  feed(AllOthersLeave{});
  feed(StateStarts{.type = MapEntityType::Character, .tempId = kOwnId, .state = State::Riding});
  EXPECT_EQ(scene().FindCharacterByID(kOwnId), &player());
  EXPECT_FALSE(player().hasState(State::Riding));
}

TEST_F(WorldMessages, AFigureFarBehindItsMovesSkipsThem) {
  const ZELEntity& other = addCharacter(7, "An", 10, 12);
  for (uint16_t x = 11; x <= 15; ++x)
    feed(CharacterMoves{.tempId = 7, .kind = MoveKind::Walk, .x = x, .y = 12});
  EXPECT_EQ(other.m_action, Walk);
  EXPECT_EQ(other.m_pathQueue.size(), 4u);
  feed(CharacterMoves{.tempId = 7, .kind = MoveKind::Walk, .x = 16, .y = 12});
  EXPECT_EQ(other.m_pathQueue, std::deque{pointOfCell(16, 12)});
}

TEST_F(WorldMessages, HotKeysFillTheSkillSlots) {
  const ShortcutEntry keys[] = {
      {0x70, 2, 77, 0}, {0x71, 1, 78, 0}, {'5', 2, 79, 0}, {'0', 2, 80, 0}, {0x72, 2, 81, 100}};
  feed(MessageBuilder(ShortcutList{.count = 6}).addAll(keys));
  EXPECT_EQ(scene().m_hotkeySkillIds[0], 0u) << "a list that is cut short is ignored";
  feed(MessageBuilder(ShortcutList{.count = 5}).addAll(keys));
  EXPECT_EQ(scene().m_hotkeySkillIds, (std::array<uint32_t, 12>{77, 0, 0, 0, 79, 0, 0, 0, 0, 80}));
  EXPECT_EQ(player().m_hotkeySkillIds[4], 79u);
}

TEST_F(WorldMessages, FullDataChangesThePlayerOnlyIfItIsHis) {
  const auto fullData = [&](uint32_t tempId) {
    return MessageBuilder(CharacterFullData{
                              .tempId = tempId, .mainData = {.level = 5}, .mapData = ownLook, .itemCount = 3})
        .add(item(1, kOre))
        .add(item(2, 0))
        .add(item(3, kSword));
  };
  feed(fullData(7));
  EXPECT_EQ(player().level(), 80u);
  feed(fullData(kOwnId));
  EXPECT_EQ(player().level(), 5u);
  EXPECT_EQ(player().items().size(), 2u);
}

TEST_F(WorldMessages, ANameIsAskedForOnce) {
  scene().getUnionNameByID(9);
  scene().getUnionNameByID(9);
  scene().getSeptNameByID(9);
  test.run(1);
  EXPECT_EQ(allSent<UnionNameRequest>().size(), 1u);
  EXPECT_EQ(allSent<SeptNameRequest>().size(), 1u);
  scene().setUnionNameByID(9, "Thiên Địa");
  EXPECT_EQ(scene().getUnionNameByID(9), "Thiên Địa");
  EXPECT_EQ(scene().getSeptNameByID(9), "");
}

TEST_F(WorldMessages, TheStateListOfAnNpcCountsOnlyWithATarget) {
  ZELEntity& boar = addNpc(kOwnId, kBoar, 12, 10);  // NPCs and characters are numbered apart
  const auto listFor = [](MapEntityType type, uint32_t state) {
    return MessageBuilder(ReturnedStateList{.type = type, .tempId = kOwnId, .count = 1})
        .add(ReturnedState{.state = state, .duration = 60});
  };
  feed(listFor(MapEntityType::Npc, 500));
  EXPECT_FALSE(boar.hasServerState(500));
  scene().selectEntityAsTarget(&boar);
  feed(listFor(MapEntityType::Npc, 500));
  feed(listFor(MapEntityType::Character, 501));
  EXPECT_TRUE(boar.hasServerState(500) && !boar.hasServerState(501));
  EXPECT_TRUE(player().hasServerState(501));
}

TEST_F(WorldMessages, RidingNeedsLevelThirty) {
  player().setLevel(29);
  scene().openGuiByID(206);
  EXPECT_TRUE(allSent<MountRequest>().empty());
  EXPECT_TRUE(sees("Bạn chưa đạt cấp 30, không thể cưỡi ngựa."));
  player().setLevel(30);
  scene().openGuiByID(206);
  EXPECT_EQ(allSent<MountRequest>().size(), 1u);
  EXPECT_FALSE(player().m_riding) << "there is no horse";
  feed(CharacterDied{.tempId = kOwnId});
  scene().openGuiByID(206);
  EXPECT_EQ(allSent<MountRequest>().size(), 1u) << "the dead don't ride";
}

// ---- Death

TEST_F(WorldMessages, TheReliveDialogStaysUntilTheServerRevives) {
  feed(CharacterDied{.tempId = kOwnId});
  test.run(1.8f);
  EXPECT_FALSE(sees("Bạn đã bị đánh bại"));
  test.run(0.3f);
  EXPECT_FALSE(sees("Chịu bắt"));
  ASSERT_TRUE(tap("Hồi phục tại chỗ"));
  EXPECT_EQ(lastSentHex(), toHex(fromHex("0c03 00000000 64000000 02")));
  EXPECT_TRUE(sees("Bạn đã bị đánh bại"));

  feed(CharacterRelived{.tempId = kOwnId, .x = 30, .y = 40});
  EXPECT_FALSE(sees("Bạn đã bị đánh bại"));
  EXPECT_FALSE(player().isDeadOrDying());
  EXPECT_EQ(player().getMapGrid(), (Vec2{30, 40}));
}

TEST_F(WorldMessages, TheReliveDialogComesBackAfterAnotherBox) {
  feed(CharacterDied{.tempId = kOwnId, .arrestChoice = 1});
  test.run(2.1f);
  ZELGameGuiManager::getInstance()->AddMessageBox("Thông báo khác");
  ASSERT_TRUE(tap("OK"));
  ASSERT_TRUE(tap("Chịu bắt 10 phút")) << screenTexts();
  EXPECT_EQ(sent.back().back(), 6);
}

TEST_F(WorldMessages, AnInvitationLapsesBeforeTheNextQuestionIsAsked) {
  const TeamInvitation invitation{.name = fixedText<32>("Lan")};
  feed(invitation);
  feed(invitation);
  feed(HelpCall{.callerId = 9, .kind = 1});
  test.run(9);
  EXPECT_TRUE(allSent<TeamAnswer>().empty());
  test.run(2);
  ASSERT_EQ(allSent<TeamAnswer>().size(), 1u);
  EXPECT_FALSE(allSent<TeamAnswer>()[0].accept);
  ASSERT_TRUE(tap("Hủy")) << screenTexts();
  ASSERT_EQ(allSent<HelpCall>().size(), 1u);
  EXPECT_EQ(allSent<HelpCall>()[0].answer, HelpCall::kNo);
}

TEST_F(WorldMessages, AQuickReliveShowsNoDialog) {
  feed(CharacterDied{.tempId = kOwnId});
  test.run(1);
  feed(CharacterRelived{.tempId = kOwnId, .x = 10, .y = 10});
  player().addState(State::Dead);
  test.run(1.5f);
  EXPECT_FALSE(sees("Bạn đã bị đánh bại"));
}

TEST_F(WorldMessages, WhoEntersTheWorldDeadIsAskedHowToRevive) {
  ownLook.states.set(State::Dead);
  feed(CharacterData{.data = ownLook});
  test.run(2.5f);
  EXPECT_TRUE(sees("Bạn đã bị đánh bại")) << screenTexts();
}

// The sanitizers judge this one.
TEST_F(WorldMessages, ShortAndScrambledMessagesDoNoHarm) {
  std::mt19937 random(1);
  for (const int command : {2, 3, 4, 5, 6, 12, 23, 35}) {
    for (int parameter = 0; parameter < 256; ++parameter) {
      for (const size_t length : {2, 7, 11, 19, 30, 200, 1500, 4000}) {
        std::vector<uint8_t> bytes(length);
        for (uint8_t& byte : bytes) byte = static_cast<uint8_t>(random());
        bytes[0] = static_cast<uint8_t>(command);
        bytes[1] = static_cast<uint8_t>(parameter);
        scene().processPacket(Message(bytes.data(), bytes.size()));
      }
      if (parameter % 8 == 0) test.frame();
    }
  }
  EXPECT_EQ(scene().FindCharacterByID(player().m_tempId), &player());
}

}  // namespace
