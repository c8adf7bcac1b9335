#include "gui/popups/Question.h"

#include <limits>
#include <vector>

#include "engine/engine.h"
#include "engine/scene/Touches.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/popups/ZELGuiMessageBox.h"

namespace {

constexpr char kQueueName[] = "questions";
constexpr char kOnlyOk[] = "OK|1|Enter";
constexpr int kAccept = 1;
constexpr int64_t kNoEnd = std::numeric_limits<int64_t>::max();

struct Question {
  std::string text, buttons;
  std::function<void(bool)> answer;
  std::function<bool()> stillOpen;
  float seconds;
  int64_t endMs = kNoEnd;  // known once it is shown
};

int64_t nowMs() { return app().clock.steadyMs(); }

std::string withoutDigits(std::string text) {
  std::erase_if(text, [](char byte) { return byte >= '0' && byte <= '9'; });
  return text;
}

// Return may be meant for what the player types. A single "OK" has both keys anyway.
std::string withoutReturn(std::string buttons) {
  constexpr std::string_view kReturn = "|Enter";
  if (const size_t at = buttons.find(kReturn); at != std::string::npos)
    buttons.replace(at, kReturn.size(), "|_");
  return buttons;
}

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
      // It may be on the screen; then its time begins anew.
      question.endMs = same->endMs == kNoEnd ? kNoEnd : endOf(question);
      *same = std::move(question);
    } else {
      if (question.buttons == kOnlyOk) dropOlderCount(question.text);
      // Those with a time limit wait for each other. Of all others, the newest is shown.
      const auto place = std::ranges::find(m_questions, 0.f, &Question::seconds);
      if (place == m_questions.begin()) closeBox();
      m_questions.insert(place, std::move(question));
    }
    update(0);
  }

 private:
  void closeBox() {
    if (!m_box) return;
    app().touches.markClosing(*m_box->child("panel"));
    m_box->closeBox();
  }

  // The server may count, as "10 giây", "9 giây", ...
  void dropOlderCount(const std::string& text) {
    const auto older = std::ranges::find_if(m_questions, [&](const Question& other) {
      return other.buttons == kOnlyOk && withoutDigits(other.text) == withoutDigits(text);
    });
    if (older == m_questions.end()) return;
    if (older == m_questions.begin()) closeBox();
    m_questions.erase(older);
  }

  void update(float) override {
    for (size_t i = 0; i < m_questions.size();) {
      const bool open = !m_questions[i].stillOpen || m_questions[i].stillOpen();
      if (open && nowMs() < m_questions[i].endMs) {
        ++i;
        continue;
      }
      if (i == 0) closeBox();
      const Question ended = take(i);
      if (!open) continue;
      ended.answer(false);
      ZELGameGuiManager::tellPlayer("Đã hết thời gian trả lời.");
    }
    const bool isMapLoading = parent()->child("loadingLayer");  // it would cover the question
    if (!m_questions.empty() && !isMessageBoxOpen() && !isMapLoading) show(m_questions.front());
  }

  void show(Question& question) {
    if (question.endMs == kNoEnd) question.endMs = endOf(question);
    const auto answer = [this](int button) {
      const Question answered = take(0);
      answered.answer(button == kAccept);
    };
    const std::string buttons = withoutReturn(question.buttons);
    m_box = ZELGameGuiManager::getInstance()->AddMessageBox(question.text, answer, buttons.c_str());
    if (!m_box) return;
    m_box->leaveScreenFree();  // nobody may be kept from fighting or drinking
    app().touches.markUnexpected(*m_box);
  }

  static int64_t endOf(const Question& question) {
    return question.seconds > 0 ? nowMs() + static_cast<int64_t>(1000 * question.seconds) : kNoEnd;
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
  askQuestion(text, [](bool) {}, kOnlyOk);
}
