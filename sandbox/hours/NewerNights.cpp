// The newer game's nights. In those of support, others lose life in a town, and nobody may fall. In those of
// the field he hunts.
#include "sandbox/hours/NewerNights.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/items/ZELItemUseLogic.h"
#include "model/items/ItemStore.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/RandomGames.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELItem.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace {

using Auto = ZELGuiAutoAttack;

// His name; the partner, and two who are there after `crowd 2`.
constexpr char kName[] = "LạcHà", kFirst[] = "TiểuMai", kSecond[] = "LữKhách1", kThird[] = "LữKhách2";

using Plan = NewerPlan;
using Company = Plan::Company;

// Only whole words are replaced, so "suffers ME 2 50" becomes his name between "suffers" and "2
// 50", while "GUARD" passes through untouched although it contains an A. Words are joined again
// with single blanks; empty text stays empty.
std::string named(const std::string& text) {
  const std::map<std::string, const char*> names{{"ME", kName}, {"A", kFirst}, {"B", kSecond}, {"C", kThird}};
  std::istringstream words(text);
  std::string all;
  for (std::string word; words >> word;) {
    const auto name = names.find(word);
    all.append(all.empty() ? "" : " ").append(name == names.end() ? word : name->second);
  }
  return all;
}

// begin() prepares the game and starts automatic play, watch() gathers what can only be seen while
// the hour runs, and endHour() turns that into numbers and perhaps a failure. The counters for the
// hour are reset there, but m_fallen goes on through the whole night.
class NewerNight : public Night {
 public:
  explicit NewerNight(Plan its) : m_plan(std::move(its)) {}

  std::vector<std::string> commands() const override {
    return {std::string("character player1 ") + kName + " " + m_plan.preset, "crowd 2"};
  }

  // The order matters: the others are placed before he plays, skills and gear are given before
  // they are looked up, options are set before automatic play starts, and the suffering in `once`
  // begins only when he can already help.
  void begin(tour::Player& player) override {
    m_game = tour::newerGame(player, {{"player1"}, kFirst});
    m_game->enter();
    tellAll(player, m_plan.before);
    // The pause gives the commands in `before` time to take effect. Asked at once, isPlaying()
    // could still answer for the moment before them.
    player.input.wait(kArrives);
    player.waitUntil("he is in the game", [this] { return m_game->isPlaying(); });
    // Skills and gear are asked for together and share the wait below. wear() finds nothing in the
    // bag, and the loop over the support skills nothing to add, until the realm's answers have
    // arrived.
    for (const uint32_t skill : m_plan.supports) player.tell(named(textf("skill ME %u 1", skill)));
    if (m_plan.strikes) player.tell(named(textf("skill ME %u 1", m_plan.strikes)));
    for (const uint32_t item : m_plan.wears) player.tell(named(textf("give ME %u", item)));
    player.input.wait(kArrives);
    for (const uint32_t item : m_plan.wears) wear(item);
    Auto& options = *Auto::getInstance();
    options.SetConfig_Skill();
    // Both calls take the position in supportSkills(), not the skill's id. Skills that the plan
    // doesn't name are taken out explicitly, so a choice left from before can't help him through
    // the night.
    for (int i = 0; i < std::ssize(options.supportSkills()); ++i)
      if (std::ranges::count(m_plan.supports, options.supportSkills()[i].id) > 0)
        options.OnAddListSkill(i);
      else
        options.OnDelListSkill(i);
    // The loop below only switches options on. This one is switched off first, so it is on only if
    // the plan lists it or `choose` sets it; other options that aren't listed keep the value they
    // have.
    options.auto_prot_hp = false;
    for (bool Auto::* const option : m_plan.options) options.*option = true;
    // The centre is taken from where he stands now, so he must have been placed by `before`. A
    // later "place" in `once` would leave the area behind.
    if (options.auto_begin_range) {
      constexpr int kRadius = 20;
      options.centerAreaHere();
      options.auto_range_r = kRadius;
    }
    // With auto_begin_origin as well, as in "swordsman-in-place", the place of rest is moved by 20
    // in x, so that resting and fighting have different places. "area-with-rest" lacks that option
    // and keeps the place as it was set.
    if (options.auto_ds_resume) {
      constexpr int kAway = 20;
      options.OnAuto_SetPosSit();
      if (options.auto_begin_origin) options.auto_sit_x += kAway;
    }
    // This comes after the list of options and after the area and place of rest, so a plan can
    // override any of them, and still before automatic play starts.
    if (m_plan.choose) m_plan.choose(options);
    // Plans of support mostly take the second way, but "in-place" and "runs-about" leave `fights`
    // true and start like those of the field.
    if (m_plan.fights) {
      options.OnOffAutoAttackSummon();
    } else {
      options.OnBegin_State();
    }
    // Set after the start, so that the plan has the last word whatever the start has put there. It
    // is 0 for a plan without `strikes`.
    options.m_autoTrainSkill = m_plan.strikes;
    tellAll(player, m_plan.once);
    player.input.wait(kArrives);
    // The friend is looked up by name among the figures around him, so he has to be in sight by
    // now. That is why this follows `once` and the wait.
    if (m_plan.company == Company::FollowedFriend)
      tour::gameScene().startFollowEntity(&tour::nearestFigure(player, kFirst));
    // The answers are dropped on purpose. readChronicle() adds up what each telling returns, so it
    // relies on a telling covering the time since the one before; this one keeps kills and falls
    // during the preparations out of the first hour.
    for (const char* const who : {"ME", "A", "B", "C"}) player.tell(named(std::string("chronicle ") + who));
    // These are the counts that the first hour is compared with. A plan without stacks leaves the
    // map empty, which also keeps watch() from noting items on the ground.
    for (const auto& stack : m_plan.stacks) m_counts[stack] = countOf(stack);
    if (!m_plan.hourly.empty()) player.tell(named(m_plan.hourly));
  }

