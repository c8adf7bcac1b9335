// The HUD of the older client over an empty world, in both editions.
#include "Gallery.h"
#include "OlderData.h"
#include "legacy/login/ClientChoices.h"
#include "legacy/vn/game/KgameWorldVN.h"
#include "protocol/older/SendOlder.h"
#include "world/Entry.h"
#include "world/figures/KNpc.h"
#include "world/messages/OlderDispatch.h"
#include "world/player/KPlayer.h"
#include "world/shell/ClientValues.h"
#include "world/shell/Core.h"
#include "world/shell/CoreShell.h"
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
  if constexpr (std::is_same_v<World, KgameWorld>) world->hidechatCallback(nullptr);
}

// The player stands in the town, as after a login.
void showGame(Node& area) {
  openOlderData();
  nisgetinfo = true;
  static KCoreShell shell;
  g_pCoreShell = &shell;
  shell.SetCallDataChangedNofify(&g_ClientCallback);
  redirectOlder([](std::string_view) { return true; });
  g_InitCore();
  const Vec2 corner = area.toOwn({0, 0});
  area.add(make<KgameWorldVN>(), corner);
  for (const std::string& bytes : OlderEntry{}.messages())
    eachMessage({bytes.data(), bytes.size()}, [](const Message& message) {
      shell.NetMsgCallbackFunc(message);
      return true;
    });
}

const gallery::Page kPages[] = {{"Older game", showGame},
                                {"Older HUD", showHud<KgameWorldVN>},
                                {"Older HUD, plain", showHud<KgameWorld>}};

}  // namespace
