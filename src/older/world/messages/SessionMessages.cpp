// The end of the entry into the world, pings and the forced exit.
#include "protocol/older/Session.h"

#include "core/text/Translate.h"
#include "engine/base/App.h"
#include "engine/base/Clock.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/sound/KMapMusic.h"
#include "protocol/older/Entry.h"
#include "protocol/older/SendOlder.h"

namespace {

// Keeps the low 32 bits of the milliseconds, which start again from 0 after about 49.7 days. Only
// differences between two such times are meaningful.
uint32_t clientTime() { return static_cast<uint32_t>(engine::app().clock.wallMs()); }

void SyncClientEnd(const EntryFinished& finished) {
  // Two checks come before anything changes: a result of 0 refuses the entry with a reason, a key
  // other than curMobileKey refuses it without one.
  if (!finished.result) return notify(notice::EntryRefused{.reason = "G_LOGIN_FAIL"});
  if (finished.key != curMobileKey) return notify(notice::EntryRefused{});
  tellPlayer(coreText("G_LOGIN_SUCCESS"));
  // Confirms the entry with the same key before any other request is sent, such as the one that
  // locks the storage below.
  sendOlder(EntryAnswer{.result = finished.result, .key = curMobileKey});
  m_bIsPlayerInGame = 1;
  KPlayer& player = Player[1];
  player.SetDefaultImmedSkill();
  SendClientCPLockCmd();
  g_MapMusic->Start(SubWorld->m_SubWorldID, static_cast<int>(SubWorld->m_dwCurrentTime),
                    player.npc().m_FightMode);
  player.m_cPK.Init();
  // Comes last, so that whoever hears of the entry finds the skill, the music and the PK state
  // already set up.
  notify(notice::Entered{});
}

void s2cPing(const ServerPing& ping) {
  // The server's time goes back unchanged, so the server can measure the round trip by its own
  // clock.
  sendOlder(ServerPingAnswer{.serverTime = ping.serverTime, .clientTime = clientTime()});
}

void ServerReplyClientPing(const ClientPingAnswer& answer) {
  g_SubWorldSet->m_dwPingTime = answer.clientTime;
  // Half the round trip: a ping sent at 1000 and answered at 1080 gives 40. The subtraction is
  // unsigned, so it also holds when the 32-bit time has wrapped in between.
  g_SubWorldSet->m_nPing = static_cast<int>((clientTime() - answer.clientTime) >> 1);
}

void s2ckickoutgame(const KickedOut& message) {
  if (message.leaves) gameLayer().KickOutGame();
}

// Rows without a handler matter too. Their size tells where the next message begins; with an
// unknown id, the rest of the frame would be lost.
constexpr OlderHandler kRows[] = {
    onOlder<EntryFinished, SyncClientEnd>(),
    onOlder<ServerPing, s2cPing>(),
    onOlder<ClientPingAnswer, ServerReplyClientPing>(),
    onOlder<KickedOut, s2ckickoutgame>(),
    // Only stepped over
    {.id = 65, .size = OlderHandler::kVariable},
    {.id = 66, .size = OlderHandler::kVariable},
    {.id = 71, .size = OlderHandler::kVariable},
    {.id = 72, .size = OlderHandler::kVariable},
    {.id = 87, .size = OlderHandler::kVariable},
    {.id = 88, .size = OlderHandler::kVariable},
    {.id = 97, .size = OlderHandler::kVariable},
    {.id = 157, .size = 66},
    {.id = 215, .size = OlderHandler::kVariable},
    {.id = 216, .size = OlderHandler::kVariable},
    {.id = 221, .size = 3},
    {.id = 253, .size = OlderHandler::kVariable},
};

}  // namespace

extern const std::span<const OlderHandler> kSessionMessages = kRows;
