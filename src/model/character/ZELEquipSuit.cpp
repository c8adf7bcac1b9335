/*
 * Finds the set bonuses that a list of items reaches and turns them into titled lines. Items are
 * first grouped by maker, since pieces count together only within one group; then the quality rule
 * and each rule of `suitRules()` take the best result among the groups. `Build()` formats these
 * for display, while `makerSetLevel()` stops at the quality level.
 */
#include "model/character/ZELEquipSuit.h"

#include <algorithm>
#include <map>

#include "engine/base/Text.h"
#include "model/character/SuitRules.h"
#include "model/items/ItemUtil.h"
#include "model/items/KindSets.h"

namespace {

constexpr IdSet kUncountedKinds{ItemKind::Arrows,
                                ItemKind::Shield,
                                ItemKind::GuardMirror,
                                ItemKind::ShortSpear,
                                {ItemKind::FirstBanner, ItemKind::LastBanner}};

// Points into the caller's vector, which must outlive the groups and not change meanwhile.
struct Piece {
  const _Object* item;
  uint32_t kind;

  bool isMadeAndLocked() const { return item->locked == 1 && !item->maker.view().empty(); }
};
using SuitGroup = std::vector<Piece>;
using SuitGroups = std::map<std::string, SuitGroup>;  // by maker
using FindRow = std::function<const _ObjectBase*(uint32_t baseId)>;

SuitGroups groupByMaker(const std::vector<_Object>& items, const FindRow& findRow) {
  SuitGroups groups;
  for (const _Object& item : items) {
    const _ObjectBase* row = item.baseId != 0 ? findRow(item.baseId) : nullptr;
    // Pieces without a maker share the group of the empty name. They can't be left out here,
    // because album cards count without one.
    if (row && !kUncountedKinds.contains(row->kind)) groups[item.maker.text()].push_back({&item, row->kind});
  }
  return groups;
}

bool belongsTo(const Piece& piece, SuitRule::Pieces pieces) {
  using enum SuitRule::Pieces;
  // Must come before the check of lock and maker, which album cards needn't pass.
  if (pieces == AlbumCards) return kAlbumKinds.contains(piece.kind);
  if (!piece.isMadeAndLocked()) return false;
  if ((pieces == PurpleOrHolyNoHorse || pieces == PurpleNoHorse) && kHorseGearKinds.contains(piece.kind))
    return false;
  if (pieces == Any) return true;
  const bool holyCounts = pieces == PurpleOrHoly || pieces == PurpleOrHolyNoHorse;
  return piece.item->kindFlags & (ItemQuality::Purple | (holyCounts ? ItemQuality::Holy : 0));
}

// A maker is judged by the best quality of which there are enough pieces for a partial set.
int setLevelOf(const SuitGroup& group) {
  constexpr int kFullSet = 10, kFirstFullLevel = 4;
  constexpr struct {
    uint16_t bit;
    int partialSet, level;
  } kQualities[] = {{ItemQuality::Purple, 2, 3},
                    {ItemQuality::Holy, 6, 2},
                    {ItemQuality::Gold, 6, 1},
                    {ItemQuality::Fine, 6, 0}};
  // The better qualities that had too few pieces; theirs don't count again for a lesser one. One
  // purple and nine holy pieces give level 2, not 6, as the nine fall short of a full set.
  unsigned betterBits = 0;
  for (const auto& quality : kQualities) {
    const auto count = std::ranges::count_if(group, [&](const Piece& piece) {
      return piece.isMadeAndLocked() && (piece.item->kindFlags & quality.bit) &&
             !(piece.item->kindFlags & betterBits);
    });
    // Two purple pieces already end the search at level 3, even beside eight gold ones; ten purple
    // ones give 3 + 4 = 7.
    if (count >= quality.partialSet) return quality.level + (count >= kFullSet ? kFirstFullLevel : 0);
    betterBits |= quality.bit;
  }
  return -1;
}

int tierOf(const SuitGroup& group, const SuitRule& rule) {
  int tier = static_cast<int>(rule.tiers.size()) - 1;
  // Takes `tier` by reference, so each pass of the loop tests the next lower tier. The loop checks
  // `tier >= 0` first, as there is no grade to read at -1, the result if no tier is reached.
  const auto counts = [&](const Piece& piece) {
    return belongsTo(piece, rule.pieces) && rule.reaches(*piece.item, rule.tiers[tier].grade);
  };
  while (tier >= 0 && std::ranges::count_if(group, counts) < rule.piecesNeeded) --tier;
  return tier;
}

int setLevelOf(const SuitGroups& groups) {
  int level = -1;
  for (const auto& [maker, group] : groups) level = std::max(level, setLevelOf(group));
  return level;
}

ZELEquipSuit::Section sectionOf(const SuitRule& rule, const SuitTier& tier) {
  ZELEquipSuit::Section section{tier.title, rule.color, {}};
  for (size_t i = 0; i < rule.lineNames.size(); ++i)
    section.lines.push_back(
        engine::textf("%s +%d%s", rule.lineNames[i], tier.values[i], rule.inPercent ? "%" : ""));
  return section;
}

}  // namespace

int ZELEquipSuit::makerSetLevel(const std::vector<_Object>& items) {
  return setLevelOf(groupByMaker(items, GetObjectBase));
}

std::vector<ZELEquipSuit::Reached> ZELEquipSuit::reachedBy(const std::vector<_Object>& items,
                                                           const FindRow& findRow) {
  // Its pointers lead into the static rule tables, not into `items` or the groups, so they remain
  // valid when both are gone.
  std::vector<Reached> reached;
  const SuitGroups groups = groupByMaker(items, findRow);
  if (const int level = setLevelOf(groups); level >= 0)
    reached.push_back({&qualitySuitRule(), &qualitySuitRule().tiers[level]});
  for (const SuitRule& rule : suitRules()) {
    int tier = -1;
    for (const auto& [maker, group] : groups) tier = std::max(tier, tierOf(group, rule));
    if (tier >= 0) reached.push_back({&rule, &rule.tiers[tier]});
  }
  return reached;
}

std::vector<ZELEquipSuit::Section> ZELEquipSuit::Build(const std::vector<_Object>& items) {
  std::vector<Section> sections;
  for (const auto& [rule, tier] : reachedBy(items, GetObjectBase))
    sections.push_back(sectionOf(*rule, *tier));
  return sections;
}
