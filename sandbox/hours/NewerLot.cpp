// A night of the newer game in which the seed chooses what a player chooses by hand, and some of what he
// meets.
#include "protocol/Relive.h"
#include "protocol/Send.h"
#include "sandbox/hours/Lot.h"
#include "sandbox/hours/NewerNights.h"
#include "sandbox/realm/Habits.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/RandomGames.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

using Auto = ZELGuiAutoAttack;
using namespace realm::skill;

// The level is drawn between least and most, but raised if the chosen place needs more.
struct Kind {
  const char *name, *preset;
  int school;
  uint32_t weapon, strikes;  // 0: as the preset has it
  std::vector<uint32_t> supports;
  int least, most;  // level
  bool isFar;       // strikes from afar
};
// The highest level also limits the places: those from level 70 are open only to the veteran, as
// the others end at 60.
const Kind kKinds[] = {
    {"swordsman", "beginner", 1, realm::item::SteelBlade, WindCut, {GoldenBell}, 10, 60, false},
    {"veteran", "veteran", 1, 0, 0, {GoldenBell, Healing}, 60, 100, false},
    {"archer", "beginner", 2, realm::item::Bow, 0, {}, 12, 60, true},
    {"mage", "beginner", 3, realm::item::Staff, FirePalm, {Healing}, 15, 60, true},
    {"healer", "beginner", 3, realm::item::Staff, FirePalm, {HealingHand, GoodWishes}, 15, 60, true},
};

struct Place {
  const char *name, *map;
  int x, y;
  int level;             // from which he can hunt there with potions
  bool isAmong = false;  // monsters come to him
};
// Maps are compared by address, not by letters, so each row must use the constant from realm.
const Place kPlaces[] = {
    {"among boars", realm::kEastField, 38, 51, 15, true},
    {"among wolves", realm::kEastField, 41, 79, 15, true},
    {"among buffaloes", realm::kEastField, 69, 58, 20, true},
    {"among bandits", realm::kEastField, 63, 91, 40, true},
    {"beside the river", realm::kEastField, 46, 74, 15},
    {"beside the lake", realm::kEastField, 66, 49, 20},
    {"beside the gate to the town", realm::kEastField, 24, 63, 15},
    {"beside the southern gate", realm::kEastField, 34, 106, 999},  // few monsters: only for a captain
    // Here a beginner's gear is too weak at any level.
    {"beside the gate to the town", realm::kSouthField, 47, 25, 70},
    {"beside the eastern gate", realm::kSouthField, 79, 43, 70},
    {"among tigers", realm::kSouthField, 65, 66, 70, true},
    {"beside the marsh", realm::kSouthField, 45, 74, 70},
};

// From which he can hunt there without potions. He may run to any monsters of the map.
int unaidedLevel(const Place& place) {
  // Only places with monsters around count. In the east field the bandits' 40 gives 70, and in the
  // south field the tigers' 70 gives 100; the 999 of the southern gate has no part in it.
  constexpr int kMore = 30;
  int strongest = 0;
  for (const Place& other : kPlaces)
    if (other.isAmong && other.map == place.map) strongest = std::max(strongest, other.level);
  return strongest + kMore;
}

// Each has a button that inverts it, or a field for a number.
struct Option {
  // Each row sets either invert or number. A row with a number needs at least one value, since one
  // of them is drawn.
  const char* name;
  bool (Auto::*invert)();
  int Auto::* number = {};
  std::vector<int> values = {};
  bool isRisky = false;  // only for who is strong, or he falls as he has chosen
};
// isLeftOut recognizes the option by the address of this name, so the table must use the constant
// and not a literal of the same text.
constexpr const char* kSmallRadius = "small radius";
// Two fields have two rows each, which separates the values that suit anyone from those that need
// a strong character or monsters close by. Both rows of a field may be drawn in one night.
const Option kOptions[] = {
    {"in place", &Auto::OnBegin_AttOrigin},
    {"area", &Auto::OnBegin_AttRange},
    {"skills", &Auto::OnAutoUseMagic},
    {"joins teams", &Auto::OnAutoInTeam},
    {"helps the team", &Auto::OnAuto_BuffTeam},
    {"picks up", &Auto::OnAutoPicUp},
    {"white gear", &Auto::OnAuto_Nhat_trang},
    {"blue gear", &Auto::OnAuto_Nhat_xanh},
    {"green gear", &Auto::OnAuto_Nhat_xanhla},
    {"gold gear", &Auto::OnAuto_Nhat_vang},
    {"quest items", &Auto::OnAuto_Nhat_nhiemvu},
    {"materials", &Auto::OnAuto_Nhat_nguyenlieu},
    {"books", &Auto::OnAuto_Nhat_mattich},
    {"medicine", &Auto::OnAuto_Nhat_thuoc},
    {"drinks for life", &Auto::OnfProtection_HP, {}, {}, true},
    {"drinks for mana", &Auto::OnfProtection_MP},
    {"aid", &Auto::OnBegin_DS_Aid},
    {"sits down", &Auto::OnAuto_DS_Resume},
    {"sits here", &Auto::OnAuto_SetPosSit},
    {"sits at x", {}, &Auto::auto_sit_x, {1, 40, 99999}},
    {"life below", {}, &Auto::auto_need_hp, {30, 80}},
    {"life below", {}, &Auto::auto_need_hp, {0, 1, 100, 999}, true},
    {"mana below", {}, &Auto::auto_need_mp, {0, 1, 20, 80, 100, 999}},
    {"medicine for life", {}, &Auto::auto_combo_hp, {1, 2, 3, 4, 5, 6}},
    {"medicine for mana", {}, &Auto::auto_combo_mp, {1, 2, 3, 4, 5}},
    {"radius", {}, &Auto::auto_range_r, {0, 30, 9999}},
    {kSmallRadius, {}, &Auto::auto_range_r, {1, 5, 10}},
};

