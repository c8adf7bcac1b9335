/*
 * Builds the window for horse, pet, bodyguard and cartoon pets, and switches between its four
 * tabs, which share three pages. Title, level line, picture and icon exist once for all tabs, so
 * only the active tab may draw them. setActiveTab shows the page, asks the server for the record
 * if the tab needs one, and lets UpdateContents draw what is already stored; when the answer is
 * stored, UpdateContents runs again. The pages must be built before the first setActiveTab, which
 * uses their nodes.
 */
#include "gui/windows/mounts/ZELGuiMount.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/WindowFrame.h"
#include "model/EventNames.h"
#include "protocol/Send.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELTableManager.h"

namespace {

// In the order of PetTab, because buildTabs turns the index of a title into the tab it opens.
constexpr const char* kTabTitles[] = {"Ngựa", "Thú cưng", "Bảo tiêu", "Thế thân"};
constexpr float kTabPitch = 101.5f, kTabY = 34;
constexpr float kRightMargin = 14;
constexpr int kIconGroup = 4, kPictureGroup = 5;
constexpr Size kPictureRoom{240, 150};

Sprite* createNpcSprite(int group, uint32_t frame) {
  return ZELPakManager::getInstance()->createSprite({"data/icons.gl", group, static_cast<int32_t>(frame)});
}

}  // namespace

ZELGuiMount* ZELGameGuiManager::AddMount() {
  return openWindow<ZELGuiMount>({WindowParent::RunningScene, zorder::kPanel});
}

// A new window is hidden by init, so the first call shows it.
void ZELGuiMount::toggle() {
  ZELGuiMount* const window = ZELGameGuiManager::getInstance()->AddMount();
  if (!window) return;
  if (window->isVisible())
    window->hide();
  else
    window->show();
}

bool ZELGuiMount::init() {
  if (!Layer::init()) return false;
  // Hidden before anything is built, so the window appears only through show. The tab set below
  // still sends a first request for the horse.
  hide();
  buildPanel();
  setActiveTab(PetTab::Horse);
  // Changes of items are skipped while the slots are out of sight, since show and setActiveTab
  // redraw them anyway.
  whenEvent(events::kItemUpdated, [this] {
    if (isVisible() && m_tab == PetTab::Horse) refreshEquipSlots();
  });
  return true;
}

void ZELGuiMount::show() {
  setVisible(true);
  // Selecting the same tab again asks for a fresh record and redraws what may have changed while
  // the window was hidden.
  setActiveTab(m_tab);
}

void ZELGuiMount::buildPanel() {
  addChild(LayerColor::create({0, 0, 0, 120}), -1);  // touches beside the panel pass through
  m_panel = kit::addWindowFrame(*this,
                                {.title = "",
                                 .picture = "UI/operation1/Opration1_background_01.png",
                                 .size = kPanelSize,
                                 .screenShare = 0.95f,
                                 .dimmer = std::nullopt,
                                 .titleAt = Vec2{203, 482},
                                 .closeAt = Vec2{kPanelSize.width - 22, 482},
                                 .closeScale = 0.66f},
                                [this] { hide(); });
  // The frame creates this label, so it is found by name; showHeading fills in the text that was
  // left empty above.
  m_title = m_panel->child<Label>("title");
  m_title->setStyle({.size = 23, .color = {255, 240, 200}, .outline = 2});
  m_title->shrinkToWidth(240);  // between the icon and the close button
  m_level = kit::addLabel(*m_panel, "", {.size = 16.5f, .outline = 2}, {203, 448}, {0.5f, 0.5f}, 5);
  buildHorsePage();
  buildPetPage();
  buildCartoonPage();
  buildTabs();
}

void ZELGuiMount::buildTabs() {
  for (size_t i = 0; i < kTabCount; ++i) {
    // The centre of each tab: 0.5 * 101.5 = 50.75 for the first, then 152.25, 253.75 and 355.25.
    const Vec2 at{(static_cast<float>(i) + 0.5f) * kTabPitch, kTabY};
    Sprite* const image = m_tabImages[i] = m_panel->add(Sprite::create("UI/UIcommon/Tab_A4_1.png"), at, 5);
    image->setScale(0.6743493f, 0.7f);  // low enough to leave the last line of text free
    image->setRotation(180);
    image->whenClicked([this, i] { setActiveTab(static_cast<PetTab>(i)); });
    m_tabLabels[i] = kit::addFittedLabel(*m_panel, kTabTitles[i], {.size = 16, .outline = 2}, at, 90.455f,
                                         {0.5f, 0.5f}, 6);
  }
}

Node* ZELGuiMount::addPage() { return m_panel->add(make<Node>(), {}, 2); }

