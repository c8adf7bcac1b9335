// What the player reads about a skill.
#include "older/world/figures/KNpc.h"
#include "older/world/items/MagicDesc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/LanguageText.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/skills/SkillAttribute.h"
#include "older/world/skills/SkillTexts.h"
#include "older/world/skills/Volley.h"
#include "older/world/sound/PathSounds.h"

// Negative limits have keys of their own, F1 for -2 and F2 for -1, while any other limit is looked
// up under its number, so 3 reads key "3". The caller's absent text is the fallback handed to
// GetString.
std::string weaponLimitText(const KSkill& skill, const char* absent) {
  const std::string key = skill.EqtLimit == -2   ? "F1"
                          : skill.EqtLimit == -1 ? "F2"
                                                 : std::to_string(skill.EqtLimit);
  char text[64];
  g_GameSetTing->GetString("WeaponLimit", key.c_str(), absent, text, sizeof text);
  return text;
}

// Multiplies in 64 bits, because an experience above about 21 million times 100 no longer fits an
// int. 150 of 400 gives 37, rounded down. A skill that needs nothing gives 0 instead of dividing
// by zero, and the result isn't capped at 100.
int skillExperiencePercent(const KSkill& skill, int experience) {
  return skill.m_nExpNeeded > 0 ? static_cast<int>(int64_t{experience} * 100 / skill.m_nExpNeeded) : 0;
}

// Builds the text in a fixed order: cost, radius, damage, an empty line, effects, extra
// attributes, then the skills cast by events, each through a recursive call. withRadius is true
// for the skill the player looks at and false for those nested ones, which then lack the radius
// and the series line.
std::string KSkill::GetDescAboutLevel(bool withRadius) const {
  std::string text;
  constexpr const char* kCosts[] = {"CLIENT_UI_SK_COST_NEILI", "CLIENT_UI_SK_COST_TILI",
                                    "CLIENT_UI_SK_COST_LIFE"};
  if (CostValue && SkillCostType >= 0 && SkillCostType < 3)
    text += languageText(kCosts[SkillCostType]) + textf("%d\n", CostValue);
  const bool isForOthers = TargetAlly || TargetEnemy || !TargetSelf;
  if (AttackRadius && withRadius && isForOthers)
    text += languageText("CLIENT_UI_SK_ATTACKRAND") + textf("%d\n", AttackRadius);
  for (const KMagicAttrib& damage : m_DamageProps) {
    if (!damage.Type || (damage.Type == SkillAttribute::kSeries && !withRadius)) continue;
    const std::string line = g_MagicDesc->GetDesc_New(&damage);
    if (line.empty()) continue;
    // The series line goes to the very front, above cost and radius; other damage lines keep their
    // order at the end.
    text.insert(damage.Type == SkillAttribute::kSeries ? 0 : text.size(), line + "\n");
  }
  text += "\n";
  const auto add = [&text](const KMagicAttrib& attribute) {
    const std::string line = g_MagicDesc->GetDesc_New(&attribute);
    if (!line.empty()) text += line + "\n";
  };
  for (const KMagicAttrib& effect : m_EffectProps)
    if (effect.Type) add(effect);
  // Taken by value, because the level of an appended skill is filled in below from the list of
  // Player[1] and must not change the skill's own data.
  for (KMagicAttrib extra : m_ExtraProps) {
    if (!extra.Type) continue;
    if (extra.Type == SkillAttribute::kAppendSkill)
      extra.Value[2] = Player[1].npc().m_SkillList.GetLevel(extra.Value[0]);
    add(extra);
  }

  // Created after the skill's own lines are written, so a skill met at the limit still describes
  // itself and only drops its event skills. It has to live until the loop below ends, as the
  // recursion happens there.
  const CastLimit limit;  // an event may name this skill again
  if (limit.isReached()) return text;
  constexpr const char* kNumbers[] = {"CLIENT_UI_SK_TWO", "CLIENT_UI_SK_THREE", "CLIENT_UI_SK_FOUR",
                                      "CLIENT_UI_SK_ONE"};
  size_t described = 0;
  // Events sit among the effects and are picked by the range of their type, so the event types
  // must stay next to each other. Value[0] switches one on and Value[2] names its skill.
  for (const KMagicAttrib& event : m_EffectProps) {
    if (event.Type < SkillAttribute::kCollideEvent || event.Type > SkillAttribute::kFlyEvent ||
        !event.Value[0])
      continue;
    const KSkill* const skill =
        g_SkillManager->ordinary(event.Value[2], EventSkillLevel < 0 ? m_nLevel : EventSkillLevel);
    if (!skill) continue;
    // Counts only skills that were found, so an unknown id uses up no label. The index stops at 3,
    // which keeps a fifth event skill inside the array.
    text += "\n<c=blue>" + languageText(kNumbers[std::min<size_t>(described++, 3)]) + "<c>";
    text += "<c=yellow>" + skill->SkillName + "<c>";
    text += textf("<c=blue>[%s %d]<c>\n", strCoreInfo["Label_Level"].c_str(), skill->m_nLevel);
    text += skill->GetDescAboutLevel(false);
  }
  return text;
}

