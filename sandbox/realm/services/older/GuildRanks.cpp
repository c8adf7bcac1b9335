// What the leaders of an older game's guild decide: ranks, titles, rights, the fund and the announcement.
#include "older/world/player/GuildRights.h"
#include "protocol/older/GuildRequests.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderGuilds.h"
#include "sandbox/realm/older/OlderTalk.h"
#include "sandbox/realm/older/OlderText.h"

namespace realm {
namespace {

using namespace guildFigure;

// Tells the player if not.
bool mayUse(OlderPlayer& player, size_t right) {
  // Callers go on to dereference guildOf(player) without a check of their own, so they count on a
  // right being granted to nobody outside a guild.
  const bool may = hasGuildRight(player, right);
  if (!may) tellOlder(player, "Bạn không có quyền này trong bang.");
  return may;
}

void changeRank(OlderPlayer& player, const ChangeGuildRank& request) {
  if (!mayUse(player, GuildRight::kAppoint)) return;
  GuildPerson* const person = subordinate(player, request.name.text());
  // The new rank must lie strictly below the giver's own, so nobody makes an equal or a superior
  // here. Mastership changes hands in handOver instead.
  if (!person || request.newFigure >= guildOf(player)->find(player.name)->figure)
    return tellOlder(player, "Không thể đổi chức của người này.");
  // With the rank unchanged, a different index in the request is ignored, but the refresh below
  // still goes out.
  if (person->figure != request.newFigure)
    setGuildRank(player.world, *person, request.newFigure, request.newIndex);
  refreshGuild(player.world, *guildOf(player));
}

void handOver(OlderPlayer& player, const HandOverGuild& request) {
  GuildPerson* const heir = subordinate(player, request.name.text());
  if (!heir || !isGuildMaster(player)) return tellOlder(player, "Không thể nhường bang cho người này.");
  GuildPerson& master = *guildOf(player)->find(player.name);
  // The master takes the heir's rank and index before the heir's are overwritten: if the heir is a
  // manager with index 2, the old master becomes just that. In the reverse order he would copy
  // kMaster and the guild would have two masters.
  setGuildRank(player.world, master, heir->figure, heir->index);
  setGuildRank(player.world, *heir, kMaster, 0);
  refreshGuild(player.world, *guildOf(player));
}

void changeTitle(OlderPlayer& player, const ChangeGuildTitle& request) {
  const bool isCamp = request.what == ChangeGuildTitle::kCamp;
  // The request covers three kinds of change under two rights: the camp has its own, while titles
  // for one person or for a whole group share kTitles.
  if (!mayUse(player, isCamp ? GuildRight::kCamp : GuildRight::kTitles)) return;
  OlderGuild& guild = *guildOf(player);
  std::string title = toUtf8(request.title.text());
  if (title.ends_with(' ')) title.pop_back();  // the client adds one
  if (isCamp) guild.camp = static_cast<uint8_t>(request.value);
  for (GuildPerson& person : guild.people) {
    // For plain members the value selects the group: nonzero means the women, zero the men, and
    // higher ranks are skipped. Otherwise the name must match exactly.
    const bool isMeant = request.what == ChangeGuildTitle::kMember
                             ? person.figure == kMember && person.isWoman == (request.value != 0)
                             : person.name == request.name.text();
    if (!isMeant) continue;
    person.title = title;
    if (request.what != ChangeGuildTitle::kMember) continue;  // the list shows no title of plain members
    if (OlderPlayer* const member = player.world.findPlayer(person.name))
      tellOlder(*member, "Danh hiệu của bạn trong bang nay là " + title + ".");
  }
  if (request.what == ChangeGuildTitle::kMember) tellOlder(player, "Đã đặt danh hiệu " + title + ".");
  refreshGuild(player.world, guild);
}

// Positive amounts go from the purse into the fund, negative ones back. With 300 in the purse and
// 1,000 in the fund, -200 leaves 500 and 800. Nothing is changed until each check has passed.
void moveMoney(OlderPlayer& player, int32_t intoFund) {
  OlderGuild* const guild = guildOf(player);
  if (!guild) return tellOlder(player, "Bạn không còn ở trong bang hội.");
  // Summed in 64 bits, since two amounts of 2,000,000,000 make 4,000,000,000, which an int32_t
  // can't hold.
  const int64_t purse = int64_t{player.sheet.money} - intoFund, fund = int64_t{guild->money} + intoFund;
  if (purse < 0) return tellOlder(player, "Không đủ bạc.");
  if (fund < 0) return tellOlder(player, "Ngân quỹ không đủ.");
  // Both sums are known to be non-negative by now, so testing the greater one against the upper
  // limit covers both.
  if (std::max(purse, fund) > std::numeric_limits<int32_t>::max())
    return tellOlder(player, "Không thể giữ nhiều bạc như vậy.");
  player.sheet.money = static_cast<int32_t>(purse);
  guild->money = static_cast<int32_t>(fund);
  // Payments earn points one for one; taking money out costs none.
  if (intoFund > 0) guild->find(player.name)->points += static_cast<uint32_t>(intoFund);
  olderBag::sendMoney(player);
  refreshGuild(player.world, *guild);
}
// Cut before the cast: 3,000,000,000 becomes 2,000,000,000 rather than a negative number, which
// moveMoney would take for the opposite direction. The result can also be negated without
// overflow.
int32_t amountOf(uint32_t amount) { return static_cast<int32_t>(std::min<uint32_t>(amount, 2'000'000'000)); }

// Paying in needs no right, just the membership that moveMoney checks.
void payIn(OlderPlayer& player, const PayIntoGuild& request) { moveMoney(player, amountOf(request.amount)); }
void takeOut(OlderPlayer& player, const TakeFromGuild& request) {
  if (mayUse(player, GuildRight::kTakeOut)) moveMoney(player, -amountOf(request.amount));
}

void announce(OlderPlayer& player, const ChangeAnnouncement& request) {
  if (!mayUse(player, GuildRight::kAnnouncement)) return;
  guildOf(player)->announcement = request.text.text();
  // Goes to those in the world now, the author among them. Guilds are compared by address, so both
  // lookups must lead to the same stored object.
  for (OlderPlayer& other : player.world.players)
    if (guildOf(other) == guildOf(player)) other.send(GuildAnnouncement{.text = request.text});
}

void changeRights(OlderPlayer& player, const ChangeGuildRights& request) {
  GuildPerson* const person = subordinate(player, request.name.text());
  if (!person || !isGuildMaster(player)) return tellOlder(player, "Chỉ Bang chủ mới được phân quyền.");
  // The whole set is replaced, not merged: the client has to send the unchanged rights along with
  // the changed ones.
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
