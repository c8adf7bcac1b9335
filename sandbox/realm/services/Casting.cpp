// What the players' attacks and skills do. The client keeps to cooldowns and ranges, so they are checked
// loosely.
#include "protocol/Skills.h"
#include "sandbox/realm/world/Combat.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Skills.h"
#include "sandbox/realm/world/States.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Teams.h"

namespace realm {
namespace {

// Added to the skill's own range in cast(): a skill with range 8 still lands at a distance of 11
// cells and is dropped at 12.
constexpr int kRangeTolerance = 3;  // cells that the two sides may disagree by while both move
constexpr int kPercentPerLevel = 15, kRagePercent = 140;
constexpr int kMissChance = 5, kCriticalChance = 12, kDivineChance = 3;  // percent

// One row says what a skill does. A positive damagePercent sends it through attack(), 0 through
// help(). On an attack the state is added after the hit. On help a state comes instead of healing,
// so healPercent counts only where state is 0.
struct Rule {
  uint32_t skill;
  int damagePercent;  // 0: the skill is for a friend
  int radius = 0;     // around the target
  uint16_t state = 0;
  std::chrono::seconds duration{};
  int healPercent = 0;  // at once; with a radius, the team around the caster
};
constexpr uint32_t kFrozenGround = 103, kNineThunders = 104;
constexpr Rule kRules[] = {
    {kSkillPlainAttack, 100},
    {kSkillBowAttack, 100},
    {skill::WindCut, 160},
    {skill::Whirlwind, 130, 2},
    {skill::SwordWave, 170},
    {skill::ThousandSwords, 200, 3},
    {skill::FirePalm, 180},
    {skill::FireRain, 150, 3},
    {skill::IceArrow, 150, 0, buff::Slowed, 6s},
    {skill::Thunder, 260},
    {kFrozenGround, 206, 0, buff::Slowed, 6s},
    {kNineThunders, 340},
    {skill::Healing, 0, 0, buff::Healing, 8s},
    {skill::GreatHealing, 0, 0, buff::Healing, 16s},
    {skill::GoldenBell, 0, 0, buff::Shielded, 60s},
    {skill::Rage, 0, 0, buff::Enraged, 60s},
    {skill::LightStep, 0, 0, buff::LightFooted, 120s},
    {skill::HealingHand, 0, 0, 0, 0s, 30},
    {skill::SharedLight, 0, 6, 0, 0s, 25},
    {skill::GuardedSpirit, 0, 0, 0, 0s, 30},
    {skill::FedSpirit, 0, 0, 0, 0s, 30},
    {skill::GoodWishes, 0, 0, buff::Blessed, 60s},
};

// A skill without a rule heals or strikes, as its table row says; the longer its cooldown, the harder.
std::optional<Rule> ruleOf(const _SkillBase& row) {
  constexpr uint32_t kAttack = 0, kHeals = 1;
  constexpr int kMsPerPercent = 50, kRainRadius = 2;
  constexpr uint32_t kMeteors = 8, kSwords = 16;  // effects that fall on a whole group
  // A rule written out above wins over whatever the table row says. Only skills that aren't listed
  // get one derived from their type, cooldown and effect.
  const Rule* const rule = std::ranges::find(kRules, row.id, &Rule::skill);
  if (rule != std::end(kRules)) return *rule;
  if (row.type == kHeals) return Rule{row.id, 0, 0, buff::Healing, 8s};
  const bool isRain = row.magicId == kMeteors || row.magicId == kSwords;
  // A cooldown of 3000 ms adds 3000 / 50 = 60, so the skill strikes with 160 percent. Types other
  // than attack and heal get no rule, and cast() then drops the request.
  if (row.type == kAttack)
    return Rule{row.id, 100 + static_cast<int>(row.cooldownMs) / kMsPerPercent, isRain ? kRainRadius : 0};
  return std::nullopt;
}

// Names the field of Stats that a skill raises, so that one loop serves them all. Several skills
// may raise the same field; their bonuses add up.
struct PassiveSkill {
  uint32_t skill;
  int Stats::* value;
  int perLevel;
};
constexpr PassiveSkill kPassiveSkills[] = {
    {skill::Toughness, &Stats::maxHp, 40},   {skill::Calm, &Stats::maxMp, 25},
    {skill::IronWall, &Stats::defense, 6},   {skill::EagleEye, &Stats::attackMin, 5},
    {skill::BeastTaming, &Stats::maxHp, 40}, {skill::SpiritGathering, &Stats::maxMp, 25},
    {skill::CraneStep, &Stats::defense, 4},  {skill::FirmEarth, &Stats::maxHp, 40},
    {skill::Benevolence, &Stats::maxMp, 25},
};

void addPassiveSkills(const Player& player, Stats& stats) {
  for (const PassiveSkill& passive : kPassiveSkills)
    stats.*passive.value += passive.perLevel * skillLevel(player, passive.skill);
  // EagleEye raises only the lower bound. With attack 40 to 50 and three levels of it, the minimum
  // becomes 55, so the maximum is pulled up to 55 to keep the range in order.
  stats.attackMax = std::max(stats.attackMax, stats.attackMin);
}

// Not a pure test: it may notify the player and change his mode, so cast() asks it last, once the
// target and the distance are settled. Among NPCs only monsters and resources can be attacked.
bool mayAttack(Player& player, Figure& target) {
  if (!target.isPlayer())
    return static_cast<Npc&>(target).isMonster() || static_cast<Npc&>(target).isResource();
  if (&target == &player) return false;
  if (player.map == kTown) {
    // The client would strike again and again.
    setPkMode(player, PkAttackMode::Peace);
    return refuse(player, "Không thể đánh người chơi trong thành. Đã chuyển sang chế độ Hòa bình.");
  }
  const bool isForeigner = static_cast<Player&>(target).character.country != player.character.country;
  // The notice stands last in the chain, so it goes out only when the player is in Peace mode and
  // the exception for foreigners doesn't apply either.
  return player.character.pkMode != static_cast<uint32_t>(PkAttackMode::Peace) ||
         (player.world.habits.peaceBlows && isForeigner) ||
         refuse(player, "Chế độ Hòa bình không cho phép ra tay.");
}

// Set by the command `divine-strike` and used up by the player's next strike. With a skill that
// hits a group, that is the blow on the chosen target, which attack() strikes first.
constexpr Unsaved<bool> kNextStrikeIsDivine;

void strike(Player& player, Figure& target, const Rule& rule, const _SkillBase& row) {
  World& world = player.world;
  // One roll decides everything: 0 to 2 is divine, 3 to 11 critical, 12 to 94 normal and 95 to 99
  // a miss. A frozen world takes 50, so its blows are normal.
  int luck = world.isFrozen ? 50 : world.random(0, 99);
  // Reads the mark and clears it in one step. The 0 lies below kDivineChance, so it overrides the
  // roll, also in a frozen world.
  if (std::exchange(kNextStrikeIsDivine.of(player), false)) luck = 0;
  if (luck >= 100 - kMissChance) return hurt(target, player, 0, HitKind::Miss);
  const StrikeLevel strike = luck < kDivineChance     ? StrikeLevel::Divine
                             : luck < kCriticalChance ? StrikeLevel::Critical
                                                      : StrikeLevel::Normal;

  const Stats stats = statsOf(player);
  const bool isSpell =
      row.school == school::Magic || row.school == school::Summoning || row.school == school::Fan;
  // The upper bound is raised to the lower one where needed, so that random() never gets a
  // reversed range.
  int damage = isSpell ? world.random(stats.magicMin, std::max(stats.magicMin, stats.magicMax))
                       : world.random(stats.attackMin, std::max(stats.attackMin, stats.attackMax));
  // Each level above the first adds 15 points to the percentage: a skill of 160 percent at level 3
  // has 190, so a roll of 100 becomes 190.
  damage = damage * (rule.damagePercent + kPercentPerLevel * static_cast<int>(row.level - 1)) / 100;
  // Each step in the value of StrikeLevel adds half of the damage. The multiplication comes before
  // the division, so that whole numbers don't lose the half.
  damage = damage * (2 + static_cast<int>(strike)) / 2;
  if (player.hasState(buff::Enraged)) damage = damage * kRagePercent / 100;
  // Defense is subtracted after all the multipliers and before the shield halves the rest: 190
  // against a defense of 60 leaves 160, and 80 with a shield. NPCs have no such deduction.
  if (target.isPlayer()) {
    const Stats defender = statsOf(static_cast<Player&>(target));
    damage -= (isSpell ? defender.magicDefense : defender.defense) / 2;
  }
  if (target.hasState(buff::Shielded)) damage /= 2;
  // A strong defense can push the damage to zero or below, so a blow that lands takes at least 1.
  hurt(target, player, std::max(damage, 1), isSpell ? HitKind::SpellHit : HitKind::Hit, strike);
  // Whoever died of the blow gets no state. A miss has returned long before, so it doesn't slow
  // anyone either.
  if (rule.state != 0 && target.isAlive()) addState(target, rule.state, rule.duration);
}

void attack(Player& player, Figure& target, const Rule& rule, const _SkillBase& row) {
  // Resources lose 1 per blow, whatever the skill and stats. They skip strike(), so there are no
  // misses and no criticals, and a radius has no effect here.
  if (!target.isPlayer() && static_cast<Npc&>(target).isResource()) return hurt(target, player, 1);
  // The victims are gathered first, so the loop over the NPCs is finished before the first hurt().
  // The radius is measured from the target and adds living monsters only: other players near the
  // target aren't touched.
  std::vector<Figure*> victims{&target};
  for (auto& [id, npc] : npcsOf(player.world))
    if (rule.radius > 0 && &npc != &target && npc.isMonster() && npc.isAlive() && npc.map == target.map &&
        distance(npc.cell, target.cell) <= rule.radius)
      victims.push_back(&npc);
  for (Figure* victim : victims) strike(player, *victim, rule, row);
}

bool mayHelp(const Figure& target, const _SkillBase& row) {
  constexpr uint32_t kCompanions = 0x240;  // of `_SkillBase::flags`
  // Either of the two bits in kCompanions is enough. An NPC that isn't a pet can't be helped, and
  // cast() then turns to the caster.
  return target.isPlayer() || (static_cast<const Npc&>(target).pet && (row.flags & kCompanions));
}

// A player's maximum comes from statsOf(), which works it out; an NPC carries its own. The NPC is
// capped here and its onlookers are told: 90 of 100 with 30 percent ends at 100.
void healAtOnce(Figure& figure, int percent) {
  if (figure.isPlayer()) {
    Player& player = static_cast<Player&>(figure);
    return heal(player, statsOf(player).maxHp * percent / 100, 0);
  }
  Npc& npc = static_cast<Npc&>(figure);
  npc.hp = std::min(npc.hp + npc.maxHp * percent / 100, npc.maxHp);
  npc.world.sendToOnlookers(npc, NpcHp{{}, npc.id, npc.hp, npc.maxHp});
}

void help(Player& player, Figure& target, const Rule& rule, uint32_t level) {
  // Level 1 gives (3 + 1) / 4, the plain duration, and level 5 gives 8 / 4, so 8 seconds become
  // 16. The multiplication comes first to keep the quarters.
  if (rule.state != 0)  // a quarter longer with each level
    return addState(target, rule.state, rule.duration * (3 + level) / 4);
  if (rule.radius == 0) return healAtOnce(target, rule.healPercent);
  // With a radius the target no longer matters: the circle lies around the caster and takes in his
  // living companions.
  for (Player* const member : companionsOnMap(player))
    if (member->isAlive() && distance(member->cell, player.cell) <= rule.radius)
      healAtOnce(*member, rule.healPercent);
}

void cast(Player& player, SkillCast request) {
  const uint32_t id = request.skillId;
  const bool isPlain = id == kSkillPlainAttack || id == kSkillBowAttack;
  // The plain attacks always use the row of level 1, so they need not be learned. Without a row
  // there is no rule, and the request ends without a notice.
  const _SkillBase* const row = findSkillRow(player.world, id, isPlain ? 1 : skillLevel(player, id));
  const std::optional<Rule> rule = row ? ruleOf(*row) : std::nullopt;
  if (!rule || !player.isAlive()) return;
  if (!row->usableRiding && player.hasState(State::Riding))
    return void(refuse(player, "Kỹ năng này không dùng được khi cưỡi ngựa."));

  Figure* target = findFigure(player.world, request.targetId);
  // A target that is dead or on another map counts as none. An attack then ends below, while help
  // falls back on the caster.
  if (target && (target->map != player.map || !target->isAlive())) target = nullptr;
  const bool isHelp = rule->damagePercent == 0;
  if (isHelp && (!target || !mayHelp(*target, *row))) target = &player;
  // Help with a range of 0 in the table isn't measured at all. Attacks always are, even with a
  // range of 0, which leaves them the tolerance alone.
  const bool isLimited = !isHelp || row->range > 0;
  if (!target ||
      (isLimited && distance(player.cell, target->cell) > static_cast<int>(row->range) + kRangeTolerance) ||
      (!isHelp && !mayAttack(player, *target)))
    return;
  // Mana is taken only after every other check has passed, so a refused cast costs nothing. The
  // comparison is made in signed numbers, as is the subtraction.
  if (const int cost = static_cast<int>(row->manaCost); cost > player.mp) {
    refuse(player, "Không đủ nội lực.");
    return;
  } else if (cost > 0) {
    setHpAndMp(player, player.hp, player.mp - cost);
  }

  removeState(player, State::Seated);
  // The request itself goes on to the onlookers, so the realm enters the true caster. The
  // remainder keeps the direction that is stored for the player within 0 to 7.
  request.casterId = player.id;
  player.direction = request.direction % 8;
  player.world.sendToOnlookers(player, request);  // the caster's client has played it already
  if (isHelp) return help(player, *target, *rule, row->level);
  attack(player, *target, *rule, *row);
}

const Service kCasting{
    on<SkillCast>("cast", cast),
    when(events::computingStats, addPassiveSkills),
    command("divine-strike", [](Arguments& words) { kNextStrikeIsDivine.of(words.player()) = true; }),
};

}  // namespace
}  // namespace realm
