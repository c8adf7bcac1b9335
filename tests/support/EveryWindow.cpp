/*
 * Gives each window of the game screen a name and a function that opens it, so that general checks
 * can walk through all of them without knowing any. The functions take no arguments and look up
 * the scene and the GUI manager when they are called, so the same table serves one game after
 * another. Most rows ask the manager for a window, while a few feed a message to the scene and let
 * its handler do the work. A game scene must be running whenever a row is opened.
 */
#include "support/EveryWindow.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/hud/maps/ZELGuiMaxMap.h"
#include "gui/items/ItemPopup.h"
#include "gui/items/ZELItemShortcut.h"
#include "gui/kit/ZELGuiNumPad.h"
#include "gui/windows/country/CountryChoice.h"
#include "gui/windows/crafting/ZELGuiMakeTo.h"
#include "gui/windows/mounts/ZELGuiMount.h"
#include "gui/windows/nearby/ZELGuiNearby.h"
#include "gui/windows/quests/ZELGuiTaskDialog.h"
#include "gui/windows/rankings/ZELGuiProgressBarDlg.h"
#include "gui/windows/rankings/ZELGuiTopDialog.h"
#include "gui/windows/safety/ZELGuiSafeGameDlg.h"
#include "gui/windows/shops/ZELGuiPortableShop.h"
#include "gui/windows/skills/ZELGuiSkillTree.h"
#include "gui/windows/social/ZELGuiUnoinPower.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "gui/windows/team/ZELGuiPlayerMenu.h"
#include "gui/windows/welfare/ZELGuiOfflineExp.h"
#include "model/items/SampleItems.h"
#include "protocol/MapScreen.h"
#include "protocol/MessageBuilder.h"
#include "scene/ZELGameScene.h"

