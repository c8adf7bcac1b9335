/*
 * Drives the platform's microphone recorder and keeps track of the one recording that may run at a
 * time. start remembers the path and the start time, and either stop or cancel ends the recording.
 * m_path outlives a successful stop, so that the caller can still fetch the file, while a failed
 * stop or a cancel deletes the file and clears it.
 */
#include "gui/chat/ZELVoiceRecorder.h"

#include <utility>

#include "core/Singleton.h"
#include "engine/engine.h"

namespace {

// The platform's side of the recorder.
namespace ZELVoiceRecorderBridge {
bool hasRecordPermission() { return app().device.ask<bool>("hasRecordPermission").value_or(false); }
void requestRecordPermission() { app().device.ask<bool>("requestRecordPermission"); }
bool startRecord(const std::string& path) {
  return app().device.ask<bool>("startRecord", path).value_or(false);
}
bool stopRecord() { return app().device.ask<bool>("stopRecord").value_or(false); }
void cancelRecord() { app().device.ask<bool>("cancelRecord"); }
int getAmplitude() { return app().device.ask<int>("getAmplitude").value_or(0); }
}  // namespace ZELVoiceRecorderBridge

}  // namespace

ZELVoiceRecorder* ZELVoiceRecorder::getInstance() { return &singleton<ZELVoiceRecorder>(); }

bool ZELVoiceRecorder::hasPermission() { return ZELVoiceRecorderBridge::hasRecordPermission(); }

void ZELVoiceRecorder::requestPermission() { ZELVoiceRecorderBridge::requestRecordPermission(); }

bool ZELVoiceRecorder::start(const std::string& path) {
  if (m_recording || path.empty()) return false;
  app().files.remove(path);
  // The fields change only once the platform has started, so a failed start leaves the recorder
  // idle.
  if (!ZELVoiceRecorderBridge::startRecord(path)) return false;
  m_recording = true;
  m_path = path;
  m_startMs = app().clock.steadyMs();
  return true;
}

int ZELVoiceRecorder::stop() {
  // While idle this returns before discardFile, which would otherwise delete the last good
  // recording that m_path still names.
  if (!std::exchange(m_recording, false)) return -1;
  const auto lengthMs =
      static_cast<int>(app().clock.steadyMs() - m_startMs);  // finishing the file takes time
  if (ZELVoiceRecorderBridge::stopRecord()) return lengthMs;
  discardFile();
  return -1;
}

void ZELVoiceRecorder::cancel() {
  // The same guard protects a finished recording from a late cancel.
  if (!std::exchange(m_recording, false)) return;
  ZELVoiceRecorderBridge::cancelRecord();
  discardFile();
}

void ZELVoiceRecorder::discardFile() { app().files.remove(std::exchange(m_path, {})); }

float ZELVoiceRecorder::elapsedSeconds() const {
  return m_recording ? static_cast<float>(app().clock.steadyMs() - m_startMs) / 1000 : 0;
}

int ZELVoiceRecorder::currentAmplitude() const {
  return m_recording ? ZELVoiceRecorderBridge::getAmplitude() : 0;
}
