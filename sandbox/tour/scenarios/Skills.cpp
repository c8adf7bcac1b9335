// The skill window, and the window of the horse and the companions.
#include "gui/windows/mounts/ZELGuiMount.h"
#include "model/character/ZELAccelKeyManager.h"
#include "model/mounts/CCartoonPet.h"
#include "res/tables/ZELTableManager.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

// Two scenarios, one for the skill window and one for mounts and companions. The first joins a
// school, looks through the skill trees, learns a skill, puts it on a key and casts it. The second
// leads the horse through its states and releases it, tends the companions, then sells and buys
// with the groom. The steps lean on each other: the groom sells the pet that was renamed before,
// and buys back a horse for the one released.
constexpr uint32_t kLightStep = 8;

// Arrival is seen as a change of cell, so the start is read before the command. If the character
// already stood at the destination, the wait could not end.
void goTo(Player& player, uint32_t npcId) {
  const Vec2 start = ownCell();
  player.tell(textf("near LạcHà %u", npcId));
  player.waitUntil("the character has arrived", [&] { return ownCell() != start; });
}

void chooseSchool(Player& player) {
  // Clears the school first, so that the trainer can offer the choice.
  player.tell("school LạcHà 0");
  goTo(player, realm::npc::Trainer);
  talkTo(player, ZELTableManager::getInstance()->getNpcBase(realm::npc::Trainer)->name.text());
  player.tap("Chọn Hệ phái");
  player.checkpoint("choosing a school", "Tiên Thuật");
  player.tap("Võ Thuật");
  player.checkpoint("what the school is", "giáp lá cà");
  player.tap("Theo hệ này");
  player.checkSoon("the school is chosen", [] { return mainPlayer().m_mainUserData.profession == 1; });
}

// Ends with the first school's basic tree.
void browseTrees(Player& player) {
  constexpr const char* kTabs[] = {"Võ", "Cung", "Pháp", "Côn", "Tiên"};
  // A tree counts as shown when the name of at least one skill from its rows in the table is
  // visible.
  const auto showsASkillOf = [&player](uint32_t school, uint32_t tree) {
    return std::ranges::any_of(ZELTableManager::getInstance()->skills, [&](const auto& entry) {
      const _SkillBase& row = entry.second;
      return row.school == school && row.branch == tree && player.sees(row.name.text());
    });
  };
  // Counts down from 5 to 1 and tests for >= 1, so the unsigned counter stops at 0 and does not
  // wrap. The tabs are indexed from 0, hence school - 1. The last round is school 1, tree 1, where
  // learnAndCast() finds its skill.
  for (uint32_t school = std::size(kTabs); school >= 1; --school) {
    player.tap(kTabs[school - 1]);
    for (uint32_t tree = 4; tree >= 1; --tree) {
      player.tap(textf("skillTree%u", tree));
      player.waitUntil(textf("tree %u of school %u has a skill", tree, school),
                       [&] { return showsASkillOf(school, tree); });
    }
  }
}

void learnAndCast(Player& player) {
  chooseSchool(player);
  player.tap("Skills");
  player.checkpoint("skill tree", "Điểm kỹ năng:");
  browseTrees(player);
  player.tap("Khinh thân");
  player.checkpoint("a skill that can be learned", "Cấp tiếp theo");
  player.tap("Học kỹ năng");
  player.see("Khinh thân (1 cấp)");
  player.tapWhenEnabled("Tăng cấp");
  player.checkpoint("the skill is learned and raised", "Khinh thân (2 cấp)");
  // Learning and raising cost one point each, so the character must have come with 12.
  player.checkSoon("two points are spent", [] { return mainPlayer().m_mainUserData.skillPoints == 10; });

  player.tap("Phím tắt");
  player.tap("skillSlot2");
  player.waitFor("shortcuts", 1);
  player.picture("shortcut slots");
  unsigned type = 0, id = 0;
  // Only the return value matters here; type and id are just places for the call to write to.
  // Putting a skill on a key must not have removed the item keys.
  player.check("the item keys stay",
               ZELAccelKeyManager::getInstance()->GetID(kFirstItemKey, kItemKeyGroup, type, id));

  player.tap("Kỹ năng");
  player.tap("Cung");
  player.tap("Sủng");
  player.tap("Thuần thú");
  player.picture("a tree of another school");
  player.tap("Học kỹ năng");
  player.checkpoint("another school is refused", "không thể học hệ khác!");
  // The refusal has its own box, which is closed before the window behind it.
  player.tap("OK");
  player.tap("close");

  // The second slot is index 1, and SkillBtn2 casts from it.
  player.check("the skill is on its key", mainPlayer().m_hotkeySkillIds[1] == kLightStep);
  player.tap("SkillBtn2");
  player.waitFor("cast", 1);
}

