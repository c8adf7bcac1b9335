// The HUD in three window shapes, and the world map.
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HudControls.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/hud/maps/ZELGuiMaxMap.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

std::string tellAbout(Player& player, const std::string& command, const std::string& arguments) {
  return player.tell(command + " " + mainPlayer().m_name + " " + arguments);
}

void fullScreen(Player& player, const std::string& shape) {
  player.tell("freeze on");
  for (const char* buff : {"3 90", "4 45", "5 600"}) tellAbout(player, "state", buff);
  gameScene().m_hud->addTaskTimeMessage(1, "Hộ tống", 95);
  player.tap("NextPlayer");
  player.see("StateIcon");
  player.checkpoint("HUD with target and buffs at " + shape, "Theo sau");
}

void controls(Player& player) {
  fullScreen(player, "16 by 9");
  player.tapAt(gameScene().find("CloseTarget")->toWorld({}));
  player.checkSoon("the close box drops the target", [] { return !gameScene().getSelectedTarget(); });

  player.tap("ChucNangNgoi");
  player.checkSoon("the character sits", [] { return mainPlayer().m_action == ZELEntityAction::Sit; });

  const float startRow = ownCell().y;
  const Vec2 stick = gameScene().m_hud->child("JoystickBg")->position();
  player.input.press(stick);
  player.input.drag(stick - Vec2{0, 60});
  player.checkSoon("the joystick walks south", [&] { return ownCell().y >= startRow + 2; });
  player.input.lift();

  player.tap("PkMode");
  player.checkpoint("PK modes", "Toàn thể");
  player.tap("Toàn thể");
  player.checkSoon("the PK mode changes", [] { return mainPlayer().pkMode() == 1; });

  player.tap("ShowHideGroup");
  player.tap("ShowHideGroup_top");
  player.waitUntilGone("PhucloiVIP");
  tellAbout(player, "spawn", textf("%u 1 0", realm::npc::Boar));
  player.input.wait(0.5f);
  player.tap("SkillBtn2");
  player.checkSoon("the skill key cools down",
                   [] { return gameScene().m_hud->controls().skillKeys.cooldownPercent(1) > 0; });
  player.checkpoint("cooldown and item cells", "ItemShortcut1");
}

void worldMap(Player& player) {
  player.tell("freeze on");
  const auto open = [&] {
    player.tapAt(gameScene().find("MiniMap")->parent()->toWorld({}));
    player.see("Bản đồ");
  };
  open();
  player.fill("Tìm NPC...", "tho ren");
  player.tap("Thợ rèn (");
  player.checkpoint("world map with a destination", "Chạy tới");
  player.tap("Chạy tới");
  player.tap("CloseWorldMap");
  const auto smith = *std::ranges::find(gameScene().m_functionNpcs, uint32_t{realm::npc::Smith},
                                        &ZELGameScene::MapFunctionNpc::id);
  player.checkSoon("the character runs to the smith", [&] {
    return stepsBetween(ownCell(), {smith.x, smith.y}) <= 2;
  });

  tellAbout(player, "give", textf("%u", realm::item::Dragonfly));
  open();
  player.tap("Đông Giao");
  player.tapAt(ZELGameGuiManager::getInstance()->window<ZELGuiMaxMap>()->gridToScreen({28, 63}));
  player.checkpoint("another map", "(28,63)");
  player.tap("Chuồn chuồn tre");
  player.checkSoon("the character flies there", [] {
    return gameScene().m_mapFileName == realm::kEastField && ownCell() == Vec2{28, 63};
  });
}

const Scenario kHud{44,
                    "hud",
                    {inGame(controls),
                     inGame([](Player& player) { fullScreen(player, "16 by 10"); },
                            {.name = "BạchVân", .window = k16By10, .player = 2}),
                     inGame([](Player& player) { fullScreen(player, "21 by 9"); },
                            {.name = "HồngHạc", .window = k21By9, .player = 3})}};
const Scenario kWorldMap{45, "world-map", {inGame(worldMap)}};

}  // namespace
}  // namespace tour
