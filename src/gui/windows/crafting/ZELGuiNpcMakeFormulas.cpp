// The crafting window when it makes new items.
#include <algorithm>

#include "gui/items/PlayerItems.h"
#include "gui/windows/crafting/ZELGuiNpcMake.h"
#include "model/countries/CCountry.h"
#include "model/crafting/CraftGroups.h"
#include "model/items/ItemUtil.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/CRoleSkill.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr Color3B kMakeableColor{120, 255, 120}, kNotMakeableColor{255, 90, 90};

// Without a main player nothing counts as makeable. Both the colors of the list and its filter
// rest on this.
bool canMakeNow(uint32_t baseId) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  return player && canMakeFormula(GetObjectBase(baseId), player->items(), player->m_mainUserData.silver,
                                  CCountry::Singleton->m_taxRate);
}

// The skill level that enters the chances; nothing if the player's skill is too low for the product.
std::optional<uint32_t> craftSkillLevel(const ZELMainPlayer& player, const _ObjectBase& product) {
  const std::optional<SkillNeed> need = skillNeededFor(product);
  // A product that needs no skill counts as level 1. If level 3 is needed, a player at 5 gets 5,
  // and one at 2 or without the skill gets nothing.
  if (!need) return 1;
  const CRoleSkill* const skill = player.FindSkillByID(need->id);
  if (!skill || skill->level < need->level) return {};
  return skill->level;
}

}  // namespace

void ZELGuiNpcMake::loadFormulas() {
  // Ids without a table row or a formula are dropped first, so that they can neither be listed nor
  // be selected below.
  std::erase_if(m_formulaIds, [](uint32_t id) {  // a list of kinds names all items of a kind
    const _ObjectBase* const row = GetObjectBase(id);
    return !row || !formulaOf(*row);
  });
  // The filter starts on only if something can be made now; otherwise the player would open the
  // window on an empty list.
  setMakeableFilter(std::ranges::any_of(m_formulaIds, canMakeNow));
  // Who makes ten of the same chooses it once.
  const bool stillListed = std::ranges::count(m_formulaIds, m_selectedFormula) > 0;
  // If the former product is no longer listed, the first one is taken, or 0 if the list is empty.
  // This goes through selectFormula so that the materials and the cost follow.
  selectFormula(stillListed ? m_selectedFormula : m_formulaIds.empty() ? 0 : m_formulaIds.front(), false);
  m_list.scrollTo(m_selectedFormula);
}

void ZELGuiNpcMake::setMakeableFilter(bool on) {
  m_onlyMakeable = on;
  // The title names the view that a click switches to.
  if (m_filterButton) m_filterButton->title()->setText(on ? "Tất cả" : "Có thể chế tạo");
  refreshPropList();
}

void ZELGuiNpcMake::onEnableMakeButtonClicked() {
  // The selection stays even if the filter hides its row; the list was rebuilt, so it is scrolled
  // back to the selected product.
  setMakeableFilter(!m_onlyMakeable);
  m_list.scrollTo(m_selectedFormula);
}

void ZELGuiNpcMake::refreshPropList() {
  std::vector<GroupedEntry> entries;
  for (const uint32_t id : m_formulaIds) {
    const _ObjectBase* const row = GetObjectBase(id);
    const bool makeable = canMakeNow(id);
    // Whether an item can be made is worked out again on each refresh, so rows come and go with
    // the bag and the silver while the filter is on.
    if (!row || (m_onlyMakeable && !makeable)) continue;
    entries.push_back({.label = row->name.text(),
                       .makeKey = makeKeyOf(*row),
                       .highlighted = id == m_selectedFormula,
                       .color = makeable ? kMakeableColor : kNotMakeableColor,
                       .onClick = [this, id] { selectFormula(id, false); },
                       .key = id,
                       .onView = [this, id] { showItemTooltip(id); },
                       .level = row->reqLevel});
  }
  m_list.renderGroupedPropList(std::move(entries), "Chưa đủ nguyên liệu hoặc bạc để chế tạo.");
}

void ZELGuiNpcMake::selectFormula(uint32_t baseId, bool showTooltip) {
  // The request is put together when the bar is full, from whatever is selected then. A change in
  // between would make something other than what the player started.
  if (m_making) return;
  m_selectedFormula = baseId;
  m_list.setSelectedPropRow(baseId);
  refreshMaterialList();
  updateInfo();
  if (showTooltip) showItemTooltip(baseId);
}

