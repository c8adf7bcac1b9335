// What the sample server doesn't have. The player is told so.
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Scripts.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm {
namespace {

// Answers three requests with a line of text to the sender and changes nothing else. Each handler
// ignores the content of its request, and the service at the end binds them for players in the
// OlderPlaying stage.
void refuseOffline(OlderPlayer& player, const PlayOffline&) {
  tellOlder(player, "Máy chủ này chưa có ủy thác rời mạng.");
}
void refuseMeridian(OlderPlayer& player, const RaiseMeridian&) {
  tellOlder(player, "Máy chủ này chưa có đả thông kinh mạch.");
}
// Refuses whoever sends it, without looking at his rights.
void refuseCommand(OlderPlayer& player, const GmCommand&) {
  tellOlder(player, "Chỉ quản trị viên mới dùng được lệnh này.");
}

const Service kUnavailable{on<PlayOffline>(Stage::OlderPlaying, "older-offline", refuseOffline),
                           on<RaiseMeridian>(Stage::OlderPlaying, "older-meridian", refuseMeridian),
                           on<GmCommand>(Stage::OlderPlaying, "older-gm", refuseCommand)};

}  // namespace
}  // namespace realm
