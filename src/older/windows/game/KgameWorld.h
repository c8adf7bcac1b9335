#pragma once
// The layer that shows the older game: the world, the HUD and all dialogs. Its operations are written beside
// what they open or update: `openStorebox` in windows/items/KuistoreBox.cpp, for example. The Vietnamese
// edition replaces the virtual ones. Main thread.
#include <memory>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "older/windows/game/DialogSlot.h"
#include "older/world/shell/GameLayer.h"

struct KClientTongInfo;
struct KNewsMessage;
struct KRankMessage;
struct KTaskPathInfo;
struct KUiInformationParam;
struct KUiJinDuTiaoInfo;
struct KUiNpcSpr;
struct KUiPlayerItem;
struct KUiPlayerTeam;
struct KUiQuestionAndAnswer;
struct KUiReward;
struct KUiSkillData;

class ChatBar;
class Hud;
class KuiMinMap;
class KuiWarnInfo;
class GameLoop;
class Plates;
class AttackKeys;
class RegionPictures;
class WorldTouches;

class KgameWorld : public Layer, public GameLayer {
 public:
  static Scene* scene();  // a scene with this layer
  bool init();
  ~KgameWorld() override;

  // ---- Its parts. Each has a class of its own in game/ or draw/, and a subclass where the edition differs.
  std::shared_ptr<GameLoop> m_loop;          // messages, ticks and the lost connection
  std::shared_ptr<Hud> m_hud;                // bars, menus, the stick
  std::shared_ptr<AttackKeys> m_attackKeys;  // the main attack and the eight keys beside it
  std::shared_ptr<WorldTouches> m_touches;   // taps on the world
  std::shared_ptr<ChatBar> m_chatBar;
  std::shared_ptr<Plates> m_plates;
  std::shared_ptr<RegionPictures> m_regionPictures;  // of the ground

  // ---- Its own layers, at (0, 0). The world's bodies and ground are no nodes: draw/DirectDrawing.h.
  Node* m_pMapLayer = nullptr;
  Node* m_pBigMapLayer = nullptr;
  Node* m_pNpcOtherLayer = nullptr;  // names, bars and bubbles
  Node* m_pObjectLayer = nullptr;    // names of things on the ground
  Node* m_pNpcLayer = nullptr;       // pictures of characters' states
  Node* m_pMissleLayer = nullptr;
  Node* m_pSpecialMissleLayer = nullptr;
  Node* m_pBloodLayer = nullptr;  // damage numbers
  Node* m_pAboveHeadLayer = nullptr;
  Node* m_pRolePointLayer = nullptr;  // of the HUD: the map and the menu beside it
  Node* m_pChatBarLayer = nullptr;

  Vec2 m_lastTouch;          // the last touch on the world, y down
  bool m_bFightNpc = false;  // automatic play attacks monsters
  int m_nSkillAimMode = 0;   // how skills find their target

  // ---- The frame
  void update(float seconds) override;
  void draw(engine::Painter&, const engine::Transform&) override;
  void setIsPaint(bool) override;  // false: the own character is stale
  void FreeAllSprite() override;   // empties the layers of ground, names and numbers
  void scaleKgameWorld(float factor);

  // ---- Message boxes, and the end of the game
  static constexpr int kTextBox = 1, kRelinkBox = 2;  // kinds; the second one connects again
  void KickOutGame() override;
  void ccMessageBox_new(const char* text, const char* title, bool replace, int kind, int value,
                        int value2) override;

  static void cleanClient();       // closes both connections
  KuiWarnInfo* relinkBox() const;  // null: no connection is lost. The world stands still behind it
  void enterAgain();               // another connection: makes room for what the server sends
  int CheckImmediacyBox(int genre, int detail, int particular) override;
  void clearQuickItems();  // of the bar for quick use

  // ---- Drawing; see GameLayer
  void getIniDataForGame(int count, const KRepresentUnit* first, DrawKind, bool local, int lookupKind,
                         int tint, float trailStyle) override;
  void DrawPrimitives_minmap(int x, int y, tagRECT regions, const char* picture, int mapType) override;
  void DrawPrimitives_obj(int object, const KRUImage&, Color3B, const char* name) override;
  int objectNamedAt(Vec2) const;  // the thing on the ground whose name is there; 0: none
  void MoveObject(int kind, int index, bool remove, int x, int y, int z) override;
  void RemoveObject(int kind, int index) override;
  void ClearOtherNode(int mode, int npc) override;
  void DrawPrimitives_NpcOther(int npc, int kind, bool) override;
  void setBuWeiHide(int npc, bool visible, int) override;
  void DrawPrimitives_NpcBlood(int npc, int row, const char* text, int x, int y, float above,
                               bool remove) override;
  void ClearObjNode(int mode, int object) override;
  void setUiplayerPos(int npc, int x, int y, int z) override;

