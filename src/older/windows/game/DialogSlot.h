/*
 * Describes each dialog of the game layer as a constant: its tag, its depth and what its opening
 * does to other windows. The game layer opens, finds and closes dialogs by these constants, and
 * `slotOfTag` leads from a tag back to its slot. Windows push each other out in two ways, by
 * naming tags in `closes` or by `sweeps`, which affects those marked `swept`. A slot can name only
 * what is declared above it, so the order matters. `kAll` lists the slots for the check at compile
 * time that no tag is used twice.
 */
#pragma once
// Where the game layer keeps its dialogs: at most one for each slot.
#include <algorithm>
#include <array>
#include <span>

#include "older/world/shell/DialogTags.h"

// Values of `nOpenUiState`: the window beside which the bag stands.
namespace OpenUi {
// `kShop` serves two slots, the shop of an NPC and the market, which close each other. No slot
// sets `kNone` or `kBag`: the bag's own slot leaves the state unchanged.
inline constexpr int kNone = 0, kBag = 1, kCompanionBag = 2, kGive = 4, kShop = 7, kCharacter = 8,
                     kOwnStall = 9, kStorage = 10, kChat = 11, kCompound = 12, kCrafting = 13;
}

// The slots name only what differs from these defaults. Designated initializers must follow the
// order of the members, so moving a member here breaks the slots that use it.
struct DialogSlot {
  int tag;                      // of the dialog among the layer's children
  int openUiState = 0;          // of OpenUi, while it is open; 0: unchanged
  // Room for four, which `kNpcShop` and `kMarket` use up; a fifth doesn't compile. Unused places
  // stay 0, so 0 can't serve as a tag.
  std::array<int, 4> closes{};  // tags of the dialogs that close when it opens
  bool sweeps = false;          // closes nearly all others first, see `KgameWorld::closeDialog`
  bool locksMenus = false;      // the HUD's menus take no touches while it is open
  bool hidesChat = false;       // the chat's last lines go away while it is open
  bool kept = false;            // hidden when it closes, not removed
  bool swept = false;           // closes when another one sweeps
  // Two windows of the default weight make 1 + 1 = 2 and so don't fit together, while those of
  // weight 0 add nothing.
  int weight = 1;               // how much it counts in `CanOpenUI`, which allows less than 2 in all
  bool blocksWalking = false;   // taps on the map do nothing while it is open
  // The higher one lies on top. Slots with 4 stay under the usual windows.
  int z = 5;
};

