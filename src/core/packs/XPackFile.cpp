/*
 * Reads elements and sprites out of one archive file, whose index is loaded once by Open and then
 * searched in memory. A lookup by id fills an XPackElemFileRef; reads through it are served from
 * the cache or, on a miss, go through ReadElemFile, ExtractRead and RawRead to the file. Sprites
 * take a second path: GetSprHeader returns a header block, and for sprites stored by frame
 * GetSprFrame uses the table in that block to find single frames.
 */
#include "core/packs/XPackFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <ucl/ucl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <memory>

#include "core/packs/ElemCache.h"

namespace {

constexpr uint32_t kHeaderSize = 32;
constexpr int kStoredByFrame = 0x10;
constexpr int32_t kLargestElement = 256 << 20;  // compressed data may claim any size
constexpr size_t kDecoderSlack = 8;             // the decoders may read slightly past the end of their input

struct PackHeader {
  char signature[4];
  uint32_t count, indexOffset, dataOffset;
  uint8_t reserved[16];
};
static_assert(sizeof(PackHeader) == kHeaderSize);

#pragma pack(push, 1)
struct StoredFrame {
  uint32_t length;
  int32_t size;  // unpacked; below 0: stored plain; 0: no frame
};
#pragma pack(pop)

ElemCache& cache() {
  static ElemCache& all = *new ElemCache;  // packs may be closed by destructors after main
  return all;
}

// Methods 0x03 and 0x30 select NRV2D, 0x04 and 0x40 NRV2E, and the rest NRV2B. `done` goes in as
// the room in `to` and comes back as the bytes written, so a short result fails. Input left over
// after a full result is accepted.
bool unpack(const uint8_t* from, uint32_t stored, uint8_t* to, uint32_t size, int method) {
  auto* decoder = ucl_nrv2b_decompress_safe_8;
  if (method == 0x03 || method == 0x30) decoder = ucl_nrv2d_decompress_safe_8;
  if (method == 0x04 || method == 0x40) decoder = ucl_nrv2e_decompress_safe_8;
  ucl_uint done = size;
  const int result = decoder(from, stored, to, &done, nullptr);
  return (result == UCL_E_OK || result == UCL_E_INPUT_NOT_CONSUMED) && done == size;
}

// The block is uninitialized and null if malloc fails, so callers test it before writing.
template <class T>
std::unique_ptr<T, SprRelease> makeBlock(size_t size) {
  return std::unique_ptr<T, SprRelease>(static_cast<T*>(std::malloc(size)));
}

}  // namespace

bool XPackFile::Open(const char* path, int packIndex) {
  Close();
  if (!path) return false;
  // O_NONBLOCK keeps the open from waiting if the path names a pipe; the S_ISREG test then rejects
  // it.
  m_file = open(path, O_RDONLY | O_CLOEXEC | O_NONBLOCK);
  struct stat about;
  if (m_file < 0 || fstat(m_file, &about) != 0 || !S_ISREG(about.st_mode)) return Close(), false;
  m_size = about.st_size;
  m_pack = packIndex;
  PackHeader header;
  const auto isInside = [&](uint32_t offset) { return offset >= kHeaderSize && offset < m_size; };
  // The sum is done in 64 bits: a count of 0x10000000 times 16 bytes would wrap to 0 in 32 bits
  // and pass. Since the index must fit in the file, the file's length also bounds the resize
  // below.
  if (m_size <= kHeaderSize || !RawRead(&header, 0, kHeaderSize) ||
      std::memcmp(header.signature, "PACK", 4) != 0 || header.count == 0 || !isInside(header.indexOffset) ||
      !isInside(header.dataOffset) ||
      header.indexOffset + int64_t{header.count} * static_cast<int64_t>(sizeof(Entry)) > m_size)
    return Close(), false;
  m_index.resize(header.count);
  if (!RawRead(m_index.data(), header.indexOffset, header.count * sizeof(Entry))) return Close(), false;
  return true;
}

void XPackFile::Close() {
  if (m_file < 0) return;
  // Cached blocks are keyed by pack number, so they must go before another file is opened under
  // the same number.
  cache().dropPack(m_pack);
  m_index.clear();
  close(m_file);
  m_file = -1;
  m_size = 0;
}

// Zero and negative sizes also give 0, which ReadElemFile treats as a failure.
int32_t XPackFile::Entry::contentSize() const { return size > 0 && size <= kLargestElement ? size : 0; }

