/*
 * Holds the tables that say which sets of equipment give which bonuses; the counting is done in
 * ZELEquipSuit. A rule selects its pieces with `pieces`, tests each with `reaches` against a
 * tier's `grade`, and needs `piecesNeeded` of them from one maker. The tiers are tried from the
 * last to the first until one has enough pieces, so their order is part of the data. The quality
 * rule stands apart because its tier is picked by index, without `reaches`.
 */
#include "model/character/SuitRules.h"

namespace {

using enum SuitRule::Pieces;

constexpr engine::Color3B kOrange{255, 100, 25}, kPink{204, 0, 153}, kMagenta{255, 0, 255},
    kPureGreen{0, 255, 0};

// In the order of `SuitTier::values`: `sectionOf()` prints value i after name i. There can be at
// most four names, as `values` has four elements.
constexpr const char* kFourLines[] = {"Song công", "Song phòng", "Sinh mệnh", "Ma pháp"};
// A view of the first three names above, so a change there shows here too. Rules that use it give
// three values; the fourth stays 0 and isn't printed.
constexpr std::span<const char* const> kThreeLines{kFourLines, 3};
// With a single name only `values[0]` is printed, as in "Tăng giới hạn Sinh mệnh +1000000".
constexpr const char* kLifeLine[] = {"Tăng giới hạn Sinh mệnh"};

// Two separate conditions, not steps of one scale: a piece can meet the second without the first.
// `kPurplePiece` stands last in the tiers of its rule, so it is tried first and wins if both are
// reached.
enum DivineGrade : uint32_t { kFullStars, kPurplePiece };

// Ten pieces must meet the same condition. Five pieces that are only purple and five gold ones
// with 15 stars reach neither tier.
bool isDivine(const _Object& item, uint32_t grade) {
  constexpr int kMaxStars = 15;
  const bool purple = item.kindFlags & ItemQuality::Purple, holy = item.kindFlags & ItemQuality::Holy;
  // A purple piece counts for the star tier only if it is also holy. With 15 stars, a piece that
  // is only gold counts there, one that is only purple doesn't, and one that is purple and holy
  // counts for both tiers.
  return grade == kPurplePiece ? purple : item.upgradeLevel >= kMaxStars && (!purple || holy);
}

// Of an item's soul-chain bonuses 6 to 10, only the first one at its maximum counts. `grade`: 0 for bonus 6.
bool hasFullSoulBonus(const _Object& item, uint32_t grade) {
  // Sockets are numbered from 0, so bonus 6 is `sockets[5]` and bonus 10 is `sockets[9]`.
  constexpr int kFirstBonus = 5;
  // `kMaximums[i]` belongs to bonus i + 6. The comparison is exact: 59 of 60 doesn't count, and
  // neither does a number above the maximum.
  constexpr uint8_t kMaximums[] = {60, 60, 120, 120, 100};
  // Returns at the first full bonus whatever `grade` is, so a piece counts for at most one tier.
  // With `sockets[5]` = 60 and `sockets[7]` = 120 the result is true for grade 0 and false for
  // grade 2. Four pieces of grade 0 and four of grade 2 therefore don't make a set of eight.
  for (uint32_t i = 0; i < std::size(kMaximums); ++i)
    if (item.sockets[kFirstBonus + i] == kMaximums[i]) return i == grade;
  return false;
}

}  // namespace

// ZELEquipSuit uses the set level as an index into these tiers, so a tier can't be moved or
// inserted without changing `kQualities` there. Levels 0 to 3 are partial sets of fine, gold, holy
// and purple pieces; levels 4 to 7 are full sets in the same order. Six holy pieces give level 2,
// "Địa Thánh Uy"; ten give 2 + 4 = 6, "Thần Thánh Tôn".
const SuitRule& qualitySuitRule() {
  // `reaches` is null, so this rule must stay out of `suitRules()`, where `tierOf()` would call
  // it. The level is found without reading `pieces` or `piecesNeeded` either. The last `true`
  // makes the values percentages: level 7 prints "Song công +15%".
  static const SuitRule rule{Any,
                             10,
                             kFourLines,
                             kOrange,
                             nullptr,
                             {
                                 {0, "Địa Hiệp Nghĩa", {2, 4, 4, 4}},
                                 {1, "Địa Thần Hựu", {2, 4, 4, 4}},
                                 {2, "Địa Thánh Uy", {2, 4, 4, 4}},
                                 {3, "Thiên Anh Hùng", {5, 8, 8, 8}},
                                 {4, "Thiên Đồ Ma", {5, 8, 8, 8}},
                                 {5, "Thiên Thánh Tôn", {10, 8, 8, 8}},
                                 {6, "Thần Thánh Tôn", {10, 10, 12, 12}},
                                 {7, "Ma Chí Tôn", {15, 10, 15, 15}},
                             },
                             true};
  return rule;
}

