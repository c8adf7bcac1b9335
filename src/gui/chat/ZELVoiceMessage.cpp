/*
 * Sends recorded clips to the voice service, plays received ones from a local cache and keeps the
 * player's mute list. Sending goes from checkCanSend through upload to finishUpload, which counts
 * the clip, moves the recording into the cache and hands the chat token to the callback. Playing
 * goes from play either straight to playFile or through a download that ends in finishDownload.
 * One clip plays at a time: m_playingId, m_playingAudioId and the "end" task belong together and
 * are cleared together by stopPlaying. HTTP and audio callbacks come back later through
 * getInstance.
 */
#include "gui/chat/ZELVoiceMessage.h"

#include <sstream>

#include "core/Singleton.h"
#include "core/settings/Json.h"
#include "core/settings/Settings.h"
#include "gui/chat/OwnName.h"
#include "model/PlayerOptions.h"
#include "protocol/Chat.h"
#include "render/sound/ZELSoundManager.h"

namespace {

constexpr char kEnabledKey[] = "voice_enabled", kMutedKey[] = "voice_muted_list";
constexpr char kRecordFolder[] = "voice/", kCacheFolder[] = "voicecache/", kClipsPath[] = "/v1/voice";
constexpr std::string_view kExtension = ".m4a";
// These are the only channels that checkCanSend lets through; allowedChannelText names the same
// ones to the player, so change both together.
constexpr uint32_t kChannels[] = {ChatType::Team, ChatType::Guild, ChatType::Country, ChatType::Family,
                                  ChatType::World};
constexpr int kMinLevel = 50, kMaxSendsPerMinute = 5;
constexpr int64_t kCooldownMs = 10000, kMinuteMs = 60000;
// The size limit holds in both directions: upload refuses a larger recording and finishDownload a
// larger reply.
constexpr size_t kMaxClipBytes = size_t{200} * 1024, kMaxCachedClips = 60;
constexpr int kNoAnswer = 0, kForbidden = 403, kNotFound = 404, kGone = 410, kTooManyRequests = 429;

// 0 stands for "no character yet", which checkCanSend tells apart from a level that is too low.
int ownLevel() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  return player ? static_cast<int>(player->level()) : 0;
}

// Works byte by byte, so a UTF-8 letter such as "é" becomes "%C3%A9" and a name with spaces or
// line breaks still fits in one header line.
std::string percentEncoded(std::string_view text) {
  std::string encoded;
  for (const char c : text) {
    const bool plain = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') ||
                       std::string_view("-._~").find(c) != std::string_view::npos;
    // The cast keeps bytes above 7F from being sign-extended, which would print C3 as FFFFFFC3.
    encoded += plain ? std::string(1, c) : textf("%%%02X", static_cast<uint8_t>(c));
  }
  return encoded;
}

// Empty unless the body is like {"id": "a1"}.
std::string clipIdIn(std::string_view body) {
  const rapidjson::Document root = parseJson(body);
  if (!root.IsObject()) return "";
  const auto member = root.FindMember("id");
  if (member == root.MemberEnd() || !member->value.IsString()) return "";
  const std::string id(member->value.GetString(), member->value.GetStringLength());
  // The id becomes part of a file name and of an address, so a malformed one is treated as if the
  // service had sent none.
  return ZELVoiceMessage::isClipId(id) ? id : "";
}

const char* uploadErrorOf(const HttpReply& reply) {
  // An accepted upload gets here only when its reply held no usable clip id.
  if (reply.ok) return "Máy chủ thoại trả về dữ liệu không hợp lệ.";
  if (reply.status == kForbidden) return "Tài khoản của bạn chưa được phép gửi tin thoại.";
  if (reply.status == kTooManyRequests) return "Bạn gửi tin thoại quá nhanh, thử lại sau ít phút.";
  if (reply.status == kNotFound) return "Máy chủ này không có tin thoại.";
  return "Không gửi được tin thoại, kiểm tra lại kết nối.";
}

// An empty error means success; a caller that passed no callback is simply not told.
void answer(const ZELVoiceMessage::PlayStarted& started, const std::string& error = "") {
  if (started) started(error.empty(), error);
}

}  // namespace

