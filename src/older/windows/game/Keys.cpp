// What the keys of the HUD do. Those that open a window are written beside it.
#include "core/UiSound.h"
#include "core/text/Translate.h"
#include "engine/scene/Touches.h"
#include "older/windows/game/Hud.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/hud/RunScaleItem.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/TradeRequests.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// Takes the nearest thing, at once if it lies within reach. To go there, he has to have finished his last
// step.
bool pickUp(bool isFirstTry) {
  KNpc& npc = Player[1].npc();
  if (isFirstTry) {
    npc.m_TargetObj = 0;  // of an earlier press
  } else if (npc.m_TargetObj < 1) {
    return true;  // he has it, or the player has led him elsewhere
  }
  const bool canGo = Player[1].m_nTickCount > own::kMovePause;
  g_pCoreShell->clientPickItem();
  return canGo || npc.m_TargetObj < 1;
}

}  // namespace

void KgameWorld::mianSkillCallback(Node* sender) {
  m_hud->flash(sender);
  if (auto* const key = dynamic_cast<RunScaleItem*>(sender)) key->bounce();
  Player[1].m_orders.give(PlayerOrders::kStroke, [] {
    // In town nobody is attacked, so a way goes on.
    if (!g_pCoreShell || (g_fp->isFollowing() && !Player[1].npc().m_FightMode)) return true;
    leaveWay();
    g_pCoreShell->MainAttack(0);
    return true;
  });
}

void KgameWorld::pickCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  if (Player[1].npc().m_IsStall) {
    showBox("Ban khong the nhat do khi dang bay ban!");
  } else {
    Player[1].m_orders.give(PlayerOrders::kWay, [isFirstTry = true]() mutable {
      if (!g_pCoreShell) return true;
      leaveWay();
      return pickUp(std::exchange(isFirstTry, false));
    });
  }
}

void KgameWorld::mianRunCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  ask(request::SwitchPosture{request::SwitchPosture::Run});
}

void KgameWorld::mianSitCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  ask(request::SwitchPosture{request::SwitchPosture::Sit});
}

void KgameWorld::mianHorseCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  ask(request::SwitchPosture{request::SwitchPosture::Ride});
}

void KgameWorld::mianExcCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  ask(request::SwitchTradeSign{});
}

void KgameWorld::mianPkCallback(Node*) {
  const int mode = ask(query::PkMode{});
  UiSoundPlay_Ui(kClickSound);
  ask(request::SetPkMode{mode == PkMode::kPeace || mode == PkMode::kFight ? mode + 1 : PkMode::kPeace});
}

void KgameWorld::useModelCallback(Node* sender) {
  if (app().touches.followsQuickly()) return;  // a double click is one press
  m_nSkillAimMode = m_nSkillAimMode <= 0 ? 1 : 0;
  UiSoundPlay_Ui(kClickSound);
  const std::string picture = m_nSkillAimMode ? "attack/model/kind_s.png" : "attack/model/kind_z.png";
  if (auto* const key = dynamic_cast<Button*>(sender)) key->setPictures(picture, picture);
}

// The keys of the functions lie where the chat's lines are.
void KgameWorld::hideItemCallback(Node* sender) {
  UiSoundPlay_Ui(kClickSound);
  hidechatCallback(sender);
}

void KgameWorld::qiangItemCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  constexpr int kUpgradeWindow = 2;
  constexpr std::pair<int, const char*> kHinderingSkills[] = {{1705, "UPGRADE_INVALIDE_AUTO_EXP"},
                                                              {1706, "UPGRADE_INVALIDE_AUTO_WARM"}};
  if (nOpenUiState == OpenUi::kShop || !g_pCoreShell) return;
  const char* hindrance = ask(query::IsAutomatic{}) ? "UPGRADE_INVALIDE_AUTO_ON" : nullptr;
  for (const auto& [skill, text] : kHinderingSkills)
    if (!hindrance && g_pCoreShell->GetSkillLiveTime(skill) > 0) hindrance = text;
  if (hindrance) return replaceBox(coreText(hindrance));
  close(slot::kGive);
  close(slot::kBag);
  g_pCoreShell->__opensysui(kUpgradeWindow, 1);
}
