// The frame of the character window: tab buttons, face and name.
#include "gui/windows/character/ZELGuiCharacterProperty.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemCell.h"
#include "gui/items/ZELOneKeyEquip.h"
#include "gui/kit/SameLetters.h"
#include "gui/windows/character/CharacterParts.h"
#include "model/items/IdSet.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

using Window = ZELGuiCharacterProperty;

struct TabDef {
  int tag;
  Vec2 at;
  const char *title, *header;
};
// The tag is both the button's tag in the layout and the tab's id. Attributes and mount share one
// place because they are not shown together: the first belongs to the player's own window, the
// second to an observed one. The first row also serves switchToTab as the fallback for an unknown
// tab.
constexpr TabDef kTabs[] = {
    {Window::kEquipmentTab, {100, 113}, "Trang bị", "UI/res/thongtin_nhanvat.png"},
    {Window::kAttributesTab, {170, 113}, "Thuộc tính", "UI/res/thuoctinh.png"},
    {Window::kDressupTab, {240, 113}, "Thay đồ", "UI/res/thongtin_nhanvat.png"},
    {Window::kMountTab, {170, 113}, "Thú cưỡi", "UI/res/thucuoi.png"},
};

// The layout's controls that belong to one tab.
constexpr IdSet kEquipmentTags{{2, 4}, {152, 159}, {500, 516}, {523, 525}};
constexpr IdSet kSummaryCaptionTags{{152, 155}};  // another player's values are not shown
constexpr IdSet kAttributeTags{{20, 24}, {200, 204}, {300, 309}, {314, 316}, {601, 626}, 1821};

constexpr int kCloseTag = 25, kFaceGroup = 33;
constexpr float kWindowScale = 1.2f, kDefaultHeight = 600;
constexpr Size kFaceRoom{64, 64};
constexpr Size kSmallestCaption{52, 14};  // a smaller box only says where the text stands
constexpr char kClosePicture[] = "UI/UIcommon/Close_c1.png";

// How far the layout reaches beyond the window's picture.
constexpr struct {
  float left, top, right, bottom;
} kMargin{27, 82, 27, 126};

// Uncropped, the layout would take the touches of the HUD's buttons beside the picture. The tabs hang below
// it.
void cropToPicture(Node& layout) {
  // The origin moves to the picture's bottom left corner, so each child moves back by the same
  // amount: one at (27, 126) ends at (0, 0). Children added after this call would not be shifted.
  for (Node* child : layout.children())
    child->setPosition(child->position() - Vec2{kMargin.left, kMargin.bottom});
  const Size size = layout.size();
  layout.setSize({std::max(size.width - kMargin.left - kMargin.right, 0.f),
                  std::max(size.height - kMargin.top - kMargin.bottom, 0.f)});
  // Makes up for the uneven margins, so that the picture stays where it was on the screen. The
  // shift is half the difference, as fits a layout anchored at its middle: 0 across and (126 - 82)
  // / 2 = 22 up, or 26.4 at a scale of 1.2.
  layout.setPosition(layout.position() + Vec2{(kMargin.left - kMargin.right) / 2 * layout.scaleX(),
                                              (kMargin.bottom - kMargin.top) / 2 * layout.scaleY()});
}

}  // namespace

ZELGuiCharacterProperty* ZELGameGuiManager::AddCharacterProperty(bool) {
  // A window that already shows the player's own character is returned as it is, with its current
  // tab.
  if (auto* open = window<ZELGuiCharacterProperty>(); open && !open->isObserving()) return open;
  removeWindow<ZELGuiCharacterProperty>();  // it shows another player
  return watchWindow(ZELGuiCharacterProperty::create());
}

// Works as a toggle: an attached window is closed, whoever it shows. Otherwise a new one takes the
// place of any that is left without a parent. The argument is not read, and the result is 0 in
// both cases.
int ZELGameGuiManager::AddUserInfo(uint32_t) {
  if (const auto* open = window<ZELGuiCharacterProperty>(); open && open->parent()) {
    removeWindow<ZELGuiCharacterProperty>();
  } else {
    replaceWindow<ZELGuiCharacterProperty>();
  }
  return 0;
}

ZELGuiCharacterProperty* ZELGuiCharacterProperty::create() { return make<ZELGuiCharacterProperty>(); }

