/*
 * Decides which stacks may merge, how the main bag is sorted, and what the player is told before
 * an item is sold or thrown away. isStackable, fitsOnStack and canMergeStacks build on one
 * another, and planMerges tests its pairs with the last of them. The two planning functions only
 * read the store and return what is to be moved. In the sale functions that return text, null
 * means that there is no objection or question.
 */
#include "model/items/BagRules.h"

#include <algorithm>

#include "model/items/IdSet.h"
#include "model/items/ItemUtil.h"

namespace {

constexpr uint16_t kValuableQualities = ItemQuality::Gold | ItemQuality::Holy | ItemQuality::Purple;

bool haveSameAttributes(const _Object& a, const _Object& b) {
  for (int i = 0; i < _Object::kAttributes; ++i)
    if (a.attrs[i] != b.attrs[i] || a.attrs2[i] != b.attrs2[i]) return false;
  return a.upgradeLevel == b.upgradeLevel && a.kindFlags == b.kindFlags && a.locked == b.locked;
}

float worthForArranging(const _Object& item, const _ObjectBase* row) {
  constexpr int kDurabilityStep = 25;
  if (!row) return 0;
  const auto price = static_cast<float>(static_cast<uint32_t>(row->price));
  // Avoids a division by zero below; such an item is worth its full price.
  if (item.maxDur == 0) return price;
  // Durability is rounded down to a multiple of 25, so wear within a step doesn't change the
  // order: 60 of 100 at a price of 1000 is worth 500. Arrows would keep the exact 600.
  const int left = row->kind == ItemKind::Arrows ? item.dur : item.dur / kDurabilityStep * kDurabilityStep;
  return static_cast<float>(left) / item.maxDur * price;
}

bool isGearAbove(const _Object& item, uint32_t kind, int stars) {
  return IsEquipItem(kind) != EquipCell::None && item.upgradeLevel > stars;
}

}  // namespace

uint32_t maxStackCount(const _Object& item) {
  const _ObjectBase* row = GetObjectBase(item.baseId);
  return row ? row->maxCount : 1;
}

bool isStackable(const _Object& item) {
  const _ObjectBase* row = GetObjectBase(item.baseId);
  return row && row->maxCount >= 2 && row->kind != ItemKind::Arrows && row->kind != ItemKind::Silver;
}

bool fitsOnStack(const _Object& source, const _Object& target) {
  // A full target is refused here, which lets the callers subtract its count from the maximum
  // without wrapping. An empty source is refused as well, so planMerges makes no moves of 0 units
  // from stacks it has used up.
  return source.thisId != target.thisId && source.baseId == target.baseId && isStackable(target) &&
         target.count < maxStackCount(target) && source.count != 0 && haveSameAttributes(source, target);
}

bool canMergeStacks(const _Object& source, const _Object& target) {
  return source.location.isInBag() && target.location.isInBag() && fitsOnStack(source, target);
}

const _Object* findStackFor(const ItemStore& items, const _Object& source,
                            const std::function<bool(const _Object&)>& isThere) {
  // The whole source has to fit: 30 units don't go onto a stack of 80 with a maximum of 100,
  // though planMerges would move 20 of them.
  for (const auto& [id, stack] : items)
    if (isThere(stack) && fitsOnStack(source, stack) && source.count <= maxStackCount(stack) - stack.count)
      return &stack;
  return nullptr;
}

bool hasMergePartner(const ItemStore& items, const _Object& target) {
  return std::ranges::any_of(items, [&](const auto& entry) { return canMergeStacks(entry.second, target); });
}

std::vector<StackMove> planMerges(const ItemStore& items, uint32_t baseId) {
  std::vector<_Object> stacks;
  for (const auto& [id, item] : items)
    if (item.baseId == baseId && item.location.isInBag() && isStackable(item)) stacks.push_back(item);
  // Large stacks are filled from small ones. With a maximum of 100, stacks of 90, 60 and 30 give
  // two moves: 10 from the last onto the first, then its other 20 onto the second, which leaves
  // 100 and 80.
  std::ranges::stable_sort(stacks, [](const _Object& a, const _Object& b) { return a.count > b.count; });

  // Every target starts again at the smallest stack, so a stack that fits no other (a locked one, say)
  // doesn't keep the rest from merging.
  std::vector<StackMove> moves;
  for (size_t first = 0; first < stacks.size(); ++first) {
    _Object& target = stacks[first];
    if (target.count == 0) continue;  // already moved away
    for (size_t last = stacks.size() - 1; last > first; --last) {
      _Object& source = stacks[last];
      if (!canMergeStacks(source, target)) continue;
      const uint32_t moved = std::min(uint32_t{source.count}, maxStackCount(target) - target.count);
      moves.push_back({source.thisId, moved, target.location});
      // Later moves are worked out from these new counts, so the list has to be carried out in its
      // order.
      source.count -= moved;
      target.count += moved;
    }
  }
  return moves;
}

