/*
 * Passes the shell's basic operations to the world's global objects and carries the world's
 * notices outward. A notice goes from CoreDataChanged to the registered IClientCallback;
 * KClientCallback hands it on to the current game layer.
 */
#include "older/world/shell/CoreShell.h"

#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"

namespace {

// Not owned: nothing here deletes it, so it must outlive its registration.
IClientCallback* l_pDataChangedNotifyFunc = nullptr;

}  // namespace

int nIsGaldInit = 0;
iCoreShell* g_pCoreShell = nullptr;

iCoreShell* CoreGetShell() {
  static KCoreShell shell;
  g_InitCore();
  return &shell;
}

KCoreShell::~KCoreShell() = default;

// The map set advances before the scene, so the scene works from this tick's state.
int KCoreShell::Breathe() {
  g_SubWorldSet->MainLoop();
  g_ScenePlace->Breathe();
  return 1;
}

uint32_t KCoreShell::GetSubGameTime() { return g_SubWorldSet->GetGameTime(); }

void KCoreShell::NetMsgCallbackFunc(const Message& message) { g_ProtocolProcess->ProcessNetMsg(message); }

void KCoreShell::SetRepresentAreaSize(int width, int height) {
  g_ScenePlace->RepresentShellReset();
  g_ScenePlace->SetRepresentAreaSize(width, height);
}

int KCoreShell::SetCallDataChangedNofify(IClientCallback* callback) {
  l_pDataChangedNotifyFunc = callback;
  return 1;
}

KClientCallback g_ClientCallback;

void KClientCallback::CoreDataChanged(const std::any& notice) { gameLayer().CoreDataChangedCallback(notice); }

// Notices that come while no callback is registered are dropped, not queued.
void CoreDataChanged(const std::any& notice) {
  if (l_pDataChangedNotifyFunc) l_pDataChangedNotifyFunc->CoreDataChanged(notice);
}
