// The bar that the player holds to record a voice clip. It takes the place of the text input.
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/chat/ZELVoiceMessage.h"
#include "gui/chat/ZELVoiceRecorder.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/Widgets.h"

namespace {

constexpr char kIdleText[] = "Giữ để nói", kRecordingText[] = "Đang ghi... vuốt lên để huỷ",
               kCancelText[] = "Thả ra để HUỶ";
constexpr char kTickTask[] = "voice_tick";
constexpr Color3B kCancelColor{255, 120, 110};
constexpr float kCancelDistance = 60;
constexpr int kMaxSeconds = ZELVoiceMessage::kMaxSeconds, kCountdownFrom = 25, kShortestMs = 1000;

// The part of the longest clip that is recorded so far, from 0 to 1. The cap keeps the fill inside
// the bar if the clock runs slightly past the limit.
float recordedShare() {
  return std::min(ZELVoiceRecorder::getInstance()->elapsedSeconds() / kMaxSeconds, 1.f);
}

}  // namespace

// Takes its size and place from m_input, so buildInputBar() must have run.
void ZELGuiChat::buildVoiceBar() {
  m_voiceToggle = add(Button::create(), {22, 28}, 2);
  m_voiceToggle->setName("voiceToggle");
  m_voiceToggle->whenClicked(kit::oncePerDoubleClick([this] {
    toggleVoiceMode();
    startTyping();
  }));
  applyVoiceToggleIcon();

  m_voiceBar = add(Panel::create(m_input->size()), m_input->position(), 3);
  m_voiceBar->setName("voiceBar");
  m_voiceBar->setFill({70, 50, 25, 220});
  m_voiceBar->setVisible(false);
  m_voiceBar->listen({.began =
                          [this](const Touch& touch) {
                            // A second finger can't start another clip. The touch is kept even if
                            // startVoiceRecord() refuses; moving and releasing then do nothing,
                            // because both handlers check m_recording.
                            if (m_recording || !m_voiceBar->covers(touch.at)) return false;
                            startVoiceRecord();
                            return true;
                          },
                      .moved = [this](const Touch& touch) { armCancel(touch); },
                      .ended = [this](const Touch&) { finishVoiceRecord(m_cancelArmed); },
                      .cancelled = [this](const Touch&) { finishVoiceRecord(true); }});
  m_voiceFill = kit::addFill(*m_voiceBar, {0, 0, 0, 140}, {0, 0, 1, m_voiceBar->size().height});
  m_voiceLabel = kit::addTextArea(*m_voiceBar, "", {.size = 17}, kit::centerOf(*m_voiceBar),
                                  {m_voiceBar->size().width - 6, m_voiceBar->size().height});
  // Needs the label and the fill, and sets the fill's width back to 0.
  showVoiceBar(kIdleText);
}

void ZELGuiChat::applyVoiceToggleIcon() {
  m_voiceToggle->setPictures(m_voiceMode ? "UI/CommonUI/btn17_btn.png" : "UI/CommonUI/btn22_btn.png");
  // Fits the icon into 40 x 44 and keeps its proportions: 80 x 80 gives min(0.5, 0.55) = 0.5. A
  // picture without a size would mean a division by zero.
  if (const Size icon = m_voiceToggle->size(); icon.width > 0 && icon.height > 0)
    m_voiceToggle->setScale(std::min(40 / icon.width, 44 / icon.height));
}

void ZELGuiChat::toggleVoiceMode() {
  // Switching now would hide the bar under the finger that is recording.
  if (m_recording) return;
  m_voiceMode = !m_voiceMode;
  m_input->setVisible(!m_voiceMode);
  m_voiceBar->setVisible(m_voiceMode);
  applyVoiceToggleIcon();
  if (m_voiceMode) closePickers();
  showVoiceBar(kIdleText);
}

// `filled` is a share from 0 to 1. The warning colour depends on the text itself, so a caller that
// wants it must pass kCancelText unchanged.
void ZELGuiChat::showVoiceBar(const std::string& text, float filled) {
  m_voiceLabel->setText(text);
  m_voiceLabel->setColor(text == kCancelText ? kCancelColor : kCaptionColor);
  m_voiceFill->setSize({filled * m_voiceBar->size().width, m_voiceBar->size().height});
}

