#pragma once
// The tabs of the mini chat: their stored form, their look, and the dialog that chooses them.
#include <functional>
#include <string>
#include <vector>

#include "engine/engine.h"

inline constexpr Color4B kMiniChatShade{0, 0, 0, 130};

// One to five different channel types that have a tab. Any non-digit separates numbers.
std::vector<uint32_t> parseMiniChatTabs(std::string_view stored);
std::string formatMiniChatTabs(const std::vector<uint32_t>&);

void colorTab(LayerColor& background, Label& caption, bool active);
Button* addTouchArea(Node& parent, Rect, int z, std::function<void()> onClick);  // an invisible button

// Returns the dialog, or null without a running scene. `onSave` gets at least one type.
Node* showMiniChatTabChooser(const std::vector<uint32_t>& current,
                             std::function<void(std::vector<uint32_t>)> onSave);
