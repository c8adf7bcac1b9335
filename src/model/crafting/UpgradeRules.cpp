/*
 * Judges whether the items in the box fit the operation of the current page, and gives the reason
 * for a refusal, the cost and the chance as far as they are known. checkUpgrade picks one of four
 * checks by page, and each stops at the first broken rule. The rows, the silver and the compose
 * factor come in with the offer, and nothing is kept between calls. The remaining functions choose
 * a slot for an item and guess from two snapshots whether an operation worked.
 */
#include "model/crafting/UpgradeRules.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "model/crafting/Modify.h"
#include "model/items/IdSet.h"
#include "res/tables/GameTables.h"

namespace {

constexpr uint32_t kPlainStarStone = 681;
constexpr IdSet kSureStones{{ItemId::FirstStarStone, ItemId::LastStarStone}};
constexpr IdSet kSoulStones{ItemId::SoulGem, {ItemId::ArmorGem, ItemId::JewelryGem}};
constexpr IdSet kAmulets{{18001, 18025}};
constexpr IdSet kStones = kSureStones | kSoulStones |
                          IdSet{ItemId::FixingStone, kPlainStarStone, ItemId::LockStone,
                                ItemId::FineStarStone, ItemId::PerfectStarStone};
constexpr int kMaxAmuletLevel = 200;
constexpr int64_t kStarUpCost = 5000, kLockCost = 200, kFirstInlayCost = 500;

UpgradeVerdict refused(std::string text) { return {.refusal = std::move(text)}; }

UpgradeVerdict priced(const UpgradeOffer& offer, int64_t cost, const char* tooPoor) {
  // The sign is tested first, because the cast would turn a negative cost into a huge one. The
  // cost is reported even when the silver falls short.
  const bool affordable = cost <= 0 || offer.silver >= static_cast<uint64_t>(cost);
  return {.allowed = affordable, .refusal = affordable ? "" : tooPoor, .cost = cost};
}

UpgradeVerdict UpdateChange(const UpgradeOffer& offer) {
  const _Object& first = offer.items.front();
  int64_t total = 0;
  for (const _Object& item : offer.items) {
    if (item.baseId != first.baseId || item.upgradeLevel != first.upgradeLevel)
      return refused("Vật phẩm cùng loại và cùng cấp mới có thể hợp thành!");
    total += item.count;
  }
  // Units count here, not stacks: with factor 4, stacks of 3 and 5 make 8 units and 2 results. The
  // factor must not be 0.
  if (total % offer.composeFactor != 0)
    return refused("Số lượng nguyên liệu phải là bội số của hệ số hợp thành mới có thể hợp thành!");
  const _ObjectBase* const row = offer.findRow(first.baseId);
  // An item at its highest level still passes if its row names a next item. An item without a row
  // passes too and costs 0.
  if (row && row->composeMaxLevel <= first.upgradeLevel && row->composeNext == 0)
    return refused("Nguyên liệu hiện tại đã đạt cấp tối đa, không thể hợp thành thêm!");
  const int64_t results = std::min<int64_t>(total / offer.composeFactor, INT32_MAX);
  return priced(offer, row ? row->price2 * results : 0, "Bạc không đủ, không thể hợp thành!");
}

struct StarStones {  // stacks, not units
  int plain = 0, fine = 0, perfect = 0, sure = 0;
};

// `extraStones` counts the stacks beyond the first. It can be -1 when only sure stones are there,
// but UpdateUp then reports 100 percent without reading it.
struct StoneRule {
  bool satisfied;
  int extraStones;
  const char* refusal;
};

StoneRule stoneRuleFor(const _Object& gear, const StarStones& stones) {
  const bool blessed = gear.kindFlags & ItemQuality::Purple;
  // The order of the cases matters. Below level 40 an amulet follows the same rule as other
  // equipment; from 40 on, a blessed amulet falls under the amulet rule, which sure stones don't
  // satisfy.
  if (gear.needLevel < kFirstHighGearLevel)
    return {stones.plain > 0, stones.plain - 1,
            blessed ? "Trang bị Thần Thánh Chúc Phúc dưới cấp 40 cần Đá nâng cấp để nâng cấp!"
                    : "Trang bị dưới cấp 40 cần Đá nâng cấp để nâng cấp!"};
  if (kAmulets.contains(gear.baseId))
    return {stones.perfect > 0, 0, "Hộ thân phù từ cấp 60 trở lên cần Đá nâng cấp vô khuyết để nâng cấp!"};
  if (blessed)
    return {stones.perfect + stones.sure > 0, stones.perfect - 1,
            "Trang bị Thần Thánh Chúc Phúc từ cấp 40 trở lên cần Đá nâng cấp vô khuyết để nâng cấp!"};
  return {stones.fine + stones.sure > 0, stones.fine + stones.perfect - 1,
          "Trang bị từ cấp 40 trở lên cần Đá nâng cấp tinh xảo để nâng cấp!"};
}

// Null means that the level allows the upgrade. An automatic target of 10 stops equipment and
// amulets alike at 10 stars, while a target of 15 lets an amulet go on to 200.
const char* levelRefusal(const _Object& gear, std::optional<int> autoStarTarget) {
  const bool isAmulet = kAmulets.contains(gear.baseId);
  // The highest target is no limit for an amulet, which can have more stars.
  if (autoStarTarget && *autoStarTarget <= gear.upgradeLevel && !(isAmulet && *autoStarTarget == kMaxStars))
    return "Sao hiện tại đã đạt mức tự động tăng sao!";
  if (isAmulet)
    return gear.upgradeLevel == kMaxAmuletLevel ? "Cấp độ Hộ thân phù đã tối đa, không thể nâng cấp thêm!"
                                                : nullptr;
  return gear.upgradeLevel == kMaxStars ? "Cấp độ hiện tại đã tối đa, không thể nâng cấp thêm!" : nullptr;
}

UpgradeVerdict UpdateUp(const UpgradeOffer& offer) {
  std::vector<const _Object*> gear;
  StarStones stones;
  for (const _Object& item : offer.items) {
    const _ObjectBase* const row = offer.findRow(item.baseId);
    if (row && row->starUpgradable != 0 && item.upgradeLevel <= kMaxAmuletLevel) {
      gear.push_back(&item);
    } else if (item.baseId == kPlainStarStone) {
      ++stones.plain;
    } else if (item.baseId == ItemId::FineStarStone) {
      ++stones.fine;
    } else if (item.baseId == ItemId::PerfectStarStone) {
      ++stones.perfect;
    } else if (kSureStones.contains(item.baseId)) {
      ++stones.sure;
    } else {
      return refused("Tồn tại đạo cụ không phải loại nâng cấp!");
    }
  }
  // The equipment is a class itself, so only one kind of stone can lie beside it: one item with
  // fine and perfect stones already makes 3.
  const int classes =
      !gear.empty() + (stones.plain > 0) + (stones.fine > 0) + (stones.perfect > 0) + (stones.sure > 0);
  if (classes >= 3) return refused("Tồn tại nhiều loại đá quý!");
  if (gear.size() != 1)
    return refused("Trang bị đơn lẻ và ít nhất một viên Đá nâng cấp mới có thể nâng cấp!");
  const StoneRule rule = stoneRuleFor(*gear[0], stones);
  if (!rule.satisfied) return refused(rule.refusal);
  if (const char* const refusal = levelRefusal(*gear[0], offer.autoStarTarget)) return refused(refusal);
  UpgradeVerdict verdict{.allowed = true, .cost = kStarUpCost};
  if (offer.autoStarTarget)  // by hand, the server decides; but the automatic upgrade has to end
    verdict = priced(offer, kStarUpCost, "Bạc không đủ, không thể nâng cấp!");
  // One stack of fine stones gives 50 and three give 70, because each stack beyond the first adds
  // 10. From level 40 on, an amulet stays at 50 however many stacks there are.
  verdict.percent = stones.sure > 0 ? 100 : 50 + std::min(10 * rule.extraStones, 50);
  return verdict;
}

UpgradeVerdict UpdateKaChange(const UpgradeOffer& offer) {
  std::vector<const _Object*> gear, fixingStones;
  int soulStones = 0;
  for (const _Object& item : offer.items) {
    if (item.baseId == ItemId::FixingStone) {
      fixingStones.push_back(&item);
    } else if (countSockets(item).open > 0) {
      gear.push_back(&item);
    } else if (kSoulStones.contains(item.baseId)) {
      ++soulStones;
    } else {
      return refused("Tồn tại đạo cụ không phải loại khảm nạm!");
    }
  }
  if (gear.size() != 1 || soulStones != 1 || fixingStones.size() != 1)
    return refused(
        "Xin lỗi, trang bị có lỗ đơn lẻ kết hợp với một viên Hồn Phách Thạch và một viên Định Hồn Thạch mới "
        "có thể khảm nạm!");
  const int filled = countSockets(*gear[0]).filled;  // at most 5, because one socket is open
  // The stone's level counts from 0 and the text from 1: two filled sockets take a stone with
  // upgradeLevel 2, shown as level 3.
  if (fixingStones[0]->upgradeLevel != filled)
    return refused(
        engine::textf("Xin lỗi, khảm nạm trang bị này cần một viên [Định Hồn Thạch Cấp %d]!", filled + 1));
  // The price doubles with each filled socket: 500 for the first gem, 4000 when three are already
  // in.
  UpgradeVerdict verdict =
      priced(offer, kFirstInlayCost << filled, "Xin lỗi, bạn không đủ Bạc, không thể khảm nạm!");
  verdict.toastRefusal = !verdict.allowed;
  return verdict;
}

UpgradeVerdict UpdateKaMake(const UpgradeOffer& offer) {
  std::vector<const _Object*> gear;
  int stones = 0;
  for (const _Object& item : offer.items) {
    if (item.baseId == ItemId::LockStone) {
      ++stones;
    } else if (offer.findRow(item.baseId)) {
      gear.push_back(&item);
    } else {
      return refused("Xin lỗi, vật phẩm không phải trang bị không thể thực hiện liên kết linh hồn!");
    }
  }
  if (gear.size() != 1 || stones != 1)
    return refused("Phải đặt một trang bị và một viên Linh Hồn Bảo Thạch để liên kết linh hồn!");
  if (gear[0]->locked) return refused("Trang bị đã liên kết không thể liên kết lại!");
  UpgradeVerdict verdict = priced(offer, kLockCost, "Xin lỗi, bạn không đủ Bạc, không thể liên kết!");
  verdict.percent = 100;
  return verdict;
}

// Compares socket by socket, so a gem that replaces another counts as new and a removed one
// doesn't. Without an earlier item, every gem counts.
bool hasNewGem(const _Object& item, const std::optional<_Object>& before) {
  for (int i = 0; i < _Object::kGems; ++i)
    if (item.gems[i] != 0 && item.gems[i] != _Object::kOpenSocket &&
        (!before || item.gems[i] != before->gems[i]))
      return true;
  return false;
}

}  // namespace

