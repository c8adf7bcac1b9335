#include "gui/popups/Question.h"

#include <limits>
#include <vector>

#include "engine/engine.h"
#include "engine/scene/Touches.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/popups/ZELGuiMessageBox.h"

namespace {

constexpr char kQueueName[] = "questions";
constexpr int kAccept = 1;

struct Question {
  std::string text, buttons;
  std::function<void(bool)> answer;
  std::function<bool()> stillOpen;
  float seconds;
  int64_t endMs = std::numeric_limits<int64_t>::max();  // known once it is shown
};

int64_t nowMs() { return app().clock.steadyMs(); }

bool isMessageBoxOpen() {
  const auto* const box = ZELGameGuiManager::getInstance()->window<ZELGuiMessageBox>();
  return box && box->parent();
}

// A child of the game scene, so that it ends with the game. The first question is the one that is shown.
class QuestionQueue : public Node {
 public:
  bool init() {
    startUpdates();
    return Node::init();
  }

  void add(Question question) {
    const auto same = std::ranges::find(m_questions, question.text, &Question::text);
    if (same != m_questions.end()) {
      question.endMs = same->endMs;  // it may be on the screen
      *same = std::move(question);
    } else {
      m_questions.push_back(std::move(question));
    }
    update(0);
  }

 private:
  void update(float) override {
    for (size_t i = 0; i < m_questions.size();) {
      const bool open = !m_questions[i].stillOpen || m_questions[i].stillOpen();
      if (open && nowMs() < m_questions[i].endMs) {
        ++i;
        continue;
      }
      if (i == 0 && m_box) m_box->closeBox();
      const Question ended = take(i);
      if (!open) continue;
      ended.answer(false);
      ZELGameGuiManager::tellPlayer("Đã hết thời gian trả lời.");
    }
    const bool isMapLoading = parent()->child("loadingLayer");  // it would cover the question
    if (!m_questions.empty() && !isMessageBoxOpen() && !isMapLoading) show(m_questions.front());
  }

  void show(Question& question) {
    if (question.seconds > 0)
      question.endMs = std::min(question.endMs, nowMs() + static_cast<int64_t>(1000 * question.seconds));
    const auto answer = [this](int button) { take(0).answer(button == kAccept); };
    m_box = ZELGameGuiManager::getInstance()->AddMessageBox(question.text, answer, question.buttons.c_str());
    if (m_box) app().touches.markUnexpected(*m_box);
  }

  Question take(size_t index) {
    Question question = std::move(m_questions[index]);
    m_questions.erase(m_questions.begin() + static_cast<std::ptrdiff_t>(index));
    return question;
  }

  std::vector<Question> m_questions;
  WeakPtr<ZELGuiMessageBox> m_box;
};

}  // namespace

bool askQuestion(const std::string& text, std::function<void(bool)> answer, const char* buttons,
                 QuestionTerms terms) {
  Node* const scene = ZELGameGuiManager::gameScene();
  if (!scene) return false;
  auto* queue = scene->child<QuestionQueue>(kQueueName);
  if (!queue) {
    queue = make<QuestionQueue>();
    scene->addChild(queue, 0, kQueueName);
  }
  queue->add({text, buttons, std::move(answer), std::move(terms.stillOpen), terms.seconds});
  return true;
}

void showInBox(const std::string& text) {
  askQuestion(
      text, [](bool) {}, "OK|1|Enter");
}
