// The mini map's script host, through which a layout file can switch and zoom it.
#include <tinyxml2.h>

#include "core/script/KLuaScript.h"
#include "engine/engine.h"
#include "gui/hud/maps/ZELGuiMiniMap.h"

namespace {

// Passed as the first of the three arguments that onButtonClicked gives to OnGuiEvent, ahead of
// the button's id.
constexpr int kButtonClickedEvent = 100;
// Each method of the table calls the global function with the same name. Inside a method the bare
// name means the global, not the method itself, so the call reaches what startScript registered
// and doesn't recurse.
constexpr std::string_view kBuiltInScript =
    "this = {}\n"
    "function this:OnOffMiniMap() OnOffMiniMap() end\n"
    "function this:OnOffLageMap() OnOffLageMap() end\n"
    "function this:OnLargeMiniMap() OnLargeMiniMap() end\n"
    "function this:OnSmallMiniMap() OnSmallMiniMap() end\n";

}  // namespace

// The functions registered with Lua are static and get nothing but the Lua state, so this pointer
// is their way to the window. While it is null they do nothing.
ZELGuiMiniMap* ZELGuiMiniMap::s_instance = nullptr;

int ZELGuiMiniMap::Lua_OnOffMiniMap(lua_State*) {
  if (s_instance) s_instance->OnOffMiniMap();
  // The count of results handed back to Lua: none.
  return 0;
}

int ZELGuiMiniMap::Lua_OnOffLageMap(lua_State*) { return 0; }

int ZELGuiMiniMap::Lua_OnLargeMiniMap(lua_State*) {
  if (s_instance) s_instance->OnLargeMiniMap();
  return 0;
}

int ZELGuiMiniMap::Lua_OnSmallMiniMap(lua_State*) {
  if (s_instance) s_instance->OnSmallMiniMap();
  return 0;
}

// Must run before runScript, loadFromXML and onButtonClicked can do their work, since they use
// m_script without checking it.
void ZELGuiMiniMap::startScript() {
  static constexpr TLua_Funcs kFunctions[] = {{"OnOffMiniMap", Lua_OnOffMiniMap},
                                              {"OnOffLageMap", Lua_OnOffLageMap},
                                              {"OnLargeMiniMap", Lua_OnLargeMiniMap},
                                              {"OnSmallMiniMap", Lua_OnSmallMiniMap}};
  m_script = std::make_unique<KLuaScript>();
  m_script->InitForData();
  m_script->RegisterFunctions(kFunctions, std::size(kFunctions));
  runScript(kBuiltInScript);
}

// The built-in script and a layout's script run in the same m_script, so a layout can use the
// table defined by the built-in one or redefine its methods.
void ZELGuiMiniMap::runScript(std::string_view source) {
  if (m_script->LoadBuffer(source.data(), source.size())) m_script->ExecuteCode();
}

void ZELGuiMiniMap::loadFromXML(const std::string& path) {
  const std::string xml = app().files.readText(path);
  tinyxml2::XMLDocument document;
  if (document.Parse(xml.data(), xml.size()) != tinyxml2::XML_SUCCESS) return;
  // The handle passes a null through each step, so a document without these elements ends in a
  // null script and leaves the built-in one as it was.
  const tinyxml2::XMLElement* script = tinyxml2::XMLConstHandle(document.RootElement())
                                           .FirstChildElement("dialog")
                                           .FirstChildElement("script")
                                           .ToElement();
  // GetText is null for an element without text, and a string_view must not be made from null.
  if (script && script->GetText()) runScript(script->GetText());
}

void ZELGuiMiniMap::onButtonClicked(int id) {
  m_script->CallFunction("OnGuiEvent", 1, "ddl", kButtonClickedEvent, id, 0);
  m_script->SafeCallEnd(0);
}
