/*
 * Lists the one text message, 148, whose length varies.
 */
#include "world/messages/OlderDispatch.h"

namespace {

constexpr OlderHandler kRows[] = {
    {.id = 148, .size = OlderHandler::kVariable},  // s2cShowMsg
};

}  // namespace

extern const std::span<const OlderHandler> kTextMessages = kRows;
