// Timed states. A node holds the attributes negated, so that applying them once more ends the effect.
#include "older/world/figures/KNpc.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"

namespace {

// Keeps a character's timed states in m_StateSkillList, one node for each skill, together with
// what they changed in his values. Setting a state finds its node or appends one, takes back the
// old attributes and applies the new ones. The node then stores them negated, so
// ClearStateSkillEffect only has to apply what is stored, while ReCalcStateEffect negates it again
// to bring the effect back. A Value of {5, -1, 0} is stored as {-5, 1, 0}.
KMagicAttrib negated(const KMagicAttrib& attrib) {
  const auto& [a, b, c] = attrib.Value;
  return {attrib.Type, {-a, -b, -c}};
}

int graphicsOf(int skill, int level) {
  // Levels above kMaxLevel are looked up as kMaxLevel; a skill that isn't found has no graphics,
  // 0.
  const KSkill* const found = g_SkillManager->ordinary(skill, std::min(level, KSkillManager::kMaxLevel));
  return found ? found->StateSpecialId : 0;
}

template <class Visit>
void eachState(const KList& list, Visit visit) {  // may delete the node
  for (KNode *next, *item = list.GetHead(); item; item = next) {
    next = item->GetNext();
    visit(static_cast<KStateNode*>(item));
  }
}

}  // namespace

KStateNode* KNpc::findState(int skill) const {
  for (KNode* item = m_StateSkillList.GetHead(); item; item = item->GetNext())
    if (auto* node = static_cast<KStateNode*>(item); node->m_SkillId == skill) return node;
  return nullptr;
}

KStateNode* KNpc::addState(int skill, int level, int time) {
  if (skill > KSkillManager::kMaxId) return nullptr;
  auto* const node = new KStateNode;
  node->m_SkillId = skill;
  node->m_Level = level;
  node->m_LeftTime = time;
  node->m_StateGraphics = graphicsOf(skill, level);
  m_StateSkillList.AddTail(node);
  return node;
}

// Takes back what the node holds and applies the new attributes instead.
void KNpc::exchangeState(KStateNode& node, int launcher, KMagicAttrib* attribs, int count) {
  for (int i = 0; i < count; ++i) {
    KMagicAttrib& stored = node.m_State[static_cast<size_t>(i)];
    // The old effect goes out first, slot by slot. With -30 stored and 40 new, -30 and 40 are
    // applied and -40 is stored. Type 0 marks an empty slot.
    if (stored.Type) ModifyAttrib(launcher, &stored);
    ModifyAttrib(launcher, &attribs[i]);
    stored = negated(attribs[i]);
  }
}

void KNpc::SetStateSkillEffect(int launcher, int skill, int level, KMagicAttrib* attribs, int count, int time,
                               int replace) {
  if (skill <= 0 || level <= 0 || !attribs || count <= 0) return;
  KStateNode* node = findState(skill);
  // The same level only gets its time renewed; replace forces the exchange even then.
  if (node && !replace && node->m_Level == level) {
    node->m_LeftTime = time;
    return;
  }
  if (!node) node = addState(skill, level, time);
  if (!node) return;
  node->m_Level = level;
  node->m_LeftTime = time;
  exchangeState(*node, launcher, attribs, std::min(count, kStateAttributes));
}

void KNpc::SetToolStateSkillEffect(int launcher, int skill, int level, KMagicAttrib* attribs, int count,
                                   int time) {
  if (skill <= 0 || level <= 0) return;
  // Without a time, the second value of the first attribute gives it.
  if (!time && attribs) time = attribs[0].Value[1];
  KStateNode* node = findState(skill);
  if (node && node->m_Level == level) {
    node->m_LeftTime = time;
    return;
  }
  if (node && count <= 0) return;
  if (!node) node = addState(skill, level, time);
  // A new state gets at least one attribute, even when count is 0, so attribs must hold one.
  if (node && attribs) exchangeState(*node, launcher, attribs, std::clamp(count, 1, kStateAttributes));
}

void KNpc::SetToolNoStateEffect(int, int skill, int level, int time) {
  if (skill <= 0 || level <= 0) return;
  KStateNode* const node = findState(skill);
  if (!node) {
    addState(skill, level, time);
    return;
  }
  if (node->m_Level != level) node->m_State[0] = node->m_State[1] = {};
  node->m_Level = level;
  node->m_LeftTime = time;
}

void KNpc::ReCalcStateEffect() {
  eachState(m_StateSkillList, [this](KStateNode* node) {
    // Both running and endless states count. The values must have been reset before, or the
    // effects would be added twice.
    if (!node->m_LeftTime) return;
    for (const KMagicAttrib& stored : node->m_State) {
      KMagicAttrib attrib = negated(stored);
      if (attrib.Type) ModifyAttrib(m_Index, &attrib);
    }
  });
}

void KNpc::ClearStateSkillEffect() {
  eachState(m_StateSkillList, [this](KStateNode* node) {
    // Endless and run-out states and those in lastingSkills stay in the list.
    if (node->m_LeftTime <= 0 || lastingSkills->contains(node->m_SkillId)) return;
    for (KMagicAttrib& stored : node->m_State)
      if (stored.Type) ModifyAttrib(m_Index, &stored);
    delete node;
  });
}

void KNpc::ClearNpcState() { m_StateSkillList.Delete(); }

int KNpc::GetSkillLeftTime(int skill) const {
  const KStateNode* const node = findState(skill);
  // -1 means that there is no such state, but an endless one is negative too; IsNpcStateExist
  // tells them apart.
  return node ? node->m_LeftTime : -1;
}

int KNpc::SetSkillLeftTime(int skill, int time) {
  KStateNode* const node = findState(skill);
  return node ? std::exchange(node->m_LeftTime, time) : 0;
}

bool KNpc::IsNpcStateExist(int skill) const { return skill > 0 && findState(skill); }

void KNpc::SetNpcState(const uint8_t* flags) {
  // flags must hold as many bytes as m_StateFlags, 18.
  if (flags) std::copy_n(flags, m_StateFlags.size(), m_StateFlags.begin());
}
