/*
 * Reads and writes a file through either a stdio handle or an in-memory copy supplied by the
 * engine. open picks the source and sets the capabilities that read and write check first. The
 * copy exists only for reading and has its own position, while a handle relies on the position
 * stdio keeps. Positions and sizes are reported in 32 bits, limited to that range.
 */
#include "res/streams/File.h"

#include <sys/stat.h>

#include <algorithm>
#include <limits>

#include "engine/base.h"
#include "engine/system/SafeFiles.h"
#include "res/streams/FileHelpers.h"

namespace {
struct Mode {
  const char* stdio;
  uint32_t capabilities;
};

// Indexed by File::AccessMode, so the order must match that enum.
constexpr Mode kModes[] = {{"rb", File::CapRead},
                           {"wb", File::CapWrite},
                           {"r+b", File::CapRead | File::CapWrite},
                           {"ab", File::CapWrite}};

// For a path with "assets/", returns the path inside the packaged folder; otherwise "".
std::string packagedPath(const std::string& path) {
  constexpr std::string_view kMark = "assets/";
  const size_t at = path.find(kMark);
  if (at == std::string::npos) return "";
  return engine::pathBelow(engine::app().files.packagedFolder(), path.substr(at + kMark.size()));
}

uint32_t narrowed(int64_t value) {
  // A failed ftello (-1) becomes 0, and sizes of 4 GiB or more become the largest 32-bit value.
  return static_cast<uint32_t>(std::clamp<int64_t>(value, 0, std::numeric_limits<uint32_t>::max()));
}
}  // namespace

File::Status File::open(const std::string& path, int mode, int) {
  close();
  const bool known = mode >= 0 && mode < 4;
  // An unknown mode still opens an existing file, but without capabilities, so read and write
  // return IllegalCall.
  const Mode m = known ? kModes[mode] : Mode{"rb", 0};
  const std::string name = forwardslashed(path);
  const std::string found = mode == ModeRead || !known ? findLooseFile(name) : placeForWriting(name);

  m_handle = engine::openOrdinaryFile(found, m.stdio);
  // "r+b" fails on a missing file, and "w+b" creates it. The order matters because "w+b" empties
  // an existing file.
  if (!m_handle && mode == ModeReadWrite) m_handle = engine::openOrdinaryFile(found, "w+b");
  if (!m_handle && mode == ModeRead) {
    m_handle = engine::openOrdinaryFile(packagedPath(name), "rb");
    // Last resort for reading: the engine delivers the whole contents, which stay in memory until
    // close.
    if (!m_handle)
      if (auto contents = engine::app().files.read(name)) m_copy = std::move(*contents), m_hasCopy = true;
  }
  if (!m_handle && !m_hasCopy) return m_status = IOError;
  m_capabilities = m.capabilities;
  return m_status = Ok;
}

void File::close() {
  m_handle.reset();
  // Assigning a new vector releases the memory, which clear() need not do.
  m_copy = std::vector<uint8_t>();
  m_hasCopy = false;
  m_copyPosition = 0;
  m_status = Closed;
  m_capabilities = 0;
  m_last = Last::Neither;
}

bool File::switchTo(Last now) {
  // The first transfer after opening or seeking needs no extra seek.
  const bool turned = m_last != Last::Neither && m_last != now;
  m_last = now;
  return !turned || std::fseek(m_handle.get(), 0, SEEK_CUR) == 0;
}

File::Status File::read(void* buffer, uint32_t count, uint32_t* done) {
  if (done) *done = 0;
  if (!hasCapability(CapRead) || (!m_handle && !m_hasCopy)) return IllegalCall;
  size_t got = 0;
  if (m_hasCopy) {
    // Can't wrap below zero, because setPosition keeps the position within the copy.
    got = std::min<size_t>(count, m_copy.size() - m_copyPosition);
    std::copy_n(m_copy.data() + m_copyPosition, got, static_cast<uint8_t*>(buffer));
    m_copyPosition += static_cast<uint32_t>(got);
  } else {
    if (!switchTo(Last::Read)) return m_status = IOError;
    got = std::fread(buffer, 1, count, m_handle.get());
    // Zero bytes without the end-of-file flag means a real error.
    if (got == 0 && count && !std::feof(m_handle.get())) return m_status = IOError;
  }
  if (done) *done = static_cast<uint32_t>(got);
  // A short read is still Ok: with 10 bytes left, asking for 16 returns Ok and 10, and the next
  // call returns EOS. Success leaves m_status unchanged.
  return got || !count ? Ok : m_status = EOS;
}

File::Status File::write(const void* buffer, uint32_t count, uint32_t* done) {
  if (done) *done = 0;
  if (!hasCapability(CapWrite) || !m_handle) return IllegalCall;
  if (!switchTo(Last::Write)) return m_status = IOError;
  const size_t put = std::fwrite(buffer, 1, count, m_handle.get());
  if (done) *done = static_cast<uint32_t>(put);
  // Unlike a short read, a short write is an error; `done` still tells how much was accepted.
  return put == count ? Ok : m_status = IOError;
}

File::Status File::flush() {
  if (!m_handle) return m_hasCopy ? Ok : IllegalCall;
  return m_status = std::fflush(m_handle.get()) == 0 ? Ok : IOError;
}

File::Status File::setPosition(int64_t position, bool absolute) {
  if (m_hasCopy) {
    const int64_t wanted = absolute ? position : m_copyPosition + position;
    m_copyPosition =
        static_cast<uint32_t>(std::clamp<int64_t>(wanted, 0, static_cast<int64_t>(m_copy.size())));
    return m_status = Ok;
  }
  if (!m_handle) return IllegalCall;
  // The seek below itself permits a change of direction.
  m_last = Last::Neither;
  return m_status = fseeko(m_handle.get(), position, absolute ? SEEK_SET : SEEK_CUR) == 0 ? Ok : IOError;
}

uint32_t File::getPosition() const {
  return m_handle ? narrowed(ftello(m_handle.get())) : m_hasCopy ? m_copyPosition : 0;
}

uint32_t File::getSize() const {
  if (!m_handle) return narrowed(static_cast<int64_t>(m_copy.size()));
  std::FILE* handle = m_handle.get();
  struct stat info{};
  // fstat doesn't see bytes still in stdio's buffer, so a writable file is measured by seeking to
  // its end and back.
  if (!hasCapability(CapWrite) && fstat(fileno(handle), &info) == 0) return narrowed(info.st_size);
  const off_t here = ftello(handle);
  if (fseeko(handle, 0, SEEK_END) != 0) return 0;
  const off_t end = ftello(handle);
  fseeko(handle, here, SEEK_SET);
  return narrowed(end);
}
