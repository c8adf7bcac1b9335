/*
 * Lays out a choice field, fills its items and opens them as a layer over the running scene.
 * touchUpInside builds one row per item from the items held at that moment, so an open list
 * doesn't follow later changes. A clicked row writes its text into the owner's label and removes
 * the layer.
 */
#include "legacy/vn/kit/ComboBox.h"

namespace {

constexpr float kGap = 3, kListShare = 0.9f, kRowMargin = 15;
constexpr int kMostItems = 10000;

Rect middleOf(const Size& picture, float inset) {
  return {inset, inset, picture.width - 2 * inset, picture.height - 2 * inset};
}

// All choices of an owner, which may go before the list does.
class ComboBoxTableViewLayer : public Layer {
 public:
  bool init(ComboBox* owner, const ComboBox::Look& look) {
    if (!Layer::init()) return false;
    m_owner = owner;
    const Size area = size() * kListShare;
    ListView* const list =
        add(ListView::create(area), {(size().width - area.width) / 2, (size().height - area.height) / 2});
    // Half the owner's letter size but at least 16: size 40 gives 20 and rows 35 high, size 24
    // gives 16.
    const float letters = std::max(look.size / 2, 16.f);
    for (const std::string& item : owner->items()) {
      Button* const row = Button::create(look.row);
      row->setSlices(true, middleOf(row->size(), look.capInset));
      row->setSize({area.width, letters + kRowMargin});
      row->setTitle(item, {.size = letters, .font = look.font});
      row->whenClicked([this, item] { choose(item); });
      list->append(row);
    }
    listen({.began = [this](const Touch&) {
      removeFromParent();
      return true;
    }});
    return true;
  }

 private:
  void choose(const std::string& item) {
    if (m_owner) m_owner->setLabel(item);
    // Comes last, since removal may destroy this layer and the row whose callback holds `item`.
    removeFromParent();
  }
  WeakPtr<ComboBox> m_owner;
};

}  // namespace

bool ComboBox::init(const std::string& text, const Look& look) {
  if (!Widget::init()) return false;
  m_look = look;
  setAnchor({0, 0});
  Label* const label = Label::create(text, {.size = look.size, .font = look.font});
  const Size size = label->size();
  Button* const button = Button::create(look.button, look.pressedButton);
  button->setSlices(true, middleOf(button->size(), look.capInset));
  button->setSize({size.height, size.height});
  button->setPressZoom(0);
  button->whenClicked([this] { touchUpInside(); });
  // For a label of 60 by 20, the button is 20 by 20, the whole is 60 + 3 + 20 = 83 wide and the
  // button's center is at 73.
  const Size whole{size.width + kGap + size.height, size.height};
  Sprite* const background = Sprite::create(look.background);
  background->setSlices(true);
  background->setSize(whole);
  add(background, {whole.width / 2, whole.height / 2});
  m_label = add(label, {size.width / 2, size.height / 2}, 1);
  add(button, {size.width + kGap + size.height / 2, size.height / 2}, 1);
  setSize(whole);
  return true;
}

void ComboBox::touchUpInside() {
  if (Scene* const scene = app().scenes.running()) {
    const size_t others = scene->children().size();
    scene->addChild(make<ComboBoxTableViewLayer>(this, m_look), static_cast<int>(others) + 15);
  }
}

void ComboBox::setComboBoxDataFromContinuousInt(int first, int last, int step) {
  if (step <= 0) return;
  // 64 bits let the value step past a `last` near the int maximum without overflow. 1 to 10 by 4
  // gives 1, 5, 9; items already present count towards the limit.
  for (int64_t value = first; value <= last && m_items.size() < kMostItems; value += step)
    m_items.push_back(std::to_string(value));
}

void ComboBox::setComboBoxDataFromContinuousFloat(float first, float last, float step) {
  // Written this way, the test also rejects NaN. The limit below ends the loop even if the step is
  // too small to change the value.
  if (!(step > 0)) return;
  for (float value = first; value <= last && m_items.size() < kMostItems; value += step)
    m_items.push_back(textf("%f", static_cast<double>(value)));
}
