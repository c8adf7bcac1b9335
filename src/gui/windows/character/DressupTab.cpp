// Editing the equipment sets. Every edit raises ZELOneKeyEquip::kEventUpdated, which redraws the tab.
#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemPopup.h"
#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/items/ZELOneKeyEquip.h"
#include "gui/kit/Prompts.h"
#include "gui/windows/character/CharacterParts.h"
#include "gui/windows/character/ZELGuiCharacterProperty.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// Tags of the page's children: slots take 700 to 716, the seven buttons 760 to 766 and the skill
// slot 767. An eighth button would take the skill slot's tag, and lookups by tag would become
// ambiguous.
constexpr int kFirstSlotTag = 700, kFirstButtonTag = 760, kSkillSlotTag = 767, kMaxNameLength = 7;
constexpr int64_t kLongPressMs = 600;
constexpr char kSkillIconName[] = "__dress_skill_icon__";
constexpr Color3B kGold{255, 204, 10};
constexpr Size kSkillSlotSize{42, 42}, kPickerCell{72, 78};

ZELOneKeyEquip& outfits() { return *ZELOneKeyEquip::getInstance(); }
int activeSet() { return outfits().activeIndex(); }
void toast(const std::string& text) { ZELGameGuiManager::showToast(text); }

// Id 0 stands for an empty slot. The set is the one active at the moment of the call.
void removeFromSet(int slot) {
  outfits().setSlotItem(activeSet(), slot, 0);
  toast("Đã bỏ món khỏi bộ, bấm Lưu để ghi nhận!");
}

// Takes the set as an argument because the picker passes the one it was opened for, while a long
// press passes the active one. Skill id 0 means none.
void removeSkill(int set) {
  outfits().setSetSkill(set, 0);
  toast("Đã bỏ kỹ năng khỏi bộ, bấm Lưu để ghi nhận!");
}

void clearActiveSet() {
  outfits().clearSet(activeSet());
  toast("Đã xoá thiết lập, bấm Lưu để ghi nhận!");
}

void readWornItems() {
  outfits().readWornEquip(activeSet());
  toast("Đã đọc trang bị đang mặc, bấm Lưu để ghi nhận!");
}

// A false result from save() is reported to the player as a missing server connection.
void saveActiveSet() { toast(outfits().save(activeSet()) ? "Đã lưu bộ trang bị!" : kNotConnectedToast); }

// Chooses between the two actions when the finger lifts, so a hold does nothing while it is still
// down: 599 ms is a tap, 600 ms a long press. The start time lives behind a shared pointer because
// the handler's own captures are read-only and it must last from one touch event to the next.
// Phases other than Began and Ended change nothing.
void whenTappedOrHeld(Widget& widget, const std::function<void(Vec2)>& onTap,
                      const std::function<void()>& onLongPress) {
  widget.whenTouched([=, beganMs = std::make_shared<int64_t>()](TouchPhase phase, const Touch& touch) {
    if (phase == TouchPhase::Began) *beganMs = app().clock.steadyMs();
    if (phase != TouchPhase::Ended) return;
    if (app().clock.steadyMs() - *beganMs < kLongPressMs) {
      onTap(touch.at);
    } else {
      onLongPress();
    }
  });
}

// Null if there is no such picture.
Sprite* addFittedPicture(Node& parent, const stResourceLocation& location, float side, Vec2 center, int z) {
  Sprite* picture = parent.add(ZELPakManager::getInstance()->createSprite(location), center, z);
  // Scales by the longer side, so the picture keeps its proportions and fits a square of `side`:
  // 84 by 42 with a side of 42 gets 0.5 and shows as 42 by 21. The size check keeps the division
  // away from zero.
  if (picture && picture->size().width > 0 && picture->size().height > 0)
    picture->setScale(side / std::max(picture->size().width, picture->size().height));
  return picture;
}

// The icon's number is the row's `relatedSkill`, not its id. A null skill or a zero there gives no
// icon, so callers can pass the result of a failed lookup.
Sprite* addSkillIcon(Node& parent, const _SkillBase* skill, float side, Vec2 center) {
  if (!skill || skill->relatedSkill == 0) return nullptr;
  return addFittedPicture(parent, {"icons", 1, static_cast<int>(skill->relatedSkill)}, side, center, 1);
}

