#pragma once
// What the player does, as requests to the server. Each returns at once; without a connection nothing is
// sent. Items are given by their slots in `Item`, ids are those of the server.
#include <array>
#include <cstdint>

#include "older/world/shell/NoticeRecords.h"

struct ItemPos;
struct KUiPlyerDoscript;

// Characters
void SendClientCmdRequestNpc(uint32_t npcId);
void SendClientCmdWalk(int x, int y);  // map units
void SendClientCmdRun(int x, int y, int flag = 0);
void SendClientCmdSkill(int skill, int x, int y);  // x -1: y is the target's id
void SendClientCmdSit(int sit);
void SendClientCmdRide();  // on or off the horse
void SendClientCmdRevive(int kind);
void SendObjMouseClick(int objectId, uint32_t regionId);
void SendClientCmdSunyi(int mapId, int x, int y, int npcId, int extra);  // teleport
void SendClientSetPos(int x, int y);
void SendClientCmdJinMai(int meridian, int point);

// Items. While a request about items is under way, some further ones are dropped.
void SendClientCmdMoveItem(const ItemPos* from, const ItemPos* to, int value);
void SendClientCmdSell(uint32_t itemId);
// False: dropped, and the player was told.
bool SendClientCmdBuy(int goods, int place, int x, int y, int flag1, int flag2, int mapId, int count);
bool SendClientCmdPlayerBuy(uint32_t itemId, int value, int place, int x, int y, int flag1, int flag2,
                            int mapId, int currency);
void SendClientCmdBreak(uint32_t itemId, int count);      // splits a stack
void SendClientCmdStoreMoney(int direction, int amount);  // 0: into the storage
void SendClientCmdRepair(uint32_t itemId);
void SendClientCmdComp(const ItemCounmd*, int count, int kind, int value);
void SendClientAddItem(int shop, int goods, int count);
void SendClientCmdGive(const std::array<int, 24>& items, int kind, const char* callbackName,
                       const char* callbackParam, int value = 0);
void SendClientCPUnlockCmd(int code);  // the storage's password
void SendClientCPLockCmd();
void SendClientCPChangeCmd(int oldCode, int newCode);
void SendClientCPResetCmd(int code);

// Stalls and shops
void SendClientCmdSetPrice(uint32_t itemId, int price, uint8_t currency);
void SendClientCmdStartTrade(int open, const char* name);
void SendClientCmdGetCount(uint32_t value);
void SendClientCmdShopName(uint32_t npcId);
void SendClientOpenMarket(int shop, int page);
void SendClientCmdSysShop(int service, int value1, int value2, int value3, int value4);
void SendClientCmdLiXian();                           // plays on without the client
void SendClientLianJie(const char* text, int value);  // links an item in a chat line

// Scripts, windows and values
void SendClientString(const char* entered, const char* text1, const char* text2, int value);
void SendClientDaTau(int reward, int value);
void SendClientJdCallBack(const nJinDuClient*);
void SendClientDoScipt(const KUiPlyerDoscript*);
void SendClientRunScript(int request, int value1, int value2, int value3);
void SendClientCmdQueryLadder(uint32_t ranking);  // 1 to 37
void SendClientSetTaskVal(int task);
void SendClientUpData();
void SendClientCmdGMCommand(const char* text);
void SendClientAutoPlay(int mode, int argument, int option);

inline void SendClientCmdLianCount(int) {}  // sends nothing

// Nothing calls these.
void SendClientCmdJump(int x, int y);
void SendClientPKValue(int value);
void SendClientCmdRong(const int* items, int count, int kind);  // fuses items
void SendClientCmdSetLianFlg(int a, uint8_t flag);
void SendClientVipDoScipt(const KUiPlyerVipDoscript*);
void SendClientCmdTpye(int value);
void SendClientGetTongInfo(int npc, int kind, int value);
void SendClientGetTonggg(int npc);
void SendClientSetTonggg(const KTongAnswer*);
void SendClientSetTongInfo(const KTongAnswer*);
inline void SendClientGuZi(int) {}
inline void SendClientGuZiFarms(int) {}
inline void SendClientAddJinBi(int) {}
inline void SendClientCmdGua(int) {}
inline void SendClientDelItem(int) {}
