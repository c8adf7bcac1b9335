/*
 * Loads an archive's directory into a map keyed by a hash of the normalized name, and opens single
 * entries as streams. loadPackIndex tries our own format and then ZIP, and both readers pass their
 * records through the same checks. openPackEntry takes the calling thread's file, reopens it if it
 * is closed and hands it to the opener for the archive's format. That opener returns a plain
 * window on the file for stored data, or else an unpacking stream.
 */
#include "res/archives/PackArchive.h"

#include <algorithm>

#include "engine/base.h"
#include "res/Names.h"
#include "res/archives/PackAggregate.h"
#include "res/archives/PackSubRStream.h"
#include "res/archives/ZipAggregate.h"
#include "res/archives/ZipRecords.h"
#include "res/ciphers/Digest.h"
#include "res/streams/FileHelpers.h"

namespace {
constexpr size_t kLongestName = 259;
constexpr int kMostNamesOfAKey = 8;  // two can collide in a large archive; more suggest a malicious file

// The base class that holds the archive comes first, so it is destroyed last.
struct HeldArchive {
  std::shared_ptr<stZipPackInfo> archive;
};
// The base stream works on a file, and for PackSubRStream also on keys, that belong to the
// archive, so the shared pointer must outlive it.
template <class Base>
struct EntryStream : HeldArchive, Base {
  template <class... Arguments>
  explicit EntryStream(const std::shared_ptr<stZipPackInfo>& archive, Arguments&&... arguments)
      : HeldArchive{archive}, Base(std::forward<Arguments>(arguments)...) {}
};

void enter(stZipPackInfo& pack, stZipFileInfo&& entry, int& malformed) {
  if (entry.name.empty() || entry.name.size() > kLongestName) {
    ++malformed;
    return;
  }
  entry.name = lowered(std::move(entry.name));
  backslash(entry.name);
  const uint32_t key = packNameKey(entry.name);
  const auto [first, last] = pack.entries.equal_range(key);
  // The key is only a hash, so the full names decide. A repeated name replaces the earlier entry,
  // while a ninth different name under one key is counted as malformed.
  const auto earlier = std::find_if(first, last, [&](const auto& e) { return e.second.name == entry.name; });
  if (earlier != last)
    earlier->second = std::move(entry);
  else if (std::distance(first, last) < kMostNamesOfAKey)
    pack.entries.emplace_hint(last, key, std::move(entry));
  else
    ++malformed;
}

bool readOwnIndex(stZipPackInfo& pack, int& malformed) {
  PackAggregate index(&pack.desKeys);
  if (!index.openAggregate(pack.packPath)) return false;
  pack.packType = 1;
  pack.packVersion = index.version();
  pack.packFlags = index.flags();
  // This assignment overwrites the counter, so it has to precede the calls of enter, which add to
  // it.
  malformed = index.lostRecords();
  uint32_t i = 0;
  // The position advances for rejected files too, because getFileInfo is later given the place in
  // the archive's own index.
  for (const auto& file : index.files())
    enter(pack, {i++, file.offset, 0, file.storedLength, file.extra, 0, file.name}, malformed);
  return true;
}

bool readZipIndex(stZipPackInfo& pack, int& malformed) {
  ZipAggregate directory;
  if (!directory.openAggregate(pack.packPath)) return false;
  for (const auto& file : directory.entries())
    enter(pack, {0, file.localHeaderOffset, file.uncompressedSize, file.compressedSize, 0, 0, file.name},
          malformed);
  return true;
}

void logDamage(const stZipPackInfo& pack, const stZipFileInfo& entry) {
  engine::logLine(engine::LogLevel::Error, "res",
                  "[ZELPak] '" + pack.packPath + "': damaged data in " + entry.name);
}

Stream* openWindow(const std::shared_ptr<stZipPackInfo>& pack, FileStream& file, uint32_t offset,
                   uint32_t size) {
  auto window = std::make_unique<EntryStream<ResizeFilterStream>>(pack);
  window->attachStream(&file);
  return window->setStreamOffset(offset, size) ? window.release() : nullptr;
}

Stream* openOwnEntry(const std::shared_ptr<stZipPackInfo>& pack, FileStream& file, stZipFileInfo& entry) {
  uint32_t offset, size, flags;
  {
    // The first opener fills in details that the threads share. After a failure the entry is
    // unchanged, so the next call tries again.
    const std::lock_guard lock(pack->lock);
    if (!entry.detailsLoaded) {
      PackAggregate::stFileDetailInfo details;
      if (!PackAggregate(&pack->desKeys)
               .getFileInfo(entry.index, file, pack->packVersion, pack->packFlags,
                            static_cast<uint32_t>(entry.offset), &details))
        return nullptr;
      // From here on the offset means the data, not the header. Without detailsLoaded, the next
      // call would look for the header at the wrong place.
      entry.offset = details.dataOffset;
      entry.size = details.uncompressedSize;
      entry.entryFlags = details.flags;
      entry.detailsLoaded = true;
    }
    offset = static_cast<uint32_t>(entry.offset);
    size = static_cast<uint32_t>(entry.size);
    flags = entry.entryFlags;
  }
  if (!flags) return openWindow(pack, file, offset, size);

  auto stream = std::make_unique<EntryStream<PackSubRStream>>(pack, flags, true, pack->desKeys);
  // The sizes are set before attachStream, which unpacks the whole entry at once. It also returns
  // true for damaged data, which is then logged and still handed out.
  stream->setUncompressedSize(size);
  stream->setPackedSize(static_cast<uint32_t>(entry.storedLength) - PackAggregate::kEntryHeaderSize);
  if (!file.setPosition(offset) || !stream->attachStream(&file)) return nullptr;
  if (stream->status != Stream::StreamOk) logDamage(*pack, entry);
  return stream.release();
}

Stream* openZipEntry(const std::shared_ptr<stZipPackInfo>& pack, FileStream& file,
                     const stZipFileInfo& entry) {
  // The sizes come from the central directory. The local header supplies the method and, since
  // reading it leaves the file at the data, the place where the data starts.
  ZipLocalFileHeader header;
  if (!file.setPosition(static_cast<uint32_t>(entry.offset)) || !header.readFromStream(file)) return nullptr;
  const auto size = static_cast<uint32_t>(entry.size);
  if (header.method == 0 || !size) return openWindow(pack, file, file.getPosition(), size);
  if (header.method != 8) return nullptr;

  auto stream = std::make_unique<EntryStream<ZipSubRStream>>(pack, true);
  stream->setUncompressedSize(size);
  stream->setPackedSize(static_cast<uint32_t>(entry.storedLength));
  if (stream->attachStream(&file)) return stream.release();
  logDamage(*pack, entry);
  return nullptr;
}
}  // namespace

