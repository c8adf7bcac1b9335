#include "Gallery.h"

namespace {

constexpr Color4B kGold{0xc9, 0x99, 0x3f}, kJade{0x3d, 0x80, 0x64}, kRedLacquer{0xb6, 0x41, 0x2c};

constexpr char kWaves[] = R"(uniform float u_strength;
void main() {
  vec2 at = v_uv + vec2(sin(v_uv.y * 18.0) * u_strength, 0.0);
  gl_FragColor = texture2D(u_texture, at) * v_color;
})";

void build(Node& room) {
  gallery::note(room, "discs, rings, lines, frames, polygons", {40, 500});
  auto* shapes = room.add(make<Shapes>(), {0, 0});
  shapes->disc({80, 440}, 40, kJade, 64);
  shapes->ring({180, 440}, 38, 4, kGold, 64);
  shapes->ring({180, 440}, 24, 1, kGold, 64);
  for (int i = 0; i < 7; ++i)
    shapes->line({240, 405 + 12.f * static_cast<float>(i)}, {340, 400 + 14.f * static_cast<float>(i)},
                 0.5f + static_cast<float>(i), kGold);
  shapes->frame({370, 400, 100, 80}, 2, kGold);
  shapes->frame({380, 410, 80, 60}, 1, kRedLacquer);
  shapes->polygon({{500, 400}, {590, 400}, {560, 440}, {590, 480}, {500, 480}, {530, 440}}, kRedLacquer, 3,
                  kGold);
  std::vector<Vec2> star;
  for (int i = 0; i < 10; ++i) {
    const float angle = static_cast<float>(i) * 0.6283185f, radius = i % 2 ? 18.f : 42.f;
    star.push_back({660 + std::sin(angle) * radius, 440 + std::cos(angle) * radius});
  }
  shapes->polygon(star, kGold);

  gallery::note(room, "blending: covers, adds, adds without alpha, by its own colour", {40, 360});
  const Blend blends[] = {
      {}, kAdd, {Factor::One, Factor::One}, {Factor::SourceColor, Factor::OneMinusSourceColor}};
  float x = 40;
  for (const Blend& blend : blends) {
    Sprite* ground = room.add(Sprite::create("gallery/tile-0"), {x + 60, 290});
    ground->setSize({120, 100});
    for (const uint8_t opacity : {uint8_t{255}, uint8_t{120}}) {
      Sprite* flower = room.add(Sprite::create("gallery/flower"), {x + (opacity == 255 ? 35.f : 85.f), 290});
      flower->setBlend(blend);
      flower->setOpacity(opacity);
    }
    x += 140;
  }

  gallery::note(room, "an own fragment program, weak and strong", {620, 360});
  for (const float strength : {0.01f, 0.06f}) {
    Sprite* sprite = room.add(Sprite::create("gallery/flower"), {strength < 0.05f ? 670.f : 780.f, 290});
    Material* material = Material::create(kWaves);
    if (material) material->set("u_strength", {strength});
    sprite->setMaterial(material);
  }

  gallery::note(room, "global z: the middle one lies above its later sisters", {40, 200});
  for (int i = 0; i < 3; ++i) {
    Sprite* panel = room.add(Sprite::create("gallery/panel"),
                             {100 + 60.f * static_cast<float>(i), 130 - 15.f * static_cast<float>(i)});
    if (i == 1) panel->setGlobalZ(1);
  }

  gallery::note(room, "a canvas, upright, with clear ground, at full and half opacity", {420, 200});
  auto* group = make<Node>();
  group->add(Sprite::create("gallery/coin"), {40, 50});
  group->add(Label::create("Sông Trúc", {.size = 18, .outline = 1}), {90, 50});
  Canvas* canvas = Canvas::create({160, 100});
  canvas->draw(*group);
  room.add(Sprite::create(canvas->texture()), {500, 120});
  room.add(Sprite::create(canvas->texture()), {680, 120})->setOpacity(128);

  Sparks* sparks = room.add(Sparks::firework(), {920, 300});
  sparks->setName("sparks");
  Button* again = room.add(Button::create("gallery/jade", "gallery/jade-pressed"), {920, 80});
  again->setTitle("Pháo hoa", {.size = 15});
  again->whenClicked([&room] { room.add(Sparks::firework(), {920, 300}); });
}

const gallery::Page page{"Drawing", build};

}  // namespace
