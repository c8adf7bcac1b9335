/*
 * Lists messages 250, 251, 252 and 254, all of variable size. 253 isn't among them: its row is in
 * kSessionMessages.
 */
#include "world/messages/OlderDispatch.h"

namespace {

constexpr OlderHandler kRows[] = {
    {.id = 250, .size = OlderHandler::kVariable},  // s2cExtend
    {.id = 251, .size = OlderHandler::kVariable},  // s2cExtendChat
    {.id = 252, .size = OlderHandler::kVariable},  // s2cExtendFriend
    {.id = 254, .size = OlderHandler::kVariable},  // s2cExtendTong
};

}  // namespace

extern const std::span<const OlderHandler> kExtensionMessages = kRows;
