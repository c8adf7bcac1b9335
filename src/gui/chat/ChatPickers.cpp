// The face panel and the item list, from which the player adds to the chat input.
#include "gui/chat/ZELGuiChat.h"
#include "gui/items/PlayerItems.h"
#include "gui/kit/BoxRim.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/ZOrder.h"
#include "model/items/ItemUtil.h"
#include "model/items/KindSets.h"
#include "render/catalogs/ZELFaceInfo.h"
#include "res/sprites/ZELPakManager.h"

namespace {

// Builds the two panels that add to the chat input without typing: a grid of faces and a list of
// the items in the bag. The face panel is built hidden and then switched on and off, while the
// item list is built anew at each opening and removed when it closes, so it shows the bag as it
// was at that moment. A chosen face goes into the input as its first escape code, an item through
// attachItem, and both then call startTyping.
constexpr float kFaceStep = 40, kFaceCell = 36;
constexpr Size kPicker{360, 400}, kItemRow{340, 38};
constexpr Color3B kHintColor{170, 170, 170};

// Falls back from the picture to the first escape code as small text. A face with neither leaves
// an empty cell, which still gets its button.
void drawFace(Node& cell, const ZELFaceEntry& face) {
  if (Node* picture = ZELFaceInfo::getInstance()->createFaceNode(face.id, 30)) {
    cell.add(picture, kit::centerOf(cell) - kit::centerOf(*picture));
  } else if (!face.escapes.empty()) {
    kit::addTextArea(cell, face.escapes.front(), {.size = 9, .color = {255, 220, 100}}, kit::centerOf(cell),
                     {34, 34});
  }
}

}  // namespace

void ZELGuiChat::buildFacePanel() {
  m_facePanel =
      kit::addFill(*this, {15, 15, 25, 240}, {0, kInputBarHeight, m_panel.width, facePanelHeight()}, 5);
  m_facePanel->setName("EmojiPanel");
  m_facePanel->setVisible(false);
  const std::vector<ZELFaceEntry>& faces = ZELFaceInfo::getInstance()->entries();
  // At least one, since a panel narrower than 40 would otherwise give 0 and the next line would
  // divide by it.
  const int columns = std::max(static_cast<int>(m_panel.width / kFaceStep), 1);
  // Rounds up: 25 faces in 8 columns need (25 + 7) / 8 = 4 rows.
  const int rows = (static_cast<int>(faces.size()) + columns - 1) / columns;
  // Never lower than the panel, so that a few faces still begin at its top.
  const float height = std::max(kFaceStep * rows + 10, facePanelHeight());
  ScrollView* const view = m_facePanel->add(ScrollView::create(m_facePanel->size()), {});
  view->setInnerSize({m_panel.width, height});
  for (int i = 0; i < std::ssize(faces); ++i) {
    const int column = i % columns, row = i / columns;
    // Rows count from the top, but y grows upwards: with a height of 170, row 0 starts at 170 - 40
    // + 2 = 132 and ends 2 below the edge.
    LayerColor* const cell = view->inner().add(LayerColor::create({40, 40, 60, 200}, {kFaceCell, kFaceCell}),
                                               {kFaceStep * column + 2, height - kFaceStep * (row + 1) + 2});
    drawFace(*cell, faces[i]);
    Button* const key = cell->add(Button::create(), kit::centerOf(*cell), 1);
    key->setSize(cell->size());
    key->setName(textf("face%d", faces[i].id));
    key->whenClicked([this, id = faces[i].id] { onEmojiSelected(id); });
  }
}

void ZELGuiChat::onEmojiToggle() {
  // Flips whatever state it finds, so a caller that only wants to close the panel checks first
  // that it is visible.
  m_facePanel->setVisible(!m_facePanel->isVisible());
  placeMessageList();
}

void ZELGuiChat::onEmojiSelected(int faceId) {
  const ZELFaceEntry* const face = ZELFaceInfo::getInstance()->getFaceById(faceId);
  // The code is added whole or not at all. If the text would grow past kMaxInputBytes it stays as
  // it is, and the panel closes all the same.
  if (face && !face->escapes.empty())
    if (const std::string text = m_input->text() + face->escapes.front(); text.size() <= kMaxInputBytes)
      m_input->enterText(text);
  if (m_facePanel->isVisible()) onEmojiToggle();
  startTyping();
}

