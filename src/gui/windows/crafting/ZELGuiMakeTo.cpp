/*
 * Runs the operations of a make-to box: it mirrors the items in the slots, checks the current
 * page's rules, sends the request and shows the outcome. `UpdateData` decides whether the execute
 * button works; `SendCmd` takes a snapshot, sends and starts the wait shared by all windows. The
 * wait ends through `onMakeResult`, or through `checkMakeResult`, which compares the box with the
 * snapshot. Both paths lead to `AotuUpdateUp`, which sends again while the automatic upgrade is on
 * and the rules allow it.
 */
#include "gui/windows/crafting/ZELGuiMakeTo.h"

#include <algorithm>

#include "core/Singleton.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/items/PlayerItems.h"
#include "gui/windows/bag/BagDocking.h"
#include "gui/windows/crafting/CraftEffects.h"
#include "gui/windows/shops/Deals.h"
#include "model/items/ItemRequests.h"
#include "model/items/ItemUtil.h"
#include "net/Awaited.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// The one delayed step: the check for a missing result, or the next automatic request.
constexpr char kNextStep[] = "maketo_next";
constexpr float kResultCheck = 0.5f, kAutoStarPause = 0.4f;

// A double click must not work on the result of the first click.
constexpr char kRestEnds[] = "maketo_rest";
constexpr float kRestAfterResult = 0.5f;

// Outlives the window: reopening it while the connection stalls must not let the player pay twice.
struct MakeToResult : Awaited {};
Awaited& awaitedResult() { return singleton<MakeToResult>(); }

constexpr int kEffectGroup = 31;

// By MakeToPage.
constexpr struct {
  int success, failure;
} kEffectFrames[] = {{50, 55}, {52, 55}, {51, 55}, {53, 54}};

bool isInSlot(const _Object& item, uint32_t boxId, int slot) {
  const stObjectLocation& at = item.location;
  return at.type == LocationType::MakeToBox && at.table == boxId && at.y == slot;
}

uint64_t spendableSilver() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // The first amount is widened so that the sum is made in 64 bits. Without a player the result is
  // the largest value, so missing data does not look like missing money.
  return player ? uint64_t{player->m_mainUserData.silver} + player->m_mainUserData.silver2 : UINT64_MAX;
}

}  // namespace

std::vector<ZELGuiMakeTo*> ZELGuiMakeTo::openWindows() {
  std::vector<ZELGuiMakeTo*> windows;
  if (const Node* const scene = ZELGameGuiManager::gameScene())
    for (Node* child : scene->children())
      if (auto* const window = dynamic_cast<ZELGuiMakeTo*>(child)) windows.push_back(window);
  return windows;
}

void ZELGuiMakeTo::open(const _Object& box, int boxSlotIndex) {
  // Runs before `create`, so what it closes stays closed even if no window can be made.
  deal::closeBeside(deal::UpgradeBox);
  ZELGuiMakeTo* const window = create(box, boxSlotIndex);
  if (!window) return;
  ZELGameGuiManager::attach(window);
  bag::showBeside(*window->layout());
}

void ZELGuiMakeTo::onExit() {
  // Stops the automatic upgrade but leaves the shared wait open, so a late answer still ends it.
  setAutoStar(false);
  ZELGuiDialog::onExit();
}

void ZELGuiMakeTo::selectPage(MakeToPage page) {
  m_page = page;
  setAutoStar(false);
  refreshTabVisibility();
  UpdateData(true);
}

// ---- The slots

void ZELGuiMakeTo::InitTableInfo(const _Object& box, int boxSlotIndex) {
  m_boxThisId = box.thisId;
  m_boxSlotIndex = static_cast<uint8_t>(boxSlotIndex);
  // Remembered for `hasUsesLeft`: a box opened with `dur` 0 stays unusable here even if the owned
  // item shows another value later.
  m_openedUsedUp = box.dur == 0;
  RefreshTableInfo();
  if (!awaitedResult().isOpen()) return;
  // A request from an earlier window is still unanswered. In a new window `m_boxShowsResult` is
  // false, so changes in the box don't end this wait early.
  m_beforeRequest = snapshot();
  watchForResult();
}

void ZELGuiMakeTo::FlashItemData() {
  m_items.clear();
  // The slots form the outer loop, which gives `m_items` its order. Refilling it invalidates
  // pointers from `firstInSlot`.
  for (int slot = 0; slot < kBoxSlotCount; ++slot)
    for (const auto& [id, item] : ownedItems())
      if (isInSlot(item, m_boxThisId, slot)) m_items.push_back(item);
}

const _Object* ZELGuiMakeTo::firstInSlot(int slot) const {
  const auto found =
      std::ranges::find_if(m_items, [slot](const _Object& item) { return item.location.y == slot; });
  return found == m_items.end() ? nullptr : &*found;
}

int ZELGuiMakeTo::GetItemCount() {
  FlashItemData();
  return static_cast<int>(m_items.size());
}

