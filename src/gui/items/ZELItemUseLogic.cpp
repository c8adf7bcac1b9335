/*
 * Turns the use of an item into the request that the server expects for it. useItem bundles the
 * item, its table row and the main player into a Use and walks kRules from the top; the first rule
 * whose set holds the item's kind or base id runs its handler, and the handler's result becomes
 * useItem's own. An item that fits no rule goes out as a plain use. A point reset is the one case
 * that continues after the return: its request leaves from the callback of a message box.
 */
#include "gui/items/ZELItemUseLogic.h"

#include <algorithm>

#include "gui/ZELGameGuiManager.h"
#include "gui/hud/race/ZELGuiBikeDlg.h"
#include "gui/items/PlayerItems.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/character/ZELGuiClearPointDlg.h"
#include "model/items/ItemRequests.h"
#include "model/items/ItemUtil.h"
#include "model/items/KindSets.h"
#include "model/items/WearRules.h"
#include "model/skills/SkillLearning.h"
#include "model/skills/SkillTrees.h"
#include "protocol/Race.h"
#include "render/sound/ZELSoundManager.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// Holds references only, so it is good for the duration of one useItem call. A callback that runs
// later has to copy what it needs out of it.
struct Use {
  const _Object& item;
  const _ObjectBase& row;
  ZELMainPlayer& player;
};

bool plainUse(const Use& use) {
  sendUseItem(use.item.thisId);
  return true;
}

// Without a place nothing is sent, and the false result reaches useItem's caller as a refusal.
bool wearIn(const Use& use, uint16_t cell) {
  const std::optional<stObjectLocation> place = placeToWear(itemsWithMoves(use.item.thisId), cell);
  if (place)
    sendMoveItem(use.item.thisId, *place);
  else
    ZELGameGuiManager::showToast(kBothBoxSlotsTaken);
  return place.has_value();
}

bool useRaceTicket(const Use& use) {
  send(RaceCardRequest{.cardKind = RaceCardRequest::kTicketKind, .thisId = use.item.thisId});
  return true;
}

bool useRaceCard(const Use& use) {
  ZELGuiBikeDlg::SendBikeSkill(use.item.thisId, static_cast<int>(use.item.baseId));
  return true;
}

bool openAttributeReset(const Use& use) {
  if (ZELGuiClearPointDlg* window = windows().AddClearPointDlg()) window->setItemId(use.item.thisId);
  return true;
}

// The server confirms the reset later; the character window shows it at once.
void refundAttributePoints(ZELMainPlayer& player) {
  // Works on a copy and hands it back whole, so the player object takes over all changed values in
  // one call.
  t_MainUserData data = player.m_mainUserData;
  // Moves the points added to one attribute back to the unspent ones and returns the attribute
  // without them. With a value of 30, 12 added and 5 unspent, it returns 18 and leaves 0 added and
  // 17 unspent. The floor of 0 keeps a smaller value from wrapping around in the unsigned result.
  const auto without = [&](int value, int attribute) {
    const int added = data.addedPoints[attribute];
    data.unspentPoints = static_cast<uint16_t>(data.unspentPoints + added);
    data.addedPoints[attribute] = 0;
    return static_cast<uint16_t>(std::max(value - added, 0));
  };
  data.constitution = without(data.constitution, 0);
  data.strength = without(data.strength, 1);
  data.agility = without(data.agility, 2);
  data.intelligence = without(data.intelligence, 3);
  data.spirit = without(data.spirit, 4);
  player.setMainUserData(data);
}

constexpr IdSet kAttributeResetIds{752, 756, 760}, kSkillResetIds{753, 757, 761};

bool askForPointReset(const Use& use) {
  constexpr IdSet kBeginnerIds{752, 753};
  constexpr uint32_t kFirstVeteranLevel = 40;
  constexpr int kConfirmButton = 1;
  const uint32_t baseId = use.item.baseId;
  // The two sides must agree: beginner ids work only below level 40, the others only from 40 on.
  // Id 752 passes at level 39 and is refused at 40; id 756 is the other way round.
  if (kBeginnerIds.contains(baseId) != (use.player.level() < kFirstVeteranLevel)) {
    ZELGameGuiManager::tellPlayer("Cấp độ không phù hợp, không thể sử dụng");
    return false;
  }
  const bool attributes = kAttributeResetIds.contains(baseId);
  // The answer comes after this function has returned, so the callback captures plain values and
  // looks the main player up again.
  windows().AddMessageBox(
      attributes ? "Bạn có thật sự muốn tẩy lại điểm thuộc tính không?"
                 : "Bạn có thật sự muốn tẩy lại điểm kỹ năng không?",
      [baseId, attributes](int button) {
        if (button != kConfirmButton) return;
        // Both resets send the same body; the message id alone tells them apart.
        const bool sent = send(ResetPointsRequest{.baseId = baseId},
                               attributes ? ResetPointsRequest::kId : ResetPointsRequest::kSkillsId);
        // Nothing is refunded if the request did not go out. A skill reset changes nothing
        // locally.
        if (ZELMainPlayer* player = ZELGameScene::getMainPlayer(); sent && attributes && player)
          refundAttributePoints(*player);
      },
      "Xác nhận|1|Enter|Hủy bỏ|2|Esc", true);
  return true;
}

