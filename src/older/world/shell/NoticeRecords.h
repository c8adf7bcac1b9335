#pragma once
// The records that notices carry to the windows, and that windows send back. Texts are in the encoded form of
// core/text/EncodedText.h unless stated otherwise.
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "older/world/player/KPlayerTeam.h"
#include "older/world/shell/Records.h"
#include "older/world/skills/KSkillList.h"

// ---- Talk

struct KUiQuestionAndAnswer {
  struct Answer {
    std::string text;
    int value = -1;
  };
  std::string question;
  std::vector<Answer> answers;
};
struct KUiNpcSpr {  // the picture beside a question
  std::string path;
  int frames = 1;  // 7: the body of a character
};
struct KUiInformationParam {  // a page of a talk
  std::string text;
  std::string confirm;   // what the page's button says
  bool answers = false;  // closing the last page sends `request::CloseAnswers`
};

struct KNewsMessage {  // a banner
  int type = 0;
  std::string text;
};
struct SYSTEMTIME {  // until when a banner runs
  uint16_t year = 0, month = 0, dayOfWeek = 0, day = 0, hour = 0, minute = 0, second = 0, millisecond = 0;
};
struct KTaskPathInfo {  // a place of a task
  std::array<int, 6> values{};
};

// ---- Windows that ask for something

struct KUiGetStringParam {
  std::string title;                  // as received
  std::string firstText, secondText;  // go back to the server
  std::string entered;
  int kind = 0;
};
struct KUiReward {  // three things to choose from
  std::array<int, 3> values{};
  std::string title;
};
struct KUiGiveInfo {
  std::string title, text;
  std::string callbackName, callbackParam;  // go back to the server
  std::array<int, 24> items{};              // slots; 0: none
};
struct KUiJinDuTiaoInfo {  // what the server wants to be waited for
  std::string title;
  int id = 0;
  int seconds = 0;                     // below 1: 10
  std::array<std::string, 4> texts{};  // go back to the server; the last one is "1" to begin again each time
};
using nJinDuClient = KUiJinDuTiaoInfo;  // `request::FinishProgress` sends it back

struct ItemCounmd {  // what is put together: slots, 0: none
  std::array<int, 16> items{};
};
struct KUiPlyerVipDoscript {
  std::array<int, 5> values{};
  std::string text1, text2;
};

struct KItemLink {  // an item for the next line of chat
  int id = 0;
  std::string name;
};

struct KUiMsgParam {  // of a line of chat
  uint8_t kind = 0;   // 0: it may be shown over the speaker
  int color = 0;
  uint16_t length = 0;
};

// ---- Rankings and guilds

struct KRankMessage {   // a row of a ranking; the guide keeps it in a file byte for byte
  char Text[128] = {};  // as the server sent it
  uint16_t TextLength = 0;
  int16_t Mark = 0;
  int32_t Value = 0;
};
static_assert(sizeof(KRankMessage) == 136);
struct KRankIndex {      // which ranking there is
  uint8_t Appened = 1;   // its values stand behind the texts
  uint8_t SortFlag = 1;  // in a column of their own
  uint16_t ID = 0;
};

struct KClientTongInfo {  // a guild
  std::string name, master;
  int camp = 0, money = 0;
  int directors = 0, managers = 0, members = 0;  // without the master
  int level = 0;
};
struct KTongList {  // what a list of guilds or members is about
  std::string name, caption;
  int kind = 0;  // of members: 0 all, 1 managers, 2 leaders
  int value = 0;
  int count = 0;  // of its entries
};
struct KTongMemberItem {
  std::string name;
  int figure = 0, index = 0;
  std::string title;
};
struct KTongPosition {
  std::array<uint8_t, 10> rights{};
};
struct KTongAnswer {  // the answer to a question about a guild
  int kind = 0;
  std::string name;
  std::array<std::string, 5> texts;
  std::string longText;
  std::array<uint8_t, 8> values{};
};
struct KTongAnswerList {
  int kind = 0, value = 0;
  std::vector<KTongMemberItem> entries;
};

// ---- What the world tells the windows: `notify` in Notices.h sends it, windows/game/Notices.cpp shows it.

