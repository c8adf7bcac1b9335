/*
 * Draws two rows of state icons, one for the player and one for the selected target, and redoes
 * both on each state event and four times a second. A pass walks the entity's states, moves the
 * icons that are still needed into a new row, creates the missing ones and removes the leftovers.
 * A second step then writes the remaining times. The target's row depends on the target frame: it
 * is emptied when the frame is hidden, nothing is selected or the player has selected himself.
 */
#include "gui/hud/ZELGuiState.h"

#include "gui/hud/HudParts.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/hud/ZELGuiTarget.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELPropertyManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Titles.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr float kIconSide = 25, kIconStep = 29;  // layout units
constexpr Vec2 kPlayerRowCorner{100, 70};        // from the upper left, in layout units
// Twenty icons at five to a line make at most four lines.
constexpr int kTargetIconsPerLine = 5, kMaxTargetIcons = 20;
constexpr float kRefreshSeconds = 0.25f;

// These states are shown only on a character whose title ends with one of their words.
constexpr std::pair<uint32_t, std::string_view> kTitleStates[] = {
    {1299, "Hoàng đế"}, {1299, "Nữ hoàng"}, {1300, "Quốc vương"}, {1300, "Nữ vương"}, {1301, "Thành chủ"}};

// These two appear only in the player's own row; `rebuildRow` leaves them out for a target.
bool isPrivateState(uint32_t state) { return state == 96 || state == 211; }

// An id can stand in the table more than once, so one mismatch doesn't decide. For state 1299 and
// a title ending in "Nữ hoàng", the first row fails and the second one fits. A state that isn't in
// the table fits everyone.
bool fitsTitle(uint32_t state, const ZELEntity& entity) {
  const std::string title = shownTitle(entity.m_userData);
  bool needsTitle = false;
  for (const auto& [id, word] : kTitleStates) {
    if (id != state) continue;
    if (title.ends_with(word)) return true;
    needsTitle = true;
  }
  return !needsTitle;
}

// 0: the state has no icon.
int32_t iconFrameOf(uint32_t state) {
  const CharacterStateBase_t* row = ZELPropertyManager::getInstance()->getCharacterState(state);
  const auto frame = static_cast<int32_t>(row ? row->skillId : 0);
  // A missing table row and a frame of -1 both come out as 0, the one value that `rebuildRow` has
  // to test.
  return frame == -1 ? 0 : frame;
}

}  // namespace

bool ZELGuiState::init() {
  if (!Layer::init()) return false;
  setName("ZELGuiState");
  whenEvent(events::kStateUpdated, [this] { onStateUpdated(); });
  tasks().every(kRefreshSeconds, "refreshTimeLabels", [this](float) { onStateUpdated(); });
  return true;
}

void ZELGuiState::onEnter() {
  Layer::onEnter();
  // Fills the player's row at once, without waiting for the first timed refresh.
  updateStateIcons();
}

void ZELGuiState::onStateUpdated() {
  updateStateIcons();
  updateTargetStateIcons();
}

void ZELGuiState::updateStateIcons() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player) return;
  const float u = ZELGuiMain::layoutScale();
  rebuildRow(m_playerRow, *player, {kPlayerRowCorner.x * u, size().height - kPlayerRowCorner.y * u}, 0, 0,
             true);
  refreshRowLabels(m_playerRow, *player);
}

float ZELGuiState::playerRowBottom() {
  // The row's corner is the icons' upper edge, so the icon side is added: 70 + 25 = 95 units below
  // the top of the screen.
  return kit::screenSize().height - (kPlayerRowCorner.y + kIconSide) * ZELGuiMain::layoutScale();
}

void ZELGuiState::updateTargetStateIcons() {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  const ZELGuiTarget* frame = scene ? scene->m_targetFrame : nullptr;
  const ZELEntity* target = frame && frame->isFrameVisible() ? scene->getSelectedTarget() : nullptr;
  if (target && target->IsMainRole()) target = nullptr;

  const uint32_t targetId = target ? target->m_tempId : 0;
  // `exchange` stores the new id and returns the old one. A change of target empties the row
  // first, so no icon passes from one entity to the next.
  if (std::exchange(m_targetId, targetId) != targetId || !target) clearRow(m_targetRow);
  if (!target) return;
  // The frame gives its anchor in world coordinates, which must be converted to this layer's own.
  rebuildRow(m_targetRow, *target, toOwn(frame->getStateRowAnchorWorld()), kTargetIconsPerLine,
             kMaxTargetIcons, false);
  refreshRowLabels(m_targetRow, *target);
}

