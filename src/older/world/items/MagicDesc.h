#pragma once
// Texts for attributes of items and skills.
#include <string>

#include "core/Global.h"
#include "core/settings/KIniFile.h"

struct KMagicAttrib;

const char* g_MagicID2String(int kind);  // its name in all tables; "normal_end" for an unknown kind
int g_String2MagicID(const char* name);  // -1: no such name

class KMagicDesc {
 public:
  KMagicDesc() { Init(); }
  int Init();
  std::string GetDesc_New(const KMagicAttrib*);  // skills in brackets, factions by the name to show

  // Nothing calls this.
  std::string GetDesc(const KMagicAttrib*);  // "" without a template

 private:
  std::string expand(const KMagicAttrib*, bool newer);
  KIniFile m_templates;
};
inline Global<KMagicDesc> g_MagicDesc;
