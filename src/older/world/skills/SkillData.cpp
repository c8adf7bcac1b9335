// The settings of a skill, and the data of its level from the script that its row names.
#include <algorithm>
#include <cstring>

#include "core/script/KLuaScript.h"
#include "core/settings/KTabFile.h"
#include "core/text/ZrtStrings.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcAttribModify.h"
#include "older/world/figures/NpcCodes.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/skills/SkillAttribute.h"

namespace {

// Ties a column to its field, so that a plain number needs only a line in the list below. absent
// is the value for a row that does not have it.
struct Number {
  const char* column;
  int SkillSettings::* value;
  int absent = 0;
  bool isFlag = false;  // 1 if above 0
};
using S = SkillSettings;
// The absent values carry meaning: -2 in EqtLimit lets CanCastSkill accept any weapon, whereas -1
// would demand bare hands.
constexpr Number kNumbers[] = {
    {"SkillId", &S::SkillId},
    {"Attrib", &S::Attrib},
    {"ReqLevel", &S::ReqLevel},
    {"EqtLimit", &S::EqtLimit, -2},
    {"HorseLimit", &S::HorseLimit},
    {"DoHurt", &S::DoHurt},
    {"ChildSkillNum", &S::ChildSkillNum},
    {"MisslesForm", &S::MisslesForm},
    {"CharClass", &S::CharClass},
    {"SkillStyle", &S::SkillStyle},
    {"CharAnimId", &S::CharAnimId},
    {"IsAura", &S::IsAura, 0, true},
    {"IsUseAR", &S::IsUseAR, 0, true},
    {"TargetOnly", &S::TargetOnly, 0, true},
    {"TargetEnemy", &S::TargetEnemy, 0, true},
    {"TargetAlly", &S::TargetAlly, 0, true},
    {"TargetObj", &S::TargetObj, 0, true},
    {"TargetOther", &S::TargetOther, 0, true},
    {"TargetNoNpc", &S::TargetNoNpc, 0, true},
    {"BaseSkill", &S::BaseSkill, 0, true},
    {"ByMissle", &S::ByMissle, 0, true},
    {"MustBeHit", &S::MustBeHit, 0, true},
    {"ChildSkillId", &S::ChildSkillId},
    {"FlyEvent", &S::FlyEvent, 0, true},
    {"StartEvent", &S::StartEvent, 0, true},
    {"CollideEvent", &S::CollideEvent, 0, true},
    {"VanishedEvent", &S::VanishedEvent, 0, true},
    {"FlySkillId", &S::FlySkillId},
    {"StartSkillId", &S::StartSkillId},
    {"VanishedSkillId", &S::VanishedSkillId},
    {"CollidSkillId", &S::CollidSkillId},
    {"SkillCostType", &S::SkillCostType},
    {"CostValue", &S::CostValue},
    {"TimePerCast", &S::TimePerCast},
    {"TimePerCastOnHorse", &S::TimePerCastOnHorse},
    {"Param1", &S::Param1},
    {"Param2", &S::Param2},
    {"ChildSkillLevel", &S::ChildSkillLevel},
    {"EventSkillLevel", &S::EventSkillLevel},
    {"IsMelee", &S::IsMelee, 0, true},
    {"FlyEventTime", &S::FlyEventTime},
    {"ShowEvent", &S::ShowEvent},
    {"MslsGenerate", &S::MslsGenerate},
    {"MslsGenerateData", &S::MslsGenerateData},
    {"MaxShadowNum", &S::MaxShadowNum},
    {"AttackRadius", &S::AttackRadius, 50},
    {"WaitTime", &S::WaitTime},
    {"ClientSend", &S::ClientSend, 0, true},
    {"TargetSelf", &S::TargetSelf, 0, true},
    {"StopWhenMove", &S::StopWhenMove},
    {"HeelAtParent", &S::HeelAtParent, 0, true},
    {"IsExpSkill", &S::IsExpSkill},
    {"Series", &S::Series, -1},
    {"ShowAddition", &S::ShowAddition},
    {"IsPhysical", &S::IsPhysical, 0, true},
    {"StateSpecialId", &S::StateSpecialId},
    {"NeedShadow", &S::NeedShadow, 0, true},
    {"LRSkill", &S::LRSkill},
};

constexpr const char* kDefaultIcon = "\\spr\\Ui\\skill\\icon_default.spr";
constexpr int kLevelSettings = 20;

// size is the whole buffer. The string is then cut at its first zero; the zero that std::string
// keeps behind its end stops the search even if the buffer is full.
std::string text(KITabFile& file, int row, const char* column, const char* absent, uint32_t size) {
  std::string out(size, '\0');
  file.GetString(row, column, absent, out.data(), size);
  out.resize(std::strlen(out.c_str()));
  return out;
}

// No skill reaches further than the game's common limit, whether its radius comes from the row or
// from the script.
int limitedRadius(int radius) { return std::min(radius, _gameGlobalSet->attackRadius); }

// These types always go to m_EffectProps, whatever their second number, because EnChanceSkill
// picks them from there.
bool isEnhancement(int type) {  // "addskilldamage1" to "addskilldamage10"
  return type == 174 || type == 175 || (type >= 177 && type <= 180) || type == 238 ||
         (type >= 295 && type <= 297);
}

}  // namespace

