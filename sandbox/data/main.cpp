// Writes all that the client reads: sample_data SANDBOX DRAWN FOLDER
#include <cstdio>
#include <exception>

#include "core/Settings.h"
#include "sandbox/data/Makers.h"

namespace {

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

}  // namespace

int main(int count, char** words) try {
  if (count != 4) {
    std::fputs("usage: sample_data SANDBOX DRAWN FOLDER\n", stderr);
    return 2;
  }
  const FileSet files = makeAll(words[1], words[2]);
  writeFolder(words[3], files);
  size_t size = 0;
  for (const auto& file : files) size += file.second.size();
  std::printf("%zu files, %.1f MB in %s\n", files.size(), static_cast<double>(size) / 1e6, words[3]);
  return 0;
} catch (const std::exception& fault) {
  std::fprintf(stderr, "%s\n", fault.what());
  return 1;
}
