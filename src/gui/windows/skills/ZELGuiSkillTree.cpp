/*
 * Builds the skill window and keeps it in step with the player's character. init() creates the
 * frame, the tabs, the scrolling tree view and a button for each skill that has a place; later a
 * change of school or tree only swaps the picture, moves the icons and shows another set of them.
 * Clicks change m_school, m_tree or m_detailSkillId and then call RefreshState, which reads the
 * character anew and redraws what depends on these fields. Game events lead to the same method, so
 * levels and free points are not stored here.
 */
#include "gui/windows/skills/ZELGuiSkillTree.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/items/PlayerItems.h"
#include "gui/kit/SameLetters.h"
#include "gui/kit/Widgets.h"
#include "model/EventNames.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr int kWindowZ = 100;
constexpr Size kPanelSize{891, 492}, kIconSize{40, 40};
constexpr const char* kSchoolTitles[kShownSchools] = {"Võ", "Cung", "Pháp", "Côn", "Tiên"};
constexpr Color3B kClosedTab{150, 150, 150};
constexpr float kTreeNameSize = 14;

// Tags in the layout. The school tabs have their school's number.
constexpr int kBackgroundTag = 0, kCloseTag = 10, kFirstTreeTag = 20;
constexpr int kUnusedTags[] = {10, 11, 12, 13};

constexpr int kTreePictureGroup = 26, kSkillIconGroup = 1;
constexpr int kGrayIconOffset = 2;                // from an icon's frame to its gray one
constexpr float kTapSlack = 10, kTapTravel = 25;  // a tap may miss an icon, and move, by so much

// The gray frame lies kGrayIconOffset after the lit one: with relatedSkill 120, a lit icon is
// frame 120 and a gray one 122.
stResourceLocation iconLocation(const _SkillBase& row, bool lit) {
  return {"icons.gl", kSkillIconGroup, static_cast<int32_t>(row.relatedSkill + (lit ? 0 : kGrayIconOffset))};
}

}  // namespace

void ZELGuiSkillTree::open() {
  ZELGameGuiManager* const manager = ZELGameGuiManager::getInstance();
  auto* const window = manager->window<ZELGuiSkillTree>();
  // Works as a switch with three cases: no window yet creates one, a hidden window comes to the
  // front, and a visible one closes.
  if (!window) {
    manager->replaceWindow<ZELGuiSkillTree>({WindowParent::GameScene, kWindowZ});
  } else if (zorder::isHidden(*window, window->layout())) {
    zorder::raise(window);
  } else {
    window->close();
  }
}

// The order matters. The tree view must exist before InitIcon fills it, the icons before ResetTree
// places them, and the detail panel before RefreshState, which ends by updating the details and
// the shortcut slots.
bool ZELGuiSkillTree::init() {
  if (!ZELGuiDialog::init("gui/skilltreedialog.xml") || !layout()) return false;
  // A school outside 1 to kShownSchools has no tab, so the window then stays on the default school
  // 1.
  if (const int school = learner().school; school >= 1 && school <= kShownSchools) m_school = school;
  buildFrame();
  buildTabs();
  buildTreeView();
  createSkillDetailPanel();
  RefreshTreeTypeName();
  InitIcon();
  ResetTree(true);
  RefreshState();
  // The free points come with the character's data, and the page shows whether a book is in the bag.
  for (const char* event : {events::kSkillUpdated, events::kMainUserDataUpdated, events::kItemUpdated})
    whenEvent(event, [this] { RefreshState(); });
  return true;
}

// Takes a fresh snapshot at each call, with the skills keyed by id. RefreshState makes one and
// hands it to each refreshIcon, which spares a new one for every icon.
SkillLearner ZELGuiSkillTree::learner() {
  SkillLearner learner{ownedItems()};
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player) return learner;
  learner.school = static_cast<int>(player->m_mainUserData.profession);
  learner.level = player->level();
  learner.freePoints = player->m_mainUserData.skillPoints;
  for (const auto& skill : player->skills())
    learner.skills[skill->GetID()] = {skill->level, skill->bonusLevel};
  return learner;
}

// ---- Building

Sprite* ZELGuiSkillTree::createSkillIcon(const _SkillBase& row) {
  return ZELPakManager::getInstance()->createSprite(iconLocation(row, true));
}

