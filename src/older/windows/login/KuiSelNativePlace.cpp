/*
 * Lets the player choose the city where a new character is born. LoadList() reads the cities from
 * a settings file, addRows() makes a row for each, and choose() marks one and shows its picture.
 * m_city is an index into m_cities, or -1 after a touch beside the rows. Confirming stores the
 * city's id in nNativePlaceId, which KuiNewPlayer later sends with its request.
 */
#include "older/windows/login/KuiSelNativePlace.h"

#include <algorithm>

#include "core/packs/Kgetinidata.h"
#include "core/settings/ListCount.h"
#include "core/text/Strings.h"
#include "core/text/Translate.h"
#include "net/CGameClient.h"
#include "older/windows/login/KuiNewPlayer.h"
#include "older/world/shell/ClientValues.h"

namespace {

constexpr engine::Color3B kChosen{110, 160, 255}, kOther{170, 160, 140};
constexpr float kRowGap = 8, kOverKeys = 120;

}  // namespace

Scene* KuiSelNativePlace::scene() { return sceneOf<KuiSelNativePlace>(); }
Scene* KuiSelNativePlace::nextScene() { return KuiNewPlayer::scene(); }

bool KuiSelNativePlace::init() {
  if (!LoginScene::init(kBirthplace)) return false;
  const std::string frame = sprFrame(skin().placeBox, 0);
  Sprite* const box = frame.empty() ? Sprite::create() : Sprite::create(frame);
  m_box = add(box, middle() + Vec2{0, skin().placeBoxY}, 1);
  addMenu(*box,
          {makeKey(skin().choosePlace, "confirm", [this] { mainEnterCallback(); }),
           makeKey(skin().leavePlaces, "cancel", [this] { mExit(); })},
          skin().placeKeys.on(box->size()), false, skin().placeGap);
  LoadList();
  addRows();
  return true;
}

// ---- The list

void KuiSelNativePlace::LoadList() {
  m_cities.clear();
  KIniFile file;
  if (!file.Load(_clientlanguage == kChinese ? "\\Settings\\NativePlaceList.ini"
                                             : "\\Settings\\NativePlaceList_vn.ini"))
    return;
  const int count = listCount(file, "List", "Count");
  for (int i = 0; i < count; ++i) {
    // The sections are named by number: "0", "1" and so on.
    const std::string section = std::to_string(i);
    const auto text = [&](const char* key) {
      const char* const value = file.FindValue(section.c_str(), key);
      return std::string(value ? value : "");
    };
    City city{.name = text("Name"), .picture = text("Img")};
    int secondId = 0;
    // An entry that lacks one of the four values is skipped, so an index in m_cities can differ
    // from the section's number. RevID must be present, but its value is not kept.
    const bool isWhole = file.GetInteger(section.c_str(), "Id", 0, &city.id) &&
                         file.GetInteger(section.c_str(), "RevID", 0, &secondId) && !city.name.empty() &&
                         !city.picture.empty();
    if (isWhole) m_cities.push_back(std::move(city));
  }
}

// Rows of a long list are lower, so that they end above the two keys.
void KuiSelNativePlace::addRows() {
  const Vec2 corner{m_box->size().width / 2 + 130, 30};
  const float first = m_box->size().height - 100;
  // The distance at which the last row ends 120 above the bottom of the box. With a box 500 high
  // and 11 cities it is (400 + 30 - 120) / 10 = 31, so a row is at most 23 high and the last
  // stands at 30 + 400 - 310 = 120. The divisor is at least 1, for a list of one city or none.
  const float space = (first + corner.y - kOverKeys) / std::max(static_cast<float>(m_cities.size()) - 1, 1.f);
  for (int i = 0; i < static_cast<int>(m_cities.size()); ++i) {
    City& city = m_cities[i];
    Sprite* const row = Sprite::create("ui/textbg.png");
    row->setAnchor({0, 0});
    const Size size{row->size().width, std::min(row->size().height, space - kRowGap)};
    row->setSize(size);
    row->whenTouched([this, i](TouchPhase phase, const Touch&) {
      if (phase == TouchPhase::Began) choose(i);
    });
    Label* const name =
        Label::create(translate(city.name.c_str()), {.size = 14, .outline = 1, .font = _language_FontPath});
    city.title = row->add(name, {size.width / 2, size.height / 2});
    const float y = first - (size.height + kRowGap) * static_cast<float>(i);
    city.row = m_box->add(row, corner + Vec2{5, y}, 2);
  }
  if (!m_cities.empty()) choose(0);
}

void KuiSelNativePlace::choose(int chosen) {
  m_city = chosen;
  for (int i = 0; i < static_cast<int>(m_cities.size()); ++i) {
    m_cities[i].row->setColor(i == chosen ? kChosen : kWhite);
    m_cities[i].title->setColor(i == chosen ? kYellow : kOther);
  }
  if (chosen < 0) return;
  const City& city = m_cities[chosen];
  // A copy, because the path is put into lower case in place.
  std::string path = city.picture;
  g_StrLower(path.data());
  Texture* const texture = _getinidata.getpicPath(path.c_str());
  // Without a texture the picture shown before stays; the choice itself is already made.
  if (!texture) return;
  if (m_picture) m_picture->removeFromParent();
  m_picture = Sprite::create(texture);
  m_picture->setAnchor({0, 0});
  m_box->add(m_picture.get(), {8, 113}, 2);
}

// ---- Going on

void KuiSelNativePlace::mainEnterCallback() {
  if (!nAcclient) return;
  if (m_city < 0) return sayKey(noneChosen());
  // With an empty list m_city is still 0, which this line stops.
  if (m_city >= static_cast<int>(m_cities.size())) return;
  nNativePlaceId = m_cities[m_city].id;
  open(nextScene());
}

void KuiSelNativePlace::mExit() {
  // Leaving forgets the places, so that no earlier choice lingers.
  nPlaceId = nNativePlaceId = -1;
  open(characters());
}
