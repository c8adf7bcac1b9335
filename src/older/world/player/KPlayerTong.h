#pragma once
// The local player's guild: his rank in it and what he asks of the server. `KPlayer` has one.
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>

struct TONG_CREATE_SYNC;
struct TONG_SELF_INFO_SYNC;

enum class TongFigure : int { Member = 0, Manager = 1, Director = 2, Master = 3 };  // ranks

class KPlayerTong {
 public:
  static constexpr int kMostOfRank = 7;  // captains, and elders; there may be more plain members

  void Clear();

  // ---- What the server says
  void Create(const TONG_CREATE_SYNC&);  // the guild that he founded exists
  bool AddTong(int camp, const char* name, const char* title, const char* master);
  void SetSelfInfo(const TONG_SELF_INFO_SYNC&);

  struct AttAckInfo {  // a city that guilds fight for
    std::string maps;
    int first = 0, number = 0;
    std::string text1, text2;
    int third = 0, fourth = 0;
  };
  std::unordered_map<int, AttAckInfo> m_Cities;  // by the city's number, 1 to 7

  // ---- What he is
  bool IsInTong() const { return m_nFlag != 0; }
  std::string GetTongName() const { return m_nFlag ? m_szName : std::string(); }
  uint32_t GetTongNameID() const { return m_dwTongNameID; }
  bool isLeader() const { return m_nFigure >= static_cast<int>(TongFigure::Director); }

  // ---- Requests. False: refused, mostly with a message to the player.
  bool ApplyCreateTong(int camp, const char* name);
  bool ApplyAddTong(uint32_t player);
  bool ApplyInviteTong(uint32_t player);
  void AcceptMember(int player, uint32_t, bool accept);
  void AcceptInvite(int inviter, uint32_t, bool accept);
  bool ApplyInfo(int kind, int a, int b, int c, int d, const char* text = nullptr);
  bool ApplyInstate(int oldFigure, int oldIndex, int newFigure, int newIndex, const char* name);
  bool ApplyKick(int figure, int index, const char* name);
  bool ApplyChangeMaster(int figure, int index, const char* name);
  bool ApplyLeave();
  bool ApplySaveMoney(uint32_t amount);
  bool ApplyGetMoney(uint32_t amount);
  bool ApplyChangeAnnounce(const char* text);
  bool ApplyPower(const char* name, int position, const std::array<uint8_t, 10>& rights);
  bool SetTongMasterTitle(const char* name, const char* title);
  bool SetTongDirectorTitle(const char* name, const char* title, int index);
  bool SetTongManagerTitle(const char* name, const char* title, int index);
  bool SetTongNormalTitle(const char* title, int index);
  bool SetTongCamp(uint8_t camp);
  void OpenCreateInterface();

  int m_nPlayerIndex = 0;
  int m_nFlag = 0;    // 1: in a guild
  int m_nFigure = 0;  // of TongFigure
  int m_nCamp = 0;
  uint32_t m_dwTongNameID = 0;
  std::string m_szTitle, m_szMasterName, m_szName;
  int m_nMoney = 0;  // the guild's fund
  int m_nLevel = 1;
  struct Values {  // further ones of the guild and its attack, as the server sends them; nothing shows them
    int b = 0, c = 0, d = 0;
    std::array<int, 4> e{};
    int f = 0;
  } m_Values;
  int m_nAttackMap = 0;

  // ---- Nothing calls these
  void Init(int player);
  void SetAttAckInfo(std::string_view record);      // the attack on a city; both ignore a short record
  void SetAttAckCityInfo(std::string_view record);  // the cities that guilds fight for
  bool CanGetManagerInfo(uint32_t nameId) const;
  bool CanGetMemberInfo(uint32_t nameId) const;
  bool ApplySndMoney(uint32_t amount);
  bool SendAttack(const char* guild);

 private:
  void enter(int camp, TongFigure, std::string name, std::string title, std::string master);
  void leave();
  bool moveMoney(uint32_t amount, bool (*send)(uint32_t guild, uint32_t amount, const std::string& player));
};