void horse(Player& player) {
  player.tap("Mounts");
  player.checkpoint("horse", "Tăng tốc độ di chuyển: 30");
  player.tap("Theo sau");
  player.checkSoon("the horse follows",
                   [] { return ZELGuiMount::GetHorseData()->state == HorseState::Following; });
  player.tap("close");
  nearestFigure(player, "Chiến mã");
  player.picture("the horse on the map");
  // One button does both: it mounts the following horse here, and a few lines below it dismounts,
  // which puts the horse away.
  player.tap("LenNgua");
  player.checkSoon("riding", [] { return ZELGuiMount::GetHorseData()->state == HorseState::Ridden; });
  player.waitUntilGone("Chiến mã");
  player.picture("riding");
  player.tap("LenNgua");
  player.checkSoon("on foot", [] { return ZELGuiMount::GetHorseData()->state == HorseState::PutAway; });

  player.tap("Mounts");
  // The character has no horse from here on. groom() relies on that when it takes any horse data
  // as proof of a purchase.
  player.tap("Thả");
  player.tap("Xác nhận");
  player.checkpoint("the horse is released", "Bạn vẫn chưa có ngựa");
}

// Needs the mounts window that horse() leaves open.
void companions(Player& player) {
  player.tap("Thú cưng");
  player.checkpoint("pet", "Bạo kích: 5");
  player.tap("Đổi tên");
  player.fill("input", "Gió Bấc");
  player.checkpoint("renaming the pet", "Đặt tên Thú cưng");
  player.tap("Đồng ý");
  player.checkSoon("the pet has its new name",
                   [] { return ZELGuiMount::GetPetData(CompanionKind::Pet)->name.view() == "Gió Bấc"; });
  player.tap("Bảo tiêu");
  player.checkpoint("bodyguard", "Thiết Hổ");
}

void cartoonPets(Player& player) {
  player.tap("Thế thân");
  player.tapWhenEnabled("Thả ra");
  player.tapWhenEnabled("Mở sửa tự động");
  player.see("chưa biết sửa trang bị");
  player.tapWhenEnabled("Thu về");
  player.tapWhenEnabled("Bắt đầu tu luyện");
  player.see("Được nhận nuôi (TiểuMai)");
  player.waitUntil("the training can end", [&] { return player.isEnabled("Kết thúc tu luyện"); });
  player.checkpoint("a cartoon pet in training", "Linh khí: 80-100");
  player.tap("Kết thúc tu luyện");
  player.see("Thu gọn");
  // Read before drawing, because the amount gained is not fixed; the check asks only for an
  // increase.
  const int64_t before = mainPlayer().m_exp;
  player.tapWhenEnabled("Lấy ra");
  player.checkSoon("its experience is drawn", [&] { return mainPlayer().m_exp > before; });

  player.tap("Sau");
  player.tapWhenEnabled("Nạp điểm");
  // The input box is found by its distance from the unit's label, 40 to the left.
  player.tapAt(player.placeOf("lượng") - Vec2{40, 0});  // the box beside the unit
  player.tap("1");
  player.tap("Xác nhận");
  player.checkpoint("buying training time", "4 giờ 0 phút 0 giây");
  player.tap("Xác nhận");
  player.see("Thời gian tu luyện còn lại:4 giờ");
  player.tapWhenEnabled("Đặt tên");
  // groom() looks for this name when it sells the pet, and for the 4 hours bought above.
  player.fill("input", "Tiểu Hổ");
  player.tap("Đồng ý");
  player.waitFor("cartoon-rename", 1);
  player.checkpoint("the second cartoon pet", "Tiểu Hổ");
  player.tap("close");

  player.tell("adoption-offer LạcHà");
  player.tap("Chấp nhận");
  player.waitFor("adoption-answer", 1);
}

void groom(Player& player) {
  goTo(player, realm::npc::Groom);
  talkTo(player, "Mã phu");
  player.tap("Bảo bối thế thân");
  player.tap("Bán Tiểu Hổ");
  player.see("còn 4 giờ");
  player.tap("Bán lấy 1 lượng");
  // One of the two pets is left after the sale, and the purchase below brings the count back to 2.
  player.checkSoon("a cartoon pet is sold", [] { return GetCartoonPetList()->size() == 1; });
  talkTo(player, "Mã phu");
  player.tap("Bảo bối thế thân");
  player.tap("Mua Hổ con");
  player.checkSoon("a cartoon pet is bought", [] { return GetCartoonPetList()->size() == 2; });
  talkTo(player, "Mã phu");
  player.tap("Mua ngựa");
  player.checkSoon("a horse is bought", [] { return ZELGuiMount::GetHorseData() != nullptr; });
}

void mounts(Player& player) {
  horse(player);
  companions(player);
  cartoonPets(player);
  groom(player);
}

const Scenario kSkills{540, "skills", {inGame(learnAndCast, {.window = k16By10})}};
const Scenario kMounts{545, "mounts", {inGame(mounts, {.window = k21By9})}};

}  // namespace
}  // namespace tour
