// The settings window and automatic play; the nearby panel; the bicycle race.
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/items/ZELItemShortcut.h"
#include "model/PlayerOptions.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

// Changes options in the settings window, lets the character fight by itself, then starts again
// and checks that the choices have lasted. The first login therefore sets exactly what the second
// one reads back: zoom, monster names, pickup, a support skill, a medicine and the refusal of
// messages. After that the second login looks up an NPC in the nearby panel and rides the race
// that this NPC offers.
void openSettings(Player& player) {
  player.tap("Settings");
  player.see("Cài đặt đồ họa");
}

void tick(Player& player, const std::string& box) { player.tap("box " + box); }

void options(Player& player) {
  openSettings(player);
  player.picture("the options");
  const Vec2 middle = player.placeOf("slider Phóng to:");
  // The drag ends on the middle of the slider, where the zoom is 0.75. The check allows 0.02 to
  // either side, as a drag does not land on an exact value.
  player.drag(middle + Vec2{150, 0}, middle);
  player.check("the camera follows the slider", std::abs(gameScene().m_cameraScale - 0.75f) < 0.02f);
  tick(player, "Hiện tên Quái");
  player.tap("Lưu thiết lập");
  player.check("the options are saved", !playerOptions()._showMonsterName);
  player.tap("Thoát game");
  player.checkpoint("the question before quitting", "Bạn có muốn thoát game?");
  player.tap("Hủy");

  player.tap("Khác");
  player.tap("shortcut 5");
  player.see("Chọn vật phẩm cho ô 5");
  player.scrollTo("Hoa hồng");
  player.tap("Hoa hồng");
  // Slots count from 0 in the code and from 1 on screen, so hot key 5 is slot 4.
  player.checkSoon("the fifth hot key is bound",
                   [] { return ZELItemShortcut::getSlot(4) == realm::item::Rose; });
  player.picture("the item hot keys");

  player.tap("Nhặt\nđồ");
  tick(player, "Nhặt vật phẩm");
  player.checkpoint("automatic pickup", "Bộ lọc vật phẩm");

  player.tap("Tự\nđộng");
  player.tap("Bổ Huyết Đan");
  player.checkpoint("the medicines", "Tiểu Hoàn Đan");
  player.tap("Cửu Hoa Đan");
  player.tap("-- chọn kỹ năng --");
  // The name comes from the window's own list, whose first entry afterRestart() expects to be
  // chosen. at() throws if there is no such skill.
  player.tap(ZELGuiAutoAttack::getInstance()->supportSkills().at(0).name);
  player.tap("add skill");
  player.picture("automatic play");
  player.scrollTo("Tự động ẩn thân");
  player.picture("automatic play, further down");
  player.tap("close");
}

void automaticPlay(Player& player) {
  player.tell("freeze on");
  tellAbout(player, "place", textf("%s 28 63", realm::kEastField));
  player.waitUntil("the field is shown",
                   [] { return gameScene().m_mapFileName == realm::kEastField && gameScene().isMapShown(); });
  tellAbout(player, "spawn", textf("%u 2 0", realm::npc::Boar));
  tellAbout(player, "loot", std::to_string(realm::item::Silk));
  // Brings the health down so that automatic play has a reason to drink.
  tellAbout(player, "hp", "100");
  const auto owned = [&](uint32_t item) {
    return std::stoi(tellAbout(player, "owned", std::to_string(item)));
  };
  // Both counts are taken before automatic play starts: the potions must become fewer and the silk
  // more.
  const int silk = owned(realm::item::Silk), potions = owned(realm::item::LargeHpPotion);

  player.tap("AutoTrain");
  player.checkpoint("it kills by itself", "Kinh nghiệm +");
  player.checkSoon("it drinks", [&] { return owned(realm::item::LargeHpPotion) < potions; });
  // This condition also acts. Each failed try drops new silk beside the character and waits a
  // second, which gives him time to pick it up before the next look.
  player.checkSoon("it picks up", [&] {
    if (owned(realm::item::Silk) > silk) return true;
    tellAbout(player, "loot", std::to_string(realm::item::Silk));  // the next monster may have led him away
    player.input.wait(1);
    return false;
  });
  // The same key starts and stops automatic play, so this second tap ends it.
  player.tap("AutoTrain");
  player.check("the key stops it", !ZELGuiAutoAttack::getInstance()->isPlaying());
  tellAbout(player, "place", realm::kTown);
}

void first(Player& player) {
  options(player);
  automaticPlay(player);
  openSettings(player);
  tick(player, "Từ chối tin nhắn lạ");  // and the program ends with the window open
}

// Ends with the NPC's dialogue open, which race() needs for its first tap.
void nearby(Player& player) {
  player.tap("Nearby");
  player.see("Người chơi lân cận");
  player.tap(realm::kPartnerName);
  player.tap("Tặng quà");
  player.waitFor("flowers", 1);
  player.picture("the players nearby");
  player.tap("NPC");
  player.fill("search", "Mã");
  player.tap("Mã phu");
  player.picture("the search for an NPC");
  player.tap("Di chuyển");
  player.checkpoint("the NPC talks on arrival", "Đua xe đạp");
}

void race(Player& player) {
  player.tap("Đua xe đạp");
  player.see("race arrow");
  player.checkpoint("the race", "Tăng tốc");
  player.tap("race card 1");
  player.checkSoon("the card is used up", [&] { return tellAbout(player, "owned", "948") == "0"; });
  // The turn lies 23 cells along x from wherever the race begins: from (40, 50) it would be (63,
  // 50).
  const Vec2 start = ownCell(), turn = start + Vec2{23, 0};
  for (const Vec2 end : {turn, start, turn, start}) {  // two laps
    gameScene().gotoGrid(static_cast<int>(end.x), static_cast<int>(end.y), true);
    // A leg also counts as done when the race state is gone, since the finish may end the race
    // before the character reaches the last cell.
    player.waitUntil("the next turn", [&] {  // a passer-by may stand at the end
      return stepsBetween(ownCell(), end) <= 1 || !mainPlayer().m_state333On;
    });
  }
  player.checkSoon("the finish ends the race", [] { return !mainPlayer().m_state333On; });
  player.waitUntilGone("race arrow");
}

void afterRestart(Player& player) {
  const ZELGuiAutoAttack& autoPlay = *ZELGameGuiManager::getInstance()->AddAutoAttackDlg(true);
  // Each term matches one change made in options() or at the end of first(), so a change there
  // needs one here.
  player.check("the options have lasted", std::abs(gameScene().m_cameraScale - 0.75f) < 0.02f &&
                                              !playerOptions()._showMonsterName &&
                                              option::kRejectMessages.get() && autoPlay.auto_picup &&
                                              autoPlay.supportSkills().at(0).chosen);
  player.checkpoint("automatic play after a restart", "Cửu Hoa Đan");
  player.tap("close");
  nearby(player);
  race(player);
}

const Scenario kSettings{
    470, "settings", {inGame(first), inGame(afterRestart, {.preset = "", .window = k21By9})}};

}  // namespace
}  // namespace tour