void ZELGuiState::rebuildRow(StateRow& row, const ZELEntity& entity, Vec2 anchor, int perLine, int maxCount,
                             bool playerRow) {
  const float step = kIconStep * ZELGuiMain::layoutScale();
  StateRow shown;
  for (const uint32_t state : entity.states()) {
    // Counts the icons placed so far and not the states seen, so a skipped state leaves no gap and
    // uses up none of the limit.
    const int n = static_cast<int>(shown.size());
    if (maxCount > 0 && n >= maxCount) break;
    const int32_t frame = iconFrameOf(state);
    if (frame == 0 || !fitsTitle(state, entity) || (!playerRow && isPrivateState(state))) continue;

    // `extract` takes a reused icon out of the old row. What remains there after the loop is no
    // longer shown, and `clearRow` removes just that.
    const auto kept = row.extract(state);
    const StateIcon icon = kept ? kept.mapped() : createIcon(frame);
    const int column = perLine > 0 ? n % perLine : n, line = perLine > 0 ? n / perLine : 0;
    icon.holder->setPosition(anchor + Vec2{static_cast<float>(column), static_cast<float>(-line)} * step);
    shown.emplace(state, icon);
  }
  clearRow(row);
  row = std::move(shown);
}

ZELGuiState::StateIcon ZELGuiState::createIcon(int32_t iconFrame) {
  const float u = ZELGuiMain::layoutScale();
  const Size size{kIconSide * u, kIconSide * u};
  Panel* holder = add(Panel::create(size), {}, 1000);
  // Anchored at its upper left, to match the anchor that `rebuildRow` is given.
  holder->setAnchor({0, 1});
  holder->setName("StateIcon");
  if (Sprite* picture =
          holder->add(ZELPakManager::getInstance()->createSprite({"icons", 1, iconFrame}), centerOf(size)))
    picture->setScale(scaleToFit(picture->size(), size));

  Sprite* shade = Sprite::plain(size);
  shade->setColor({0, 0, 0});
  shade->setOpacity(140);
  Gauge* sweep = holder->add(Gauge::create(shade), centerOf(size), 1);
  sweep->setRadial();
  Label* time =
      addLabel(*holder, "", hudText(10 * u, {255, 236, 160}, 2), {size.width / 2, -u}, {0.5f, 0}, 2);
  return {holder, time, sweep};
}

void ZELGuiState::refreshRowLabels(const StateRow& row, const ZELEntity& entity) {
  for (const auto& [state, icon] : row) {
    const int remaining = entity.getStateRemainSec(state), total = entity.getStateTotalSec(state);
    // A state without a known time shows neither label nor sweep, and the division by `total`
    // below is never reached with 0.
    const bool running = remaining >= 1 && total >= 1;
    icon.time->setVisible(running);
    icon.sweep->setVisible(running);
    if (!running) continue;
    // Minutes are rounded up, so 61 seconds read "2m" and the last minute "1m".
    icon.time->setText(isTimedInMinutes(state) ? textf("%dm", (remaining + 59) / 60)
                                               : formatRemain(remaining));
    // With 10 of 40 seconds left, the sweep stands at 75 percent.
    icon.sweep->setPercent(static_cast<float>(total - remaining) * 100 / static_cast<float>(total));
  }
}

void ZELGuiState::clearRow(StateRow& row) {
  for (const auto& [state, icon] : row) icon.holder->removeFromParent();
  row.clear();
}

// Gives "45" for 45 seconds, "2:05" for 125 and "1h" for 3,700. Hours are rounded down, so "1h"
// stays until the time falls below 3,600 seconds.
std::string ZELGuiState::formatRemain(int seconds) {
  if (seconds >= 3600) return textf("%dh", seconds / 3600);
  if (seconds >= 60) return textf("%d:%02d", seconds / 60, seconds % 60);
  return std::to_string(seconds);
}
