// Fighting, looting, dying, riding and gathering in the east field; and two real clients that meet there.
#include "gui/hud/HudControls.h"
#include "gui/hud/ZELGuiMain.h"
#include "protocol/ItemRecord.h"
#include "protocol/Skills.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Comparison.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

constexpr char kHero[] = "LạcHà", kRival[] = "BạchVân";
constexpr int kRow = 63;  // the road through the field

// The map alone would not do as a sign of arrival, since it may already be the field. The x of the
// cell shows that the move itself has reached the client; y is the same for all callers.
void goToField(Player& player, int x) {
  player.tell("freeze on");
  tellAbout(player, "place", textf("%s %d %d", realm::kEastField, x, kRow));
  player.waitUntil("the field is shown", [&] {
    return gameScene().m_mapFileName == realm::kEastField && gameScene().isMapShown() &&
           ownCell().x == static_cast<float>(x);
  });
}

// Returns the temp id, once the client shows the figure.
uint32_t spawn(Player& player, uint32_t npcId, int dx, int dy) {
  // The realm answers with the new figure's temp id as text, and std::stoul throws if the answer
  // is not a number. The offsets count from the player's cell: from x 28, a dx of 3 gives 31.
  const auto id =
      static_cast<uint32_t>(std::stoul(tellAbout(player, "spawn", textf("%u %d %d", npcId, dx, dy))));
  // The figure must have its sprite too, because callers tap it or take pictures of it straight
  // away.
  player.waitUntil("the figure appears", [&] {
    const ZELEntity* figure = gameScene().FindCharacterByID(id);
    return figure && figure->bodySprite();
  });
  return id;
}

// A number over a figure is a child label that starts with a digit. "57" counts, while "Lợn rừng
// (Lv.3)" does not, although it contains a 3. The test for empty text comes before front(), which
// needs a character to return.
bool showsNumber(const ZELEntity* figure) {
  return figure && std::ranges::any_of(figure->children(), [](const Node* child) {
           const auto* label = dynamic_cast<const Label*>(child);
           return label && !label->text().empty() && std::isdigit(label->text().front());
         });
}

// Looks the figure up again on each poll, so one that is not there yet or has gone reads as
// showing no number. The picture follows at once, while the number is still up.
void waitForNumber(Player& player, const std::string& name, uint32_t tempId) {
  player.checkSoon(name, [&] { return showsNumber(gameScene().FindCharacterByID(tempId)); });
  player.picture(name);
}

// A figure that the client no longer has counts as down, because the body may be removed before
// the check gets to see it.
bool isDown(uint32_t tempId) {
  const ZELEntity* figure = gameScene().FindCharacterByID(tempId);
  return !figure || figure->m_dead;
}

bool owns(uint32_t baseId) {
  return std::ranges::any_of(mainPlayer().items(),
                             [&](const auto& entry) { return entry.second.baseId == baseId; });
}

// Waits out the cooldown, then for one cast more than were counted before the tap. Nothing
// compares the key with the skill: the caller has to name the key that the skill sits on.
void useKey(Player& player, const std::string& key, uint32_t skill) {
  const int casts = player.count("cast");
  player.waitUntil("the skill is ready", [&] { return mainPlayer().isSkillReady(skill); });
  player.tap(key);
  player.waitFor("cast", casts + 1);
}

