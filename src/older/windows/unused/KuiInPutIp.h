#pragma once
#include "older/windows/kit/OlderDialog.h"

// Asks for a server's address. Whoever opens it learns which button closed it by the button's tag, and reads
// the address from here.
//
// As a field's delegate it says what to enter; its own fields show that themselves.
class KuiInPutIp : public OlderDialog, public engine::EditBoxDelegate {
 public:
  static constexpr int kOk = 1, kCancel = 2;
  static KuiInPutIp* create(std::function<void(Node* button)> closed);
  bool init();
  void editBoxEditingDidBegin(EditBox*) override;
  void mianCancelCallback(Node* button) { finish(button, kCancel); }
  std::string address() const;                                   // of the upper field, else of the lower one
  static uint16_t FilterTextColor(char* text, uint16_t length);  // without control codes; the new length

 private:
  void finish(Node* button, int tag);
  EditBox* addField(Vec2 at, char* (*convert)(char*));  // converts what is typed
  WeakPtr<EditBox> m_upper, m_lower;
};
