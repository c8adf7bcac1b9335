// The ".map" files, and the lists that name their zones, exits, music and pictures.
#include <tinyxml2.h>

#include "sandbox/data/Makers.h"
#include "sandbox/data/MapLayout.h"
#include "sandbox/data/MapWriter.h"

namespace {

// Appends one map to a printer that several maps share, so the caller has to open the root element
// before the first call and close it after the last.
void describe(tinyxml2::XMLPrinter& xml, const SampleMap& map) {
  const auto open = [&](const char* element, int id, const std::string& name) {
    xml.OpenElement(element);
    xml.PushAttribute("id", id);
    xml.PushAttribute("name", name.c_str());
  };
  xml.OpenElement("map");
  xml.PushAttribute("name", map.name.c_str());
  xml.PushAttribute("backmusic", map.music.c_str());
  xml.OpenElement("zones");
  // Ids come from the place in the list, so the second zone gets 2. They have to agree with the
  // zone ids used in the map's layout, which makes the order of the list matter.
  for (int id = 1; const SampleMap::Zone& zone : map.zones) {
    open("zone", id++, zone.name);
    if (!zone.music.empty()) xml.PushAttribute("backmusic", zone.music.c_str());
    xml.CloseElement();
  }
  xml.CloseElement();
  xml.OpenElement("exits");
  for (int id = 1; const SampleMap::Exit& exit : map.exits) {
    open("exit", id++, exit.name);
    // An exit is an area in the source, but the list holds just its center point.
    xml.PushAttribute("x", exit.area.center().x);
    xml.PushAttribute("y", exit.area.center().y);
    xml.CloseElement();
  }
  xml.CloseElement();
  xml.CloseElement();
}

}  // namespace

void addMaps(DataBundle& bundle, const std::filesystem::path& folder) {
  const auto pieceKinds = readPieceKinds(folder);
  std::string pictures = "[map]\n";
  tinyxml2::XMLPrinter info;
  info.OpenElement("maps");
  for (const SampleMap& map : readSampleMaps(folder)) {
    bundle.add("data/map/" + map.name + ".map", mapFileBytes(layOutMap(map, pieceKinds)));
    pictures += map.name + "=" + std::to_string(map.picture) + "\n";
    describe(info, map);
  }
  // The root has to be closed before the text is taken, or the XML would end inside it.
  info.CloseElement();
  bundle.add("datas/mapsinfo.xml", std::string(info.CStr()));
  bundle.add("datas/minimap.ini", pictures);
}
