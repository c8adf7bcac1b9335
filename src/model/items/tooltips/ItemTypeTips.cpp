// The tooltips of item types (shop goods, previews) and of owned skill books.
#include <cmath>

#include "model/items/ItemPrices.h"
#include "model/items/ItemUtil.h"
#include "model/items/MoneyText.h"
#include "model/items/tooltips/ItemTips.h"
#include "model/items/tooltips/TipWriter.h"

using engine::textf;
using namespace TipColor;

namespace {

constexpr IdSet kSpecialNameKinds{27, 31, 49, 73, 74, 78, 126, 127, {203, 205}, 217, 218};
constexpr IdSet kNoDurabilityKinds{15,         21,         23,         49,        52, 53,       58,       62,
                                   {66, 68},   72,         74,         78,        80, {88, 91}, {93, 98}, 119,
                                   {124, 126}, {240, 252}, {260, 266}, {280, 293}};
// Percentages from 13 up get a highlight color; 12 still prints in the ordinary blue.
constexpr uint32_t kHighPercentage = 13;
// Horse cards are added here because this text prints their life, mana and attack as percentages,
// like the kinds of the shared set.
constexpr IdSet kPercentRows = kPercentKinds | IdSet{ItemKind::HorseCard};

constexpr struct {
  IdSet kinds;
  const char* text;
} kSchoolLines[] = {
    {{{104, 107}}, "\nÁp dụng cho kỹ năng hệ Võ thuật"}, {{108}, "\nÁp dụng cho kỹ năng hệ Pháp thuật"},
    {{109}, "\nÁp dụng cho kỹ năng hệ Xạ thuật"},        {{110}, "\nÁp dụng cho kỹ năng hệ Tiên thuật"},
    {{111}, "\nÁp dụng cho kỹ năng hệ Triệu hồi"},       {{136}, "\nÁp dụng cho kỹ năng hệ Thích khách"},
    {{137}, "\nÁp dụng cho kỹ năng hệ Vệ sĩ"},           {{155}, "\nÁp dụng cho kỹ năng hệ Thương"},
};
constexpr IdSet kFunctionBagKinds{23, 30, 31, 41};

// Leveled stones and materials take both a color and a word from `power`. A level beyond the color
// table keeps the color set before but still gets its word. Leveled stones skip the mint color
// even if their id or kind is in the special sets.
void writeName(TipWriter& out, const _ObjectBase& row, unsigned power) {
  const bool leveledStone = kLeveledStoneIds.contains(row.id);
  const bool namedByLevel = leveledStone || row.kind == ItemKind::Material;
  if (!leveledStone && (kSpecialStoneIds.contains(row.id) || kSpecialNameKinds.contains(row.kind)))
    out.color(Mint);
  if (namedByLevel && power < kLevelColors.size()) out.color(kLevelColors[power]);
  out.text(row.name.view());
  if (namedByLevel) out.text(levelWord(power));
  // The price text brings its own "\n", so a price leaves this line blank under the name.
  out.text("\n   ");
}

void writePrice(TipWriter& out, const _ObjectBase& row, unsigned count, unsigned power) {
  // price2 steps in when price is 0. The last branch below tests price itself, so a row with
  // price2 alone and none of the flags prints no price.
  const double unitPrice = static_cast<uint32_t>(row.price ? +row.price : +row.price2);
  // A unit price of 10 at power 2 for 3 pieces comes to 25 * 10 * 3 = 750. The honor line of time
  // charms leaves the power out and multiplies by the count alone.
  const uint32_t amount = toMoney(std::pow(5.0, power) * unitPrice * count);
  const std::string buy = "\nGiá mua ", money = Money2String(amount);
  // All the given bits must be set. The order of the branches matters: a row with both Gold and
  // Points has to meet the combined test first, or it would print as gold alone. Honor goes ahead
  // of every other flag.
  const auto has = [&](uint32_t bits) { return (row.priceFlags & bits) == bits; };

  if (has(PriceFlag::Honor) && row.kind == ItemKind::TimeCharm)
    out.color(White).number("\nYêu cầu điểm vinh dự %u", toMoney(unitPrice * count));
  else if (has(PriceFlag::Honor))
    out.color(White).text(buy + money);
  else if (has(PriceFlag::Gold | PriceFlag::Points))
    out.color(Magenta).text(buy + money + " ");
  else if (has(PriceFlag::Recharge))
    out.color(Magenta).text(buy + Chongzhi2String(amount));
  else if (has(PriceFlag::Gold))
    out.color(Magenta).text(buy + money + " vàng");
  else if (has(PriceFlag::Points))
    out.color(Green).text(buy + Ticket2String(amount));
  else if (row.price != 0)
    out.color(PriceGreen).text(buy + money);
}

// The row's `value` means something else for each kind.
void writeKindValue(TipWriter& out, const _ObjectBase& row) {
  // The tests below are independent rather than one else-chain, so a kind that passes several gets
  // several lines, in this order.
  const uint32_t kind = row.kind, value = row.value;
  const auto field = [&](const char* name, uint64_t number) {
    out.field(name, Blue, std::to_string(number));
  };

  if (value && !kNoRequirementKinds.contains(kind) && !kNoAttackKinds.contains(kind) &&
      !kNoDurabilityKinds.contains(kind))
    field("\nĐộ bền tối đa: ", durabilityUnits(value));
  if (value && kind == ItemKind::HonorCharm) field("\nĐiểm vinh dự ", value);
  // The 64-bit factor keeps large values from wrapping: 50,000,000 * 100 no longer fits in 32
  // bits.
  if (value && kind == ItemKind::LifeReserve) field("\nSinh lực tối đa ", value * 100ull);
  if (value && kind == ItemKind::ManaReserve) field("\nPháp thuật tối đa ", value * 50ull);
  if (value && kind == ItemKind::StaminaReserve) field("\nThể lực tối đa ", value * 100ull);
  // The value counts seconds for this kind, and the division drops the remainder: 150 becomes 2
  // minutes.
  if (value && kind == ItemKind::TimeCharm) out.field("\nThời gian ", Blue, "").number("%u phút", value / 60);
  // An empty day text suppresses the line, whatever the kind.
  if (const std::string days = wholeDaysText(value);
      !days.empty() && (kind == ItemKind::SubBag || kFashionKinds.contains(kind)))
    out.field("\nThời gian tối đa ", Blue, days);
  // Here the value counts minutes: 1500 prints as "1ngày1Giờ", without a minute part because the
  // rest is zero.
  if (kTimeLimitedKinds.contains(kind)) out.field("\nThời hạn ", Blue, Minute3DayHourMinute(value));
  if (kind == ItemKind::Costume) out.field("\nĐộ bền tối đa: ", Blue, "").number("%u", value);
  if (kind == ItemKind::TimedItem) out.color(White).number("\nThời gian sử dụng %u giây", value);
}

void writeLifeAndMana(TipWriter& out, const _ObjectBase& row) {
  const bool potion = kPotionKinds.contains(row.kind);
  const auto bonus = [&](const char* name, uint32_t value) {
    if (kPercentRows.contains(row.kind))
      out.field(name, value >= kHighPercentage ? Purple : Blue, textf(" %u%%", value));
    else
      out.field(name, Blue, textf(" %u", value));
  };
  // A potion whose addLife is listed in kLifePotionTypes gets no life bonus line. For other kinds
  // the same number is an ordinary amount and is printed.
  if (row.addLife && !(potion && kLifePotionTypes.contains(row.addLife)))
    bonus("\nTăng sinh lực", row.addLife);
  if (row.addMana && !(potion && kManaPotionTypes.contains(row.addLife))) {
    bonus("\nTăng pháp thuật", row.addMana);
    // This fixed text sits inside the mana branch, so a row of these kinds without addMana does
    // not show it.
    if (IdSet{125, 126}.contains(row.kind)) out.field("\nTăng sinh lực", Purple, " 10000 ");
  }
}

void writeAttackAndDefense(TipWriter& out, const _ObjectBase& row) {
  const struct {
    const char *percentName, *name;
    uint32_t least, most, highColor;
  } attacks[] = {
      {"\nTăng công kích vật lý ", "\nCông kích vật lý ", row.physAttackMin, row.physAttackMax, 0xFF56EA00},
      {"\nTăng công kích ma pháp ", "\nCông kích ma pháp ", row.magicAttackMin, row.magicAttackMax, Blue}};
  for (const auto& attack : attacks) {
    // The maximum decides: a row with a minimum but a maximum of 0 prints no attack line.
    if (attack.most == 0 || kNoAttackKinds.contains(row.kind)) continue;
    // Percentage kinds show the maximum alone, with no range. From 13 percent up, physical attack
    // turns to its own color, while magic attack is blue either way.
    if (kPercentRows.contains(row.kind))
      out.field(attack.percentName, attack.most >= kHighPercentage ? attack.highColor : +Blue,
                textf("%u%%", attack.most));
    else
      out.field(attack.name, White, textf("%u - %u", attack.least, attack.most));
  }
  // These kinds lose just the defense lines; an attack line may already have been written above.
  if (kNoRequirementKinds.contains(row.kind)) return;
  if (row.physDefence) out.field("\nPhòng thủ vật lý ", White, std::to_string(row.physDefence));
  if (row.magicDefence) out.field("\nPhòng thủ ma pháp ", White, std::to_string(row.magicDefence));
}

}  // namespace

