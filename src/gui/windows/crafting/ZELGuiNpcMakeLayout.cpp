// Builds the crafting window. The layout file provides the widgets; their places follow the background art.
#include <algorithm>

#include "gui/ZELGameGuiManager.h"
#include "gui/items/PlayerItems.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/crafting/ZELGuiNpcMake.h"

namespace {

namespace Tag {
// These are the numbers that the layout files give their widgets, so a change here needs the same
// change there. The quality labels use 200 to 203.
enum {
  Background = 0,
  Money = 1,
  SecondButton = 2,
  MakeButton = 3,
  FilterButton = 4,
  Materials = 5,
  MaterialHeader = 6,
  Formulas = 7,
  Title = 8,
  MaterialCaption = 9,
  Progress = 10,
  FirstCell = 100,
  LastCell = 103,
  FirstQuality = 200,
};
}

// Measured on the art from its top left corner. White and blue are in the upper row, yellow and
// divine in the lower one, as updateInfo fills them.
constexpr Vec2 kQualityPlaces[] = {{105, 371}, {262, 371}, {105, 390}, {262, 390}};

const char* layoutFile(int makeType) {
  if (makeType == MakeType::Food) return "gui/itemmakefooddialog.xml";
  return makeType == MakeType::Drug ? "gui/itemmakedrugdialog.xml" : "gui/itemmakedialog.xml";
}

bool isCell(const Node& node) { return node.tag() >= Tag::FirstCell && node.tag() <= Tag::LastCell; }

// Around the widgets that are shown; the whole panel if there are none.
Rect contentBox(const Panel& panel) {
  // Starts inside out, so the first widget sets all four sides. Boxes of 30 x 40 at (10, 20) and
  // 20 x 20 at (50, 10) give {10, 10, 60, 50}.
  Vec2 low{INFINITY, INFINITY}, high = -low;
  for (const Node* child : panel.children()) {
    // placeWidgets hides these, so they must not widen the box.
    if (child->tag() == Tag::Background || isCell(*child)) continue;
    const Rect box = child->box();
    low = {std::min(low.x, box.x), std::min(low.y, box.y)};
    high = {std::max(high.x, box.x + box.width), std::max(high.y, box.y + box.height)};
  }
  // Also true if no widget was counted, as the corners are still infinite then.
  if (high.x <= low.x || high.y <= low.y) return {0, 0, panel.size().width, panel.size().height};
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

template <class T>
T* place(T* widget, Vec2 at, Vec2 anchor = {0.5f, 0.5f}, Size size = {}) {
  // Hands null through, so callers can place a widget the layout may lack and check the result
  // once. An empty size means that the widget keeps its own.
  if (!widget) return nullptr;
  if (size != Size{}) widget->setSize(size);
  widget->setAnchor(anchor);
  widget->setPosition(at);
  return widget;
}

// Only four rows fit, so a bar shows that there are more.
ScrollView* placeList(ScrollView* list, Vec2 topLeft, Size size) {
  if (list) list->setBar(true, kit::kGoldBorder, 2);
  return place(list, topLeft, {0, 1}, size);
}

void styleButton(Button* button, const std::string& name, float fontSize, std::function<void()> onClick) {
  if (!button) return;
  button->setName(name);
  button->setPictures("UI/UIcommon/Button_B4_1.png", "UI/UIcommon/Button_B4_2.png");
  button->setSlices(true);
  // Keeps the layout's text. A button without a title gets an empty one, which setMakeableFilter
  // relies on when it changes the text.
  button->setTitle(button->title() ? button->title()->text() : "",
                   {.size = fontSize, .color = {255, 246, 201}});
  button->whenClicked(std::move(onClick));
}

}  // namespace

ZELGuiNpcMake* ZELGuiNpcMake::create(int makeType) { return make<ZELGuiNpcMake>(makeType); }

bool ZELGuiNpcMake::init(int makeType) {
  if (!ZELGuiDialog::init()) return false;
  // Set before the layout is chosen, as the file and, in placeWidgets, the handlers depend on it.
  m_makeType = makeType;
  Panel* const panel = ZELGameGuiManager::loadXMLDialog(layoutFile(makeType));
  if (!panel) return false;
  // Must come before placeWidgets: artPt measures from the top of the panel, which has the art's
  // height only after this.
  fitPanelToArt(*panel);
  add(panel, kit::screenCenter(), 110);
  setLayout(panel);
  placeWidgets();
  whenItemsChange(*this, [this] { countMaterialsAgain(); });
  startUpdates();
  return true;
}

void ZELGuiNpcMake::fitPanelToArt(Panel& panel) {
  const Rect content = contentBox(panel);
  const Vec2 center{content.x + content.width / 2, content.y + content.height / 2};
  Size size{content.width, content.height};
  // The art is centered on the widgets and its size becomes the panel's. If the picture is
  // missing, the box around the widgets is used instead.
  if (Frame* const art = app().pictures.picture("UI/commzel-1/chetao.png"))
    size = panel.add(Sprite::create(art), center, -1)->size();
  const Vec2 corner = center - Vec2{size.width / 2, size.height / 2};
  // Moves everything, the art included, so that the art's lower left corner is at the origin. With
  // the center at (200, 220) and art of 360 x 440 the corner is (20, 0), and a widget at (50, 20)
  // moves to (30, 20).
  for (Node* child : panel.children()) child->setPosition(child->position() - corner);
  panel.setSize(size);
  panel.setAnchor({0.5f, 0.5f});

  const Size screen = kit::screenSize();
  // Leaves a margin of 6 percent on the tighter side. A panel of 360 x 440 on a screen of 720 x
  // 880 would get 2 * 0.94 = 1.88 and is held at 1.6. A panel with hardly any size keeps its
  // scale, which also avoids dividing by zero.
  if (size.width > 1 && size.height > 1)
    panel.setScale(
        std::clamp(std::min(screen.width / size.width, screen.height / size.height) * 0.94f, 0.2f, 1.6f));
}

// Positions count upward from the bottom, places on the art downward from the top. With a height
// of 440, (342, 23) becomes (342, 417).
Vec2 ZELGuiNpcMake::artPt(float x, float belowTop) const { return {x, layout()->size().height - belowTop}; }

Label* ZELGuiNpcMake::placeLabel(int tag, Vec2 at, float fontSize) {
  Label* const label = place(getLabel(tag), artPt(at.x, at.y));
  if (!label) return nullptr;
  label->setArea({});
  TextStyle style = label->style();
  // A font size of 0 stands for the layout's own.
  if (fontSize > 0) style.size = fontSize;
  label->setStyle(style);
  return label;
}

void ZELGuiNpcMake::placeWidgets() {
  for (Node* child : layout()->children()) {
    const int tag = child->tag();
    if (tag == Tag::Background || tag == Tag::SecondButton || tag == Tag::MaterialHeader || isCell(*child))
      child->setVisible(false);
  }
  kit::addButton(
      *layout(), {.picture = "UI/UIcommon/Close_c1.png", .name = "close"}, artPt(342, 23),
      [this] { close(); }, 1000)
      ->setSize({40, 40});

  m_titleText = placeLabel(Tag::Title, {200, 25});
  m_moneyText = placeLabel(Tag::Money, {294, 418});
  placeLabel(Tag::MaterialCaption, {187, 200});
  for (int i = 0; i < std::ssize(m_qualityTexts); ++i)
    m_qualityTexts[i] = placeLabel(Tag::FirstQuality + i, kQualityPlaces[i], 14);

  m_makeButton = place(getButton(Tag::MakeButton), artPt(64, 417), {0.5f, 0.5f}, {84, 28});
  styleButton(m_makeButton, "make", 15, [this] { onMakeButtonClicked(); });
  m_filterButton = place(getButton(Tag::FilterButton), artPt(293, 57), {0.5f, 0.5f}, {104, 24});
  styleButton(m_filterButton, "filter", 13, [this] { onEnableMakeButtonClicked(); });
  // Anchored at its left end, because update stretches it sideways with the progress and it should
  // grow to the right.
  m_progressBar = place(getControl(Tag::Progress), artPt(118, 417), {0, 0.5f});
  if (m_progressBar) m_progressBar->setVisible(false);

  m_list.setView(placeList(control<ScrollView>(Tag::Formulas), artPt(22, 72), {312, 102}));
  // The mode is settled by the make type, so the handlers are picked once here. Both pairs take
  // the index of a row in m_materials.
  const auto plus = changesOwnItem() ? &ZELGuiNpcMake::onModifyMaterialAdd : &ZELGuiNpcMake::onMaterialAdd;
  const auto minus = changesOwnItem() ? &ZELGuiNpcMake::onModifyMaterialLess : &ZELGuiNpcMake::onMaterialLess;
  m_materialList.setView(placeList(control<ScrollView>(Tag::Materials), artPt(23, 249), {311, 106}),
                         std::bind_front(plus, this), std::bind_front(minus, this));
  m_materialList.buildMaterialHeader(artPt(0, 232).y);
}
