/*
 * Turns the JSON text of a layout into elements with screen positions. The small readers replace
 * missing or mistyped values with defaults, so a bad field doesn't cost the whole element, let
 * alone the layout.
 */
#include "login/PanelLayout.h"

#include <algorithm>

#include "core/settings/Json.h"

using rapidjson::Value;

namespace {

constexpr double kLargest = 1e6;

float number(const Value& object, const char* key, float absent) {
  const auto found = object.FindMember(key);
  if (found == object.MemberEnd() || !found->value.IsNumber()) return absent;
  // The limit keeps huge values within what float, and int for "zorder", can hold; converting
  // beyond that range is undefined.
  return static_cast<float>(std::clamp(found->value.GetDouble(), -kLargest, kLargest));
}

std::string text(const Value& object, const char* key) {
  const auto found = object.FindMember(key);
  return found != object.MemberEnd() && found->value.IsString() ? found->value.GetString() : "";
}

// A position along a side of that length, measured from its middle, its far end or (by default) its start.
float along(float length, float distance, const std::string& from, const char* farEnd) {
  // On a side of 1000, -310 from "center" gives 190 and 20 from the far end gives 980.
  return from == "center" ? length / 2 + distance : from == farEnd ? length - distance : distance;
}

}  // namespace

std::vector<PanelElement> readPanelLayout(std::string_view json, Size screen) {
  const rapidjson::Document root = parseJson(json);
  if (!root.IsObject()) return {};
  const auto list = root.FindMember("elements");
  if (list == root.MemberEnd() || !list->value.IsArray()) return {};
  const float designHeight = number(root, "designHeight", 0);
  // A missing height or one below 1 means no scaling, which also avoids dividing by zero. The same
  // factor applies to x and y.
  const float factor = designHeight >= 1 ? screen.height / designHeight : 1;

  std::vector<PanelElement> elements;
  for (const Value& item : list->value.GetArray()) {
    // An entry without an image is skipped, and the rest are still read.
    if (!item.IsObject() || text(item, "image").empty()) continue;
    elements.push_back({
        .id = text(item, "id"),
        .image = text(item, "image"),
        .position = {along(screen.width, number(item, "x", 0) * factor, text(item, "alignX"), "right"),
                     along(screen.height, number(item, "y", 0) * factor, text(item, "alignY"), "top")},
        .anchor = {number(item, "anchorX", 0.5f), number(item, "anchorY", 0.5f)},
        .scale = number(item, "scale", 1),
        .rotation = number(item, "rotation", 0),
        .z = static_cast<int>(number(item, "zorder", 0)),
    });
  }
  return elements;
}
