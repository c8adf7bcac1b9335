#pragma once
#include "core/settings/KIniFile.h"
#include "net/Connecting.h"
#include "older/windows/login/LoginScene.h"

// The list of servers: regions that unfold into their servers. Choosing one connects the account server.
class KuiSelserver : public LoginScene {
 public:
  static Scene* scene();
  bool init();
  void update(float) override;

  // The region is counted from 1, the server from 0.
  virtual void selServerCallBack(int region, int server, int mapId);
  virtual void mianCancelCallback();
  void removeitems();  // folds all regions

  // Nothing calls this.
  void mianLoginCallback() {}  // a server is chosen by tapping it

 protected:
  virtual Scene* accountScene();
  // The keys of what the player reads without the list of packs, and without a connection.
  virtual const char* withoutPacks() const { return "G_TEXT_CANNOT_CONNECT"; }
  virtual const char* withoutServer() const { return "G_TEXT_CANNOT_CONNECT"; }
  bool isVersionAccepted();
  bool loadServers() { return m_servers.Load("\\update10\\Fsqarnivox.ini") != 0; }
  std::string textOf(int region, const char* format, int server, const std::string& fallback = "") const;
  int numberOf(int region, const char* format, int server, int fallback = 0) const;

  KIniFile m_servers;

 private:
  struct Region;
  void addRegion(int region);
  void unfold(Region&);
  void connected(bool);

  RefPtr<ListView> m_list;
  std::vector<Region*> m_regions;
  std::optional<Connecting> m_connecting;
  int m_region = 0, m_server = 0, m_mapId = 0;  // to which it is connecting
};
