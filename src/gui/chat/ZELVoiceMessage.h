#pragma once
// Voice clips in chat. A clip is uploaded to the voice service and announced by a line whose whole text is a
// token such as "[v:abc:12]". Receivers download it once into a cache. Main thread only.
#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Tasks.h"

namespace engine {
struct HttpReply;
}

class ZELVoiceMessage {
 public:
  static constexpr int kMaxSeconds = 30;
  using UploadDone = std::function<void(bool ok, const std::string& token, const std::string& error)>;
  using PlayStarted = std::function<void(bool ok, const std::string& error)>;

  static ZELVoiceMessage* getInstance();
  ZELVoiceMessage();

  // ---- Tokens (VoiceToken.cpp)
  static bool isClipId(std::string_view);  // safe in a file name and in an address
  static std::string makeToken(const std::string& id, int seconds);
  // Also fills in `id` and `seconds` of a well-formed token whose clip is too long, but returns false then.
  static bool parseToken(const std::string& text, std::string& id, int& seconds);
  static std::string tokenPlainText(int seconds);

  // ---- The player's choices, kept over restarts
  void loadPrefs();
  void savePrefs() const;
  bool isEnabled() const { return m_enabled; }
  void setEnabled(bool);
  bool isMuted(const std::string& name) const;
  void setMuted(const std::string& name, bool muted);

  // ---- Sending
  static bool isChannelAllowed(uint32_t channel);
  static std::string allowedChannelText();
  std::string checkCanSend(uint32_t channel) const;  // the reason why not; empty if the player may send
  static std::string newRecordPath();
  // The file moves into the cache, or is deleted on failure.
  void upload(const std::string& path, int seconds, uint32_t channel, UploadDone);
  void noteSent();
  void report(const std::string& id, const std::string& sender);

  // ---- Playing
  // Stops the clip if it is the one playing. A download that a later call overtakes is cached, but neither
  // played nor reported.
  // A clip ends after the announced seconds, however long the file is.
  void play(const std::string& id, PlayStarted = {}, int seconds = kMaxSeconds);
  void playFile(const std::string& path, const std::string& id, const PlayStarted& = {},
                int seconds = kMaxSeconds);
  void stopPlaying();
  bool isPlaying() const { return !m_playingId.empty(); }
  void setRecording(bool);  // the music is silent meanwhile, as it is while a clip plays
  void markHeard(const std::string& id) { m_heard.insert(id); }
  bool isHeard(const std::string& id) const { return m_heard.contains(id); }
  static std::string cachePathFor(const std::string& id);  // empty if it is no clip id
  static void trimCache(const std::string& keptId = "");

  // Nothing calls these.
  void setEndpoint(const std::string& address);
  void setAuthToken(std::string token) { m_authToken = std::move(token); }

 private:
  void updateMusic() const;
  void fillCommonHeaders(std::vector<std::string>& headers, uint32_t channel) const;
  void finishUpload(const engine::HttpReply&, const std::string& path, int seconds, const UploadDone&);
  void finishDownload(const engine::HttpReply&, const std::string& id, bool stillWanted, const PlayStarted&,
                      int seconds);

  std::string m_endpoint, m_authToken;
  std::vector<int64_t> m_sendTimesMs;  // of the accepted uploads of the last minute, oldest first
  std::string m_playingId;
  int m_playingAudioId = -1;
  unsigned m_playRequests = 0;
  engine::Tasks m_tasks;
  std::set<std::string> m_heard, m_muted;
  bool m_enabled = true, m_recording = false;
};
