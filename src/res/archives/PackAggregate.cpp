/*
 * Reads the index at the end of a pack file into a list of names, offsets and lengths, and later
 * the header of a single entry on request. Opening starts from an empty list and fills it only
 * after the header has passed its checks. getFileInfo uses the caller's stream and flags, so it
 * doesn't depend on an open index.
 */
#include "res/archives/PackAggregate.h"

#include <algorithm>
#include <cstring>

#include "core/settings/Settings.h"
#include "res/streams/FileStream.h"
#include "res/streams/LittleEndian.h"

namespace {
constexpr uint32_t kIndexRecordSize = 20;  // without the name
// An unpacked size above this means that the header wasn't encrypted.
constexpr uint32_t kLargestCredible = 50u << 20;
}  // namespace

const char* PackAggregate::GetDefaultPassword() { return settings().packPassword.c_str(); }

bool PackAggregate::openAggregate(const std::string& path) {
  closeAggregate();
  FileStream file(path, FileStream::ModeRead, 8192);
  if (file.status != Stream::StreamOk || !readIndex(file)) return false;
  m_path = path;
  return true;
}

void PackAggregate::closeAggregate() {
  m_files.clear();
  m_lostRecords = 0;
  m_path.clear();
}

// The copy is needed: openAggregate takes a reference and clears m_path before it opens the file.
bool PackAggregate::refreshAggregate() { return openAggregate(std::string(m_path)); }

bool PackAggregate::readIndex(Stream& file) {
  const uint32_t size = file.getSize();
  uint8_t header[kHeaderSize];
  if (size < kHeaderSize || !file._read(header, kHeaderSize) || std::memcmp(header, "XPAK", 4) != 0)
    return false;
  m_version = word32(header + 4);
  m_flags = word32(header + 16);
  if (m_version != 8 && m_version != 9 && m_version != 12) return false;
  const auto count = numberAt<int32_t>(header + 8);
  const uint32_t indexSize = word32(header + 12);
  // The index must fit behind the header, or the position computed from the file's end would be
  // wrong.
  if (count < 0 || indexSize > size - kHeaderSize) return false;

  std::vector<uint8_t> index(indexSize);
  if (indexSize && (!file.setPosition(size - indexSize) || !file._read(index.data(), indexSize)))
    return false;
  if (m_flags & kEnciphered && m_keys)
    DecryptHeaderData(index.data(), indexSize, m_keys->key1, m_keys->key2, m_keys->key3);

  // A record takes at least 21 bytes, so an index of 2100 bytes reserves 100 places at most,
  // whatever count the header claims.
  m_files.reserve(std::min<uint32_t>(count, indexSize / (kIndexRecordSize + 1)));
  const uint8_t *at = index.data(), *end = at + indexSize;
  for (int32_t i = 0; i < count && end - at > kIndexRecordSize; ++i) {
    const uint8_t* name = at + kIndexRecordSize;
    const uint8_t* nul = std::find(name, end, 0);
    // A name without its NUL ends the reading; the records before it are kept and the rest count
    // as lost.
    if (nul == end) break;
    // An offset beyond the file is capped at the file's size before the header size is added; 100
    // becomes 120.
    const uint32_t offset = std::min(word32(at + 4), size) + kHeaderSize;
    m_files.push_back({{name, nul}, offset, word32(at + 8), word32(at + 16)});
    at = nul + 1;
  }
  m_lostRecords = count - static_cast<int>(m_files.size());
  return true;
}

bool PackAggregate::getFileInfo(uint32_t, Stream& stream, uint32_t, uint32_t flags, uint32_t offset,
                                stFileDetailInfo* info) const {
  uint8_t header[kEntryHeaderSize], stored[kEntryHeaderSize];
  if (!stream.setPosition(offset) || !stream._read(header, kEntryHeaderSize) ||
      stream.getPosition() != offset + kEntryHeaderSize)
    return false;
  if (flags & kEnciphered && m_keys) {
    std::copy_n(header, kEntryHeaderSize, stored);
    DecryptData(header, kEntryHeaderSize, m_keys->key1, m_keys->key2, m_keys->key3);
    // Decrypting a plain header garbles it, which an unpacked size above 52428800 reveals. The
    // flags and the size are then restored from the stored bytes.
    if (word32(header + 8) > kLargestCredible) std::copy_n(stored + 4, 8, header + 4);
  }
  *info = {offset + kEntryHeaderSize, word32(header + 8), word32(header + 12), word32(header + 4)};
  return true;
}
