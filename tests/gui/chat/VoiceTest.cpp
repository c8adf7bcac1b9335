/*
 * Follows voice messages from the press on the voice bar to the clip that a listener hears.
 * Lifting the finger uploads the recording, the id in the reply goes out as a chat line such as
 * [v:a1:2], and receiving such a line downloads the clip, caches it and plays it. HTTP requests
 * stay open until a test answers them, so replies can come late, out of order or as failures.
 * Recording, sending limits, cache and playback all hang on the one ZELVoiceMessage instance, and
 * the music stays ducked while either a recording or a clip needs quiet.
 */
#include <thread>

#include "ChatTest.h"
#include "engine/backend/sound/Microphone.h"
#include "engine/scene/Touches.h"
#include "engine/widget/Finder.h"
#include "gui/chat/ZELVoiceMessage.h"
#include "gui/chat/ZELVoiceRecorder.h"
#include "model/PlayerOptions.h"
#include "render/sound/ZELSoundManager.h"
#include "scene/entities/ZELMainPlayer.h"
#include "tests/engine/system/ToneMicrophone.h"

namespace {

using engine::bytesOf;

// Status 0 plays the part of a connection that gave no answer at all.
HttpReply replyOf(int status, std::string_view body = "") {
  return {.ok = status == 200, .status = status, .body = {body.begin(), body.end()}};
}

class Voice : public ChatTest {
 protected:
  // The endpoint ends in two slashes on purpose: the request URLs below must come out with neither
  // doubled. The faked startRecord writes a small file at once, so that there is something to
  // upload or to delete. Requests made before this point are left out of requestCount().
  Voice() {
    voice().setEndpoint("https://host/voice//");
    app().device.provide("hasRecordPermission", [](const std::string&) { return true; });
    app().device.provide("startRecord",
                         [](const std::string& path) { return app().files.write(path, bytesOf("clip")); });
    app().device.provide("stopRecord", [](const std::string&) { return true; });
    m_earlierRequests = test.requests.size();
  }

  static ZELVoiceMessage& voice() { return *ZELVoiceMessage::getInstance(); }
  // Looks only at recordings waiting to be sent; downloaded clips lie in a folder of their own,
  // voicecache.
  static bool hasRecordings() { return !app().files.list(app().files.writableFolder() + "voice").empty(); }
  static bool isMusicDucked() { return ZELSoundManager::getInstance()->currentMusicTargetVolume() == 0; }
  size_t requestCount() const { return test.requests.size() - m_earlierRequests; }
  // Counts back from the newest request, so skipped = 1 answers the one before it. More than that
  // many requests must exist, or the unsigned index wraps around.
  void answerLast(const HttpReply& reply, size_t skipped = 0) {
    test.answer(test.requests.size() - 1 - skipped, reply);
    test.frame();
  }
  std::vector<std::string> playingClips() const {
    std::vector<std::string> paths;
    for (const engine::Sound& sound : test.sounds)
      if (sound.playing && sound.path.ends_with(".m4a")) paths.push_back(sound.path);
    return paths;
  }
  // An eighth of a second has an exact float value, so the frames add up to whole seconds without
  // rounding errors.
  void wait(int seconds) {
    for (int i = 0; i < seconds * 8; ++i) test.frame(0.125f);
  }
  // Leaves the finger down: the caller ends the recording with lift(), or drags from the returned
  // point first.
  Vec2 holdBar(uint32_t tab = ChatType::World) {
    open(tab);
    if (!sees("voiceBar")) tap("voiceToggle");
    const Vec2 point = engine::centerOf(*find("voiceBar"));
    test.press(point);
    return point;
  }

