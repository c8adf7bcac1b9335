/*
 * Runs one crafting job after another, for new items and for changes to an owned item alike.
 * LoadData resets the state, reads the item types and fills the lists of the current mode. A click
 * on the make button starts a bar that update moves on; when it is full, finishProgress sends the
 * request, and Response shows the outcome and loads the window again with the former params. While
 * the bar runs or the answer is awaited, changes in the bag don't touch the lists.
 */
#include "gui/windows/crafting/ZELGuiNpcMake.h"

#include <algorithm>

#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemPopup.h"
#include "gui/items/PlayerItems.h"
#include "gui/kit/Usable.h"
#include "gui/windows/crafting/CraftEffects.h"
#include "gui/windows/shops/Deals.h"
#include "model/countries/CCountry.h"
#include "model/crafting/CraftTexts.h"
#include "model/items/ItemUtil.h"
#include "protocol/Send.h"
#include "render/sound/ZELSoundManager.h"

namespace {

// The bar takes 100 / 60, about 1.7 seconds, and the wheel makes two turns a second.
constexpr float kPercentPerSecond = 60, kWheelDegreesPerSecond = 720;
constexpr int kEffectGroup = 19, kLoopEffect = 103, kLoopEffectZ = 499, kTooltipZ = 20000;
constexpr unsigned kMakingSound = 10012;

// By MakeResult.
constexpr struct {
  int effect;
  unsigned sound;
  const char* line;
} kResults[] = {
    {100, 10010, "Chế tạo thành công: phẩm chất Trắng!"},
    {104, 10013, "Chế tạo thất bại!"},
    {100, 10010, "Chế tạo thành công: phẩm chất Trắng!"},
    {100, 10010, "Chế tạo thành công: phẩm chất Xanh lam!"},
    {102, 10011, "Chế tạo thành công: phẩm chất Vàng!"},
    {101, 10011, "Chế tạo thành công: phẩm chất Thần thánh!"},
    {101, 10011, "Chế tạo thành công: phẩm chất Tím!"},
};

}  // namespace

ZELGuiNpcMake* ZELGameGuiManager::AddNpcMake(uint8_t type) {
  deal::closeBeside(deal::Crafting);
  return replaceWindow<ZELGuiNpcMake>({}, type);
}

void ZELGuiNpcMake::onExit() {
  stopMakeLoopEffect();
  ZELGuiDialog::onExit();
}

void ZELGuiNpcMake::LoadData(const std::vector<std::string>& params, bool keep, uint32_t) {
  // The reset comes before the check for empty params, so that even a load without data ends a
  // running bar and its effect.
  m_making = false;
  m_progress = 0;
  stopMakeLoopEffect();
  if (!keep) m_params = params;
  if (m_params.empty()) return;
  // The tax enters the cost of new items. A reload with `keep` goes on with the rate already
  // there.
  if (!keep && !changesOwnItem()) CCountry::Singleton->RuquestTax();
  // The first param is the list, so the title is the first text after it that isn't empty:
  // {"list", "", "A"} gives "A". Skipping one param is valid because empty params have returned
  // above.
  const auto title = std::ranges::find_if(m_params.begin() + 1, m_params.end(),
                                          [](const std::string& param) { return !param.empty(); });
  if (m_titleText && title != m_params.end()) m_titleText->setText(*title);  // else the option's own text
  parseFormulaList(m_params[0]);
  if (changesOwnItem()) {
    loadTargets();
  } else {
    loadFormulas();
  }
}

void ZELGuiNpcMake::parseFormulaList(const std::string& text) { m_formulaIds = readFormulaList(text); }

void ZELGuiNpcMake::setMaterialRows(MaterialRows rows) {
  m_materials = std::move(rows);
  m_materialList.setRowCount(m_materials.size());
}

void ZELGuiNpcMake::countMaterialsAgain() {
  // The rows must stay as chosen until the request is sent, and Response loads everything again
  // anyway.
  if (m_making || m_answer.isOpen()) return;
  const _Object* const target = findItem(ownedItems(), m_target.thisId);
  // The target was used up, sold or moved out of the bag, so the whole list of targets is built
  // again.
  if (changesOwnItem() && (!target || target->location.type != LocationType::Bag)) return loadTargets();
  const bool isChosen =
      std::ranges::any_of(m_materials, [](const MaterialRow& row) { return row.chosen > 0; });
  if (!changesOwnItem()) {
    // The list always gets new colors, but the material rows are read again only if nothing is
    // chosen, as new rows would drop the player's choice.
    refreshPropList();
    if (!isChosen) refreshMaterialList();
    updateInfo();
  } else if (isChosen) {
    updateCurrentFamilyInfo();
  } else {
    selectModifyTarget(m_target.thisId);
  }
}

void ZELGuiNpcMake::clearInfo() {
  // Starts from "can't be made". The methods that fill in the info must set both flags again, so
  // one that returns early leaves the button off.
  m_makeEnabled = m_moneyEnough = false;
  for (Label* text : m_qualityTexts)
    if (text) text->setText("");
}

void ZELGuiNpcMake::showCost(uint32_t cost) {
  if (m_moneyText) m_moneyText->setText(std::to_string(cost));
}

// ---- Making

