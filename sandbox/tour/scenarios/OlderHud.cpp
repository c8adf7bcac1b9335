// The HUD of the older game: the stick, taps, the keys at its edges, the options; a lost connection; the end.
#include "older/windows/game/KgameWorld.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerMenuState.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/Globals.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Works the HUD by touches and reads most results from the client's own state, with pictures for
// what only the eye can judge. useHud tries the keys, the stick and the options, and leaves the
// options switched on and the character on horseback. remembers depends on that: it expects both
// to have outlasted a restart, and then deletes the settings, which ends at the login. reconnect
// is a scenario of its own, in which the connection drops during automatic play.
KPlayer& own() { return ::Player[1]; }

// Returns a copy, so a position kept by the caller stays put while the character walks on. These
// are places in the world, not on the screen.
Vec2 where() {
  int x = 0, y = 0;
  own().npc().GetMpsPos(&x, &y);
  return {static_cast<float>(x), static_cast<float>(y)};
}

void walk(Player& player) {
  // The finger goes down at x 200 and is dragged to 230 and then 270, so the stick points to the
  // right. From a start at x 1000 the wait ends once he is beyond 1100.
  const Vec2 start = where(), stick{200, 150};
  player.input.press(stick);
  player.input.drag(stick + Vec2{30, 0});
  player.input.drag(stick + Vec2{70, 0});
  player.waitUntil("the stick walks", [start] { return where().x > start.x + 100; });
  player.picture("the stick is held");
  player.input.lift();
  // Taken right after the finger is lifted, as the measure for the tap. The tap is left of the
  // middle of the screen, so x must fall by more than 60.
  const Vec2 stopped = where();
  player.tapAt({230, 300});  // where nobody walks
  player.checkSoon("a tap right after it walks on", [stopped] { return where().x < stopped.x - 60; });
}

void useKeys(Player& player) {
  // Remembered first, because the check asks for a change and not for a certain mode.
  const int mode = own().m_bRunMode;
  player.tap("dichay");
  player.checkSoon("walks instead of running", [mode] { return own().m_bRunMode != mode; });
  player.tap("trangthai");
  player.see("pk-2");
  player.picture("ways to treat other players");
  player.tap("pk-1");
  player.waitUntilGone("pk-1");
  player.tap("ngoi");
  player.checkSoon("sits", [] { return own().npc().m_Doing == Doing::kSit; });
  player.picture("sitting");
  // Sitting, riding and trading are each switched by one key. Tapping it a second time puts the
  // character back before the next key is tried.
  player.tap("ngoi");
  player.tap("horse");
  player.checkSoon("rides", [] { return own().npc().m_RideHorse != 0; });
  player.input.wait(0.2f);  // his look follows
  player.picture("riding");
  player.tap("horse");
  player.checkSoon("dismounts", [] { return own().npc().m_RideHorse == 0; });
  player.tap("giaodich");
  player.checkSoon("seeks a trade", [] { return own().npc().GetMenuState() == MenuState::kTradeOpen; });
  player.picture("seeks a trade");
  player.tap("giaodich");
  player.checkSoon("seeks none", [] { return own().npc().GetMenuState() != MenuState::kTradeOpen; });
  player.tap("baodanh");
  player.see("Đại hiệp có thể xem tại");
  player.tap("hide");
  player.waitUntilGone("nhanvat");
  // The same key hides and shows the others; "nhanvat" stands for them all here.
  player.tap("hide");
  player.see("nhanvat");
  player.tap("hangdong");
  player.see("ui/worldmap.png");
  const Vec2 middle{536, 300};
  player.input.press(middle);
  player.input.drag(middle + Vec2{60, 40});
  player.input.lift();
  player.picture("the map of the world is dragged");
  player.tap("close");
  player.waitUntilGone("ui/worldmap.png");
}

// Ties the text of a box to a pointer to its flag, so that one loop can tap the box by its text
// and read the flag from the options.
struct Option {
  const char* box;
  bool DisplayOptions::* value;
};
constexpr Option kOptions[] = {{"ẩn npc", &DisplayOptions::nIsHideNpc},
                               {"ẩn người chơi", &DisplayOptions::nIsHidePlayer},
                               {"ẩn tên nhân vật", &DisplayOptions::nIsHideName},
                               {"ẩn kỹ năng", &DisplayOptions::nIsHideMis},
                               {"ẩn nhà và cây", &DisplayOptions::nIsHideTreeAndBuilding},
                               {"Người chơi giống nhau", &DisplayOptions::nIsShowSamePlayer}};