// Keeps the player's order. Entries that are null, not learned or without a table row drop out,
// and so do passive ones. Two entries that share a table row are listed once, since the row
// pointers are compared.
std::vector<const _SkillBase*> learnedActiveSkills(const ZELMainPlayer& player) {
  constexpr uint32_t kPassiveType = 3;
  std::vector<const _SkillBase*> rows;
  for (const auto& skill : player.skills()) {
    const _SkillBase* row = skill && skill->isLearned() ? skill->row() : nullptr;
    if (row && row->type != kPassiveType && std::ranges::count(rows, row) == 0) rows.push_back(row);
  }
  return rows;
}

Panel* createPickerCell(const _SkillBase& skill, bool chosen) {
  Panel* cell = Panel::create(kPickerCell);
  // Anchored at its top left corner, because the picker places cells by that corner.
  cell->setAnchor({0, 1});
  // The frame needs a node to sit on, hence the fully transparent fill. At 68 by 74 from (2, 2) it
  // leaves a margin of 2 on each side of the 72 by 78 cell.
  if (chosen) kit::addBorder(*kit::addFill(*cell, {0, 0, 0, 0}, {2, 2, 68, 74}), {255, 204, 13});
  addSkillIcon(*cell, &skill, 44, {36, 50});
  kit::addTextArea(*cell, skill.name.text(), {.size = 10}, {36, 14}, {68, 22});
  return cell;
}

}  // namespace

void ZELGuiCharacterProperty::buildDressupTab() {
  m_dressupPage = addPage();
  for (int slot = 0; slot < kDressupSlots; ++slot) {
    // The set's slots lie exactly over the layout's slots for worn items, which are hidden while
    // this tab shows. Position, size and anchor can be copied as they are because a page sits at
    // the layout's origin. A slot that the layout lacks gets no area, and its tag then finds
    // nothing in updateDressupTab.
    const Widget* below = getControl(kEquipSlots[slot].tag);
    if (!below) continue;
    Panel* area = m_dressupPage->add(Panel::create(below->size()), below->position());
    area->setAnchor(below->anchor());
    area->setTag(kFirstSlotTag + slot);
    whenTappedOrHeld(
        *area,
        [slot](Vec2 at) {
          if (const _Object* item = outfits().findSlotItem(activeSet(), slot))
            showDressupSlotTip(*item, slot, at);
        },
        [slot] {
          // Tests the stored id and not the found item, so a slot can be emptied even when no item
          // turns up for its id.
          if (outfits().getSet(activeSet())->slotItemIds[slot] != 0) removeFromSet(slot);
        });
  }

  const auto browse = [this](int step) {
    // Adding the count before the remainder keeps the index from going negative: a step of -1 from
    // set 0 gives kOutfitCount - 1, and a step of 1 from the last set gives 0.
    outfits().setActiveIndex((activeSet() + step + kOutfitCount) % kOutfitCount);
    updateDressupTab();
  };
  // Rows without a colour get yellow from the member's default. The order of the rows decides the
  // tags, counted up from kFirstButtonTag.
  const struct {
    const char* title;
    Vec2 topLeft;
    float width;
    std::function<void()> action;
    kit::SmallButton color = kit::SmallButton::Yellow;
  } buttons[] = {
      {"<", {155, 228}, 28, [browse] { browse(-1); }},
      {">", {297, 228}, 28, [browse] { browse(1); }},
      {"Đặt tên", {238, 264}, 70, [this] { showRenameSetBox(); }},
      {"Xóa bộ", {120, 315}, 70, clearActiveSet, kit::SmallButton::Red},
      {"Đọc T.bị", {238, 314}, 70, readWornItems},
      {"Thay đồ", {120, 343}, 70, [] { outfits().equipSet(activeSet()); }},
      {"Lưu", {120, 371}, 70, saveActiveSet},
  };
  int tag = kFirstButtonTag;
  for (const auto& entry : buttons) {
    kit::ButtonSpec spec = kit::smallButton(entry.color, {entry.width, 26});
    spec.title = entry.title;
    spec.style = {.size = 14, .color = {255, 246, 201}, .outline = 1};
    Button* button =
        kit::addButton(*m_dressupPage, spec, fromTop(entry.topLeft.x, entry.topLeft.y), entry.action);
    button->setAnchor({0, 1});
    button->setTag(tag++);
  }

  Panel* skill = m_dressupPage->add(Panel::create(kSkillSlotSize), fromTop(216, 354));
  skill->setAnchor({0, 1});
  skill->setTag(kSkillSlotTag);
  skill->setName("outfitSkill");
  // Without the slot's picture, a dark fill and a gold border mark the place. The picture lies at
  // z 0, below the skill icon, which addSkillIcon puts at 1.
  if (!addFittedPicture(*skill, {"interfaces", 3, 911}, kSkillSlotSize.width, kit::centerOf(*skill), 0)) {
    skill->setFill({0, 0, 0, 128});
    kit::addBorder(*skill, kit::kGoldBorder);
  }
  // A tap opens the picker, and a long press removes the skill directly, with no question asked.
  whenTappedOrHeld(
      *skill, [](Vec2) { showDressupSkillPicker(); },
      [] {
        if (outfits().getSetSkill(activeSet()) != 0) removeSkill(activeSet());
      });

  m_setTitle = kit::addFittedLabel(*m_dressupPage, "", {.size = 16, .color = kGold}, fromTop(240, 241), 110);
  m_setCounter =
      kit::addLabel(*m_dressupPage, "", {.size = 15, .color = {200, 200, 200}}, fromTop(120, 205), {0, 0.5f});
}

