#pragma once
// The layout, widgets and popups that the pages of the social window share.
#include <functional>
#include <string>
#include <vector>

#include "gui/kit/Prompts.h"
#include "gui/kit/TabRow.h"
#include "gui/kit/Table.h"
#include "gui/popups/Question.h"

namespace social {

// ---- Layout, in the panel's design units

inline constexpr Size kPanelSize{1030, 586};
inline constexpr float kTop = 524, kBottom = 72;  // of a page
inline constexpr float kLeftX = 20, kLeftWidth = 380, kRightX = 420, kRightWidth = 590;
inline constexpr float kPageWidth = kRightX + kRightWidth - kLeftX;
inline constexpr float kHeaderBarHeight = 34;

inline constexpr Color3B kHeadingColor{255, 230, 160}, kNoteColor{180, 210, 255};
inline constexpr Color3B kOnlineColor{230, 235, 255}, kOfflineColor{150, 150, 150};
inline constexpr Color3B kOpenTabColor{255, 230, 80}, kClosedTabColor{190, 190, 190};

// ---- Widgets

// Placed by its upper left corner.
void makeHeaderBar(Node& parent, const std::string& text, Vec2 at, float width, float fontSize);
Button* makeButton(Node& parent, const std::string& title, Vec2 center, Size, float fontSize,
                   std::function<void()> onClick);
// A text that starts at the upper left of its area and shrinks to fit.
Label* addTextBlock(Node& parent, Rect area, const TextStyle&);
kit::TabStyle tabStyle(Size);
kit::TableStyle tableStyle(float headerHeight, float rowHeight, float fontSize);
// Calls `onRow` for a click on a row, which doesn't stay selected.
void whenRowClicked(kit::Table&, std::function<void(size_t row)> onRow);

// ---- Popups. One of each kind is open at most.

using TextHandler = std::function<void(const std::string&)>;
bool isPromptOpen();  // for a line, not a board
struct NoticeBoard {
  std::string group;  // whose notice it is
  std::string title, placeholder, text = {};
};
// What was begun when the game ended is offered in place of the text. `sends` returns whether it went out;
// if not, the board stays open.
void promptBoard(const NoticeBoard&, std::function<bool(const std::string&)> sends);
void keepBegunNotice();  // of an open board, when the game ends
// Stays open until there is a text.
void promptName(const std::string& title, const std::string& proposal, TextHandler onConfirm);
void promptText(const std::string& title, TextHandler onConfirm);  // may stay empty
std::string selectedPlayerName();  // the usual proposal; empty if no other player is selected

struct WorldConnPopupMenu {
  using Entry = kit::MenuEntry;
  static void show(const std::string& title, const std::vector<Entry>&);
};

void closeMenuAndPrompt();  // an open board stays

// Another player's question in the window manager's message box. It waits while another one is open.
void askToAgree(const std::string& text, std::function<void(bool agreed)> onAnswer, QuestionTerms = {});

}  // namespace social
