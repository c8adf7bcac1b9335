/*
 * Describes the player's relations, as a whole list and as single changes. The list is a count
 * followed by packed entries, so 3 relations take 8 + 3 * 80 = 248 bytes.
 */
#pragma once
// Friends, spouse, enemies and blocked players.
#include "protocol/MessageId.h"

enum class RelationType : uint8_t { Spouse = 0, Friend = 2, Blacklist = 3, Enemy = 5, None = 255 };
// The values are implicit, 0 to 7, and go over the wire, so a new one belongs at the end.
enum class RelationStatus : uint8_t { Add, Ask, Accept, Refuse, Online, Offline, Update, Remove };

#pragma pack(push, 1)

struct stRelation {
  FixedText<32> name;
  RelationType type;
  uint16_t intimacy;  // shown times ten
  uint16_t extra1;
  uint8_t online;
  uint16_t extra2;
  uint32_t knightScore, countryId;
  FixedText<32> unionName;
};

struct stSendRelationListCmd {  // server → client; `count` stRelation follow
  static constexpr MessageId kId{Command::Relation, 1};
  stNullUserCmd head;
  uint16_t count;
};

struct stRelationStatusCmd {  // both ways
  static constexpr MessageId kId{Command::Relation, 3};
  stNullUserCmd head;
  FixedText<32> name;
  RelationType type;
  // The order differs from stRelation, so copy between the two field by field.
  uint16_t extra2, extra1, intimacy, unused;
  RelationStatus status;
  uint32_t knightScore, countryId;
  FixedText<32> unionName;
};

#pragma pack(pop)
static_assert(sizeof(stRelation) == 80 && sizeof(stSendRelationListCmd) == 8 &&
              sizeof(stRelationStatusCmd) == 88);
