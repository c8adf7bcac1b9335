// ZELGuiMount: renaming a cartoon pet and buying training time for it. The prompts keep only the pet's id,
// because the server may remove the pet while they are open.
#include "core/text/Trim.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/kit/MoneyFields.h"
#include "gui/kit/Prompts.h"
#include "gui/windows/mounts/ZELGuiMount.h"
#include "model/items/MoneyText.h"
#include "model/mounts/CCartoonPet.h"
#include "model/mounts/CompanionTexts.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// Counts as 0 while there is no main player, so that the training prompt then refuses every price
// above zero.
uint32_t ownGold() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  return player ? player->m_mainUserData.money20 : 0;
}

// An empty text stands for a price that trainingSecondsFor cannot turn into a time. The prompt
// refuses such a price when it is confirmed.
std::string boughtTimeText(uint64_t price) {
  if (price == 0) return "0";
  const std::optional<int32_t> seconds = trainingSecondsFor(price);
  return seconds ? Second2String(*seconds) : "";
}

// The comparison is made in 64 bits before the cast, so only a price the player can pay is
// narrowed and the subtraction cannot wrap. With 100 owned, a price of 30 leaves 70, while 130
// gives the warning.
std::string remainingGoldText(uint64_t price) {
  return price > ownGold() ? "Không đủ vàng" : Money2String(ownGold() - static_cast<uint32_t>(price));
}

}  // namespace

// Reads m_shownPet while it opens, so a pet must be shown at that moment; the check in the page's
// button presses sees to that.
void ZELGuiMount::showCartoonRenamePrompt() {
  kit::showTextPrompt({.title = "Đặt tên Bảo bối thế thân",
                       .placeholder = "Nhập tên",
                       .text = m_shownPet->record.name.text(),
                       .maxLength = kLongestName,
                       .style = kit::smallPopupStyle("renamePrompt", kPromptZ)},
                      [id = m_shownPet->id, window = WeakPtr<ZELGuiMount>(this)](const std::string& typed) {
                        const std::string name(trimBlanks(typed));
                        if (name.empty() || !ZELGameGuiManager::checkTextLength(name, kLongestName))
                          return false;
                        GetCartoonPetList()->Rename(id, name);
                        // By now the window may be gone or on another tab, whose heading and
                        // picture this redraw would overwrite.
                        if (window && window->m_tab == PetTab::Cartoon) window->UpdateCartoonTab();
                        return true;
                      });
}

void ZELGuiMount::showAddCentPrompt(unsigned id) {
  const kit::PopupStyle style{.name = "addCentPrompt", .z = kPromptZ, .size = {380, 250}, .cancel = "Hủy bỏ"};
  const kit::Popup popup = kit::openPopup(style);
  // The popup may come without a panel, and everything below is placed on it.
  if (!popup.panel) return;
  Node& center = *popup.panel->add(make<Node>(), kit::centerOf(*popup.panel), 1);
  const auto addText = [&center](const char* text, Vec2 at, float width) {
    return kit::addFittedLabel(center, text, {.size = 16, .color = kGreen, .outline = 1}, at, width,
                               {0, 0.5f});
  };
  kit::addFittedLabel(center, "25 đồng vàng đổi 1 giờ tu luyện Bảo bối thế thân",
                      {.size = 15, .color = kGreen, .outline = 1}, {0, 92}, 320);
  addText("Trả", {-170, 52}, 40);
  addText("Thời gian tu luyện", {-170, 12}, 118);
  addText("Vàng dư", {-170, -22}, 124);
  Label* const time = addText("0", {-40, 12}, 210);
  Label* const remaining = addText("0", {-40, -22}, 210);
  auto* const price = center.add(kit::MoneyFields::create(0, {4, 2, 2}), {22, 52});
  price->setScale(0.82f);

  // The captured labels and the price field sit in the same popup.
  const auto recompute = [price, time, remaining] {
    time->setText(boughtTimeText(price->amount()));
    remaining->setText(remainingGoldText(price->amount()));
  };
  price->whenChanged(recompute);
  // Run once by hand for the starting price of 0, so that the second line shows all the player's
  // gold instead of its initial "0".
  recompute();

  kit::addPopupButtons(popup, style, *price, [id](uint64_t amount) {
    // Time and gold are worked out afresh, since the gold may have changed after the lines were
    // last computed. AddCent gets the seconds bought, not the price.
    const std::optional<int32_t> seconds = trainingSecondsFor(amount);
    if (amount == 0 || amount > ownGold() || !seconds) return false;
    CCartoonPet::AddCent(id, static_cast<uint32_t>(*seconds));
    return true;
  });
}
