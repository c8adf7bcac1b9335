/*
 * Shows the prizes of an opened box and runs a marker around the ring to a cell fixed in advance.
 * `AddItem` fills the cells, stores the stop cell and resets the spin; until then a click on the
 * spin button does nothing. A spin counts `m_stepsLeft` down in a named timer, first fast, then
 * slow, and allows taking once it reaches zero. Both the take and the close button end in `close`,
 * which reports to the server whether the wheel was spun and may ask for the next box.
 */
#include "gui/windows/crafting/ZELGuiCowrybox.h"

#include <algorithm>

#include "gui/ZELGameGuiManager.h"
#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/Usable.h"
#include "gui/kit/Widgets.h"
#include "model/items/ItemUtil.h"
#include "protocol/Items.h"
#include "protocol/Send.h"
#include "render/sound/ZELSoundManager.h"
#include "res/sprites/ZELPakManager.h"

namespace {

constexpr char kSpinTimer[] = "cowrybox_spin", kItemHolder[] = "__cowry_item__";
constexpr int kLaps = 5, kSlowSteps = 14;
constexpr float kFastStepSeconds = 0.01f, kSlowStepSeconds = 0.08f;
constexpr unsigned kStepSound = 80002, kStopSound = 80003;
constexpr uint8_t kOpenedAutomatically = 1;

constexpr Size kPlainPanelSize{417, 558}, kCellSize{30, 30};
constexpr float kSmallestBackground = 50, kCellPitch = 50, kFirstRowBelowTop = 94, kButtonGap = 12;
constexpr Color4B kOutline{184, 148, 71};

// Column and row: the center, then clockwise from the top left corner.
constexpr Vec2 kCellPlaces[] = {{2, 2}, {0, 0}, {1, 0}, {2, 0}, {3, 0}, {4, 0}, {4, 1}, {4, 2}, {4, 3},
                                {4, 4}, {3, 4}, {2, 4}, {1, 4}, {0, 4}, {0, 3}, {0, 2}, {0, 1}};

}  // namespace

ZELGuiCowrybox* ZELGameGuiManager::AddCowrybox() {
  // An open window is reused, so a second call keeps its state; without a game scene the result is
  // null.
  if (auto* const wheel = window<ZELGuiCowrybox>()) return wheel;
  return gameScene() ? replaceWindow<ZELGuiCowrybox>() : nullptr;
}

ZELGuiCowrybox* ZELGuiCowrybox::create() { return make<ZELGuiCowrybox>(); }

bool ZELGuiCowrybox::init() {
  if (!ZELGuiDialog::init()) return false;
  Sprite* const background = ZELPakManager::getInstance()->createSprite({"interfaces", 151, 0});
  // A missing or tiny background does not set the panel's size; the plain size is used instead,
  // though a tiny picture is still drawn.
  const bool givesSize =
      background && std::min(background->size().width, background->size().height) > kSmallestBackground;
  const Size size = givesSize ? background->size() : kPlainPanelSize, screen = kit::screenSize();

  Panel* const panel = add(Panel::create(size), kit::screenCenter());
  panel->setAnchor({0.5f, 0.5f});
  // The panel fills 94% of the tighter direction within the limits: 417 x 558 on a 1280 x 720
  // screen gives 720 / 558 * 0.94, about 1.21.
  panel->setScale(
      std::clamp(std::min(screen.width / size.width, screen.height / size.height) * 0.94f, 0.3f, 1.5f));
  setLayout(panel);
  if (background) {
    panel->add(background, {}, -1)->setAnchor({0, 0});
  } else {
    panel->setFill({13, 10, 8, 240});
    kit::addBorder(*panel, kOutline);
  }
  kit::addLabel(*panel, "Rương Báu", {.size = 20, .color = kit::kTitleColor, .outline = 1},
                {size.width / 2, size.height - 8}, {0.5f, 1}, 5);
  buildCells(size, background != nullptr);
  buildButtons(size);
  setButtonsEnabled(true, false);
  return true;
}

