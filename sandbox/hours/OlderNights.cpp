// The older game's nights, for both editions. sandbox/realm/services/older/Nights.cpp does the realm's part.
#include "sandbox/hours/OlderNights.h"

#include "older/world/autoplay/AutoPlay.h"
#include "older/world/autoplay/KScenePlaceCVN.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/map/KSubWorld.h"
#include "sandbox/tour/RandomGames.h"

namespace {

using Plan = OlderPlan;
using Choices = Plan::Choices;
using enum Plan::Skill;

// Options are kept as text. For a check box, `choose` takes exactly "1" as on and anything else as
// off.
constexpr char kOn[] = "1", kOff[] = "0";

const Choices kAntidotes{{Auto::TPManaCK, kOn},
                         {Auto::TDUseGiaiDocCK, kOn},
                         {Auto::AIBuyGiaiDocCK, kOn},
                         {Auto::AmountAntidote, "10"},
                         {Auto::KindAntidote, "Giải độc đan"}};
const Choices kHealing{{Auto::TPManaCK, kOn}, {Auto::NMBuffToDoiCK, kOn}, {Auto::TuDongMoiCK, kOn}};
// "#2" is the second row of the option's own list; `choose` looks it up.
const Choices kFollowing{
    {Auto::TPLifeCK, kOn}, {Auto::TheoSauDTCK, kOn}, {Auto::LoiMoiCK, kOn}, {Auto::AutoAccept, "#2"}};

const realm::OlderPlace kBoars = realm::olderPlaceOf(realm::kOlderField, {38, 51});

// Options here are laid over the errands, so a row names only what differs: `keeper` switches
// `AIBanRacCK` off, which the errands have switched on. Each command must contain NAME, as `begin`
// puts the player's name there and the replacement throws without it. `olderNights` keeps
// references to these rows.
const Plan kNights[] = {
    {"mage", kFire, "sword", {{Auto::TPManaCK, kOn}}},
    {"mage-antidotes", kFire, "sword", kAntidotes},
    {"mage-filter",
     kFire,
     "sword",
     {{Auto::TPManaCK, kOn}, {Auto::AIBanRacCK, kOff}, {Auto::LocTrangBiCK, kOn}}},
    {.name = "stuffed",  // he can carry no antidotes
     .skill = kFire,
     .weapon = "sword",
     .options = kAntidotes,
     .potions = 25},
    {"swordsman", kSwords, "sword", {{Auto::TPLifeCK, kOn}}},
    {"archer", kArrow, "bow", {{Auto::TPLifeCK, kOn}, {Auto::QuanhDiemCK, kOn}}},
    {"gifts",
     kFire,
     "sword",
     {{Auto::TPLifeCK, kOn}, {Auto::TPManaCK, kOn}, {Auto::TPFullResposCK, kOff}},  // home for potions only
     {"older-gift NAME potion_life 10 5 below 80", "older-gift NAME potion_mana 10 5 minutes 5"},
     12},
    {"gifts-end",
     kSwords,
     "sword",
     {{Auto::TPLifeCK, kOn}},
     {"older-gift NAME potion_life 48 5 minutes 20"},
     1},
    {"finder", kFire, "sword", {{Auto::TPLifeCK, kOn}, {Auto::AmountBlood, "50"}, {Auto::AIBuyManaCK, kOff}}},
    {"battlefield",
     kFire,
     "sword",
     {{Auto::TPLifeCK, kOn}, {Auto::TPManaCK, kOn}, {Auto::AmountBlood, "10"}, {Auto::AmountMana, "10"}},
     {"older-gift NAME potion_life 10 3 map 2", "older-gift NAME potion_mana 10 3 map 2"},
     10},
    {"keeper", kFire, "sword", {{Auto::TPManaCK, kOn}, {Auto::AIBanRacCK, kOff}}},
    {"keeper-hunts-on",  // with a full bag
     kFire,
     "sword",
     {{Auto::TPLifeCK, kOn},
      {Auto::TPManaCK, kOn},
      {Auto::TPFullResposCK, kOff},
      {Auto::AmountBlood, "10"},
      {Auto::KindBlood, "Kim Sang dược"},  // he has other ones
      {Auto::AmountMana, "10"},
      {Auto::AIBanRacCK, kOff},
      {Auto::AIRutTienCK, kOff}}},
    {.name = "healer",
     .skill = kFire,
     .weapon = "sword",
     .options = kHealing,
     .commands = {"older-company NAME BạchLiên friend"},
     .isHealer = true},
    {.name = "healer-led",
     .skill = kFire,
     .weapon = "sword",
     .options = {{Auto::TPManaCK, kOn},
                 {Auto::NMBuffToDoiCK, kOn},
                 {Auto::TheoSauDTCK, kOn},
                 {Auto::LoiMoiCK, kOn},
                 {Auto::AutoAccept, "#2"}},
     .commands = {"older-company NAME BạchLiên captain"},
     .isHealer = true},
    {"follower", kSwords, "sword", kFollowing, {"older-company NAME BạchLiên captain"}},
    {"follower-alone", kSwords, "sword", kFollowing, {"older-company NAME BạchLiên absent-captain"}},
    {"captain",
     kSwords,
     "sword",
     {{Auto::TPLifeCK, kOn}, {Auto::TuDongMoiCK, kOn}},
     {"older-company NAME BạchLiên follower", "older-company NAME LãngTử follower"}},
    {"route", kSwords, "sword", {{Auto::TPLifeCK, kOn}, {Auto::DanhTheoToaDoCK, kOn}}},
    {.name = "hunted",
     .skill = kSwords,
     .weapon = "sword",
     .options = {{Auto::TPLifeCK, kOn}},
     .minutesPerEnemy = 45},
    {.name = "beginner",
     .options = {{Auto::KindBlood, "Kim Sang dược"}, {Auto::KindMana, "Ngưng Thần hoàn"}},
     .account = "beginner",
     .place = kBoars},
    {.name = "poor",  // he can't pay for antidotes yet
     .skill = kSwords,
     .weapon = "sword",  // worn, so that he has nothing to sell
     .options = {{Auto::KindBlood, "Kim Sang dược"},
                 {Auto::KindMana, "Ngưng Thần hoàn"},
                 {Auto::TPLifeCK, kOn},
                 {Auto::TPManaCK, kOn},
                 {Auto::TDUseGiaiDocCK, kOn},
                 {Auto::AIBuyGiaiDocCK, kOn},
                 {Auto::KindAntidote, "Giải độc đan"},
                 {Auto::AIRutTienCK, kOff}},
     .commands = {"older-set-money NAME 0"},
     .account = "beginner",
     .place = kBoars},
};

// Ask `hasNpc` first wherever he may be between two maps, as `watch` and `goOut` do.
const KNpc& own() { return ::Player[1].npc(); }

// Sets the options in the given order, so a later choice of the same option wins. That is how a
// plan changes an errand.
void choose(const Choices& choices) {
  for (const auto& [id, value] : choices) {
    const AutoOption& option = optionOf(id);
    if (option.kind == AutoOption::Check)
      autoOptions->set(id, value == kOn);
    else if (value.starts_with('#'))
      autoOptions->set(id, rowsOf(option).at(std::stoul(value.substr(1)) - 1));
    else
      autoOptions->set(id, value);
  }
}

// Plays one plan. `begin` equips him, sends him to the field and sets his options; `watch` sorts
// each second into town, fighting or neither; `endHour` turns these sums into percentages and sets
// them back to 0 for the next hour.
class OlderNight : public Night {
 public:
  explicit OlderNight(Plan plan) : m_plan(std::move(plan)) {}

