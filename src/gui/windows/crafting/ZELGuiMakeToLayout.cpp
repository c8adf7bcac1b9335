// Builds the upgrade window and its two popups.
#include <algorithm>

#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemPopup.h"
#include "gui/items/PlayerItems.h"
#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/crafting/ZELGuiMakeTo.h"
#include "model/items/ItemRequests.h"

namespace {

namespace Tag {
// Tabs and box slots are found by adding an index to their first tag. The four titles below use
// 200 to 203, which ends right before Execute at 204, so a fifth tab would land on the tag of the
// execute button.
enum {
  Background = 0,
  Cost = 1,
  Rate = 2,
  Ornament = 3,
  FactorCaption = 4,
  Hint = 5,
  Factor = 20,
  AutoStar = 21,
  FirstSlot = 100,
  FirstTab = 200,
  Execute = 204,
  Close = 999,
};
}

// Indexed like the tab buttons, whose index is cast to MakeToPage on a click. The order here must
// therefore stay the order of the pages.
constexpr const char* kTabTitles[] = {"Hợp thành", "Thăng sao", "Khảm hồn", "Khóa T.bị"};
constexpr char kPickerName[] = "__maketo_lvpick__";
constexpr Color3B kButtonText{255, 246, 201};
constexpr float kAutoButtonScale = 0.7f;

// The layout's button with this tag, or a new one.
Button& findOrAddButton(Node& panel, int tag, Size size) {
  // The size goes to a new button only; one from the layout keeps its own. The anchor is set for
  // both, so callers can place either kind by its center.
  Button* button = panel.child<Button>(tag);
  if (!button) {
    button = Button::create();
    button->setSize(size);
    panel.addChild(button, 10, tag);
  }
  button->setAnchor({0.5f, 0.5f});
  return *button;
}

Label* addText(Node& panel, const TextStyle& style, Vec2 topLeft, Size area) {
  Label* const label = kit::addLabel(panel, "", style, topLeft, {0, 1});
  label->setArea(area);
  return label;
}

void addArt(Panel& panel) {
  // If the picture can't be had, a plain fill keeps the window from showing widgets on nothing.
  // The art goes in at -1, below the widgets.
  if (Frame* const art = app().pictures.picture("UI/commzel-1/nguyetquang_baohap.png")) {
    panel.add(Sprite::create(art), kit::centerOf(panel), -1);
  } else {
    panel.setFill({24, 48, 92, 230});
  }
}

void addCloseButton(Node& panel, std::function<void()> close) {
  const Vec2 corner{panel.size().width, panel.size().height};
  // Has to be read before the removal. The layout's button is never kept, but whether there was
  // one decides the offset of the new button from the corner.
  const bool inLayout = panel.child<Button>(Tag::Close) != nullptr;
  panel.removeChild(Tag::Close);
  kit::addCloseButton(panel, corner + (inLayout ? Vec2{-10, 10} : Vec2{-20, 0}), std::move(close), {40, 40},
                      100)
      ->setAnchor({1, 1});
}

}  // namespace

ZELGuiMakeTo* ZELGuiMakeTo::create(const _Object& box, int boxSlotIndex) {
  return make<ZELGuiMakeTo>(box, boxSlotIndex);
}

