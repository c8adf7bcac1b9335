#pragma once
// The older game's layer in a TestApp, without a connection. Tests and gallery share it.
#include <string>
#include <vector>

#include "core/Singleton.h"
#include "core/StorageFolder.h"
#include "engine/test/TestApp.h"
#include "legacy/game/KgameWorld.h"
#include "protocol/older/SendOlder.h"
#include "world/messages/OlderDispatch.h"
#include "world/shell/ClientValues.h"
#include "world/shell/Core.h"
#include "world/shell/CoreShell.h"

class OlderGame {
 public:
  OlderGame() {
    nisgetinfo = true;
    redirectOlder([this](std::string_view bytes) {
      sent.emplace_back(bytes);
      return true;
    });
    shell.SetCallDataChangedNofify(&g_ClientCallback);
    g_pCoreShell = &shell;
    Scene* const scene = make<Scene>();
    scene->addChild(make<KgameWorld>());
    app().scenes.replace(scene);
    test.frame();
  }
  virtual ~OlderGame() {
    app().scenes.replace(make<Scene>());
    test.frame();
    test.frame();
    g_pCoreShell = nullptr;
    shell.SetCallDataChangedNofify(nullptr);
    redirectOlder({});
    strCoreInfo.clear();
    nisgetinfo = false;
    resetSingletons();
  }
  OlderGame(const OlderGame&) = delete;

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
    test.frame();
  }

  TestApp test;
  StorageFolder folder;
  KCoreShell shell;
  std::vector<std::string> sent;  // to the server, oldest first
};
