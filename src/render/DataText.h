#pragma once
#include <string>

// The text of a data file such as "datas/face.xml": from the engine's files, else from the resource packs.
// Empty when neither has it.
std::string readDataText(const std::string& path);