  void watch(tour::Player& player) override {
    // Each call counts as one second, also while he is out of the game, so time without a line
    // lowers the share in town.
    ++m_seconds;
    // This stands before the check below, so the others go on acting while his line is cut.
    // endHour() sets m_seconds back to 0, so in each hour the command comes at 3, 6, 9 and so on.
    if (!m_plan.often.empty() && m_seconds % kOften == 0) player.tell(named(m_plan.often));
    if (!m_game->isPlaying()) return;
    if (tour::gameScene().m_mapFileName == realm::kTown) ++m_inTown;
    if (m_plan.company == Company::SelectedGuard) selectGuard();
    // Levels on the ground start at 0 and those in a plan at 1, so an item with m_itemLevel 1 is
    // noted as level 2. The set keeps one entry however long an item lies there or however many
    // there are.
    for (const auto& [key, entity] : tour::gameScene().m_entities)
      if (const auto* const item = dynamic_cast<const ZELItem*>(entity); item && !m_counts.empty())
        m_dropped.insert({item->m_itemBaseId, static_cast<uint8_t>(item->m_itemLevel + 1)});
  }

  // hour.failure holds a single text. If somebody has fallen and a stack hasn't grown either, as
  // can happen in "collector", the stack's text replaces the other.
  Hour endHour(tour::Player& player, unsigned) override {
    Hour hour;
    const int kills = readChronicle(player, hour);
    // Both counters are read and reset in one step for the next hour. 900 of 3600 seconds give
    // 90000 / 3600 = 25; the lower bound of 1 avoids a division by zero when watch() hasn't been
    // called.
    const int inTown = 100 * std::exchange(m_inTown, 0) / std::max(std::exchange(m_seconds, 0), 1);
    hour.numbers += textf(", %d%% in town", inTown);
    // Only plans that name nobody in mustLive need a kill. An hour that ends while he is dead is
    // excused, but one that ends without a line isn't, since isAlive() is then true.
    if (kills == 0 && m_plan.mustLive.empty() && isAlive()) hour.failure = "no kill";
    watchStacks(hour);
    if (!m_plan.hourly.empty()) player.tell(named(m_plan.hourly));
    return hour;
  }