Button* ZELGuiMount::addPageButton(Node& page, const char* title, Vec2 at, std::function<void()> onClick,
                                   Size size, float fontSize) {
  return kit::addButton(page,
                        {.picture = "UI/UIcommon/Button_B3_1.png",
                         .pressed = "UI/UIcommon/Button_B3_2.png",
                         .disabled = "UI/UIcommon/Button_B3_3.png",
                         .size = size,
                         .title = title,
                         .style = {.size = fontSize, .color = {255, 238, 200}}},
                        at, std::move(onClick), 5);
}

// The width is cut where the line would come closer than kRightMargin to the panel's right edge,
// so callers may ask for more than there is room for.
Label* ZELGuiMount::addLine(Node& page, Vec2 at, float width, float fontSize, Color3B color) {
  Label* const label =
      kit::addFittedLabel(page, "", {.size = fontSize, .outline = 1}, at,
                          std::min(width, kPanelSize.width - kRightMargin - at.x), {0, 0.5f}, 5);
  label->setColor(color);
  return label;
}

void ZELGuiMount::enableButton(Button* button, bool enabled) {
  // Cancels an enable that delayEnableBtn has scheduled. Without this, a button disabled now could
  // turn itself on again within the second.
  button->stopActions();
  button->setEnabled(enabled);
  button->setBright(enabled);
  button->title()->setOpacity(enabled ? 255 : 110);
}

void ZELGuiMount::setActiveTab(PetTab tab) {
  // Set first, because UpdateContents at the end chooses what to draw by it.
  m_tab = tab;
  m_horse.node->setVisible(tab == PetTab::Horse);
  m_pet.node->setVisible(tab == PetTab::Pet || tab == PetTab::Bodyguard);
  m_cartoon.node->setVisible(tab == PetTab::Cartoon);
  for (size_t i = 0; i < kTabCount; ++i) {
    const bool active = static_cast<PetTab>(i) == tab;
    m_tabLabels[i]->setColor(active ? Color3B{255, 235, 150} : Color3B{175, 165, 145});
    m_tabImages[i]->setColor(active ? kWhite : Color3B{150, 150, 150});
  }
  switch (tab) {
    case PetTab::Horse: sendRequestData(CompanionKind::Horse); break;
    case PetTab::Pet: sendRequestData(CompanionKind::Pet); break;
    case PetTab::Bodyguard: sendRequestData(CompanionKind::Bodyguard); break;
    case PetTab::Cartoon: break;  // the server keeps that list up to date
  }
  // Does not wait for the answer: the stored record, or the text for none, is shown at once.
  UpdateContents();
}

void ZELGuiMount::sendRequestData(int kind) { send(CompanionDataRequest{.value = kind}); }

// Draws from stored data and sends nothing. Arriving records lead here, so a request from this
// path would cause an endless exchange with the server.
void ZELGuiMount::UpdateContents() {
  switch (m_tab) {
    case PetTab::Horse:
      refreshHorseInfo();
      refreshStats();
      refreshEquipSlots();
      break;
    case PetTab::Pet: refreshPetTab(CompanionKind::Pet); break;
    case PetTab::Bodyguard: refreshPetTab(CompanionKind::Bodyguard); break;
    case PetTab::Cartoon: UpdateCartoonTab(); break;
  }
}

void ZELGuiMount::showHeading(const std::string& title, const std::string& subtitle) {
  m_title->setText(title);
  m_level->setText(subtitle);
}

void ZELGuiMount::showHeading(const std::string& name, unsigned level) {
  showHeading(name, textf("(Cấp %u)", level));
}

void ZELGuiMount::refreshPetTypeImage(unsigned npcId) {
  // The old images go before the id is looked at, so an id of 0 or one without a table row leaves
  // the place empty instead of showing the previous companion.
  if (m_picture) m_picture->removeFromParent();
  if (m_icon) m_icon->removeFromParent();
  const _NpcBase* row = npcId != 0 ? ZELTableManager::getInstance()->getNpcBase(npcId) : nullptr;
  if (!row) return;

  m_picture = m_panel->add(createNpcSprite(kPictureGroup, row->picture), {0.43f * kPanelSize.width, 276}, 1);
  if (m_picture) {
    const Size size = m_picture->size();
    m_picture->setName("picture");
    m_picture->setAnchor({0.5f, 0.5f});
    // Shrinks to fit the room but never enlarges, because of the 1 in the minimum: 480 by 150 gets
    // 240 / 480 = 0.5, while 100 by 100 keeps its size. A size of 0 would divide by zero.
    if (size.width > 0 && size.height > 0)
      m_picture->setScale(
          std::min({1.f, kPictureRoom.width / size.width, kPictureRoom.height / size.height}));
  }
  m_icon = m_panel->add(createNpcSprite(kIconGroup, row->bodyAnimation), {46, 456}, 5);
}
