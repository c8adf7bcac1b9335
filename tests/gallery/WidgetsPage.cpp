/*
 * Shows the controls a user can press, drag or scroll: buttons, check boxes, sliders, lists and a
 * scroll view. build() divides the area into cards; helpers make the controls with the gallery's
 * pictures and one text style. The handlers keep plain pointers to labels within the same control,
 * so a label has to stay there as long as its control does.
 */
#include "Gallery.h"

namespace {

using gallery::card, gallery::spread;

const TextStyle kText{.size = 15, .color = {0xff, 0xf0, 0xc8}},
    kQuiet{.size = 15, .color = {0x8c, 0x84, 0x75}};

Button* button(const std::string& kind, const std::string& text) {
  Button* one = Button::create("gallery/" + kind, "gallery/" + kind + "-pressed", "gallery/button-disabled");
  one->setTitle(text, kText);
  return one;
}

void buttons(Node& card) {
  Button* wide = button("jade", "Vào trò chơi");
  // The middle part is 72 by 12 in a picture of 96 by 36, which keeps a border of 12 on each side
  // while the button grows to 160 by 44.
  wide->setSlices(true, {12, 12, 72, 12});
  wide->setSize({160, 44});
  Button* off = button("button", "Rời bang");
  off->setEnabled(false);
  off->title()->setStyle(kQuiet);
  Button* gray = Button::create("gallery/button");
  gray->setTitle("Xám", kText);
  gray->setBright(false);
  Button* bare = Button::create();
  bare->setSize({90, 36});
  bare->setTitle("Chỉ có chữ", kText);
  spread(card, {{"plain", button("button", "Mời")},
                {"in nine parts", wide},
                {"disabled", off},
                {"not bright", gray},
                {"without a picture", bare}});
}

void checkBoxes(Node& card) {
  auto* row = make<Node>();
  std::vector<Node*> boxes;
  // Two boxes start checked and one doesn't, so both states can be seen at once.
  for (const bool checked : {false, true, true}) {
    CheckBox* box = row->add(CheckBox::create("gallery/box", "gallery/mark"), {});
    box->setChecked(checked);
    boxes.push_back(box);
  }
  lineUp(boxes, false, 40);
  spread(card, {{"", row}});
}

Node* slider(int percent) {
  auto* both = make<Node>();
  Slider* one = both->add(Slider::create("gallery/bar", "gallery/bar-fill", "gallery/knob"), {-20, 0});
  one->setSize({160, 16});
  one->setPercent(percent);
  Label* number = both->add(Label::create(std::to_string(percent), kText), {92, 0});
  // The handler is set after the first percentage, so the label gets its starting text from
  // `percent` and not from the handler. Both belong to the same node, which keeps the captured
  // pointer valid.
  one->whenChanged([number](int now) { number->setText(std::to_string(now)); });
  return both;
}

// A template, so that callers get the list or scroll view in its own type and can go on to set it
// up.
template <class View>
View* view(Node& card) {
  View* one = card.add(View::create(card.size()), {});
  one->setFill({0, 0, 0, 90});
  one->setBar(true, {0xc9, 0x99, 0x3f}, 4, {3, 3});
  return one;
}

ListView* rows(Node& card, bool coins) {
  ListView* list = view<ListView>(card);
  list->setGap(2);
  for (int row = 1; row <= 30; ++row) {
    // Narrower than the card by 10, which leaves space for the bar at the side.
    const Size size{card.size().width - 10, coins ? 50.f : 24.f};
    Panel* line = Panel::create(size);
    line->setFill(row % 2 ? Color4B{0x33, 0x28, 0x20} : Color4B{0x43, 0x36, 0x2a});
    Label* text =
        line->add(Label::create(textf("Dòng thứ %d", row), kText), {coins ? 54.f : 10.f, size.height / 2});
    text->setAnchor({0, 0.5f});
    if (coins) line->add(Sprite::create("gallery/coin"), {26, size.height / 2})->setScale(0.55f);
    // Clicks switch between white and green: any color other than white becomes white first. The
    // label is a child of the row, so it is there whenever the row is clicked.
    line->whenClicked([text] { text->setColor(text->color() == kWhite ? kGreen : kWhite); });
    list->append(line);
  }
  return list;
}

void build(Node& area) {
  buttons(card(area, "Buttons", {0, 0, 12, 3}));
  checkBoxes(card(area, "Check boxes, lined up", {0, 3, 3, 3}));
  spread(card(area, "Sliders", {3, 3, 9, 3}), {{"", slider(0)}, {"", slider(40)}, {"", slider(100)}});

  rows(card(area, "A list: drag it or roll the wheel", {0, 6, 3, 6}), false);
  // toBottom() comes after all 30 rows have been added, since the bottom depends on them.
  rows(card(area, "At its bottom", {3, 6, 3, 6}), true)->toBottom();
  ListView* centered = view<ListView>(card(area, "Rows in the middle", {6, 6, 3, 6}));
  centered->setAcross(Align::Center);
  centered->setGap(6);
  // Rows 0, 3, 6 and so on are jade; the captions count from 1.
  for (int row = 0; row < 30; ++row)
    centered->append(button(row % 3 ? "button" : "jade", textf("Dòng %d", row + 1)));

  ScrollView* bag = view<ScrollView>(card(area, "A scroll view", {9, 6, 3, 6}));
  // The height fits the nine rows below: their centers go from 437 down to 29, and as a cell is 46
  // high, 5 remains free above and 6 below.
  bag->setInnerSize({bag->size().width, 465});
  for (int row = 0; row < 9; ++row)
    for (int column = 0; column < 4; ++column)
      bag->inner().add(Sprite::create("gallery/cell"),
                       {29 + 51.f * static_cast<float>(column), 437 - 51.f * static_cast<float>(row)});
}

const gallery::Page page{"Widgets", build};

}  // namespace
