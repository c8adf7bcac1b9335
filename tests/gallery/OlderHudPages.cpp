// The HUD of the older client over an empty world, in both editions.
#include "Gallery.h"
#include "OlderData.h"
#include "legacy/login/ClientChoices.h"
#include "legacy/vn/game/KgameWorldVN.h"
#include "world/figures/KNpc.h"
#include "world/player/KPlayer.h"
#include "world/shell/ClientValues.h"
#include "world/shell/Globals.h"

namespace {

void enter() {
  nisgetinfo = true;
  m_bIsPlayerInGame = 1;
  Player[1].m_nNpcIndex = 1;
  Player[1].m_nExp = 43120;
  Player[1].m_nNextLevelExp = 100000;
  KNpc& own = Npc[1];
  own.m_Name = "Lâm Phong";
  own.m_Level = 36;
  own.m_CurrentLife = 1564;
  own.m_CurrentLifeMax = 2005;
  own.m_CurrentMana = 620;
  own.m_CurrentManaMax = 1000;
  own.m_CurrentStamina = 180;
  own.m_CurrentStaminaMax = 200;
  std::snprintf(m_ClientChoices.szServerTitle, sizeof m_ClientChoices.szServerTitle, "Trúc Xanh");
}

template <class World>
void showHud(Node& area) {
  openOlderData();
  enter();
  const Vec2 corner = area.toOwn({0, 0});
  area.add(LayerColor::create({110, 135, 80}), corner);
  World* const world = area.add(make<World>(), corner);
  world->setDialogEnble(true);
}

const gallery::Page kPages[] = {{"Older HUD", showHud<KgameWorldVN>},
                                {"Older HUD, plain", showHud<KgameWorld>}};

}  // namespace