// The order matters: the tab buttons and pages are placed by `fromTop`, so they come before the
// crop, and the first switchToTab needs every page to exist. Without the layout it fails before
// anything is built.
bool ZELGuiCharacterProperty::init() {
  if (!ZELGuiDialog::init("gui/userinfodialog.xml") || !layout()) return false;
  layout()->setScale(kWindowScale);
  for (Node* control : layout()->children()) {
    if (auto* caption = dynamic_cast<Label*>(control)) {
      const Size box = caption->size();
      // A box of 52 by 14 keeps its area; one of 40 by 14 gets an empty area, so its text is not
      // squeezed into it.
      const bool holdsText = box.width >= kSmallestCaption.width && box.height >= kSmallestCaption.height;
      caption->setArea(holdsText ? box : Size{}, Align::Start, Align::Center);
      caption->setShrink(true);
    }
  }
  if (Button* close = getButton(kCloseTag)) {
    close->setPictures(kClosePicture, kClosePicture);
    close->setSize({40, 40});
    close->setName("close");
    close->whenClicked([this] { onClose(); });
  }

  // The offsets equal the left and top of kMargin, the picture's corner within the layout. At z -1
  // it lies behind the other controls.
  m_headerPicture = layout()->add(Sprite::create(), fromTop(27, 82), -1);
  m_headerPicture->setAnchor({0, 1});
  m_avatarNode = layout()->add(make<Node>(), fromTop(33, 93), 1);
  m_nameLabel = addValueLabel(*layout(), {213, 107});
  buildTabButtons();
  buildEquipmentTab();
  buildAttributesTab();
  buildDressupTab();
  buildObserveMountTab();
  cropToPicture(*layout());  // from here on, `fromTop` no longer holds
  switchToTab(kEquipmentTab);

  // The plus signs turn the event names into plain pointers, so that the list has a single element
  // type. A hidden window skips the refresh, and setVisible catches up when it appears again.
  for (const char* event : {+events::kItemUpdated, +events::kMainUserDataUpdated})
    whenEvent(event, [this] {
      if (isVisible()) refreshCurrentTab();
    });
  whenEvent(ZELOneKeyEquip::kEventUpdated, [this] {
    if (isVisible() && m_currentTab == kDressupTab) updateDressupTab();
  });
  whenEvent(events::kRefreshUnionSept, [this] { updateLabels(); });
  startUpdates();
  return true;
}

// Converts a place counted from the top left into the layout's own coordinates, which count from
// the bottom: 82 from the top of a layout 600 high is 518. That height is also assumed when the
// layout reports none.
Vec2 ZELGuiCharacterProperty::fromTop(float x, float y) const {
  const float height = layout()->size().height;
  return {x, (height > 0 ? height : kDefaultHeight) - y};
}

// A page sits at the layout's origin, so layout coordinates can be used for its children
// unchanged.
Node* ZELGuiCharacterProperty::addPage() { return layout()->add(make<Node>(), {}, 10); }

Label* ZELGuiCharacterProperty::addValueLabel(Node& page, Vec2 at, Color3B color, float size) {
  return kit::addLabel(page, "", {.size = size, .color = color, .outline = 1, .outlineColor = {0, 0, 0, 200}},
                       fromTop(at.x, at.y), {0, 0.5f}, 10);
}

void ZELGuiCharacterProperty::buildTabButtons() {
  std::vector<Label*> titles;
  for (const TabDef& tab : kTabs) {
    Button* button = getButton(tab.tag);
    // A button that the layout lacks is created under the tab's tag, since showLayoutControls
    // later finds all of them by tag and uses them without a null check.
    if (!button) {
      button = Button::create("ui/default_tab.png");
      button->setSize({60, 30});
      layout()->addChild(button, 10, tab.tag);
    }
    button->setAnchor({0.5f, 0.5f});
    // These places count from the bottom of the uncropped layout. The crop takes (27, 126) off, so
    // a tab at (100, 113) ends at (73, -13), below the picture.
    button->setPosition(tab.at);
    button->setFlip(true, true);  // the tabs hang below the window
    button->setTitle(tab.title, {.size = 14, .font = kit::kFont});
    button->title()->shrinkToWidth(button->size().width - 12);
    button->whenClicked([this, tag = tab.tag] { switchToTab(tag); });
    titles.push_back(button->title());
  }
  kit::setSameLetters(titles);
}

void ZELGuiCharacterProperty::onEnter() {
  ZELGuiDialog::onEnter();
  refreshCurrentTab();
}

// The rename and add-point boxes are closed along with the window, so that neither stays behind to
// act for a window that has left.
void ZELGuiCharacterProperty::onExit() {
  if (m_renameBox) m_renameBox->removeFromParent();
  closeAddPointBox();
  ZELGuiDialog::onExit();
}

