/*
 * Asks the realm and the running client for the same set of named facts, both as text, and keeps
 * book of where they differ. Each call of look fetches the realm's facts, builds the client's from
 * the older or the newer game, evens out differences that are expected, and updates the open ones.
 * An open difference remembers the action after which it began, so look belongs after each action.
 * The method differences then keeps looking for up to kPatience seconds and reports what never
 * came right, and checkAgreement turns that into checks.
 */
#include "sandbox/tour/Comparison.h"

#include <set>

#include "engine/base/Text.h"
#include "model/countries/CCountry.h"
#include "model/quests/ZELTask.h"
#include "model/social/OwnTeam.h"
#include "model/social/SocialTies.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/NpcCodes.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Places.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/MapGeometry.h"
#include "older/world/player/FriendStore.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "sandbox/data/OlderTasks.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/SocketHook.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

using engine::textf;
using realm::Facts;

constexpr float kPatience = 20;  // seconds; longer than an answer takes on a line that pauses again and again

// Only those whom the realm names, too.
void addRelations(Facts& known, const Facts& wanted) {
  // The client's answer is written as the number of the relation type. A relation that only the
  // client has is not compared, since the loop runs over the realm's facts.
  constexpr std::string_view kRelation = "relation to ";
  const SocialTies& ties = mainPlayer().social();
  for (const auto& [fact, value] : wanted)
    if (fact.starts_with(kRelation))
      known[fact] = std::to_string(static_cast<int>(ties.GetRelationType(fact.substr(kRelation.size()))));
}

// A fact that one side lacks reads "nothing", so it differs from whatever value the other side has
// for it.
std::string valueIn(const Facts& facts, const std::string& name) {
  const auto found = facts.find(name);
  return found == facts.end() ? "nothing" : found->second;
}

// The older client asks for its friends, killers and blocked players when their window opens. The request may
// get no answer, and it has forgotten the first two by then.
void forgetUnaskedRelations(Facts& wanted) {
  // Any friend or killer in the store shows that the answer has come, and then all relations are
  // compared. Otherwise friends and killers are dropped from the realm's facts, but blocked
  // players only if the client has none of them: those it does have are still compared.
  const FriendStore& known = *friendStore;
  if (!known.m_brothers.empty() || !known.m_pks.empty()) return;
  std::erase_if(wanted, [&known](const auto& fact) {
    return fact.first.starts_with("friend ") || fact.first.starts_with("killer ") ||
           (known.m_blackList.empty() && fact.first.starts_with("blocked "));
  });
}

// While the client walks, its figure is ahead of the realm's.
void allowSteps(Facts& known, const Facts& wanted, const char* fact, int tolerance) {
  // Within the tolerance, the client's value is replaced by the realm's, so that the later
  // comparison of texts finds them equal. The larger of the two distances counts: with a tolerance
  // of 4, 10,10 and 13,14 are 3 and 4 apart and pass, while 10,10 and 15,10 stay different. If
  // either side lacks the fact, sscanf reads no two numbers and nothing changes.
  int x = 0, y = 0, otherX = 0, otherY = 0;
  if (std::sscanf(valueIn(known, fact).c_str(), "%d,%d", &x, &y) == 2 &&
      std::sscanf(valueIn(wanted, fact).c_str(), "%d,%d", &otherX, &otherY) == 2 &&
      std::max(std::abs(x - otherX), std::abs(y - otherY)) <= tolerance)
    known[fact] = valueIn(wanted, fact);
}

// Facts are compared letter by letter, so this wording has to match what the realm sends for the
// newer game.
std::string appearance(const ZELEntity& figure) {
  return std::string(figure.m_riding ? "rides" : "is on foot") + (figure.m_state105On ? ", sits" : "") +
         (figure.m_shopOpen ? ", sells" : "");
}