// Redraws everything that depends on the active set: name, counter, slots and skill. It runs after
// browsing, on the update event and from refreshCurrentTab, and needs the page that
// buildDressupTab made. Indexes count from 0 and the counter from 1, so set 0 reads as "Bộ 1".
void ZELGuiCharacterProperty::updateDressupTab() {
  m_setTitle->setText(outfits().getSetName(activeSet()));
  m_setCounter->setText(textf("Bộ %d / %d", activeSet() + 1, kOutfitCount));
  for (int slot = 0; slot < kDressupSlots; ++slot) {
    Node* const widget = m_dressupPage->child(kFirstSlotTag + slot);
    ZELItemTooltipBuilder::fillItemSlot(widget, outfits().findSlotItem(activeSet(), slot), false, {}, true);
    // Has to follow the fill: the cover is skipped for a slot without children, which is how an
    // empty slot keeps its caption.
    coverSlotCaption(widget);
  }
  refreshDressupSkillSlot();
}

void ZELGuiCharacterProperty::refreshDressupSkillSlot() {
  Node& slot = *m_dressupPage->child(kSkillSlotTag);
  // Removes the old icon by name and leaves the slot's background alone. Without this step, each
  // refresh would stack another icon on the last.
  slot.removeChild(kSkillIconName);
  const uint32_t id = outfits().getSetSkill(activeSet());
  // Id 0 skips the table lookup. A null row then passes through addSkillIcon, and the slot simply
  // stays bare.
  const _SkillBase* skill = id != 0 ? ZELTableManager::getInstance()->getSkillBase(id) : nullptr;
  // Nine tenths of the slot, 37.8 of 42, so that the edge of the background stays visible around
  // the icon.
  if (Sprite* icon = addSkillIcon(slot, skill, 0.9f * slot.size().width, kit::centerOf(slot)))
    icon->setName(kSkillIconName);
}

// The popup's one button empties the slot in the set and does not touch the item itself. It opens
// near the point where the finger lifted.
void ZELGuiCharacterProperty::showDressupSlotTip(const _Object& item, int slot, Vec2 touchEnd) {
  showItemPopup(item, {.buttons = {{"Bỏ khỏi bộ", [slot] { removeFromSet(slot); }}},
                       .near = touchEnd,
                       .closesOnInsideTouch = true});
}

