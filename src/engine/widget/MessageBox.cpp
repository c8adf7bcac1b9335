/*
 * Shows messages one after another in a dialog that blocks what is behind it. A single layer in
 * the overlay, found by its name, holds the queue, and its presence is what tells that a box is
 * open. `show` appends a message and opens it if none was waiting; `close` clears the layer, drops
 * the front message, and then opens the next one or removes the layer. The button and
 * `closeMessageBox` both end in that `close`.
 */
#include "engine/widget/MessageBox.h"

#include <algorithm>
#include <deque>

#include "engine/base/App.h"
#include "engine/scene/Label.h"
#include "engine/scene/Panel.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Shapes.h"
#include "engine/scene/Touches.h"
#include "engine/system/Keyboard.h"
#include "engine/system/Screen.h"
#include "engine/widget/Board.h"
#include "engine/widget/Button.h"

namespace engine {
namespace {

constexpr char kName[] = "message boxes", kButtonText[] = "Đồng ý";
constexpr int kZ = 1000;
constexpr Size kButton{116, 34}, kLeast{300, 120};
constexpr float kMostWidth = 520, kMargin = 36, kAboveText = 34, kBelowText = 20, kBelowButton = 22;
constexpr float kTitleHeight = 31, kTitleAbove = 11, kTitlePoint = 10, kTitleMargin = 34;
constexpr float kRadius = 8, kHairline = 9.5f, kSignInset = 13.5f;
constexpr Color4B kVeil{10, 7, 5, 120}, kShadow{0, 0, 0, 90}, kNone{0, 0, 0, 0}, kGold{201, 153, 63};
constexpr Color4B kLacquerTop{51, 40, 32}, kLacquerBottom{33, 26, 20}, kRedTop{195, 74, 51},
    kRedBottom{142, 43, 29};
constexpr Color3B kText{235, 225, 195}, kTitle{255, 226, 140}, kButtonLetters{255, 240, 200};

void addSigns(Shapes& lines, Size size) {
  // The corners of one hooked line, counted to the right and downwards from the upper left. The
  // right-hand sign mirrors x: in a box 300 wide, the point {12, 0} lies at 25.5 on the left and
  // at 274.5 on the right.
  constexpr Vec2 kSign[] = {{0, 12}, {0, 0}, {12, 0}, {12, 8}, {4, 8}, {4, 4}, {8, 4}};
  for (const bool right : {false, true})
    for (size_t i = 1; i < std::size(kSign); ++i) {
      const auto place = [&](Vec2 at) {
        const float x = kSignInset + at.x;
        return Vec2{right ? size.width - x : x, size.height - kSignInset - at.y};
      };
      lines.line(place(kSign[i - 1]), place(kSign[i]), 1, kGold);
    }
}

Node* panel(Size size) {
  const auto outline = cutCorners(size, kRadius);
  Node* panel = Board{outline, size, 3, kLacquerTop, kLacquerBottom}.draw();
  auto* shadow = make<Shapes>();
  shadow->polygon(outline(0), kShadow);
  shadow->setPosition({0, -4});
  // Negative z draws the shadow before the board, so that only its lower edge shows.
  panel->addChild(shadow, -1);
  auto* lines = make<Shapes>();
  lines->polygon(outline(kHairline), kNone, 1, Color4B(kGold.rgb(), 97));
  addSigns(*lines, size);
  panel->addChild(lines);
  return panel;
}

Node* titleBoard(const std::string& title) {
  Label* text = Label::create(title, {.size = 18, .color = kTitle});
  // The space is 520 - 4 * 34 = 384 points. A longer title is shrunk into it, so the board is at
  // most 384 + 68 = 452 wide.
  if (constexpr float kSpace = kMostWidth - 4 * kTitleMargin; text->size().width > kSpace) {
    text->setArea({kSpace, kTitleHeight - 6}, Align::Center, Align::Center);
    text->setShrink(true);
  }
  const Size size{std::max(text->size().width + 2 * kTitleMargin, 130.f), kTitleHeight};
  Node* board = Board{pointedEnds(size, kTitlePoint), size, 2, kRedTop, kRedBottom}.draw();
  // Hung by the middle of its top: `open` puts that 11 points above the box, so 20 of its 31
  // points overlap the box.
  board->setAnchor({0.5f, 1});
  auto* jewels = make<Shapes>();
  for (const float x : {20.f, size.width - 20})
    jewels->polygon({{x - 4, size.height / 2},
                     {x, size.height / 2 - 4},
                     {x + 4, size.height / 2},
                     {x, size.height / 2 + 4}},
                    kTitle);
  board->addChild(jewels);
  board->add(text, {size.width / 2, size.height / 2});
  return board;
}

Button* button() {
  Button* button = Button::create();
  button->setSize(kButton);
  Node* face = Board{cutCorners(kButton, 5), kButton, 2, kRedTop, kRedBottom}.draw();
  auto* light = make<Shapes>();
  light->line({10, kButton.height - 4.5f}, {kButton.width - 10, kButton.height - 4.5f}, 1,
              {255, 255, 255, 60});
  face->addChild(light);
  // Behind the button's own title.
  button->addChild(face, -1);
  button->setTitle(kButtonText, {.size = 16, .color = kButtonLetters});
  return button;
}

// All boxes of the program; the first one is open.
class MessageBoxes : public Layer {
 public:
  bool init() {
    Layer::init();
    // `boxes` finds the layer by this name.
    setName(kName);
    return true;
  }