 private:
  size_t m_earlierRequests;
};

TEST_F(Voice, AToneFromTheMicrophoneIsThatToneForTheListener) {
  engine::recordTone(app().files.writableFolder() + "input.raw");
  engine::provideMicrophone(app().device);
  voice().setAuthToken("s3cret");

  testing::internal::CaptureStderr();
  holdBar();
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  // Without a running recording the loop below would never end, so it is entered only if the
  // screen shows one.
  const bool records = sees("Đang ghi");
  // The microphone delivers in real time while test.frame() only advances the game's clock, hence
  // the real sleep. Twenty loud readings make sure that the tone has arrived.
  for (int loud = 0; records && loud < 20; std::this_thread::sleep_for(std::chrono::milliseconds(5)))
    loud += ZELVoiceRecorder::getInstance()->currentAmplitude() > 11000;
  wait(1);
  test.lift();
  // No ASSERT may leave the test before the captured stderr is fetched, as the capture would stay
  // on. A missing upload therefore becomes an empty request, which fails at the URL check.
  const HttpRequest upload = requestCount() == 1 ? test.requests.back() : HttpRequest();
  if (requestCount() == 1) answerLast(replyOf(200, R"({"id":"a1"})"));
  EXPECT_EQ(testing::internal::GetCapturedStderr().find("s3cret"), std::string::npos);
  ASSERT_EQ(upload.url, "https://host/voice/v1/voice");
  EXPECT_EQ(upload.headers, (std::vector<std::string>{"Content-Type: application/octet-stream",
                                                      "X-Player: L%E1%BA%A1cH%C3%A0", "X-Chan: 26",
                                                      "X-Auth: s3cret", "X-Level: 80", "X-Sec: 2"}));
  EXPECT_EQ(allSent<ChatRequest>().at(0).text.text(), "[v:a1:2]");
  EXPECT_FALSE(hasRecordings());

  receive(ChatType::World, "An", "[v:b2:2]");
  EXPECT_EQ(test.requests.back().url, "https://host/voice/v1/voice/b2");
  // The listener is given the very bytes that were uploaded, so the pitch is checked across the
  // whole way.
  answerLast(replyOf(200, textOf(upload.body)));
  ASSERT_EQ(playingClips().size(), 1u);
  EXPECT_NEAR(engine::pitchOf(bytesOf(app().files.readText(playingClips()[0]))), engine::kTonePitch, 8);
}

TEST_F(Voice, LimitsWhoSendsAndHowOften) {
  EXPECT_TRUE(voice().checkCanSend(2).starts_with("Kênh này không dùng được"));
  // Sends must lie 10 seconds apart, and the remaining time is rounded up: 9.5 seconds read as 10,
  // 0.25 as 1.
  voice().noteSent();
  test.frame(0.5f);
  EXPECT_EQ(voice().checkCanSend(26), "Chờ 10 giây nữa mới gửi được tin thoại tiếp theo.");
  test.frame(9.25f);
  EXPECT_TRUE(voice().checkCanSend(26).starts_with("Chờ 1 giây"));
  test.frame(0.25f);
  // With the first one at 0, the sends fall at 0, 10, 20, 30 and 40 seconds, and the loop ends at
  // 50. At 59.75 all five still lie within a minute; at 60 the first no longer counts.
  for (int i = 0; i < 4; ++i) {
    EXPECT_EQ(voice().checkCanSend(26), "");
    voice().noteSent();
    wait(10);
  }
  test.frame(9.75f);
  EXPECT_TRUE(voice().checkCanSend(26).starts_with("Bạn đã gửi 5 tin thoại"));
  test.frame(0.25f);
  EXPECT_EQ(voice().checkCanSend(26), "");
  player().setLevel(49);
  EXPECT_EQ(voice().checkCanSend(26), "Cấp 50 trở lên mới dùng được tin thoại (bạn đang cấp 49).");
}

TEST_F(Voice, AFailedUploadSaysWhyAndLeavesNoFile) {
  const std::pair<HttpReply, const char*> cases[] = {{replyOf(200, R"({"id":123})"), "không hợp lệ"},
                                                     {replyOf(403), "chưa được phép"},
                                                     {replyOf(200, R"({"id":"../../x"})"), "không hợp lệ"},
                                                     {replyOf(429), "quá nhanh"},
                                                     {replyOf(200, "[]"), "không hợp lệ"},
                                                     {replyOf(0), "kiểm tra lại kết nối"}};
  // The next recording starts right away, so a failed upload must not count as a send, or the 10
  // second gap would block it.
  for (const auto& [reply, toast] : cases) {
    holdBar();
    wait(2);
    test.lift();
    EXPECT_TRUE(sees("Đang gửi..."));
    EXPECT_TRUE(isMusicDucked());
    answerLast(reply);
    EXPECT_FALSE(isMusicDucked());
    EXPECT_TRUE(sees(toast)) << toast;
    EXPECT_TRUE(sees("Giữ để nói"));
    EXPECT_FALSE(hasRecordings());
  }
  EXPECT_TRUE(allSent<ChatRequest>().empty());
}

TEST_F(Voice, RefusesEmptyAndHugeRecordingsWithoutARequest) {
  // 204801 is one byte more than 200 * 1024. The error is read without a frame in between, so the
  // callback has to run inside upload().
  for (const auto& [bytes, expected] :
       {std::pair{0, "Đoạn ghi âm bị rỗng."}, {204801, "Đoạn ghi âm quá lớn."}}) {
    const std::string path = ZELVoiceMessage::newRecordPath();
    app().files.write(path, std::vector<uint8_t>(bytes));
    std::string error;
    voice().upload(path, 1, 26, [&](bool, const std::string&, const std::string& text) { error = text; });
    EXPECT_EQ(error, expected);
    EXPECT_FALSE(hasRecordings());
  }
  EXPECT_EQ(requestCount(), 0u);
}

TEST_F(Voice, DiscardsShortAndCancelledRecordings) {
  holdBar(ChatType::All);
  test.lift();
  EXPECT_TRUE(sees("Kênh này không dùng được"));
  holdBar();
  test.run(0.6f);
  test.lift();
  EXPECT_TRUE(sees("Giữ lâu hơn"));
  EXPECT_FALSE(hasRecordings());
  // 31 seconds go past the automatic end at 30, which must not upload a recording whose finger is
  // on cancel.
  for (const int seconds : {2, 31}) {
    test.drag(holdBar() + Vec2{0, 61});
    EXPECT_TRUE(sees("Thả ra để HUỶ"));
    wait(seconds);
    test.lift();
    EXPECT_FALSE(hasRecordings());
  }
  EXPECT_EQ(requestCount(), 0u);
}

TEST_F(Voice, AClipGoesWhereItWasBegunAndNowhereIfTheWindowIsLeft) {
  holdBar(ChatType::Team);
  wait(2);
  chat().switchTab(2);  // with another finger
  test.lift();
  ASSERT_EQ(requestCount(), 1u);
  answerLast(replyOf(200, R"({"id":"abc"})"));
  ASSERT_EQ(allSent<ChatRequest>().size(), 1u);
  EXPECT_EQ(+allSent<ChatRequest>()[0].type, ChatType::Team);

  // Lets the gap after the first send pass, or the second recording would be refused for that
  // reason alone.
  wait(10);
  holdBar();
  wait(2);
  app().touches.cancelAll();
  test.lift();
  EXPECT_EQ(requestCount(), 1u);
  EXPECT_FALSE(hasRecordings());
}

TEST_F(Voice, ClipsFollowTheSoundSettings) {
  playerOptions()._openSound = false;
  receive(ChatType::World, "An", "[v:abc:3]");
  EXPECT_EQ(requestCount(), 0u);
  playerOptions()._openSound = true;
  option::kVoiceVolume.set(0);
  receive(ChatType::World, "An", "[v:abc:3]");
  EXPECT_EQ(requestCount(), 0u) << "it would only silence the music";
  option::kVoiceVolume.set(30);
  receive(ChatType::World, "An", "[v:abc:3]");
  answerLast(replyOf(200, "x"));
  ASSERT_EQ(playingClips().size(), 1u);
  EXPECT_FLOAT_EQ(test.sounds.back().volume, 0.3f);
}

TEST_F(Voice, EndsARecordingAfter30Seconds) {
  holdBar();
  wait(26);
  EXPECT_TRUE(sees("Còn 4 giây..."));
  wait(5);
  ASSERT_EQ(requestCount(), 1u);
  EXPECT_EQ(test.requests.back().headers.back(), "X-Sec: 30");
}

TEST_F(Voice, PlaysOnlyTheLastClipAskedForAndStopsOnASecondTap) {
  voice().play("first");
  voice().play("second");
  answerLast(replyOf(200, "2"));
  // Answers the older request for "first" after "second" has begun: the late clip is cached but
  // not played. That is why playing it below needs no third request.
  answerLast(replyOf(200, "1"), 1);
  EXPECT_EQ(playingClips(), std::vector{voice().cachePathFor("second")});
  voice().play("first");
  EXPECT_EQ(playingClips(), std::vector{voice().cachePathFor("first")});
  EXPECT_TRUE(isMusicDucked());
  voice().play("first");
  EXPECT_TRUE(playingClips().empty());
  EXPECT_FALSE(isMusicDucked());
  voice().play("first");
  test.finish(test.sounds.size() - 1);
  test.frame();
  EXPECT_FALSE(isMusicDucked());
  EXPECT_EQ(requestCount(), 2u);
}

TEST_F(Voice, AClipEndsAfterTheAnnouncedSeconds) {
  receive(ChatType::World, "An", "[v:short:3]");
  answerLast(replyOf(200, "x"));
  // The fake sound does not end by itself, so the clock must stop it, a little after the announced
  // 3 seconds. A clip played without a length gets the limit of 30.
  wait(3);
  EXPECT_EQ(playingClips().size(), 1u);
  wait(2);
  EXPECT_TRUE(playingClips().empty());
  EXPECT_FALSE(isMusicDucked());
  voice().play("other");
  answerLast(replyOf(200, "x"));
  wait(29);
  EXPECT_EQ(playingClips().size(), 1u);
  wait(3);
  EXPECT_TRUE(playingClips().empty()) << "no clip is longer than 30 seconds";
  voice().play("huge");
  answerLast(replyOf(200, std::string(204'801, 'x')));
  EXPECT_TRUE(playingClips().empty());
}

TEST_F(Voice, TheMusicWaitsForBothTheClipAndTheRecording) {
  voice().play("a");
  answerLast(replyOf(200, "1"));
  const size_t clip = test.sounds.size() - 1;
  holdBar();
  test.finish(clip);
  test.frame();
  EXPECT_TRUE(isMusicDucked()) << "it would be recorded";
  wait(2);
  test.lift();
  voice().play("a");
  // "a" comes from the cache, so the last request is still the upload, and it is this that fails
  // while the clip plays.
  answerLast(replyOf(403));
  EXPECT_TRUE(isMusicDucked()) << "the clip still plays";
  voice().stopPlaying();
  EXPECT_FALSE(isMusicDucked());
}

TEST_F(Voice, SaysWhyAClipCannotBeHeard) {
  // An empty body counts as a failure even with status 200. The same id is requested anew each
  // time, so no failure may be cached.
  for (const auto& [status, expected] : {std::pair{0, "Tin thoại đã hết hạn."},
                                         {410, "Tin thoại đã hết hạn."},
                                         {500, "Không tải được tin thoại."},
                                         {200, "Không tải được tin thoại."}}) {
    std::string error;
    voice().play("a1", [&](bool, const std::string& text) { error = text; });
    answerLast(replyOf(status));
    EXPECT_EQ(error, expected) << status;
  }
}

TEST_F(Voice, TheCacheKeeps60ClipsAndTheNewOne) {
  // The new clip makes 66, so six must go. It has to survive even though its name sorts before the
  // others.
  for (int i = 0; i < 65; ++i) app().files.write(voice().cachePathFor(textf("m%02d", i)), bytesOf("x"));
  voice().play("a");  // the first in the folder's order
  answerLast(replyOf(200, "x"));
  EXPECT_TRUE(app().files.exists(voice().cachePathFor("a")));
  EXPECT_EQ(app().files.list(app().files.writableFolder() + "voicecache").size(), 60u);
}

TEST_F(Voice, AnIdCannotLeaveTheCacheFolder) {
  for (const std::string id : {"../x", "a/b", "a\\b", "/etc/passwd", ""}) {
    EXPECT_EQ(voice().cachePathFor(id), "");
    voice().play(id);
    voice().report(id, "An");
    receive(ChatType::World, "An", "[v:" + id + ":3]");
  }
  EXPECT_EQ(requestCount(), 0u);
}

TEST_F(Voice, ReportingMutesTheSenderUntilUnblocked) {
  open();
  receive(ChatType::World, kOwnName, "[v:own:1]");
  EXPECT_FALSE(sees("⛔"));
  receive(ChatType::World, "An An", "[v:a1:3]");
  ASSERT_TRUE(tap("⛔"));
  ASSERT_TRUE(tap("Xác nhận"));
  EXPECT_EQ(test.requests.back().url, "https://host/voice/v1/voice/a1/report");
  EXPECT_EQ(test.requests.back().headers.back(), "X-Target: An%20An");
  // A fresh object knows the mute only if it was stored outside the shared instance.
  EXPECT_TRUE(ZELVoiceMessage().isMuted("An An")) << "also after a restart";

  const size_t before = requestCount();
  receive(ChatType::World, "An An", "[v:a2:3]");
  EXPECT_EQ(requestCount(), before);
  ASSERT_TRUE(tap("Đã chặn - bỏ chặn?"));
  ASSERT_TRUE(tap("Xác nhận"));
  EXPECT_FALSE(voice().isMuted("An An"));
}

TEST_F(Voice, SwitchedOffAClipIsPlainText) {
  voice().setEnabled(false);
  open();
  receive(ChatType::World, "An", "[v:a1:3]");
  EXPECT_TRUE(sees("[Tin thoại 3 giây]"));
  EXPECT_EQ(requestCount(), 0u);
}

}  // namespace
