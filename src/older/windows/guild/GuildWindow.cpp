/*
 * Keeps the window built last as the open one; destroying an older one changes nothing.
 */
#include "older/windows/guild/GuildWindow.h"

namespace {
GuildWindow* g_TongInfo = nullptr;
}

GuildWindow::GuildWindow() { g_TongInfo = this; }
GuildWindow::~GuildWindow() {
  if (g_TongInfo == this) g_TongInfo = nullptr;
}
GuildWindow* openGuildWindow() { return g_TongInfo; }