ZELVoiceMessage* ZELVoiceMessage::getInstance() { return &singleton<ZELVoiceMessage>(); }

ZELVoiceMessage::ZELVoiceMessage() : m_endpoint(settings().webAddress + "/voice") {
  loadPrefs();
  for (const char* folder : {kRecordFolder, kCacheFolder})
    app().files.makeFolder(app().files.writableFolder() + folder);
}

void ZELVoiceMessage::setEndpoint(const std::string& address) {
  // Drops trailing slashes, so "host/voice//" becomes "host/voice", because kClipsPath brings its
  // own leading slash.
  if (!address.empty()) m_endpoint = address.substr(0, address.find_last_not_of('/') + 1);
}

// ---- The player's choices

void ZELVoiceMessage::loadPrefs() {
  m_enabled = app().store.flag(kEnabledKey, true);
  m_muted.clear();
  // The list is stored as one text with a name on each line, the form that savePrefs writes.
  std::istringstream names(app().store.text(kMutedKey, ""));
  for (std::string name; std::getline(names, name);)
    if (!name.empty()) m_muted.insert(name);
}

void ZELVoiceMessage::savePrefs() const {
  std::string names;
  for (const std::string& name : m_muted) names += (names.empty() ? "" : "\n") + name;
  app().store.setFlag(kEnabledKey, m_enabled);
  app().store.setText(kMutedKey, names);
  app().store.flush();
}

void ZELVoiceMessage::setEnabled(bool enabled) {
  m_enabled = enabled;
  if (!enabled) stopPlaying();
  savePrefs();
}

bool ZELVoiceMessage::isMuted(const std::string& name) const {
  // The player's own name never counts as muted, even if the stored list holds it.
  return name != ownName() && m_muted.contains(name);
}

void ZELVoiceMessage::setMuted(const std::string& name, bool muted) {
  // Only muting the own name is refused; erasing it from the list stays possible.
  if (name.empty() || (muted && name == ownName())) return;
  if (muted) {
    m_muted.insert(name);
  } else {
    m_muted.erase(name);
  }
  savePrefs();
}

// ---- Sending

bool ZELVoiceMessage::isChannelAllowed(uint32_t channel) {
  return std::ranges::count(kChannels, channel) > 0;
}

// Written out by hand, not built from kChannels.
std::string ZELVoiceMessage::allowedChannelText() { return "Thế giới, Quốc gia, Bang hội, Gia tộc, Tổ đội"; }

std::string ZELVoiceMessage::checkCanSend(uint32_t channel) const {
  if (!isChannelAllowed(channel))
    return "Kênh này không dùng được tin thoại. Chỉ có: " + allowedChannelText() + ".";
  const int level = ownLevel();
  if (level <= 0) return "Chưa lấy được thông tin nhân vật, thử lại sau giây lát.";
  if (level < kMinLevel)
    return textf("Cấp %d trở lên mới dùng được tin thoại (bạn đang cấp %d).", kMinLevel, level);
  const int64_t now = app().clock.steadyMs();
  // The wait is rounded up, so the player is never told to wait 0 seconds: with 9500 ms left,
  // (9500 + 999) / 1000 gives 10.
  if (const int64_t waitMs = m_sendTimesMs.empty() ? 0 : m_sendTimesMs.back() + kCooldownMs - now; waitMs > 0)
    return textf("Chờ %d giây nữa mới gửi được tin thoại tiếp theo.",
                 static_cast<int>((waitMs + 999) / 1000));
  // Counts by age instead of taking the size, since old times are removed only at the next
  // noteSent. Sends at 0, 10, 20, 30 and 40 s block another one until 60 s, when the first drops
  // out.
  if (std::ranges::count_if(m_sendTimesMs, [now](int64_t time) { return now - time < kMinuteMs; }) >=
      kMaxSendsPerMinute)
    return textf("Bạn đã gửi %d tin thoại trong một phút. Nghỉ một lát nhé.", kMaxSendsPerMinute);
  return "";
}

