/*
 * Shows message boxes by opening one as soon as the page is built, with a button that asks for
 * another. A node added to the page closes those still left when the page goes away.
 */
#include "Gallery.h"
#include "engine/widget/MessageBox.h"

namespace {

class Closer : public Node {  // message boxes survive a scene change
 public:
  void onExit() override {
    // Closing one box can bring up the next that waits, so this repeats until there is none to
    // close.
    while (closeMessageBox()) {
    }
  }
};

void build(Node& area) {
  Node& card = gallery::card(area, "A message lies over everything; the next one waits until it is closed",
                             {0, 0, 12, 12});
  area.addChild(make<Closer>());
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