void ZELGuiMakeTo::RefreshTableInfo() {
  FlashItemData();
  for (int slot = 0; slot < kBoxSlotCount; ++slot) displayItemInSlot(slot, firstInSlot(slot));
}

void ZELGuiMakeTo::TransferItemIn(const _Object& item) {
  if (!isConnected()) return;
  const ItemStore items = itemsWithMoves(item.thisId);
  // Free slots are looked up in `itemsWithMoves`, not in `m_items`, which mirrors `ownedItems`
  // alone. Nothing is drawn here; the slots change at the next refresh.
  const std::optional<int> slot = slotForItem(m_page, item.baseId, [&](int at) {
    return std::ranges::none_of(items,
                                [&](const auto& entry) { return isInSlot(entry.second, m_boxThisId, at); });
  });
  if (!slot) return ZELGameGuiManager::showToast("Ô chế tạo đã đầy!");
  sendMoveItem(item.thisId, {LocationType::MakeToBox, m_boxThisId, 0, static_cast<uint16_t>(*slot)});
}

// ---- Checks

bool ZELGuiMakeTo::hasUsesLeft() const {
  const _Object* const box = findItem(ownedItems(), m_boxThisId);
  return !m_openedUsedUp && box && box->dur != 0;
}

bool ZELGuiMakeTo::CheckMoney(int amount) const {
  // Zero and negative amounts must pass before the cast, which would turn -1 into a huge price.
  return amount <= 0 || spendableSilver() >= static_cast<uint64_t>(amount);
}

void ZELGuiMakeTo::SetContext(const std::string& text, bool show) {
  if (show) m_hintLabel->setText(text);
}

void ZELGuiMakeTo::showRate(int percent) { m_rateLabel->setText(textf("Tỷ lệ thành công %d%%", percent)); }

void ZELGuiMakeTo::InitData() {
  m_costLabel->setText("0");
  m_rateLabel->setText("");
  switch (m_page) {
    case MakeToPage::Change: return InitChange();
    case MakeToPage::Up: return InitUp();
    case MakeToPage::KaChange: return InitKaChange();
    case MakeToPage::KaMake: return InitKaMake();
  }
}

void ZELGuiMakeTo::InitChange() {
  showRate(composePercent(m_composeFactor));
  m_hintLabel->setText("");
}

void ZELGuiMakeTo::InitUp() {
  m_hintLabel->setText("Trang bị đơn lẻ kết hợp với Đá nâng cấp tương ứng có thể nâng cấp!");
}

void ZELGuiMakeTo::InitKaChange() {
  m_hintLabel->setText("Trang bị có lỗ trống có thể khảm Hồn Phách Thạch!");
}

void ZELGuiMakeTo::InitKaMake() {
  m_hintLabel->setText(
      "Sử dụng Linh Hồn Bảo Thạch cho trang bị có thể thực hiện liên kết với linh hồn bản thân!");
}

bool ZELGuiMakeTo::UpdateData(bool show) {
  const bool usable = hasUsesLeft();
  if (m_factorButton) m_factorButton->setEnabled(usable);
  // The page's default texts come first; the verdict below replaces just the ones it has a value
  // for.
  InitData();
  if (!usable) {
    m_rateLabel->setText("");
    SetContext("Số lần sử dụng đã hết, không thể tiếp tục sử dụng!", true);
    m_allowed = false;
    refreshExecuteButton();
    return false;
  }

  FlashItemData();
  UpgradeOffer offer{m_items, GetObjectBase, spendableSilver(), m_composeFactor};
  // The target limits the automatic upgrade alone; by hand the offer carries none.
  if (m_autoStarOn) offer.autoStarTarget = m_autoStarTarget;
  const UpgradeVerdict verdict = checkUpgrade(m_page, offer);
  if (verdict.cost) m_costLabel->setText(std::to_string(*verdict.cost));
  if (verdict.percent) showRate(*verdict.percent);
  if (!verdict.refusal.empty()) SetContext(verdict.refusal, true);
  if (verdict.toastRefusal && show) ZELGameGuiManager::showToast(verdict.refusal);
  m_allowed = verdict.allowed;
  refreshExecuteButton();
  return verdict.allowed;
}

void ZELGuiMakeTo::refreshExecuteButton() {
  // Three things block the key: the rules, the short rest after a result, and an open wait. A
  // change to one of them has to be followed by this call.
  m_executeButton->setEnabled(m_allowed && !tasks().pending(kRestEnds) && !awaitedResult().isOpen());
}

// ---- Request and outcome

BoxSnapshot ZELGuiMakeTo::snapshot() {
  FlashItemData();
  BoxSnapshot box{.itemCount = m_items.size()};
  if (const _Object* const first = firstInSlot(0)) box.first = *first;
  // Units count the stacks' contents: a stack of 20 and two single items are 3 items but 22 units,
  // so using one piece of a stack shows up.
  for (const _Object& item : m_items) box.units += item.count;
  return box;
}