// Writes the sections from top to bottom, so the order of the calls is the order on screen. A null
// row returns at once, with no item text written.
CToolTips* UpdateObjectToolTips(const _ObjectBase* base, CToolTips& tips, unsigned flags, unsigned count,
                                unsigned power, unsigned playerLevel) {
  TipWriter out(tips);
  if (!base) return out.finish();
  const _ObjectBase& row = *base;

  writeName(out, row, power);
  if (flags & TipFlag::Price) writePrice(out, row, count, power);
  writeGearTypeAndSlot(out, row, TipWord::GearTypes);
  if (row.kind == ItemKind::SpecialWeapon) writeSpecialWeaponType(out);
  // The soul gem shows its level even if its kind is among those without requirements. With the
  // default player level of 0, any required level above 0 appears in red.
  if (row.id == ItemId::SoulGem || !kNoRequirementKinds.contains(row.kind))
    out.color(playerLevel >= row.reqLevel ? Green : 0xFFFF0113).number("\nYêu cầu cấp %u", row.reqLevel);
  writeKindValue(out, row);
  writeLifeAndMana(out, row);
  // Frame 0 is a valid picture; a negative frame means that the item has no mount look.
  if (const int frame = mountLookFrame(row.id); frame >= 0)
    writeMountLookPictures(out.color(Cyan).text(kMountLookHint), frame);
  writeAttackAndDefense(out, row);
  out.numbers({{Blue, "\nTốc độ tấn công %u", row.attackSpeed},
               {Blue, "\nTốc độ di chuyển %u", row.moveSpeed},
               {Blue, "\nTỷ lệ chính xác %u%%", row.hitRate},
               {Blue, "\nTỷ lệ né tránh %u%%", row.dodgeRate}});
  for (const auto& line : kSchoolLines)
    if (line.kinds.contains(row.kind)) out.color(White).label(line.text);
  // Brown is set after the description so that it colors the two optional lines below, not the
  // description itself.
  out.description(row).color(Brown);
  if (kFunctionBagKinds.contains(row.kind)) out.label("\nCó thể trang bị vào túi chức năng");
  if (row.kind == ItemKind::MakeToBox) out.number("\nSố lần sử dụng tối đa %u", row.value);
  return out.finish();
}

// The place of the book decides both the price and its label. Price times count is shown, so 3
// books at 200 give 600. A missing table row costs just the description; name and price still
// appear.
CToolTips* UpdateSkillUpItemToolTips(const _Object& item, CToolTips& tips, unsigned flags) {
  TipWriter out(tips);
  out.text(item.name.view());
  if (flags & TipFlag::Price) {
    const uint32_t place = item.location.type;
    const bool buying = place == LocationType::OtherStall || place == LocationType::ShopGoods;
    // Goods in the player's own stall show the price set on the item, yet under the selling label.
    // Books elsewhere show what GetObjectSellMoneyByDur returns.
    const double unitPrice =
        buying || place == LocationType::OwnStall ? +item.price : GetObjectSellMoneyByDur(item);
    out.label("\n ").field(buying ? "\nGiá mua" : "\nGiá bán", PriceGreen,
                           Money2String(toMoney(unitPrice * item.count)));
  }
  if (const _ObjectBase* row = GetObjectBase(item.baseId)) out.description(*row);
  return out.finish();
}
