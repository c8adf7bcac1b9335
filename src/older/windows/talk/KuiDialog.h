#pragma once
#include "older/windows/kit/OlderDialog.h"
#include "older/world/shell/NoticeRecords.h"

// A question of a character or a script, with its answers. Two quick taps beside them close it; without
// answers one tap does, or Return or Esc.
class KuiDialog : public OlderDialog {
 public:
  // `seconds`: from 2 on it closes by itself.
  static KuiDialog* create(const KUiQuestionAndAnswer& question, const KUiNpcSpr* picture, int seconds) {
    return make<KuiDialog>(question, picture, seconds);
  }
  bool init(const KUiQuestionAndAnswer&, const KUiNpcSpr*, int seconds);
  void update(float) override;

 private:
  void addQuestion(const std::string& text);
  void addAnswer(int index, int count, const std::string& text);
  void choose(int answer);
  void addPicture(const KUiNpcSpr&);
  void showCountdown();
  void touchedBeside(const Touch&) override;

  bool m_isOnlyText = false;
  WeakPtr<Label> m_closeLabel;
  int m_countdown = 0;         // frames
  int64_t m_lastTapTick = -1;  // beside the answers; -1: none
};
