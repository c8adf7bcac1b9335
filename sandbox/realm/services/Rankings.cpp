// The ranking lists, and carrying bricks to the Imperial Temple.
#include "protocol/Rankings.h"

#include "model/character/CombatPower.h"
#include "protocol/CharacterSheet.h"
#include "protocol/NpcServices.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/Combat.h"
#include "sandbox/realm/world/Countries.h"
#include "sandbox/realm/world/Flowers.h"
#include "sandbox/realm/world/Groups.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/realm/world/Inspection.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/States.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {
namespace {

// Answers requests for ranking lists, and counts the bricks that players bring to the temples. For
// each request, ranked joins the made-up celebrities with the saved figures of the real characters
// and sorts them by one member of Entry; the senders then copy the entries into the rows of their
// reply. The figures come from events: countKill and the handler of died keep kills and streaks,
// and rememberFigures stores power and points. For the bricks, the state kCarriesBricks links
// takeBricks with putDownBricks, and kCarriedBricks holds the totals.
constexpr uint16_t kCarriesBricks = 481;
constexpr uint32_t kBricksAtStart = 300;
// The nine celebrities get 900000 to 900008, and the extra entries of the habit start at 900100.
constexpr uint32_t kFirstCelebrityId = 900'000;

// `streak` goes back to 0 when the player dies, while `bestStreak` keeps the highest value it
// reached. The ranking uses the latter.
struct Achievements {
  uint32_t kills = 0, streak = 0, bestStreak = 0;  // the kills of one day: see `achievementsOf`
};
constexpr Saved<Achievements> kAchievements{"achievements"};

// Tells which day the kills belong to, so that nothing has to run at midnight.
struct KillDay {
  int64_t day = 0;  // of the kills above
  uint32_t killsBefore = 0;
};
constexpr Saved<KillDay> kKillDay{"kill-day"};

// As the player's own windows showed them last.
struct Figures {
  uint32_t power = 0, points = 0;
};
constexpr Saved<Figures> kFigures{"ranked-figures"};

constexpr Saved<std::map<uint32_t, uint32_t>> kCarriedBricks{"temple-bricks"};  // by country

// kCelebrities and the extra entries in ranked fill this by position, so a field that is added or
// moved here changes what their numbers mean.
struct Entry {
  std::string name, guild;
  uint32_t country, level, power, points, kills, killsBefore, streak, roses;
  uint32_t id = 0;
};

// They only exist here, so that the lists are long enough to scroll. Their power is that of the gear below.
const Entry kCelebrities[] = {
    {"ĐộcCôKiếm", "Thiên Kiếm Môn", 2, 112, 67, 530, 412, 371, 96, 35},
    {"HồngLiên", "Bách Hoa Cốc", 1, 104, 64, 1240, 288, 305, 41, 999},
    {"LụcVânTiên", "Thiên Kiếm Môn", 2, 97, 61, 415, 301, 264, 77, 120},
    {"NguyệtNga", "Bách Hoa Cốc", 3, 91, 58, 870, 95, 112, 12, 864},
    {"ThạchSanh", "", 3, 88, 58, 655, 356, 398, 88, 64},
    {"TrầnPhong", "Hắc Long Hội", 3, 76, 52, 260, 187, 150, 35, 18},
    {"MaiAnTiêm", "", 2, 69, 49, 320, 64, 71, 9, 210},
    {"YếtKiêu", "Hắc Long Hội", 3, 63, 46, 95, 143, 160, 52, 7},
    {"TúUyên", "Bách Hoa Cốc", 1, 55, 43, 140, 22, 18, 6, 431},
};

// Today's kills become yesterday's at midnight.
Achievements& achievementsOf(Character& character) {
  Achievements& own = kAchievements.of(character);
  KillDay& last = kKillDay.of(character);
  // The new day is noticed at the next access, so the kills have to be read through this function.
  // Five kills on day 10 become killsBefore if it's called on day 11. If the next call comes on
  // day 12 they're dropped, because day 10 isn't yesterday.
  if (const int64_t day = today(); last.day != day) {
    const uint32_t kills = std::exchange(own.kills, 0);
    // The new value is complete before it's assigned, so last.day on the right is still the old
    // day.
    last = {.day = day, .killsBefore = last.day + 1 == day ? kills : 0};
  }
  return own;
}

std::vector<Entry> ranked(World& world, uint32_t Entry::* figure) {
  std::vector<Entry> entries(std::begin(kCelebrities), std::end(kCelebrities));
  // Ids are given before the sorting, in the order of kCelebrities, because showCelebrity gets the
  // index back from the id.
  for (uint32_t id = kFirstCelebrityId; Entry & entry : entries) entry.id = id++;
  for (Character* character : world.accounts.characters()) {
    // This call has to come before killsBefore is read below, as it may move the kills of the day
    // before there.
    const Achievements& own = achievementsOf(*character);
    const Figures& figures = kFigures.of(*character);
    entries.push_back({.name = character->name,
                       .guild = guildNameOf(world, character->name),
                       .country = character->country,
                       .level = character->level,
                       .power = figures.power,
                       .points = figures.points,
                       .kills = own.kills,
                       .killsBefore = kKillDay.of(*character).killsBefore,
                       .streak = own.bestStreak,
                       .roses = kRosesReceived.of(*character),
                       .id = permanentId(character->id)});
  }
  constexpr uint32_t kMore = 88;  // with the habit
  // With i = 3 this makes "CaoThủ4" with a guild, country 1 + 3 % 3 = 1, level 73, power 43, 30
  // points, 3 kills and 3 / 2 = 1 for the day before.
  for (uint32_t i = 0; i < (world.habits.fullPeople ? kMore : 0); ++i)
    entries.push_back({"CaoThủ" + std::to_string(i + 1), i % 2 ? "Hắc Long Hội" : "", 1 + i % 3, 70 + i % 80,
                       40 + i % 50, 10 * i, i, i / 2, i % 30, i, kFirstCelebrityId + 100 + i});
  // The highest figure comes first. The stable sort leaves equal ones in the order in which they
  // were added: celebrities, characters, extra entries.
  std::ranges::stable_sort(entries, std::greater(), figure);
  return entries;
}

FixedText<32> nameOfCountry(uint32_t id) {
  // An unknown country gives an empty name, so the row is still sent.
  const Country* const country = findCountry(id);
  return fixedText<32>(country ? country->name : "");
}

template <class List>
void sendList(Player& player, List list, const std::vector<typename List::Row>& rows) {
  // The count has to be set before the list is handed to the builder, and it has to match the rows
  // that are added behind it.
  list.count = static_cast<int32_t>(rows.size());
  player.send(MessageBuilder(list).addAll(rows));
}

template <class Request, class List>
Registration playerRanking(const char* step, uint32_t Entry::* figure) {
  // The same member pointer sorts the entries and fills the value column, so the order of a list
  // always fits the numbers it shows.
  return on<Request>(step, [figure](Player& player, const Request&) {
    std::vector<PlayerRankInfo> rows;
    for (const Entry& entry : ranked(player.world, figure))
      rows.push_back({nameOfCountry(entry.country), entry.id, fixedText<33>(entry.name), entry.*figure,
                      !entry.guild.empty(), fixedText<32>(entry.guild)});
    sendList(player, List{}, rows);
  });
}

void sendFlowers(Player& player, const FlowerRankingRequest&) {
  std::vector<FlowerAltarInfo> rows;
  for (const Entry& entry : ranked(player.world, &Entry::roses))
    rows.push_back({.countryName = nameOfCountry(entry.country),
                    .charId = entry.id,
                    .name = fixedText<33>(entry.name),
                    .roses = entry.roses});
  sendList(player, FlowerRanking{}, rows);
}

void sendDefenders(Player& player, const DefenderRankingRequest& request) {
  std::vector<HeroAltarInfo> rows;
  // The chosen member serves for sorting, for leaving out those without kills and for the number
  // in the row. NguyệtNga, for example, has 95 kills today and 112 for the day before.
  const auto kills = request.today ? &Entry::kills : &Entry::killsBefore;
  for (const Entry& entry : ranked(player.world, kills))
    if (entry.*kills > 0)
      rows.push_back({fixedText<33>(entry.name), fixedText<32>(entry.guild), entry.*kills});
  sendList(player, DefenderRanking{.today = request.today}, rows);
}

// A celebrity gets its gear only for the moment in which somebody looks at it.
bool showCelebrity(Player& viewer, const ViewCharacterRequest& request) {
  // The subtraction is unsigned: an id below 900000 wraps round to a huge index, so the one
  // comparison below rejects it as well as the extra entries, whose index starts at 100. With
  // false, the request goes on to its usual handler.
  const uint32_t index = request.id - kFirstCelebrityId;
  if (index >= std::size(kCelebrities)) return false;
  const Entry& entry = kCelebrities[index];
  Character character{.name = entry.name,
                      .id = request.id,
                      .level = entry.level,
                      .country = entry.country,
                      .face = 1 + index % 6,
                      .mount = npc::WarHorse};
  // This player exists just for this call, built on the local Character above, and is gone once
  // sendCharacter has described it to the viewer.
  Player celebrity(viewer.world, character);
  for (const uint32_t baseId :
       {item::DragonSword, item::DragonHelmet, item::DragonArmor, item::DragonBoots}) {
    _Object piece = makeItem(viewer.world, baseId);
    // The stars follow from the level by integer division: level 112 gives 14, level 55 gives 6.
    addStars(piece, entry.level / 8);
    const auto cell = static_cast<uint16_t>(findItemRow(viewer.world, baseId)->equipSlot);
    putItem(celebrity, piece, {LocationType::Worn, 0, 0, cell});
  }
  sendCharacter(viewer, celebrity);
  return true;
}

void rememberFigures(const Player& player, t_MainUserData& data) {
  kFigures.of(player) = {.power = static_cast<uint32_t>(combatPowerOf(data)), .points = data.money30};
}

void countKill(Player& player, Npc&) {
  Achievements& own = achievementsOf(player.character);
  ++own.kills;
  // The streak is raised inside the comparison, so the best one is measured against the new value:
  // from 5 and 5 both go to 6.
  own.bestStreak = std::max(own.bestStreak, ++own.streak);
}

// ---- The temple

void sendTemples(Player& player, const TempleRankingRequest&) {
  std::vector<LoongAltarInfo> rows;
  // The totals start at 300 times the country's number, so country 2 with 5 carried bricks shows
  // 605. A country without an entry in the map counts 0.
  for (const uint32_t country : {1, 2, 3})
    rows.push_back(
        {nameOfCountry(country), kBricksAtStart * country + kCarriedBricks.of(player.world)[country]});
  sendList(player, TempleRanking{}, rows);
}

void takeBricks(Player& player, const TempleDismantled&) {
  // The neutral region has no temple total in the list, so its people are turned away before they
  // can take a brick.
  if (!findCountry(player.character.country)->forNewCharacters)
    return systemLine(player, "Bạn không có quốc gia nào để mang gạch về.");
  // Carrying is a state and not a number, so a player has one brick at a time.
  if (player.hasState(kCarriesBricks)) return systemLine(player, "Bạn đang mang một viên gạch rồi.");
  addState(player, kCarriesBricks);
  systemLine(player, "Bạn đã tháo được một viên Gạch Thái Miếu.");
}

void putDownBricks(Player& player, bool intoTemple) {
  // The state is the proof that a brick was taken. It's removed whether the brick goes into the
  // temple or back, so one brick can't be counted twice. The total that grows is that of the
  // player's own country.
  if (!player.hasState(kCarriesBricks)) return systemLine(player, "Bạn không mang theo gạch.");
  removeState(player, kCarriesBricks);
  if (intoTemple) ++kCarriedBricks.of(player.world)[player.character.country];
  systemLine(player, intoTemple ? "Thái Miếu đã có thêm một viên gạch." : "Bạn đã trả lại viên gạch.");
}

const Service kRankings{
    playerRanking<LevelRankingRequest, LevelRanking>("rank-level", &Entry::level),
    playerRanking<CombatPowerRankingRequest, CombatPowerRanking>("rank-power", &Entry::power),
    playerRanking<TicketRankingRequest, TicketRanking>("rank-points", &Entry::points),
    playerRanking<KillStreakRankingRequest, KillStreakRanking>("rank-streak", &Entry::streak),
    on<FlowerRankingRequest>("rank-flowers", sendFlowers),
    on<DefenderRankingRequest>("rank-defenders", sendDefenders),
    intercept<ViewCharacterRequest>(showCelebrity),
    when(events::describingMainData, rememberFigures),
    when(events::killed, countKill),
    when(events::died, [](Player& player) { kAchievements.of(player).streak = 0; }),

    on<TempleRankingRequest>("rank-temples", sendTemples),
    on<TempleDismantled>("temple-dismantle", takeBricks),
    on<TempleBricksReplaced>("temple-replace",
                             [](Player& player, const auto&) { putDownBricks(player, true); }),
    on<ReturnTempleBricksRequest>("temple-return",
                                  [](Player& player, const auto&) { putDownBricks(player, false); }),
    onTalk(npc::TempleKeeper,
           [](Dialog& dialog) {
             dialog.add("AddViewTMListBoard", "Xem tài nguyên Thái Miếu");
             dialog.add("RecvTMTask", "Tháo gạch");
             dialog.add("ExcRecvTMTask", "Đặt gạch vào Thái Miếu");
             dialog.add("ReTTMTask", "Trả lại gạch");
           }),
};

}  // namespace
}  // namespace realm
