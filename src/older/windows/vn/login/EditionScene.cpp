/*
 * Supplies the start scene, the character scene and the look that EditionScene gives to the login
 * scenes built on it. The functions are defined here because the scenes they open derive from that
 * template: its header could not include theirs without a circle.
 */
#include "older/windows/vn/login/EditionScene.h"

#include "older/windows/vn/login/Klogin_f_VN.h"
#include "older/windows/vn/login/KuiSelPlayerVN.h"

Scene* editionStartScene() { return Klogin_f_VN::scene(); }
Scene* editionCharacters() { return KuiSelPlayerVN::scene(); }

// The extern declaration in the header makes this visible to other files, since a const at this
// level is otherwise private to its own. The fields must be named in the order in which LoginSkin
// declares them.
const LoginSkin kEditionSkin{.firstGround = "login_bg.png",
                             .placeGround = "login_bg.png",
                             .laterGround = "login_bg1.png",
                             .butterflyAnchor = 0,
                             .startPressed = 1,
                             .startGap = 10,
                             .showsVersion = true,
                             .signUp = "\\ui\\btn_start\\btn_signup.spr",
                             .logIn = "\\ui\\login\\btn_login.spr",
                             .cancelLogin = "\\ui\\login\\btn_logout.spr",
                             .placeBox = "\\ui\\selnative\\nativebox.spr",
                             .choosePlace = "\\ui\\common\\btn_confirm_1.spr",
                             .leavePlaces = "\\ui\\common\\btn_cancel_1.spr",
                             .nameBox = "\\ui\\newplayer\\newplayerbox.spr",
                             .createRole = "\\ui\\newplayer\\btn_confirm.spr",
                             .leaveNaming = "\\ui\\newplayer\\btn_cancel.spr",
                             .placeBoxY = 10,
                             .placeKeys = {panelSize::W / 2 + 205, 91},
                             .placeGap = 6,
                             .namingKeys = {446, 34},
                             .nameField = {300, 36},
                             .nameSize = {130, 20}};
