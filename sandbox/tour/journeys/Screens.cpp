// All can be seen and reached on screens of other shapes.
#include "sandbox/tour/Ways.h"

namespace tour {
namespace {

void walkThrough(Player& player, const std::string& shape) {
  player.station(shape + " server list", kServerList);
  chooseServer(player);
  fillForm(player, "an");
  player.station(shape + " login", "Đăng nhập");
  player.tap("Đăng nhập");
  player.tap("Tạo mới");
  player.tap("Chọn Quốc gia");
  player.tap("Bạch Sơn");
  player.tap("UI/denglu/Bg_denglu_name02.png");
  player.tap("Đen");
  player.station(shape + " creation", "Hồng");
  player.tap("Bạc");
  player.tap("Tạo mới");
  player.station(shape + " characters", "Quốc gia: Bạch Sơn");
  enterGame(player);
}

void narrow(Player& player) { walkThrough(player, "16x10"); }
void wide(Player& player) { walkThrough(player, "21x9"); }

const Journey kNarrow{45, "narrow-screen", {{narrow, {"character an LạcHà"}, {1280, 800}}}};
const Journey kWide{46, "wide-screen", {{wide, {"character an LạcHà"}, {1680, 720}}}};

}  // namespace
}  // namespace tour
