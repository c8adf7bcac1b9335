// The window manager's helpers for money text, button rows, item tips and text fields.
#include "gui/ZELGameGuiManager.h"
#include "gui/kit/LayoutReader.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/ZELGuiNumPad.h"
#include "model/text/Money.h"

namespace {

constexpr float kButtonGap = 14, kRowMargin = 10;

constexpr float kTipMargin = 10;
constexpr float kMaxColumnWidth = 240;
constexpr char kTipBackgroundName[] = "tipBackground", kTipBorderName[] = "tipBorder",
               kTipScrollName[] = "tipScroll";

// Sizes of 1 or less count as not set.
float valueOr(float value, float fallback) { return value > 1 ? value : fallback; }

// Keeps the division by a button's scale in `relayoutItemTipPanel` away from zero.
float scaleOr1(float scale) { return scale > 0 ? scale : 1; }

// The size of each action button beside a tooltip.
Size actionButtonSize(const std::vector<Button*>& buttons) {
  if (buttons.empty()) return {};
  const Button& first = *buttons.front();
  const float scale = scaleOr1(first.scaleY());
  const float titleSize = valueOr(first.title() ? first.title()->style().size * scale : 0, 14);
  float width = valueOr(first.size().width * first.scaleX(), 82);
  // One width serves the whole column: the first button's, or the widest title plus 20 if that is
  // more, up to `kMaxColumnWidth`. A title of 100 points beats the default 82 with 120.
  for (const Button* button : buttons)
    if (button->title())
      width = std::max(width, Label::create(button->title()->text(), {.size = titleSize})->size().width + 20);
  return {std::min(width, kMaxColumnWidth), valueOr(first.size().height * scale, 33)};
}

}  // namespace

Panel* ZELGameGuiManager::loadXMLDialog(const std::string& file) { return kit::loadLayout(file); }

std::string ZELGameGuiManager::formatMoneyString(uint32_t amount) { return ::formatMoneyString(amount); }

RichText* ZELGameGuiManager::createMoneyRichText(uint32_t amount, const std::string& fontName, int fontSize) {
  RichText* const text = RichText::create();
  text->setAnchor({0, 0.5f});
  // Zero parts are left out, and a space is added only if another part follows: parts 2, 0 and 5
  // give "2 Đĩnh 5 Đồng". An amount of 0 has no parts, so it gets its own "0".
  const auto add = [&](const std::string& run, Color3B color) {
    text->addText(run, {.size = static_cast<float>(fontSize), .color = color, .font = fontName});
  };
  const auto [dinh, luong, dong] = splitMoney(amount);
  if (amount == 0) add("0", kWhite);
  if (dinh) add(std::to_string(dinh) + " Đĩnh" + (luong || dong ? " " : ""), {0, 255, 137});
  if (luong) add(std::to_string(luong) + " Lượng" + (dong ? " " : ""), {255, 222, 3});
  if (dong) add(std::to_string(dong) + " Đồng", kWhite);
  return text;
}

Button* ZELGameGuiManager::createCommonButton(const std::string& title) {
  return kit::createCommonButton(title);
}

float ZELGameGuiManager::commonButtonWidth(const Button* button) {
  if (!button) return 0;
  const Label* const title = button->title();
  // A title can be wider than its button, so the wider of the two counts, in the parent's points.
  // Null gives 0, which lets the row functions take a missing button.
  return std::max(button->size().width, title ? title->size().width * title->scaleX() : 0) * button->scaleX();
}

float ZELGameGuiManager::twoButtonRowMinWidth(const Button* a, const Button* b) {
  return commonButtonWidth(a) + commonButtonWidth(b) + kButtonGap + 2 * kRowMargin;
}

void ZELGameGuiManager::placeTwoButtonRow(Button* a, Button* b, float rowWidth, float y) {
  const float widthA = commonButtonWidth(a), widthB = commonButtonWidth(b);
  // Centers the pair: widths 100 and 120 in a row of 400 leave margins of 83, with centers at 133
  // and 257. In a row narrower than `twoButtonRowMinWidth`, here 254, the margin stays 10 and the
  // second button runs past the right end.
  const float margin = std::max((rowWidth - widthA - widthB - kButtonGap) / 2, kRowMargin);
  if (a) a->setPosition({margin + widthA / 2, y});
  if (b) b->setPosition({margin + widthA + kButtonGap + widthB / 2, y});
}

float ZELGameGuiManager::tipPanelMaxHeight() { return 0.99f * kit::screenSize().height; }

