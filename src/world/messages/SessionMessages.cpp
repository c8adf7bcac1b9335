/*
 * Answers the server's pings, leaves the game when the server says so, and lists the session
 * messages. Only the two `onOlder` rows tie a message to a function; the others give an id and a
 * size.
 */
#include "engine/base/App.h"
#include "engine/base/Clock.h"
#include "protocol/older/SendOlder.h"
#include "protocol/older/Session.h"
#include "world/messages/OlderDispatch.h"
#include "world/shell/GameLayer.h"

namespace {

// Sends the server's time back unchanged, with the own clock beside it. The cast keeps the low 32
// bits of the milliseconds, so that value starts again at 0 about every 49.7 days.
void s2cPing(const ServerPing& ping) {
  sendOlder(ServerPingAnswer{.serverTime = ping.serverTime,
                             .clientTime = static_cast<uint32_t>(engine::app().clock.wallMs())});
}

// A message whose `leaves` is zero has no effect.
void s2ckickoutgame(const KickedOut& message) {
  if (message.leaves) gameLayer().KickOutGame();
}

constexpr OlderHandler kRows[] = {
    onOlder<ServerPing, s2cPing>(),
    onOlder<KickedOut, s2ckickoutgame>(),
    {.id = 65, .size = OlderHandler::kVariable},
    {.id = 66, .size = OlderHandler::kVariable},
    {.id = 67, .size = 9},  // SyncClientEnd
    {.id = 71, .size = OlderHandler::kVariable},
    {.id = 72, .size = OlderHandler::kVariable},
    {.id = 87, .size = OlderHandler::kVariable},
    {.id = 88, .size = OlderHandler::kVariable},
    {.id = 97, .size = OlderHandler::kVariable},
    {.id = 157, .size = 66},
    {.id = 174, .size = 5},  // ServerReplyClientPing
    {.id = 215, .size = OlderHandler::kVariable},
    {.id = 216, .size = OlderHandler::kVariable},
    {.id = 221, .size = 3},
    {.id = 253, .size = OlderHandler::kVariable},
};

}  // namespace

extern const std::span<const OlderHandler> kSessionMessages = kRows;
