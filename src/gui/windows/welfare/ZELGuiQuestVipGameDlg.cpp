/*
 * Builds and updates the panel that shows the VIP level, the points towards the next one and the
 * reward of the level. The manager's functions at the top open, test and hide it; closing only
 * hides, so the nodes stay for the next time. init builds the nodes once, and refresh then writes
 * the current points into them, both when the window is shown and when the user data changes while
 * it is visible. Claiming sends a request and hides the window without waiting for an answer.
 */
#include "gui/windows/welfare/ZELGuiQuestVipGameDlg.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/WindowFrame.h"
#include "model/EventNames.h"
#include "model/items/ItemUtil.h"
#include "model/welfare/WelfareRules.h"
#include "protocol/Send.h"
#include "protocol/Welfare.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// Positions and pictures are in these design units and scaled to the screen. The texts keep their size.
constexpr Size kPanelSize{1024, 562};
constexpr Rect kBar{419, 289, 222, 16};
constexpr char kNumberFont[] = "fonts/common_font_effective_02.fnt";
constexpr Color3B kMagenta{255, 0, 255}, kGold{255, 226, 140};
constexpr int kRewardIconTag = 100;
constexpr const char* kPrivileges[] = {"BUFF Tăng công thủ máu", "Tên nhân vật rực rỡ",
                                       "Thông báo khi đăng nhập", "Nhận thưởng hàng ngày",
                                       "Danh hiệu VIP vĩnh viễn"};

TextStyle outlined(float size, Color3B color) {
  return {.size = size, .color = color, .outline = 1, .outlineColor = {0, 0, 0, 200}};
}

// Side by side, centered on the node.
void layoutTextSegments(Node& line, const std::vector<Node*>& segments) {
  // Without this, each refresh would add its new labels on top of the old ones.
  line.removeChildren();
  for (Node* segment : segments) line.addChild(segment);
  engine::lineUp(segments, false, 0);
}

}  // namespace

ZELGuiQuestVipGameDlg* ZELGameGuiManager::AddQuestVipGame() {
  auto* const panel = openWindow<ZELGuiQuestVipGameDlg>({WindowParent::RunningScene, zorder::kPanel});
  // init hides the panel, so a newly opened one stays unseen until this call.
  if (panel) panel->show();
  return panel;
}

bool ZELGameGuiManager::IsQuestVipGameVisible() const {
  const auto* const panel = window<ZELGuiQuestVipGameDlg>();
  return panel && panel->isVisible();
}

void ZELGameGuiManager::CloseQuestVipGame() {
  if (auto* const panel = window<ZELGuiQuestVipGameDlg>()) panel->hide();
}

bool ZELGuiQuestVipGameDlg::init() {
  if (!Layer::init()) return false;
  hide();
  buildPanel();
  // Changes that arrive while the window is hidden can be skipped, because show refreshes anyway.
  whenEvent(events::kMainUserDataUpdated, [this] {
    if (isVisible()) refresh();
  });
  return true;
}

void ZELGuiQuestVipGameDlg::buildPanel() {
  // Positions below are design coordinates times this scale. The root sits at the panel's lower
  // left corner: at a scale of 0.5 that is 256 to the left of the screen's center and 140.5 below
  // it.
  const float s = m_panelScale = kit::scaleToScreen(kPanelSize, 0.82f);
  kit::addDimmer(*this, 140);
  m_root = add(make<Node>(), kit::screenCenter() - Vec2{kPanelSize.width, kPanelSize.height} * (s / 2), 1);
  Sprite* const background = m_root->add(Sprite::create("vip.png"), {});
  background->setAnchor({});
  background->setScale(s);
  kit::addButton(
      *m_root, {.picture = "UI/UIcommon/Close_c1.png", .name = "close"}, Vec2{990, 530} * s,
      [this] { hide(); }, 6)
      ->setScale(0.8f * s);
  m_levelLabel = m_root->add(Label::create("", {.size = 36 * s, .font = kNumberFont}), Vec2{363, 300} * s, 3);
  m_progressBar = kit::addFill(*m_root, {226, 168, 46}, {kBar.x * s, kBar.y * s, 1, kBar.height * s}, 2);
  // This is the center of the bar: 419 + 222 / 2 is 530, and 289 + 16 / 2 is 297.
  m_progressLine = m_root->add(make<Node>(), Vec2{530, 297} * s, 4);
  buildPrivilegeList();
  buildRewardPanel();
  // Comes last, because refresh writes to nodes that buildRewardPanel has to create first.
  refresh();
}

