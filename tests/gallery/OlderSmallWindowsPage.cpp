// Small windows of the older game that seldom show: news, questions for a text, the plain edition's menu.
#include "Gallery.h"
#include "OlderData.h"
#include "older/windows/chat/KuiChatList.h"
#include "older/windows/chat/KuiFlyDialog.h"
#include "older/windows/hud/KuiProgressbar.h"
#include "older/windows/kit/AmountBox.h"
#include "older/windows/options/KuiEscInfo.h"
#include "older/windows/unused/KuiInPutIp.h"

namespace {

// Puts six small windows together on one page: two news lines, two questions for an amount, the
// menu and a progress bar. The older world is opened before any of them is created, and the local
// add gives each its own offset in the area. A second page shows the window for the server address
// alone.
void showSmallWindows(Node& area) {
  openOlderWorld();
  // Skips a window whose create returned null, so the others still appear.
  const auto add = [&area](Node* window, Vec2 at) {
    if (window) area.add(window, at);
  };
  add(KuiFlyDialog::create({0, "<c=red>Hắc Phong trại<c> xuất hiện ở Đông Giao (:05)"}, KuiFlyDialog::News),
      {0, -60});
  add(KuiFlyDialog::create({0, "Máy chủ bảo trì lúc 3 giờ"}, KuiFlyDialog::SecondNews), {0, -60});
  add(AmountBox::create({.title = "Nhập số lượng", .text = "12"}, {}), {-330, 40});
  add(AmountBox::create({.title = "Giá bán", .kind = AmountBox::Kind::Price}, {}), {330, 40});
  add(KuiEscInfo::create(), {0, 0});
  add(KuiProgressbar::create({.title = "Đang hái thuốc", .id = 1, .seconds = 10}), {330, -190});
}

const gallery::Page kPage{"Older small windows", showSmallWindows};
// Opens just the data, not the world, before the window is created.
const gallery::Page kAddress{"Older server address", [](Node& area) {
                               openOlderData();
                               area.add(KuiInPutIp::create({}), area.toOwn({0, 0}));
                             }};

}  // namespace