void ZELGuiNpcMake::refreshMaterialList() {
  const _ObjectBase* const product = GetObjectBase(m_selectedFormula);
  // Builds new rows, so anything chosen before is dropped. Callers that want to keep the choice
  // must not come here.
  setMaterialRows(product ? listMaterials(*product, ownedItems(), m_makeType == MakeType::Gear)
                          : MaterialRows{});
  refreshMaterialButtons();
}

void ZELGuiNpcMake::refreshMaterialButtons() {
  // Each change of one row redraws the buttons of all, since whether a row can be added to depends
  // on the whole list.
  m_materialList.show(
      m_materials, [this](const MaterialRow& row) { return canAddMaterial(m_materials, row); },
      canRemoveMaterial);
}

void ZELGuiNpcMake::onMaterialAdd(size_t index) {
  // The same test that decides on the button is made again here, together with the index, so the
  // amounts can't pass their limits.
  if (m_making || index >= m_materials.size() || !canAddMaterial(m_materials, m_materials[index])) return;
  MaterialRow& row = m_materials[index];
  // Moves one step from one side to the other, and the sum stays the same: with 12 available and a
  // step of 5, a click gives 7 available and 5 chosen. onMaterialLess is the exact reverse.
  row.available -= row.step;
  row.chosen += row.step;
  refreshMaterialButtons();
  updateInfo();
}

void ZELGuiNpcMake::onMaterialLess(size_t index) {
  if (m_making || index >= m_materials.size() || !canRemoveMaterial(m_materials[index])) return;
  MaterialRow& row = m_materials[index];
  row.chosen -= row.step;
  row.available += row.step;
  refreshMaterialButtons();
  updateInfo();
}

void ZELGuiNpcMake::updateInfo() {
  // Comes first, so that each early return below leaves making switched off and the chances empty.
  clearInfo();
  const _ObjectBase* const product = GetObjectBase(m_selectedFormula);
  if (!product) return showCost(0);
  const std::optional<Formula> formula = formulaOf(*product);
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!formula || !player) return;

  const t_MainUserData& data = player->m_mainUserData;
  // Kept in 64 bits for the comparison with the player's silver and cut to 32 only for the label.
  const uint64_t cost = costWithTax(formula->cost, CCountry::Singleton->m_taxRate);
  m_moneyEnough = data.silver >= cost;
  showCost(static_cast<uint32_t>(cost));
  const std::optional<uint32_t> skillLevel = craftSkillLevel(*player, *product);
  // Doesn't look at the silver: the button stays usable without enough of it, so that a click can
  // tell the player why.
  m_makeEnabled = skillLevel && matchesFormula(m_materials, *formula);
  if (product->kind == ItemKind::Material) return;  // has no quality

  // A player whose skill is too low still sees chances, worked out as for level 1, although the
  // product can't be made.
  const QualityChances chances =
      qualityChances(product->kind, averageLevelGain(m_materials),
                     {skillLevel.value_or(1), data.craftAttribute1, data.craftAttribute2});
  // In the order of the quality labels, and thus of their places in the layout code. A chance of
  // 12.5 reads "12.50%".
  const std::string texts[] = {textf("Trắng: %.2f%%", chances.white), textf("Xanh lam: %.2f%%", chances.blue),
                               textf("Vàng: %.2f%%", chances.yellow),
                               textf("Thần thánh: %.2f%%", chances.divine)};
  for (size_t i = 0; i < m_qualityTexts.size(); ++i)
    if (m_qualityTexts[i]) m_qualityTexts[i]->setText(texts[i]);
}

void ZELGuiNpcMake::sendMakeCmd() {
  const _ObjectBase* const product = GetObjectBase(m_selectedFormula);
  if (!product) return;
  const std::vector<MaterialEntry> chosen = chosenMaterials(m_materials);
  // The count must equal the number of entries that follow it in the message; both come from the
  // same vector.
  const stMakeObjectPropertyUserCmd request{.productId = m_selectedFormula,
                                            .count = static_cast<uint32_t>(chosen.size())};
  // The wheel starts only if the request was really sent, and only for products that have a
  // quality.
  if (send(MessageBuilder(request).addAll(chosen)) && product->kind != ItemKind::Material) showWheel();
}
