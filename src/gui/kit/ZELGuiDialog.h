#pragma once
#include <string>

#include "engine/engine.h"
#include "gui/kit/PanelDrag.h"

// The base of most windows. A touch on its layout raises the window and drags the layout; touches beside it
// pass through. A window that is built in code passes no file, and may give its own panel to `setLayout`.
class ZELGuiDialog : public Layer {
 public:
  static ZELGuiDialog* create(const std::string& xmlFile);

  // Centers the layout. Its button with tag 10, or else its "CloseBox", calls `close`.
  bool init(const std::string& xmlFile = "");
  virtual void close();           // removes the window from its parent
  virtual void onInitDialog() {}  // each time the window enters the scene
  void onEnter() override;

  Node* layout() const { return m_layout; }  // null: none

  // By tag, anywhere in the layout. Null if there is none of that class.
  Widget* getControl(int tag) const { return control<Widget>(tag); }
  Button* getButton(int tag) const { return control<Button>(tag); }
  Panel* getLayout(int tag) const { return control<Panel>(tag); }
  Label* getLabel(int tag) const { return control<Label>(tag); }
  template <class T>
  T* control(int tag) const {
    return m_layout ? m_layout->find<T>(tag) : nullptr;
  }

 protected:
  // Adds the node to the window unless it has a parent.
  void setLayout(Node* layout);

 private:
  bool beginDrag(const Touch&);

  WeakPtr<Node> m_layout;
  PanelDrag m_drag;
};
