// Opens every dialog of the game layer and lets the worst happen while it is open. Each dialog has a row.
#include <gtest/gtest.h>

#include "legacy/OlderGame.h"
#include "world/figures/KNpc.h"
#include "world/player/KPlayer.h"
#include "world/shell/Globals.h"
#include "world/shell/NoticeRecords.h"
#include "world/shell/Records.h"

namespace {

// One row of the table. open is a plain function pointer, so the lambdas below can't capture; all
// they get is the world. slot is a reference and has to name an object that lives as long as the
// table.
struct DialogCase {
  const char* name;
  const DialogSlot& slot;
  void (*open)(KgameWorld&);
};

// The dialogs get a pointer to this record and stay open after the opening call, so it is static
// rather than a local. The rows that use it share the one object.
KUiPlayerItem* neighbor() {
  static KUiPlayerItem other{.name = "Mai", .id = 100, .index = 1};
  return &other;
}

// clang-format off
const DialogCase kDialogs[] = {
    {"bag", slot::kBag, [](KgameWorld& world) { world.mItemsCallback(nullptr); }},
    {"character", slot::kCharacter, [](KgameWorld& world) { world.mRoleStatusCallback(nullptr); }},
    {"skills", slot::kSkills, [](KgameWorld& world) { world.mSkillsCallback(nullptr); }},
    {"team", slot::kTeam, [](KgameWorld& world) { world.mTeamCallback(nullptr); }},
    {"storage", slot::kStorage, [](KgameWorld& world) { world.openStorebox(); }},
    {"companion's bag", slot::kCompanionBag, [](KgameWorld& world) { world.mItemExCallback(nullptr); }},
    {"question", slot::kQuestion, [](KgameWorld& world) {
       // This record ends with the lambda, before run() in open() draws the first frames. The
       // dialog can't go on using the pointer after the call.
       KUiQuestionAndAnswer question{.question = "?"};
       world.CreatNpcDialog(&question, nullptr, 0);
     }},
    {"talk", slot::kTalk, [](KgameWorld& world) {
       KUiInformationParam page{.text = "!"};
       world.CreatTalkDialog(&page, 1);
     }},
    {"shop", slot::kNpcShop, [](KgameWorld& world) { world.openNpcshop(1); }},
    {"text", slot::kTextInput, [](KgameWorld& world) { world.openstringBox("?", 1, 10, "", "", 0); }},
    {"progress", slot::kProgress, [](KgameWorld& world) {
       // 100 seconds is far more than the 0.2 s that open() runs, so the bar can't have run out
       // when isOpen is checked.
       const KUiJinDuTiaoInfo info{.title = "…", .seconds = 100};
       world.openProgressbar(&info);
     }},
    {"guide", slot::kGuide, [](KgameWorld& world) { world.huodongCallback(nullptr); }},
    {"reward", slot::kReward, [](KgameWorld& world) {
       const KUiReward reward{.values = {1, 2, 3}, .title = "?"};
       world.openlaotou(&reward);
     }},
    {"give", slot::kGive, [](KgameWorld& world) { world.openGive("?", "!", 1, "", ""); }},
    {"automatic play", slot::kAutoPlay, [](KgameWorld& world) { world.autoCallback_(&world); }},
    {"chat", slot::kChat, [](KgameWorld& world) { world.playerfunCallback(nullptr); }},
    {"another's gear", slot::kOthersGear, [](KgameWorld& world) { world.OpenViewStateDialog(neighbor()); }},
    {"own stall", slot::kOwnStall, [](KgameWorld& world) { world.playerSellCallback(nullptr); }},
    {"another's stall", slot::kOthersStall, [](KgameWorld& world) { world.OpenPlayerShopDialog(neighbor()); }},
    {"trade", slot::kTrade, [](KgameWorld& world) { world.OpenPlayerTradeDialog(neighbor()); }},
    {"market", slot::kMarket, [](KgameWorld& world) { world.mQizCallback(nullptr); }},
    {"map", slot::kWorldMap, [](KgameWorld& world) { world.openMaxMap(); }},
    {"travel", slot::kTravel, [](KgameWorld& world) { world.caveCallback(nullptr); }},
    {"tasks", slot::kTasks, [](KgameWorld& world) { world.mTaskCallback(nullptr); }},
    {"guild", slot::kGuild, [](KgameWorld& world) { world.mFactionCallback(nullptr); }},
    {"options", slot::kOptions, [](KgameWorld& world) { world.mOptionsCallback(nullptr); }},
    {"a new guild", slot::kFoundGuild, [](KgameWorld& world) { world.OpenCreatTongSheet(); }},
    {"news", slot::kNews, [](KgameWorld& world) {
       KNewsMessage news{.text = "…"};
       world.OpenFlyNewsDialog_a(&news, nullptr);
     }},
    {"compound", slot::kCompound, [](KgameWorld& world) { world.OpenComItemDialog(); }},
    {"crafting", slot::kCrafting, [](KgameWorld& world) { world.OpenWenItemDialog(); }},
    {"another player", slot::kPlayerMenu, [](KgameWorld& world) { world.OpenSelNpcDialog(1, -1); }},
    {"message", slot::kMessageBox, [](KgameWorld& world) {
       world.ccMessageBox_new("…", "", true, KgameWorld::kTextBox, 0, 0);
     }},
    {"smith", slot::kSmith, [](KgameWorld& world) { world.OpenWindow_DuanZhao(0); }},
};
// clang-format on

struct EveryDialogTest : testing::TestWithParam<const DialogCase*>, OlderSampleGame {
  EveryDialogTest() { enter({.peaceful = true}); }
  // Clears away what an earlier step left before it calls the row's function. Without the two
  // closing calls a leftover dialog could satisfy the isOpen checks. The 0.2 s afterwards let the
  // new dialog run through some frames.
  void open() {
    world().closeDialog(true);
    world().close(GetParam()->slot);
    GetParam()->open(world());
    run(0.2f);
  }
};

// Takes the dialog through a change of map, a second entry, the player's death and a lost
// connection, opening it anew before the later blows. In between nothing is expected of the dialog
// itself; the program just has to get through the frames.
TEST_P(EveryDialogTest, SurvivesWhatCanHappen) {
  open();
  EXPECT_TRUE(world().isOpen(GetParam()->slot));
  // regionId holds two numbers of 16 bits, 100 in the upper half and 100 in the lower: 100 * 65536
  // + 100 = 6553700.
  feed(MapEntered{.mapId = 2, .tick = 2000, .regionId = 100 * 65536 + 100});
  run(0.2f);
  enter({.peaceful = true});
  open();
  // Death is called on the figure directly, without a message, and the half second lets its
  // consequences reach the open dialog.
  Player[1].npc().DoDeath();
  run(0.5f);
  open();
  // The box shares kMessageBox with the "message" row, so in that row it meets a box that is
  // already open in the same slot.
  world().ccMessageBox_new("…", "", true, KgameWorld::kRelinkBox, 0, 0);
  run(0.2f);
  EXPECT_TRUE(world().isOpen(slot::kMessageBox));
  enter({.peaceful = true});
  // open() closes by name just the row's own slot, so this box is taken away here before the last
  // attempt.
  world().close(slot::kMessageBox);
  open();
  EXPECT_TRUE(world().isOpen(GetParam()->slot)) << "it opens again afterwards";
}  // the program ends with the dialog open

// Hands out pointers into kDialogs, which stay valid because the table has static storage.
std::vector<const DialogCase*> all() {
  std::vector<const DialogCase*> cases;
  for (const DialogCase& dialog : kDialogs) cases.push_back(&dialog);
  return cases;
}
INSTANTIATE_TEST_SUITE_P(, EveryDialogTest, testing::ValuesIn(all()), [](const auto& dialog) {
  std::string name = dialog.param->name;
  // GoogleTest accepts only letters, digits and underscores in these names, so "companion's bag"
  // becomes "companionsbag". The names must still differ after this. The cast is needed because
  // isalnum is undefined for negative values, which a plain char may have.
  std::erase_if(name, [](char c) { return !std::isalnum(static_cast<unsigned char>(c)); });
  return name;
});

}  // namespace