struct Circumstance {
  const char* name;
  std::vector<std::string> before, once = {};
};
const Circumstance kBags[] = {
    {"many potions", {"give ME 583 200", "give ME 590 200"}},
    {"a full bag", {"give ME 583 200", "give ME 590 200"}, {"fill-bag ME"}},
    {"few potions", {}},
};
// choose() compares with this by address to see whether potions are short, so that row must stay
// the last in kBags.
const Circumstance& kFewPotions = std::end(kBags)[-1];
const Circumstance kMoney[] = {
    {"no money", {"take ME 665 300"}}, {"some money", {}}, {"much money", {"give ME 665 9000000"}}};

class NewerLot : public Night {
 public:
  // All choices are made here, before the night begins. choose() already uses the lot and other
  // members, which is why their order below matters.
  explicit NewerLot(unsigned seed) : m_lot(seed), m_night(newerNight(choose())) {}

  std::vector<std::string> commands() const override {
    std::vector<std::string> all = m_night->commands();
    all.insert(all.end(), m_habits.begin(), m_habits.end());
    return all;
  }

  void begin(tour::Player& player) override {
    m_game = tour::newerGame(player, {{"player1"}, realm::kPartnerName});
    m_night->begin(player);
    // The notes have been complete since the constructor, so the log shows the choices before
    // anything can go wrong.
    std::printf("%s\n", m_lot.notes().c_str());
    // Taken after the night has begun, as the gear to compare with at the end of each hour.
    m_gear = gear();
    player.tell("vain-requests");
  }

  void watch(tour::Player& player) override {
    // Counts each call, also while he isn't in the game. With 0 the line is never cut, and the
    // check for it comes first because a remainder by 0 isn't allowed.
    if (m_secondsToCut > 0 && ++m_seconds % m_secondsToCut == 0) player.tell("drop");
    if (!m_game->isPlaying()) return;
    const ZELMainPlayer& his = tour::mainPlayer();
    int kills = 0;
    // The answer is added to a total because LotWatch works with the kills so far. An answer that
    // doesn't begin with a number adds nothing.
    std::istringstream(player.tell("chronicle " + his.m_name)) >> kills;
    m_kills += kills;
    // Is never cleared, so once he has been on another map, each later hour fails as well.
    m_hasLeft |= tour::gameScene().m_mapFileName != m_place->map;
    m_watch.look({.cell = tour::ownCell(),
                  .isInTown = tour::gameScene().m_mapFileName == realm::kTown,
                  .isDead = his.isDeadOrDying(),
                  .kills = m_kills});
    // Somebody revives him, so that the night goes on.
    constexpr int kOnTheGround = 60;
    m_fallen = his.isDeadOrDying() ? m_fallen + 1 : 0;
    // Compares for equality, so the request goes out once per fall, in the 60th second, and not in
    // each second after it.
    if (m_fallen == kOnTheGround) send(ReliveRequest{.tempId = his.m_tempId, .option = ReliveOption::Here});
  }

