// A night of the older game whose seed chooses what a player chooses, has and meets.
#include "older/world/autoplay/OwnItems.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/NpcFields.h"
#include "sandbox/data/OlderLevels.h"
#include "sandbox/hours/Lot.h"
#include "sandbox/hours/OlderNights.h"
#include "sandbox/tour/OlderHunt.h"

namespace {

using Values = std::vector<std::string>;
constexpr char kOn[] = "1", kOff[] = "0";

// One of these first: the way in which he moves.
constexpr Auto kWays[] = {Auto::DCNgauNhienCK, Auto::DanhBanDoCK, Auto::QuanhDiemCK, Auto::DanhTheoToaDoCK};

// What stays as it is.
constexpr Auto kLeftOut[] = {
    // Without these he stays in town
    Auto::AIFullAutoCK, Auto::AIXaPhuCK, Auto::AIBuyLifeCK, Auto::AIBuyManaCK, Auto::AISuaDoCK,
    // Without drinking he would fall, or couldn't strike
    Auto::LifeCK, Auto::ManaCK,
    // On another map, the monsters may be too strong for him
    Auto::XaPhu,
    // He shall hunt
    Auto::FightNpcCK,
    // Comes with the point; only one can be bought
    Auto::QuanhDiemToaDoEdit, Auto::KindAntidote,
    // Nothing reads them, they only talk, or they are about what he doesn't have
    Auto::TDUseTTLCK, Auto::TDUseSkillsCK, Auto::FollowTargetCK, Auto::ChatTheGioiCK, Auto::ChatPhuCanCK,
    Auto::ChatNhamSoPhutEdit, Auto::AINhanDVCK, Auto::SapXepHanhTrangCK};

// Where other values than these only show what he has chosen.
const struct {
  Auto option;
  Values values;
} kOnly[] = {
    {Auto::KindBlood, {"Kim Sang dược", "Cửu Hoa ngọc lộ", "Hồi Huyết đan", "Ngọc Lộ hoàn"}},
    {Auto::KindMana, {"Tụ Khí tán", "Bồi Nguyên đan"}},  // of the weakest he can't carry enough
    // With fewer he would soon be back in town
    {Auto::AmountBlood, {"", "10", "40", "999"}},
    {Auto::AmountMana, {"30", "40", "999"}},
    // He would drink all the time, and buy more every few minutes, or never drink and fall
    {Auto::Life1, {"", "25"}},
    {Auto::Life2, {"", "0", "30"}},
    {Auto::Mana1, {"", "0", "10", "40"}},
    {Auto::Mana2, {"", "0", "10", "40"}},
    // He would ask again before the answer, or hardly ever
    {Auto::Life3, {"", "500", "2000"}},
    {Auto::Mana3, {"", "500", "2000"}},
    // He would go home at the first scratch
    {Auto::TPLifeEdit, {"", "0", "15"}},
    {Auto::TPDmgEqEdit, {"", "0", "1", "10"}},
    // He would see no monster
    {Auto::RadiusEdit, {"", "1600", "9999"}},
    {Auto::PhamViMapEdit, {"", "400", "1600", "999999"}},
    // He would run after each step of his captain instead of fighting
    {Auto::KhoangCachTheoSauEdit, {"", "360", "99999"}},
};

struct Kind {
  const char* name;
  int skill;
  const char* weapon;
  bool isHealer = false;
};
constexpr Kind kKinds[] = {{"swordsman", OlderPlan::kSwords, "sword"},
                           {"fire mage", OlderPlan::kFire, "sword"},
                           {"archer", OlderPlan::kArrow, "bow"},
                           {"ice mage", 12, "sword"},
                           {"healer", OlderPlan::kFire, "sword", true}};

struct Ground {
  const char* name;
  int map;
  realm::Cell cell;
  int level;  // of the monsters
};
constexpr Ground kGrounds[] = {{"wolves", realm::kOlderField, {41, 79}, 10},
                               {"wolves beside the river", realm::kOlderField, {48, 76}, 10},
                               {"buffaloes", realm::kOlderField, {69, 58}, 20},
                               {"buffaloes beside the lake", realm::kOlderField, {70, 48}, 20},
                               {"bandits", realm::kOlderField, {63, 91}, 30},
                               {"buffaloes near the gate", realm::kOlderSouth, {52, 32}, 40},
                               {"bandits", realm::kOlderSouth, {41, 58}, 50},
                               {"bandits beside the lotus pond", realm::kOlderSouth, {37, 69}, 50},
                               {"tigers", realm::kOlderSouth, {65, 66}, 60},
                               {"tigers near the gate", realm::kOlderSouth, {74, 60}, 60}};

const Values kCompany{"", "", "friend", "follower", "captain", "absent-captain"};

constexpr const char* kHabits[] = {"older-loot-numbers", "low-numbers",      "new-stacks",
                                   "older-full-fights",  "older-gift-locks", "older-town-skills",
                                   "full-people"};

std::string usualOf(const AutoOption& option) {
  const auto& errands = OlderPlan::errands();
  const auto found = std::ranges::find(errands, option.id, &OlderPlan::Choice::option);
  return found == errands.end() ? option.absent : found->value;
}

// Instead of the usual value.
Values valuesOf(const AutoOption& option) {
  const auto isAmong = [&](const auto& options) { return std::ranges::count(options, option.id) > 0; };
  if (isAmong(kWays) || isAmong(kLeftOut)) return {};
  for (const auto& [id, values] : kOnly)
    if (id == option.id) return values;
  const std::string usual = usualOf(option);
  const int number = std::atoi(usual.c_str());
  switch (option.kind) {
    case AutoOption::Check: return {usual == kOn ? kOff : kOn};
    case AutoOption::Number:
      return {"",
              "0",
              "1",
              std::to_string(number / 2),
              std::to_string(number * 2),
              std::string(static_cast<size_t>(option.most), '9')};
    case AutoOption::Choice: {
      Values rows;
      for (size_t i = 1; i <= rowsOf(option).size(); ++i) rows.push_back("#" + std::to_string(i));
      return rows;
    }
    default: return {};
  }
}

class OlderLot : public Night {
 public:
  explicit OlderLot(unsigned seed) : m_lot(seed) {
    if (!m_lot.isOneOf(4)) m_habits.emplace_back("older-slow-rest");
    for (const char* const habit : kHabits)
      if (m_lot.isOneOf(6)) m_habits.emplace_back(habit);
    m_delay = m_lot.of(std::array{0, 50, 200, 500});
  }

