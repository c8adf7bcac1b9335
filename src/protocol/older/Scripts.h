#pragma once
// Dialogs and texts that the server's scripts show.
#include "protocol/older/PlayerValues.h"

namespace ScriptActionKind {
inline constexpr uint8_t kQuestion = 0, kTalk = 2, kAction = 3, kLine = 4, kNews = 5, kMusic = 6,
                         kFoundGuild = 7;
}

#pragma pack(push, 1)
struct PLAYER_SCRIPTACTION_SYNC {  // server → client; `dataLength` bytes follow
  static constexpr ToClient kId{123};
  uint8_t id;
  uint16_t length;
  uint8_t callsScript;  // 1: the data is "file/argument"
  uint8_t kind;         // of ScriptActionKind
  uint8_t count;        // of options or pages; of news: their kind
  uint8_t isResource;   // 1: the text is the number of a string resource
  uint8_t answered;     // 1: the server wants the answer
  uint8_t hasPicture;
  int32_t lastPage;  // 1: the last page is final
  int32_t dataLength;
  FixedText<128> picture;
};
struct PLAYER_SELECTUI_COMMAND {  // client → server
  static constexpr ToServer kId{103};
  uint8_t id;
  int32_t option;
};
using TalkTo = SendValue<118, uint32_t>;

struct ServerText {  // server → client; a text follows, or a name 126 bytes after the beginning
  static constexpr ToClient kId{148};
  static constexpr size_t kMinimumSize = 5;
  uint8_t id;
  uint16_t length;
  uint16_t number;
  uint32_t parameter;
};

struct RunServerScript {  // client → server
  static constexpr ToServer kId{182};
  uint8_t id;
  int32_t values[4];
};
struct DoServerScript {  // client → server
  static constexpr ToServer kId{170};
  uint8_t id;
  int32_t values[5];
  uint8_t unused[32];
};
struct DoVipScript {  // client → server
  static constexpr ToServer kId{174};
  uint8_t id;
  int32_t values[5];
  FixedText<32> text1;
  FixedText<32> text2;
};
struct GmCommand {  // client → server
  static constexpr ToServer kId{185};
  uint8_t id;
  uint16_t length;
  FixedText<128> text;
};
#pragma pack(pop)
static_assert(sizeof(PLAYER_SCRIPTACTION_SYNC) == 145 && sizeof(PLAYER_SELECTUI_COMMAND) == 5 &&
              sizeof(ServerText) == 9 && sizeof(RunServerScript) == 17 && sizeof(DoServerScript) == 53 &&
              sizeof(DoVipScript) == 85 && sizeof(GmCommand) == 131);
