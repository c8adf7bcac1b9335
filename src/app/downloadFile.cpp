/*
 * Opens the local file, asks for the remote length with a HEAD request, checks limits and disk
 * space, and only then streams the body to disk. The outcome stays in downState, where the caller
 * can tell a local failure from one of the server. The atomic members may be used by another
 * thread during a transfer; the plain ones, such as downloaded and remoteSize, belong to the
 * thread that downloads.
 */
#include "app/downloadFile.h"

#include <sys/stat.h>

#include <filesystem>

#include "engine/engine.h"
#include "engine/system/SafeFiles.h"

namespace {

constexpr int kNoSuchRange = 416, kNotImplemented = 501;  // HTTP's status codes
constexpr double kAtLeast = 64 << 10;                     // bytes that have to fit if the length is unknown
constexpr float kConnectSeconds = 15, kSizeSeconds = 20, kIdleSeconds = 30;

int64_t lengthOf(const std::string& path) {
  struct stat about;
  return stat(path.c_str(), &about) == 0 && S_ISREG(about.st_mode) ? about.st_size : 0;
}

std::string sizeText(double bytes) {
  const char* const units[] = {"b", "KB", "MB", "GB"};
  size_t unit = 0;
  // 3145728 bytes pass through 3072 KB and give "3 MB". GB is the last unit, so larger values only
  // get more digits.
  for (; bytes >= 1024 && unit < 3; ++unit) bytes /= 1024;
  return textf("%.0f %s", bytes, units[unit]);
}

}  // namespace

std::unique_ptr<downloadFile> downloadFile::m_inst;

downloadFile* downloadFile::GetInst(const std::string& url, const std::string& folder) {
  if (!m_inst) m_inst.reset(new downloadFile(url, folder));
  return m_inst.get();
}

// Pointers from GetInst dangle after this, and the next GetInst uses its own arguments.
void downloadFile::Replease() { m_inst = nullptr; }

bool downloadFile::DownLoadFile(const std::string& place, const std::string& name, bool fresh, int64_t most) {
  const std::string path = engine::pathBelow(place, name);
  const auto ended = [this](State state) {
    downState = state;
    return state == Done || state == WasComplete;
  };

  engine::FileHandle file = createFile(path, fresh);
  if (!file) return ended(Incomplete);
  lastName = name;
  downloaded = fresh ? 0 : lengthOf(path);
  const int64_t spare = most > 0 ? kSpareForList : kSpareSpace;
  neededSpace = static_cast<double>(spare);
  remoteSize = getDownloadFileLenth(url + name);
  const bool isSizeKnown = remoteSize != kHeadRefused;
  // A refused HEAD isn't a failure, as the transfer can go on without a known size. Other lengths
  // that aren't positive end here, even that of an empty file.
  if (isSizeKnown && remoteSize <= 0) return ended(NoSize);
  if (most > 0 && remoteSize > static_cast<double>(most)) return ended(Broken);
  const auto before = static_cast<double>(downloaded);
  if (isSizeKnown && downloaded > 0 && remoteSize <= before) return ended(WasComplete);
  std::error_code unknown;
  const auto disk = std::filesystem::space(place, unknown);
  const auto available = static_cast<double>(disk.available);
  const double rest = isSizeKnown ? remoteSize - before : kAtLeast;
  const double needed = rest + static_cast<double>(spare);
  // With 50 MB remote, 20 MB already present and 10 MB to spare, 40 MB must be free. The check is
  // skipped if the free space can't be determined.
  if (!unknown && needed > available) {
    neededSpace = needed;
    return ended(Incomplete);
  }

  HttpRequest request{.url = url + name,
                      .from = downloaded,
                      .seconds = 0,
                      .connectSeconds = kConnectSeconds,
                      .idleSeconds = kIdleSeconds,
                      .stop = &stop};
  // Limits what the sink accepts: the announced rest, or whatever the disk holds beyond the spare
  // if the size is unknown. `most` replaces both.
  double left = isSizeKnown ? rest : available - static_cast<double>(spare);
  if (most > 0) left = static_cast<double>(most) - before;
  request.sink = [&file, left](Bytes bytes) mutable {
    left -= static_cast<double>(bytes.size());
    if (left < 0) return false;
    return std::fwrite(bytes.data(), 1, bytes.size(), file.get()) == bytes.size();
  };
  request.progress = [this](int64_t now, int64_t) {
    // Earlier bytes count too: 20 MB present and 5 MB received of 50 MB give 50 percent.
    const double part = static_cast<double>(downloaded + now) / remoteSize;
    percent = remoteSize > 0 ? static_cast<float>(part * 100) : 0;
  };
  request.progress(0, 0);
  const HttpReply reply = app().http.fetch(request);
  file = nullptr;  // closing flushes it
  if (!reply.ok) {
    // The server has no more of it, or can't resume. The checksum will tell.
    const bool mayBeComplete = reply.status / 100 == 2 || reply.status == kNoSuchRange;
    return ended(downloaded > 0 && mayBeComplete ? WasComplete : Broken);
  }
  // An unknown size is negative here, so such a transfer can't be found too short.
  return ended(static_cast<double>(lengthOf(path)) < remoteSize ? Incomplete : Done);
}

int64_t downloadFile::getLocalFileLenth(const std::string& name) const {
  // Looks in the instance's own folder, not the one passed to DownLoadFile, so the two must agree
  // when progress is measured.
  return lengthOf(engine::pathBelow(folder, name));
}

double downloadFile::getDownloadFileLenth(const std::string& address) const {
  const HttpReply reply = app().http.fetch({.url = address,
                                            .method = "HEAD",
                                            .seconds = kSizeSeconds,
                                            .connectSeconds = kConnectSeconds,
                                            .stop = &stop});
  if (reply.status / 100 == 4 || reply.status == kNotImplemented) return kHeadRefused;
  return reply.ok ? static_cast<double>(reply.length) : -1;  // an error has the length of its own page
}

engine::FileHandle downloadFile::createFile(const std::string& path, bool fresh) {
  return engine::openOrdinaryFile(path, fresh ? "wb+" : "ab+");
}

std::string downloadFile::getCurFileSizeInfo() const {
  if (remoteSize <= 0) return "0m/0g";
  return sizeText(static_cast<double>(downloaded)) + " / " + sizeText(remoteSize) + "  ";
}
