#pragma once
#include <array>
#include <string>

#include "core/memory/KNode.h"
#include "older/world/looks/NpcResTables.h"

class KTabFile;

// The description of one type of body. Players are put together from up to 24 parts in two layers; everything
// else is one sprite for each action, which is part 6 of layer 0.
class KNpcResNode : public KNode {
 public:
  KNpcResNode();
  ~KNpcResNode() override;

  int Init(const std::string& typeName, const CActionName& characterActions, const CActionName& npcActions);
  int CheckPartExist(int part) const;
  const SpriteInfo* sprite(int part, int action, int style, int layer) const;  // null: none
  int GetActNo(int npcAction, int weaponStyle, int onHorse) const;  // the action of the tables; -1: none
  int GetnSort(int action, int direction, int frame, int* out, int outCount) const;  // 0: nothing to draw
  const std::string& GetActionSoundName(int action) const;
  static std::string GetShadowName(const std::string& name);
  static std::string ComposePathAndName(const std::string& folder, std::string name);

  bool isOrdinary() const { return m_OrdinaryNpc; }
  const std::string& typeName() const { return m_TypeName; }
  const CShadowFileName& shadows() const { return m_Shadow; }

  // Nothing calls these.
  int GetFileName(int part, int action, int style, const char*, std::string& out, int layer = 0) const;
  int GetTotalFrames(int part, int action, int style, int missing, int layer = 0) const;
  int GetTotalDirs(int part, int action, int style, int missing, int layer = 0) const;
  int GetInterval(int part, int action, int style, int missing, int layer = 0) const;

 private:
  struct PartDescription {
    bool exists = false;
    std::string name, tableFile, infoFile;
  };
  int initOrdinary(const CActionName&);
  int initCharacter(KTabFile& kinds, int row, const CActionName&);
  void loadPart(int layer, int part, const CActionName&);
  void loadEquipStyle(size_t table, const std::string& file, const CActionName&);
  void loadShadowsAndSounds(const CActionName&);

  bool m_OrdinaryNpc = true;
  int m_PartCount = 0;
  std::string m_TypeName, m_ResPath;
  std::array<std::array<CRESINFO, kNpcParts>, kNpcLayers> m_PartRes;
  std::array<CEquipStyleTable, 2> m_EquipStyle;  // on foot, on horseback
  std::array<std::string, kMaxNpcActions> m_ActionSound;
  CSortTable m_SortTable;
  std::array<PartDescription, kNpcParts> m_PartDesc;
  CShadowFileName m_Shadow;
};
