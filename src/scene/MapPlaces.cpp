/*
 * Finds one map's entry in an XML text and collects its zones and exits by id. The text is parsed
 * for each call, and the first entry whose name matches is copied into the result, so nothing
 * refers to the document afterwards. Failures of any kind give empty places, not an error.
 */
#include "scene/MapPlaces.h"

#include "render/Xml.h"

namespace {

using tinyxml2::XMLElement;

bool readInt(const XMLElement& element, const char* name, int& value) {
  return element.QueryIntAttribute(name, &value) == tinyxml2::XML_SUCCESS;
}

std::string nameOf(const XMLElement& element) {
  const char* const name = element.Attribute("name");
  return name ? name : "";
}

MapPlaces placesOf(const XMLElement& map) {
  MapPlaces places;
  int id = 0, x = 0, y = 0;
  for (const XMLElement* zone : childElements(map.FirstChildElement("zones"), "zone"))
    if (readInt(*zone, "id", id)) places.zones[id].name = nameOf(*zone);
  // x and y are reused between elements, but an exit is stored only if all three numbers were
  // read, so no old value slips in. A repeated id replaces the earlier exit.
  for (const XMLElement* exit : childElements(map.FirstChildElement("exits"), "exit"))
    if (readInt(*exit, "id", id) && readInt(*exit, "x", x) && readInt(*exit, "y", y))
      places.exits[id] = {nameOf(*exit), x, y};
  return places;
}

}  // namespace

MapPlaces readMapPlaces(std::string_view xml, const std::string& baseName) {
  tinyxml2::XMLDocument document;
  // An empty name is refused because nameOf also gives "" for an entry without a name, which would
  // then match.
  if (baseName.empty() || !parseXmlText(document, xml)) return {};
  for (const XMLElement* map : childElements(document.FirstChildElement("maps"), "map"))
    if (nameOf(*map) == baseName) return placesOf(*map);
  return {};
}

std::string mapBaseName(std::string_view fileName) {
  if (const size_t separator = fileName.find_last_of("\\/"); separator != std::string_view::npos)
    fileName.remove_prefix(separator + 1);
  // Cuts at the last dot only: "maps/town.v2.xml" gives "town.v2". Without a dot, rfind gives npos
  // and the whole name stays.
  return std::string(fileName.substr(0, fileName.rfind('.')));
}
