/*
 * Builds the yes/no boxes that guard selling and discarding. The two questions that replace the
 * item menu create their buttons first, derive the box size from the buttons and the measured
 * text, and then share one function that lays out the text, keeps the box on the screen and opens
 * it as a popup. The modal question has a fixed layout on a dimmed layer above the running scene.
 */
#include "gui/windows/bag/BagQuestions.h"

#include <algorithm>

#include "engine/scene/Touches.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemPopup.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/bag/BagActions.h"

namespace bag {
namespace {

using Gui = ZELGameGuiManager;

constexpr float kMainBagButtonScale = 10.f / 7, kSubBagButtonScale = 9.f / 7;
constexpr float kButtonRowY = 25, kTextMargin = 10;
constexpr int kModalZ = 20000;

// `closes` is the node that a click removes: the box itself, or the dimmer around it. It is held
// by reference, so it must live as long as the button. An answer without an action is the
// cancelling one and gets Escape; one with an action gets Return.
Button* addAnswer(Node& box, Node& closes, const std::string& title, float scale,
                  std::function<void()> action = {}) {
  Button* button = box.add(Gui::createCommonButton(title), {}, 1);
  button->setScale(button->scaleX() * scale);
  // Must come before the next statement, which moves `action` away and leaves nothing reliable to
  // test.
  button->setKeys({action ? engine::Key::Return : engine::Key::Escape});
  button->whenClicked([&closes, action = std::move(action)] {
    closes.removeFromParent();
    if (action) action();
  });
  return button;
}

void showInPlaceOfMenu(Node& box, Size size, Vec2 center, const std::string& text, const TextStyle& style,
                       float textAboveCenter) {
  const Size screen = kit::screenSize();
  box.setSize(size);
  kit::addBorder(box, kYellow, 2);
  // The text area is raised and shortened so that it ends kTextMargin below the top edge: with
  // height 120 and an offset of 20 it is 60 high around y 80, from 50 to 110, and the strip below
  // is left to the buttons.
  kit::addTextArea(box, text, style, kit::centerOf(box) + Vec2{0, textAboveCenter},
                   {size.width - 2 * kTextMargin, size.height - 2 * (textAboveCenter + kTextMargin)});
  const Vec2 corner = center - kit::centerOf(box);
  // The upper bound is applied first, so a box larger than the screen lands at 0 and not at a
  // negative position.
  box.setPosition({std::max(0.f, std::min(corner.x, screen.width - size.width)),
                   std::max(0.f, std::min(corner.y, screen.height - size.height))});
  app().touches.addMessage(box);
  openAsPopup(&box, kMenuName);
}

// Of a box with such a text and a row of buttons below it.
Size sizeFor(const std::string& text, const TextStyle& style, float textAboveCenter, Size smallest) {
  const Size lines = Label::create(text, style)->size();
  // Reverses the subtraction in showInPlaceOfMenu and adds one unit of slack: a text 300 wide asks
  // for a box of 321, whose text area is then 301 wide.
  return {std::max(smallest.width, lines.width + 2 * kTextMargin + 1),
          std::max(smallest.height, lines.height + 2 * (textAboveCenter + kTextMargin) + 1)};
}

}  // namespace

void showSaleQuestion(const std::string& itemName, Vec2 center, std::function<void()> onYes) {
  LayerColor* box = LayerColor::create({0, 0, 0, 240});
  Button* yes = addAnswer(*box, *box, "Bán", kMainBagButtonScale, std::move(onYes));
  Button* no = addAnswer(*box, *box, "Hủy", kMainBagButtonScale);
  const float buttonWidth = std::max(yes->box().width, no->box().width);
  constexpr float kTextAboveCenter = 20;
  const std::string text = itemName + "\nVật phẩm quý/khóa!\nXác nhận bán?";
  const TextStyle style{.size = 16};
  // Keeps 20 units free on either side of the two buttons, which meet in the middle: for a button
  // width of 100 the box is at least 240 wide, and at that width the buttons sit at x 70 and 170.
  const Size size = sizeFor(text, style, kTextAboveCenter, {std::max(2 * buttonWidth + 40, 200.f), 120});
  yes->setPosition({(size.width - buttonWidth) / 2, kButtonRowY});
  no->setPosition({(size.width + buttonWidth) / 2, kButtonRowY});
  showInPlaceOfMenu(*box, size, center, text, style, kTextAboveCenter);
}

void showDiscardQuestion(const std::string& text, Vec2 center, QuestionLook look,
                         std::function<void()> onYes) {
  const bool subBag = look == QuestionLook::SubBag;
  const float scale = subBag ? kSubBagButtonScale : kMainBagButtonScale;
  LayerColor* box = LayerColor::create({0, 0, 0, 240});
  Button* yes = addAnswer(*box, *box, "Vứt bỏ", scale, std::move(onYes));
  Button* no = addAnswer(*box, *box, "Hủy", scale);
  const TextStyle style{.size = 15, .font = subBag ? "Arial" : kit::kFont};
  constexpr float kTextAboveCenter = 22;
  const Size size =
      sizeFor(text, style, kTextAboveCenter, {std::max(260.f, Gui::twoButtonRowMinWidth(yes, no)), 130});
  Gui::placeTwoButtonRow(yes, no, size.width, kButtonRowY);
  showInPlaceOfMenu(*box, size, center, text, style, kTextAboveCenter);
}

void showModalSaleQuestion(const std::string& text, std::function<void()> onYes) {
  Scene* scene = app().scenes.running();
  // Without a running scene no question appears and `onYes` is never called.
  if (!scene) return;
  LayerColor* modal = kit::addDimmer(*scene, 180, {}, kModalZ);
  app().touches.addMessage(*modal);
  Panel* box = kit::addBox(*modal, {300, 150}, kit::screenCenter(), {40, 40, 40});
  kit::addBorder(*box, kYellow);
  kit::addTextArea(*box, text, {.size = 16}, {150, 100}, {260, 70});
  addAnswer(*box, *modal, "Đồng ý", kSubBagButtonScale, std::move(onYes))->setPosition({90, 40});
  addAnswer(*box, *modal, "Hủy", kSubBagButtonScale)->setPosition({210, 40});
}

}  // namespace bag