  std::vector<std::string> commands() const override {
    std::vector<std::string> all{textf("line %d", m_delay)};
    all.reserve(m_habits.size() + 1);
    for (const std::string& habit : m_habits) all.push_back("habit " + habit + " on");
    return all;
  }

  void begin(tour::Player& player) override {
    constexpr float kArrives = 1;  // seconds; his things are still on their way
    m_night = olderNight(choosePlan());
    std::printf("%s\n", m_lot.notes().c_str());
    std::fflush(stdout);
    m_night->begin(player);
    m_name = own().m_Name;
    player.input.wait(kArrives);
    m_gear = tour::OlderHunt::gear();
  }

  void watch(tour::Player& player) override {
    constexpr int kHour = 3600;
    m_night->watch(player);
    if (m_cutAt && ++m_seconds % kHour == m_cutAt) player.tell("drop");
    if (!::Player[1].hasNpc()) return;
    int x = 0, y = 0;
    own().GetMpsPos(&x, &y);
    m_watch.look({.cell = {static_cast<float>(x), static_cast<float>(y)},
                  .isInTown = !own().m_FightMode,
                  .isDead = isGone(own()),
                  .kills = std::stoi(player.tell("older-kills " + m_name))});
  }

  Hour endHour(tour::Player& player, unsigned minutes) override {
    constexpr int kMostVain = 200;
    const LotWatch::Hour seen = m_watch.endHour();
    const std::string vain = player.tell("older-vain " + m_name);
    Hour hour = m_night->endHour(player, minutes);
    hour.numbers = seen.numbers + "; " + hour.numbers + " in vain: " + vain;
    hour.failure = seen.failure;
    if (std::stoi(vain.substr(vain.find(' '))) > kMostVain) hour.failure = "he asks in vain again and again";
    if (const std::string lost = lostGear(player); !lost.empty()) hour.failure = "he has lost" + lost;
    return hour;
  }

 private:
  static const KNpc& own() { return ::Player[1].npc(); }