void ZELGuiCowrybox::buildCells(Size panel, bool hasBackground) {
  for (int i = 0; i < kCells; ++i) {
    // Column 2 is the middle of the panel. At 417 x 558 the center cell lies at (208.5, 364) and
    // cell 1, the top left corner, at (108.5, 464).
    const Vec2 at{panel.width / 2 + (kCellPlaces[i].x - 2) * kCellPitch,
                  panel.height - kFirstRowBelowTop - kCellPlaces[i].y * kCellPitch};
    Panel* const cell = m_cellWidgets[i] = layout()->add(Panel::create(kCellSize), at, 2);
    cell->setAnchor({0.5f, 0.5f});
    cell->setName(textf("prize-%d", i));
    cell->whenClicked([this, i] { showCellTooltip(i); });
    cell->addChild(Panel::create(kCellSize), 1, kItemHolder);
    if (hasBackground) continue;
    cell->setFill({0, 0, 0, 115});
    kit::addBorder(*cell, {115, 92, 46, 230}, 1, 0);
  }
  m_marker = layout()->add(make<Shapes>(), {}, 6);
  m_marker->setName("marker");
  m_marker->frame({-18, -18, 36, 36}, 1, {255, 222, 89});
  m_marker->frame({-17, -17, 34, 34}, 1, {255, 242, 153});
  m_marker->setVisible(false);
}

void ZELGuiCowrybox::addTickBox() {
  Panel* const box = layout()->add(Panel::create({18, 18}), {126, 122}, 5);
  box->setAnchor({0, 0.5f});
  box->setName("open-next");
  box->setFill({0, 0, 0, 128});
  kit::addBorder(*box, kOutline);
  constexpr Color4B kTickColor{255, 217, 89};
  Shapes* const tick = box->add(make<Shapes>(), {});
  tick->line({4, 9}, {8, 4}, 2, kTickColor);
  tick->line({8, 4}, {15, 14}, 2, kTickColor);
  tick->setVisible(false);
  // Without the wrapper a double click would toggle the option twice and leave it as it was.
  box->whenClicked(kit::oncePerDoubleClick([this, tick] {
    m_autoOpenNext = !m_autoOpenNext;
    tick->setVisible(m_autoOpenNext);
  }));
  kit::addLabel(*layout(), "Tự động mở bảo hạp kế tiếp", {.size = 14, .color = {255, 204, 165}, .outline = 1},
                {152, 122}, {0, 0.5f}, 5);
}

void ZELGuiCowrybox::buildButtons(Size panel) {
  addTickBox();
  m_spinButton = ZELGameGuiManager::createCommonButton("Quay");
  m_takeButton = ZELGameGuiManager::createCommonButton("Lấy");
  Button* const closeButton = ZELGameGuiManager::createCommonButton("Đóng");
  m_takeButton->setName("take-prize");
  m_spinButton->whenClicked([this] { onSpinClicked(); });
  for (Button* button : {m_takeButton, closeButton}) button->whenClicked([this] { onTakeClicked(); });

  const std::array buttons{m_spinButton, m_takeButton, closeButton};
  float rowWidth = 2 * kButtonGap;
  for (const Button* button : buttons) rowWidth += ZELGameGuiManager::commonButtonWidth(button);
  // `x` is the left edge of the next button, while buttons are placed by their middle. A row wider
  // than the panel starts at 8 instead of a negative position.
  float x = std::max(8.f, (panel.width - rowWidth) / 2);
  for (Button* button : buttons) {
    const float width = ZELGameGuiManager::commonButtonWidth(button);
    layout()->add(button, {x + width / 2, 80}, 5);
    x += width + kButtonGap;
  }
}

void ZELGuiCowrybox::AddItem(const stGetCowBoxInitCmd& record) {
  for (int i = 0; i < kCells; ++i) {
    m_items[i] = record.prizes[i];
    m_items[i].location = {LocationType::TreasureWheel, 0, 0, static_cast<uint16_t>(i)};
    ZELItemTooltipBuilder::fillItemSlot(m_cellWidgets[i]->child(kItemHolder), &m_items[i], false, {}, true);
  }
  m_hasItems = true;
  // The stop cell later sets the number of steps, so it is forced into the ring: 0 becomes 1, and
  // the center can't be chosen.
  m_stopCell = std::clamp<int>(+record.stopCell, 1, kRingCells);
  m_boxBaseId = record.boxBaseId;
  ResetSpin();
}

// ---- Spinning

void ZELGuiCowrybox::ResetSpin() {
  // Clearing `m_spun` permits a new spin and clearing `m_closing` a new `close`. The timer must go
  // too, or a running spin would go on with the new prizes.
  m_spinning = m_spun = m_closing = false;
  m_stepsLeft = 0;
  m_markerCell = 1;
  m_marker->setVisible(false);
  tasks().cancel(kSpinTimer);
  setButtonsEnabled(true, true);
}

