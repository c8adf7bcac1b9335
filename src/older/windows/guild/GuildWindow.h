#pragma once
// What the world tells the guild's window. Nothing happens without one.
#include <array>
#include <cstdint>
#include <span>
#include <string>

struct KClientTongInfo;
struct KTongList;
struct KTongMemberItem;

class GuildWindow {
 public:
  using Rights = std::array<uint8_t, 10>;
  virtual ~GuildWindow();

  virtual void UpdateInfo(const KClientTongInfo&) {}
  virtual void UpdateMemberList(const KTongList&, std::span<const KTongMemberItem>, int /*search*/) {}
  virtual void UpdateTongAnnounce(const std::string&) {}
  virtual void UpdateMemberPower(const Rights&) {}  // of the member whose rights are open
  virtual void UpdatePlayerPower(const Rights&) {}
  virtual void RefeshTongInfo() {}  // the player's own place in a guild has changed
  virtual void UpdateGuildList(std::span<const KTongMemberItem>) {}

 protected:
  GuildWindow();
};
GuildWindow* openGuildWindow();  // null: none is open
