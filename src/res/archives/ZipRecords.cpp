/*
 * Decodes the fixed part of each ZIP record from a byte array at little-endian offsets, then uses
 * the lengths found there to read the name and to skip what follows. Each reader remembers where
 * it started, so that it can return there on failure and compute the end of the record from there
 * on success.
 */
#include "res/archives/ZipRecords.h"

#include "res/streams/LittleEndian.h"
#include "res/streams/Stream.h"

namespace {
// Some streams also succeed on a short read at the end of the file.
bool readWhole(Stream& stream, void* to, uint32_t count) {
  const uint32_t position = stream.getPosition();
  // An empty read succeeds without touching the stream, so records without a name need no special
  // case.
  return !count || (stream._read(to, count) && stream.getPosition() == position + count);
}

bool backTo(Stream& stream, uint32_t start) {
  stream.setPosition(start);
  return false;
}
}  // namespace

// The signature is checked before any field is assigned, so a mismatch leaves the record as it
// was.
bool ZipEOCDRecord::readFromStream(Stream& stream) {
  const uint32_t start = stream.getPosition();
  uint8_t b[kSize];
  if (!readWhole(stream, b, kSize) || word32(b) != csm_eocdRecordSig) return backTo(stream, start);
  disk = word16(b + 4), directoryDisk = word16(b + 6);
  recordsHere = word16(b + 8), records = word16(b + 10);
  directorySize = word32(b + 12), directoryOffset = word32(b + 16);
  commentLength = word16(b + 20);
  if (commentLength) stream.setPosition(start + kSize + commentLength);
  return true;
}

// The caller must supply at least kSize bytes, since no length is checked here.
void ZipDirFileHeader::parse(const uint8_t* b) {
  signature = word32(b);
  versionMadeBy = word16(b + 4), versionNeeded = word16(b + 6), flags = word16(b + 8),
  method = word16(b + 10);
  time = word16(b + 12), date = word16(b + 14);
  crc = word32(b + 16), compressedSize = word32(b + 20), uncompressedSize = word32(b + 24);
  nameLength = word16(b + 28), extraLength = word16(b + 30), commentLength = word16(b + 32);
  disk = word16(b + 34), internalAttributes = word16(b + 36);
  externalAttributes = word32(b + 38), localHeaderOffset = word32(b + 42);
}

bool ZipDirFileHeader::readFromStream(Stream& stream) {
  const uint32_t start = stream.getPosition();
  uint8_t b[kSize];
  if (!readWhole(stream, b, kSize)) return backTo(stream, start);
  parse(b);
  name.resize(nameLength);
  // Only the stream position is restored if the name is cut short. The fields parsed above keep
  // their new values.
  if (!readWhole(stream, name.data(), nameLength)) return backTo(stream, start);
  stream.setPosition(start + wholeSize());
  return true;
}

bool ZipLocalFileHeader::readFromStream(Stream& stream) {
  const uint32_t start = stream.getPosition();
  uint8_t b[kSize];
  if (!readWhole(stream, b, kSize) || word32(b) != csm_localFileHeaderSig) return backTo(stream, start);
  versionNeeded = word16(b + 4), flags = word16(b + 6), method = word16(b + 8);
  time = word16(b + 10), date = word16(b + 12);
  crc = word32(b + 14), compressedSize = word32(b + 18), uncompressedSize = word32(b + 22);
  nameLength = word16(b + 26), extraLength = word16(b + 28);
  name.resize(nameLength);
  if (!readWhole(stream, name.data(), nameLength)) return backTo(stream, start);
  // The data starts after the name and the extra field, whose length may differ from the one in
  // the central directory. With a header at 100, a name of 8 and an extra field of 4, it starts at
  // 142.
  if (extraLength) stream.setPosition(start + kSize + nameLength + extraLength);
  return true;
}
