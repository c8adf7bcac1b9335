// The character messages and the choices for a new character, without drawing.
#include "login/CharacterFlow.h"

#include <filesystem>

#include "Characters.h"
#include "core/Singleton.h"
#include "gui/KeptForNextEntry.h"
#include "res/Names.h"
#include "scene/connection/ZELAutoReconnect.h"

namespace {

using namespace std::string_literals;
using Texts = std::vector<std::string>;

// Records what the flow tells its view. status keeps the latest text, while boxes and the two
// counters add up until a test assigns an empty View.
struct View : CharacterView {
  std::string status, entered;
  Texts boxes, kept;
  int lists = 0, countryLists = 0;

  void setStatus(const std::string& text) override { status = text; }
  void showBox(const std::string& text, const std::string& title) override {
    boxes.push_back(title + ": " + text);
  }
  void showSelectMode() override { ++lists; }
  void refreshCountryChoices() override { ++countryLists; }
  void enterGame(const std::string& name) override { entered = name; }
  void keepForGame(const Message& message) override { kept.emplace_back(textOf(message.bytes())); }
};

// flow is built with connection and view, so view is declared ahead of it.
struct CharacterFlowTest : CharacterTest {
  View view;
  CharacterFlow flow{app().clock, connection, view};
  NewCharacter& choices = flow.choices;

