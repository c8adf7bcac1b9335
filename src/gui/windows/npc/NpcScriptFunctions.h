#pragma once
// The functions that an NPC's script may call.
#include <string>
#include <string_view>

class KLuaScript;
class ZELGuiNpcDialog;

// Registers them as globals. They act on `dialog`, which must outlive the script's state.
void registerNpcScriptFunctions(KLuaScript& script, ZELGuiNpcDialog& dialog);

// Scripts may write "this:AddTalk(…)" or "dlg:AddTalk(…)". Removes both prefixes, also inside strings.
std::string withoutMethodPrefixes(std::string_view script);
