/*
 * Checks KPolygon: which corners it accepts, which points lie inside, and how its corner list is
 * turned, shifted and shortened. The second test works on one polygon throughout, so each step
 * starts from the corners the previous one left.
 */
#include "core/KPolygon.h"

#include <gtest/gtest.h>

namespace {

KPolygon polygon(std::initializer_list<POINT> corners) {
  KPolygon result;
  for (const POINT& corner : corners) EXPECT_TRUE(result.AddPointToVertex(corner));
  return result;
}

TEST(KPolygon, StaysConvexAndTestsPoints) {
  KPolygon square = polygon({{0, 0}, {10, 0}, {10, 10}, {0, 10}});
  // A corner at (5, 5) would dent the square, so it is refused and the count stays 4.
  EXPECT_FALSE(square.AddPointToVertex(5, 5));
  EXPECT_EQ(square.GetCount(), 4);
  const struct Case {
    POINT at;
    // Points on an edge count as inside, and a polygon without corners contains any point tested,
    // as no edge excludes it.
    bool inside;
  } cases[] = {{{5, 5}, true}, {{15, 5}, false}, {{10, 5}, true}, {{-1, -1}, false}};
  for (const auto& c : cases) EXPECT_EQ(square.IsPointInPolygon(c.at), c.inside) << c.at.x;
  EXPECT_TRUE(KPolygon().IsPointInPolygon(1, 1));

  KPolygon full = polygon({{2, 0}, {4, 0}, {6, 2}, {6, 4}, {4, 6}, {2, 6}, {0, 4}, {0, 2}});
  EXPECT_FALSE(full.AddPointToVertex(1, 1));
}

TEST(KPolygon, CornersMove) {
  KPolygon square = polygon({{0, 0}, {11, 0}, {10, 10}, {0, 10}});
  POINT p;
  square.GetCenterPos(p);
  EXPECT_EQ(p, (POINT{5, 5}));
  EXPECT_EQ(square.GetNearVertex({9, 9}), 2);
  // Corners 0 and 3 both have x = 0; the first one is returned.
  EXPECT_EQ(square.GetLeftVertex(), 0);
  EXPECT_EQ(square.GetRightVertex(), 1);
  const auto first = [&] { return square.GetIndexVertex(0, p), p; };
  // Turning by 1 starts the list at the next corner and -2 goes back two. With four corners a turn
  // by 5 is ignored; it is not taken as 1, which would give (0, 0).
  square.LoopVertex(1);
  EXPECT_EQ(first(), (POINT{11, 0}));
  square.LoopVertex(-2);
  EXPECT_EQ(first(), (POINT{0, 10}));
  square.LoopVertex(5);
  EXPECT_EQ(first(), (POINT{0, 10}));
  // Direction 1 with distance 3 adds (-3, 3) to the corners. There is no direction 8.
  EXPECT_TRUE(square.ShiftVertex(1, 3));
  EXPECT_EQ(first(), (POINT{-3, 13}));
  EXPECT_FALSE(square.ShiftVertex(8, 3));
  EXPECT_TRUE(square.RemoveIndexVertex(0));
  EXPECT_EQ(first(), (POINT{-3, 3}));
  // Three corners are the least a polygon keeps.
  EXPECT_FALSE(square.RemoveIndexVertex(0));
  EXPECT_FALSE(square.GetIndexVertex(3, p));
}

}  // namespace
