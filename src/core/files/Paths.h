#pragma once
// Path handling of the older runtime. Data paths look like "\settings\maplist.ini" and are relative to the
// storage folder. Paths may have any length; a plain char pointer must point to at least 260 bytes.
#include <cstdint>
#include <string>

#include "core/text/TextBuffer.h"

extern std::string m_SDcardDirPath;  // the storage folder with a trailing "/"; used as the root once set
extern std::string g_CurrentFolder;  // relative to the root
extern int _clientRunVer;            // normally 2; other values change the result of g_CheckFileExist

void g_SetRootPath(const char* path = nullptr, int flag = 0);  // null: the storage folder
void g_GetRootPath(TextBuffer out);
void g_SetFilePath(const char* folder);
void g_GetFilePath(TextBuffer out);

std::string g_GetFullPath(const std::string& name);  // does not convert separators
void g_GetFullPath(TextBuffer out, const char* name);
void g_GetHalfPath(TextBuffer out, const char* name);
void g_GetPackPath(TextBuffer out, const char* name);  // lower case; a relative name is appended to `out`
void g_UnitePathAndName(const char* folder, const char* name, TextBuffer out);
void g_ChangeFileExt(TextBuffer name, const char* extension);  // replaces everything from the first "."
void ChangeFileName(TextBuffer path, const char* name);        // replaces what follows the last "\"
// Leaves `out` unchanged for paths under 5 characters.
void g_ExtractFilePath(TextBuffer out, const char* path);
void g_ExtractFileName(TextBuffer out, const char* path);

// These remove "a/../" and "/./". `length` and the result include the terminating NUL.
int RemoveTwoPointPath(char* text, int length);
int RemoveOnePointPath(char* text, int length);
int RemoveAllPointPath(char* text, int length);

// The hash that identifies a name in settings, packs and scripts. Case and separators are significant.
uint32_t g_FileName2Id(const char* name);
uint32_t g_CheckFileExist(const char* name);  // despite its name, this also returns an id

// Resolves a full path on disk. Data files use any letter case in names, so below the root the exact case is
// tried first, then any case. Components that don't exist yet are kept as given.
std::string placeOnDisk(std::string path);

bool g_isFileExist(const char* path);                  // a full path
bool __replaceNmae(char* text, int flag = 0);          // "\" becomes "/"
int __CreateFolder(const char* base, char* relative);  // creates a file's parent folders; 0: nothing to do
