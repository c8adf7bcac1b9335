#pragma once
// Looking for, deleting and replacing files. A relative path means the storage folder first.
#include <string>
#include <vector>

// The path as it stands on the disk, with its own letters; empty when any part of it is missing.
std::string getActualPathCaseInsensitive(const std::string& base, const std::string& relative);

bool IsFileExist(const std::string& path);             // a loose file; what packs hold is not looked at
std::string findLooseFile(const std::string& path);    // its absolute path; empty when there is none
std::string placeForWriting(const std::string& path);  // an existing file, or where a new one belongs

char* forwardslash(char* text);  // every "\" becomes "/"; both answer the text's end
char* backslash(char* text);     // every "/" becomes "\"
void forwardslash(std::string& text);
void backslash(std::string& text);
std::string forwardslashed(std::string text);
std::string backslashed(std::string text);

bool dFileDelete(const std::string& path);
bool MyDeleteFile(const std::string& path);
bool dFileTouch(const std::string& path);                         // makes an empty file when there is none
bool UpdateFile(const std::string& from, const std::string& to);  // replaces `to`

// Does nothing.
void GetDirInfo(const std::string& folder, std::vector<std::string>* list, int* count, int names);
