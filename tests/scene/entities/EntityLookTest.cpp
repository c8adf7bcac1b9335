/*
 * Checks what a figure shows on and above itself: name, colours, state effects, sprite layers,
 * animation frames, bubbles and sounds. The tests change a figure through a server message or a
 * direct call and then read the node tree, often as the visible texts or as the z orders of its
 * animated sprites. Where a change needs time, frames are run in between.
 */
#include "model/PlayerOptions.h"
#include "model/countries/CCountry.h"
#include "protocol/Properties.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELPropertyManager.h"
#include "scene/entities/EntityFixture.h"
#include "scene/entities/PartAnimation.h"
#include "scene/entities/ZELItem.h"
#include "scene/unused/PlaceholderEntities.h"

namespace {

class EntityLook : public EntityFixture {
 protected:
  // Lists the z orders of the animated sprites in child order. A child that is no Sprite reaches
  // animationOf as null and is left out.
  static std::vector<int> layerOrders(const ZELEntity& entity) {
    std::vector<int> orders;
    for (Node* child : entity.children())
      if (animationOf(dynamic_cast<Sprite*>(child))) orders.push_back(child->z());
    return orders;
  }
};

TEST_F(EntityLook, TheNameShowsTheCountryAndTheLevelAndObeysTheOption) {
  CCountry::Singleton->m_countries = {CCountry::Country{.id = 1}, CCountry::Country{.id = 2}};
  CCountry::Singleton->m_countries[0].name.set("Thanh Vân quốc");
  CCountry::Singleton->m_countries[1].name.set("Xích Hà quốc");
  ZELEntity& other = addCharacter(7, "Mai", 11, 10);
  // The country loses the word "quốc" in the label: "Thanh Vân quốc" becomes "[Thanh Vân]".
  EXPECT_EQ(other.nameLabel()->text(), "[Thanh Vân] Mai");
  t_MapUserData foreigner = other.m_userData;
  foreigner.countryId = 2;
  other.setPlayerInfo(foreigner);
  EXPECT_EQ(other.nameLabel()->text(), "[Xích Hà] Mai");

  const ZELNpc &boar = npc(8, kBoar, 12, 10), &herb = npc(9, kHerb, 13, 10), &elder = npc(10, kElder, 14, 10);
  EXPECT_TRUE(shows(boar, "Lợn rừng (Lv.1)"));
  EXPECT_TRUE(shows(herb, "Bụi nhân sâm"));
  playerOptions()._showMonsterName = false;
  app().events.emit(events::kRefreshUnionSept);
  EXPECT_FALSE(boar.nameLabel()->isVisible());
  EXPECT_FALSE(herb.nameLabel()->isVisible());
  EXPECT_TRUE(elder.nameLabel()->isVisible());
}

TEST_F(EntityLook, StatesAndCountryOverrideTheNameColor) {
  ZELEntity& other = addCharacter(7, "Mai", 11, 10);
  other.applyStateChange(State::GreenName, true);
  EXPECT_EQ(other.nameLabel()->color(), (Color3B{0, 255, 137}));
  t_MapUserData foreigner = other.m_userData;
  // The green state is still on, so the colour of a foreigner wins over it; the purple state below
  // wins over both.
  foreigner.countryId = 2;
  other.setPlayerInfo(foreigner);
  EXPECT_EQ(other.nameLabel()->color(), (Color3B{236, 0, 140}));
  other.applyStateChange(State::PurpleName, true);
  EXPECT_EQ(other.nameLabel()->color(), (Color3B{80, 66, 159}));
  feed(stSetCountryDareUserCmd{.countryId = player().countryId(), .state = 1});
  EXPECT_TRUE(shows(player(), "Quốc Chiến"));
}

TEST_F(EntityLook, GuildLinesAppearOnlyOnRequestAndTheStallNameWithItsState) {
  scene().setUnionNameByID(3, "Thiên Địa");
  scene().setSeptNameByID(4, "Họ Lạc");
  ownLook.unionId = 3;
  ownLook.septId = 4;
  // A title of blanks must not produce a line of its own, so the name is the only text at first.
  ownLook.title.set("  ");
  feedOwnData();
  EXPECT_EQ(textsOf(player()), (std::vector<std::string>{"LạcHà"}));
  player().setDetailLabelsVisible(true);
  player().applyStateChange(State::Stall, true);
  EXPECT_EQ(textsOf(player()),
            (std::vector<std::string>{"LạcHà", "[Bang] Thiên Địa\n[Gia] Họ Lạc", "Gian hàng của LạcHà"}));
}

TEST_F(EntityLook, TheAdvertEndsWithTheStall) {
  player().applyStateChange(State::Stall, true);
  // The bubble is given 30 s and the test runs no frames, so only the end of the stall can hide
  // it.
  player().showChatBubble("Kiếm tốt", kWhite, 30);
  player().syncServerStates({});
  EXPECT_TRUE(player().m_shopOpen) << "a server may list it to others only";
  player().applyStateChange(State::Stall, false);
  EXPECT_FALSE(player().child(ZELEntity::kChatBubbleName)->isVisible());
}

TEST_F(EntityLook, TheVipLevelIsTheHighestStatePresent) {
  // Both expected levels are the state number less 378: 388 gives 10, and 383 gives 5 once 388 is
  // gone. Removing 385 first changes nothing, as it is not the highest.
  for (const uint32_t state : {383, 388, 385}) player().addState(state);
  player().removeState(385);
  EXPECT_EQ(player().vipLevel(), 10);
  player().removeState(388);
  EXPECT_EQ(player().vipLevel(), 5);

  ZELEntity& other = addCharacter(7, "Mai", 11, 10);
  StateBitmap list{};
  list.set(388);
  other.syncServerStates(list);
  EXPECT_EQ(other.vipLevel(), 10);
  feed(StateEnds{.type = MapEntityType::Character, .tempId = 7, .state = 388});
  EXPECT_EQ(other.vipLevel(), 0);
}

TEST_F(EntityLook, OnlyTheEmperorWearsTheCrown) {
  CCountry::Singleton->m_isEmperor = true;
  CCountry::Singleton->m_king = "Mai";
  for (const char* name : {"Mai", "An"}) {
    const ZELEntity& figure = addCharacter(name[0], name, 11, 10);
    // The comparison counts as a number: one child, the crown, for the emperor's name and none for
    // the other.
    EXPECT_EQ(figure.nameLabel()->children().size(), name == CCountry::Singleton->m_king) << name;
  }
}

TEST_F(EntityLook, AnEndedBuffLeavesNoEffectTimerOrServerState) {
  constexpr uint32_t kShielded = 3, kInMinutes = 282;
  const size_t childrenBefore = player().children().size();
  // The count of 99 exceeds the two records that follow, and both must still be read. The duration
  // of kShielded is in seconds, that of kInMinutes in minutes, so its 5 becomes 300 s.
  feed(MessageBuilder(ReturnedStateList{.type = MapEntityType::Character, .tempId = kOwnId, .count = 99})
           .add(ReturnedState{.state = kShielded, .duration = 2})
           .add(ReturnedState{.state = kInMinutes, .duration = 5}));
  EXPECT_GT(player().children().size(), childrenBefore);
  EXPECT_EQ(player().getStateTotalSec(kInMinutes), 300);
  EXPECT_EQ(player().getStateRemainSec(kShielded), 2);
  feed(MessageBuilder(ReturnedStateList{.type = MapEntityType::Character, .tempId = kOwnId, .count = 1})
           .add(ReturnedState{.state = kInMinutes, .duration = 3}));
  EXPECT_EQ(player().getStateRemainSec(kInMinutes), 180);
  EXPECT_EQ(player().getStateTotalSec(kInMinutes), 300) << "what is left was only repeated";
  test.run(3);
  // An expired timer stands at 0 while the state itself stays until the server ends it; only then
  // does the value turn to -1.
  EXPECT_EQ(player().getStateRemainSec(kShielded), 0);

  feed(StateEnds{.type = MapEntityType::Character, .tempId = kOwnId, .state = kShielded});
  EXPECT_FALSE(player().hasServerState(kShielded));
  EXPECT_EQ(player().getStateRemainSec(kShielded), -1);
  EXPECT_EQ(player().children().size(), childrenBefore);
}

TEST_F(EntityLook, AStateShowsItsLightAgainWhenAnotherWithTheSameOneEnds) {
  constexpr uint32_t kShielded = 3, kEnraged = 4;
  constexpr size_t kLights = 2;  // of the first one
  const ZELPropertyManager& tables = *ZELPropertyManager::getInstance();
  const CharacterStateBase_t& shielded = *tables.getCharacterState(kShielded);
  // Gives both states the same effect, so that the two together add kLights children and not twice
  // as many.
  const_cast<CharacterStateBase_t&>(*tables.getCharacterState(kEnraged)) = shielded;
  const size_t childrenBefore = player().children().size();
  for (const uint32_t state : {kShielded, kEnraged}) player().addState(state);
  EXPECT_EQ(player().children().size(), childrenBefore + kLights);
  player().removeState(kEnraged);
  test.run(0.1f);
  EXPECT_EQ(player().children().size(), childrenBefore + kLights);
  player().removeState(kShielded);
  EXPECT_EQ(player().children().size(), childrenBefore);
}

TEST_F(EntityLook, AnEffectThatEndedByItselfDoesNotBreakItsState) {
  // The effect goes before its state does, so removing the state must cope with a node that is
  // already gone.
  player().addState(3);
  for (Node* child : player().children())
    if (child->z() == -1) child->removeFromParent();
  test.run(0.1f);
  player().removeState(3);
  EXPECT_FALSE(player().hasState(3));
}

TEST_F(EntityLook, WeaponsAreDrawnBehindOrBeforeTheBodyAndNotWhileSeated) {
  hold(kSword);
  // In direction 2 the weapon's order of 30 puts it before the body at 20; in direction 6 its 10
  // puts it behind.
  player().setDirection(2);
  EXPECT_EQ(layerOrders(player()), (std::vector{20, 22, 30}));  // body, hair, right hand
  player().setDirection(6);
  EXPECT_EQ(layerOrders(player()), (std::vector{10, 20, 22}));
  player().applyStateChange(State::Seated, true);
  EXPECT_EQ(layerOrders(player()), (std::vector{20, 22}));
}

TEST_F(EntityLook, AMountIsDrawnUnderItsRiderIfTheLookNamesOne) {
  ZELEntity& other = addCharacter(7, "Mai", 11, 10);
  other.setRiding(true);
  EXPECT_EQ(layerOrders(other), (std::vector{20, 22}));
  other.setEquipment({.mount = kHorse, .hairStyle = 1});
  EXPECT_EQ(layerOrders(other), (std::vector{-1, 20, 22}));
}

TEST_F(EntityLook, TurningKeepsTheFrameAndWaitsWhileTheBudgetIsSpent) {
  ZELNpc& boar = npc(9, kBoar, 12, 10);
  animationOf(boar.bodySprite())->index = 2;
  // Holds on to the old sprite, since a new one could otherwise be created at the freed address
  // and pass for the same.
  const RefPtr<Sprite> before = boar.bodySprite();
  boar.refreshAnimation();
  EXPECT_EQ(boar.bodySprite(), before.get());

  ZELPakManager* packs = ZELPakManager::getInstance();
  // One figure built and 1000 µs spent use up the budget of 1 ms, so the turn keeps the old
  // picture until later frames build the new one.
  packs->charBuildBudgetMs = packs->charBuildCount = 1;
  packs->charBuildMicros = 1000;
  boar.setDirection(3);
  EXPECT_EQ(boar.bodySprite(), before.get());
  test.frame(0.001f);
  test.frame(0.001f);
  EXPECT_NE(boar.bodySprite(), before.get());
  EXPECT_EQ(boar.currentBodyFrame(), 2);
}

TEST_F(EntityLook, ABlowBeginsAtItsBeginningAndRestsAtItsEnd) {
  ZELNpc& boar = npc(9, kBoar, 12, 10);
  for (int blow = 0; blow < 2; ++blow) {
    // A middle frame running backwards, so that starting the blow has to reset both. The second
    // round starts from a blow that already rests at its end.
    animationOf(boar.bodySprite())->index = 2;
    animationOf(boar.bodySprite())->reverse = true;
    boar.setAction(Strike);
    const ZELCharAnimComponent& animation = *animationOf(boar.bodySprite());
    EXPECT_EQ(animation.index, 0);
    EXPECT_FALSE(animation.reverse);
    test.run(0.75f);
    EXPECT_EQ(boar.currentBodyFrame(), frameCountOf(animation) - 1);
  }
}

TEST_F(EntityLook, AFlinchEndsBeforeTheNextOneBegins) {
  ZELNpc& boar = npc(9, kBoar, 12, 10);
  boar.setAction(Hurt);
  const int last = frameCountOf(*animationOf(boar.bodySprite())) - 1;
  // Before the last frame a second flinch changes nothing; on the last one it starts again at 0.
  for (const auto& [shown, next] : {std::pair{last - 1, last - 1}, {last, 0}}) {
    animationOf(boar.bodySprite())->index = shown;
    boar.setAction(Hurt);
    EXPECT_EQ(boar.currentBodyFrame(), next);
  }
}

TEST_F(EntityLook, ABubbleBreaksBetweenWords) {
  // The first line has 42 characters; with the next word it would have 47, over the 45 that fit.
  // Characters are counted, not bytes, of which the accented letters take more.
  player().showChatBubble("Chào mọi người, tối nay tám giờ đi phó bản nhé, ai rảnh thì vào đội", kWhite, 2);
  EXPECT_EQ(
      textsOf(*player().child(ZELEntity::kChatBubbleName)),
      (std::vector<std::string>{"Chào mọi người, tối nay tám giờ đi phó bản", "nhé, ai rảnh thì vào đội"}));
}

TEST_F(EntityLook, TheBubbleBreaksLinesAndHidesAfterItsTime) {
  // A hundred letters without a space are cut into 45, 45 and 10. The byte 0xFE shows as the text
  // for an item, and the empty lines at the end are dropped.
  player().showChatBubble(std::string(100, 'a') + "\n\xFE\n\n", kWhite, 2);
  const Node* bubble = player().child(ZELEntity::kChatBubbleName);
  ASSERT_TRUE(bubble);
  EXPECT_EQ(textsOf(*bubble), (std::vector<std::string>{std::string(45, 'a'), std::string(45, 'a'),
                                                        std::string(10, 'a'), "[Vật phẩm]"}));
  player().updateLabelPositions();
  EXPECT_GT(bubble->position().y, player().nameLabel()->position().y);
  test.run(2.1f);
  EXPECT_FALSE(bubble->isVisible());
}

TEST_F(EntityLook, ADroppedItemBouncesOnceAndItsTouchBoxWithIt) {
  feed(GroundItemAppears{
      .item = {.tempId = 5, .baseId = kSword, .name = fixedText<32>("Kiếm"), .x = 11, .y = 10, .refine = 7}});
  const ZELEntity* item = scene().FindCharacterByID(5);
  ASSERT_TRUE(item);
  EXPECT_EQ(textsOf(*item), (std::vector<std::string>{"Kiếm +7"}));
  // The touch box of an item at rest begins 30 below its position, so this is 0 on the ground.
  const auto height = [&] { return item->getTouchBoundingBox().y + 30 - item->position().y; };
  test.run(0.12f);
  EXPECT_GT(height(), 100);
  test.run(0.3f);
  EXPECT_EQ(height(), 0);
}

TEST_F(EntityLook, BuildingsAndPetsShowTheirNameTwice) {
  ZELBuild* building = scene().add(ZELBuild::create(), {});
  building->loadBuildData(4, "Tháp canh");
  EXPECT_EQ(textsOf(*building), (std::vector<std::string>{"Tháp canh", "Tháp canh"}));
  ZELPet* pet = scene().add(ZELPet::create(), {});
  pet->loadPetData(5, "Mèo");
  EXPECT_EQ(textsOf(*pet), (std::vector<std::string>{"Mèo", "Mèo"}));
}

TEST_F(EntityLook, AnAttackSoundsLikeTheWeaponInHand) {
  EXPECT_EQ(player().getAttackSound(), 20008u);
  EXPECT_EQ(player().getHitSound(), 10008u);
  EXPECT_EQ(npc(9, kBoar, 12, 10).getHitSound(), 0u);
  const size_t before = test.sounds.size();
  player().playActionSound(Strike);
  player().playActionSound(Strike);  // too soon
  EXPECT_EQ(test.sounds.size(), before + 1);

  ZELTableManager::getInstance()->objects.at(kSword).nameColour = 0;
  hold(kSword);
  // Two seconds pass so that the pause between two sounds cannot explain the silence; the weapon's
  // row with nameColour 0 does.
  test.run(2);
  const size_t armed = test.sounds.size();
  player().playActionSound(Strike);
  EXPECT_EQ(test.sounds.size(), armed);
}

TEST_F(EntityLook, ANewNpcGetsNoPictureBeforeItsRecord) {
  t_MapNpcDataPos record{};
  record.tempId = 9;
  record.npcId = kBoar;
  // On the player's own cell, so that distance cannot be the reason for the missing picture.
  record.x = static_cast<uint16_t>(player().getMapGrid().x);
  record.y = static_cast<uint16_t>(player().getMapGrid().y);
  ZELNpc& boar = *scene().AddNpc(record);
  boar.refreshAnimation();
  EXPECT_EQ(boar.bodySprite(), nullptr);
  test.run(0.1f);
  EXPECT_NE(boar.bodySprite(), nullptr);

  ZELNpc& other = *scene().findOrCreateNpc(10);  // as while its record is being applied: nothing is queued
  other.setWorldPosition(player().position());
  other.refreshAnimation();
  EXPECT_EQ(other.bodySprite(), nullptr);
}

}  // namespace
