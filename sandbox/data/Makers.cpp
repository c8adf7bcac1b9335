#include "sandbox/data/Makers.h"

#include "core/Settings.h"

FileSet makeAll(const std::filesystem::path& sandbox, const std::filesystem::path& drawn) {
  const std::filesystem::path tables = sandbox / "data/tables";
  const std::string shared = readFile(sandbox / "client.ini");
  setSettings(Settings(shared));

  Shipment shipment(tables / "places.txt");
  shipment.add("client.ini", shared);
  for (auto& [name, bytes] : readFolder(sandbox / "data/files")) shipment.add(name, std::move(bytes));
  addTexts(shipment, tables);
  addGameTables(shipment, tables);
  addPictures(shipment, tables, drawn);
  addSounds(shipment, tables);

  FileSet files = shipment.files();
  files.merge(shipment.changedBy(laterChanges(tables)));
  return files;
}
