/*
 * Opens, fills and closes one element on a tinyxml2 printer, with the attributes in the order in
 * which they are listed.
 */
#pragma once
#include <tinyxml2.h>

#include <initializer_list>
#include <string>
#include <utility>

namespace realm {

// An element without content.
inline void addElement(tinyxml2::XMLPrinter& out, const char* name,
                       std::initializer_list<std::pair<const char*, std::string>> attributes) {
  out.OpenElement(name);
  for (const auto& [key, value] : attributes) out.PushAttribute(key, value.c_str());
  out.CloseElement();
}

}  // namespace realm
