// Crafting at the smith, the cook, the apothecary and the jeweler.
#include "model/crafting/Modify.h"
#include "sandbox/realm/services/crafting/Outcome.h"
#include "sandbox/realm/world/Countries.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {
namespace {

// Makes new items and changes owned gear at the request of the client's crafting windows. craft
// compares the materials with the product's formula, rolls a quality and hands over the product;
// rerolling attributes, raising the level and opening sockets all pass through changeGear, which
// does the common checks and leaves the change itself to a callback. Both paths pay through
// charge, which takes the full price or nothing. Nothing is refunded, so whatever can refuse a
// request has to be checked before that call.
constexpr char kAllGear[] = "type[101-118]";
constexpr char kWrongMaterials[] = "Nguyên liệu không đúng hoặc không đủ.",
               kWrongTarget[] = "Không thể làm với trang bị này.";

using Materials = std::vector<MaterialEntry>;

// The entries follow the fixed part of the message, which is why callers pass its size as the
// offset. Those with a count of 0 are dropped, so they can't upset the checks for number and kind.
Materials materialsIn(const Message& message, size_t offset, uint32_t count) {
  Materials materials;
  for (const MaterialEntry& entry : message.list<MaterialEntry>(offset, count))
    if (entry.count > 0) materials.push_back(entry);
  return materials;
}

bool owns(const Player& player, const Materials& materials) {
  std::map<std::pair<uint32_t, int>, int> wanted;
  // Adds up entries of the same item and level first. Two entries of 3 and 4 need 7 in stock;
  // tested one by one, 5 would satisfy both.
  for (const MaterialEntry& entry : materials) wanted[{+entry.baseId, entry.level}] += entry.count;
  return std::ranges::all_of(wanted, [&](const auto& want) {
    return getOwnedCountByLevel(itemsOf(player), want.first.first, want.first.second) >= want.second;
  });
}

void consume(Player& player, const MaterialEntry& material) {
  // Takes from one stack after another: 7 wanted from stacks of 5 and 4 takes 5, then 2. The
  // search result is used without a test, so the caller must have made sure that enough is there.
  for (uint32_t left = material.count; left > 0;) {
    _Object& stack = std::ranges::find_if(itemsOf(player), [&](const auto& entry) {
                       const _Object& item = entry.second;
                       return item.baseId == material.baseId && item.upgradeLevel == material.level &&
                              item.location.isInBag();
                     })->second;
    const uint32_t taken = std::min(left, +stack.count);
    consumeItem(player, stack, taken);
    left -= taken;
  }
}

// Takes silver and materials, or takes nothing and returns why.
const char* charge(Player& player, uint32_t silver, const Materials& materials) {
  if (!owns(player, materials)) return kWrongMaterials;
  // Silver is paid while the materials are still untouched, so a refusal at this point costs
  // nothing.
  if (countItem(player, item::Silver) < silver || !pay(player, silver)) return "Bạn không đủ bạc.";
  for (const MaterialEntry& material : materials) consume(player, material);
  return nullptr;
}

// ---- New items

// How many levels the materials are above what the formula asks for, plus 1; nothing if they don't fit it.
// A charm may be added.
std::optional<double> levelGain(World& world, const _ObjectBase& product, const Formula& formula,
                                const Materials& materials) {
  // A copy, because a charm may be added to the needs below.
  std::vector<MaterialNeed> needs = formula.materials;
  const uint32_t charm = getMakeRateObject(product.kind);
  const auto isCharm = [charm](const MaterialEntry& entry) { return entry.baseId == charm; };
  // A charm that was put in becomes a need of exactly one, so a second one fails the count. An id
  // of 0 means that this kind of product has no charm.
  if (charm != 0 && std::ranges::any_of(materials, isCharm)) needs.push_back({.id = charm, .count = 1});
  std::map<uint32_t, int> missing;
  for (const MaterialNeed& need : needs) missing[need.id] += need.count;
  double gain = 0, weights = 0;
  for (const MaterialEntry& entry : materials) {
    const auto need = std::ranges::find(needs, +entry.baseId, &MaterialNeed::id);
    // Something the formula doesn't name, or of too low a level, spoils the whole request. A
    // higher level is welcome and raises the gain.
    if (need == needs.end() || entry.level < need->level) return {};
    missing[need->id] -= entry.count;
    const double weight = entry.count * materialWeight(*findItemRow(world, need->id));
    // A weighted mean over all units. With equal weights, 4 units one level above the need and 4
    // at the exact level give (4 * 2 + 4 * 1) / 8 = 1.5.
    gain += weight * (entry.level - need->level + 1);
    weights += weight;
  }
  // Counts must match exactly: too few leave a positive rest and too many a negative one.
  if (std::ranges::any_of(missing, [](const auto& entry) { return entry.second != 0; })) return {};
  // Without any weight there is no mean to take, and the division would be by zero.
  return weights > 0 ? gain / weights : 0;
}

MakeResult rollQuality(World& world, const QualityChances& chances) {
  if (world.isFrozen) return MakeResult::Blue;
  // From 0 to 99.99 in steps of a hundredth. Each chance is taken off in turn until the roll falls
  // below zero: with 2 for divine and 8 for yellow, 7.5 becomes 5.5 and then -2.5, which is
  // yellow.
  float roll = static_cast<float>(world.random(0, 9999)) / 100;
  if ((roll -= chances.divine) < 0) return MakeResult::Divine;
  if ((roll -= chances.yellow) < 0) return MakeResult::Yellow;
  return roll < chances.blue ? MakeResult::Blue : MakeResult::White;
}

void applyQuality(_Object& gear, MakeResult quality) {
  if (quality == MakeResult::White) return;
  // White has left already, as its grade of 0 would shift by -1 below. Grade 2 shifts the flag by
  // one and strengthens by 20, so the results above White must follow each other in the order of
  // the quality flags.
  const int grade = static_cast<int>(quality) - static_cast<int>(MakeResult::White);
  gear.kindFlags = static_cast<uint16_t>(ItemQuality::Fine << (grade - 1));
  strengthen(gear, 10 * grade);
}

void craft(Player& player, const stMakeObjectPropertyUserCmd& request, const Message& message) {
  if (request.productId == 0) return;  // the guessing wheel has stopped
  const auto fail = [&](const char* why) {
    sendMakeResult(player, MakeKind::Craft, MakeResult::Failure, why);
  };
  const _ObjectBase* const row = findItemRow(player.world, request.productId);
  // An unknown product and one without a formula end in the same refusal.
  const std::optional<Formula> formula = row ? formulaOf(*row) : std::nullopt;
  if (!formula) return fail("Không có công thức này.");
  const Materials materials = materialsIn(message, sizeof request, request.count);
  const std::optional<double> gain = levelGain(player.world, *row, *formula, materials);
  if (!gain) return fail(kWrongMaterials);
  _Object product = makeItem(player.world, row->id);
  MakeResult quality = MakeResult::White;
  // Materials come out plain: they get no quality and no maker's name.
  if (row->kind != ItemKind::Material) {
    quality = rollQuality(player.world, qualityChances(row->kind, *gain, {}));
    applyQuality(product, quality);
    product.maker.set(player.name());
  }
  // Has to come before the charge, since the materials would be gone by the time the product found
  // no room. The finished product is tested, not just its row.
  if (!hasRoomFor(player, product)) return fail("Hành trang đã đầy.");
  const auto cost = static_cast<uint32_t>(costWithTax(formula->cost, kTaxPercent));
  if (const char* const why = charge(player, cost, materials)) return fail(why);
  giveItem(player, product);
  sendMakeResult(player, MakeKind::Craft, quality);
}

// ---- Changing owned gear

// One kind of stone, followed by the extra material if the target needs one.
bool fitsTarget(int type, const ModifyTarget& target, const Materials& materials) {
  // Nothing but an exact match counts, so a larger number or a higher level than asked for is
  // refused as well.
  const auto is = [](const MaterialEntry& entry, const MaterialNeed& need) {
    return entry.baseId == need.id && entry.level == need.level && entry.count == need.count;
  };
  const bool needsExtra = target.extra.id != 0;
  // Order matters: the stone comes first and the extra material second, and no further entry may
  // follow.
  if (materials.size() != (needsExtra ? 2u : 1u) || (needsExtra && !is(materials[1], target.extra)))
    return false;
  // Several stones may serve the same operation; the needed level and number are the same for each
  // of them.
  return std::ranges::any_of(modifyStoneCandidates(type), [&](uint32_t stone) {
    return is(materials[0], {stone, modifyMaterialLevelFor(type, target), modifyMaterialNeedFor(type)});
  });
}

// Charges for the operation of that make type. `apply` changes the item and returns the line for the player.
void changeGear(Player& player, int type, uint32_t targetId, const Materials& materials,
                const std::function<const char*(_Object&)>& apply) {
  const MakeKind kind = isHoleMakeState(type) ? MakeKind::Socket : MakeKind::Modify;
  const auto fail = [&](const char* why) { sendMakeResult(player, kind, MakeResult::Failure, why); };
  _Object* const gear = findItem(player, targetId);
  // Missing gear gives no row either, so the test of the row below also covers an unknown target
  // id.
  const _ObjectBase* const row = gear ? findItemRow(player.world, gear->baseId) : nullptr;
  if (!row || row->equipSlot == 0 || !gear->location.isInBag()) return fail(kWrongTarget);
  const ModifyTarget target = describeTarget(type, *gear, row);
  // Opening a socket needs a place that is still free, while every other change needs locked gear.
  if (isHoleMakeState(type) ? target.sockets.total() >= _Object::kGems : !gear->locked)
    return fail(kWrongTarget);

  if (!fitsTarget(type, target, materials)) return fail(kWrongMaterials);
  if (const char* const why = charge(player, modifyPriceFor(type, target), materials)) return fail(why);
  // Runs when everything is paid, so the callback has no way to refuse; its limits must be checked
  // earlier.
  const char* const line = apply(*gear);
  itemChanged(player, *gear);
  sendMakeResult(player, kind, MakeResult::Success, line);
}

void rerollAttributes(Player& player, int type, const stModifyObjectPropertyUserCmd& request) {
  changeGear(player, type, request.targetId, {request.stone}, [&](_Object& gear) {
    // All attributes are replaced, whatever they were before.
    for (int i = 0; i < _Object::kAttributes; ++i)
      gear.attrs[i] = static_cast<uint16_t>(player.world.random(1, 9));
    return "Trang bị đã có thuộc tính mới!";
  });
}

void modify(Player& player, const stModifyObjectPropertyUserCmd& request) {
  // A kind beyond the known range ends up as LastModify instead of running into the make types
  // after it.
  rerollAttributes(player, std::min<int>(MakeType::FirstModify + request.kind, MakeType::LastModify),
                   request);
}

// The remake messages share one struct and a handler isn't told which one came, so each gets a
// function of its own with the make type built in.
template <int Type>
void remake(Player& player, const stModifyObjectPropertyUserCmd& request) {
  rerollAttributes(player, Type, request);
}

void raiseLevel(Player& player, const stMakeLevelPropertyUserCmd& request, const Message& message) {
  constexpr uint32_t kLevels = 10;
  // Tested before anything is charged: gear for level 30 would need 40 afterwards, so a player of
  // level 39 is refused. An unknown target passes here and is refused by changeGear.
  if (const _Object* const gear = findItem(player, request.targetId);
      gear && gear->needLevel + kLevels > player.character.level)
    return sendMakeResult(player, MakeKind::Modify, MakeResult::Failure,
                          "Trang bị sẽ yêu cầu cấp cao hơn cấp của bạn.");
  changeGear(player, MakeType::Level, request.targetId, materialsIn(message, sizeof request, request.count),
             [](_Object& gear) {
               gear.needLevel += kLevels;
               strengthen(gear, 50);
               return "Trang bị đã tăng cấp!";
             });
}

void openSocket(Player& player, const stHoleMakePropertyUserCmd& request) {
  changeGear(player, MakeType::Socket, request.targetId, {request.stone}, [](_Object& gear) {
    // Sockets are filled from the front, so their number is the index of the next place: with two,
    // gems[2] is opened. changeGear has made sure that one is free.
    gear.gems[countSockets(gear).total()] = _Object::kOpenSocket;
    return "Đục lỗ thành công!";
  });
}

const Service kWorkshops{
    on<stMakeObjectPropertyUserCmd>("craft", craft),
    on<stModifyObjectPropertyUserCmd>("modify", modify),
    on<stModifyObjectPropertyUserCmd>("remake", remake<MakeType::EquipMake>,
                                      stModifyObjectPropertyUserCmd::kEquipMakeId),
    on<stModifyObjectPropertyUserCmd>("remake-reborn", remake<MakeType::EquipZsMake>,
                                      stModifyObjectPropertyUserCmd::kEquipZsMakeId),
    on<stMakeLevelPropertyUserCmd>("raise-level", raiseLevel),
    on<stHoleMakePropertyUserCmd>("open-socket", openSocket),

    offer(npc::Smith, "AddMakeItem", "Rèn trang bị", "id[11,1,2,12,4,3,6]", "Lò rèn"),
    offer(npc::Cook, "AddMakeFood", "Nấu ăn", "id[601-602]", "Nhà bếp"),
    offer(npc::Apothecary, "AddMakeDrug", "Luyện thuốc", "id[582-584,589]", "Lò luyện đan"),
    offer(npc::Jeweler, "AddHoleMakeItem", "Đục lỗ trang bị", kAllGear, "Đục lỗ"),
    offer(npc::Jeweler, "AddModifyAttri", "Tẩy luyện trang bị đã khóa", kAllGear, "Tẩy luyện"),
    offer(npc::Jeweler, "AddEquipLV", "Tăng cấp trang bị tự rèn đã khóa, cần thêm 10 cấp", "id[1-4,6,11-12]",
          "Tăng cấp trang bị"),
};

}  // namespace
}  // namespace realm
