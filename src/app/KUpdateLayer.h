#pragma once
// The first screen: brings the data up to date and then opens the login. A thread of its own fetches what the
// update service lists; the layer shows how far it is, and says so when it has failed.
#include <atomic>
#include <string>
#include <thread>

#include "app/UpdateList.h"
#include "app/downloadFile.h"
#include "engine/engine.h"

class KUpdateLayer : public Layer {
 public:
  enum State {
    UpToDate = 0,
    Fetching = 1,
    Unreadable = 2,  // the list, or a file that came incomplete or can't be written
    Refused = 3,     // a file can't be had, or isn't what the list says
    NoServer = 4,    // the list can't be had
    Preparing = 5,
  };

  bool init();  // the older start screen, which leads to the older login
  void startload();
  void update(float) override;
  float GetPercentDownload() const;
  virtual bool Run();  // the thread's work; false: it failed

  void initDownloadDir() { creatDownloadDir("data"); }
  void creatDownloadDir(const std::string& name);
  void copyData(const std::string& name);  // what came with the program, unless it is there
  bool isFileExist(const std::string& name) const;
  void menuTanCallback(Node*) {}

  static inline float retrySeconds = 1;  // between two tries; set before the start

 protected:
  ~KUpdateLayer() override { stopWorker(); }
  virtual void loadSuccess();
  void stopWorker();  // waits for it; each class with operations that the thread calls does so first

  void showBackground(bool blackWithout);
  void showWarning(const char* key);
  Label* addLine(const std::string& text, float size, float y);

  downloadFile* m_downloader = nullptr;  // null until init has made it
  Node* m_barFrame = nullptr;
  Gauge* m_progress = nullptr;
  Label* m_waitLabel = nullptr;
  Label* m_percentLabel = nullptr;
  std::atomic<int> m_total{0};     // files in the list
  std::atomic<int> m_verified{0};  // of them are here as they should be
  std::atomic<int> m_state{Preparing};
  std::string m_folder;  // of the data; ends in "/"
  bool m_done = false;

 private:
  bool fetchList(const std::string& name);
  void repairManifest();
  std::vector<FileInfo> checkFiles(const UpdateList&);
  bool fetchFile(const FileInfo&);
  bool ended(State);
  void pause() const;
  std::string digestOf(const std::string& name) const;  // "": it isn't there
  void showProgress();

  int m_warningFrames = 0;
  int m_shownPercent = -1;
  std::thread m_worker;
};

class KUpdateLayerVN : public KUpdateLayer {
 public:
  bool init();
  static bool checkGameVersion() { return true; }

 protected:
  ~KUpdateLayerVN() override { stopWorker(); }
  void loadSuccess() override;
};
