#pragma once
// What the world asks of the layer that shows it. `KgameWorld` of src/older/windows is the real one, and
// tests record the calls (tests/older/world/Recording.h). Operations do nothing here. Main thread.
#include <any>
#include <cstdint>
#include <span>

#include "core/Rect.h"
#include "engine/base/Geometry.h"
#include "older/world/looks/KRUImage.h"
#include "older/world/map/MapGeometry.h"

struct KSystemMessage;
struct KUiObjAtRegion;

class GameLayer {
 public:
  virtual ~GameLayer() = default;

  // See Notices.h.
  virtual void CoreDataChangedCallback(const std::any& /*notice*/) {}

  // Boxes, chat and windows
  virtual void ccMessageBox_new(const char* /*text*/, const char* /*title*/, bool /*replace*/, int /*kind*/,
                                int, int) {}
  virtual void ChannelMessageArrival(unsigned /*channel*/, const char* /*sender*/, const char* /*text*/,
                                     uint16_t /*length*/, bool, unsigned, int) {}
  virtual void MSNMessageArrival(const char* /*sender*/, const char* /*receiver*/, const char* /*text*/,
                                 uint16_t /*length*/, bool, unsigned, bool) {}
  virtual void NotifyChannelID(const char* /*name*/, unsigned /*id*/, uint8_t) {}
  virtual void PostGameMessage(int /*channel*/, int /*cost*/, const char* /*text*/, int /*length*/, int) {}
  virtual void KickOutGame() {}
  virtual bool CheckOpenUI(int /*tag*/) { return false; }
  virtual void CloseOpenUI(int /*tag*/) {}
  virtual void setPadCanMove(int /*kind*/, bool) {}

  virtual void upTaskdata(int /*task*/) {}           // a task's value has changed
  virtual bool opensCompanionBag() { return true; }  // else no loot goes there

  // Items and skills on the HUD
  virtual int CheckImmediacyBox(int /*genre*/, int /*detail*/, int /*particular*/) { return 0; }
  virtual void UpdateItemImmediacyBox() {}
  virtual void upItemDataUi(KUiObjAtRegion*, KUiObjAtRegion* /*second*/, int /*kind*/) {}
  virtual void activateAuras() {}                            // those on the skill keys
  virtual bool InAuxiliary(int /*skill*/) { return false; }  // whether a skill key holds it
  // The player aims skills by hand and lets automatic play fight: no target is followed then.
  virtual bool isAimingByHand() { return false; }
  virtual bool isSteering() { return false; }            // the player holds the stick
  virtual bool isPlayerHere() { return false; }          // he has touched the screen within the last minute
  virtual int auxiliarySkill(int /*key*/) { return 0; }  // on a skill key, from 0; 0: none
  virtual void useAura(int /*key*/) {}                   // the one on that key
  // Takes the oldest waiting question of a kind out of the list: 7 an invitation to a team, 8 an application.
  // Returns who asks; 0: none.
  virtual uint32_t takeWaitingQuestion(int /*kind*/) { return 0; }
  virtual void setSkillNextUseTime(uint32_t /*tick*/, int /*skill*/) {}

  // The picture of the world
  virtual void setIsPaint(bool) {}
  virtual void FreeAllSprite() {}
  // Draws `count` records at once, while a frame is drawn. `tint`: 1 to 3 color them, 6 blurs.
  // `style` 6: trails.
  virtual void getIniDataForGame(int /*count*/, const KRepresentUnit* /*first*/, DrawKind, bool /*local*/,
                                 int /*lookupKind*/, int /*tint*/, float /*style*/) {}
  virtual void MoveObject(int /*kind*/, int /*index*/, bool /*remove*/, int /*x*/, int /*y*/, int /*z*/) {}
  virtual void RemoveObject(int /*kind*/, int /*index*/) {}
  virtual void ClearOtherNode(int /*mode*/, int /*npc*/) {}   // its plate and numbers; mode 1: only once
  virtual void ClearObjNode(int /*mode*/, int /*object*/) {}  // its name; mode 1: only once
  virtual void setUiplayerPos(int /*npc*/, int /*x*/, int /*y*/, int /*z*/) {}
  virtual void setBuWeiHide(int /*npc*/, bool /*visible*/, int) {}
  virtual void DrawPrimitives_NpcOther(int /*npc*/, int /*kind*/, bool) {}
  virtual void DrawPrimitives_NpcBlood(int /*npc*/, int /*row*/, const char* /*text*/, int /*x*/, int /*y*/,
                                       float /*above*/, bool /*remove*/) {}
  virtual void DrawPrimitives_obj(int /*object*/, const KRUImage&, engine::Color3B, const char* /*name*/) {}
  virtual void DrawPrimitives_minmap(int /*x*/, int /*y*/, tagRECT, const char* /*picture*/,
                                     int /*mapType*/) {}

  // Nothing calls these.
  virtual int GetKind_TalkDialog1() { return -1; }  // of the open question; -1: none
  virtual void DrawPrimitives_RolePoint(int /*count*/, const KRepresentUnit*, bool /*local*/) {}
  // Draws a region's ground from a picture, which is made once. False: there is none yet.
  virtual bool checkAndPaint_full(map::Region, int /*map*/) { return false; }
  virtual void Draw_Full_map(std::span<const KRUImage> /*tiles*/, map::Region, int /*map*/) {}  // makes it
  virtual void Draw_Part_map(std::span<const KRUImagePart>, map::Region, int /*map*/) {}  // draws onto it
};

GameLayer& gameLayer();  // an empty layer while no game is shown, so that callers needn't test for null
void setGameLayer(GameLayer*);