KSkill::KSkill() = default;
KSkill::~KSkill() = default;

int KSkill::GetInfoFromTabFile(int row) { return GetInfoFromTabFile(&*g_OrdinSkillsSetting, row); }

// Fills the settings from the row. LoadSkillLevelData comes after it, since the script's values
// for a level replace some of those read here.
int KSkill::GetInfoFromTabFile(KITabFile* file, int row) {
  if (!file || row < 0) return 0;
  for (const Number& n : kNumbers) {
    // Set beforehand, so the field gets the absent value even if GetInteger leaves the variable
    // alone.
    int value = n.absent;
    file->GetInteger(row, n.column, n.absent, &value);
    this->*n.value = n.isFlag ? value > 0 : value;
  }
  SkillName = text(*file, row, "SkillName", "", 32);
  SkillDesc = text(*file, row, "SkillDesc", "<null data>", 300);
  SkillIcon = text(*file, row, "SkillIcon", kDefaultIcon, 80);
  // The default given above is for a missing entry; this line also covers one that is there but
  // empty.
  if (SkillIcon.empty()) SkillIcon = kDefaultIcon;
  PreCastSpr = text(*file, row, "PreCastSpr", "", 100);
  ManCastSnd = text(*file, row, "ManCastSnd", "", 100);
  FMCastSnd = text(*file, row, "FMCastSnd", "", 100);
  // m_nBackRadius keeps the full radius, to which ChangeAttackRadius can return.
  AttackRadius = m_nBackRadius = limitedRadius(AttackRadius);
  // One bit for each relation that the skill may be aimed at. CanCastSkill compares it with the
  // relation between caster and target, so a skill with none of these flags accepts no character.
  m_nTargetMask = (TargetOther ? Relation::kDialog : 0) | (TargetEnemy ? Relation::kEnemy : 0) |
                  (TargetAlly ? Relation::kAlly : 0) | (TargetSelf ? Relation::kSelf : 0);
  return 1;
}

// The function "GetSkillLevelData" turns each setting of the row and the level into up to three numbers.
void KSkill::LoadSkillLevelData(unsigned long level, int row) {
  // Cleared before the first return, so that a skill loaded again without a script does not keep
  // the data of its former level.
  m_MissileProps.clear();
  m_EffectProps.clear();
  m_ExtraProps.clear();
  m_DamageProps = {};
  m_nDamageCount = 0;
  if (row < 2) return;
  KTabFile& table = *g_OrdinSkillsSetting;
  const std::string file = text(table, row, "LvlSetScript", "", 1200);
  if (file.empty()) return;
  KLuaScript script;
  script.InitForData();
  if (!script.Load(file.c_str(), 0)) return;
  const int top = script.SafeCallBegin();
  for (int i = 1; i <= kLevelSettings; ++i) {
    const std::string name = text(table, row, textf("LvlSetting%d", i).c_str(), "", 64);
    const std::string data = text(table, row, textf("LvlData%d", i).c_str(), "", 64);
    // A gap among the settings is skipped and the later ones are still read.
    if (name.empty()) continue;
    // Passes the setting's name, its data and the level, and expects one result. If the call fails
    // the loop ends, but what earlier settings have stored remains.
    if (!script.CallFunction("GetSkillLevelData", 1, "ssd", name.c_str(), data.c_str(),
                             static_cast<int>(level)))
      break;
    std::string result;
    // The type is asked first because Lua would also convert a text that looks like a number. A
    // number is made into text, so both kinds of result go through the same parser.
    if (int number = 0;
        lua_type(script.state(), -1) == LUA_TNUMBER && script.GetValuesFromStack("d", &number)) {
      result = std::to_string(number);
    } else if (lua_type(script.state(), -1) == LUA_TSTRING) {
      result = lua_tostring(script.state(), -1);
    } else {
      break;
    }
    if (!result.empty()) ParseString2MagicAttrib(level, name.c_str(), result.c_str());
  }
  // A break leads here as well, so each SafeCallBegin has its SafeCallEnd with the same stack top.
  script.SafeCallEnd(top);
}

