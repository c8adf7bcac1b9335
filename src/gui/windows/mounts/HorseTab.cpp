// ZELGuiMount: the tab "Ngựa".
#include "gui/ZELGameGuiManager.h"
#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/mounts/ZELGuiMount.h"
#include "model/mounts/CompanionTexts.h"
#include "protocol/ItemRecord.h"
#include "protocol/Send.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// The order here fixes which entry of m_horse.slots belongs to which cell: buildHorsePage and
// refreshEquipSlots both go by the same index.
constexpr struct {
  uint16_t cell;  // among the worn items
  const char* caption;
  Vec2 at;
} kEquipSlots[] = {
    {35, "Bàn đạp", {196.5f, 164.9f}},   {34, "Giáp ngựa", {237.1f, 164.9f}},
    {33, "Yên ngựa", {277.7f, 164.9f}},  {32, "Roi ngựa", {318.3f, 164.9f}},
    {31, "Chân ngựa", {358.9f, 164.9f}}, {36, "Thẻ Ngựa", {358.9f, 198.6f}},
};

constexpr char kStandStill[] = "Đang di chuyển, hãy đứng yên rồi thử lại";

// The lines fill the first column from top to bottom, then the second, which gives room for 2 * 5
// = 10.
constexpr float kStatRows[] = {118.7f, 104.1f, 89.4f, 74.8f, 60.2f};
constexpr struct {
  float x, width;
} kStatColumns[] = {{62.5f, 152}, {221.7f, 174}};

}  // namespace

void ZELGuiMount::buildHorsePage() {
  Node& page = *(m_horse.node = addPage());
  m_horse.tier = addLine(page, {72.9f, 386.1f}, 95, 14.5f, kYellow);
  m_horse.timeLeft = addLine(page, {177, 386.1f}, 225, 14.5f, kYellow);
  m_horse.speedBonus = addLine(page, {72.9f, 364.2f}, 250, 14.5f, kYellow);
  m_horse.release = addPageButton(page, "Thả", {97, 202}, onRemoveHorse);
  // The handler sends a request that depends on the horse's recorded state, so a second run from a
  // double click could send the same one again.
  m_horse.follow = addPageButton(page, "Theo sau", {97, 168}, kit::oncePerDoubleClick(onFollowMaster));

  for (size_t i = 0; i < kEquipSlotCount; ++i) {
    const Vec2 at = kEquipSlots[i].at;
    page.add(Sprite::create("UI/comm/common_icon_39.png"), at, 2);
    m_horse.slots[i].caption =
        kit::addTextArea(page, kEquipSlots[i].caption, {.size = 11, .color = {225, 215, 190}, .outline = 1},
                         at, {36, 37}, Align::Center, Align::Center, 3);
    // Lies one layer above the caption and holds the item's picture; refreshEquipSlots hides the
    // caption while there is an item.
    m_horse.slots[i].widget = page.add(Panel::create({39, 39}), at, 4);
    m_horse.slots[i].widget->setAnchor({0.5f, 0.5f});
  }
  for (size_t i = 0; i < m_horse.stats.size(); ++i) {
    const auto column = kStatColumns[i / std::size(kStatRows)];
    m_horse.stats[i] = addLine(page, {column.x, kStatRows[i % std::size(kStatRows)]}, column.width);
  }
}

