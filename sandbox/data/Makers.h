#pragma once
// Each adds one sort of files. `tables` is the folder sandbox/data/tables, `drawn` what sandbox/pictures
// wrote.
#include <filesystem>

#include "sandbox/data/Shipment.h"

void addTexts(Shipment&, const std::filesystem::path& tables);  // with fonts and the scrambled address
void addGameTables(Shipment&, const std::filesystem::path& tables);
void addPictures(Shipment&, const std::filesystem::path& tables, const std::filesystem::path& drawn);
void addSounds(Shipment&, const std::filesystem::path& tables);

// What a later update would bring, to show that the client takes it in the same run.
FileSet laterChanges(const std::filesystem::path& tables);
