#include "older/world/autoplay/AutoPlay.h"

#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/AskedSwitch.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

Global<AskedSwitch> switchRequest;

}  // namespace

void AutoPlay::update(bool isBeingSet) {
  m_isBeingSet = isBeingSet;
  const bool hasRun = std::exchange(m_runs, OpenAutoPlay() != 0);
  KPlayer& player = Player[1];
  if (!m_runs) {
    // The fight goes on by hand. Where it was going or whom it followed, he hasn't chosen.
    const bool isHisWay = g_fp->isFollowing() && g_fp->chosenBy() != ChosenBy::AutoPlay;
    if (hasRun && !isHisWay &&
        NpcSet->GetRelation(player.m_nNpcIndex, player.npc().m_TargetNpc) != Relation::kEnemy)
      halt();
    m_lasting = {};
    return;
  }
  autoOptions->loadOnce();
  if (g_fp->isFollowing() || player.CheckTrading()) {
    player.npc().m_TargetNpc = 0;
    drinkPotions();  // not during a trade: nothing can be used then
    m_lasting.ready = {};
    return;
  }
  if (autoState->g_RunningTimer++ == 0) {  // a new map
    autoOptions->placeAnchor();            // another game server makes a new figure
    return;
  }
  MHBasic();
  if (isGone(player.npc())) return;
  MHRecover();
  MHCollect();
  // Steps that move the character never share a frame with its states.
  const uint32_t frame = autoState->g_RunningTimer;
  if (frame % 6 == 0) MHUtil();
  if (frame % 6 == 1) MHAttack();
  if (frame % 8 == 0) MHMap();
  if (frame % 12 == 0) MHMove();
  if (frame % 45 == 0) MHParty();
}

void AutoPlay::setAutoPlay(int isOn) {
  switchRequest->ask(OpenAutoPlay() != 0, !isOn);
  ask(request::SwitchAutoPlay{isOn == 0, -1, 100 + (isOn == 0)});
}

int AutoPlay::OpenAutoPlay() { return ask(query::IsAutomatic{}); }
bool AutoPlay::isWanted() { return switchRequest->wanted(OpenAutoPlay() != 0); }

void AutoPlay::MHUtil() {
  ChatNham();
  CastStateSkill();
}

void AutoPlay::tell(const std::string& text) { tellPlayer(text); }
