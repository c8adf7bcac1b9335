/*
 * Runs automatic play of the older game with options chosen by chance, and disturbs it with things
 * that a player does by hand. `begin` comes first: it makes this object the receiver of the core's
 * notices, which CoreDataChanged counts and hands on to g_ClientCallback, and the destructor makes
 * g_ClientCallback the receiver again. `act` then runs one act, which sets up its scene by
 * commands to the realm, watches the client's global tables and returns an empty string unless
 * something went wrong. The functions at the end read the same tables to show whether he has work
 * and gets on with it.
 */
#include "sandbox/tour/OlderHunt.h"

#include <algorithm>
#include <climits>
#include <cstdio>
#include <set>

#include "engine/widget/Finder.h"
#include "older/windows/game/FillSkillKeys.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/StallRequests.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/objects/KObj.h"
#include "older/world/objects/KObjSet.h"
#include "older/world/shell/NoticeRecords.h"
#include "sandbox/realm/older/OlderTemplates.h"
#include "sandbox/tour/Controls.h"

namespace tour {
namespace {

// The leading :: picks the game's own table of players; inside this namespace the bare name means
// the tour's class.
const KNpc& own() { return ::Player[1].npc(); }

// The monster that he fights and has already wounded; 0: none.
uint32_t fought() {
  // Without a target the index may be 0 or less, so it is raised to 0 to stay within the table;
  // the test for > 0 below then rules that entry out. A target of -1 reads Npc[0] and gives 0.
  const KNpc& target = Npc[std::max(own().m_TargetNpc, 0)];
  const bool isWounded = own().m_TargetNpc > 0 && target.m_Kind == NpcKind::kMonster &&
                         target.m_CurrentLife > 0 && target.m_CurrentLife < target.m_CurrentLifeMax;
  // The id and not the slot, because callers compare it across waits, during which a slot may pass
  // to another figure.
  return isWounded ? target.m_ID : 0;
}

bool seesMonster(int range) {
  // Slot 0 both starts the walk through the figures and marks its end, so it can't be a monster
  // itself.
  for (int slot = NpcSet->GetNextIdx(0); slot; slot = NpcSet->GetNextIdx(slot))
    if (Npc[slot].m_Kind == NpcKind::kMonster && Npc[slot].m_CurrentLife > 0 &&
        NpcSet->GetDistance(::Player[1].m_nNpcIndex, slot) < range)
      return true;
  return false;
}

// A server may use the number of what is gone again, so the random seed tells two things apart.
struct Gear {
  uint32_t id = 0, randomSeed = 0;
  auto operator<=>(const Gear&) const = default;
};
Gear gearOf(const KItem& item) { return {item.ServerId, item.RandomSeed}; }

std::set<Gear> gearInBag() {
  std::set<Gear> gear;
  // Returning false makes the search go on, so it visits all his things; slotOf returns true at
  // the match to stop there.
  findOwnItem([&](const KItem& item, const ItemListEntry& at) {
    if (isInBag(at) && item.Genre == ItemGenre::kEquipment) gear.insert(gearOf(item));
    return false;
  });
  return gear;
}

bool hasInBag(uint32_t id) {
  // Only the number is known of a thing that came from the ground, so the random seed can't be
  // compared here.
  return std::ranges::any_of(gearInBag(), [id](const Gear& gear) { return gear.id == id; });
}

int slotOf(const Gear& gear) {
  const ItemListEntry* const entry =
      findOwnItem([&](const KItem& own, const ItemListEntry&) { return gearOf(own) == gear; });
  return entry ? entry->nIdx : 0;
}

const AttributeFilter kRareAttribute{.attribute = 1, .name = "any", .least = 1000};

bool comesBack() {  // from town, also after a death
  const AutoOptions& options = *autoOptions;
  // All three are needed: both switches on, and a destination other than the first row, which
  // stands for none.
  return options.on(Auto::AIFullAutoCK) && options.on(Auto::AIXaPhuCK) && !options.isRow(Auto::XaPhu, 1);
}

bool isOffered(Auto option) { return option != Auto::DanhTheoToaDoCK; }  // it needs a list in a file

void chooseOptions(const OlderHunt::Below& below) {
  // A number whose usual value is 20 becomes 10, 20 or 40. The share 1 stands here twice, so the
  // usual value comes up as often as the other two together.
  constexpr float kShares[] = {0.5f, 1, 1, 2};  // of the usual number
  constexpr size_t kUsual = 4;                  // as it is without a choice, for one out of so many
  for (const AutoOption& option : autoOptionTable()) {
    if (below(kUsual) == 0 || !isOffered(option.id)) continue;
    if (option.kind == AutoOption::Check)
      autoOptions->set(option.id, below(2) == 0);
    else if (const auto rows = rowsOf(option); option.kind == AutoOption::Choice && !rows.empty())
      autoOptions->set(option.id, rows[below(rows.size())]);
    else if (option.kind == AutoOption::Number)
      autoOptions->set(option.id, textf("%.0f", static_cast<float>(std::atoi(option.absent)) *
                                                    kShares[below(std::size(kShares))]));
  }
  autoOptions->m_attributeFilter.clear();  // of the gear that he keeps
  if (below(2) == 0) autoOptions->m_attributeFilter.push_back(kRareAttribute);
  // Set after the loop, which may have switched it off; without it he wouldn't fight monsters, and
  // there would be little to watch.
  autoOptions->set(Auto::FightNpcCK, true);
  // Also after the loop, since it depends on what chance made of QuanhDiemCK.
  if (autoOptions->on(Auto::QuanhDiemCK)) autoOptions->fightAroundHere();
  autoOptions->save();  // a new connection loads them again
}

}  // namespace

OlderHunt::~OlderHunt() {
  if (g_pCoreShell) g_pCoreShell->SetCallDataChangedNofify(&g_ClientCallback);
}

void OlderHunt::begin(const OlderHunt::Below& below) {
  g_pCoreShell->SetCallDataChangedNofify(this);
  // Automatic play is off while the options change, and stays off if the callback below isn't to
  // be had.
  switchTo(false);
  if (!g_GameWorld->autoCallback(nullptr, false)) return;
  chooseOptions(below);
  g_GameWorld->closeDialog(false);
  fillSkillKeys();               // those of the Vietnamese edition are set in its windows
  constexpr size_t kByHand = 4;  // he fights by hand alone, one time out of so many
  if (below(kByHand) > 0) switchTo(true);
}

void OlderHunt::switchTo(bool automatic) {
  // setAutoPlay is given the opposite of the wanted state, so switching on passes false. It is
  // called only if the states differ, so that asking twice for the same state changes nothing.
  if (AutoPlay::isWanted() != automatic) AutoPlay::setAutoPlay(!automatic);
  m_player.input.wait(0.1f);  // until it has begun or ended
}

// ---- Acts by hand

std::string OlderHunt::act(const Below& below) {
  // changeOptions stands here twice, so it comes up two times out of nine, and any other act once.
  constexpr struct {
    const char* name;
    std::string (OlderHunt::*begin)(const Below&);
  } kActs[] = {{"changes an option", &OlderHunt::changeOptions},
               {"changes another option", &OlderHunt::changeOptions},
               {"presses an attack key", &OlderHunt::pressAttack},
               {"fights by hand", &OlderHunt::fightByHand},
               {"throws something away", &OlderHunt::throwAway},
               {"picks something up", &OlderHunt::pickUp},
               {"meets an enemy", &OlderHunt::meetEnemy},
               {"sells something", &OlderHunt::sell},
               {"is asked something", &OlderHunt::answerQuestion}};
  // His own id serves as the mark of a connection, with 0 for no figure. If it has changed after
  // the act, the result is dropped.
  const auto entry = [] { return ::Player[1].hasNpc() ? own().m_ID : 0; };
  const uint32_t former = entry();
  const auto& chosen = kActs[below(std::size(kActs))];
  std::fprintf(stderr, "%.1f s:   %s\n", m_player.seconds(), chosen.name);
  const std::string wrong = (this->*chosen.begin)(below);
  return entry() == former ? wrong : "";  // else the line was lost, and requests with it
}

std::string OlderHunt::changeOptions(const Below& below) {
  constexpr float kWatches = 20;  // seconds
  const auto table = autoOptionTable();
  const AutoOption& any = table[below(table.size())];
  // Half the time picking up is forbidden just when he is on his way to a thing, for which he gets
  // 20 s. Otherwise one switch is turned over; FightNpcCK is spared, so that he keeps fighting
  // monsters.
  if (below(2) == 0) {  // forbids him to pick things up when he runs after some junk
    for (const Auto on : {Auto::AutoPickUpCK, Auto::TienDacPhamCK}) autoOptions->set(on, true);
    if (m_player.holdsWithin(kWatches, [] { return autoState->m_nStatus == AutoStatus::Fetching; }))
      autoOptions->set(Auto::AutoPickUpCK, false);
  } else if (any.kind == AutoOption::Check && isOffered(any.id) && any.id != Auto::FightNpcCK) {
    autoOptions->set(any.id, !autoOptions->on(any.id));
  }
  return "";
}

// Two monsters come that last for some blows. Whom he fights by hand stays his enemy.
std::string OlderHunt::pressAttack(const Below& below) {
  constexpr int kPresses = 4;
  if (!own().m_FightMode) return "";
  std::vector<uint32_t> monsters;
  // The realm answers with the id of the new monster, which is how pressKey finds it later. One is
  // placed on either side of him.
  for (const char* const place : {"60 20", "-60 -20"})
    monsters.push_back(static_cast<uint32_t>(std::stoul(m_player.tell(
        textf("older-spawn %s %d %s", own().m_Name.c_str(), realm::olderTemplate::kBullDemon, place)))));
  std::string wrong;
  for (int i = 0; i < kPresses && wrong.empty() && !isGone(own()); ++i)
    wrong = pressKey(below, monsters[below(monsters.size())]);
  // Runs whatever came of the presses, also after a failure or his death, so no return may stand
  // before it.
  for (const uint32_t id : monsters) m_player.tell(textf("older-wound %s %u 1000", own().m_Name.c_str(), id));
  return wrong;
}

std::string OlderHunt::fightByHand(const Below& below) {
  const bool wasOn = isOn();
  // pressAttack may return early, but the former state comes back in any case, because it is
  // restored here and not there.
  switchTo(false);
  std::string wrong = pressAttack(below);
  switchTo(wasOn);
  return wrong;
}

std::string OlderHunt::pressKey(const Below& below, uint32_t monster) {
  constexpr float kSeen = 3, kFight = 20, kBlow = 5, kEffect = 0.8f;  // seconds
  constexpr int kNear = 300;
  std::vector<Control> keys;
  for (const Control& control : controlsOnScreen(nullptr))
    if (control.node->name() == "attack" || control.node->name().starts_with("skill-"))
      keys.push_back(control);
  if (keys.empty()) return "";
  const Control& key = keys[below(keys.size())];
  // By hand he has to be given his enemy. SearchID gives 0 until the client knows the monster,
  // hence the wait before the lock.
  if (!isOn() && m_player.holdsWithin(kSeen, [monster] { return NpcSet->SearchID(monster) != 0; }))
    g_pCoreShell->LockSomeoneAction(NpcSet->SearchID(monster));  // as a tap on it does
  m_player.holdsWithin(kFight, [] { return fought() != 0; });
  // The result of the wait isn't needed: if it ran out, this is 0, and the act ends below without
  // a complaint.
  const uint32_t enemy = fought();
  // After vain blows automatic play gives a monster up by itself, so press right after one that has hurt it.
  const int life = Npc[std::max(own().m_TargetNpc, 0)].m_CurrentLife;
  const auto isHurt = [&] { return fought() == enemy && Npc[own().m_TargetNpc].m_CurrentLife < life; };
  if (enemy == 0 || !m_player.holdsWithin(kBlow, isHurt)) return "";
  // Copied before the tap, since the node may be gone when the message is written.
  const std::string name = key.node->name();
  const float pressed = m_player.seconds();
  m_player.tapAt(key.center);
  if (isOn()) return "";  // it chooses anew
  std::string wrong;
  // It is wrong only if he turns to another monster while the first one lives and is less than 300
  // away. Having no target for a moment is allowed. A missing slot is raised to 0 for the
  // reference and then ends the watch before the entry is used.
  m_player.holdsWithin(kEffect, [&] {
    const int slot = NpcSet->SearchID(enemy);
    const KNpc& left = Npc[std::max(slot, 0)];
    const int next = own().m_TargetNpc;
    if (slot < 1 || left.m_CurrentLife <= 0 || left.m_Doing == Doing::kDeath) return true;
    if (next > 0 && next != slot && Npc[next].m_Kind == NpcKind::kMonster &&
        NpcSet->GetDistance(::Player[1].m_nNpcIndex, slot) < kNear)
      wrong = textf("an attack key makes him leave a monster: %s, %.1f s before, one with %d of %d life",
                    name.c_str(), m_player.seconds() - pressed, left.m_CurrentLife, left.m_CurrentLifeMax);
    return !wrong.empty();
  });
  return wrong;
}

std::string OlderHunt::throwAway(const Below& below) {
  constexpr float kAnswer = 3, kBack = 5;  // seconds
  const std::set<Gear> gear = gearInBag();
  if (gear.empty()) return "";
  const Gear item = *std::next(gear.begin(), static_cast<int>(below(gear.size())));
  ask(request::ThrowItem{slotOf(item), isOn()});
  if (!m_player.holdsWithin(kAnswer, [item] { return !gearInBag().contains(item); }))
    return "";  // it is protected
  // Automatic play might pick it up again from the ground. Number and seed are compared, so
  // another piece that got the same number doesn't count.
  const bool isBack = m_player.holdsWithin(kBack, [item] { return gearInBag().contains(item); });
  return isBack ? "gear that he has thrown away is back in his bag" : "";
}

// With options by which automatic play throws such gear away.
std::string OlderHunt::pickUp(const Below&) {
  constexpr float kSeen = 3, kAnswer = 3, kThrownAway = 8;  // seconds
  const int thing = std::stoi(m_player.tell("older-loot " + own().m_Name + " 0 ring"));
  const auto slot = [thing] { return ObjSet->FindID(thing); };  // 0: it is gone
  if (!m_player.holdsWithin(kSeen, [&] { return slot() != 0; })) return "";
  // Kept to be put back at the end. The return above comes before any change, and none may be
  // added between here and there.
  const AutoOptions former = *autoOptions;
  for (const Auto on : {Auto::AutoPickUpCK, Auto::LocTrangBiCK}) autoOptions->set(on, true);
  for (const Auto off : {Auto::KhongNhatTBCK, Auto::AIBanRacCK, Auto::GiuTBGiaCaoCK})
    autoOptions->set(off, false);
  autoOptions->m_attributeFilter = {kRareAttribute};
  // Read while the ring still lies there, because its slot is empty once he has taken it.
  const auto ring = static_cast<uint32_t>(Object_[slot()].m_ItemValue);
  g_pCoreShell->LockObjectAction(slot());  // as a tap on it does
  const bool isAsked = m_player.holdsWithin(kSeen, [] { return own().m_TargetObj == 0; }) && slot() != 0;
  // The conditions are tried in the order of time: the ring comes into the bag within 3 s and then
  // leaves it within 8 s, and he is still in the field.
  const bool isLost = isAsked && m_player.holdsWithin(kAnswer, [ring] { return hasInBag(ring); }) &&
                      m_player.holdsWithin(kThrownAway, [ring] { return !hasInBag(ring); }) &&
                      own().m_FightMode;  // in town it may be stored
  *autoOptions = former;
  return isLost ? "gear that he has picked up by hand is gone" : "";
}

// ---- Other characters

// The enemy begins some seconds after he has declared it. By his options he goes on, strikes back or flees,
// and comes back from the town.
std::string OlderHunt::meetEnemy(const Below& below) {
  constexpr float kBegins = 20, kStrikesBack = 15, kFight = 60, kRevives = 20;  // seconds
  const std::string name = "HắcPhong";
  if (!own().m_CurrentCamp) return "";  // beginners have no enemies
  closeWindows(m_player);  // without any input, he would lie there after the third death in a row
  for (const Auto on : {Auto::FightPlayerCK, Auto::AIFullAutoCK, Auto::AIXaPhuCK}) autoOptions->set(on, true);
  const auto answers = rowsOf(optionOf(Auto::SelfPK)), goals = rowsOf(optionOf(Auto::XaPhu));
  autoOptions->set(Auto::SelfPK, answers[below(answers.size())]);
  // With four rows this takes index 1, 2 or 3, so comesBack holds at first. There have to be at
  // least two rows.
  autoOptions->set(Auto::XaPhu, goals[1 + below(goals.size() - 1)]);  // the first one is none
  m_player.tell("older-visit-player " + name + " " + own().m_Name + " fight");
  const auto isOver = [] { return isGone(own()) || !own().m_FightMode || !isOn(); };
  // Looked up by name at each call, because the enemy may leave, die or cease to be hostile; all
  // of these give 0.
  const auto enemy = [&] {
    const int slot = NpcSet->SearchName(name.c_str(), -1);
    return slot > 0 && !isGone(Npc[slot]) &&
                   NpcSet->GetRelation(::Player[1].m_nNpcIndex, slot) == Relation::kEnemy
               ? slot
               : 0;
  };
  if (!m_player.holdsWithin(kBegins, [&] { return enemy() != 0; })) return "";
  const bool strikesBack = AutoPlay::DefenceMode() == 1;
  // If the enemy has gone and he has no target, 0 equals 0, so a vanished enemy isn't held against
  // him.
  const bool hasAnswered =
      m_player.holdsWithin(kStrikesBack, [&] { return own().m_TargetNpc == enemy() || isOver(); });
  if (strikesBack && !hasAnswered) return "he doesn't strike back at his enemy";
  m_player.holdsWithin(kFight, [&] { return isOver() || enemy() == 0; });
  // He is expected to rise only if automatic play is still on and its options bring him back from
  // the town.
  if (isOn() && comesBack() && !m_player.holdsWithin(kRevives, [] { return !isGone(own()); }))
    return "automatic play leaves him dead";
  return "";
}

// In town, where automatic play waits meanwhile.
std::string OlderHunt::sell(const Below&) {
  constexpr float kAnswer = 8;  // seconds
  constexpr int kPrice = 70;
  const std::set<Gear> gear = gearInBag();
  if (gear.empty()) return "";
  const Gear item = *gear.begin();
  m_player.tell("older-visit " + own().m_Name + " smith");
  if (!m_player.holdsWithin(kAnswer, [] { return !own().m_FightMode; })) return "";
  // The order matters: an old stall is closed and the horse left before prices are set, and the
  // new stall opens last, when only the chosen piece has a price.
  if (own().m_IsStall) ask(request::OpenStall{"Sạp", false});  // an earlier one
  if (!m_player.holdsWithin(kAnswer, [] { return !own().m_IsStall; })) return "";
  if (own().m_RideHorse) own::changeHorse();
  m_player.holdsWithin(kAnswer, [] { return !own().m_RideHorse; });
  // The customer takes the first one that has a price.
  for (const KUiObjAtPlace& priced : ask(query::Items{.onlyPriced = true}))
    ask(request::SetStallPrice{priced.index, 0});
  ask(request::SetStallPrice{slotOf(item), kPrice});
  ask(request::OpenStall{"Sạp"});
  if (!m_player.holdsWithin(kAnswer, [] { return own().m_IsStall; })) return "";  // it is protected
  int least = INT_MAX;  // his errands may buy something meanwhile
  m_player.tell("older-visit-player LãngTử " + own().m_Name + " buy");
  // Once the stall is empty, his errands go on and bring in more.
  const auto isPaid = [&] {
    // Measured from the lowest sum seen, not the first. With 100 at the start, an errand for 30
    // leaves 70, and the sale makes it 140, which is 70 more than the lowest though only 40 more
    // than at the start.
    const int money = ::Player[1].m_ItemList.GetEquipmentMoney();
    least = std::min(least, money);
    return money >= least + kPrice;
  };
  std::string wrong;
  if (!m_player.holdsWithin(kAnswer, isPaid))
    wrong = "no customer pays for what his stall offers";
  else if (!m_player.holdsWithin(kAnswer, [&] { return !gearInBag().contains(item); }))
    wrong = "his stall keeps what it has sold";
  if (own().m_IsStall) ask(request::OpenStall{"Sạp", false});
  return wrong;
}

// He may let the question wait, or agree.
std::string OlderHunt::answerQuestion(const Below& below) {
  constexpr float kThinks = 5;  // seconds
  const char* const question = below(2) == 0 ? "trade" : "team";
  m_player.tell(std::string("older-visit-player BạchLiên ") + own().m_Name + " " + question);
  m_player.input.wait(kThinks);
  if (below(2) == 0) return "";
  // In this order, with a second between them, since the second may appear only after the tap on
  // the first. A key that isn't on the screen is passed over.
  for (const char* const key : {"mess", "agree"})
    if (const Node* const found = engine::findOnScreen(key)) {
      m_player.tapAt(engine::centerOf(*found));
      m_player.input.wait(1);
    }
  m_player.input.wait(kThinks);
  closeWindows(m_player);
  return "";
}

// ---- What can be seen of it

bool OlderHunt::isOn() { return AutoPlay::OpenAutoPlay() != 0; }

bool OlderHunt::hasWork() {
  if (!isOn()) return false;
  // In the field, work is a living monster within the radius of his options; in town, it is the
  // way back.
  return own().m_FightMode ? seesMonster(autoOptions->number(Auto::RadiusEdit)) : comesBack();
}

void OlderHunt::CoreDataChanged(const std::any& notice) {
  constexpr std::string_view kGains[] = {"Kinh nghiệm", "Nhận được", "Chúc mừng"};
  if (const auto* const text = std::any_cast<notice::Text>(&notice)) {
    const std::string_view line = text->message.text;
    // Lines about gains come with ordinary success, so they are left out: one that begins with
    // "Nhận được" doesn't raise the count.
    if (std::ranges::none_of(kGains, [line](std::string_view gain) { return line.starts_with(gain); }))
      ++m_lines;
  }
  // Handed on in every case, counted or not, because the client's windows depend on these notices.
  g_ClientCallback.CoreDataChanged(notice);
}

std::map<uint32_t, std::string> OlderHunt::gear() {
  std::map<uint32_t, std::string> gear;
  findOwnItem([&](const KItem& item, const ItemListEntry&) {
    // Unlike gearInBag, this takes equipment wherever he has it. If a number occurs twice, the
    // later piece replaces the earlier one.
    if (item.Genre == ItemGenre::kEquipment) gear[item.ServerId] = item.Name;
    return false;
  });
  return gear;
}

std::string OlderHunt::deeds() {
  const KNpc& target = Npc[std::max(own().m_TargetNpc, 0)];
  int pieces = 0;
  findOwnItem([&](const KItem& item, const ItemListEntry&) {
    pieces += item.StackCount;
    return false;
  });
  // Meant for comparing two moments: experience, money, pieces or the enemy's life will differ if
  // he has done something. Stacks count by their size, so one potion drunk out of ten shows as
  // well.
  return textf("%d %d %d %d", ::Player[1].m_nExp, ::Player[1].m_ItemList.GetEquipmentMoney(), pieces,
               own().m_FightMode && own().m_TargetNpc > 0 ? target.m_CurrentLife : 0);
}

std::string OlderHunt::situation() {
  int x = 0, y = 0;
  own().GetMpsPos(&x, &y);
  std::string text =
      textf("on map %d at %d,%d, life %d of %d, doing %d, status %d, target %d:", SubWorld->m_SubWorldID, x,
            y, own().m_CurrentLife, own().m_CurrentLifeMax, own().m_Doing,
            static_cast<int>(autoState->m_nStatus), own().m_TargetNpc);
  // Only what departs from the plain state is listed: switches that are on, by their key alone,
  // and other options as key=value if they differ from their default. A number with default 20
  // that is set to 40 ends in =40.
  for (const AutoOption& option : autoOptionTable())
    if (option.kind == AutoOption::Check ? autoOptions->on(option.id)
                                         : autoOptions->text(option.id) != option.absent)
      text += std::string(" ") + option.key +
              (option.kind == AutoOption::Check ? "" : "=" + autoOptions->text(option.id));
  return text;
}

}  // namespace tour