UpgradeVerdict checkUpgrade(MakeToPage page, const UpgradeOffer& offer) {
  if (offer.items.empty()) return {};
  switch (page) {
    case MakeToPage::Change: return UpdateChange(offer);
    case MakeToPage::Up: return UpdateUp(offer);
    case MakeToPage::KaChange: return UpdateKaChange(offer);
    case MakeToPage::KaMake: return UpdateKaMake(offer);
  }
  return {};
}

// 3, 4 and 5 items give 50, 75 and 100 percent.
int composePercent(int factor) { return 25 * (factor - 1); }

int nextComposeFactor(int factor) { return factor == 5 ? 3 : factor + 1; }

bool isUpgradeStone(uint32_t baseId) { return kStones.contains(baseId); }

std::optional<int> slotForItem(MakeToPage page, uint32_t baseId, const std::function<bool(int)>& isEmpty) {
  // When composing, stones are material like anything else and may take slot 0 as well.
  for (int slot = page != MakeToPage::Change && isUpgradeStone(baseId) ? 1 : 0; slot < kBoxSlotCount; ++slot)
    if (isEmpty(slot)) return slot;
  return {};
}

bool looksSuccessful(MakeToPage page, const BoxSnapshot& before, const BoxSnapshot& after) {
  if (!after.first) return false;
  const int oldLevel = before.first ? before.first->upgradeLevel : -1;
  if (page == MakeToPage::Up) return after.first->upgradeLevel > oldLevel;
  // A drop in the number of items counts too, even if no new gem shows.
  if (page == MakeToPage::KaChange)
    return hasNewGem(*after.first, before.first) || after.itemCount < before.itemCount;
  // Only the state afterwards is looked at. UpdateKaMake refuses an item that is locked already,
  // so a lock seen now is taken as new.
  if (page == MakeToPage::KaMake) return after.first->locked;
  return after.first->upgradeLevel != oldLevel ||
         (before.first && after.first->baseId != before.first->baseId);
}
