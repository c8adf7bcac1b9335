// What the HUD's laid-out buttons do.
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HudAction.h"
#include "gui/hud/HudControls.h"
#include "gui/hud/HudParts.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/kit/DoubleClick.h"
#include "gui/settings/ZELGuiSettings.h"
#include "gui/windows/character/ZELGuiCharacterProperty.h"
#include "gui/windows/nearby/ZELGuiNearby.h"
#include "gui/windows/quests/ZELGuiTaskDialog.h"
#include "gui/windows/rankings/ZELGuiTopDialog.h"
#include "gui/windows/shops/ZELGuiNpcTrade.h"
#include "protocol/Skills.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// Passes the opposite of the present visibility, so one button both opens and closes the mailbox.
void toggleMailbox() { windows().AddRecvMailDlg(!windows().IsRecvMailDlgVisible()); }
void openPortableShop() { windows().OpenPortableShop(); }

void toggleWelfare() {
  if (windows().IsQuestVipGameVisible())
    windows().CloseQuestVipGame();
  else
    windows().AddQuestVipGame();
}

// A press has three outcomes: a missing window is opened, one that is hidden behind others is
// raised, and only one in plain view is closed.
void toggleSettings() {
  auto* const open = windows().window<ZELGuiSettings>();
  if (!open)
    windows().AddSettingsDlg();
  else if (zorder::isHidden(*open, open->layout()))
    zorder::raise(open);
  else
    open->close();
}

void selectNextTarget(AutoTargetMode mode) {
  ZELGameScene* scene = ZELGameScene::getInstance();
  if (!scene || !scene->m_mainPlayer) return;
  // The mode is stored before the search, so it stays in force even if no target is found. In that
  // case the player gets a message and nothing new is selected here.
  scene->m_autoTargetMode = mode;
  ZELEntity* const next = scene->pickNextAutoTarget(mode);
  if (!next) return windows().AddClientSystemMessage("Không thấy mục tiêu nào ở gần!");
  scene->selectEntityAsTarget(next);
}

}  // namespace

void ZELGuiMain::attachNamedButtons() {
  const std::pair<const char*, std::function<void()>> buttons[] = {
      {"AvatarFrame", [this] { onButtonClicked(HudAction::CharacterWindow); }},
      {"BtnHomThu", toggleMailbox},
      {"PhucloiVIP", toggleWelfare},
      {"ShopDiDong", openPortableShop},
  };
  // These widgets are found by their name in the layout and not by an action id. A name that the
  // layout lacks is passed over.
  for (const auto& [name, clicked] : buttons)
    if (auto* widget = child<Widget>(name)) widget->whenClicked(kit::oncePerDoubleClick(clicked));
}

void ZELGuiMain::onButtonClicked(int actionId) {
  notePlayerActivity();
  // The two range tests come before the switch, so a case whose id fell into either range would
  // never be reached. Skill keys are passed on counted from 0: `FirstSkillKey` becomes 0, the next
  // id 1.
  if (actionId >= HudAction::FirstSkillKey && actionId <= HudAction::LastSkillKey)
    return m_controls->skillKeys.press(actionId - HudAction::FirstSkillKey);
  if (actionId >= HudAction::CharacterWindow && actionId <= HudAction::LastSceneAction) {
    // Without a scene the click is dropped.
    if (ZELGameScene* scene = ZELGameScene::getInstance()) scene->openGuiByID(actionId);
    return;
  }
  switch (actionId) {
    case HudAction::Attack:
      if (ZELMainPlayer* player = ZELGameScene::getMainPlayer())
        player->OnSelectSkill(kSkillPlainAttack, true);
      break;
    case HudAction::Settings: toggleSettings(); break;
    case HudAction::QuestJournal:
      if (ZELGuiTaskDialog* journal = windows().AddTaskDialog()) journal->toggle();
      break;
    case HudAction::Rankings:
      if (ZELGuiTopDialog* board = windows().AddTopDialog()) board->toggle();
      break;
    case HudAction::Nearby: ZELGuiNearby::toggle(); break;
    case HudAction::NextPlayerTarget: selectNextTarget(AutoTargetMode::Players); break;
    case HudAction::NextMonsterTarget: selectNextTarget(AutoTargetMode::MonstersOnly); break;
    default: break;
  }
}

// Nothing here closes the window, unlike the toggles above: however it was before, it ends up
// visible, in front and on the attributes tab. The tab is chosen last but one, and the window is
// then moved clear of the shop.
void ZELGuiMain::openStatPointPanel() {
  if (!ZELGameScene::getInstance()) return;
  ZELGuiCharacterProperty* window = windows().AddCharacterProperty(true);
  if (!window) return;
  ZELGameGuiManager::attach(window, {.tag = ZELGuiCharacterProperty::kSceneTag});
  window->setVisible(true);
  zorder::raise(window);
  window->switchToTab(ZELGuiCharacterProperty::kAttributesTab);
  ZELGuiNpcTrade::keepClearOfShop(*window);
}