// First shows each option by itself, then leaves them all switched on for remembers, together with
// a higher frame rate and a lower sound.
void changeOptions(Player& player) {
  for (const Option& option : kOptions) {
    player.tap("caidat");
    player.tap(option.box);
    player.tap("Đóng lại");
    player.waitUntilGone(option.box);
    player.input.wait(0.5f);
    player.picture(std::string("with ") + option.box);
    // The others are tapped again so that each picture differs by one option; the last stays as it
    // is. The comparison of addresses works because option is a reference into the array; a copy
    // would never match.
    if (&option == std::end(kOptions) - 1) break;
    player.tap("caidat");
    player.tap(option.box);
    player.tap("Đóng lại");
    player.waitUntilGone(option.box);
  }
  player.tap("caidat");
  // A tap switches a box either way, so those already on must be left alone. If all six began
  // switched off, five are tapped here and the sixth is still on from the loop above.
  for (const Option& option : kOptions)
    if (!((*options).*option.value)) player.tap(option.box);
  // Far enough to bring the limit above 65 frames and, for the sound, the volume below 0.4, which
  // remembers asks for after the restart.
  player.drag(player.placeOf("frames"), player.placeOf("frames") + engine::Vec2{60, 0});
  player.drag(player.placeOf("sound"), player.placeOf("sound") - engine::Vec2{40, 0});
  player.picture("options");
  player.check("the frame rate follows", options->_LimitFPS > 65);
  player.tap("Đóng lại");
}

void remembers(Player& player) {
  player.checkSoon("back on horseback", [] { return own().npc().m_RideHorse != 0; });
  player.input.wait(1);
  player.picture("options after a restart");
  bool all = options->_LimitFPS > 65 && options->_soundVolume < 0.4f;
  // One flag that was lost makes the result false for good, whatever the later ones say.
  for (const Option& option : kOptions) all = all && (*options).*option.value;
  player.check("all options last", all);
  player.tap("caidat");
  player.see("ẩn npc");
  player.picture("chosen options");
  // Has to be the last part, since deleting the settings leaves the world for the start screen.
  player.tap("Xóa các thiết đặt");
  player.checkpoint("a question before settings are deleted", "agree");
  player.tap("agree");
  player.see("Đã xóa các thiết đặt");
  player.closeBox();
  player.see(older::kStart);
  player.check("after the reset the login is shown", true);
}

void useHud(Player& player) {
  player.tell("freeze on");  // a tap on the ground must not meet a passer-by
  useKeys(player);
  walk(player);
  changeOptions(player);
  // useKeys left him on foot, and remembers expects him on horseback.
  player.tap("horse");
  player.waitUntil("rides again", [] { return own().npc().m_RideHorse != 0; });
  player.tap("giaotiep");
  player.checkpoint("speaks to the nearest townsperson", "Cáo từ");
}

void reconnect(Player& player) {
  player.tell("freeze on");
  older::goToField(player);
  const uint32_t id = older::spawnBoar(player, 60, 10);
  // The condition acts as well as asks: at each try it taps the key, gives the blow half a second
  // and looks the boar up again by its id. Index 0 means that there is no such boar any more,
  // which counts as success.
  player.waitUntil("he fights", [&] {
    player.tap("attack");
    player.input.wait(0.5f);
    const int boar = NpcSet->SearchID(id);
    return !boar || Npc[boar].m_CurrentLife < Npc[boar].m_CurrentLifeMax;  // one blow may kill it
  });
  player.tap("autoplay");
  player.waitUntil("he plays by himself", [] { return AutoPlay::OpenAutoPlay() != 0; });
  player.tell("drop");
  player.waitUntil("the connection is lost", [] { return g_GameWorld->relinkBox() != nullptr; });
  player.picture("connecting again");
  player.check("the world stays in sight", g_ScenePlace->isPaint());
  // The world stays painted while the connection is down, so isPaint alone would be true too
  // early; the box must be gone as well.
  player.waitUntil("in the game again", [] { return !g_GameWorld->relinkBox() && g_ScenePlace->isPaint(); });
  player.checkpoint("in the game again by himself", "FPS");
  // Nobody has tapped the key again, so automatic play must have survived the new connection.
  player.checkSoon("automatic play goes on", [] { return AutoPlay::OpenAutoPlay() != 0; });
  player.tap("caidat");
  player.tap("Đăng xuất");
  player.see(older::kStart);
  player.checkpoint("logged out", older::kStart);
}

const Scenario kHud{620, "older-hud", {older::inTown(useHud), older::inTown(remembers)}};
const Scenario kConnection{621, "older-connection", {older::inTown(reconnect)}};

}  // namespace
}  // namespace tour
