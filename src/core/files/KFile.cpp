/*
 * Wraps a C stream while tracking its position and size, and separately saves whole files by
 * replacement. Names pass through diskPath before anything is opened. Opening drops the old stream
 * even if the new one can't be opened. saveWhole writes a temporary file beside the target and
 * renames it over the target; a failure sets a flag that takeSaveFailure reads and clears.
 */
#include "core/files/KFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstring>
#include <mutex>

#include "core/files/Paths.h"
#include "core/files/PlayerFiles.h"
#include "engine/base/Log.h"

bool KFile::open(const char* name, const char* mode) {
  Close();
  if (name) m_file = engine::openOrdinaryFile(diskPath(name), mode);
  return m_file != nullptr;
}

bool KFile::Open(const char* name) { return open(name, "rb"); }
bool KFile::Create(const char* name) { return open(name, "wb+"); }
bool KFile::Append(const char* name) {
  return open(name, "ab") && std::fseek(m_file.get(), 0, SEEK_END) == 0;
}

void KFile::Close() {
  m_file = nullptr;
  m_size = m_position = 0;
}

size_t KFile::Read(void* buffer, size_t n) {
  const size_t done = m_file && buffer ? std::fread(buffer, 1, n, m_file.get()) : 0;
  m_position += static_cast<uint32_t>(done);
  return done;
}

size_t KFile::Write(const void* buffer, size_t n) {
  const size_t done = m_file && buffer ? std::fwrite(buffer, 1, n, m_file.get()) : 0;
  m_position += static_cast<uint32_t>(done);
  // The file may have grown, so the next call of Size has to measure it again.
  if (done > 0) m_size = 0;
  return done;
}

uint32_t KFile::Seek(int offset, int origin) {
  if (!m_file) return 0xFFFFFFFF;
  std::fseek(m_file.get(), offset, origin);
  // Asks the stream instead of adding up offsets, so m_position stays right for every origin and
  // after a refused seek.
  return m_position = static_cast<uint32_t>(std::ftell(m_file.get()));
}

int KFile::Tell() const { return m_file ? static_cast<int>(m_position) : -1; }

uint32_t KFile::Size() {
  if (!m_file || m_size != 0) return m_size;
  std::fseek(m_file.get(), 0, SEEK_END);
  m_size = static_cast<uint32_t>(std::ftell(m_file.get()));
  // Measuring left the stream at its end; without this the next read would start there.
  std::fseek(m_file.get(), m_position, SEEK_SET);
  return m_size;
}

std::string diskPath(const std::string& name) { return placeOnDisk(g_GetFullPath(name)); }

namespace {

std::atomic<bool> saveFailed = false;

bool replaceFile(const std::string& path, std::string_view bytes) {
  static std::mutex oneAtATime;  // two saves of one file would share the temporary file
  const std::lock_guard lock(oneAtATime);
  const std::string fresh = path + ".new";
  const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, S_IRUSR | S_IWUSR);
  if (file < 0) return false;
  bool good = true;
  while (good && !bytes.empty()) {
    // One call may take only part of the bytes, so the loop goes on with the rest. An interrupted
    // call is repeated; any other failure ends the loop.
    const ssize_t done = write(file, bytes.data(), bytes.size());
    if (done > 0)
      bytes.remove_prefix(static_cast<size_t>(done));
    else
      good = done < 0 && errno == EINTR;
  }
  // Has to come before the rename, or a crash could leave the final name on data that never
  // reached the disk.
  good = good && fsync(file) == 0;
  // close stands first in the condition so that it also runs after an earlier failure.
  good = close(file) == 0 && good;
  good = good && rename(fresh.c_str(), path.c_str()) == 0;
  if (!good) unlink(fresh.c_str());
  return good;
}

}  // namespace

bool saveWhole(const std::string& name, std::string_view bytes) {
  if (!isPlayersFile(name))
    engine::logLine(engine::LogLevel::Error, "Files", name + " isn't protected: add it to PlayerFiles.cpp");
  if (replaceFile(diskPath(name), bytes)) return true;
  engine::logLine(engine::LogLevel::Error, "Files", "can't write " + name + ": " + std::strerror(errno));
  saveFailed = true;
  return false;
}

bool takeSaveFailure() { return saveFailed.exchange(false); }
