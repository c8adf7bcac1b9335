#pragma once
// Command 4: attribute points, titles, hair and face, and the horse of an inspected player.
#include "protocol/Mounts.h"
#include "protocol/ValueMessage.h"

namespace PointAttribute {
enum : uint8_t { Constitution, Strength, Agility, Intelligence, Spirit, Count };
}

inline constexpr int kTitleCount = 36;

#pragma pack(push, 1)

// ---- Client → server

struct AddPointRequest {
  static constexpr MessageId kId{Command::Property, 131};
  stNullUserCmd head;
  uint32_t points;
  uint32_t attribute;  // a PointAttribute
};
static_assert(sizeof(AddPointRequest) == 14);

struct ResetAttributeRequest {
  static constexpr MessageId kId{Command::Property, 37};
  stNullUserCmd head;
  uint64_t itemId;
  uint8_t attribute;  // a PointAttribute
};
static_assert(sizeof(ResetAttributeRequest) == 15);

using TitleListRequest = NumberMessage<Command::Property, 89>;  // the character's id

template <uint8_t parameter>
struct TitleRequest {
  static constexpr MessageId kId{Command::Property, parameter};
  stNullUserCmd head;
  uint32_t playerId;
  uint32_t title;  // from 1
};
using WearTitleRequest = TitleRequest<90>;
using RemoveTitleRequest = TitleRequest<91>;
static_assert(sizeof(WearTitleRequest) == 14);

using HeadChangeRequest = NumberMessage<Command::Property, 34>;  // the face's picture number

struct HairChangeRequest {
  static constexpr MessageId kId{Command::Property, 26};
  stNullUserCmd head;
  uint8_t style;
  uint32_t color;  // 0xFFRRGGBB
};
static_assert(sizeof(HairChangeRequest) == 11);

// ---- Server → client

struct TitleEntry {
  static constexpr uint32_t kActivated = 1;
  uint32_t status;
  uint32_t expiry;  // Unix time; 0: permanent

  bool isActivated() const { return status == kActivated; }
};

struct stResponsePropertyUserCmdChenghao {
  static constexpr MessageId kId{Command::Property, 90};
  stNullUserCmd head;
  TitleEntry titles[kTitleCount];  // title n at index n - 1
};
static_assert(sizeof(stResponsePropertyUserCmdChenghao) == 294);

#pragma pack(pop)

using ObservedHorse = ValueMessage<Command::Property, 39, t_HorseData>;
static_assert(sizeof(ObservedHorse) == 100);