void beginner(Player& player) {
  goToField(player, 28);
  player.tap("LenNgua");
  player.checkSoon("too young to ride", [&] { return player.sees("Bạn chưa đạt cấp 30"); });
  const uint32_t boar = spawn(player, realm::npc::Boar, 3, 0);
  player.checkpoint("a boar", "Lợn rừng (Lv.3)");
  tapFigure(player, "Lợn rừng");
  waitForNumber(player, "the plain attack", boar);
  // The boar was placed at 28 + 3 = 31, so an attacker who has walked up to it stands at 30, one
  // cell short.
  player.check("it walked up to the boar", ownCell().x == 30);

  // The boar strikes only while the freeze is off. It is lifted just long enough for a first
  // wound, and the kill below comes from the attack begun by the earlier tap.
  player.tell("freeze off");
  player.checkSoon("the boar fights back", [] { return mainPlayer().m_hp < mainPlayer().m_maxHp; });
  player.tell("freeze on");
  player.checkpoint("the kill", "Kinh nghiệm +");
  player.check("the boar is down", isDown(boar));

  player.checkpoint("loot", "Nanh lợn");
  tapFigure(player, "Nanh lợn rừng");
  player.checkSoon("picked up", [] { return owns(realm::item::BoarTusk); });
  player.checkpoint("the line about the loot", "Bạn nhận được vật phẩm");

  // The old level is kept because the check asks for a rise of any size, not for a particular
  // level.
  const uint32_t level = mainPlayer().level();
  tellAbout(player, "experience", "400");
  player.see("Chúc mừng bạn đã thăng lên cấp");
  player.input.wait(0.4f);
  player.picture("a new level");
  player.check("the level rose", mainPlayer().level() > level);

  tellAbout(player, "kill");
  player.checkpoint("defeated", "Bạn đã bị đánh bại");
  player.check("it lies on the ground", mainPlayer().m_action == ZELEntityAction::Death);
  player.tap("Về thành");
  // The town's map, the end of the death state and the health can reach the client one after
  // another, so the three are polled as one condition.
  player.checkSoon("alive in town", [] {
    return gameScene().m_mapFileName == realm::kTown && !mainPlayer().isDeadOrDying() &&
           mainPlayer().m_hp > 0;
  });
}

// The staff comes first, as the fire palm needs a weapon that fits it. The bull has to live
// through this function, because blows uses the same figure next.
void skills(Player& player, uint32_t bull) {
  tellAbout(player, "wear", std::to_string(realm::item::Staff));
  player.waitUntil("he holds the staff", [] { return mainPlayer().holdsWeaponFor(realm::skill::FirePalm); });
  useKey(player, "SkillBtn2", realm::skill::FirePalm);
  player.picture("a fire palm");
  waitForNumber(player, "its hit", bull);
  useKey(player, "SkillBtn4", realm::skill::Thunder);
  // The index starts at 0, so SkillBtn4 is read as key 3.
  player.waitUntil("the thunder is cast",
                   [] { return gameScene().m_hud->controls().skillKeys.cooldownPercent(3) > 0; });
  player.picture("thunder");
  // A bare tap, not useKey, which would wait until the skill is ready again and so miss the
  // refusal.
  player.tap("SkillBtn4");
  player.checkSoon("the skill is cooling down", [&] { return player.sees("Kỹ năng đang hồi chiêu!"); });

  player.tap("AttackBtn");
  player.checkSoon("the attack key", [] { return mainPlayer().m_repeatAttackSkill == kSkillPlainAttack; });

  walkTo(player, 27, kRow);  // a tap on the ground ends the attack
  player.check("the attack has ended", !mainPlayer().m_repeatAttack);
  useKey(player, "SkillBtn5", realm::skill::GoldenBell);
  player.checkSoon("a buff", [] { return mainPlayer().getStateRemainSec(realm::buff::Shielded) > 0; });
  player.input.wait(0.8f);
  player.picture("a buff");
}

// The realm is told which outcome the blow has, so rare ones need not be waited for. Each pair
// joins the word of the order to the text shown over the fight. The picture after the loop shows
// the last of them.
void blows(Player& player, uint32_t bull) {
  constexpr std::pair<const char*, const char*> kBlows[] = {
      {"miss", "Trượt"}, {"dodge", "Né tránh"}, {"divine", "Thần thánh nhất kích"}};
  for (const auto& blow : kBlows) {
    tellAbout(player, "hit", textf("%u %s", bull, blow.first));
    player.checkSoon(std::string("a blow: ") + blow.first, [&] { return player.sees(blow.second); });
  }
  player.picture("a divine strike");
}

