/*
 * Turns text with marks for colors and pictures into pieces, and pieces into rich text.
 * `parseMarkup` cuts the text at the pictures and leaves what is between them to `parseColors`,
 * which cuts it further at the colors. A piece holds either text or the name of a picture, so an
 * empty text marks a picture. `AddMarkedText` builds the visible nodes from the pieces, while
 * `withoutMarks` keeps just their text.
 */
#include "older/windows/kit/Markup.h"

#include "core/text/Strings.h"
#include "core/text/TextColor.h"
#include "core/text/Translate.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/LanguageText.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using engine::Color3B;

constexpr float kPictureSeconds = 0.2f;  // of each frame
constexpr uint32_t kCyan = 7;

// The order of `getColorIndex`. The numbers from 22 on are the same colors again, but with green at the end.
constexpr Color3B kColors[] = {
    {0, 0, 0},       {255, 255, 255}, {255, 0, 0},     {0, 255, 0},   {100, 100, 255}, {234, 189, 11},
    {255, 0, 255},   {0, 255, 255},   {246, 255, 117}, {0, 255, 120}, {78, 124, 255},  {255, 90, 0},
    {254, 207, 179}, {120, 120, 120}, {100, 100, 255}, {110, 110, 0}, {234, 189, 11},  {170, 30, 255},
    {0, 75, 0},      {0, 175, 0},     {249, 81, 0},    {255, 255, 0}};
constexpr uint32_t kCount = std::size(kColors), kGreen = 3;

// The second round leaves out green and puts it last: with 22 colors, 24 gives color 2, 25 skips
// to color 4, 42 gives color 21 and 43 is green. Anything higher is cyan.
Color3B colorOf(uint32_t number) {
  if (number < kCount) return kColors[number];
  if (number == 2 * kCount - 1) return kColors[kGreen];
  if (number > 2 * kCount - 1) return kColors[kCyan];
  number -= kCount;
  return kColors[number < kGreen ? number : number + 1];
}

void addRun(std::vector<MarkupPiece>& pieces, std::string_view text, Color3B color, bool marked = false) {
  if (!text.empty()) pieces.push_back({std::string(text), "", color, marked});
}

// A color ends at a picture at the latest.
void parseColors(std::vector<MarkupPiece>& pieces, std::string_view text, Color3B color, int openColor) {
  while (!text.empty()) {
    const size_t open = text.find("<c=");
    addRun(pieces, text.substr(0, open), color);
    if (open == text.npos) return;
    text.remove_prefix(open);
    const size_t nameEnd = text.find('>');
    if (nameEnd == text.npos) {
      // The mark has no end. `openColor` is how many of its bytes are dropped before the rest is
      // shown as text: with 3, its opening characters vanish and the begun name stays. The minimum
      // keeps the cut within the text.
      text.remove_prefix(std::min<size_t>(text.size(), static_cast<size_t>(openColor)));
      return addRun(pieces, text, color);
    }
    const Color3B own = namedColor(std::string(text.substr(3, nameEnd - 3)));
    text.remove_prefix(nameEnd + 1);
    // Colors don't nest: another opening mark before this end is shown as plain text.
    const size_t end = text.find("<c>");
    // Without a closing mark the color runs to the end of the text, but the piece isn't `marked`
    // and so can't become a link in `AddMarkedText`.
    addRun(pieces, text.substr(0, end), own, end != text.npos);
    if (end == text.npos) return;
    text.remove_prefix(end + 3);
  }
}

// Players write marks, too: what they say between ":(:(" and the next ")" is text, and no name may lead to
// another folder.
bool isPictureName(std::string_view name) {
  return name.find_first_of(" (/\\:") == name.npos && name.find("..") == name.npos;
}

// Where the next picture's mark begins, with or without its ")".
size_t findPicture(std::string_view text) {
  size_t open = text.find("(:");
  while (open != text.npos) {
    const size_t end = text.find(')', open);
    // In "(:a b)(:5)" the first name has a blank, so the search goes on and finds the second mark,
    // at 6. A mark without ")" is also returned, and `parseMarkup` decides what becomes of it.
    if (end == text.npos || isPictureName(text.substr(open + 2, end - open - 2))) break;
    open = text.find("(:", open + 2);
  }
  return open;
}

bool isNumber(std::string_view name) {
  return !name.empty() && name.find_first_not_of("0123456789") == name.npos;
}

Sprite* makePicture(const std::string& name, bool moving) {
  Animation* const frames = sprAnimation(emoticonSprite(name), kPictureSeconds);
  // Null tells `AddMarkedText` that there is no such picture and the mark may be a typed smiley.
  if (!frames) return nullptr;
  Sprite* const picture = Sprite::create(moving ? frames->frames().front() : frames->frames().back());
  if (moving) picture->play(frames);
  return picture;
}

}  // namespace

