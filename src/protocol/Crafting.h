#pragma once
// Crafting at an NPC, the operations of the make-to box, and the treasure-box wheel.
#include "protocol/ItemRecord.h"
#include "protocol/MessageId.h"

// The operation that a result answers.
enum class MakeKind : uint16_t { Compose = 1, Craft = 2, StarUp = 3, Socket = 4, Soul = 5, Modify = 6 };

// The result of crafting. The make-to box only tells Success from everything else.
enum class MakeResult : int8_t { Success, Failure, White, Blue, Yellow, Divine, Purple };

#pragma pack(push, 1)

struct MaterialEntry {
  uint32_t baseId;
  uint8_t level;
  uint8_t count;
};
static_assert(sizeof(MaterialEntry) == 6);

// ---- At an NPC

struct stMakeObjectPropertyUserCmd {  // client → server; `count` MaterialEntry records follow
  static constexpr MessageId kId{Command::Property, 9};
  static constexpr bool kStamped = true;
  stNullUserCmd head;
  uint32_t productId;  // 0, with no materials: the guessing wheel has stopped
  uint32_t count;
};
static_assert(sizeof(stMakeObjectPropertyUserCmd) == 14);

using stFoundItemPropertyUserCmd = EmptyMessage<Command::Property, 9>;  // server → client: start that wheel

struct stModifyObjectPropertyUserCmd {  // client → server
  static constexpr MessageId kId{Command::Property, 45};
  static constexpr MessageId kEquipMakeId{Command::Property, 46}, kEquipZsMakeId{Command::Property, 47};
  stNullUserCmd head;
  uint8_t kind;
  uint32_t targetId;
  MaterialEntry stone;
};
static_assert(sizeof(stModifyObjectPropertyUserCmd) == 17);

struct stMakeLevelPropertyUserCmd {  // client → server; `count` MaterialEntry records follow
  static constexpr MessageId kId{Command::Property, 48};
  stNullUserCmd head;
  uint32_t targetId;
  uint32_t count;
};
static_assert(sizeof(stMakeLevelPropertyUserCmd) == 14);

struct stHoleMakePropertyUserCmd {  // client → server: open a socket
  static constexpr MessageId kId{Command::Property, 23};
  stNullUserCmd head;
  uint32_t targetId;
  MaterialEntry stone;
};
static_assert(sizeof(stHoleMakePropertyUserCmd) == 16);

// ---- The make-to box. `boxSlot` is the worn box that holds the items, 0 or 1.

struct ComposeRequest {  // client → server
  static constexpr MessageId kId{Command::Property, 11};
  stNullUserCmd head;
  uint8_t factor;  // this many items become one
  uint8_t boxSlot;
};
static_assert(sizeof(ComposeRequest) == 8);

template <uint8_t Parameter>
struct BoxRequest {  // client → server
  static constexpr MessageId kId{Command::Property, Parameter};
  stNullUserCmd head;
  uint8_t boxSlot;
};
using StarUpRequest = BoxRequest<10>;
using SoulLockRequest = BoxRequest<21>;
using SoulInlayRequest = BoxRequest<22>;
static_assert(sizeof(StarUpRequest) == 7);

struct stResponsePropertyUserCmd {  // server → client: the result of any request above
  static constexpr MessageId kId{Command::Property, 129};
  static constexpr size_t kMinimumSize = 9;
  stNullUserCmd head;
  MakeKind kind;
  MakeResult result;
  FixedText<256> text;  // replaces the client's own line
};
static_assert(sizeof(stResponsePropertyUserCmd) == 265);

// ---- The treasure box. OpenTreasureBoxRequest is in Items.h.

struct stGetCowBoxInitCmd {  // server → client
  static constexpr MessageId kId{Command::TreasureBox, 2};
  static constexpr int kPrizes = 17;
  stNullUserCmd head;
  _Object prizes[kPrizes];  // the center, then the ring
  int32_t stopCell;         // 1 to 16
  uint32_t boxBaseId;
};
static_assert(sizeof(stGetCowBoxInitCmd) == 25650);

struct TreasureWheelClosed {  // client → server
  static constexpr MessageId kId{Command::TreasureBox, 3};
  stNullUserCmd head;
  uint8_t neverSpun;
};
static_assert(sizeof(TreasureWheelClosed) == 7);

#pragma pack(pop)
