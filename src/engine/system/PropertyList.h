#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Text.h"

namespace engine {

// A value of an XML property list: a text, a list or a dictionary. Numbers are texts, as are "true" and
// "false".
struct PropertyList {
  std::string text;
  std::vector<PropertyList> items;
  std::map<std::string, PropertyList> entries;

  const PropertyList* find(const std::string& key) const {
    const auto found = entries.find(key);
    return found == entries.end() ? nullptr : &found->second;
  }
  const std::string& textOf(const std::string& key) const {  // "" when missing
    static const std::string none;
    const PropertyList* value = find(key);
    return value ? value->text : none;
  }
};

std::optional<PropertyList> readPropertyList(Bytes);  // null: broken. Any thread

}  // namespace engine
