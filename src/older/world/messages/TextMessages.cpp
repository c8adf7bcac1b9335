// Texts that the server names by number.
#include "core/text/EncodedText.h"
#include "core/text/Translate.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/Scripts.h"

namespace {

KTeam& team() { return g_Team[0]; }

// Shared by the team news: being kicked, the team breaking up, and joining one. The other team
// texts here use the default style.
constexpr MessageStyle kTeamNews{.kind = 3, .subKind = 9, .third = 3};

// The texts that need nothing but their key.
struct PlainText {
  uint16_t number;
  const char* key;
  MessageStyle style;
};
// s2cShowMsg searches this table before its switch, so a number listed here would hide a case with
// the same number. The numbers are unique, so the order of rows does not matter.
constexpr PlainText kPlainTexts[] = {
    {7, "MSG_OBJ_CANNOT_PICKUP", {}},
    {8, "MSG_OBJ_TOO_FAR", {}},
    {10, "MSG_TRADE_SELF_ROOM_FULL", {.kind = 1, .subKind = 1, .third = 1}},
    {13, "MSG_TRADE_TASK_ITEM", {}},
    {16, "MSG_MONEY_CANNOT_PICKUP", {}},
    {17, "MSG_TEAM_CANNOT_CREATE", {}},
    {18, "MSG_TEAM_TARGET_CANNOT_ADD_TEAM", {}},
    {19, "MSG_PK_ERROR_1", {}},
    {20, "MSG_PK_ERROR_2", {}},
    {21, "MSG_PK_ERROR_3", {}},
    {22, "MSG_PK_ERROR_4", {}},
    {23, "MSG_PK_ERROR_5", {}},
    {24, "MSG_PK_ERROR_6", {}},
    {25, "MSG_PK_ERROR_7", {}},
    {29, "MSG_TONG_LEAVE_SUCCESS", {}},
    {30, "MSG_TONG_LEAVE_FAIL", {}},
    {31, "MSG_TONG_CHANGE_AS_MASTER", {}},
    {32, "MSG_TONG_CHANGE_AS_MEMBER", {}},
    {33, "MSG_NPC_CANNOT_RIDE", {}},
    {34, "MSG_COMP_FAILED", {}},
    {35, "MSG_COMP_SUCCESS", {}},
    {36, "MSG_COMP_ERITEM", {}},
    {46, "MSG_SUNYI_SUCCESS", {}},
    {53, "MSG_ID_LIANJIE_FAILED", {}},
    {54, "MSG_ID_SHUA_SHUA", {}},
    {56, "MSG_ID_FUHUO_YUANDIAN", {}},
    {58, "MSG_COMP_MONEY", {}},
    {59, "MSG_ID_COMP_NO", {}},
};

constexpr size_t kTextAt = 9, kNameAt = 126;  // offsets of what follows the record

// Null when the id has no slot in the member list. The pointer leads into the team itself, so it
// is for use at once and not for keeping.
const KTeam::Member* memberOf(uint32_t id) {
  const int slot = team().FindMemberID(id);
  return slot < 0 ? nullptr : &team().m_Member[static_cast<size_t>(slot)];
}

// The name decides who is addressed: if it equals the player's own, the player was kicked,
// otherwise somebody else was. The start is clamped to the message size, so a short message is
// read from its end and not beyond it.
void tellKickedFromTeam(const Message& message) {
  const std::string name(engine::cutText(message.text(std::min(kNameAt, message.size())), 63));
  if (name == player().npc().m_Name) return tellPlayer(coreText("MSG_TEAM_BE_KICKEN"), kTeamNews);
  tellPlayer(coreText("MSG_TEAM_KICK_ONE", name));
}

// A player without a team gets no text. The captain and the members read different words, and
// those for members name the captain.
void tellDismissed() {
  if (!player().m_cTeam.m_nFlag) return;
  tellPlayer(player().m_cTeam.isCaptain() ? coreText("MSG_TEAM_DISMISS_CAPTAIN")
                                          : coreText("MSG_TEAM_DISMISS_MEMBER", team().m_Captain.name),
             kTeamNews);
}

// The player's own id is tested first, because that text names the captain and not the one who
// left.
void tellLeft(uint32_t id) {
  if (!player().m_cTeam.m_nFlag) return;
  if (id == player().npc().m_ID)
    return tellPlayer(coreText("MSG_TEAM_LEAVE_SELF_MSG", team().m_Captain.name));
  const KTeam::Member& captain = team().m_Captain;
  // The captain is kept apart from the member list, so the captain's id is compared before the
  // list is searched. If neither matches, the text says "Một người" (someone) in place of a name.
  const KTeam::Member* const member = captain.id == static_cast<int>(id) ? &captain : memberOf(id);
  tellPlayer(coreText("MSG_TEAM_LEAVE", member ? member->name : "Một người"));
}

// An id that is not in the member list produces no text at all. Otherwise two lines follow, and
// the second one carries the member's name for number 5 but not for number 6.
void tellCaptainNotChanged(uint32_t id, bool named) {
  const KTeam::Member* const member = memberOf(id);
  if (!member) return;
  tellPlayer(coreText("MSG_TEAM_CHANGE_CAPTAIN_FAIL1"));
  tellPlayer(named ? coreText("MSG_TEAM_CHANGE_CAPTAIN_FAIL2", member->name)
                   : coreText("MSG_TEAM_CHANGE_CAPTAIN_FAIL3"));
}

// The server sends an id, while the name lies under the local slot. An id without a valid slot is
// passed over silently.
void tellOfItem(const char* key, uint32_t id, MessageStyle style) {
  const int slot = ItemSet->SearchID(id);
  if (Item->isSlot(slot)) tellPlayer(coreText(key, Item[slot].Name), style);
}

void tellLostItem(const Message& message) {
  // Sizes are unsigned, so the comparison must come before the subtraction: without it a message
  // below 126 bytes would wrap to a huge length and be cut to 31 instead of 0.
  const size_t length = message.size() < kNameAt ? 0 : std::min<size_t>(message.size() - kNameAt, 31);
  tellPlayer(coreText("MSG_DEATH_LOSE_ITEM", std::string(engine::cutText(message.text(5), length))));
}

void tellExpelled() {
  tellPlayer(coreText("MSG_TONG_BE_KICKED"));
  notify(notice::OwnGuild{{.name = player().npc().m_Name}});
}

// Numbers from the plain table are answered first, then those that need a name, an id or an
// amount. A number found in neither place falls through to the default, which takes the text of
// the message as a key.
void s2cShowMsg(const ServerText& text, const Message& message) {
  for (const PlainText& plain : kPlainTexts)
    if (plain.number == text.number) return tellPlayer(coreText(plain.key), plain.style);
  // The copy ends with a zero, which translate needs below, and the clamp keeps the start within a
  // message that has no text.
  const std::string free(message.text(std::min(kTextAt, message.size())));
  switch (text.number) {
    case 0: return tellKickedFromTeam(message);
    case 1: return tellDismissed();
    case 2: return tellLeft(text.parameter);
    case 4: return tellPlayer(coreText("MSG_TEAM_SELF_ADD", team().m_Captain.name), kTeamNews);
    case 5: return tellCaptainNotChanged(text.parameter, true);
    case 6: return tellCaptainNotChanged(text.parameter, false);
    // The unary plus makes a temporary value, so that no reference to the field of the record is
    // handed on.
    case 9: return tellPlayer(coreText("MSG_DEC_MONEY", +text.parameter));
    case 11: return tellPlayer(coreText("MSG_TRADE_DEST_ROOM_FULL", player().m_Trade.m_szName));
    case 12: {
      const int slot = NpcSet->SearchID(text.parameter);
      if (Npc->isSlot(slot)) tellPlayer(coreText("MSG_TRADE_REFUSE_APPLY", Npc[slot].m_Name));
      return;
    }
    case 14: return tellOfItem("MSG_ADD_ITEM", text.parameter, {});
    case 15: return tellOfItem("MSG_ITEM_DAMAGED", text.parameter, {.third = 1});
    case 26: return tellLostItem(message);
    case 27: return tellPlayer(coreText("MSG_TONG_REFUSE_ADD", free));
    case 28: return tellExpelled();
    // Shown just as it came, whereas the default below sends the same text through translate
    // first.
    case 55: return tellPlayer(free);
    case 57: return tellPlayer(coreText("L_NPC_15", "null"));
    default: return tellPlayer(translate(free.c_str()));
  }
}

constexpr OlderHandler kRows[] = {onOlder<ServerText, s2cShowMsg>()};

}  // namespace

// A const at namespace scope is private to its file unless it is declared extern, so without that
// word the other files could not link to the table.
extern const std::span<const OlderHandler> kTextMessages = kRows;
