#pragma once
// Where the older runtime finds its files. Data paths are written "\settings\maplist.ini"; they begin at the
// storage folder. Paths may have any length; bare char pointers must have room for 260 bytes.
#include <cstdint>
#include <string>

#include "core/text/TextBuffer.h"

extern std::string m_SDcardDirPath;  // the storage folder with "/" at its end; once set, it is the root
extern std::string g_CurrentFolder;  // below the root
extern int _clientRunVer;            // 2; others change g_CheckFileExist

void g_SetRootPath(const char* path = nullptr, int flag = 0);  // null: the storage folder
void g_GetRootPath(TextBuffer out);
void g_SetFilePath(const char* folder);
void g_GetFilePath(TextBuffer out);

std::string g_GetFullPath(const std::string& name);  // separators stay as they are
void g_GetFullPath(TextBuffer out, const char* name);
void g_GetHalfPath(TextBuffer out, const char* name);
void g_GetPackPath(TextBuffer out, const char* name);  // small letters; "x" goes behind what `out` holds
void g_UnitePathAndName(const char* folder, const char* name, TextBuffer out);
void g_ChangeFileExt(TextBuffer name, const char* extension);  // from the first "." on
void g_ExtractFilePath(TextBuffer out, const char* path);      // paths under 5 letters leave `out` alone
void g_ExtractFileName(TextBuffer out, const char* path);

// "a/../" and "/./" go. `length` and the result count the text with its NUL.
int RemoveTwoPointPath(char* text, int length);
int RemoveOnePointPath(char* text, int length);
int RemoveAllPointPath(char* text, int length);

// The id by which settings, packs and scripts know a name. Case and separators count.
uint32_t g_FileName2Id(const char* name);
uint32_t g_CheckFileExist(const char* name);  // an id as well, whatever it is called

// Where a full path lies on disk. Data names its files in any letter case, so below the root exact letters
// are tried first, then any; what isn't there yet keeps its own.
std::string placeOnDisk(std::string path);

bool g_isFileExist(const char* path);                  // a full path
bool __replaceNmae(char* text, int flag = 0);          // "\" becomes "/"
int __CreateFolder(const char* base, char* relative);  // all folders on the way to a file; 0: nothing to do
