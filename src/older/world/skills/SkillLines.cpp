/*
 * Turns a SkillView into the colored lines of a skill window. describeSkill and describeSkillVN
 * look the skill up, compose the level text and hand both to describe, which puts the remaining
 * lines around it; the two differ only in that text. An id without an ordinary skill goes to
 * describeRobbing instead. Experience is read from the list of Player[1], while level, added
 * levels and enhancement come from the caller's view. Parts of the level text after the first
 * bring their own leading line break, so they can be left out freely.
 */
#include "older/world/skills/SkillLines.h"

#include <cstdlib>

#include "core/text/Translate.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/LanguageText.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/skills/KThiefSkill.h"
#include "older/world/skills/SkillTexts.h"

namespace {

using engine::Color3B;
constexpr Color3B kTitle{255, 255, 0}, kPlain{255, 255, 255}, kLevel{0, 255, 0}, kLimits{100, 100, 255},
    kNext{255, 0, 0};

// Strips line breaks at both ends, such as the empty line that GetDescAboutLevel puts after the
// damage. Text of nothing but line breaks becomes empty: npos + 1 wraps to 0 and the first erase
// clears it all, and add then drops the line.
std::string trimmed(std::string text) {
  text.erase(text.find_last_not_of('\n') + 1);
  text.erase(0, text.find_first_not_of('\n'));
  return text;
}

// Only a series from 0 to 4 has a name to put in brackets; with any other value the title is the
// bare skill name.
std::string titleOf(const KSkill& skill) {
  constexpr const char* kSeries[] = {"CLIENT_UI_SK_METAL", "CLIENT_UI_SK_MOOD", "CLIENT_UI_SK_WATER",
                                     "CLIENT_UI_SK_FIRE", "CLIENT_UI_SK_EARTH"};
  std::string title = translate(skill.SkillName.c_str());
  if (skill.Series >= 0 && skill.Series < 5) title += "(" + languageText(kSeries[skill.Series]) + ")";
  return title;
}

std::string kindOf(const KSkill& skill) {
  if (skill.Attrib <= 1) return languageText("CLIENT_UI_SK_NULL");
  char text[126];
  g_GameSetTing->GetString("SkillAttrib", std::to_string(skill.Attrib).c_str(), "-null data-", text,
                           sizeof text);
  return encodedText(translate(text));
}

// Horse limits other than 1 and 2 add no line here.
std::string limitsOf(const KSkill& skill) {
  std::string text = languageText("CLIENT_UI_SK_LIMIT") + translate(weaponLimitText(skill).c_str());
  if (skill.HorseLimit == 1) text += "\n" + languageText("CLIENT_UI_SK_NOHORSE");
  if (skill.HorseLimit == 2) text += "\n" + languageText("CLIENT_UI_SK_HORSE");
  return text;
}

std::string levelOf(const SkillView& view) {
  std::string text = languageText("CLIENT_UI_SK_LEVEL") + std::to_string(view.level);
  // The sign of added is dropped, so level 12 with 2 or with -2 reads (10+2). isHighest treats it
  // the same way.
  if (view.added) text += textf("(%d+%d)", view.level - std::abs(view.added), std::abs(view.added));
  return text;
}

std::string experienceOf(const SkillView& view, const KSkill& skill) {
  if (view.fromKeys || !skill.IsExpSkill) return "";
  const int experience = Player[1].npc().m_SkillList.GetCurSkillExp(view.id);
  return textf("\n%s%d%%", languageText("CLIENT_UI_SK_EXP").c_str(),
               skillExperiencePercent(skill, experience));
}

std::string percentOf(const char* label, int value) {
  return textf("\n%s%d%%", languageText(label).c_str(), value);
}

// view gives the id and the real level, and shown is the skill at that level or at level 1 if the
// real one is lower. Both are needed, because the details are left out for level 0 although shown
// has some.
std::vector<ItemLine> describe(const SkillView& view, const KSkill& shown, const std::string& levelText) {
  std::vector<ItemLine> lines{{.text = titleOf(shown), .color = kTitle, .isTitle = true},
                              {.text = translate(shown.SkillDesc.c_str()), .color = kPlain}};
  // Drops empty texts, so a missing part leaves no blank line. Title and description are put in
  // directly and stay even when empty.
  const auto add = [&](const std::string& text, Color3B color, bool hasMarks = false) {
    if (!text.empty()) lines.push_back({.text = text, .color = color, .hasMarks = hasMarks});
  };
  if (shown.GetSkillStyle() <= SkillStyle::kLastOrdinary) add(kindOf(shown), kTitle, true);
  add(levelText, kLevel);
  if (view.level > 0) {
    add(trimmed(shown.GetDescAboutLevel(true)), kPlain, true);
    add(encodedText(translate(shown.m_szLevelDesc.c_str())), kPlain, true);
  }
  add(limitsOf(shown), kLimits);
  const bool hasNext = !view.fromKeys && !isHighest(view);
  // At level 0 this is level 1, so an unlearned skill shows what the first point buys. The lookup
  // may still find nothing, and then the heading is left out too.
  const KSkill* const next = hasNext ? g_SkillManager->ordinary(view.id, view.level + 1) : nullptr;
  if (next) {
    add(languageText("CLIENT_UI_SK_NEXTLEVEL"), kNext);
    add(trimmed(next->GetDescAboutLevel(true)), kNext, true);
    add(encodedText(translate(next->m_szLevelDesc.c_str())), kNext, true);
  }
  return lines;
}

std::vector<ItemLine> describeRobbing(int id) {
  // The cast of a null pointer is null again, so one check covers both an unknown id and a skill
  // of another class.
  const auto* const robbing = dynamic_cast<const KThiefSkill*>(g_SkillManager->GetSkill(id, 1));
  if (!robbing) return {};
  return {{.text = translate(robbing->SkillName.c_str()), .color = kTitle, .isTitle = true},
          {.text = translate(robbing->Desc.c_str()), .color = kPlain}};
}

}  // namespace

// Levels from equipment don't count towards the maximum: level 21 with 2 added is 19 of its own,
// so with a maximum of 20 one more point can be spent.
bool isHighest(const SkillView& view) {
  return view.level - std::abs(view.added) >= g_SkillManager->maxLevel(view.id);
}

std::vector<ItemLine> describeSkill(const SkillView& view) {
  const KSkill* const shown = g_SkillManager->ordinary(view.id, std::max(view.level, 1));
  if (!shown) return describeRobbing(view.id);
  // The order of appending is the order on screen: level, need to hit, experience, enhancement,
  // hurt.
  std::string text = levelOf(view);
  if (shown->IsUseAR) text += "\n" + languageText("CLIENT_UI_SK_NEED");
  text += experienceOf(view, *shown);
  if (view.enhancement) text += percentOf("CLIENT_UI_SK_ENC", view.enhancement);
  if (shown->DoHurt) text += percentOf("CLIENT_UI_SK_HURT", shown->DoHurt);
  return describe(view, *shown, text);
}

std::vector<ItemLine> describeSkillVN(const SkillView& view) {
  const KSkill* const shown = g_SkillManager->ordinary(view.id, std::max(view.level, 1));
  if (!shown) return describeRobbing(view.id);
  std::string text = levelOf(view);
  if (view.enhancement) text += percentOf("CLIENT_UI_SK_ENC", view.enhancement);
  return describe(view, *shown, text + experienceOf(view, *shown));
}
