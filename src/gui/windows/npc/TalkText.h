#pragma once
// What an NPC's script may write into talk text and option labels.
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Plain text, or an item entry: <object id="5" group=1 OnClick="Function">text</object>
struct TalkPart {
  std::string text;
  bool isItem = false;
  int objectId = 0;
  std::string onClick;  // a function of the script; empty: the entry can't be tapped
  int group = -1;       // only one entry of a group is highlighted at a time
};

// Replaces "(GetName)" by the name, makes line breaks of paragraphs and removes all other tags. Empty texts
// are left out.
std::vector<TalkPart> parseTalk(std::string_view text, std::string_view playerName);

std::string withoutBracketGroups(std::string_view label);  // without "(…)" and "{…}"
