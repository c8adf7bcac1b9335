// Skills of the older game: what a character has learned, and its casts.
#include "sandbox/realm/older/OlderSkills.h"

#include <numeric>
#include <sstream>

#include "older/world/figures/KNpcAttribModify.h"
#include "older/world/items/KItem.h"
#include "older/world/shell/Ticks.h"
#include "protocol/older/Entry.h"
#include "protocol/older/Figures.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Scripts.h"
#include "sandbox/data/TextTable.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderCombat.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderTalk.h"
#include "sandbox/realm/older/OlderTeams.h"

namespace realm {
namespace {

constexpr uint16_t kIsPeaceful = 19;  // a ServerText
constexpr int kBasicSkills[] = {1, 2, 53};
constexpr int kFirstSkills[] = {10, 11, 20};  // of a beginner
constexpr int kMostLevels = 20, kLastTaught = 399;
constexpr int kTick = 1000 / kTicksPerSecond;  // of the client, in ms
// Used in both directions: cast takes it off the delay, sendOwnState adds it to how long a state
// lasts.
constexpr int kTolerance = 150;                // ms that a cast may come too early
constexpr int kBlast = 100;                    // map units around the target or the caster
constexpr int kFarBlow = 120,
              kMissileSpeed = 20;  // in map units, and map units a tick: these skills send missiles

// By id, one table for the whole world base. Scheduled blows keep pointers into it, so entries
// must not be erased while the realm runs; a std::map leaves the others in place when it grows.
constexpr Unsaved<std::map<int, OlderSkill>> kSkills;

struct Learned {
  // By skill, without what gear adds; shownLevel puts that on top for the client.
  std::map<int32_t, int32_t> levels;
  auto fields() { return std::tie(levels); }
};
constexpr Saved<Learned> kLearned{"older-skills"};
constexpr Saved<std::map<int32_t, int32_t>> kPractice{"older-skill-practice"};  // within the level, by skill
constexpr Unsaved<int32_t> kAdded;  // levels that his gear adds to all he has learned, as the client knows it

struct Casting {
  // The earliest moment of the next cast. A skill not cast before gets a zero time, which lets it
  // through.
  std::map<int, Clock::time_point> next;  // by skill
};
constexpr Unsaved<Casting> kCasting;

constexpr Unsaved<int32_t> kAura;  // the one in force; 0: none

// What lasts after a cast. Later ones have higher numbers: an end only ends its own.
struct Lasting {
  int effects = 0;            // of the elements
  // Set by sendOwnState for states with a duration, and cleared by its timer or by endStates.
  // Passive skills and the aura are not in here.
  std::map<int, int> levels;  // of the skills whose states he is in
  // Must outlive the states in levels. If it started again at 1 after a death, the timer of a cast
  // before the death could end a state cast after it.
  std::map<int, int> casts;   // by skill
};
constexpr Unsaved<Lasting> kLasting;

// "firedamage_v=20+6,0,35+9"
OlderSkill::Attribute parse(const std::string& text) {
  const size_t sign = text.find('=');
  OlderSkill::Attribute attribute{.type = magicAttributeOf(text.substr(0, sign).c_str())};
  std::istringstream numbers(text.substr(sign + 1));
  std::string number;
  for (size_t i = 0; i < 3 && std::getline(numbers, number, ','); ++i) {
    // atoi stops at the plus sign, so "20+6" gives first 20 here and step 6 below. The value at a
    // level is first + step * (level - 1): 20 + 6 * 2 = 32 at level 3.
    attribute.first[i] = std::atoi(number.c_str());
    if (const size_t plus = number.find('+'); plus != std::string::npos)
      attribute.step[i] = std::atoi(number.c_str() + plus + 1);
  }
  return attribute;
}

void load(OlderWorld& world) {
  readTable(world.base.data / "realm/older_skills.txt", [&](Line& line) {
    OlderSkill skill{.id = line.integer("id"),
                     .kind = line.choice<OlderSkill::Kind>("kind", {{"attack", OlderSkill::Attack},
                                                                    {"self", OlderSkill::Self},
                                                                    {"ally", OlderSkill::Ally},
                                                                    {"passive", OlderSkill::Passive},
                                                                    {"aura", OlderSkill::Aura}}),
                     .radius = line.integer("radius"),
                     .delay = line.integer("delay"),
                     .mana = line.integer("mana"),
                     .hitsAround = line.integer("number") > 1};
    std::istringstream attributes(line.text("lines"));
    for (std::string text; attributes >> text;) skill.attributes.push_back(parse(text));
    bool isRing = line.text("form") == "circle";  // around the caster
    for (const auto& [column, value] : line.rest()) {
      if (column == "Param1" && value == "1") isRing = false;
      if (column == "VanishedSkillId") skill.hitsAround = true;  // where its missile ends, others set off
      if (column == "TargetOnly" && value == "0") skill.hitsAround = skill.circlesCaster = true;
      if (column == "IsPhysical") skill.isPhysical = value == "1";
      if (column == "SkillCostType") skill.cost = static_cast<OlderSkill::Cost>(std::stoi(value));
      if (column == "StateSpecialId") skill.graphic = static_cast<uint8_t>(std::stoi(value));
    }
    // Waits until the columns are through, since Param1 can still take the ring back.
    if (isRing) skill.circlesCaster = true;
    kSkills.of(world.base)[skill.id] = skill;
  });
}

// Limits what is handed out by itself, in teach and learnOlderSkillsOfLevel: 399 passes, 400 and
// 28 don't.
bool isTaught(int skill) {
  constexpr int kPartOfAnother = 28;
  return skill <= kLastTaught && skill != kPartOfAnother;
}

void teach(OlderPlayer& player, Preset preset) {
  auto& levels = kLearned.of(player).levels;
  for (const int id : kBasicSkills) levels[id] = 1;
  for (const int id : kFirstSkills) levels[id] = 1;
  if (!isExperienced(preset)) return;
  // try_emplace leaves the skills set above at level 1; only the others start at 5.
  for (const auto& [id, skill] : kSkills.of(player.world.base))
    if (isTaught(id)) levels.try_emplace(id, 5);
}

// In force without being cast: a passive skill, or the aura in use.
bool isPermanent(const OlderPlayer& player, const OlderSkill& skill) {
  return skill.kind == OlderSkill::Passive || skill.id == kAura.of(player);
}

// The client counts these skills only if it is told of their states.
void sendPermanentState(OlderPlayer& player, int id, int level) {
  // Null for a learned skill that the table doesn't have; nothing is sent for it then.
  const OlderSkill* const skill = findOlderSkill(player.world, id);
  if (skill && isPermanent(player, *skill)) sendOwnState(player, *skill, level);
}

// Gear adds nothing to a skill that he hasn't learned: with 2 added, level 5 shows as 7, but 0
// stays 0.
int addedTo(const OlderPlayer& player, int level) { return level > 0 ? kAdded.of(player) : 0; }
int shownLevel(const OlderPlayer& player, int level) { return level + addedTo(player, level); }

void sendSkills(OlderPlayer& player) {
  // Has to come first, because shownLevel and addedTo read it for each entry of the list. It also
  // gives renewAddedLevels what to compare with.
  kAdded.of(player) = olderBag::bonusOf(player, "allskill_v");
  std::string list;
  for (const auto& [id, level] : kLearned.of(player).levels)
    list += bytesOf(LearnedSkill{.skill = static_cast<uint16_t>(id),
                                 .level = static_cast<uint8_t>(shownLevel(player, level)),
                                 .value = static_cast<uint8_t>(addedTo(player, level)),
                                 .experience = kPractice.of(player)[id]});
  player.send(SkillsListed{}, list);
  for (const auto& [id, level] : kLearned.of(player).levels) sendPermanentState(player, id, level);
}

void tellLevel(OlderPlayer& player, int skill) {
  const int level = olderSkillLevel(player, skill);
  player.send(SkillLevelChanged{.skill = skill,
                                .level = shownLevel(player, level),
                                .experience = kPractice.of(player)[skill],
                                .pointsLeft = static_cast<int32_t>(player.character.skillPoints),
                                .added = addedTo(player, level)});
}

// After he has put on or taken off what adds to them.
void renewAddedLevels(OlderPlayer& player) {
  const int added = olderBag::bonusOf(player, "allskill_v");
  // Stores the new sum and compares the old one in a single step, so the check each second sends
  // nothing until the sum changes. Then every learned skill is told anew, since the addition
  // applies to all of them.
  if (std::exchange(kAdded.of(player), added) == added) return;
  for (const auto& [id, level] : kLearned.of(player).levels) tellLevel(player, id);
}

// Some skills grow by use.
void practice(OlderPlayer& player, const OlderSkill& skill) {
  // Runs once for each strike, however many it hits. Only a skill with a skill_skillexp_v line
  // grows, and that line holds what the level needs: with 100+50, level 3 needs 100 + 50 * 2 =
  // 200, which is 20 strikes. What exceeds the need isn't carried over to the next level.
  constexpr int kOfBlow = 10;
  const int level = olderSkillLevel(player, skill.id);
  for (const auto& [type, first, step] : skill.attributes) {
    if (std::string_view(MAGIC_ATTRIB_STRING[static_cast<size_t>(type)]) != "skill_skillexp_v") continue;
    int32_t& experience = kPractice.of(player)[skill.id];
    experience += kOfBlow;
    if (experience >= first[0] + step[0] * (level - 1) && level < kMostLevels) {
      experience = 0;
      kLearned.of(player).levels[skill.id] = level + 1;
    }
    tellLevel(player, skill.id);
  }
}

// For a level that was given or bought. The vitals go last, so that they are sent after the look
// has been worked out with the new level.
void sendLevel(OlderPlayer& player, int skill) {
  tellLevel(player, skill);
  sendPermanentState(player, skill, olderSkillLevel(player, skill));
  olderBag::updateLook(player);  // passive skills raise his maxima
  sendVitals(player);
}

void spendPoint(OlderPlayer& player, const SpendSkill& request) {
  const int skill = request.first;
  const int level = olderSkillLevel(player, skill);
  // A point only raises a skill that he has learned already; it can't teach a new one.
  if (player.character.skillPoints == 0 || !kLearned.of(player).levels.contains(skill)) return;
  if (level >= kMostLevels) return tellOlder(player, "Võ công đã đạt cấp cao nhất.");
  --player.character.skillPoints;
  kLearned.of(player).levels[skill] = level + 1;
  sendLevel(player, skill);
  player.world.saveSoon();
}

// Rolled anew for each figure hit. With strength 100, player level 20, a weapon of 30 to 50 and no
// other bonus, a physical skill starts from 10 + 50 + 20 + 40 = 120, and its own lines come on
// top. Without any, the roll is between 96 and 144.
int damageOf(const OlderPlayer& player, const OlderSkill& skill, int level) {
  const auto has = [&](const char* attribute) { return olderBonusOf(player, attribute); };
  const OwnedItem* const weapon = olderBag::at(player, Place::Worn, static_cast<int>(Gear::Weapon), 0);
  const bool shoots = weapon && olderBag::recordOf(*weapon).detail == EquipKind::kRange;
  // Energy drives skills that aren't physical, dexterity physical ones with a ranged weapon, and
  // strength the rest, bare hands included.
  const int power = !skill.isPhysical ? player.sheet.energy + has("energy_v")
                    : shoots          ? player.sheet.dexterity + has("dexterity_v")
                                      : player.sheet.strength + has("strength_v");
  int damage = 10 + power / 2 + player.level + has("addphysicsdamage_v") +
               (has("weapondamagemin_v") + has("weapondamagemax_v")) / 2;
  damage += damage * has("physicsenhance_p") / 100;
  // The order of the lines counts: a percentage raises only what has been added before it, not the
  // damage lines that follow.
  for (const auto& [type, first, step] : skill.attributes) {
    const std::string_view name = MAGIC_ATTRIB_STRING[static_cast<size_t>(type)];
    const int value = first[0] + step[0] * (level - 1);
    const bool hasMost = name != "poisondamage_v";  // its third number is an interval
    const int most = hasMost ? first[2] + step[2] * (level - 1) : value;
    // Least and most are both added. "firedamage_v=20+6,0,35+9" at level 3 gives 32 + 53 = 85;
    // poison counts its first number twice.
    if (name.ends_with("damage_v")) damage += value + most;
    if (name == "physicsenhance_p") damage += damage * value / 100;
  }
  return player.world.random(damage * 4 / 5, damage * 6 / 5);
}

// Players are judged by areEnemies, all other figures by kind and camp, so an NPC that is no
// monster is never a foe. The dead are no foes either, which keeps a late blow from landing on
// them.
bool isFoe(const OlderPlayer& player, const OlderFigure& figure) {
  if (const auto* const other = dynamic_cast<const OlderPlayer*>(&figure))
    return other != &player && other->isAlive() && areEnemies(player, *other);
  return figure.kind == OlderFigure::Monster && figure.isAlive() && figure.camp != player.camp;
}

// What the elements do to a body for some time.
uint8_t effectOf(const OlderSkill& skill) {
  struct Effect {
    std::string_view attribute;
    uint8_t state;
  };
  constexpr Effect kEffects[] = {{"firedamage_v", StateFlag::kBurning},
                                 {"colddamage_v", StateFlag::kFrozen},
                                 {"poisondamage_v", StateFlag::kPoisoned},
                                 {"lightingdamage_v", StateFlag::kStunned}};
  // The first matching line of the skill decides, so a skill with both fire and cold causes only
  // one of the two.
  for (const auto& [type, first, step] : skill.attributes)
    for (const Effect& effect : kEffects)
      if (effect.attribute == MAGIC_ATTRIB_STRING[static_cast<size_t>(type)]) return effect.state;
  return 0;
}

// A figure has one effect at a time: a new one replaces the old and starts its own 4 seconds. A
// stun gives way only to another stun, which lengthens it.
void affect(OlderFigure& figure, uint8_t state) {
  constexpr std::chrono::seconds kLasts{4};
  if (state == 0) return;
  if (figure.states & StateFlag::kStunned && state != StateFlag::kStunned) return;  // it isn't cut short
  figure.states = state;
  sendFigureState(figure);
  // If fire strikes at 0 s as number 1 and poison at 3 s as number 2, the timer at 4 s finds 2 and
  // does nothing. The poison then ends at 7 s.
  const int number = ++kLasting.of(figure).effects;
  // Keeps the id and not the figure, which may be gone when the timer runs.
  figure.world.after(kLasts, [&world = figure.world, id = figure.id, number] {
    OlderFigure* const affected = world.findFigure(id);
    if (!affected || kLasting.of(*affected).effects != number) return;
    affected->states = 0;
    sendFigureState(*affected);
  });
}

void strike(OlderPlayer& player, const OlderSkill& skill, int level, uint32_t targetId,
            const OlderPlace& at) {
  // Counts even if the strike hits nobody. Should it raise the level, this strike still uses the
  // level it was cast with.
  practice(player, skill);
  std::vector<uint32_t> hit;
  // A target that has died or is no foe is left out, but the figures around can still be hit.
  if (const OlderFigure* const target = player.world.findFigure(targetId); target && isFoe(player, *target))
    hit.push_back(targetId);
  // The place of the target is the one from the moment of the cast, while the caster's is where he
  // stands now.
  const OlderPlace& center = skill.circlesCaster ? player.place : at;
  const auto hitNear = [&](const auto& figures) {
    // The target is on the list already; without the first test it would be hit twice.
    for (const OlderFigure& figure : figures)
      if (figure.id != targetId && isFoe(player, figure) && distance(figure.place, center) <= kBlast)
        hit.push_back(figure.id);
  };
  if (skill.hitsAround || targetId == 0) {  // 0: aimed at the ground
    hitNear(player.world.npcs);
    hitNear(player.world.players);
  }
  // The ids are gathered before any blow lands and looked up again here, so a figure that an
  // earlier blow has removed is passed over.
  for (const uint32_t id : hit)
    if (OlderFigure* const figure = player.world.findFigure(id)) {
      affect(*figure, effectOf(skill));
      landBlow(*figure, damageOf(player, skill, level), player);
    }
}

// The player here is the one who is helped, while the level is the caster's. A skill with a life_v
// line heals at once and leaves no state, whatever its other lines say.
void help(OlderPlayer& player, const OlderSkill& skill, int level) {
  for (const auto& [type, first, step] : skill.attributes)
    if (std::string_view(MAGIC_ATTRIB_STRING[static_cast<size_t>(type)]) == "life_v")
      return heal(player, first[0] + step[0] * (level - 1), 0);
  sendOwnState(player, skill, level);
}

// Returns a reference, so that cast checks and charges the same supply. Any cost other than life
// or stamina is taken from mana.
int& supplyFor(OlderPlayer& player, const OlderSkill& skill) {
  return skill.cost == OlderSkill::Life      ? player.life
         : skill.cost == OlderSkill::Stamina ? player.sheet.stamina
                                             : player.sheet.mana;
}

// Works in three steps: refuse what isn't allowed, charge for the cast and show it to onlookers,
// then let it take effect. Attacks take effect later through strike, the other kinds at once
// through help. Most refusals are silent.
void cast(OlderPlayer& player, const UseSkill& request) {
  const OlderSkill* const skill = findOlderSkill(player.world, request.skill);
  const int level = olderSkillLevel(player, request.skill);
  const Clock::time_point now = Clock::now();
  Clock::time_point& next = kCasting.of(player).next[int{request.skill}];
  if (!skill || level == 0 || !player.isAlive() || (player.states & StateFlag::kStunned) || now < next ||
      (skill->mana > 0 && supplyFor(player, *skill) <= skill->mana))  // the client wants some to be left
    return;
  // Attacks are refused in a peaceful place whatever the setting says; it only opens towns to the
  // other kinds.
  const bool worksInTown = player.world.base.habits.olderTownSkills && skill->kind != OlderSkill::Attack;
  if (isPeaceful(player.place) && !worksInTown) return player.send(ServerText{.number = kIsPeaceful});
  // With a tick of 50 ms, a delay of 10 ticks blocks for 500 - 150 = 350 ms. A delay of 2 would
  // come out negative and counts as 0.
  next = now + std::chrono::milliseconds(std::max(skill->delay * kTick - kTolerance, 0));
  // An x of -1 means that y holds the id of a figure. Otherwise x and y are a point on the
  // caster's map, and the id 0 tells strike that the cast was aimed at the ground.
  const auto targetId = request.x == -1 ? static_cast<uint32_t>(request.y) : 0;
  OlderFigure* const target = player.world.findFigure(targetId);
  if (request.x == -1 && !target) return;
  const OlderPlace at = target ? target->place : OlderPlace{player.place.map, request.x, request.y};
  constexpr int kMissedSteps = 64;  // the client may be ahead of what the realm knows
  // A skill with a radius of 60 thus reaches up to 124.
  if (distance(player.place, at) > skill->radius + kMissedSteps) return;

  if (!isPeaceful(player.place)) {  // there, his client goes on with what he does
    // Makes him stop: his goal becomes the place where he already is.
    player.goal = player.place;
    player.doing = OlderFigure::Stands;
  }
  supplyFor(player, *skill) -= skill->mana;
  if (skill->mana > 0) sendVitals(player);
  player.world.sendToOnlookers(
      player,
      FigureUsesSkill{.npc = player.id, .skill = skill->id, .level = level, .x = request.x, .y = request.y});
  if (skill->kind == OlderSkill::Attack) {
    player.strikesUntil = now + kBlowLands;
    // Whole ticks only: over a distance of 90 a missile flies 90 / 20 = 4 ticks. Skills with a
    // radius of up to 120 strike without a flight.
    const int flight = skill->radius > kFarBlow ? distance(player.place, at) / kMissileSpeed * kTick : 0;
    // The level, the target's id and the place are copied as they are now. The target is looked up
    // by id when the blow lands, so walking away doesn't save him; the figures around are measured
    // from the old place.
    player.after(
        kBlowLands + std::chrono::milliseconds(flight),
        [skill, level, targetId, at](OlderPlayer& caster) { strike(caster, *skill, level, targetId, at); });
    return;
  }
  // The client aims them at the caster; his companions nearby have their share.
  std::vector<OlderPlayer*> helped{&player};
  if (skill->kind == OlderSkill::Ally) helped = companionsOnMap(player);
  // The radius is measured from the caster, and each one helped gets his own heal or state.
  for (OlderPlayer* const friendly : helped)
    if (friendly->isAlive() && distance(friendly->place, player.place) <= skill->radius)
      help(*friendly, *skill, level);
}

// Choosing anything that isn't an aura he has learned turns the present one off. Choosing the same
// one again only sends its state once more.
void chooseAura(OlderPlayer& player, const ChooseAura& request) {
  const OlderSkill* const skill = findOlderSkill(player.world, request.skill);
  const int level = olderSkillLevel(player, request.skill);
  const bool isAura = skill && level > 0 && skill->kind == OlderSkill::Aura;
  int32_t& current = kAura.of(player);
  const int32_t former = std::exchange(current, isAura ? skill->id : 0);
  if (former && former != current)
    player.send(OwnStateTime{.npc = player.id, .skill = static_cast<uint32_t>(former), .time = 0});
  if (isAura) sendOwnState(player, *skill, level);
}

// Passive skills and the aura aren't kept in levels and stay in force. The timers still running
// find their entry gone and do nothing.
void endStates(OlderPlayer& player) {
  player.states = 0;
  if (!std::exchange(kLasting.of(player).levels, {}).empty()) sendState(player);
}

// What his passive skills, his aura and the states that he is in add to an attribute, each for itself.
std::vector<int> bonusesOf(const OlderPlayer& player, std::string_view attribute) {
  // Keyed by skill, so a skill counts once: a permanent one replaces an entry of the same id.
  std::map<int, int> inForce = kLasting.of(player).levels;
  for (const auto& [id, level] : kLearned.of(player).levels)
    if (const OlderSkill* const skill = findOlderSkill(player.world, id);
        skill && isPermanent(player, *skill))
      inForce[id] = level;
  std::vector<int> bonuses;
  // The lookup needs no check for null: states are only entered for skills that exist, and the
  // permanent ones were checked above.
  for (const auto& [id, level] : inForce)
    for (const auto& [type, first, step] : findOlderSkill(player.world, id)->attributes)
      if (attribute == MAGIC_ATTRIB_STRING[static_cast<size_t>(type)])
        bonuses.push_back(first[0] + step[0] * (level - 1));
  return bonuses;
}

const Service kSkillService{
    when(events::older::started, load, start::Data),
    when(events::older::created, teach, -1),  // before his gear, with which his maxima are worked out
    when(events::older::entered, sendSkills, olderEntry::Skills),
    when(events::older::entered, learnOlderSkillsOfLevel),  // an old character may lack some
    when(events::older::died, [](OlderPlayer& player, OlderFigure*) { endStates(player); }),
    when(events::older::everySecond, renewAddedLevels),
    on<UseSkill>(Stage::OlderPlaying, "older-cast", cast),
    on<SpendSkill>(Stage::OlderPlaying, "older-skill-point", spendPoint),
    on<ChooseAura>(Stage::OlderPlaying, "older-aura", chooseAura),
    on<SwitchAutoPlay>(Stage::OlderPlaying, "older-auto-play",
                       [](OlderPlayer& player, const SwitchAutoPlay& request) {
                         player.playsItself = request.mode == 1;
                         sendState(player);
                       }),
    command("older-skill",
            [](Arguments& words) {  // NAME SKILL LEVEL
              OlderPlayer& player = words.olderPlayer();
              // Read in a statement of its own, because the order in which arguments of one call
              // are evaluated isn't fixed, and the two numbers could be swapped.
              const int skill = words.number();
              learnOlderSkill(player, skill, words.number());
            }),
};

}  // namespace

// Null for an unknown id. The pointer leads into the table itself and may be kept, as cast does
// for its later blow.
const OlderSkill* findOlderSkill(OlderWorld& world, int id) {
  const auto& skills = kSkills.of(world.base);
  const auto found = skills.find(id);
  return found == skills.end() ? nullptr : &found->second;
}

// 0 means not learned. It looks the skill up without adding an entry, which matters because the
// number of entries decides what learnOlderSkillsOfLevel gives.
int olderSkillLevel(const OlderPlayer& player, int skill) {
  const auto& levels = kLearned.of(player).levels;
  const auto found = levels.find(skill);
  return found == levels.end() ? 0 : found->second;
}

void learnOlderSkill(OlderPlayer& player, int skill, int level) {
  kLearned.of(player).levels[skill] = level;
  sendLevel(player, skill);
}

// Gear first, then each bonus from skills and states on top.
int olderBonusOf(const OlderPlayer& player, const char* attribute) {
  const std::vector<int> bonuses = bonusesOf(player, attribute);
  return std::accumulate(bonuses.begin(), bonuses.end(), olderBag::bonusOf(player, attribute));
}

// Six skills to start with and one more for every 5 levels: at level 23, 6 + 4 = 10 are due.
// Someone who knows 6 gets the 4 lowest ids that he lacks, at level 1; someone who knows 10 or
// more gets none.
void learnOlderSkillsOfLevel(OlderPlayer& player) {
  constexpr int kLevelsToNextSkill = 5;
  const size_t due = std::size(kBasicSkills) + std::size(kFirstSkills) +
                     static_cast<size_t>(player.level / kLevelsToNextSkill);
  const size_t known = kLearned.of(player).levels.size();
  for (const auto& [id, skill] : kSkills.of(player.world.base))
    if (kLearned.of(player).levels.size() < due && isTaught(id) && !olderSkillLevel(player, id))
      learnOlderSkill(player, id, 1);
  if (kLearned.of(player).levels.size() > known)
    tellOlder(player, "Bạn đã học được võ công mới, hãy mở Võ công để xem.");
}

std::vector<uint8_t> stateGraphicsOf(const OlderPlayer& player) {
  std::vector<uint8_t> graphics;
  const auto add = [&](int id) {
    const OlderSkill* const skill = findOlderSkill(player.world, id);
    if (skill && skill->graphic && graphics.size() < std::size(FigureState{}.stateGraphics))
      graphics.push_back(skill->graphic);
  };
  // The aura goes first, so that it keeps its place when there are more graphics than the message
  // can hold. The others follow by skill id, and the surplus is dropped.
  add(kAura.of(player));
  for (const auto& [id, level] : kLasting.of(player).levels) add(id);
  return graphics;
}

void sendOwnState(OlderPlayer& player, const OlderSkill& skill, int level) {
  std::string attributes;
  int ticks = 0;
  for (const auto& [type, first, step] : skill.attributes) {
    const int value = first[0] + step[0] * (level - 1);
    attributes += bytesOf(StateAttribute{.type = type, .values = {value, 0, 0}});
    // The duration is the second number of a line, and the last line decides. "180+18" in that
    // position gives 180 + 18 * 2 = 216 ticks at level 3.
    ticks = first[1] + step[1] * (level - 1);
  }
  player.send(OwnStateEffect{.skill = skill.id, .level = level, .time = ticks}, attributes);
  // For another level than before, the client keeps the time that was left.
  player.send(OwnStateTime{.npc = player.id, .skill = static_cast<uint32_t>(skill.id), .time = ticks});
  // Nothing is stored for these, as bonusesOf finds them through the learned levels. Storing them
  // would leave a state that no timer ends.
  if (ticks <= 0) return;  // it is permanent
  Lasting& lasting = kLasting.of(player);
  lasting.levels[skill.id] = level;
  sendState(player);  // he may be faster
  player.after(std::chrono::milliseconds(ticks * kTick + kTolerance),
               [id = skill.id, number = ++lasting.casts[skill.id]](OlderPlayer& caster) {
                 Lasting& left = kLasting.of(caster);
                 if (left.casts[id] == number && left.levels.erase(id) > 0) sendState(caster);
               });
}

// As the client's fastWalkRun: each attribute is rounded for itself.
OlderSpeed speedOf(const OlderPlayer& player) {
  OlderSpeed speed;
  const auto add = [&](int percent) {
    const auto part = [percent](int base) {
      // From 50 to 100 hundredths count as 1, all else is cut off. On a base of 10, 4 percent adds
      // 0 and 7 percent adds 1. Two bonuses of 15 percent add 1 + 1 = 2, where a single one of 30
      // would add 3, so they must not be summed first.
      const int hundredths = percent * base;
      return hundredths >= 50 && hundredths <= 100 ? 1 : hundredths / 100;
    };
    // Taken from the plain speed and not from the sum so far, so bonuses don't multiply each
    // other.
    speed.walk += part(OlderSpeed{}.walk);
    speed.run += part(OlderSpeed{}.run);
  };
  for (const int percent : olderBag::gearSpeed(player)) add(percent);
  for (const int percent : bonusesOf(player, "fastwalkrun_p")) add(percent);
  return speed;
}

}  // namespace realm
