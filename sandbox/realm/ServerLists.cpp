/*
 * Writes what clients read to find a login server: an XML list for the current client and an INI
 * list for the older one. Both are built from fixed tables of names, with the ports, flags or
 * address supplied by the caller.
 */
#include "sandbox/realm/ServerLists.h"

#include <tinyxml2.h>

#include "engine/base/Text.h"
#include "sandbox/data/Scrambled.h"
#include "sandbox/realm/Socket.h"
#include "sandbox/realm/Xml.h"
#include "sandbox/realm/older/OlderPlaces.h"

namespace realm {
namespace {

struct Server {
  const char *name, *alias;
  bool runs, isNew;
};
// All running servers lead to the same world.
constexpr Server kServers[] = {
    {"Hoa Sen", "S1", true, false},    {"Trúc Xanh", "S2", true, false}, {"Mai Vàng", "S3", true, false},
    {"Tùng Bách", "S4", false, false}, {"Sông Trăng", "S5", true, true},
};

}  // namespace

std::string serverList(const LoginServers& servers) {
  tinyxml2::XMLPrinter out;
  out.OpenElement("Mobile");
  // The Update element is written in either case; a forced update only raises the minimum version.
  addElement(
      out, "Update",
      {{"android_min", servers.forcedUpdate ? "1000000" : "1"},
       {"android_url", "https://example.invalid/"},
       {"message", "Đã có phiên bản mới với nhiều thay đổi.\nHãy cập nhật để tiếp tục cuộc hành trình."}});
  out.OpenElement("ServerList");
  // S4 doesn't run, so it gets the maintenance port and status 0. During maintenance the others
  // keep the normal port, but their status drops to 0 as well.
  for (const Server& server : kServers)
    addElement(out, "Server",
               {{"Name", server.name},
                {"Alias", server.alias},
                {"IP", kHost},
                {"Port", std::to_string(server.runs ? servers.port : servers.maintenancePort)},
                {"status", server.runs && !servers.maintenance ? "1" : "0"},
                {"IsNew", server.isNew ? "1" : "0"}});
  out.CloseElement();
  out.CloseElement();
  return out.CStr();
}

// The addresses are scrambled.
std::string olderServerList(const std::array<uint8_t, 4>& its) {
  constexpr std::pair<const char*, bool> kOlderServers[] = {{"Trúc Xanh", true},    {"Hoa Sen", true},
                                                            {"Sông Hồng", true},    {"Đồng Tháp", true},
                                                            {"Hương Giang", false}, {"Ba Vì", true}};
  const auto& [a, b, c, d] = its;
  const std::string address = scrambled(engine::textf("%d.%d.%d.%d", a, b, c, d));
  std::string list =
      "[List]\r\nRegionCount=2\r\nRegion_0=Miền Bắc\r\n0_IsOpen=1\r\nRegion_1=Miền Nam\r\n1_IsOpen=1\r\n";
  // Both regions list the same six servers at the same address, and the bound must match
  // RegionCount above.
  for (int region = 0; region < 2; ++region) {
    list += engine::textf("[Region_%d]\r\nCount=%zu\r\n", region, std::size(kOlderServers));
    for (int i = 0; const auto& [title, isOpen] : kOlderServers) {
      // The index prefixes each key, so the first entry starts with 0_Title and 0_IsOpen.
      list += engine::textf("%d_Title=%s\r\n%d_IsOpen=%d\r\n%d_Address=%s\r\n%d_mapid=%d\r\n", i, title, i,
                            isOpen, i, address.c_str(), i, kOlderTown);
      ++i;
    }
  }
  return list;
}

}  // namespace realm
