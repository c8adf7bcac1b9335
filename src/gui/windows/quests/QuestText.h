#pragma once
// The two ways in which quest texts are drawn. Both replace what the view shows and scroll it to the top.
#include <functional>
#include <vector>

#include "engine/engine.h"
#include "model/quests/QuestMarkup.h"

// The tracker's way: words flow and wrap, and link words are underlined and can be tapped.
void showFlowingQuestText(ScrollView& view, const std::vector<QuestParagraph>& paragraphs, float scale,
                          const std::function<void(int x, int y)>& linkTapped);

// The journal's way: each run has lines of its own, and all of a paragraph with a link can be tapped.
// `mapName` is the map that the paragraph names, or empty.
void showStackedQuestText(ScrollView& view, std::vector<QuestParagraph> paragraphs, float scale,
                          const std::function<void(const std::string& mapName, int x, int y)>& linkTapped);

// A label that shrinks its letters until the text fits the area.
Label* shrinkingLabel(const std::string& text, const TextStyle& style, Size area, Vec2 anchor);
