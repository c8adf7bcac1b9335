/*
 * Turns an XML property list into a tree of PropertyList values by walking the parsed document
 * recursively. An array fills items, a dict fills entries, and everything else becomes text, so
 * numbers and dates stay unconverted.
 */
#include "engine/system/PropertyList.h"

#include <tinyxml2.h>

#include <string_view>

namespace engine {
namespace {

// A comment inside the element splits its text into several nodes, so the pieces are joined.
std::string wholeText(const tinyxml2::XMLElement& element) {
  std::string text;
  for (const auto* node = element.FirstChild(); node; node = node->NextSibling())
    if (const auto* piece = node->ToText()) text += piece->Value();
  return text;
}

// The parser has limited the nesting depth.
PropertyList valueOf(const tinyxml2::XMLElement& element) {
  PropertyList value;
  const std::string_view kind = element.Name();
  if (kind == "true" || kind == "false") {
    value.text = kind;
  } else if (kind == "array") {
    for (const auto* item = element.FirstChildElement(); item; item = item->NextSiblingElement())
      value.items.push_back(valueOf(*item));
  } else if (kind == "dict") {
    const auto* key = element.FirstChildElement("key");
    // A key directly followed by another key has no value and is dropped: of key a, key b, true,
    // only b is stored. Among equal keys the last wins.
    while (key) {
      const auto* next = key->NextSiblingElement();
      if (next && std::string_view(next->Name()) != "key") {
        value.entries.insert_or_assign(wholeText(*key), valueOf(*next));
        next = next->NextSiblingElement("key");
      }
      key = next;
    }
  } else {
    value.text = wholeText(element);
  }
  return value;
}

}  // namespace

std::optional<PropertyList> readPropertyList(Bytes bytes) {
  tinyxml2::XMLDocument document;
  if (document.Parse(reinterpret_cast<const char*>(bytes.data()), bytes.size()) != tinyxml2::XML_SUCCESS)
    return std::nullopt;
  const auto* root = document.FirstChildElement("plist");
  // Without a plist element, a bare dict at the top is accepted.
  const auto* value = root ? root->FirstChildElement() : document.FirstChildElement("dict");
  if (!value) return std::nullopt;
  return valueOf(*value);
}

}  // namespace engine
