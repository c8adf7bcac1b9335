#pragma once
// Records that the world and the windows pass to each other.
#include <cstdint>
#include <string>

// What an `KUiObjAtRegion` or `KUiObjAtPlace` stands for.
namespace UiObject {
inline constexpr int kNone = 0, kMoney = 1, kItem = 5, kShopGoods = 11, kStallGoods = 12, kServerItem = 18;
}

struct KUiObjAtRegion {  // an object in a container
  int kind = 0;          // of UiObject
  int index = 0;         // the item's slot, the goods' position or an amount of money
  int x = 0, y = 0, width = 0, height = 0;
  int extra = 0;
  int container = 0;  // a container code of items/Places.h
};

struct KUiObjAtPlace {  // the same, in the lists that queries fill
  int kind = 0, index = 0;
  int x = 0, y = 0, width = 0, height = 0;
  int extra = 0;
};

struct KUiPlayerItem {  // a character who is named to the windows
  char name[64] = "";
  uint32_t id = 0;  // on the server
  int index = 0;    // in `Npc`
  int data = 0;     // the character's menu state, unless the notice says otherwise
  char guild[64] = "";
};

struct KSystemMessage {  // a text for the player
  std::string text;      // with encoded color tags
  uint8_t kind = 0;      // 1: from shops and trade
  uint8_t subKind = 0;   // 12: a trade request
  uint8_t third = 0;
  uint8_t hasParameter = 0;  // not 0: a `KUiPlayerItem` comes with it, for the buttons to accept or refuse
};

struct KUiPlyerDoscript {  // a script that the server shall run
  int values[5] = {};
};

struct KTongMemberRequest {  // what shall happen to a member of the guild
  enum Kind { kKick = 0, kInstate = 1, kHandOver = 2, kLeave = 3, kJoin = 5, kInvite = 6 };
  int kind = kKick;
  int figure = 0, index = 0;        // his rank and place
  int newFigure = 0, newIndex = 0;  // for kInstate
};

struct KUiSceneTimeInfo {  // the current map, for its windows
  std::string name, type;
  int mapId = -1;
  int x = 0, y = 0;                    // where the view is, in cells of 32 x 64 map units
  int minute = 0;                      // of the game's day
  std::string cityText1, cityText2;    // of the city that guilds fight for here
  int city = 0;                        // 0: none
  int cityValue1 = 0, cityValue2 = 0;  // as the server sends them
  std::string guildText1, guildText2;
  std::string playerName, guildName;
  int taskValue = 0;
};
