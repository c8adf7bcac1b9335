/*
 * Builds the request that switches automatic play and sends it. With argument -1 it first prepares
 * player 1: old target marks go, the route flags are reset, the option is stored and, for mode 1,
 * the tables are loaded anew. A table that fails to load ends the call before anything is sent.
 * With another argument only the mode and the argument are filled in.
 */
#include "core/files/Paths.h"
#include "older/world/figures/KNpc.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/Requests.h"
#include "protocol/older/SendOlder.h"

namespace {

// Reads what automatic play needs. False: something is missing, and the player has been told.
bool loadTables(KPlayer& player) {
  const auto refuse = [](const std::string& text) {
    tellPlayer(text);
    return false;
  };
  // All four are emptied before the first load, so a refusal halfway leaves no rows from an
  // earlier start in the tables behind it.
  static_cast<KTabFile&>(player.m_Route).Clear();
  player.m_CartRoute.Clear();
  player.m_BuffTable.Clear();
  player.m_AutoSettings.Clear();
  if (!player.m_CartRoute.Load("\\update10\\settings\\mappos\\biao_pos.txt"))
    return refuse("biao_pos.txt không tồn tại, vui lòng liên hệ GM để xử lý!");
  if (!player.m_BuffTable.Load("\\update10\\settings\\Ai\\skill.txt"))
    return refuse("settings\\Ai\\skill.txt không tồn tại");
  if (!player.m_AutoSettings.Load("\\update10\\settings\\MagicDesc.ini"))
    return refuse("MagicDesc.ini Dữ liệu có lỗi, liên hệ GM để xử lý!");
  // The number in the file name comes from the character's name, so the route belongs to him. It
  // is loaded only while m_AutoRouteOn is set.
  const std::string route = textf("vq50ai/%u_Pos.txt", g_FileName2Id(player.npc().m_Name.c_str()));
  if (player.unoffered().m_AutoRouteOn && !player.m_Route.Load(route.c_str()))
    return refuse(coreText("AUTOPLAY_WRONG_PATH"));
  return true;
}

}  // namespace

void SendClientAutoPlay(int mode, int argument, int option) {
  SwitchAutoPlay request{.mode = mode, .argument = argument};
  constexpr int kPrepare = -1;
  if (argument == kPrepare) {
    KPlayer& player = Player[1];
    KNpc& own = player.npc();
    // This has to run before m_AutoLastTarget is zeroed below, or the mark on that figure would
    // stay.
    for (const int marked : {own.m_TargetNpc, player.m_AutoLastTarget})
      if (Npc->isSlot(marked)) Npc[marked].m_AutoTargetMark = 0;
    player.m_AutoRouteChosen = player.m_AutoRouteBack = false;
    player.m_AutoLastTarget = 0;
    player.m_nAutoOption = option;
    if (mode == 1) player.m_bImmedBuff = 1;  // casts the missing states at once
    player.ApplyRoomInfo(0);
    if (mode == 1 && !loadTables(player)) return;
    const AutoPickUp& pick = player.unoffered().m_AutoPick;
    const int options[] = {player.m_AutoSpareGold, option,     pick.money,          pick.coloredItems,
                           pick.namedItems,        pick.other, pick.coloredAndMoney};
    // The order of the array is the order in the request. Each value is cut to one byte: 256 would
    // arrive as 0.
    for (size_t i = 0; i < std::size(options); ++i) request.options[i] = static_cast<uint8_t>(options[i]);
  }
  sendOlder(request);
}
