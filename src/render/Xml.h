#pragma once
// Helpers for reading XML files.
#include <tinyxml2.h>

#include <optional>
#include <string_view>
#include <vector>

inline bool parseXmlText(tinyxml2::XMLDocument& document, std::string_view text) {
  return document.Parse(text.data(), text.size()) == tinyxml2::XML_SUCCESS;
}

// The child elements of that name, in file order; none without a parent.
inline std::vector<const tinyxml2::XMLElement*> childElements(const tinyxml2::XMLNode* parent,
                                                              const char* name) {
  std::vector<const tinyxml2::XMLElement*> children;
  for (auto* child = parent ? parent->FirstChildElement(name) : nullptr; child;
       child = child->NextSiblingElement(name))
    children.push_back(child);
  return children;
}

// Nothing when the attribute is missing or no integer.
inline std::optional<int> intAttribute(const tinyxml2::XMLElement* element, const char* name) {
  int value = 0;
  if (element->QueryIntAttribute(name, &value) != tinyxml2::XML_SUCCESS) return std::nullopt;
  return value;
}
