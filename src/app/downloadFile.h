#pragma once
// Downloads files over HTTPS into a folder, one at a time, for the update thread. A partial download stays on
// disk and is resumed unless `fresh` is set.
#include <atomic>
#include <cstdint>
#include <memory>
#include <string>

#include "engine/system/SafeFiles.h"

class downloadFile {
 public:
  static constexpr int64_t kSpareSpace = 10 << 20;   // bytes of the disk that no download may take
  static constexpr int64_t kSpareForList = 1 << 20;  // a game that is up to date starts on a nearly full disk
  static constexpr double kHeadRefused = -2;  // in place of a length, from servers that only answer GET

  enum State {
    Broken = 0,      // the transfer began and failed
    Incomplete = 2,  // or the local file can't be written
    NoSize = 3,      // the server is unreachable or doesn't report the file's length
    Done = 4,
    WasComplete = 5,
  };

  // The single instance. Only the first call's arguments are used.
  static downloadFile* GetInst(const std::string& url, const std::string& folder);

  // From url + name. Fails if the server announces or sends more than `most` bytes; 0: more than it has
  // announced. True doesn't mean that the contents are right: compare their checksum.
  bool DownLoadFile(const std::string& folder, const std::string& name, bool fresh, int64_t most = 0);
  double getDownloadFileLenth(const std::string& address) const;              // -1: unknown, or kHeadRefused
  static engine::FileHandle createFile(const std::string& path, bool fresh);  // appends unless `fresh`

  std::atomic<float> percent = 0;                 // of the file that is being fetched
  std::atomic<double> neededSpace = kSpareSpace;  // bytes; more if the disk had no room for the last file
  std::string url;                                // ends in "/"
  std::string folder;                             // ends in "/"
  int downState = 0;
  int64_t downloaded = 0;  // bytes already on disk from an earlier attempt
  double remoteSize = 0;
  std::string lastName;
  std::atomic<bool> stop = false;                            // set to abort the transfer; any thread
  int64_t getLocalFileLenth(const std::string& name) const;  // 0 if missing

  // Nothing calls these.
  static void Replease();
  std::string getCurFileSizeInfo() const;  // "2 KB / 3 MB  "

 private:
  downloadFile(const std::string& address, const std::string& place) : url(address), folder(place) {}

  static std::unique_ptr<downloadFile> m_inst;
};