  Hour endHour(tour::Player& player, unsigned) override {
    constexpr int kMostVain = 300;
    // A later check may replace an earlier reason: leaving the map overrides what the watch found,
    // and lost gear overrides everything. Requests in vain are reported only if nothing else has
    // been found by then.
    auto [numbers, failure] = m_watch.endHour();
    if (m_hasLeft) failure = "he has left his map";
    const std::string vain = player.tell("vain-requests");
    int times = 0;
    std::istringstream(vain) >> times;
    if (failure.empty() && times > kMostVain) failure = "he sends a request again and again to no effect";
    // While he isn't in the game, the first list is compared with itself, so no loss is reported.
    std::map<std::string, int> now = m_game->isPlaying() ? gear() : m_gear;
    for (const auto& [name, count] : m_gear)
      if (now[name] < count) failure = "he has lost " + name;
    return {numbers + ", in vain: " + vain, failure};
  }

 private:
  std::map<std::string, int> gear() const {
    std::map<std::string, int> counts;
    // Counts by name and not by id, so losing one of two equal pieces is noticed.
    for (const auto& [id, name] : m_game->gear()) ++counts[name];
    return counts;
  }

  void add(NewerPlan& plan, const Circumstance& its) {
    m_lot.note(its.name);
    plan.before.insert(plan.before.end(), its.before.begin(), its.before.end());
    plan.once.insert(plan.once.end(), its.once.begin(), its.once.end());
  }

  // All draws come from one generator, so a seed stands for the same night only as long as their
  // number and order stay the same. A new draw in the middle changes all choices after it.
  NewerPlan choose() {
    m_kind = &m_lot.of(kKinds);
    // Draws again until the kind can reach the place's level. This ends, because each kind can
    // hunt at the places of level 15.
    do m_place = &m_lot.of(kPlaces);
    while (m_place->level > m_kind->most);
    const Circumstance& bag = m_lot.of(kBags);
    const int unaided = unaidedLevel(*m_place);
    // With few potions he needs the unaided level, even beyond his kind's highest. An archer among
    // wolves then gets level 70, though archers are drawn from 12 to 60; with potions 15 would be
    // enough.
    const int least = &bag == &kFewPotions ? unaided : m_place->level;
    const int level = std::max(m_lot.number(m_kind->least, m_kind->most), least);
    m_isStrong = level >= unaided && m_place->map != realm::kSouthField;  // there, nobody is
    m_lot.note(textf("%s of level %d, %s in %s", m_kind->name, level, m_place->name, m_place->map));
    NewerPlan plan{.name = kLot,
                   .before = {textf("level ME %d", level), textf("school ME %d", m_kind->school)},
                   .preset = m_kind->preset,
                   .supports = m_kind->supports,
                   .strikes = m_kind->strikes,
                   .options = {&Auto::auto_picup, &Auto::auto_prot_hp, &Auto::auto_prot_mp}};
    // Otherwise he keeps the weapon of his preset.
    if (m_kind->weapon) plan.wears = {m_kind->weapon};
    add(plan, bag);
    add(plan, m_lot.of(kMoney));
    plan.before.push_back(textf("place ME %s %d %d", m_place->map, m_place->x, m_place->y));
    if (m_lot.isOneOf(2)) chooseCaptain(plan, level);
    chooseHabits();
    // Has to follow chooseCaptain, because isLeftOut asks whether there is a captain and whether
    // he leads the way elsewhere.
    plan.choose = chooseOptions();
    return plan;
  }

  // One who hunts elsewhere on the map, or is beside him and may be followed.
  void chooseCaptain(NewerPlan& plan, int level) {
    constexpr int kOneOf = 3, kBeside = 2;
    const Place* his = nullptr;
    // Only places among monsters are turned down for their level. The southern gate with its 999
    // passes, and so does a place on another map, in which case the captain stands beside him.
    do his = &m_lot.of(kPlaces);
    while (his->isAmong && his->level > level);  // whoever follows him there would fall
    // Elsewhere he has monsters around him, or whoever follows him would find none.
    const bool isElsewhere = his != m_place && his->map == m_place->map && his->isAmong;
    plan.before.push_back(isElsewhere
                              ? textf("place A %s %d %d", his->map, his->x, his->y)
                              : textf("place A %s %d %d", m_place->map, m_place->x + kBeside, m_place->y));
    plan.once.push_back("invite-to-team A ME");
    plan.options.push_back(&Auto::auto_in_team);
    m_hasCaptain = true;
    m_lot.note(std::string("a captain ") + (isElsewhere ? his->name : "beside him"));
    if (isElsewhere) {
      m_habits.push_back("habit far-players on");  // else he isn't known
      m_isLedAway = true;
    } else if (m_place->isAmong && m_lot.isOneOf(2)) {  // else no monster is in reach
      plan.company = NewerPlan::Company::FollowedFriend;
      m_lot.note("whom he follows");
    }
    if (!m_lot.isOneOf(kOneOf)) return;
    plan.once.push_back(textf("route A 60 %d %d %d %d", his->x, his->y, m_place->x, m_place->y));
    m_lot.note("who goes to and fro");
  }

