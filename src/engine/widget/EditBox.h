#pragma once
#include "engine/scene/Sprite.h"
#include "engine/widget/TextField.h"

namespace engine {

class EditBox;
struct EditBoxDelegate {
  virtual ~EditBoxDelegate() = default;
  virtual void editBoxEditingDidBegin(EditBox*) {}
  virtual void editBoxTextChanged(EditBox*, const std::string&) {}
  // At the end, in this order.
  virtual void editBoxEditingDidEndWithAction(EditBox*, int) {}  // 3: the return key
  virtual void editBoxEditingDidEnd(EditBox*) {}
  virtual void editBoxReturn(EditBox*) {}  // after the return key only
};

class EditBox : public TextField {  // a field with a background, kinds of input, several lines
 public:
  // Numeric keeps only the digits of what is typed or pasted, but any set text. Decimal also takes comma,
  // full stop and blank. Lines: Enter begins a new row.
  enum Input { Any, Numeric, Decimal, Lines };
  enum Return { Done, Send, Search };
  static EditBox* create(Size, const std::string& background = "");  // "": none, nine-slice otherwise
  bool init(Size, const std::string& background);
  void setInput(Input);
  void setReturn(Return kind) { m_return = kind; }  // Send: the lines of a chat
  void setDelegate(EditBoxDelegate*);               // reset it before the delegate is destroyed

  void draw(Painter&, const Transform&) override;

 protected:
  void notify(FieldEvent) override;
  void ended(bool byReturn) override;
  bool accepts(char32_t) override;

 private:
  bool takesReturn() const override { return m_return == Send; }

  RefPtr<Sprite> m_background;
  EditBoxDelegate* m_delegate = nullptr;
  Input m_input = Any;
  Return m_return = Done;
};

}  // namespace engine
