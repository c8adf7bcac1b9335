// Automatic play in the older game: it fights, drinks, collects, throws away plain gear and returns to its
// place. Out of potions, it does its errands in town. With another client, it follows the captain of its
// team.
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Places.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/objects/KObjSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerTeam.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Switches on the automatic play of the older game and watches it fight, run errands in town and
// follow a captain. fight sets it up and leaves it running, and doErrands depends on that, so play
// calls them in this order. followCaptain and leadTeam are the two sides of one scenario, played
// by two clients at once. Amounts of items come partly from the realm and partly from the client's
// own item list, and they are compared with those noted before an errand.
constexpr char kHero[] = "PhongVân", kPartner[] = "ThiênVũ", kPotion[] = "Kim Sang dược";

constexpr int kShield = 20;

KNpc& own() { return ::Player[1].npc(); }

// These scenarios move between the field and the town, so false is taken to mean the town.
bool isInField() { return SubWorld->m_SubWorldID == realm::kOlderField; }

// Distance from the figure's origin, the place to which automatic play returns.
int fromAnchor() {
  int x = 0, y = 0;
  own().GetMpsPos(&x, &y);
  return KSubWorld::GetDistance(x, y, own().m_OriginX, own().m_OriginY);
}

// Asks the realm, not the client. The reply has to be a number, or stoi throws.
int owned(Player& player, const char* item) {  // in the bag
  return std::stoi(player.tell(textf("older-owned %s %s", kHero, item)));
}
int potions(Player& player) { return owned(player, "potion_life"); }

struct GearCount {
  int plain = 0, valuable = 0;
};
GearCount gearIn(Place place) {
  KItemList& items = ::Player[1].m_ItemList;
  GearCount count;
  // The list remembers where the walk stands, so another walk must not begin inside this one. It
  // ends at a null entry or at one whose item index is 0.
  for (const ItemListEntry* e = items.GetFirstItem(); e && e->nIdx; e = items.GetNextItem()) {
    const KItem& item = Item[e->nIdx];
    if (Place{e->nPlace} != place || item.Genre != ItemGenre::kEquipment) continue;
    ++(item.isPrecious() ? count.valuable : count.plain);
  }
  return count;
}

// Looked up at each call, so it's the armor worn at that moment.
const KItem& coat() { return Item[::Player[1].m_ItemList.m_EquipItem[static_cast<size_t>(Gear::Armor)]]; }

void setUp(Player& player) {
  player.tap("auto");
  player.tap("TPLifeCK");
  player.tap("TPDmgEqCK");  // worn gear alone is no reason to go
  player.tap("AIFullAutoCK");
  player.tap("AIBuyLifeCK");
  player.tap("KindBlood");
  player.checkpoint("the potions to buy", kPotion);
  player.tap(kPotion);
  player.checkpoint("what it does about life and in town", "Thiết lập thổ địa phù");
  player.tap("Chiến đấu");
  player.tap("SelMagic0");
  player.see(textf("choose skill %d", kShield));
  player.picture("the states to keep up");
  player.tap(textf("choose skill %d", kShield));
  player.tap("Nhặt đồ");
  player.tap("LocTrangBiCK");
  // With this limit any sword found counts as loot to throw away, which fight relies on.
  player.fill("Value85", "9999");  // no sword has so much life
  player.checkpoint("what it picks up", "Thiết lập lọc đồ");
  player.tap("Khác");
  player.tap("QuanhDiemCK");
  player.checkpoint("where it goes", "Thiết lập di chuyển tấn công");
  player.tap("Đóng lại");
}

