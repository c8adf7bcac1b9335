// Chat lines, system notices and the detail of a linked item.
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/popups/Question.h"
#include "model/chat/ChatLines.h"
#include "model/items/ItemRequests.h"
#include "protocol/ChatReplies.h"
#include "protocol/Handlers.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/handlers/Handlers.h"
#include "scene/handlers/TeamMessages.h"

namespace {

// An advert stays up almost four times as long as ordinary speech.
constexpr float kBubbleSeconds = 8.5f, kAdvertSeconds = 33;
constexpr Color3B kAdvertColor{255, 226, 140};
// Both ends are inclusive, so `appearsInChat` hides channels 15, 16, 17 and 18.
constexpr uint32_t kFirstUnshownChannel = 15, kLastUnshownChannel = 18;

enum class Shown { Toast, Box, Marquee };
// A notice with no color in the table passes 0 on, as kinds 31 and 32 do. `Shown::Box` takes no
// color at all.
struct NoticeKind {
  uint32_t kind;
  Shown shown;
  unsigned color = 0;
};
constexpr uint32_t kRefusal = 11;
// Kinds must stay unique here, because the search stops at the first match. A kind that is in
// neither this table nor `kInvitations`, such as 28, shows nothing.
constexpr NoticeKind kNoticeKinds[] = {
    {kRefusal, Shown::Toast, 0xFFFF3C3C},
    {19, Shown::Box},
    {20, Shown::Marquee, 0xFFFFFA00},
    {21, Shown::Marquee, 0xFFFFFF00},
    {22, Shown::Marquee, 0xFF00FF00},
    {23, Shown::Marquee, 0xFFB800ED},
    {24, Shown::Marquee, 0xFFFF8000},
    {25, Shown::Marquee, 0xFFFF0000},
    {26, Shown::Marquee, 0xFFFF4500},
    {27, Shown::Marquee, 0xFFFF69B4},
    {29, Shown::Marquee, 0xFFF75D65},
    {30, Shown::Marquee, 0xFFFFFA00},
    {31, Shown::Toast},
    {32, Shown::Toast},
    {58, Shown::Marquee, 0xFFFF3C3C},
    {59, Shown::Marquee, 0xFFC850FF},
    {60, Shown::Marquee, 0xFFFFFA00},
    {61, Shown::Marquee, 0xFFFFFA00},
    {65, Shown::Marquee, 0xFFFF00FF},
    {66, Shown::Marquee, 0xFFFF00FF},
};

// `accept` is a plain function pointer, so its lambda can't capture anything; that lets the table
// be constexpr.
struct Invitation {
  uint32_t kind;
  const char *question, *buttons;
  void (*accept)();
};
constexpr char kGoOrStay[] = "Đi ngay|1|Enter|Không đi|2|Esc";
constexpr Invitation kInvitations[] = {
    {62, "Hoạt động Hoàng Thành đã bắt đầu, xác nhận đến tham gia?", kGoOrStay,
     [] { send(JoinImperialCityEvent{}); }},
    {63, "Hoạt động Vạn Bảo Cung đã bắt đầu, xác nhận đến tham gia?", kGoOrStay,
     [] { send(JoinTreasurePalaceEvent{}); }},
    {67, "Hoạt động đua xe đạp sẽ bắt đầu sau 5 phút nữa, bạn có muốn đến ngay không?",
     "Đi ngay|1|Enter|Tôi không muốn đi|2|Esc", [] { send(JoinBikeRaceEvent{}); }},
};

// Invitations are looked up first and ignore `text`: their question comes from the table. Other
// kinds show `text` in the way that `kNoticeKinds` gives.
void showSystemNotice(uint32_t kind, const std::string& text) {
  if (const auto* invitation = std::ranges::find(kInvitations, kind, &Invitation::kind);
      invitation != std::end(kInvitations)) {
    // The answer comes later, so it must not refer to locals. The captured pointer leads into
    // `kInvitations`, which lives as long as the program.
    const auto answer = [invitation](bool accepted) {
      if (accepted) invitation->accept();
    };
    askQuestion(invitation->question, answer, invitation->buttons);
    return;
  }
  // This doesn't end the handling: the refusal is in the table too and goes on to its toast.
  if (kind == kRefusal) forgetMoves();
  const auto* notice = std::ranges::find(kNoticeKinds, kind, &NoticeKind::kind);
  if (notice == std::end(kNoticeKinds)) return;
  switch (notice->shown) {
    case Shown::Toast: ZELGameGuiManager::AddClientTaskMessage(text, notice->color); break;
    case Shown::Box: showInBox(text); break;
    case Shown::Marquee: ZELGameGuiManager::AddServerSystemMessage(text, notice->color); break;
  }
}

// A stall may stand without its player.
ZELEntity* findSeller(const ZELGameScene& scene, const std::string& name) {
  // Without this test an empty name would match the first entity that has no name.
  if (name.empty()) return nullptr;
  // A character is preferred, so the advert hangs over the player when he is there; the scan of
  // the entities is only the fallback.
  if (ZELEntity* const player = scene.FindCharacterByName(name)) return player;
  for (const auto& [key, entity] : scene.m_entities)
    if (entity->m_name == name) return entity;
  return nullptr;
}

// Senders are found by id, except for a stall advert, which is matched by name. If the entity
// isn't in the scene, nothing is drawn, and the line can still reach the chat window.
void showOverSender(const ChatMessage& line) {
  const ZELGameScene* const scene = ZELGameScene::getInstance();
  if (!scene) return;
  if (line.type == ChatType::Nearby) {
    if (ZELEntity* sender = scene->FindCharacterByID(line.senderId))
      sender->showChatBubble(line.text, kWhite, kBubbleSeconds);
  } else if (line.type == ChatType::NpcSpeech) {
    if (ZELEntity* npc = scene->findEntity(ZELGameScene::Kind::Npc, line.senderId))
      npc->showChatBubble(line.text, kWhite, kBubbleSeconds);
  } else if (line.type == ChatType::Emotion) {
    // For this type `code` holds the emotion to play, not a kind of notice.
    if (ZELEntity* sender = scene->FindCharacterByID(line.senderId))
      sender->showEmotion(static_cast<int>(line.code));
  } else if (line.type == ChatType::StallAdvert) {
    if (ZELEntity* seller = findSeller(*scene, line.senderName))
      seller->showChatBubble(line.text, kAdvertColor, kAdvertSeconds);
  }
}

// Refusals, boxes and invitations are for the player himself, whatever words they have.
bool isForPlayer(uint32_t kind) {
  const auto* const notice = std::ranges::find(kNoticeKinds, kind, &NoticeKind::kind);
  // So 11, 19 and 62 are for the player, while marquee 20 and toast 31 are not.
  return kind == kRefusal || std::ranges::count(kInvitations, kind, &Invitation::kind) > 0 ||
         (notice != std::end(kNoticeKinds) && notice->shown == Shown::Box);
}

bool appearsInChat(uint32_t channel) {
  if (channel >= kFirstUnshownChannel && channel <= kLastUnshownChannel) return false;
  return channel != ChatType::Popup && channel != ChatType::NpcSpeech && channel != ChatType::StallAdvert;
}

// An own private line carries the partner's name, but its items are the player's.
std::string authorOf(const ChatMessage& line) {
  // Without links there is no item whose owner matters, so the partner's name can stay.
  if (line.type != ChatType::OwnPrivate || line.links.empty()) return line.senderName;
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  return player ? player->m_name : "Tôi";
}

// For boxes and notices, which show no links: the names of the linked things stand in their place.
std::string textWithNames(const ChatMessage& line) {
  // Markers and links are paired in order. With one link named Sword, the text "a", marker, "b",
  // marker becomes "a[Sword]b": a marker without a link is dropped, and links left over are
  // ignored.
  std::string text;
  auto link = line.links.begin();
  for (const char byte : line.text) {
    if (byte != kChatLinkByte)
      text += byte;
    else if (link != line.links.end())
      text += "[" + ZELGuiChat::itemLinkDisplayName(*link++) + "]";
  }
  return text;
}

void ParseAllChatMessage(const ChatLine&, const Message& message) {
  const ChatMessage line = readChatLine(message).value();
  const bool byPlayer = !line.senderName.empty() && !isSystemNotificationChatType(line.type);
  // A line from a player never counts as one for the mini chat only, whatever its code and text.
  const bool miniChatOnly = !byPlayer && isMiniChatOnlyMessage(line.type, line.code, line.text);
  ZELGameGuiManager& manager = *ZELGameGuiManager::getInstance();
  // Bubbles, boxes and notices don't depend on `appearsInChat`: NPC speech and stall adverts are
  // shown here although the chat window leaves them out.
  showOverSender(line);
  if (line.type == ChatType::Popup) showInBox(textWithNames(line));
  // A notice meant for the mini chat only isn't repeated on the screen, unless it is for the
  // player. Marquee 20 is then left to the chat, while refusal 11 is still shown and still forgets
  // the moves.
  if (line.type == ChatType::System && (!miniChatOnly || isForPlayer(line.code)))
    showSystemNotice(line.code, textWithNames(line));
  // The sender's name and the author are passed separately, since they differ for the player's own
  // private line with links.
  if (appearsInChat(line.type))
    manager.onChatMessageReceived(line.type, line.code, line.titleForm, line.senderName, line.text,
                                  line.links, authorOf(line), line.senderId, miniChatOnly);
}

void showLinkedItem(const ChatItemDetail& detail) {
  ZELGuiChat::showItemDetail(&detail.item, detail.owner.text());
}

const Handler kHandlers[] = {on<ChatLine>(ParseAllChatMessage), on<ChatItemDetail>(showLinkedItem)};

}  // namespace

// Team messages get the first try; the handlers here run only if `ParseTeamMessage` returns false.
bool ParseChatMessage(const Message& message) {
  return ParseTeamMessage(message) || dispatch(kHandlers, message);
}