  void chooseHabits() {
    constexpr int kOneOf = 5;
    // Each habit has a chance of one in five. The draw comes before the exclusions, so an excluded
    // habit uses one up too and the later choices don't depend on it.
    for (const auto& [habit, isOn] : realm::kHabits) {
      // A lively world has bosses in the south that nobody can kill in a night.
      if (!m_lot.isOneOf(kOneOf) || std::string_view(habit).starts_with("older-") ||
          (isOn == &realm::Habits::fullPeople && m_place->map == realm::kSouthField))
        continue;
      m_habits.push_back(std::string("habit ") + habit + " on");
      m_lot.note(habit);
    }
    // In milliseconds. On a slower line, who drinks at any loss often asks for it when he is full again.
    constexpr int kDelays[] = {20, 100, 350};
    const int delay = m_lot.of(kDelays);
    m_habits.push_back(textf("line %d", delay));
    m_lot.note(textf("a delay of %d ms", delay));
    constexpr int kShortest = 100, kLongest = 3000;
    // In four of five nights m_secondsToCut stays 0, and watch() never cuts the line.
    if (!m_lot.isOneOf(kOneOf)) return;
    m_secondsToCut = m_lot.number(kShortest, kLongest);
    m_lot.note(textf("the line is cut every %d s", m_secondsToCut));
  }

  // What ends the night as he has chosen.
  bool isLeftOut(const Option& option) const {
    // An option is drawn again if this is true. Staying in place, for example, is left to those
    // who strike from afar, stand among monsters and have no captain elsewhere, so a swordsman
    // never gets it.
    return (option.isRisky && !m_isStrong) ||
           (option.invert == &Auto::OnBegin_AttOrigin &&
            (!m_kind->isFar || !m_place->isAmong || m_isLedAway)) ||  // none comes in reach
           (option.name == kSmallRadius && !m_place->isAmong) ||      // none is there
           (option.invert == &Auto::OnAutoInTeam && m_hasCaptain);    // he wouldn't join him
  }

  std::function<void(Auto&)> chooseOptions() {
    constexpr size_t kFewest = 6, kMost = 12;
    // The key is the option's row, so drawing a row twice only replaces its number and doesn't
    // count towards the 6 to 12. The loop ends, since isLeftOut can exclude only a few of the
    // rows.
    std::map<const Option*, int> chosen;  // with its number
    for (const size_t count = m_lot.number(kFewest, kMost); chosen.size() < count;) {
      const Option& option = m_lot.of(kOptions);
      if (!isLeftOut(option)) chosen[&option] = option.invert ? 0 : m_lot.of(option.values);
    }
    for (const auto& [option, number] : chosen)
      m_lot.note(option->invert ? textf("'%s'", option->name) : textf("%s %d", option->name, number));
    // Takes a copy of the choices, because the function is called after this one has returned. The
    // keys stay valid, as they point into the constant table.
    return [chosen](Auto& options) {
      // Goes through the rows in the order of the table. If both rows for one field were drawn,
      // the later one decides: "small radius" replaces "radius".
      for (const auto& [option, number] : chosen)
        if (option->invert)
          (options.*option->invert)();
        else
          options.*option->number = number;
      // Saves after all changes, so that none is left out.
      options.OnSaveButtenCleck();
    };
  }

  Lot m_lot;
  std::vector<std::string> m_habits;  // commands
  const Kind* m_kind = nullptr;
  const Place* m_place = nullptr;
  bool m_isStrong = false, m_hasCaptain = false, m_isLedAway = false;
  bool m_hasLeft = false;
  int m_secondsToCut = 0, m_seconds = 0;
  // Must stay below the lot, the habits and the fields that choose() sets. Members are initialized
  // in the order of their declaration, so a field placed after this one would be reset to its
  // default once choose() had filled it.
  const std::unique_ptr<Night> m_night;
  std::unique_ptr<tour::RandomGame> m_game;
  LotWatch m_watch{350};  // most kill 500 to 1500
  int m_kills = 0, m_fallen = 0;
  std::map<std::string, int> m_gear;
};

}  // namespace

NightRow newerLot() {
  // Each seed gets a night object of its own, so no counts or choices pass from one night to the
  // next.
  return {kLot, kLot, [](unsigned seed) { return std::make_unique<NewerLot>(seed); }};
}
