#pragma once
#include <functional>
#include <string>

#include "engine/engine.h"

// A modal keypad above the running scene, which also takes digits from the keyboard. It closes before it
// calls back; "Hủy" calls nothing. The openers return null if no scene is running.
class ZELGuiNumPad : public Layer, public engine::Typing {
 public:
  using Done = std::function<void(const std::string& digits)>;

  // Asks for a code of up to 8 digits, shown as "*". An empty `extraLabel` leaves the extra button out.
  static ZELGuiNumPad* show(const std::string& title, const std::string& hint, Done onDone, int minDigits = 1,
                            const std::string& extraLabel = "", std::function<void()> onExtra = {});
  // Asks for a number from 1 (0 with `allowZero`) to `maxValue`. Opens nothing if that is 0.
  static ZELGuiNumPad* showNumber(const std::string& title, const std::string& hint,
                                  std::function<void(uint32_t)> onValue, uint32_t maxValue,
                                  uint32_t initial = 0, bool withMaxButton = false, bool allowZero = false);
  // Lets the player edit the number in a field, as if it were typed there. `maxValue` 0: as many nines as the
  // field's length allows, at most 9.
  static ZELGuiNumPad* showForField(TextField&, const std::string& title, const std::string& hint,
                                    uint32_t maxValue = 0, bool withMaxButton = false);

  void onEnter() override;
  void onExit() override;
  void appendDigit(int digit);
  void backspace();
  uint32_t currentValue() const;
  void closeSelf() { removeFromParent(); }
  void whenClosed(std::function<void()> handler) { m_onClosed = std::move(handler); }  // in the next frame

 private:
  bool build(const std::string& title, const std::string& hint, Done onDone, int minDigits,
             const std::string& extraLabel, std::function<void()> onExtra);
  void buildKeys(Node& panel, const std::string& extraLabel, std::function<void()> onExtra);
  void setDigits(const std::string& digits);
  void refreshDisplay();
  void confirm();
  void openKeyboard();
  void typed(const std::string& text) override;
  void composing(const std::string& text, int) override;
  void pressed(engine::Key, bool withShift) override;

  std::string m_digits;
  bool m_isProposal = false;  // the first digit replaces the number that the pad was opened with
  size_t m_composed = 0;      // how many of the last digits an input method may still change
  Done m_onDone;
  std::function<void()> m_onClosed;
  Label* m_displayLabel = nullptr;
  Label* m_messageLabel = nullptr;
  int m_minDigits = 1;
  bool m_numberMode = false;
  bool m_allowZero = false;
  uint32_t m_maxValue = 0;
};
