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
#include "scene/ZELGameScene.h"
#include "support/TestGame.h"

namespace {

using SocialTab = ZELGuiWorldConn::TabType;

constexpr uint32_t kSword = 1, kNeighborId = 201;

ZELGameGuiManager& gui() { return *ZELGameGuiManager::getInstance(); }

template <SocialTab tab>
void openSocial(TestGame&) {
  gui().AddWorldConn()->show(tab);
}

// clang-format off
constexpr WindowCase kWindows[] = {
    {"bag", [](TestGame& game) { game.scene().openInventory(); }},
    {"extra bag", [](TestGame&) { gui().AddPackage1(1); }},
    {"item popup", [](TestGame&) { showItemPopup(sampleItem(1, kSword)); }},
    {"item picker", [](TestGame&) { ZELItemShortcut::showItemPicker("Chọn", [](uint32_t) {}); }},
    {"character", [](TestGame& game) { game.scene().openRoleState(); }},
    {"titles", [](TestGame&) { gui().AddChenghao(); }},
    {"point reset", [](TestGame&) { gui().AddClearPointDlg(); }},
    {"hair", [](TestGame&) { gui().AddHairDlg(); }},
    {"portrait", [](TestGame&) { gui().AddHeadListDlg(); }},
    {"skills", [](TestGame&) { ZELGuiSkillTree::open(); }},
    {"mount", [](TestGame&) { gui().AddMount()->show(); }},
    {"world map", [](TestGame&) { gui().AddMaxMap()->setVisible(true); }},
    {"nearby", [](TestGame&) { gui().AddNearbyPanel()->show({}); }},
    {"settings", [](TestGame&) { gui().AddSettingsDlg(); }},
    {"automatic play", [](TestGame&) { gui().AddAutoAttackDlg(true); }},
    {"chat", [](TestGame&) { gui().showChatPanel(true); }},
    {"player menu", [](TestGame& game) { ZELGuiPlayerMenu::show(&game.scene(), &game.addCharacter(kNeighborId, "TiểuMai", 46, 54)); }},
    {"trade", [](TestGame&) { gui().AddTrade(); }},
    {"own stall", [](TestGame&) { gui().AddShop(true); }},
    {"another's stall", [](TestGame&) { gui().AddOthersShop(true); }},
    {"shop", [](TestGame&) { gui().AddNpcTrade(0); }},
    {"portable shop", [](TestGame&) { gui().AddPortableShop()->show(); }},
    {"storage", [](TestGame&) { gui().AddSavingBoxDlg(); }},
    {"crafting", [](TestGame&) { gui().AddNpcMake(0); }},
    {"upgrade", [](TestGame&) { ZELGuiMakeTo::open(sampleItem(1, kSword), 0); }},
    {"treasure box", [](TestGame&) { gui().AddCowrybox(); }},
    {"inbox", [](TestGame&) { gui().AddRecvMailDlg(true); }},
    {"new mail", [](TestGame&) { gui().AddSendMailDlg(true); }},
    {"friends", openSocial<SocialTab::Friend>},
    {"family", openSocial<SocialTab::Sept>},
    {"guild", openSocial<SocialTab::Union>},
    {"mentorship", openSocial<SocialTab::Mentorship>},
    {"country", openSocial<SocialTab::Country>},
    {"guild rights", [](TestGame&) { gui().AddUnoinPowerDialog()->SetPower("TiểuMai", nullptr); }},
    {"applications", [](TestGame&) { gui().AddApplyConn(); }},
    {"ballot", [](TestGame&) { gui().AddBallot(0); }},
    {"change of country", [](TestGame&) { gui().AddChangeCountryDialog(); }},
    {"change of battlefield", [](TestGame&) { gui().AddChangeWarFieldDialog(); }},
    {"choice of battlefield", [](TestGame&) { gui().AddChoiceWarFieldDialog(); }},
    {"counterattack", [](TestGame&) { gui().AddAntiDareCountryDlg(COUNTRYLIST_ANTI_DARE); }},
    {"country wars", [](TestGame&) { gui().AddCountryWarQueryDialog(); }},
    {"new army", [](TestGame&) { gui().AddCreateArmy(); }},
    {"king's choice", [](TestGame&) { gui().AddKingSelectDlg(true); }},
    {"NPC dialog", [](TestGame&) { gui().AddNpcDialog(); }},
    {"quests", [](TestGame&) { gui().AddTaskDialog()->show(); }},
    {"welfare", [](TestGame&) { gui().AddQuestVipGame(); }},
    {"offline experience", [](TestGame& game) { game.feed(stOfflineExpInfoCmd{.minutes = 60, .percent = {100, 150, 200}}); }},
    {"rankings", [](TestGame&) { gui().AddTopDialog()->show(); }},
    {"temple ranking", [](TestGame&) { gui().AddTaiMiaoTopDialog(); }},
    {"progress bar", [](TestGame&) { gui().AddDlgProgressBar(PROGRESSBAR_DISMANTLE)->StartCountDown(3); }},
    {"asset protection", [](TestGame&) { gui().replaceWindow<ZELGuiSafeGameDlg>(); }},
    {"selection list", [](TestGame&) { gui().AddSelectDlg(true); }},
    {"number pad", [](TestGame&) { ZELGuiNumPad::show("Mã", "Nhập mã", [](const std::string&) {}); }},
    {"money box", [](TestGame&) { gui().AddMoneyInputBox("Bao nhiêu?", 0); }},
    {"input box", [](TestGame&) { gui().AddInputBox("Tên?", [](const std::string&) {}, 16); }},
    {"message box", [](TestGame&) { gui().AddMessageBox("Xin chào"); }},
};
// clang-format on

}  // namespace

std::span<const WindowCase> everyWindow() { return kWindows; }
