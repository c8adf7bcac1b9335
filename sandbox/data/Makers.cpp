/*
 * Gathers the whole set of data files in memory. Files that exist already go into one DataBundle
 * first, then each maker adds its own. The files of the bundle become the result, to which the
 * list of older names, the later changes and the realm's files are added.
 */
#include "sandbox/data/Makers.h"

#include <algorithm>

#include "core/settings/Settings.h"

FileSet makeAll(const std::filesystem::path& sandbox, const std::filesystem::path& drawn) {
  const std::filesystem::path tables = sandbox / "data/tables";
  const std::string shared = readFile(sandbox / "client.ini");
  // Done before any maker runs, from the same text that the bundle gets as client.ini.
  setSettings(Settings(shared));

  DataBundle bundle(tables / "places.txt");
  bundle.add("client.ini", shared);
  for (auto& [name, bytes] : readFolder(sandbox / "data/files")) bundle.add(name, std::move(bytes));
  for (auto& [name, bytes] : readFolder(sandbox / "data/older")) {
    // A file maps/a.txt gets the name \maps\a.txt.
    std::string path = "\\" + name;
    std::ranges::replace(path, '/', '\\');
    bundle.add(path, std::move(bytes));
  }
  addTexts(bundle, tables);
  addGameTables(bundle, tables);
  addOlderItems(bundle, tables);
  addOlderShops(bundle, tables);
  addOlderLevels(bundle);
  addOlderTasks(bundle, tables);
  addOlderSkills(bundle, tables);
  addPictures(bundle, tables, drawn);
  addSounds(bundle, tables);
  addMaps(bundle, sandbox / "data/maps");
  addOlderMaps(bundle, sandbox / "data/maps", drawn);
  addAutoPlayMaps(bundle, sandbox / "data/maps");
  addWeather(bundle);
  addFigures(bundle, tables);

  FileSet files = bundle.files();
  files["older_names.txt"] = bundle.olderNames();
  // merge keeps an entry that files already has, while the assignments below replace it.
  files.merge(bundle.changedBy(laterChanges(tables)));
  files.merge(realmTables(tables));
  for (const char* name : {"older_items.txt", "older_shops.txt", "older_attributes.txt", "older_skills.txt",
                           "older_tasks.txt"})  // the realm reads these as they are
    files[std::string("realm/") + name] = readFile(tables / name);
  for (auto& [name, bytes] : readFolder(sandbox / "data/maps"))
    files["realm/maps/" + name] = std::move(bytes);
  return files;
}
