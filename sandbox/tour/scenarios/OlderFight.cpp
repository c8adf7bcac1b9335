// Fighting in the older game: attacks, skills and states, skill points, loot, and automatic play.
#include "legacy/draw/DirectDrawing.h"
#include "legacy/game/KgameWorld.h"
#include "sandbox/tour/OlderSteps.h"
#include "world/autoplay/AutoPlay.h"
#include "world/figures/KNpc.h"
#include "world/figures/KNpcSet.h"
#include "world/map/KSubWorld.h"
#include "world/objects/KObj.h"
#include "world/objects/KObjSet.h"
#include "world/player/KPlayer.h"
#include "world/shell/Globals.h"

namespace tour {
namespace {

constexpr char kHero[] = "PhongVân";
constexpr int kFire = 11;

KNpc& own() { return ::Player[1].npc(); }

KNpc& spawn(Player& player, int dx, int dy) {
  return Npc[NpcSet->SearchID(older::spawnBoar(player, dx, dy))];
}

bool isDead(const KNpc& npc) { return npc.m_Index < 1 || npc.m_Doing == Doing::kDeath; }
bool isHurt(const KNpc& npc) { return isDead(npc) || npc.m_CurrentLife < npc.m_CurrentLifeMax; }

template <class Thing>
void tapThing(Player& player, const Thing& thing, float above) {
  int x = 0, y = 0;
  thing.GetMpsPos(&x, &y);
  player.tapAt(g_GameWorld->toWorld(screenPoint({x, y, 0}) + engine::Vec2{0, above}));
}

void attack(Player& player) {
  older::goToField(player);
  KNpc& boar = spawn(player, 90, 20);
  tapThing(player, boar, 20);
  player.checkSoon("a tap chooses the boar", [&] { return own().m_TargetNpc == boar.m_Index; });
  player.tap("attack");
  player.checkSoon("the boar is hurt", [&] { return isHurt(boar); });
  player.picture("attack");
  player.waitUntil("the boar dies", [&] {
    if (isDead(boar)) return true;
    player.tap("attack");
    player.input.wait(0.3f);
    return isDead(boar);
  });
}

void collect(Player& player) {
  player.tell(textf("older-loot %s 250", kHero));
  player.waitUntil("it lies on the ground", [] { return ObjSet->GetNextIdx(0) > 0; });
  player.input.wait(1);
  player.picture("loot");
  const int slot = ObjSet->GetNextIdx(0);
  const int money = ::Player[1].m_ItemList.GetMoneyAmount();
  tapThing(player, Object_[slot], 4);
  player.checkSoon("the money is in the bag",
                   [money] { return ::Player[1].m_ItemList.GetMoneyAmount() > money; });
}

void skills(Player& player) {
  player.tap("vocong");
  player.checkpoint("skills", "Liệt hỏa chưởng");
  player.tap("Liệt hỏa chưởng");
  player.checkpoint("a skill's description", "Quả cầu lửa");
  player.tap("extra");  // onto a skill key
  const int before = own().m_SkillList.GetLevel(kFire);
  player.tap("add point");
  player.checkSoon("a point makes it stronger",
                   [before] { return own().m_SkillList.GetLevel(kFire) > before; });
  player.picture("the next level");
  player.tapAt({10, 300});  // closes the description
  player.tap("close");

  KNpc& boar = spawn(player, 150, 40);
  tapThing(player, boar, 20);
  player.tap(textf("skill-%d", kFire));
  player.checkSoon("fire hurts the boar", [&] { return isHurt(boar); });
  player.picture("fire");
  player.tell(textf("older-wound %s %u 1000", kHero, boar.m_ID));
}

void automatic(Player& player) {
  player.tap("auto");
  player.checkpoint("automatic play", "Thiết lập hồi phục");
  player.tap("Chiến đấu");
  player.checkpoint("how it fights", "Thiết lập tự đánh");
  player.fill("RadiusEdit", "640");
  player.tap("Đóng lại");
  KNpc& boar = spawn(player, -200, 60);
  player.tap("autoplay");
  player.checkSoon("it kills the boar by itself", [&] { return isDead(boar); });
  player.picture("it fights by itself");
  player.tap("autoplay");
}

void fight(Player& player) {
  older::enterWorld(player, "veteran");
  player.tell("freeze on");
  attack(player);
  collect(player);
  skills(player);
  automatic(player);
}

void remembers(Player& player) {
  older::enterWorld(player, "veteran");
  player.tap("auto");
  player.tap("Chiến đấu");
  player.check("options last", autoOptions->number(Auto::RadiusEdit) == 640);
  player.checkpoint("after a restart", "640");
}

const Scenario kFight{
    640, "older-fight", {{.play = fight, .game = Game::Older}, {.play = remembers, .game = Game::Older}}};

}  // namespace
}  // namespace tour
