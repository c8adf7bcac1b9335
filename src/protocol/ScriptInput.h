#pragma once
#include "protocol/MessageId.h"

#pragma pack(push, 1)
// A script on the server asks for a line of text. The answer carries the same token.
struct ScriptInput {
  static constexpr MessageId kId{Command::ScriptInput, 1};
  stNullUserCmd head;
  FixedText<200> token;
  FixedText<50> text;  // the prompt, or what the player typed
};
#pragma pack(pop)
static_assert(sizeof(ScriptInput) == 256);
