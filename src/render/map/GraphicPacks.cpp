#include "render/map/GraphicPacks.h"

#include "render/Xml.h"

void GraphicPacks::parseXml(std::string_view text) {
  terrainPack = "terrain";
  objectPacks.clear();
  tinyxml2::XMLDocument document;
  if (!parseXmlText(document, text)) return;
  const auto* root = document.FirstChildElement("graphics");
  const auto* map = root ? root->FirstChildElement("map") : nullptr;
  if (!map) return;

  if (const char* name = map->Attribute("terrain")) terrainPack = name;
  if (const char* name = map->Attribute("alpha")) alphaPack = name;
  if (const char* name = map->Attribute("smterrain")) smTerrainPack = name;
  for (const auto* object : childElements(map, "object")) {
    const auto id = intAttribute(object, "id");
    if (const char* name = object->Attribute("name"); id && name) objectPacks[*id] = name;
  }
}

const std::string* GraphicPacks::objectPack(int id) const {
  const auto pack = objectPacks.find(id);
  return pack == objectPacks.end() ? nullptr : &pack->second;
}
