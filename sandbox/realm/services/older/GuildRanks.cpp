// What the leaders of an older game's guild decide: ranks, titles, rights, the fund and the announcement.
#include "protocol/older/GuildRequests.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderGuilds.h"
#include "sandbox/realm/older/OlderText.h"

namespace realm {
namespace {

using namespace guildFigure;

void changeRank(OlderPlayer& player, const ChangeGuildRank& request) {
  GuildPerson* const person = subordinate(player, request.name.text());
  if (!person || request.newFigure >= guildOf(player)->find(player.name)->figure) return;
  person->figure = request.newFigure;
  person->index = request.newIndex;
  refreshGuild(player.world, *guildOf(player));
}

void handOver(OlderPlayer& player, const HandOverGuild& request) {
  GuildPerson* const heir = subordinate(player, request.name.text());
  if (!heir || guildOf(player)->find(player.name)->figure != kMaster) return;
  GuildPerson& master = *guildOf(player)->find(player.name);
  std::swap(master.figure, heir->figure);
  std::swap(master.index, heir->index);
  std::swap(master.rights, heir->rights);
  refreshGuild(player.world, *guildOf(player));
}

void changeTitle(OlderPlayer& player, const ChangeGuildTitle& request) {
  if (!leads(player)) return;
  OlderGuild& guild = *guildOf(player);
  std::string title = toUtf8(request.title.text());
  if (title.ends_with(' ')) title.pop_back();  // the client adds one
  if (request.what == ChangeGuildTitle::kCamp) guild.camp = static_cast<uint8_t>(request.value);
  for (GuildPerson& person : guild.people) {
    const bool isMeant = request.what == ChangeGuildTitle::kMember
                             ? person.figure == kMember && person.isWoman == (request.value != 0)
                             : person.name == request.name.text();
    if (isMeant) person.title = title;
  }
  refreshGuild(player.world, guild);
}

void moveMoney(OlderPlayer& player, int32_t intoFund) {
  OlderGuild* const guild = guildOf(player);
  if (!guild || player.sheet.money < intoFund || guild->money < -intoFund) return;
  player.sheet.money -= intoFund;
  guild->money += intoFund;
  if (intoFund > 0) guild->find(player.name)->points += static_cast<uint32_t>(intoFund);
  olderBag::sendMoney(player);
  refreshGuild(player.world, *guild);
}
int32_t amountOf(uint32_t amount) { return static_cast<int32_t>(std::min<uint32_t>(amount, 2'000'000'000)); }

void payIn(OlderPlayer& player, const PayIntoGuild& request) { moveMoney(player, amountOf(request.amount)); }
void takeOut(OlderPlayer& player, const TakeFromGuild& request) {
  if (leads(player)) moveMoney(player, -amountOf(request.amount));
}

void announce(OlderPlayer& player, const ChangeAnnouncement& request) {
  if (!leads(player)) return;
  guildOf(player)->announcement = request.text.text();
  for (OlderPlayer& other : player.world.players)
    if (guildOf(other) == guildOf(player)) other.send(GuildAnnouncement{.text = request.text});
}

void changeRights(OlderPlayer& player, const ChangeGuildRights& request) {
  GuildPerson* const person = subordinate(player, request.name.text());
  if (!person) return;
  std::ranges::copy(request.rights, person->rights.begin());
  sendGuildRights<GuildPositionChanged>(player, *person);
  if (OlderPlayer* const other = player.world.findPlayer(person->name))
    sendGuildRights<GuildPositionChanged>(*other, *person);
}

const Service kGuildRankService{
    on<ChangeGuildRank>(Stage::OlderPlaying, "older-guild-rank", changeRank),
    on<HandOverGuild>(Stage::OlderPlaying, "older-guild-hand-over", handOver),
    on<ChangeGuildTitle>(Stage::OlderPlaying, "older-guild-title", changeTitle),
    on<PayIntoGuild>(Stage::OlderPlaying, "older-guild-pay", payIn),
    on<TakeFromGuild>(Stage::OlderPlaying, "older-guild-take", takeOut),
    on<ChangeAnnouncement>(Stage::OlderPlaying, "older-guild-announce", announce),
    on<ChangeGuildRights>(Stage::OlderPlaying, "older-guild-rights", changeRights),
};

}  // namespace
}  // namespace realm