namespace slot {

// Stands apart from `kMarket` because the NPC's shop names it before that slot is declared.
inline constexpr int kMarketTag = 42;
// Those that others close come first.
inline constexpr DialogSlot kBag{.tag = dialogTag::kBag, .swept = true, .blocksWalking = true};
// Weight 0, so a question of the server doesn't use up the room for a window. Several windows that
// follow from a talk, such as the storage and the shop, close it by its tag.
inline constexpr DialogSlot kQuestion{
    .tag = dialogTag::kQuestion, .hidesChat = true, .swept = true, .weight = 0, .blocksWalking = true};
inline constexpr DialogSlot kTalk{.tag = 22, .swept = true, .weight = 0, .blocksWalking = true};
// Closes the question and the talk along with a bag that stands alone; its state then tells where
// the bag belongs.
inline constexpr DialogSlot kStorage{.tag = dialogTag::kStorage,
                                     .openUiState = OpenUi::kStorage,
                                     .closes = {kQuestion.tag, kTalk.tag, kBag.tag},
                                     .swept = true,
                                     .blocksWalking = true};
// The market is closed by its tag, as both use the state `kShop` and only one can have it.
inline constexpr DialogSlot kNpcShop{.tag = dialogTag::kNpcShop,
                                     .openUiState = OpenUi::kShop,
                                     .closes = {kQuestion.tag, kTalk.tag, kBag.tag, kMarketTag},
                                     .hidesChat = true,
                                     .swept = true,
                                     .blocksWalking = true};
inline constexpr DialogSlot kReward{.tag = 33, .swept = true, .weight = 0};
inline constexpr DialogSlot kGive{
    .tag = 34, .openUiState = OpenUi::kGive, .closes = {kBag.tag}, .swept = true, .blocksWalking = true};
// Not `swept`, so a window that sweeps leaves it open unless it names it, as `kTrade` does.
inline constexpr DialogSlot kChat{.tag = 37, .openUiState = OpenUi::kChat, .kept = true};
inline constexpr DialogSlot kCharacter{
    .tag = 12, .openUiState = OpenUi::kCharacter, .hidesChat = true, .swept = true, .blocksWalking = true};
inline constexpr DialogSlot kSkills{.tag = 13, .swept = true, .blocksWalking = true};
// Not `swept`: it stays when a sweeping window opens. `enterAgain` closes it by name.
inline constexpr DialogSlot kTeam{.tag = 15, .blocksWalking = true};
inline constexpr DialogSlot kCompanionBag{.tag = 17,
                                          .openUiState = OpenUi::kCompanionBag,
                                          .closes = {kBag.tag},
                                          .swept = true,
                                          .weight = 0,
                                          .blocksWalking = true};
inline constexpr DialogSlot kTextInput{.tag = 24, .weight = 0, .blocksWalking = true};
inline constexpr DialogSlot kConfirmation{.tag = 28, .weight = 0};  // a question of another player
inline constexpr DialogSlot kOwnQuestion{.tag = 72, .weight = 0};   // of the game itself
inline constexpr DialogSlot kDeath{.tag = 73, .weight = 0};
inline constexpr DialogSlot kProgress{.tag = 29, .weight = 0};
// Locks the menus but doesn't sweep, so it has to name what it closes.
inline constexpr DialogSlot kGuide{.tag = 30,
                                   .closes = {kQuestion.tag, kTalk.tag, kStorage.tag},
                                   .locksMenus = true,
                                   .hidesChat = true,
                                   .weight = 0};
// Left and right skills close each other. One of the two tags must be known before both slots,
// hence this constant.
inline constexpr int kLeftSkillsTag = 32;
inline constexpr DialogSlot kRightSkills{.tag = 31, .closes = {kLeftSkillsTag}, .weight = 0};
inline constexpr DialogSlot kLeftSkills{.tag = kLeftSkillsTag, .closes = {kRightSkills.tag}, .weight = 0};
// Hidden rather than removed, so the window and what it holds outlast its closing.
inline constexpr DialogSlot kAutoPlay{.tag = 36, .hidesChat = true, .kept = true, .weight = 0};
inline constexpr DialogSlot kOthersGear{.tag = 38,
                                        .closes = {kQuestion.tag, kTalk.tag, kNpcShop.tag},
                                        .hidesChat = true,
                                        .swept = true,
                                        .weight = 0};
// Neither swept nor counted, so other windows can open over the player's stall. Walking is blocked
// all the same.
inline constexpr DialogSlot kOwnStall{
    .tag = 39, .openUiState = OpenUi::kOwnStall, .weight = 0, .blocksWalking = true};
inline constexpr DialogSlot kOthersStall{.tag = dialogTag::kOthersStall,
                                         .closes = {kQuestion.tag, kTalk.tag, kNpcShop.tag},
                                         .hidesChat = true,
                                         .swept = true,
                                         .weight = 0,
                                         .blocksWalking = true};
// The weight of 2 reaches the limit of `CanOpenUI` by itself. The chat isn't swept and has to be
// named. Like the other slots that sweep, this one is swept as well, so a later one replaces it.
inline constexpr DialogSlot kTrade{.tag = 41,
                                   .closes = {kChat.tag},
                                   .sweeps = true,
                                   .locksMenus = true,
                                   .swept = true,
                                   .weight = 2,
                                   .blocksWalking = true};
// The other half of the pair with `kNpcShop`. It also closes the reward and the window for giving,
// and takes the state `kShop`.
inline constexpr DialogSlot kMarket{.tag = kMarketTag,
                                    .openUiState = OpenUi::kShop,
                                    .closes = {kReward.tag, kNpcShop.tag, kGive.tag, kBag.tag},
                                    .hidesChat = true,
                                    .swept = true};
inline constexpr DialogSlot kWorldMap{.tag = dialogTag::kWorldMap, .hidesChat = true, .blocksWalking = true};
inline constexpr DialogSlot kLinkedItem{.tag = 44, .weight = 0};
inline constexpr DialogSlot kTravel{.tag = 45, .hidesChat = true};
inline constexpr DialogSlot kTasks{.tag = 46};
inline constexpr DialogSlot kGuild{.tag = 47, .hidesChat = true};
// Weight 2 fills the whole allowance, though it neither sweeps nor closes others by name.
inline constexpr DialogSlot kOptions{.tag = 48, .weight = 2};
inline constexpr DialogSlot kFoundGuild{.tag = 50, .sweeps = true, .swept = true, .weight = 0};
inline constexpr DialogSlot kMiniMap{.tag = 51, .weight = 0, .z = 4};
inline constexpr DialogSlot kQuickItems{.tag = 52, .weight = 0};
inline constexpr DialogSlot kNews{.tag = 53, .weight = 0, .z = 4};  // under the windows
// Like `kCrafting` below, it sweeps and is swept, so opening one of the two closes the other. With
// weight 0 only the sweep, not the count, keeps other windows away.
inline constexpr DialogSlot kCompound{.tag = 54,
                                      .openUiState = OpenUi::kCompound,
                                      .sweeps = true,
                                      .locksMenus = true,
                                      .swept = true,
                                      .weight = 0};
inline constexpr DialogSlot kCrafting{.tag = 55,
                                      .openUiState = OpenUi::kCrafting,
                                      .sweeps = true,
                                      .locksMenus = true,
                                      .swept = true,
                                      .weight = 0};
inline constexpr DialogSlot kPlayerMenu{.tag = 56, .sweeps = true, .swept = true, .weight = 0};
// Several boxes may be open under this one tag. `ccMessageBox_new` tells them apart by the node's
// name, which is the text, and closing all of them takes a loop.
inline constexpr DialogSlot kMessageBox{.tag = 57, .weight = 0};
inline constexpr DialogSlot kSmith{
    .tag = 58, .sweeps = true, .swept = true, .weight = 0, .blocksWalking = true};
inline constexpr DialogSlot kSecondNews{.tag = 59, .weight = 0, .z = 4};
inline constexpr DialogSlot kTaskTracker{.tag = 61, .weight = 0};
// Small, and opens by itself: other windows stay open and lie above it.
inline constexpr DialogSlot kChosenCharacter{.tag = 60, .weight = 0, .z = 4};
inline constexpr DialogSlot kFriends{.tag = 62, .weight = 0};
inline constexpr DialogSlot kTeamStrip{.tag = 71, .weight = 0, .z = 4};

// A new slot must be added here by hand. One that is left out escapes the check below, and its tag
// could be given to another window unnoticed.
inline constexpr const DialogSlot* kAll[] = {&kBag,        &kCharacter,    &kSkills,       &kTeam,
                                             &kStorage,    &kCompanionBag, &kQuestion,     &kTalk,
                                             &kNpcShop,    &kTextInput,    &kConfirmation, &kOwnQuestion,
                                             &kDeath,      &kProgress,     &kGuide,        &kRightSkills,
                                             &kLeftSkills, &kReward,       &kGive,         &kAutoPlay,
                                             &kChat,       &kOthersGear,   &kOwnStall,     &kOthersStall,
                                             &kTrade,      &kMarket,       &kWorldMap,     &kLinkedItem,
                                             &kTravel,     &kTasks,        &kGuild,        &kOptions,
                                             &kFoundGuild, &kMiniMap,      &kQuickItems,   &kNews,
                                             &kCompound,   &kCrafting,     &kPlayerMenu,   &kMessageBox,
                                             &kSmith,      &kSecondNews,   &kTaskTracker,  &kChosenCharacter,
                                             &kFriends,    &kTeamStrip};

// Each tag is counted over the whole list, itself included, so 1 is right and 2 is a clash. If
// `kFriends` had 61 instead of 62, `kTaskTracker` would count 2 and the build would stop.
constexpr bool areTagsUnique() {
  return std::ranges::none_of(
      kAll, [](const DialogSlot* slot) { return std::ranges::count(kAll, slot->tag, &DialogSlot::tag) > 1; });
}
static_assert(areTagsUnique(), "a window would replace another one");

}  // namespace slot

const DialogSlot* slotOfTag(int tag);  // null: no dialog has it
