#include "Gallery.h"
#include "engine/widget/MessageBox.h"

namespace {

class Closer : public Node {  // boxes survive a change of the scene
 public:
  void onExit() override {
    while (closeMessageBox()) {
    }
  }
};

void build(Node& room) {
  Node& card = gallery::card(room, "A message lies over everything; the next one waits until it is closed",
                             {0, 0, 12, 12});
  room.addChild(make<Closer>());
  Button* more =
      card.add(Button::create("gallery/button", "gallery/button-pressed"), {card.size().width / 2, 40});
  more->setTitle("Mở", {.size = 15});
  more->whenClicked([] { showMessageBox("Sai tài khoản hoặc mật khẩu!", "Lỗi"); });
  showMessageBox(
      "Máy chủ không phản hồi. Vui lòng đăng nhập lại.\nNếu vẫn không được, hãy kiểm tra kết nối mạng "
      "của bạn rồi thử lại sau ít phút.",
      "Thông báo");
}

const gallery::Page page{"Message boxes", build};

}  // namespace