void ZELGuiMakeTo::SendCmd() {
  // Must be taken before sending, as it is the state the outcome is compared with.
  m_beforeRequest = snapshot();
  m_boxShowsResult = recentMoves().empty();
  if (!sendRequest()) return ZELGameGuiManager::showToast("Chưa kết nối máy chủ!");
  awaitedResult().start();
  refreshExecuteButton();
  watchForResult();
}

bool ZELGuiMakeTo::sendRequest() const {
  switch (m_page) {
    case MakeToPage::Change:
      return send(ComposeRequest{.factor = static_cast<uint8_t>(m_composeFactor), .boxSlot = m_boxSlotIndex});
    case MakeToPage::Up: return send(StarUpRequest{.boxSlot = m_boxSlotIndex});
    case MakeToPage::KaChange: return send(SoulInlayRequest{.boxSlot = m_boxSlotIndex});
    case MakeToPage::KaMake: return send(SoulLockRequest{.boxSlot = m_boxSlotIndex});
  }
  return false;
}

void ZELGuiMakeTo::onMakeResult(const stResponsePropertyUserCmd& response) {
  // The wait must end first: `Response` refreshes the execute button, which stays disabled while
  // it is open.
  awaitedResult().stop();
  for (ZELGuiMakeTo* const window : openWindows()) window->Response(&response);
}

void ZELGuiMakeTo::tellThingsInside() {
  ZELGameGuiManager::tellPlayer("Vật phẩm vẫn còn trong Nguyệt Quang Bảo Hạp.");
}

void ZELGuiMakeTo::restAfterResult() {
  tasks().after(kRestAfterResult, kRestEnds, [this] { refreshExecuteButton(); });
  refreshExecuteButton();
}

void ZELGuiMakeTo::Response(const stResponsePropertyUserCmd* response) {
  restAfterResult();
  RefreshTableInfo();
  UpdateData(false);
  if (response) playMakeEffect(response->result == MakeResult::Success);
  if (hasUsesLeft()) InitData();
  // Shares its name with the pending result check, since one next step is planned at a time. The
  // automatic request does not go through the button, so it may follow after 0.4 s although the
  // button rests for 0.5 s.
  tasks().after(kAutoStarPause, kNextStep, [this] { AotuUpdateUp(); });
}

void ZELGuiMakeTo::watchForResult() {
  tasks().after(kResultCheck, kNextStep, [this] { checkMakeResult(); });
}

// For servers that send no result: each attempt uses something up.
void ZELGuiMakeTo::checkMakeResult() {
  const BoxSnapshot box = snapshot();
  const bool success = looksSuccessful(m_page, m_beforeRequest, box);
  // A failed attempt shows as lost units, say 3 before and 2 after.
  const bool isDone = success || box.units < m_beforeRequest.units;
  // While the wait is open, a change counts only if no moves were under way at sending; otherwise
  // it might come from such a move, and the check repeats every 0.5 s. Once the wait is over, the
  // comparison alone decides.
  if (awaitedResult().isOpen() && !(isDone && m_boxShowsResult)) return watchForResult();
  awaitedResult().stop();
  if (isDone) {
    restAfterResult();
    playMakeEffect(success);
    AotuUpdateUp();
  } else {
    setAutoStar(false);
    UpdateData(false);
    ZELGameGuiManager::showToast("Máy chủ không trả lời, vật phẩm trong bảo hạp vẫn như cũ.");
  }
}

void ZELGuiMakeTo::playMakeEffect(bool success) {
  // The page's number is the index, unchecked, so a new page needs its own entry at the matching
  // place.
  const auto& frames = kEffectFrames[static_cast<int>(m_page)];
  playEffectOnce(*layout(), kEffectGroup, success ? frames.success : frames.failure);
}

// ---- The automatic star upgrade

void ZELGuiMakeTo::setAutoStar(bool on) {
  m_autoStarOn = on;
  if (m_autoButton) m_autoButton->title()->setText(on ? "Dừng tăng sao" : "Tự động tăng sao");
  // Switching on makes the first attempt at once. Switching off cancels no task; `AotuUpdateUp`
  // finds the flag cleared and returns.
  if (on) AotuUpdateUp();
}

void ZELGuiMakeTo::AotuUpdateUp() {
  if (!m_autoStarOn || awaitedResult().isOpen()) return;
  if (UpdateData(true)) return SendCmd();
  // Copied because the second `UpdateData` rewrites the label, this time without the star target.
  // If the text then differs, as when just the target was reached, the reason is no longer visible
  // and goes into a toast.
  const std::string refusal = m_hintLabel->text();
  setAutoStar(false);
  UpdateData(false);  // by hand, he may go on beyond the chosen number of stars
  if (m_hintLabel->text() != refusal) ZELGameGuiManager::showToast(refusal);
}
