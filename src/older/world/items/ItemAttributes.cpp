// Filling an item from a record of the tables, and its effect on the wearer.
#include <algorithm>

#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcAttribModify.h"
#include "older/world/items/AttributeTables.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Rolls.h"

namespace {

constexpr const char* kSystemOwner = "\xCF\xB5\xCD\xB3";  // "system", in the code page of the data
constexpr size_t kNameLength = 79;

void copyFirstValues(const std::array<KMagicAttrib, 6>& from, std::array<KMagicAttrib, 6>& to) {
  for (size_t i = 0; i < from.size(); ++i) to[i].Value[0] = from[i].Value[0];
}

template <size_t N>
void copyAttributes(const KMagicAttrib* from, std::array<KMagicAttrib, N>& to) {
  std::copy_n(from, N, to.begin());
}

// Takes the attribute by value, so turning its sign for a removal leaves the item's own copy
// unchanged. Type -1 is skipped, while type 0 is passed on.
void modify(KNpc* npc, KMagicAttrib attribute, int sign) {
  if (attribute.Type == -1) return;
  for (int& value : attribute.Value) value *= sign;
  g_NpcAttribModify.ModifyAttrib(npc, &attribute);
}

}  // namespace

// When both limits are below zero they are mirrored, rolled as positives and negated again, so min
// must be the one nearer zero: -5 and -10 give -(5 + g_Random(6)), while -10 and -5 have a span of
// -5 and give 0. The 64-bit sums keep extreme limits from overflowing when they are negated or
// subtracted.
int rolled(int min, int max) {
  const bool negative = min < 0 && max < 0;
  const int64_t low = negative ? -int64_t{min} : min, high = negative ? -int64_t{max} : max;
  const int64_t span = high - low;
  if (span < -1) return 0;
  const int64_t value = low + g_Random(static_cast<uint32_t>(span + 1));
  return static_cast<int>(negative ? -value : value);
}

KMagicAttrib rolled(const KMACP& range) {
  KMagicAttrib attribute{.Type = range.type};
  for (size_t i = 0; i < range.ranges.size(); ++i)
    attribute.Value[i] = rolled(range.ranges[i].min, range.ranges[i].max);
  return attribute;
}

// Each record assignment starts here or reaches it through its base, and makes its own changes
// afterwards, since this overwrites nearly all plain fields. The attribute arrays and Durability
// are not touched.
void KItem::setCommon(const ItemCommon& record) {
  Genre = record.genre;
  DetailType = record.detail;
  ParticularType = record.particular;
  ObjectKind = record.objectKind;
  Width = record.width;
  Height = record.height;
  Series = record.series;
  Price = record.price;
  BasePrice = record.basePrice;
  Level = record.level;
  Stackable = record.stackable;
  Name = record.name.substr(0, kNameLength);
  Intro = IntroRef = record.intro;
  ImageFile = record.image;
  OwnerName = kSystemOwner;

  StackCount = InForce = 1;
  Grade = EnhanceLevel = 0;
  SuitId = SuitFirstId = SuitCount = GoldId = PlatinaFlag = 0;
  ExpireYear = ExpireMonth = ExpireDay = ExpireHour = ExpireMinute = 0;
  Tradeable = 0;
  RongMax = RongLevel = RongValue = RongCount = 0;
  Bound = LockState = LockTime = StallPrice = 0;
  ItemValue = {};
  IsWhere = ShowParticular = HorseRes = 0;
  Restriction = RestrictionIsLevel = 0;
  PriceCurrency = 0;
  KnowsCurrency = KnowsDurability = true;
}

// What isn't worn has none but those that its assignment sets.
void KItem::clearAttributes() {
  BaseAttrib = {};
  RequireAttrib = MagicAttrib = RongAttrib = MagicAttribBackup = RongAttribBackup = {};
  YinAttrib = {};
  Durability = -1;
}

KItem& KItem::operator=(const KBASICPROP_EQUIPMENT& record) {
  setCommon(record);
  Stackable = 0;
  RongMax = record.rongMax;
  RongLevel = record.rongLevel;
  RongValue = record.rongValue;
  ShowParticular = record.showParticular;
  return *this;
}

KItem& KItem::operator=(const KBASICPROP_EQUIPMENT_GOLD& record) {
  *this = static_cast<const KBASICPROP_EQUIPMENT&>(record);
  ShowParticular = 0;
  SuitId = record.suitId;
  SuitFirstId = record.suitFirstId;
  SuitCount = record.suitCount;
  GoldId = record.goldId;
  return *this;
}

// Runs through the gold assignment, which in turn runs the one for plain equipment, so the flag
// must be set last: setCommon clears PlatinaFlag.
KItem& KItem::operator=(const KBASICPROP_EQUIPMENT_PLATINA& record) {
  *this = static_cast<const KBASICPROP_EQUIPMENT_GOLD&>(record);
  GoldId = 0;  // the generator sets it
  PlatinaFlag = 1;
  return *this;
}