void ZELVoiceMessage::noteSent() {
  const int64_t now = app().clock.steadyMs();
  // Appending keeps the times in order, and checkCanSend relies on the last one being the latest.
  m_sendTimesMs.push_back(now);
  std::erase_if(m_sendTimesMs, [now](int64_t time) { return now - time >= kMinuteMs; });
}

std::string ZELVoiceMessage::newRecordPath() {
  return app().files.writableFolder() + kRecordFolder +
         textf("rec_%lld.m4a", static_cast<long long>(app().clock.steadyMs()));
}

void ZELVoiceMessage::fillCommonHeaders(std::vector<std::string>& headers, uint32_t channel) const {
  headers.emplace_back("Content-Type: application/octet-stream");
  headers.push_back("X-Player: " + percentEncoded(ownName()));
  headers.push_back("X-Chan: " + std::to_string(channel));
  if (!m_authToken.empty()) headers.push_back("X-Auth: " + m_authToken);
  headers.push_back("X-Level: " + std::to_string(ownLevel()));
}

// The limits of checkCanSend are not applied here, so a caller has to ask first. `done` runs
// before this returns if the file is missing, empty or too large, and otherwise when the reply
// arrives.
void ZELVoiceMessage::upload(const std::string& path, int seconds, uint32_t channel, UploadDone done) {
  if (!app().files.exists(path)) return done(false, "", "Không tìm thấy đoạn ghi âm.");
  HttpRequest request{.url = m_endpoint + kClipsPath,
                      .method = "POST",
                      .tag = "voice_upload",
                      .body = app().files.read(path).value_or(std::vector<uint8_t>())};
  // A file that cannot be read yields an empty body and so ends here too.
  if (request.body.empty() || request.body.size() > kMaxClipBytes) {
    app().files.remove(path);
    return done(false, "", request.body.empty() ? "Đoạn ghi âm bị rỗng." : "Đoạn ghi âm quá lớn.");
  }
  fillCommonHeaders(request.headers, channel);
  request.headers.push_back("X-Sec: " + std::to_string(seconds));
  // The path and the callback are captured by value because the request outlives this call.
  app().http.send(std::move(request), [path, seconds, done = std::move(done)](const HttpReply& reply) {
    getInstance()->finishUpload(reply, path, seconds, done);
  });
}

void ZELVoiceMessage::finishUpload(const HttpReply& reply, const std::string& path, int seconds,
                                   const UploadDone& done) {
  // A failed request and a reply without a valid id both leave this empty, and no token is made
  // for either.
  const std::string id = reply.ok ? clipIdIn(textOf(reply.body)) : "";
  if (id.empty()) {
    app().files.remove(path);
    return done(false, "", uploadErrorOf(reply));
  }
  // Only accepted uploads count, so a failed one starts no cooldown and can be repeated at once.
  noteSent();
  markHeard(id);
  // Under its cache name the recording is found by play, which saves the sender a download of the
  // own clip. If the move fails the upload still counts, and play would fetch the clip like any
  // other.
  if (app().files.rename(path, cachePathFor(id))) {
    trimCache(id);
  } else {
    app().files.remove(path);
  }
  done(true, makeToken(id, seconds), "");
}

void ZELVoiceMessage::report(const std::string& id, const std::string& sender) {
  if (!isClipId(id)) return;
  if (id == m_playingId) stopPlaying();
  HttpRequest request{
      .url = m_endpoint + kClipsPath + "/" + id + "/report", .method = "POST", .tag = "voice_report"};
  // A report belongs to no chat channel, so the channel header carries 0.
  fillCommonHeaders(request.headers, 0);
  request.headers.push_back("X-Target: " + percentEncoded(sender));
  app().http.send(std::move(request), [](const HttpReply&) {});
}

// ---- Playing

void ZELVoiceMessage::play(const std::string& id, PlayStarted started, int seconds) {
  if (!isClipId(id)) return;
  // Has to be read before stopPlaying, which clears m_playingId.
  const bool wasPlaying = id == m_playingId;
  stopPlaying();
  // Each call takes a new number, even one that only stops a clip. If A is requested as 1 and B as
  // 2, the reply for A finds 1 != 2 and stays silent.
  const unsigned number = ++m_playRequests;
  if (wasPlaying) return answer(started);
  if (const std::string path = cachePathFor(id); app().files.exists(path))
    return playFile(path, id, started, seconds);
  app().http.send({.url = m_endpoint + kClipsPath + "/" + id, .tag = "voice_fetch"},
                  [id, number, seconds, started = std::move(started)](const HttpReply& reply) {
                    ZELVoiceMessage& self = *getInstance();
                    self.finishDownload(reply, id, number == self.m_playRequests, started, seconds);
                  });
}

