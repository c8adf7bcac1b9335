#pragma once
// The marks in texts of the older game: "<c=red>a run in that color<c>" and "(:07)", a small picture. Players
// write them too, so any bytes are legal, and no text is taken as a path or a format.
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/engine.h"

struct MarkupPiece {
  std::string text;     // as it stands in the text; or
  std::string picture;  // the picture's name
  engine::Color3B color;
  bool marked = false;  // the run stood between color marks
  bool operator==(const MarkupPiece&) const = default;
};

// What incomplete marks become.
struct MarkupRules {
  bool hidesOpenPicture = false;  // what follows "(:" without ")" is left out, not shown as text
  int openColor = 4;              // bytes that "<c=" without ">" hides
};
std::vector<MarkupPiece> parseMarkup(std::string_view text, engine::Color3B color, MarkupRules = {});

// A color by its name, in any case, or by its number. Cyan for anything else.
engine::Color3B namedColor(const std::string& name);

// The text of a label, which shows no colors and pictures.
std::string withoutMarks(std::string text);

// The sprite of "(:name)". In some data the name of its folder is damaged.
std::string emoticonSprite(const std::string& name);

struct MarkupStyle {
  engine::Color3B color = kWhite;
  float size = 0;  // 0: that of the interface
  bool outlined = true;
  bool moving = false;  // the small pictures move; else they show their last frame
  std::function<Node*(const MarkupPiece&)> link = {};  // makes the node of a marked run
  MarkupRules rules = {};
};
void AddMarkedText(RichText&, std::string_view text, const MarkupStyle& = {});

// A text with marks in a box of that size, in which its rows wrap.
RichText* CustomRichLabel(const std::string& text, const std::string& font, int size, Size box,
                          engine::Color3B color);

TextStyle olderText(engine::Color3B, float size = 0);  // the interface's letters, with a black outline
std::string MoneyDescType(int kind);                   // the word for a kind of money; "None" for others
