#include "older/windows/game/GameLoop.h"

#include <algorithm>
#include <utility>

#include "core/Random.h"
#include "core/files/NameHash.h"
#include "core/text/Translate.h"
#include "gui/kit/Widgets.h"
#include "net/AppState.h"
#include "net/CGameClient.h"
#include "older/windows/chat/ChatBar.h"
#include "older/windows/game/AttackKeys.h"
#include "older/windows/game/Hud.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/login/LoadingPicture.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/TradeRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Ticks.h"

namespace {

constexpr int kSilentSteps = 180;
constexpr int64_t kMostBehindMs = 3000;
// Until it is lost, and until the player is told: in a quiet place the server may say nothing for 5.6
// seconds.
constexpr int64_t kClosedMs = 2000, kSilentMs = 7000;
constexpr int64_t kLongestEntryMs = 60000;  // then the player may try again or leave
constexpr int64_t kFirstPicturesMs = 400;   // of the map and the HUD, once the character is known

constexpr int kSpinnerZ = 5;  // that of dialogs

// Until the next attempt to connect again. At random, and longer after the first ones: else all players would
// log in at the same moments after a restart of the server.
int64_t relinkPauseMs(int attempts) {
  constexpr int kQuickAttempts = 5;
  return attempts < kQuickAttempts ? RandomNum(3000, 5000) : RandomNum(10000, 20000);
}

}  // namespace

GameLoop::GameLoop(KgameWorld& world)
    : m_world(world),
      m_heardMs(app().clock.steadyMs()),
      m_openMs(m_heardMs),
      m_entryMs(m_heardMs),
      m_relinkMs(m_heardMs),
      m_relinkPauseMs(relinkPauseMs(0)) {
  timerStart.Start();
}

void GameLoop::receive() {
  if (m_connecting) return finishSwitch();
  size_t length = 0;
  while (g_pClient && !m_connecting) {
    const char* const frame = g_pClient->GetPackFromServer(length);
    if (!frame || length == 0) return;
    m_heardMs = app().clock.steadyMs();
    eachMessage({frame, length}, [&](const Message& message) {
      if (const auto* order = message.as<GameServerSwitch>();
          order && ToClient{message.command()} == GameServerSwitch::kId) {
        ProcessSwitchGameSvrMsg(*order);
      } else if (g_pCoreShell && m_bIsGameSevConnecting) {
        g_pCoreShell->NetMsgCallbackFunc(message);
      }
      return true;
    });
  }
}

void GameLoop::tick() {
  if (!g_pCoreShell || bInBackground) return;
  if (std::exchange(bSkipBreatheOnce, false) || m_world.relinkBox()) {  // don't catch up afterwards
    m_nLogicTicks = 0;
    timerStart.Start();
    return;
  }
  constexpr int kMostTicks = kMostBehindMs * kTicksPerSecond / 1000;  // in one frame
  for (int i = 0; i < kMostTicks && timerStart.GetElapse() * kTicksPerSecond >= m_nLogicTicks * 1000; ++i) {
    g_pCoreShell->Breathe();
    g_fp->Activate();
    ++m_nLogicTicks;
  }
  const auto behindMs = static_cast<int64_t>(timerStart.GetElapse()) -
                        static_cast<int64_t>(m_nLogicTicks) * 1000 / kTicksPerSecond;
  if (behindMs > kMostBehindMs) bSkipBreatheOnce = true;  // it would run too fast for minutes
}

// It goes on after the next entry, unless the player does something himself there.
void GameLoop::interruptAutoPlay() {
  // Further attempts to connect find no character.
  m_playedByItself = AutoPlay::OpenAutoPlay() || (m_playedByItself && !_clientOperation);
  m_nAutoPlayCountdown = kAutoPlaySteps;
  _clientOperation = false;
}

