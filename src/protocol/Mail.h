#pragma once
// Mail between players, and from the system.
#include "protocol/ItemRecord.h"
#include "protocol/ValueMessage.h"

inline constexpr uint8_t kMailRead = 2;    // every other state counts as unread
inline constexpr uint8_t kSystemMail = 1;  // some servers give it to players' letters as well

#pragma pack(push, 1)

struct SendMailRequest {  // client → server
  static constexpr MessageId kId{Command::Mail, 3};
  stNullUserCmd head;
  FixedText<32> recipient;
  uint8_t unused38[32];
  FixedText<256> text;
  uint32_t silver;
  uint8_t unused330[12];
  uint32_t itemId;  // 0: none
};

struct stAddListMail {  // server → client: one line of the mailbox
  static constexpr MessageId kId{Command::Mail, 6};
  stNullUserCmd head;
  uint32_t mailId;
  uint8_t state;
  FixedText<32> sender;
  uint8_t hasAttachment;
  uint32_t remainingSeconds;
  uint8_t kind;
};

struct stContentMail {  // server → client
  static constexpr MessageId kId{Command::Mail, 8};
  stNullUserCmd head;
  uint32_t mailId;
  uint8_t unused10[32];
  uint8_t hasGoods;
  FixedText<256> text;
  uint32_t silver;
  uint32_t unused303;
  uint32_t gold;
  uint32_t unused311;
  _Object item;  // base id 0: none
};

#pragma pack(pop)
static_assert(sizeof(SendMailRequest) == 346 && sizeof(stAddListMail) == 49 && sizeof(stContentMail) == 1823);

// Client → server. The number is the mail's id.
using MailListRequest = EmptyMessage<Command::Mail, 5>;
using OpenMailRequest = NumberMessage<Command::Mail, 7>;
using TakeMailGoodsRequest = NumberMessage<Command::Mail, 9>;
using DeleteMailRequest = NumberMessage<Command::Mail, 11>;
using ReturnMailRequest = NumberMessage<Command::Mail, 13>;

// Server → client
using MailGoodsTaken = NumberMessage<Command::Mail, 10>;
using MailRemoved = NumberMessage<Command::Mail, 11>;
using NewMailNotice = EmptyMessage<Command::Mail, 12>;
