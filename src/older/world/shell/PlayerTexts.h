#pragma once
// Texts that the world shows to the player.
#include <string>

#include "core/text/Format.h"

struct KUiPlayerItem;

// Where and how a text is shown. Kinds: 1 shops and trade, 2 death, 3 teams, 4 friends, 6 guilds. The numbers
// of questions are those of `KuiTalkDialog1::Kind`.
struct MessageStyle {
  static constexpr int kAnswered = 148;  // `parameter`: the text has buttons that accept or refuse
  int kind = 0, subKind = 0, third = 0, parameter = 0;
};

// The text of a key. "" for a missing key. With values: what its places ("%s", "%d") stand for.
std::string coreText(const std::string& key);
std::string coreTextOf(const char* key, FormatValues);
template <class... A>
  requires(sizeof...(A) > 0)
std::string coreText(const char* key, const A&... values) {
  const FormatValue all[] = {FormatValue(values)..., FormatValue()};
  return coreTextOf(key, {all, sizeof...(A)});
}

// What is told when an item fits nowhere. Of a large one, the free cells may not lie together.
std::string noRoomText(const std::string& ofOneCell, int width, int height);

// A box that a touch closes. It lies above those that are open, or replaces them.
void showBox(const std::string& text, const std::string& title = "");
void replaceBox(const std::string& text, const std::string& title = "");

// A line among the messages. `asker`: who waits for the answer.
void tellPlayer(std::string text, MessageStyle = {}, const KUiPlayerItem* asker = nullptr);
void tellExperience(std::string text);  // beside the experience bar

std::string encodedText(std::string text);  // without "<color=…>", and with line breaks for "<enter>"
