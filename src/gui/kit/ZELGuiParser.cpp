/*
 * Turns the items of a layout's XML into sprites, labels and text fields under one root node, and
 * keeps an entry for each item so that its owner can find it by id. `create` reads the file and
 * hands its text to `createFromText`, which runs `build` on each item with an id; later calls look
 * the entries up. A button is a normal and a pressed picture in the same place, and showing or
 * releasing it means switching which of the two is visible. The file measures from the upper left,
 * the nodes from the lower left, so places are flipped while building.
 */
#include "gui/kit/ZELGuiParser.h"

#include <tinyxml2.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "res/sprites/ZELPakManager.h"

using tinyxml2::XMLElement;

namespace {

using Element = ZELGuiParser::Element;

constexpr char kFont[] = "fonts/Roboto.ttf";
constexpr char kOwnPlace[] = "0,0,0,0";  // the rect of a picture that has its own origin
// Bounds each part of a rect in both directions: "999999999" becomes 100000.
constexpr long kFarthest = 100'000;
// The z-orders go by kind, not by place in the file: text lies over pictures even if its item
// comes first, and a pressed picture over the normal one.
constexpr int kImageZ = 0, kButtonZ = 5, kPressedZ = 6, kTextZ = 10;
constexpr int kPressedFrame = 2;  // frame offset from the normal picture

std::string attribute(const XMLElement& item, const char* name, const char* absent = "") {
  const char* const text = item.Attribute(name);
  return text ? text : absent;
}

// "x,y,w,h" from the upper left. A part that is no number counts as 0.
Rect rectOf(const std::string& text) {
  // Anything but exactly four parts gives a rect of zeros, without the flip below.
  if (std::count(text.begin(), text.end(), ',') != 3) return {};
  Rect rect;
  size_t at = 0;
  for (float* part : {&rect.x, &rect.y, &rect.width, &rect.height}) {
    *part = static_cast<float>(std::clamp(std::strtol(&text[at], nullptr, 10), -kFarthest, kFarthest));
    // After the last part `find` returns npos, and adding 1 wraps to 0. `at` isn't read again
    // then.
    at = text.find(',', at) + 1;
  }
  // Turns the distance from the top into the lower edge: "100,50,120,40" gives y = 768 - 50 - 40 =
  // 678.
  rect.y = ZELGuiParser::kScreen.height - rect.y - rect.height;
  return rect;
}

// "data\ui\main.grp" is "ui\main".
std::string resourceName(std::string pack) {
  if (pack.starts_with("data\\") || pack.starts_with("data/")) pack.erase(0, 5);
  // Only the last dot and what follows are cut. Without a dot `rfind` returns npos and the whole
  // name stays.
  return pack.substr(0, pack.rfind('.'));
}

Node* addLabel(Node& root, const std::string& text, float size, const Rect& rect) {
  Label* const label = root.add(Label::create(text, {.size = size, .font = kFont}), {rect.x, rect.y}, kTextZ);
  label->setAnchor({0, 0});
  return label;
}

// The field is anchored at the middle of its left edge and placed at half the rect's height, which
// centers its text vertically. A rect from 678 with height 40 puts it at 698. The touch area
// widens to the whole rect if that has a size.
Node* addField(Node& root, const Rect& rect) {
  TextField* const field =
      root.add(TextField::create({.size = 20, .font = kFont}), {rect.x, rect.y + rect.height / 2}, kTextZ);
  field->setPlaceholder("Nhập...", {.size = 20, .color = {127, 127, 127}, .font = kFont});
  field->setAnchor({0, 0.5f});
  if (!rect.empty()) field->setTouchArea({rect.width, rect.height});
  return field;
}

// Creates the sprite but leaves adding it to the caller. Without a rect, or with exactly
// "0,0,0,0", the picture's own offset counts from the upper left of the screen; otherwise its
// lower left corner goes to that of the rect.
Sprite* placedPicture(const XMLElement& item, const stResourceLocation& location, const Rect& rect) {
  ZELPakManager& pictures = *ZELPakManager::getInstance();
  Sprite* const sprite = pictures.createSprite(location);
  if (!sprite) return nullptr;
  if (attribute(item, "rect", kOwnPlace) == kOwnPlace) {
    const Vec2 offset = pictures.getTextureOffset(location);
    sprite->setAnchor({0, 1});
    sprite->setPosition({offset.x, ZELGuiParser::kScreen.height - offset.y});
  } else {
    sprite->setAnchor({0, 0});
    sprite->setPosition({rect.x, rect.y});
  }
  // The number in the file may parse as infinity or NaN, which must not reach the sprite.
  if (const float scale = item.FloatAttribute("scale", 1); std::isfinite(scale)) sprite->setScale(scale);
  if (!rect.empty()) {
    const Size whole = sprite->size();
    // The rect can only cut the picture, not stretch it: one of 200 x 60 in a rect of 120 x 40 is
    // cut to 120 x 40, but stays whole in a rect of 300 x 80.
    const Rect cut{0, 0, std::min(rect.width, whole.width), std::min(rect.height, whole.height)};
    sprite->setFrame(Frame::create(sprite->frame()->texture(), cut));
  }
  return sprite;
}

void addPictures(Node& root, const XMLElement& item, Element& element) {
  const std::string pack = attribute(item, "pack");
  const int group = item.IntAttribute("group", -1), frame = item.IntAttribute("frame", -1);
  // The upper limit keeps `frame + kPressedFrame` below from overflowing. An item that fails here
  // still gets its entry, with a null node.
  if (pack.empty() || group < 0 || frame < 0 || frame > INT32_MAX - kPressedFrame) return;
  const stResourceLocation location(resourceName(pack), group, frame);
  Sprite* const sprite = placedPicture(item, location, element.rect);
  if (!sprite) return;
  const bool button = element.type == "Button";
  root.addChild(sprite, button ? kButtonZ : kImageZ);
  element.node = sprite;
  if (!button) return;

  ZELPakManager& pictures = *ZELPakManager::getInstance();
  element.normalSprite = sprite;
  element.hitRect = pictures.getHitbox(location);
  // Moves the hitbox by the placed sprite's lower left corner, into the coordinates that
  // `checkButtonHit` compares with. This needs the sprite's final position and scale.
  element.hitRect.x += sprite->box().x;
  element.hitRect.y += sprite->box().y;
  Sprite* const pressed = pictures.createSprite({location.name, group, frame + kPressedFrame});
  if (!pressed) return;
  // The pressed picture doesn't go through `placedPicture`, so it takes position, anchor and scale
  // from the normal one to lie exactly over it.
  element.pressedSprite = root.add(pressed, sprite->position(), kPressedZ);
  pressed->setAnchor(sprite->anchor());
  pressed->setScale(sprite->scaleX());
  pressed->setVisible(false);
}

// A type that isn't listed here adds no node, but its id and rect can still be looked up.
Element build(Node& root, const XMLElement& item, int id) {
  Element element{
      .id = id, .type = attribute(item, "type"), .rect = rectOf(attribute(item, "rect", kOwnPlace))};
  if (element.type == "Static") {
    element.node = addLabel(root, "", 16, element.rect);
  } else if (element.type == "ComboBox" || element.type == "Slider") {
    element.node = addLabel(root, element.type, 14, element.rect);
  } else if (element.type == "EditBox") {
    element.node = addField(root, element.rect);
  } else if (element.type == "Image" || element.type == "Button") {
    addPictures(root, item, element);
  }
  return element;
}

void showPictures(const Element& element, bool normal, bool pressed) {
  if (element.normalSprite) element.normalSprite->setVisible(normal);
  if (element.pressedSprite) element.pressedSprite->setVisible(pressed);
}

}  // namespace

