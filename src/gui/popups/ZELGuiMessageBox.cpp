/*
 * Builds a message box from a text and a button string, fits it to the screen and reports which
 * button was pressed. `AddMessageBox` removes the box kept before, creates the new one, sets its
 * callback and attaches it to the game scene. During creation `parseButtons` turns the string into
 * entries, and `build` lays them out in a row below the text. A press then runs through
 * `onButton`, which calls the callback with the button's id and closes the box unless `autoClose`
 * is off.
 */
#include "gui/popups/ZELGuiMessageBox.h"

#include <cstdlib>

#include "engine/scene/Touches.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/kit/BoxRim.h"
#include "gui/kit/Widgets.h"

namespace {

// Sizes are scaled by the smaller ratio of the real screen to this one: at 1920 x 1080 the unit is
// 2 and a margin of 20 becomes 40.
constexpr Size kDesignScreen{960, 540};
// In points of the design screen.
constexpr float kMargin = 20, kButtonGap = 16, kMinWidth = 340, kMinTextHeight = 24;
constexpr float kTitleMargin = 8;  // in the button's own points

// An unknown name gives no key. The question queue relies on this when it replaces "Enter" by "_".
std::vector<engine::Key> keysOf(std::string_view name) {
  if (name == "Enter") return {engine::Key::Return};
  if (name == "Esc") return {engine::Key::Escape};
  return {};
}

}  // namespace

// "A|1|Enter|B|2|Esc" splits into six fields, and the groups starting at 0 and 3 give ids 1 and 2.
// A group needs its label and id, while the key may be missing: "A|1" is accepted, but a lone
// label at the end is dropped. An id that isn't a number is read as 0.
std::vector<ZELGuiMessageBox::ButtonEntry> ZELGuiMessageBox::parseButtons(std::string_view spec) {
  std::vector<std::string> fields(1);
  for (const char c : spec) {
    if (c == '|')
      fields.emplace_back();
    else
      fields.back() += c;
  }
  std::vector<ButtonEntry> entries;
  for (size_t i = 0; i + 1 < fields.size(); i += 3)
    entries.push_back({fields[i], static_cast<int>(std::strtol(fields[i + 1].c_str(), nullptr, 10)),
                       keysOf(i + 2 < fields.size() ? fields[i + 2] : "")});
  // The result is never empty, and `build` depends on that when it measures the first button.
  if (entries.empty()) entries.push_back({"OK", 1});
  if (entries.size() == 1) entries[0].keys = {engine::Key::Return, engine::Key::Escape};
  return entries;
}

ZELGuiMessageBox* ZELGuiMessageBox::create(const std::string& text, const char* spec, bool dim) {
  auto* const box = make<ZELGuiMessageBox>();
  box->build(text, spec, dim);
  return box;
}

