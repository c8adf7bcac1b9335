// The player menu, and a team of two clients and the partner bot.
#include "gui/windows/team/ZELGuiTeam.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Comparison.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

// These are strings rather than character arrays because the steps join them with + to form
// commands and expected texts.
const std::string kLeader = "LạcHà", kGuest = "MinhChâu", kBot = realm::kPartnerName;
constexpr char kSettings[] = "Thiết lập tổ đội";

// Returns a reference to the live team, so a condition that is polled sees each change as it
// arrives.
OwnTeam& team() { return mainPlayer().team(); }

void openPlayerMenu(Player& player, const std::string& name) {
  tapFigure(player, name);
  player.tap("Thông tin");
}

// The name also stands above the figure and in the chat.
void tapRow(Player& player, int row) {
  player.input.wait(0.1f);  // only what was drawn can be touched
  const Node& node = *ZELGuiTeam::getTeamListView()->row(row);
  // Taps the middle of the row: half its size in its own coordinates, converted to world
  // coordinates. A row of 300 by 60 is touched at (150, 30) from its origin.
  player.tapAt(node.toWorld({node.size().width / 2, node.size().height / 2}));
}

// Runs against guest() in the other client, and each side waits for what the other does. This one
// forms the team with the bot, lets the guest in, changes the rules, hands over the lead and stays
// until the others are gone.
void leader(Player& player) {
  player.tell("freeze on");
  player.tell("give " + kLeader + " " + std::to_string(realm::item::Rose));
  player.see("Bạn nhận được");
  openPlayerMenu(player, kBot);
  player.checkpoint("player menu", "Chat riêng");
  player.tap("Tặng hoa");
  player.see("Bạn đã tặng hoa cho " + kBot);
  player.tap("Thông tin");
  player.tap("Mời tổ đội");
  player.checkpoint("team with the bot", "KN đặc biệt • Đồ tự do");
  player.tap(kSettings);
  // This change is also the guest's cue: guest() does nothing before the first "team-experience".
  player.tap("Phân phối kinh nghiệm theo cấp độ");

  player.waitUntil("the guest is in the team", [] { return team().members.size() == 3; });
  player.tap(kSettings);
  player.checkpoint("settings", "Vật phẩm luân phiên nhặt");
  player.tap("Vật phẩm luân phiên nhặt");
  player.see("Đồ luân phiên");

  player.tell("place " + kBot + " " + realm::kEastField);
  player.checkpoint("a member is far away", "Quá xa, ngoài phạm vi");
  // Asks for the positions at once. The check then polls until the bot's new map has reached the
  // team data.
  ZELGuiTeam::RequestTeamPosition();
  player.checkSoon("the members' places are known",
                   [] { return team().FindMember(kBot)->mapName == "Đông Giao"; });
  // Row 2 is the guest's here, as the handover below confirms by marking the guest as leader.
  tapRow(player, 2);
  player.checkpoint("member menu", "Chọn mục tiêu");
  player.tap("Chuyển trưởng nhóm");
  player.see(kGuest + " (ĐT)");
  player.see(kBot + " đã rời đội");

  // The guest's steps end with the expulsion of the bot, after which that client leaves and is
  // shown as offline.
  player.checkpoint("the other client has left the game", "Rời mạng");
  player.tap(kSettings);
  player.tap("Rời khỏi đội");
  player.tap("Đồng ý");
  player.checkSoon("the team has ended", [] { return team().teamId == 0; });
  checkAgreement(player);
}

// Its waits are tied to the leader's steps: the experience rule starts it, the loot rule must
// arrive here, and only the handed-over lead allows the expulsion at the end.
void guest(Player& player) {
  player.waitFor("team-experience", 1);  // the bot has joined before
  player.tell("place " + kGuest + " " + realm::kTown + " 42 56");
  // Both must hold before the invitation: the right cell, and a map that is on screen again after
  // the move.
  player.waitUntil("the guest has moved",
                   [] { return ownCell() == Vec2{42, 56} && gameScene().isMapShown(); });
  player.tell("hp " + kGuest + " 900");
  player.tell("invite-to-team " + kLeader + " " + kGuest);
  player.checkpoint("invitation", kLeader + " mời bạn gia nhập đội theo chế độ Thường");
  player.tap("Đồng ý");
  player.see("Đồ luân phiên");
  player.checkSoon("the guest leads", [] { return ZELGuiTeam::IsMainPlayerTeamHead(); });
  player.picture("team of three");
  tapRow(player, 2);
  player.tap("Đuổi khỏi đội");
  player.checkpoint("a question before somebody has to go", "Đồng ý");
  player.tap("Đồng ý");
  player.checkSoon("the bot is expelled", [] { return !team().FindMember(kBot); });
}

// The second client runs alongside the first. Neither list of steps can finish without the other,
// because each waits for the other's actions.
const Scenario kTeam{620,
                     "team",
                     {inGame(leader, {.name = kLeader, .window = k16By10}),
                      inGame(guest, {.name = kGuest, .window = k21By9, .player = 2, .alongside = true})}};

}  // namespace
}  // namespace tour
