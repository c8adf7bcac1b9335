#pragma once
// The content of a tooltip: lines of colored texts and animations. The text builders fill it (ItemTips.h),
// and ZELItemTooltipBuilder lays it out.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "res/sprites/ResourceLocation.h"

inline constexpr int c_nDefTipFont = 0;

class CToolTips {
 public:
  struct stTipCellBase {
    virtual ~stTipCellBase() = default;
    virtual const char* GetText() const = 0;  // null: an animation

    // Nothing calls this.
    virtual void Render(int /*x*/, int /*y*/) {}
  };

  // How an animation takes part in its line.
  struct Flow {
    bool advances = true;  // it takes horizontal room
    bool inFlow = true;    // false: it hangs from the top of the line, behind the text
    int offsetX = 0;       // added to its width
    int offsetY = 0;       // added to its height
  };

  // A null location adds nothing.
  struct stTipLine {
    using Location = const stResourceLocation*;
    void AddAnimation(Location at) { add(at, {}); }
    void AddAnimation1(Location at) { add(at, {.inFlow = false}); }
    void AddAnimation2(Location at) { add(at, {.advances = false, .inFlow = false}); }
    void AddAnimation3(Location at) { add(at, {.offsetX = -9, .offsetY = -28}); }
    void AddAnimation4(Location at) { add(at, {.offsetX = -6, .offsetY = -28}); }
    void AddAnimation5(Location at) { add(at, {.offsetX = 9}); }
    void AddAnimation6(Location at) { add(at, {.offsetX = 10}); }
    void AddAnimation1s(Location at) { AddAnimation2(at); }
    void add(Location at, Flow flow);

    std::vector<std::unique_ptr<stTipCellBase>> cells;

    // Nothing calls these.
    void AddAnimation10(Location at) { add(at, {.offsetY = -28}); }
    void AddAnimations(Location at, int offsetX, int offsetY) {
      add(at, {.offsetX = offsetX, .offsetY = offsetY});
    }
  };

  void Clear() { lines.clear(); }
  // Continues the last line in `textColour`; every "\n" starts a new one. All lines use one font.
  void AddText(std::string_view text, int font = c_nDefTipFont);
  void AddAnimation(const stResourceLocation* at, bool newLine) { line(newLine).AddAnimation(at); }
  void AddAnimation1(const stResourceLocation* at, bool newLine) { line(newLine).AddAnimation1(at); }
  void AddAnimation3(const stResourceLocation* at, bool newLine) { line(newLine).AddAnimation3(at); }
  void AddAnimation4(const stResourceLocation* at, bool newLine) { line(newLine).AddAnimation4(at); }
  void AddAnimation5(const stResourceLocation* at, bool newLine) { line(newLine).AddAnimation5(at); }
  void AddAnimation6(const stResourceLocation* at, bool newLine) { line(newLine).AddAnimation6(at); }
  void AddAnimation1s(const stResourceLocation* at) { line(false).AddAnimation1s(at); }
  void Resize() {}  // sizes are measured by the layout

  std::vector<stTipLine> lines;      // from the top
  uint32_t textColour = 0xFFFFFFFF;  // 0xAARRGGBB

 private:
  stTipLine& line(bool newLine);
};

struct MockTipTextCell : CToolTips::stTipCellBase {  // a piece of text
  MockTipTextCell(std::string_view words, uint32_t argb) : text(words), colour(argb) {}
  const char* GetText() const override { return text.c_str(); }

  std::string text;
  uint32_t colour;
};

struct MockTipAnimCell : CToolTips::stTipCellBase, CToolTips::Flow {  // a picture, moving or not
  MockTipAnimCell(const stResourceLocation& at, Flow flow) : Flow(flow), location(at) {}
  const char* GetText() const override { return nullptr; }

  stResourceLocation location;
};
