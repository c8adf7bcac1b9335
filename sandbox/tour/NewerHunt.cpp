#include "sandbox/tour/NewerHunt.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace tour::newerHunt {
namespace {

using Auto = ZELGuiAutoAttack;

constexpr std::pair<const char*, bool Auto::*> kSwitches[] = {{"in place", &Auto::auto_begin_origin},
                                                              {"area", &Auto::auto_begin_range},
                                                              {"skills", &Auto::auto_use_magic},
                                                              {"joins teams", &Auto::auto_in_team},
                                                              {"heals the team", &Auto::auto_buff_team},
                                                              {"picks up", &Auto::auto_picup},
                                                              {"life", &Auto::auto_prot_hp},
                                                              {"mana", &Auto::auto_prot_mp},
                                                              {"aid", &Auto::auto_ds_aid},
                                                              {"sits down", &Auto::auto_ds_resume}};

Auto& autoPlay() { return *Auto::getInstance(); }

const ZELEntity* neighbor() {  // that he can strike without a step
  const auto& all = gameScene().m_entities;
  const auto found = std::ranges::find_if(all, [](const auto& entry) {
    return entry.second->isAttackable() && gameScene().FindNpcByID(entry.second->m_tempId) == entry.second &&
           stepsBetween(ownCell(), cellOfPoint(entry.second->position())) == 1;
  });
  return found == all.end() ? nullptr : found->second;
}

}  // namespace

void begin(const std::function<size_t(size_t)>& below) {
  Auto& options = autoPlay();
  if (!options.isLoaded()) options.LoadConfig();
  options.SetConfig_Skill();
  for (const auto& [name, option] : kSwitches) options.*option = below(2) == 0;
  if (options.auto_begin_range) {
    options.centerAreaHere();
    options.auto_range_r = static_cast<int>(3 + below(20));
  }
  options.auto_need_hp = static_cast<int>(10 + below(90));
  options.auto_need_mp = static_cast<int>(10 + below(90));
  for (bool& filter : options.pickupFilters) filter = below(3) == 0;
  for (int skill = 0; skill < std::ssize(options.supportSkills()); ++skill)
    if (below(2) == 0) options.OnAddListSkill(skill);
  if (below(3) == 0) options.OnAuto_SetPosSit();
  options.OnSaveButtenCleck();
  if (!mainPlayer().isAutoTraining()) options.OnOffAutoAttackSummon();
}

bool hasWork() {
  if (!mainPlayer().isAutoTraining() || gameScene().m_mapFileName == realm::kTown) return false;
  return !autoPlay().auto_begin_origin || neighbor();
}

std::string deeds() {
  const ZELMainPlayer& player = mainPlayer();
  const ZELEntity* const target = gameScene().getSelectedTarget();
  return textf("%lld %d %d %d", static_cast<long long>(player.m_exp), static_cast<int>(player.m_hp),
               static_cast<int>(player.m_mp), target ? static_cast<int>(target->m_hp) : 0);
}

std::string words() {
  constexpr std::string_view kGains = "Nhận được";
  std::string text;
  const auto* const chat = ZELGameGuiManager::getInstance()->window<ZELGuiChat>();
  if (!chat) return text;
  for (const ChatMessage& line : chat->messages())
    if (line.senderName.empty() && !line.text.starts_with(kGains)) text += line.text;
  return text;
}

std::string situation() {
  const Vec2 cell = ownCell();
  std::string text = textf("on %s at %.0f,%.0f", gameScene().m_mapFileName.c_str(), cell.x, cell.y);
  for (const auto& [name, option] : kSwitches)
    if (autoPlay().*option) text += std::string(", ") + name;
  const ZELMainPlayer& player = mainPlayer();
  if (const ZELEntity* const other = neighbor()) text += ", beside " + other->m_name;
  return text + textf(", potions at %d/%d %%; life %d of %d, action %d, %s", autoPlay().auto_need_hp,
                      autoPlay().auto_need_mp, static_cast<int>(player.m_hp),
                      static_cast<int>(player.m_maxHp), static_cast<int>(player.m_action),
                      gameScene().getSelectedTarget() ? "a target" : "no target");
}

}  // namespace tour::newerHunt
