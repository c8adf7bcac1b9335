/*
 * Gives the message box the globals it reads, a picture and a running scene, all without a real
 * game. The constructor fills them and draws one frame. A test then passes its box to show, which
 * hangs it in the running scene and draws another. Of the messages that reach the core only their
 * sizes are kept. The destructor clears the globals again, because they would outlast the fixture
 * and leak into the next test.
 */
#pragma once
// A fake older client for the message box: a scene, a core that records its calls, and texts that equal their
// keys.
#include <string>
#include <vector>

#include "core/StorageFolder.h"
#include "login/Player.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/login/ClientChoices.h"
#include "older/world/Recording.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"

struct RecordingCore : RecordingShell {
  void NetMsgCallbackFunc(const Message& message) override { sizes.push_back(message.size()); }
  std::vector<size_t> sizes;  // of the messages
};

struct OlderClient {
  OlderClient() {
    nisgetinfo = true;  // else the game layer leaves at once
    m_ClientChoices = {};
    for (const char* key :
         {"G_TEXT_EXIT", "G_TEXT_RETRY", "G_TEXT_MERIDIAN", "G_TEXT_WRONG_VERSION", "G_TEXT_CANNOT_CONNECT",
          "G_LOGIN_INVALID_SERVER", "G_LOGIN_GET_ROLE", "G_LOGIN_FAIL", "G_LOGIN_INVALID_ACCOUNT",
          "G_LOGIN_FREEZE", "G_LOGIN_INVALID_IP", "G_LOGIN_SERVER_BUSY", "G_LOGIN_SERVER_OFF",
          "G_LOGIN_ACCOUNT_LOGGED", "G_LOGIN_ACCOUNT_LOCKED", "WARM_INFO_CONNECT_FAIL",
          "WARM_INFO_CONNECTING", "WARM_INFO_LOGIN"})
      strCoreInfo[key] = key;
    app().pictures.add("show.png",
                       engine::Pixels{480, 280, 32, true, std::vector<uint8_t>(size_t{480} * 280 * 4)});
    app().scenes.replace(make<Scene>());
    player.frame();
  }
  ~OlderClient() {
    g_pCoreShell = nullptr;
    nisgetinfo = false;
    g_GameWorld = nullptr;
    strCoreInfo.clear();
  }

  void show(Node* box) {
    app().scenes.running()->addChild(box);
    player.frame();
  }
  // The global is assigned inside the argument, so it is already set when addChild runs.
  void enterWorld() { app().scenes.running()->addChild(g_GameWorld = make<KgameWorld>(), -1); }

  // Members are built before the constructor's body, which already draws a frame with player.
  RecordingCore core;
  TestApp player;
  StorageFolder folder;
};
