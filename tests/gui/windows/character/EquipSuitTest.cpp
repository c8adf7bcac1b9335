/*
 * Checks which set bonuses ZELEquipSuit derives from a list of worn items, without opening a
 * window. The helper pieces makes equal items, and operator+ joins such groups into mixed
 * equipment. One table covers the level of a maker's set, the other the titles of the resulting
 * sections, and the last test covers the bonus from soul sockets.
 */
#include "CharacterFixture.h"
#include "model/character/ZELEquipSuit.h"

namespace {

using EquipSuit = GameTest;
using Items = std::vector<_Object>;
using namespace ItemQuality;

// Makes count copies of one locked ring. The change runs last, so it can override whatever the
// other arguments have set.
Items pieces(int count, uint16_t quality, const char* maker = "A",
             const std::function<void(_Object&)>& change = {}) {
  _Object piece{.baseId = realm::item::DragonRing, .kindFlags = quality, .locked = 1};
  piece.maker.set(maker);
  if (change) change(piece);
  return Items(count, piece);
}

Items operator+(Items first, const Items& second) {
  first.insert(first.end(), second.begin(), second.end());
  return first;
}

// A level depends on the quality and on whether the set is partial or full. Five purple pieces
// reach level 3 while five gold ones reach none, and six gold ones reach 1.
TEST_F(EquipSuit, MakerSetLevel) {
  const struct {
    Items items;
    int level;
  } cases[] = {
      {{}, -1},
      {pieces(10, Purple), 7},
      {pieces(10, Holy | Gold), 6},
      {pieces(10, Fine), 4},
      {pieces(6, Gold), 1},
      {pieces(5, Gold), -1},
      {pieces(5, Purple) + pieces(10, Gold), 3},         // the best quality decides
      {pieces(3, Purple, "B") + pieces(10, Gold), 5},    // a full set beats a partial one
      {pieces(5, Gold) + pieces(1, Purple | Gold), -1},  // a purple piece doesn't count as gold
      {pieces(10, Purple, ""), -1},
      {pieces(10, Purple, "A", [](_Object& item) { item.locked = 0; }), -1},
      {pieces(10, Purple, "A", [](_Object& item) { item.baseId = realm::item::Shield; }), -1},
  };
  // The pointer difference prints the index of the failing case.
  for (const auto& c : cases) EXPECT_EQ(ZELEquipSuit::makerSetLevel(c.items), c.level) << &c - cases;
}

TEST_F(EquipSuit, Sections) {
  const auto stars = [](_Object& item) { item.upgradeLevel = 15; };
  const auto fightSoul = [](uint32_t grade) {
    return [grade](_Object& item) { item.fightSoulStars = grade; };
  };
  const std::string purpleSet = "Hiệu ứng bộ Thần Thánh Trang Bị Tím (10 món)";
  const struct {
    Items items;
    std::vector<std::string> titles;
  } cases[] = {
      {pieces(10, Purple, "A", stars), {"Ma Chí Tôn", purpleSet, "Hiệu ứng bộ 15 sao (10 món)"}},
      {pieces(9, Purple, "A", stars) + pieces(1, Purple, "B", stars), {"Thiên Anh Hùng"}},
      {pieces(10, Holy, "A", [](_Object& item) { item.needLevel = 200, item.fightSoulStars = 15; }),
       {"Thần Thánh Tôn", "Hiệu ứng bộ Anh Hùng (10 món)"}},
      {pieces(10, Purple, "A", fightSoul(9)) + pieces(10, Purple, "B", fightSoul(15)),
       {"Ma Chí Tôn", purpleSet, "Hiệu ứng bộ Đấu Hồn 15 sao (10 món)"}},
      {pieces(10, Purple, "A",
              [](_Object& item) {
                item.baseId = realm::item::Saddle, item.upgradeLevel = item.fightSoulStars = 15;
              }),
       {"Ma Chí Tôn", purpleSet}},  // the stars of horse gear don't count
      {pieces(10, Purple, "A", [](_Object& item) { item.locked = 0, item.upgradeLevel = 15; }), {}},
  };
  for (const auto& c : cases) {
    std::vector<std::string> titles;
    for (const auto& section : ZELEquipSuit::Build(c.items)) titles.push_back(section.title);
    // Comparing the whole list also catches a section too many or a changed order.
    EXPECT_EQ(titles, c.titles);
  }
}

TEST_F(EquipSuit, EightPiecesNeedTheSameFirstFullSoulBonus) {
  const auto second = [](_Object& item) { item.sockets[6] = 60; };
  // Here socket 5 is full too and comes before socket 6. The first full bonus of such a piece
  // differs from that of the others.
  const auto both = [](_Object& item) { item.sockets[5] = item.sockets[6] = 60; };
  EXPECT_EQ(ZELEquipSuit::Build(pieces(8, Purple, "A", second)).back().lines,
            std::vector<std::string>{"Tăng giới hạn Sinh mệnh +1000000"});
  // Seven pieces agree and the eighth doesn't, so the soul section is missing and one section
  // remains.
  EXPECT_EQ(ZELEquipSuit::Build(pieces(7, Purple, "A", second) + pieces(1, Purple, "A", both)).size(), 1u);
}

}  // namespace
