// A guild of the older game, by its master and by a member who is invited, promoted, expelled and taken back;
// and the guide with its rankings.
#include <fstream>

#include "engine/widget/Finder.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "sandbox/tour/Comparison.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Two clients act out the life of a guild: lead plays the master and join the member. They share
// no variables; each keeps pace with the other by texts on its screen, by its own guild state, or
// by waitFor with the name of a message and a number. The order of steps in one function is
// therefore bound to the other, and a step moved in lead can leave join waiting. lookUp then
// checks what was saved and what is still known in the client.
constexpr char kMaster[] = "PhongVân", kMember[] = "ThiênVũ";

// Read anew at each call, so the conditions that wait on it see a change of membership as soon as
// the client has it.
KPlayerTong& guild() { return ::Player[1].m_cTong; }

// With the key of the small menu that another player's figure opens.
void askGuildOf(Player& player, const char* name) {
  // Serves both directions with the same key: the master invites the member with it, and the
  // expelled member applies to the master.
  older::tapFigure(player, name);
  player.tap("chosen player");
  player.checkpoint("joining a guild", "vaobang");
  player.tap("vaobang");
}
// Opens the message that waits and accepts it. The question differs: the member is asked about an
// invitation, the master about an application.
void agree(Player& player, const char* checkpoint, const char* question) {
  player.tap("mess");
  player.checkpoint(checkpoint, question);
  player.tap("agree");
}

void found(Player& player) {
  g_GameWorld->OpenCreatTongSheet();
  player.fill("name", "Hắc Phong Trại");
  player.tap("camp 1");
  player.checkpoint("founding a guild", "Chính phái");
  player.tap("confirm");
  // Membership doesn't come with the tap itself, so wait for it before looking for the news and
  // opening the guild window.
  player.waitUntil("a member", [] { return guild().IsInTong(); });
  player.checkpoint("news of the guild", "đã lập bang");

  g_GameWorld->mFactionCallback(nullptr);
  player.checkpoint("the guild", "Hắc Phong Trại");
  player.tap("savemoney");
  player.fill("amount", "5000");
  player.picture("paying into the fund");
  player.tap("confirm");
  // Equality holds because the guild is new: its fund was empty, and these 5000 are the first
  // money in it.
  player.checkSoon("the fund", [] { return guild().m_nMoney == 5000; });
  player.tap("diary");
  // The tags color the hour and aren't shown, so the checkpoints here and in join look for the
  // bare "20 giờ".
  player.fill("field", "Tối nay <c=red>20 giờ<c> họp bang!");
  player.picture("writing the announcement");
  player.tap("confirm");
  player.checkpoint("the announcement", "20 giờ");
  // Cancelled on purpose: the announcement must stay as it is, because join looks for it later.
  player.tap("diary");
  player.picture("correcting the announcement");
  player.tap("cancel");

  player.tap("onoff");
  player.checkpoint("who is online", "Online/Offline");
  player.tap("search");
  player.tap("choice 2");
  player.picture("the members' order");
  player.tap("confirm");
  player.checkpoint("members by level", "Cấp 80");

  player.tap("guilds");
  player.tap("Thanh Long");
  player.checkpoint("another guild", "LýMinh");
  player.tap("close list");
  player.tap("close");
}

void promote(Player& player) {
  player.tap("Bang chúng");  // in his row; his name alone is also in the news that he has joined
  player.tapWhenEnabled("appoint");
  player.tap("choice 2");
  player.picture("a new rank");
  player.tap("confirm");
  player.checkpoint("the elder", "Trưởng lão");

  player.tap(kMember);
  player.tapWhenEnabled("giverole");
  // The cast gives null when nothing is found or when it is no widget; both count as "not yet".
  // Tapping the keys of rights before they are enabled would change nothing.
  player.waitUntil("the rights are known", [] {
    const auto* const key = dynamic_cast<engine::Widget*>(engine::findOnScreen("Guild_Diary"));
    return key && key->isEnabled();
  });
  player.tap("Guild_Diary");
  player.tap("Guild_Switch_Side");
  // Two rights were switched above, so two messages are awaited before the picture.
  player.waitFor("older-guild-rights", 2);
  player.picture("rights");
  player.tap("close");

  player.tap(kMember);
  player.tapWhenEnabled("renmy");
  player.fill("field", "Hộ pháp");
  player.picture("a title");
  player.tap("confirm");
  player.checkpoint("the member's title", "Hộ pháp");
}

void lead(Player& player) {
  player.tell("freeze on");
  found(player);
  askGuildOf(player, kMember);
  // promote looks for the member's row, so his acceptance must have arrived before the guild
  // window is opened.
  player.waitFor("older-guild-accept-invitation", 1);
  g_GameWorld->mFactionCallback(nullptr);
  promote(player);

  // join changes his camp only after his title has been given. Waiting for the new camp here keeps
  // the expulsion from overtaking that part of his play.
  player.see("Tà phái");  // by the member
  player.tap(kMember);
  player.tapWhenEnabled("master");
  player.checkpoint("handing the guild over asks first", "Nhường chức cho");
  player.tap("cancel");
  player.tapWhenEnabled("kick");
  player.checkpoint("expelling a member", kMember);
  player.tap("confirm");
  player.waitFor("older-guild-kick", 1);
  player.tap("close");
  // The application is the one that join sends with askGuildOf once he sees that he is expelled.
  agree(player, "an application", "muốn gia nhập");
  player.waitFor("older-guild-accept", 1);
  checkAgreement(player);
}

void join(Player& player) {
  agree(player, "an invitation", "mời bạn");
  player.waitUntil("a member", [] { return guild().IsInTong(); });
  g_GameWorld->mFactionCallback(nullptr);
  player.checkpoint("the guild, seen by a member", "20 giờ");
  player.waitFor("older-guild-title", 1);
  player.tap("switchside");
  player.tap("choice 2");
  player.picture("another camp");
  player.tap("confirm");
  player.checkpoint("the camp has changed", "Tà phái");

  // Nothing is tapped for this: lead expels him, and the client shows it by the loss of
  // membership. The guild window is still open and has to be closed before a figure can be tapped.
  player.waitUntil("expelled", [] { return !guild().IsInTong(); });
  player.picture("expelled");
  player.tap("close");
  askGuildOf(player, kMaster);
  // Turns true only when lead has agreed to the application.
  player.checkSoon("taken back", [] { return guild().IsInTong(); });
  player.picture("a member again");
  g_GameWorld->mFactionCallback(nullptr);
  // Only the question is tested; by cancelling he remains in the guild.
  player.tap("betray");
  player.checkpoint("leaving asks first", "Rời bang thật sao?");
  player.tap("cancel");
}

void lookUp(Player& player) {
  // The whole file is read into one string. If it can't be opened the string is empty, the search
  // finds nothing and the check fails.
  std::ifstream saved(player.realmHome / "older-accounts.xml");
  const std::string accounts{std::istreambuf_iterator<char>(saved), {}};
  player.check("the realm has saved the guilds", accounts.find("\"guilds\"") != accounts.npos);
  player.check("the guild is still there", guild().GetTongName() == "Hắc Phong Trại");
  g_GameWorld->huodongCallback(nullptr);
  player.checkpoint("rankings", "Cấp độ");
}

const Scenario kGuild{
    620, "older-guild", {older::inTown(lead), older::inTown(join, "king", 2, true), older::inTown(lookUp)}};

}  // namespace
}  // namespace tour
