#pragma once
// `tables` is the folder sandbox/data/tables; `drawn` is the output of sandbox/pictures. Failures throw.
#include <filesystem>

#include "sandbox/data/DataBundle.h"

// All files for build/data/. Also sets this program's settings to those of the sandbox.
FileSet makeAll(const std::filesystem::path& sandbox, const std::filesystem::path& drawn);

void addTexts(DataBundle&, const std::filesystem::path& tables);  // with fonts and the scrambled address
void addGameTables(DataBundle&, const std::filesystem::path& tables);
void addOlderItems(DataBundle&, const std::filesystem::path& tables);
void addOlderShops(DataBundle&, const std::filesystem::path& tables);
void addPictures(DataBundle&, const std::filesystem::path& tables, const std::filesystem::path& drawn);
void addSounds(DataBundle&, const std::filesystem::path& tables);
void addMaps(DataBundle&, const std::filesystem::path& maps);
void addOlderMaps(DataBundle&, const std::filesystem::path& maps, const std::filesystem::path& drawn);
void addWeather(DataBundle&);
void addFigures(DataBundle&, const std::filesystem::path& tables);
void addOlderLevels(DataBundle&);
void addOlderTasks(DataBundle&, const std::filesystem::path& tables);
void addAutoPlayMaps(DataBundle&, const std::filesystem::path& maps);
void addOlderSkills(DataBundle&, const std::filesystem::path& tables);  // with missiles and ground objects

// The realm's copies of the item, NPC and skill tables, in the folder "realm/".
FileSet realmTables(const std::filesystem::path& tables);

// The files of a later update, to show that the client applies it without a restart.
FileSet laterChanges(const std::filesystem::path& tables);
