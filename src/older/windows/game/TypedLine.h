#pragma once
// What the player types into the chat line: to whom it goes and what is sent.
#include <string>
#include <string_view>

struct KItemLink_Bak;

struct TypedLine {
  enum To { Current, Channel, Player };  // the current channel, "&name: text", "/name: text"
  To to = Current;
  std::string name;  // of the channel or the player
  std::string text;
  bool isAddressed = false;  // ": " follows the name, which may be all that is typed so far
};
TypedLine readTypedLine(std::string_view typed);

// Nothing calls this. From the first mark on, all is replaced. An empty mark stands for the whole text.
std::string replaceMessage(const std::string& text, const std::string& mark, const std::string& replacement);

constexpr size_t kMostSent = 255;  // bytes; the length travels in one of them

// Without control codes and color tags, which are the server's. The first "<…>" becomes the linked item if
// there is one. Empty if that is too long.
std::string textToSend(std::string_view typed, const KItemLink_Bak&, std::string_view ending = "");