  // A night of the lot doesn't pass this on: it has its own commands, and creates its `OlderNight`
  // only in its `begin`, after they have been collected.
  std::vector<std::string> commands() const override { return {"habit older-slow-rest on"}; }

  // The order matters. His name is known only after entering, and each command to the realm needs
  // it. Experience and gear are given before `goOut`, whose change of server brings them to the
  // client. The places of automatic play are chosen after it, since they are about the field where
  // he then stands.
  void begin(tour::Player& player) override {
    constexpr int kMost = 9999;  // no gear has so much of an attribute
    m_game = tour::olderGame(player, {{m_plan.account}, {}});
    m_game->enter();
    m_name = own().m_Name;
    if (m_plan.experience) player.tell(textf("older-experience %s %d", m_name.c_str(), m_plan.experience));
    if (!m_plan.weapon.empty()) {
      constexpr int kHealers = 4, kNone = -1;  // factions
      player.tell(textf("older-night %s %s %d %d %d", m_name.c_str(), m_plan.weapon.c_str(), m_plan.skill,
                        m_plan.potions, m_plan.isHealer ? kHealers : kNone));
    }
    goOut(player);
    if (m_plan.skill) ::Player[1].SetLeftSkill(m_plan.skill, true);
    // Each command is copied, because the replacement changes it and the plan is const. Only the
    // first NAME in it is replaced.
    for (std::string command : m_plan.commands) player.tell(command.replace(command.find("NAME"), 4, m_name));
    // Loaded before anything is chosen, so that the errands and then the plan's own options have
    // the last word.
    autoOptions->loadOnce();
    choose(Plan::errands());
    choose(m_plan.options);
    if (autoOptions->on(Auto::LocTrangBiCK)) autoOptions->m_attributeFilter.front().least = kMost;
    // Takes the place where he stands now, so he must have arrived in the field.
    if (autoOptions->on(Auto::QuanhDiemCK)) autoOptions->fightAroundHere();
    if (autoOptions->on(Auto::DanhTheoToaDoCK)) setRoute();
    autoOptions->save();
    AutoPlay::setAutoPlay(0);
    // The answer is dropped here; `endHour` prints the later ones.
    chronicle(player);
    // The count goes on through the whole night. This is where the first hour starts from.
    m_used = player.count("older-use-item");
  }

