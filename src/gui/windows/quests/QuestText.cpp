/*
 * Turns the parsed paragraphs of a quest into labels in a scroll view, in one of two layouts. Both
 * collect their nodes in a TextBlock, with y growing downwards, and call showIn last, because the
 * total height must be known before y can be turned into the view's upward coordinates. Link text
 * sits in a panel whose click hands over a map and a cell; mapMeantBy settles the map while the
 * text is drawn, not at the tap.
 */
#include "gui/windows/quests/QuestText.h"

#include <algorithm>

#include "core/text/Trim.h"
#include "gui/windows/quests/QuestActions.h"

namespace {

constexpr Color3B kLinkColor{120, 200, 255}, kTextColor{225, 225, 225};
constexpr Vec2 kTopLeft{0, 1};

// A link keeps the link colour even if its run has a colour of its own.
Color3B colorOf(const BodyRun& run) { return run.isLink ? kLinkColor : run.color.value_or(kTextColor); }

// Nodes placed by their top left corner, with y counted downwards from the top of the text.
class TextBlock {
 public:
  void place(Node* node, Vec2 at) {
    node->setAnchor(kTopLeft);
    m_items.push_back({node, at});
  }

  void showIn(ScrollView& view, float height) const {
    // The inner node is at least as high as the view, so that a short text hangs from the top:
    // with a height of 100 in a view of 300, y = 0 lands at 300.
    const float innerHeight = std::max(height, view.size().height);
    view.inner().removeChildren();
    view.setInnerSize({view.size().width, innerHeight});
    for (const auto& [node, at] : m_items) view.inner().add(node, {at.x, innerHeight - at.y});
  }

  bool empty() const { return m_items.empty(); }

 private:
  std::vector<std::pair<Node*, Vec2>> m_items;
};

// The panel takes the label's place in the block and may be larger than it, which widens the area
// that reacts to a tap.
Node* tappable(Label* label, Size size, std::function<void()> tapped) {
  Panel* area = Panel::create(size);
  label->setAnchor(kTopLeft);
  area->add(label, {0, size.height});
  area->whenClicked(std::move(tapped));
  return area;
}

float spaceWidth(float fontSize) {
  const auto widthOf = [&](const char* text) {
    return Label::create(text, {.size = fontSize})->size().width;
  };
  // The blank's width is a difference: if "M M" measures 34 and "MM" 28, it is 6. Should the
  // difference not be positive, 0.3 of the font size serves, such as 4.5 for size 15.
  const float width = widthOf("M M") - widthOf("MM");
  return width > 0 ? width : 0.3f * fontSize;
}

}  // namespace

void showFlowingQuestText(ScrollView& view, const std::vector<QuestParagraph>& paragraphs, float scale,
                          const QuestLinkTapped& linkTapped) {
  const float fontSize = 15 * scale, lineHeight = 1.45f * fontSize, paragraphGap = 6 * scale;
  const float space = spaceWidth(fontSize), lineWidth = view.size().width;
  TextBlock block;
  float y = 0;
  for (const QuestParagraph& paragraph : paragraphs) {
    float x = 0;
    // Both flags outlive a run, so the last word of one run and the first of the next get a space
    // between them only if the text has one.
    bool firstWord = true, afterSpace = false;
    for (const BodyRun& run : paragraph) {
      const TextStyle style{.size = fontSize,
                            .color = colorOf(run),
                            .outline = 1,
                            .outlineColor = {0, 0, 0, 180},
                            .underline = run.isLink};
      const std::string map = run.isLink ? mapMeantBy(run, paragraph) : "";
      for (size_t at = 0; at < run.text.size();) {
        // After the last word find_first_of gives npos, which min turns into the end of the text.
        const size_t end = std::min(run.text.find_first_of(markup::kWhiteSpace, at), run.text.size());
        if (end == at) {
          afterSpace = true;
          ++at;
          continue;
        }
        Label* word = Label::create(run.text.substr(at, end - at), style);
        const float width = word->size().width;
        if (!firstWord && afterSpace) x += space;
        // With a line width of 200, a word of 30 at x = 180 would end at 210 and moves down. The
        // paragraph's first word is exempt, or one wider than the line would leave an empty line
        // above it.
        if (!firstWord && x + width > lineWidth) {
          x = 0;
          y += lineHeight;
        }
        const auto tapped = [linkTapped, map, cellX = run.linkX, cellY = run.linkY] {
          linkTapped(map, cellX, cellY);
        };
        const float tapWidth = width + (end < run.text.size() ? space : 0);  // no dead gaps inside a link
        block.place(run.isLink ? tappable(word, {tapWidth, lineHeight}, tapped) : word, {x, y});
        // Only the word's own width is added. The space follows once another word needs it, and a
        // wrapped word drops it by setting x to 0.
        x += width;
        firstWord = afterSpace = false;
        at = end;
      }
    }
    // A paragraph without words takes no height. The last one is recognised by its address and
    // gets no gap, so the loop must go by reference.
    if (!firstWord) y += lineHeight + (&paragraph == &paragraphs.back() ? 0 : paragraphGap);
  }

  if (block.empty()) {
    Label* note =
        Label::create("Nhiệm vụ này không có phần mô tả.", {.size = fontSize, .color = {170, 170, 170}});
    note->setArea({lineWidth, 0});
    block.place(note, {});
    y = lineHeight;
  }
  block.showIn(view, y);
}

void showStackedQuestText(ScrollView& view, std::vector<QuestParagraph> paragraphs, float scale,
                          const QuestLinkTapped& linkTapped) {
  constexpr float kFontSize = 17;
  const float width = view.size().width, runGap = 4 * scale, paragraphGap = 6 * scale;
  TextBlock block;
  float y = 0;
  for (QuestParagraph& paragraph : paragraphs) {
    if (!block.empty()) y += paragraphGap;
    // This may change the runs, so it has to come before the search, whose iterator points into
    // the paragraph. It is also why the paragraphs are taken by value.
    markup::joinCounters(paragraph);
    // The words around links lead to the first one.
    const auto firstLink = std::ranges::find_if(paragraph, &BodyRun::isLink);
    for (const BodyRun& run : paragraph) {
      if (trimBlanks(run.text).empty()) continue;
      std::function<void()> tapped;
      if (firstLink != paragraph.end()) {
        const BodyRun& link = run.isLink ? run : *firstLink;
        tapped = [linkTapped, map = mapMeantBy(link, paragraph), cellX = link.linkX, cellY = link.linkY] {
          linkTapped(map, cellX, cellY);
        };
      }
      Label* label = Label::create(run.text, {.size = kFontSize, .color = colorOf(run)});
      // The width is set before the height is read, since the height depends on how the text
      // wraps.
      label->setArea({width, 0});
      const float height = label->size().height;
      block.place(tapped ? tappable(label, {width, height}, tapped) : label, {0, y});
      y += height + runGap;
    }
  }
  // Without any text this just clears the view; unlike the flowing layout, it shows no note.
  block.showIn(view, y);
}

Label* shrinkingLabel(const std::string& text, const TextStyle& style, Size area, Vec2 anchor) {
  const auto alignmentAt = [](float share) {
    return share == 0 ? Align::Start : share == 1 ? Align::End : Align::Center;
  };
  Label* label = Label::create(text, style);
  // Anchors count upwards but vertical alignment starts at the top, hence 1 - y: the anchor {0, 1}
  // gives Start for both, {0, 0.5} gives Start and Center.
  label->setArea(area, alignmentAt(anchor.x), alignmentAt(1 - anchor.y));
  label->setShrink(true);
  label->setAnchor(anchor);
  return label;
}
