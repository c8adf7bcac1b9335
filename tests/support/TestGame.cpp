/*
 * Runs the real game scene without a server. `SampleDataApp` links the sample files into the
 * test's folders, loads settings and tables and diverts outgoing requests into `sent`. `TestGame`
 * adds the scene, a node that answers pings, and the messages that describe the player's own
 * character. Tests then feed records, which go to the scene as exact byte buffers followed by a
 * frame, and look at the screen or at `sent`. Destruction runs the other way: the scene goes
 * first, then the singletons and the request hook.
 */
#include "support/TestGame.h"

#include <filesystem>

#include "app/GameApplication.h"
#include "core/Singleton.h"
#include "core/files/Paths.h"
#include "core/settings/Settings.h"
#include "engine/scene/Touches.h"
#include "engine/widget/Finder.h"
#include "gui/ModelWiring.h"
#include "model/countries/CCountry.h"
#include "net/CGameClient.h"
#include "protocol/Send.h"
#include "protocol/Time.h"
#include "res/ResFile.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/ZELAutoReconnect.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace {

namespace fs = std::filesystem;

constexpr uint16_t kMoveSpeed = 640;

// Recreates the folders and links each file instead of copying it. `create_symlink` throws if the
// name is taken, so the target must not hold any of these files yet.
void linkFiles(const fs::path& from, const fs::path& to) {
  for (const auto& entry : fs::recursive_directory_iterator(from)) {
    if (entry.is_directory()) continue;
    const fs::path link = to / entry.path().lexically_relative(from);
    fs::create_directories(link.parent_path());
    fs::create_symlink(entry.path(), link);
  }
}

// Plays the server's side of the ping.
class PingEcho : public Node {
 public:
  // Keeps the address of the flag, not its value, so a test can silence the server in the middle
  // of a game. The flag must outlive the node.
  bool init(const bool* enabled) {
    m_enabled = enabled;
    startUpdates();
    return true;
  }
  // Answers in every frame, whether or not a ping was sent.
  void update(float) override {
    const Ping echo = withId(Ping{});
    // Loaded once, so that the check for null and the call use the same pointer.
    const auto hook = GetGameClient()->m_pfnPacketHook.load();
    if (*m_enabled && hook) hook(reinterpret_cast<const char*>(&echo), sizeof echo);
  }

 private:
  const bool* m_enabled = nullptr;
};

MapUserInfo characterInfo(uint32_t tempId, const std::string& name) {
  return {.tempId = tempId,
          .name = fixedText<33>(name),
          .charType = 1,
          .face = 1,
          .sculpt = {.hairStyle = 1},
          .moveSpeed = kMoveSpeed,
          .countryId = 1,
          .level = 80};
}

}  // namespace

std::string toHex(std::string_view bytes) {
  std::string hex;
  // Without the cast a negative char would be widened with its sign: the byte ff would print as
  // ffffffff instead of ff.
  for (const char byte : bytes) hex += textf("%02x", static_cast<uint8_t>(byte));
  return hex;
}

std::string fromHex(std::string_view hex) {
  std::string digits(hex), bytes;
  std::erase(digits, ' ');
  // Takes two digits at a time, so "2305" gives the bytes 0x23 and 0x05. A single digit left at
  // the end is dropped.
  for (size_t i = 0; i + 1 < digits.size(); i += 2)
    bytes += static_cast<char>(std::stoi(digits.substr(i, 2), nullptr, 16));
  return bytes;
}

SampleDataApp::SampleDataApp(Size screen, bool pictures) : test(screen, pictures) {
  const fs::path data = ZEL_SAMPLE_DATA;
  // The links come first, because the settings below are read from `client.ini` in the packaged
  // folder.
  linkFiles(data / "packaged", test.packagedFolder());
  linkFiles(data / "update", app().files.writableFolder());
  setSettings(Settings(app().files.readText(test.packagedFolder() + "client.ini")));
  setUpDataFiles();
  ForgetAllPacks();
  app().font = "fonts/simli.ttf";
  loadEarlyTables();
  connectModelsToGui();
  setConnected(true);
  // Returns false while disconnected, so the sender sees a failure and nothing is recorded. The
  // function holds `this`, which is why the destructor replaces it.
  redirectRequests([this](std::string_view bytes) {
    if (!isConnected()) return false;
    if (idOf(Message(bytes.data(), bytes.size())) != Ping::kId) sent.emplace_back(bytes);
    return true;
  });
}

SampleDataApp::~SampleDataApp() {
  // An empty scene takes over before the singletons are reset, so that the game scene does not
  // outlive the models it uses.
  app().scenes.replace(make<Scene>());
  test.frame();
  test.frame();
  resetSingletons();
  *CCountry::Singleton = {};
  ZELPakManager::destroyInstance();
  ZELTableManager::destroyInstance();
  redirectRequests({});
  setConnected(false);
  m_SDcardDirPath.clear();
}

