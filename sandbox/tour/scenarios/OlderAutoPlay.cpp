// Automatic play in the older game: it fights, drinks, collects, returns to its place, and does its errands
// in town when it has run out of potions.
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/tour/OlderSteps.h"
#include "world/autoplay/AutoPlay.h"
#include "world/figures/KNpc.h"
#include "world/map/KSubWorld.h"
#include "world/objects/KObjSet.h"
#include "world/player/KPlayer.h"
#include "world/shell/Globals.h"

namespace tour {
namespace {

constexpr char kHero[] = "PhongVân", kPotion[] = "Kim Sang dược";

constexpr int kShield = 20;

KNpc& own() { return ::Player[1].npc(); }

bool isInField() { return SubWorld->m_SubWorldID == realm::kOlderField; }

int fromAnchor() {
  int x = 0, y = 0;
  own().GetMpsPos(&x, &y);
  return KSubWorld::GetDistance(x, y, own().m_OriginX, own().m_OriginY);
}

int potions(Player& player) {
  return std::stoi(player.tell(std::string("older-owned ") + kHero + " potion_life"));
}

void setUp(Player& player) {
  player.tap("auto");
  player.tap("TPLifeCK");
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
  player.checkpoint("what it picks up", "Thiết lập lọc đồ");
  player.tap("Khác");
  player.tap("QuanhDiemCK");
  player.checkpoint("where it goes", "Thiết lập di chuyển tấn công");
  player.tap("Đóng lại");
}

void wound(Player& player, int percent) {
  player.tell(textf("older-wound %s %u %d", kHero, own().m_ID, own().m_CurrentLifeMax * percent / 100));
}

void fight(Player& player) {
  older::enterWorld(player, "veteran");
  player.tell("freeze on");
  older::goToField(player);
  setUp(player);

  const int money = ::Player[1].m_ItemList.GetMoneyAmount();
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
  player.checkSoon("it takes the money",
                   [&] { return ::Player[1].m_ItemList.GetMoneyAmount() > money && !ObjSet->GetNextIdx(0); });

  const int before = potions(player);
  wound(player, 55);
  player.checkSoon("it drinks", [&] { return potions(player) < before; });

  const realm::OlderPlace away = realm::olderPlaceOf(realm::kOlderField, {40, 62});
  player.tell(textf("older-place %s %d %d %d", kHero, away.map, away.x, away.y));
  player.waitUntil("it is somewhere else", [] { return fromAnchor() > 200; });
  player.checkSoon("it comes back", [] { return fromAnchor() < 64; });
}

void doErrands(Player& player) {
  player.tap("trangthai");  // the scroll doesn't work for the peaceful
  player.tap("pk-1");
  player.waitUntil("it has drunk all", [&] {
    if (own().m_CurrentLife > own().m_CurrentLifeMax * 60 / 100) wound(player, 25);
    player.input.wait(0.5f);
    return !isInField() || potions(player) == 0;
  });
  player.checkSoon("it returns to town", [] { return !isInField(); });
  player.picture("in town by itself");
  player.checkSoon("it buys potions", [&] { return potions(player) >= 10; });
  player.checkSoon("the groom brings it back", isInField);
  player.checkSoon("it is at its place again", [] { return fromAnchor() < 64; });
  player.picture("back in the field");
  player.tap("autoplay");
  player.checkSoon("it is off", [] { return !__open_autoact && !AutoPlay::OpenAutoPlay(); });
}

void play(Player& player) {
  fight(player);
  doErrands(player);
}

const Scenario kAutoPlay{645, "older-autoplay", {{.play = play, .game = Game::Older}}};

}  // namespace
}  // namespace tour
