/*
 * Plays the server against the mount window: messages are fed in, buttons are tapped by their
 * visible text, and the result is read from the screen or from the hex of the last request. Two
 * plain tests check the texts of horses, pets and bodyguards without a window. The others share
 * the fixture, whose opening step waits out the delay of the cartoon pet's buttons and then
 * empties the list of sent requests. Data may be fed before or after the window opens, and several
 * tests depend on that order.
 */
#include "gui/windows/mounts/ZELGuiMount.h"
#include "model/mounts/CCartoonPet.h"
#include "model/mounts/CompanionTexts.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

class MountWindowTest : public GameTest {
 protected:
  // Clearing at the end drops whatever opening the tab has sent, so a test sees its own requests.
  // A failed ASSERT leaves just this helper; the test itself goes on.
  void openTab(const std::string& title) {
    ZELGuiMount::toggle();
    ASSERT_TRUE(tap(title)) << screenTexts();
    test.frame(1.1f);  // the cartoon pet's buttons are enabled after a second
    sent.clear();
  }
  // Feeding an id that is already listed replaces its record in place, which is how tests rename a
  // pet or change its state.
  void addCartoon(uint32_t id, const std::string& name, uint8_t state = CartoonState::PutAway) {
    feed(stAddCartoonCmd{.id = id,
                         .record = {.name = fixedText<32>(name), .state = state, .trainingSeconds = 59}});
  }
  // The last request in hex, without its time stamp.
  std::string lastRequest() const { return sent.empty() ? "" : lastSentHex().erase(4, 8); }
  // Brings spaced bytes into the spelling of lastRequest(), which lacks the 8 digits (four bytes)
  // after the command: "1d02 03000000" stands for command 1d 02 followed directly by the number 3.
  static std::string hex(const std::string& spaced) { return toHex(fromHex(spaced)); }
};

