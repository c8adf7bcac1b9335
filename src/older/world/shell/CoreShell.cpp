#include "older/world/shell/CoreShell.h"

#include <array>

#include "net/CGameClient.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/shell/Calls.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"

namespace {

using Calls = std::array<const CallRow*, 128>;  // by code

Calls join(std::initializer_list<std::span<const CallRow>> tables) {
  Calls calls{};
  for (const auto& table : tables)
    for (const CallRow& row : table) calls.at(row.code) = &row;
  return calls;
}

const CallRow* find(const Calls& calls, unsigned code) { return code < calls.size() ? calls[code] : nullptr; }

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

int KCoreShell::Breathe() {
  g_SubWorldSet->MainLoop();
  g_ScenePlace->Breathe();
  return 1;
}

uint32_t KCoreShell::GetSubGameTime() { return g_SubWorldSet->GetGameTime(); }

int KCoreShell::GetProtocolSize(uint8_t id) { return olderSizeOf(id); }
void KCoreShell::NetMsgCallbackFunc(const Message& message) { g_ProtocolProcess->ProcessNetMsg(message); }

void KCoreShell::SendNewDataToServer(const void* bytes, int size) {
  if (g_pClient && size > 0) g_pClient->SendPackToServer(bytes, static_cast<size_t>(size));
}

int KCoreShell::OperationRequest(unsigned code, uintptr_t parameter, int value, int value2,
                                 const char* text) {
  static const Calls calls = join({kItemRequests, kStallRequests, kPlayerRequests, kTradeRequests,
                                   kServiceRequests, kSkillRequests, kAutoPlayRequests});
  const CallRow* const row = find(calls, code);
  return row ? row->call(parameter, value, value2, text) : 1;
}

int KCoreShell::GetGameData(unsigned code, uintptr_t parameter, int value, int value2) {
  static const Calls calls =
      join({kItemQueries, kStallQueries, kPlayerQueries, kTradeQueries, kServiceQueries, kSkillQueries});
  const CallRow* const row = find(calls, code);
  return row ? row->call(parameter, value, value2, nullptr) : 0;
}

void KCoreShell::SetRepresentAreaSize(int width, int height) {
  g_ScenePlace->RepresentShellReset();
  g_ScenePlace->SetRepresentAreaSize(width, height);
}

int KCoreShell::SetCallDataChangedNofify(IClientCallback* callback) {
  l_pDataChangedNotifyFunc = callback;
  return 1;
}

KClientCallback g_ClientCallback;

void KClientCallback::CoreDataChanged(unsigned code, uintptr_t data, long value, int extra) {
  gameLayer().CoreDataChangedCallback(code, data, value, extra);
}

void CoreDataChanged(unsigned code, uintptr_t data, long value, int extra) {
  if (l_pDataChangedNotifyFunc) l_pDataChangedNotifyFunc->CoreDataChanged(code, data, value, extra);
}
