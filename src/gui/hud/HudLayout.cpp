/*
 * Turns the HUD's layout file into elements and each element into a scene node. readHudLayout does
 * all the scaling and aligning for the given screen, so createHudNode only copies the finished
 * values onto a node of the right kind. The elements have to be read again for another screen
 * size.
 */
#include "gui/hud/HudLayout.h"

#include "core/settings/Json.h"
#include "res/sprites/ZELPakManager.h"

using rapidjson::Value;

namespace {

// Keeps numbers from the file within what an int can hold; casting a larger one would be
// undefined. Whole numbers up to this size also pass through float exactly.
constexpr double kLargestNumber = 1e6;
constexpr Color3B kManaTint{50, 100, 255};

float number(const Value& object, const char* key, float absent = 0) {
  const auto found = object.FindMember(key);
  if (found == object.MemberEnd() || !found->value.IsNumber()) return absent;
  return static_cast<float>(std::clamp(found->value.GetDouble(), -kLargestNumber, kLargestNumber));
}

int integer(const Value& object, const char* key) { return static_cast<int>(number(object, key)); }

std::optional<std::string> text(const Value& object, const char* key) {
  const auto found = object.FindMember(key);
  if (found == object.MemberEnd() || !found->value.IsString()) return std::nullopt;
  return found->value.GetString();
}

std::optional<HudElement::Type> typeNamed(const std::string& name) {
  if (name == "Image") return HudElement::Type::Image;
  if (name == "PakImage") return HudElement::Type::PakImage;
  if (name == "Progress") return HudElement::Type::Progress;
  if (name == "Button") return HudElement::Type::Button;
  return std::nullopt;
}

// A coordinate on a side of the screen, measured from its center, back from its far edge, or else from 0.
float coordinate(float length, float offset, const std::optional<std::string>& align, const char* farEdge) {
  // A missing alignment equals neither word, so it is measured from 0, as is an unknown one.
  if (align == "center") return length / 2 + offset;
  return align == farEdge ? length - offset : offset;
}

Node* createProgress(const std::string& id, Frame* frame) {
  Sprite* sprite = Sprite::create(frame);
  // The experience bar is a plain sprite, not a Gauge, so code that fills it must change its width
  // instead of a percentage.
  if (id == "ExpBar") {  // its width is set, so that the ends keep their shape
    sprite->setSlices(true);
    return sprite;
  }
  if (id == "MpBar") sprite->setColor(kManaTint);
  Gauge* gauge = Gauge::create(sprite);
  if (id == "HpBar" || id == "MpBar") gauge->setBar({0.5f, 0}, {0, 1});
  return gauge;
}

Node* createOfType(const HudElement& element) {
  // Comes before the frame lookup, because a PakImage is found by its location and needs no frame
  // name.
  if (element.type == HudElement::Type::PakImage)
    return ZELPakManager::getInstance()->createSprite(element.location);
  Frame* frame = app().pictures.frame(element.image);
  if (!frame) return nullptr;
  if (element.type == HudElement::Type::Progress) return createProgress(element.id, frame);
  if (element.type == HudElement::Type::Button) return Button::create(element.image);
  return Sprite::create(frame);
}

}  // namespace

std::vector<HudElement> readHudLayout(std::string_view json, Size screen) {
  const rapidjson::Document root = parseJson(json);
  if (!root.IsObject()) return {};
  const auto list = root.FindMember("elements");
  if (list == root.MemberEnd() || !list->value.IsArray()) return {};
  // Width alone sets the unit, for vertical values too, so pictures keep their proportions. A
  // screen 1536 wide gives 1.5, and x = 100 aligned "right" lands at 1536 - 150 = 1386.
  const float unit = screen.width / kHudDesignWidth;

  std::vector<HudElement> elements;
  for (const Value& item : list->value.GetArray()) {
    if (!item.IsObject()) continue;
    // An element without a type is an Image; one with an unknown type is skipped.
    const auto type = typeNamed(text(item, "type").value_or("Image"));
    if (!type) continue;
    // Serves both axes unless scaleX or scaleY overrides it: scale 2 with scaleX 3 gives (3, 2),
    // then times the unit.
    const float scale = number(item, "scale", 1);
    elements.push_back({
        .id = text(item, "id").value_or(""),
        .type = *type,
        .image = text(item, "image").value_or(""),
        .location = {text(item, "pack").value_or("interfaces"), integer(item, "group"),
                     integer(item, "frame")},
        .position = {coordinate(screen.width, number(item, "x") * unit, text(item, "alignX"), "right"),
                     coordinate(screen.height, number(item, "y") * unit, text(item, "alignY"), "top")},
        .anchor = {number(item, "anchorX", 0.5f), number(item, "anchorY", 0.5f)},
        .scale = Vec2{number(item, "scaleX", scale), number(item, "scaleY", scale)} * unit,
        .rotation = number(item, "rotation"),
        .z = integer(item, "zorder"),
        .actionId = integer(item, "actionId"),
        .group = text(item, "GroupLabel"),
    });
  }
  return elements;
}

// The z-order, action and group are not applied here; they are left to the caller, who also has to
// add the node to a parent.
Node* createHudNode(const HudElement& element) {
  Node* node = createOfType(element);
  if (!node) return nullptr;
  node->setName(element.id);
  node->setAnchor(element.anchor);
  node->setPosition(element.position);
  node->setScale(element.scale.x, element.scale.y);
  node->setRotation(element.rotation);
  return node;
}