std::unique_ptr<ZELGuiParser> ZELGuiParser::create(const std::string& file) {
  return createFromText(app().files.readText(file));
}

std::unique_ptr<ZELGuiParser> ZELGuiParser::createFromText(std::string_view xml) {
  tinyxml2::XMLDocument document;
  if (xml.empty() || document.Parse(xml.data(), xml.size()) != tinyxml2::XML_SUCCESS) return nullptr;
  const tinyxml2::XMLNode* controls = &document;
  // Each level must exist under the one before, or the text doesn't count as a layout.
  for (const char* name : {"gui", "dialog", "controls"}) {
    controls = controls->FirstChildElement(name);
    if (!controls) return nullptr;
  }

  auto parser = std::make_unique<ZELGuiParser>();
  parser->m_root = make<Node>();
  parser->m_root->setSize(kScreen);
  for (auto* item = controls->FirstChildElement("item"); item; item = item->NextSiblingElement("item")) {
    const int id = item->IntAttribute("id", -1);
    // -1 stands for a missing or unreadable id here and for "no button" in `checkButtonHit`, so no
    // entry may have it.
    if (id == -1) continue;
    // For a repeated id the later item takes over the earlier entry and its place in the order, so
    // ids stay unique.
    Element* const former = parser->getElement(id);
    (former ? *former : parser->m_elements.emplace_back()) = build(*parser->getRootNode(), *item, id);
  }
  return parser;
}

ZELGuiParser::Element* ZELGuiParser::getElement(int id) {
  for (Element& element : m_elements)
    if (element.id == id) return &element;
  return nullptr;
}

TextField* ZELGuiParser::getTextField(int id) {
  const Element* const element = getElement(id);
  return element ? dynamic_cast<TextField*>(element->node.get()) : nullptr;
}

Label* ZELGuiParser::getText(int id) {
  const Element* const element = getElement(id);
  // The type is compared too, because a "ComboBox" and a "Slider" are also shown as labels.
  return element && element->type == "Static" ? dynamic_cast<Label*>(element->node.get()) : nullptr;
}

void ZELGuiParser::setVisible(bool visible) {
  m_root->setVisible(visible);
  // Buttons go back to their normal picture even when the root is being hidden, so none is still
  // pressed when it appears again. This also shows buttons hidden by `setElementVisible`, which
  // have to be hidden again afterwards.
  for (const Element& element : m_elements) showPictures(element, true, false);
}

void ZELGuiParser::setElementVisible(int id, bool visible) {
  const Element* const element = getElement(id);
  if (!element) return;
  if (element->node) element->node->setVisible(visible);
  showPictures(*element, visible, false);
}

// The point is in the root's coordinates, from the lower left. Where buttons overlap, the one
// earlier in the file wins.
int ZELGuiParser::checkButtonHit(const Vec2& point) const {
  for (const Element& element : m_elements)
    if (element.normalSprite && element.normalSprite->isVisible() && element.hitRect.contains(point))
      return element.id;
  return -1;
}

void ZELGuiParser::setButtonState(int id, bool pressed) {
  if (const Element* element = getElement(id)) showPictures(*element, !pressed, pressed);
}
