/*
 * Keeps two tables, effects by name and effect names by NPC type, and fills them when a lookup
 * first needs them. Both lookups call load, which installs the built-in effects and then parses
 * the data file over them, so a file entry replaces a built-in one of the same name. To draw an
 * NPC's effect, a caller turns the type into a name and the name into an Effect.
 */
#include "render/catalogs/ZELEffectManager.h"

#include "core/Singleton.h"
#include "render/DataText.h"
#include "render/Xml.h"

namespace {

constexpr char kBuiltinPack[] = "data\\Interfaces1.gl";
constexpr int32_t kBuiltinGroup = 48, kBuiltinOffsetX = -255;

// Only what differs between the built-in effects is listed; group, pack and horizontal offset are
// shared. "Caiji1" thus becomes group 48, frame 102, offset (-255, -230).
constexpr struct {
  const char* name;
  int32_t frame, offsetY;
} kBuiltinEffects[] = {
    {"PearlFrontchefu1", 0, -270},         {"PearlFrontfuli1", 1, -270},
    {"PearlFrontgaoji1", 2, -270},         {"PearlFrontlaoban1", 4, -270},
    {"PearlFrontwuqiduanzao1", 6, -270},   {"PearlFrontshoushiduanzao1", 7, -270},
    {"PearlFrontfangjuduanzao1", 8, -270}, {"PearlFrontzhuangbeizhushou1", 9, -270},
    {"PearlFrontpaimai1", 10, -270},       {"PearlFrontyouchai1", 11, -270},
    {"PearlFrontliulang1", 15, -270},      {"PearlFrontdachen1", 16, -270},
    {"PearlFrontzahuoshang1", 18, -270},   {"PearlFrontcangku1", 19, -230},
    {"PearlFrontbingma1", 20, -310},       {"Caiji1", 102, -230},
};

}  // namespace

ZELEffectManager* ZELEffectManager::getInstance() { return &singleton<ZELEffectManager>(); }

void ZELEffectManager::load() {
  if (m_loaded) return;
  // Set before reading, so a missing or broken file isn't tried again and the built-in effects
  // remain.
  m_loaded = true;
  // Must come before parseXml, or the built-in entries would overwrite those of the file.
  installBuiltinDefaults();
  parseXml(readDataText("datas/effect.xml"));
}

void ZELEffectManager::installBuiltinDefaults() {
  for (const auto& effect : kBuiltinEffects)
    m_effects[effect.name] = {kBuiltinPack, kBuiltinGroup, effect.frame, kBuiltinOffsetX, effect.offsetY};
}

bool ZELEffectManager::parseXml(std::string_view text) {
  tinyxml2::XMLDocument document;
  if (!parseXmlText(document, text)) return false;
  const auto* root = document.FirstChildElement("effect");
  // A root of another name is accepted too; without any root, childElements returns nothing.
  if (!root) root = document.FirstChildElement();

  bool stored = false;
  for (const auto* element : childElements(root, "eff")) {
    const char *name = element->Attribute("Name"), *pack = element->Attribute("FileName");
    if (!name || !pack) continue;
    // Missing numbers become 0, and a repeated name keeps its last entry.
    m_effects[name] = {pack, element->IntAttribute("Group"), element->IntAttribute("Frame"),
                       element->IntAttribute("OffsetX"), element->IntAttribute("OffsetY")};
    stored = true;
  }
  for (const auto* element : childElements(root, "npc")) {
    const char* name = element->Attribute("effect");
    // An npc element without an effect stores "", which a lookup reports just like an unknown
    // type.
    if (const auto type = intAttribute(element, "type")) m_nameByNpcType[*type] = name ? name : "";
  }
  return stored;
}

const ZELEffectManager::Effect* ZELEffectManager::getEffect(const std::string& name) {
  load();
  const auto effect = m_effects.find(name);
  return effect == m_effects.end() ? nullptr : &effect->second;
}

std::string ZELEffectManager::effectNameForNpcType(int npcType) {
  load();
  const auto name = m_nameByNpcType.find(npcType);
  return name == m_nameByNpcType.end() ? "" : name->second;
}
