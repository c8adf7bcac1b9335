#include "gui/windows/trade/TradeQuestion.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "net/CGameState.h"
#include "protocol/Send.h"
#include "protocol/Trade.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELEntity.h"

namespace {

constexpr int kAccept = 1;

void sendAnswer(const TradeRequest& request, bool accept) {
  send(TradeAnswer{.accept = accept, .askerId = request.askerId, .askedId = request.askedId});
}

// A child of the message box. If the box goes without a press, as when another replaces it, that is a
// refusal.
class OpenQuestion : public Node {
 public:
  bool init(const TradeRequest& request) {
    m_request = request;
    return true;
  }

  void answer(bool accept) {
    if (std::exchange(m_answered, true)) return;
    int& phase = GetGameState().m_nTrade;
    const bool stillAsked = phase == CGameState::kTradeAsked;  // a trade may have begun meanwhile
    sendAnswer(m_request, accept && stillAsked);
    if (stillAsked) phase = CGameState::kNoTrade;
  }

  void onExit() override {
    if (ZELGameScene::getInstance()) answer(false);
    Node::onExit();
  }

 private:
  TradeRequest m_request{};
  bool m_answered = false;
};

}  // namespace

void askWhetherToTrade(const TradeRequest& request) {
  const ZELGameScene* const scene = ZELGameScene::getInstance();
  const ZELEntity* const asker = scene ? scene->FindCharacterByID(request.askerId) : nullptr;
  if (!asker || GetGameState().m_nTrade != CGameState::kNoTrade) return sendAnswer(request, false);
  auto* const question = make<OpenQuestion>(request);
  ZELGuiMessageBox* const box = ZELGameGuiManager::getInstance()->AddMessageBox(
      asker->m_name + " muốn giao dịch với bạn, bạn có đồng ý không?",
      [question](int button) { question->answer(button == kAccept); }, "Chấp nhận|1|Enter|Từ chối|2|Esc");
  if (!box) return sendAnswer(request, false);
  box->addChild(question);
  GetGameState().m_nTrade = CGameState::kTradeAsked;
}
