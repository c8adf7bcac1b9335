#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/scene/Node.h"

namespace engine {

class Typing;
class Widget;
enum class Key;

// A widget that also takes the right mouse button.
class RightClickable {
 public:
  virtual bool rightClicked() = 0;  // false: the click goes on to what lies below

 protected:
  ~RightClickable() = default;
};

// Dispatches the backend's touches to listeners, front to back as last drawn.
//
// The second press of a double click does nothing if something else lies there by now: the first one may have
// opened, closed or rebuilt a window, or the server's answer did. The ground, which is all that no window
// covers, counts as one thing, so quick taps in a fight all count. A key that is meant to be pressed quickly
// has to stay the same node: change its text instead of building it anew.
//
// What has just appeared takes no press until the player can have seen it: the press is meant for what lay
// there before. That holds for each child of the scene, and for the nodes that are marked here. What appears
// at once after a press is what the player has opened himself, and takes presses from the start.
class Touches {
 public:
  bool press(int finger, Vec2);    // false: nobody took it
  bool isSecondClick(Vec2) const;  // a press there would be the second half of a double click
  bool ignores(Vec2) const;        // it would be one that does nothing
  // Of the last press that counted: how many came before it without a pause, and whether any did.
  int quickPresses() const { return m_quickPresses; }
  bool followsQuickly() const { return m_quickPresses > 0; }
  // Since the player's last input, also one that was ignored; typed letters don't count. Null: there was
  // none.
  std::optional<int64_t> idleMs() const;
  // Closes a popup because of a press beside it. Such a press begins no double click, unless it goes on to
  // what lies below: then that is what it has pressed.
  void closePopup(const std::function<void()>& close, bool pressGoesOn = false);
  void forgetPress() { m_click.reset(); }  // the next one counts, whatever lies there by then
  Node* thingAt(Vec2) const;               // what a press there would reach; null: the ground
  static void markNew(Node&);              // a window inside another node, or one that shows a new page
  // A question that the player hasn't caused. He has to read it, and may be pressing quickly for something
  // else, so it always waits, and longer.
  static void markUnexpected(Node&);
  // For a question that closes by itself, before it does. A press may still be meant for it, and must not
  // reach what lies below.
  void markClosing(const Node& panel);
  void drag(int finger, Vec2);
  void lift(int finger);
  void cancelAll();  // the program goes to the background
  bool wheel(Vec2, float amount);
  bool rightClick(Vec2);  // whatever takes the wheel keeps the click from those below it

  // Return and Esc belong to the message or question in front: they click its nodes that have them, and do
  // nothing to what lies behind it. So that the player can have read it, they do nothing at all at first, nor
  // just after such an answer. Without a message, and for all other keys, the field that is edited comes
  // first. A held key goes on only in the field in which it was pressed. Return also stays with the lines of
  // a chat, and with any field if the player hasn't caused the message.
  void pressKey(Key, bool withShift = false, bool isHeld = false);
  // Makes a box without a field of its own such a message. A press on it doesn't end what the player types.
  static void addMessage(Node& box);
  bool isOnMessage(Vec2) const;  // also on what has opened by itself

  // Internal to the engine.
  void setOrder(const Painter&);  // after each drawn picture
  bool cancelLeft();              // cancels the touches of nodes that left the stage; false: there were none
  void handOver(const Touch&, Widget& from, Widget& to);
  const Node* lastTaker() const {
    return m_lastTaker;
  }  // who swallowed the last press, else who claimed it first; null: nobody

 private:
  struct Place {
    WeakPtr<Node> node;
    int layer;
    float globalZ;
  };
  struct Held {
    Touch touch;
    WeakPtr<Node> node;
    std::shared_ptr<TouchListener> listener;
    uint16_t exits;  // the node's, when it claimed the touch
    bool isHeard() const { return node && node->onStage() && node->m_exits == exits; }
  };
  struct Click {
    Vec2 at;
    int64_t ms;
    WeakPtr<Node> thing;
    bool isGround, isRight;
    std::vector<Place> places;  // what was there
  };
  static Node* reachable(const Place&);
  const Node* messageAbove(const Node* field) const;
  void noteNewNodes();
  bool isUnseen(Vec2) const;
  void noteClick(Vec2, bool isRight);
  bool isOnNeighbor(Vec2) const;
  template <class Offer>
  bool ask(Vec2, Offer);
  bool offer(Node&, const Touch&, bool first, bool& swallowed);
  void hold(const Touch&, Node&, const TouchListener*);
  template <class Test>
  bool finish(Test, std::function<void(const Touch&)> TouchListener::* handler);
  std::vector<Touch>::iterator find(int finger);
  void noteInput();

  std::vector<Place> m_places;  // the frontmost last
  std::vector<std::shared_ptr<Held>> m_held;
  std::vector<Touch> m_fingers;
  WeakPtr<Node> m_lastTaker;
  std::optional<Click> m_click;  // the last one
  int m_quickPresses = 0;
  std::optional<int64_t> m_pressedMs;  // null: never, so what has appeared is what the player waits for
  std::optional<int64_t> m_inputMs;    // the last input of any kind
  int m_ownPictures = 0;               // that are still to come and may show what the player has just opened
  Rect m_closedPlace;                  // of the last question that closed by itself
  int64_t m_closedMs = 0;              // when it did
  int64_t m_drawnMs = 0;               // the last picture
  int64_t m_readMs = 0;                // the one before it: a press that comes now may have waited since then
  WeakPtr<const Node> m_message;       // the frontmost one
  int64_t m_messageMs = 0;             // since when
  int64_t m_answeredMs = 0;            // when a key has last answered one
  const Typing* m_keyField = nullptr;  // the field that got the last key; only compared
};

}  // namespace engine