void ZELGuiCharacterProperty::setVisible(bool visible) {
  // Must be read before the base class changes the visibility. Only a change from hidden to shown
  // needs the refresh, to make up for events skipped meanwhile.
  const bool appears = visible && !isVisible();
  ZELGuiDialog::setVisible(visible);
  if (appears) refreshCurrentTab();
}

void ZELGuiCharacterProperty::onClose() {
  ZELGameGuiManager& gui = *ZELGameGuiManager::getInstance();
  // The manager may already hold a newer window of this type, so it is told to forget only this
  // one. Removal comes last, because it may end the window's life.
  if (gui.window<ZELGuiCharacterProperty>() == this) gui.forgetWindow<ZELGuiCharacterProperty>();
  removeFromParent();
}

void ZELGuiCharacterProperty::switchToTab(int tab) {
  // Set first, because showLayoutControls and refreshCurrentTab both read it.
  m_currentTab = tab;
  const TabDef* shown = std::ranges::find(kTabs, tab, &TabDef::tag);
  // The header is hidden if its picture cannot be loaded.
  m_headerPicture->setVisible(
      m_headerPicture->setPicture((shown != std::end(kTabs) ? shown : kTabs)->header));
  updateAvatarIcon();
  m_avatarNode->setVisible(tab != kMountTab);
  showLayoutControls();
  m_equipmentPage->setVisible(tab == kEquipmentTab);
  m_attributesPage->setVisible(tab == kAttributesTab);
  m_titlesButton->setVisible(!isObserving());
  m_dressupPage->setVisible(tab == kDressupTab);
  m_mountPage->setVisible(tab == kMountTab);
  // The refresh below shows the sets held so far; when newer ones arrive, the update event redraws
  // the tab.
  if (tab == kDressupTab) ZELOneKeyEquip::getInstance()->requestFromServer();
  refreshCurrentTab();
}

void ZELGuiCharacterProperty::showLayoutControls() {
  for (const TabDef& tab : kTabs) {
    Button* button = getButton(tab.tag);
    const bool current = tab.tag == m_currentTab;
    button->setPictures(current ? "UI/CommonUI/tab8_btn_P.png" : "UI/CommonUI/tab8_btn_N.png");
    button->setZ(current ? 10 : 5);
    // Equipment is shown in both kinds of window. Of the others, an observed player has just the
    // mount tab, and the player's own window has attributes and sets.
    button->setVisible(tab.tag == kEquipmentTab || (tab.tag == kMountTab) == isObserving());
  }
  for (Node* control : layout()->children()) {
    // As an unsigned number, a negative tag becomes very large and falls outside the sets.
    // Controls in none of the sets keep their visibility on all tabs.
    const auto tag = static_cast<uint32_t>(control->tag());
    if (kEquipmentTags.contains(tag)) control->setVisible(m_currentTab == kEquipmentTab);
    // These tags are also part of kEquipmentTags, so this has to come after the line above, which
    // would show them again.
    if (kSummaryCaptionTags.contains(tag) && isObserving()) control->setVisible(false);
    if (kAttributeTags.contains(tag)) control->setVisible(m_currentTab == kAttributesTab);
  }
}

void ZELGuiCharacterProperty::refreshCurrentTab() {
  // An observed player's name needs no player of one's own. With neither, the old text stays.
  if (const ZELMainPlayer* player = ZELGameScene::getMainPlayer(); player || m_observed)
    m_nameLabel->setText(m_observed ? m_observed->name : player->m_name);
  switch (m_currentTab) {
    case kEquipmentTab: updateEquips(); break;
    case kAttributesTab: updateLabels(); break;
    case kDressupTab: updateDressupTab(); break;
    case kMountTab: updateObserveMountTab(); break;
    default: break;
  }
}

void ZELGuiCharacterProperty::RefreshLook() {
  updateAvatarIcon();
  refreshCurrentTab();
}

void ZELGuiCharacterProperty::updateAvatarIcon() {
  m_avatarNode->removeChildren();
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!m_observed && !player) return;
  const int face = m_observed ? m_observed->face : static_cast<int>(player->m_faceId);
  // A negative face means that there is none, and the place stays empty.
  if (face < 0) return;
  const stResourceLocation location{"interfaces", kFaceGroup, face};
  // An animated face is preferred, with a still picture as the fallback. If both are missing, the
  // add below yields null and the method ends.
  Sprite* picture = ZELPakManager::getInstance()->createAnimationSprite(location, 0.12f);
  if (!picture) picture = ZELPakManager::getInstance()->createSprite(location);
  if (!m_avatarNode->add(picture, {})) return;
  picture->setAnchor({0, 1});
  picture->setScale(shrinkToFit(picture->size(), kFaceRoom));
}
