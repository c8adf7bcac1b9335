#pragma once
// The markup of quest texts and guides. Attribute values are bare or in single or double quotes.
//
//   <message><n task=7 var=kill>Wolves: </n><n>/3</n></message>   announced after each update, never shown
//   <p><n color="255,0,255,0">Text</n></p>                        only runs inside paragraphs are shown
//   <p><n>Wolves</n> <n task=7 var=kill/> <n>/3</n></p>           a counter: label, variable and total
//   <p><n>Meet <a href="goto 40,52">Lan</a> there</n></p>         a link to a map cell
//   <diffcult level="3"/>                                         the quest's level
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

class ZELTask;

struct BodyRun {
  std::string text;
  bool isLink = false;
  int linkX = 0, linkY = 0;
  std::optional<engine::Color3B> color;
  bool isCounter = false;  // the text is a variable's value
};
using QuestParagraph = std::vector<BodyRun>;

namespace markup {

inline constexpr std::string_view kWhiteSpace = " \t\n\r";

// The position of the next opening tag that begins with `start`, such as "<n"; npos if there is none.
size_t findTag(std::string_view text, std::string_view start, size_t from);
// The value of an attribute in the text of one tag; empty if it has none.
std::string_view attribute(std::string_view tag, std::string_view name);
// Reads decimal numbers separated by commas, up to `count` of them. White space may precede a number.
std::vector<int> readNumbers(std::string_view text, size_t count);

std::string_view messageSection(std::string_view text);
std::string withoutMessageSection(std::string_view text);

// The paragraphs that have something to show. Variables are looked up in `quests`, which may be null.
std::vector<QuestParagraph> paragraphs(std::string_view text, const ZELTask* quests);
// Joins each counter with its label and total: "Wolves", "3" and "/10" become one run.
void joinCounters(QuestParagraph& paragraph);
// The map to which one of the paragraph's links leads, if it reads "Map - Name (x,y)"; the map may also stand
// before the link. Empty: the present one.
std::string mapNameOf(const BodyRun& link, const QuestParagraph& paragraph);

}  // namespace markup