// The upper 32 bits of an entity's key hold its kind, and only characters are wanted here. The
// player himself is left out, because his looks are a fact of their own without a name.
Facts knownNewerFacts() {
  Facts facts;
  for (const auto& [key, figure] : gameScene().m_entities)
    if (figure != &mainPlayer() && key >> 32 == static_cast<uint32_t>(ZELGameScene::Kind::Character))
      facts["looks of " + figure->m_name] = appearance(*figure);
  facts["looks"] = appearance(mainPlayer());
  const ZELMainPlayer& own = mainPlayer();
  realm::addFacts(facts, own.m_mainUserData);
  // These are set after addFacts, so they replace values it may have stored under the same names.
  facts["experience"] = std::to_string(own.m_exp);  // as the HUD shows it
  facts["life"] = std::to_string(own.m_hp);
  facts["mana"] = std::to_string(own.m_mp);
  facts["map"] = gameScene().m_mapFileName;
  const Vec2 cell = ownCell();
  facts["cell"] = textf("%d,%d", static_cast<int>(cell.x), static_cast<int>(cell.y));
  for (const auto& [id, item] : own.items()) realm::addFacts(facts, item);
  for (const auto& skill : own.skills())
    if (skill->level > 0) facts[textf("skill %u", skill->GetID())] = std::to_string(skill->level);
  facts["guild"] = g_myUnionName;
  facts["family"] = g_mySeptName;
  uint32_t ally = 0;
  CCountry::Singleton->GetAllyCountry(ally);
  facts["ally"] = std::to_string(ally);
  // A quest counts as "ready" or "running" only; one that is missing from the list gives no fact,
  // and so reads "nothing" in the comparison.
  for (const ZELTask::stTaskData& quest : const_cast<ZELMainPlayer&>(own).quests().tasks)
    facts[textf("quest %u", quest.id)] = quest.isReady() ? "ready" : "running";
  const OwnTeam& team = mainPlayer().team();
  facts["team's leader"] = std::to_string(team.leaderId);
  for (const stTeamMember& member : team.members) facts[textf("team-mate %u", member.tempId)] = "is one";
  return facts;
}

std::string appearance(const KNpc& figure) {
  const auto stall = figure.m_StrInfo.find(NpcText::kStall);
  return textf("level %d, guild '%s', stall '%s'%s%s", figure.m_Level, figure.m_TongName.c_str(),
               figure.m_IsStall && stall != figure.m_StrInfo.end() ? stall->second.c_str() : "",
               figure.m_Doing == Doing::kSit ? ", sits" : "", figure.m_RideHorse ? ", rides" : "");
}

