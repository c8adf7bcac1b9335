/*
 * Shows the player short messages by three routes: system lines in the mini chat, a task message
 * for a new level, and warnings through warn(). Each kind of warning keeps its own last time in
 * one shared record, so one kind never holds back another. noRouteText() shows nothing itself and
 * only picks the text for its caller.
 */
#include "scene/entities/PlayerNotices.h"

#include <optional>

#include "core/Singleton.h"
#include "gui/ZELGameGuiManager.h"
#include "protocol/Chat.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr uint32_t kGeneralLine = 1, kGainLine = 12;  // kinds of system lines
constexpr char kStallCantWalk[] = "Không thể di chuyển khi đang bày bán";

// An empty time means that the warning hasn't been shown yet, so the first one passes at once.
struct WarningTimes {
  std::optional<int64_t> weapon, mana, horse, stall, walkingStall, target;
};

// A suppressed call leaves the time alone, so constant asking still gets a warning through: shown
// at 0 ms, suppressed at 1600, shown again at 1601. The absolute difference keeps a clock that
// jumps far back from silencing it for long.
void warn(std::optional<int64_t>& lastShownMs, const std::string& text) {
  constexpr int64_t kPauseMs = 1600;
  const int64_t now = entityClockMs();
  if (lastShownMs && std::abs(now - *lastShownMs) <= kPauseMs) return;
  lastShownMs = now;
  ZELGameGuiManager::tellPlayer(text);
}

void addSystemLine(uint32_t kind, const std::string& text) {
  if (ZELGameGuiManager* windows = ZELGameGuiManager::existingInstance())
    windows->addMiniChatMessageOnly(ChatType::System, kind, text);
}

}  // namespace

void noticeItemReceived(const std::string& itemName) {
  addSystemLine(kGainLine, "Bạn nhận được vật phẩm " + itemName);
}

void noticeLevelUp(unsigned level) {
  constexpr unsigned kGold = 0xFFFFDC00;
  const std::string text = textf("Chúc mừng bạn đã thăng lên cấp %u!", level);
  addSystemLine(kGeneralLine, text);
  ZELGameGuiManager::AddClientTaskMessage(text, kGold);
}

void noticeSkillRefusal(const char* text) { addSystemLine(kGeneralLine, text); }

void warnWrongWeapon() {
  warn(singleton<WarningTimes>().weapon, "Không có vũ khí tương ứng, không thể thi triển kỹ năng!");
}

void warnForbiddenTarget(const std::string& pkMode) {
  warn(singleton<WarningTimes>().target,
       "Bạn đang ở chế độ " + pkMode + ", không thể tấn công người chơi này!");
}

void warnNoMana() { warn(singleton<WarningTimes>().mana, "Không đủ nội lực."); }

void warnNoWarHorse() {
  warn(singleton<WarningTimes>().horse, "Thú cưỡi của bạn không phải chiến mã, không thể chiến đấu!");
}

void warnOpenStall() { warn(singleton<WarningTimes>().stall, "Không thể công kích khi đang bày bán"); }
void warnStallCantWalk() { warn(singleton<WarningTimes>().walkingStall, kStallCantWalk); }

std::string noRouteText(const std::string& text) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  return player && player->m_shopOpen ? kStallCantWalk : text;
}
