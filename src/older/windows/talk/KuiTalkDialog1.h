#pragma once
#include "older/windows/kit/OlderDialog.h"

// A question with two answers, mostly of another player, or the notice that the character has died.
class KuiTalkDialog1 : public OlderDialog {
 public:
  enum Kind {
    Death = 3,
    TeamInvitation = 7,
    TeamApplication = 8,
    FriendRequest = 11,
    TradeRequest = 12,
    GuildApplication = 14,
    GuildInvitation = 17,
    ThrowAway = 100,  // an item; only this client asks these two
    Dismantle = 101
  };
  struct Answers {
    const char *agree = "G_TEXT_AGREE_JOIN", *refuse = "G_TEXT_REFUSE";  // keys of the core's texts
    PanelLength questionTop = panelSize::H - 26, keysY = 40;
  };
  // `value` and `name`: who asks, as the answer needs it.
  static KuiTalkDialog1* create(const std::string& text, int kind, uint32_t value, const std::string& name,
                                const Answers& answers) {
    return make<KuiTalkDialog1>(text, kind, value, name, answers);
  }
  bool init(const std::string& text, int kind, uint32_t value, const std::string& name, const Answers&);
  void update(float) override;  // the notice of a death closes when the character lives again
  int kind() const { return m_kind; }
  void answer(bool agrees);

  // Nothing calls this.
  uint32_t value() const { return m_value; }

 private:
  void addAnswer(const std::string& text, PanelPlace at, bool agrees, float letters = 14);

  int m_kind = 0;
  uint32_t m_value = 0;
  std::string m_name;
};
