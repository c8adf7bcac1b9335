#pragma once
#include <string>

// Turns text from the server into plain text: decodes entities, turns line-break tags into line breaks, and
// drops control sequences and all other markup. Any thread.
std::string sanitizeServerText(std::string text);

// The same with square brackets shown as parentheses, for toasts and the scrolling line.
std::string noticeText(const std::string& text);
