/*
 * Builds a gallery page of drawing features: shapes, blending, a fragment program, global z, a
 * canvas and sparks. Each helper either fills the card it is given or returns a node that build()
 * spreads over one. The page stays as built except for the sparks, where a button adds another
 * firework.
 */
#include "Gallery.h"

namespace {

using gallery::card, gallery::spread;

constexpr Color4B kGold{0xc9, 0x99, 0x3f}, kJade{0x3d, 0x80, 0x64}, kRedLacquer{0xb6, 0x41, 0x2c};

// From v_uv.y = 0 to 1 the sine runs over 18 radians, nearly three waves. The strength is the
// sideways shift as a share of the texture's width, so 0.06 moves it by up to 6 percent.
constexpr char kWaves[] = R"(uniform float u_strength;
void main() {
  vec2 at = v_uv + vec2(sin(v_uv.y * 18.0) * u_strength, 0.0);
  gl_FragColor = texture2D(u_texture, at) * v_color;
})";

void shapes(Node& card) {
  std::vector<gallery::Exhibit> all;
  // Lists the shape before anything is drawn into it. The list keeps the pointer, so the drawing
  // is complete when spread() measures it at the end.
  const auto next = [&](const char* caption) {
    auto* one = make<Shapes>();
    all.push_back({caption, one});
    return one;
  };
  next("disc")->disc({}, 40, kJade, 64);
  Shapes* rings = next("rings");
  rings->ring({}, 38, 4, kGold, 64);
  rings->ring({}, 24, 1, kGold, 64);
  Shapes* lines = next("lines");
  for (const float i : {0.f, 1.f, 2.f, 3.f, 4.f, 5.f})
    lines->line({-50, 12 * i - 34}, {50, 15 * i - 38}, 0.5f + i, kGold);
  Shapes* frames = next("frames");
  frames->frame({-50, -40, 100, 80}, 2, kGold);
  frames->frame({-40, -30, 80, 60}, 1, kRedLacquer);
  next("polygon with a border")
      ->polygon({{-45, -38}, {45, -38}, {15, 0}, {45, 38}, {-45, 38}, {-15, 0}}, kRedLacquer, 3, kGold);
  std::vector<Vec2> star;
  for (int i = 0; i < 10; ++i) {
    // Ten steps of a tenth of a turn, with radii of 44 and 18 by turns, give five points. The - 4
    // centres the star: its top is at 40 and its lowest points at 44 * cos(144 degrees) - 4, about
    // -39.6.
    const float angle = static_cast<float>(i) * 0.6283185f, radius = i % 2 ? 18.f : 44.f;
    star.push_back({std::sin(angle) * radius, std::cos(angle) * radius - 4});
  }
  next("and without")->polygon(star, kGold);
  spread(card, all);
}

Node* blended(Blend blend) {
  Panel* ground = LayerColor::create({0x24, 0x48, 0x58}, {148, 90});
  for (const bool full : {true, false}) {
    Sprite* flower = ground->add(Sprite::create("gallery/flower"), {full ? 42.f : 102.f, 45});
    flower->setBlend(blend);
    flower->setOpacity(full ? 255 : 120);
  }
  return ground;
}

Node* waving(float strength) {
  Sprite* sprite = Sprite::create("gallery/flag");
  Material* material = Material::create(kWaves);
  if (material) material->set("u_strength", {strength});
  sprite->setMaterial(material);
  return sprite;
}

Node* sisters() {
  auto* all = make<Node>();
  for (const float way : {-1.f, 0.f, 1.f}) {
    Sprite* panel = all->add(Sprite::create("gallery/panel"), {62 * way, -8 * way});
    if (way == 0) panel->setGlobalZ(1);
  }
  return all;
}

void canvases(Node& card) {
  auto* group = make<Node>();
  group->add(Sprite::create("gallery/coin"), {55, 56});
  group->add(Label::create("Sông Trúc", {.size = 18, .outline = 1}), {55, 13});
  Canvas* canvas = Canvas::create({110, 90});
  // The group is drawn into the canvas and is not itself put in the card. Both sprites show the
  // finished texture, so half opacity applies to the picture as a whole, not to coin and label one
  // by one.
  canvas->draw(*group);
  Sprite* pale = Sprite::create(canvas->texture());
  pale->setOpacity(128);
  spread(card, {{"as it was drawn", Sprite::create(canvas->texture())}, {"half opacity", pale}});
}

void sparks(Node& card) {
  auto* sky = make<Node>();
  sky->setScale(0.5f);
  sky->addChild(Sparks::firework());
  Button* again = Button::create("gallery/jade", "gallery/jade-pressed");
  again->setTitle("Pháo hoa", {.size = 15});
  // The callback holds a plain pointer, so sky must live as long as the button; both end up in the
  // same card.
  again->whenClicked([sky] { sky->addChild(Sparks::firework()); });
  spread(card, {{"", sky}, {"", again}});
}

void build(Node& area) {
  shapes(card(area, "Shapes", {0, 0, 12, 4}));
  spread(card(area, "Blending, at full and half opacity", {0, 4, 8, 4}),
         {{"covers", blended({})},
          {"adds", blended(kAdd)},
          {"adds without alpha", blended({Factor::One, Factor::One})},
          {"by its own colour", blended({Factor::SourceColor, Factor::OneMinusSourceColor})}});
  spread(card(area, "An own fragment program", {8, 4, 4, 4}),
         {{"weak", waving(0.015f)}, {"strong", waving(0.06f)}});
  spread(card(area, "Global z lifts the middle one", {0, 8, 4, 4}), {{"", sisters()}});
  canvases(card(area, "A canvas with clear ground", {4, 8, 4, 4}));
  sparks(card(area, "Sparks", {8, 8, 4, 4}));
}

const gallery::Page page{"Drawing", build};

}  // namespace