  // ---- Dialogs. Whoever removes one, its effects on others end with it.
  void open(const DialogSlot&, Node* dialog);  // replaces an open one; null opens nothing
  void close(const DialogSlot&);
  bool closeOrRaise(const DialogSlot&);  // for its key: raises one that another hides. False: not open
  bool isOpen(const DialogSlot&) const;  // a kept one: while it is visible
  void updateOpenState();                // after one that is kept was shown or hidden
  template <class T = Node>
  T* dialog(const DialogSlot& slot) const {  // null: not open
    return child<T>(slot.tag);
  }
  void closeDialog(bool all);  // those that are in each other's way; all: the team's frames and auto-play too
  bool CanOpenUI() const;      // whether one more dialog of the edition may open
  bool CheckOpenUI(int tag) override;
  void CloseOpenUI(int tag) override;
  bool blocksWalking() const;                   // whether an open dialog keeps taps on the map from walking
  void setDialogEnble(bool);                    // whether the HUD's menus take touches
  void setPadCanMove(int kind, bool) override;  // kind 0: whether windows can be dragged

  // ---- Opened and updated by the world's notices
  void CoreDataChangedCallback(const std::any& notice) override;
  void CreatTalkDialog(KUiInformationParam*, int pages);
  void CreatNpcDialog(KUiQuestionAndAnswer*, KUiNpcSpr* picture, int value);
  virtual void openNpcshop(int shop);
  virtual void openStorebox();
  virtual bool coversChat(const DialogSlot& open) const { return open.hidesChat; }  // its last lines
  virtual bool asksStoragePassword() const { return false; }  // the storage's window has keys for it
  virtual void openGive(const char* text, const char* title, int kind, const char* first, const char* second);
  virtual void openstringBox(const char* title, int kind, int length, const char* first, const char* second,
                             int flag);
  void openlaotou(const KUiReward*);
  void openProgressbar(const KUiJinDuTiaoInfo*);  // null: closes the running one
  virtual void OpenViewStateDialog(KUiPlayerItem*);
  void OpenPlayerShopDialog(KUiPlayerItem*);
  virtual void OpenPlayerTradeDialog(KUiPlayerItem*);
  virtual void OpenSelNpcDialog(int npc, int value);
  virtual void OpenCreatTongSheet();
  void OpenComItemDialog();
  void OpenWenItemDialog();
  void OpenWindow_DuanZhao(int kind);
  void OpenItenLinkDialog(KUiPlayerItem*);
  void OpenFlyNewsDialog_a(KNewsMessage*, void* time);
  void OpenFlyNewsDialog_b(KNewsMessage*, void* time);
  virtual float newsShift() const { return 0; }
  void NewRankArrive(unsigned list, KRankMessage*);
  void taskCilentMsgArrival(KNewsMessage*, int, int value);
  void taskCilentFindPathArrival(KTaskPathInfo*, int, int value);
  void taskTraceMsgArrival(KNewsMessage*, int, int value);
  void taskTraceFindPathArrival(KTaskPathInfo*, int, int value);
  void upTaskdata(int value) override;

  void UpdateItem(KUiObjAtRegion*, int placed);
  void UpdateItemEx(KUiObjAtRegion*, int placed);
  void open2CloseItemPad(bool reopen);  // the bag goes; it can come back as new
  // That window goes when the player closes the bag, because it covers the key that would open the bag again.
  void closeWithBag(const DialogSlot&);
  void upItemDataUi(KUiObjAtRegion*, KUiObjAtRegion* second, int kind) override;
  bool getPadCondition(int item) const;  // whether the open crafting window takes it
  void UpdateStoreBox(KUiObjAtRegion*, int placed);
  void UpdateExBox(KUiObjAtRegion*, int placed, int container);
  void UpdateGiveItem(KUiObjAtRegion*, int placed);
  void UpdateImmediaItem(int slot, int kind, int index);
  void UpdateItemImmediacyBox() override;
  void OnSelfChangedItem(KUiObjAtRegion*, int placed);
  void OnTarChangedItem(KUiObjAtRegion*, int placed);
  void UpdateTradeOperData();
  void UpdateTradeEnd();
  void UpPlayerShopData();
  void ClosePlayerShop();
  void UpdateSkill(KUiSkillData*, int place);
  void UpdateDataTeam(KUiPlayerTeam*);
  void UpDataToTeamInfo(KUiPlayerTeam*);

  // ---- Chat; see windows/chat/ChatBar.h
  void QueryAllChannel();
  void addExpLabel(KSystemMessage*);
  void AMessageArrival(KSystemMessage*, void* parameter);
  void ChannelMessageArrival(unsigned channel, const char* sender, const char* text, uint16_t length,
                             bool shows, unsigned link, int) override;
  void MSNMessageArrival(const char* partner, const char* receiver, const char* text, uint16_t length, bool,
                         unsigned link, bool own) override;
  void NotifyChannelID(const char* name, unsigned channel, uint8_t cost) override;
  void setInputMsg(const std::string& text);  // into the line that the player types, unless it names an item
  void setchatInputText(const std::string& text);
  std::string getchatInputText() const;
  void setchatDelegate(bool);  // shows or hides the last lines
  void setchatCurChannel(const char* name);
  void hidechatCallback(Node* sender);
  void hideListBoxMenu(Node* sender);
  void playerfunCallback(Node* sender);
  void onsendCallback(Node* sender);
  void setUpChatChannel() { m_nTongNameCountdown = 90; }
  int m_nTongNameCountdown = 90;  // 60ths of a second until the chat learns the guild's name