  // Relies on being called once a second, as the counters are taken for seconds.
  void watch(tour::Player& player) override {
    constexpr unsigned kMinute = 60;
    ++m_played;
    // With 45 minutes an enemy comes at each 2700th second. 0 means never, and is asked first
    // because the remainder by 0 is undefined.
    if (m_plan.minutesPerEnemy && m_played % (m_plan.minutesPerEnemy * kMinute) == 0)
      player.tell("older-visit-player HắcPhong " + m_name + " fight");
    // A second without a figure counts for nothing, and `m_isInTown` stays as it was, so such a
    // gap within a stay in town doesn't make a second trip.
    if (!::Player[1].hasNpc()) return;
    const bool wasInTown = std::exchange(m_isInTown, !own().m_FightMode);
    // Adds 1 only when he comes from outside, not for each second in town.
    m_trips += m_isInTown && !wasInTown;
    // Town goes first, so a target there isn't fighting. Outside, a second without a living self
    // and a target, such as walking, belongs to neither part.
    if (m_isInTown)
      ++m_inTown;
    else if (!isGone(own()) && own().m_TargetNpc > 0)
      ++m_fighting;
  }

  // Several limits may be broken at once; the last one checked gives the reason. The lot puts its
  // own verdict in place of this one, so these limits decide only the nights of the table.
  Hour endHour(tour::Player& player, unsigned minutes) override {
    constexpr unsigned kLeastFighting = 20, kMostInTown = 15, kMostUsed = 200;  // per cent; requests
    // Takes the seconds, leaves 0 for the next hour and rounds down. In a full hour, 719 s of
    // fighting are 19 % and fail, while 720 s are 20 % and pass; 575 s in town still count as 15
    // %. `minutes` mustn't be 0, and `playNight` passes at least 1.
    const auto share = [seconds = minutes * 60](unsigned& part) {
      return std::exchange(part, 0) * 100 / seconds;
    };
    const std::string done = chronicle(player);
    const unsigned fights = share(m_fighting), inTown = share(m_inTown);
    const int all = player.count("older-use-item");
    // The difference from the count at the end of the last hour. Its limit isn't scaled, so a
    // shorter last hour may have as many requests as a full one.
    const auto used = static_cast<unsigned>(all - std::exchange(m_used, all));
    Hour hour{
        .numbers = textf("level %d, fights %u %%, in town %u %% (%u trips), %s, uses %u, free cells %d, has",
                         own().m_Level, fights, inTown, std::exchange(m_trips, 0), done.c_str(), used,
                         ::Player[1].m_ItemList.GetFreePositionCount(1, 1, 0)),
        .failure = ""};
    // Continues the line, which ends in "has" until now.
    for (const auto& [name, count] : potions()) hour.numbers += textf(" %d %s,", count, name.c_str());
    // Depends on the wording of the realm's chronicle: without the word "kills" in it, the hour
    // has failed.
    if (done.find("kills") == std::string::npos) hour.failure = "he kills nothing";
    if (fights < kLeastFighting) hour.failure = "he hardly fights";
    if (inTown > kMostInTown) hour.failure = "he is in town for too long";
    if (used > kMostUsed) hour.failure = "he asks too often to use something";
    return hour;
  }

