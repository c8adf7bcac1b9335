// What guilds and families hold: the city, the fields, and the protection of the family elder. A guild war
// isn't fought: the guild whose members have contributed more wins.
#include "model/text/Money.h"
#include "protocol/Countries.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/world/Court.h"
#include "sandbox/realm/world/Groups.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Maps.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {
namespace {

// Keeps who holds the one city and which family protects the elder, and answers the requests,
// events and dialogues about both. The saved state holds names, not pointers, so the group behind
// a name is looked up again when it is needed. Handlers first ask what power the player has in a
// guild or family, then change the state and tell the players. Every change of the holding guild
// goes through handOverCity, which moves the titles along with the names in City. When a group
// ends or gets another leader, the event handlers adjust the same state.
constexpr GroupKind kGuild = GroupKind::Guild, kFamily = GroupKind::Family;
constexpr char kOfficerTitle[] = "Thành úy";
constexpr uint32_t kCityTax = 5000, kProtectionFee = 800;

// The numbers that the script functions AddWarOperator and AddAppointMember take.
enum WarOption { kDeclare = 1, kFight, kWithdraw, kProtect, kEndProtection };
constexpr int kDismissLord = 6;

// All three are names: guild is looked up among the groups by cityHolder, while lord and officer
// are compared with the names of characters. The initial values stand until the first handover.
struct City {
  std::string guild = "Thiên Kiếm Môn", lord = "ĐộcCôKiếm", officer;
  auto fields() { return std::tie(guild, lord, officer); }
};
constexpr Saved<City> kCity{"city"};
constexpr Saved<std::map<uint32_t, std::string>> kProtectors{"protectors"};       // families, by NPC table id
// A guild is in here from its declaration until settleWar removes it. No opponent is noted, so it
// is measured against whoever holds the city when it fights.
constexpr Unsaved<std::set<uint32_t>> kChallengers;                               // guild ids
constexpr Saved<int64_t> kTaxDay{"city-tax-day"}, kFeeDay{"protection-fee-day"};  // of a player

const std::string& cityName(World& world) { return findMap(world, kTown)->displayName; }
// Null while no existing guild bears the stored name, which callers take to mean that the city is
// free.
Group* cityHolder(World& world) { return findGroup(world, kGuild, kCity.of(world).guild); }

void tellEverybody(World& world, const std::string& news) {
  for (Player& player : world.players) systemLine(player, news);
}

// Null: to nobody.
void handOverCity(World& world, const Group* guild) {
  // The old lord and officer must lose their titles while the city still has their names, since
  // the assignment below overwrites both. The officer isn't carried over: a new holder starts with
  // the post vacant.
  City& city = kCity.of(world);
  revokeTitle(world, city.lord, kCityLordTitle);
  revokeTitle(world, city.officer, kOfficerTitle);
  city = {guild ? guild->name : "", guild ? guild->leader() : "", ""};
  grantTitle(world, city.lord, kCityLordTitle);
  tellEverybody(world, guild ? guild->name + " đã chiếm được " + cityName(world) + "."
                             : cityName(world) + " nay không có chủ.");
}

// Whoever founds a group of the same name later doesn't inherit what it held.
void releaseHoldings(World& world, const Group& former) {
  // Goes through handOverCity rather than just clearing the name, so that the titles are revoked
  // and everybody hears of it.
  if (former.kind == kGuild && former.name == kCity.of(world).guild) handOverCity(world, nullptr);
  // The map is keyed by NPC, so the family has to be searched for among the values.
  if (former.kind == kFamily)
    std::erase_if(kProtectors.of(world), [&](const auto& entry) { return entry.second == former.name; });
}

// Runs when any group changes its leader, so other groups are filtered out first. The city stays
// with the guild; only the lord changes.
void changeLord(World& world, const Group& group) {
  City& city = kCity.of(world);
  if (group.kind != kGuild || group.name != city.guild) return;
  revokeTitle(world, city.lord, kCityLordTitle);
  city.lord = group.leader();
  // Must come after the new lord is stored. If the officer has become the leader, the post falls
  // vacant, so that nobody is lord and officer at once. The exchange empties the field and still
  // yields the name to revoke.
  if (city.officer == city.lord) revokeTitle(world, std::exchange(city.officer, {}), kOfficerTitle);
  grantTitle(world, city.lord, kCityLordTitle);
}

// Null, and the player is told, unless the player's guild holds the city and grants the power.
Group* rulingGuild(Player& player) {
  // A null from managedGroup is passed on as it is; the refusal below is only for those who have
  // the power in a guild that doesn't hold the city.
  Group* const guild = managedGroup(player, kGuild, GuildPower::Master);
  if (!guild || guild == cityHolder(player.world)) return guild;
  refuse(player, "Bang hội của bạn không chiếm giữ thành nào.");
  return nullptr;
}

// ---- Taking the city

uint64_t strengthOf(const Group& guild) {
  // Counts those who are members now, so the contribution of somebody who has left no longer helps
  // the guild.
  uint64_t sum = 0;
  for (const Member& member : guild.members) sum += member.contribution;
  return sum;
}

// Only notes the challenge; nothing is compared or handed over until settleWar. A free city can't
// be challenged for, it is taken with occupyCity.
void declareWar(Player& player, const GuildWarRequest&) {
  const Group* const guild = managedGroup(player, kGuild, GuildPower::War);
  const Group* const holder = cityHolder(player.world);
  if (!guild) return;
  if (!holder || holder == guild) return void(refuse(player, "Không có bang hội nào để tuyên chiến."));
  // A set of ids, so declaring twice still makes one challenge.
  kChallengers.of(player.world).insert(guild->id);
  tellEverybody(player.world, guild->name + " đã tuyên chiến với " + holder->name + ".");
}

// 0 fights the declared war, 1 withdraws from it.
void settleWar(Player& player, const GuildWarChoiceRequest& request) {
  const Group* const guild = managedGroup(player, kGuild, GuildPower::War);
  if (!guild) return;
  // Checks for the declaration and uses it up in one step: erase returns 0 if there was none.
  // Whether the guild then wins, loses or withdraws, it must declare war again before another
  // attempt.
  if (!kChallengers.of(player.world).erase(guild->id))
    return void(refuse(player, "Bang hội của bạn chưa tuyên chiến."));
  if (request.value != 0) return tellEverybody(player.world, guild->name + " đã rút quân.");
  const Group* const holder = cityHolder(player.world);
  // A tie goes to the holder: 300 against 300 keeps the city, 301 takes it. Both sums are made
  // now, so contributions since the declaration count. If the city has become free in the
  // meantime, the challenger gets it without a comparison.
  if (holder && strengthOf(*holder) >= strengthOf(*guild))
    return tellEverybody(player.world, holder->name + " đã giữ được thành trước " + guild->name + ".");
  handOverCity(player.world, guild);
  renewTalk(player);
}

// The way to a city without a holder: no declaration and no comparison of strength, but the same
// war power as for a challenge.
void occupyCity(Player& player, const AttackTownRequest&) {
  const Group* const guild = managedGroup(player, kGuild, GuildPower::War);
  if (!guild) return;
  if (cityHolder(player.world)) return void(refuse(player, "Thành đã có chủ."));
  handOverCity(player.world, guild);
  renewTalk(player);
}

// ---- Ruling it

void collectTax(Player& player, const TownTaxRequest&) {
  Group* const guild = rulingGuild(player);
  if (!guild) return;
  // The exchange stores today and returns the day before it. With day 10 stored, the first call on
  // day 12 gets 10 and passes, the second gets 12 and is refused. It must follow the check of the
  // guild, or a refused attempt would use up the player's day.
  if (std::exchange(kTaxDay.of(player), today()) == today())
    return void(refuse(player, "Hôm nay bạn đã thu thuế thành rồi."));
  guild->funds += kCityTax;
  notice(player, "Đã thu " + formatMoneyString(kCityTax) + " thuế thành vào quỹ bang.");
}

void giveUpCity(Player& player, const GuildGiveUpCityRequest&) {
  if (!rulingGuild(player)) return;
  handOverCity(player.world, nullptr);
  renewTalk(player);
}

// Takes the city from the whole guild, not just the title from its leader, so it is free for
// occupyCity afterwards.
void dismissLord(Player& king, const DismissCityLordRequest&) {
  if (!checkKing(king)) return;
  if (!cityHolder(king.world)) return void(refuse(king, "Thành chưa có Thành chủ."));
  handOverCity(king.world, nullptr);
  renewTalk(king);
}

void appointOfficer(Player& lord, const std::string& name) {
  City& city = kCity.of(lord.world);
  // The dialogue button carries a name picked when its page was built, and the guild may have lost
  // the city since, so the right to appoint is checked again here.
  if (!rulingGuild(lord) || !mayAppoint(lord, city.officer, name)) return;
  city.officer = name;
  grantTitle(lord.world, name, kOfficerTitle);
  tellEverybody(lord.world, name + " đã được bổ nhiệm làm " + kOfficerTitle + ".");
  notice(lord.world, name, std::string("Bạn nay là ") + kOfficerTitle + ".");
}

void resign(Player& officer) {
  City& city = kCity.of(officer.world);
  // Whoever has already lost the post can still have the option on screen; then nothing happens.
  if (city.officer != officer.name()) return;
  city.officer.clear();
  revokeTitle(officer.world, officer.name(), kOfficerTitle);
  tellEverybody(officer.world, officer.name() + " đã từ chức " + kOfficerTitle + ".");
}

void dismissOfficer(Player& lord) {
  if (!rulingGuild(lord)) return;
  // The name is moved out before the field is emptied, because the title and both messages below
  // still need it.
  const std::string former = std::exchange(kCity.of(lord.world).officer, {});
  if (former.empty()) return void(refuse(lord, "Chức này đang bỏ trống."));
  revokeTitle(lord.world, former, kOfficerTitle);
  tellEverybody(lord.world, former + " đã bị bãi miễn chức " + kOfficerTitle + ".");
  notice(lord.world, former, std::string("Bạn không còn giữ chức ") + kOfficerTitle + ".");
}

// ---- Protection

Group* protectorOf(World& world, uint32_t npcId) {
  return findGroup(world, kFamily, kProtectors.of(world)[npcId]);
}

// Null, and the player is told, unless the player heads the family that protects the NPC.
Group* protectingFamily(Player& player, uint32_t npcId) {
  // Works like rulingGuild: a null from managedGroup is returned at once, and a family that isn't
  // the protector is refused here.
  Group* const family = managedGroup(player, kFamily, GuildPower::Master);
  if (!family || family == protectorOf(player.world, npcId)) return family;
  refuse(player, "Gia tộc của bạn không bảo hộ người này.");
  return nullptr;
}

// Kind 0 begins the protection, 1 ends it.
void changeProtection(Player& player, const NpcClaimRequest& request) {
  const uint32_t npcId = request.npcTypeId;
  // Only the elder can be taken under protection. A request for another NPC gets no answer.
  if (npcId != npc::FamilyElder) return;
  if (request.kind != 0) {
    if (!protectingFamily(player, npcId)) return;
    kProtectors.of(player.world).erase(npcId);
    return notice(player, "Gia tộc của bạn đã thôi bảo hộ.");
  }
  // Asks only for the leader's power here, since protectingFamily would refuse a family that isn't
  // the protector yet.
  const Group* const family = managedGroup(player, kFamily, GuildPower::Master);
  if (!family) return;
  // This also refuses the family that already protects the elder.
  if (protectorOf(player.world, npcId)) return void(refuse(player, "Người này đã có gia tộc bảo hộ."));
  kProtectors.of(player.world)[npcId] = family->name;
  notice(player, "Gia tộc của bạn đã nhận bảo hộ.");
}

// Unlike the city tax, the fee goes to the player and not into a group's funds. The day is stored
// in the same way, after the check of the family.
void collectFee(Player& player, const NpcProtectionFeeRequest& request) {
  if (!protectingFamily(player, request.value)) return;
  if (std::exchange(kFeeDay.of(player), today()) == today())
    return void(refuse(player, "Hôm nay bạn đã thu phí bảo hộ rồi."));
  earn(player, kProtectionFee);
  notice(player, "Đã thu " + formatMoneyString(kProtectionFee) + " phí bảo hộ.");
}

// ---- Lists

void sendHeldCities(Player& player, const HeldCitiesRequest&) {
  std::vector<HeldCities::Row> rows;
  // A free city gives no row, but the empty list is still sent as the answer.
  if (const Group* const holder = cityHolder(player.world))
    rows.push_back({fixedText<32>(cityName(player.world)), fixedText<32>(holder->name)});
  player.send(listOf(HeldCities{}, rows));
}

// The oldest families hold the fields.
void sendHeldTerritories(Player& player, const HeldTerritoriesRequest&) {
  constexpr const char* kFields[] = {kEastField, kSouthField};
  std::vector<HeldTerritories::Row> rows;
  for (const Group& group : allGroups(player.world)) {
    // The number of rows is also the index of the next field: the first family gets the east
    // field, the second the south field, and later ones are passed over. Nothing is stored, so
    // when a family ends, the next in order moves up.
    if (group.kind != kFamily || rows.size() == std::size(kFields)) continue;
    // Both field maps must exist, as the result is used unchecked. The position sent is the middle
    // of the map: a width of 200 gives x 100.
    const Map& map = *findMap(player.world, kFields[rows.size()]);
    rows.push_back({.territory = fixedText<128>(map.displayName),
                    .x = static_cast<uint16_t>(map.width / 2),
                    .y = static_cast<uint16_t>(map.height / 2),
                    .family = fixedText<32>(group.name)});
  }
  player.send(listOf(HeldTerritories{}, rows));
}

// The client has no view for this list.
void sendLeadingGuilds(Player& player, const CountryOccupiersRequest&) {
  for (const Country& country : kCountries) {
    const Group* leading = nullptr;
    // Only a higher standing replaces the leader so far, so of two guilds with equal standing the
    // earlier in allGroups is named. A country without guilds gets no line.
    for (const Group& group : allGroups(player.world))
      if (group.kind == kGuild && group.country == country.id &&
          (!leading || group.standing > leading->standing))
        leading = &group;
    if (leading) systemLine(player, std::string(country.name) + " do " + leading->name + " đứng đầu.");
  }
}

// ---- Dialogues

void addRulingOptions(Dialog& dialog) {
  const City& city = kCity.of(dialog.player.world);
  dialog.say("Giữ thành thì được thu thuế và cắt đặt quan viên.");
  dialog.add("AddTongTownCustom", "Thu thuế thành");
  // Anybody who opens the page is offered the dismissal, because dismissOfficer checks the power
  // itself. The appointment is shown only to the lord, and only while the post is vacant.
  if (!city.officer.empty()) {
    dialog.page("Bãi miễn Thành úy " + city.officer, [&] {
      dialog.say("Thật sự muốn bãi miễn " + city.officer + "?");
      // The client's own order knows the lord by a title, which a king doesn't get.
      dialog.action("Đúng, bãi miễn", dismissOfficer);
    });
  } else if (city.lord == dialog.player.name()) {
    dialog.page("Bổ nhiệm Thành úy", [&] {
      const std::vector<std::string> candidates = officeCandidates(dialog.player);
      dialog.say(candidates.empty() ? kNoCandidates : "Ai sẽ làm Thành úy?");
      // Each button keeps its own copy of the name, since the list of candidates is gone once the
      // page is built.
      for (const std::string& name : candidates)
        dialog.action("Chọn " + name, [name](Player& lord) { appointOfficer(lord, name); });
    });
  }
  dialog.add("UnionGiveupOccupy", "Từ bỏ thành");
  // Shown to everybody as well; dismissLord turns away those who aren't king.
  dialog.page("Phế truất Thành chủ", [&] {
    dialog.say("Thật sự muốn phế truất Thành chủ?");
    dialog.add("AddAppointMember", "Đúng, phế truất", kDismissLord);
  });
}

void addStewardOptions(Dialog& dialog) {
  dialog.page("Bang hội chiến", [&] {
    const Group* const holder = cityHolder(dialog.player.world);
    dialog.say(holder ? "Thành đang do " + holder->name + " chiếm giữ. Bang nào cống hiến nhiều hơn sẽ thắng."
                      : "Thành đang không có chủ.");
    // Without a holder there is nobody to declare war on, so occupying is the only choice.
    if (!holder) return dialog.add("AddTongAttackTown", "Chiếm thành", "0");
    dialog.add("AddWarOperator", "Tuyên chiến", kDeclare);
    dialog.add("AddWarOperator", "Công thành", kFight);
    dialog.add("AddWarOperator", "Rút quân", kWithdraw);
  });
  dialog.page("Cai quản thành", [&] { addRulingOptions(dialog); });
}

void addOfficialOptions(Dialog& dialog) {
  if (kCity.of(dialog.player.world).officer == dialog.player.name())
    offerToResign(dialog, kOfficerTitle, resign);
}

void addElderOptions(Dialog& dialog) {
  dialog.page("Việc bảo hộ", [&] {
    dialog.say("Gia tộc nào che chở cho lão thì lão xin nộp phí.");
    dialog.add("AddWarOperator", "Nhận bảo hộ", kProtect);
    dialog.add("AddSeptNpcCustom", "Thu phí bảo hộ");
    dialog.page("Thôi bảo hộ", [&] {
      dialog.say("Gia tộc thật muốn thôi bảo hộ lão?");
      dialog.add("AddWarOperator", "Đúng, thôi bảo hộ", kEndProtection);
    });
  });
}

const Service kHoldings{
    on<GuildWarRequest>("guild-war", declareWar),
    on<GuildWarChoiceRequest>("guild-war-choice", settleWar),
    on<AttackTownRequest>("occupy-city", occupyCity),
    on<TownTaxRequest>("city-tax", collectTax),
    on<GuildGiveUpCityRequest>("give-up-city", giveUpCity),
    on<DismissCityLordRequest>("dismiss-lord", dismissLord),
    on<DismissCityOfficerRequest>("dismiss-city-officer",
                                  [](Player& lord, const auto&) { dismissOfficer(lord); }),
    on<NpcClaimRequest>("protection", changeProtection),
    on<NpcProtectionFeeRequest>("protection-fee", collectFee),
    when(events::groupEnded, releaseHoldings),
    when(events::leaderChanged, changeLord),
    when(events::deleted,
         [](World& world, const std::string& name) {
           // Only the field is emptied: the character is gone, so there is no title to revoke.
           if (std::string& officer = kCity.of(world).officer; officer == name) officer.clear();
         }),
    on<HeldCitiesRequest>("held-cities", sendHeldCities),
    on<HeldTerritoriesRequest>("held-territories", sendHeldTerritories),
    on<CountryOccupiersRequest>("leading-guilds", sendLeadingGuilds),
    onTalk(npc::GuildSteward, addStewardOptions, 1),
    onTalk(npc::FamilyElder, addElderOptions, 1),
    onTalk(npc::Official, addOfficialOptions, 3),
    command("city",
            [](Arguments& words) {
              // Hands over the city without a war or a check of the player's power in the guild.
              handOverCity(words.world, groupOf(words.world, kGuild, words.player().name()));
            }),
};

}  // namespace
}  // namespace realm
