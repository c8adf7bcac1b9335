// The lines of an owned item about its maker, its prices, what it requires and how long it lasts.
#include <algorithm>
#include <cmath>

#include "model/items/ItemPrices.h"
#include "model/items/MoneyText.h"
#include "model/items/tooltips/OwnedItemTips.h"

using engine::textf;
using namespace TipColor;

namespace owned_tips {
namespace {

// In these, `maker` holds the name of a place.
constexpr IdSet kMapScrollIds{666, {672, 676}, 786, 787}, kRecordedPlaceIds{666, 673, 674, 786, 787};
// writeDurability uses this set too, so a kind added here loses its durability line along with its
// level line.
constexpr IdSet kNoLevelLineKinds = kNoRequirementKinds | IdSet{ItemKind::MakeToBox};
// For these kinds `dur` is the number of uses left and `maxDur` the number at the start.
constexpr IdSet kCountedUseKinds{15, 41, 292, 293};
constexpr IdSet kNoDurabilityKinds{21,         45,  52,         53,         61,         {66, 68},
                                   74,         78,  80,         {88, 91},   {93, 98},   119,
                                   {124, 126}, 140, {221, 230}, {240, 252}, {260, 266}, {280, 291}};
constexpr IdSet kArtifactKinds = kCharacterGearKinds | IdSet{139};

// Talent books are matched by the id of the base row. An id between the ranges, such as 8350, gets
// the heading but no name.
constexpr struct {
  IdSet ids;
  const char* text;
} kTalentBookNames[] = {{{{8209, 8299}}, "Tu luyện kỹ năng"},
                        {{{8300, 8344}}, "Kỹ năng gia tộc"},
                        {{{8355, 8399}}, "Kỹ năng bang hội"},
                        {{{8400, 8499}}, "Kỹ năng pháp bảo"}},
  kGemPlaces[] = {{{ItemId::ArmorGem}, "\nCó thể khảm nạm lên quần áo và vũ khí"},
                  {{ItemId::HelmetGem}, "\nCó thể khảm nạm lên nón và giày"},
                  {{ItemId::BeltGem}, "\nCó thể khảm nạm lên thắt lưng và vòng tay"},
                  {{ItemId::JewelryGem}, "\nCó thể khảm nạm lên dây chuyền và nhẫn"}};

// Items that hold a supply of life, mana or stamina.
constexpr struct {
  uint32_t kind;
  const char *left, *most;
  // The stored amount is multiplied by this for display: 30 units of a ManaReserve show as 1500.
  uint32_t pointsPerUnit;
} kReserves[] = {{ItemKind::LifeReserve, "\nSinh mệnh còn lại", "\nSinh mệnh tối đa", 100},
                 {ItemKind::ManaReserve, "\nPháp thuật còn lại", "\nPháp thuật tối đa", 50},
                 {ItemKind::StaminaReserve, "\nHoạt lực còn lại", "\nHoạt lực tối đa", 100}};

void writeOrigin(const Tip& tip) {
  const _Object& item = tip.item;
  // A place name must not appear as the maker of the item; writeRecordedPlace shows it for the
  // scrolls that record one.
  if (!kMapScrollIds.contains(item.baseId) && !item.maker.view().empty())
    tip.out.color(Amber).text("\n" + item.maker.text() + " chế tạo");
  if (item.locked == 1)
    tip.out.color(0xFF7AD23A)
        .label(item.starGrade && tip.kind != ItemKind::Amulet ? "\n\nĐã khóa" : "\nĐã khóa");
  if (tip.kind != ItemKind::TalentBook) return;
  tip.out.color(Green).label("\nTên bí kíp").spacer().color(Magenta);
  for (const auto& name : kTalentBookNames)
    if (name.ids.contains(tip.row.id)) tip.out.label(name.text);
}

// Multiplying as float keeps a large total from wrapping at 32 bits: 100,000 * 50,000 reaches
// GetItemPrice as about 5,000,000,000.
uint32_t roundedUpTotal(uint32_t unitPrice, uint32_t count) {
  return toMoney(GetItemPrice(static_cast<float>(unitPrice) * static_cast<float>(count)));
}

// The flags of the base row choose the currency, and the first match wins. Only one price line is
// written.
void writeShopPrice(const Tip& tip) {
  const _ObjectBase& row = tip.row;
  // True only when all the given bits are set, so the test for Gold and Points together must come
  // before the tests for either one.
  const auto has = [&](uint32_t bits) { return (row.priceFlags & bits) == bits; };
  const auto price = [&](uint32_t color, const std::string& text) {
    tip.out.field("\nGiá mua", color, text);
  };
  const auto unitPrice = static_cast<float>(static_cast<uint32_t>(row.price ? +row.price : +row.price2));
  // Each upgrade level multiplies the price by five: three items at 100 each and level 2 cost 25 *
  // 300 = 7500.
  const uint32_t total = toMoney(std::pow(5.0f, static_cast<float>(tip.item.upgradeLevel)) *
                                 (unitPrice * static_cast<float>(tip.item.count)));

  // This case uses the price stored in the item, without the factor for the upgrade level; the
  // others use `total` from the base row.
  if (row.priceFlags == 0 || has(PriceFlag::Honor))
    price(PriceGreen, Money2String(roundedUpTotal(tip.item.price, tip.item.count)));
  else if (has(PriceFlag::Gold | PriceFlag::Points))
    price(Magenta, Money2String(total) + " ngân phiếu");
  else if (has(PriceFlag::Recharge))
    price(Magenta, Chongzhi2String(total));
  else if (has(PriceFlag::Gold))
    price(Magenta, Money2String(total) + " vàng");
  else if (has(PriceFlag::Points))
    price(Green, Ticket2String(total));
  else
    price(PriceGreen, Money2String(total));
}

// Where the item lies decides whose price is shown. In a stall it is the price set on the item
// times the count, in the shop the one from writeShopPrice, and anywhere else what the item sells
// for.
void writePrice(const Tip& tip) {
  const _Object& item = tip.item;
  const uint32_t stallPrice = toMoney(static_cast<double>(item.count) * item.price);
  switch (item.location.type) {
    case LocationType::OtherStall: tip.out.field("\nGiá mua", PriceGreen, Money2String(stallPrice)); break;
    case LocationType::OwnStall: tip.out.field("\nGiá bán", PriceGreen, Money2String(stallPrice)); break;
    case LocationType::ShopGoods: writeShopPrice(tip); break;
    default:
      tip.out.field("\nGiá bán", PriceGreen,
                    Money2String(roundedUpTotal(GetObjectSellMoneyByDur(item), item.count)));
  }
}

// Shows a single line even if several stats are set, because it returns at the first value found.
// The order of kStatsLifeFirst therefore decides which stat wins.
void writeArtifactPercentage(const Tip& tip) {
  constexpr StatNames kNames{"tấn công", "tấn công", "phòng thủ", "phòng thủ", "sinh mệnh"};
  for (const Stat stat : kStatsLifeFirst)
    if (const uint32_t percent = statOf(tip.item.bonus[BonusBlock::Artifact], stat, Attack::Min)) {
      tip.out.color(SeaGreen).text(textf("\nThần khí tăng %s: %u%%", kNames[stat], percent));
      return;
    }
}

void writeRequirements(const Tip& tip) {
  constexpr uint32_t kLastRebirth = 9;
  const _Object& item = tip.item;
  // A SoulGem gets the level line even if its kind is in the set. number() writes nothing when no
  // level is needed.
  if (item.baseId == ItemId::SoulGem || !kNoLevelLineKinds.contains(tip.kind))
    tip.out.color(tip.playerLevel >= item.needLevel ? Green : 0xFFFF001E)
        .number("\nYêu cầu cấp độ: %u", item.needLevel);
  // A stored value above 9 is shown as 9. The + gives std::min a temporary value instead of a
  // reference to the field.
  if (item.needRebirth)
    tip.out.color(Yellow).label(
        textf("\nYêu cầu chuyển sinh: Lần %u", std::min(+item.needRebirth, kLastRebirth)));
  if (tip.kind != ItemKind::Gem) return;
  for (const auto& gem : kGemPlaces)
    if (gem.ids.contains(item.baseId)) tip.out.color(PriceGreen).label(gem.text);
}

// `dur` and `maxDur` mean something else for each kind.
void writeDurability(const Tip& tip) {
  TipWriter& out = tip.out;
  const uint32_t kind = tip.kind, left = tip.item.dur, most = tip.item.maxDur;
  // The empty value leaves the color set for the number that follows. number() skips 0, which
  // would leave the name standing alone, so test the value before the call.
  const auto field = [&](const char* name, uint32_t value) { out.field(name, Blue, "").number("%u", value); };
  const auto fraction = [&](int64_t part, int64_t whole) {
    // 0 of 50 shows as "0/50", but when both are 0 only the name remains.
    out.field("\nĐộ bền: ", Blue, part || whole ? std::to_string(part) + "/" + std::to_string(whole) : "");
  };

  if (kCountedUseKinds.contains(kind)) {
    // The comparison keeps the unsigned subtraction from wrapping. With 4 of 10 left, the lines
    // show 6 used and 4 remaining.
    if (left < most) field("\nSố lần sử dụng", most - left);
    if (left) field("\nSố lần sử dụng còn lại", left);
  }
  if (most && !kNoLevelLineKinds.contains(kind) && !kNoDurabilityKinds.contains(kind))
    fraction(durabilityUnits(left), durabilityUnits(most));
  if (left && kind == ItemKind::HonorCharm) field("\nĐiểm vinh dự", left);
  for (const auto& reserve : kReserves)
    if (left && kind == reserve.kind) {
      field(reserve.left, left * reserve.pointsPerUnit);
      field(reserve.most, most * reserve.pointsPerUnit);
    }
  // Seconds are rounded up to minutes, so 61 shows as 2 and the last second still as 1.
  if (left && kind == ItemKind::TimeCharm)
    out.field("\nThời gian", Blue, "").number("%u phút", (left + 59) / 60);
  const bool ends = most != 0;
  // Both values are minutes here. A SubBag shows whole days only, so with less than a day the text
  // is empty and the line is dropped.
  if ((ends || left) && (kind == ItemKind::Costume || kind == ItemKind::SubBag)) {
    const auto time = [&](const char* name, uint32_t minutes) {
      const std::string text =
          kind == ItemKind::SubBag ? wholeDaysText(minutes) : Minute2DayHourMinute(minutes);
      if (!text.empty()) out.field(name, Blue, text);
    };
    if (ends) time("\nThời gian tối đa ", most);
    time("\nThời gian duy trì ", left);
  }
  // For these kinds the time limit is in `maxDur`, not in `dur`.
  if (ends && kTimeLimitedKinds.contains(kind)) out.field("\nThời hạn ", Blue, Minute3DayHourMinute(most));
  // A Costume reaches this as well as the time lines above. The raw values are shown, without
  // durabilityUnits.
  if (kind == ItemKind::TimedItem || kind == ItemKind::Costume || (left && kind == ItemKind::ThirdCurrency))
    fraction(left, most);
}

void writeRecordedPlace(const Tip& tip) {
  const _Object& item = tip.item;
  tip.out.color(White);
  if (!item.maker.view().empty()) tip.out.text("\n" + item.maker.text());
  // Coordinates count as missing only when both are 0, so (0, 12) is still shown.
  if (item.markX || item.markY) tip.out.text(textf(" (%d, %d)", item.markX, item.markY));
}

}  // namespace

// The flags from the caller add the repair cost and the price; the other lines depend on the item
// and its base row.
void writeTradeLines(const Tip& tip) {
  writeOrigin(tip);
  if (tip.flags & TipFlag::RepairCost)
    tip.out.field("\nGiá sửa chữa", 0xFFEFB35E, Money2String(GetObjectRepairMoney(tip.item)));
  if (tip.flags & TipFlag::Price) writePrice(tip);
  if (kArtifactKinds.contains(tip.kind)) writeArtifactPercentage(tip);
  if (tip.kind == ItemKind::SpecialWeapon)
    writeSpecialWeaponType(tip.out);
  else
    writeGearTypeAndSlot(tip.out, tip.row, TipWord::OwnedGearTypes);
  writeRequirements(tip);
  writeDurability(tip);
  if (kRecordedPlaceIds.contains(tip.item.baseId)) writeRecordedPlace(tip);
}

}  // namespace owned_tips
