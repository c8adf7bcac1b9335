// The guilds and families that exist from the start, and those of a prepared king.
#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/Groups.h"

namespace realm {
namespace {

// Fills the world with groups that nobody had to found. At the start addSampleGroups adds a fixed
// set, and giveGroups later adds a family and a guild for each character created as a king. Both
// hand finished records to addGroup, in which the first member is the leader.
constexpr GroupKind kGuild = GroupKind::Guild, kFamily = GroupKind::Family;

// A name may stand in both a guild and a family, but not in two groups of one kind, as a player is
// looked up by kind and name. The leader has to come first in each list; the order of the others
// is free.
const Group kSampleGroups[] = {
    {kGuild,
     "Thiên Kiếm Môn",
     "Kiếm khách bốn phương, cùng luyện Thiên Kiếm. Nhận từ cấp 1.",
     2,
     5,
     9200,
     {{"ĐộcCôKiếm", "Kiếm Thánh", 5400}, {"LụcVânTiên", "Hộ pháp", 3100}}},
    {kGuild,
     "Bách Hoa Cốc",
     "Trăm hoa đua nở. Tối thứ bảy cả cốc cùng đi săn.",
     1,
     4,
     7400,
     {{"HồngLiên", "Cốc chủ", 4700}, {"NguyệtNga", "Sứ giả", 2250}, {"TúUyên", "", 640}}},
    {kGuild,
     "Hắc Long Hội",
     "",
     3,
     3,
     3900,
     {{"TrầnPhong", "Hội chủ", 2900}, {"YếtKiêu", "", 880}, {"HắcPhong", "Tiên phong", 1500}}},
    {kFamily,
     "Bạch Gia",
     "Một nhà thương nhau, có phúc cùng hưởng.",
     1,
     2,
     860,
     {{"BạchLiên", "Gia chủ", 720}, {"BạchHổ", "", 150}}},
    {kFamily,
     "Lục Gia",
     "Thấy việc nghĩa thì làm.",
     2,
     3,
     1540,
     {{"LụcVânTiên", "Gia chủ", 1300}, {"NguyệtNga", "", 990}}},
};

void addSampleGroups(World& world) {
  // A world that has any group already is left alone, so the samples neither appear twice nor mix
  // with groups that exist.
  if (!allGroups(world).empty()) return;
  for (const Group& group : kSampleGroups) addGroup(world, group);
}

// The members are the same for every king, so they follow the newest one.
void giveGroups(Player& king, Preset preset) {
  if (preset != Preset::King) return;
  // Both groups take the country from the king, so it has to be set before this event.
  const uint32_t country = king.character.country;
  addGroup(king.world, {kFamily,
                        "Họ " + king.name(),
                        "Giỗ tổ vào rằm tháng ba, cả họ nhớ về.",
                        country,
                        3,
                        1200,
                        {{king.name(), "Gia chủ", 2100},
                         {"LãngTử", "Nhị ca", 340},
                         {"ThuCúc", "Tiểu muội", 95},
                         {"AnDương", "", 12}}});
  // The king comes first here as well, which makes it the leader. The line break in the note is
  // part of the text, and an empty title means that the member has none.
  addGroup(king.world, {kGuild,
                        "Bang " + king.name(),
                        "20 giờ tối nay họp bang ở cổng thành.\nAi vắng xin báo trước.",
                        country,
                        4,
                        8100,
                        {{king.name(), "Bang chủ", 6200},
                         {"BạchLiên", "Tả hộ pháp", 2480},
                         {"BạchHổ", "", 410},
                         {"LãngTử", "Đường chủ", 1320},
                         {"ThuCúc", "", 260},
                         {"AnDương", "Trưởng lão", 3050},
                         {"CaoLỗ", "Thợ nỏ", 770}}});
}

// A prepared king brings groups, too, so the sample's come before the characters.
const Service kGroupPresets{when(events::started, addSampleGroups, start::Npcs),
                            when(events::created, giveGroups)};

}  // namespace
}  // namespace realm
