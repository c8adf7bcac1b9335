/*
 * Sets up the ground shared by the item tests: six item types that a test can own, deliver and
 * look for in requests. give() feeds an item in as a server message, and sentOnly() then compares
 * what the next step sent.
 */
#pragma once
#include "gui/ZELGameGuiManager.h"
#include "model/items/SampleItems.h"
#include "support/GameTest.h"

// A running game with a few item types of its own.
class ItemGameTest : public GameTest {
 protected:
  enum : uint32_t { Sword = 9001, Ring, Potion, Pouch, Letter, Reserve };

  ItemGameTest() {
    addItemRow(Sword, ItemKind::Sword, "Gươm").price = 400;
    addItemRow(Ring, ItemKind::Ring, "Khuyên");
    addItemRow(Potion, ItemKind::Potion, "Thuốc", 10);
    _ObjectBase& pouch = addItemRow(Pouch, ItemKind::SubBag, "Bị cói");
    pouch.physAttackMax = 4;
    pouch.magicAttackMax = 3;
    addItemRow(Letter, ItemKind::Quest, "Mật chỉ");
    addItemRow(Reserve, ItemKind::ManaReserve, "Bầu phép").equipSlot = EquipCell::Jewelry;
  }

  _Object give(const _Object& item) {
    feed(stAddObjectPropertyUserCmd{.object = item});
    test.frame();
    // Cleared after the frame, so that requests set off by the arrival itself do not count in a
    // later sentOnly().
    sent.clear();
    return item;
  }
  _Object give(uint32_t thisId, uint32_t baseId, stObjectLocation at = mainBagLocation({0, 0}),
               uint32_t count = 1) {
    return give(sampleItem(thisId, baseId, at, count));
  }

  // Requires exactly one request since the last clear; the same bytes sent twice fail too.
  testing::AssertionResult sentOnly(std::string_view hex) {
    const bool matches = sent.size() == 1 && sent[0] == fromHex(hex);
    return testing::AssertionResult(matches) << sent.size() << " requests, the last " << lastSentHex();
  }
  bool toastSays(const std::string& text) {
    test.frame();
    return screenTexts().find(text) != std::string::npos;
  }
};
