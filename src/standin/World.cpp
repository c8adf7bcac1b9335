/*
 * Holds the globals of the older core and starts it: CoreGetShell creates the game client if there
 * is none, loads the texts by key and returns the shell.
 */
#include "standin/World.h"

#include "core/settings/KTabFile.h"
#include "core/text/Translate.h"

int nIsGaldInit = 0;
iCoreShell* g_pCoreShell = nullptr;
KClientCallback g_ClientCallback;
std::map<std::string, std::string> strCoreInfo;
FaceBook_link g_fp;

int KCoreShell::SetCallDataChangedNofify(IClientCallback* callback) {
  m_callback = callback;
  return 1;
}

iCoreShell* CoreGetShell() {
  if (!nAcclient) nAcclient = new CGameClient(2, 2, 262144, 8192, 0);

  KTabFile texts;
  // Without this, a repeated call would keep keys that the newly loaded table lacks.
  strCoreInfo.clear();
  if (texts.Load(_clientlanguage == 1 ? "\\settings\\lang\\zh\\stringtable_core.txt"
                                      : "\\update10\\stringtable_core.txt"))
    for (int row = 2; row <= texts.GetHeight(); ++row) {
      char key[64], value[256];
      texts.GetString(row, "key", "no key", key, sizeof key);
      texts.GetString(row, "value", "no value", value, sizeof value);
      // If a key occurs twice, the later row wins.
      strCoreInfo[key] = value;
    }

  static KCoreShell shell;
  return &shell;
}
