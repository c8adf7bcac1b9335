/*
 * Tests the outfits of ZELOneKeyEquip: editing and saving them, changing into one, and the skill
 * that follows. equipSet sends one move for each owned piece that isn't in its place yet, and the
 * server's answer is played by own, which reports where an item is now. Until such a report
 * arrives, the item store still shows the old places, so many cases press again or wait in
 * between. Time passes only through test.run and test.frame, which makes the waits for the skill
 * exact. The last test uses the outfit tab itself.
 */
#include "CharacterFixture.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/items/ZELOneKeyEquip.h"
#include "protocol/Combat.h"
#include "protocol/Skills.h"
#include "res/tables/ZELTableManager.h"

namespace {

namespace item = realm::item;

class Outfits : public CharacterFixture {
 public:
  // Slots of an outfit, which aren't the cells of the server: slot 4 becomes finger place 1, slot
  // 9 the right hand, and slots from 11 on the jewelry places.
  static constexpr int kRightRing = 4, kWeapon = 9, kFirstJewel = 11;
  ZELOneKeyEquip& sets = *ZELOneKeyEquip::getInstance();

  // Leaves the change half done: the move has been sent, but the sword is still reported in the
  // bag, so the skill has to wait.
  void equipSwordWithSkill() {
    feed(stAddUserSkillPropertyUserCmd{.skillId = realm::skill::GoldenBell, .level = 1});
    own(1, item::IronSword, mainBagLocation({0, 0}));
    sets.setSlotItem(0, kWeapon, 1);
    sets.setSetSkill(0, realm::skill::GoldenBell);
    sets.equipSet(0);
  }
  size_t casts() const { return allSent<SkillCast>().size(); }
};

TEST_F(Outfits, SavingOneSetKeepsTheEditsOfOthers) {
  sets.setSetName(2, "abc");
  // An index past the end means the last set, so this edits index 9, shown as number 10. Below, -3
  // means the first set.
  sets.setSetName(12, "last");
  // Drops what was sent before, so that sent[0] is the saved set.
  sent.clear();
  ASSERT_TRUE(sets.save(2));
  ASSERT_EQ(sent[0].size(), 366u);
  // After the header and the index 2 comes the name with its number in front: 33 2e 61 62 63 is
  // "3.abc".
  EXPECT_EQ(sent[0].substr(0, 16), fromHex("0452 00000000 02000000 332e616263 00"));
  EXPECT_EQ(toHex(sent[0].substr(362)), "64000000");
  expectLastSent("0453 00000000 64000000");

  OutfitList reply{};
  reply.sets[2].name.set("server");
  // The unset mark of the server has to read as skill 0. The index in this reply is 0 too and is
  // put right to 2.
  reply.sets[2].skillId = One_Key_Equip::kUnsetSkill;
  feed(reply);
  EXPECT_EQ(sets.getSetName(2), "server");
  EXPECT_EQ(+sets.getSet(2)->index, 2u);
  EXPECT_EQ(sets.getSetSkill(2), 0u);
  // The other set was edited but not saved, so the reply mustn't replace its name.
  EXPECT_EQ(sets.getSetName(9), "10.last");
  EXPECT_EQ(sets.getSetName(-3), "Bộ thứ 1");
}

TEST_F(Outfits, NothingSucceedsWithoutAConnection) {
  own(1, item::IronSword, mainBagLocation({0, 0}));
  sets.setSlotItem(4, kWeapon, 1);
  setConnected(false);
  EXPECT_FALSE(sets.save(4));
  sets.equipSet(4);
  EXPECT_EQ(sets.getCurrentEquippedSetIndex(), -1);
  // The failed save leaves the edits pending, so an empty list from the server doesn't wipe the
  // set.
  feed(OutfitList{});
  EXPECT_TRUE(sets.isConfigured(4));
}

TEST_F(Outfits, SendsEachPieceToItsOwnPlace) {
  auto& rows = ZELTableManager::getInstance()->objects;
  rows[item::Rose].kind = ItemKind::HonorCharm;  // a second kind of jewelry
  own(1, item::JadeRing, mainBagLocation({0, 0}));
  own(2, item::Pendant, mainBagLocation({1, 0}));
  own(3, item::Rose, mainBagLocation({2, 0}));
  own(4, item::IronSword, wornLocation(EquipCell::RightHand));
  const std::pair<int, uint32_t> slots[] = {
      {0, 99}, {kRightRing, 1}, {kWeapon, 4}, {kFirstJewel, 2}, {kFirstJewel + 1, 3}};
  for (const auto& [slot, id] : slots) sets.setSlotItem(1, slot, id);
  sets.equipSet(1);
  const auto moves = allSent<stSwapObjectPropertyUserCmd>();
  ASSERT_EQ(moves.size(), 3u);
  EXPECT_TRUE(moves[0].to == wornLocation(EquipCell::Finger, 1));
  EXPECT_TRUE(moves[1].to == wornLocation(EquipCell::Jewelry, 0));
  EXPECT_TRUE(moves[2].to == wornLocation(EquipCell::Jewelry, 1));
  EXPECT_EQ(sets.getCurrentEquippedSetIndex(), 1);
}

TEST_F(Outfits, APieceInTheStorageStaysThereAndIsNamed) {
  own(1, item::IronSword, {LocationType::Storage, 0, 0, 0});
  own(2, item::JadeRing, mainBagLocation({0, 0}));
  sets.setSlotItem(0, kWeapon, 1);
  sets.setSlotItem(0, kRightRing, 2);
  // The sword in the storage gives no move, but it mustn't stop the ring from being put on.
  sets.equipSet(0);
  const auto moves = allSent<stSwapObjectPropertyUserCmd>();
  ASSERT_EQ(moves.size(), 1u);
  EXPECT_EQ(+moves[0].thisId, 2u);
  test.frame();
  EXPECT_NE(screenTexts().find("Thiếu: "), std::string::npos) << screenTexts();
  const auto* const chat = ZELGameGuiManager::getInstance()->window<ZELGuiChat>();
  ASSERT_TRUE(chat && !chat->messages().empty()) << "it can still be read when the toast has gone";
  EXPECT_TRUE(chat->messages().back().text.starts_with("Thiếu: "));
}

TEST_F(Outfits, JewelsOfOneSetDontReplaceEachOther) {
  std::vector<uint32_t> kinds;
  // Collects the kinds that belong in a jewelry cell. Three different ones are needed, because two
  // pieces of one kind might compete for the same place.
  for (uint32_t kind = 1; kind < 256; ++kind)
    if (IsEquipItem(kind) == EquipCell::Jewelry) kinds.push_back(kind);
  ASSERT_GE(kinds.size(), 3u);
  auto& rows = ZELTableManager::getInstance()->objects;
  rows[item::Pendant].kind = kinds[0];
  rows[item::Rose].kind = kinds[1];
  rows[item::Bouquet].kind = kinds[2];
  own(1, item::Bouquet, wornLocation(EquipCell::Jewelry, 0));  // not of the set
  own(2, item::Pendant, mainBagLocation({0, 0}));
  own(3, item::Rose, mainBagLocation({1, 0}));
  sets.setSlotItem(0, kFirstJewel, 2);
  sets.setSlotItem(0, kFirstJewel + 1, 3);
  sets.equipSet(0);
  auto moves = allSent<stSwapObjectPropertyUserCmd>();
  ASSERT_EQ(moves.size(), 2u);
  // Nothing is reported between the two moves, so the second has to take into account where the
  // first one goes.
  EXPECT_FALSE(moves[0].to == moves[1].to);

  // Longer than the three seconds for which a sent move is awaited. After that, only the reported
  // places count.
  test.run(3.1f);  // no answer is expected any more
  own(3, item::Rose, wornLocation(EquipCell::Jewelry, 1));
  sent.clear();
  sets.equipSet(0);
  moves = allSent<stSwapObjectPropertyUserCmd>();
  ASSERT_EQ(moves.size(), 1u);
  // The rose already lies in place 1, so the pendant has to replace the bouquet in place 0.
  EXPECT_TRUE(moves[0].to == wornLocation(EquipCell::Jewelry, 0));

  // Another set with the same pendant, exchanged for this one before the server answers: only the rose comes
  // back.
  test.run(3.1f);
  own(2, item::Pendant, wornLocation(EquipCell::Jewelry, 0));
  own(1, item::Bouquet, mainBagLocation({0, 0}));
  sets.setSlotItem(1, kFirstJewel, 2);
  sets.setSlotItem(1, kFirstJewel + 1, 1);
  // The pendant stays and the bouquet is sent to place 1, where the rose still is according to the
  // last report.
  sets.equipSet(1);
  sent.clear();
  sets.equipSet(0);
  moves = allSent<stSwapObjectPropertyUserCmd>();
  // Judged by the reports alone, nothing would have to move. The pending bouquet counts, so the
  // rose is sent to place 1 again.
  ASSERT_EQ(moves.size(), 1u);
  EXPECT_EQ(+moves[0].thisId, 3u);
  EXPECT_TRUE(moves[0].to == wornLocation(EquipCell::Jewelry, 1));
}

TEST_F(Outfits, UsesTheSkillShortlyAfterTheItemsAreWorn) {
  equipSwordWithSkill();
  // A second without a report: the skill mustn't be used yet. After the report it follows between
  // 0.25 and 0.6 seconds later.
  test.run(1);
  own(1, item::IronSword, wornLocation(EquipCell::RightHand));
  test.run(0.25f);
  EXPECT_EQ(casts(), 0u);
  test.run(0.35f);
  EXPECT_EQ(casts(), 1u);
}

TEST_F(Outfits, AnAttackIsForgottenWhenThePlayerGoesElsewhere) {
  constexpr uint32_t kBoar = 101;
  enterMap("fenghuangcheng-main", 45, 54);
  addNpc(1000001, kBoar, 46, 54);
  feed(stAddUserSkillPropertyUserCmd{.skillId = realm::skill::WindCut, .level = 1});
  own(1, item::IronSword, mainBagLocation({0, 0}));
  sets.setSlotItem(0, kWeapon, 1);
  sets.setSetSkill(0, realm::skill::WindCut);
  // With the list empty, the skill doesn't depend on the weapon that never arrives.
  ZELTableManager::getInstance()->skills.at(realm::skill::WindCut).weaponKinds = {};  // he never gets it
  // The first round proves that the attack does happen after the wait. Without it, the missing
  // cast in the second round would prove nothing.
  for (const bool leaves : {false, true}) {
    sent.clear();
    sets.equipSet(0);
    if (leaves) scene().gotoGrid(45, 58, true);
    test.run(4);
    EXPECT_EQ(casts() == 0, leaves);
  }
}

// Unless the set brings another attack, the player has to know why he no longer strikes.
TEST_F(Outfits, WarnsOfTheWrongWeaponOnlyIfTheFightEnds) {
  constexpr uint32_t kBoar = 101;
  enterMap("fenghuangcheng-main", 45, 54);
  addNpc(1000001, kBoar, 46, 54);
  // Changes the weapon in the player's look, which arrives separately from the item itself.
  const auto hold = [&](uint32_t weapon) {
    ownLook.sculpt.rightHand = weapon;
    feed(CharacterData{.data = ownLook});
  };
  auto& skills = ZELTableManager::getInstance()->skills;
  for (const uint32_t skill : {realm::skill::WindCut, realm::skill::FirePalm, realm::skill::GoldenBell})
    feed(stAddUserSkillPropertyUserCmd{.skillId = skill, .level = 1});
  // The first attack goes with the sword and the second with the bow, so changing to the bow ends
  // the first one.
  skills.at(realm::skill::WindCut).weaponKinds.set("105");
  skills.at(realm::skill::FirePalm).weaponKinds.set("109");
  sets.setSlotItem(0, kWeapon, 1);
  for (const uint32_t skill : {realm::skill::FirePalm, realm::skill::GoldenBell}) {
    own(1, item::Bow, mainBagLocation({0, 0}));
    hold(item::IronSword);
    // The fight has to be running before the set is put on, or there would be nothing to warn
    // about.
    scene().m_mainPlayer->OnSelectSkill(realm::skill::WindCut, true);
    test.run(1);
    sets.setSetSkill(0, skill);
    sets.equipSet(0);
    own(1, item::Bow, wornLocation(EquipCell::RightHand));
    hold(item::Bow);
    test.run(2);
    EXPECT_EQ(+allSent<SkillCast>().back().skillId, skill);
    // With FirePalm the fight goes on with the bow. GoldenBell is used as well, but WindCut can't
    // continue after it, so the warning appears.
    EXPECT_EQ(sees("Không có vũ khí tương ứng"), skill == realm::skill::GoldenBell) << screenTexts();
  }
}

TEST_F(Outfits, UsesTheSkillAfterThreeSecondsIfAMoveIsRefused) {
  equipSwordWithSkill();
  // The sword is never reported as worn. The skill waits until 2.9 seconds have passed and is used
  // by 3.2.
  test.run(2.9f);
  EXPECT_EQ(casts(), 0u);
  test.run(0.3f);
  EXPECT_EQ(casts(), 1u);
}

// In a fight, loot and wear are reported all the time.
TEST_F(Outfits, APressCountsWhateverIsReportedMeanwhile) {
  own(1, item::IronSword, wornLocation(EquipCell::RightHand));
  own(2, item::JadeRing, mainBagLocation({0, 0}));
  sets.setSlotItem(0, kWeapon, 1);
  sets.setSlotItem(1, kRightRing, 2);
  // Counts up with each report, so that the potion and the wear of the sword really change and the
  // windows have a reason to refresh.
  uint16_t potions = 0;
  // Reports items between press and lift. If a refresh replaced the pressed node, the lift would
  // find nothing to complete.
  const auto pressDuringNews = [&](const std::string& name) {
    test.frame();
    const Node* const pressed = find(name);
    ASSERT_TRUE(pressed) << name;
    test.press(pressed->parent()->toWorld(pressed->position() + Vec2{5, 0}));
    own(3, item::MediumHpPotion, mainBagLocation({1, 0}), ++potions);
    _Object sword = makeItem(1, item::IronSword, wornLocation(EquipCell::RightHand));
    sword.dur = potions;
    feed(stAddObjectPropertyUserCmd{.action = ItemAction::Refresh, .object = sword});
    test.frame();
    test.lift();
    test.frame();
  };
  tapAll({"Doi_Trangbi"});
  sent.clear();
  pressDuringNews("Outfit1");
  // Set 1 has just the ring, so one move shows that the press counted.
  EXPECT_EQ(allSent<stSwapObjectPropertyUserCmd>().size(), 1u);

  openWindow(ZELGuiCharacterProperty::kEquipmentTab);
  pressDuringNews(nameOf(item::IronSword));
  EXPECT_TRUE(sees("Tháo xuống")) << screenTexts();
}

// On a slow line.
TEST_F(Outfits, ASetThatIsPressedAgainComesBack) {
  own(1, item::IronSword, wornLocation(EquipCell::RightHand));
  own(2, item::SteelBlade, mainBagLocation({0, 0}));
  sets.setSlotItem(0, kWeapon, 1);
  sets.setSlotItem(1, kWeapon, 2);
  sets.equipSet(1);
  // The sword is still reported as worn, but the blade is on its way to the same hand. The sword
  // therefore has to be sent again and not be taken as already in place.
  sets.equipSet(0);
  const auto moves = allSent<stSwapObjectPropertyUserCmd>();
  ASSERT_EQ(moves.size(), 2u);
  EXPECT_EQ(+moves[1].thisId, 1u);
  EXPECT_TRUE(moves[1].to == wornLocation(EquipCell::RightHand));
}

TEST_F(Outfits, TheTabBrowsesRenamesAndRemovesItems) {
  own(1, item::IronSword, wornLocation(EquipCell::RightHand));
  openWindow(ZELGuiCharacterProperty::kDressupTab);
  // Going back from the first set leads to the last, index 9. The second button then fills it with
  // what is worn.
  tapAll({"<", "Đọc T.bị", "Đặt tên"});
  // This name isn't accepted: the dialog stays open, and the next fill finds its input again.
  ASSERT_TRUE(fill("input", "săn "));
  tapAll({"Đồng ý"});
  ASSERT_TRUE(fill("input", "Đi săn"));
  tapAll({"Đồng ý"});
  EXPECT_EQ(sets.getSetName(9), "10.Đi săn");

  const Node* sword = find(nameOf(item::IronSword));
  ASSERT_TRUE(sword);
  test.press(sword->parent()->toWorld(sword->position()));
  // Held this long, the press removes the item at once. A set without items doesn't count as
  // configured, even if it has a name.
  test.run(0.65f);
  test.lift();
  EXPECT_FALSE(sets.isConfigured(9));
  // Fills the set again to test the other way, a short tap and the button in the tip.
  tapAll({"Đọc T.bị", nameOf(item::IronSword).c_str(), "Bỏ khỏi bộ"});
  EXPECT_FALSE(sets.isConfigured(9));
}

}  // namespace