// Slots are looked through from 1, and the player's own is skipped, as his looks are added without
// his name.
Facts knownOlderFacts() {
  Facts facts;
  for (int slot = 1; slot < kNpcSlots; ++slot)
    if (const KNpc& other = Npc[slot];
        other.m_Index > 0 && other.m_Kind == NpcKind::kPlayer && slot != ::Player[1].m_nNpcIndex)
      facts["looks of " + other.m_Name] = appearance(other);
  facts["looks"] = appearance(::Player[1].npc());
  const KPlayer& own = ::Player[1];
  const KNpc& figure = own.npc();
  // Money laid out in a trade is added to what he carries: with 700 in his bag and 300 offered,
  // "money" is 1000. "stored money" is the whole amount less the bag's, so with 5000 in all it is
  // 4300.
  const auto offer = static_cast<size_t>(infoOf(Place::OwnOffer)->room);  // in a trade
  const int offered = own.m_ItemList.m_Room[offer].m_nMoney;
  const std::pair<const char*, int64_t> values[] = {
      {"level", figure.m_Level},
      {"life", figure.m_CurrentLife},
      {"most life", figure.m_CurrentLifeMax},
      {"mana", figure.m_CurrentMana},
      {"most mana", figure.m_CurrentManaMax},
      {"stamina", figure.m_CurrentStamina},
      {"most stamina", figure.m_CurrentStaminaMax},
      {"experience", own.m_nExp},
      {"attribute points", own.m_nAttributePoint},
      {"skill points", own.m_nSkillPoint},
      {"strength", own.m_nStrength},
      {"dexterity", own.m_nDexterity},
      {"vitality", own.m_nVitality},
      {"energy", own.m_nEnergy},
      {"money", own.m_ItemList.GetEquipmentMoney() + offered},
      {"stored money", own.m_ItemList.GetMoneyAmount() - own.m_ItemList.GetEquipmentMoney()},
      {"Xu", own.m_ItemList.GetEquipmentXu()},
      {"leadership", own.m_nLeadExp},
      {"camp", figure.m_CurrentCamp},
      {"automatic play", AutoPlay::OpenAutoPlay() != 0},
      {"map", SubWorld->m_SubWorldID},
  };
  for (const auto& [name, value] : values) facts[name] = std::to_string(value);
  const POINT place = placeOf(figure);
  facts["place"] = textf("%d,%d", static_cast<int>(place.x), static_cast<int>(place.y));
  KItemList& items = ::Player[1].m_ItemList;
  // The list itself keeps the position between GetFirstItem and GetNextItem, so nothing in this
  // loop may start another walk through it. An entry with index 0 ends the walk just as null does.
  for (const ItemListEntry* entry = items.GetFirstItem(); entry && entry->nIdx; entry = items.GetNextItem()) {
    const KItem& item = Item[entry->nIdx];
    // Keyed by the server's number, so an item that is moved or worn down shows as one changed
    // fact, not as one lost and one gained.
    facts[textf("item %u", item.ServerId)] =
        textf("%d x %s at %d/%d,%d, +%d, wear %d, price %d", item.StackCount, item.Name.c_str(),
              entry->nPlace, entry->nX, entry->nY, item.EnhanceLevel, item.Durability, item.StallPrice);
  }
  facts["guild"] = own.m_cTong.GetTongName();
  // Without the flag, whatever g_Team[0] holds is ignored, captain and members alike.
  const bool inTeam = own.m_cTeam.m_nFlag != 0;
  facts["team's captain"] = inTeam ? g_Team[0].m_Captain.name : "";
  for (const KTeam::Member& member : g_Team[0].m_Member)
    if (inTeam && member.id >= 0) facts["team-mate " + member.name] = "is one";
  for (const RelationInfo& person : friendStore->m_brothers) facts["friend " + person.name] = "is one";
  for (const RelationInfo& person : friendStore->m_pks) facts["killer " + person.name] = "is one";
  for (const RelationInfo& person : friendStore->m_blackList) facts["blocked " + person.name] = "is one";
  constexpr int kMany = 50;  // more tasks than there are: the values of the others are 0
  // Each task takes kValuesOfTask values in a row, of which the first is its state and the second
  // its count. Task 3 thus starts at kFirstTaskValue + 3 * kValuesOfTask. A state of 0 gives no
  // fact.
  for (int task = 0; task < kMany; ++task)
    if (const int at = kFirstTaskValue + task * kValuesOfTask; own.m_cTask.GetSaveVal(at) != 0)
      facts[textf("task %d", task)] =
          textf("state %d, count %d", own.m_cTask.GetSaveVal(at), own.m_cTask.GetSaveVal(at + 1));
  return facts;
}

}  // namespace

Facts knownFacts() { return m_bIsPlayerInGame ? knownOlderFacts() : knownNewerFacts(); }

// While the line is lost, the client can't learn what has changed. Afterwards everything is compared anew.
void Comparison::look(const std::string& after) {
  // Clearing also forgets since when each fact differed, so a difference that outlasts the pause
  // starts again under the next action's name.
  if (!isInGame() || isServerSilent()) return m_open.clear();
  const bool isOlder = m_bIsPlayerInGame != 0;
  const std::string name = isOlder ? ::Player[1].npc().m_Name : mainPlayer().m_name;
  Facts wanted;
  try {
    wanted = realm::readFacts(m_player.tell((isOlder ? "older-facts " : "facts ") + name));
  } catch (const std::exception&) {
    return m_open.clear();  // the client doesn't know it yet
  }
  // From here on both sets are only adjusted, each step before the names are gathered below. An
  // adjustment made later would miss the comparison.
  Facts known = knownFacts();
  if (isOlder)
    forgetUnaskedRelations(wanted);
  else
    addRelations(known, wanted);
  constexpr int kUncorrected = 8;  // cells: the client leaves its character where he is
  // "place" is in the map's own units, hence the factor; "cell" below already counts cells.
  if (isOlder) allowSteps(known, wanted, "place", kUncorrected * map::kCell);
  constexpr int kCellsAhead = 4;                 // on a slow line
  if (!isOlder && mainPlayer().isDeadOrDying())  // who dies while he walks stays where his client has him
    allowSteps(known, wanted, "cell", kCellsAhead);

  // The client may remember figures that the realm has taken out of its sight.
  std::erase_if(known, [&](const auto& fact) {
    // This works in one direction only: a figure that the realm names and the client lacks remains
    // a difference.
    return fact.first.starts_with("looks of ") && !wanted.contains(fact.first);
  });

  // Who gets on or off his horse sees his maxima without the server's bonuses until it tells them.
  if (const std::string looks = valueIn(known, "looks"); std::exchange(m_looks, looks) != looks)
    m_watched.clear();
  // The names of both sides together, so that a fact known to just one of them is compared too.
  std::set<std::string> names;
  for (const Facts* facts : {&wanted, &known})
    for (const auto& [fact, value] : *facts) names.insert(fact);
  // A fact that neither side names any more, such as a figure that has left, can't be settled by
  // the loop below, so its entry goes here.
  std::erase_if(m_open, [&](const auto& entry) { return !names.contains(entry.first); });
  for (const std::string& fact : names) {
    const std::string client = valueIn(known, fact), server = valueIn(wanted, fact);
    // Called before the comparison and for equal values too, as a jump may lead back to the right
    // value.
    countJumps(fact, client, server);
    if (client == server) {
      m_open.erase(fact);
    } else {
      // try_emplace leaves an existing entry alone: if a fact differs after "a" and still after
      // "b", its cause stays "a".
      const auto [entry, isNew] = m_open.try_emplace(fact, Difference{.since = after});
      Difference& difference = entry->second;
      // Who walks is always ahead of the realm. On a slow line, the client is behind whatever goes on
      // changing.
      const bool mayDiffer = fact == "cell" || m_player.lineSeconds > 0;
      // When the realm's value has moved on since the last look, the difference counts as a new
      // one. If the realm's value stands still, the client has had time to catch up and the old
      // cause stays.
      if (!isNew && mayDiffer && difference.wanted != server) difference.since = after;
      difference.known = client;
      difference.wanted = server;
    }
  }
}

