/*
 * Keeps the account name and the last server in one ini file, and passwords in the platform's
 * store under the account name. Names are cut to the same length for saving and for lookup, so
 * that both use the same key. The writers load the file before they change their own section, so
 * that the other section survives the save.
 */
#include "login/Account.h"

#include "core/settings/KIniFile.h"
#include "engine/engine.h"

namespace {

constexpr char kFile[] = "\\accinfo.ini";
constexpr char kServer[] = "server", kInfo[] = "info";
constexpr size_t kLongestName = 127, kLongestShort = 63;

std::string textOf(const KIniFile& file, const char* section, const char* key, size_t longest) {
  const char* const value = file.FindValue(section, key);
  return std::string(cutText(value ? value : "", longest));
}

// Earlier versions kept the password here in clear text.
void moveOldPassword(KIniFile& file, const std::string& account) {
  const char* const password = file.FindValue(kInfo, "pas");
  if (!password) return;
  // The store is set before the key is erased, so the password isn't lost if the program ends in
  // between. A password already in the store wins over the old one.
  if (!account.empty() && *password && !app().passwords.get(account)) app().passwords.set(account, password);
  file.EraseKey(kInfo, "pas");
  file.Save(kFile);
}

}  // namespace

Account rememberedAccount() {
  KIniFile file;
  if (!file.Load(kFile)) return {};
  const std::string name = textOf(file, kInfo, "acc", kLongestShort);
  // Has to precede the lookup below, which reads only the store.
  moveOldPassword(file, name);
  return rememberedAccount(name);
}

Account rememberedAccount(const std::string& name) {
  const std::string kept(cutText(name, kLongestShort));
  // Returns the name as given, though the lookup uses the cut one.
  return {name, kept.empty() ? "" : app().passwords.get(kept).value_or("")};
}

void rememberAccount(const Account& account) {
  KIniFile file;
  if (!file.Load(kFile, 1)) return;
  const std::string name(cutText(account.name, kLongestShort));  // cut as it will be when read back
  file.EraseKey(kInfo, "pas");
  file.WriteString(kInfo, "acc", name.c_str());
  file.Save(kFile);
  app().passwords.set(name, account.password);
}

bool loadServerConfig(ServerInfo& info) {
  KIniFile file;
  ServerInfo server;
  if (!file.Load(kFile) || (server.ip = textOf(file, kServer, "ip", kLongestShort)).empty()) return false;
  server.name = textOf(file, kServer, "name", kLongestName);
  server.alias = textOf(file, kServer, "alias", kLongestName);
  file.GetInteger(kServer, "port", 0, &server.port);
  // A port of zero or less gives way to ServerInfo's default.
  if (server.port <= 0) server.port = ServerInfo{}.port;
  file.GetInteger(kServer, "status", 1, &server.status);
  info = server;
  return true;
}

void saveServerConfig(const ServerInfo& info) {
  KIniFile file;
  if (!file.Load(kFile, 1)) return;
  file.WriteString(kServer, "name", info.name.c_str());
  file.WriteString(kServer, "ip", info.ip.c_str());
  file.WriteInteger(kServer, "port", info.port);
  file.WriteString(kServer, "alias", info.alias.c_str());
  file.WriteInteger(kServer, "status", info.status);
  file.Save(kFile);
}