const XPackFile::Entry* XPackFile::entry(int index) const {
  return index >= 0 && index < elements() ? &m_index[index] : nullptr;
}

// The binary search relies on the file's index being sorted by ascending id. Id 0 means no
// element, and among equal ids the first one is returned.
int XPackFile::XFindElemFileA(uint32_t id) const {
  if (id == 0) return -1;
  const auto found =
      std::lower_bound(m_index.begin(), m_index.end(), id,
                       [](const Entry& element, uint32_t wanted) { return element.id < wanted; });
  return found != m_index.end() && found->id == id ? static_cast<int>(found - m_index.begin()) : -1;
}

bool XPackFile::XFindElemFile(uint32_t id, XPackElemFileRef& ref) const {
  // After a failed lookup, -1 makes later reads through `ref` return 0, even if it held an element
  // before.
  ref.element = -1;
  const int index = XFindElemFileA(id);
  if (index < 0) return false;
  ref = {id, m_pack, index, 0, m_index[index].contentSize()};
  return true;
}

uint32_t XPackFile::GetElemId(int index) const {
  const Entry* found = entry(index);
  return found ? found->id : 0;
}

// pread takes its own offset and leaves the descriptor's position alone, which lets threads share
// m_file. The loop continues after short reads and interrupts; reaching the end of the file early
// is a failure, and `out` may then be partly written.
bool XPackFile::RawRead(void* out, uint32_t offset, size_t length) const {
  if (length == 0) return true;
  if (m_file < 0 || offset + length > static_cast<size_t>(m_size)) return false;
  auto* to = static_cast<uint8_t*>(out);
  for (off_t at = offset; length > 0;) {
    const ssize_t done = pread(m_file, to, length, at);
    if (done < 0 && errno == EINTR) continue;
    if (done <= 0) return false;
    to += done;
    at += done;
    length -= static_cast<size_t>(done);
  }
  return true;
}

bool XPackFile::ExtractRead(void* out, uint32_t size, int method, uint32_t offset,
                            uint32_t storedSize) const {
  // Plain data goes straight into `out`, so both sizes must agree.
  if (method == 0) return size == storedSize && RawRead(out, offset, size);
  // Checked before the buffer is allocated: in a file of 1000 bytes, offset 900 with 200 stored
  // bytes gives 1100 and is refused.
  if (int64_t{offset} + storedSize > m_size) return false;
  std::vector<uint8_t> stored(storedSize + kDecoderSlack);
  return RawRead(stored.data(), offset, storedSize) &&
         unpack(stored.data(), storedSize, static_cast<uint8_t*>(out), size, method);
}

std::optional<std::vector<uint8_t>> XPackFile::ReadElemFile(int index) const {
  const Entry* found = entry(index);
  const uint32_t size = found ? found->contentSize() : 0;
  if (size == 0 || (found->method() == 0 && size != found->storedSize())) return {};
  std::vector<uint8_t> content(size);
  if (!ExtractRead(content.data(), size, found->method(), found->offset, found->storedSize())) return {};
  return content;
}

uint32_t XPackFile::XElemFileRead(XPackElemFileRef& ref, void* out, uint32_t length) const {
  const Entry* found = entry(ref.element);
  // The id comparison rejects a `ref` whose index now belongs to a different element, for example
  // one kept from another pack.
  if (!out || length == 0 || ref.id == 0 || !found || found->id != ref.id) return 0;
  ref.position = std::max(ref.position, 0);
  if (ref.position >= ref.size) {
    ref.position = ref.size;
    return 0;
  }
  ElemCache::Block block = cache().find(m_pack, ref.element);
  if (!block) {
    auto content = ReadElemFile(ref.element);
    if (!content) return 0;
    // The copy below uses this local block, so it works whether or not the cache keeps what it is
    // offered.
    block = std::make_shared<const std::vector<uint8_t>>(std::move(*content));
    cache().offer(m_pack, ref.element, block);
  }
  const auto position = static_cast<size_t>(ref.position);
  if (position >= block->size()) return 0;
  // With 100 unpacked bytes, position 90 and length 20, 10 bytes are copied and the position
  // becomes 100; the next call returns 0.
  const auto copied = static_cast<uint32_t>(std::min<size_t>(length, block->size() - position));
  std::memcpy(out, block->data() + position, copied);
  ref.position += static_cast<int32_t>(copied);
  return copied;
}

