#pragma once
// The first screen: updates the data files, then opens the login. A worker thread downloads the files that
// the update service lists; the layer shows progress and errors.
#include <atomic>
#include <future>
#include <string>

#include "app/UpdateList.h"
#include "app/downloadFile.h"
#include "engine/engine.h"

class KUpdateLayer : public Layer {
 public:
  enum State {
    UpToDate = 0,
    Fetching = 1,
    Unreadable = 2,  // the list is invalid, or a file is incomplete or can't be written
    Refused = 3,     // a file can't be downloaded, or doesn't match the list
    NoServer = 4,    // the list can't be downloaded
    Preparing = 5,
    Waiting = 6,  // while another client updates the same folder
  };

  bool init();  // the older start screen, which leads to the older login
  void startload();
  void update(float) override;
  float GetPercentDownload() const;
  virtual bool Run();  // the worker thread's body; false on failure

  void initDownloadDir() { creatDownloadDir("data"); }
  void creatDownloadDir(const std::string& name);
  void copyData(const std::string& name);  // copies a packaged file unless it already exists
  bool isFileExist(const std::string& name) const;
  void menuTanCallback(Node*) {}

  static inline float retrySeconds = 1;  // the shortest delay between attempts; set it before starting

 protected:
  ~KUpdateLayer() override { stopWorker(); }
  virtual void loadSuccess();
  void stopWorker();  // joins the thread; subclasses that it calls must call this first in their destructor

  void showBackground(bool blackIfMissing);
  void showWarning(const char* key);
  Label* addLine(const std::string& text, float size, float y);

  downloadFile* m_downloader = nullptr;  // null until init
  Gauge* m_progress = nullptr;
  Label* m_waitLabel = nullptr;
  Label* m_percentLabel = nullptr;
  std::atomic<int> m_total{0};     // files in the list
  std::atomic<int> m_verified{0};  // files that are present and match the list
  std::atomic<int> m_state{Preparing};
  std::string m_folder;  // the data folder; ends in "/"
  bool m_done = false;

 private:
  engine::FileHandle lockFolder();
  bool fetchList(const std::string& name);
  void repairManifest();
  std::vector<FileInfo> checkFiles(const UpdateList&);
  bool fetchFile(const FileInfo&);
  bool ended(State);
  bool isBegun(const FileInfo&) const;
  void pause(float times = 1) const;                    // `retrySeconds`, so many times
  std::string digestOf(const std::string& name) const;  // "" if the file is missing
  void showProgress();

  int m_warningFrames = 0;
  int m_shownPercent = -1, m_shownOfFile = -1;
  std::future<void> m_worker;
};

class KUpdateLayerVN : public KUpdateLayer {
 public:
  bool init();

  // Nothing calls this.
  static bool checkGameVersion() { return true; }

 protected:
  ~KUpdateLayerVN() override { stopWorker(); }
  void loadSuccess() override;
};
