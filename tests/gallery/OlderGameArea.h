#pragma once
// The running game of the older client, for the pages that need its layer.
#include "OlderData.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/Entry.h"
#include "older/world/messages/OlderDispatch.h"
#include "protocol/older/SendOlder.h"

// Hands messages to the world as if the server had sent them.
inline void receiveOlder(const std::string& bytes) {
  eachMessage({bytes.data(), bytes.size()}, [](const Message& message) {
    g_pCoreShell->NetMsgCallbackFunc(message);
    return true;
  });
}

// The player stands in the town, as after a login. The layer covers the whole page.
template <class Edition>
KgameWorld& enterOlderGame(Node& area, const OlderEntry& entry = {}) {
  nisgetinfo = true;
  g_ReleaseCore();  // or the map of an earlier page counts as loaded
  openOlderWorld().SetCallDataChangedNofify(&g_ClientCallback);
  redirectOlder([](std::string_view) { return true; });
  KgameWorld* const world = area.add(make<Edition>(), area.toOwn({0, 0}));
  for (const std::string& bytes : entry.messages()) receiveOlder(bytes);
  return *world;
}