  OlderPlan choosePlan() {
    const Kind& kind = m_lot.of(kKinds);
    const Ground& ground = m_lot.of(kGrounds);
    OlderPlan plan{
        .name = kLot,
        .skill = kind.skill,
        .weapon = kind.weapon,
        .options = {{Auto::TPLifeCK, kOn}, {Auto::TPManaCK, kOn}, {Auto::KindAntidote, "Giải độc đan"}},
        .isHealer = kind.isHealer,
        .place = realm::olderPlaceOf(ground.map, ground.cell)};
    int level = ground.level + m_lot.of(std::array{5, 10, 20, 40});
    constexpr int kVeteran = 80;
    if (level < kVeteran) {
      plan.account = "beginner";
      for (int each = 1; each < level; ++each) plan.experience += olderLevel::experience(each);
    } else {
      level = kVeteran;
    }
    m_lot.note(textf("%s of level %d, %s", kind.name, level, ground.name));
    // Of each sort. With 25 he would have room for few others, and often go to town for them.
    plan.potions = m_lot.of(std::array{5, 15, 20});
    m_lot.note(textf("%d potions", plan.potions));
    const auto arrange = [&](const std::string& command) {
      m_lot.note(command);
      plan.commands.push_back(command);
    };
    arrange(textf("older-set-money NAME %d", m_lot.of(std::array{100'000, 2'000'000})));
    const int rings = m_lot.of(std::array{0, 0, 5, 10});
    m_lot.note(textf("%d rings", rings));
    for (int i = 0; i < rings; ++i) plan.commands.emplace_back("older-give NAME ring");
    // A dear repair, and somebody who keeps his money in the storage. Others have nothing there.
    if (level == kVeteran && kind.skill != OlderPlan::kArrow && m_lot.isOneOf(2)) {
      plan.weapon = "gold_sword";
      arrange("older-wear-out NAME gold_sword");
      arrange("older-set-money NAME 10000");
      choose(plan, Auto::AIRutTienCK, kOn);
      choose(plan, Auto::AICatTienCK, kOn);
      choose(plan, Auto::AIRutTienEdit, m_lot.of(Values{"1", "2", "10"}));
    }
    // Captains hunt in the south.
    const std::string& company =
        m_lot.of(std::span(kCompany).first(ground.map == realm::kOlderSouth ? 6 : 4));
    if (!company.empty()) arrange("older-company NAME BạchLiên " + company);
    if (company.ends_with("captain"))
      for (const auto& [option, value] :
           OlderPlan::Choices{{Auto::TheoSauDTCK, kOn}, {Auto::LoiMoiCK, kOn}, {Auto::AutoAccept, "#2"}})
        choose(plan, option, value);
    for (const std::string& habit : m_habits) m_lot.note(habit);
    m_lot.note(textf("a delay of %d ms", m_delay));
    if (m_lot.isOneOf(4)) {
      plan.minutesPerEnemy = 25;
      m_lot.note("enemies");
    }
    if (rings == 0 && m_lot.isOneOf(3)) {  // "Bán rác" sells what he has when he comes back
      m_cutAt = m_lot.number(60, 3000);
      m_lot.note(textf("a cut line after %d s", m_cutAt));
    }
    chooseOptions(plan);
    return plan;
  }

  void choose(OlderPlan& plan, Auto id, const std::string& value) {
    plan.options.push_back({id, value});
    m_lot.note(std::string(optionOf(id).key) + "=" + value);
  }

  // What belongs together stands together: one of two comes soon after the last one.
  void chooseOptions(OlderPlan& plan) {
    constexpr int kSoon = 4;
    const std::span<const AutoOption> all = autoOptionTable();
    const Auto way = m_lot.of(kWays);
    choose(plan, way, kOn);
    int at = static_cast<int>(way);
    for (int left = m_lot.number(6, 12); left > 0;) {
      const AutoOption& option = all[static_cast<size_t>(at)];
      const bool isNew =
          std::ranges::find(plan.options, option.id, &OlderPlan::Choice::option) == plan.options.end();
      const Values values = isNew ? valuesOf(option) : Values{};
      if (!values.empty()) {
        choose(plan, option.id, m_lot.of(values));
        --left;
      }
      const int last = static_cast<int>(all.size()) - 1;
      at = m_lot.isOneOf(2) ? m_lot.number(0, last) : std::min(at + m_lot.number(1, kSoon), last);
    }
  }

  std::string lostGear(tour::Player& player) {
    constexpr float kReturns = 60;  // seconds; a line may just be cut
    std::string lost;
    player.holdsWithin(kReturns, [&] {
      const std::map<uint32_t, std::string> gear = tour::OlderHunt::gear();
      lost.clear();
      for (const auto& [id, name] : m_gear)
        if (!gear.contains(id)) lost += " " + name;
      return lost.empty();
    });
    return lost;
  }

  Lot m_lot;
  LotWatch m_watch{200};  // who chooses well kills 300 to 900
  std::vector<std::string> m_habits;
  std::unique_ptr<Night> m_night;
  std::string m_name;
  std::map<uint32_t, std::string> m_gear;  // his own
  int m_delay = 0;                         // of the line, in ms
  int m_seconds = 0, m_cutAt = 0;          // in each hour; 0: never
};

}  // namespace

NightRow olderLot() {
  return {kLot, "", [](unsigned seed) { return std::make_unique<OlderLot>(seed); }};
}