void ZELGuiQuestVipGameDlg::buildPrivilegeList() {
  // The rows start at 562 - 358 = 204 and go down by 34, so the fifth privilege stands at 68.
  float y = kPanelSize.height - 358;
  for (const char* privilege : kPrivileges) {
    kit::addFittedLabel(*m_root, "Quyền lợi:", outlined(15, kGreen), Vec2{95, y} * m_panelScale,
                        92 * m_panelScale, {0, 0.5f}, 3);
    kit::addLabel(*m_root, privilege, outlined(15, kMagenta), Vec2{190, y} * m_panelScale, {0, 0.5f}, 3);
    y -= 34;
  }
}

void ZELGuiQuestVipGameDlg::buildRewardPanel() {
  const float s = m_panelScale;
  kit::addLabel(*m_root, "PHÚC LỢI HẰNG NGÀY", outlined(17, kGold), Vec2{770, 240} * s, {0.5f, 0.5f}, 3);
  // Belongs to the progress bar rather than to the reward: it is centered over the bar, 30 above
  // the line with the points.
  m_nextLevelLine = m_root->add(make<Node>(), Vec2{530, 327} * s, 3);
  m_rewardIconFrame = m_root->add(Sprite::create("UI/UIcommon/icon_D1_06.png"), Vec2{770, 164} * s, 3);
  m_rewardIconFrame->setScale(0.83f * s);
  m_rewardNameLabel = kit::addLabel(*m_root, "", outlined(14, kGold), Vec2{770, 110} * s, {0.5f, 0.5f}, 3);
  const kit::ButtonSpec claim{.picture = "UI/UIcommon/common_Button_08_1.png",
                              .pressed = "UI/UIcommon/common_Button_08_2.png",
                              .title = "Nhận thưởng",
                              .style = {.size = 22, .color = {255, 240, 200}}};
  kit::addButton(*m_root, claim, Vec2{770, 67} * s, [this] { onClaimReward(); }, 4)->setScale(0.85f * s);
}

void ZELGuiQuestVipGameDlg::show() {
  setVisible(true);
  refresh();
}

uint32_t ZELGuiQuestVipGameDlg::currentVipPoint() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  return player ? player->m_mainUserData.vipPoints : 0;
}

void ZELGuiQuestVipGameDlg::refresh() {
  const uint32_t points = currentVipPoint(), inLevel = vipPointsInLevel(points);
  const int level = vipLevelOf(points);
  m_levelLabel->setText(std::to_string(level));
  // The cast keeps the fraction, which a division of integers would cut to 0. Half a level gives
  // 0.5 and a bar 111 design units wide.
  const float progress = static_cast<float>(inLevel) / kVipPointsPerLevel;
  m_progressBar->setSize({std::max(kBar.width * m_panelScale * progress, 1.f), kBar.height * m_panelScale});
  m_progressBar->setVisible(inLevel > 0);
  layoutTextSegments(
      *m_progressLine,
      {Label::create(textf("Điểm %u  (%u/%d)", points, inLevel, kVipPointsPerLevel), outlined(15, kWhite))});

  const TextStyle magenta = outlined(16, kMagenta);
  // Below the top level the line tells the points still missing: if a level took 100, a player
  // with 30 of them would read 70. At the top it consists of two labels, since the number has a
  // font of its own.
  if (level < kMaxVipLevel) {
    const std::string next = textf("Thăng cấp VIP%d cần %u điểm", level + 1, kVipPointsPerLevel - inLevel);
    layoutTextSegments(*m_nextLevelLine, {Label::create(next, magenta)});
  } else {
    layoutTextSegments(*m_nextLevelLine,
                       {Label::create("Cấp của bạn là Siêu VIP", magenta),
                        Label::create(std::to_string(level), {.size = 16, .font = kNumberFont})});
  }
  showReward(level);
}

void ZELGuiQuestVipGameDlg::showReward(int level) {
  // Has to happen before the early return below, or a level without a known reward would keep the
  // picture of the former one.
  m_rewardIconFrame->removeChild(kRewardIconTag);
  const _ObjectBase* const reward =
      level >= 1 ? ZELTableManager::getInstance()->getObjectBase(rewardItemIdOf(level)) : nullptr;
  // An item that the table doesn't know still gets a general text with the level; below level 1 no
  // item is looked up at all.
  m_rewardNameLabel->setText(reward       ? reward->name.text()
                             : level >= 1 ? textf("Quà VIP %d", level)
                                          : "Chưa đạt cấp VIP");
  if (!reward) return;
  // The pictures of the rewards use the icon number as their group too.
  const auto number = static_cast<int>(reward->iconFrame);
  Sprite* const icon = ZELPakManager::getInstance()->createSprite({c_szItemGrpPack, number, number});
  if (m_rewardIconFrame->add(icon, kit::centerOf(*m_rewardIconFrame), 1)) icon->setTag(kRewardIconTag);
}

void ZELGuiQuestVipGameDlg::onClaimReward() {
  send(VipRewardRequest{});
  hide();
}
