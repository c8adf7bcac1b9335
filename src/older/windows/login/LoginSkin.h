/*
 * Holds as plain data the pictures, gaps and places by which the login screens of one edition
 * differ from those of another. A scene reads them through its virtual skin(), and LoginScene
 * picks a backdrop by a pointer to one of the picture members, so the same Backdrop constant works
 * with each skin. The struct doesn't own its strings; in kPlainSkin they are literals.
 */
#pragma once
#include "older/windows/kit/PanelPlace.h"

// The pictures of the login's scenes and what stands on them, which differ by edition.
struct LoginSkin {
  // placeGround and laterGround go with the same ini section, "Login2", so these members alone let
  // the two backdrops differ, and only when that section gives no picture.
  const char *firstGround, *placeGround, *laterGround;  // where no file names another one
  float butterflyAnchor;                                // both ways
  int startPressed;                                     // frame of the start key
  float startGap;                                       // between the start screen's keys
  bool showsVersion;                                    // on the start screen
  const char* signUp;
  const char *logIn, *cancelLogin;
  const char *placeBox, *choosePlace, *leavePlaces;
  const char *nameBox, *createRole, *leaveNaming;
  float placeBoxY;  // from the middle of the screen
  PanelPlace placeKeys;
  float placeGap;
  PanelPlace namingKeys, nameField;
  engine::Size nameSize;
};

// Designated initialisers must keep the order of the members above. A pointer or number that is
// left out becomes null or zero without an error, so a new member needs its value here too.
inline constexpr LoginSkin kPlainSkin{.firstGround = "longin_bg.png",
                                      .placeGround = "loginbg_2-9.jpg",
                                      .laterGround = "loginbg_2-9.jpg",
                                      .butterflyAnchor = 0.5f,
                                      .startPressed = 2,
                                      .startGap = 20,
                                      .showsVersion = false,
                                      .signUp = "\\spr\\Ui3\\loginui\\startbtn\\log_2_rep.spr",
                                      .logIn = "\\spr\\Ui3\\loginui\\okbtn\\loginui_6_ok.spr",
                                      .cancelLogin = "\\spr\\Ui3\\loginui\\okbtn\\loginui_6_cancel.spr",
                                      .placeBox = "\\spr\\Ui3\\loginui\\longin_9_big_b.spr",
                                      .choosePlace = "\\spr\\Ui3\\loginui\\saverole\\ok_9_btn.spr",
                                      .leavePlaces = "\\spr\\Ui3\\loginui\\saverole\\cancel_9_btn.spr",
                                      .nameBox = "\\Spr\\Ui3\\登入界面\\选存档角色按钮\\登陆界面_9_确定.spr",
                                      .createRole = "\\spr\\Ui3\\loginui\\saverole\\ok_9_btn.spr",
                                      .leaveNaming = "\\spr\\Ui3\\loginui\\saverole\\cancel_9_btn.spr",
                                      .placeBoxY = -50,
                                      .placeKeys = {panelSize::W / 2 + 203, 92},
                                      .placeGap = 7,
                                      .namingKeys = {371, 40},
                                      .nameField = {180, 40},
                                      .nameSize = {112, 24}};
