// Talk, tasks and their rewards in the older game.
#include "legacy/game/KgameWorld.h"
#include "sandbox/tour/OlderSteps.h"
#include "world/player/KPlayer.h"
#include "world/shell/Globals.h"

namespace tour {
namespace {

constexpr char kElder[] = "Trưởng làng";

void talk(Player& player) {
  older::enterWorld(player);
  older::visit(player, "elder", kElder);
  player.checkpoint("question", "Kể chuyện trấn này");
  player.tap("Thăm thợ rèn");
  player.checkpoint("task offered", "Xin nhận việc");
  player.tap("Xin nhận việc");
  player.checkpoint("talk", "trông cậy vào ngươi");
  player.tap("trông cậy vào ngươi");
  player.waitUntilGone("trông cậy vào ngươi");

  g_GameWorld->mTaskCallback(nullptr);
  player.tap("Dân làng");
  player.tap("Thăm thợ rèn");
  player.checkpoint("journal", "Đã gặp thợ rèn");
  g_GameWorld->mTaskCallback(nullptr);

  older::visit(player, "smith", "Thợ rèn");
  player.tap("Trưởng làng gửi lời chào");
  older::visit(player, "elder", kElder);
  player.tap("Báo đã xong việc");
  player.checkpoint("reward", "reward_2");
  const int experience = ::Player[1].m_nExp;
  player.tap("reward_2");
  player.waitUntil("the reward is paid", [&] { return ::Player[1].m_nExp != experience; });
  player.check("a task brings its reward", true);
}

const Scenario kTalk{610, "older-talk", {{.play = talk, .game = Game::Older}}};

}  // namespace
}  // namespace tour
