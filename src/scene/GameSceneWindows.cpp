// What the HUD's menu buttons open.
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/hud/maps/ZELGuiMiniMap.h"
#include "gui/windows/bag/ZELGuiItem.h"
#include "gui/windows/character/ZELGuiCharacterProperty.h"
#include "gui/windows/mounts/ZELGuiMount.h"
#include "gui/windows/quests/ZELGuiTaskList.h"
#include "gui/windows/shops/Deals.h"
#include "gui/windows/shops/ZELGuiNpcTrade.h"
#include "gui/windows/skills/ZELGuiSkillTree.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "gui/windows/trade/ZELGuiTrade.h"
#include "protocol/MapScreen.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// The ids that openGuiByID accepts. They are written out because callers pass plain numbers; one
// without an entry, such as 209, does nothing.
enum MenuButton {
  kCharacter = 200,
  kSkills = 201,
  kFriends = 202,
  kMountWindow = 203,
  kFamily = 204,
  kGuild = 205,
  kRide = 206,
  kAutoFight = 207,
  kZoomMiniMapOut = 208,
  kQuestTracker = 210,
  kBag = 211,
};

constexpr uint32_t kRidingLevel = 30;

// One that lies behind another comes to the front first.
void toggleWindow(ZELGameScene& scene, Node* window, const Node* panel, int tag) {
  if (zorder::isHidden(*window, panel)) return zorder::raise(window);
  // Must be read before addChild gives the window a parent: a window outside the scene counts as
  // closed, even if its own visible flag is set. So one call raises a covered window, closes an
  // open one or opens a closed one.
  const bool show = !window->parent() || !window->isVisible();
  if (!window->parent()) scene.addChild(window, zorder::next(), tag);
  window->setVisible(show);
  if (show) zorder::raise(window);
}

void toggleRiding(ZELMainPlayer& player) {
  if (player.isDeadOrDying()) return;
  // The level is checked only for getting on, so a rider below level 30 can still get off.
  if (!player.m_riding && player.level() < kRidingLevel) {
    ZELGameGuiManager::tellPlayer(textf("Bạn chưa đạt cấp %u, không thể cưỡi ngựa.", kRidingLevel));
    return;
  }
  // Sent even without a mount, since the answer to the request is what tells the player the
  // reason.
  send(MountRequest{});
  if (!player.m_riding && player.mountId() == 0) return;  // the server says why not
  // m_riding must still hold the old state here, as the wish is its opposite.
  player.requestMount(!player.m_riding);
  player.refreshAnimation();
}

}  // namespace

void ZELGameScene::openInventory() {
  if (m_leaving) return;
  ZELGuiItem* const bag = m_guiManager->AddItem();
  toggleWindow(*this, bag, bag->panel(), ZELGameGuiManager::kBagTag);
  // The toggle may just have closed the bag, and then there is nothing to arrange beside it.
  if (!bag->isVisible()) return;
  if (ZELGuiTrade::running()) {
    // A running trade takes precedence over other deals for the place beside the bag.
    m_guiManager->AddTrade();  // side by side again
  } else {
    deal::showBagBeside();
  }
}

void ZELGameScene::openRoleState() {
  if (m_leaving) return;
  // May give no window, unlike the bag above, whose result is used directly.
  ZELGuiCharacterProperty* const window = m_guiManager->AddCharacterProperty(true);
  if (!window) return;
  toggleWindow(*this, window, window->layout(), ZELGuiCharacterProperty::kSceneTag);
  // Done after the toggle, because only a window that is now open can cover the shop.
  if (window->isVisible()) ZELGuiNpcTrade::keepClearOfShop(*window);  // worn gear is repaired here
}

// Once the scene is being left, no button opens anything; openInventory and openRoleState repeat
// the check because they can also be called directly.
void ZELGameScene::openGuiByID(int id) {
  if (m_leaving) return;
  switch (id) {
    case kCharacter: openRoleState(); break;
    case kSkills: ZELGuiSkillTree::open(); break;
    case kFriends: ZELGuiWorldConn::toggle(ZELGuiWorldConn::TabType::Friend); break;
    case kFamily: ZELGuiWorldConn::toggle(ZELGuiWorldConn::TabType::Sept); break;
    case kGuild: ZELGuiWorldConn::toggle(ZELGuiWorldConn::TabType::Union); break;
    case kMountWindow: ZELGuiMount::toggle(); break;
    case kRide:
      if (m_mainPlayer) toggleRiding(*m_mainPlayer);
      break;
    case kAutoFight: ZELGuiAutoAttack::getInstance()->OnOffAutoAttackSummon(); break;
    case kZoomMiniMapOut:
      // The HUD parts are checked at each use, so a button pressed before its part exists is
      // ignored.
      if (m_miniMap) m_miniMap->OnSmallMiniMap();
      break;
    case kQuestTracker:
      if (m_taskList) m_taskList->togglePanel();
      break;
    case kBag: openInventory(); break;
    default: break;
  }
}
