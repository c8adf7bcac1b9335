/*
 * Turns XML replies into plain structs with tinyxml2; all text is copied out, as each document
 * lives only for one call. Both public functions parse first and then look for their element by
 * name. An absent attribute becomes empty text or keeps a default, so a sparse reply still gives a
 * usable result.
 */
#include "login/WebReply.h"

#include <tinyxml2.h>

#include <cstdlib>

using tinyxml2::XMLDocument;
using tinyxml2::XMLElement;

namespace {

constexpr size_t kMostServers = 1000;  // each gets a button

bool parse(XMLDocument& document, std::string_view reply) {
  if (reply.starts_with("\xEF\xBB\xBF")) reply.remove_prefix(3);
  return !reply.empty() && document.Parse(reply.data(), reply.size()) == tinyxml2::XML_SUCCESS;
}

// Searches in document order, starting at this element.
const XMLElement* find(const XMLElement* element, const char* name) {
  // Depth first: an element's whole subtree is tried before its next sibling, and a null start
  // finds nothing.
  for (; element; element = element->NextSiblingElement()) {
    if (std::string_view(element->Name()) == name) return element;
    if (const XMLElement* below = find(element->FirstChildElement(), name)) return below;
  }
  return nullptr;
}

std::string textOf(const XMLElement& element, const char* attribute) {
  const char* const text = element.Attribute(attribute);
  return text ? text : "";
}

}  // namespace

std::optional<UpdateNotice> forcedUpdate(std::string_view reply, int versionCode, bool fromPlayStore) {
  XMLDocument document;
  if (!parse(document, reply)) return {};
  const XMLElement* const update = find(document.FirstChildElement(), "Update");
  if (!update) return {};
  const auto choose = [&](const char* ofStore, const char* general) {
    // Each attribute falls back by itself, so a store minimum can go with the general address.
    return textOf(*update, fromPlayStore && update->Attribute(ofStore) ? ofStore : general);
  };
  const long least = std::strtol(choose("android_play_min", "android_min").c_str(), nullptr, 10);
  // Missing or non-numeric text reads as 0, meaning no minimum. With a minimum of 120, version 119
  // gets the notice and 120 doesn't.
  if (least <= 0 || versionCode < 0 || versionCode >= least) return {};
  return UpdateNotice{textOf(*update, "message"), choose("android_play_url", "android_url")};
}

std::optional<std::vector<ServerInfo>> serverList(std::string_view reply) {
  XMLDocument document;
  if (!parse(document, reply)) return {};
  const XMLElement* list = document.FirstChildElement("ServerList");
  if (!list) list = find(document.FirstChildElement(), "ServerList");
  std::vector<ServerInfo> servers;
  const XMLElement* element = list ? list->FirstChildElement("Server") : nullptr;
  for (; element && servers.size() < kMostServers; element = element->NextSiblingElement("Server")) {
    ServerInfo server{textOf(*element, "Name"),  textOf(*element, "Alias"), textOf(*element, "IP"), 7000, 1,
                      textOf(*element, "IsNew"), textOf(*element, "Color")};
    // A failed query leaves its target alone, so port 7000 and status 1 remain as defaults.
    element->QueryIntAttribute("Port", &server.port);
    element->QueryIntAttribute("status", &server.status);
    if (!server.ip.empty()) servers.push_back(server);
  }
  return servers;
}
