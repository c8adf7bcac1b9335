// The ranking boards, the Imperial Temple, offline experience and the VIP reward.
#include "gui/items/ItemPopup.h"
#include "model/character/CombatPower.h"
#include "model/items/ItemUtil.h"
#include "res/tables/GameTables.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/NpcSteps.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

// Goes through the ranking boards, then the temple, then the VIP and offline rewards, with one
// character in one login. Mostly it compares figures on screen or in the character's data with
// values known beforehand. The order matters: the gift code entered at the temple brings the VIP
// points that the welfare panel must show afterwards.
constexpr char kKeeper[] = "Ông từ Thái Miếu";

void rankings(Player& player) {
  player.tap("Rankings");
  player.tap("ĐộcCôKiếm");
  player.checkpoint("level ranking", "Bạn hiện xếp hạng ");
  player.tap("Xem trang bị");
  player.checkpoint("the gear of a ranked player", "Hiệu ứng bộ");
  player.tap(GetObjectBase(realm::item::DragonSword)->name.text());
  player.checkpoint("its tooltip", "Công kích vật lý");
  // Checked after the tooltip has been seen, because a missing button proves nothing while the
  // tooltip is not yet open.
  player.check("another player's gear can't be taken off", !player.sees("Tháo xuống"));
  closeItemPopup();
  player.tap("close");
  // The first figure is computed from the character's own data, so it follows changes in its gear
  // or level. The others are fixed values of the sample realm.
  const struct {
    const char* tab;
    std::string figure;
  } boards[] = {{"BXH Lực Chiến", std::to_string(combatPowerOf(mainPlayer().m_mainUserData))},
                {"Hộ Quốc Hôm Qua", "371"},
                {"Hộ Quốc Hôm Nay", "412"},
                {"BXH Liên Trảm", "96"},
                {"Điểm Cá Nhân", "1240"},
                {"BXH Hoa Hồng", "999"}};
  for (const auto& board : boards) {
    player.tap(board.tab);
    player.checkSoon(board.tab, [&] { return player.sees(board.figure); });
  }
  player.picture("flower ranking");
  player.tap("close");
}

void temple(Player& player) {
  goToNpc(player, realm::npc::TempleKeeper, kKeeper);
  talkTo(player, kKeeper);
  player.tap("Tháo gạch");
  player.checkpoint("taking a brick", "Đang tháo dỡ tài nguyên Thái Miếu...");
  player.waitFor("temple-dismantle", 1);
  player.waitUntil("the brick is carried", [] { return mainPlayer().hasState(481); });
  player.tap("Đặt gạch vào Thái Miếu");
  player.waitFor("temple-replace", 1);
  player.tap("Xem tài nguyên Thái Miếu");
  player.checkpoint("the temple has one more brick", "301");
  player.tap("close");

  player.tap("Nhập mã quà tặng");
  player.fill("Chạm để nhập...", "XINCHAO");
  player.picture("script input");
  // The code is sent with the Return key, without tapping a button.
  player.input.pressReturn();
  player.checkSoon("the gift code gives VIP points",
                   [] { return mainPlayer().m_mainUserData.vipPoints == 67; });
}

void welfare(Player& player) {
  player.tap("PhucloiVIP");
  player.checkpoint("VIP panel", "Điểm 67  (7/10)");
  player.tap("Nhận thưởng");
  player.checkSoon("the VIP reward arrives", [&] { return player.tell("owned LạcHà 202326") == "1"; });

  // Taken before the offline time is granted, as the claim is checked by the difference.
  const int64_t before = mainPlayer().m_exp;
  player.tell("offline LạcHà 135");
  player.checkpoint("offline experience", "Thời gian ủy thác: 2 giờ 15 phút");
  player.waitUntil("the keys work", [&] { return player.isEnabled("claim1"); });
  player.tap("claim1");
  player.waitUntilGone("Ủy thác offline");
  // The 135 minutes are the 2 hours 15 minutes shown above. The product is evaluated from left to
  // right: 135 * 80 = 10800, times 3 is 32400, halved is 16200.
  player.check("the offline experience arrives", mainPlayer().m_exp == before + 135 * 80 * 3 / 2);
}

void all(Player& player) {
  rankings(player);
  temple(player);
  welfare(player);
}

const Scenario kRankings{880, "rankings", {inGame(all, {.window = k16By10})}};

}  // namespace
}  // namespace tour
