// The game layer's message boxes, and how the game ends or connects again.
#include "core/text/Translate.h"
#include "net/CGameClient.h"
#include "older/windows/chat/ChatBar.h"
#include "older/windows/game/GameLoop.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/login/ClientChoices.h"
#include "older/windows/login/Klogin_f.h"
#include "older/windows/login/KuiWarnInfo.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Ticks.h"

void KgameWorld::cleanClient() {
  if (nAcclient) {
    m_bIsClientConnecting = 0;
    nAcclient->setBufferEmpty();
  }
  if (!g_pClient) return;
  g_pClient->setBreakTheead(true);
  m_bIsGameSevConnecting = 0;
  g_pClient->setBufferEmpty();
  g_pClient->Cleanup(0);
}

void KgameWorld::_quitGame(bool stay, Scene* (*next)()) {
  const RefPtr<Node> keep = this;
  cleanClient();
  nPlaceId = nNativePlaceId = -1;
  _clientOperation = false;
  if (stay) return;
  m_bIsPlayerInGame = 0;
  g_ReleaseCore();
  *autoPlay = {};
  app().screen.setStatistics(false);  // which only game masters switch
  app().pictures.dropUnused();
  app().scenes.replace(next ? next() : loginScene());
}

KuiWarnInfo* KgameWorld::relinkBox() const {
  for (Node* const child : children())
    if (auto* const box = dynamic_cast<KuiWarnInfo*>(child); box && box->relinks()) return box;
  return nullptr;
}

void KgameWorld::enterAgain() {
  // What the player tried while there was no connection doesn't end automatic play.
  _clientOperation = false;
  const bool hadStall = NpcSet->GetNPCBaiTan(Player[1].m_nNpcIndex) == 1,
             wasTrading = Player[1].CheckTrading(),
             wantsTrade = Player[1].hasNpc() && Player[1].npc().GetMenuState() == MenuState::kTradeOpen;
  closeDialog(true);  // they show what the server sends anew
  close(slot::kOwnStall);
  close(slot::kFriends);      // it asks for its lists when it opens
  close(slot::kOwnQuestion);  // what it names may have another number
  close(slot::kTextInput);    // the server no longer waits for their answers
  close(slot::kProgress);
  close(slot::kTeam);
  // The server has forgotten these questions, and the numbers of who asks may mean somebody else. Friends are
  // named.
  for (const int kind :
       {KuiTalkDialog1::TeamInvitation, KuiTalkDialog1::TeamApplication, KuiTalkDialog1::TradeRequest,
        KuiTalkDialog1::GuildApplication, KuiTalkDialog1::GuildInvitation})
    while (m_chatBar->takeQuestion(kind)) {
    }
  KPlayer& player = Player[1];
  const PlayerSession session = player;
  g_ReleaseCore();
  static_cast<PlayerSession&>(player) = session;
  // Awards are given for the minutes of one login.
  player.m_nAwardValue.fill(
      static_cast<int>((g_SubWorldSet->GetGameTime() - player.m_enteredAt) / kTicksPerMinute));
  m_loop->beginEntry(wantsTrade, hadStall);
  if (wasTrading) tellPlayer("Giao dịch đã kết thúc khi kết nối lại. Hãy xem lại hành trang.");
}

Scene* KgameWorld::loginScene() const { return Klogin_f::scene(); }

KuiWarnInfo* KgameWorld::makeRelinkBox(const char* text) const {
  return KuiWarnInfo::ccMessageBox_new(text, "warning", kRelinkBox, 0, 0);
}

void KgameWorld::ccMessageBox_new(const char* text, const char* title, bool replace, int kind, int value,
                                  int value2) {
  if (kind == kRelinkBox) {  // it stands alone: no other box may hide it
    if (KuiWarnInfo* const box = relinkBox()) return box->relinkAgain();
    closeDialog(true);
    while (isOpen(slot::kMessageBox)) close(slot::kMessageBox);
    clearQuickItems();
    _quitGame(true);
  }
  if (replace && !relinkBox()) close(slot::kMessageBox);  // closing that one would end its attempt
  const char* const shown = text ? text : "";
  const bool isShown = std::ranges::any_of(children(), [&](const Node* child) {
    return child->tag() == slot::kMessageBox.tag && !child->name().empty() && child->name() == shown;
  });
  if (isShown && kind == KuiWarnInfo::ClosesOnTouch) return;  // each box would need a tap
  // Not `open`: several boxes may lie on each other.
  KuiWarnInfo* const box =
      kind == kRelinkBox ? makeRelinkBox(shown)
                         : KuiWarnInfo::ccMessageBox_new(shown, title ? title : "", kind, value, value2);
  addChild(box, slot::kMessageBox.z, slot::kMessageBox.tag);
  if (relinkBox()) box->setZ(slot::kMessageBox.z + 1);  // no window may hide how the client connects again
  box->setName(shown);
}

// The server is about to close the connection. The next frame leads to the start screen; the text outlives
// it.
void KgameWorld::KickOutGame() {
  m_bIsGameSevConnecting = 0;
  nisgetinfo = false;
  app().device.messageBox(coreText("G_TEXT_KICK_OUT"), coreText("G_TITLE_HELP"));
}