void ridingAndGathering(Player& player) {
  // Measured before the horse is given, as the later check compares the riding speed with it.
  const float onFoot = mainPlayer().getMoveSpeed();
  tellAbout(player, "mount", std::to_string(realm::npc::Horse));
  tellAbout(player, "state", textf("%u on", State::HorseFootEffect));
  player.tap("LenNgua");
  player.checkSoon("riding", [] { return mainPlayer().m_riding; });
  player.checkSoon("its hooves glow", [] {
    // The glow is recognised by a child sprite drawn with additive blending.
    return std::ranges::any_of(mainPlayer().children(), [](const Node* child) {
      const auto* part = dynamic_cast<const Sprite*>(child);
      return part && part->blend() == kAdd;
    });
  });
  player.tap("AttackBtn");
  player.checkSoon("no fighting from a pack horse", [&] { return player.sees("không phải chiến mã"); });
  // The speed and the picture are taken on the way, after 0.2 seconds, so the tap does not wait
  // for the arrival. The end of the ride is awaited further down.
  tapCell(player, 25, kRow + 2);
  player.input.wait(0.2f);
  player.check("riding is faster", mainPlayer().getMoveSpeed() > onFoot);
  player.picture("riding");
  player.waitUntil("the ride ends", [] { return mainPlayer().isStandingStill(); });

  // Spawned only when the ride has ended, since its place is counted from where the player stands.
  // The first tap, from the saddle, has to be refused; the same plant is gathered after
  // dismounting.
  const uint32_t herb = spawn(player, realm::npc::GinsengPlant, -1, -1);
  tapFigure(player, "Bụi nhân sâm");
  player.checkpoint("no gathering from the saddle", "Không thể hái");
  player.tap("LenNgua");
  player.checkSoon("on foot again", [] { return !mainPlayer().m_riding && mainPlayer().isStandingStill(); });

  // Asks the realm for the amount on every call, unlike owns, which reads the client's own items.
  const auto owned = [&] {
    return std::stoi(tellAbout(player, "owned", std::to_string(realm::item::Ginseng)));
  };
  const int before = owned();
  tapFigure(player, "Bụi nhân sâm");
  player.checkpoint("gathering", "Đang thu thập");
  // The order of the two tests matters: the realm is asked for the count only after the plant has
  // gone.
  player.checkSoon("the herb is gathered", [&] { return isDown(herb) && owned() > before; });
  player.checkSoon("it stands up", [] { return mainPlayer().m_action == ZELEntityAction::Stand; });

  const int level = mainPlayer().level();
  // 29 is the highest level at which riding is still refused. The old level is put back
  // afterwards, so that marks runs with the character as he was.
  tellAbout(player, "level", "29");
  player.waitUntil("the level is 29", [] { return mainPlayer().level() == 29; });
  player.tap("LenNgua");
  player.checkSoon("no riding below level 30", [&] { return player.sees("Bạn chưa đạt cấp 30"); });
  tellAbout(player, "level", std::to_string(level));
  player.waitUntil("the level is back", [&] { return static_cast<int>(mainPlayer().level()) == level; });
}

void marks(Player& player) {
  // The marks are consecutive and begin at level 1, so VipFirst + 4 stands for level 5, which is
  // checked below.
  tellAbout(player, "state", textf("%u on", State::VipFirst + 4));
  tellAbout(player, "state", textf("%u on", State::Stall));
  player.checkpoint("marks above the head", "Gian hàng của");
  player.check("the VIP level", mainPlayer().vipLevel() == 5);
  spawn(player, realm::npc::Wolf, 2, 0);
  tapFigure(player, "Sói xám");
  player.checkSoon("no fighting beside the stall", [&] { return player.sees("khi đang bày bán"); });

  // The stall is taken away before the bath starts, so the picture shows the bath alone.
  tellAbout(player, "state", textf("%u off", State::Stall));
  tellAbout(player, "state", textf("%u on", State::Spa));
  // The state flag alone could be set before the figure is drawn; the sprite is required so that
  // the picture has something to show.
  player.checkSoon("the bath", [] { return mainPlayer().m_state578On && mainPlayer().bodySprite(); });
  player.picture("the bath");
}

void veteran(Player& player) {
  goToField(player, 28);
  const uint32_t bull = spawn(player, realm::npc::BullKing, 4, -1);
  skills(player, bull);
  blows(player, bull);
  ridingAndGathering(player);
  marks(player);
}

