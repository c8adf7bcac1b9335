/*
 * Keeps the realm's quests in one constant array and hands it out whole or one entry at a time by
 * id. Quests are tied together by number alone: `after` names the quest that must be done first,
 * and 0 leaves a quest free of any. Callers that loop over the array meet the quests in the order
 * written here, so that order also decides the order of dialog pages and hints. The array has
 * static storage, so pointers and references into it stay valid for the whole run, and dialog
 * actions rely on this when they capture a quest by reference.
 */
#include "sandbox/realm/services/quests/QuestTable.h"

#include "sandbox/realm/world/Ids.h"

namespace realm {
namespace {

// Ids must be unique, since players' saved logs and the client know a quest only by its id. Each
// `after` other than 0 must name an entry here, because the quest command follows these numbers
// back to 0 without a null check; a circle would keep it running forever. Ids below 10000 form the
// chain that hints lead through, here 1 to 8, and higher ones are side quests. An entry without an
// objective, such as quest 1, is a Meet with a count of 1. Initializers have to keep the order in
// which Quest declares its fields.
constexpr Quest kQuests[] = {
    // The chain for beginners
    {.id = 1,
     .name = "Ra mắt Võ sư",
     .level = 1,
     .giver = npc::Elder,
     .receiver = npc::Trainer,
     .reward = {.experience = 60, .silver = 50, .item = item::SmallHpPotion, .count = 5},
     .offer = "Muốn đi xa thì phải có võ phòng thân. Hãy tới chào Võ sư, ông ấy đứng bên kia giếng nước.",
     .thanks = "Trưởng làng gửi tới à? Tốt. Cầm lấy ít thuốc, rồi ta giao việc."},
    {.id = 2,
     .after = 1,
     .name = "Ra Đông Giao",
     .level = 1,
     .giver = npc::Trainer,
     .receiver = npc::Guard,
     .reward = {.experience = 100, .silver = 50},
     .offer = "Lính canh ngoài Đông Giao đang cần người. Cứ theo đường lớn về phía đông, qua cầu là ra khỏi "
              "thành.",
     .thanks = "Có người tới giúp rồi! Tôi đang đau đầu vì lũ lợn rừng."},
    {.id = 3,
     .after = 2,
     .name = "Lợn rừng phá ruộng",
     .level = 2,
     .giver = npc::Guard,
     .receiver = npc::Guard,
     .objective = {.kind = Objective::Kill, .id = npc::Boar, .count = 3, .source = npc::Boar},
     .reward = {.experience = 200, .silver = 100, .item = item::LeatherBracer},
     .offer = "Lợn rừng ủi nát ruộng của dân. Hãy hạ ba con: bấm vào một con là bạn sẽ xông tới đánh. Con "
              "nào ai hạ đòn cuối thì tính cho người ấy.",
     .thanks = "Khá lắm! Đôi bao tay này là của bạn, mở hành trang ra mà đeo."},
    {.id = 4,
     .after = 3,
     .name = "Nanh lợn rừng",
     .level = 3,
     .giver = npc::Guard,
     .receiver = npc::Guard,
     .objective = {.kind = Objective::Deliver, .id = item::BoarTusk, .count = 4, .source = npc::Boar},
     .reward = {.experience = 300, .silver = 150, .item = item::SmallMpPotion, .count = 5},
     .offer =
         "Quan trên đòi bằng chứng. Mang về cho tôi bốn chiếc nanh: bấm vào đồ rơi trên đất để nhặt. Khi "
         "Tự đánh, muốn nhặt đồ thì bật Nhặt vật phẩm ở trang Nhặt đồ của Thiết lập.",
     .thanks = "Đủ cả bốn. Giờ thì quan trên hết đường bắt bẻ."},
    {.id = 5,
     .after = 4,
     .name = "Đào quặng sắt",
     .level = 4,
     .giver = npc::Guard,
     .receiver = npc::Guard,
     .objective = {.kind = Objective::Own, .id = item::IronOre, .count = 3, .source = npc::IronVein},
     .reward = {.experience = 400, .silver = 150},
     .offer = "Thanh kiếm của bạn mẻ cả rồi. Qua cầu, đi về phía đông có mỏ sắt. Hãy đào lấy ba cục quặng.",
     .thanks = "Quặng tốt đấy. Cứ giữ lấy, về thành sẽ dùng tới."},
    {.id = 6,
     .after = 5,
     .name = "Trở về thành",
     .level = 4,
     .giver = npc::Guard,
     .receiver = npc::Grocer,
     .reward = {.experience = 300, .silver = 100, .item = item::TownScroll, .count = 2},
     .offer = "Ở đây yên rồi. Hãy về thành, ghé Chủ tạp hóa ở phố chợ mà sắm sửa.",
     .thanks = "Khách quý từ Đông Giao về! Mời vào, mời vào."},
    {.id = 7,
     .after = 6,
     .name = "Sắm đai lưng",
     .level = 5,
     .giver = npc::Grocer,
     .receiver = npc::Grocer,
     .objective = {.kind = Objective::Own, .id = item::ClothBelt, .count = 1, .source = npc::Grocer},
     .reward = {.experience = 400, .silver = 200},
     .offer = "Đi đường xa mà không có đai lưng sao được? Xem hàng của tôi và mua một chiếc Đai vải nhé.",
     .thanks = "Vừa như in! Giờ hãy tới Thợ rèn ở phía tây quảng trường, ông ấy đang đợi số quặng của bạn."},
    {.id = 8,
     .after = 7,
     .name = "Tự tay rèn đao",
     .level = 5,
     .giver = npc::Smith,
     .receiver = npc::Elder,
     .objective = {.kind = Objective::Own, .id = item::SteelBlade, .count = 1, .source = npc::Smith},
     .reward = {.experience = 900, .silver = 500, .item = item::SmallBag},
     .offer =
         "Dùng lò của ta: chọn Đao thép, bấm dấu + để bỏ vào ba cục quặng, rồi Chế tạo. Xong thì mang cho "
         "Trưởng làng xem.",
     .thanks =
         "Biết đánh, biết mua, biết rèn. Nếu chưa theo Hệ phái nào, hãy tới Võ sư mà chọn. Có điểm kỹ năng "
         "thì nhớ học thêm."},

    {.id = 10001,
     .name = "Nhân sâm cho Dược sư",
     .level = 3,
     .giver = npc::Apothecary,
     .receiver = npc::Apothecary,
     .objective = {.kind = Objective::Deliver, .id = item::Ginseng, .count = 3, .source = npc::GinsengPlant},
     .reward = {.experience = 250, .silver = 200, .item = item::RiceCake, .count = 5},
     .offer = "Tiệm hết nhân sâm rồi. Ngay ngoài cổng Đông Giao có mấy bụi, hái giúp tôi ba củ nhé.",
     .thanks = "Củ nào cũng mập. Cầm mấy cái bánh mà ăn đường."},
    // The client's catalog of daily activities knows this id.
    {.id = 20612,
     .name = "Huấn luyện Tân Thủ",
     .level = 5,
     .giver = npc::Trainer,
     .receiver = npc::Trainer,
     .objective = {.kind = Objective::Kill, .id = npc::Wolf, .count = 3, .source = npc::Wolf},
     .reward = {.experience = 600, .silver = 300, .item = item::Dragonfly, .count = 2},
     .offer = "Bài tập hôm nay: hạ ba con Sói xám ở Đông Giao rồi về báo cho ta.",
     .thanks = "Hôm nay thế là đủ. Mai lại tới.",
     .isDaily = true},
};

}  // namespace

// The span refers to the array itself, so nothing is copied and addresses taken from it equal
// those that findQuest returns.
std::span<const Quest> allQuests() { return kQuests; }

// Ids also arrive from client requests, commands and saved logs, so null is an ordinary answer
// that callers must expect.
const Quest* findQuest(uint32_t id) {
  // A linear search that compares the `id` field of each entry. If two entries shared an id, the
  // later one could never be found.
  const Quest* const found = std::ranges::find(kQuests, id, &Quest::id);
  // For id 9, which no entry has, the search stops at the end pointer, which must not be
  // dereferenced and therefore becomes null.
  return found == std::end(kQuests) ? nullptr : found;
}

}  // namespace realm
