#pragma once
// The older world core: its shell and the objects created at its start. It has no world yet.
#include <cstdint>
#include <map>
#include <string>

#include "net/CGameClient.h"

class IClientCallback {
 public:
  virtual ~IClientCallback() = default;
  virtual void CoreDataChanged(unsigned code, uintptr_t data, long value, int extra) = 0;
};
class KClientCallback : public IClientCallback {
 public:
  void CoreDataChanged(unsigned, uintptr_t, long, int) override {}
};

class iCoreShell {
 public:
  virtual ~iCoreShell() = default;
  virtual void SetRepresentAreaSize(int width, int height) = 0;
  virtual int SetCallDataChangedNofify(IClientCallback*) = 0;

  // The size of an older message. Positive: the total size. Negative: a 16-bit length follows the id and
  // counts all bytes after the id. 0: unknown id.
  virtual int GetProtocolSize(uint8_t id) = 0;
  virtual void NetMsgCallbackFunc(const void* message) = 0;  // one whole message
  virtual int OperationRequest(unsigned operation, uintptr_t a, uintptr_t b, int c = 0) = 0;
};

class KCoreShell : public iCoreShell {
 public:
  void SetRepresentAreaSize(int, int) override {}
  int SetCallDataChangedNofify(IClientCallback* callback) override;
  int GetProtocolSize(uint8_t id) override { return id < 65 || id > 254 ? -1 : 0; }
  void NetMsgCallbackFunc(const void*) override {}
  int OperationRequest(unsigned, uintptr_t, uintptr_t, int) override { return 1; }

 private:
  IClientCallback* m_callback = nullptr;
};

iCoreShell* CoreGetShell();  // starts the core on every call: call it once, guarded by nIsGaldInit

extern int nIsGaldInit;           // 1 once a login scene has started the core
extern iCoreShell* g_pCoreShell;  // null until then
extern KClientCallback g_ClientCallback;
extern std::map<std::string, std::string> strCoreInfo;  // texts by key; a missing key gives ""

// Path finding on the older maps.
class FaceBook_link {
 public:
  void reSet(bool) {}
};
extern FaceBook_link g_fp;
