#pragma once
// Builds a layout file as plain sprites and labels on a screen of 1024 x 768:
//
//   <gui><dialog><controls>
//     <item id="7" type="Button" rect="100,50,120,40" pack="interfaces" group="3" frame="10"/>
//   </controls></dialog></gui>
//
// Its buttons are two pictures and take no touches: the owner calls `checkButtonHit` and sets their look.
#include <deque>
#include <memory>
#include <string>
#include <string_view>

#include "engine/engine.h"

class ZELGuiParser {
 public:
  static constexpr Size kScreen{1024, 768};

  struct Element {
    int id = -1;
    std::string type;
    WeakPtr<Node> node;  // null if the type has none, its picture is missing, or it was removed
    Rect rect;           // from the lower left
    Rect hitRect;        // this and the two pictures are for buttons only
    WeakPtr<Sprite> normalSprite, pressedSprite;
  };

  // Returns null if the file is missing or not a layout.
  static std::unique_ptr<ZELGuiParser> create(const std::string& file);
  static std::unique_ptr<ZELGuiParser> createFromText(std::string_view xml);

  Node* getRootNode() const { return m_root; }  // for the owner to add to its scene

  // Null: there is none of that id and type.
  Element* getElement(int id);
  TextField* getTextField(int id);  // of an "EditBox"

  // Both also release pressed buttons.
  void setVisible(bool visible);
  void setElementVisible(int id, bool visible);

  // The first button at that point that shows its normal picture, even under a hidden root; -1: none.
  int checkButtonHit(const Vec2& point) const;
  void setButtonState(int id, bool pressed);

  // Nothing calls this.
  Label* getText(int id);  // of a "Static"

 private:
  RefPtr<Node> m_root;
  std::deque<Element> m_elements;  // in the order of the file
};
