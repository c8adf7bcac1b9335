/*
 * Finds the end record of a ZIP file, reads the central directory in one piece and keeps an entry
 * for each supported file. The file is open only during openAggregate; afterwards the entries hold
 * the offsets and sizes that a reader needs.
 */
#include "res/archives/ZipAggregate.h"

#include "res/archives/ZipRecords.h"
#include "res/streams/FileStream.h"

bool ZipAggregate::openAggregate(const std::string& path) {
  closeAggregate();
  FileStream file(path, FileStream::ModeRead, 8192);
  if (file.status != Stream::StreamOk || !createZipDirectory(file)) return false;
  m_path = path;
  return true;
}

// The copy is needed because openAggregate takes a reference and clears m_path before it uses the
// path.
bool ZipAggregate::refreshAggregate() { return openAggregate(std::string(m_path)); }

void ZipAggregate::closeAggregate() {
  destroyZipDirectory();
  m_path.clear();
}

bool ZipAggregate::createZipDirectory(Stream& stream) {
  const uint32_t size = stream.getSize();
  ZipEOCDRecord end;
  if (size < end.kSize || !stream.setPosition(size - end.kSize) || !end.readFromStream(stream)) return false;
  if (end.disk != end.directoryDisk || end.recordsHere != end.records) return false;
  // Subtracting instead of adding avoids 32-bit overflow, and the check also limits the allocation
  // below to the file's size.
  if (end.directoryOffset > size || end.directorySize > size - end.directoryOffset) return false;

  std::vector<uint8_t> directory(end.directorySize);
  if (!directory.empty() &&
      (!stream.setPosition(end.directoryOffset) || !stream._read(directory.data(), end.directorySize)))
    return false;
  m_entries.reserve(end.records);
  ZipDirFileHeader header;
  const uint8_t* at = directory.data();
  for (size_t left = directory.size(), i = 0; i < end.records && left >= header.kSize; ++i) {
    header.parse(at);
    if (header.kSize + header.nameLength > left) break;
    header.name.assign(reinterpret_cast<const char*>(at) + header.kSize, header.nameLength);
    enterZipDirRecord(header);
    // A record whose extra data or comment runs past the end is still entered, but nothing after
    // it can be located. Earlier entries are kept.
    if (header.wholeSize() > left) break;
    at += header.wholeSize(), left -= header.wholeSize();
  }
  return stream.setPosition(end.directoryOffset + end.directorySize);
}

void ZipAggregate::enterZipDirRecord(const ZipDirFileHeader& h) {
  if (h.name.ends_with('/') || (h.method != 0 && h.method != 8)) return;
  m_entries.push_back(
      {h.name, h.localHeaderOffset, h.uncompressedSize, h.compressedSize, h.method == 8 ? 1u : 0u});
}