LayerColor* ZELGameGuiManager::buildItemTipPanel(Node* tooltip, const std::vector<Button*>& buttons) {
  if (!tooltip) return nullptr;
  LayerColor* const panel = LayerColor::create({0, 0, 0, 0});
  relayoutItemTipPanel(panel, tooltip, buttons);
  return panel;
}

// Can be called again on the same panel, for instance after the tooltip's size or the buttons have
// changed: it rebuilds the background, border and scroll view and moves the tooltip and buttons to
// their new places.
void ZELGameGuiManager::relayoutItemTipPanel(LayerColor* panel, Node* tooltip,
                                             const std::vector<Button*>& buttons, float reserve) {
  if (!panel || !tooltip) return;
  std::vector<Button*> actions = buttons;
  // Null buttons go first, so that they neither count in the height nor leave a gap in the column.
  std::erase(actions, nullptr);
  reserve = std::max(reserve, 0.f);
  Size tip = tooltip->size();
  if (tip.width < 1 || tip.height < 1) tip = {300, 200};
  const Size button = actionButtonSize(actions);
  const float plateWidth = tip.width + 2 * kTipMargin;
  // The taller side decides: a tooltip of 300 points needs 320 with its margins, three buttons of
  // 33 need 109, so the panel is 320 high. The screen caps it in the next step.
  const float neededHeight = std::max(button.height * static_cast<float>(actions.size()) + kTipMargin,
                                      tip.height + 2 * kTipMargin + reserve);
  const float height = std::min(neededHeight, tipPanelMaxHeight());

  // After an earlier layout the tooltip may sit inside the old scroll view. It has to be out
  // before that view is removed, or it would go with it.
  if (tooltip->parent() != panel) panel->addChild(tooltip, 0, tooltip->tag());
  panel->removeChild(kTipScrollName);
  panel->removeChild(kTipBackgroundName);
  for (Node* child : panel->children())
    if (dynamic_cast<Shapes*>(child)) child->removeFromParent();
  panel->setSize({plateWidth + button.width, height});
  panel->setOpacity(0);
  kit::addFill(*panel, {0, 0, 0, 230}, {0, 0, plateWidth, height}, -1)->setName(kTipBackgroundName);

  tooltip->setAnchor({0, 0});
  if (neededHeight <= height) {
    // Hangs the tooltip from the top, so that spare height and `reserve` stay free below it.
    tooltip->setPosition({kTipMargin, height - kTipMargin - tip.height});
  } else {
    // Too tall for the screen: at 640 points the panel stops at 633.6 and the view gets 613.6,
    // less `reserve`, which stays free below it.
    ScrollView* const view = panel->add(ScrollView::create({tip.width, height - 2 * kTipMargin - reserve}),
                                        {kTipMargin, kTipMargin + reserve});
    view->setName(kTipScrollName);
    view->setBar(true, kit::kGoldBorder, 3, {-6, 0});
    view->setInnerSize({tip.width, tip.height + 8});
    // The tooltip now belongs to the view's inner node, which is why the next layout has to take
    // it back.
    view->inner().addChild(tooltip, 0, tooltip->tag());
    tooltip->setPosition({});
    view->toTop();
  }
  auto* const border = make<Shapes>();
  border->frame({0, 0, plateWidth, height}, 1, kit::kGoldBorder);
  panel->addChild(border, 0, kTipBorderName);

  // The buttons stack downwards from the panel's top, to the right of the plate; `y` is a center.
  // With a height of 320 and buttons of 33 they lie at 303.5, 270.5 and so on.
  float y = height - button.height / 2;
  for (Button* action : actions) {
    if (action->parent() != panel) panel->addChild(action, 0, action->tag());
    action->setSlices(true);
    // `setSize` takes the size before scaling, so a button at scale 0.5 is set to 164 to appear 82
    // wide.
    action->setSize(button * (1 / scaleOr1(action->scaleX())));
    if (action->title()) action->title()->shrinkToWidth(action->size().width - kTipMargin);
    action->setPosition({plateWidth + button.width / 2, y});
    y -= button.height;
  }
}

void ZELGameGuiManager::setupInputField(TextField* field, LayerColor* background, const Size& touchSize) {
  if (field) kit::setupInputField(*field, background, touchSize);
}

void ZELGameGuiManager::openNumberPad(TextField* field, const std::string& title, const std::string& hint,
                                      uint32_t maxValue, bool withMaxButton) {
  if (field) ZELGuiNumPad::showForField(*field, title, hint, maxValue, withMaxButton);
}
