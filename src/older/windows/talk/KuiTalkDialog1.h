#pragma once
#include "older/windows/kit/OlderDialog.h"

// A question with two answers, of another player or of the client itself, or the notice that the character
// has died.
class KuiTalkDialog1 : public OlderDialog {
 public:
  enum Kind {
    OwnQuestion = 0,
    Death = 3,
    TeamInvitation = 7,
    TeamApplication = 8,
    FriendRequest = 11,
    TradeRequest = 12,
    GuildApplication = 14,
    GuildInvitation = 17
  };
  struct Answers {
    const char *agree = "G_TEXT_AGREE_JOIN", *refuse = "G_TEXT_REFUSE";  // keys of the core's texts
    PanelLength questionTop = panelSize::H - 26, keysY = 40;
    bool opensByItself = false;  // then it takes no keys, and no touches beside its panel
  };
  // `value` and `name`: who asks, as the answer needs it.
  static KuiTalkDialog1* create(const std::string& text, int kind, uint32_t value, const std::string& name,
                                const Answers& answers) {
    return make<KuiTalkDialog1>(text, kind, value, name, answers);
  }
  bool init(const std::string& text, int kind, uint32_t value, const std::string& name, const Answers&);
  // The client's own question: `agree` is the word on the key that does `act`.
  static KuiTalkDialog1* create(const std::string& text, const std::string& agree, std::function<void()> act,
                                const Answers& answers) {
    return make<KuiTalkDialog1>(text, agree, std::move(act), answers);
  }
  bool init(const std::string& text, const std::string& agree, std::function<void()> act, const Answers&);
  void update(float) override;  // the notice of a death closes when the character lives again
  int kind() const { return m_kind; }
  void answer(bool agrees);

  // Nothing calls this.
  uint32_t value() const { return m_value; }

 private:
  bool showQuestion(const std::string& text, const Answers&);
  void hideForAWhile();
  void addAnswers(const std::string& agree, const std::string& refuse, PanelLength y);
  void addAnswer(const std::string& text, PanelPlace at, bool agrees, float letters = 14);

  int m_kind = OwnQuestion;
  bool m_opensByItself = false;
  uint32_t m_value = 0;
  std::string m_name;
  std::function<void()> m_act;
};
