#pragma once
// The two ways in which quest texts are drawn. Both replace what the view shows, which stays where it was
// scrolled to. `mapName` is the map that a link's paragraph names, or empty.
#include <functional>
#include <vector>

#include "engine/engine.h"
#include "model/quests/QuestMarkup.h"

using QuestLinkTapped = std::function<void(const std::string& mapName, int x, int y)>;

// The tracker's way: words flow and wrap, and link words are underlined and can be tapped.
void showFlowingQuestText(ScrollView& view, const std::vector<QuestParagraph>& paragraphs, float scale,
                          const QuestLinkTapped& linkTapped);

// The journal's way: each run has lines of its own, and all of a paragraph with a link can be tapped.
void showStackedQuestText(ScrollView& view, std::vector<QuestParagraph> paragraphs, float scale,
                          const QuestLinkTapped& linkTapped);

// A label that shrinks its letters until the text fits the area.
Label* shrinkingLabel(const std::string& text, const TextStyle& style, Size area, Vec2 anchor);