// Keeps the size the item already has, as setCommon would replace it with the record's.
KItem& KItem::operator=(const KBASICPROP_EQUIPMENT_UNIQUE& record) {
  const int width = Width, height = Height;
  setCommon(record);
  Width = width;
  Height = height;
  return *this;
}

KItem& KItem::operator=(const KBASICPROP_MEDICINE& record) {
  setCommon(record);
  clearAttributes();
  Restriction = record.restriction;
  ItemValue[0] = 1;
  for (size_t i = 0; i < record.effects.size(); ++i) {
    const auto& effect = record.effects[i];
    BaseAttrib[i] = {effect.type, {effect.value, effect.value2, 0}};
  }
  return *this;
}

KItem& KItem::operator=(const KBASICPROP_MEDMATERIAL& record) {
  setCommon(record);
  clearAttributes();
  ItemValue[0] = 1;
  for (size_t i = 0; i < record.attributes.size(); ++i)
    BaseAttrib[i] = {record.attributes[i].type, {record.attributes[i].value}};
  return *this;
}

// The item's own series survives the assignment, so a caller can set it beforehand.
KItem& KItem::operator=(const KBASICPROP_MINE& record) {
  const int series = Series;
  setCommon(record);
  Series = series;
  clearAttributes();
  Tradeable = record.tradeable;
  ItemValue[0] = record.firstValue;
  ItemValue[3] = record.fourthValue;
  return *this;
}

KItem& KItem::operator=(const KBASICPROP_QUEST& record) {
  setCommon(record);
  clearAttributes();
  ParticularType = 0;
  Series = -1;
  Tradeable = record.tradeable;
  ItemValue = record.itemValues;
  return *this;
}

KItem& KItem::operator=(const KBASICPROP_TOWNPORTAL& record) {
  setCommon(record);
  clearAttributes();
  DetailType = ParticularType = 0;
  Level = 1;
  Series = -1;
  ItemValue[0] = 1;
  return *this;
}

// fusionOf reads these numbers back: ItemValue[1] picks the line in GoldMagic.txt, and Value[0] of
// each magic attribute is a kind of gear.
KItem& KItem::operator=(const KBASICPROP_FUSION& record) {
  setCommon(record);
  clearAttributes();
  Tradeable = 1;
  RongLevel = record.rongLevel;
  ItemValue[1] = record.attributeRow;
  for (size_t i = 0; i < record.numbers.size(); ++i) MagicAttrib[i].Value[0] = record.numbers[i];
  return *this;
}

// Attributes

int KItem::SetAttrib_CBR(const KBASICPROP_EQUIPMENT* record) {
  if (!record) return 0;
  *this = *record;
  SetAttrib_Base(record->basic.data());
  return SetAttrib_Req(record->requirements.data(), 0);
}

int KItem::SetAttrib_CBR(const KBASICPROP_EQUIPMENT_GOLD* record) { return SetAttrib_RCBR(record, 0); }

// Repeats the steps of SetAttrib_RCBR because the record's static type picks the assignment:
// through a gold pointer PlatinaFlag would stay 0.
int KItem::SetAttrib_BCBR(const KBASICPROP_EQUIPMENT_PLATINA* record) {
  if (!record) return 0;
  *this = *record;
  SetAttrib_Base(record->basic.data());
  return SetAttrib_Req(record->requirements.data(), 0);
}

int KItem::SetAttrib_RCBR(const KBASICPROP_EQUIPMENT_GOLD* record, int withoutFaction) {
  if (!record) return 0;
  *this = *record;
  SetAttrib_Base(record->basic.data());
  return SetAttrib_Req(record->requirements.data(), withoutFaction);
}

// Rolls one value for each base attribute and leaves the other two at 0. A durability attribute is
// mirrored into Durability, where the last one wins if there are several.
int KItem::SetAttrib_Base(const KEQCP_BASIC* ranges) {
  if (!ranges) return 0;
  for (size_t i = 0; i < BaseAttrib.size(); ++i) {
    BaseAttrib[i] = {ranges[i].type, {rolled(ranges[i].min, ranges[i].max)}};
    if (ranges[i].type == Attribute::kDurability) Durability = BaseAttrib[i].Value[0];
  }
  // A rolled 0 would count as worn out, so it becomes -1, the value shown as lasting forever.
  // Limits such as 20 and 10 also roll 0 and end up here.
  if (Durability == 0) Durability = -1;
  return 1;
}

// A faction requirement dropped by withoutFaction leaves a blank entry in its slot, so the others
// keep their positions.
int KItem::SetAttrib_Req(const KEQCP_REQ* requirements, int withoutFaction) {
  if (!requirements) return 0;
  for (size_t i = 0; i < RequireAttrib.size(); ++i) {
    const KEQCP_REQ& requirement = requirements[i];
    RequireAttrib[i] = withoutFaction && requirement.type == Attribute::kNeedsFaction
                           ? KMagicAttrib{}
                           : KMagicAttrib{requirement.type, {requirement.value}};
  }
  return 1;
}