// A maximum that goes up and down though the realm's stays the same.
void Comparison::countJumps(const std::string& fact, const std::string& client, const std::string& server) {
  if (!fact.starts_with("most ")) return;
  // A new entry, or a changed value of the realm, starts the count at 0 with the client's present
  // value. While the realm stays at 500, a client that shows 500, 480, 500, 480, 500 has made 4
  // jumps.
  Watched& watched = m_watched[fact];
  if (watched.wanted != server) watched = {client, server, 0};
  if (watched.known != client) ++watched.jumps;
  watched.known = client;
}

std::vector<std::string> Comparison::differences() {
  const float end = m_player.seconds() + kPatience;
  // This label marks differences that began during the watch. It contains the end time to tell it
  // from the names of actions.
  const std::string now = "watching since " + std::to_string(end);
  const auto isOld = [&](const auto& entry) { return entry.second.since != now; };
  // Differences already open keep their cause; those found now for the first time get "the entry"
  // and count as old, so they must be settled within the time.
  look("the entry");
  // Ends early once no old difference is left. A fact that agreed at some look loses its entry,
  // and if it differs again it carries the new label and isn't reported.
  while (std::ranges::any_of(m_open, isOld) && m_player.seconds() < end) {
    m_player.input.wait(0);
    look(now);
  }
  std::vector<std::string> lines;
  for (const auto& [fact, difference] : m_open)
    if (isOld(*m_open.find(fact)))
      lines.push_back(fact + ": the client has " + difference.known + ", the realm " + difference.wanted +
                      ", since " + difference.since);
  constexpr int kMany = 4;
  // Jumps are reported even if both sides agree in the end. The counts come from all looks of this
  // object since the last change of looks, not just from this watch.
  for (const auto& [fact, watched] : m_watched)
    if (watched.jumps >= kMany)
      lines.push_back(fact + " jumps: the client had " + watched.known + " at last, the realm always " +
                      watched.wanted);
  return lines;
}

// In the older game a figure of his own is enough; in the newer one the scene must exist, hold the
// main player and not be on its way out.
bool isInGame() {
  const ZELGameScene* const scene = ZELGameScene::getInstance();
  return m_bIsPlayerInGame ? ::Player[1].hasNpc() : scene && !scene->isLeaving() && scene->m_mainPlayer;
}

void checkAgreement(Player& player) {
  // A fresh Comparison has no former actions, so whatever differs at once is reported as since
  // "the entry".
  const std::vector<std::string> all = Comparison(player).differences();
  for (const std::string& difference : all) player.check(difference, false);
  player.check("client and realm agree", all.empty());
}

}  // namespace tour
