#pragma once
// The real game scene in a TestApp, with the sample data and without a socket. Messages are fed in and
// requests are recorded. Every singleton is fresh. Needs no test framework; tests derive from GameTest
// (GameTest.h).
#include <optional>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "engine/test/TestApp.h"
#include "protocol/Handlers.h"
#include "protocol/Items.h"
#include "protocol/MainData.h"
#include "protocol/MapScreen.h"
#include "protocol/MessageBuilder.h"

class ZELEntity;
class ZELGameScene;
class ZELMainPlayer;

std::string toHex(std::string_view bytes);  // lower case, without blanks
std::string fromHex(std::string_view hex);  // blanks are skipped

// A TestApp with the sample data, and no scene yet.
class SampleDataApp {
 public:
  static constexpr Size kDefaultScreen{1072.36f, 603.2f};
  explicit SampleDataApp(Size screen = kDefaultScreen, bool pictures = false);
  ~SampleDataApp();

  // `what` is a text or part of one, a node's name or a picture's name. Each call lets a frame go by first.
  Node* find(const std::string& what);  // null if it is missing or covered
  bool sees(const std::string& what) { return find(what) != nullptr; }
  // Waits for the buttons of a box that has opened by itself. False: not seen, or its window did not get the
  // tap.
  bool tap(const std::string& what);
  bool fill(const std::string& field, const std::string& text);
  std::string screenTexts();  // for failure messages

  TestApp test;
  std::vector<std::string> sent;  // the requests, oldest first; pings are left out
  void setConnected(bool);        // while off, `send` fails

  template <class Record>
  std::vector<Record> allSent(MessageId id = Record::kId) const {
    std::vector<Record> records;
    for (const std::string& bytes : sent)
      if (const Message message(bytes.data(), bytes.size()); idOf(message) == id)
        if (const auto record = readRecord<Record>(message)) records.push_back(*record);
    return records;
  }
  std::string lastSentHex() const { return sent.empty() ? "" : toHex(sent.back()); }
};

// The character stands in the game scene, at first without a map: windows need none.
class TestGame : public SampleDataApp {
 public:
  static constexpr uint32_t kOwnId = 100;  // temp id and character id
  static constexpr char kOwnName[] = "LạcHà";
  explicit TestGame(Size screen = kDefaultScreen, bool pictures = false);
  ~TestGame();

  ZELGameScene& scene();
  ZELMainPlayer& player();

  // Hands the message to the scene and lets a frame go by.
  template <class Record>
  void feed(const Record& record, MessageId id = Record::kId) {
    feed(MessageBuilder(record, id));
  }
  void feed(const MessageBuilder& message) { feedBytes(message.bytes()); }
  void feedBytes(std::string_view);

  t_MainUserData ownData;  // level 80 at first; change it and call `feedOwnData`
  t_MapUserData ownLook;
  void feedOwnData();

  void enterMap(const std::string& fileName, uint32_t x, uint32_t y);  // and waits for the loading overlay
  // Through the login. Reconnects: by itself, after a lost connection.
  void enterAgain(bool reconnects, const std::string& characterName = kOwnName);
  ZELEntity& addNpc(uint32_t tempId, uint32_t npcId, uint16_t x, uint16_t y);
  ZELEntity& addCharacter(uint32_t tempId, const std::string& name, uint16_t x, uint16_t y);

  bool serverAnswersPings = true;  // off: the silence ends in a lost connection
};
