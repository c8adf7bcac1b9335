#pragma once
// The older game's layer in a TestApp, without a connection.
//
//   OlderGame                     // no data and no world, for dialogs
//   OlderSampleGame game;         // the sample data; the Vietnamese edition unless a layer is given
//   game.enter();                 // the player stands in the town
#include <algorithm>
#include <cstring>
#include <string>
#include <vector>

#include "core/Singleton.h"
#include "core/StorageFolder.h"
#include "core/packs/KImageStore2.h"
#include "core/packs/KPakList.h"
#include "engine/test/TestApp.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/Entry.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "protocol/older/SendOlder.h"
#include "support/TestGame.h"

class OlderLayer {
 public:
  explicit OlderLayer(TestApp& app) : m_app(app) {
    nisgetinfo = true;
    redirectOlder([this](std::string_view bytes) {
      sent.emplace_back(bytes);
      return true;
    });
    shell.SetCallDataChangedNofify(&g_ClientCallback);
    g_pCoreShell = &shell;
  }
  ~OlderLayer() {
    app().scenes.replace(make<Scene>());
    m_app.frame();
    m_app.frame();
    g_pCoreShell = nullptr;
    shell.SetCallDataChangedNofify(nullptr);
    redirectOlder({});
    strCoreInfo.clear();
    nisgetinfo = false;
    m_bIsPlayerInGame = 0;
    resetSingletons();
  }
  OlderLayer(const OlderLayer&) = delete;

  static KgameWorld& world() { return *g_GameWorld; }

  // Hands a message to the world as if the server had sent it, and lets a frame go by.
  template <class Record>
  void feed(const Record& record, std::string_view rest = {}) {
    feedBytes(olderBytes(record, rest));
  }
  void feedBytes(std::string_view bytes) {
    eachMessage({bytes.data(), bytes.size()}, [this](const Message& message) {
      shell.NetMsgCallbackFunc(message);
      return true;
    });
    m_app.frame();
  }

  // What was sent of that kind, oldest first.
  template <class Record>
  std::vector<Record> requests() const {
    std::vector<Record> found;
    for (const std::string& bytes : sent)
      if (static_cast<uint8_t>(bytes.at(0)) == static_cast<uint8_t>(Record::kId))
        std::memcpy(&found.emplace_back(), bytes.data(), std::min(sizeof(Record), bytes.size()));
    return found;
  }

  KCoreShell shell;
  std::vector<std::string> sent;  // to the server, oldest first

 protected:
  void show(KgameWorld* layer) {
    Scene* const scene = make<Scene>();
    scene->addChild(layer);
    app().scenes.replace(scene);
    m_app.frame();
  }

 private:
  TestApp& m_app;
};

struct EmptyOlderApp {
  TestApp test;
  StorageFolder folder;
};
class OlderGame : public EmptyOlderApp, public OlderLayer {
 public:
  OlderGame() : OlderLayer(test) { show(make<KgameWorld>()); }
};

struct OlderPacks {
  KPakList packs;
};
class OlderSampleGame : public SampleDataApp,
                        private OlderPacks,
                        public OlderLayer {  // the layer leaves first
 public:
  using OlderLayer::sent;

  explicit OlderSampleGame(Size screen = kDefaultScreen, bool pictures = false)
      : OlderSampleGame(screen, pictures, [] { return static_cast<KgameWorld*>(make<KgameWorldVN>()); }) {}
  OlderSampleGame(Size screen, bool pictures, KgameWorld* (*createLayer)())
      : SampleDataApp(screen, pictures), OlderLayer(test) {
    packs.Open("\\data\\older.ini");
    g_InitCore();
    show(createLayer());
  }
  ~OlderSampleGame() {
    m_ImageStore.Free();  // its sprites belong to the packs
  }
  void enter(const OlderEntry& entry = {}) {
    for (const std::string& message : entry.messages()) feedBytes(message);
  }
  void meet(const OlderNeighbor& neighbor) {
    for (const std::string& message : neighbor.messages()) feedBytes(message);
  }
  void run(float seconds) { test.run(seconds); }
};