  // ---- For automatic play; see windows/autoplay/AutoPlayLayer.cpp
  void PostGameMessage(int channel, int costKind, const char* text, int length, int) override;
  int auxiliarySkill(int key) override;
  void useAura(int key) override;
  uint32_t takeWaitingQuestion(int kind) override;

  // ---- Keys of the HUD
  virtual void hideItemCallback(Node* sender);
  virtual void huodongCallback(Node* sender);
  void autoCallback_(Node* sender);
  virtual void mianExcCallback(Node* sender);
  virtual void mianPkCallback(Node* sender);
  virtual void mSkillsCallback(Node* sender);
  virtual void mOptionsCallback(Node* sender);
  virtual void mQizCallback(Node* sender);
  virtual void mFactionCallback(Node* sender);
  virtual void mItemsCallback(Node* sender);
  virtual void mianHorseCallback(Node* sender);
  virtual void mianSitCallback(Node* sender);
  virtual void mianRunCallback(Node* sender);
  virtual void maxmapCallBackFunc(Node* sender);
  virtual void mRoleStatusCallback(Node* sender);
  virtual void mTaskCallback(Node* sender);
  virtual void mTeamCallback(Node* sender);
  virtual void mFriendCallback(Node*) {}   // the Vietnamese edition's
  virtual void mMessageCallback(Node*) {}  // the Vietnamese edition's: the next of the queued invitations
  void mItemExCallback(Node* sender);
  void mianSortSillCallback(Node* sender);  // tag 1: the picker on the left, 2: on the right
  void playerSellCallback(Node* sender);
  void qiangItemCallback(Node* sender);
  void mPaimaiCallback(Node*) {}
  void caveCallback(Node* sender);
  void pickCallback(Node* sender);
  void useModelCallback(Node* sender);
  void mianSkillCallback(Node* sender);
  void startOpenAuto(Node* sender);
  // The dialog of automatic play; null: it can't open. `start`: also switches automatic play on.
  Node* autoCallback(Node* sender, bool start);
  void openMaxMap() { maxmapCallBackFunc(nullptr); }

  virtual void setattackSprInfo(int skill, int genre, const char* picture, bool save);  // the main attack
  void setaauxiliaryskillInfo(int skill, int model, int genre, const char* picture, bool toggle);
  void customSkillAttack(int skill, float x, float y);  // at a point of the screen, y down
  bool InAuxiliary(int skill) override;
  void activateAuras() override;
  bool isSteering() override;
  bool isPlayerHere() override;
  bool isAimingByHand() override { return m_nSkillAimMode != 0 && m_bFightNpc; }
  void setSkillNextUseTime(uint32_t tick, int skill) override;
  // stay: keeps the scene, to connect again. Otherwise `next` is shown; null: the start screen.
  void _quitGame(bool stay, Scene* (*next)() = nullptr);
  std::string m_szStallName;                     // of the own stall, as typed last
  bool getPaintDinhGia() const { return true; }  // whether own goods with a price are marked

  // ---- Nothing calls these
  void DrawPrimitives_RolePoint(int count, const KRepresentUnit*, bool local) override;  // the last one stays
  void DrawPrimitives_miss(int missile, const KRUImage*, bool local, int lookupKind);
  void DrawSpecial_miss(int missile, int effect, const KRUImage*, bool remove, bool local, int lookupKind);
  void gotoWorldFarme(const char* sprite, int count, int x, int y, int z);  // once; count: not twice at once
  static void closeSpecialPad(Node*) {}
  void hideTaskCallback(Node* sender);  // a key that shows or hides the task tracker
  void closeMaxMap() { close(slot::kWorldMap); }
  void useSkillModel(int mode);                                // how skills find their target
  void startplayershopCallback(int shop, const char* status);  // lists the own stall on the web
  bool checkAndPaint_full(map::Region, int map) override;
  void Draw_Full_map(std::span<const KRUImage> tiles, map::Region, int map) override;
  void Draw_Part_map(std::span<const KRUImagePart> covers, map::Region, int map) override;

 protected:
  void lost(Node& child) override;
  virtual void createParts();  // of its edition
  virtual Scene* loginScene() const;
  virtual KuiWarnInfo* makeRelinkBox(const char* text) const;
  virtual KuiMinMap* makeMiniMap() const;

 private:
  std::vector<const DialogSlot*> m_open;  // the last one opened last
  bool m_showsStatistics = false;
  int m_nExpLabelNext = 0;
};

extern KgameWorld* g_GameWorld;  // null while the older game isn't shown
extern int nOpenUiState;         // of OpenUi in DialogSlot.h
