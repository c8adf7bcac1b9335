/*
 * Brings the client of the older game into a wanted state: logged in, out in the field, beside a
 * figure or wounded. Taps and typing go to the client, while the `older-` commands go to the
 * realm, and after such a command a step mostly waits until the client's own NpcSet, Npc or
 * SubWorld shows the result. The steps about figures read those globals, so the world must be
 * entered first. A wait that runs out throws.
 */
#include "sandbox/tour/OlderSteps.h"

#include "older/windows/chat/ChatBar.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTemplates.h"

namespace tour::older {

void chooseServer(Player& player) {
  constexpr char kServer[] = "Trúc Xanh",
                 kRegion[] = "Miền Bắc";  // the plain edition asks for a region first
  player.tap(kStart);
  // Either text ends the wait, because the edition decides which comes first; only then does a
  // missing server mean that the region must be tapped.
  player.waitUntil("servers are listed", [&] { return player.sees(kServer) || player.sees(kRegion); });
  if (!player.sees(kServer)) player.tap(kRegion);
  player.tap(kServer);
  player.see(kLogIn);
}

void fillForm(Player& player, const std::string& account, const std::string& password) {
  player.fill("account", account);
  player.fill("password", password);
}

void logIn(Player& player, const std::string& account, const std::string& password) {
  chooseServer(player);
  fillForm(player, account, password);
  player.tap(kLogIn);
  player.see(kErase);
}
void enter(Player& player) {
  player.tap(kConfirm);
  player.see("FPS");
}

Launch inTown(void (*play)(Player&), const std::string& account, int player, bool alongside) {
  return {.play =
              [=](Player& input) {
                logIn(input, account);
                enter(input);
                play(input);
              },
          .player = player,
          .alongside = alongside,
          .game = Game::Older};
}

void say(Player& player, const std::string& line) {
  player.fill("chat line", line);
  // The text is compared after each tap, so an empty line would never count as sent and the wait
  // would run out.
  player.waitUntil("the line is sent", [&] {  // it stays in its field until the channels are open
    player.tap("send");
    return g_GameWorld->m_chatBar->input()->text() != line;
  });
  closeBoxes(player);
}

void closeBoxes(Player& player) {
  const Size screen = app().screen.visibleSize();
  player.waitUntil("no message is shown", [&] {
    if (!g_GameWorld->isOpen(slot::kMessageBox)) return true;
    player.tapAt({screen.width / 2, screen.height / 2});
    return false;
  });
}

void enterWorld(Player& player, const std::string& account) {
  chooseServer(player);
  fillForm(player, account, "demo");
  player.tap(kLogIn);
  player.tap(kConfirm);
  player.waitUntil("the world is shown",
                   [] { return m_bIsPlayerInGame && g_GameWorld && g_ScenePlace->isPaint(); });
}

Vec2 placeOfFigure(const std::string& name) {
  // Slot 0 means that nobody was found, here and in the other searches.
  const int slot = NpcSet->SearchName(name.c_str(), -1);
  if (!slot) throw std::runtime_error("nobody is called " + name);
  int x = 0, y = 0;
  Npc[slot].GetMpsPos(&x, &y);
  SubWorld->GetLocalPositionByMps(x, y, 0);
  // The y axis is turned over: in a window 600 high, y = 200 becomes 400.
  return g_GameWorld->toWorld({static_cast<float>(x), g_GameWorld->size().height - static_cast<float>(y)});
}

void tapFigure(Player& player, const std::string& name) {
  player.waitUntil(name + " is in sight", [&] { return NpcSet->SearchName(name.c_str(), -1) != 0; });
  constexpr float kHeartAboveFeet = 40;
  constexpr int kStillFrames = 12;  // the view follows the world's ticks, which are fewer than frames
  Vec2 place;
  int still = 0;
  player.waitUntil(name + " stands still", [&] {
    player.input.wait(1);
    const Vec2 before = std::exchange(place, placeOfFigure(name));
    // Counts checks in a row: a shift of 0.4 and 0.5 adds up to 0.9 and counts, while 1 or more
    // starts again from zero.
    still = std::abs(place.x - before.x) + std::abs(place.y - before.y) < 1 ? still + 1 : 0;
    return still >= kStillFrames;
  });
  place.y += kHeartAboveFeet;
  player.tapAt(place);
}

void comeTo(Player& player, const std::string& name) {
  // He is put 96 to the side, but up to 192 counts as near, so a small deviation doesn't have him
  // placed again.
  constexpr int kApart = 96;
  const auto isNear = [&] {
    const int slot = NpcSet->SearchName(name.c_str(), -1);
    return slot && NpcSet->GetDistance(::Player[1].m_nNpcIndex, slot) <= 2 * kApart;
  };
  player.waitUntil("the character is near " + name, [&] {
    int map = 0, x = 0, y = 0;
    std::sscanf(player.tell("older-where " + name).c_str(), "%d %d %d", &map, &x, &y);
    forgetTarget();  // else he would go back to whom he followed
    player.tell(textf("older-place %s %d %d %d", ::Player[1].npc().m_Name.c_str(), map, x + kApart, y));
    return player.holdsWithin(3, isNear);  // a step that was under way may lead him back
  });
}

void goToField(Player& player) {
  const realm::OlderPlace place = realm::olderPlaceOf(realm::kOlderField, {29, 62});
  player.tell(textf("older-place PhongVân %d %d %d", realm::kOlderField, place.x, place.y));
  player.waitUntil("the field is shown", [] { return SubWorld->m_SubWorldID == realm::kOlderField; });
}

// The realm answers with the new figure's id; the client learns of the figure later, hence the
// wait.
uint32_t spawnMonster(Player& player, int row, int dx, int dy) {
  const auto id =
      static_cast<uint32_t>(std::stoul(player.tell(textf("older-spawn PhongVân %d %d %d", row, dx, dy))));
  player.waitUntil("the monster appears", [id] { return isAlive(id); });
  return id;
}

uint32_t spawnBoar(Player& player, int dx, int dy) {
  return spawnMonster(player, realm::olderTemplate::kBoar, dx, dy);
}

// False also for a figure that the client doesn't show yet or any more, so it is no proof of
// death.
bool isAlive(uint32_t figure) {
  const int slot = NpcSet->SearchID(figure);
  return slot > 0 && Npc[slot].m_Doing != Doing::kDeath;
}

// The part is of the full life, not of what is left, and is rounded down: 15 percent of 250 takes
// 37. Doesn't wait for the client to show it.
void wound(Player& player, int percent) {
  const KNpc& own = ::Player[1].npc();
  player.tell(
      textf("older-wound %s %u %d", own.m_Name.c_str(), own.m_ID, own.m_CurrentLifeMax * percent / 100));
}

// The distance is awaited first, since the townsperson may be in sight before the own character
// stands beside him.
void visit(Player& player, const std::string& spot, const std::string& name) {
  player.tell("older-visit PhongVân " + spot);
  constexpr int kNear = 80;
  player.waitUntil("the character stands beside " + name, [&] {
    const int slot = NpcSet->SearchName(name.c_str(), -1);
    return slot && NpcSet->GetDistance(::Player[1].m_nNpcIndex, slot) <= kNear;
  });
  tapFigure(player, name);
}

}  // namespace tour::older
