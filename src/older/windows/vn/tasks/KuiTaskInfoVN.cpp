/*
 * Opens the task journal on request. The callback first lets closeOrRaise deal with a journal that
 * is already there and builds one only if that returns false. The looks come from a single table
 * of pictures, frames and sizes, which the base class lays out.
 */
#include "older/windows/vn/tasks/KuiTaskInfoVN.h"

#include "older/windows/vn/game/KgameWorldVN.h"

void KgameWorldVN::mTaskCallback(Node*) {
  if (closeOrRaise(slot::kTasks)) return;
  open(slot::kTasks, KuiTaskInfoVN::create());
}

KuiTaskInfoVN* KuiTaskInfoVN::create() {
  // Static, so the table is built at the first call and serves each later journal as well.
  static const Style style{.index = "\\Ui\\uitasklist_vn.ini",
                           .panel = "\\ui\\task\\tasklistbox.spr",
                           .title = "",
                           .close = "\\ui\\common\\btn_close_1.spr",
                           .closePressed = 1,
                           .scale = 1.5f,
                           .button = "ui/common/bg_btn_1.png",
                           .pressed = "ui/common/bg_btn_2.png",
                           .categories = {20, 26, 120, 232},
                           .lines = {153, 56, 370, 204},
                           .textWidth = 365,
                           .opacity = 0};
  return make<KuiTaskInfoVN>(style);
}