void fight(Player& player) {
  older::enterWorld(player, "veteran");
  player.tell("freeze on");
  older::goToField(player);
  setUp(player);

  const int money = ::Player[1].m_ItemList.GetMoneyAmount();
  // The boars stand on different sides, so it has to turn to a new target after each kill.
  const uint32_t boars[] = {older::spawnBoar(player, 160, 30), older::spawnBoar(player, -190, 60),
                            older::spawnBoar(player, 60, -170)};
  player.tap("autoplay");
  player.checkSoon("it is on", [] { return __open_autoact && AutoPlay::OpenAutoPlay(); });
  player.checkSoon("it shields itself", [] { return own().IsNpcStateExist(kShield); });
  player.checkSoon("it finds a boar", [] { return own().m_TargetNpc > 0; });
  player.picture("it attacks by itself");
  player.checkSoon("it kills them all", [&] {
    return std::ranges::none_of(boars, [](uint32_t id) { return older::isAlive(id); });
  });
  player.checkSoon("it takes the money", [&] { return ::Player[1].m_ItemList.GetMoneyAmount() > money; });

  const int swords = owned(player, "sword");
  const int loot = std::stoi(player.tell(textf("older-loot %s 0 sword", kHero)));
  // Without this wait the check below could pass before the sword has even appeared, as its id
  // isn't found then either.
  player.waitUntil("the sword lies there", [&] { return ObjSet->FindID(loot) > 0; });
  // An unchanged number of swords shows that it threw away the one it found and kept the player's
  // own.
  player.checkSoon("it throws its loot away, and no sword of the player's",
                   [&] { return ObjSet->FindID(loot) == 0 && owned(player, "sword") == swords; });

  const int before = potions(player);
  older::wound(player, 55);
  player.checkSoon("it drinks", [&] { return potions(player) < before; });

  const realm::OlderPlace away = realm::olderPlaceOf(realm::kOlderField, {40, 62});
  player.tell(textf("older-place %s %d %d %d", kHero, away.map, away.x, away.y));
  // It must be seen away from its place first, or the next check could pass on the old position.
  player.waitUntil("it is somewhere else", [] { return fromAnchor() > 200; });
  player.checkSoon("it comes back", [] { return fromAnchor() < 64; });
}

void chooseErrands(Player& player) {
  player.tap("auto");
  player.tap("Nhặt đồ");
  // setUp switched this filter on, and a second tap switches it off, so the sword below is kept.
  // Automatic play must still be running to pick it up.
  player.tap("LocTrangBiCK");
  player.tap("Cơ bản");
  for (const char* errand : {"AIBanRacCK", "AISuaDoCK", "AICatDoCK"}) player.tap(errand);
  player.picture("more to do in town");
  player.tap("Đóng lại");
  const int swords = owned(player, "sword");
  player.tell(textf("older-loot %s 0 sword", kHero));
  player.waitUntil("it has picked up a sword", [&] { return owned(player, "sword") > swords; });
  // The gifts come after the find, so that the wait above counts only the sword picked up.
  for (const char* const gift : {"sword", "coat"}) player.tell(textf("older-give %s %s", kHero, gift));
  player.tell(textf("older-wear-out %s coat", kHero));
  player.waitUntil("the coat is worn out", [] { return coat().Durability <= 5; });
}

