/*
 * Shows the roles of m_RoleList as pictures with labels and enters the game with one of them, or
 * opens the way to create or delete one. init builds the box, its keys and one touch area per
 * role; a tap runs choose, which sets m_role, and EnterGame and erase later act on that index.
 * Entering and deleting need m_state to be Choosing. The list and its count m_nNumRole are only
 * read here, so they must be filled before the scene opens.
 */
#include "older/windows/login/KuiSelPlayer_new.h"

#include "core/text/Translate.h"
#include "engine/scene/Touches.h"
#include "older/windows/login/ClientChoices.h"
#include "older/windows/login/KuiSelNativePlace.h"
#include "older/windows/login/SecondPassword.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// The pictures, the areas and the places in Look are arrays of three, indexed by role, so
// m_RoleList must not grow beyond that without them.
constexpr int kMostRoles = std::size(m_RoleList);
constexpr int kPays = 1, kHasTime = 0;  // kinds of account
constexpr PanelPlace kAccount{panelSize::W / 2 + 220, 40};
constexpr char kNoRoles[] = "Chưa có nhân vật nào. Hãy tạo nhân vật mới.";

std::string nameOf(int role) { return std::string(rawText(m_RoleList[role].szName)); }

}  // namespace

Scene* KuiSelPlayer_new::scene() { return sceneOf<KuiSelPlayer_new>(); }

// A derived scene can override this to supply other sprites and places. The value is static, so
// the returned reference stays valid.
const KuiSelPlayer_new::Look& KuiSelPlayer_new::look() const {
  static const Look kLook{.box = "\\spr\\ui3\\older\\role_box.spr",
                          .enter = "\\spr\\Ui3\\loginui\\saverole\\ok_9_btn.spr",
                          .create = "\\spr\\Ui3\\loginui\\saverole\\newrole_9_btn.spr",
                          .erase = "\\spr\\Ui3\\loginui\\saverole\\delrole_9_btn.spr",
                          .cancel = "\\spr\\Ui3\\loginui\\saverole\\cancel_9_btn.spr",
                          .keys = {246, 40},
                          .gap = 5,
                          .area = {200, 300},
                          .areaY = -130,
                          .areas = {-320, -100, 120},
                          .picture = {-300, -100},
                          .names = {Vec2{180, 80}, {400, 80}, {630, 80}},
                          .showsAccount = true};
  return kLook;
}

bool KuiSelPlayer_new::init() {
  if (!LoginScene::init(kLater)) return false;
  const std::string frame = sprFrame(look().box, 0);
  // Without a frame name an empty sprite stands in, so m_box still exists as the parent of keys
  // and labels.
  Sprite* const box = frame.empty() ? Sprite::create() : Sprite::create(frame);
  box->setAnchor({0, 0});
  // The anchor is the corner, so half of the width left over centres the box: 800 wide on a screen
  // of 1136, it starts at 168.
  m_box = add(box, {(size().width - box->size().width) / 2, 0}, 1);
  Button* const create = makeKey(look().create, "create role", [this] { mainNewCallback(); });
  // A full list disables the key; mainNewCallback tests the same limit again.
  if (create) create->setEnabled(m_nNumRole < kMostRoles);
  addMenu(*box,
          {makeKey(look().enter, "confirm", [this] { mainEnterCallback(); }), create,
           makeKey(look().erase, "delete role", [this] { mainDelCallback(); }),
           makeKey(look().cancel, "cancel", [this] { mExit(); })},
          look().keys, false, look().gap);
  if (look().showsAccount) showAccount();
  // The count is cut to the length of the array, so a larger m_nNumRole can't index past its end.
  for (int role = 0; role < std::min<int>(m_nNumRole, kMostRoles); ++role) addRole(role);
  if (m_nNumRole == 0)
    add(Label::create(kNoRoles, {.size = 18, .outline = 1, .font = _language_FontPath}), middle(), 1);
  // m_role starts at 0, so the first role is shown as the chosen one, with image 0 instead of the
  // 2 that addRole gave it. The pointer is empty if that role had no picture.
  if (m_pictures[0])
    m_pictures[0]->upSpriteData(GetRoleImageName(m_RoleList[0].isWoman, m_RoleList[0].series, 0));
  return true;
}

// What the account may still play.
void KuiSelPlayer_new::showAccount() {
  constexpr int kHour = 60, kDay = 24 * kHour;                            // in minutes
  // 61 seconds give 1 + 1 = 2 minutes. A negative time gives 0, as its remainder isn't positive
  // either.
  const int left = std::max(m_LeftTime, 0) / 60 + (m_LeftTime % 60 > 0);  // rounded up
  // Stays if the account is of neither kind.
  std::string text = coreText("G_TEXT_ERROR");
  if (m_VipType == kPays) text = coreText("G_SEL_PLAYER_POINT", m_ExtPiont);
  // 1500 minutes split into 1 day, 1 hour and 0 minutes.
  if (m_VipType == kHasTime)
    text = coreText("G_SEL_PLAYER_LEFT_TIME") + " " +
           coreText("Label_Time_d_h_m", left / kDay, left % kDay / kHour, left % kHour);
  Label* const label =
      Label::create(text, {.size = static_cast<float>(__FontSize), .outline = 1, .font = _language_FontPath});
  m_box->add(label, kAccount.on(m_box->size()), 1);
}

