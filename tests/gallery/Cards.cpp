/*
 * Lays out a gallery page: card() turns grid cells into a framed, titled box and returns the empty
 * node inside it, and spread() fills such a node with exhibits side by side, captioned through
 * note(). The page is divided into 12 columns and 12 rows. Exhibits are placed by the size they
 * have when spread() runs, so they must be finished by then.
 */
#include <algorithm>

#include "Gallery.h"

namespace gallery {
namespace {

constexpr float kGap = 12, kPadding = 14, kHead = 34, kFoot = 12, kCaption = 20;

}  // namespace

Node& card(Node& area, const std::string& title, Cells cells) {
  const auto across = [](int column) {
    return kMargin + std::round((kPageSize.width - 2 * kMargin + kGap) * static_cast<float>(column) / 12);
  };
  const auto down = [](int row) {
    return kPageSize.height - std::round((kPageSize.height - kMargin + kGap) * static_cast<float>(row) / 12);
  };
  // Both grids are one gap longer than the room, and each card gives one gap back: column 12 is at
  // the page width - kMargin + kGap, so a last card ends exactly at the margin.
  const Vec2 corner{across(cells.column), down(cells.row + cells.rows) + kGap};
  const Size size{across(cells.column + cells.columns) - kGap - corner.x, down(cells.row) - corner.y};
  Node* ground = area.add(LayerColor::create({0x2a, 0x21, 0x19}, size), corner);
  ground->add(make<Shapes>(), {})->frame({0, 0, size.width, size.height}, 1, {0x4e, 0x3d, 0x26});
  ground->add(Label::create(title, {.size = 14, .color = {0xd9, 0xbd, 0x7c}}), {kPadding, size.height - 18})
      ->setAnchor({0, 0.5f});
  Node* inside = ground->add(make<Node>(), {kPadding, kFoot});
  inside->setSize({size.width - 2 * kPadding, size.height - kHead - kFoot});
  return *inside;
}

void spread(Node& card, const std::vector<Exhibit>& all) {
  const bool captions =
      std::any_of(all.begin(), all.end(), [](const Exhibit& one) { return !one.caption.empty(); });
  const float share = card.size().width / static_cast<float>(all.size());
  Vec2 middle{share / 2, (card.size().height + (captions ? kCaption : 0)) / 2};
  for (const auto& [caption, node] : all) {
    // Added at zero first, so box.x and box.y hold just the shift that the anchor causes. Taking
    // them off centres a node whatever its anchor.
    const Rect box = card.add(node, {})->box();
    node->setPosition(
        {std::round(middle.x - box.width / 2) - box.x, std::round(middle.y - box.height / 2) - box.y});
    note(card, caption, {middle.x, -2})->setAnchor({0.5f, 0});
    middle.x += share;
  }
}

Label* note(Node& parent, const std::string& text, Vec2 at) {
  Label* label = parent.add(Label::create(text, {.size = 13, .color = {0xa9, 0x9f, 0x88}}), at);
  label->setAnchor({});
  return label;
}

}  // namespace gallery
