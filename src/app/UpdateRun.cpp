// The part of KUpdateLayer that runs on the update thread. It shares only the three counters with the main
// thread.
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <filesystem>
#include <thread>

#include "app/KUpdateLayer.h"
#include "core/settings/Settings.h"
#include "engine/system/SafeFiles.h"
#include "res/ResFile.h"
#include "res/archives/PakManifest.h"
#include "res/ciphers/Digest.h"

namespace {

constexpr int kTries = 3;
constexpr float kPauses[] = {1, 1, 5, 15};  // by the transfers in a row that have brought nothing
constexpr char kInstalled[] = "mb.tag";     // exists once an installation has completed
constexpr char kBegun[] = "update.part";    // what `noteOf` says of the file that is being fetched
constexpr char kPackList[] = "data/paklist.ini";
constexpr int64_t kLongestList = 16 << 20;  // it is read into memory; some ten thousand files need 1 MB

std::string noteOf(const FileInfo& file) { return file.MD5 + " " + file.Name; }

}  // namespace

bool KUpdateLayer::Run() {
  if (!m_downloader) return false;
  m_downloader->url = settings().updateAddress;
  const engine::FileHandle lock = lockFolder();
  if (m_downloader->stop) return false;
  const bool installed = isFileExist(kInstalled);
  PakManifest& packs = PakManifest::getInstance();
  packs.setIniPath(m_folder + kPackList);
  if (installed && !isFileExist(kPackList)) repairManifest();

  m_state = Preparing;
  const std::string listName = installed ? "update.xml" : "install.xml";
  if (!fetchList(listName)) return ended(NoServer);
  const auto bytes = app().files.read(m_folder + listName);
  const auto list = bytes ? UpdateList::read(*bytes) : std::nullopt;
  if (!list) return ended(Unreadable);

  m_verified = 0;
  m_total = static_cast<int>(list->files.size());
  const std::vector<FileInfo> missing = checkFiles(*list);
  if (!list->address.empty()) m_downloader->url = list->address;
  for (const FileInfo& file : missing)
    if (!fetchFile(file)) return false;

  if (!installed && !missing.empty()) app().files.write(m_folder + kInstalled, engine::bytesOf("1"));
  packs.setFromFileList(list->names(), !installed);
  packs.scanDir(m_folder + "data");
  packs.save();
  ResetFailedPackCache();
  return ended(UpToDate);
}

// Two updates at a time would delete each other's files. The lock ends with the handle. Without one, on a
// file system that has no locks, the update goes on all the same.
engine::FileHandle KUpdateLayer::lockFolder() {
  engine::FileHandle file = engine::openOrdinaryFile(m_folder + "update.lock", "ab");
  while (file && flock(fileno(file.get()), LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK &&
         !m_downloader->stop) {
    m_state = Waiting;
    pause();
  }
  return file;
}

bool KUpdateLayer::ended(State state) {
  m_state = state;
  return state == UpToDate;
}

bool KUpdateLayer::fetchList(const std::string& name) {
  for (int attempt = 1; attempt <= kTries && !m_downloader->stop; ++attempt) {
    if (attempt > 1) pause();
    if (m_downloader->DownLoadFile(m_folder, name, true, kLongestList)) return true;
  }
  return false;
}

// Rebuilds a deleted pack manifest from the full file list.
void KUpdateLayer::repairManifest() {
  constexpr char kAll[] = "install.xml";
  if (!m_downloader->DownLoadFile(m_folder, kAll, true, kLongestList)) return;
  const auto bytes = app().files.read(m_folder + kAll);
  const auto list = bytes ? UpdateList::read(*bytes) : std::nullopt;
  if (list && !list->files.empty()) PakManifest::getInstance().setFromFileList(list->names(), true);
}

bool KUpdateLayer::isBegun(const FileInfo& file) const {
  return app().files.readText(m_folder + kBegun) == noteOf(file);
}

// Returns the files to download, and deletes outdated ones.
std::vector<FileInfo> KUpdateLayer::checkFiles(const UpdateList& list) {
  std::vector<FileInfo> missing;
  for (const FileInfo& file : list.files) {
    const std::string path = engine::pathBelow(m_folder, file.Name);
    std::error_code shownByTheDownload;
    std::filesystem::create_directories(path.substr(0, path.rfind('/')), shownByTheDownload);
    const std::string digest = digestOf(file.Name);
    if (m_downloader->stop) break;
    if (digest == file.MD5) {
      ++m_verified;
      continue;
    }
    if (!isBegun(file)) unlink(path.c_str());
    missing.push_back(file);
  }
  return missing;
}

// Resumes a broken transfer, also that of an earlier start; downloads a wrong file again from the start.
bool KUpdateLayer::fetchFile(const FileInfo& file) {
  m_state = Fetching;
  bool fresh = !isBegun(file);
  if (fresh) app().files.write(m_folder + kBegun, engine::bytesOf(noteOf(file)));
  size_t inVain = 0;  // transfers in a row that have brought nothing
  int wrong = 0;      // whole files that didn't match the list
  while (inVain < std::size(kPauses) && wrong < kTries && !m_downloader->stop) {
    const int64_t before = fresh ? 0 : m_downloader->getLocalFileLenth(file.Name);
    const bool whole = m_downloader->DownLoadFile(m_folder, file.Name, fresh);
    fresh = whole;
    if (!whole) {
      inVain = m_downloader->getLocalFileLenth(file.Name) > before ? 0 : inVain + 1;
      const bool isOwnFault = m_downloader->downState == downloadFile::Incomplete;  // such as a full disk
      if (inVain < std::size(kPauses)) pause(isOwnFault ? 1 : kPauses[inVain]);
      continue;
    }
    const std::string digest = digestOf(file.Name);
    if (m_downloader->stop) break;
    if (digest == file.MD5) {
      m_downloader->percent = 0;
      ++m_verified;
      return true;
    }
    logLine(LogLevel::Error, "ZEL_DEBUG",
            textf("[KUpdateLayer] MD5 MISMATCH file=%s attempt=%d expected=%s got=%s", file.Name.c_str(),
                  ++wrong, file.MD5.c_str(), digest.c_str()));
    unlink(engine::pathBelow(m_folder, file.Name).c_str());
    if (wrong < kTries) pause();
  }
  if (m_downloader->stop) return false;
  logLine(LogLevel::Error, "ZEL_DEBUG",
          textf("[KUpdateLayer] GIVE UP file=%s after %d retries, downState=%d", file.Name.c_str(),
                wrong + static_cast<int>(inVain), m_downloader->downState));
  return ended(m_downloader->downState == downloadFile::Incomplete ? Unreadable : Refused);
}

void KUpdateLayer::pause(float times) const {
  using namespace std::chrono;
  const auto end = steady_clock::now() + duration<float>(retrySeconds * times);
  while (!m_downloader->stop && steady_clock::now() < end) std::this_thread::sleep_for(milliseconds(20));
}

// The result is meaningless once the thread has been asked to stop.
std::string KUpdateLayer::digestOf(const std::string& name) const {
  const engine::FileHandle file = engine::openOrdinaryFile(engine::pathBelow(m_folder, name), "rb");
  if (!file) return "";
  Md5Context context;
  MD5Init(&context);
  uint8_t block[8192];
  while (const size_t got = std::fread(block, 1, sizeof block, file.get())) {
    if (m_downloader->stop) return "";
    MD5Update(&context, block, static_cast<uint32_t>(got));
  }
  uint8_t digest[16];
  MD5Final(digest, &context);
  std::string text;
  for (const uint8_t byte : digest) text += textf("%02x", byte);
  return text;
}