 private:
  // By way of another server, so that the client gets all his things anew.
  void goOut(tour::Player& player) {
    constexpr float kArrives = 20;  // seconds
    const realm::OlderPlace& place = m_plan.place;
    player.tell(textf("older-switch %s %d %d %d", m_name.c_str(), place.map, place.x, place.y));
    // During the change he may have no figure at all, hence the question before `own`. If he
    // doesn't arrive in time, the exception reaches `playNight`, which reports the night as
    // failed.
    if (!player.holdsWithin(kArrives, [] { return ::Player[1].hasNpc() && own().m_FightMode; }))
      throw std::runtime_error("he doesn't arrive in the field");
    player.input.wait(3);
  }

  // Makes a rectangle from 3 cells before the plan's place to 4 behind it in x, and 4 to either
  // side in y. The corners follow each other around it, so the way doesn't cross the middle. A
  // blocked corner is left out, and the route then has fewer points. The barriers are those of the
  // current map, so `goOut` must come first.
  void setRoute() const {  // round the monsters
    constexpr int kStep = OlderMapPlace::kCell;
    std::string route;
    for (const auto& [stepsX, stepsY] : {std::pair(-3, -4), {4, -4}, {4, 4}, {-3, 4}}) {
      const int x = m_plan.place.x + stepsX * kStep, y = m_plan.place.y + stepsY * kStep;
      if (SubWorld->GetBarrier(x, y) == 0) route += textf("%d,%d ", x, y);  // not in the water
    }
    g_ScenePlaceVN->LoadNode(route);
  }

  std::string chronicle(tour::Player& player) { return player.tell("older-chronicle " + m_name); }

  // Adds up the stacks of the same name: two stacks of 5 and 3 give 8. Only what is at hand
  // counts.
  static std::map<std::string, int> potions() {
    std::map<std::string, int> potions;
    findOwnItem([&](const KItem& item, const ItemListEntry& at) {
      if (isAtHand(at) && item.Genre == ItemGenre::kMedicine) potions[item.Name] += item.StackCount;
      // Never "found", so that the search goes on through his other items.
      return false;
    });
    return potions;
  }

  // A copy of its own, so the night doesn't depend on the caller's plan.
  const Plan m_plan;
  std::unique_ptr<tour::RandomGame> m_game;
  std::string m_name;
  // `m_played` runs through the whole night, as the visits of enemies are timed by it; the other
  // two start again each hour.
  unsigned m_played = 0, m_fighting = 0, m_inTown = 0;  // seconds
  unsigned m_trips = 0;                                 // to town
  bool m_isInTown = false;
  // Requests to use an item up to the end of the last hour, not those within it.
  int m_used = 0;
};

}  // namespace

// What he does in each plan unless its own options say otherwise. The lot reads this table too, to
// offer something other than the usual value: as `AIMuaTDPCK` is on here, the lot can only switch
// it off. A change here therefore also changes what a seed of the lot plays.
const Choices& OlderPlan::errands() {
  static const Choices all{{Auto::AutoPickUpCK, kOn},
                           {Auto::AIFullAutoCK, kOn},
                           {Auto::AIBuyLifeCK, kOn},
                           {Auto::AmountBlood, "20"},
                           {Auto::KindBlood, "Ngọc Lộ hoàn"},
                           {Auto::AIBuyManaCK, kOn},
                           {Auto::AmountMana, "20"},
                           {Auto::KindMana, "Bồi Nguyên đan"},
                           {Auto::AIBanRacCK, kOn},
                           {Auto::AISuaDoCK, kOn},
                           {Auto::AIMuaTDPCK, kOn},
                           {Auto::AIRutTienCK, kOn},
                           {Auto::TPDmgEqCK, kOn},
                           {Auto::TPFullResposCK, kOn}};
  return all;
}

std::unique_ptr<Night> olderNight(OlderPlan plan) { return std::make_unique<OlderNight>(std::move(plan)); }

// The lot stands first, then the table in its order. Each row refers to its plan in `kNights`,
// which lives as long as the program, and copies it whenever a night is created. Unlike the lot,
// these plans don't use the seed.
std::vector<NightRow> olderNights(bool /*isPlain*/) {
  std::vector<NightRow> rows{olderLot()};
  for (const Plan& plan : kNights)
    rows.push_back({plan.name, "", [&plan](unsigned) { return olderNight(plan); }});
  return rows;
}
