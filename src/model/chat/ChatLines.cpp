/*
 * Turns a chat message from the server into a ChatMessage and decides which lines belong to the
 * mini chat alone. readChatLine takes the fixed record, then the sender's name, the text and the
 * linked items, in that order, since each part starts where the one before it ends. The channel
 * then decides how the text is cleaned: outside the game's own channels it becomes one line and
 * loses the link marks that have no link.
 */
#include "model/chat/ChatLines.h"

#include "core/text/OneLine.h"
#include "core/text/Trim.h"
#include "model/text/ServerText.h"
#include "protocol/Chat.h"
#include "protocol/ItemRecord.h"

namespace {

constexpr uint32_t kFirstBattleKind = 2, kLastBattleKind = 10, kFirstRewardKind = 12, kLastRewardKind = 18;

// The search tells capitals from small letters, which is why many words stand here twice.
constexpr std::string_view kMiniChatWords[] = {
    "đánh bại",  "Đánh bại",  "hạ gục",    "Hạ gục",    "hạ sát",     "Hạ sát",        "bị giết",  "Bị giết",
    "giết chết", "Giết chết", "tiêu diệt", "Tiêu diệt", "tấn công",   "Tấn công",      "Đại Thần", "đại thần",
    "Thái Miếu", "thái miếu", "chi viện",  "quốc thể",  "quốc chiến", "đang ở",        "cấm ngôn", "cấm chat",
    "giam giữ",  "bắt giam",  "cướp",      "bổ nhiệm",  "bãi miễn",   "lương hôm nay", "击败",     "杀死",
    "被杀",      "大臣",      "进攻",      "太庙"};

// Only the game writes here, and its texts may have several lines.
constexpr uint32_t kServerChannels[] = {ChatType::GameMaster,  ChatType::System,  ChatType::Popup,
                                        ChatType::NpcSpeech,   ChatType::SystemA, ChatType::SystemB,
                                        ChatType::SystemAlert, ChatType::Notice};

// Marks for colors and paragraphs, unlike a name in angle brackets. A long text has lost its closing marks.
bool hasMarkup(std::string_view text) {
  // "<An> hello" has neither mark and stays as it is.
  return text.starts_with("<p>") || text.find("</") != std::string_view::npos;
}

// Takes a text and its NUL off the front of `rest`. Without a NUL the text ends with the message.
std::string takeText(std::string_view& rest, size_t maxBytes) {
  const size_t length = std::min(rest.find('\0'), rest.size());
  const std::string_view text = textIn(rest.substr(0, std::min(length, maxBytes)));
  // Drops the whole text and its NUL, also the bytes beyond maxBytes, so that the next part starts
  // at the right place. The limit by the size keeps a text without a NUL from moving past the end.
  rest.remove_prefix(std::min(length + 1, rest.size()));
  return std::string(text);
}

}  // namespace

std::optional<ChatMessage> readChatLine(const Message& message) {
  const auto* record = message.as<ChatLine>();
  if (!record) return std::nullopt;
  ChatMessage line;
  line.type = record->type;
  line.code = record->code;
  line.titleForm = record->titleForm;
  line.senderId = record->senderId;
  std::string_view rest = textOf(message.bytes().subspan(sizeof(ChatLine)));
  line.senderName = takeText(rest, kMaxChatNameBytes);
  line.text = takeText(rest, kMaxChatTextBytes);
  for (const ChatLinkRecord& link :
       message.list<ChatLinkRecord>(message.size() - rest.size(), record->linkCount))
    line.links.push_back(
        {link.objectId, link.baseId, oneLine(link.name.view()), link.attrByte, link.attrWord});
  if (std::ranges::count(kServerChannels, line.type) == 0) {
    size_t links = 0;
    // The n-th mark stands for links[n - 1], so the links must be read before this. With one link
    // and three marks the last two marks go.
    std::erase_if(line.text, [&](char byte) { return byte == kChatLinkByte && ++links > line.links.size(); });
    line.text = oneLine(line.text);
  } else if (hasMarkup(line.text)) {
    line.text = trimBlanks(sanitizeServerText(line.text));
  }
  return line;
}

// Kind 11 lies between the two ranges, so its channel and its words decide, as for other kinds.
bool isMiniChatOnlyMessage(uint32_t channel, uint32_t kind, std::string_view text) {
  if (kind >= kFirstBattleKind && kind <= kLastBattleKind) return true;
  if (kind >= kFirstRewardKind && kind <= kLastRewardKind) return true;
  if (channel == ChatType::Battlefield) return true;
  return std::ranges::any_of(kMiniChatWords,
                             [text](std::string_view word) { return text.find(word) != text.npos; });
}

ChatItemLink makeItemLink(uint32_t objectId, const _Object* item) {
  if (!item) return {objectId, 0, "", 0, 0};
  return {objectId, item->baseId, item->name.text(), item->upgradeLevel, item->kindFlags};
}