// Method 0x30 has the same bit set, but only its elements with a sprite header are stored by frame.
bool XPackFile::isStoredByFrame(const Entry& element) const {
  // Methods 0x12 and 0x30 pass this bit test, 0x02 and 0x40 do not. If the signature of a 0x30
  // element can't be read, it counts as not stored by frame.
  if (!(element.method() & kStoredByFrame)) return false;
  char signature[4];
  return element.method() != 0x30 ||
         (RawRead(signature, element.offset, sizeof signature) && std::memcmp(signature, "SPR", 4) == 0);
}

SprHeader* XPackFile::GetSprHeader(const XPackElemFileRef& ref, SprFrameEntry*& frameTable) const {
  frameTable = nullptr;
  const Entry* found = entry(ref.element);
  if (!found) return nullptr;
  SprHeaderPtr header;
  if (isStoredByFrame(*found)) {
    SprHeader start;
    if (!RawRead(&start, found->offset, sizeof start) || !isSprHeader(start)) return nullptr;
    // The palette plus the pack's table: 256 colors and 10 frames give 768 + 80 = 848 bytes after
    // the 32-byte header.
    const size_t rest = sprPaletteEnd(start) - sizeof start + start.frames * sizeof(StoredFrame);
    header = makeBlock<SprHeader>(sizeof start + rest);
    if (!header) return nullptr;
    *header = start;
    if (!RawRead(header.get() + 1, found->offset + sizeof start, rest)) return nullptr;
  } else {
    const auto content = ReadElemFile(ref.element);
    if (!content) return nullptr;
    // The block has room for a whole header even if the content is shorter; sprFrameTable gets the
    // true size to judge it.
    header = makeBlock<SprHeader>(std::max(content->size(), sizeof(SprHeader)));
    if (!header) return nullptr;
    std::memcpy(static_cast<void*>(header.get()), content->data(), content->size());
    frameTable = sprFrameTable(header.get(), content->size());
    if (!frameTable) return nullptr;
  }
  // GetSprFrame finds the index entry again through this field, so it replaces whatever the file
  // held there.
  header->element = static_cast<uint32_t>(ref.element);
  return header.release();
}

// `header` must come from GetSprHeader of this same pack, because the frame table is read from the
// memory behind its palette.
SprFrame* XPackFile::GetSprFrame(const SprHeader* header, int frame, uint32_t& size) const {
  size = 0;
  const Entry* found = header ? entry(static_cast<int>(header->element)) : nullptr;
  if (!found || frame < 0 || frame >= header->frames || !isStoredByFrame(*found)) return nullptr;
  const size_t tableStart = sprPaletteEnd(*header);
  const auto* table =
      reinterpret_cast<const StoredFrame*>(reinterpret_cast<const uint8_t*>(header) + tableStart);
  // Frames lie back to back after the table. For an element at 1000 with 256 colors and 3 frames,
  // they start at 1000 + 800 + 24 = 1824; if the first two lengths are 50 and 70, frame 2 is at
  // 1944.
  uint64_t offset = found->offset + tableStart + header->frames * sizeof(StoredFrame);
  for (int before = 0; before < frame; ++before) offset += table[before].length;
  const StoredFrame& wanted = table[frame];
  const bool isPlain = wanted.size < 0;
  // Widened before negating, since the lowest int32_t has no positive counterpart. A plain frame
  // takes its byte count from here, while `length` still serves to skip it.
  const int64_t bytes = isPlain ? -int64_t{wanted.size} : wanted.size;
  const int64_t stored = isPlain ? bytes : wanted.length;
  // The lower bound also refuses size 0, which marks a missing frame.
  if (bytes < static_cast<int64_t>(sizeof(SprFrame)) || bytes > kLargestElement ||
      static_cast<int64_t>(offset) + stored > m_size)
    return nullptr;
  SprFramePtr record = makeBlock<SprFrame>(bytes);
  // The low four bits name the decoder, so 0x12 becomes 0x02; 0 makes ExtractRead copy the bytes
  // as they are.
  const int method = isPlain ? 0 : found->method() & 0x0F;
  if (!record || !ExtractRead(record.get(), static_cast<uint32_t>(bytes), method,
                              static_cast<uint32_t>(offset), static_cast<uint32_t>(stored)))
    return nullptr;
  size = static_cast<uint32_t>(bytes);
  return record.release();
}

void XPackFile::SetElemCacheBudget(size_t bytes) { cache().setBudget(bytes); }
size_t XPackFile::GetElemCacheBudget() { return cache().budget(); }
size_t XPackFile::GetElemCacheBytes() { return cache().bytes(); }
void XPackFile::ClearElemCache() { cache().clear(); }
