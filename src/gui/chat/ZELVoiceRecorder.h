#pragma once
// Records the microphone into a file, through the methods that the platform gives the device
// (engine/backend/sound/Microphone.h). A missing method counts as a failure. Main thread only.
#include <cstdint>
#include <string>

class ZELVoiceRecorder {
 public:
  static ZELVoiceRecorder* getInstance();

  static bool hasPermission();
  static void requestPermission();
  bool start(const std::string& path);  // replaces a file that exists; false while recording
  int stop();                           // the length in milliseconds; -1 leaves no file
  void cancel();
  float elapsedSeconds() const;                       // 0 while idle
  const std::string& path() const { return m_path; }  // of the current or the last good recording

  // Nothing calls this.
  int currentAmplitude() const;  // 0 while idle

 private:
  void discardFile();

  bool m_recording = false;
  std::string m_path;
  int64_t m_startMs = 0;
};