TEST(CompanionTexts, AHorseWithoutAValidTierHasNoSpeedBonus) {
  // 90,061 seconds are one day, one hour and 61 seconds; the rest is rounded up to 2 minutes. Tier
  // 5 counts as 0, while tier 4 still has its bonus.
  const HorseInfoLines lines = horseInfoLines({.tier = 5, .secondsLeft = 90'061});
  EXPECT_EQ(lines.tier, "Bậc: 0");
  EXPECT_EQ(lines.speedBonus, "Tăng tốc độ di chuyển: 0");
  EXPECT_EQ(lines.timeLeft, "Thời gian còn lại: 1 ngày 1 giờ 2 phút");
  EXPECT_EQ(horseInfoLines({.tier = 4}).speedBonus, "Tăng tốc độ di chuyển: 50");
  EXPECT_EQ(horseStatLines({.intelligence = 3, .defencePercent = 9, .poison = 1, .slow = 2}),
            (std::vector<std::string>{"Trí lực:3", "Vật phòng:9%", "Kháng giảm tốc:2", "Kháng độc:1"}));
}

TEST(CompanionTexts, ABodyguardsMagicAttackGetsTheAttackBonus) {
  const t_PetData pet{.magicAttackMin = 10,
                      .magicAttackMax = 20,
                      .attackMinBonus = 5,
                      .attackMaxBonus = 7,
                      .magicAttackMinBonus = 9,
                      .magicAttackMaxBonus = 9};
  // The bodyguard adds the general attack bonus, 10+5 and 20+7; the pet adds the magic one, 10+9
  // and 20+9.
  EXPECT_EQ(petStatLines(CompanionKind::Bodyguard, pet)[8].text, "Ma công: 15-27");
  EXPECT_EQ(petStatLines(CompanionKind::Pet, pet)[8].text, "Ma công: 19-29");
}

TEST_F(MountWindowTest, KeepsPetAndBodyguardApart) {
  // Neither hit points for an unknown pet nor the data of a horse may create a pet record.
  feed(PetHpExp{.kind = CompanionKind::Pet, .hp = 50});
  feed(PetDataMessage{.kind = CompanionKind::Horse});
  EXPECT_FALSE(ZELGuiMount::GetPetData(CompanionKind::Pet));

  // The bonus can be negative: 300-100 gives the 200 shown as the maximum. The experience needed
  // stays zero and is printed as it is.
  feed(PetDataMessage{.kind = CompanionKind::Pet, .data = {.maxHp = 300, .maxHpBonus = -100}});
  openTab("Thú cưng");
  feed(PetHpExp{.kind = CompanionKind::Pet, .hp = 50, .exp = 900});
  EXPECT_TRUE(sees("HP: 50/200"));
  EXPECT_TRUE(sees("Kinh nghiệm: 900/0"));
  ASSERT_TRUE(tap("Bảo tiêu"));
  EXPECT_EQ(lastRequest(), hex("1d02 03000000"));
  EXPECT_TRUE(sees("Chưa có Bảo tiêu"));
  feed(CompanionRemoved{.kind = CompanionKind::Pet});
  EXPECT_FALSE(ZELGuiMount::GetPetData(CompanionKind::Pet));
}

TEST_F(MountWindowTest, TheFollowRequestDependsOnTheHorsesState) {
  openTab("Ngựa");
  test.run(2);  // the letters have been asked for
  const struct {
    uint32_t state;
    bool isRiding;
    std::string request;
  } cases[] = {{0, false, "1d08"}, {1, false, "1d09"}, {2, true, ""}, {2, false, "1d08"}, {3, false, ""}};
  // State 2 depends on the rider: mounted, the button sends nothing; on foot, it sends the same
  // request as state 0. The list is cleared after the feed, so an empty result proves that the tap
  // sent nothing.
  for (const auto& [state, isRiding, request] : cases) {
    player().m_riding = isRiding;
    feed(HorseDataMessage{.data = {.state = state}});
    sent.clear();
    ASSERT_TRUE(tap("Theo sau"));
    EXPECT_EQ(lastRequest(), request) << state;
  }
}

TEST_F(MountWindowTest, ReleasesTheHorseOnlyWhenConfirmed) {
  player().m_sculpt.mount = 3201;
  openTab("Ngựa");
  ASSERT_TRUE(tap("Thả") && tap("Hủy bỏ"));
  EXPECT_EQ(lastRequest(), "");
  ASSERT_TRUE(tap("Thả") && tap("Xác nhận"));
  EXPECT_EQ(lastRequest(), hex("110e 01"));
}

TEST_F(MountWindowTest, ARiderOnTheWayIsToldToStopBeforeReleasingTheHorse) {
  player().m_sculpt.mount = 3201;
  openTab("Ngựa");
  player().m_riding = true;
  // A target 5000 units away is still ahead when the release is confirmed. The check looks for
  // release requests alone, so messages about the movement couldn't disturb it.
  player().m_pathQueue = {player().position() + Vec2{5000, 0}};
  ASSERT_TRUE(tap("Thả") && tap("Xác nhận"));
  EXPECT_TRUE(allSent<ReleaseHorseRequest>().empty());
  EXPECT_TRUE(sees("Đang di chuyển, hãy đứng yên rồi thử lại"));
}

TEST_F(MountWindowTest, KeysBesideItCanBePressed) {
  const Node& key = *find("ShowHideGroup");
  openTab("Ngựa");
  test.tap(key);
  ASSERT_TRUE(tap("close"));
  EXPECT_TRUE(find("ItemShortcut1"));
}

TEST_F(MountWindowTest, RefusesABlankNameAndOneThatWouldBeCut) {
  feed(PetDataMessage{.kind = CompanionKind::Pet});
  openTab("Thú cưng");
  ASSERT_TRUE(tap("Đổi tên") && fill("input", "   ") && tap("Đồng ý"));
  EXPECT_TRUE(sees("Tên pet không được để trống"));
  ASSERT_TRUE(tap("OK"));
  EXPECT_TRUE(sent.empty());

  // Spaces at the ends are trimmed before the length counts. 11 letters take 33 bytes, too many
  // for the 32-byte field; 10 take 30 and leave the two zero bytes expected below.
  ASSERT_TRUE(fill("input", " ổổổổổổổổổổổ ") && tap("Đồng ý"));  // 11 letters of 3 bytes
  EXPECT_TRUE(sees("Nội dung đã quá dài!"));
  EXPECT_TRUE(sent.empty());
  ASSERT_TRUE(fill("input", " ổổổổổổổổổổ ") && tap("Đồng ý"));
  EXPECT_EQ(lastRequest(), hex("1d04 02000000") + toHex("ổổổổổổổổổổ") + "0000");
  EXPECT_FALSE(sees("Đặt tên Thú cưng"));

  addCartoon(7, "Một");
  ASSERT_TRUE(tap("Thế thân"));
  test.frame(1.1f);
  sent.clear();
  ASSERT_TRUE(tap("Đặt tên") && fill("input", "ổổổổổổổổổổổ") && tap("Đồng ý")) << screenTexts();
  EXPECT_TRUE(sent.empty());
}

TEST_F(MountWindowTest, ShowsANeighborWhenTheShownCartoonPetIsRemoved) {
  addCartoon(1, "Một");
  addCartoon(2, "Hai");
  addCartoon(3, "Bốn");
  addCartoon(1, "Mới");  // keeps its place
  openTab("Thế thân");
  ASSERT_TRUE(tap("Sau"));
  // With 1, 2, 3 listed and 2 shown, an unknown id changes nothing. Removing 2 shows its
  // predecessor 1, removing 1 shows its successor 3, and then the list is empty.
  const std::pair<uint32_t, const char*> removals[] = {
      {9, "Hai"}, {2, "Mới"}, {1, "Bốn"}, {3, "Chưa có Bảo bối"}};
  for (const auto& [id, shown] : removals) {
    feed(stRemoveCartoonCmd{.id = id});
    EXPECT_TRUE(sees(shown)) << id;
  }
}

TEST_F(MountWindowTest, ForgetsACartoonPetThatGoesWhileAnotherTabIsOpen) {
  addCartoon(1, "Một");
  openTab("Thế thân");
  ASSERT_TRUE(tap("Ngựa"));
  // The list is emptied while the horse tab is open, so the cartoon tab must not rely on the pet
  // it showed before.
  GetCartoonPetList()->Release();
  ASSERT_TRUE(tap("Thế thân"));
  EXPECT_TRUE(sees("Chưa có Bảo bối thế thân") && !sees("Đặt tên"));
}

TEST_F(MountWindowTest, CartoonButtonsFollowThePetsState) {
  openTab("Thế thân");
  // The order matters: a change of state disables the buttons for a second, so neighboring cases
  // differ in state. The last one repeats Adopted because that state offers no release at all.
  // Putting a pet away is the follow request with id 0.
  const struct {
    uint8_t state;
    const char *button, *request;
  } cases[] = {{CartoonState::PutAway, "Thả ra", "2504 07000000"},
               {CartoonState::Following, "Thu về", "2504 00000000"},
               {CartoonState::PutAway, "Bắt đầu tu luyện", "2505 07000000"},
               {CartoonState::Following, "Mở sửa tự động", "2514 07000000 01"},
               {CartoonState::Adopted, "Kết thúc tu luyện", "2508"},
               {CartoonState::Adopted, "Thả ra", ""}};
  for (const auto& c : cases) {
    addCartoon(7, "Một", c.state);
    sent.clear();
    tap(c.button);
    EXPECT_EQ(lastRequest(), "") << "too early for " << c.button;
    test.frame(1.1f);
    tap(c.button);
    EXPECT_EQ(lastRequest(), hex(c.request)) << c.button;
  }
}

TEST_F(MountWindowTest, CartoonButtonsStayEnabledWhilePetsFight) {
  addCartoon(7, "Một");
  addCartoon(8, "Hai");
  feed(PetDataMessage{.kind = CompanionKind::Pet});
  openTab("Thế thân");
  feed(PetHpExp{.kind = CompanionKind::Pet, .hp = 50});
  for (const uint32_t id : {7, 8}) feed(stHpExpCartoonCmd{.id = id, .exp = 5});
  addCartoon(7, "Một");
  tap("Thả ra");
  EXPECT_EQ(lastRequest(), hex("2504 07000000"));
  // Three half seconds exceed the one-second delay. If each repeated record with an unchanged
  // state restarted it, the second tap would do nothing.
  for (int news = 0; news < 3; ++news) {
    test.frame(0.5f);
    addCartoon(7, "Một");
  }
  tap("Thả ra");
  EXPECT_EQ(allSent<CartoonFollowRequest>().size(), 2u) << "the server has refused it";
}

TEST_F(MountWindowTest, ATrainedHorseHasItsOwnNameAndLevel) {
  player().m_sculpt.mount = 3201;
  feed(HorseDataMessage{.data = {.name = fixedText<32>("Tía"), .level = 60}});
  openTab("Ngựa");
  EXPECT_TRUE(sees("Tía") && sees("60")) << screenTexts();
}

TEST_F(MountWindowTest, BuysTrainingTimeThatIsAffordableAndFitsTheRequest) {
  addCartoon(7, "Một");
  // One đĩnh is 10,000 đồng, so this is 2000 đĩnh. Each đồng buys 144 seconds: 1492 đĩnh would
  // give 2,148,480,000, more than a signed 32-bit number holds.
  ownData.money20 = 20'000'000;
  feedOwnData();
  openTab("Thế thân");
  ASSERT_TRUE(tap("Nạp điểm"));
  const auto enter = [&](const char* digits) {
    test.type(digits);
    test.pressReturn();
  };
  for (const char* dinh : {"0", "1492", "2001"}) {  // nothing; too many seconds; too much gold
    for (const char* const digits : {dinh, "0", "0"}) enter(digits);
    EXPECT_EQ(lastRequest(), "") << dinh;
  }
  EXPECT_TRUE(sees("Không đủ vàng"));

  enter("0");
  enter("1");
  // The third field isn't confirmed yet, but the preview already counts it: 105 đồng buy 15,120
  // seconds, 0x3b10 in the request, and leave 19,999,895 đồng.
  test.type("5");
  EXPECT_TRUE(sees("4 giờ 12 phút 0 giây"));
  EXPECT_TRUE(sees("1999 đĩnh 98 lượng 95 đồng"));
  ASSERT_TRUE(tap("Xác nhận"));
  EXPECT_EQ(lastRequest(), hex("250f 07000000 103b0000"));
}

TEST_F(MountWindowTest, AnswersAnAdoptionOffer) {
  for (const auto& [button, answer] : {std::pair{"Chấp nhận", "01"}, {"Từ chối", "00"}}) {
    feed(AdoptionOffer{.offerId = 0x1234, .friendName = fixedText<32>("Mai")});
    ASSERT_TRUE(tap(button));
    EXPECT_EQ(lastRequest(), hex("2513 34120000") + answer);
  }
}

}  // namespace
