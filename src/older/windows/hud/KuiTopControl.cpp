/*
 * Builds a panel with bars, their texts and the level from a Look, and lets a finger drag it. A
 * Kind is also the index into m_bars and m_texts, so the bars of a Look must stand in the order of
 * that enum. build has to run first; afterwards upRoleInfo changes one value at a time and ignores
 * kinds that have no text.
 */
#include "older/windows/hud/KuiTopControl.h"

#include "older/windows/kit/SprFrame.h"

namespace {

constexpr char kPlainPanel[] = "\\spr\\ui3\\older\\status.spr",
               kPlainBar[] = "\\spr\\ui3\\older\\status_bar.spr";
constexpr char kNumbers[] = "fonts/number_16_w.fnt", kText[] = "fonts/font_14.fnt";

// For a .spr name the sprite is made from the name of its first frame; other names are used as
// they are.
Sprite* pictureOf(const std::string& name) {
  return Sprite::create(name.ends_with(".spr") ? sprFrame(name, 0) : name);
}

}  // namespace

KuiTopControl* KuiTopControl::create_(int) {
  Look look{.panel = kPlainPanel,
            .at = {0, 0},
            .ground = 30,
            .centered = true,
            .barText = {.size = 14, .outline = 1, .font = kText},
            .level = {{45, 7.5f}, {.size = 14, .outline = 1, .font = kNumbers}}};
  const float width = pictureOf(kPlainBar)->size().width;
  // The bars follow each other by the picture's width plus a gap. A width of 100 puts them at 58,
  // 163, 267 and 371.
  constexpr float kFirst = 58, kGaps[] = {5, 4, 4, 0};
  constexpr engine::Color3B kColors[] = {{214, 60, 40}, {60, 120, 214}, {214, 165, 72}, {110, 180, 90}};
  float x = kFirst;
  for (size_t i = 0; i < look.bars.size(); ++i) {
    look.bars[i] = {kPlainBar, {x, 2.5f}, {0, -8}, kColors[i]};
    x += width + kGaps[i];
  }
  KuiTopControl* const control = make<KuiTopControl>();
  control->build(look);
  return control;
}

void KuiTopControl::build(const Look& look) {
  Sprite* const panel = pictureOf(look.panel);
  // Leaving here keeps m_panel and all texts null, which hasPanel reports and upRoleInfo
  // tolerates.
  if (!panel->frame()) return;
  // at.y counts downwards from the top, while positions count upwards. On a layer 600 high, a
  // panel 40 high with at.y = 0 has its middle at 580.
  const Vec2 middle{look.centered ? size().width / 2 + look.at.x : look.at.x + panel->size().width / 2,
                    size().height - look.at.y - panel->size().height / 2};
  m_panel = add(panel, middle);
  m_panel->add(LayerColor::create({0, 0, 0, 125}, {panel->size().width, look.ground}),
               {0, panel->size().height - look.ground}, -1);
  for (size_t i = 0; i < look.bars.size(); ++i)
    if (look.bars[i].picture) addBar(i, look.bars[i], look.barText);
  m_texts[Level] = addNumber(look.level, "255");
  // The extra number is optional: it needs both a font size and an x above zero.
  if (look.extra.style.size > 0 && look.extra.at.x > 0) m_texts[Extra] = addNumber(look.extra, "0/0");
  listen({.began =
              [this](const Touch& touch) {
                // Only a touch that starts on the panel is taken, so m_drag gets its begin before
                // any move or end.
                if (!m_panel->covers(touch.at)) return false;
                m_drag.begin(m_panel, touch);
                return true;
              },
          .moved = [this](const Touch& touch) { m_drag.move(touch); },
          .ended = [this](const Touch&) { m_drag.end(); },
          .cancelled = [this](const Touch&) { m_drag.end(); }});
}

void KuiTopControl::addBar(size_t kind, const Bar& bar, const engine::TextStyle& style) {
  Sprite* const sprite = pictureOf(bar.picture);
  // Bar and text are either both set or both left null; upRoleInfo relies on this.
  if (!sprite->frame()) return;
  // With the anchor at the left edge, the scaling in upRoleInfo shortens the bar from the right.
  sprite->setAnchor({0, 0});
  sprite->setColor(bar.color);
  m_bars[kind] = m_panel->add(sprite, bar.at);
  m_texts[kind] = m_panel->add(Label::create("0/0", style),
                               {bar.at.x + sprite->size().width / 2 + bar.text.x, bar.text.y}, 1);
}

Label* KuiTopControl::addNumber(const Number& number, const char* text) {
  Label* const label = m_panel->add(Label::create(text, number.style), number.at, 1);
  // The anchor at the middle of the lower edge lets the text stand on its place.
  if (number.above) label->setAnchor({0.5f, 0});
  return label;
}

void KuiTopControl::upRoleInfo(int value, int maximum, Kind kind) {
  Label* const text = m_texts[static_cast<size_t>(kind)];
  // A text that exists also proves that its bar exists, so m_bars needs no check of its own below.
  if (!text) return;
  const std::string shown = std::to_string(value);
  if (kind == Level) return text->setText(value >= 1 ? shown : " ? ");
  if (kind == Extra) return text->setText(shown);
  // A maximum of zero gives an empty bar instead of a division by zero. The clamp limits only the
  // bar: 150 of 100 fills it, yet the text reads "150/100".
  const float share =
      maximum > 0 ? std::clamp(static_cast<float>(value) / static_cast<float>(maximum), 0.f, 1.f) : 0;
  m_bars[static_cast<size_t>(kind)]->setScale(share, 1);
  // Experience is shown as a share with the sign in front: 50 of 200 gives "%25".
  text->setText(kind == Experience ? textf("%%%.0f", static_cast<double>(share) * 100)
                                   : shown + "/" + std::to_string(maximum));
}