namespace {

using SocialTab = ZELGuiWorldConn::TabType;

// The neighbor's id differs from the player's own 100 and from the 1 that `TownGame::populate`
// gives to its character, so the menu finds the figure that was added for it.
constexpr uint32_t kSword = 1, kNeighborId = 201;

// Fetched anew on each call and never stored, since the table outlives the games it is used in.
ZELGameGuiManager& gui() { return *ZELGameGuiManager::getInstance(); }
// Dereferenced without a check, so callers make sure that the game is still on.
// `TownGame::openEveryWindow` asks `isPlaying` before each row, because one window's opening may
// end the game.
ZELGameScene& scene() { return *ZELGameScene::getInstance(); }

// Passes a record to the scene as if the server had sent it. Unlike `TestGame::feed` it runs no
// frame, so the caller decides when the result is drawn.
template <class Record>
void receive(const Record& record) {
  // The builder is a temporary that lives until the end of this statement, so its bytes stay valid
  // while the scene handles them.
  scene().processPacket(MessageBuilder(record).message());
}

// The menu belongs to another character, so one has to appear first. The message is handled before
// `receive` returns, and the lookup by the same id can follow at once.
void openPlayerMenu() {
  receive(CharacterAppearsCompact{
      .info =
          {.tempId = kNeighborId, .name = fixedText<33>("TiểuMai"), .charType = 1, .face = 1, .level = 80},
      .place = {.x = 46, .y = 54}});
  ZELGuiPlayerMenu::show(&scene(), scene().FindCharacterByID(kNeighborId));
}

// The tab is a template parameter because a row holds a plain function pointer, which cannot carry
// an argument. Each tab thus gets a function of its own.
template <SocialTab tab>
void openSocial() {
  gui().AddWorldConn()->show(tab);
}

// clang-format off
constexpr WindowCase kWindows[] = {
    {"bag", [] { scene().openInventory(); }},
    {"extra bag", [] { gui().AddPackage1(1); }},
    {"item popup", [] { showItemPopup(sampleItem(1, kSword)); }},
    {"item picker", [] { ZELItemShortcut::showItemPicker("Chọn", [](uint32_t) {}); }},
    {"character", [] { scene().openRoleState(); }},
    {"titles", [] { gui().AddChenghao(); }},
    {"point reset", [] { gui().AddClearPointDlg(); }},
    {"hair", [] { gui().AddHairDlg(); }},
    {"portrait", [] { gui().AddHeadListDlg(); }},
    {"skills", [] { ZELGuiSkillTree::open(); }},
    {"mount", [] { gui().AddMount()->show(); }},
    {"world map", [] { gui().AddMaxMap()->setVisible(true); }},
    {"nearby", [] { gui().AddNearbyPanel()->show({}); }},
    {"settings", [] { gui().AddSettingsDlg(); }},
    {"automatic play", [] { gui().AddAutoAttackDlg(true); }},
    {"chat", [] { gui().showChatPanel(true); }},
    {"player menu", openPlayerMenu},
    {"trade", [] { gui().AddTrade(); }},
    {"own stall", [] { gui().AddShop(true); }},
    {"another's stall", [] { gui().AddOthersShop(true); }},
    {"shop", [] { gui().AddNpcTrade(0); }},
    {"portable shop", [] { gui().AddPortableShop()->show(); }},
    {"storage", [] { gui().AddSavingBoxDlg(); }},
    {"crafting", [] { gui().AddNpcMake(0); }},
    {"upgrade", [] { ZELGuiMakeTo::open(sampleItem(1, kSword), 0); }},
    {"treasure box", [] { gui().AddCowrybox(); }},
    {"inbox", [] { gui().AddRecvMailDlg(true); }},
    {"new mail", [] { gui().AddSendMailDlg(true); }},
    {"friends", openSocial<SocialTab::Friend>},
    {"family", openSocial<SocialTab::Sept>},
    {"guild", openSocial<SocialTab::Union>},
    {"mentorship", openSocial<SocialTab::Mentorship>},
    {"country", openSocial<SocialTab::Country>},
    {"guild rights", [] { gui().AddUnoinPowerDialog()->SetPower("TiểuMai", nullptr); }},
    {"applications", [] { gui().AddApplyConn(); }},
    {"ballot", [] { gui().AddBallot(0); }},
    {"change of country", [] { gui().AddChangeCountryDialog(); }},
    {"change of battlefield", [] { gui().AddChangeWarFieldDialog(); }},
    {"choice of battlefield", [] { gui().AddChoiceWarFieldDialog(); }},
    {"counterattack", [] { gui().AddAntiDareCountryDlg(COUNTRYLIST_ANTI_DARE); }},
    {"country wars", [] { gui().AddCountryWarQueryDialog(); }},
    {"new army", [] { gui().AddCreateArmy(); }},
    {"king's choice", [] { gui().AddKingSelectDlg(true); }},
    {"NPC dialog", [] { gui().AddNpcDialog(); }},
    {"quests", [] { gui().AddTaskDialog()->show(); }},
    {"welfare", [] { gui().AddQuestVipGame(); }},
    {"offline experience", [] { receive(stOfflineExpInfoCmd{.minutes = 60, .percent = {100, 150, 200}}); }},
    {"rankings", [] { gui().AddTopDialog()->show(); }},
    {"temple ranking", [] { gui().AddTaiMiaoTopDialog(); }},
    {"progress bar", [] { gui().AddDlgProgressBar(PROGRESSBAR_DISMANTLE)->StartCountDown(3); }},
    {"asset protection", [] { gui().replaceWindow<ZELGuiSafeGameDlg>(); }},
    {"selection list", [] { gui().AddSelectDlg(true); }},
    {"number pad", [] { ZELGuiNumPad::show("Mã", "Nhập mã", [](const std::string&) {}); }},
    {"money box", [] { gui().AddMoneyInputBox("Bao nhiêu?", 0); }},
    {"input box", [] { gui().AddInputBox("Tên?", [](const std::string&) {}, 16); }},
    {"message box", [] { gui().AddMessageBox("Xin chào"); }},
};
// clang-format on

}  // namespace

// The table has static storage, so the span stays valid for the whole run. Its order is the order
// in which `openEveryWindow` opens the windows.
std::span<const WindowCase> everyWindow() { return kWindows; }
