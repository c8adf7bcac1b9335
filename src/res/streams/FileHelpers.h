#pragma once
// Finding, deleting and replacing files. A relative path is tried in the storage folder first.
#include <string>
#include <vector>

// Returns the path with the letter case it has on disk, or "" if any component is missing.
std::string getActualPathCaseInsensitive(const std::string& base, const std::string& relative);

bool IsFileExist(const std::string& path);             // loose files only, not pack contents
std::string findLooseFile(const std::string& path);    // its absolute path; empty when there is none
std::string placeForWriting(const std::string& path);  // the existing file, or the path for a new one

char* forwardslash(char* text);  // every "\" becomes "/"; both return the end of the text
char* backslash(char* text);     // every "/" becomes "\"
void forwardslash(std::string& text);
void backslash(std::string& text);
std::string forwardslashed(std::string text);
std::string backslashed(std::string text);

bool dFileDelete(const std::string& path);
bool MyDeleteFile(const std::string& path);
bool dFileTouch(const std::string& path);                         // creates an empty file if it is missing
bool UpdateFile(const std::string& from, const std::string& to);  // replaces `to`

// Does nothing.
void GetDirInfo(const std::string& folder, std::vector<std::string>* list, int* count, int names);