// The beginner has to start below level 30, as his first check is the refusal to ride. The veteran
// plays as the second player, under the rival's name.
const Scenario kFight{
    42, "fight", {inGame(beginner, {.preset = "beginner"}), inGame(veteran, {.name = kRival, .player = 2})}};

// ---- Two clients. Each takes its next step when it sees the other's last one.

const ZELEntity* figureOf(const char* name) { return gameScene().FindCharacterByName(name); }

// The other figure has to stand still on the very cell, so one that is merely passing over it is
// not taken for an arrival. This is how one client learns that the other has finished its step.
void seeAt(Player& player, const std::string& checkpoint, const char* name, Vec2 cell) {
  player.checkSoon(checkpoint, [&] {
    const ZELEntity* other = figureOf(name);
    return other && other->isStandingStill() && other->getMapGrid() == cell;
  });
}

void waitForOtherClient(Player& player, const char* name) {
  // Waits for two clients in play, counted together, so neither starts acting while the other is
  // still loading.
  player.waitUntil("both clients play", [&] { return player.count("playing") == 2; });
  nearestFigure(player, name);
}

// The first tap opens the list by the label of the present mode, so the character must still be in
// the peaceful one; a second call in the same client would not find it. The new mode is awaited
// before the tap on the figure, so that the tap means an attack.
void attack(Player& player, const char* name) {
  player.tap("Hòa bình");
  player.tap("Toàn thể");
  player.waitUntil("the PK mode changes",
                   [] { return mainPlayer().pkMode() == static_cast<int>(PkAttackMode::All); });
  tapFigure(player, name);
}

bool isHurt() { return mainPlayer().m_hp < mainPlayer().m_maxHp; }

// The two scripts interlock. This one stands at x 26 and the rival at 31; the hero walks to 28,
// which the rival waits for before walking to 30, which the hero waits for in turn. A cell changed
// here must be changed in rival as well, or both clients would wait for each other.
void hero(Player& player) {
  goToField(player, 26);
  waitForOtherClient(player, kRival);
  seeAt(player, "the rival has come", kRival, {31, kRow});
  walkTo(player, 28, kRow - 1);
  seeAt(player, "sees the rival walk", kRival, {30, kRow - 1});
  player.picture("two players");

  attack(player, kRival);
  // The rival's figure is used without a test, which holds because seeAt has just found it there.
  waitForNumber(player, "hits the rival", figureOf(kRival)->m_tempId);
  player.checkSoon("is hit back", isHurt);
  // Given after the hit from the rival, so that he has had his turn. The order decides the fight,
  // whatever damage the blows have done.
  player.tell(std::string("kill ") + kRival);
  player.checkSoon("sees the rival fall",
                   [] { return figureOf(kRival)->m_action == ZELEntityAction::Death; });
  player.input.wait(1);
  player.picture("the rival is down");
  player.checkSoon("sees the rival leave", [] { return !figureOf(kRival); });
}

// Answers the hero step by step. The return to town becomes possible when the hero's script has
// had this character killed, and leaving is in turn what the hero's last check waits for.
void rival(Player& player) {
  goToField(player, 31);
  waitForOtherClient(player, kHero);
  seeAt(player, "sees the hero walk", kHero, {28, kRow - 1});
  walkTo(player, 30, kRow - 1);

  player.checkSoon("sees the hero strike", [] { return figureOf(kHero)->isAttackAnimPlaying(); });
  waitForNumber(player, "is hit by the hero", mainPlayer().m_tempId);
  attack(player, kHero);
  player.tap("Về thành");
  player.checkSoon("is back in town", [] { return gameScene().m_mapFileName == realm::kTown; });
  checkAgreement(player);
}

// The second client runs alongside the first, not after it. Run one after the other, the first
// would stop at waitForOtherClient, as no second client would be playing.
const Scenario kTwoPlayers{
    43,
    "two-players",
    {inGame(hero, {.name = kHero}), inGame(rival, {.name = kRival, .player = 2, .alongside = true})}};

}  // namespace
}  // namespace tour
