// The four operations of a worn make-to box.
#include "model/crafting/UpgradeRules.h"
#include "model/items/IdSet.h"
#include "sandbox/realm/services/crafting/Outcome.h"
#include "sandbox/realm/world/Notices.h"

namespace realm {
namespace {

// Performs composing, adding stars, inlaying and locking on the items that lie in a worn make-to
// box. A request handler names its page and box slot to operate, which runs tryOperation and then
// answers the client whatever came of it. tryOperation copies the box's content into an
// UpgradeOffer, has it checked, takes the price and one use of the box, and picks the operation by
// page from kOperations. The operation gets a Job with those copies, so it must look up the real
// items by thisId before it changes them.
constexpr struct {
  uint32_t gem;
  IdSet cells;  // where the gear is worn that takes it
} kGemPlaces[] = {{ItemId::SoulGem, {EquipCell::RightHand, EquipCell::LeftHand}},
                  {ItemId::ArmorGem, {EquipCell::Body, EquipCell::RightHand, EquipCell::LeftHand}},
                  {ItemId::HelmetGem, {EquipCell::Head, EquipCell::Feet}},
                  {ItemId::BeltGem, {EquipCell::Belt, EquipCell::Wrist}},
                  {ItemId::JewelryGem, {EquipCell::Neck, EquipCell::Finger}}};

// Works by exclusion: a listed gem fails the gear if its cells don't include the gear's. A
// HelmetGem passes for gear worn on the head but not for a belt, and items that aren't in the
// table have no say.
bool gemsFit(const std::vector<_Object>& items, uint32_t equipCell) {
  return std::ranges::none_of(kGemPlaces, [&](const auto& place) {
    return !place.cells.contains(equipCell) &&
           std::ranges::any_of(items, [&](const _Object& item) { return item.baseId == place.gem; });
  });
}

// An operation that is allowed and paid for.
struct Job {
  Player& player;
  // Copies made before the operation, so ids, levels and cells can still be read here after the
  // real items are gone.
  UpgradeOffer offer;
  int percent;

