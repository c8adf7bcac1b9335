// The character window with its tabs, titles, point resets, the barber, and looking at another player.
#include "gui/items/PlayerItems.h"
#include "gui/items/ZELOneKeyEquip.h"
#include "model/items/ItemUtil.h"
#include "res/tables/ZELTableManager.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

namespace item = realm::item;

std::string nameOf(uint32_t baseId) { return GetObjectBase(baseId)->name.text(); }
const t_MainUserData& ownData() { return mainPlayer().m_mainUserData; }
bool wearsWeapon() { return findWornItem(ownedItems(), EquipCell::RightHand) != nullptr; }

void takeOffSword(Player& player) {
  player.tap(nameOf(item::DragonSword));
  player.tap("Tháo xuống");
  player.checkSoon("the sword is taken off", [] { return !wearsWeapon(); });
}

void showSetBonuses(Player& player) {
  player.tap("Hiệu ứng bộ");
  player.checkpoint("set bonuses", "Thần Thánh Tôn");
  player.tapAt(player.placeOf("Trang bị") + engine::Vec2{200, 50});
  player.waitUntilGone("Thần Thánh Tôn");
}

void spendPoints(Player& player) {
  player.tap("Thuộc tính");
  player.checkpoint("attributes", "Chiến Sĩ");
  const int strength = ownData().addedPoints[1];
  player.tapAt(player.placeOf("strength") + engine::Vec2{36, 0});
  player.fill("Số điểm", "5");
  player.checkpoint("adding points", "+ Sức mạnh");
  player.tap("Lưu");
  player.checkSoon("the realm has the points",
                   [&] { return ownData().addedPoints[1] == strength + 5 && ownData().unspentPoints == 15; });
}

void wearTitle(Player& player) {
  player.tap("Danh hiệu");
  player.tap("title2");
  player.see("Ngày hết hạn");
  player.tap("Đeo lên");
  player.waitFor("wear-title", 1);
  player.checkpoint("titles", "Gỡ xuống");
  player.tap("Gỡ xuống");
  player.waitFor("remove-title", 1);
  player.tap("Sự Kiện");
  player.see("title13");
  player.tap("Vĩnh Viễn");
  player.tap("title25");
  player.checkpoint("permanent titles", "Vĩnh viễn");
  player.tap("close");
}

void saveAndWearOutfit(Player& player) {
  player.tap("Thay đồ");
  player.see("Bộ thứ 1");
  player.tap("Đọc T.bị");
  player.tap("Đặt tên");
  player.fill("Tối đa 7 ký tự", "Đi săn");
  player.checkpoint("naming a set", "Nhập tên bộ trang bị");
  player.tap("Đồng ý");
  player.tap("outfitSkill");
  player.checkpoint("skill of a set", "Kỹ năng tự dùng");
  player.tap(ZELTableManager::getInstance()->getSkillBase(realm::skill::GoldenBell)->name.text());
  player.tap("Lưu");
  player.waitFor("save-outfit", 1);
  player.checkpoint("equipment set", "1.Đi săn");

  player.tap("Trang bị");
  takeOffSword(player);
  player.tap("close");
  player.tap("Doi_Trangbi");
  player.checkpoint("equipment sets on the HUD", "Outfit0");
  player.tap("Outfit0");
  player.checkSoon("the set is worn", [] { return ZELOneKeyEquip::getInstance()->isSetWorn(0); });
  player.waitFor("cast", 1);
  player.tap("Doi_Trangbi");
}

