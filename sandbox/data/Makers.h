#pragma once
// `tables` is the folder sandbox/data/tables, `drawn` the one that sandbox/pictures wrote. Failures are
// thrown.
#include <filesystem>

#include "sandbox/data/DataBundle.h"

// All that belongs into build/data/. The settings of this program become those of the sandbox.
FileSet makeAll(const std::filesystem::path& sandbox, const std::filesystem::path& drawn);

void addTexts(DataBundle&, const std::filesystem::path& tables);  // with fonts and the scrambled address
void addGameTables(DataBundle&, const std::filesystem::path& tables);
void addPictures(DataBundle&, const std::filesystem::path& tables, const std::filesystem::path& drawn);
void addSounds(DataBundle&, const std::filesystem::path& tables);
void addMaps(DataBundle&, const std::filesystem::path& maps);
void addWeather(DataBundle&);

// The realm's copies of the item, NPC and skill tables, in the folder "realm/".
FileSet realmTables(const std::filesystem::path& tables);

// What a later update would bring, to show that the client takes it in the same run.
FileSet laterChanges(const std::filesystem::path& tables);