bool ZELGuiMakeTo::init(const _Object& box, int boxSlotIndex) {
  if (!ZELGuiDialog::init()) return false;
  Panel* const panel = ZELGameGuiManager::loadXMLDialog("gui/maketodialog.xml");
  if (!panel) return false;
  // The art is wider and lower than the layout. The panel takes the art's size, so that it gets exactly the
  // touches on the window, and is still placed by the layout's center.
  const Vec2 center = kit::centerOf(*panel);
  // For a layout of 400 x 500 the area is 420 x 390, and the center (200, 250) gives an anchor of
  // about (0.48, 0.64). The lower limit of 1 keeps the divisions by width and height below from
  // dividing by zero or turning negative.
  const Size area{std::max(panel->size().width + 20, 1.f), std::max(panel->size().height - 110, 1.f)};
  panel->setSize(area);
  panel->setAnchor({center.x / area.width, center.y / area.height});
  // The largest scale at which the whole window fits the screen, but at most 1.2. On a screen of
  // 800 x 600 an area of 420 x 390 could grow by 1.53, so 1.2 is used; on one 378 wide it shrinks
  // to 0.9.
  panel->setScale(
      std::min({kit::screenSize().width / area.width, kit::screenSize().height / area.height, 1.2f}));
  add(panel, kit::screenCenter() + Vec2{0, 60}, 110);
  setLayout(panel);

  addArt(*panel);
  // The player is told about things left in the box, but the window closes either way.
  addCloseButton(*panel, [this] {
    if (GetItemCount() > 0) tellThingsInside();
    close();
  });
  // The order matters from here on: the controls are looked up first, the two button methods then
  // style or add to them, and refreshTabVisibility needs the finished tabs.
  setupControlsFromXML(area);
  addTabAndActionButtons(area);
  addAutoStarButtons();
  whenItemsChange(*this, [this] {
    // Looked up anew by id on each change. The window closes if the item is found somewhere other
    // than worn; if it isn't found at all, the window stays and is refreshed.
    const _Object* const worn = findItem(ownedItems(), m_boxThisId);
    if (worn && !worn->location.isWorn()) return close();
    RefreshTableInfo();
    UpdateData(false);
  });
  refreshTabVisibility();
  InitTableInfo(box, boxSlotIndex);
  UpdateData(false);
  return true;
}

void ZELGuiMakeTo::setupControlsFromXML(Size area) {
  if (Widget* const background = getControl(Tag::Background)) background->setVisible(false);
  if (Widget* const ornament = getControl(Tag::Ornament)) ornament->setTouchable(false);
  // An entry is null if the layout lacks that slot; displayItemInSlot skips it then.
  for (int slot = 0; slot < kBoxSlotCount; ++slot) m_slots[slot] = getControl(Tag::FirstSlot + slot);

  m_costLabel = getLabel(Tag::Cost);
  // A missing label is replaced, so the cost, rate and hint labels exist from here on, whatever
  // the layout has. This one needs no place or area of its own, as both are set below for either
  // case.
  if (!m_costLabel) m_costLabel = addText(*layout(), {.color = kYellow}, {}, {});
  m_costLabel->setArea({});  // one row, however narrow the layout's box is
  m_costLabel->setPosition({area.width - 200, area.height - 40});
  m_rateLabel = getLabel(Tag::Rate);
  if (!m_rateLabel)
    m_rateLabel = addText(*layout(), {.size = 13, .color = {246, 201, 3}}, {10, 270}, {280, 20});
  m_hintLabel = getLabel(Tag::Hint);
  if (!m_hintLabel)
    m_hintLabel =
        addText(*layout(), {.size = 12, .color = {200, 200, 200}}, {10, 250}, {area.width - 20, 50});
  // Keeps the box that each label has now and centers its text in it; a text too long for the box
  // is shrunk.
  for (Label* label : {m_rateLabel, m_hintLabel}) {
    label->setArea(label->size(), Align::Center, Align::Center);
    label->setShrink(true);
  }
  // Unlike the labels, these have no replacement and may stay null. The methods that use them
  // check for that.
  m_factorButton = getButton(Tag::Factor);
  m_factorCaption = getControl(Tag::FactorCaption);
  m_autoButton = getButton(Tag::AutoStar);
}

