#pragma once
#include "engine/scene/Label.h"

namespace engine {

enum class FieldEvent { Began, Ended, Inserted, Deleted };

// Lengths count letters. Text may be read at any moment, also while it is edited. Password text is never
// logged.
class TextField : public Widget {
 public:
  static TextField* create(const TextStyle& = {});
  void setStyle(const TextStyle&);
  void setPlaceholder(const std::string&, const TextStyle&);
  void setText(const std::string&);  // silent, and of any length
  const std::string& text() const;
  void enterText(const std::string&);  // replaces the text as if the player had typed it
  void setMaxLength(int letters);      // 0: none; holds for typing, not for setText
  void setAlign(Align);
  void setPassword(bool);
  void setCursor(bool);
  void beginEditing();
  void endEditing();
  bool isEditing() const;
  void whenEdited(std::function<void(FieldEvent)>);
};

class EditBox;
struct EditBoxDelegate {
  virtual ~EditBoxDelegate() = default;
  virtual void editBoxEditingDidBegin(EditBox*) {}
  virtual void editBoxTextChanged(EditBox*, const std::string&) {}
  virtual void editBoxReturn(EditBox*) {}
  virtual void editBoxEditingDidEnd(EditBox*) {}
  virtual void editBoxEditingDidEndWithAction(EditBox*, int) {}  // 3: the return key
};

class EditBox : public TextField {  // a field with a background, kinds of input, several lines
 public:
  enum Input { Any, Numeric, Decimal, Lines };  // Lines: Enter begins a new row
  enum Return { Done, Send, Search };
  static EditBox* create(Size, const std::string& background = "");  // "": none, nine-slice otherwise
  void setInput(Input);
  void setReturn(Return);
  void setDelegate(EditBoxDelegate*);  // take it back when the delegate dies
};

}  // namespace engine
