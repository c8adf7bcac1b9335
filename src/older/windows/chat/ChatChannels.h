#pragma once
// The chat's channels: those of the data, those that the server has opened for the player, and the lines that
// wait until their channel may be used again. Main thread.
#include <array>
#include <cstdint>
#include <deque>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/settings/KIniFile.h"

enum class SelfChannel { Team, Faction, Tong, Common, Messenger, GameMaster };

class ChatChannels {
 public:
  static constexpr int kMostChannels = 8;

  void load();  // "\Ui\Ui3\UiPlayerFunVN.ini"
  void read(const KIniFile&);
  int FindChannelResourceIndex(const std::string& name) const;  // a row of the data; -1: none

  // ---- With the server
  // Asks for all channels, also for open ones: at such a change, servers may forget who listens to them. The
  // team's, for instance, has another name in another team; the former one is closed.
  void QueryAllChannel();
  void SendQueryChannelID(int row);
  void OpenChannel(const char* name, uint32_t id, uint8_t cost);  // the server has answered
  int AddActivateChannel(uint32_t id, uint8_t cost, int row, const std::string& name);  // its index
  int CheckChannel(int channel, bool subscribe);  // 1: done, 0: not possible
  void SendChannelSubscribe(int channel, bool subscribe) const;
  int ReleaseActivateChannelAll();  // waiting lines are sent once their channel is open again

  // ---- Opened channels, in the order in which they were opened. -1: none
  int GetChannelCount() const { return static_cast<int>(m_open.size()); }
  int64_t GetChannelID(int channel) const;
  int GetChannelResourceIndex(int channel) const;  // its row in the data
  bool IsNeverCloseActivateChannel(int channel) const;
  int FindActivateChannelIndex(uint32_t id) const;
  int GetChannelIndex(uint32_t id) const { return FindActivateChannelIndex(id); }
  int GetChannelIndex(const std::string& name) const;
  int FindActivateChannelIndexByKey(std::string_view key) const;
  int FindActivateChannelCost(uint32_t id) const;  // 255: none
  bool IsChannelType(int channel, SelfChannel) const;

  // "[Team#]" and the like become the player's numbers. False: it names something unknown.
  static bool ReplaceSpecialField(std::string& out, std::string_view format);
  std::string ReplaceChannelName(const std::string& typed) const;  // a short name becomes the channel's

  // ---- Lines that wait
  struct Line {
    uint32_t channel = 0;
    uint8_t cost = 0;
    int link = 0;  // the item that it names
    std::string text;
  };
  int PushChannelData(uint32_t id, const std::string& text);  // milliseconds to wait; -1: refused
  bool GetChannelData(Line& line) const;                      // the next one that is due
  bool PopChannelData(uint32_t id);

  // ---- Nothing calls these
  int DefaultChannel() const { return m_default; }
  const char* GetChannelTitle(int channel) const;
  bool GetChannelSubscribe(int channel) const;
  int FindActivateChannelResourceIndex(const std::string& name) const;

 private:
  struct Row {
    std::string name, format;
    std::array<std::string, 8> shortNames;
    bool neverClose = false;
    int interval = 0, slots = 1;
  };
  struct Waiting {
    uint32_t due;
    int link;
    std::string text;
  };
  struct Opened {
    uint32_t id;
    uint8_t cost;
    bool subscribed;
    int row;
    std::string name;  // on the server
    uint32_t lastSent;
    std::deque<Waiting> lines;
  };
  const Opened* at(int channel) const;

  std::vector<Row> m_rows;
  std::vector<Opened> m_open;
  std::map<std::string, std::deque<Waiting>> m_unsent;  // of closed channels, by their name on the server
  int m_default = -1;
};
