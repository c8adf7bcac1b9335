// The searchable list from which the player binds an item hot key.
#include <algorithm>

#include "gui/items/PlayerItems.h"
#include "gui/items/ZELItemShortcut.h"
#include "gui/kit/Widgets.h"
#include "model/items/ItemSearch.h"

namespace {

// Finds the open picker in the scene again, so showItemPicker and closeItemPicker must use the
// same name.
constexpr char kPickerName[] = "__item_shortcut_picker__";
constexpr int kPickerZ = 9999;
constexpr Size kPanelSize{340, 380}, kListSize{320, 270};
constexpr float kRowHeight = 38, kIconSide = 28;
constexpr Color4B kRowColors[] = {{60, 60, 70}, {45, 45, 55}};

class ItemPicker : public Node {
 public:
  // Builds the window once. The entries are copied from the owned items here and not read again,
  // so a change in the bag while the picker is open doesn't alter the list.
  bool init(const std::string& title, std::function<void(uint32_t)> onPick) {
    m_onPick = std::move(onPick);
    m_entries = listItemTypes(ownedItems());

    kit::addDimmer(*this, 150, [this] { removeFromParent(); });
    Panel* panel = kit::addBox(*this, kPanelSize, kit::screenCenter(), {24, 20, 16, 245}, 1);
    kit::addBorder(*panel, kYellow, 2);
    kit::addFittedLabel(*panel, title, {.size = 15, .color = {255, 226, 140}}, {170, 360}, kListSize.width);
    addSearchBox(*panel);

    m_list = panel->add(ListView::create(kListSize), {10, 44}, 3);
    m_list->setFill({0, 0, 0, 180});
    m_status = kit::addLabel(*panel, "", {.size = 13, .color = {170, 170, 170}}, {170, 180}, {0.5f, 0.5f}, 4);
    panel->add(kit::createCommonButton("Đóng"), {170, 22}, 4)->whenClicked([this] { removeFromParent(); });
    // Comes last because fill writes to both m_list and m_status, which are null until the lines
    // above have run.
    fill("");
    return true;
  }

 private:
  void addSearchBox(Node& panel) {
    kit::addFill(panel, {45, 40, 34}, {10, 318, 320, 26}, 3);
    EditBox* box = panel.add(EditBox::create({316, 22}), {12, 320}, 4);
    box->setAnchor({0, 0});
    box->setName("search");
    box->setStyle({.size = 13});
    box->setPlaceholder("Tìm theo tên (gõ không dấu cũng được)...", {.size = 12, .color = {140, 140, 130}});
    box->setMaxLength(32);
    box->setReturn(EditBox::Search);
    box->whenEdited([this, box](FieldEvent event) {
      // The click on a row ends an unfinished word, and must still find its row.
      if (event != FieldEvent::Began && event != FieldEvent::Ended && box->wholeText() != m_searchText)
        fill(m_searchText = box->wholeText());
    });
  }

  Panel* addRow(uint32_t baseId, const std::string& text, Color4B fill, Color3B textColor) {
    Panel* row = Panel::create({kListSize.width, kRowHeight});
    row->setFill(fill);
    kit::addFittedLabel(*row, text, {.size = 13, .color = textColor}, {42, 19}, kListSize.width - 50,
                        {0, 0.5f});
    row->whenClicked([this, baseId] {
      removeFromParent();
      if (m_onPick) m_onPick(baseId);
    });
    m_list->append(row);
    return row;
  }

  // Rebuilds all rows for a search text. The text and the names pass through the same folding
  // before the substring test, so they are compared in the same form. An empty key is found in
  // every name and therefore lists everything.
  void fill(const std::string& searchText) {
    const std::string key = foldSearchKey(searchText);
    m_list->clear();
    // The row that clears the slot passes 0 to m_onPick. It appears only while nothing is searched
    // for.
    if (key.empty()) addRow(0, "— Bỏ trống ô này —", {70, 50, 40}, {200, 170, 140});
    // Counts item rows only. The clearing row is left out, so the stripes start with the first
    // color and the status text can still appear when that row is the only one.
    size_t shown = 0;
    for (const PickerEntry& entry : m_entries) {
      if (foldSearchKey(entry.name).find(key) == std::string::npos) continue;
      const std::string text =
          entry.total < 2 ? entry.name : textf("%s x%u", entry.name.c_str(), entry.total);
      Panel* row = addRow(entry.baseId, text, kRowColors[shown++ % 2], {220, 220, 220});
      if (Sprite* icon = row->add(ZELItemShortcut::createIcon(entry.baseId), {21, 19})) {
        // The longer side decides the scale, which keeps the proportions: an icon of 56 by 40 gets
        // 28 / 56 = 0.5 and shows as 28 by 20. An icon without a size gets a fixed scale, as there
        // is nothing to divide by.
        const float side = std::max(icon->size().width, icon->size().height);
        icon->setScale(side > 0 ? kIconSide / side : 0.875f);
      }
    }
    m_list->toTop();
    // An empty bag and a search without a match both leave no item rows, but get different texts.
    m_status->setText(m_entries.empty() ? "Hành trang trống" : "Không tìm thấy vật phẩm nào");
    m_status->setVisible(shown == 0);
  }

  std::function<void(uint32_t)> m_onPick;
  std::vector<PickerEntry> m_entries;
  // The text the rows were last filtered by. An edit event that leaves it unchanged doesn't
  // rebuild them.
  std::string m_searchText;
  ListView* m_list = nullptr;
  Label* m_status = nullptr;
};

}  // namespace

// Closes an open picker first, so that two never share the name. Without a running scene nothing
// opens and onPick is never called.
void ZELItemShortcut::showItemPicker(const std::string& title, std::function<void(uint32_t baseId)> onPick) {
  closeItemPicker();
  if (Scene* scene = app().scenes.running())
    scene->addChild(make<ItemPicker>(title, std::move(onPick)), kPickerZ, kPickerName);
}

void ZELItemShortcut::closeItemPicker() {
  if (Scene* scene = app().scenes.running()) scene->removeChild(kPickerName);
}
