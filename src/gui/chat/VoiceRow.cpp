// The row of a voice clip in the chat window: listen, report, or unblock its sender.
#include "core/text/OneLine.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/OwnName.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/chat/ZELVoiceMessage.h"
#include "gui/kit/NewestLast.h"

namespace {

constexpr float kControlsHeight = 26, kDotSpace = 26;

// The answer is the number that stands after a caption in the button list, so 1 is yes. Other
// answers change nothing.
void confirm(const std::string& question, std::function<void()> onYes) {
  const auto answer = [onYes = std::move(onYes)](int button) {
    if (button == 1) onYes();
  };
  ZELGameGuiManager::getInstance()->AddMessageBox(question, answer, "Xác nhận|1|Enter|Hủy bỏ|2|Esc");
}

// Reporting also mutes the sender. The strings are copied into the callback, as the box is
// answered after this function has returned.
void askToReport(const std::string& clipId, const std::string& sender) {
  confirm("Báo cáo tin thoại này cho GM và không nghe tin thoại của \"" + sender + "\" nữa?",
          [clipId, sender] {
            ZELVoiceMessage::getInstance()->report(clipId, sender);
            ZELVoiceMessage::getInstance()->setMuted(sender, true);
            ZELGameGuiManager::showToast("Đã gửi báo cáo và chặn tin thoại của người này.");
          });
}

void askToUnmute(const std::string& sender) {
  confirm("Bỏ chặn tin thoại của \"" + sender + "\"?", [sender] {
    ZELVoiceMessage::getInstance()->setMuted(sender, false);
    ZELGameGuiManager::showToast("Đã bỏ chặn. Các tin thoại sau sẽ nghe được.");
  });
}

// Plays the clip and shows a message if that fails.
void listenTo(const std::string& clipId, int seconds) {
  const auto told = [](bool ok, const std::string& error) {
    if (!ok) ZELGameGuiManager::showToast(error);
  };
  ZELVoiceMessage::getInstance()->play(clipId, told, seconds);
}

}  // namespace

bool ZELGuiChat::appendVoiceWidget(const ChatMessage& line, const std::string& clipId, int seconds) {
  const ZELVoiceMessage& voice = *ZELVoiceMessage::getInstance();
  const std::string& sender = line.senderName;
  // The row keeps the muted state it was built with: its caption, its dot and what a tap does all
  // follow this value until the row is built anew.
  const bool muted = voice.isMuted(sender), reportable = !muted && !sender.empty() && sender != ownName();

  RichText* const head = RichText::create();
  head->addText(getChannelPrefix(line.type) + (sender.empty() ? "" : oneLine(sender) + ": "),
                {.size = kRowFontSize, .color = line.color.rgb(), .outline = 1});
  // A short head keeps its natural width, which the one-row test below needs. A longer one is
  // limited to the row's width.
  if (head->size().width > rowWidth() - 12) head->setSize({rowWidth() - 12, 0});
  Label* const speaker = Label::create("🗣️", {.size = 17});
  Label* const listen = Label::create(
      muted ? "Đã chặn - bỏ chặn?" : textf("Nghe %d\"", seconds),
      {.size = 17, .color = muted ? Color3B{170, 170, 170} : Color3B{120, 190, 255}, .underline = true});
  Label* const report = reportable ? Label::create("⛔", {.size = 16}) : nullptr;
  auto* const dot = make<Shapes>();
  dot->disc({}, 4, Color4B::floats(1, 0.25f, 0.2f));
  dot->setName("unheard");
  const auto showDot = [dot, clipId, muted] {
    dot->setVisible(!muted && !ZELVoiceMessage::getInstance()->isHeard(clipId));
  };
  showDot();
  // Playing a clip doesn't tell the row, so the dot asks once a second whether the clip has been
  // heard.
  dot->tasks().every(1, "heard", [showDot](float) { showDot(); });

  const Size headSize = head->size();
  // Must match the placing below: 5 lies between speaker and caption, and 20 + 6 is the kDotSpace
  // before the report sign. The dot, 12 past the caption with radius 4, fits into that space.
  const float controlsWidth =
      speaker->size().width + 5 + listen->size().width + 20 + (report ? report->size().width + 6 : 0);
  // The 17 is 6 at the left, 5 between head and controls, and 6 at the right. In a row of 300, a
  // head of 150 with controls of 130 fits (297); a head of 160 doesn't (307), and the controls go
  // below it.
  const bool fitsOneRow = headSize.width + controlsWidth + 17 <= rowWidth();
  // For a head 24 high, one row takes max(24, 26) + 4 = 30, and two take 24 + 26 + 4 = 54.
  const float height =
      (fitsOneRow ? std::max(headSize.height, kControlsHeight) : headSize.height + kControlsHeight) + 4;
  Panel* const row = Panel::create({rowWidth(), height});
  const auto place = [row](Node* node, Vec2 at) { row->add(node, at)->setAnchor({0, 0.5f}); };
  place(head, {6, fitsOneRow ? height / 2 : height - headSize.height / 2 - 2});
  Vec2 pen = fitsOneRow ? Vec2{headSize.width + 11, height / 2} : Vec2{10, kControlsHeight / 2};
  place(speaker, pen);
  pen.x += speaker->size().width + 5;
  place(listen, pen);
  pen.x += listen->size().width;
  row->add(dot, pen + Vec2{12, 0});
  if (report) place(report, pen + Vec2{kDotSpace, 0});

  if (report) kit::whenTapped(*report, [=](const Touch&) { askToReport(clipId, sender); });
  for (Label* const key : {speaker, listen})
    kit::whenTapped(*key, [=](const Touch&) {
      if (muted) return askToUnmute(sender);
      listenTo(clipId, seconds);
    });
  m_list->append(row);
  return true;
}
