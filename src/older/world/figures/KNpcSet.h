#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>

#include "core/memory/KLinkArray.h"
#include "older/world/figures/KNpcGold.h"
#include "older/world/figures/KNpcTemplate.h"
#include "older/world/figures/NpcCodes.h"
#include "older/world/shell/Globals.h"

struct KClientNpcID;
struct KUiPlayerItem;

struct PlayerBaseValue {  // "\settings\npc\player\BaseValue.ini"; men first
  std::array<int, 2> StandFrame{15, 15}, WalkFrame{15, 15}, RunFrame{15, 15};
  int WalkSpeed = 5, RunSpeed = 10, AttackFrame = 20, HurtFrame = 12;
};

struct MapNpc {  // a character in the data of a map
  int templateRow = 0;
  int x = 0, y = 0;
  bool golden = false;
  std::string name;
  int level = 1;
  int kind = 0, camp = 0, series = 0;
  std::string script;
};

// All characters in `Npc`. Slots begin at 1, so 0 means none. To visit them, the newest first:
//   for (int slot = NpcSet->GetNextIdx(0); slot; slot = NpcSet->GetNextIdx(slot))
// Read the next slot before you remove one.
class KNpcSet {
 public:
  KNpcSet();
  virtual ~KNpcSet();
  void Init();
  virtual int Release();  // forgets the templates
  void LoadPlayerBaseValue(const char* path);

  int FindFreeNpcSet() const { return m_FreeIdx.GetNext(0); }
  int GetNextIdx(int slot) const { return slot >= 0 && slot < kNpcSlots ? m_UseIdx.GetNext(slot) : 0; }
  int GetNPCBaiTan(int slot) const;

  // Adding. Each returns the slot; 0: nothing was added. `templateAndLevel`: template << 16 | level.
  int AddServerNpcA(int templateAndLevel, int subWorld, int x, int y, int goldType);
  int AddServerNpcB(int templateAndLevel, int subWorld, int region, int mapX, int mapY, int offX, int offY,
                    int goldType);
  void InsertNpcToRegion(int region);  // a region of the current map has just been loaded

  // Removing. The caller of `Remove` takes it out of its region first.
  void Remove(int slot, int = 0);
  void RemoveAll();
  void CheckBalance();  // once a tick: frees what the server no longer mentions
  void ClearActivateFlagOfAllNpc();

  // Searching. 0: none
  int SearchID(uint32_t id) const;
  int SearchName(const char* name, int kind) const;  // kind -1: any
  int SearchGSName(const char* ownerName) const;
  int SearchNpcAt(int screenX, int screenY, int relationMask, int range) const;

  // Distances in map units and, for GetMapDis, in cells
  int GetDistance(int a, int b) const;
  int GetDistanceSquare(int a, int b) const;
  int GetMapDisX(int a, int b) const;
  int GetMapDisY(int a, int b) const;

  int GetRelation(int a, int b) const;  // a flag of Relation; the order matters for the local player
  static int GenOneRelation(int kind1, int kind2, int camp1, int camp2);
  int GenRelationTable();

  // Players around the local one
  int GetAroundPlayer(KUiPlayerItem*, int max) const;
  int GetAroundPlayerForTeamInvite(KUiPlayerItem*, int mode) const;

  // What is shown over heads
  bool CheckShowName() const { return m_ShowFlags & 2; }
  bool CheckShowLife() const { return m_ShowFlags & 4; }

  // Characters that the server was asked about
  bool IsNpcRequestExist(uint32_t id) const { return GetRequestIndex(id) != 0; }
  int GetRequestIndex(uint32_t id) const;
  void InsertNpcRequest(uint32_t id);
  void RemoveNpcRequest(uint32_t id);

  // The table of exceptions, which has no file
  static bool CheckForBit(const int* values, const char* column, int count);

  KNpcTemplate* GetTemplate(int templateRow, int level);  // null: none

  KNpcGoldTemplate m_GoldTemplate;
  KInstantSpecial m_InstantSpecial;
  PlayerBaseValue m_PlayerBaseValue;

  // Nothing calls these.
  void SetID(int slot);
  bool IsNpcExist(int slot, uint32_t id) const;
  int AddMapNpc(int subWorld, const MapNpc&);
  int AddClientNpc(int templateRow, int regionX, int regionY, int x, int y, int number);
  int Addyabiao(int templateAndLevel, int subWorld, int x, int y, int, int, int ownerSlot, int);
  int AddTongBan(int templateAndLevel, int subWorld, int x, int y, int, int, int ownerSlot, int);
  int DelNpcInNpcSet(int templateRow);
  int SearchClientID(const KClientNpcID&) const;
  int SearchNameID(uint32_t nameId) const;  // players only
  int SearchNpcSettingID(const char* name) const;
  int SearchGSNameInMap(const char* ownerName, int mapId) const;     // how many
  int SearchNameInMap(const char* name, int mapId, int mode) const;  // mode 1: the slot, else how many
  static int SearchByTongName(const char*) { return 0; }
  void GetAroundOpenCaptain(int campFilter) const;
  void SetShowChatFlag(int on) { setShown(1, on); }
  void SetShowNameFlag(int on) { setShown(2, on); }
  void SetShowLifeFlag(int on) { setShown(4, on); }
  void SetShowManaFlag(int on) { setShown(8, on); }
  bool CheckShowChat() const { return m_ShowFlags & 1; }
  bool CheckShowMana() const { return m_ShowFlags & 8; }
  static bool CheckThisNpc(int value, const char* column);

 private:
  int m_NpcIdCounter = 1;
  KLinkArray m_FreeIdx, m_UseIdx;
  mutable std::array<int, 1024> m_FoundAt{};  // by the id's last bits: where SearchID found it before
  std::unordered_map<uint32_t, std::unique_ptr<KNpcTemplate>> m_TemplateMap;
  uint32_t m_ShowFlags = 0;
  struct AskedNpc {
    uint32_t id = 0, tick = 0;
  };
  std::array<AskedNpc, 200> m_Request{};
  KLinkArray m_RequestFreeIdx, m_RequestUseIdx;
  std::array<std::array<std::array<std::array<uint8_t, 9>, 9>, 6>, 6> m_RelationTable{};  // kinds, camps

  // Only for functions that nothing calls
  void setShown(uint32_t flag, int on) { m_ShowFlags = on ? m_ShowFlags | flag : m_ShowFlags & ~flag; }
  int addOwned(int templateAndLevel, int subWorld, int x, int y, int ownerSlot, int mark);
};
