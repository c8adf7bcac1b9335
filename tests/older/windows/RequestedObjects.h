#pragma once
#include <vector>

#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Records.h"

// Stands between the windows and the world: answers of the world pass, but it gets no requests. Those of one
// kind, which are about an item or goods, are kept.
struct RequestedObjects : iCoreShell {
  RequestedObjects(iCoreShell& behind, Request which) : world(behind), kept(which) { g_pCoreShell = this; }
  ~RequestedObjects() override { g_pCoreShell = &world; }
  int OperationRequest(unsigned code, uintptr_t object, int number, int, const char*) override {
    if (Request{code} != kept) return 1;
    objects.push_back(*reinterpret_cast<const KUiObjAtRegion*>(object));
    value = number;
    return 1;
  }
  int GetGameData(unsigned code, uintptr_t parameter, int a, int b) override {
    if (Query{code} == Query::WorldSeconds && seconds) return seconds;
    return world.GetGameData(code, parameter, a, b);
  }
  iCoreShell& world;
  const Request kept;
  std::vector<KUiObjAtRegion> objects;
  int value = 0;    // of the last one
  int seconds = 0;  // the world's clock, unless 0
};
