// Opens every dialog of the game layer and lets the worst happen while it is open. Each dialog has a row.
#include <gtest/gtest.h>

#include "older/windows/EveryDialog.h"
#include "older/windows/OlderGame.h"
#include "older/windows/login/KuiWarnInfo.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

// The parameter points at one row of everyDialog(). The fixture is the game itself, so world(),
// feed() and run() act on a character who has already entered a peaceful map.
struct EveryDialogTest : testing::TestWithParam<const DialogCase*>, OlderSampleGame {
  EveryDialogTest() { enter({.peaceful = true}); }
  void open() {
    world().closeDialog(true);
    world().close(GetParam()->slot);
    GetParam()->open(world());
    run(0.2f);
  }
};

TEST_P(EveryDialogTest, SurvivesWhatCanHappen) {
  open();
  EXPECT_TRUE(world().isOpen(GetParam()->slot));
  // The map changes under the open dialog; the death and the lost connection below get a freshly
  // opened one too.
  feed(MapEntered{.mapId = 2, .tick = 2000, .regionId = 100 * 65536 + 100});
  run(0.2f);
  enter({.peaceful = true});
  open();
  Player[1].npc().DoDeath();
  run(0.5f);
  open();
  world().ccMessageBox_new("…", "", true, KgameWorld::kRelinkBox, 0, 0);
  run(0.2f);
  EXPECT_TRUE(world().isOpen(slot::kMessageBox));
  GetParam()->open(world());
  run(0.2f);
  const auto windows = world().children();
  const Node* const reconnect = world().relinkBox();
  const auto isDialog = [](const Node* node) { return node->tag() == GetParam()->slot.tag; };
  // The search starts at the reconnect box, since later children lie above earlier ones. The box
  // itself is skipped because the row for message boxes has the same tag.
  EXPECT_TRUE(std::none_of(std::ranges::find(windows, reconnect), windows.end(), [&](const Node* node) {
    return node != reconnect && isDialog(node);
  })) << "it hides how the client connects again";
  enter({.peaceful = true});
  world().close(slot::kMessageBox);
  open();
  EXPECT_TRUE(world().isOpen(GetParam()->slot)) << "it opens again afterwards";
}  // the program ends with the dialog open

std::vector<const DialogCase*> all() {
  std::vector<const DialogCase*> cases;
  // Addresses are stored, so the table must outlive this function and the tests.
  for (const DialogCase& dialog : everyDialog()) cases.push_back(&dialog);
  return cases;
}
INSTANTIATE_TEST_SUITE_P(, EveryDialogTest, testing::ValuesIn(all()), [](const auto& dialog) {
  std::string name = dialog.param->name;
  // GoogleTest takes no spaces or punctuation in these names, and they must stay unique after the
  // removal.
  std::erase_if(name, [](char c) { return !std::isalnum(static_cast<unsigned char>(c)); });
  return name;
});

}  // namespace
