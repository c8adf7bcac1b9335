/*
 * Lets the player choose series, sex and name, asks the game server to create the character and
 * then waits to enter the game. m_state guides the course: Choosing accepts input, Creating waits
 * for the reply to CreateRole(), and Entering leaves the messages to HandOverScene. A refusal
 * leads back to Choosing. The choices sit in m_series, m_isWoman and m_name; the same values fill
 * the request and, after success, the new entry in the role list.
 */
#include "older/windows/login/KuiNewPlayer.h"

#include "older/windows/login/ClientChoices.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kSeriesBox[] = "\\ui\\picFaction\\bg.spr";
constexpr char kOtherKey[] = "\\spr\\Ui3\\loginui\\saverole\\cancel_9_btn.spr";
constexpr int kSeriesCount = 5, kMostRoles = 3;
constexpr size_t kShortest = 6, kLongest = 24;  // bytes of a name
constexpr Vec2 kPicture{-300, -100};
constexpr Size kArea{200, 420};

// The files count from 1: series 0 has btn_1.spr.
std::string seriesSprite(int series) { return textf("\\ui\\picFaction\\btn_%d.spr", series + 1); }

}  // namespace

Scene* KuiNewPlayer::scene() { return sceneOf<KuiNewPlayer>(); }

bool KuiNewPlayer::init() {
  if (!LoginScene::init(kLater)) return false;
  const std::string frame = sprFrame(skin().nameBox, 0);
  // An empty sprite stands in for a missing picture, so that the field and the keys still have a
  // parent.
  Sprite* const box = frame.empty() ? Sprite::create() : Sprite::create(frame);
  box->setAnchor({0, 0});
  add(box, {(size().width - box->size().width) / 2, 0}, 1);
  m_confirm = makeKey(skin().createRole, "confirm", [this] { mainEnterCallback(); });
  addMenu(*box, {m_confirm.get(), makeKey(skin().leaveNaming, "cancel", [this] { mExit(); })},
          skin().namingKeys.on(box->size()), false, 7);

  EditBox* const field = EditBox::create(skin().nameSize);
  const TextStyle letters{.size = 16, .font = _language_FontPath};
  field->setStyle(letters);
  field->setPlaceholder(coreText("G_TEXT_ROLE_NAME"), letters);
  field->setMaxLength(kLongest);
  field->whenConfirmed([this] { mainEnterCallback(); });
  field->setName("role name");
  m_field = box->add(field, skin().nameField.on(box->size()), 2);
  m_cursorField = m_field;
  field->beginEditing();

  addSeries(*box);
  addPerson(false, -320);
  addPerson(true, 120);
  // Needs the keys that addSeries() has collected.
  markSeries();
  return true;
}

void KuiNewPlayer::addSeries(Node& box) {
  const Size size = box.size();
  float height = 440;  // without a picture, the keys stand as above one of this height
  if (const std::string frame = sprFrame(kSeriesBox, 0); !frame.empty()) {
    Sprite* const ground = Sprite::create(frame);
    height = ground->size().height;
    // The picture's position is 11 above that of the keys: 50 against 39.
    box.add(ground, {size.width / 2, size.height / 2 + height / 2 + 50}, 1);
  }
  // A key's index in m_seriesKeys is its series; markSeries() relies on this.
  for (int series = 0; series < kSeriesCount; ++series) m_seriesKeys.push_back(makeSeriesKey(series));
  addMenu(box, m_seriesKeys, {size.width / 2, size.height / 2 + height / 2 + 39}, true, 31);
}

// Without a picture of its own, with its name.
Button* KuiNewPlayer::makeSeriesKey(int series) {
  const std::string name = textf("element %d", series);
  const auto choose = [this, series] { mSellistCallBack(series); };
  // Three attempts: the series' own picture, a common one, and at last a plain button of 100 by
  // 30. In the latter two cases markSeries() writes the name on the key.
  if (Button* const key = makeKey(seriesSprite(series), name, choose)) return key;
  Button* key = makeKey(kOtherKey, name, choose);
  if (!key) {
    key = Button::create();
    key->setName(name);
    key->setSize({100, 30});
    key->whenClicked(choose);
  }
  return key;
}

