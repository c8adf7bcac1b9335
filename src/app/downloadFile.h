#pragma once
// Fetches single files over HTTPS into a folder, one after the other, for the thread that brings the data up
// to date. What a broken transfer has brought stays on disk and is continued by a call that isn't `fresh`.
#include <atomic>
#include <cstdint>
#include <cstdio>
#include <memory>
#include <string>

struct CloseFile {
  void operator()(std::FILE* file) const { std::fclose(file); }
};
using OpenFile = std::unique_ptr<std::FILE, CloseFile>;

class downloadFile {
 public:
  enum State {
    Broken = 0,      // the transfer began and failed
    Incomplete = 2,  // or the local file can't be written
    NoSize = 3,      // the server can't be reached, or doesn't say how long the file is
    Done = 4,
    WasComplete = 5,
  };

  // The only one, made by the first call; later calls don't change it.
  static downloadFile* GetInst(const std::string& url, const std::string& folder);
  static void Replease();

  bool DownLoadFile(const std::string& folder, const std::string& name, bool fresh);  // from url + name
  int64_t getLocalFileLenth(const std::string& name) const;                           // 0: there is none
  double getDownloadFileLenth(const std::string& address) const;                      // -1: unknown
  static OpenFile createFile(const std::string& path, bool fresh);                    // else it is continued
  std::string getCurFileSizeInfo() const;                                             // "2 KB / 3 MB  "

  float percent = 0;
  std::string url;     // ends in "/"
  std::string folder;  // the same
  int downState = 0;
  int64_t downloaded = 0;  // bytes that were there before
  double remoteSize = 0;
  std::string lastName;
  std::atomic<bool> stop = false;  // true ends a transfer soon; any thread

 private:
  downloadFile(const std::string& address, const std::string& place) : url(address), folder(place) {}

  static std::unique_ptr<downloadFile> m_inst;
};