void resetPoints(Player& player) {
  player.tell(textf("give LạcHà %u", item::AttributeReset));
  player.tap("Bag");
  player.tap(nameOf(ItemId::SingleAttributeReset));
  player.tap("Sử dụng");
  player.checkpoint("resetting an attribute", "Chọn thuộc tính muốn tẩy");
  player.tap("Sức mạnh");
  player.checkSoon("strength is reset",
                   [] { return ownData().addedPoints[1] == 0 && ownData().unspentPoints == 150; });
  player.tap(nameOf(item::AttributeReset));
  player.tap("Sử dụng");
  player.tap("Xác nhận");
  player.checkSoon("all attributes are reset", [] {
    return !findInBags(ownedItems(), item::AttributeReset) && ownData().unspentPoints == 395;
  });

  player.tell(textf("give LạcHà %u", item::SkillReset));
  player.tap(nameOf(item::SkillReset));
  player.tap("Sử dụng");
  player.tap("Xác nhận");
  player.checkSoon("the skills are reset", [] {
    return ownData().skillPoints > 12 && !mainPlayer().FindSkillByID(realm::skill::WindCut);
  });
}

// The bag is open.
void wearCostume(Player& player) {
  player.tell(textf("give LạcHà %u", item::Costume));
  player.tap(nameOf(item::Costume));
  player.tap("Mặc");
  player.waitUntil("the costume is worn", [] { return findWornItem(ownedItems(), EquipCell::Fashion); });
  player.tap("close");
  player.tap("Character");
  player.checkpoint("a costume on the paper doll", nameOf(item::Costume));
  player.check("it replaces body and armor, and leaves sword and shield",
               gameScene().find("CharNode")->children().size() == 3);
}

void ownCharacter(Player& player) {
  player.tap("Character");
  player.checkpoint("equipment", nameOf(item::DragonSword));
  showSetBonuses(player);
  spendPoints(player);
  wearTitle(player);
  saveAndWearOutfit(player);
  resetPoints(player);
  wearCostume(player);
}

void inspectPartner(Player& player) {
  tapFigure(player, realm::kPartnerName);
  player.tap("Thông tin");
  player.tap("Xem thông tin");
  player.checkpoint("another player's equipment", nameOf(item::IronSword));
  player.tap("Thú cưỡi");
  player.checkpoint("another player's mount", "Tốc độ +");
  player.tap("close");
}

void visitBarber(Player& player) {
  const uint32_t silver = silverInBags(ownedItems());
  player.tell(textf("near LạcHà %u", realm::npc::Barber));
  talkTo(player, "Thợ cắt tóc");
  player.tap("Làm tóc");
  player.tap("Tóc đuôi ngựa");
  player.tap("Đỏ gạch");
  player.checkpoint("hair", "Chi phí: 400 bạc");
  player.tap("Xác nhận");
  player.checkSoon("the new hair is paid for", [&] {
    return silverInBags(ownedItems()) == silver - 400 && mainPlayer().m_sculpt.hairStyle == 3 &&
           mainPlayer().hairColor() == 0xA8442C;
  });
  player.tap("Sửa dung mạo");
  player.tap("Phong trần");
  player.checkpoint("face", "Đổi kiểu đầu");
  player.tap("Xác nhận");
  player.checkSoon("the new face is paid for",
                   [&] { return silverInBags(ownedItems()) == silver - 500 && mainPlayer().m_faceId == 5; });
  player.tap("Tạm biệt");
}

void repairWornSword(Player& player) {
  player.tell(textf("near LạcHà %u", realm::npc::Smith));
  talkTo(player, "Thợ rèn");
  player.tap("Mua bán và sửa chữa");
  player.see("Sửa một món");
  player.tap("close");  // the bag, which covers the HUD
  player.tap("Character");
  player.tap(nameOf(item::DragonSword));
  player.picture("repairing worn gear");
  player.tap("Sửa chữa");
  player.checkSoon("the sword is repaired", [] {
    const _Object* sword = findWornItem(ownedItems(), EquipCell::RightHand);
    return sword->dur == sword->maxDur;
  });
}

void inTown(Player& player) {
  inspectPartner(player);
  visitBarber(player);
  repairWornSword(player);
}

const Scenario kCharacterWindow{
    415,
    "character-window",
    {inGame(ownCharacter, {.window = k21By9}), inGame(inTown, {.preset = "", .window = k16By10})}};

}  // namespace
}  // namespace tour