void KuiNewPlayer::addPerson(bool isWoman, float x) {
  Person& person = m_people[isWoman];
  Node* const area = make<Node>();
  area->setSize(kArea);
  // The vertical offset is 70 - 420 / 2 = -140 from the middle of the scene.
  person.area = add(area, middle() + Vec2{x, 70 - kArea.height / 2});
  person.picture = KuiShowSprite::create(GetRoleImageName(isWoman, m_series, isWoman ? 2 : 0), {}, {},
                                         {.refreshesClock = true});
  area->add(person.picture.get(), kPicture);
  area->listen({.began = [this, isWoman](const Touch& touch) {
    const Person& touched = m_people[isWoman];
    // A touch counts only inside the area and while the figure is visible.
    if (!touched.area->covers(touch.at) || !touched.picture->isVisible()) return false;
    chooseSex(isWoman);
    return true;
  }});
}

// ---- Choosing

void KuiNewPlayer::showSexes(bool man, bool woman) {
  m_people[0].picture->setVisible(man);
  m_people[1].picture->setVisible(woman);
}

// Starts picture 1 for the chosen figure and picture 2 for the other. When the chosen one has
// ended, its callback changes it to picture 0. The position is set anew each time because
// spaceBelow() depends on sex and series: a space of 20 moves the figure from -100 to -120.
void KuiNewPlayer::chooseSex(bool isWoman) {
  m_isWoman = isWoman;
  for (const bool sex : {false, true}) {
    KuiShowSprite& picture = *m_people[sex].picture;
    picture.setPosition(kPicture - Vec2{0, spaceBelow(sex, m_series)});
    picture.callAtEnd(sex == isWoman);
    // m_series is read when the callback runs, not now, so the figure follows a series chosen in
    // the meantime.
    picture.setcoloseButton(
        [this, sex](Node*) { m_people[sex].picture->upSpriteData(GetRoleImageName(sex, m_series, 0)); });
    picture.upSpriteData(GetRoleImageName(sex, m_series, sex == isWoman ? 1 : 2));
  }
  if (m_field) m_field->beginEditing();  // the press has ended it
}

void KuiNewPlayer::mSellistCallBack(int series) {
  m_series = series;
  markSeries();
  // The sex stays as it was, but both figures must change to the new series.
  chooseSex(m_isWoman);
}

void KuiNewPlayer::markSeries() {
  for (size_t i = 0; i < m_seriesKeys.size(); ++i) {
    const int series = static_cast<int>(i);
    const std::string sprite = seriesSprite(series), chosen = sprFrame(sprite, 1);
    // Frame 0 is the plain key, frame 1 the chosen one. A key whose series has no frame 0 shows
    // its name, yellow if chosen.
    if (const std::string plain = sprFrame(sprite, 0); !plain.empty())
      m_seriesKeys[i]->setPictures(series == m_series ? chosen : plain, chosen);
    else
      m_seriesKeys[i]->setTitle(seriesText(series), {.size = 16,
                                                     .color = series == m_series ? kYellow : kWhite,
                                                     .outline = 1,
                                                     .font = _language_FontPath});
  }
}

Animation* KuiNewPlayer::creatSpranimation(int picture) const {
  // Series 2, a woman and picture 0 give "2_1_0".
  const std::string key = textf("%d_%d_%d", m_series, m_isWoman, picture);
  if (Animation* const known = app().pictures.animation(key)) return known;
  constexpr float kSecondsPerFrame = 0.1f;
  Animation* const figure = sprAnimation(GetRoleImageName(m_isWoman, m_series, picture), kSecondsPerFrame);
  // A missing figure is not cached, so the next call looks for it again.
  if (figure) app().pictures.add(key, figure);
  return figure;
}

// Counts byte pairs in two ranges. Their second bytes don't overlap, so one position counts once
// at most. As the loop moves on by one byte, pairs may overlap: A4 A4 40 counts 2, for A4 A4 and
// for A4 40. Fewer than two bytes give 0.
int KuiNewPlayer::_GetBig5Count(std::string_view text) {
  const auto lies = [](char byte, int first, int last) {
    // char may be signed, which would make bytes from 0x80 up negative.
    const int value = static_cast<uint8_t>(byte);
    return value >= first && value <= last;
  };
  int count = 0;
  for (size_t i = 0; i + 1 < text.size(); ++i) {  // each byte is tried as the first of a letter
    if (lies(text[i], 0x81, 0xFE) && lies(text[i + 1], 0x40, 0x7E)) ++count;
    if (lies(text[i], 0xA4, 0xA9) && lies(text[i + 1], 0xA1, 0xFE)) ++count;
  }
  return count;
}