void ZELGuiMessageBox::build(const std::string& text, const char* spec, bool dim) {
  const Size screen = kit::screenSize();
  const float unit = std::min(screen.width / kDesignScreen.width, screen.height / kDesignScreen.height);
  const float margin = kMargin * unit;
  setName("messageBox");
  app().touches.addMessage(*this);
  // The dimmer is added even without dimming, because `leaveScreenFree` uses the pointer
  // unchecked.
  m_dimmer = kit::addDimmer(*this, dim ? 120 : 0, {}, 0);

  std::vector<Button*> buttons;
  float buttonWidth = 0;
  for (const ButtonEntry& entry : parseButtons(spec ? spec : "")) {
    Button* const button = buttons.emplace_back(kit::createCommonButton(entry.label));
    buttonWidth =
        std::max({buttonWidth, button->size().width, button->title()->size().width + 2 * kTitleMargin});
    // The id is copied, since the entries are gone once the loop ends, while the handler stays
    // with the button.
    button->whenClicked([this, id = entry.id] { onButton(id); });
    button->setKeys(entry.keys);
  }

  for (Button* button : buttons) {  // a long answer widens all of them
    button->setSlices(true);
    button->setSize({buttonWidth, button->size().height});
  }

  // Lays the row out at its natural size first and shrinks it only if the box would come closer to
  // the screen's edges than half a margin. With a unit of 1 and a screen 960 wide, a natural width
  // of 1000 is cut to 940, so buttons and gaps are scaled by 0.94.
  const auto count = static_cast<float>(buttons.size());
  const Size naturalSize = buttons[0]->size() * buttons[0]->scaleX();
  const float naturalRow = count * naturalSize.width + (count - 1) * kButtonGap * unit;
  const float naturalWidth = std::max(naturalRow + 2 * margin, kMinWidth * unit);
  const float width = std::min(naturalWidth, screen.width - margin);
  const float shrink = width / naturalWidth;
  const Size buttonSize = naturalSize * shrink;

  Label* const label = Label::create(text, {.size = 15 * unit, .color = {235, 235, 235}, .font = kit::kFont});
  label->setArea({width - 2 * margin, 0}, Align::Center);
  // A text too long for the screen gets smaller letters, so that the buttons can still be reached.
  const float maxTextHeight = screen.height - buttonSize.height - 4 * margin;
  if (label->size().height > maxTextHeight) {
    label->setArea({width - 2 * margin, maxTextHeight}, Align::Center);
    label->setShrink(true);
  }
  // The text was limited to the screen's height less the buttons and 4 margins; with 3 added here,
  // the tallest box stays one margin below the screen's height.
  const float height = buttonSize.height + std::max(label->size().height, kMinTextHeight * unit) + 3 * margin;

  Panel* const panel = kit::addBox(*this, {width, height}, kit::screenCenter(), {20, 26, 40, 235}, 1);
  panel->setName("panel");
  kit::addBorder(*panel, Color4B::floats(0.35f, 0.55f, 0.85f, 0.9f), 2, 2);
  kit::addBoxRim(*panel);
  label->setAnchor({0.5f, 1});
  panel->add(label, {width / 2, height - margin}, 3);
  // The centre of the first button, chosen so that the row is centred. For a width of 340 and two
  // buttons of 120 with a gap of 16, the centres are at 102 and 238.
  float x = (width - naturalRow * shrink + buttonSize.width) / 2;
  for (Button* button : buttons) {
    button->setScale(button->scaleX() * shrink);
    panel->add(button, {x, margin + buttonSize.height / 2}, 4);
    x += buttonSize.width + kButtonGap * unit * shrink;
  }
}

void ZELGuiMessageBox::onButton(int id) {
  // The callback may replace itself or open another box; this one lives until the end of the frame.
  if (const auto handler = callback) handler(id);
  // Read after the callback, so the callback can still decide whether the box stays.
  if (autoClose) closeBox();
}

// Returns null outside the game, so callers must check before using the box.
ZELGuiMessageBox* ZELGameGuiManager::AddMessageBox(const std::string& text, std::function<void(int)> onButton,
                                                   const char* buttons, bool dim) {
  Node* const scene = gameScene();
  if (!scene) return nullptr;
  removeWindow<ZELGuiMessageBox>();
  ZELGuiMessageBox* const box = keepWindow(ZELGuiMessageBox::create(text, buttons, dim));
  // Can be set after creation, because the button handlers look the callback up only when pressed.
  box->callback = std::move(onButton);
  scene->addChild(box, zorder::forBox(*scene));
  return box;
}

ZELGuiMessageBox* ZELGameGuiManager::AddMessageBox(const std::string& text, int, void*, const char* buttons,
                                                   bool dim) {
  return AddMessageBox(text, nullptr, buttons, dim);
}

// `onConfirmed` must not be empty, since calling an empty `std::function` throws. `kAgree` has to
// match the id of the first button in the string below; the other button just closes the box.
void askToConfirm(const std::string& question, std::function<void()> onConfirmed) {
  constexpr int kAgree = 1;
  const auto answered = [onConfirmed = std::move(onConfirmed)](int button) {
    if (button == kAgree) onConfirmed();
  };
  ZELGameGuiManager::getInstance()->AddMessageBox(question, answered, "Đồng ý|1|Enter|Hủy|2|Esc");
}
