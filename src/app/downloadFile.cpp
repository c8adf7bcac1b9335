#include "app/downloadFile.h"

#include <sys/stat.h>

#include <filesystem>

#include "engine/engine.h"
#include "engine/system/SafeFiles.h"

namespace {

constexpr float kConnectSeconds = 15, kSizeSeconds = 20, kIdleSeconds = 30;

int64_t lengthOf(const std::string& path) {
  struct stat about;
  return stat(path.c_str(), &about) == 0 && S_ISREG(about.st_mode) ? about.st_size : 0;
}

std::string sizeText(double bytes) {
  const char* const units[] = {"b", "KB", "MB", "GB"};
  size_t unit = 0;
  for (; bytes >= 1024 && unit < 3; ++unit) bytes /= 1024;
  return textf("%.0f %s", bytes, units[unit]);
}

}  // namespace

std::unique_ptr<downloadFile> downloadFile::m_inst;

downloadFile* downloadFile::GetInst(const std::string& url, const std::string& folder) {
  if (!m_inst) m_inst.reset(new downloadFile(url, folder));
  return m_inst.get();
}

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
  if (remoteSize <= 0) return ended(NoSize);
  const int64_t limit = most > 0 ? most : static_cast<int64_t>(remoteSize);
  if (remoteSize > static_cast<double>(limit)) return ended(Broken);
  if (downloaded > 0 && remoteSize <= static_cast<double>(downloaded)) return ended(WasComplete);
  std::error_code unknown;
  const auto disk = std::filesystem::space(place, unknown);
  const double needed = remoteSize + static_cast<double>(spare - downloaded);
  if (!unknown && needed > static_cast<double>(disk.available)) {
    neededSpace = needed;
    return ended(Incomplete);
  }

  percent = static_cast<float>(static_cast<double>(downloaded) / remoteSize * 100);
  HttpRequest request{.url = url + name,
                      .from = downloaded,
                      .seconds = 0,
                      .connectSeconds = kConnectSeconds,
                      .idleSeconds = kIdleSeconds,
                      .stop = &stop};
  request.sink = [&file, left = static_cast<size_t>(limit - downloaded)](Bytes bytes) mutable {
    if (bytes.size() > left) return false;
    left -= bytes.size();
    return std::fwrite(bytes.data(), 1, bytes.size(), file.get()) == bytes.size();
  };
  request.progress = [this](int64_t now, int64_t) {
    percent = static_cast<float>(static_cast<double>(downloaded + now) / remoteSize * 100);
  };
  const bool whole = app().http.fetch(request).ok;
  file = nullptr;  // closing flushes it
  if (!whole) return ended(Broken);
  return ended(static_cast<double>(lengthOf(path)) < remoteSize ? Incomplete : Done);
}

int64_t downloadFile::getLocalFileLenth(const std::string& name) const {
  return lengthOf(engine::pathBelow(folder, name));
}

double downloadFile::getDownloadFileLenth(const std::string& address) const {
  const HttpReply reply = app().http.fetch({.url = address,
                                            .method = "HEAD",
                                            .seconds = kSizeSeconds,
                                            .connectSeconds = kConnectSeconds,
                                            .stop = &stop});
  return reply.ok ? static_cast<double>(reply.length) : -1;  // a refusal has the length of its own page
}

engine::FileHandle downloadFile::createFile(const std::string& path, bool fresh) {
  return engine::openOrdinaryFile(path, fresh ? "wb+" : "ab+");
}

std::string downloadFile::getCurFileSizeInfo() const {
  if (remoteSize <= 0) return "0m/0g";
  return sizeText(static_cast<double>(downloaded)) + " / " + sizeText(remoteSize) + "  ";
}