std::string KuiNewPlayer::typedName() const { return m_field ? m_field->text() : ""; }

std::string KuiNewPlayer::checkedName() {
  std::string name = typedName();
  if (name.empty()) return sayKey("G_NEW_PLAYER_NULL_STRING"), "";
  if (name.size() < kShortest || name.size() > kLongest) return sayKey("G_NEW_PLAYER_INVALID_MIN"), "";
  // Bytes from 0x80 up pass, so letters outside ASCII are possible. Digits and spaces are refused:
  // "Hero12" is long enough with its 6 bytes but fails here.
  const bool isGood = std::ranges::all_of(name, [](unsigned char c) { return c >= 0x80 || std::isalpha(c); });
  if (!isGood) return sayKey("G_NEW_PLAYER_INVALID_STRING"), "";
  return name;
}

// ---- Creating

void KuiNewPlayer::mainEnterCallback() {
  if (m_state != Choosing) return sayAgain();
  if (!nAcclient) return;
  m_name = checkedName();
  // The key is disabled only if the request has gone out; a refusal by the server enables it
  // again.
  if (!m_name.empty() && CreateRole() && m_confirm) m_confirm->setEnabled(false);
}

bool KuiNewPlayer::CreateRole() {
  // The name must be shorter than the field in RoleEntry, which leaves a byte for the terminator.
  // The limit on m_nNumRole also keeps the index valid with which the reply is stored.
  if (!m_bIsClientConnecting || !nAcclient || m_ClientChoices.nServer < 1 || m_state != Choosing ||
      m_nNumRole >= kMostRoles || m_series >= kSeriesCount || m_name.empty() ||
      m_name.size() >= sizeof(RoleEntry::name))
    return false;
  // The size grows with the name: 6 bytes give 11. The terminator is sent as well.
  const NewRole request{.size = static_cast<uint32_t>(m_name.size() + 5),
                        .region = m_ClientChoices.nServer,
                        .isWoman = m_isWoman,
                        .series = static_cast<uint8_t>(m_series),
                        .homeCity = static_cast<uint16_t>(nNativePlaceId)};
  const std::string bytes = olderBytes(request, m_name + '\0');
  if (!nAcclient->SendPackToServer(bytes.data(), bytes.size())) return false;
  setRawText(m_ClientChoices.szRoleName, m_name);
  // Only after sending has succeeded; until then the state is still Choosing and the player can
  // press again.
  waitFor(Creating);
  say("Đang tạo nhân vật...");
  return true;
}

void KuiNewPlayer::AcceptNetMsg(const Message& message) {
  // While the reply is awaited, HandOverScene sees no messages; those of another kind are dropped.
  if (m_state == Creating) return ProcessCreateRoleResponse(message);
  const auto* const notice = message.as<GameServerNotice>();
  const bool mayEnter = notice && ToClient{message.command()} == GameServerNotice::kId && notice->assigned;
  if (mayEnter && !isthisVer) return onBack("G_TEXT_WRONG_VERSION");
  HandOverScene::AcceptNetMsg(message);
}

void KuiNewPlayer::ProcessCreateRoleResponse(const Message& message) {
  const auto* const reply = message.as<RoleCreated>();
  if (!reply || ToClient{message.command()} != RoleCreated::kId) return;
  if (!reply->succeeded) {  // another name may be free
    waitFor(Choosing);
    if (m_confirm) m_confirm->setEnabled(true);
    return sayKey("G_NEW_PLAYER_CREATE_FAIL");
  }
  // The count before the increment is the new entry's index: with one character present, the new
  // one goes to index 1 and the count becomes 2.
  KRoleRecord& created = m_RoleList[m_nNumRole];
  created = {.isWoman = m_isWoman, .series = static_cast<uint8_t>(m_series), .nLevel = 1};
  setRawText(created.szName, m_name);
  olderLogin::rememberRole(m_nNumRole++);
  m_isNewRole = true;
  // From here on AcceptNetMsg() hands messages to HandOverScene again.
  waitFor(Entering);
  say("Tạo nhân vật thành công, đang vào game!");
}

// ---- The end

void KuiNewPlayer::onBack(const char* key) {
  isthisVer = false;
  m_state = Entered;
  toStart(key);
}

void KuiNewPlayer::mExit() {
  nPlaceId = nNativePlaceId = -1;
  // Once a request is under way the character list is no longer offered; leaving then goes back to
  // the start.
  if (m_state == Choosing) return open(characters());
  onBack("");
}