// Level 0 takes its name and settings from level 1, but the text still prints level 0. npc is the
// character whose experience is shown; below 1 the answer is empty, as for an unknown skill.
std::string KSkill::GetDesc(int id, int level, int npc, bool withNext, int addedLevels, int bonus) {
  const KSkill* const skill = npc < 1 ? nullptr : g_SkillManager->ordinary(id, std::max(level, 1));
  if (!skill) return "";
  std::string text = "<color=Yellow>" + skill->SkillName + "<color>\n" + skill->SkillDesc + "\n";
  if (skill->Attrib <= 1) {
    text += "<color=Fire>Đòn đánh thường<color>\n";
  } else {
    char kind[126];
    g_GameSetTing->GetString("SkillAttrib", std::to_string(skill->Attrib).c_str(),
                             "<color=Red>Không rõ<color>", kind, sizeof kind);
    text += std::string(kind) + "\n";
  }
  text += textf("Cấp hiện tại: %d", level);
  // The level already contains the added ones: level 12 with 2 added reads (10+2).
  if (addedLevels) text += textf("<color=BLUE>(%d+%d)<color>", level - addedLevels, addedLevels);
  text += "\n";
  if (skill->IsUseAR) text += "<color=Yellow>Cần đánh trúng<color>\n";
  if (skill->IsExpSkill)
    text +=
        textf("Kinh nghiệm: %d%%\n", skillExperiencePercent(*skill, Npc[npc].m_SkillList.GetCurSkillExp(id)));
  if (bonus) text += textf("Tăng cường: +<color=Fire>%d%%<color>\n", bonus);
  // A skill not learned yet has no details of its own, but withNext still shows what level 1 would
  // bring.
  if (level > 0) text += skill->GetDescAboutLevel(true);
  text += "Vũ khí: " + weaponLimitText(*skill, "Không rõ") + "\n";
  if (skill->HorseLimit == 1) {
    text += "<color=Red>Không thể dùng trên ngựa<color>\n";
  } else if (skill->HorseLimit == 2) {
    text += "<color=Pink>Chỉ dùng trên ngựa<color>\n";
  } else if (skill->HorseLimit) {
    // Any other limit ends the text here, so the next level isn't shown either.
    return text;
  }
  const KSkill* const next = withNext ? g_SkillManager->ordinary(id, level + 1) : nullptr;
  if (next) text += "<color=Red>Cấp tiếp theo<color>\n" + next->GetDescAboutLevel(true);
  return text;
}

void KSkill::PlayPreCastSound(int female, int, int) const { playSoundFile(female ? FMCastSnd : ManCastSnd); }

// Fills m_IconImage from the position and the file name. Without an icon name it returns before
// the reset, and m_IconImage keeps its former contents.
void KSkill::DrawSkillIcon(int x, int y, int, int, int) {
  if (SkillIcon.empty()) return;
  m_IconImage = {};
  m_IconImage.oPosition = {x, y, 0};
  m_IconImage.szImage = SkillIcon;
}
