/*
 * Edits one guild member's permissions as bits, with a toggle button for each of four. `SetPower`
 * loads the name and the bytes and shows the window. Clicks change just the local copy in
 * `m_power`, which `sendApply` sends on confirmation; cancelling hides the window and sends
 * nothing. The rows are drawn from `m_power`, so `rebuildRows` has to follow each change.
 */
#include "gui/windows/social/ZELGuiUnoinPower.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/DoubleClick.h"
#include "gui/windows/social/SmallWindow.h"
#include "protocol/Groups.h"
#include "protocol/Send.h"

using namespace social;

namespace {

constexpr int kZOrder = 9750;
// Matched by index with `kPowerNames` and `m_rowButtons`: a new permission needs an entry in both
// arrays and a larger button array.
constexpr GuildPower kPowerIds[] = {GuildPower::Ordinary, GuildPower::War, GuildPower::Master,
                                    GuildPower::Notice};
constexpr const char* kPowerNames[] = {"Hội viên phổ thông", "Phát động/chấp nhận bang hội chiến",
                                       "Quyền hạn Bang chủ", "Phát cáo thị"};

}  // namespace

ZELGuiUnoinPower* ZELGameGuiManager::AddUnoinPowerDialog(const char*) {
  return openWindow<ZELGuiUnoinPower>({WindowParent::None});
}

bool ZELGuiUnoinPower::init() {
  if (!Layer::init()) return false;
  Panel& panel = *addModalPanel(*this, {360, 280}, {22, 20, 18, 240});
  m_titleLabel = kit::addFittedLabel(panel, "Phân quyền", kSmallTitleStyle, {180, 256}, 340);
  for (size_t i = 0; i < m_rowButtons.size(); ++i)
    m_rowButtons[i] = addPlainButton(panel, kPowerNames[i], {180, 220 - 40 * static_cast<float>(i)},
                                     {330, 34}, 14, kit::oncePerDoubleClick([this, i] {
                                       // The exclusive or flips this row's bit and keeps the
                                       // others. Running it twice for a double click would undo
                                       // the change, hence `oncePerDoubleClick`.
                                       m_power[0] ^= maskOf(kPowerIds[i]);
                                       rebuildRows();
                                     }));
  addPlainButton(panel, "Xác nhận", {104, 26}, {140, 40}, 16, [this] {
    sendApply();
    hide();
  });
  addPlainButton(panel, "Hủy", {256, 26}, {140, 40}, 16, [this] { hide(); });
  return true;
}

void ZELGuiUnoinPower::SetPower(const char* name, const uint8_t* power) {
  if (!name) return;
  // `name` must end with a null character, since the view measures it; whatever exceeds the
  // message's name field is cut off.
  m_memberName = textIn(std::string_view(name).substr(0, sizeof stUnionMemberPower::memberName));
  // Null means that the editor starts with no permission granted. The second byte has no row and
  // is sent back as it was loaded.
  m_power = power ? std::array{power[0], power[1]} : std::array<uint8_t, 2>{};
  m_titleLabel->setText("Phân quyền: " + m_memberName);
  rebuildRows();
  ZELGameGuiManager::attach(this, {WindowParent::GameScene, kZOrder});
  setVisible(true);
}

void ZELGuiUnoinPower::rebuildRows() {
  constexpr Color3B kGranted{140, 255, 140}, kDenied{220, 220, 220};
  for (size_t i = 0; i < m_rowButtons.size(); ++i) {
    const bool granted = (m_power[0] & maskOf(kPowerIds[i])) != 0;
    Label& title = *m_rowButtons[i]->title();
    title.setText(std::string(granted ? "[x] " : "[ ] ") + kPowerNames[i]);
    title.setStyle({.size = 14, .color = granted ? kGranted : kDenied, .font = kit::kPlainFont});
  }
}

void ZELGuiUnoinPower::sendApply() const {
  send(stUnionMemberPower{.memberName = fixedText<32>(m_memberName),
                          .power = {m_power[0], m_power[1]},
                          .op = stUnionMemberPower::Set});
}
