#pragma once
#include <string>
#include <string_view>

// Turns text from the server into plain text: decodes entities, turns line-break tags into line breaks, and
// drops control sequences and all other markup. Any thread.
std::string sanitizeServerText(std::string text);

// The same in pieces, for texts whose markup has a meaning. A "<" begins a tag only before a letter or "/".
std::string withEntities(std::string_view text);        // "&lt;" is "<"
std::string withoutTags(std::string_view text);         // also with entities
size_t findAnyTag(std::string_view text, size_t from);  // npos if there is none

// The same with square brackets shown as parentheses, for toasts and the scrolling line.
std::string noticeText(const std::string& text);