void doErrands(Player& player) {
  // Must be counted before chooseErrands adds the found sword and the gifts. With 2 plain pieces
  // at the start, junk is 3; if both gifts are plain, 5 are carried later, of which 3 are sold and
  // 2 stored.
  const int junk = gearIn(Place::Bag).plain + 1;  // what he had when he entered, and what it finds
  chooseErrands(player);
  const GearCount before = gearIn(Place::Storage), carried = gearIn(Place::Bag);
  player.tap("trangthai");  // the scroll doesn't work for the peaceful
  player.tap("pk-1");
  player.waitUntil("it has drunk all", [&] {
    // Wounds him only while he has more than 60 percent of his life, so that he keeps drinking
    // without being worn down to death. The wait also ends if he has already left for town.
    if (own().m_CurrentLife > own().m_CurrentLifeMax * 60 / 100) older::wound(player, 25);
    player.input.wait(0.5f);
    return !isInField() || potions(player) == 0;
  });
  player.checkSoon("it returns to town", [] { return !isInField(); });
  player.picture("in town by itself");
  // Storage must still be as before at this moment, which shows that selling comes before storing.
  player.checkSoon("it sells plain gear", [&] {
    return gearIn(Place::Bag).plain == carried.plain - junk && gearIn(Place::Storage).plain == before.plain;
  });
  player.checkSoon("it stores what is precious, and what he has been given", [&] {
    const GearCount stored = gearIn(Place::Storage);
    // The middle condition makes sure that a plain gift was carried at all; otherwise the last one
    // would hold with nothing plain stored.
    return stored.valuable == before.valuable + carried.valuable && carried.plain > junk &&
           stored.plain == before.plain + carried.plain - junk;
  });
  player.checkSoon("it has its coat repaired", [] { return coat().Durability == coat().GetMaxDurability(); });
  player.checkSoon("it buys potions", [&] { return potions(player) >= 10; });
  player.checkSoon("the groom brings it back", isInField);
  player.checkSoon("it is at its place again", [] { return fromAnchor() < 64; });
  player.picture("back in the field");
  player.tell(textf("older-kill %s", kHero));
  player.checkSoon("it returns to town after its death", [] { return !isInField(); });
  player.checkSoon("it comes back from there, too", [] { return isInField() && fromAnchor() < 64; });
  player.tap("autoplay");
  player.checkSoon("it is off", [] { return !__open_autoact && !AutoPlay::OpenAutoPlay(); });
}

void followCaptain(Player& player) {
  const auto place = [&](int column) {
    const realm::OlderPlace at = realm::olderPlaceOf(realm::kOlderField, {column, 62});
    player.tell(textf("older-place %s %d %d %d", kPartner, at.map, at.x, at.y));
  };
  player.tell("freeze on");
  // Both clients have to be in the world before the partner can be placed and invited.
  player.waitFor("older-entered", 2);
  older::goToField(player);
  place(36);
  player.waitUntil("the partner can be invited", [] {
    const std::vector<KUiPlayerItem> players = ::ask(query::PlayersToInvite{});
    return std::ranges::any_of(players,
                               [](const KUiPlayerItem& one) { return one.name == std::string(kPartner); });
  });
  player.tap("todoi");
  player.tap("refresh");
  player.tap(kPartner);
  player.tap("invite");
  // The captain isn't counted, so a team of two has 1 member here.
  player.waitUntil("the partner is a member", [] { return g_Team[0].m_nMemNum == 1; });
  player.tap(kPartner);
  player.tap("hand over");
  player.waitUntil("the partner leads", [] { return !::Player[1].m_cTeam.isCaptain(); });
  player.tap("close");

  player.tap("auto");
  player.tap("Khác");
  player.tap("DCNgauNhienCK");
  player.tap("TheoSauDTCK");
  player.tap("Đóng lại");
  player.tap("autoplay");
  player.checkSoon("it follows its captain", [] {
    const int captain = NpcSet->SearchName(kPartner, -1);
    // SearchName gives 0 while the captain isn't in sight, and that counts as not following.
    return captain && NpcSet->GetDistance(::Player[1].m_nNpcIndex, captain) <= 200;
  });
  player.picture("beside its captain");
  player.tap("todoi");
  player.tap("leave");
  player.checkpoint("a question before the team is left", "agree");
  player.tap("agree");
}

// The captain's side: accepts the invitation, then stays until the realm has counted the other's
// departure, so that the team lasts as long as it is needed.
void leadTeam(Player& player) {
  player.tap("mess");  // it blinks while questions wait
  player.see(kHero);
  player.tap("agree");
  player.waitFor("older-team-leave", 1);
}

void play(Player& player) {
  fight(player);
  doErrands(player);
}

// No inTown here, because fight enters the world by itself, as "veteran".
const Scenario kAutoPlay{645, "older-autoplay", {{.play = play, .game = Game::Older}}};
const Scenario kFollowing{
    646, "older-following", {older::inTown(followCaptain), older::inTown(leadTeam, "king", 2, true)}};

}  // namespace
}  // namespace tour