void ZELGuiChat::toggleItemPicker() {
  // Must be read before closePickers, which closes the item list too. Read afterwards, an open
  // list would seem closed and be built again by the tap meant to close it.
  const bool wasOpen = m_itemPicker.get() != nullptr;
  closePickers();
  if (!wasOpen) buildItemPicker();
}

void ZELGuiChat::closeItemPicker() {
  if (!m_itemPicker) return;
  // The detail box hangs on the scene and not on the picker, so it wouldn't go with it.
  closeItemDetail();
  m_itemPicker->removeFromParent();
}

void ZELGuiChat::buildItemPicker() {
  const ItemStore* const items = playerItems();
  Scene* const scene = app().scenes.running();
  if (!items || !scene) return;
  Node& picker = *scene->add(make<Node>(), {}, zorder::forBox(*scene));  // an open bag would cover the chat's
  m_itemPicker = &picker;
  kit::addDimmer(picker, 150);
  const Vec2 corner = kit::screenCenter() - Vec2{kPicker.width / 2, kPicker.height / 2};
  Node& panel =
      *kit::addFill(picker, {24, 20, 16, 245}, {corner.x, corner.y, kPicker.width, kPicker.height}, 1);
  kit::addBorder(panel, kYellow);
  kit::addBoxRim(panel);
  const float middle = kPicker.width / 2;
  kit::addLabel(panel, "Chọn vật phẩm gắn vào tin nhắn", {.size = 15, .color = kCaptionColor},
                {middle, kPicker.height - 20});
  kit::addLabel(panel, "Chạm tên món để gắn - bấm \"Chi tiết\" để xem trước",
                {.size = 11, .color = kHintColor}, {middle, kPicker.height - 38});

  ListView* const list = panel.add(ListView::create({kItemRow.width, 300}), {10, 46});
  list->setFill({0, 0, 0, 180});
  for (const auto& [id, item] : *items)
    if (item.location.isInBag() && !kMoneyKinds.contains(kindOfItem(item.baseId)))
      list->append(createItemRow(item));
  if (list->rows() == 0)
    kit::addLabel(panel, "Hành trang trống", {.size = 13, .color = kHintColor}, kit::centerOf(panel));
  panel.add(kit::createCommonButton("Đóng"), {middle, 24})->whenClicked([this] {
    closeItemPicker();
    startTyping();
  });
}

Node* ZELGuiChat::createItemRow(const _Object& item) {
  const float y = kItemRow.height / 2;
  const std::string name = plainItemName(item);
  Panel* const row = Panel::create(kItemRow);
  // Holds copies of the id and name, not the item itself. attachItem may refuse with a toast, for
  // instance for an item already attached, and the list closes even then.
  row->whenClicked([this, id = item.thisId, name] {
    attachItem(id, name);
    closeItemPicker();
    startTyping();
  });
  if (Sprite* icon =
          row->add(ZELPakManager::getInstance()->createSprite(GetItemPicLocation(item)), {21, y})) {
    icon->setAnchor({0.5f, 0.5f});
    // Brings the longer side to 28: an icon of 56 x 40 is scaled by 0.5 to 28 x 20. The 1 prevents
    // a division by zero for an empty picture.
    icon->setScale(28 / std::max({icon->size().width, icon->size().height, 1.f}));
  }
  kit::addFittedLabel(*row, item.count < 2 ? name : textf("%s x%u", name.c_str(), item.count),
                      {.size = 13, .color = {220, 220, 220}}, {42, y}, 224, {0, 0.5f});
  // Its action keeps a copy of the item, so the detail doesn't depend on the bag's own entry. The
  // empty owner leaves out the owner's line.
  kit::addButton(*row,
                 {.picture = kButtonPicture,
                  .size = {56, 30},
                  .title = "Chi tiết",
                  .style = {.size = 12, .color = kCaptionColor}},
                 {306, y}, [item] { showItemDetail(&item, ""); });
  return row;
}