void ZELGuiMakeTo::addTabAndActionButtons(Size area) {
  for (int i = 0; i < std::ssize(m_tabButtons); ++i) {
    Button& tab = findOrAddButton(*layout(), Tag::FirstTab + i, {70, 25});
    tab.setSlices(true);
    tab.setTitle(kTabTitles[i], {.size = 13});
    tab.setRotation(180);  // the tabs hang down from the pages
    // Turns the text by another half turn, so that it reads upright on the tab that hangs upside
    // down.
    tab.title()->setRotation(180);
    tab.setScale(0.9f);
    // Tabs are 75 apart and 70 wide, so a row of four takes 3 * 75 + 70 = 295 before scaling. The
    // 35 moves from a tab's left edge to its center. In an area 420 wide the centers are at 97.5,
    // 172.5, 247.5 and 322.5, with 62.5 left over on both sides.
    tab.setPosition({static_cast<float>(i) * 75 + (area.width - 295) / 2 + 35, 30});
    tab.whenClicked([this, i] { selectPage(static_cast<MakeToPage>(i)); });
    m_tabButtons[i] = &tab;
  }

  m_executeButton = &findOrAddButton(*layout(), Tag::Execute, {});
  m_executeButton->setPictures("UI/UIcommon/Button_B4_1.png", "UI/UIcommon/Button_B4_2.png",
                               "UI/UIcommon/Button_B4_3.png");
  m_executeButton->setSize({100, 36});
  m_executeButton->setTitle("Thực hiện", {.size = 16, .color = kButtonText});
  m_executeButton->setPosition({area.width / 2, 60});
  m_executeButton->setEnabled(false);
  m_executeButton->whenClicked([this] {
    // The command goes out only if UpdateData(true) agrees.
    if (UpdateData(true)) SendCmd();
  });

  // Everything below belongs to the factor button. Set up other controls above this line, or a
  // layout without that button will skip them.
  if (!m_factorButton) return;
  m_factorButton->setName("compose-factor");
  m_factorButton->setPictures("UI/comm01/common01_icon_188.png");
  m_factorButton->setScale(0.5f);
  m_factorButton->setTitle(std::to_string(m_composeFactor), {.size = 22, .color = kButtonText});
  m_factorButton->title()->setScale(1 / kAutoButtonScale);
  m_factorButton->whenClicked([this] {
    m_composeFactor = nextComposeFactor(m_composeFactor);
    m_factorButton->title()->setText(std::to_string(m_composeFactor));
    UpdateData(true);
  });
}

void ZELGuiMakeTo::addAutoStarButtons() {
  // Without this button no target button is made either, and refreshTabVisibility passes over
  // both.
  if (!m_autoButton) return;
  m_autoButton->setPictures("UI/CommonUI/btn7_1_btn.png", "UI/CommonUI/btn7_3_btn.png");
  m_autoButton->setScale(kAutoButtonScale);
  m_autoButton->setTitle("", {.size = 14, .color = kButtonText});
  // Undoes the button's scale for the text: 0.7 * (1 / 0.7) = 1, so the title keeps its full size
  // on the smaller button.
  m_autoButton->title()->setScale(1 / kAutoButtonScale);
  m_autoButton->setPosition(m_autoButton->position() + Vec2{0, 5});
  // Two quick clicks would otherwise switch the mode on and right off again.
  m_autoButton->whenClicked(kit::oncePerDoubleClick([this] { setAutoStar(!m_autoStarOn); }));
  setAutoStar(false);

  // Takes its place from the auto button, 100 to the left at the same height, so it must come
  // after that button has been moved. The anchor is copied too, or the two would not line up.
  m_targetButton = kit::addButton(
      *layout(), {.picture = "UI/UIcommon/Frame_C07_02.png", .size = {95, 29}, .name = "star-target"},
      m_autoButton->position() - Vec2{100, 0}, [this] { showAutoLevelPicker(); }, 10);
  m_targetButton->setAnchor(m_autoButton->anchor());
  setAutoStarTarget(m_autoStarTarget);
}

