#pragma once
// The files of automatic play, in the storage folder. Names are relative to it; packaged ones have the same
// names.
#include <string>
#include <string_view>
#include <vector>

std::string InitAuto(const char* settingsFile);  // makes what is missing; returns the settings' folder
std::string creatAutoPlayDir(const char* folder);
int CreateFolder(const char* file);  // the folders on the way to it
bool isFileExist(const char* name, bool createIfMissing = false);
void copyData(const char* packaged, const char* target);
int DelFile(const char* name);

std::vector<std::string> split_str(std::string_view text, std::string_view separator);

// Nothing calls this.
int ZRT_GetCurSec();  // the local time as YYYYMMDDHH