  // The checks allow exactly one item that is no stone.
  _Object& gear() const {
    // The first item is taken when all are stones, so the offer must not be empty, and the item
    // found must still belong to the player.
    const auto found =
        std::ranges::find_if(offer.items, [](const _Object& item) { return !isUpgradeStone(item.baseId); });
    return *findItem(player, (found == offer.items.end() ? offer.items.front() : *found).thisId);
  }
  void useOneOfEachStone() const {
    for (const _Object& item : offer.items)
      if (isUpgradeStone(item.baseId)) consumeItem(player, *findItem(player, item.thisId));
  }
};

bool compose(const Job& job) {
  // Refers to the copy in the offer, so it outlives the removal of the real items below.
  const _Object& first = job.offer.items.front();
  uint32_t units = 0, made = 0;
  for (const _Object& item : job.offer.items)
    units += removeItem(job.player, *findItem(job.player, item.thisId)).count;
  // One roll for each full group: 15 units at factor 5 make three rolls, and each lucky one makes
  // one item.
  for (uint32_t i = 0; i < units / job.offer.composeFactor; ++i)
    made += isLucky(job.player.world, composePercent(job.offer.composeFactor));
  // The ingredients have been removed by now, so bad luck on every roll costs all of them.
  if (made == 0) return false;
  const _ObjectBase& row = *findItemRow(job.player.world, first.baseId);
  // At its highest level an item turns into the row named by composeNext and starts again at level
  // 0. Otherwise, or if there is no next row, it stays the same item one level higher.
  const bool atLastLevel = first.upgradeLevel >= row.composeMaxLevel && row.composeNext != 0;
  const uint32_t madeId = atLastLevel ? row.composeNext : row.id;
  // A maxCount of 0 counts as 1, since a limit of 0 would make empty stacks and never bring the
  // made count down.
  const uint32_t limit = std::max(+findItemRow(job.player.world, madeId)->maxCount, 1u);
  for (const _Object& used : job.offer.items) {  // its cell is free now, and there are fewer than before
    if (made == 0) break;
    // Fills stacks up to the limit: 7 made with a limit of 5 become a stack of 5 and one of 2, in
    // the first two freed cells.
    _Object result = makeItem(job.player.world, madeId, std::min(made, limit));
    result.upgradeLevel = atLastLevel ? 0 : first.upgradeLevel + 1;
    made -= result.count;
    putItem(job.player, result, used.location);
  }
  return true;
}

bool addStar(const Job& job) {
  // Comes before the roll, so the stones are lost on failure too, while the gear stays as it was.
  job.useOneOfEachStone();
  if (!isLucky(job.player.world, job.percent)) return false;
  _Object& gear = job.gear();
  addStars(gear, 1);
  itemChanged(job.player, gear);
  return true;
}

bool inlay(const Job& job) {
  _Object& gear = job.gear();
  // Looks for the first open socket and stops at the last one at the latest, which keeps the index
  // inside the array.
  int socket = 0;
  while (socket + 1 < _Object::kGems && gear.gems[socket] != _Object::kOpenSocket) ++socket;
  // What is neither the gear nor a FixingStone goes into the socket. This has to read the offer's
  // copies, which stay complete when the stones are used up.
  for (const _Object& item : job.offer.items)
    if (item.thisId != gear.thisId && item.baseId != ItemId::FixingStone) gear.gems[socket] = item.baseId;
  itemChanged(job.player, gear);
  job.useOneOfEachStone();
  return true;
}

bool lock(const Job& job) {
  _Object& gear = job.gear();
  // changeGear in the workshops asks for this flag before any change other than opening a socket.
  gear.locked = 1;
  itemChanged(job.player, gear);
  job.useOneOfEachStone();
  return true;
}

// By MakeToPage.
constexpr struct {
  // The page's number is the index here, so the rows must keep the order of that enum. Inlaying
  // and locking report the same kind to the client.
  MakeKind kind;
  bool (*perform)(const Job&);
} kOperations[] = {{MakeKind::Compose, compose},
                   {MakeKind::StarUp, addStar},
                   {MakeKind::Soul, inlay},
                   {MakeKind::Soul, lock}};

UpgradeOffer contentOf(Player& player, const _Object& box, int factor) {
  UpgradeOffer offer{.findRow = [&player](uint32_t id) { return findItemRow(player.world, id); },
                     .composeFactor = factor};
  // Empty slots are skipped, so an item's index in the offer is not its slot; its location still
  // tells the cell.
  for (uint16_t slot = 0; slot < kBoxSlotCount; ++slot)
    if (const _Object* const item = itemAt(player, {LocationType::MakeToBox, box.thisId, 0, slot}))
      offer.items.push_back(*item);
  return offer;
}

bool tryOperation(Player& player, MakeToPage page, uint8_t boxSlot, int factor) {
  _Object* const box = wornItem(player, EquipCell::MakeToBox, boxSlot);
  if (!box || box->dur == 0) return refuse(player, "Bảo hạp đã hết số lần sử dụng.");
  const UpgradeOffer offer = contentOf(player, *box, factor);
  const UpgradeVerdict verdict = checkUpgrade(page, offer);
  if (!verdict.allowed)
    return refuse(player, verdict.refusal.empty() ? "Bảo hạp đang trống." : verdict.refusal);
  const Job job{player, offer, verdict.percent.value_or(100)};
  // Composing has no single piece of gear to look at. The other pages need something wearable that
  // takes the offered gems.
  if (page != MakeToPage::Change) {
    const uint32_t equipCell = findItemRow(player.world, job.gear().baseId)->equipSlot;
    if (equipCell == 0) return refuse(player, "Vật phẩm này không phải trang bị.");
    if (!gemsFit(offer.items, equipCell))
      return refuse(player, "Không thể khảm viên đá này vào trang bị này.");
  }
  // The last step that can refuse. After it the box loses a use even if the operation then fails
  // by bad luck.
  if (!pay(player, static_cast<uint32_t>(verdict.cost.value_or(0)))) return false;
  --box->dur;
  itemChanged(player, *box);
  return kOperations[static_cast<int>(page)].perform(job);
}

// Every refusal and every failed roll ends in the one Failure answer here, so tryOperation may
// return at any point.
void operate(Player& player, MakeToPage page, uint8_t boxSlot, int factor = kDefaultComposeFactor) {
  const bool succeeded = tryOperation(player, page, boxSlot, factor);
  sendMakeResult(player, kOperations[static_cast<int>(page)].kind,
                 succeeded ? MakeResult::Success : MakeResult::Failure);
}

const Service kMakeToBox{
    on<ComposeRequest>("compose",
                       [](Player& player, const ComposeRequest& request) {
                         // A factor of 1 becomes 3 and one of 9 becomes 5. compose divides by it,
                         // so it must never be 0.
                         operate(player, MakeToPage::Change, request.boxSlot,
                                 std::clamp<int>(request.factor, 3, 5));
                       }),
    on<StarUpRequest>("star-up",
                      [](Player& player, const StarUpRequest& request) {
                        operate(player, MakeToPage::Up, request.boxSlot);
                      }),
    on<SoulInlayRequest>("inlay",
                         [](Player& player, const SoulInlayRequest& request) {
                           operate(player, MakeToPage::KaChange, request.boxSlot);
                         }),
    on<SoulLockRequest>("soul-lock",
                        [](Player& player, const SoulLockRequest& request) {
                          operate(player, MakeToPage::KaMake, request.boxSlot);
                        }),
};

}  // namespace
}  // namespace realm