void GameLoop::reconnect() {
  interruptAutoPlay();
  m_relinkMs = app().clock.steadyMs();
  m_relinkPauseMs = relinkPauseMs(m_relinks++);
  m_world.ccMessageBox_new(coreText("G_ERROR_GAMESERVER_DISCONNECTING").c_str(), "warning", true,
                           KgameWorld::kRelinkBox, 0, 0);
}

// A closed connection is known at once. A silent one may come back, so the player is only told.
void GameLoop::watchConnection() {
  const int64_t now = app().clock.steadyMs();
  const bool isPlaying = m_bIsGameSevConnecting && g_pClient && !m_connecting;
  if (!isPlaying) m_heardMs = now;
  if (!isPlaying || g_pClient->m_bConnected) m_openMs = now;
  const bool isSilent = now - m_heardMs >= kSilentMs;
  if (isSilent && !m_spinner) {
    logLine(LogLevel::Info, "game", "the server is silent");
    m_spinner = m_world.add(kit::createSpinner("silent server"), kit::centerOf(m_world), kSpinnerZ);
  } else if (!isSilent && m_spinner) {
    m_spinner->removeFromParent();
  }
  if (now - m_openMs < kClosedMs) return;
  logLine(LogLevel::Info, "game", "the server has closed the connection");
  m_world.cleanClient();
  if (Player[1].m_leaves.isOver()) return reconnect();
  nisgetinfo = false;  // another login would take the character back from the server
}

bool GameLoop::isServerSilent() const { return m_spinner.get() != nullptr; }

void GameLoop::beginEntry(bool wantsTrade, bool hadStall) {
  // Further attempts to connect find no character.
  m_wantsTrade |= wantsTrade;
  m_hadStall |= hadStall;
  if (hadStall) m_playedByItself = false;  // a seller must not go hunting with his goods
  // A new connection listens to no channel yet.
  if (m_world.m_chatBar && m_world.m_chatBar->window())
    m_world.m_chatBar->window()->ReleaseActivateChannelAll();
  m_entering = true;
  m_uncoveredAtMs = 0;
  m_entryMs = app().clock.steadyMs();
  coverEntry();  // at once: the world is black now
}

void GameLoop::coverEntry() {
  if (!m_entering) return;
  if (!m_cover && (m_connecting || m_bIsGameSevConnecting)) {
    auto* const picture = make<LoadingPicture>();
    picture->setPercent(100);
    picture->add(kit::createSpinner("entering"), kit::centerOf(*picture), 3);
    m_cover = m_world.add(picture, {}, kSpinnerZ);  // message boxes open later and lie above it
  }
  const int64_t now = app().clock.steadyMs();
  if (!m_bIsGameSevConnecting) m_entryMs = now;
  // A map whose files are missing is never open, but the player must be able to leave it.
  if (!m_bIsPlayerInGame || !Player[1].hasNpc() || !g_ScenePlace->isPaint()) {
    m_uncoveredAtMs = now + kFirstPicturesMs;
    if (now - m_entryMs < kLongestEntryMs) return;
    m_world.cleanClient();
    reconnect();
  } else if (now >= m_uncoveredAtMs) {
    m_entering = false;
    if (m_cover) m_cover->removeFromParent();
  }
}

void GameLoop::noteReport(bool isFresh) {
  constexpr int kMostStale = 180;  // about 15 seconds, with the world's own delay
  m_staleReports = isFresh ? 0 : m_staleReports + 1;
  if (m_staleReports <= kMostStale) return;
  m_staleReports = 0;
  m_world.cleanClient();
  reconnect();
}