// Returns the label and not the disc. To hide the whole badge, go through the label's parent, as
// refreshIcon does.
Label* ZELGuiSkillTree::addBadge(Node& parent, Vec2 at, int z, float fontSize, const std::string& text) {
  Sprite* const badge = parent.add(Sprite::create("UI/comm/common_button_13.png"), at, z);
  badge->setAnchor({0, 1});
  badge->setSize({20, 20});
  return kit::addLabel(*badge, text, {.size = fontSize, .color = kNumberColor}, kit::centerOf(*badge));
}

// Whatever state the layout file gave the button is undone here: its children go, and it is
// visible and enabled again. Pictures, size and position are left to the caller, since a new
// button has none of them.
Button* ZELGuiSkillTree::layoutButton(int tag, int z) {
  Button* button = getButton(tag);
  if (!button) button = Button::create();
  button->removeChildren();
  button->setVisible(true);
  button->setEnabled(true);
  layout()->addChild(button, z, tag);
  return button;
}

void ZELGuiSkillTree::buildFrame() {
  Node& panel = *layout();
  panel.setSize(kPanelSize);
  Node* background = panel.child(kBackgroundTag);
  if (!background) background = panel.add(make<Node>(), {});
  background->removeChildren();
  background->setAnchor({});
  background->setPosition({});
  background->add(Sprite::create("UI/skill/skill_di_01.png"), {}, 25)->setAnchor({});

  // Tag 10 is also kCloseTag, so this loop has to run before the close button is set up; after it,
  // the loop would remove the new button.
  for (const int tag : kUnusedTags) panel.removeChild(tag);
  Button* const closeButton = layoutButton(kCloseTag, 50);
  closeButton->setPictures("UI/comm/common_close.png");
  closeButton->setName("close");
  closeButton->setAnchor({1, 1});
  closeButton->setScale(0.5f);
  closeButton->setPosition({881, 482});
  closeButton->whenClicked([this] { close(); });

  // The caption ends at 240 and the number starts at 250, so a longer number grows to the right,
  // away from the caption.
  kit::addLabel(panel, "Điểm kỹ năng:", {.size = 13, .color = {200, 200, 200}}, {240, 447}, {1, 0.5f}, 40);
  m_freePoints = kit::addLabel(panel, "0", {.size = 15, .color = kNumberColor}, {250, 447}, {0, 0.5f}, 40);
  m_freePoints->setName("freePoints");
}

void ZELGuiSkillTree::buildTabs() {
  // Schools and trees count from 1 and the arrays from 0, hence the i + 1 in the tags and the
  // click handlers.
  for (int i = 0; i < kShownSchools; ++i) {
    Button* const tab = m_schoolTabs[i] = layoutButton(i + 1, 100);
    tab->setPictures("UI/comm/common_button_38.png", "UI/comm/common_button_39.png");
    tab->setFlip(false, true);
    tab->setSize({72, 23});
    tab->setTitle(kSchoolTitles[i], {.size = 16});
    tab->setAnchor({0.5f, 0});
    // The centers are 75 apart and the tabs 72 wide, which leaves a gap of 3: the first is at 70,
    // the second at 145.
    tab->setPosition({70 + 75.f * static_cast<float>(i), 35});
    tab->whenClicked([this, i] { onTabSelected(i + 1); });
  }
  for (int i = 0; i < kTreesPerSchool; ++i) {
    Button* const button = m_treeButtons[i] = layoutButton(kFirstTreeTag + i, 100);
    button->setPictures("UI/comm/common_button_61.png", "UI/comm/common_button_60.png");
    button->setName(textf("skillTree%d", i + 1));
    button->setSize({38, 74});
    button->setTitle(" ", {.size = kTreeNameSize});
    button->setAnchor({1, 0.5f});
    // y grows upwards, so later trees come lower: 392, then 312. With a height of 74, the gap is
    // 6.
    button->setPosition({440, 392 - 80.f * static_cast<float>(i)});
    button->whenClicked([this, i] { onTreeSelected(i + 1); });
  }
}

