#pragma once
// The game layer of the Vietnamese edition. What opens one of its windows is written beside that window.
#include "older/windows/game/KgameWorld.h"

class KgameWorldVN : public KgameWorld {
 public:
  static Scene* scene();  // null if the layer can't be made
  ~KgameWorldVN() override;

  // ---- Windows
  void openNpcshop(int shop) override;
  void openStorebox() override;
  bool coversChat(const DialogSlot& open) const override {  // more windows reach the last lines here
    return open.hidesChat || &open == &slot::kStorage || &open == &slot::kTrade || &open == &slot::kTasks;
  }
  bool asksStoragePassword() const override { return true; }
  bool opensCompanionBag() override { return false; }
  void openGive(const char* text, const char* title, int kind, const char* first,
                const char* second) override;
  void openstringBox(const char* title, int kind, int length, const char* first, const char* second,
                     int flag) override;
  void OpenViewStateDialog(KUiPlayerItem*) override;
  void OpenPlayerTradeDialog(KUiPlayerItem*) override;
  void OpenSelNpcDialog(int npc, int value) override;
  void OpenCreatTongSheet() override;
  float newsShift() const override { return -12; }  // below the keys at the upper edge of the screen

  // ---- For automatic play
  void useAura(int key) override;

  // ---- Stalls on the web, which nothing in the client opens; see windows/trade/PlayerShopWeb.h
  void viewplayershopCallback(int shopId, const char* playerName, const char* shopName);

  // ---- Keys of the HUD
  void mRoleStatusCallback(Node* sender) override;
  void mItemsCallback(Node* sender) override;
  void mSkillsCallback(Node* sender) override;
  void mFriendCallback(Node* sender) override;
  void mMessageCallback(Node* sender) override;
  void mTaskCallback(Node* sender) override;
  void mTeamCallback(Node* sender) override;
  void mFactionCallback(Node* sender) override;
  void mOptionsCallback(Node* sender) override;
  void mQizCallback(Node* sender) override;
  void huodongCallback(Node* sender) override;
  void maxmapCallBackFunc(Node* sender) override;
  void hideItemCallback(Node* sender) override;
  void mianExcCallback(Node* sender) override;
  void mianPkCallback(Node* sender) override;
  void mianHorseCallback(Node* sender) override;
  void mianSitCallback(Node* sender) override;
  void mianRunCallback(Node* sender) override;
  void setattackSprInfo(int skill, int genre, const char* picture, bool save) override;
  void mSelectNPCCallback(Node* sender);  // walks to the nearest character to talk to
  void ActiveAuto(Node* sender);          // switches automatic play

  // ---- Nothing calls these
  void Reconnect();
  int GetKind_TalkDialog1() override;  // of the open question; -1: none
  uint32_t GetParam_TalkDialog1();     // who asks the open question; the largest number: none
  void stopplayershopCallback(int id, const char* statusName);
  static std::string convertListToJsonString(const std::vector<std::string>&);

 protected:
  void createParts() override;
  Scene* loginScene() const override;
  KuiWarnInfo* makeRelinkBox(const char* text) const override;
  KuiMinMap* makeMiniMap() const override;
};

// Space to keep free at the top of low windows. Nothing reads it.
extern int TAMLU_OFFSET_TOP_FOR_WIDE_DEVICE_VN, TAMLU_OFFSET_TOP_FOR_WIDE_DEVICE_VN_TOUCH;
