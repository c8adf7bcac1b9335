/*
 * Cuts a frame from the server into messages and hands each one to the handler for its id. The
 * handlers' tables also give the sizes, so eachMessage needs a right size for an id even if nobody
 * handles it. ProcessNetMsg releases the item lock before the handler runs, so a lock set by the
 * handler itself stays.
 */
#include "older/world/messages/OlderDispatch.h"

#include <array>

#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/Login.h"

namespace {

constexpr uint8_t kFirstId = 65, kLastId = 254;
constexpr uint8_t kServerSwitch = static_cast<uint8_t>(GameServerSwitch::kId);

const OlderHandler& handlerOf(uint8_t id) {
  static const auto handlers = [] {
    std::array<OlderHandler, 256> byId{};
    // If two tables name the same id, the later one in this list wins.
    for (const auto& table :
         {kFigureMessages, kFigureCommands, kObjectMessages, kOwnMessages, kItemMessages, kSocialMessages,
          kTextMessages, kExtensionMessages, kOlderGuildMessages, kSessionMessages, kWindowMessages})
      for (const OlderHandler& row : table) byId[row.id] = row;
    return byId;
  }();
  return handlers[id];
}

bool isLookedUp(uint8_t id) { return id >= kFirstId && id <= kLastId; }

// The whole size of the message at the start of these bytes; 0 if it can't be told.
size_t wholeSize(const Message& rest) {
  const uint8_t id = rest.command();
  if (id == kServerSwitch) return sizeof(GameServerSwitch);
  if (!isLookedUp(id)) return 0;
  const int size = olderSizeOf(id);
  if (size != OlderHandler::kVariable) return static_cast<size_t>(size);
  const auto length = rest.list<std::array<uint8_t, 2>>(1, 1);
  // The length has its low byte first and counts itself but not the id: bytes 5 and 1 give 261, so
  // the message has 262. Less than 2 can't be right and reads as unknown.
  const size_t afterId = length.empty() ? 0 : length[0][0] + (size_t{length[0][1]} << 8);
  return afterId < 2 ? 0 : 1 + afterId;
}

}  // namespace

Global<KProtocolProcess> g_ProtocolProcess;

int olderSizeOf(uint8_t id) { return isLookedUp(id) ? handlerOf(id).size : OlderHandler::kVariable; }

void eachMessage(const Message& frame, const std::function<bool(const Message&)>& take) {
  for (std::span<const uint8_t> rest = frame.bytes(); !rest.empty();) {
    const size_t size = wholeSize({rest.data(), rest.size()});
    // Without a usable size the next message can't be found, so the rest of the frame is dropped.
    if (size == 0 || size > rest.size()) return;
    // Nothing after a server switch is read, even if bytes are left.
    const bool last = rest[0] == kServerSwitch;
    if (!take({rest.data(), size}) || last) return;
    rest = rest.subspan(size);
  }
}

void KProtocolProcess::ProcessNetMsg(const Message& message) {
  if (!isLookedUp(message.command())) return;
  const auto handle = handlerOf(message.command()).handle;
  if (!handle) return;
  Player[1].m_ItemList.UnlockOperation();  // whatever the server says answers a pending request
  handle(message);
}
