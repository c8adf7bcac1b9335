#pragma once
// Command 6: moves on the map. Positions are cells.
#include "protocol/MessageId.h"

enum class MoveKind : uint8_t { Placed = 0, Walk = 1, Run = 2, Ride = 3 };

// A request has this in place of the temporary id, which only the server's answer holds.
inline constexpr uint32_t kMoveRequestTag = 0x45564F4D;

#pragma pack(push, 1)

struct MoveRequest {  // client → server; the time stamp is the raw millisecond clock
  static constexpr MessageId kId{Command::Move, 2};
  stNullUserCmd head;
  uint32_t tag = kMoveRequestTag;
  uint8_t direction;
  MoveKind kind;
  uint16_t x, y;
};

template <uint8_t parameter>
struct EntityMoves {  // server → client
  static constexpr MessageId kId{Command::Move, parameter};
  stNullUserCmd head;
  uint32_t tempId;
  uint8_t direction;
  MoveKind kind;
  uint16_t x, y;
};
using CharacterMoves = EntityMoves<2>;
using NpcMoves = EntityMoves<20>;
static_assert(sizeof(MoveRequest) == 16 && sizeof(CharacterMoves) == 16);

using SitRequest = EmptyMessage<Command::Move, 33>;  // client → server: sit down or stand up

struct OwnPosition {  // server → client
  static constexpr MessageId kId{Command::Move, 3};
  stNullUserCmd head;
  uint16_t x, y;
};

struct CharacterPlaced {  // server → client
  static constexpr MessageId kId{Command::Move, 10};
  stNullUserCmd head;
  uint32_t tempId;
  uint16_t x, y;
  uint8_t unused[4];
};
static_assert(sizeof(CharacterPlaced) == 18);

struct AllOthersLeave {  // server → client
  static constexpr MessageId kId{Command::Move, 12};
  stNullUserCmd head;
  uint8_t unused[134];
};
static_assert(sizeof(AllOthersLeave) == 140);

#pragma pack(pop)
