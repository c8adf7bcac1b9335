#pragma once
// Descriptions of items as windows show them: colored lines, from top to bottom. They depend only on the
// item, on who looks at it, and on the data files.
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

class KItem;

struct ItemLine {
  std::string text;  // may hold line breaks
  engine::Color3B color;
  bool hasMarks = false;  // color marks: "<c=red>…<c>"
  bool isTitle = false;
};

struct ItemView {
  // Worn gear shows which attributes are active, goods show their price.
  enum Place { Elsewhere, Worn, InShop };
  enum Mode { Plain = 0, Own = 1, Compared = 2, Linked = 3 };
  Place place = Elsewhere;
  Mode mode = Plain;
  int active = 0;  // how many of its hidden attributes are active
};

std::vector<ItemLine> describe(const KItem&, const ItemView&);
std::vector<ItemLine> describeVN(const KItem&, const ItemView&);  // of the Vietnamese edition
// Of a shop; number 0 shows nothing.
std::vector<ItemLine> describeGoods(const KItem&, int number);
std::vector<ItemLine> describeGoodsVN(const KItem&, int number);

struct FusionText {  // what a fusion item adds to gear
  std::string effect, quality;
  std::vector<std::string> gear;  // a line for each kind that it fits
};
FusionText fusionOf(const KItem&);

struct StoneText {
  std::string effect, gear;  // what a stone gives, and to which gear
};
StoneText stoneTextAt(int row);  // of `attributeLevelIndex`
int stoneRowOf(const KItem&);    // in that table; 0: the item is no such stone

struct SuitMember {
  std::string name;
  int owned = 0;  // 1: the player has it, 2: wears it
};
std::vector<SuitMember> suitOf(const KItem&);  // of gold or platinum gear

int shownLevel(int level);  // 1 to 10 within its kind; 0: none is shown
engine::Color3B nameColor(const KItem&);

// Nothing calls this.
std::string picturePathOf(const KItem&);  // of a broken or unknown item, a picture that says so
