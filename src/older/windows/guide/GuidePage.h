#pragma once
// What the guide's pages have in common. A page is as large as the guide's panel and is created when it is
// shown.
#include <string>

#include "core/settings/KIniFile.h"
#include "engine/engine.h"

class RankingStore;

class GuidePage : public Node {
 public:
  virtual void setRankings(RankingStore&) {}  // the guide's, which outlives its pages
  virtual std::string groundPicture() const { return "ui/calendarpage.png"; }  // behind the page
  virtual Color4B groundTint() const { return {255, 255, 255, 255}; }

 protected:
  static constexpr engine::Color3B kHead{235, 231, 148}, kText{252, 235, 200}, kYellow{255, 255, 0},
      kGreen{0, 255, 0}, kGray{166, 166, 166};

  static constexpr char kRowPicture[] = "ui/textbg_1.png", kPressedRow[] = "ui/state/life_pk.png";
  static constexpr Color4B kPlainRow{40, 32, 24, 200};  // without its picture
  static Color4B rowColor();
  static void addRowPicture(engine::Widget& row);

  static engine::TextStyle style(float size, engine::Color3B color = kText);
  // The text's left end is at that point, halfway up; with `across` 0.5 its middle, with 1 its right end.
  Label* write(const std::string& text, Vec2 at, float size = 14, engine::Color3B color = kText,
               float across = 0);
};

// Values of the guide's files; texts are ready to show.
std::string guideText(const KIniFile&, const std::string& section, const char* key);
int guideNumber(const KIniFile&, const std::string& section, const char* key, int absent = 0);
