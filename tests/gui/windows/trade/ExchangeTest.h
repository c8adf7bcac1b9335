/*
 * Builds the goods, silver and money input that exchange tests share. Items made by itemOf() reach
 * the player through own(), which also emits the bag's update event; hex() brings spaced packet
 * text into the form of lastSentHex().
 */
#pragma once
// The fixture of the tests of shops, trade, stalls and mail.
#include "gui/ZELGameGuiManager.h"
#include "model/items/ItemStore.h"
#include "protocol/Items.h"
#include "scene/entities/ZELMainPlayer.h"
#include "tests/support/GameTest.h"

class ExchangeTest : public GameTest {
 protected:
  static constexpr uint32_t kSword = 1, kHat = 3, kArrows = 15, kQuestItem = 551;
  static constexpr uint32_t kPurseId = 9000;

  static ZELGameGuiManager& gui() { return *ZELGameGuiManager::getInstance(); }
  static _Object itemOf(uint32_t id, uint32_t baseId, uint32_t count = 1,
                        stObjectLocation at = mainBagLocation({0, 0})) {
    return {.thisId = id, .baseId = baseId, .location = at, .count = count};
  }
  _Object own(const _Object& item) {
    player().AddItem(item, ItemAction::Refresh);
    app().events.emit("EVT_ROLE_ITEM_UPDATED");
    return item;
  }
  // Sets both the purse item in the bag and the silver figure in the user data, so the two agree.
  void ownSilver(uint32_t amount) {
    own(itemOf(kPurseId, ItemId::Silver, amount, mainBagLocation({0, 9})));
    player().m_mainUserData.silver = amount;
  }
  // Of the open money prompt.
  void enterMoney(const std::vector<std::string>& amounts) {
    // The label's parent holds the fields, filled in depth-first order; at() throws if there are
    // more fields than amounts.
    Node* const box = find("đĩnh");
    ASSERT_TRUE(box) << screenTexts();
    size_t index = 0;
    const std::function<void(Node&)> visit = [&](Node& node) {
      if (auto* const field = dynamic_cast<TextField*>(&node)) field->setText(amounts.at(index++));
      for (Node* child : node.children()) visit(*child);
    };
    visit(*box->parent());
    ASSERT_TRUE(tap("Xác nhận"));
  }
  static std::string hex(std::string_view spaced) { return toHex(fromHex(spaced)); }
};
