/*
 * Shows a choice beside a button that opens the list of all choices as a layer over the running
 * scene. A short tap on a row of MyTableView reaches tableCellTouched(), which writes the text
 * into the box and removes the layer. Box and layer hold each other weakly, since either may go
 * first. New items reach an open list through itemsChanged().
 */
#include "older/windows/unused/ComboBox.h"

#include "engine/scene/Touches.h"

namespace {

constexpr float kGap = 3, kListShare = 0.9f, kRowMargin = 15;
constexpr int kMostItems = 10000;

// The part of a picture that may be stretched: 20 by 20 with an inset of 5 leaves 10 by 10,
// starting at 5, 5.
Rect middleOf(const Size& picture, float inset) {
  return {inset, inset, picture.width - 2 * inset, picture.height - 2 * inset};
}

}  // namespace

// ---- The list

bool MyTableView::init(Size size) {
  if (!ListView::init(size)) return false;
  // Claims a further touch only while the first one presses the list, and so spoils the tap until
  // the next touch begins.
  listen({.began = [this](const Touch& touch) {  // another finger
    if (!isPressed() || !covers(touch.at)) return false;
    m_oneFinger = false;
    return true;
  }});
  return true;
}

void MyTableView::touched(TouchPhase phase, const Touch& touch) {
  constexpr int64_t kLongestTap = 149;  // milliseconds
  // The base class sees every phase first, so scrolling works whether or not the touch turns out
  // to be a tap.
  ListView::touched(phase, touch);
  const int64_t now = app().clock.steadyMs();
  if (phase == TouchPhase::Began) {
    m_began = now;
    m_oneFinger = true;
  }
  // A touch of 149 ms still counts as a tap, one of 150 ms doesn't.
  if (phase != TouchPhase::Ended || !m_oneFinger || now - m_began > kLongestTap) return;
  for (int i = 0; i < rows(); ++i)
    if (row(i)->covers(touch.at)) return m_tapped ? m_tapped(i) : void();
}

bool ComboBoxTableViewLayer::init(ComboBox* owner) {
  if (!Layer::init()) return false;
  m_owner = owner;
  const Size area = size() * kListShare;
  m_table =
      add(MyTableView::create(area), {(size().width - area.width) / 2, (size().height - area.height) / 2});
  m_table->whenRowTapped([this](int row) { tableCellTouched(row); });
  reloadDataList();
  listen({.began =
              [this](const Touch&) {
                app().touches.closePopup([this] { removeFromParent(); });
                return true;
              },
          .area = this});
  return true;
}

void ComboBoxTableViewLayer::reloadDataList() {
  m_table->clear();
  if (!m_owner) return;
  const ComboBox::Look& look = m_owner->look();
  // Half the size of the box's letters, but at least 16: size 40 gives letters of 20 and rows 35
  // high, size 16 gives 16 and 31.
  const float letters = std::max(look.size / 2, 16.f);
  for (const std::string& item : m_owner->items()) {
    Sprite* const row = Sprite::create(look.row);
    row->setSlices(true, middleOf(row->size(), look.capInset));
    row->setSize({m_table->size().width, letters + kRowMargin});
    row->add(Label::create(item, {.size = letters, .font = look.font}),
             {row->size().width / 2, row->size().height / 2});
    m_table->append(row);
  }
}

void ComboBoxTableViewLayer::tableCellTouched(int row) {
  // The row's number is also the item's index, because reloadDataList() adds the rows in the order
  // of the items and runs again whenever they change.
  if (m_owner) m_owner->setLabel(m_owner->items()[static_cast<size_t>(row)]);
  removeFromParent();
}

// ---- The box

bool ComboBox::init(const std::string& text, const Look& look) {
  if (!Widget::init()) return false;
  m_look = look;
  setAnchor({0, 0});
  Label* const label = Label::create(text, {.size = look.size, .font = look.font});
  // The first text settles the layout, as setLabel() changes only the text. A label of 60 by 20
  // gives a square button of 20 and a box 83 wide, with the button's middle at 73.
  const Size size = label->size();
  Button* const button = Button::create(look.button, look.pressedButton);
  button->setSlices(true, middleOf(button->size(), look.capInset));
  button->setSize({size.height, size.height});
  button->setPressZoom(0);
  button->whenClicked([this] { touchUpInside(); });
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
  Scene* const scene = app().scenes.running();
  if (!scene) return;
  m_list = make<ComboBoxTableViewLayer>(this);
  scene->addChild(m_list.get(), static_cast<int>(scene->children().size()) + 15);
}

void ComboBox::itemsChanged() {
  if (m_list) m_list->reloadDataList();
}

void ComboBox::setComboBoxDataList(std::vector<std::string> items) {
  m_items = std::move(items);
  itemsChanged();
}

void ComboBox::setComboBoxDataFromContinuousInt(int first, int last, int step) {
  if (step <= 0) return;
  // 64 bits keep the sum from overflowing when `last` is near the end of int. From 1 to 10 by 4
  // this appends 1, 5 and 9. The limit of kMostItems counts what was in the list before.
  for (int64_t value = first; value <= last && m_items.size() < kMostItems; value += step)
    m_items.push_back(std::to_string(value));
  itemsChanged();
}

void ComboBox::setComboBoxDataFromContinuousFloat(float first, float last, float step) {
  // Written this way round, the test also turns away a step that is NaN.
  if (!(step > 0)) return;
  // A step too small to change the value would never reach the end; the limit on the items stops
  // that loop. The texts have six decimals, such as 0.500000.
  for (float value = first; value <= last && m_items.size() < kMostItems; value += step)
    m_items.push_back(textf("%f", static_cast<double>(value)));
  itemsChanged();
}
