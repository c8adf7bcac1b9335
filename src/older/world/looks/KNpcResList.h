#pragma once
#include <array>
#include <string>

#include "core/Global.h"
#include "core/memory/KNode.h"
#include "core/settings/KTabFile.h"
#include "older/world/looks/KNpcResNode.h"
#include "older/world/player/KPlayerMenuState.h"

// All types of bodies, each read at its first use, and the tables that they share.
class KNpcResList {
 public:
  KNpcResList();
  ~KNpcResList();
  int Init();  // `g_NpcResList` does it at its first use; 0: a table is missing, and those after it too
  KNpcResNode* FindNpcRes(const std::string& typeName) const;
  KNpcResNode* AddNpcRes(const std::string& typeName);  // null: no such type
  int ClearAllNpcRes();

  CActionName m_CharacterActions, m_NpcActions;
  CStateMagicTable m_StateGraphics;
  KPlayerMenuStateGraph m_MenuStateGraph;

  // Nothing calls this.
  int ClearOneNpcRes(const std::string& typeName);  // not while a character has this look

 private:
  KList m_List;
};
extern Global<KNpcResList> g_NpcResList;
extern Global<KTabFile> g_NpcKindFile;  // the types of bodies
