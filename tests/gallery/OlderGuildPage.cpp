// The guild's windows of the older game, filled as the server fills them.
#include "Gallery.h"
#include "OlderData.h"
#include "older/windows/guild/KuiTongCreateSheet.h"
#include "older/windows/vn/guild/GuildBoxes.h"
#include "older/windows/vn/guild/KuiTongInfoVN.h"
#include "older/windows/vn/guild/KuiTongPowerVN.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"

namespace {

KuiTongInfoVN* fill(Node& area) {
  // Unlike openOlderWorld, this sets no shell: the data is opened and the core started, and the
  // window is then given its content by the calls below.
  openOlderData();
  g_InitCore();
  // The player's own standing in the guild is set before the window is created, and the window is
  // filled separately afterwards.
  KPlayerTong& guild = Player[1].m_cTong;
  guild.m_nFlag = 1;
  guild.m_nFigure = 3;
  guild.m_szName = "Thanh Long";
  guild.m_nCamp = 1;
  auto* const window = KuiTongInfoVN::create();
  if (!window) return nullptr;
  area.add(window, {});
  window->UpdateInfo({.name = "Thanh Long",
                      .master = "LýMinh",
                      .camp = 1,
                      .money = 1250000,
                      .directors = 1,
                      .managers = 1,
                      .members = 3,
                      .level = 4});
  window->UpdateTongAnnounce(
      "Chào mừng các huynh đệ! <c=red>Tối nay 20 giờ<c> tập trung ở Phượng Hoàng thành.");
  // The second value of each member falls from 3 for the master to 0 for plain members. The lists
  // are sent in the same order, as kinds 2, 1 and 0, and the kind tells the window which list it
  // is getting.
  const KTongMemberItem leaders[] = {{"LýMinh", 3, 0, "Bang chủ"}, {"TrầnVũ", 2, 0, "Trưởng lão"}};
  const KTongMemberItem managers[] = {{"TiểuMai", 1, 0, "Đội trưởng"}};
  const KTongMemberItem members[] = {{"ĐộcCôKiếm", 0, 0, "Bang chúng"}, {"NguyệtNga", 0, 1, "Bang chúng"}};
  window->UpdateMemberList({.kind = 2}, leaders, -1);
  window->UpdateMemberList({.kind = 1}, managers, -1);
  window->UpdateMemberList({.kind = 0}, members, -1);
  window->UpdatePlayerPower({1, 1, 1, 1, 1, 1});
  return window;
}

// The first page needs a wrapper because fill returns its window, which is not used further here.
const gallery::Page kPages[] = {
    {"Older guild", [](Node& area) { fill(area); }},
    {"Older guild boxes",
     [](Node& area) {
       openOlderData();
       g_InitCore();
       // One member serves the five boxes that act on somebody.
       const KTongMemberItem member{"TiểuMai", 1, 0, "Đội trưởng"};
       Node* const boxes[] = {KuiTongChangeCamVN::create(),
                              KuiTongSearchVN::create([] {}, [](int) {}),
                              KuiTongPositionVN::create(member, {}),
                              KuiTongDelegateVN::create(member),
                              KuiTongMemberChangeVN::create(KuiTongMemberChangeVN::Expel, member),
                              KuiTongNameVN::create(KuiTongNameVN::Men, member),
                              KuiTongDiaryVN::create(),
                              KuiTongPowerVN::create(member)};
       // The place follows from the index, so a box that could not be created leaves a gap and the
       // others don't move up. There are four to a row, 265 apart: box 5 stands in the second
       // column of the lower row, at -135 and -120.
       for (size_t i = 0; i < std::size(boxes); ++i)
         if (boxes[i]) area.add(boxes[i], {-400 + 265 * static_cast<float>(i % 4), i < 4 ? 130.f : -120.f});
     }},
};

}  // namespace