void ZELGuiChat::armCancel(const Touch& touch) {
  if (!m_recording) return;
  // Measured from where the touch began, not from the bar's edge: from y = 30, a finger at 95 arms
  // the cancel (65 > 60), and back at 80 it disarms it (50).
  const bool armed = touch.at.y - touch.start.y > kCancelDistance;
  // Redraws on a change alone; between changes the tick keeps the bar up to date.
  if (std::exchange(m_cancelArmed, armed) != armed)
    showVoiceBar(armed ? kCancelText : kRecordingText, recordedShare());
}

// Each check returns before any state has changed, so a refused start leaves nothing to undo.
// After a permission request the player has to hold the bar again.
void ZELGuiChat::startVoiceRecord() {
  if (m_recording) return;
  if (const std::string reason = ZELVoiceMessage::getInstance()->checkCanSend(currentChannel());
      !reason.empty())
    return ZELGameGuiManager::showToast(reason);
  if (!ZELVoiceRecorder::hasPermission()) {
    ZELVoiceRecorder::requestPermission();
    return ZELGameGuiManager::showToast("Hãy cho phép dùng micro rồi giữ lại nút Nói.");
  }
  if (!ZELVoiceRecorder::getInstance()->start(ZELVoiceMessage::newRecordPath()))
    return ZELGameGuiManager::showToast("Không mở được micro. Kiểm tra xem có ứng dụng nào đang dùng không.");
  m_recording = true;
  m_voiceChannel = currentChannel();  // another finger may choose another tab meanwhile
  m_cancelArmed = false;
  showVoiceBar(kRecordingText);
  ZELVoiceMessage::getInstance()->setRecording(true);
  tasks().every(0.1f, kTickTask, [this](float) { tickVoiceRecord(); });
}

void ZELGuiChat::tickVoiceRecord() {
  const auto seconds = static_cast<int>(ZELVoiceRecorder::getInstance()->elapsedSeconds());
  // At the limit the clip ends with the finger still down. The release that follows finds
  // m_recording false and does nothing. An armed cancel counts here too.
  if (seconds >= kMaxSeconds) return finishVoiceRecord(m_cancelArmed);
  // Whole seconds, rounded down: 24.9 still shows 24 recorded, and from 25 on the text shows what
  // is left until kMaxSeconds.
  const std::string progress = seconds < kCountdownFrom ? textf("Đang ghi %d\"  - vuốt lên để huỷ", seconds)
                                                        : textf("Còn %d giây...", kMaxSeconds - seconds);
  showVoiceBar(m_cancelArmed ? kCancelText : progress, recordedShare());
}

void ZELGuiChat::finishVoiceRecord(bool cancel) {
  // Release, a cancelled touch, the time limit and onExit() all lead here, and may do so for the
  // same clip. The exchange lets the first call through and makes the others harmless.
  if (!std::exchange(m_recording, false)) return;
  tasks().cancel(kTickTask);
  // The window may be gone, or record the next clip, by the time an upload ends.
  const WeakPtr<ZELGuiChat> self(this);
  // The common ending, run at once or when the upload is done. If the next clip is being recorded
  // by then, the recording flag stays set and the bar keeps that clip's text.
  const auto end = [self](const std::string& error) {
    ZELVoiceMessage::getInstance()->setRecording(self && self->m_recording);
    if (self && !self->m_recording) self->showVoiceBar(kIdleText);
    if (self && !error.empty()) ZELGameGuiManager::showToast(error);
  };
  ZELVoiceRecorder& recorder = *ZELVoiceRecorder::getInstance();
  if (cancel) {
    recorder.cancel();
    return end("");
  }
  const int lengthMs = recorder.stop();
  if (lengthMs < 0) return end("Không ghi được, thử lại nhé.");
  // A mere tap is not sent, and its file is removed.
  if (lengthMs < kShortestMs) {
    app().files.remove(recorder.path());
    return end("Giữ lâu hơn một chút để nói.");
  }
  showVoiceBar("Đang gửi...");
  scrollToBottom();
  // Copied for the callback, since the next recording overwrites m_voiceChannel.
  const uint32_t channel = m_voiceChannel;
  ZELVoiceMessage::getInstance()->upload(
      recorder.path(), std::min((lengthMs + 999) / 1000, kMaxSeconds), channel,
      [self, end, channel](bool ok, const std::string& token, const std::string& error) {
        end(error);
        // The token goes out as an ordinary chat line, and just if the window still exists: `self`
        // is tested before the call that sends.
        if (ok && self && !sendChatPacket(channel, token, "", {}))
          ZELGameGuiManager::showToast("Mất kết nối với máy chủ, tin thoại chưa được gửi.");
      });
}
