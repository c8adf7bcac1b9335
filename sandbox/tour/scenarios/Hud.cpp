// The HUD in three window shapes, the player menu, and the world map.
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HudControls.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/hud/ZELGuiState.h"
#include "gui/hud/maps/ZELGuiMaxMap.h"
#include "gui/windows/character/ZELGuiCharacterProperty.h"
#include "model/social/OwnTeam.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

// Tries the HUD, the player menu, the team display and the world map by touching them as a player
// would, then reading the controls and the game scene. showEverything fills the HUD and leaves a
// player selected, and the three functions for the window shapes build on that state. The world
// map is tested on its own, from the search for an NPC to a flight to another map. Orders to the
// realm set the stage, and since their effects arrive later, most results are awaited.
ZELGuiMaxMap& openWorldMap(Player& player) {
  player.tapAt(gameScene().find("MiniMap")->parent()->toWorld({}));
  player.see("Bản đồ thế giới");
  // The lookup gives null for a window that isn't open, so it has to come after the wait for the
  // title.
  return *ZELGameGuiManager::getInstance()->window<ZELGuiMaxMap>();
}

void showEverything(Player& player) {
  player.tell("freeze on");
  player.tell(textf("place BạchLiên %s 41 56", realm::kTown));
  // A skill key would aim at this foreigner before any monster.
  player.tell(textf("place HắcPhong %s", realm::kEastField));
  player.waitUntil("the foreigner has left", [] { return !gameScene().FindCharacterByName("HắcPhong"); });
  // Three states here and two for the target below give the row sizes 3 and 2 that are checked at
  // the end.
  for (const char* buff : {"3 90", "4 45", "5 600"}) tellAbout(player, "state", buff);
  tellAbout(player, "hp", "2900 500");
  tellAbout(player, "quest", "3");
  tellAbout(player, "quest-clock", "3 95");
  player.see(" phút ");
  player.see("MailNotice");
  player.tap("NextPlayer");
  player.see("Theo sau");
  // The target's name is read from the scene, because the NextPlayer key decides who is selected.
  // The blank at the start of each string separates the name from the state.
  for (const char* buff : {" 1 on", " 2 on"})
    player.tell("state " + gameScene().getSelectedTarget()->m_name + buff);
  const auto& rows = *gameScene().find<ZELGuiState>("ZELGuiState");
  player.checkSoon("both rows of buffs",
                   [&] { return rows.playerRow().size() == 3 && rows.targetRow().size() == 2; });
}

// Needs a selected player, as showEverything leaves one, and ends without a target.
void follow(Player& player) {
  player.tap("Theo sau");
  player.see("Đang theo sau ");
  player.tap("Dừng theo");
  player.see("Đã dừng theo sau.");
  player.tapAt(gameScene().find("CloseTarget")->toWorld({}));
  player.checkSoon("the close box drops the target", [] { return !gameScene().getSelectedTarget(); });
}

void moving(Player& player) {
  const float startRow = ownCell().y;
  const Vec2 stick = gameScene().m_hud->child("JoystickBg")->position();
  player.input.press(stick);
  // Screen y grows upwards while cell rows grow southwards, so pulling the stick down by 60 must
  // raise the row: from row 56, the check passes at 58. The finger stays down until then, since
  // lifting it ends the walk.
  player.input.drag(stick - Vec2{0, 60});
  player.checkSoon("the joystick walks south", [&] { return ownCell().y >= startRow + 2; });
  player.input.lift();
  // The key for sitting is tried only once the walk has ended.
  player.waitUntil("the character stands", [] { return mainPlayer().isStandingStill(); });

  player.tap("ChucNangNgoi");
  player.see("UI/zel_icons/dung.png");
  player.check("the character sits", mainPlayer().m_action == ZELEntityAction::Sit);
}

void fighting(Player& player) {
  player.tap("ShowHideGroup");
  player.tap("ShowHideGroup_top");
  player.waitUntilGone("PhucloiVIP");
  // There must be no target at this point, or the attack key would strike instead of complaining.
  player.tap("AttackBtn");
  player.see("Không có mục tiêu");
  tellAbout(player, "spawn", textf("%u 1 0", realm::npc::Boar));
  // The address is kept to compare identities: another boar with the same name wouldn't pass.
  const ZELEntity* boar = &nearestFigure(player, "Lợn rừng");
  player.tap("NextMonster");
  player.checkSoon("the key selects the monster", [&] { return gameScene().getSelectedTarget() == boar; });
  // The message of the strike below could be missed at the checkpoint if center messages weren't
  // allowed yet.
  player.waitUntil("center messages are shown",
                   [] { return gameScene().m_hud->controls().centerMessages.isAllowed(); });
  tellAbout(player, "divine-strike", "");
  player.tap("SkillBtn3");
  // Keys are counted from 0 here but from 1 in their names, so SkillBtn3 is key 2.
  player.checkSoon("the skill key cools down",
                   [] { return gameScene().m_hud->controls().skillKeys.cooldownPercent(2) > 0; });
  player.checkpoint("cooldown, center message and item cells", "Thần thánh nhất kích");
  // A tap that starts the cooldown brings no refusal, but a later one does, so the key is tapped
  // until the message shows.
  player.waitUntil("a key that cools down refuses", [&] {
    if (player.sees("Kỹ năng đang hồi chiêu!")) return true;
    player.tap("SkillBtn5");
    return false;
  });

  player.tap("PkMode");
  player.checkpoint("PK modes", "Toàn thể");
  player.tap("Toàn thể");
  player.checkSoon("the PK mode changes", [] { return mainPlayer().pkMode() == 1; });

  // Items may have been used before, so the wait is for one more than the present count.
  const int used = player.count("use-item");
  player.tap("ItemShortcut1");
  player.waitFor("use-item", used + 1);
  player.tap("StatPoints");
  player.checkSoon("the button for free points opens the character window", [] {
    return ZELGameGuiManager::getInstance()->window<ZELGuiCharacterProperty>() != nullptr;
  });
}

