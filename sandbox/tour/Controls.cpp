#include "sandbox/tour/Controls.h"

#include <string_view>

#include "engine/picture/Painter.h"
#include "engine/picture/Queue.h"
#include "engine/scene/Touches.h"
#include "engine/widget/Finder.h"

namespace tour {
namespace {

using namespace engine;

// The last ones only if there is no other.
constexpr std::string_view kClosingTexts[] = {"Đóng",   "Đóng lại", "Hủy",   "Hủy bỏ", "Cáo từ",   "Thôi",
                                              "Để sau", "Từ chối",  "Không", "OK",     "Quay lại", "Đồng ý"};
// Beside those with "close" in their names. Keys of the older game have the names of their pictures.
constexpr std::string_view kClosingNames[] = {"refuse", "cancel", "\\spr\\Ui3\\道具\\道具－关闭.spr",
                                              "\\spr\\ui3\\older\\system_back.spr"};

bool isOnScreen(Vec2 place) {
  const Size screen = app().screen.visibleSize();
  return Rect{0, 0, screen.width, screen.height}.contains(place);
}

template <class Visit>
void eachShown(Node& node, const Node* world, Visit visit) {
  if (!node.isVisible() || &node == world) return;
  visit(node);
  for (Node* const child : node.children()) eachShown(*child, world, visit);
}

template <class Visit>
void eachShown(const Node* world, Visit visit) {
  if (Scene* const scene = app().scenes.running()) eachShown(*scene, world, visit);
}

// Some answers are texts that take touches, and no buttons.
bool closes(const Node& node) {
  if (std::ranges::count(kClosingTexts, textOn(node)) > 0) return true;
  const auto* const button = dynamic_cast<const Button*>(&node);
  return button && button->isEnabled() &&
         (node.name().find("lose") != std::string::npos ||
          std::ranges::count(kClosingNames, node.name()) > 0);
}

// False, and nothing is pressed: something else lies above it.
bool pressIfReached(Player& player, const Node& node) {
  const RefPtr<Node> kept = const_cast<Node*>(&node);
  constexpr float kDoubleClick = 1;  // longer than the pause that makes a press a single click again
  player.holdsWithin(kDoubleClick, [&] {
    const Vec2 at = centerOf(node);
    return !app().touches.isSecondClick(at) && !app().touches.ignores(at);
  });
  player.input.press(centerOf(node));
  const bool isReached = tookLastPress(node);
  if (!isReached) player.input.drag({0, 0});
  player.input.lift();
  return isReached;
}

// A window may have been dragged so far that its key is off the screen. It can be dragged back by a corner,
// or else by what lies beside the key.
void pullWindowsBack(Player& player) {
  constexpr float kMargin = 12;
  const Size screen = app().screen.visibleSize();
  std::vector<std::pair<Vec2, Vec2>> drags;
  eachShown(nullptr, [&](Node& node) {
    const Vec2 key = centerOf(node);
    if (!closes(node) || isOnScreen(key)) return;
    const Vec2 edge{std::clamp(key.x, kMargin, screen.width - kMargin),
                    std::clamp(key.y, kMargin, screen.height - kMargin)};
    const Button* const button = buttonAround(&node);  // the text may be that of a button
    const Node& window = *(button ? button : &node)->parent();
    const Size size = window.size();
    Vec2 from = edge;
    for (const float x : {kMargin, size.width - kMargin})
      for (const float y : {kMargin, size.height - kMargin})
        if (const Vec2 corner = window.toWorld({x, y}); isOnScreen(corner)) from = corner;
    drags.emplace_back(from, from + (edge - key));
  });
  for (const auto& [from, to] : drags) player.drag(from, to);
}

// Menus close when something else is tapped. The left edge may hold a row of quests or team-mates, which
// would open another menu.
Vec2 bareEdge() {
  const Size screen = app().screen.visibleSize();
  const Vec2 left{3, screen.height / 2}, right{screen.width - 3, screen.height / 2};
  bool isTaken = false;
  eachShown(nullptr, [&](const Node& node) {
    const auto* const widget = dynamic_cast<const Widget*>(&node);
    isTaken |= widget && widget->isTouchable() && node.covers(left) && node.size().width < screen.width / 2;
  });
  return isTaken ? right : left;
}

// The frontmost first. Some stay after they have been pressed; others miss a press that comes too early.
bool pressClosingKey(Player& player, std::vector<RefPtr<Node>>& pressed) {
  std::vector<RefPtr<Node>> keys;
  eachShown(nullptr, [&](Node& node) {
    if (closes(node) && isOnScreen(centerOf(node))) keys.push_back(&node);
  });
  std::ranges::stable_partition(keys,
                                [](const RefPtr<Node>& key) { return labelOf(*key.get()) == "Đồng ý"; });
  return std::any_of(keys.rbegin(), keys.rend(), [&](const RefPtr<Node>& key) {
    constexpr int kTries = 2;
    if (!key->onStage() || std::ranges::count(pressed, key) >= kTries) return false;
    pressed.push_back(key);
    return pressIfReached(player, *key.get());
  });
}

}  // namespace

std::string labelOf(const Node& node) {
  if (std::string own = textOn(node); !own.empty()) return own;
  std::string text;
  eachShown(const_cast<Node&>(node), nullptr, [&](const Node& inner) {
    if (text.empty()) text = textOn(inner);
  });
  if (!node.name().empty()) return text.empty() ? node.name() : node.name() + " (" + text + ")";
  if (!text.empty()) return text;
  const Node* around = node.parent();
  while (around && around->name().empty()) around = around->parent();
  return around ? "something in " + around->name() : "something";
}

std::vector<Control> controlsOnScreen(const Node* world) {
  std::vector<Control> controls;
  eachShown(world, [&](const Node& node) {
    const auto* const widget = dynamic_cast<const Widget*>(&node);
    if (widget ? !widget->isTouchable() || !widget->isEnabled() : node.name().empty()) return;
    if (const Vec2 center = centerOf(node); isOnScreen(center)) controls.push_back({&node, center, ""});
  });
  return controls;
}

std::string textAt(Vec2 place, const Node* world) {
  std::string text;
  eachShown(world, [&](const Node& node) {
    if (const std::string own = textOn(node); !own.empty() && node.covers(place)) text = own;
  });
  return text;
}

void closeWindows(Player& player) {
  constexpr int kMost = 30;
  constexpr float kToClose = 0.3f;
  constexpr int kRounds = 2;
  for (int round = 0; round < kRounds; ++round) {
    pullWindowsBack(player);
    std::vector<RefPtr<Node>> pressed;
    for (int i = 0; i < kMost && pressClosingKey(player, pressed); ++i) player.input.wait(kToClose);
    player.tapAt(bareEdge());
    player.input.wait(kToClose);
  }
}

Looks looksOfControls(const Node* world) {
  Looks looks;
  Painter painter;
  eachShown(world, [&](Node& node) {
    if (const auto* const field = dynamic_cast<const TextField*>(&node)) {  // its cursor blinks
      looks[&node] = {&node, std::hash<std::string>()(field->text())};
      return;
    }
    painter.begin(app().screen.visibleSize());
    const Vec2 origin = node.toWorld({});
    node.draw(painter, {1, 0, 0, 1, origin.x, origin.y});
    const auto& vertices = painter.queue().vertices;
    const std::string_view drawn(reinterpret_cast<const char*>(vertices.data()),
                                 vertices.size() * sizeof(Vertex));
    size_t look = std::hash<std::string_view>()(drawn);
    for (const auto& command : painter.queue().commands)  // a check box only changes its picture
      look = look * 31 + std::hash<const Texture*>()(command.texture);
    looks[&node] = {&node, look};
  });
  return looks;
}

}  // namespace tour
