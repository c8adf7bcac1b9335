// The plain edition's items for quick use: a panel of three columns, of which the server fills the right one.
// One key switches between using an item and taking it off, the other one folds the panel.
#include "core/UiSound.h"
#include "gui/kit/PanelDrag.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/game/WorldTouches.h"
#include "older/windows/items/ItemActions.h"
#include "older/windows/items/ItemLook.h"
#include "older/windows/items/KuiItemImmediaBox.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/PressGuard.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/items/Places.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kColumn[] = "ui/state/kbgitem.png", kMode[] = "\\spr\\ui3\\older\\quick_mode.spr",
               kFold[] = "\\spr\\ui3\\older\\quick_fold.spr";
constexpr float kDragFrom = 8;  // shorter ones are taps
constexpr float kHeight = 160, kUnfolded = 160, kFolded = 70, kColumnY = kHeight / 2, kKeysY = 10;

using namespace panelSize;
constexpr PanelPlace kPanel{W - kUnfolded, H / 2 - 60};  // its lower left corner, on the screen
constexpr std::array<PanelPlace, 3> kSlotPlaces{{{22.5f, H - 21.5f}, {22.5f, H - 60.5f}, {22.5f, H - 99.5f}}};

class QuickItemPanel : public KuiItemImmediaBox {
 public:
  bool init();

 protected:
  ~QuickItemPanel() override;
  void ImmediaCallback(int slot) override;

 private:
  void mianQuCallback();
  void mianYinCallback();
  void layOut();
  float columnX(int column) const {  // from the right
    const float width = box()->size().width;
    return m_panel->size().width - (static_cast<float>(column) + 0.5f) * width - 10;
  }

  WeakPtr<LayerColor> m_panel;
  std::array<WeakPtr<Sprite>, 2> m_emptyColumns;
  WeakPtr<Button> m_mode, m_fold;
  std::array<PressGuard, kSlots> m_takingOff;
  bool m_takesOff = false, m_isFolded = false;
  Vec2 m_home;
  PanelDrag m_drag;
};

QuickItemPanel::~QuickItemPanel() = default;

bool QuickItemPanel::init() {
  if (!KuiItemImmediaBox::init({.picture = kColumn,
                                .slots = kSlotPlaces,
                                .size = 35,
                                .letters = 12,
                                .field = itemLook::colorOf(itemLook::State::Normal),
                                .hidesEmpty = true}))
    return false;
  m_home = kPanel.on(size());
  m_panel = add(LayerColor::create({0, 0, 0, 125}, {kUnfolded, kHeight}), m_home);
  m_panel->setAnchor({0, 0});
  const RefPtr<Node> column = box();
  column->removeFromParent();
  column->setAnchor({0.5f, 0.5f});
  m_panel->addChild(column.get());
  for (auto& empty : m_emptyColumns) empty = m_panel->add(Sprite::create(kColumn), {});
  const auto add = [this](const char* sprite, const char* name, void (QuickItemPanel::*pressed)()) {
    Button* const key = m_panel->add(OlderButton::create(sprFrame(sprite, 0), sprFrame(sprite, 1)), {}, 1);
    key->setName(name);
    key->whenClicked([this, pressed] { (this->*pressed)(); });
    return key;
  };
  m_mode = add(kMode, "quick_mode", &QuickItemPanel::mianQuCallback);
  m_fold = add(kFold, "quick_fold", &QuickItemPanel::mianYinCallback);
  layOut();
  listen({.began = [this](const Touch& touch) { return m_drag.begin(m_panel, touch); },
          .moved = [this](const Touch& touch) { m_drag.move(touch); },
          .ended =
              [this](const Touch& touch) {
                m_drag.end(m_home);
                // One sees the world through the panel, so a tap is meant for that.
                if (g_GameWorld && touch.at.distance(touch.start) < kDragFrom)
                  g_GameWorld->m_touches->tap(touch.at);
              },
          .cancelled = [this](const Touch&) { m_drag.end(m_home); }});
  return true;
}

void QuickItemPanel::layOut() {
  const float width = m_isFolded ? kFolded : kUnfolded;
  m_panel->setSize({width, kHeight});
  box()->setPosition({columnX(0), kColumnY});
  for (int i = 0; i < 2; ++i) {
    m_emptyColumns[static_cast<size_t>(i)]->setPosition({columnX(i + 1), kColumnY});
    m_emptyColumns[static_cast<size_t>(i)]->setVisible(!m_isFolded);
  }
  m_mode->setVisible(!m_isFolded);
  const float keys = width - 2 * m_fold->size().width;
  m_mode->setPosition({keys - 15, kKeysY});
  m_fold->setPosition({keys + 15 + m_mode->size().width, kKeysY});
}

void QuickItemPanel::mianQuCallback() {
  m_takesOff = !m_takesOff;
  m_mode->setPictures(sprFrame(kMode, m_takesOff), sprFrame(kMode, 1));
  tellPlayer(coreText(m_takesOff ? "Item_ImmediaBox_Unblocked" : "Item_ImmediaBox_Blocked"));
}

// Its right edge stays where it is. The folded panel hides the key of the mode, and an item that can only be
// taken off would be missed in a fight.
void QuickItemPanel::mianYinCallback() {
  TempUpdataImmediacy();
  if (m_takesOff) mianQuCallback();
  m_isFolded = !m_isFolded;
  const float moved = kUnfolded - kFolded;
  m_panel->setPosition(m_panel->position() + Vec2{m_isFolded ? moved : -moved, 0});
  layOut();
}

void QuickItemPanel::ImmediaCallback(int i) {
  if (!m_takesOff) return KuiItemImmediaBox::ImmediaCallback(i);
  UiSoundPlay_Game(13);
  if (!m_takingOff[static_cast<size_t>(i)].accepts()) return;
  const KItem& item = Item[slot(i).item];
  const KUiObjAtRegion object{
      .kind = UiObject::kItem, .index = slot(i).item, .x = i, .width = item.Width, .height = item.Height};
  itemAction::move({object, Container::kQuickItems}, Container::kQuickItems, itemRoom::kBag);
  mianQuCallback();  // in the next fight, a press is to use the item
}

}  // namespace

KuiItemImmediaBox* KuiItemImmediaBox::create() { return make<QuickItemPanel>(); }
