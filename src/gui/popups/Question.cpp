#include "gui/popups/Question.h"

#include <utility>

#include "gui/ZELGameGuiManager.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "scene/ZELGameScene.h"

namespace {

constexpr char kNodeName[] = "openQuestion";
constexpr int kAccept = 1;

// A child of the message box, so that it learns when the box goes.
struct OpenQuestion : Node {
  void answer(bool accepted) {
    if (const auto pending = std::exchange(onAnswer, nullptr)) pending(accepted);
  }

  void onExit() override {
    if (const ZELGameScene* scene = ZELGameScene::getInstance(); scene && !scene->isLeaving()) answer(false);
    Node::onExit();
  }

  std::string text;
  std::function<void(bool)> onAnswer;
};

}  // namespace

ZELGuiMessageBox* askQuestion(const std::string& text, std::function<void(bool)> answer,
                              const char* buttons) {
  ZELGameGuiManager& manager = *ZELGameGuiManager::getInstance();
  // Refusing the older of two equal questions would also refuse the newer one.
  if (ZELGuiMessageBox* const shown = manager.window<ZELGuiMessageBox>())
    if (auto* older = dynamic_cast<OpenQuestion*>(shown->child(kNodeName)); older && older->text == text)
      older->onAnswer = nullptr;

  auto* const question = make<OpenQuestion>();
  question->text = text;
  question->onAnswer = std::move(answer);
  ZELGuiMessageBox* const box = manager.AddMessageBox(
      text, [question](int button) { question->answer(button == kAccept); }, buttons);
  if (box) box->addChild(question, 0, kNodeName);
  return box;
}
