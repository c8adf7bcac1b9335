/*
 * Builds a tree of widgets from the XML description of a dialog. parseLayout makes the root panel
 * and passes each item under `controls` to addItem, which finds its type in kControlTypes, creates
 * the widget, gives it a picture where the type takes one, and places it in the root. Items of an
 * unknown type or without a usable rect are skipped; a document without a dialog yields null. The
 * layout measures y downwards from the top edge while widgets are placed from the bottom, so the y
 * of items and pictures is turned over on the way.
 */
#include "gui/kit/LayoutReader.h"

#include <tinyxml2.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <optional>

#include "gui/kit/Widgets.h"
#include "res/sprites/ZELPakManager.h"

using tinyxml2::XMLElement;

namespace kit {
namespace {

constexpr float kMaxCoordinate = 100'000;
constexpr Size kMissingPictureSize{40, 40};
constexpr char kClosePicture[] = "UI/CommonUI/btn9_1_btn.png";

// At least four parts, "x,y,w,h". A part that is no number counts as 0.
std::optional<Rect> parseRect(const char* text) {
  Rect rect;
  for (float* part : {&rect.x, &rect.y, &rect.width, &rect.height}) {
    // `text` becomes null after the last comma, so "10,20,30" fails at the fourth part. Parts
    // beyond the fourth are ignored.
    if (!text) return {};
    // NaN needs its own test, as std::clamp would let it through. The clamp also catches infinity,
    // which strtof can return.
    const float value = std::strtof(text, nullptr);
    *part = std::isnan(value) ? 0 : std::clamp(value, -kMaxCoordinate, kMaxCoordinate);
    text = std::strchr(text, ',');
    if (text) ++text;
  }
  return rect;
}

Widget* makeImage(const std::string&) { return Sprite::create(); }

Widget* makeButton(const std::string& text) {
  Button* const button = Button::create();
  if (!text.empty()) button->setTitle(text, {.size = 16, .color = {255, 246, 201}, .font = kFont});
  return button;
}

Widget* makeLabel(const std::string& text) {
  return Label::create(text, {.size = 16, .color = kYellow, .font = kFont});
}

Widget* makeScrollView(const std::string&) { return ScrollView::create({}); }

Widget* makePanel(const std::string&) { return Panel::create(); }

Widget* makeTouchablePanel(const std::string&) {
  Panel* const panel = Panel::create();
  panel->setTouchable(true);
  return panel;
}

Widget* makeCloseBox(const std::string&) {
  Button* const button = Button::create(kClosePicture, kClosePicture);
  button->setName("CloseBox");
  button->setTitle("X", {.size = 14});
  return button;
}

struct ControlType {
  std::string_view name;
  Widget* (*create)(const std::string& text);
  // If false, the picture attributes of such an item are ignored.
  bool takesPicture = false;
};

constexpr ControlType kControlTypes[] = {
    {"Image", makeImage, true},  {"Process", makeImage, true},  {"Button", makeButton, true},
    {"Static", makeLabel, true}, {"EditBox", makeLabel, true},  {"MLineTextBox", makeScrollView},
    {"ListBox", makeScrollView}, {"Table", makeTouchablePanel}, {"ItemCell", makeTouchablePanel},
    {"Tab", makePanel},          {"ScrollTab", makePanel},      {"CloseBox", makeCloseBox},
};

// Returns the widget's size: an item without one takes its picture's.
Size addPicture(Widget& widget, const XMLElement& item, Size size) {
  const char* const packAttribute = item.Attribute("pack");
  const int group = item.IntAttribute("group", -1), frame = item.IntAttribute("frame", -1);
  // -1 marks a missing attribute. Without all three the item keeps its size and gets no picture.
  if (!packAttribute || group == -1 || frame == -1) return size;
  std::string pack = packAttribute;
  std::ranges::replace(pack, '\\', '/');
  const stResourceLocation location(pack, group, frame);
  ZELPakManager& pictures = *ZELPakManager::getInstance();
  Sprite* const sprite = pictures.createSprite(location);
  // Only a size of zero both ways is replaced. If the picture can't be made, the widget still gets
  // a size of 40 by 40.
  if (size == Size{}) size = sprite ? sprite->size() : kMissingPictureSize;
  if (!sprite) return size;

  const Vec2 offset = pictures.getTextureOffset(location);
  sprite->setAnchor({0, 1});
  sprite->setName("picture");
  // The offset counts from the widget's top left corner: with a height of 50 and an offset of 8,
  // the picture's top edge lies at y 42.
  widget.add(sprite, {offset.x, size.height - offset.y}, -1);  // under the widget's own text
  return size;
}

void addItem(Panel& root, const XMLElement& item) {
  const char* const typeName = item.Attribute("type");
  const std::optional<Rect> rect = parseRect(item.Attribute("rect"));
  if (!typeName || !rect) return;
  const auto* const type = std::ranges::find(kControlTypes, std::string_view(typeName), &ControlType::name);
  if (type == std::end(kControlTypes)) return;

  Widget* const widget = type->create(item.GetText() ? item.GetText() : "");
  Size size{std::max(rect->width, 0.f), std::max(rect->height, 0.f)};
  // Must come before setSize, since the picture may decide the size.
  if (type->takesPicture) size = addPicture(*widget, item, size);
  widget->setSize(size);
  widget->setAnchor({0, 1});
  // In a root 400 high, an item with y 30 has its top edge at 370.
  widget->setPosition({rect->x, root.size().height - rect->y});
  root.addChild(widget, 0, item.IntAttribute("id", -1));
}

}  // namespace

Panel* loadLayout(const std::string& file) { return parseLayout(app().files.readText(file)); }

Panel* parseLayout(std::string_view xml) {
  tinyxml2::XMLDocument document;
  if (xml.empty() || document.Parse(xml.data(), xml.size()) != tinyxml2::XML_SUCCESS) return nullptr;
  const XMLElement* const gui = document.FirstChildElement("gui");
  const XMLElement* const dialog = gui ? gui->FirstChildElement("dialog") : nullptr;
  if (!dialog) return nullptr;

  // Without a rect the root has no size and lies at the origin. Its own y is taken as it stands,
  // as the parent's height isn't known here.
  const Rect rect = parseRect(dialog->Attribute("rect")).value_or(Rect{});
  Panel* const root = Panel::create({rect.width, rect.height});
  root->setPosition({rect.x, rect.y});
  if (const XMLElement* controls = dialog->FirstChildElement("controls"))
    for (auto* item = controls->FirstChildElement("item"); item; item = item->NextSiblingElement("item"))
      addItem(*root, *item);
  return root;
}

}  // namespace kit