 private:
  static constexpr float kArrives = 5;  // seconds
  static constexpr int kOften = 3;

  // Commands go out in the plan's order, a second apart, so a later one may build on an earlier
  // one: "full-bag" gets its stacks first and has the rest of the bag filled afterwards. Its six
  // commands take six seconds.
  static void tellAll(tour::Player& player, const std::vector<std::string>& commands) {
    for (const std::string& command : commands) {
      player.tell(named(command));
      player.input.wait(1);  // who is invited needs a moment to answer
    }
  }

  // Uses the first such item in the bag and does nothing if there is none. It returns right after
  // the use, because that may change the very items the loop is walking through.
  static void wear(uint32_t baseId) {
    for (const auto& [id, item] : tour::mainPlayer().items())
      if (item.baseId == baseId && item.location.isInBag()) {
        ZELItemUseLogic::useItem(item);
        return;
      }
  }

  // isPlaying() is asked first, so the main player isn't touched while there may be none.
  bool isAlive() const { return !m_game->isPlaying() || !tour::mainPlayer().isDeadOrDying(); }

  // As the player has done in the evening; a new bodyguard takes the place of one that has fallen.
  static void selectGuard() {
    ZELGameScene& scene = tour::gameScene();
    for (const auto& [key, entity] : scene.m_entities) {
      // The check against the selected target keeps a guard that is already selected from being
      // selected anew with every call of watch().
      const auto* const npc = dynamic_cast<const ZELNpc*>(entity);
      if (npc && npc->petKind() > 1 && scene.getSelectedTarget() != entity)
        scene.selectEntityAsTarget(entity);
    }
  }

  // Returns the kills.
  int readChronicle(tour::Player& player, Hour& hour) {
    int hisKills = 0;
    for (const char* const who : {"ME", "A", "B", "C"}) {
      int kills = 0, falls = 0, guardFalls = 0, drinks = 0;
      const std::string told = player.tell(named(std::string("chronicle ") + who));
      // The answer holds four numbers in this order: "12 1 0 30" means 12 kills, 1 fall, no fall
      // of a bodyguard and 30 potions. Numbers that are missing count as 0.
      std::istringstream(told) >> kills >> falls >> guardFalls >> drinks;
      // The blanks around both texts make whole words of them. Without them, "A" would be found
      // inside "GUARD", and the partner's falls would count in a night that is only about the
      // bodyguard.
      const std::string watched = " " + m_plan.mustLive + " ";
      if (watched.find(std::string(" ") + who + " ") != watched.npos) m_fallen += falls;
      if (watched.find(" GUARD ") != watched.npos) m_fallen += guardFalls;
      // His part assigns hour.numbers and the others append to it, so "ME" has to stay first in
      // the list; otherwise their falls would be overwritten.
      if (std::string_view(who) == "ME") {
        hisKills = kills;
        hour.numbers = textf("%d kills, %d falls, %d potions", kills, falls, drinks);
        if (guardFalls) hour.numbers += textf(", %d falls of his bodyguard", guardFalls);
      } else if (falls) {
        hour.numbers += textf(", %s falls %d times", named(who).c_str(), falls);
      }
    }
    // m_fallen is never reset, so mayFall holds for the night. With mayFall 1 the first fall
    // passes and the second fails, and every later hour then fails too.
    if (m_fallen > m_plan.mayFall) hour.failure = "somebody has fallen whom he should keep alive";
    return hisKills;
  }

  // Adds up all his stacks of that item and level, wherever they are kept. A plan's levels start
  // at 1 and upgradeLevel at 0, so {Silk, 3} counts items with upgradeLevel 2.
  static uint32_t countOf(const std::pair<uint32_t, uint8_t>& stack) {
    uint32_t count = 0;
    for (const auto& [id, item] : tour::mainPlayer().items())
      if (item.baseId == stack.first && item.upgradeLevel == stack.second - 1) count += item.count;
    return count;
  }

