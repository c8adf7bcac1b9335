#pragma once
#include <string>

// Whether a name in the storage folder is one of the player's own files: account, settings, recordings, saved
// places. Only the client itself reads and writes those. Updates, packs and scripts can't reach them, however
// the name is spelled. A new file of that kind gets a row in the table behind this function; saveWhole
// reports one that is missing there.
bool isPlayersFile(const std::string& name);
