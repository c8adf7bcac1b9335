/*
 * Opens files as read-only views that streams share through one process-wide table keyed by path.
 * open() finds or makes the entry and counts a user; close() takes the user off and unmaps the
 * entry at zero, both under the table's mutex. Reads and seeks take no lock, since a mapping stays
 * fixed while it has users.
 */
#include "res/unused/MemMapFileStream.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <limits>
#include <map>
#include <mutex>

#include "res/streams/FileHelpers.h"

struct Mapping {
  std::string path;
  uint8_t* address = nullptr;
  uint32_t length = 0;
  // Open streams on this entry; changed only under the cache's mutex.
  int users = 0;
};

namespace {
struct Cache {
  std::mutex mutex;
  std::map<std::string, Mapping> mappings;
};

Cache& cache() {
  static auto* cache = new Cache;  // streams may outlive static objects
  return *cache;
}

bool mapFile(Mapping& m) {
  const int file = ::open(findLooseFile(m.path).c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK);
  if (file < 0) return false;
  struct stat info{};
  void* address = MAP_FAILED;
  // mmap() refuses a length of zero and the stream counts in 32 bits, so an empty file or one of 4
  // GiB fails to open.
  if (fstat(file, &info) == 0 && info.st_size > 0 && info.st_size <= std::numeric_limits<uint32_t>::max())
    address = mmap(nullptr, info.st_size, PROT_READ, MAP_SHARED, file, 0);
  ::close(file);  // the mapping keeps the file open
  if (address == MAP_FAILED) return false;
  madvise(address, info.st_size, MADV_WILLNEED);
  m.address = static_cast<uint8_t*>(address);
  m.length = static_cast<uint32_t>(info.st_size);
  return true;
}
}  // namespace

bool MemMapFileStream::open(const std::string& path, int) {
  close();
  if (path.empty()) return false;
  const std::string key = forwardslashed(path);

  const std::lock_guard lock(cache().mutex);
  const auto [place, isNew] = cache().mappings.try_emplace(key);
  Mapping& m = place->second;
  if (isNew) {
    m.path = key;
    if (!mapFile(m)) {
      // Otherwise the next open() would find an entry with no memory behind it and succeed.
      cache().mappings.erase(place);
      return status = StreamIOError, false;
    }
  }
  ++m.users;
  // std::map never moves its entries, so this pointer survives other streams' opens and closes.
  m_mapping = &m;
  status = StreamOk;
  return true;
}

void MemMapFileStream::close() {
  if (m_mapping) {
    const std::lock_guard lock(cache().mutex);
    if (--m_mapping->users == 0) {
      munmap(m_mapping->address, m_mapping->length);
      // The key is copied because the path lies in the entry being erased.
      cache().mappings.erase(std::string(m_mapping->path));
    }
    m_mapping = nullptr;
  }
  m_position = 0;
  status = StreamClosed;
}

uint32_t MemMapFileStream::getSize() { return m_mapping ? m_mapping->length : 0; }
uint8_t* MemMapFileStream::getBuffer() { return m_mapping ? m_mapping->address : nullptr; }

bool MemMapFileStream::setPosition(uint32_t position) {
  if (!m_mapping) return false;
  m_position = std::min(position, m_mapping->length);
  status = position > m_mapping->length ? StreamEOS : StreamOk;
  return status == StreamOk;
}

// With 10 bytes left, a read of 16 copies 10, sets StreamEOS and returns false; a null buffer only
// skips them.
bool MemMapFileStream::_read(void* buffer, uint32_t count) {
  if (!m_mapping) return status = StreamIOError, false;
  if (!count) return true;
  const uint32_t taken = std::min(count, m_mapping->length - m_position);
  if (buffer) std::copy_n(m_mapping->address + m_position, taken, static_cast<uint8_t*>(buffer));
  m_position += taken;
  status = taken < count ? StreamEOS : StreamOk;
  return taken == count;
}
