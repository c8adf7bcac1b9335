/*
 * Builds up to three pictures and two groups of clouds from the numbered sections of the settings,
 * and draws those whose area contains the focus. Pictures have a fixed place on the map. Clouds
 * are strewn at random over the visible size and drift by one to the left with each painting, so
 * painting them changes their state, while painting the pictures doesn't.
 */
#include "older/world/map/SceneBackground.h"

#include <algorithm>
#include <string>

#include "core/Random.h"
#include "core/packs/KImageStore2.h"
#include "core/settings/KIniFile.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/GameLayer.h"

namespace {

constexpr size_t kMostPictures = 3, kMostClouds = 6;
enum Type { kPicture = 1, kUpperClouds = 2, kLowerClouds = 3 };

int number(const KIniFile& settings, const char* section, const char* key) {
  int value = 0;
  settings.GetInteger(section, key, 0, &value);
  return value;
}

SharedText picture(const KIniFile& settings, const char* section, const char* key) {
  const char* const name = settings.FindValue(section, key);
  return name ? name : "";
}

// The lower limit keeps negative sizes from the cast to an unsigned number, which is undefined for
// them.
int randomUpTo(float size) {
  return static_cast<int>(g_Random(static_cast<uint32_t>(std::max(0.0F, size + 1))));
}

void draw(const KRUImage& image) {
  gameLayer().getIniDataForGame(1, &image, DrawKind::Images, true, 0, 0, 0);
}

}  // namespace

// The limits themselves are outside: with left 3 and right 6, only the columns 4 and 5 pass.
bool SceneBackground::Area::contains(map::Region focus) const {
  return (left == 0 || left < focus.column) && (right == 0 || focus.column < right) &&
         (top == 0 || top < focus.row) && (bottom == 0 || focus.row < bottom);
}

SceneBackground::Area SceneBackground::areaOf(const KIniFile& settings, const char* section) {
  return {number(settings, section, "AreaLeft"), number(settings, section, "AreaTop"),
          number(settings, section, "AreaRight"), number(settings, section, "AreaBottom")};
}

void SceneBackground::add(Clouds& clouds, const KIniFile& settings, const char* section) {
  clouds.area = areaOf(settings, section);
  // The group is filled up to six, so a second section of the same type adds no clouds and only
  // replaces the area.
  while (clouds.images.size() < kMostClouds) {
    KRUImage& cloud = clouds.images.emplace_back();
    cloud.bRenderFlag = KRUImage::kCentered;
    // The new cloud is already counted, hence the minus 1: the keys run from Image0 to Image5.
    cloud.szImage = picture(settings, section, ("Image" + std::to_string(clouds.images.size() - 1)).c_str());
    cloud.oPosition = {randomUpTo(visibleSize.width), randomUpTo(visibleSize.height), 0};
  }
}

SceneBackground::SceneBackground(const KIniFile* settings) {
  const int count = settings ? std::min(number(*settings, "Main", "Count"), 100) : 0;
  for (int i = 0; i < count; ++i) {
    const std::string name = std::to_string(i);
    const char* const section = name.c_str();
    const int type = number(*settings, section, "Type");
    if (type == kUpperClouds) add(m_upper, *settings, section);
    if (type == kLowerClouds) add(m_lower, *settings, section);
    if (type != kPicture || m_pictures.size() >= kMostPictures) continue;
    Picture& added = m_pictures.emplace_back();
    added.area = areaOf(*settings, section);
    added.image.szImage = picture(*settings, section, "Image");
    added.image.oPosition = {number(*settings, section, "PicCenterPointX"),
                             number(*settings, section, "PicCenterPointY"), 0};
    if (!added.image.szImage.text().ends_with(".spr")) added.image.nType = KRUImage::kPicture;
    added.image.nFrame = 0;
  }
}

bool SceneBackground::PaintBackGround(map::Region focus) const {
  bool drew = false;
  for (const Picture& picture : m_pictures) {
    if (!picture.area.contains(focus)) continue;
    // It is placed on the map.
    gameLayer().getIniDataForGame(1, &picture.image, DrawKind::Images, false, 0, 0, 0);
    drew = true;
  }
  return drew;
}

void SceneBackground::paint(Clouds& clouds, map::Region focus) {
  if (!clouds.area.contains(focus)) return;
  const int right = static_cast<int>(visibleSize.width);
  for (KRUImage& cloud : clouds.images) {
    KImageParam size{};
    if (cloud.szImage.empty()) continue;
    // Without its width nobody can tell when a cloud has left the screen, so until that is known
    // it is drawn where it stands.
    if (m_ImageStore.GetImageParam(cloud.szImage.c_str(), KImageStore2::kSprite, &size)) {
      int& x = cloud.oPosition.x;
      // A cloud 200 wide that has reached -200 comes back at the right edge. One beyond that edge,
      // as after the visible size has shrunk, goes to -200 and from there to the edge at the next
      // painting.
      if (x <= -size.width)
        x = right;
      else if (x > right)
        x = -size.width;
      else
        --x;
    }
    draw(cloud);
  }
}
