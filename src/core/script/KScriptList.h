#pragma once
#include <list>
#include <memory>

#include "core/memory/KCache.h"
#include "core/script/KStepLuaScript.h"

// The step scripts that run side by side.
class KScriptList {
 public:
  KStepLuaScript* Add(std::unique_ptr<KStepLuaScript>);
  KStepLuaScript* GetScript(const lua_State*) const;  // null when it isn't in the list
  KStepLuaScript* GetScript(int number) const;        // by ScriptNumber
  void Activate();  // runs one step of each script and removes finished ones
  void SendMessage(const char* name, const char* data) const;
  bool IsEmpty() const { return m_scripts.empty(); }

 private:
  std::list<std::unique_ptr<KStepLuaScript>> m_scripts;
};

// Ordinary scripts by file name, loaded once.
class KScriptCache : public KCache {
 public:
  ~KScriptCache() override { Release(); }
  bool LoadNode(KCacheNode*) override;
  void FreeNode(KCacheNode*) override;
  static KLuaScript* script(const KCacheNode* node) { return static_cast<KLuaScript*>(node->m_data); }
};
