/*
 * Lists the dialogs of the older world as data: a label, the slot that belongs to the dialog, and
 * a function that opens it through KgameWorld's own methods. A loop over everyDialog() can thus
 * open one after another without knowing what each needs. The entries bring made-up content where
 * a dialog wants some, and many of the callbacks get null as their argument, so those have to work
 * without it.
 */
#include "older/windows/EveryDialog.h"

#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/Records.h"

namespace {

// Static, so that the pointer stays valid after the dialog has been opened. Three entries share
// this one player: the gear, the stall and the trade.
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
       // Unlike neighbor(), this ends with the lambda, and so do the samples in the talk,
       // progress, reward and news entries. The world has to be done with them, or have its own
       // copy, when the call returns.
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
       // Members that are not named here get their default values, or zero.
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
    {"another player", slot::kChosenCharacter, [](KgameWorld& world) { world.OpenSelNpcDialog(1, -1); }},
    {"message", slot::kMessageBox, [](KgameWorld& world) {
       world.ccMessageBox_new("…", "", true, KgameWorld::kTextBox, 0, 0);
     }},
    {"smith", slot::kSmith, [](KgameWorld& world) { world.OpenWindow_DuanZhao(0); }},
};
// clang-format on

}  // namespace

// The table has static storage, so the span stays valid after the call. A new dialog takes part
// only once it has a row there.
std::span<const DialogCase> everyDialog() { return kDialogs; }
