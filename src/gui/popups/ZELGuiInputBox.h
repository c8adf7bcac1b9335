#pragma once
// Boxes for typed input. Each adds itself to the game scene; outside the game it is attached nowhere.
#include <functional>
#include <string>

#include "engine/engine.h"

// Asks for one line of text. The callback gets it trimmed, and is not called for a blank entry.
class ZELGuiInputBox : public Layer {
 public:
  using Callback = std::function<void(const std::string&)>;

  // `maxLength`: bytes; 0 or less: no limit. The box stays open until the text fits.
  static ZELGuiInputBox* show(const std::string& prompt, Callback, int maxLength);
  void closeSelf() { removeFromParent(); }

 private:
  void initWith(const std::string& prompt, Callback, int maxLength);
  void confirm();

  TextField* m_textField = nullptr;
  Callback m_callback;
  int m_maxLength = 0;
};

// Asks for an amount on the number pad. It is not modal.
class ZELGuiMoneyInputBox : public Layer {
 public:
  static constexpr int kGuildDonation = 97;  // the only request id for which something is sent

  static ZELGuiMoneyInputBox* create(const std::string& prompt, int requestId, void* userData = nullptr);
  static void close(ZELGuiMoneyInputBox* box);
  void onConfirm(uint32_t amount);
  void* userData() const { return m_userData; }

 private:
  void initWithData(const std::string& prompt, int requestId, void* userData);

  int m_requestId = 0;
  void* m_userData = nullptr;
};