  // Queues one message and lets the flow work on it at once, as a frame of the game would.
  void receive(const std::string& message) {
    connection.incoming.push_back(message);
    flow.update();
  }
  // The list has to be loaded before a country can be chosen, and checkName refuses to send
  // without both.
  void chooseCountry() {
    choices.refreshCountryChoices();
    choices.setCountry(2);
  }
  // Moves the clock on by 5 seconds, after which the flow accepts a new request. It doesn't call
  // flow.update().
  void waitForTimeout() { data.app.frame(5); }
  std::string requests() const {  // by their first letters: create, enter, delete, name
    std::string letters;
    // The second byte of a request is its kind and serves as the index: 2 gives c, 3 e, 4 d and 5
    // n. Larger kinds would need a longer literal.
    for (const std::string& request : connection.sent) letters += "??cedn"[static_cast<size_t>(request[1])];
    return letters;
  }
};

// Fills up with zeros, or cuts a text that is longer than length.
std::string padded(std::string text, size_t length) {
  text.resize(length);
  return text;
}

// ---- The list

TEST_F(CharacterFlowTest, SelectsTheNewCharacterOrElseTheLast) {
  // The rounds build on each other, because the flow compares with the list before. Cúc is new in
  // the third and gets selected although she stands first; in the fourth nobody is new, so the
  // last, Bình, is taken.
  const struct {
    const char *first, *second;
    size_t count;
    const char* chosen;
  } lists[] = {{"An", "Bình", 2, "Bình"},
               {"", "Bình", 1, "Bình"},
               {"Cúc", "Bình", 2, "Cúc"},
               {"Cúc", "Bình", 2, "Bình"},
               {"Cúc", "", 1, "Cúc"}};
  for (const auto& list : lists) {
    receive(characterList(list.first, list.second));
    ASSERT_EQ(flow.charList.size(), list.count);
    EXPECT_EQ(flow.selected()->name.text(), list.chosen);
  }
  EXPECT_EQ(view.lists, 5);
  EXPECT_EQ(view.status, "Đã cập nhật danh sách nhân vật!");
}

TEST_F(CharacterFlowTest, RecognizesEveryFormOfAnEmptyList) {
  // Both start as a whole list with An, and one zeroed byte makes each count as empty.
  std::string nameless = characterList("An", ""), numberless = nameless;
  nameless[10] = 0;
  numberless[6] = 0;
  for (const std::string& nobody : {refusal(13), characterList("", ""), nameless, numberless}) {
    // A filled list comes first, so that the emptiness below is the work of the message under
    // test. view is then reset to forget it.
    receive(characterList("An", "Bình"));
    view = {};
    receive(nobody);
    EXPECT_TRUE(flow.charList.empty());
    EXPECT_EQ(flow.selectedIndex, -1);
    EXPECT_EQ(view.lists, 1);
    EXPECT_EQ(view.status, "") << "select mode asks for a new character";
  }
  flow.sendDeleteChar("");
  flow.enterGame();
  EXPECT_TRUE(connection.sent.empty());
  EXPECT_EQ(view.status, "Chưa có nhân vật. Vui lòng tạo mới.");
}

// ---- Requests

TEST_F(CharacterFlowTest, EntersOnceAndLeavesTheRestToTheGame) {
  receive(characterList("An", "Bình"));
  flow.enterGame();
  flow.enterGame();
  // One request for two calls. Its \x01 is the list index of Bình, who was selected as the last.
  EXPECT_EQ(connection.sent, Texts{padded("\x18\x03\0\0\0\0\x01"s, 17)});
  EXPECT_EQ(view.entered, "Bình");
  EXPECT_EQ(view.status, "Đang vào game...");
  // Once the game is being entered, update() leaves the queue alone, so this message is still
  // there for the game.
  receive(refusal(13));
  EXPECT_EQ(connection.incoming.size(), 1u);
}

TEST_F(CharacterFlowTest, DeletesByListIndex) {
  receive(characterList("An", "Bình"));
  flow.sendDeleteChar("12345678901234567");
  // The first place in the message is blank, yet Bình has index 0 in the list, and 0 is what the
  // second request carries. The list also ends the wait for the first deletion.
  receive(characterList("", "Bình"));
  flow.sendDeleteChar("");
  // Of the 17 characters 15 are sent, with a zero after them. The literals are joined with +
  // because "\0" directly before "123" would be read as the octal \012.
  EXPECT_EQ(connection.sent,
            (Texts{"\x18\x04\0\0\0\0\x01\0\0\0"s + "123456789012345\0"s, padded("\x18\x04", 26)}));
  EXPECT_EQ(view.status, "Đang xóa nhân vật...");
}

// The order of the checks shows in the boxes: first the list of countries, then the choice, then
// the name. Spaces and tabs alone count as no name.
TEST_F(CharacterFlowTest, AsksForCountryAndNameBeforeItAsksTheGateway) {
  flow.checkName("An");
  choices.refreshCountryChoices();
  flow.checkName("");
  choices.setCountry(2);
  flow.checkName(" \t ");
  EXPECT_EQ(view.boxes,
            (Texts{"Lỗi: Chưa nhận được danh sách quốc gia từ máy chủ!", "Lỗi: Vui lòng chọn một quốc gia!",
                   "Lỗi: Tên nhân vật không được để trống!"}));
  EXPECT_TRUE(connection.sent.empty());

  // Blanks are cut at the ends only; the one inside "A n" is sent.
  flow.checkName("  A n\t ");
  waitForTimeout();
  // ễ takes 3 bytes in UTF-8, so this name has 31 and still fits. With 29 letters before it, it
  // has 32 and is refused.
  flow.checkName(std::string(28, 'a') + "ễ");
  const std::string head = padded("\x18\x05", 6);
  EXPECT_EQ(connection.sent,
            (Texts{padded(head + "A n", 39), padded(head + std::string(28, 'a') + "ễ", 39)}));
  EXPECT_EQ(view.status, "Đang kiểm tra tên nhân vật...");
  waitForTimeout();
  flow.checkName(std::string(29, 'a') + "ễ");  // it would be cut
  EXPECT_EQ(connection.sent.size(), 2u);
  EXPECT_EQ(view.boxes.back(), "Lỗi: Tên nhân vật quá dài!");
}

TEST_F(CharacterFlowTest, CreatesWithTheNameThatTheGatewayChecked) {
  choices.refreshCountryChoices();
  choices.setCountry(0x10104);
  choices.setFace(58);
  choices.hairStyleId = 260;
  choices.hairColorIndex = 8;
  // The numbers are little-endian: face 58 begins it as 3A 00, of hair style 260 the low byte 04
  // remains, and country 0x10104 ends it as 04 01 01 00.
  const std::string rest = "\x3A\0\x04\xBE\x6E\x3C\0\x04\x01\x01\0"s;
  for (const std::string& name : {"Lan"s, std::string(31, 'A')}) {
    receive(refusal(12));
    flow.checkName("Hoa");
    // Gives up the question about Hoa, so her answer arrives late. It must not create anybody: the
    // last request is still a name check, kind 5.
    flow.stopWaiting();
    // The answer is matched without regard to capitals, and the character is created with the
    // gateway's spelling, not the typed one.
    flow.checkName(lowered(name));  // some gateways correct the capitals
    receive(nameChecked("Hoa", 0));
    EXPECT_EQ(connection.sent.back()[1], '\5');
    receive(nameChecked(name, 0));
    EXPECT_EQ(connection.sent.back(), padded("\x18\x02", 6) + padded(name, 32) + rest);
  }
  EXPECT_EQ(view.status, "Đang tạo nhân vật...");
}

// What is kept for the next entry belongs to owner. Creating Lan clears it if a former Lan left
// it, but not if it is Hoa's.
TEST_F(CharacterFlowTest, ANewCharacterGetsNothingOfADeletedOneOfThatName) {
  std::string& owner = singleton<KeptForNextEntry>().owner;
  const auto fullName = [](const char* name) { return ZELAutoReconnect::getInstance()->fullNameOf(name); };
  chooseCountry();
  for (const char* const former : {"Lan", "Hoa"}) {
    owner = fullName(former);
    flow.checkName("Lan");
    receive(nameChecked("Lan", 0));
    EXPECT_EQ(owner, former == "Hoa"s ? fullName("Hoa") : "") << "Hoa may go on with her letter";
    // Ends the wait for the creation, so that the second round can ask again.
    receive(refusal(12));
  }
}

// ---- A gateway that is slow, silent or gone

TEST_F(CharacterFlowTest, CreatesOnceHoweverOftenThePlayerConfirms) {
  chooseCountry();
  flow.checkName("Lan");
  // At 4.9 seconds the first question is still pending and the second is swallowed; 5 seconds
  // later it goes out.
  data.app.frame(4.9f);
  flow.checkName("Lan");
  EXPECT_EQ(requests(), "n");
  waitForTimeout();
  flow.checkName("Lan");
  receive(nameChecked("Lan", 0));
  // The repeated answer finds no open question, and the name check after it comes while the
  // creation is pending. Neither sends anything, which leaves "nnc".
  receive(nameChecked("Lan", 0));
  flow.checkName("Lan");
  EXPECT_EQ(requests(), "nnc");
  EXPECT_EQ(view.status, "Đang tạo nhân vật...");

  waitForTimeout();  // that request never arrived
  flow.checkName("Lan");
  receive(nameChecked("Lan", 0));
  EXPECT_EQ(requests(), "nncnc");
}

TEST_F(CharacterFlowTest, AllowsANewRequestRightAfterAnyReply) {
  chooseCountry();
  flow.checkName("Lan");
  // One question before the loop and one after each of the 4 answers make 5, without any time
  // passing.
  for (const std::string& answer :
       {nameChecked("Lan", 1), refusal(12), refusal(13), characterList("An", "")}) {
    receive(answer);
    flow.checkName("Lan");
  }
  EXPECT_EQ(requests(), "nnnnn");
}

TEST_F(CharacterFlowTest, NeverDeletesASlotThatTheOtherCharacterMayHaveMovedTo) {
  receive(characterList("An", "Bình"));
  flow.selectedIndex = 0;
  flow.sendDeleteChar("");
  flow.sendDeleteChar("");
  flow.enterGame();  // it would be Bình, under the name of An
  EXPECT_TRUE(view.boxes.empty());
  // The first deletion may have succeeded unheard. Bình would then have moved to index 0, and a
  // second request for it would delete him. So the flow asks for a new login instead of repeating
  // it.
  waitForTimeout();
  flow.sendDeleteChar("");
  EXPECT_EQ(requests(), "d");
  EXPECT_EQ(view.boxes, Texts{"Thông báo: Máy chủ không phản hồi. Vui lòng đăng nhập lại."});

  flow.selectedIndex = 1;  // no other character can move into this slot
  flow.sendDeleteChar("");
  waitForTimeout();
  flow.enterGame();
  EXPECT_EQ(requests(), "dde");
}

TEST_F(CharacterFlowTest, ReportsALostConnectionWhenSendingFails) {
  receive(characterList("An", ""));
  chooseCountry();
  flow.checkName("Lan");
  // The first check is still pending here, but a closed connection is reported all the same, once
  // for each of the two requests that follow.
  connection.open = false;
  flow.checkName("Lan");
  flow.sendDeleteChar("");
  EXPECT_EQ(view.status, "Mất kết nối tới máy chủ. Vui lòng đăng nhập lại.");
  EXPECT_EQ(view.boxes, Texts(2, "Thông báo: " + view.status));
  flow.enterGame();
  EXPECT_EQ(view.entered, "An") << "the game reconnects";
}

TEST_F(CharacterFlowTest, SaysOnceThatNoAnswerWillCome) {
  chooseCountry();
  flow.checkName("Lan");
  // The flow gives up after 15 seconds: 14.9 brings no box, 15.1 brings one, and the update()
  // after that doesn't repeat it. frame() moves the clock, update() notices.
  data.app.frame(14.9f);
  flow.update();
  EXPECT_TRUE(view.boxes.empty());
  data.app.frame(0.2f);
  flow.update();
  flow.update();
  EXPECT_EQ(view.boxes, Texts{"Thông báo: Máy chủ không phản hồi. Vui lòng đăng nhập lại."});
  flow.checkName("Lan");
  connection.open = false;
  // The loss is noticed by update() itself while an answer is awaited, without a new request.
  flow.update();
  EXPECT_EQ(view.boxes.back(), "Thông báo: Mất kết nối tới máy chủ. Vui lòng đăng nhập lại.");
}

TEST_F(CharacterFlowTest, CreatesNothingAfterThePlayerHasGoneBack) {
  chooseCountry();
  flow.checkName("Lan");
  // The answer comes after the player gave up, so even a free name must not lead to a creation.
  flow.stopWaiting();
  receive(nameChecked("Lan", 0));
  EXPECT_EQ(requests(), "n");
}

// ---- Answers

TEST_F(CharacterFlowTest, ShowsTheReasonOfARefusal) {
  const struct {
    std::string message, title, text;
  } cases[] = {{nameChecked("An", 1), "Lỗi", "Tên nhân vật trùng lặp!"},
               {nameChecked("An", 2), "Lỗi", "Tên nhân vật không hợp lệ!"},
               {nameChecked("An Bình", 2), "Lỗi", "Tên nhân vật không hợp lệ! Thử bỏ khoảng trắng."},
               {refusal(12), "Thông báo", "Tên nhân vật đã được sử dụng!"},
               {refusal(6), "Thông báo", "Tài khoản của bạn vừa được đăng nhập ở nơi khác."},
               {refusal(200), "Thông báo", "Thao tác thất bại! Mã lỗi: 200"}};
  chooseCountry();
  for (const auto& c : cases) {
    // An answer about a name carries it from byte 6 on, up to a zero. The question has to be for
    // the same name, or the flow would ignore the answer. The shorter refusals carry none, so "An"
    // will do.
    flow.checkName(c.message.size() > 7 ? c.message.c_str() + 6 : "An");
    view = {};
    receive(c.message);
    EXPECT_EQ(view.status, c.text);
    EXPECT_EQ(view.boxes, Texts{c.title + ": " + c.text});
  }
  EXPECT_EQ(requests(), std::string(std::size(cases), 'n'));
}

TEST_F(CharacterFlowTest, DropsShortMessagesAndQueuesThoseForTheGame) {
  // The first has just the 6 bytes it needs; with 5 it is dropped below.
  const Texts games{padded("\x05\x01", 6), padded("\x01\x04", 300), countryList({{9, 1, 1, {"Mới"}}})};
  connection.incoming = {padded("\x05\x01", 5),
                         games[0],
                         refusal(4).substr(0, 6),
                         characterList("An", "").substr(0, 629),
                         nameChecked("An", 0).substr(0, 38),
                         padded("\x18\x02", 49),
                         games[1],
                         games[2]};
  // One call empties the whole queue: the messages for the game are kept in their order, and the
  // cut ones between them leave no trace.
  flow.update();
  EXPECT_EQ(view.kept, games);
  EXPECT_TRUE(connection.sent.empty() && view.status.empty() && view.lists == 0);
  EXPECT_EQ(view.countryLists, 1);
  // The list of countries is used at once as well as kept for the game.
  EXPECT_EQ(CCountry::Singleton->m_countries.at(0).id, 9u);
}

// ---- Choices

TEST_F(CharacterFlowTest, StepsThroughTheFacesOfOneGender) {
  choices.setFaces({1, 2, 3, 4, 5, 6});
  const struct {
    // Odd faces belong to one gender and even ones to the other, so a step goes from 1 to 3 and
    // from 5 round to 1. 9 isn't offered and counts as the first of its gender: forward gives 3,
    // back gives 5.
    int from, step, to;
  } cases[] = {{1, 1, 3}, {5, 1, 1}, {2, -1, 6}, {6, -1, 4}, {9, 1, 3}, {9, -1, 5}};
  for (const auto& c : cases) {
    choices.setFace(c.from);
    choices.cycleFace(c.step);
    EXPECT_EQ(choices.faceId, c.to) << c.from;
  }
  // Face 5 is male already, so nothing changes and the result is false.
  EXPECT_FALSE(choices.setGender(NewCharacter::kMale));
  EXPECT_EQ(choices.faceId, 5);

  // No female face is offered now, so the choice falls back to 2.
  choices.setFaces({3});
  EXPECT_TRUE(choices.setGender(NewCharacter::kFemale));
  choices.cycleFace(1);
  EXPECT_EQ(choices.faceId, 2) << "there is always one";
}

TEST_F(CharacterFlowTest, OffersTheHairOfTheGender) {
  choices.setFace(1);
  EXPECT_EQ(choices.hairChoices.size(), 2u);
  EXPECT_EQ(choices.hairStyleName(), "Ngắn");
  EXPECT_EQ(choices.currentHairActionPicID(), 50);
  // Style 7 survives a change to another face of the same gender, but not the change of gender
  // below.
  choices.hairStyleId = 7;
  choices.setFace(3);
  EXPECT_EQ(choices.hairStyleName(), "Búi");
  choices.setGender(NewCharacter::kFemale);
  EXPECT_EQ(choices.hairStyleId, 2);
}

TEST_F(CharacterFlowTest, NumbersTheHairWithoutItsTable) {
  // Removed after the fixture has built choices, so the table must be looked for later, when a
  // face is set.
  std::filesystem::remove(data.path("data/datas/tables/hairstyle.tbl"));
  choices.setFace(2);
  EXPECT_EQ(choices.hairStyleName(), "Kiểu tóc 1");
  EXPECT_EQ(choices.currentHairActionPicID(), 1);
}

TEST_F(CharacterFlowTest, KeepsTheCountryWhileItIsOffered) {
  choices.refreshCountryChoices();
  ASSERT_EQ(choices.countryChoices.size(), 3u);
  choices.setCountry(2);
  auto& countries = CCountry::Singleton->m_countries;
  // The choice is kept by its id, not by its place in the list. After the swap country 2 is the
  // last, so pop_back() removes it and the choice returns to 0.
  std::swap(countries.front(), countries.back());
  choices.refreshCountryChoices();
  EXPECT_EQ(choices.countryId(), 2);
  countries.pop_back();
  choices.refreshCountryChoices();
  EXPECT_EQ(choices.countryId(), 0);
}

TEST(RandomName, JoinsAFamilyAndAGivenName) {
  EXPECT_EQ(randomName(0, 0), "DiệpBáVương");
  EXPECT_EQ(randomName(79, 105), "PhùTrầmHương");
  // The numbers run up to 2119, far past the entries used above, so they must wrap round. 31 bytes
  // and a zero fill the 32 bytes that a creation request has for the name.
  for (unsigned i = 0; i < 40 * 53; ++i) EXPECT_LE(randomName(i, i).size(), 31u) << "fits the request";
}

}  // namespace
