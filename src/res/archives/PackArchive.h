#pragma once
// A loaded pack archive, our own format or ZIP: its index and, for each thread that reads it, an open file.
#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>

#include "res/archives/PackCipher.h"
#include "res/streams/FileStream.h"

using CLock = std::mutex;

struct stZipFileInfo {
  uint32_t index = 0;         // own format: position in the index
  uint64_t offset = 0;        // own format: of the entry's header, then of its data; ZIP: of the local header
  uint64_t size = 0;          // unpacked; own format: 0 until the header is read
  uint64_t storedLength = 0;  // own format: with the entry's header
  uint32_t extra = 0;
  uint32_t entryFlags = 0;
  std::string name;  // lower case, with backslashes
  bool detailsLoaded = false;
};

struct stZipPackInfo {
  std::multimap<uint32_t, stZipFileInfo> entries;  // by packNameKey; names may collide
  std::map<std::thread::id, std::unique_ptr<FileStream>> threadStreams;
  uint32_t packVersion = 0, packFlags = 0;
  uint32_t packType = 0;  // 1: own format, 0: ZIP
  PackKeys desKeys{};
  std::string packPath;
  CLock lock;  // for threadStreams and the entries' details

  FileStream& streamOfThisThread();
};

// CRC-32 of the name in lower case with backslashes.
uint32_t packNameKey(std::string_view name, uint32_t crc = 0xFFFFFFFF);

std::shared_ptr<stZipPackInfo> loadPackIndex(const std::string& path);  // null if missing or unreadable

// The stream keeps the archive alive and belongs to the calling thread. Null when the entry can't be read.
Stream* openPackEntry(const std::shared_ptr<stZipPackInfo>&, stZipFileInfo&);
