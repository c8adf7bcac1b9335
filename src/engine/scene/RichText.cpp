/*
 * Lays out text runs, nodes and line breaks in rows, as one text. The add methods, lost and the
 * setters only change the items or a setting and clear m_arranged; size, rows and visit call
 * arrange, which does the layout once and keeps it. arrange turns the items into one sequence of
 * letters, has breakRows cut it, then gives the runs their lines and moves the nodes. draw paints
 * the runs, while the nodes are drawn as children by the base's visit.
 */
#include "engine/scene/RichText.h"

#include <algorithm>

#include "engine/base/App.h"

namespace engine {

RichText* RichText::create(float width) {
  auto* text = make<RichText>();
  text->m_width = width;
  return text;
}

void RichText::addText(const std::string& text, const TextStyle& style) {
  if (text.empty()) return;
  auto run = std::make_unique<Lettering>();
  run->font = &fontOf(style);
  run->style = style;
  run->size = letterSize(style);
  run->letters = lettersOf(text, *run->font, run->size);
  m_items.push_back({.text = text, .run = std::move(run)});
  m_arranged = false;
}

void RichText::addNode(Node* node) {
  if (!node) return;
  // For a node that is already here, this calls lost, which drops its old entry, so it moves to
  // the end.
  addChild(node);
  if (node->parent() == this) m_items.push_back({.node = node});  // its onEnter may have removed it
  m_arranged = false;
}

void RichText::lost(Node& child) {
  if (std::erase_if(m_items, [&](const Item& item) { return item.node == &child; })) m_arranged = false;
}

void RichText::addBreak() {
  m_items.push_back({.text = "\n"});
  m_arranged = false;
}

void RichText::clear() {
  m_arranged = false;
  // Emptied first, because removeFromParent calls lost, which erases from m_items.
  for (const Item& item : std::exchange(m_items, {}))
    if (item.node && item.node->parent() == this) item.node->removeFromParent();
}

void RichText::setRowGap(float gap) {
  if (gap == m_gap) return;
  m_gap = gap;
  m_arranged = false;
}

void RichText::setAcross(Align across) {
  if (across == m_across) return;
  m_across = across;
  m_arranged = false;
}

void RichText::arrange() const {
  if (m_arranged) return;
  m_arranged = true;

  // All letters in one sequence; a node counts as one letter.
  std::vector<Letter> letters;
  std::vector<const Item*> owners;
  for (const Item& item : m_items) {
    item.first = letters.size();
    if (item.run) {
      item.run->lines.clear();
      item.run->changed();
      letters.insert(letters.end(), item.run->letters.begin(), item.run->letters.end());
    } else if (item.node) {
      letters.push_back({kThing, 0, item.node->box().width});
    } else {
      letters.push_back({'\n'});
    }
    // owners[i] is the item that letter i came from.
    owners.resize(letters.size(), &item);
  }
  Rows rows = breakRows(letters, m_width);
  if (rows.rows.back().begin == letters.size()) rows.rows.pop_back();

  // Laid out from the top down, with negative y at first, because the height is only known at the end.
  float y = 0, emptyHeight = app().fonts.find("")->height * TextStyle{}.size;
  struct Placed {
    Node* node;
    Vec2 corner;
  };
  std::vector<Placed> nodes;
  for (const Row& row : rows.rows) {
    float textHeight = 0, below = 0, nodeHeight = 0;  // below: from the baseline to the row's lower edge
    for (size_t i = row.begin; i < row.end; ++i) {
      if (const Lettering* run = owners[i]->run.get()) {
        textHeight = std::max(textHeight, run->font->height * run->size);
        below = std::max(below, (run->font->height - run->font->ascent) * run->size);
      } else {
        nodeHeight = std::max(nodeHeight, owners[i]->node->box().height);
      }
    }
    // A row without letters takes the height of the last row with text above it, or of the default
    // font.
    if (textHeight > 0) emptyHeight = textHeight;
    const float height = row.end > row.begin ? std::max(textHeight, nodeHeight) : emptyHeight;
    if (&row != &rows.rows.front()) y -= m_gap;
    y -= height;
    // With text 20 high, 5 of it below the baseline, beside a node 40 high, a single row gets y
    // -40 and baseline -25; the final shift by the total height of 40 makes that 15.
    const float baseline = y + (height - textHeight) / 2 + below;
    // A row of 120 in a width of 200 starts at 0, 40 or 80.
    const float spare = (m_width > 0 ? m_width : rows.width) - row.width;
    float x = m_across == Align::Start ? 0 : m_across == Align::Center ? spare / 2 : spare;
    for (size_t i = row.begin; i < row.end;) {
      const Item& item = *owners[i];
      if (!item.run) {
        nodes.push_back({item.node, {x, y + (height - item.node->box().height) / 2}});
        x += letters[i++].advance;
        continue;
      }
      const size_t begin = i;
      const Vec2 pen{x, baseline};
      for (; i < row.end && owners[i] == &item; ++i) x += letters[i].advance;
      // Indexes count from the run's own first letter: letters 10 to 17 of a run that starts at 10
      // become 0 to 8, end excluded.
      item.run->lines.push_back({begin - item.first, i - item.first, pen, x - pen.x});
    }
  }
  m_textSize = {rows.width, -y};
  m_rows = static_cast<int>(rows.rows.size());
  for (const Item& item : m_items)
    if (item.run)
      for (auto& line : item.run->lines) line.pen.y -= y;
  for (const auto& [node, corner] : nodes) {
    const Rect box = node->box();
    // Moves the node by the distance its box has to go, so its anchor and scale need no separate
    // treatment.
    node->setPosition(node->position() + corner - Vec2{box.x, box.y + y});
  }
}

int RichText::rows() const {
  arrange();
  return m_rows;
}

std::string RichText::text() const {
  std::string all;
  for (const Item& item : m_items) all += item.text;
  return all;
}

Size RichText::size() const {
  arrange();
  return {m_width > 0 ? m_width : m_textSize.width, m_textSize.height};
}

void RichText::setSize(Size size) {
  if (size.width == m_width) return;
  m_width = size.width;
  m_arranged = false;
}

void RichText::visit(Painter& painter, const Transform& toScreen) {
  arrange();
  Widget::visit(painter, toScreen);
}

void RichText::draw(Painter& painter, const Transform& toScreen) {
  for (const Item& item : m_items)
    if (item.run) item.run->draw(painter, toScreen, shade(), globalZ());
}

}  // namespace engine