// Hashes in pieces of 64 characters to avoid copying the whole name: 100 characters take rounds of
// 64 and 36, with the CRC carried over. "Data/A.txt" and "data\a.txt" get the same key.
uint32_t packNameKey(std::string_view name, uint32_t crc) {
  char piece[64];
  while (!name.empty()) {
    const size_t count = std::min(name.size(), sizeof piece);
    for (size_t i = 0; i < count; ++i) piece[i] = name[i] == '/' ? '\\' : lowered(name[i]);
    crc = calculateCRC(piece, static_cast<long>(count), crc);
    name.remove_prefix(count);
  }
  return crc;
}

FileStream& stZipPackInfo::streamOfThisThread() {
  const std::lock_guard guard(lock);
  // The reference stays valid after the lock is released, because the map holds the stream by
  // pointer. The lock isn't recursive, so callers must not hold it.
  auto& stream = threadStreams[std::this_thread::get_id()];
  if (!stream) stream = std::make_unique<FileStream>();
  return *stream;
}

std::shared_ptr<stZipPackInfo> loadPackIndex(const std::string& path) {
  auto pack = std::make_shared<stZipPackInfo>();
  pack->packPath = findLooseFile(path);
  if (pack->packPath.empty()) return nullptr;
  // The keys must be ready before readOwnIndex, which passes them to the index reader.
  PasswordToDesKey(PackAggregate::GetDefaultPassword(), pack->desKeys.key1, pack->desKeys.key2,
                   pack->desKeys.key3);

  int malformed = 0;
  if (!readOwnIndex(*pack, malformed) && !readZipIndex(*pack, malformed)) return nullptr;
  if (malformed)
    engine::logLine(
        engine::LogLevel::Error, "res",
        engine::textf("[ZELPak] '%s': bo qua %d muc luc sai khuon "
                      "(file .pak nhieu kha nang bi hong/tai thieu, hoac mat khau trong client.ini sai)",
                      pack->packPath.c_str(), malformed));
  // An update by another client may replace the file, and then the index wouldn't fit the new one.
  pack->streamOfThisThread().open(pack->packPath, FileStream::ModeRead, 0);
  return pack;
}

Stream* openPackEntry(const std::shared_ptr<stZipPackInfo>& pack, stZipFileInfo& entry) {
  FileStream& file = pack->streamOfThisThread();
  if (file.status == Stream::StreamClosed) file.open(pack->packPath, FileStream::ModeRead, 0);
  if (file.status != Stream::StreamOk) {
    file.close();  // the next call reopens it
    return nullptr;
  }
  return pack->packType ? openOwnEntry(pack, file, entry) : openZipEntry(pack, file, entry);
}
