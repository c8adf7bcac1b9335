/*
 * Looks up texts by key in strCoreInfo, translates them and puts texts before the player. A line
 * among the messages passes through encodedText first and then travels to the client as a
 * notice::Text. Boxes go straight to ccMessageBox_new and skip that encoding.
 */
#include "older/world/shell/PlayerTexts.h"

#include "core/text/EncodedText.h"
#include "core/text/Translate.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/Records.h"

namespace {

constexpr int kTextBox = 1;

}  // namespace

std::string coreText(const std::string& key) {
  const auto found = strCoreInfo.find(key);
  return found == strCoreInfo.end() ? "" : translate(found->second.c_str());
}

std::string coreTextOf(const char* key, FormatValues values) {
  const auto found = strCoreInfo.find(key);
  if (found == strCoreInfo.end()) return {};
  char text[kTextBufferSize];
  // The values go in before the translation, so translate gets the finished sentence, not the
  // pattern.
  formatText(text, found->second.c_str(), values);
  return translate(text);
}

std::string noRoomText(const std::string& ofOneCell, int width, int height) {
  // An item of 1 x 1 keeps the caller's text; one of 2 x 3 is told with both numbers.
  return width > 1 || height > 1 ? textf("Món này cần %d x %d ô liền nhau.", width, height) : ofOneCell;
}

void showBox(const std::string& text, const std::string& title) {
  ccMessageBox_new(text.c_str(), title.c_str(), false, kTextBox);
}
void replaceBox(const std::string& text, const std::string& title) {
  ccMessageBox_new(text.c_str(), title.c_str(), true, kTextBox);
}

std::string encodedText(std::string text) {
  constexpr std::string_view kBreak = "<enter>";
  // The search goes on at the new line break, which can't begin another match.
  for (size_t at = 0; (at = text.find(kBreak, at)) != std::string::npos;)
    text.replace(at, kBreak.size(), "\n");
  // The text is encoded in its own buffer, and the returned length becomes its size.
  text.resize(static_cast<size_t>(TEncodeText(text.data(), static_cast<int>(text.size()))));
  return text;
}

void tellPlayer(std::string text, MessageStyle style, const KUiPlayerItem* asker) {
  KSystemMessage message;
  message.text = encodedText(std::move(text));
  // Each number is cut to a byte; kAnswered, 148, fits.
  message.kind = static_cast<uint8_t>(style.kind);
  message.subKind = static_cast<uint8_t>(style.subKind);
  message.third = static_cast<uint8_t>(style.third);
  message.hasParameter = static_cast<uint8_t>(style.parameter);
  notify(notice::Text{.message = message, .asker = asker ? std::optional(*asker) : std::nullopt});
}

void tellExperience(std::string text) {
  KSystemMessage message;
  message.text = encodedText(std::move(text));
  notify(notice::Text{.message = message, .isExperience = true});
}
