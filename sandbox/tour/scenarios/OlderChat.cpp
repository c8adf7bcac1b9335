// Two clients of the older game: they talk on every channel and privately, name an item, and become friends.
#include "core/text/Translate.h"
#include "older/windows/chat/ChatBar.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/items/KItem.h"
#include "older/world/player/FriendStore.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Two scripts run against each other: `speaks` founds the guild and the team and talks on one
// channel after another, while `answers` joins, reads and replies. They keep in step through the
// texts they see, through counts of messages such as older-say, and through the state of their own
// client's world. The quoted lines therefore belong together: a text that one script says and the
// other looks for has to be changed in both, or the other one waits for it in vain.
constexpr char kSpeaker[] = "PhongVân", kListener[] = "ThiênVũ";

// As the key of an item's description does.
void linkFirstItem() {
  for (int slot = 1; slot < Item->kSize; ++slot) {
    if (!Item->isUsed(slot) || Item[slot].ServerId == 0) continue;
    const std::string name = translate(Item[slot].Name.c_str());
    g_GameWorld->setInputMsg("<" + name + ">");
    nlinkItemData = {.id = static_cast<int>(Item[slot].ServerId), .name = name, .value = 5};
    return;
  }
  throw std::runtime_error("the character has no item to link");
}

// A new team or guild has another channel. A line that arrives has come after the changes.
void waitForChannels(Player& player) {
  player.waitUntil("the entry is over", [] { return g_GameWorld->m_nTongNameCountdown == 0; });
  player.waitUntil("a line of the market is seen", [&] {
    // Said again at each try, since a line spoken too early may not be shown.
    player.tell("older-speak TiểuMai World Hôm nay chợ đông quá");
    return player.sees("chợ đông quá");
  });
  player.waitUntil("those of the groups are open", [] {
    const ChatChannels& channels = *g_GameWorld->m_chatBar->window();
    // A channel that isn't there has a negative index; 0 is already a valid one.
    return channels.GetChannelIndex("CH_TEAM") >= 0 && channels.GetChannelIndex("CH_CITY") >= 0;
  });
}

// A guild and a team, so that each has its channel.
void gather(Player& player) {
  // Both characters have to be in the world before one can be added to the guild and invited to
  // the team.
  player.waitFor("older-enter", 2);
  player.tell("freeze on");
  g_GameWorld->OpenCreatTongSheet();
  player.fill("name", "Hắc Phong Trại");
  player.tap("camp 1");
  player.tap("confirm");
  player.waitUntil("a guild", [] { return ::Player[1].m_cTong.IsInTong(); });
  player.tell("older-join ThiênVũ PhongVân");
  player.tap("todoi");
  player.tap(kListener);
  player.tap("invite");
  player.waitFor("older-team-create", 1);
  player.checkSoon("a team that takes members", [] { return g_Team[0].m_bOpen != 0; });
  // The window stays open until the invitation has been answered.
  player.waitFor("older-team-answer", 1);
  player.tap("close");
}

void speaks(Player& player) {
  gather(player);
  // The speaker has said nothing yet, so this counts the listener's first line. That one comes
  // after the listener's own waitForChannels, so the lines below find him ready.
  player.waitFor("older-say", 1);
  waitForChannels(player);
  older::say(player, "Chào mọi người, đường này về đâu? (:05)");
  player.checkpoint("own line", "đường này về đâu");
  player.see("Về phía đông nhé");
  player.tap("channel");
  // The tab decides the channel, as these texts have no prefix. Seeing the own line before the
  // next tap keeps the order that the listener expects.
  for (const auto& [tab, text] : {std::pair<const char*, const char*>{"thegioi", "Xin chào thiên hạ"},
                                  {"banghoi", "Tối nay họp bang nhé"},
                                  {"todoi", "Cả đội theo ta"}}) {
    player.tap(tab);
    older::say(player, text);
    player.see(text);
  }
  // A prefix names the channel in the line itself, whatever tab is chosen. This channel refuses
  // players, so the refusal is what has to appear.
  older::say(player, "&he thong: Gửi mật khẩu cho ta");
  player.see("Không thể nói trên kênh này");
  player.tap("tatca");
  older::say(player, "Ai mua kiếm không");
  player.checkpoint("all channels", "Ai mua kiếm không");
  player.tap("\\ui\\common\\btn_close_3.spr");

  linkFirstItem();
  player.tap("send");
  player.waitFor("older-link-item", 1);
  older::closeBoxes(player);
  older::say(player, "/ThiênVũ: Cảm ơn huynh");
  player.checkpoint("private line", "Cảm ơn huynh");
  player.tap("chat menu");
  player.tap("Biểu cảm");
  player.picture("emoticons");
  player.tap("Biểu cảm");
  player.tap("Đóng");
  player.tap("channel");
  player.tap("mat");
  // The listener's reply to the whisper above. Its line is tapped below to reach the speaker's
  // menu.
  player.checkpoint("private lines", "Đừng khách sáo");

  player.tap("tatca");
  player.tap("chonmotnguoi");
  player.tap("Đừng khách sáo");
  player.checkpoint("what can be done with the speaker of a line", "friend");
  player.tap("friend");
  player.tap("\\ui\\common\\btn_close_3.spr");
  // Holds only after the listener has agreed in his own script, hence a check that waits.
  player.checkSoon("a friend", [] { return friendStore->m_brothers.size() == 1; });
  player.tap("banghuu");
  player.checkpoint("the friend in the list", kListener);
  older::say(player, "#gm? reload");
  player.checkpoint("a command for game masters", "quản trị viên");
}

void answers(Player& player) {
  player.waitUntil("a guild", [] { return ::Player[1].m_cTong.IsInTong(); });
  player.tap("mess");
  player.checkpoint("invited to a team", "agree");
  player.tap("agree");
  player.checkSoon("in the team", [] { return ::Player[1].m_cTeam.m_nFlag != 0; });
  waitForChannels(player);
  // The speaker waits for this line before his first question, so it must stay the first one said
  // here.
  older::say(player, "&the gioi: Đệ đến rồi");
  player.see("đường này về đâu");
  older::say(player, "Về phía đông nhé");
  for (const char* const text :
       {"Xin chào thiên hạ", "Tối nay họp bang nhé", "Cả đội theo ta", "Ai mua kiếm không"})
    player.see(text);
  player.checkpoint("lines of all channels", "Ai mua kiếm không");
  player.see("<");  // the named item
  player.tap("<");
  player.waitFor("older-link-item", 1);
  player.checkpoint("named item", "Độ bền");
  player.tap("Độ bền");
  player.checkpoint("whispered line", "Cảm ơn huynh");
  older::say(player, "/PhongVân: Đừng khách sáo");

  player.tap("mess");
  player.checkpoint("asked for friendship", "agree");
  player.tap("agree");
  player.checkSoon("friends", [] { return friendStore->m_brothers.size() == 1; });
  player.tap("banghuu");
  player.checkpoint("the speaker in the list", kSpeaker);
}

// Neither script can finish alone: the team, the whispers and the friendship each need a step of
// the other.
const Scenario kChat{610, "older-chat", {older::inTown(speaks), older::inTown(answers, "king", 2, true)}};

}  // namespace
}  // namespace tour