std::optional<BagArrangeRequest> planArrangement(const ItemStore& items) {
  struct Entry {
    uint32_t thisId;
    bool isGear;
    float worth;
  };
  std::vector<Entry> entries;
  for (const auto& [id, item] : items) {
    if (item.location.type != LocationType::Bag || item.location.table != 0) continue;
    const _ObjectBase* row = GetObjectBase(item.baseId);
    if (row && row->kind == ItemKind::Silver) continue;
    entries.push_back({item.thisId, row && IsEquipItem(row->kind), worthForArranging(item, row)});
  }
  if (entries.empty()) return std::nullopt;
  // Equipment comes first whatever its worth, and within each group the higher worth does. Equal
  // entries keep the order of the store.
  std::ranges::stable_sort(entries, [](const Entry& a, const Entry& b) {
    return a.isGear != b.isGear ? a.isGear : a.worth > b.worth;
  });

  BagArrangeRequest request{};
  // The entries are sorted by now, so if there are too many, those at the end of the order are
  // left out and get no place.
  const int count = static_cast<int>(std::min<size_t>(entries.size(), BagArrangeRequest::kMaxItems));
  request.count = count;
  for (int i = 0; i < count; ++i) {
    request.thisIds[i] = entries[i].thisId;
    request.places[i] = mainBagLocation({i % kMainBagGrid.columns, i / kMainBagGrid.columns});
  }
  return request;
}

bool isSubBagItem(const _Object& item, const _ObjectBase* row) {
  if (item.location.isWorn() && item.location.y == EquipCell::SubBag) return true;
  return row && (row->equipSlot == EquipCell::SubBag || row->kind == ItemKind::LargeSubBag ||
                 row->kind == ItemKind::SubBag);
}

const char* saleRefusal(const ItemStore& items, const _Object& item, const _ObjectBase* row) {
  if (row && row->kind == ItemKind::UnsellableQuest) return "Vật phẩm nhiệm vụ không thể bán!";
  if (!isSubBagItem(item, row)) return nullptr;
  if (item.location.isWorn()) return "Túi hành trang đang mang trên người không thể bán!";
  if (item.location.type != LocationType::Bag || item.location.table != 0)
    return "Túi hành trang phải nằm trong hành trang chính mới có thể bán!";
  if (item.thisId != 0 && containerHoldsItems(items, item.thisId))
    return "Túi hành trang đang chứa vật phẩm, không thể bán!";
  return nullptr;
}

bool isPrecious(const _Object& item, uint32_t kind) {
  constexpr IdSet kAlways{27, 37, 46, 52, 53, 59};
  // The limits are exclusive: a material counts from level 3, equipment from 9 stars.
  // needsSaleConfirm has its own list of kinds, so a change here doesn't reach the sale.
  return (kind == ItemKind::Material && item.upgradeLevel > 2) || (item.kindFlags & kValuableQualities) ||
         isGearAbove(item, kind, 8) || kAlways.contains(kind);
}

bool needsSaleConfirm(const _Object& item, uint32_t kind) {
  constexpr IdSet kAlways{{14, 17}, 59, 60};
  constexpr uint32_t kLeveledKind = 2;
  return item.locked == 1 || (item.kindFlags & kValuableQualities) || isGearAbove(item, kind, 8) ||
         (kind == kLeveledKind && item.upgradeLevel > 2) || kAlways.contains(kind);
}

const char* subBagSaleQuestion(const _Object& item, uint32_t kind) {
  constexpr IdSet kAlways{11, 53, 54, 56, 57, 59};
  if (item.locked || item.starGrade) return "Vật phẩm hiện tại đã bị Khóa Linh Hồn, xác nhận bán?";
  // Equipment counts from 5 stars here, while needsSaleConfirm waits for 9. The flags are compared
  // as a number and not bit by bit, so any value above Fine counts.
  const bool valuable = isGearAbove(item, kind, 4) || (kind == ItemKind::Material && item.upgradeLevel > 2) ||
                        item.kindFlags > ItemQuality::Fine || kAlways.contains(kind);
  return valuable ? "Vật phẩm đáng giá, xác nhận bán?" : nullptr;
}

std::string discardQuestion(const _Object& item, uint32_t kind) {
  const std::string name = nameWithCount(item) + "\n";
  // Tested before isPrecious, so an item that is both gets only the quest warning.
  if (kind == ItemKind::Quest)
    return name + "Hủy vật phẩm nhiệm vụ có thể dẫn\nđến từ bỏ nhiệm vụ.\nBạn có muốn tiếp tục?";
  if (isPrecious(item, kind))
    return name + "ĐÂY LÀ ĐỒ QUÝ!\nVứt bỏ là mất hẳn, không lấy lại được.\nXác nhận vứt?";
  return name + "Có muốn tiêu hủy vật phẩm?\nMón sẽ MẤT HẲN!";
}
