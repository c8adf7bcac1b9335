#pragma once
// Whether the program is in the background, where the connection's reading thread replies to the server.
#include <atomic>
#include <cstdint>

inline std::atomic<bool> bInBackground{false};
inline int64_t g_lastForegroundMs = 0;  // the steady clock at the last return to the foreground; 0: none yet
