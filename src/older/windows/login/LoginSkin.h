#pragma once

// The pictures of the login's scenes, which differ by edition.
struct LoginSkin {
  const char *firstGround, *placeGround, *laterGround;  // where no file names another one
  const char* signUp;
  const char *logIn, *cancelLogin;
  const char *placeBox, *choosePlace, *leavePlaces;
  const char *nameBox, *createRole, *leaveNaming;
  float namingKeys;  // their middle in that box
};

inline constexpr LoginSkin kPlainSkin{.firstGround = "longin_bg.png",
                                      .placeGround = "loginbg_2-9.jpg",
                                      .laterGround = "loginbg_2-9.jpg",
                                      .signUp = "\\spr\\Ui3\\loginui\\startbtn\\log_2_rep.spr",
                                      .logIn = "\\spr\\Ui3\\loginui\\okbtn\\loginui_6_ok.spr",
                                      .cancelLogin = "\\spr\\Ui3\\loginui\\okbtn\\loginui_6_cancel.spr",
                                      .placeBox = "\\spr\\Ui3\\loginui\\longin_9_big_b.spr",
                                      .choosePlace = "\\spr\\Ui3\\loginui\\saverole\\ok_9_btn.spr",
                                      .leavePlaces = "\\spr\\Ui3\\loginui\\saverole\\cancel_9_btn.spr",
                                      .nameBox = "\\Spr\\Ui3\\登入界面\\选存档角色按钮\\登陆界面_9_确定.spr",
                                      .createRole = "\\spr\\Ui3\\loginui\\saverole\\ok_9_btn.spr",
                                      .leaveNaming = "\\spr\\Ui3\\loginui\\saverole\\cancel_9_btn.spr",
                                      .namingKeys = 462};
