/*
 * Lays out the chat bar at the bottom of the screen and adapts what ChatBar does with typed text,
 * passing lines and questions. A typed text can be taken by sendCommand as a command, and an
 * incoming message can be answered by takeMessage without asking the player. The number of waiting
 * questions goes through showCount to HudVN; the message key there comes back through
 * mMessageCallback, which opens the next one. The last two functions report on the confirmation
 * window that is open.
 */
#include "older/windows/vn/chat/ChatBarVN.h"

#include "older/windows/kit/PanelPlace.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/talk/KuiTalkDialog1.h"
#include "older/windows/vn/game/HudVN.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/player/ChatRequests.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/shell/CoreShell.h"

namespace {

using namespace panelSize;
constexpr char kSend[] = "\\ui\\chatlist\\btn_send.spr";
// On the screen. Two of them follow the keys' widths.
constexpr PanelPlace kMenu{W / 2 - 229, 30}, kChannel{W / 2 - 189, 30}, kBox{W / 2 - 10, 30};
// These are edges, not centres: the input begins at the first plus the channel key's width, and
// the send key ends at the second.
constexpr PanelPlace kBesideChannel{W / 2 - 52, 38}, kBesideSend{W / 2 + 188, 30};
constexpr PanelPlace kLines{W / 2 - 210, 52};
constexpr Size kInput{300, 20}, kLinesSize{400, 104};

constexpr int kGuild = 6;  // a kind of messages

}  // namespace

int __isAutoAddTong = 0;

void ChatBarVN::build() {
  const Size screen = m_world.size();
  const Vec2 lines = kLines.on(screen);
  // The positions depend on the pictures' widths. With a send key 40 wide, its centre lies 20 left
  // of W / 2 + 188, at W / 2 + 168. With a channel key 40 wide, the input starts at W / 2 - 52 +
  // 40 = W / 2 - 12.
  addParts({.box = "\\ui\\chatlist\\chatbox.spr",
            .send = kSend,
            .list = "KuiChatList/ChatListIcon-00",
            .boxAt = kBox.on(screen),
            .channelAt = kChannel.on(screen),
            .sendAt = kBesideSend.on(screen) - Vec2{sprSize(kSend).width / 2, 0},
            .listAt = kMenu.on(screen),
            .inputAt = kBesideChannel.on(screen) + Vec2{sprSize(channelPicture("CH_NEARBY")).width, 0},
            .input = kInput,
            .listScale = 1.9f},
           {lines.x, lines.y, kLinesSize.width, kLinesSize.height});
  constexpr float kAboveLines = 38;  // between the last lines and the own life
  if (window()) window()->raiseHome(kAboveLines);
}

std::string ChatBarVN::channelPicture(const std::string& name) const {
  constexpr std::pair<const char*, const char*> kPictures[] = {
      {"CH_NEARBY", "nearby"}, {"CH_TEAM", "team"},       {"CH_WORLD", "world"},   {"CH_CITY", "tong"},
      {"CH_TONG", "nearby"},   {"CH_FACTION", "faction"}, {"CH_JABBER", "private"}};
  for (const auto& [part, picture] : kPictures)
    if (name.find(part) != std::string::npos) return textf("\\ui\\chat\\%s.spr", picture);
  return "";
}

bool ChatBarVN::sendCommand(std::string_view typed) {
  constexpr std::string_view kCommand = "#gm?";
  // False leaves the text to be treated as ordinary chat; true says that it has been dealt with
  // here.
  if (!typed.starts_with(kCommand)) return false;
  // Drops the command and the blanks after it: "#gm?  abc" becomes "abc". If nothing follows, the
  // search returns npos, and std::min limits it to the length, because remove_prefix must not go
  // beyond the end. The request then carries an empty text.
  typed.remove_prefix(std::min(typed.find_first_not_of(" \t", kCommand.size()), typed.size()));
  ask(request::GmCommand{std::string(typed)});
  return true;
}

// Behind a window the lines begin at the screen's edge, so that two of them still end above the market's
// tabs. Without one, the edge has keys, and the place of the last lines is free.
float ChatBarVN::passingTop(float height) const {
  if (m_world.isOpen(slot::kAutoPlay)) return ChatBar::passingTop(height);
  return m_isBehindWindow ? m_world.size().height : kLines.on(m_world.size()).y + height;
}

// ---- Questions

void ChatBarVN::takeMessage(const KSystemMessage& message, const KUiPlayerItem* asker) {
  const bool isApplication = message.kind == kGuild && message.subKind == KuiTalkDialog1::GuildApplication;
  // Everything goes the usual way unless three things hold: it is a guild application, the
  // applicant is known, and automatic acceptance is on. Then the base class is not called, and no
  // question is shown.
  if (!isApplication || !asker || !__isAutoAddTong) return ChatBar::takeMessage(message, asker);
  ask(request::AnswerGuildApplicant{static_cast<uint32_t>(asker->index), asker->name, true});
}

void ChatBarVN::showCount() {
  // Does nothing if the HUD is missing or of another kind.
  if (const auto hud = std::dynamic_pointer_cast<HudVN>(m_world.m_hud))
    hud->showWaitingQuestions(m_questions.size());
}

// ---- The game layer's operations

void KgameWorldVN::mMessageCallback(Node*) {
  if (const auto bar = std::dynamic_pointer_cast<ChatBarVN>(m_chatBar)) bar->openNext();
}

int KgameWorldVN::GetKind_TalkDialog1() {
  const auto* const open = dialog<KuiTalkDialog1>(slot::kConfirmation);
  // -1 stands for no open confirmation.
  return open ? open->kind() : -1;
}

uint32_t KgameWorldVN::GetParam_TalkDialog1() {
  const auto* const open = dialog<KuiTalkDialog1>(slot::kConfirmation);
  // UINT32_MAX stands for no open confirmation, since 0 could be a real value.
  return open ? open->value() : UINT32_MAX;
}
