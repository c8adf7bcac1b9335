#pragma once
// The kinds of options that an NPC's script can add, by the name of their script function.
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "gui/windows/npc/NpcAction.h"

class ZELGuiNpcDialog;

struct OptionBuilder {
  // What is stored as a parameter. All but Label take the next argument behind the label.
  enum class Param : uint8_t { None, Label, Text, ShortText, Unsigned, Signed, TwoDigits };
  enum Flags : uint8_t {
    kQuestColor = 1,
    kNeedsAllArguments = 2,  // otherwise missing ones count as "" and 0
    kNotInScripts = 4,
  };

  std::string_view name;
  NpcAction action;
  std::array<Param, 4> params = {};
  uint8_t flags = 0;
  NpcAction (*actionFor)(int32_t number) = nullptr;  // if the first argument decides the action
};

// A script's value, read both ways.
struct OptionArgument {
  std::string text;
  int32_t number = 0;
};

std::span<const OptionBuilder> optionBuilders();

// Adds one option and its record to the page. Returns its tag, or -1 if nothing was added.
int addOption(ZELGuiNpcDialog& dialog, const OptionBuilder& builder, const std::string& label,
              std::span<const OptionArgument> arguments = {});

// Nothing calls this.
const OptionBuilder* findOptionBuilder(std::string_view name);  // null if there is none
