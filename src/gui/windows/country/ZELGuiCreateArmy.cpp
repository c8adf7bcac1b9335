/*
 * A dialog that founds an army from a typed name and a general picked from a list. The candidates
 * are stored apart from the list widget, and each opening rebuilds the list from them. Both the
 * button and the confirmed input field lead to onConfirm, which checks the input, sends one
 * request and closes the dialog.
 */
#include "gui/windows/country/ZELGuiCreateArmy.h"

#include "core/text/Trim.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Widgets.h"
#include "protocol/CountryWars.h"
#include "protocol/Send.h"

ZELGuiCreateArmy* ZELGameGuiManager::AddCreateArmy() {
  ZELGuiCreateArmy* const founding = openWindow<ZELGuiCreateArmy>({.z = zorder::kPanel});
  founding->show();
  return founding;
}

bool ZELGuiCreateArmy::init() {
  if (!Layer::init()) return false;
  app().pictures.loadAtlas("UI/UIcommon.plist");
  setVisible(false);
  kit::addDimmer(*this, 120);
  Panel& panel = *kit::addBox(*this, {420, 330}, kit::screenCenter(), kit::kBoxColor, 1);
  panel.setScale(1.2f);
  kit::addBorder(panel, kit::kGoldBorder);
  kit::addLabel(panel, "Thành lập quân đội", {.size = 18, .color = {255, 226, 140}, .outline = 1},
                {210, 306});

  constexpr Color3B kTextColor{235, 225, 195};
  kit::addLabel(panel, "Tên quân đội:", {.size = 14, .color = kTextColor}, {20, 272}, {0, 0.5f});
  m_name = kit::addInputField(panel, {130, 257, 270, 30}, "Nhập tên...", 8, {.size = 16});
  m_name->setAlign(Align::Start);
  m_name->whenConfirmed([this] {
    // Editing resumes before onConfirm, since a successful confirmation hides the dialog and ends
    // the editing. In the reverse order the field would be left active in a hidden window.
    m_name->beginEditing();  // unless the window closes, the player can go on
    onConfirm();
  });
  m_name->whenCancelled([this] { hide(); });
  m_name->setPosition(m_name->position() + Vec2{6, 0});
  kit::addLabel(panel, "Chọn Tướng quân:", {.size = 14, .color = kTextColor}, {20, 234}, {0, 0.5f});
  const kit::RowStyle rows{.height = 28,
                           .even = {0, 0, 0, 70},
                           .odd = {0, 0, 0, 110},
                           .selected = {105, 105, 105, 235},
                           .text = {.size = 14, .color = {220, 220, 220}},
                           .textInset = 8};
  m_list = panel.add(kit::SelectableList::create({380, 142}, rows), {20, 68}, 2);
  m_list->setFill({0, 0, 0, 130});
  m_emptyLabel = kit::addLabel(panel, "Chưa có ứng viên Tướng quân", {.size = 14, .color = {170, 170, 170}},
                               {210, 139}, {0.5f, 0.5f}, 3);

  kit::ButtonSpec button{.picture = "UI/UIcommon/Frame_C07_04.png",
                         .size = {140, 38},
                         .style = {.size = 15, .color = kTextColor}};
  button.title = "Thành lập";
  kit::addButton(panel, button, {130, 34}, [this] { onConfirm(); });
  button.title = "Hủy";
  kit::addButton(panel, button, {290, 34}, [this] { hide(); });
  return true;
}

// A name typed earlier is not cleared here.
void ZELGuiCreateArmy::show() {
  setVisible(true);
  rebuildGenList();
  m_name->beginEditing();
}

void ZELGuiCreateArmy::hide() {
  m_name->endEditing();
  setVisible(false);
}

void ZELGuiCreateArmy::SetGenList(const Message& message) {
  const auto* const list = message.as<GeneralCandidates>();
  // Checked before the clearing, so a message of another type leaves the present candidates alone.
  if (!list) return;
  m_candidates.clear();
  for (const auto& candidate : message.list<GeneralCandidates::Row>(sizeof *list, list->count))
    if (!candidate.name.view().empty()) m_candidates.push_back(candidate.name.text());
  rebuildGenList();
}

// The rows keep the order of m_candidates, because onConfirm uses the selected row as an index
// into it.
void ZELGuiCreateArmy::rebuildGenList() {
  m_list->clearRows();
  for (const std::string& name : m_candidates) m_list->addRow(name);
  m_emptyLabel->setVisible(m_candidates.empty());
}

// Each check that fails returns before the request is sent and leaves the dialog open. The name is
// measured and sent after trimming, so blanks around it do not count and a name of blanks alone is
// refused as empty.
void ZELGuiCreateArmy::onConfirm() {
  const std::string_view name = trimBlanks(m_name->text());
  if (name.empty()) return ZELGameGuiManager::showToast("Hãy nhập tên quân đội!");
  // The limit follows the size of the request's field, less one.
  if (!ZELGameGuiManager::checkTextLength(name, sizeof(CreateArmyRequest::name) - 1)) return;
  if (m_list->selected() < 0) return ZELGameGuiManager::showToast("Hãy chọn một Tướng quân!");
  send(CreateArmyRequest{.name = fixedText<9>(name),
                         .general = fixedText<32>(m_candidates[m_list->selected()])});
  hide();
}