// Lasting forever overrides the durability that SetAttrib_Base rolled, so these attributes must be
// taken after the base ones; in the other order the roll could replace the -1.
template <size_t N>
void KItem::take(const KMagicAttrib* from, std::array<KMagicAttrib, N>& to) {
  copyAttributes(from, to);
  if (std::ranges::any_of(to, [](const KMagicAttrib& a) { return a.Type == Attribute::kIndestructible; }))
    Durability = -1;
}

// The backup is a full copy, types included, whereas SetBackUpMagicAttrib refreshes just the first
// values.
int KItem::SetAttrib_MA(const KMagicAttrib* attributes) {
  if (!attributes) return 0;
  take(attributes, MagicAttrib);
  MagicAttribBackup = MagicAttrib;
  return 1;
}

int KItem::SetAttrib_RON(const KMagicAttrib* attributes) {
  if (!attributes) return 0;
  take(attributes, RongAttrib);
  RongAttribBackup = RongAttrib;
  return 1;
}

int KItem::SetAttrib_Yin(const KMagicAttrib* attributes) {
  if (!attributes) return 0;
  take(attributes, YinAttrib);
  return 1;
}

int KItem::SetAttrib_MAB(const KMACP* ranges) {
  if (!ranges) return 0;
  std::transform(ranges, ranges + MagicAttrib.size(), MagicAttrib.begin(),
                 [](const KMACP& range) { return rolled(range); });
  return 1;
}

int KItem::SetAttrib_MAC(const int* rows) {
  if (!rows) return 0;
  std::transform(rows, rows + MagicAttrib.size(), MagicAttrib.begin(),
                 [](int row) { return rolled(goldMagicTable->rangeAt(row + 1)); });
  return 1;
}

int KItem::SetBaseAttrib(const KMagicAttrib* attributes) {
  if (!attributes) return 0;
  copyAttributes(attributes, BaseAttrib);
  return 1;
}

int KItem::SetRequireAttrib(const KMagicAttrib* attributes) {
  if (!attributes) return 0;
  copyAttributes(attributes, RequireAttrib);
  return 1;
}

void KItem::SetBackUpMagicAttrib() { copyFirstValues(MagicAttrib, MagicAttribBackup); }
void KItem::SetBackUpRmagicAttrib() { copyFirstValues(RongAttrib, RongAttribBackup); }

// Name, requirements and magic attributes come from the unique record, while size, stacking and
// base attributes come from the equipment. The assignment must run first, because its setCommon
// would overwrite Stackable.
int KItem::Gen_Equipment_Unique(const KBASICPROP_EQUIPMENT* equipment,
                                const KBASICPROP_EQUIPMENT_UNIQUE* unique) {
  if (!equipment || !unique) return 0;
  *this = *unique;
  Stackable = equipment->stackable;
  Width = equipment->width;
  Height = equipment->height;
  SetAttrib_Base(equipment->basic.data());
  SetAttrib_Req(unique->requirements.data(), 0);
  return SetAttrib_MAB(unique->magic.data());
}

// On the wearer

void KItem::applyAll(KNpc* npc, int hidden, const int* grade, int sign) {
  // Applying and removing share this path and differ in the sign, so a removal needs the same
  // hidden and grade as the matching apply, or it takes back a different set of attributes.
  // Without grade, kind and value are 0 and the attributes from refining are included.
  if (!npc || hidden < 0) return;
  const int kind = grade ? grade[0] : 0, value = grade ? grade[1] : 0;
  for (const KMagicAttrib& attribute : BaseAttrib) modify(npc, attribute, sign);
  // Even entries work unconditionally; odd ones are hidden and open in order: with hidden at 2,
  // entries 1 and 3 count and 5 doesn't.
  for (size_t i = 0; i < MagicAttrib.size(); ++i)
    if (i % 2 == 0 || static_cast<int>(i / 2) < hidden) modify(npc, MagicAttrib[i], sign);
  if (kind == 3 && value >= 5) modify(npc, YinAttrib[0], sign);
  if (kind == 3 && value >= 10) modify(npc, YinAttrib[1], sign);
  if (kind == 1 && value < 0) return;  // still being refined
  for (const KMagicAttrib& attribute : RongAttrib) modify(npc, attribute, sign);
}

void KItem::ApplyMagicAttribToNPC(KNpc* npc, int hidden, const int* grade) {
  applyAll(npc, hidden, grade, 1);
}
void KItem::RemoveMagicAttribFromNPC(KNpc* npc, int hidden, const int* grade) {
  applyAll(npc, hidden, grade, -1);
}

// Maps the hidden attribute k to its array entry: 1, 2 and 3 become 1, 3 and 5. Other numbers and
// a null wearer do nothing.
void KItem::applyHidden(KNpc* npc, int k, int sign) {
  if (npc && k >= 1 && k <= 3) modify(npc, MagicAttrib[static_cast<size_t>(2 * k - 1)], sign);
}

void KItem::ApplyHiddenMagicAttribToNPC(KNpc* npc, int k) { applyHidden(npc, k, 1); }
void KItem::RemoveHiddenMagicAttribFromNPC(KNpc* npc, int k) { applyHidden(npc, k, -1); }