  void watchStacks(Hour& hour) {
    constexpr uint32_t kAlmostFull = 45;
    // Without a game there is nothing to count. The former counts and the noted drops are kept, so
    // the next hour is judged over both.
    if (!m_game->isPlaying()) return;
    for (auto& [stack, former] : m_counts) {
      const uint32_t count = countOf(stack);
      hour.numbers += textf(", %u of item %u at level %d", count, stack.first, stack.second);
      // The exchange stands first so that the new count is stored whatever the other conditions
      // say. With 2 before and 2 now, the hour fails if such an item has lain on the ground; 3 now
      // is growth, and from 45 on a stack needn't grow.
      if (count <= std::exchange(former, count) && count < kAlmostFull && m_dropped.contains(stack))
        hour.failure = "a stack with room hasn't grown";
    }
    m_dropped.clear();
  }

  const Plan m_plan;
  std::unique_ptr<tour::RandomGame> m_game;
  int m_seconds = 0, m_inTown = 0, m_fallen = 0;
  std::map<std::pair<uint32_t, uint8_t>, uint32_t> m_counts;  // of `Plan::stacks`
  std::set<std::pair<uint32_t, uint8_t>> m_dropped;           // in this hour
};

using Options = std::vector<bool Auto::*>;
// These lists must stay above kPlans, which copies them: globals of one file are initialised from
// top to bottom, and a list further down would still be empty.
const Options kHelps{&Auto::auto_use_magic, &Auto::auto_buff_team, &Auto::auto_in_team};
const Options kHelpsAndDrinks{&Auto::auto_use_magic, &Auto::auto_buff_team, &Auto::auto_in_team,
                              &Auto::auto_prot_hp, &Auto::auto_prot_mp};
const Options kHelpsInPlace{&Auto::auto_use_magic, &Auto::auto_buff_team, &Auto::auto_in_team,
                            &Auto::auto_begin_origin};
const Options kHunts{&Auto::auto_picup, &Auto::auto_prot_hp, &Auto::auto_prot_mp};

// The partner stands 2 away in x and the second friend 2 away in y. "far-apart" uses 31 and 59
// instead, 14 to either side of his 45, so he can't stand beside both.
constexpr char kMe[] = "place ME fenghuangcheng-main 45 66", kBeside[] = "place A fenghuangcheng-main 47 66",
               kAlsoBeside[] = "place B fenghuangcheng-main 45 68";
// A does the inviting in both, so whoever joins comes into A's team. B has to be placed before he
// is invited.
constexpr char kJoinA[] = "invite-to-team A ME", kJoinB[] = "invite-to-team A B";
constexpr char kScratched[] = "suffers ME 2 50";
constexpr char kField[] = "place ME dongjiao 26 63";

using namespace realm::skill;