// The rules are independent: the same ten pieces can satisfy several of them, and each rule gives
// its best tier only, without adding the values of the lower ones. The bonuses are listed in the
// order of the rules, after that of the quality rule.
const std::vector<SuitRule>& suitRules() {
  // Where the test is `>= grade`, better pieces also help to fill a lower tier. With nine suitable
  // pieces at 14 stars and one at 13, the tier of 14 has only nine, and that of 13 is reached with
  // +10%. Grades may have gaps: ten pieces of `needLevel` 196 stop at 190, as the next tier asks
  // for 197. This holds only while the grades rise from tier to tier. The tests can't capture
  // anything, as `reaches` is a plain function pointer.
  static const std::vector<SuitRule> rules{
      {Any,
       10,
       kFourLines,
       kOrange,
       isDivine,
       {
           {kFullStars, "Hiệu ứng bộ Thần Thánh 15 sao (10 món)", {12, 12, 12, 12}},
           {kPurplePiece, "Hiệu ứng bộ Thần Thánh Trang Bị Tím (10 món)", {12, 12, 12, 12}},
       },
       true},
      {PurpleOrHolyNoHorse,
       10,
       kThreeLines,
       kOrange,
       [](const _Object& item, uint32_t grade) { return item.upgradeLevel >= grade; },
       {
           {12, "Hiệu ứng bộ 12 sao (10 món)", {6, 6, 6}},
           {13, "Hiệu ứng bộ 13 sao (10 món)", {10, 10, 10}},
           {14, "Hiệu ứng bộ 14 sao (10 món)", {14, 14, 14}},
           {15, "Hiệu ứng bộ 15 sao (10 món)", {18, 18, 18}},
       },
       true},
      {Purple,
       8,
       kLifeLine,
       kPink,
       hasFullSoulBonus,
       {
           {0, "Bộ Trang Bị Tím Linh Hồn 2 đồng bộ (8 món)", {1000000}},
           {1, "Bộ Trang Bị Tím Linh Hồn 2 đồng bộ (8 món)", {1000000}},
           {2, "Bộ Trang Bị Tím Linh Hồn 2 đồng bộ (8 món)", {1000000}},
           {3, "Bộ Trang Bị Tím Linh Hồn 2 đồng bộ (8 món)", {1000000}},
           {4, "Bộ Trang Bị Tím Linh Hồn 2 đồng bộ (8 món)", {1000000}},
       }},
      {PurpleOrHoly,
       10,
       kThreeLines,
       kMagenta,
       [](const _Object& item, uint32_t grade) { return item.needLevel >= grade; },
       {
           {165, "Hiệu ứng bộ Càn Khôn (10 món)", {2000, 1000, 20000}},
           {170, "Hiệu ứng bộ Chích Thiên (10 món)", {4000, 2000, 40000}},
           {175, "Hiệu ứng bộ Hiên Viên (10 món)", {6000, 3000, 60000}},
           {180, "Hiệu ứng bộ Trác Việt (10 món)", {8000, 4000, 80000}},
           {185, "Hiệu ứng bộ Truyền Thuyết (10 món)", {10000, 5000, 100000}},
           {190, "Hiệu ứng bộ Thiên Tôn (10 món)", {12000, 6000, 120000}},
           {197, "Hiệu ứng bộ Anh Hùng (10 món)", {14000, 7000, 140000}},
           {202, "Hiệu ứng bộ Thánh Giả (10 món)", {16000, 8000, 160000}},
           {205, "Hiệu ứng bộ Chiến Thần (10 món)", {18000, 9000, 180000}},
           {210, "Hiệu ứng bộ Đế Vương (10 món)", {20000, 10000, 200000}},
           {215, "Hiệu ứng bộ Thí Thiên (10 món)", {48000, 24000, 480000}},
           {220, "Hiệu ứng bộ Vĩnh Hằng (10 món)", {30000, 15000, 300000}},
       }},
      {PurpleNoHorse,
       10,
       kThreeLines,
       kOrange,
       [](const _Object& item, uint32_t grade) { return item.fightSoulStars >= grade; },
       {
           {3, "Hiệu ứng bộ Đấu Hồn 3 sao (10 món)", {3000, 2500, 30000}},
           {6, "Hiệu ứng bộ Đấu Hồn 6 sao (10 món)", {6000, 5000, 60000}},
           {9, "Hiệu ứng bộ Đấu Hồn 9 sao (10 món)", {9000, 7500, 90000}},
           {12, "Hiệu ứng bộ Đấu Hồn 12 sao (10 món)", {50000, 30000, 500000}},
           {15, "Hiệu ứng bộ Đấu Hồn 15 sao (10 món)", {50000, 30000, 500000}},
       }},
      {PurpleNoHorse,
       10,
       kThreeLines,
       kOrange,
       [](const _Object& item, uint32_t grade) { return item.dragonStarLevel >= grade; },
       {
           {5, "Hiệu ứng bộ Long Tinh 5 sao (10 món)", {12000, 12000, 120000}},
           {8, "Hiệu ứng bộ Long Tinh 8 sao (10 món)", {18000, 18000, 180000}},
           {11, "Hiệu ứng bộ Long Tinh 11 sao (10 món)", {23000, 23000, 230000}},
           {13, "Hiệu ứng bộ Long Tinh 13 sao (10 món)", {28000, 28000, 280000}},
           {15, "Hiệu ứng bộ Long Tinh 15 sao (10 món)", {180000, 150000, 1800000}},
       }},
      {PurpleNoHorse,
       10,
       kThreeLines,
       kOrange,
       [](const _Object& item, uint32_t grade) { return item.mendStoneTier >= grade; },
       {
           {1, "Hiệu ứng bộ Bổ Thiên Thạch (10 món)", {10000, 8000, 100000}},
           {2, "Hiệu ứng bộ Bổ Thiên Linh Thạch (10 món)", {15000, 12000, 150000}},
           {3, "Hiệu ứng bộ Bổ Thiên Thần Thạch (10 món)", {20000, 17000, 200000}},
           {4, "Hiệu ứng bộ Bổ Thiên Tiên Thạch (10 món)", {25000, 21000, 250000}},
           {5, "Hiệu ứng bộ Bổ Thiên Thánh Thạch (10 món)", {70000, 50000, 700000}},
       }},
      {PurpleNoHorse,
       10,
       kThreeLines,
       kOrange,
       [](const _Object& item, uint32_t grade) { return item.blessingGrade >= grade; },
       {
           {2, "Chúc phúc Ô trang bị Lam (10 món)", {5000, 5000, 50000}},
           {3, "Chúc phúc Ô trang bị Hoàng (10 món)", {10000, 10000, 100000}},
           {4, "Chúc phúc Ô trang bị Lục (10 món)", {15000, 15000, 150000}},
           {5, "Chúc phúc Ô trang bị Tử (10 món)", {20000, 20000, 200000}},
           {6, "Chúc phúc Ô trang bị Tử Hoàn Mỹ (10 món)", {50000, 30000, 500000}},
       }},
      {PurpleNoHorse,
       10,
       kThreeLines,
       kOrange,
       [](const _Object& item, uint32_t grade) { return item.dragonDescentTier >= grade; },
       {
           {1, "Hiệu ứng bộ Tiểu Long Giáng Lâm (10 món)", {3000, 2500, 30000}},
           {2, "Hiệu ứng bộ Kim Long Giáng Lâm (10 món)", {6000, 5000, 60000}},
           {3, "Hiệu ứng bộ Thương Long Giáng Lâm (10 món)", {9000, 7500, 90000}},
           {4, "Hiệu ứng bộ Cự Long Giáng Lâm (10 món)", {12000, 10000, 120000}},
           {5, "Hiệu ứng bộ Thần Thương Long Giáng Lâm (10 món)", {15000, 12500, 150000}},
           {6, "Hiệu ứng bộ Thần Cự Long Giáng Lâm (10 món)", {50000, 30000, 500000}},
       }},
      {PurpleNoHorse,
       10,
       kThreeLines,
       kOrange,
       [](const _Object& item, uint32_t grade) { return item.defyHeavenLevel >= grade; },
       {
           {15, "Hiệu ứng bộ Nghịch Thiên Cấp 15 (10 món)", {3000, 2500, 30000}},
           {30, "Hiệu ứng bộ Nghịch Thiên Cấp 30 (10 món)", {6000, 5000, 60000}},
           {50, "Hiệu ứng bộ Nghịch Thiên Cấp 50 (10 món)", {9000, 7500, 90000}},
           {80, "Hiệu ứng bộ Nghịch Thiên Cấp 80 (10 món)", {12000, 10000, 120000}},
           {100, "Hiệu ứng bộ Nghịch Thiên Cấp 100 (10 món)", {50000, 30000, 500000}},
       }},
      {PurpleNoHorse,
       10,
       kThreeLines,
       kOrange,
       [](const _Object& item, uint32_t grade) { return item.soulJadeLevel >= grade; },
       {
           {25, "Hiệu ứng bộ Đá Thần Hồn Cấp 25 (10 món)", {3000, 2500, 30000}},
           {50, "Hiệu ứng bộ Đá Thần Hồn Cấp 50 (10 món)", {6000, 5000, 60000}},
           {75, "Hiệu ứng bộ Đá Thần Hồn Cấp 75 (10 món)", {9000, 7500, 90000}},
           {100, "Hiệu ứng bộ Đá Thần Hồn Cấp 100 (10 món)", {50000, 30000, 500000}},
       }},
      {PurpleNoHorse,
       10,
       kThreeLines,
       kOrange,
       [](const _Object& item, uint32_t grade) { return item.shadowRebirth >= grade; },
       {
           {20, "Hiệu ứng bộ Đá Ám Ảnh Cấp 20 (10 món)", {3000, 2500, 30000}},
           {40, "Hiệu ứng bộ Đá Ám Ảnh Cấp 40 (10 món)", {6000, 5000, 60000}},
           {60, "Hiệu ứng bộ Đá Ám Ảnh Cấp 60 (10 món)", {9000, 7500, 90000}},
           {80, "Hiệu ứng bộ Đá Ám Ảnh Cấp 80 (10 món)", {12000, 10000, 120000}},
           {100, "Hiệu ứng bộ Đá Ám Ảnh Cấp 100 (10 món)", {50000, 30000, 500000}},
       }},
      {PurpleNoHorse,
       10,
       kThreeLines,
       kOrange,
       [](const _Object& item, uint32_t grade) { return item.artifactGrade >= grade; },
       {
           {1, "Hiệu ứng bộ Thần Khí Cấp 1 (10 món)", {3200, 3200, 32000}},
           {2, "Hiệu ứng bộ Thần Khí Cấp 2 (10 món)", {6400, 6400, 64000}},
           {3, "Hiệu ứng bộ Thần Khí Cấp 3 (10 món)", {12800, 12800, 128000}},
           {4, "Hiệu ứng bộ Thần Khí Cấp 4 (10 món)", {19200, 19200, 192000}},
           {5, "Hiệu ứng bộ Thần Khí Cấp 5 (10 món)", {25600, 25600, 256000}},
           {6, "Hiệu ứng bộ Thần Khí Cấp 6 (10 món)", {32000, 32000, 320000}},
           {7, "Hiệu ứng bộ Thần Khí Cấp 7 (10 món)", {50000, 30000, 500000}},
       }},
      {AlbumCards,
       10,
       kThreeLines,
       kPureGreen,
       [](const _Object& item, uint32_t grade) { return item.kindLevel221 >= grade; },
       {
           {1, "Hiệu ứng bộ Sách Ảnh Trắng (10 món)", {2000, 1000, 20000}},
           {101, "Hiệu ứng bộ Sách Ảnh Xanh Dương (10 món)", {4000, 2000, 40000}},
           {201, "Hiệu ứng bộ Sách Ảnh Vàng (10 món)", {6000, 3000, 60000}},
           {301, "Hiệu ứng bộ Sách Ảnh Xanh Lá (10 món)", {8000, 4000, 80000}},
           {401, "Hiệu ứng bộ Sách Ảnh Tím (10 món)", {10000, 5000, 100000}},
           {501, "Hiệu ứng bộ Sách Ảnh Cam (10 món)", {13000, 7000, 130000}},
           {601, "Hiệu ứng bộ Sách Ảnh Đỏ (10 món)", {16000, 9000, 160000}},
       }},
      {PurpleNoHorse,
       10,
       kThreeLines,
       kPureGreen,
       [](const _Object& item, uint32_t grade) { return item.dragonPhoenixLevel >= grade; },
       {
           {8, "Hiệu ứng bộ Long Phụng Ngâm Cấp 8 (10 món)", {80000, 50000, 600000}},
           {10, "Hiệu ứng bộ Long Phụng Ngâm Cấp 10 (10 món)", {120000, 80000, 800000}},
           {12, "Hiệu ứng bộ Long Phụng Ngâm Cấp 12 (10 món)", {180000, 120000, 1000000}},
           {14, "Hiệu ứng bộ Long Phụng Ngâm Cấp 14 (10 món)", {220000, 160000, 1200000}},
           {16, "Hiệu ứng bộ Long Phụng Ngâm Cấp 16 (10 món)", {300000, 220000, 2000000}},
       }},
  };
  // ZELEquipSuit hands out pointers to these rules and tiers. They stay valid because the static
  // table isn't changed after it is built.
  return rules;
}