void ZELGuiSkillTree::buildTreeView() {
  m_treeView = layout()->add(ScrollView::create({380, 340}), {30, 80}, 45);
  m_treeView->setAnchor({});
  m_treeView->setBar(true, {204, 153, 51, 200}, 4, {10, 0});
  m_treePicture = m_treeView->inner().add(Sprite::create(), {20, 0});
  m_treePicture->setAnchor({});

  m_selectionFrame = m_treeView->inner().add(make<Shapes>(), {}, 100);
  // Starts 2 outside the icon and is 44 wide, so the line runs around the 40 wide icon. The frame
  // shares its parent with the icons and can simply take over an icon's position.
  m_selectionFrame->frame({-2, -2, kIconSize.width + 4, kIconSize.height + 4}, 2, {255, 0, 0});

  // Lies above the view and lets its touches through, to catch the taps that just miss an icon.
  layout()
      ->add(make<Node>(), {}, 46)
      ->listen({.began = [this](const Touch& touch) { return m_treeView->covers(touch.at); },
                .ended =
                    [this](const Touch& touch) {
                      // Compares the start and the end of the touch, to tell a tap from a scroll.
                      // A move of (15, 15) is about 21 long and still selects; (20, 20) is about
                      // 28 and does not.
                      const Vec2 way = touch.at - touch.start;
                      if (std::hypot(way.x, way.y) < kTapTravel) selectIconNear(touch.at);
                    },
                .swallow = false});
}

// Makes the icons of every school and tree at once, all in the same view, and leaves it to
// RefreshState to show the right ones. A skill without a place in SkillIconPlaces gets no icon and
// cannot be chosen in the tree.
void ZELGuiSkillTree::InitIcon() {
  for (const auto& [id, row] : ZELTableManager::getInstance()->skills) {
    const auto place = SkillIconPlaces::shared().find(row);
    if (!place) continue;
    Icon& icon = m_icons[id] = {static_cast<int>(row.school), static_cast<int>(row.branch), *place};
    icon.button = m_treeView->inner().add(Button::create(), {}, 40);
    icon.button->setName(row.name.text());
    icon.button->setSize(kIconSize);
    icon.button->setAnchor({});
    // The id is copied into the handler, which outlives this loop.
    icon.button->whenClicked([this, skillId = id] { onSkillSelected(skillId); });

    const Vec2 center = kit::centerOf(*icon.button);
    icon.picture = icon.button->add(Sprite::create(), center);  // filled when its tree is shown
    icon.picture->setSize(kIconSize);
    // A plain, opaque square until RefreshState sets its opacity, so that call must follow before
    // the window is seen.
    icon.highlight = icon.button->add(Sprite::plain(kIconSize), center, 1);
    icon.level = addBadge(*icon.button, {kIconSize.width, 0}, 2, 13, "0");
  }
}

// ---- Showing a tree

void ZELGuiSkillTree::RefreshTreeTypeName() {
  std::vector<Label*> titles;
  for (int i = 0; i < kTreesPerSchool; ++i) {
    // One word in each row: the button is too narrow for more.
    std::string name = skillTreeName(m_school, i + 1);
    std::ranges::replace(name, ' ', '\n');
    Label* const title = m_treeButtons[i]->title();
    // Each title starts again from the full size, so that nothing carries over from the school
    // shown before.
    title->setStyle({.size = kTreeNameSize});
    title->setText(name);
    title->setArea({30, 64}, Align::Center, Align::Center);
    title->setShrink(true);
    titles.push_back(title);
  }
  // Needs the whole group with its texts and areas already set, so it stands after the loop.
  kit::setSameLetters(titles);
}

void ZELGuiSkillTree::ResetTree(bool jumpToTop) {
  const int frame = skillTreePicture(m_school, m_tree);
  // A tree without a picture leaves the view as it was.
  if (frame < 0) return;
  if (Texture* texture =
          ZELPakManager::getInstance()->getTexture({"interfaces.gl", kTreePictureGroup, frame})) {
    m_treePicture->setFrame(Frame::create(texture));
    // The picture stands at the bottom of the inner area, so the extra 20 is free space above it:
    // a picture 500 high gives an area of 520.
    m_treeView->setInnerSize({m_treeView->size().width, m_treePicture->size().height + 20});
  }
  if (!jumpToTop) return;
  m_treeView->toTop();
  // Comes after the new picture is set, because the icons are measured from its top edge, which
  // depends on its height.
  ResetIconPos();
}

