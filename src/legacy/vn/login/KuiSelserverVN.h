#pragma once
#include "legacy/login/KuiSelserver.h"

// The servers of one region, in three columns.
class KuiSelserverVN : public KuiSelserver {
 public:
  static Scene* scene();
  bool init();
  void onServerButtonClicked(int server);

 protected:
  Scene* startScene() override;
  Scene* accountScene() override;
};