void GameLoop::watch(float seconds) {
  watchConnection();
  coverEntry();
  // Both have their own end. On a slow line an entry may take some seconds.
  if (m_connecting || (m_entering && m_bIsGameSevConnecting)) g_ScenePlace->m_nSkippedPaints = 0;
  const int steps = m_steps.due(seconds);
  const bool isPainted = g_ScenePlace->isPaint() || g_ScenePlace->m_nSkippedPaints == 0;
  m_unpaintedSteps = isPainted ? 0 : m_unpaintedSteps + steps;
  // The world is still painted while the player waits for the connection.
  const int64_t now = app().clock.steadyMs();
  const bool isRelinking = m_world.relinkBox() != nullptr;
  if (!isRelinking) {
    m_relinkMs = now;
    m_relinks = 0;
  }
  if (isRelinking ? now - m_relinkMs >= m_relinkPauseMs : m_unpaintedSteps >= kSilentSteps) reconnect();
  if (m_world.relinkBox()) g_ScenePlace->m_nSkippedPaints = 0;
  if (!m_bIsPlayerInGame || !Player[1].hasNpc() || !g_ScenePlace->isPaint()) return;
  const auto ends = [steps](int& countdown) {
    return countdown > 0 && (countdown = std::max(countdown - steps, 0)) == 0;
  };
  if (ends(m_world.m_nTongNameCountdown)) finishEntry();
  const bool canPlay = Player[1].npc().m_FightMode || m_playedByItself;
  if (canPlay && ends(m_nAutoPlayCountdown)) {
    const bool start = std::exchange(m_playedByItself, false);
    if (!_clientOperation) m_world.autoCallback(nullptr, start);
  }
}

// A moment after each entry, also at another server: by then the character's guild and skills are known.
void GameLoop::finishEntry() {
  const KNpc& own = Player[1].npc();
  logLine(LogLevel::Info, "game", textf("%s is on map %d", own.m_Name.c_str(), SubWorld->m_SubWorldID));
  if (own.m_TongFigure >= 0 && !own.m_TongName.empty())
    Player[1].m_cTong.m_dwTongNameID = nameHash(own.m_TongName);
  if (std::exchange(m_wantsTrade, false) && own.GetMenuState() == MenuState::kNone)
    ask(request::SwitchTradeSign{});
  if (std::exchange(m_hadStall, false) && !own.m_IsStall)
    tellPlayer("Sạp hàng đã đóng khi kết nối lại. Hãy bày bán lại.");
  m_world.QueryAllChannel();
  m_world.m_attackKeys->restore();  // the entry has put the weapon's attack on the main key
}

// ---- To another game server

bool GameLoop::ProcessSwitchGameSvrMsg(const GameServerSwitch& order) {
  const uint8_t* const at = order.address;
  const bool hasAddress = at[0] || at[1] || at[2] || at[3];
  if (!hasAddress || order.port == 0) {
    showBox("Map này chưa mở vui lòng quay lại sau!");
    return false;
  }
  interruptAutoPlay();
  if (!g_pClient) g_pClient = new CGameClient(2, 2, 524288, 1024, 1);
  m_bIsGameSevConnecting = 0;
  g_pClient->Shutdown();
  g_pClient->setBufferEmpty();
  m_bIsPlayerInGame = 0;
  nPlaceId = nNativePlaceId = -1;
  m_ticket = order.ticket;
  m_address = textf("%d.%d.%d.%d", at[0], at[1], at[2], at[3]);
  logLine(LogLevel::Info, "game", "changes to the game server " + m_address);
  m_connecting.emplace(*g_pClient, m_address, uint16_t{order.port});
  const auto awards = Player[1].m_nAwardValue;
  m_world.enterAgain();
  Player[1].m_nAwardValue = awards;  // the login goes on, and with it the time that counts for them
  return true;
}

void GameLoop::finishSwitch() {
  const std::optional<bool> connected = m_connecting->connected();
  if (!connected) return;
  m_connecting.reset();
  if (*connected) {
    g_pClient->setBreakTheead(false);
    g_pClient->Startup();
    g_pClient->m_bConnected = true;
    if (g_pClient->Send(
            GameServerLogin{.id = static_cast<uint8_t>(GameServerLogin::kId), .ticket = m_ticket})) {
      m_bIsGameSevConnecting = 1;
      m_world.setUpChatChannel();
      return;
    }
  }
  showBox(coreText("G_ERROR_GAMESERVER_CONNECT_FAILED"), m_address);
}
