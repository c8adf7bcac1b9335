#include "Bench.h"
#include "core/Singleton.h"
#include "engine/test/TestApp.h"
#include "gui/kit/Table.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "res/sprites/ZELPakManager.h"

namespace {

// Seconds for frames in which the member list moves a row at a time, down and up again.
double scrollGuild(int memberCount) {
  constexpr int kFrames = 300, kRowsEachWay = 15;
  TestApp test;
  auto* const scene = make<Scene>();
  app().scenes.replace(scene);
  ZELGuiWorldConn* const window = scene->add(ZELGuiWorldConn::create(), {});
  std::vector<GroupMember> members;
  for (int i = 0; i < memberCount; ++i)
    members.push_back({.name = "HiệpKhách" + std::to_string(i), .title = "Hộ pháp", .family = "Họ Lạc"});
  window->OnGroupBaseInfo(GroupKind::Guild, {.name = "Thiên Địa"});
  window->OnGroupAllMember(GroupKind::Guild, members);
  window->show(ZELGuiWorldConn::TabType::Union);
  kit::Table& list = *window->find<kit::Table>("members");
  const double seconds = bench::fastest([&] {
    for (int frame = 0; frame < kFrames; ++frame) {
      list.scrollTo(std::abs(frame % (2 * kRowsEachWay) - kRowsEachWay));
      test.frame();
    }
  });
  ZELPakManager::destroyInstance();
  resetSingletons();
  return seconds;
}

const bench::Row guild{"a frame while scrolling a guild of 500, against one of 25", 1.5,
                       [] { return scrollGuild(500) / scrollGuild(25); }};

}  // namespace
