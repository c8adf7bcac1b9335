#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "older/world/looks/KNpcBlur.h"
#include "older/world/looks/KRUImage.h"
#include "older/world/looks/KSprControl.h"
#include "older/world/looks/NpcResTables.h"
#include "older/world/map/KIpotLeaf.h"

class KList;
class KNpcResList;
class KNpcResNode;

struct KStateSpr {    // the graphics of a state or a title
  int m_StateId = 0;  // 0: none
  int m_Position = 0;
  int m_Loop = 0;
  int m_BehindFrom = 0, m_BehindTo = 0;
  KSprControl m_Spr;

  void set(int id, const CStateMagicTable::Graphics&);
  void Release() { *this = {}; }
  bool isBehind() const;  // the body, with the current frame
};

enum class KE_NPCRES_PART : int { Helm, Armor, Weapon, Horse, Cloak, Count };

// What a character looks like: its sprites, its shadow, effects and titles, the sound of what it does.
class KNpcRes {
 public:
  KNpcRes();
  virtual ~KNpcRes();
  KNpcRes(const KNpcRes&) = delete;
  KNpcRes& operator=(const KNpcRes&) = delete;

  int Init(const std::string& typeName, KNpcResList&, int npcIndex);  // 0: no such type, nothing is drawn
  void SetPos(int npcIndex, int x, int y, int z, int focus, int skipTree);
  void Remove(int npcIndex);

  // What it does and wears
  int SetDoing(int npcAction);
  void UpdateActionNormal();
  int SetRideHorse(int onHorse);
  int SetPartInfo(int layer, int group, int style, int extra);
  int ChangeFeature(const std::string& typeName, int helm, int armor, int weapon, int horse, int cloak);

  // Effects
  void SetState(const uint8_t* stateBytes, KNpcResList&);  // 18 numbers of graphics
  void SetSprState(int titleRow, KNpcResList&);
  void SetSpecialSpr(const char* file, int arg);  // shown once
  void SetFrameSpr(const char* file, int x, int y, int height, int defaultInterval, int = 0);
  void SetMenuStateSpr(int menuState);
  void SetMenuState(int menuState, const char* name = nullptr, int = 0);
  int GetMenuState() const { return m_SleepState ? m_SleepState : m_MenuState; }

  // Sounds
  const std::string& GetSoundName();
  void PlaySound(int = 0, int = 0);
  void StopSound();

  // While a frame is drawn. frameCount and curFrame: the ticks of what the character does.
  virtual void Draw(int npcIndex, int dir64, int frameCount, int curFrame, int positionsLocal);
  int DrawMenuState(int height, int npcIndex);
  void SetBlur(int on) { m_BlurOn = on; }
  void DrawBlur(int copy) { m_Blur.Draw(copy); }
  void CreateBlur(int npcIndex, int distance, int dir64);

  bool hasMenuState() const { return GetMenuState() != 0; }

  // Nothing calls these.
  void SetState(const KList& stateList, KNpcResList&);  // of KStateNode
  int SetAction(int npcAction);
  int UpdateAction(int force);
  int SetHelm(int style);
  int SetArmor(int style);
  int SetWeapon(int style);
  int SetHorse(int style);
  int SetPifeng(int style);
  int SetChiBang(int style);
  void SetSleepState(int on);
  int GetSleepState() const { return m_SleepState != 0; }
  static void SetClientSpr() {}
  static int GetSndVolume(int = 0);
  static std::string GetShadowName(const std::string& name);
  int GetNormalNpcStandDir(int frame) const;
  void DrawBorder();
  void clearBlur() { m_Blur.clearBlur(); }

 protected:
  // How the plain body and that of the Vietnamese edition differ.
  struct Style {
    int head, title;  // heights of the states and the title above it
    bool sounds;
  };
  void drawBody(int npcIndex, int dir64, int frameCount, int curFrame, int positionsLocal, const Style&);

 private:
  class Batch;
  struct Sorting {
    int direction = 0, frame = 0;  // of the last part that was moved on
  };
  Sorting stepFreely(int dir64);
  Sorting stepWithAction(int dir64, int frameCount, int curFrame);
  void stepEffects();
  void captureTrail(int npcIndex, int dx, int dy, uint8_t alpha);  // a copy at this distance

  void loadPart(int layer, int part, int style, int numbersFrom);
  void loadGroup(int group, int style, int layer, int numbersFrom);
  void releaseGroup(int group, int layer);
  bool takeAction(int npcAction, int weapon);
  void setShadow();

  // Only for functions that nothing calls
  int setGroup(int group, int style, int& stored);

 protected:
  int m_NpcAction = -1;  // what the character does; at first nothing, so that the first action is taken
  int m_ResAction = 0;   // the column of the part tables
  bool m_OrdinaryNpc = true;
  int m_PosX = 0, m_PosY = 0, m_PosZ = 0;
  int m_NpcIndex = 0;
  SceneLeaf m_TreeLeaf;
  int m_HelmStyle = 0, m_ArmorStyle = 0, m_WeaponStyle = 0, m_HorseStyle = 0, m_PifengStyle = 0,
      m_ChibangStyle = 0;
  int m_RideHorse = 0;
  int m_BlurOn = 0;
  std::string m_SoundName;
  int m_BegunAction = -1;  // whose first quarter is shown, at which its sound starts; -1: none
  struct PartInfo {
    int style = 0, extra = 0;
  };
  std::array<std::array<PartInfo, static_cast<size_t>(KE_NPCRES_PART::Count)>, kNpcLayers> m_PartInfo{};
  std::array<std::array<KSprControl, kNpcParts>, kNpcLayers> m_Parts;
  KSprControl m_ShadowSpr;
  std::array<KStateSpr, 18> m_StateSpr;  // 0 to 5 head, 6 to 11 body, 12 to 17 foot
  KSprControl m_SpecialSpr, m_FrameSpr, m_MenuStateSpr;
  int m_MenuState = 0, m_PrevMenuState = 0, m_SleepState = 0;
  std::array<int, kNpcParts> m_SortOrder{};
  KNpcBlur m_Blur;
  KNpcResNode* m_ResNode = nullptr;
  std::array<KStateSpr, 3> m_TitleSpr;  // head, body, foot
};