// Needs the target button. addAutoStarButtons calls this right after making it, and the picker
// opens from a click on it.
void ZELGuiMakeTo::setAutoStarTarget(int stars) {
  m_autoStarTarget = stars;
  m_targetButton->setTitle(textf("Đến %d sao", stars), {.size = 14, .color = kButtonText});
}

// Draws what m_page says and doesn't change it, so it has to run again after each change of page.
// The current tab gets the higher z and covers the edges of its neighbors.
void ZELGuiMakeTo::refreshTabVisibility() {
  for (int i = 0; i < std::ssize(m_tabButtons); ++i) {
    const bool current = static_cast<MakeToPage>(i) == m_page;
    m_tabButtons[i]->setPictures(current ? "UI/CommonUI/tab8_btn_P.png" : "UI/CommonUI/tab8_btn_N.png");
    m_tabButtons[i]->setZ(current ? 10 : 5);
    m_tabButtons[i]->title()->setColor(current ? Color3B{255, 220, 0} : Color3B{200, 200, 200});
  }
  const auto showOn = [this](MakeToPage page, std::initializer_list<Node*> nodes) {
    for (Node* node : nodes)
      if (node) node->setVisible(m_page == page);
  };
  showOn(MakeToPage::Change, {m_factorButton, m_factorCaption});
  showOn(MakeToPage::Up, {m_autoButton, m_targetButton});
}

void ZELGuiMakeTo::setupItemSlotTouchHandler(Widget& widget, int slot) {
  widget.setName(textf("box-slot-%d", slot));
  widget.whenClicked([this, slot] {
    FlashItemData();
    // Asks for the slot's item at the time of the click, because the item may have been taken out
    // or replaced since the handler was set. An empty slot opens nothing.
    if (const _Object* const item = firstInSlot(slot)) showTransferPopup(*item);
  });
}

void ZELGuiMakeTo::displayItemInSlot(int slot, const _Object* item) {
  Widget* const widget = m_slots[slot];
  if (!widget) return;
  ZELItemTooltipBuilder::fillItemSlot(widget, item, false, {}, true);
  setupItemSlotTouchHandler(*widget, slot);
}

void ZELGuiMakeTo::showTransferPopup(const _Object& item) {
  // The button keeps the id and not the reference, which may no longer be valid when it is
  // clicked.
  showItemPopup(item, {.buttons = {{"Tháo ra", [thisId = item.thisId] { moveToMainBag(thisId); }}},
                       .name = "__maketo_tip__"});
}

void ZELGuiMakeTo::showAutoLevelPicker() {
  constexpr Size kRowSize{92, 28};
  LayerColor* const picker = LayerColor::create({0, 0, 0, 230}, {100, 220});
  picker->setPosition(kit::screenCenter() - kit::centerOf(*picker));
  kit::addBorder(*picker, {255, 255, 0}, 2);
  // The list leaves 4 on each side for the border: 92 + 8 = 100 and 212 + 8 = 220. At 28 a row
  // about seven rows are in view, and the rest are reached by scrolling.
  ListView* const list = picker->add(ListView::create({kRowSize.width, 212}), {4, 4});
  for (int stars = kMaxStars; stars >= 1; --stars) {
    Panel* const row = Panel::create(kRowSize);
    // The row isn't in the list yet, so the count is its index, and the colors alternate from the
    // first row on.
    row->setFill(list->rows() % 2 == 0 ? Color4B{60, 60, 70} : Color4B{45, 45, 55});
    kit::addLabel(*row, textf("Đến %d sao", stars), {.size = 15, .color = {255, 230, 150}},
                  kit::centerOf(*row));
    // The picker is a popup of its own and may still be open when the window is gone. A click then
    // only closes it.
    row->whenClicked([window = WeakPtr<ZELGuiMakeTo>(this), stars] {
      if (window) window->setAutoStarTarget(stars);
      closeItemPopup(kPickerName);
    });
    list->append(row);
  }
  openAsPopup(picker, kPickerName);
}