// A heal gives 25 to 32 % of a life every 8 seconds, so all together lose less than 4 % a second.
const Plan kPlans[] = {
    {.name = "heal-with-state",
     .before = {kMe, kBeside},
     .once = {kJoinA, "suffers A 33", kScratched},
     .supports = {Healing},
     .options = kHelpsAndDrinks,
     .fights = false,
     .mustLive = "A"},
    {.name = "heal-at-once",
     .before = {kMe, kBeside},
     .once = {kJoinA, "suffers A 30", kScratched},
     .supports = {HealingHand},
     .options = kHelpsAndDrinks,
     .fights = false,
     .mustLive = "A"},
    {.name = "two-scratched",
     .before = {kMe, kBeside, kAlsoBeside},
     .once = {kJoinA, kJoinB, "suffers A 30", "suffers B 2 50", kScratched},
     .supports = {HealingHand},
     .options = kHelpsAndDrinks,
     .fights = false,
     .mustLive = "A"},
    {.name = "comes-and-goes",
     .before = {kMe, kBeside},
     .once = {kJoinA, "suffers A 18", "suffers ME 10", "route A 20 47 66 57 66"},
     .supports = {HealingHand},
     .options = kHelps,
     .fights = false,
     .mustLive = "ME A"},
    {.name = "far-apart",
     .before = {"level ME 60", kMe, "place A fenghuangcheng-main 31 66", "place B fenghuangcheng-main 59 66"},
     .once = {kJoinA, kJoinB, "suffers A 10", "suffers B 10"},
     .preset = "beginner",  // on foot
     .supports = {HealingHand},
     .options = kHelps,
     .fights = false,
     .mustLive = "A B"},
    {.name = "heal-for-all",
     .before = {kMe, kBeside, kAlsoBeside},
     .once = {kJoinA, kJoinB, "suffers A 20", "suffers B 15"},
     .supports = {SharedLight},
     .options = kHelps,
     .fights = false,
     .mustLive = "A B"},
    {.name = "bodyguard",
     .before = {kMe, "guard ME 20"},
     .supports = {GuardedSpirit},
     .options = kHelps,
     .fights = false,
     .company = Company::SelectedGuard,
     .mustLive = "GUARD"},
    {.name = "only-bodyguard",
     .before = {kMe, "guard ME 20"},
     .supports = {FedSpirit},
     .options = kHelps,
     .fights = false,
     .company = Company::SelectedGuard,
     .mustLive = "GUARD"},
    {.name = "scratched-bodyguard",
     .before = {kMe, "guard ME 2"},
     .once = {"suffers ME 20"},
     .supports = {GuardedSpirit},
     .options = kHelps,
     .fights = false,
     .company = Company::SelectedGuard,
     .mustLive = "ME GUARD"},
    {.name = "bitten-healer",
     .before = {kMe, kBeside},
     .once = {kJoinA, "suffers A 25", "suffers ME 8"},
     .supports = {HealingHand},
     .options = kHelps,
     .fights = false,
     .mustLive = "ME A"},
    {.name = "three-wounded",
     .before = {kMe, kBeside, kAlsoBeside},
     .once = {kJoinA, kJoinB, "suffers A 18", "suffers B 10", "suffers ME 5"},
     .supports = {HealingHand},
     .options = kHelps,
     .fights = false,
     .mustLive = "ME A B"},
    {.name = "rare-vitals",
     .before = {"habit rare-vitals on", kMe, kBeside, kAlsoBeside},
     .once = {kJoinA, kJoinB, "suffers A 16", "suffers B 8", "suffers ME 2"},
     .supports = {HealingHand},
     .options = kHelps,
     .fights = false,
     .mustLive = "ME A B",
     .mayFall = 1},
    // In these three, a friend out of reach stays weak for minutes, so that whoever waits for him would let
    // the others fall.
    {.name = "in-place",
     .before = {kMe, kBeside, "place B fenghuangcheng-main 55 66"},
     .once = {kJoinA, kJoinB, "suffers A 20", "suffers B 3"},
     .supports = {GoodWishes, HealingHand},
     .options = kHelpsInPlace,
     .mustLive = "A"},
    {.name = "runs-about",
     .before = {kMe, "place A fenghuangcheng-main 53 66"},
     .once = {kJoinA, "suffers A 3", "suffers ME 20"},
     .supports = {GoodWishes, HealingHand},
     .options = kHelps,
     .mustLive = "ME"},
    {.name = "follower",
     .before = {kMe, kBeside, "place B fenghuangcheng-main 55 66"},
     .once = {kJoinA, kJoinB, "suffers A 10", "suffers B 3", "suffers ME 10", "route A 20 35 66 47 66"},
     .supports = {HealingHand},
     .options = kHelps,
     .fights = false,
     .company = Company::FollowedFriend,
     .mustLive = "ME A"},
    {.name = "collector",
     .before = {kMe, kBeside, "place B fenghuangcheng-main 52 66"},
     .once = {kJoinA, "suffers A 30"},
     .often = "loot B 665",
     .supports = {HealingHand},
     .options = {&Auto::auto_use_magic, &Auto::auto_buff_team, &Auto::auto_in_team, &Auto::auto_picup},
     .fights = false,
     .company = Company::FollowedFriend,
     .mustLive = "A",
     .stacks = {{realm::item::Silver, 1}}},

    {.name = "swordsman", .group = "field", .before = {"level ME 60", kField}, .options = kHunts},
    {.name = "archer-in-place",
     .group = "field",
     .before = {"level ME 20", "place ME dongjiao 35 45"},
     .preset = "beginner",
     .wears = {realm::item::Bow},
     .options = {&Auto::auto_picup, &Auto::auto_prot_hp, &Auto::auto_prot_mp, &Auto::auto_begin_origin}},
    {.name = "swordsman-in-place",
     .group = "field",
     .before = {"level ME 60", "place ME dongjiao 35 45"},
     .options = {&Auto::auto_picup, &Auto::auto_prot_hp, &Auto::auto_prot_mp, &Auto::auto_begin_origin,
                 &Auto::auto_ds_aid, &Auto::auto_ds_resume}},
    {.name = "mage",
     .group = "field",
     .before = {"level ME 22", "school ME 3", kField},
     .preset = "beginner",
     .wears = {realm::item::Staff},
     .supports = {Healing},
     .strikes = FirePalm,
     .options = {&Auto::auto_picup, &Auto::auto_prot_hp, &Auto::auto_prot_mp, &Auto::auto_use_magic}},
    {.name = "area-with-rest",
     .group = "field",
     .before = {"level ME 10", kField},
     .preset = "beginner",
     .options = {&Auto::auto_picup, &Auto::auto_prot_hp, &Auto::auto_prot_mp, &Auto::auto_begin_range,
                 &Auto::auto_ds_aid, &Auto::auto_ds_resume}},
    {.name = "flasks",
     .group = "field",
     .before = {"level ME 30", "give ME 655 3", "give ME 685 3", kField},
     .preset = "beginner",
     .options = kHunts},
    {.name = "breaking-line",
     .group = "field",
     .before = {"level ME 60", kField},
     .hourly = "drop",
     .options = kHunts},
    {.name = "behind-captain",
     .group = "field",
     .before = {"level ME 60", kField, "place A dongjiao 28 63"},
     .once = {kJoinA, "route A 60 28 63 60 80 64 61 35 45"},
     .options = {&Auto::auto_picup, &Auto::auto_prot_hp, &Auto::auto_prot_mp, &Auto::auto_in_team}},
    {.name = "led-mage",
     .group = "field",
     .before = {"level ME 25", "school ME 3", kField, "place A dongjiao 28 63"},
     .once = {kJoinA, "route A 60 28 63 60 80 64 61 35 45"},
     .preset = "beginner",
     .wears = {realm::item::Staff},
     .supports = {GoldenBell},
     .strikes = FirePalm,
     .options = {&Auto::auto_picup, &Auto::auto_prot_hp, &Auto::auto_prot_mp, &Auto::auto_in_team,
                 &Auto::auto_use_magic, &Auto::auto_buff_team},
     .company = Company::FollowedFriend},
    {.name = "full-bag",
     .group = "field",
     .before = {"level ME 60", "stack ME 527 5 2", "stack ME 517 5 2", "stack ME 517 5 3", "fill-bag ME",
                "place ME dongjiao 62 73"},
     .options = {&Auto::auto_picup, &Auto::auto_prot_hp, &Auto::auto_prot_mp, &Auto::auto_begin_range},
     .stacks = {{realm::item::Hide, 2}, {realm::item::Silk, 2}, {realm::item::Silk, 3}}},
};

}  // namespace

std::unique_ptr<Night> newerNight(NewerPlan plan) { return std::make_unique<NewerNight>(std::move(plan)); }

std::vector<NightRow> newerNights() {
  std::vector<NightRow> rows{newerLot()};
  // The lambda keeps a reference to the element of kPlans, which lives as long as the program; a
  // copy local to the loop would be gone when the night is made. newerNight() takes its plan by
  // value, so each night has its own.
  for (const Plan& plan : kPlans)
    rows.push_back({plan.name, plan.group, [&plan](unsigned) { return newerNight(plan); }});
  return rows;
}