// The order matters: follow uses the target that showEverything selected and drops it, and
// fighting begins by attacking without one.
void controls(Player& player) {
  showEverything(player);
  player.checkpoint("HUD at 16 by 9", "Lợn rừng phá ruộng");
  follow(player);
  moving(player);
  fighting(player);
}

// Selects the figure directly instead of by a tap, then opens its menu. The figure has to be known
// to the scene already.
void chooseFromMenu(Player& player, const std::string& name, const std::string& entry) {
  gameScene().selectEntityAsTarget(&nearestFigure(player, name));
  player.tap("Thông tin");
  player.tap(entry);
}

void playerMenu(Player& player) {
  showEverything(player);
  player.checkpoint("HUD at 16 by 10", "Lợn rừng phá ruộng");
  chooseFromMenu(player, "BạchLiên", "Thêm hảo hữu");
  player.waitFor("relation", 1);
  chooseFromMenu(player, realm::kPartnerName, "Chat riêng");
  player.checkpoint("a private chat from the player menu", "Gửi");
  ZELGameGuiManager::getInstance()->showChatPanel(false);
  chooseFromMenu(player, realm::kPartnerName, "Giao dịch");
  player.checkSoon("a trade from the player menu", [&] { return player.sees("ownSilver"); });
}

void withTeam(Player& player) {
  showEverything(player);
  for (const char* bot : {realm::kPartnerName, "BạchLiên"}) tellAbout(player, "invite-to-team", bot);
  // The character himself and the two invited bots make 3.
  player.waitUntil("the team is complete", [] { return mainPlayer().team().members.size() == 3; });
  player.checkpoint("HUD at 21 by 9", "Thiết lập tổ đội");
  const ZELGuiMaxMap& map = openWorldMap(player);
  // A member's x is negative until his place has arrived. The partner can be looked up without a
  // test for null because the team is complete by now.
  player.waitUntil("the members' places are known",
                   [] { return mainPlayer().team().FindMember(realm::kPartnerName)->x >= 0; });
  const Vec2 here = map.gridToScreen(ownCell());
  for (int notch = 0; notch < 8; ++notch) player.input.wheel(here, -1);
  player.check("the wheel zooms in", map.zoom() > 3);
  player.checkpoint("world map with the team, zoomed in", "Bản đồ thế giới");
}

void worldMap(Player& player) {
  player.tell("freeze on");
  openWorldMap(player);
  player.see("Quảng trường");
  player.fill("Tìm NPC...", "xyz");
  player.see("(không tìm thấy NPC nào)");
  // The field is found by the text it holds, now "xyz". The new text has no accents and must still
  // find "Thợ rèn".
  player.fill("xyz", "tho ren");
  player.tap("Thợ rèn (");
  player.checkpoint("world map with a destination", "Chạy tới");
  player.tap("Chạy tới");
  player.tap("CloseWorldMap");
  // The smith is copied out of the list, which must contain him, as the result of the search is
  // used untested.
  const auto smith = *std::ranges::find(gameScene().m_functionNpcs, uint32_t{realm::npc::Smith},
                                        &ZELGameScene::MapFunctionNpc::id);
  player.checkSoon("the character runs to the smith",
                   [&] { return stepsBetween(ownCell(), {smith.x, smith.y}) <= 2; });

  tellAbout(player, "give", textf("%u", realm::item::Dragonfly));
  const ZELGuiMaxMap& map = openWorldMap(player);
  const Vec2 here = map.gridToScreen(ownCell()), apart{30, 0};
  player.input.press(here - apart, 1);
  // The fingers start 30 to each side, 60 apart. Dragging the second to 90 makes it 120, twice as
  // far, so a zoom of 1 becomes 2.
  player.input.press(here + apart, 2);
  player.input.drag(here + apart * 3, 2);
  player.input.lift(1);
  player.input.lift(2);
  player.check("two fingers zoom in", std::abs(map.zoom() - 2) < 0.05f);
  player.tap("Biên Giới");
  player.see("Không tìm thấy dữ liệu");
  player.tap("Đông Giao");
  // The screen position is asked for again, because map and zoom have changed since the last one
  // was computed.
  player.tapAt(map.gridToScreen({28, 63}));
  player.checkpoint("another map", "(28,63)");
  player.tap("Chuồn chuồn tre");
  // Both are compared, since the same cell numbers exist on other maps, too.
  player.checkSoon("the character flies there", [] {
    return gameScene().m_mapFileName == realm::kEastField && ownCell() == Vec2{28, 63};
  });
}

// The first client keeps the default window, which is the 16 by 9 shape; the other two bring their
// own name, window and player number.
const Scenario kHud{
    44,
    "hud",
    {inGame(controls), inGame(playerMenu, {.name = "BạchVân", .window = k16By10, .player = 2}),
     inGame(withTeam, {.name = "HồngHạc", .window = k21By9, .player = 3})}};
const Scenario kWorldMap{45, "world-map", {inGame(worldMap)}};

}  // namespace
}  // namespace tour
