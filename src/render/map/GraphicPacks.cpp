/*
 * Reads pack names from XML attributes into plain members and looks up object packs by id.
 */
#include "render/map/GraphicPacks.h"

#include "render/Xml.h"

bool GraphicPacks::parseXml(std::string_view text) {
  // Reset before parsing, so a text that fails leaves the defaults, not the packs of an earlier
  // one.
  terrainPack = "terrain";
  objectPacks.clear();
  tinyxml2::XMLDocument document;
  const auto* root = parseXmlText(document, text) ? document.FirstChildElement("graphics") : nullptr;
  const auto* map = root ? root->FirstChildElement("map") : nullptr;
  if (!map) return false;

  if (const char* name = map->Attribute("terrain")) terrainPack = name;
  if (const char* name = map->Attribute("alpha")) alphaPack = name;
  if (const char* name = map->Attribute("smterrain")) smTerrainPack = name;
  for (const auto* object : childElements(map, "object")) {
    const auto id = intAttribute(object, "id");
    // Entries without id or name are skipped; for a repeated id the last name wins.
    if (const char* name = object->Attribute("name"); id && name) objectPacks[*id] = name;
  }
  return true;
}

// The pointer leads into `objectPacks`, so the next `parseXml` makes it invalid.
const std::string* GraphicPacks::objectPack(int id) const {
  const auto pack = objectPacks.find(id);
  return pack == objectPacks.end() ? nullptr : &pack->second;
}
