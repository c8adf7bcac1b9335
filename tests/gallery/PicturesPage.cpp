/*
 * Shows what a sprite can do with a picture: stretch in nine parts, take on looks, show part of a
 * sheet and run actions. build() lays out four cards and hands each to one function, which fills
 * it with sprites. The pictures are looked up by their "gallery/" names, so they must have been
 * drawn before the page is built.
 */
#include "Gallery.h"

namespace {

using gallery::card, gallery::spread;

void nineParts(Node& card) {
  float x = 0;
  for (const Size size : {Size{44, 44}, Size{44, 118}, Size{130, 84}, Size{220, 56}, Size{494, 118}}) {
    Sprite* panel = card.add(Sprite::create("gallery/panel"), {x, card.size().height / 2});
    panel->setAnchor({0, 0.5f});
    // The middle part starts at 20 and is 56 wide, which leaves borders of 20 in the 96 by 96
    // picture. Even the smallest size, 44, still holds both borders and 4 of the middle.
    panel->setSlices(true, {20, 20, 56, 56});
    panel->setSize(size);
    x += size.width + 16;
  }
}

void looks(Node& card) {
  std::vector<gallery::Exhibit> all;
  // Returns the sprite after listing it, so that a look can be set on the same line.
  const auto next = [&](const char* caption) {
    Sprite* flag = Sprite::create("gallery/flag");
    all.push_back({caption, flag});
    return flag;
  };
  next("as it is");
  next("flipped")->setFlip(true, false);
  next("upside down")->setFlip(false, true);
  next("turned")->setRotation(30);
  next("stretched")->setSize({100, 50});
  next("tinted")->setColor({120, 255, 200});
  next("pale")->setOpacity(110);
  next("smaller")->setScale(0.5f);
  next("larger")->setScale(1.2f);
  spread(card, all);
}

// On a dark background that shows its full size.
Node* framed(Sprite* sprite) {
  // The ground takes the size that the sprite has now, so the sprite must have its picture or
  // animation before this call. The order of -1 puts it behind.
  sprite->addChild(LayerColor::create({0, 0, 0, 90}, sprite->size()), -1);
  return sprite;
}

void frames(Node& card) {
  Texture* flag = app().pictures.texture("gallery/flag");
  Texture* coin = app().pictures.texture("gallery/coin");
  std::vector<RefPtr<Frame>> hops;
  for (const float height : {-8.f, -3.f, 1.f, 4.f, 6.f, 7.f})
    hops.emplace_back(Frame::create(coin, {0, 0, 64, 64}, {0, height}, {80, 80}));
  Sprite* playing = Sprite::create();
  playing->play(Animation::create(hops, 0.06f), {.thereAndBack = true});
  spread(card,
         {{"turned in its sheet", framed(Sprite::create(Frame::create(flag, {0, 0, 80, 80}, {}, {}, true)))},
          {"trimmed", framed(Sprite::create(Frame::create(coin, {0, 0, 64, 64}, {-18, 8}, {100, 80})))},
          {"playing", framed(playing)}});
}

void actions(Node& card) {
  const auto moving = [](const Action& action) {
    Sprite* flower = Sprite::create("gallery/flower");
    // Repeats without end, so an action that doesn't return to its start would drift: moveBy needs
    // its opposite, while scaleTo and fadeTo name their end values.
    flower->run(act::forever(action));
    return flower;
  };
  const auto swing = [](const Action& there, const Action& back) {
    return act::sequence({act::easeInOut(there), act::easeInOut(back)});
  };
  spread(card, {{"moves", moving(swing(act::moveBy(0.6f, {0, 12}), act::moveBy(0.6f, {0, -12})))},
                {"turns", moving(act::rotateBy(4, 360))},
                {"scales", moving(swing(act::scaleTo(0.8f, 0.6f, 0.6f), act::scaleTo(0.8f, 1, 1)))},
                {"fades", moving(swing(act::fadeTo(0.8f, 40), act::fadeTo(0.8f, 255)))}});
}

void build(Node& area) {
  nineParts(card(area, "Nine parts of one picture, at any size", {0, 0, 12, 4}));
  looks(card(area, "Looks", {0, 4, 12, 4}));
  frames(card(area, "Frames", {0, 8, 6, 4}));
  actions(card(area, "Actions", {6, 8, 6, 4}));
}

const gallery::Page page{"Pictures", build};

}  // namespace