void ZELGuiCowrybox::setButtonsEnabled(bool spin, bool take) {
  kit::setUsable(*m_spinButton, spin);
  kit::setUsable(*m_takeButton, take);
}

void ZELGuiCowrybox::onSpinClicked() {
  if (m_spun || !m_hasItems) return;
  m_spinning = m_spun = true;
  // Each step shows `m_markerCell` and then advances it, so the last of these steps lands on the
  // stop cell. For stop cell 5 that is 5 * 16 + 5 = 85 steps; the 85th shows cell (84 % 16) + 1 =
  // 5.
  m_stepsLeft = kLaps * kRingCells + m_stopCell;
  m_markerCell = 1;
  m_marker->setVisible(true);
  updateMarker();
  setButtonsEnabled(false, false);
  scheduleSteps(kFastStepSeconds);
}

void ZELGuiCowrybox::scheduleSteps(float seconds) {
  tasks().every(seconds, kSpinTimer, [this](float passed) {
    do {  // several at once if the frames are slow
      stepSpin();
      // A frame of 0.035 s makes three fast steps, leaving 0.005 s, which is dropped. The loop
      // ends once 14 steps are left, so slow steps are not bundled.
      passed -= kFastStepSeconds;
    } while (m_stepsLeft > kSlowSteps && passed >= kFastStepSeconds);
  });
}

void ZELGuiCowrybox::stepSpin() {
  // This branch runs one tick after the last move. `m_markerCell` is already one cell further
  // then, so the marker must not be updated here.
  if (m_stepsLeft < 1) {
    m_spinning = false;
    tasks().cancel(kSpinTimer);
    ZELSoundManager::getInstance()->playUISound2(kStopSound);
    setButtonsEnabled(false, true);
    return;
  }
  updateMarker();
  ZELSoundManager::getInstance()->playUISound2(kStepSound);
  m_markerCell = m_markerCell % kRingCells + 1;
  // Equality makes the switch happen once per spin: with 85 steps, 71 are fast and 14 slow.
  if (--m_stepsLeft == kSlowSteps) scheduleSteps(kSlowStepSeconds);
}

void ZELGuiCowrybox::updateMarker() { m_marker->setPosition(m_cellWidgets[m_markerCell]->position()); }

// ---- Closing

void ZELGuiCowrybox::onTakeClicked() {
  // The close button also comes here and is not disabled during a spin, so `m_spinning` has to be
  // tested.
  if (m_spinning) return ZELGameGuiManager::tellPlayer("Vòng quay chưa dừng, chưa lấy được vật phẩm!");
  close();
}

void ZELGuiCowrybox::close() {
  // A second call before the window is gone must not send the messages again.
  if (std::exchange(m_closing, true)) return;
  tasks().cancel(kSpinTimer);
  closeCellTooltip();
  if (m_hasItems) send(TreasureWheelClosed{.neverSpun = !m_spun});
  // The next box's prizes may arrive before this window has left the scene.
  if (auto* const gui = ZELGameGuiManager::getInstance(); gui->window<ZELGuiCowrybox>() == this)
    gui->forgetWindow<ZELGuiCowrybox>();
  if (m_hasItems && m_autoOpenNext)
    send(OpenTreasureBoxRequest{.baseId = m_boxBaseId, .reserved14 = kOpenedAutomatically});
  // The base class closes in a task of its own, not inside the click callback that may have led
  // here.
  tasks().after(0, "cowrybox_close", [this] { ZELGuiDialog::close(); });
}

// ---- The tooltip of a prize

void ZELGuiCowrybox::showCellTooltip(int cell) {
  closeCellTooltip();
  const _Object& prize = m_items[cell];
  // An empty cell has the base id 0 and opens no tooltip.
  Node* const tooltip = prize.baseId != 0
                            ? ZELItemTooltipBuilder::createTooltip(prize, GetObjectBase(prize.baseId), 0)
                            : nullptr;
  if (!tooltip) return;
  m_cellTip = kit::addDimmer(*this, 0, [this] { closeCellTooltip(); }, 500);
  Node* const box = ZELGameGuiManager::buildItemTipPanel(tooltip, {});
  kit::swallowTouches(*m_cellTip->add(box, kit::screenCenter() - kit::centerOf(*box)));
}

void ZELGuiCowrybox::closeCellTooltip() {
  // The pointer is weak, so it tests as null once the tooltip has been destroyed.
  if (m_cellTip) m_cellTip->removeFromParent();
}