void ZELVoiceMessage::finishDownload(const HttpReply& reply, const std::string& id, bool stillWanted,
                                     const PlayStarted& started, int seconds) {
  // An empty or oversized reply must not reach the cache, where play would take it for the clip
  // from then on.
  const bool arrived = reply.ok && !reply.body.empty() && reply.body.size() <= kMaxClipBytes;
  // Written before the check for stillWanted, so that an overtaken download is not wasted.
  const bool cached = arrived && app().files.write(cachePathFor(id), reply.body);
  if (!stillWanted) return;  // no trimming either: that could delete the clip that is playing
  if (cached) {
    trimCache(id);
    return playFile(cachePathFor(id), id, started, seconds);
  }
  // The clip came but could not be written; the cases below are those where no usable clip came.
  if (arrived) return answer(started, "Không ghi được tệp tạm.");
  const bool expired = reply.status == kNoAnswer || reply.status == kNotFound || reply.status == kGone;
  answer(started, expired ? "Tin thoại đã hết hạn." : "Không tải được tin thoại.");
}

// `id` must not be empty: isPlaying goes by it, and stopPlaying would do nothing for a clip
// without one.
void ZELVoiceMessage::playFile(const std::string& path, const std::string& id, const PlayStarted& started,
                               int seconds) {
  stopPlaying();
  // The volume option is a percentage, so 80 is passed as 0.8.
  m_playingAudioId = app().audio.play(path, false, static_cast<float>(option::kVoiceVolume.get()) / 100);
  if (m_playingAudioId < 0) return answer(started, "Không phát được tin thoại.");
  m_playingId = id;
  updateMusic();
  markHeard(id);
  app().audio.whenFinished(m_playingAudioId, [] { getInstance()->stopPlaying(); });
  constexpr int kRounding = 1;  // the announced length is in whole seconds
  // A second way to end, besides the end of the file: 12 announced seconds stop the clip after 13,
  // and 45 are cut to 30 and stop it after 31.
  m_tasks.after(static_cast<float>(std::min(seconds, kMaxSeconds) + kRounding), "end",
                [this] { stopPlaying(); });
  answer(started);
}

void ZELVoiceMessage::stopPlaying() {
  if (!isPlaying()) return;
  app().audio.stop(std::exchange(m_playingAudioId, -1));
  m_playingId.clear();
  // Without this the timer of the stopped clip would cut off the next one.
  m_tasks.cancel("end");
  updateMusic();
}

void ZELVoiceMessage::setRecording(bool on) {
  m_recording = on;
  updateMusic();
}

// Weighs both reasons for silence together, so a clip that ends during a recording does not bring
// the music back.
void ZELVoiceMessage::updateMusic() const {
  ZELSoundManager::getInstance()->setMusicDucked(m_recording || isPlaying());
}

std::string ZELVoiceMessage::cachePathFor(const std::string& id) {
  return isClipId(id) ? app().files.writableFolder() + kCacheFolder + id + std::string(kExtension) : "";
}

void ZELVoiceMessage::trimCache(const std::string& keptId) {
  const std::string folder = app().files.writableFolder() + kCacheFolder, kept = cachePathFor(keptId);
  std::vector<std::string> names = app().files.list(folder);
  // Other files in the folder are neither counted nor deleted.
  std::erase_if(names,
                [](const std::string& name) { return name == kExtension || !name.ends_with(kExtension); });
  size_t count = names.size();
  // Deletes in the order of the listing until 60 clips are left, so 63 clips lose three. A file
  // that cannot be removed does not lower the count, and the next one goes instead.
  for (const std::string& name : names)
    if (count > kMaxCachedClips && folder + name != kept && app().files.remove(folder + name)) --count;
}