void ZELGuiNpcMake::onMakeButtonClicked() {
  // Missing materials or skill simply leave the button dead, while missing silver is told to the
  // player. That is why the two flags are kept apart.
  if (!m_makeEnabled) return;
  if (!m_moneyEnough) return ZELGameGuiManager::tellPlayer("Bạc không đủ, không thể chế tạo!");
  if (m_making) return;
  m_progress = 0;
  m_making = true;
  startMakeLoopEffect();
  ZELSoundManager::getInstance()->playUISound(kMakingSound);
}

void ZELGuiNpcMake::update(float dt) {
  // Worked out on every frame, so other methods only change the flags and never touch the button.
  if (m_makeButton) kit::setUsable(*m_makeButton, m_makeEnabled && !m_making && !m_answer.isOpen());
  if (m_progressBar) m_progressBar->setVisible(m_making);
  if (m_making) {
    // With frames of 0.1 seconds each adds 6: the 16th gives 96, the 17th would give 102 and is
    // cut to 100, which ends the bar.
    m_progress = std::min(m_progress + kPercentPerSecond * dt, 100.f);
    if (m_progressBar) m_progressBar->setScale(m_progress / 100, 1);
    if (m_progress >= 100) finishProgress();
  }
  stepWheel(dt);
}

void ZELGuiNpcMake::finishProgress() {
  m_making = false;
  // Set before the request is sent, since Response drops an answer that comes while this is false.
  m_awaitingResult = true;
  m_answer.start();
  stopMakeLoopEffect();
  if (changesOwnItem()) {
    sendTargetCmd();
  } else {
    sendMakeCmd();
  }
}

void ZELGuiNpcMake::Response(const stResponsePropertyUserCmd& response) {
  // Clears the flag as it reads it, so one request accepts one answer and a second one is ignored.
  if (!std::exchange(m_awaitingResult, false)) return;
  m_answer.stop();
  std::string line = response.text.text();
  // The code comes from outside and is an index here, so it is checked against both ends of the
  // table. An unknown code gives no sound or effect, only the text that came with it.
  if (const int code = static_cast<int>(response.result); code >= 0 && code < std::ssize(kResults)) {
    ZELSoundManager::getInstance()->playUISound(kResults[code].sound);
    playMakeEffect(kResults[code].effect);
    // Read before LoadData below, which may select another formula. Materials and changed items
    // have no quality, so they get the plain line instead of one from the table.
    const _ObjectBase* const product = changesOwnItem() ? nullptr : GetObjectBase(m_selectedFormula);
    const bool hasQuality = product && product->kind != ItemKind::Material;
    if (line.empty() && hasQuality) line = kResults[code].line;
    if (line.empty()) line = response.result == MakeResult::Failure ? "Thất bại!" : "Thành công!";
  }
  if (!line.empty()) ZELGameGuiManager::tellPlayer(line);
  LoadData({}, true);
}

// ---- The guessing wheel

void ZELGuiNpcMake::DisMake(const stFoundItemPropertyUserCmd&) {
  // A wheel that already turns keeps its remaining time.
  if (!m_wheelRunning) showWheel();
}

void ZELGuiNpcMake::showWheel() {
  m_wheelSecondsLeft = loadWheelSeconds();
  m_wheelRunning = true;
  if (m_wheelPanel) m_wheelPanel->setVisible(true);
}

void ZELGuiNpcMake::stepWheel(float dt) {
  if (!m_wheelRunning || !m_wheelDisc) return;
  m_wheelDisc->setRotation(m_wheelDisc->rotation() + kWheelDegreesPerSecond * dt);
  m_wheelSecondsLeft -= dt;
  if (m_wheelSecondsLeft > 0) return;
  // Stopped before the message goes out, so each run of the wheel reports its end once.
  m_wheelRunning = false;
  if (m_wheelPanel) m_wheelPanel->setVisible(false);
  SendGuessFinish();
}

void ZELGuiNpcMake::SendGuessFinish() { send(stMakeObjectPropertyUserCmd{}); }

// ---- Effects and tooltips

void ZELGuiNpcMake::startMakeLoopEffect() {
  stopMakeLoopEffect();
  m_loopEffect = addLoopingEffect(*layout(), kEffectGroup, kLoopEffect, kLoopEffectZ);
}

void ZELGuiNpcMake::stopMakeLoopEffect() {
  // The pointer is weak, so this can be called at any time, even if the effect went away with its
  // parent.
  if (m_loopEffect) m_loopEffect->removeFromParent();
}

void ZELGuiNpcMake::playMakeEffect(int effect) { playEffectOnce(*layout(), kEffectGroup, effect); }

void ZELGuiNpcMake::showItemTooltip(uint32_t baseId) const {
  const _ObjectBase* const row = GetObjectBase(baseId);
  if (!row) return;
  // The player needn't own the product, so the tooltip gets a temporary item made from the table
  // row, with a count of one and no soul element.
  _Object item{};
  item.baseId = baseId;
  item.count = 1;
  item.soulElement = _Object::kNoElement;
  item.name.set(row->name.view());
  showTooltipPopup(item);
}

void ZELGuiNpcMake::showOwnedItemTooltip(uint32_t thisId) const {
  if (const _Object* const item = findItem(ownedItems(), thisId)) showTooltipPopup(*item);
}

void ZELGuiNpcMake::showTooltipPopup(const _Object& item) const {
  showItemPopup(item, {.name = "__craft_item_tip__",
                       .z = kTooltipZ,
                       .closesOnInsideTouch = true,
                       .yellowFrame = 220,
                       .list = m_list.view()});
}