namespace notice {

// Items

struct ItemMoved {  // into its container, or out of it
  KUiObjAtRegion item;
  bool placed = false;
};
struct ShopOpens {
  int shop = 0;
};
struct StorageOpens {};
struct EquipmentView {
  KUiPlayerItem owner;
};
struct CompoundOpens {};
struct StallOpens {
  KUiPlayerItem owner;
};
struct StallChanged {};
struct StallCloses {};
struct GiveOpens {
  KUiGiveInfo asked;
  int kind = 0;
};
struct LinkedItem {    // in the chat
  KUiPlayerItem item;  // `index`: its slot
};
struct CraftingOpens {};
struct SmithOpens {
  int kind = 0;
};

// The player's character

struct GroupsChanged {};  // guild, faction or mission
struct SkillChanged {
  KUiSkillData skill;
  int position = 0;  // in the window's list
};
struct EntryRefused {
  const char* reason = "G_TEXT_WRONG_VERSION";  // key of its text
};

// Teams and trade

struct TeamChanged {  // nothing: the player is in none
  std::optional<KUiPlayerTeam> team;
};
struct TeamMembers {
  std::optional<KUiPlayerTeam> team;
};
struct TradeStarts {
  KUiPlayerItem partner;
};
struct PartnerOffer {  // an item, or all his money
  KUiObjAtRegion object;
  bool placed = false;
};
struct TradeChanged {};
struct TradeEnds {};

// Texts and questions

struct Question {
  KUiQuestionAndAnswer question;
  std::optional<KUiNpcSpr> picture;
  int answered = 0;  // as the server sends it with a picture
};
struct Talk {
  std::vector<KUiInformationParam> pages;
};
struct Text {
  KSystemMessage message;
  std::optional<KUiPlayerItem> asker;  // who waits for an answer
  bool isExperience = false;           // it belongs beside the experience bar
};
struct News {
  KNewsMessage news;
  std::optional<SYSTEMTIME> until;
};
struct SecondNews {
  KNewsMessage news;
};
struct AskText {
  KUiGetStringParam asked;
  int longest = 0;
};
struct AskReward {
  KUiReward reward;
};
struct Progress {  // nothing: the running one ends
  std::optional<KUiJinDuTiaoInfo> progress;
};

// Tasks and rankings

struct TaskLine {  // of the journal
  KNewsMessage line;
  int value = 0;
};
struct TaskPlace {
  KTaskPathInfo place;
};
struct TrackerLine {
  KNewsMessage line;
  int value = 0;
};
struct TrackerPlace {
  KTaskPathInfo place;
};
struct Ranking {
  uint32_t ranking = 0;
  std::vector<KRankMessage> rows;
};

// Guilds

struct GuildInfo {
  KClientTongInfo guild;
};
struct GuildMembers {
  KTongList list;
  std::vector<KTongMemberItem> members;
};
struct OwnGuild {
  KTongList change;
  int value = 1;  // 0: nothing to show
};
struct FoundGuild {};
struct GuildList {
  KTongList list;
  std::vector<KTongMemberItem> guilds;
};
struct MoreMembers {
  KTongList list;
  std::vector<KTongMemberItem> members;
};
struct Announcement {
  std::string text;
};
struct MemberRights {
  KTongPosition rights;
};
struct OwnRights {
  KTongPosition rights;
};

// No window shows these.

struct HeldItem {  // by the pointer; nothing: none any more
  std::optional<KUiObjAtRegion> item;
  bool placed = false;
};
struct PasswordReset {};
struct MarketOpens {
  int shop = 0;
};
struct StoneOpens {};
struct VipSmithOpens {
  int kind = 0, value = 0;
};
struct SpecialShop {
  int kind = 0;
  std::array<int, 4> values{};
};
struct QuickSkill {
  int skill = 0;
};
struct Entered {};
struct Cursor {
  int kind = 0;
};
struct PkValue {};
struct TeamsNearby {
  std::vector<KUiPlayerItem> captains;
};
struct ScriptAction {
  std::string text;
  int value = 0;
};
struct TaskTraced {
  int task = 0, value = 0, value2 = 0;
};
struct RankingIndex {
  std::vector<KRankIndex> rankings;
};
struct GuildReply {
  KTongAnswer guild;
};
struct GuildReplyList {
  KTongAnswerList list;
};

}  // namespace notice
