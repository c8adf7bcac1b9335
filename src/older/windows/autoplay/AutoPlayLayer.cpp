// What automatic play asks of the game layer.
#include "older/windows/chat/ChatBar.h"
#include "older/windows/chat/ChatCost.h"
#include "older/windows/game/AttackKeys.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/game/TypedLine.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

// Without those that the server has taken back: an aura of that kind would only switch off the one in use.
int KgameWorld::auxiliarySkill(int key) {
  const int skill =
      key >= 0 && key < AttackKeys::kCount ? m_attackKeys->keys()[static_cast<size_t>(key)].skill : 0;
  return Player[1].npc().m_SkillList.GetCurrentLevel(skill) > 0 ? skill : 0;
}

// This edition puts each learned aura on a key by itself, so the one in use stays.
void KgameWorld::useAura(int key) {
  const KNpc& own = Player[1].npc();
  if (own.m_SkillList.GetCurrentLevel(own.m_AuraSkillId) > 0) return;
  if (const int skill = auxiliarySkill(key); skill > 0) AttackKeys::switchOnAura(skill);
}

uint32_t KgameWorld::takeWaitingQuestion(int kind) {
  const auto question = m_chatBar->takeQuestion(kind);
  return question ? question->value : 0;
}

// Speaking may cost money, mana or need a level.
void KgameWorld::PostGameMessage(int channel, int costKind, const char* text, int, int) {
  const ChatCost cost = ownChatCost(costKind);
  if (!cost.allowed) return m_chatBar->gameLine("G_MESSAGE_SYSTEM_TONGZHI_HEAD", coreText(cost.refusal));
  constexpr std::string_view kEnding = "[U]";  // the text is UTF-8
  if (m_chatBar->window())
    m_chatBar->window()->PushChannelData(
        static_cast<uint32_t>(channel),
        std::string(cutText(text, kMostSent - kEnding.size())).append(kEnding));
}
