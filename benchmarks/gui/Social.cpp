/*
 * Measures whether scrolling a guild's member list gets dearer as the guild grows. It fills the
 * social window with made-up members, opens the guild tab and times frames that each scroll by one
 * row. The same scrolling with 500 and with 25 members gives the ratio.
 */
#include "Bench.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Table.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "support/TestGame.h"

namespace {

// Seconds for frames in which the member list moves a row at a time, down and up again.
double scrollGuild(int memberCount) {
  constexpr int kFrames = 300, kRowsEachWay = 15;
  TestGame game;
  ZELGuiWorldConn* const window = ZELGameGuiManager::getInstance()->AddWorldConn();
  std::vector<GroupMember> members;
  for (int i = 0; i < memberCount; ++i)
    members.push_back({.name = "HiệpKhách" + std::to_string(i), .title = "Hộ pháp", .family = "Họ Lạc"});
  ZELGuiWorldConn::OnGroupBaseInfo(GroupKind::Guild, {.name = "Thiên Địa"});
  ZELGuiWorldConn::OnGroupAllMember(GroupKind::Guild, members);
  window->show(ZELGuiWorldConn::TabType::Union);
  kit::Table& list = *window->find<kit::Table>("members");
  return bench::fastest([&] {
    for (int frame = 0; frame < kFrames; ++frame) {
      // A zigzag with a period of 30 frames: frame 0 gives row 15, frame 15 row 0, frame 29 row 14
      // and frame 30 row 15 again.
      list.scrollTo(std::abs(frame % (2 * kRowsEachWay) - kRowsEachWay));
      game.test.frame();
    }
  });
}

const bench::Row guild{"a frame while scrolling a guild of 500, against one of 25", 1.5, [] {
                         return bench::ratioOfMeasured([] { return scrollGuild(500); },
                                                       [] { return scrollGuild(25); }, 3);
                       }};

}  // namespace
