/*
 * Converts the stored tab list to channel types and back, paints a tab as active or idle, and runs
 * the dialog in which the player picks the channels. The dialog edits its own set, filled from the
 * caller's list, and passes a new list to the callback only on the save button; the other button
 * drops the changes. Its cells use the same two helpers for look and touch that the header offers
 * to other code.
 */
#include "gui/hud/minichat/MiniChatTabs.h"

#include <charconv>
#include <set>

#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/Prompts.h"

namespace {

constexpr size_t kMaxTabs = 5;
constexpr int kChooserZ = 10000;
// The first five are the default.
constexpr uint32_t kOffered[] = {ChatType::All,     ChatType::Country, ChatType::World, ChatType::Team,
                                 ChatType::Private, ChatType::Family,  ChatType::Guild, ChatType::Area,
                                 ChatType::Nearby,  ChatType::Friends, ChatType::System};

class TabChooser : public Layer {
 public:
  bool init(const std::vector<uint32_t>& current, std::function<void(std::vector<uint32_t>)> onSave) {
    if (!Layer::init()) return false;
    setName("__minichat_tabcfg__");
    m_chosen.insert(current.begin(), current.end());
    kit::addDimmer(*this, 160);
    Node& panel = *add(make<Node>(), kit::screenCenter());
    Sprite* const board = panel.add(Sprite::create("UI/CommonUI/Bg2_bg_100_100.png"), {});
    board->setSlices(true);
    board->setSize({318, 228});
    kit::addFittedLabel(panel, "Chọn thẻ cho khung chat nhỏ (tối đa 5)",
                        {.size = 17, .color = {255, 204, 10}}, {0, 104}, 254, {0.5f, 1}, 2);
    for (int k = 0; k < std::ssize(kOffered); ++k) {
      // Three cells to a row, going down: k = 4 is column 1, row 1, so its box starts at (-45, 9).
      const int column = k % 3, row = k / 3;
      addCell(panel, kOffered[k], {-141.f + 96.f * column, 43.f - 34.f * row, 90, 28});
    }
    addButton(panel, "Lưu", kit::SmallButton::Yellow, -60, [this, onSave = std::move(onSave)] {
      // Both the set and the callback belong to the dialog, so they are used before it removes
      // itself.
      onSave(chosenInOrder());
      removeFromParent();
    });
    addButton(panel, "Đóng", kit::SmallButton::Red, 60, [this] { removeFromParent(); });
    return true;
  }

 private:
  static void addButton(Node& panel, const char* title, kit::SmallButton color, float x,
                        std::function<void()> onClick) {
    kit::ButtonSpec spec = kit::smallButton(color);
    spec.title = title;
    kit::addButton(panel, spec, {x, -88}, std::move(onClick), 3)->setScale(0.85f);
  }

  void addCell(Node& panel, uint32_t type, Rect box) {
    LayerColor* const background = kit::addFill(panel, kMiniChatShade, box, 1);
    Label* const caption = kit::addLabel(panel, ZELGuiChat::tabLabelForType(type), {.size = 15},
                                         {box.x + box.width / 2, box.y + box.height / 2}, {0.5f, 0.5f}, 2);
    colorTab(*background, *caption, m_chosen.contains(type));
    // The touch area lies above fill (1) and caption (2). The colours are read from the set again
    // after the toggle, so a refused one leaves the cell as it was.
    addTouchArea(panel, box, 3, kit::oncePerDoubleClick([this, type, background, caption] {
                   toggle(type);
                   colorTab(*background, *caption, m_chosen.contains(type));
                 }))
        ->setName(textf("tabChoice%u", type));
  }

  // Refuses to drop the last type or to go beyond kMaxTabs. With five chosen, a sixth is not
  // swapped in; one has to be removed first.
  void toggle(uint32_t type) {
    if (m_chosen.contains(type)) {
      if (m_chosen.size() == 1) return ZELGameGuiManager::showToast("Phải giữ lại ít nhất một thẻ!");
      m_chosen.erase(type);
    } else {
      if (m_chosen.size() >= kMaxTabs)
        return ZELGameGuiManager::showToast("Tối đa 5 thẻ - bỏ bớt một thẻ trước đã!");
      m_chosen.insert(type);
    }
  }

  // The order is that of kOffered, not of the clicks: Guild picked before World still gives World,
  // Guild.
  std::vector<uint32_t> chosenInOrder() const {
    std::vector<uint32_t> tabs;
    std::ranges::copy_if(kOffered, std::back_inserter(tabs),
                         [this](uint32_t type) { return m_chosen.contains(type); });
    // Reached if the set holds only types that are not on offer; the callback must get at least
    // one.
    if (tabs.empty()) tabs.push_back(ChatType::All);
    return tabs;
  }

  std::set<uint32_t> m_chosen;
};

}  // namespace

// Skips unknown types, repeated ones and numbers too large for 32 bits, and stops after kMaxTabs
// accepted ones.
std::vector<uint32_t> parseMiniChatTabs(std::string_view stored) {
  std::vector<uint32_t> tabs;
  const char *at = stored.data(), *const end = at + stored.size();
  while (at != end && tabs.size() < kMaxTabs) {
    uint32_t type = 0;
    const auto [next, error] = std::from_chars(at, end, type);
    // Without a digit at this place from_chars does not advance, so the step of one passes the
    // separator and keeps the loop from hanging. After a number, even an overflowing one, next is
    // already behind its last digit.
    at = std::max(next, at + 1);
    if (error == std::errc() && !ZELGuiChat::tabLabelForType(type).empty() &&
        std::ranges::count(tabs, type) == 0)
      tabs.push_back(type);
  }
  if (tabs.empty()) tabs.assign(kOffered, kOffered + kMaxTabs);
  return tabs;
}

// Joins with commas, which the parser takes as separators, so a valid list survives the round trip
// in the same order.
std::string formatMiniChatTabs(const std::vector<uint32_t>& tabs) {
  std::string text;
  for (const uint32_t type : tabs) text += (text.empty() ? "" : ",") + std::to_string(type);
  return text;
}

void colorTab(LayerColor& background, Label& caption, bool active) {
  const Color4B fill = active ? Color4B{168, 128, 40, 185} : kMiniChatShade;
  background.setColor(fill.rgb());
  background.setOpacity(fill.a);
  caption.setColor(active ? Color3B{255, 252, 235} : Color3B{170, 170, 170});
}

// Anchored at its lower-left corner, so that it covers the same box as a fill made from that Rect.
Button* addTouchArea(Node& parent, Rect box, int z, std::function<void()> onClick) {
  Button* const button = parent.add(Button::create(), {box.x, box.y}, z);
  button->setAnchor({0, 0});
  button->setSize({box.width, box.height});
  button->setPressZoom(0);
  button->whenClicked(std::move(onClick));
  return button;
}

Node* showMiniChatTabChooser(const std::vector<uint32_t>& current,
                             std::function<void(std::vector<uint32_t>)> onSave) {
  Scene* const scene = app().scenes.running();
  return scene ? scene->add(make<TabChooser>(current, std::move(onSave)), {}, kChooserZ) : nullptr;
}