// Combines two sources that may disagree or be missing: the stored horse record and the mount id
// of the player. Each line below says which of them counts.
void ZELGuiMount::refreshHorseInfo() {
  const t_HorseData* horse = GetHorseData();
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  const uint32_t mountId = player ? player->mountId() : 0;
  const _NpcBase* mount = mountId != 0 ? ZELTableManager::getInstance()->getNpcBase(mountId) : nullptr;

  // The mount's id wins for the picture. With mount id 0 the record's npcId is used, and without a
  // record the 0 that remains removes the picture.
  refreshPetTypeImage(mountId == 0 && horse ? horse->npcId : mountId);
  if (horse)  // it may have been trained and renamed
    showHeading(horse->name.text(), horse->level);
  else if (mount)
    showHeading(mount->name.text(), mount->level);
  else
    showHeading("Thú cưỡi", "Bạn vẫn chưa có ngựa");

  // Without a record, the default lines are set as well, so that nothing of an earlier horse stays
  // on the page.
  const HorseInfoLines lines = horse ? horseInfoLines(*horse) : HorseInfoLines{};
  m_horse.tier->setText(lines.tier);
  m_horse.timeLeft->setText(lines.timeLeft);
  m_horse.speedBonus->setText(lines.speedBonus);
  // Following needs only the record, while releasing needs a mount id; each button can be enabled
  // without the other.
  enableButton(m_horse.follow, horse != nullptr);
  enableButton(m_horse.release, mountId != 0);
}

void ZELGuiMount::refreshStats() {
  const t_HorseData* horse = GetHorseData();
  std::vector<std::string> lines = horse ? horseStatLines(*horse) : std::vector<std::string>();
  // Brings the list to the number of labels: missing lines become empty and erase old text, and
  // extra ones are dropped instead of running past the labels.
  lines.resize(m_horse.stats.size());
  for (size_t i = 0; i < lines.size(); ++i) m_horse.stats[i]->setText(lines[i]);
}

void ZELGuiMount::refreshEquipSlots() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  for (size_t i = 0; i < kEquipSlotCount; ++i) {
    // A slot without an item may come as null or as an item with baseId 0. Both count as empty and
    // show the caption.
    const _Object* item =
        player ? player->getItemByLocation(LocationType::Worn, 0, kEquipSlots[i].cell) : nullptr;
    ZELItemTooltipBuilder::fillItemSlot(m_horse.slots[i].widget, item, true, {}, true);
    m_horse.slots[i].caption->setVisible(!item || item->baseId == 0);
  }
}

// One button both calls the horse and puts it away. Which request is sent follows from the
// recorded state, after the checks for a record, a player and standing still.
void ZELGuiMount::onFollowMaster() {
  const t_HorseData* horse = GetHorseData();
  if (!horse) return ZELGameGuiManager::tellPlayer("Chưa nhận được dữ liệu ngựa từ máy chủ");
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player) return;
  if (!player->isStandingStill()) return ZELGameGuiManager::tellPlayer(kStandStill);
  // Its record may come later than he gets off.
  const bool hasGotOff = horse->state == HorseState::Ridden && !player->m_riding;
  // A record that still says Ridden after the player got off is treated as PutAway, so the horse
  // is asked to follow instead of the player being told to dismount. The unary plus turns both
  // values into integers, which gives the two branches a common type.
  switch (hasGotOff ? +HorseState::PutAway : +horse->state) {
    case HorseState::PutAway: send(HorseFollowRequest{}); break;
    case HorseState::Following: send(HorsePutAwayRequest{}); break;
    case HorseState::Ridden: ZELGameGuiManager::tellPlayer("Đang cưỡi ngựa, hãy xuống ngựa trước"); break;
    default: break;
  }
}

void ZELGuiMount::onRemoveHorse() {
  constexpr int kConfirm = 1;
  // Runs when the box is answered, perhaps much later, so it captures nothing and looks up the
  // player and the mount again.
  const auto release = [](int button) {
    const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
    if (button != kConfirm || !player || player->m_sculpt.mount == 0) return;
    // Standing still is demanded only of a rider; a player on foot may release the horse while
    // walking.
    if (player->m_riding && !player->isStandingStill()) return ZELGameGuiManager::tellPlayer(kStandStill);
    send(ReleaseHorseRequest{.value = 1});
  };
  // The button text lists caption, number and key for each button; the number 1 must agree with
  // kConfirm.
  ZELGameGuiManager::getInstance()->AddMessageBox("Bạn có chắc chắn muốn bỏ ngựa không?", release,
                                                  "Xác nhận|1|Enter|Hủy bỏ|2|Esc");
}