bool openTreasureChest(const Use& use) {
  if (windows().window<ZELGuiCowrybox>())
    ZELGameGuiManager::tellPlayer("Không thể mở hai rương báu cùng lúc!");
  else
    send(OpenTreasureBoxRequest{.baseId = use.item.baseId, .thisId = use.item.thisId});
  return true;
}

bool lightFireworks(const Use& use) {
  // Base id 1000 is effect 0, so 1003 gives effect 3. The subtraction is unsigned: an id below
  // 1000 would wrap to a huge number.
  constexpr uint32_t kIdOfEffectZero = 1000;
  send(FireworksRequest{
      .thisId = use.item.thisId, .tempId = use.player.m_tempId, .effect = use.item.baseId - kIdOfEffectZero});
  ZELItemUseLogic::showFireworks();
  return true;
}

bool useSummonToken(const Use& use) {
  // This request names the player and not the item, so the item needs a second request of its own.
  send(SummonTokenRequest{.playerId = use.player.m_mainUserData.playerId});
  sendDestroyItem(use.item.thisId);
  return true;
}

bool readSkillBook(const Use& use) {
  const uint32_t school = use.player.m_mainUserData.profession;
  const bool hasSchool = school >= 1 && school <= kSpecialSchool;
  const _SkillBase* skill = ZELTableManager::getInstance()->getSkillLevelByUpItemID(use.item.baseId);
  // A book without a skill row fits every school, and the special school fits on either side, as
  // the book's or the player's. Otherwise the two must be equal. A player whose school is outside
  // 1 to kSpecialSchool is refused whatever the book.
  const bool fits =
      !skill || skill->school == kSpecialSchool || school == kSpecialSchool || skill->school == school;
  if (hasSchool && fits) return plainUse(use);
  windows().AddMessageBox(wrongSchoolText(hasSchool ? static_cast<int>(school) : 0));
  return false;
}

enum Key { Kind, Id };
// `key` says whether `values` holds kinds or base ids.
struct Rule {
  Key key;
  IdSet values;
  bool (*apply)(const Use&);
};

// The first rule that fits decides.
constexpr Rule kRules[] = {
    {Kind, {ItemKind::WristCharm}, [](const Use& use) { return wearIn(use, EquipCell::Wrist); }},
    {Kind, {ItemKind::FingerCharm}, [](const Use& use) { return wearIn(use, EquipCell::Finger); }},
    {Id, {ItemId::RaceTicket}, useRaceTicket},
    {Id, kRaceCardIds, useRaceCard},
    {Id, {ItemId::SingleAttributeReset}, openAttributeReset},
    {Id, kAttributeResetIds | kSkillResetIds, askForPointReset},
    {Kind, {30, 31, 32}, plainUse},
    {Id, {ItemId::MakeToBox}, [](const Use& use) { return wearIn(use, EquipCell::MakeToBox); }},
    {Kind, {34, 35, 73, 128}, plainUse},
    {Id, {ItemId::TreasureChest, ItemId::TreasureChest2}, openTreasureChest},
    {Kind, {ItemKind::Fireworks}, lightFireworks},
    {Id, {ItemId::SummonToken}, useSummonToken},
    {Kind, {ItemKind::SkillBook, ItemKind::TalentBook}, readSkillBook},
};

}  // namespace

bool ZELItemUseLogic::useItem(const _Object& item) {
  const _ObjectBase* row = GetObjectBase(item.baseId);
  ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!row || !player) return false;

  const Use use{item, *row, *player};
  // Order matters where an item fits several rules: one with id 752 and kind 30 gets the reset
  // question, because that rule stands above the one for kind 30.
  for (const Rule& rule : kRules)
    if (rule.values.contains(rule.key == Kind ? +row->kind : +item.baseId)) return rule.apply(use);

  sendUseItem(item.thisId);
  // For food and potions this field of the row is the sound of their use.
  if (row->kind == ItemKind::Potion || row->kind == ItemKind::Food)
    ZELSoundManager::getInstance()->playItemSound(row->nameColour);
  return true;
}

void ZELItemUseLogic::showFireworks() {
  constexpr int kEffectZ = 9999;
  ZELGameScene::getInstance()->add(engine::Sparks::firework(), kit::screenCenter(), kEffectZ);
}
