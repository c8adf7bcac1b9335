// Windows measure their panels: with a panel of any size, keys stand where the game's own pictures have room
// for them.
#include "older/windows/OlderWindowTest.h"
#include "older/windows/kit/PanelPlace.h"
#include "older/windows/options/KuiEscInfo.h"

namespace {

using namespace panelSize;

struct Case {
  const char* panel;  // its picture
  Node* (*open)();
  const char* what;  // a sprite that stands on it
  PanelPlace at;
};

const Case kCases[] = {
    {"\\spr\\Ui3\\系统\\系统2.spr",
     [] { return static_cast<Node*>(KuiEscInfo::create()); },
     "\\spr\\ui3\\older\\system_quit.spr",
     {W / 2, H - 15}},
    {"\\spr\\Ui3\\系统\\系统2.spr",
     [] { return static_cast<Node*>(KuiEscInfo::create()); },
     "\\spr\\ui3\\older\\system_offline.spr",
     {W / 2, H - 130}},
};

class PlacesTest : public OlderWindowTest, public testing::WithParamInterface<Size> {};

TEST_P(PlacesTest, FollowTheSizeOfThePanel) {
  const Size panel = GetParam();
  for (const Case& c : kCases) {
    fakeSprite(c.panel, panel);
    fakeSprite(c.what, {40, 20});
  }
  for (const Case& c : kCases) {
    const RefPtr<Node> window = c.open();
    show(window.get());
    const Node* const found = find(c.what);
    ASSERT_TRUE(found) << c.what;
    EXPECT_EQ(found->position(), c.at.on(panel)) << c.what;
    window->removeFromParent();
  }
}
INSTANTIATE_TEST_SUITE_P(Panels, PlacesTest, testing::Values(Size{260, 300}, Size{420, 440}));

}  // namespace
