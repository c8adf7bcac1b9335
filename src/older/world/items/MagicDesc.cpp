/*
 * Turns an attribute of an item or skill into a line of text. The attribute's type gives a name,
 * the name finds a template in the ini file that the constructor loads, and `expand` replaces the
 * placeholders of the translated template one after the other. For each of them `select` picks the
 * value, and the letter after "#" decides how it is written. Both public variants run through
 * `expand` and differ just in how skills and factions are named.
 */
#include "older/world/items/MagicDesc.h"

#include <cstdlib>

#include "core/text/Translate.h"
#include "older/world/figures/KNpcAttribModify.h"
#include "older/world/items/KFaction.h"
#include "older/world/items/KMagicAttrib.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/LanguageText.h"
#include "older/world/shell/Ticks.h"
#include "older/world/skills/ISkill.h"
#include "older/world/skills/KSkillManager.h"

namespace {

constexpr const char* kSeries[] = {"CLIENT_UI_SK_METAL", "CLIENT_UI_SK_MOOD", "CLIENT_UI_SK_WATER",
                                   "CLIENT_UI_SK_FIRE", "CLIENT_UI_SK_EARTH"};

// A placeholder has four letters: "#", what the value means, which value it is, and its sign.
struct Selected {
  int value;
  bool percent;
};
// '4' and '7' take the first value apart into its low 16 bits, unsigned, and its high 16 bits,
// signed: 0xFFFF0005 gives 5 and -1. `percent` matters to `number` alone.
Selected select(char selector, const KMagicAttrib& attribute) {
  const auto& [first, second, third] = attribute.Value;
  switch (selector) {
    case '2':
    case '9': return {second, true};
    case '3': return {third, false};
    case '4': return {first & 0xFFFF, false};
    case '6': return {third, true};
    case '7': return {static_cast<int16_t>(static_cast<uint32_t>(first) >> 16), false};
    default: return {first, false};
  }
}

// For '+' and '-' the printed sign comes from the value, not from the placeholder: 5 with '-'
// gives "+5". '~' drops a minus, so -5 becomes "5". With these signs a percentage of -1 is written
// as 100; with any other letter it stays "-1".
std::string number(Selected selected, char sign) {
  const auto [value, percent] = selected;
  if (sign != '+' && sign != '-' && (sign != '~' || value >= 0)) return std::to_string(value);
  // Widened first, because the lowest int has no positive counterpart.
  std::string magnitude = value == -1 && percent ? "100" : std::to_string(std::abs(int64_t{value}));
  if (sign == '~') return magnitude;
  return (value < 0 ? "-" : "+") + magnitude;
}

std::string skillName(int id, bool brackets) {
  if (id < 2) return languageText("CLIENT_UI_DE_ALL");
  const ISkill* skill = g_SkillManager->GetSkill(id, 1);
  if (!skill) return languageText("CLIENT_UI_DE_ERROR");
  return brackets ? "[" + skill->GetSkillName() + "]" : skill->GetSkillName();
}

std::string factionName(int id, bool shown) {
  const KFaction::Record* faction = g_Faction->record(id);
  return faction ? translate((shown ? faction->ShowName : faction->Name).c_str()) : "";
}

const std::string& costName(int kind) {
  return languageText(kind == 1   ? "CLIENT_UI_DE_COST_LIFE"
                      : kind == 2 ? "CLIENT_UI_DE_COST_TILI"
                      : kind == 3 ? "CLIENT_UI_DE_COST_MONEY"
                                  : "CLIENT_UI_DE_COST_NEILI");
}

}  // namespace

const char* g_MagicID2String(int kind) {
  // A negative kind becomes a huge index here, so the one comparison below catches it, too.
  const auto index = static_cast<size_t>(kind);
  return index < MAGIC_ATTRIB_STRING.size() ? MAGIC_ATTRIB_STRING[index] : MAGIC_ATTRIB_STRING.back();
}

int g_String2MagicID(const char* name) { return name && *name ? magicAttributeOf(name) : -1; }

int KMagicDesc::Init() { return m_templates.Load("\\settings\\MagicDesc_mobile.Ini"); }

std::string KMagicDesc::GetDesc(const KMagicAttrib* attribute) { return expand(attribute, false); }
std::string KMagicDesc::GetDesc_New(const KMagicAttrib* attribute) { return expand(attribute, true); }

std::string KMagicDesc::expand(const KMagicAttrib* attribute, bool newer) {
  if (!attribute || attribute->Type < 1) return "";
  const char* found = m_templates.FindValue("Descript", g_MagicID2String(attribute->Type));
  const std::string text = translate(found ? found : "");
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    // A "#" with fewer than three letters after it can't be a placeholder and is copied as it is.
    if (text[i] != '#' || i + 3 >= text.size()) {
      result += text[i];
      continue;
    }
    const Selected selected = select(text[i + 2], *attribute);
    const int value = selected.value;
    switch (text[i + 1]) {
      case 'd': result += number(selected, text[i + 3]); break;
      case 'f': result += std::to_string(value); break;
      // Whole seconds; the rest of the division is dropped.
      case 't': result += std::to_string(value / kTicksPerSecond); break;
      case 'k': result += costName(value); break;
      case 'l': result += skillName(value, newer); break;
      case 'm': result += factionName(value, newer); break;
      // The check guards the index into `kSeries`.
      case 's': result += isSeries(value) ? languageText(kSeries[value]) : "null series"; break;
      case 'x': result += languageText(value ? "CLIENT_UI_DE_SEX_2" : "CLIENT_UI_DE_SEX_1"); break;
      // An unknown letter leaves no text, yet its four letters are still skipped.
      default: break;
    }
    // The loop's own step skips the fourth letter.
    i += 3;
  }
  return result;
}
