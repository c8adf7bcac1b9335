/*
 * Lays out requests to the server as byte-packed records: the simple ones are aliases of shared
 * templates, the others structs with a one-byte id in front. Each struct pairs that id with a
 * constant kId of type ToServer. Packing removes the padding, so the order and width of the fields
 * are the wire layout, and the size checks at the end stop the build when a total changes.
 */
#pragma once
// Requests of the client about shops, stalls, the storage's password and other small things.
#include "protocol/older/PlayerValues.h"

#pragma pack(push, 1)
using UnlockStorage = SendValue<123>;
using LockStorage = SendValue<124>;
using ChangeStorageCode = SendTwo<125>;
using ResetStorageCode = SendValue<126>;
using AskMarketPage = SendTwo<127>;
using AskItemCount = SendValue<148, uint32_t>;
using AskStallName = SendValue<149, uint32_t>;
using AskRoom = SendValue<175>;
using SendType = SendValue<178>;

struct SetStallPrice {
  static constexpr ToServer kId{143};
  uint8_t id;
  uint32_t item;
  int32_t price;
  uint8_t currency;
};
struct OpenStall {
  static constexpr ToServer kId{144};
  uint8_t id;
  FixedText<64> name;
  uint8_t open;
};
struct BuyFromStall {
  static constexpr ToServer kId{146};
  uint8_t id;
  uint32_t item;
  uint32_t value;
  uint8_t place, x, y;
  uint32_t flag1, flag2;
  uint32_t mapId;
  uint8_t currency;
};
// The 20 unused bytes bring the record to 21 bytes; dropping them would change the message's size.
struct PlayOffline {
  static constexpr ToServer kId{151};
  uint8_t id;
  uint8_t unused[20];
};
struct SwitchAutoPlay {
  static constexpr ToServer kId{154};
  uint8_t id;
  int32_t mode, argument;
  uint8_t options[12];
};
struct Teleport {
  static constexpr ToServer kId{155};
  uint8_t id;
  int32_t extra, x, y, mapId, npc;
};
struct LinkItem {
  static constexpr ToServer kId{159};
  uint8_t id;
  FixedText<64> text;
  int32_t item;
  uint8_t unused[4];
};
struct SetLinkFlag {
  static constexpr ToServer kId{167};
  uint8_t id;
  int32_t value;
  uint8_t flag;
};
#pragma pack(pop)
// These checks see totals only: SetStallPrice is 1 + 4 + 4 + 1 = 10 bytes, and swapping two of its
// fields would still pass.
static_assert(sizeof(SetStallPrice) == 10 && sizeof(OpenStall) == 66 && sizeof(BuyFromStall) == 25 &&
              sizeof(PlayOffline) == 21 && sizeof(SwitchAutoPlay) == 21 && sizeof(Teleport) == 21 &&
              sizeof(LinkItem) == 73 && sizeof(SetLinkFlag) == 6);