void ZELGuiCharacterProperty::showDressupSkillPicker() {
  constexpr int kColumns = 5;
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player) return;
  // With no player or nothing to choose from, no popup opens; in the second case a toast tells
  // why.
  const std::vector<const _SkillBase*> skills = learnedActiveSkills(*player);
  if (skills.empty()) return toast("Chưa học kỹ năng chủ động nào!");

  // The set is fixed when the picker opens, so an answer goes to the set whose skill was marked,
  // whichever is active by then. The row count rounds up: 7 skills give (7 + 4) / 5 = 2 rows.
  const int set = activeSet(), count = static_cast<int>(skills.size()),
            rows = (count + kColumns - 1) / kColumns;
  const uint32_t chosen = outfits().getSetSkill(set);
  const float listHeight = static_cast<float>(rows) * kPickerCell.height;
  // The list shows as much as it needs, up to three rows or the screen's height less 170. Two rows
  // take 156 and fit; four would take 312, so the view stops at 234 and the rest scrolls.
  const Size view{kColumns * kPickerCell.width,
                  std::min({kit::screenSize().height - 170, 3 * kPickerCell.height, listHeight})};
  // The extra 110 is 60 below the list for the buttons and 50 above it for the title.
  const Size size{390, view.height + 110};
  const kit::Popup popup =
      kit::openPopup({.name = "__dress_skill_picker__", .z = kCharacterPopupZ, .size = size}, true);
  if (!popup.panel) return;
  // Holds the layer's pointer by value, since the handlers that use it run after this function has
  // returned.
  const auto close = [layer = popup.layer] { layer->removeFromParent(); };
  const float middle = size.width / 2;
  kit::addLabel(*popup.panel, "Kỹ năng tự dùng sau khi thay bộ này", {.size = 18, .color = kGold},
                {middle, size.height - 10}, {0.5f, 1});

  ScrollView* list = popup.panel->add(ScrollView::create(view), {middle - view.width / 2, 60}, 1);
  list->setInnerSize({view.width, listHeight});
  list->setBar(view.height < listHeight, kit::kGoldBorder);
  for (int i = 0; i < count; ++i) {
    const int column = i % kColumns, row = i / kColumns;
    // Heights count from the bottom, so the first row starts at the full list height and later
    // rows step down. With 7 skills the list is 156 high, and the one at index 6 lands in column
    // 1, row 1, at (72, 78).
    const Vec2 at{kPickerCell.width * static_cast<float>(column),
                  listHeight - kPickerCell.height * static_cast<float>(row)};
    // Id and name are copied into the handler because the `skills` vector ends with this function.
    // Closing comes last in it, as that removes the layer holding the very cell that was clicked.
    list->inner()
        .add(createPickerCell(*skills[i], skills[i]->id == chosen), at)
        ->whenClicked([set, close, id = +skills[i]->id, name = skills[i]->name.text()] {
          outfits().setSetSkill(set, id);
          toast("Đã gắn " + name + " vào bộ, bấm Lưu để ghi nhận!");
          close();
        });
  }

  // Works on its own copy of the spec, so the style's buttons stay as they were. `x` counts from
  // the middle of the panel.
  const auto addAnswer = [&](kit::ButtonSpec spec, const char* title, float x, std::function<void()> action) {
    spec.title = title;
    return kit::addButton(*popup.panel, spec, {middle + x, 28}, std::move(action));
  };
  // Borrowed just for the look of its two buttons; the picker's own popup is opened with another
  // style.
  const kit::PopupStyle small = kit::smallPopupStyle("", 0);
  // Disabled when the set had no skill as the picker opened, since there would be nothing to
  // remove.
  addAnswer(small.cancelButton, "Bỏ kỹ năng", -70, [set, close] {
    removeSkill(set);
    close();
  })->setEnabled(chosen != 0);
  addAnswer(small.confirmButton, "Đóng", 70, close);
}

void ZELGuiCharacterProperty::showRenameSetBox() {
  // A box that is still open goes first, so that two rename boxes never stand side by side.
  if (m_renameBox) m_renameBox->removeFromParent();
  const FieldBox box{.title = "Nhập tên bộ trang bị",
                     .titleSize = 18,
                     .placeholder = "Tối đa 7 ký tự",
                     .fieldWidth = 200,
                     .maxLength = kMaxNameLength,
                     .numeric = false,
                     .style = kit::smallPopupStyle("__renameset__", kCharacterPopupZ)};
  m_renameBox = showFieldBox(box, [](const std::string& name) {
    // The empty test must come first, because front() and back() are undefined on an empty string.
    // Spaces inside are accepted: "a b" passes, while " ab" is refused and the box stays open for
    // another try.
    const bool valid = !name.empty() && name.front() != ' ' && name.back() != ' ';
    if (valid) outfits().setSetName(activeSet(), name);
    toast(valid ? "Đã đặt tên, bấm Lưu để ghi nhận!" : "Nhập không hợp lệ!");
    return valid;
  });
}