Color3B namedColor(const std::string& name) {
  if (name.empty()) return kColors[kCyan];
  const int found = getColorIndex(name);
  // A name that `getColorIndex` doesn't know is read as a number in the order of `kColors`.
  return colorOf(found >= 0 ? static_cast<uint32_t>(found) : g_Atoui(name.c_str()));
}

std::string emoticonSprite(const std::string& name) {
  std::string path;
  for (const char* const folder : {"表情", "����"}) {
    path = textf("\\spr\\ui3\\%s\\%s.spr", folder, name.c_str());
    // The first folder that has the sprite wins. If neither does, the path in the last one is
    // returned all the same, so the caller must still check whether it can be loaded.
    if (!sprFrame(path, 0).empty()) break;
  }
  return path;
}

std::vector<MarkupPiece> parseMarkup(std::string_view text, Color3B color, MarkupRules rules) {
  std::vector<MarkupPiece> pieces;
  while (!text.empty()) {
    const size_t open = findPicture(text);
    parseColors(pieces, text.substr(0, open), color, rules.openColor);
    if (open == text.npos) break;
    text.remove_prefix(open);
    const size_t end = text.find(')');
    if (end == text.npos) {
      // No ")" follows, so the mark and everything after it are either dropped or shown as text.
      if (!rules.hidesOpenPicture) parseColors(pieces, text, color, rules.openColor);
      break;
    }
    pieces.push_back({"", std::string(text.substr(2, end - 2)), color});
    text.remove_prefix(end + 1);
  }
  return pieces;
}

std::string withoutMarks(std::string text) {
  std::string plain;
  // Pictures have no text and vanish, and so do typed smileys here: "Hi (:D)" becomes "Hi ".
  for (const MarkupPiece& piece : parseMarkup(encodedText(std::move(text)), kWhite)) plain += piece.text;
  return plain;
}

TextStyle olderText(Color3B color, float size) {
  return {.size = size > 0 ? size : static_cast<float>(__FontSize),
          .color = color,
          .outline = 1,
          .font = _language_FontPath};
}

// Blanks with only marks between them are one. A player could fill a row with them, so that the next one
// seems to come from the game.
void AddMarkedText(RichText& rich, std::string_view text, const MarkupStyle& style) {
  bool afterBlank = false;
  for (MarkupPiece& piece : parseMarkup(text, style.color, style.rules)) {
    Sprite* const picture = piece.text.empty() ? makePicture(piece.picture, style.moving) : nullptr;
    // A number without a picture shows nothing, as it was surely meant as one; other names get
    // back the characters that the parser took away.
    if (piece.text.empty() && !picture && !isNumber(piece.picture))
      piece.text = "(:" + piece.picture + ")";  // a smiley, such as "(:D)"
    // After "a ", a piece "  b" is cut to "b". One of blanks alone becomes empty and leaves
    // `afterBlank` set, so the next piece is cut as well. Blanks within a piece stay as they are.
    if (afterBlank) piece.text.erase(0, piece.text.find_first_not_of(' '));
    if (!piece.text.empty()) {
      afterBlank = piece.text.ends_with(' ');
      // The maker of links may return null, and the piece is then added as ordinary text.
      Node* const link = piece.marked && style.link ? style.link(piece) : nullptr;
      if (link) {
        rich.addNode(link);
      } else {
        TextStyle letters = olderText(piece.color, style.size);
        if (!style.outlined) letters.outline = 0;
        rich.addText(piece.text, letters);
      }
    } else if (picture) {
      // Blanks after a visible picture are kept, since it separates them from those before it.
      afterBlank = false;
      rich.addNode(picture);
    }
  }
}

RichText* CustomRichLabel(const std::string& text, const std::string&, int size, Size box, Color3B color) {
  RichText* const rich = RichText::create(box.width);
  rich->setAnchor({0, 0});
  const MarkupStyle style{.color = color, .size = static_cast<float>(size), .rules = {.openColor = 3}};
  AddMarkedText(*rich, text.empty() ? " " : text, style);  // an empty line is as high as others
  return rich;
}

std::string MoneyDescType(int kind) {
  // The index is the kind, the value the number in the text's key: kinds 0 and 1 share unit 3, and
  // kind 2 reads "CLIENT_UI_Unit_4".
  constexpr int kUnits[] = {3, 3, 4, 9, 10, 11, 12};
  if (kind < 0 || kind >= static_cast<int>(std::size(kUnits))) return "None";
  return languageText(textf("CLIENT_UI_Unit_%d", kUnits[kind]).c_str());
}
