#pragma once
#include <vector>

#include "gui/kit/ZELGuiDialog.h"
#include "protocol/Welfare.h"

// Offers the experience for the time that the player was away. Each report of the server replaces the window.
class ZELGuiOfflineExp : public ZELGuiDialog {
 public:
  static void startAsking();  // up to three times once the map is shown, until the server answers
  static void sendRequest();
  static void onPacket(const Message&);
  static void onInfo(const stOfflineExpInfoCmd&);

  static ZELGuiOfflineExp* create(const stOfflineExpInfoCmd& report) {
    return make<ZELGuiOfflineExp>(report);
  }
  bool init(const stOfflineExpInfoCmd& report) { return ZELGuiDialog::init() && initWithInfo(report); }
  void claim(int option);

 private:
  bool initWithInfo(const stOfflineExpInfoCmd&);
  void postpone();
  void addOption(Node& panel, const stOfflineExpInfoCmd&, int option, float y);

  std::vector<Button*> m_claimButtons;
  bool m_sealed = false;
};
