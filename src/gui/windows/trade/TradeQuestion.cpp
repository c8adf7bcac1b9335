/*
 * Puts another player's trade request to the user and sends back the answer. The phase in m_nTrade
 * tells whether a question is open, so it links asking, answering and closing.
 */
#include "gui/windows/trade/TradeQuestion.h"

#include "gui/popups/Question.h"
#include "net/CGameState.h"
#include "protocol/Send.h"
#include "protocol/Trade.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELEntity.h"

namespace {

void sendAnswer(const TradeRequest& request, bool accept) {
  send(TradeAnswer{.accept = accept, .askerId = request.askerId, .askedId = request.askedId});
}

void answer(const TradeRequest& request, bool accept) {
  int& phase = GetGameState().m_nTrade;
  const bool stillAsked = phase == CGameState::kTradeAsked;  // a trade may have begun meanwhile
  sendAnswer(request, accept && stillAsked);
  // Reset only if the question was still pending; otherwise this would wipe out the phase of a
  // trade that has begun.
  if (stillAsked) phase = CGameState::kNoTrade;
}

}  // namespace

void askWhetherToTrade(const TradeRequest& request) {
  const ZELGameScene* const scene = ZELGameScene::getInstance();
  const ZELEntity* const asker = scene ? scene->FindCharacterByID(request.askerId) : nullptr;
  static uint32_t askerId;  // of the open question
  const int phase = GetGameState().m_nTrade;
  // Must come before the refusal below, which would otherwise turn down the asker whose question
  // is still open.
  if (phase == CGameState::kTradeAsked && askerId == request.askerId) return;  // he has pressed twice
  if (!asker || phase != CGameState::kNoTrade) return sendAnswer(request, false);
  askerId = request.askerId;
  // Set before asking, because stillOpen reads it.
  GetGameState().m_nTrade = CGameState::kTradeAsked;
  askQuestion(asker->m_name + " muốn giao dịch với bạn, bạn có đồng ý không?",
              [request](bool accept) { answer(request, accept); }, "Chấp nhận|1|Enter|Từ chối|2|Esc",
              {.stillOpen = [] { return GetGameState().m_nTrade == CGameState::kTradeAsked; }});
}