// A place counts down from the picture's top left corner, while y here grows upwards and a
// button's position is its lower left corner. With a picture 500 high at (20, 0), the place (100,
// 60) gives x = 20 + 100 + 3 = 123 and y = 500 - 60 - 3 - 40 = 397. The icons of hidden trees are
// moved as well, which does no harm because each change of tree places all of them again.
void ZELGuiSkillTree::ResetIconPos() {
  const Vec2 topLeft = m_treePicture->position() + Vec2{0, m_treePicture->size().height};
  for (const auto& [id, icon] : m_icons)
    icon.button->setPosition(topLeft + Vec2{static_cast<float>(icon.place.x) + 3,
                                            -static_cast<float>(icon.place.y) - 3 - kIconSize.height});
}

void ZELGuiSkillTree::RefreshState(bool) {
  const SkillLearner player = learner();
  m_freePoints->setText(std::to_string(player.freePoints));
  for (int i = 0; i < kShownSchools; ++i) m_schoolTabs[i]->setColor(i + 1 == m_school ? kWhite : kClosedTab);
  for (int i = 0; i < kTreesPerSchool; ++i) m_treeButtons[i]->setColor(i + 1 == m_tree ? kWhite : kClosedTab);

  // The choice outlives a change of tab: its id is kept for the details, and the red frame is
  // hidden until its tree is in view again.
  const auto chosen = m_icons.find(m_detailSkillId);
  const bool chosenInView = chosen != m_icons.end() && isInView(chosen->second);
  m_selectionFrame->setVisible(chosenInView);
  if (chosenInView) m_selectionFrame->setPosition(chosen->second.button->position());

  // Textures are fetched only for the icons in view; the others get theirs when their tree is
  // shown.
  for (const auto& [id, icon] : m_icons) {
    icon.button->setVisible(isInView(icon));
    if (!isInView(icon)) continue;
    icon.highlight->setOpacity(id == m_detailSkillId ? 60 : 0);
    refreshIcon(id, icon, player);
  }
  showSkillDetail(m_detailSkillId);
  syncShortcutsFromPlayer();
}

void ZELGuiSkillTree::refreshIcon(uint32_t skillId, const Icon& icon, const SkillLearner& player) const {
  // The total includes the bonus levels, so a skill that has only a bonus still shows a number and
  // is lit.
  const uint32_t level = player.skill(skillId).total();
  icon.level->setText(std::to_string(level));
  icon.level->parent()->setVisible(level != 0);
  const _SkillBase* row = ZELTableManager::getInstance()->getSkillBase(skillId);
  if (!row) return;
  // A skill at level 0 is lit as well if the player could learn it now, and gray otherwise.
  const bool lit = level != 0 || player.isSkillLearnable(row);
  if (Texture* texture = ZELPakManager::getInstance()->getTexture(iconLocation(*row, lit)))
    icon.picture->setFrame(Frame::create(texture));
}

// ---- The player's choices

void ZELGuiSkillTree::selectIconNear(Vec2 point) {
  // Icons of other trees lie in the same area, so isInView has to filter them out. Where the
  // margins of two icons overlap, the lower id wins, because the map is sorted by id.
  for (const auto& [id, icon] : m_icons) {
    const Vec2 offset = icon.button->toOwn(point) - kit::centerOf(*icon.button);
    // Tests a square around the icon's center that reaches 20 + 10 = 30 each way: a tap that is 28
    // to the side and 25 above still counts, one that is 31 to the side does not.
    if (isInView(icon) && std::max(std::abs(offset.x), std::abs(offset.y)) <= kIconSize.width / 2 + kTapSlack)
      return onSkillSelected(id);
  }
}

void ZELGuiSkillTree::onTabSelected(int school) {
  if (school == m_school) return;
  m_school = school;
  // The tree number belongs to the old school, so the new one starts at its basic tree.
  m_tree = kBasicTree;
  RefreshTreeTypeName();
  ResetTree(true);
  RefreshState();
}

void ZELGuiSkillTree::onTreeSelected(int tree) {
  if (tree == m_tree) return;
  m_tree = tree;
  // Has to come before RefreshState, which copies the chosen icon's position to the red frame.
  ResetTree(true);
  RefreshState();
}

void ZELGuiSkillTree::onSkillSelected(uint32_t skillId) {
  // A second tap on the same skill ends here, so the description keeps the place to which the
  // player scrolled.
  if (skillId == m_detailSkillId) return;
  m_detailSkillId = skillId;
  RefreshState();
  m_descriptionView->toTop();
}