// Sorts one attribute by its id: a setting of the skill itself, a property of its missiles,
// damage, an extra or an effect. 0 means that the name is empty or unknown and nothing was stored.
int KSkill::ParseString2MagicAttrib(unsigned long level, const char* name, const char* text) {
  if (!name || !text || !*name) return 0;
  const int id = magicAttributeOf(name);
  if (id < 0) return 0;
  KMagicAttrib attribute{.Type = id};
  const char* cursor = text;
  // Reads three numbers with commas between them: "10,2,5" gives 10, 2 and 5.
  for (int& value : attribute.Value) {
    value = ZRT_StringGetInt(&cursor, 0);
    ZRT_StringSkipSymbol(&cursor, ',');
  }
  const auto [v1, v2, v3] = attribute.Value;

  using namespace SkillAttribute;
  // These replace the value from the row and are not kept in any list.
  switch (id) {
    case kCost: CostValue = v1; return 1;
    case kCostType: SkillCostType = v1; return 1;
    case kCastDelay: TimePerCast = v1; return 1;
    case kMissiles: ChildSkillNum = v1; return 1;
    case kForm: MisslesForm = v1; return 1;
    case kParam1: Param1 = v1; return 1;
    case kParam2: Param2 = v2; return 1;
    case kAttackRadius: AttackRadius = m_nBackRadius = limitedRadius(v1); return 1;
    case kHorseCastDelay:
    case kHorseCastDelay2: TimePerCastOnHorse = v1; return 1;
    case kExperience: m_nExpNeeded = v1; return 1;
    case kDescription: m_szLevelDesc = text; return 1;
    case kEventLevel: EventSkillLevel = v1; return 1;
    default: break;
  }
  // Kept in the order of the script.
  if (id >= kFirstOfMissile && id <= kLastOfMissile) {
    m_MissileProps.push_back(attribute);
    return 1;
  }
  // Accepted and dropped. This must stand before the damage test: damagePlace gives -1 for these
  // types, and they would fall through to the lists further down.
  if (id >= kFirstReserved && id <= kLastReserved) return 1;
  // Damage has a fixed place for each type, with the reserved ones closed up: 56 goes to 0, 72 to
  // 16, 80 to 17 and 82 to 19.
  if (const int place = damagePlace(id); place >= 0) {
    m_DamageProps[static_cast<size_t>(place)] = attribute;
    ++m_nDamageCount;
    // This type is needed in both lists.
    if (id == kAutoAttack) m_ExtraProps.push_back(attribute);
    return 1;
  }
  const bool isEvent = (id >= kCollideEvent && id <= kFlyEvent) || id == kShowEvent;
  // A second number makes an attribute an extra. Events and enhancements may have one too and are
  // kept out here, or the switch below would never see an event with a time.
  if (v2 && !isEvent && !isEnhancement(id)) {
    if (id == kAutoReply) {  // its numbers are packed
      const int lvl = static_cast<int>(level);
      // The level goes into the upper 16 bits, the number from above the low byte of v1 into the
      // lower ones. At level 5, v1 = 179205 gives (179205 - 5) >> 8 = 700, packed as 5 << 16 | 700
      // = 328380.
      attribute.Value[0] = lvl << 16 | ((v1 - lvl) >> 8 & 0xFFFF);
      // Adds the multiples of 4608 to the rest: 9226 is 2 * 4608 + 10 and becomes 12.
      attribute.Value[2] = v3 / 4608 + v3 % 4608;
    }
    m_ExtraProps.push_back(attribute);
    return 1;
  }
  m_EffectProps.push_back(attribute);
  switch (id) {
    case kShowEvent: ShowEvent = v1; break;
    // For the four events below the first number switches the event and the third is the skill to
    // cast: "1,0,350" sets CollideEvent to 1 and CollidSkillId to 350. Both replace what the row
    // said.
    case kCollideEvent:
      CollidSkillId = v3;
      CollideEvent = v1 > 0;
      break;
    case kVanishEvent:
      VanishedSkillId = v3;
      VanishedEvent = v1 > 0;
      break;
    case kStartEvent:
      StartSkillId = v3;
      StartEvent = v1 > 0;
      break;
    case kFlyEvent:
      FlySkillId = v3;
      FlyEventTime = std::max(v2, 0);
      // KSkill has a method of the same name that hides the setting, hence the qualified name.
      SkillSettings::FlyEvent = v1 > 0;
      break;
    default: break;
  }
  return 1;
}

// Puts the full radius back if the wanted one reaches it or the present one is below 50, and
// returns the radius now in force.
int KSkill::ChangeAttackRadius(int radius) {
  if (radius >= m_nBackRadius || AttackRadius < 50) AttackRadius = m_nBackRadius;
  return AttackRadius;
}

// Applies the skill's enhancements of other skills to the character, who is both source and
// target. The list is a copy that lives only until the end of this function.
void KSkill::EnChanceSkill(int npc) const {
  if (!Npc->isSlot(npc)) return;
  std::vector<KMagicAttrib> enhancements;
  for (const KMagicAttrib& a : m_EffectProps)
    if (isEnhancement(a.Type)) enhancements.push_back(a);
  Npc[npc].SetImmediatelySkillEffect(npc, enhancements.data(), static_cast<int>(enhancements.size()));
}

int KSkill::GetSkillIdFromName(const char* name) {
  if (!name || !*name) return -1;
  // Asks for every id at level 1, as the name is the same whatever the level. If two skills share
  // a name the lowest id wins; the search may run through all ids, so it is not for use in each
  // tick.
  for (int id = 1; id <= KSkillManager::kMaxId; ++id) {
    const ISkill* const skill = g_SkillManager->GetSkill(id, 1);
    if (skill && skill->GetSkillName() == name) return id;
  }
  return -1;
}
