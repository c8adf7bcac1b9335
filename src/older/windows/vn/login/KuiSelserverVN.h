/*
 * Fills the plain server choice with a region's keys and names the account scene behind it and the
 * messages for missing packs or a missing server.
 */
#pragma once
#include "older/windows/login/KuiSelserver.h"
#include "older/windows/vn/login/EditionScene.h"

// The servers of one region, in three columns.
class KuiSelserverVN : public EditionScene<KuiSelserver> {
 public:
  static Scene* scene();
  bool init();
  void onServerButtonClicked(int server);

 protected:
  Scene* accountScene() override;
  const char* withoutPacks() const override { return "G_ERROR_LOAD_FILE"; }
  const char* withoutServer() const override { return "G_ERROR_GAMESERVER_CONNECT_FAILED"; }
};
