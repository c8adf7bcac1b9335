#pragma once
// The way into the older world: `ask` with a record of a subject, such as items/ItemRequests.h, or the
// shell's other operations. Main thread.
//
//   ask(request::BuyGoods{.goods = 3, .count = 2});  // false: refused
//   const int money = ask(query::Money{});
#include <any>
#include <cstdint>
#include <type_traits>
#include <utility>

#include "net/Message.h"
#include "older/world/shell/Notices.h"

struct KUiPlayerItem;
struct KUiShopPageItem;

// What a test answers in place of the world.
class AskDouble {
 public:
  virtual ~AskDouble() = default;
  virtual bool request(const std::any& record) = 0;
  virtual bool query(const std::any& record, std::any& answer) = 0;  // false: the world answers
};

// Everything does nothing here, so that a test's double overrides only what it needs.
class iCoreShell {
 public:
  virtual ~iCoreShell() = default;

  virtual int Breathe() { return 0; }              // one tick of the world, 18 a second
  virtual uint32_t GetSubGameTime() { return 0; }  // ticks

  virtual void NetMsgCallbackFunc(const Message&) {}

  virtual AskDouble* askDouble() { return nullptr; }  // only tests have one

  virtual void SetRepresentAreaSize(int /*width*/, int /*height*/) {}
  virtual int SetCallDataChangedNofify(IClientCallback*) { return 0; }

  // Moving. Screen points have their origin at the upper left, y down.
  virtual void GotoWhere(int /*x*/, int /*y*/, int /*mode*/, bool /*findPath*/) {}
  virtual void Goto(int /*direction of 64*/, int /*mode*/) {}
  virtual void SetNpcCurPos() {}

  // Choosing characters and objects. `keep`: the choice lasts.
  virtual int FindSelectNPC(int /*x*/, int /*y*/, int /*relations*/, bool /*keep*/, KUiPlayerItem*,
                            int& /*kind*/) {
    return 0;
  }
  virtual int FindSelectObject(int /*x*/, int /*y*/, bool /*keep*/, int& /*index*/, int& /*kind*/) {
    return 0;
  }
  virtual int FindSpecialNPC(const char* /*name*/, KUiPlayerItem*, int& /*kind*/) { return 0; }
  virtual int ChatSpecialPlayer(const KUiPlayerItem*, const char* /*text*/, uint16_t /*length*/) { return 0; }
  virtual int LockSomeoneUseSkill(int /*npc*/, int /*skill*/) { return 0; }
  virtual int LockSomeoneAction(int /*npc*/) { return 0; }
  virtual int LockObjectAction(int /*object*/) { return 0; }
  virtual void resetPeopledx() {}

  virtual int UseSkill(int /*x*/, int /*y*/, int /*skill*/, int /*target*/) { return 0; }
  virtual int GetSkillLiveTime(int /*skill*/) { return 0; }

  // Automatic play
  virtual int MainAttack(int /*npc*/) { return 0; }
  virtual int clientPickItem() { return 0; }

  // Shops, trade, team
  virtual int GetDataNpcShop(int /*shop*/, KUiShopPageItem*, int) { return 0; }
  virtual int GetDataDynamicShop(int /*shop*/, KUiShopPageItem*, int) { return 0; }
  virtual int ClearClientRoom(int /*room*/) { return 0; }
  virtual void __opensysui(int, int) {}
  virtual int TradeApplyStart(int /*npc*/) { return 0; }
  virtual int getTradeState() { return 0; }
  virtual void setPadCanMove(int /*kind*/, bool) {}
};

// Each operation is written in the folder of its subject.
class KCoreShell : public iCoreShell {
 public:
  ~KCoreShell() override;
  int Breathe() override;
  uint32_t GetSubGameTime() override;
  void NetMsgCallbackFunc(const Message&) override;
  void SetRepresentAreaSize(int width, int height) override;
  int SetCallDataChangedNofify(IClientCallback*) override;
  void GotoWhere(int x, int y, int mode, bool findPath) override;
  void Goto(int direction, int mode) override;
  void SetNpcCurPos() override;
  int FindSelectNPC(int x, int y, int relations, bool keep, KUiPlayerItem*, int& kind) override;
  int FindSelectObject(int x, int y, bool keep, int& index, int& kind) override;
  int FindSpecialNPC(const char* name, KUiPlayerItem*, int& kind) override;
  int ChatSpecialPlayer(const KUiPlayerItem*, const char* text, uint16_t length) override;
  int LockSomeoneUseSkill(int npc, int skill) override;
  int LockSomeoneAction(int npc) override;
  int LockObjectAction(int object) override;
  void resetPeopledx() override;
  int UseSkill(int x, int y, int skill, int target) override;
  int GetSkillLiveTime(int skill) override;
  int MainAttack(int npc) override;
  int clientPickItem() override;
  int GetDataNpcShop(int shop, KUiShopPageItem*, int) override;
  int GetDataDynamicShop(int shop, KUiShopPageItem*, int) override;
  int ClearClientRoom(int room) override;
  void __opensysui(int, int) override;
  int TradeApplyStart(int npc) override;
  int getTradeState() override;
  void setPadCanMove(int kind, bool) override;

  // Nothing calls these.
  int GetProtocolSize(uint8_t id);  // with the id; -1: a 16-bit length follows the id, 0: unknown
  void SendNewDataToServer(const void* bytes, int size);
  void setNpcDir(int x, int y);
  void setSand();  // stop
  void GetNpcCurPos(int& x, int& y);
  int AutoUseSkill();
  int AutoChangeItem(int item);
  void Setpos(int x, int y);
  int GetAutoplayid(bool withSwitch);
  void YaBiao();
  void Guaji(int radius, int value, int seconds);
  void Activate_Ai(int npc);
  int ViewPlayerShopApplyStart(int npc);
  void __ApplyAddTeam(int npc);
  // What windows ask by records, by number instead: see unused/NumberedCalls.cpp. `parameter` is a record or
  // a number.
  int OperationRequest(unsigned, uintptr_t parameter, int, int, const char* text = nullptr);
  int GetGameData(unsigned, uintptr_t parameter, int, int);
  int SceneMapOperation(unsigned, uintptr_t parameter, int);
  int TeamOperation(unsigned, uintptr_t parameter, int);
  int TongOperation(unsigned, uintptr_t parameter, intptr_t, int, const char* text);
};

// Starts the world on every call: call it once, guarded by nIsGaldInit, and keep the result in g_pCoreShell.
iCoreShell* CoreGetShell();
extern int nIsGaldInit;           // 1 once a login scene has started the world
extern iCoreShell* g_pCoreShell;  // null until then

// False: refused, or there is no world. A function that returns nothing refuses nothing.
template <class Request>
  requires requires(const Request& request) { carryOut(request); }
bool ask(const Request& request) {
  if (!g_pCoreShell) return false;
  if (AskDouble* const test = g_pCoreShell->askDouble()) return test->request(request);
  if constexpr (std::is_void_v<decltype(carryOut(request))>) {
    carryOut(request);
    return true;
  } else {
    return carryOut(request);
  }
}

template <class Query>
using AnswerOf = decltype(answer(std::declval<const Query&>()));

// Without a world: false, 0 or nothing.
template <class Query>
AnswerOf<Query> ask(const Query& query) {
  if (!g_pCoreShell) return {};
  AskDouble* const test = g_pCoreShell->askDouble();
  if (std::any given; test && test->query(query, given))
    return given.has_value() ? std::any_cast<AnswerOf<Query>>(given) : AnswerOf<Query>{};
  return answer(query);
}
