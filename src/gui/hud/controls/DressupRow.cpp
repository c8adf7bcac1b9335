/*
 * Lists the equipment sets that hold something and lays them out as a row of picture buttons with
 * names. Opening the row asks the server for the sets but builds at once from those already known;
 * refreshIfShown later compares the current sets with the ones last drawn and rebuilds if they
 * differ. Tapping a button hands the set's index to ZELOneKeyEquip, which also tells which set is
 * worn.
 */
#include "gui/hud/controls/DressupRow.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HudParts.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/items/ZELOneKeyEquip.h"
#include "gui/kit/DoubleClick.h"

namespace {

constexpr char kWornPicture[] = "UI/zel_icons/doi_trangbi_3.png";
constexpr char kPlainPicture[] = "UI/zel_icons/doi_trangbi_2.png";
constexpr float kButtonSide = 55;   // layout units
constexpr float kPictureSide = 72;  // pixels that are scaled to it
constexpr float kDefaultChatTop = 103, kChatTabsHeight = 24;

// The sets that hold at least one item, in order.
std::vector<DressupRow::Outfit> savedOutfits() {
  std::vector<DressupRow::Outfit> outfits;
  const ZELOneKeyEquip& sets = *ZELOneKeyEquip::getInstance();
  const int worn = sets.getCurrentEquippedSetIndex();
  // Empty sets are skipped, so a button's place in the row can differ from its set's index. With
  // sets 0 and 2 saved, the second button carries index 2.
  for (int set = 0; set < kOutfitCount; ++set)
    if (sets.isConfigured(set)) outfits.push_back({set, sets.getSetName(set), set == worn});
  return outfits;
}

}  // namespace

DressupRow::DressupRow(Node& hud) : m_hud(hud), m_row(hud.add(make<Node>(), {}, HudZ::DressupRow)) {
  m_row->setName("DressupRow");
  m_row->setVisible(false);
  if (auto* button = hud.child<Widget>("Doi_Trangbi"))
    button->whenClicked(kit::oncePerDoubleClick([this] { toggleDressupRow(); }));
}

void DressupRow::toggleDressupRow() {
  m_row->setVisible(!m_row->isVisible());
  if (!m_row->isVisible()) return;
  ZELOneKeyEquip::getInstance()->requestFromServer();
  rebuildDressupRow();
  // An empty row is hidden again, so that the next click counts as opening and asks the server
  // once more.
  if (!m_row->children().empty()) return;
  m_row->setVisible(false);
  ZELGameGuiManager::showToast("Chưa lưu bộ nào. Hãy lưu ở trang Thay đồ của Nhân vật.");
}

void DressupRow::rebuildDressupRow() { showOutfits(savedOutfits()); }

void DressupRow::refreshIfShown() {
  if (m_row->isVisible() && savedOutfits() != m_shown) rebuildDressupRow();
}

void DressupRow::showOutfits(const std::vector<Outfit>& outfits) {
  m_row->removeChildren();
  m_shown = outfits;
  const float s = ZELGuiMain::layoutScale();
  const float scale = kButtonSide * s / kPictureSide;
  // If the picture can't be found, a square of 72 pixels takes its place and the layout still
  // works: at layout scale 1 the cell is 55 wide, the gap 12 and the stride 67, so three sets take
  // 189.
  const Frame* picture = app().pictures.frame(kWornPicture);
  const Size cell = (picture ? picture->whole() : Size{kPictureSide, kPictureSide}) * scale;

  const Node* chat = m_hud.find("miniChatBg");
  const float chatTop = chat ? chat->position().y + chat->size().height : kDefaultChatTop;
  const float gap = 2 * s + 10, stride = cell.width + gap;
  const float total = stride * static_cast<float>(outfits.size()) - gap;
  // The row prefers to start at 210 units, moves left if its end would pass the right margin, but
  // stops at the left margin, so a row that is too long runs out on the right. The height adds
  // half a cell because the buttons are anchored at their middle.
  Vec2 at{std::max(std::min(210 * s, m_hud.size().width - 4 * s - total), 4 * s),
          std::max(113 * s, chatTop + kChatTabsHeight + 6 * s + cell.height / 2)};

  for (const Outfit& outfit : outfits) {
    Button* button = m_row->add(Button::create(outfit.worn ? kWornPicture : kPlainPicture), at, 1);
    button->setAnchor({0, 0.5f});
    button->setScale(scale);
    button->setName(textf("Outfit%d", outfit.index));
    button->whenClicked([index = outfit.index] { ZELOneKeyEquip::getInstance()->equipSet(index); });
    Label* name = addLabel(*m_row, outfit.name, hudText(16 * s, {255, 230, 150}, 1, 200),
                           at + Vec2{cell.width / 2, 18 * s - cell.height / 2}, {0.5f, 1}, 2);
    const float widest = stride - 6 * s;
    if (name->size().width > widest) name->setScale(widest / name->size().width);
    at.x += stride;
  }
}
