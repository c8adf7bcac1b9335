// Everything is visible and reachable at other aspect ratios.
#include "sandbox/tour/Steps.h"

namespace tour {
namespace {

// Takes the same path from the server list through login and character creation into the game on a
// narrow and a wide screen. The shape only labels the checkpoints; the window's size comes from
// the scenario, 1280x800 being 16:10 and 1680x720 being 21:9. A text that is out of reach at
// either ratio stops the walk.
void walkThrough(Player& player, const std::string& shape) {
  player.checkpoint(shape + " server list", kServerList);
  chooseServer(player);
  fillForm(player, "an");
  player.checkpoint(shape + " login", "Đăng nhập");
  player.tap("Đăng nhập");
  player.tap("Tạo mới");
  player.tap("Chọn Quốc gia");
  player.tap("Bạch Sơn");
  player.tap("UI/denglu/Bg_denglu_name02.png");
  player.tap("Đen");
  player.checkpoint(shape + " creation", "Hồng");
  player.tap("Bạc");
  player.tap("Tạo mới");
  player.checkpoint(shape + " characters", "Quốc gia: Bạch Sơn");
  enterGame(player);
}

void narrow(Player& player) { walkThrough(player, "16x10"); }
void wide(Player& player) { walkThrough(player, "21x9"); }

const Scenario kNarrow{45, "narrow-screen", {{narrow, {"character an LạcHà"}, {1280, 800}}}};
const Scenario kWide{46, "wide-screen", {{wide, {"character an LạcHà"}, {1680, 720}}}};

}  // namespace
}  // namespace tour