void SampleDataApp::setConnected(bool connected) { GetGameClient()->m_bConnected = connected; }

Node* SampleDataApp::find(const std::string& what) {
  test.frame();
  return engine::findOnScreen(what);
}

bool SampleDataApp::tap(const std::string& what) {
  // Holds a reference, because the press may remove the node from the screen while it is still
  // needed below.
  const RefPtr<Node> node = find(what);
  if (!node) return false;
  test.endDoubleClick(engine::centerOf(*node.get()));
  test.press(engine::centerOf(*node.get()));
  // A node that has left the stage counts as tapped, since the press itself closed it. Otherwise
  // the node must have taken the press, not something lying over it. This is asked before the
  // finger lifts.
  const bool taken = !node->onStage() || engine::tookLastPress(*node.get());
  test.lift();
  test.frame();
  return taken;
}

bool SampleDataApp::fill(const std::string& field, const std::string& text) {
  if (!tap(field)) return false;
  // Selecting everything and deleting it removes the old text, which typing alone might leave in
  // place.
  test.pressKey(engine::Key::SelectAll);
  test.pressKey(engine::Key::Backspace);
  test.type(text);
  return true;
}

std::string SampleDataApp::screenTexts() { return engine::textsOnScreen(); }

TestGame::TestGame(Size screen, bool pictures)
    : SampleDataApp(screen, pictures),
      ownData{.tempId = kOwnId,
              .playerId = kOwnId,
              .level = 80,
              .hp = 1000,
              .maxHp = 1000,
              .mp = 500,
              .maxMp = 500,
              .nextLevelExp = 10000},
      ownLook{characterInfo(kOwnId, kOwnName)} {
  // Sits in the overlay, so it goes on answering when scenes are replaced. It points to a member
  // of this object and is therefore removed in the destructor.
  app().scenes.overlay().addChild(make<PingEcho>(&serverAnswersPings), 0, "ping_echo");
  app().scenes.replace(ZELGameScene::createScene(kOwnName));
  test.frame();
  scene().removeChild("loadingLayer");  // it waits for a map
  feedOwnData();
  // Drops the requests that the start itself caused, so a test sees just its own.
  sent.clear();
}

TestGame::~TestGame() { app().scenes.overlay().removeChild("ping_echo"); }

ZELGameScene& TestGame::scene() { return *ZELGameScene::getInstance(); }
ZELMainPlayer& TestGame::player() { return *ZELGameScene::getMainPlayer(); }

void TestGame::feedBytes(std::string_view bytes) {
  const std::vector<char> exact(bytes.begin(),
                                bytes.end());  // so that the sanitizer sees a read past the end
  scene().processPacket(Message(exact.data(), exact.size()));
  test.frame();
}

void TestGame::feedOwnData() {
  feed(MainUserDataMessage{.data = ownData});
  feed(CharacterData{.data = ownLook});
}

void TestGame::enterMap(const std::string& fileName, uint32_t x, uint32_t y) {
  feed(
      MapEntry{.displayName = fixedText<128>(fileName), .fileName = fixedText<32>(fileName), .x = x, .y = y});
  // Gives the map up to 400 frames of 0.1, which is 40 seconds of game time. Running out is not
  // reported here.
  for (int i = 0; i < 400 && !scene().isMapShown(); ++i) test.frame(0.1f);
}

void TestGame::enterAgain(bool reconnects, const std::string& characterName) {
  app().scenes.replace(make<Scene>());  // the login
  test.frame();
  // Set before the new scene is created and ended after its first frame, so the scene starts while
  // the reconnect is under way.
  ZELAutoReconnect::getInstance()->m_active = reconnects;
  app().scenes.replace(ZELGameScene::createScene(characterName));
  test.frame();
  ZELAutoReconnect::getInstance()->finish();
  feedOwnData();
  enterMap("fenghuangcheng-main", 45, 54);
}

ZELEntity& TestGame::addNpc(uint32_t tempId, uint32_t npcId, uint16_t x, uint16_t y) {
  feed(NpcAppearsCompact{
      .npc = {
          .info = {.tempId = tempId, .npcId = npcId, .moveSpeed = kMoveSpeed, .level = 1}, .x = x, .y = y}});
  // Dereferences the lookup, so the scene must have accepted the message and created the NPC.
  return *scene().FindNpcByID(tempId);
}

ZELEntity& TestGame::addCharacter(uint32_t tempId, const std::string& name, uint16_t x, uint16_t y) {
  feed(CharacterAppearsCompact{.info = characterInfo(tempId, name), .place = {.x = x, .y = y}});
  return *scene().FindCharacterByID(tempId);
}