void KuiSelPlayer_new::addRole(int role) {
  const KRoleRecord& record = m_RoleList[role];
  const std::string picture = GetRoleImageName(record.isWoman, record.series, 2);
  // Such a role gets no area, picture or label, so other code must test m_pictures before using
  // it.
  if (picture.empty()) return;
  Node* const area = make<Node>();
  area->setSize(look().area);
  m_areas[role] = add(area, middle() + Vec2{look().areas[role], look().areaY});
  m_pictures[role] = KuiShowSprite::create(picture, {}, {}, {.refreshesClock = true});
  area->add(m_pictures[role].get(), look().picture - Vec2{0, spaceBelow(record.isWoman, record.series)});
  area->listen({.began = [this, role](const Touch& touch) {
    // Outside its own area the touch is declined, so that another role's area can take it.
    if (!m_areas[role]->covers(touch.at)) return false;
    choose(role);
    return true;
  }});
  Label* const label =
      Label::create(textf("%s\n%s, cấp %d, %s", translate(record.szName).c_str(),
                          sexText(record.isWoman).c_str(), record.nLevel, seriesText(record.series).c_str()),
                    {.size = 12, .color = kYellow, .outline = 1, .font = _language_FontPath});
  label->setArea({200, 0}, Align::Center);
  m_box->add(label, look().names[role], 1);
}

// ---- Choosing

void KuiSelPlayer_new::mainEnterCallback() {
  // An empty list is reported first, since then there is nothing to enter with whatever the state.
  if (m_nNumRole == 0) return say(kNoRoles);
  if (m_state != Choosing) return sayAgain();
  EnterGame();
}

// A chosen one plays its greeting once and then its own movement.
void KuiSelPlayer_new::choose(int role) {
  // Each picture is set anew: the role chosen before falls back to image 2 and no longer calls at
  // its end, while the new one shows image 1 and its callback then puts in image 0.
  for (int i = 0; i < kMostRoles; ++i) {
    if (!m_pictures[i]) continue;
    const KRoleRecord& record = m_RoleList[i];
    KuiShowSprite& picture = *m_pictures[i];
    picture.callAtEnd(i == role);
    picture.setcoloseButton([this, i](Node*) {
      m_pictures[i]->upSpriteData(GetRoleImageName(m_RoleList[i].isWoman, m_RoleList[i].series, 0));
    });
    picture.upSpriteData(GetRoleImageName(record.isWoman, record.series, i == role ? 1 : 2));
  }
  m_role = role;
  // EnterGame reads m_role, so the choice is stored before this.
  if (app().touches.followsQuickly()) EnterGame();
}

bool KuiSelPlayer_new::EnterGame() {
  // enterWith stands last, so nothing is requested unless the state and the index allow it. The
  // result is true only if the request was made, and only then is the role remembered.
  if (m_state != Choosing || m_role < 0 || m_role >= m_nNumRole || !olderLogin::enterWith(nameOf(m_role)))
    return false;
  waitFor(Entering);
  say("Đang vào game...");
  olderLogin::rememberRole(m_role);
  return true;
}

void KuiSelPlayer_new::mainNewCallback() {
  if (m_nNumRole < kMostRoles) open(KuiSelNativePlace::scene());
}

// ---- Deleting

void KuiSelPlayer_new::mainDelCallback() {
  if (m_nNumRole == 0) return say(kNoRoles);
  if (!nAcclient || m_state != Choosing || m_role >= m_nNumRole) return;
  stopSaying();
  // The prompt shows the translated name, while erase sends the raw one from the list.
  addChild(SecondPassword::create(translate(m_RoleList[m_role].szName),
                                  [this](const std::string& password) { erase(password); }),
           6);
}

// The server sends no answer, but a new list with the next login.
void KuiSelPlayer_new::erase(const std::string& secondPassword) {
  DeleteRole request{};
  setRawText(request.account, olderLogin::GetAccountPassword().name);
  setRawText(request.secondPassword, secondPassword);
  setRawText(request.name, nameOf(m_role));
  const std::string bytes = olderBytes(request);
  // A missing client and a failed send end in the same message.
  const bool sent = nAcclient && nAcclient->SendPackToServer(bytes.data(), bytes.size());
  if (!sent) return sayKey("G_TEXT_CANNOT_CONNECT");
  // m_RoleList is left as it is, so the role stays on the screen; the text tells the player when
  // to expect the change.
  say("Đã gửi yêu cầu xóa " + translate(m_RoleList[m_role].szName) +
      ". Danh sách mới hiện ở lần đăng nhập sau.");
}
