#pragma once
// Sees every received message first, on the socket thread. It takes ping echoes and login refusals, and
// answers the server's time requests while the program is in the background and no frames run.
#include <cstddef>
#include <cstdint>

// What the hook needs for the time reply.
struct HookValues {
  uint32_t playerId = 0;
  uint64_t serverTimeSec = 0, serverTimeSyncMs = 0, tickBaseMs = 0;
};

// Main thread.
void installSocketHook();
void removeSocketHook();
void resetSocketHook();
void publishToSocketHook(const HookValues&);
int64_t lastSocketReceiveMs();  // steady clock; 0: nothing yet
bool isServerSilent();          // so long that the player sees a spinner; what is sent now may be lost

bool socketMessageHook(const char* body, size_t length);  // true: the message is consumed
