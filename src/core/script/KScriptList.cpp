// Only story scripts use this, and nothing runs those.
#include "core/script/KScriptList.h"

namespace {
constexpr int kKilobytesBetweenSteps = 200;  // the garbage collection threshold of a script
}

// The list keeps ownership. The returned pointer is valid until Activate removes the finished
// script.
KStepLuaScript* KScriptList::Add(std::unique_ptr<KStepLuaScript> script) {
  return m_scripts.emplace_back(std::move(script)).get();
}

// A null state finds nothing, even if a script in the list has no state yet.
KStepLuaScript* KScriptList::GetScript(const lua_State* state) const {
  for (const auto& script : m_scripts)
    if (state && script->state() == state) return script.get();
  return nullptr;
}

KStepLuaScript* KScriptList::GetScript(int number) const {
  // Scripts without a state are skipped, because their number would be 0, which means "none".
  for (const auto& script : m_scripts)
    if (script->state() && ScriptNumber(script->state()) == number) return script.get();
  return nullptr;
}

void KScriptList::Activate() {
  for (auto it = m_scripts.begin(); it != m_scripts.end();) {
    if ((*it)->Active()) {
      it = m_scripts.erase(it);
    } else {
      // Lua replaces the threshold after a collection, so it is set again after each step.
      if ((*it)->state()) lua_setgcthreshold((*it)->state(), kKilobytesBetweenSteps);
      ++it;
    }
  }
}

void KScriptList::SendMessage(const char* name, const char* data) const {
  for (const auto& script : m_scripts) script->AddMessage(nullptr, name, data);
}

bool KScriptCache::LoadNode(KCacheNode* node) {
  auto script = std::make_unique<KLuaScript>();
  const bool good = script->InitForData() && script->Load(node->GetName(), 0);
  // On success the node owns the script until FreeNode; on failure the unique_ptr deletes it.
  node->m_data = good ? script.release() : nullptr;
  return good;
}

void KScriptCache::FreeNode(KCacheNode* node) {
  delete script(node);
  node->m_data = nullptr;
}
