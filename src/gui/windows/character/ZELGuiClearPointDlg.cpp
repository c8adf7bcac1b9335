/*
 * Offers five attributes in a small box and sends a reset request for the chosen one together with
 * the id of the item that pays for it. The caller supplies that id with `setItemId`; `hide` sets
 * it back to 0, so it must be given anew for each use. `show` leaves the id alone and can come
 * before or after `setItemId`.
 */
#include "gui/windows/character/ZELGuiClearPointDlg.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Widgets.h"
#include "model/character/CharacterTexts.h"
#include "protocol/Send.h"

namespace {

// Three buttons above two; the lower ones are centered between their upper neighbors, as 144 is
// midway between 78 and 210.
constexpr struct {
  uint8_t attribute;
  Vec2 at;
} kChoices[] = {{PointAttribute::Strength, {78, 160}},
                {PointAttribute::Intelligence, {210, 160}},
                {PointAttribute::Agility, {342, 160}},
                {PointAttribute::Spirit, {144, 106}},
                {PointAttribute::Constitution, {276, 106}}};

kit::ButtonSpec bigButton(const char* title, float height, Color3B color) {
  return {.picture = "UI/UIcommon_01/button_big_focus.png",
          .pressed = "UI/UIcommon_01/button_big_focus_press.png",
          .size = {120, height},
          .title = title,
          .style = {.size = 15, .color = color}};
}

}  // namespace

ZELGuiClearPointDlg* ZELGameGuiManager::AddClearPointDlg() {
  auto* dialog = openWindow<ZELGuiClearPointDlg>({.z = zorder::kSubPanel});
  if (dialog) dialog->show();
  return dialog;
}

ZELGuiClearPointDlg* ZELGuiClearPointDlg::create() { return make<ZELGuiClearPointDlg>(); }

bool ZELGuiClearPointDlg::init() {
  if (!Layer::init()) return false;
  hide();
  buildPanel();
  return true;
}

void ZELGuiClearPointDlg::buildPanel() {
  kit::addDimmer(*this, 150);
  Panel& box = *kit::addBox(*this, {420, 250}, kit::screenCenter());
  kit::addBorder(box, kit::kGoldBorder, 2);
  kit::addLabel(box, "Chọn thuộc tính muốn tẩy", {.size = 18, .color = {255, 226, 140}}, {210, 220});
  for (const auto& choice : kChoices)
    kit::addButton(box, bigButton(attributeName(choice.attribute), 40, {255, 235, 200}), choice.at,
                   [this, choice] {
                     // Must come before `hide`, which clears the item id; the other way round
                     // nothing would be sent.
                     InternalSendMsgToServer(choice.attribute);
                     hide();
                   });
  kit::addButton(box, bigButton("Đóng", 38, {235, 225, 200}), {210, 32}, [this] { hide(); });
}

void ZELGuiClearPointDlg::show() { setVisible(true); }

void ZELGuiClearPointDlg::hide() {
  setVisible(false);
  m_itemId = 0;
}

// Sends nothing without an item id or for a number outside the attributes.
void ZELGuiClearPointDlg::InternalSendMsgToServer(uint8_t attribute) const {
  if (attribute < PointAttribute::Count && m_itemId != 0)
    send(ResetAttributeRequest{.itemId = m_itemId, .attribute = attribute});
}
