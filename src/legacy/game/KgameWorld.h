#pragma once
// The layer that shows the older game: the world, the HUD and all dialogs. Its operations are written beside
// what they open or update: `openStorebox` in ui/items/KuistoreBox.cpp, for example. The Vietnamese edition
// replaces the virtual ones. Main thread.
#include <vector>

#include "engine/engine.h"
#include "legacy/game/DialogSlot.h"
#include "world/shell/GameLayer.h"

struct KClientTongInfo;
struct KNewsMessage;
struct KRankMessage;
struct KTaskPathInfo;
struct KUiInformationParam;
struct KUiJinDuTiaoInfo;
struct KUiLianItem;
struct KUiNpcSpr;
struct KUiPlayerItem;
struct KUiPlayerTeam;
struct KUiQuestionAndAnswer;
struct KUiSkillData;

class KgameWorld : public Layer, public GameLayer {
 public:
  static Scene* scene();  // a scene with this layer
  bool init();
  ~KgameWorld() override;

  // ---- Dialogs. Whoever removes one, its effects on others end with it.
  void open(const DialogSlot&, Node* dialog);  // replaces an open one; null opens nothing
  void close(const DialogSlot&);
  bool isOpen(const DialogSlot&) const;  // a kept one: while it is visible
  template <class T = Node>
  T* dialog(const DialogSlot& slot) const {  // null: not open
    return child<T>(slot.tag);
  }
  void closeDialog(bool all);  // those that are in each other's way; all: the team's frames and auto-play too
  bool CanOpenUI() const;      // whether one more dialog of the edition may open
  bool CheckOpenUI(int tag) override;
  void CloseOpenUI(int tag) override;
  bool blocksWalking() const;           // whether an open dialog keeps taps on the map from walking
  virtual void setDialogEnble(bool) {}  // whether the HUD's menus take touches

  // ---- Opened and updated by the world's notices
  void takeNotice(unsigned code, uintptr_t data, long value, int extra) override;
  void CreatTalkDialog(KUiInformationParam*, int pages);
  void CreatNpcDialog(KUiQuestionAndAnswer*, KUiNpcSpr* picture, int value);
  virtual void openNpcshop(int shop);
  virtual void openStorebox();
  virtual void openGive(const char* text, const char* title, int kind, const char* first, const char* second);
  virtual void openstringBox(const char* title, int kind, int length, const char* first, const char* second,
                             int flag);
  void openlaotou(const void* message);
  void openProgressbar(const KUiJinDuTiaoInfo*);  // null: closes the running one
  virtual void OpenViewStateDialog(KUiPlayerItem*);
  virtual void OpenPlayerShopDialog(KUiPlayerItem*);
  virtual void OpenPlayerTradeDialog(KUiPlayerItem*);
  virtual void OpenSelNpcDialog(int npc, int value);
  virtual void OpenCreatTongSheet();
  void OpenComItemDialog();
  void OpenWenItemDialog();
  void OpenWindow_DuanZhao(int kind);
  void OpenItenLinkDialog(KUiLianItem*);
  void OpenFlyNewsDialog_a(KNewsMessage*, void* time);
  void OpenFlyNewsDialog_b(KNewsMessage*, void* time);
  void NewRankArrive(unsigned list, KRankMessage*);
  void taskCilentMsgArrival(KNewsMessage*, int, int value);
  void taskCilentFindPathArrival(KTaskPathInfo*, int, int value);
  void taskTraceMsgArrival(KNewsMessage*, int, int value);
  void taskTraceFindPathArrival(KTaskPathInfo*, int, int value);

  virtual void UpdateItem(KUiObjAtRegion*, int placed);
  void UpdateItemEx(KUiObjAtRegion*, int placed);
  virtual void UpdateStoreBox(KUiObjAtRegion*, int placed);
  virtual void UpdateExBox(KUiObjAtRegion*, int placed, int container);
  void UpdateGiveItem(KUiObjAtRegion*, int placed);
  void UpdateImmediaItem(int slot, int kind, int index);
  virtual void OnSelfChangedItem(KUiObjAtRegion*, int placed);
  virtual void OnTarChangedItem(KUiObjAtRegion*, int placed);
  virtual void UpdateTradeOperData();
  virtual void UpdateTradeEnd();
  void UpPlayerShopData();
  virtual void ClosePlayerShop();
  void UpdateSkill(KUiSkillData*, int place);
  void UpdateDataTeam(KUiPlayerTeam*);
  void UpDataToTeamInfo(KUiPlayerTeam*);

  // ---- Chat
  void QueryAllChannel();
  void addExpLabel(KSystemMessage*);
  virtual void AMessageArrival(KSystemMessage*, void* parameter);
  virtual void setchatDelegate(bool);
  virtual void setchatCurChannel(const char* name);
  virtual void hidechatCallback(Node* sender);
  virtual void hideListBoxMenu(Node* sender);
  virtual void playerfunCallback(Node* sender);
  virtual void onsendCallback(Node* sender);
  void setUpChatChannel() { m_nTongNameCountdown = 90; }
  int m_nTongNameCountdown = 90;  // frames until the chat learns the guild's name

  // ---- Keys of the HUD
  virtual void hideItemCallback(Node* sender);
  virtual void huodongCallback(Node* sender);
  virtual void autoCallback_(Node* sender);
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
  void useModelCallback(Node* sender);

  virtual void setattackSprInfo(int skill, int value, const char* picture, bool save);
  virtual void _quitGame(bool stay);                        // stay: keeps the scene, to connect again
  bool getPaintDinhGia() const { return m_bPaintDinhGia; }  // whether the own stall is being priced
  void setPaintDinhGia(bool on) { m_bPaintDinhGia = on; }

 protected:
  void lost(Node& child) override;

 private:
  void updateOpenState();

  std::vector<const DialogSlot*> m_open;  // the last one opened last
  bool m_bPaintDinhGia = false;
};

extern KgameWorld* g_GameWorld;  // null while the older game isn't shown
extern int nOpenUiState;         // which kind of window the item windows stand beside; 0: none