  void show(const std::string& text, const std::string& title) {
    m_waiting.push_back({text, title});
    // With more than one waiting, a box is open already, and `close` will get to the new message.
    if (m_waiting.size() == 1) open();
  }

  void close() {
    // The old box must go first, since `open` only adds nodes.
    removeChildren();
    m_waiting.pop_front();
    // Removing the layer may destroy this object, so no member may be used after it.
    if (m_waiting.empty())
      removeFromParent();
    else
      open();
  }

 private:
  struct Message {
    std::string text, title;
  };

  // Shows the front message, so the queue must not be empty.
  void open() {
    const Size screen = app().screen.visibleSize();
    setSize(screen);
    auto* veil = LayerColor::create(kVeil);
    // Taking every touch, and the wheel below, keeps them from what lies behind the box.
    veil->listen({.began = [](const Touch&) { return true; }});
    veil->whenWheel([](Vec2, float) { return true; });
    Touches::addMessage(*veil);  // each anew, since the next one isn't read yet
    Touches::markNew(*this);
    addChild(veil);

    Label* text = Label::create(m_waiting.front().text, {.size = 16, .color = kText});
    // The edges and the button take 110 points of the box, so even the tallest leaves 110 of the
    // screen's height free.
    const float mostHeight = screen.height - 220;
    // A label without an area gives the natural width of its text. The extra point keeps a line
    // that just fits from wrapping; the limit is 520 - 72 = 448.
    const float width = std::min(text->size().width + 1, kMostWidth - 2 * kMargin);
    // Height 0 lets the text wrap to as many rows as it needs. Only if these are too high is it
    // given a fixed height and shrunk.
    text->setArea({width, 0}, Align::Center);
    if (text->size().height > mostHeight) {
      text->setArea({width, mostHeight}, Align::Center);
      text->setShrink(true);
    }
    const float around = kAboveText + kBelowText + kButton.height + kBelowButton;
    // Rounded to even numbers, so that the box, centred on a whole point, has its edges on whole
    // points too: a width of 373 becomes 374.
    const Size size{std::round(std::max(width + 2 * kMargin, kLeast.width) / 2) * 2,
                    std::round(std::max(text->size().height + around, kLeast.height) / 2) * 2};
    Node* box = panel(size);
    box->setAnchor({0.5f, 0.5f});
    add(box, {std::round(screen.width / 2), std::round(screen.height / 2)});
    Touches::addMessage(*box);
    const float buttonTop = kBelowButton + kButton.height;
    // The middle of the room between button and upper edge. A text 20 high makes the box 130 high,
    // and its centre is (56 + 20 + 130 - 34) / 2 = 86. In a box held at the least height, the text
    // stays centred.
    box->add(text, {size.width / 2, (buttonTop + kBelowText + size.height - kAboveText) / 2});
    if (!m_waiting.front().title.empty())
      box->add(titleBoard(m_waiting.front().title), {size.width / 2, size.height + kTitleAbove});
    Button* const closes = box->add(button(), {size.width / 2, kBelowButton + kButton.height / 2});
    closes->setKeys({Key::Return, Key::Escape});
    closes->whenClicked([this] { close(); });
    box->setScale(0.92f);
    box->run(act::easeOut(act::scaleTo(0.12f, 1, 1)));
  }

  std::deque<Message> m_waiting;
};

MessageBoxes* boxes() { return app().scenes.overlay().child<MessageBoxes>(kName); }

}  // namespace

void showMessageBox(const std::string& text, const std::string& title) {
  MessageBoxes* all = boxes();
  // The layer exists only while messages wait; the last `close` removes it.
  if (!all) app().scenes.overlay().addChild(all = make<MessageBoxes>(), kZ);
  all->show(text, title);
}

bool isMessageBoxOpen() { return boxes() != nullptr; }

bool closeMessageBox() {
  MessageBoxes* all = boxes();
  if (all) all->close();
  // After `close` the layer may be gone, so only the pointer itself is compared.
  return all != nullptr;
}

}  // namespace engine
