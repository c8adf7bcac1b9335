// Maps that suit the player's level; the server takes him there.
#include <algorithm>

#include "older/windows/guide/KuiCometoMap.h"
#include "older/windows/kit/OlderButton.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

class MapPage : public GuidePage {
 public:
  bool init(Size size, const char* settings) {
    constexpr int kMostBands = 20, kFewBands = 10;
    setSize(size);
    KIniFile file;
    if (!file.Load(settings)) return true;
    // Eight bands if the file names no number; a negative number gives none.
    const int bands = std::clamp(guideNumber(file, "ValueConfig", "lvlCount", 8), 0, kMostBands);
    // Twenty rows at 17 take 340 and ten at 30 take 300, so a long list needs little more height
    // than a short one.
    const float pitch = bands > kFewBands ? 17 : 30;
    for (int band = 1; band <= bands; ++band)
      addBand(file, "recommend_" + std::to_string(band), size.height - 60 - pitch * static_cast<float>(band));
    return true;
  }

 private:
  void addBand(const KIniFile& file, const std::string& section, float y) {
    constexpr int kMaps = 7;
    constexpr float kWidth = 80;
    const Label* const title = write(guideText(file, section, "Text"), {30, y}, 14, kHead);
    // `x` is the left end of the next link, while a link is placed by its middle, hence the half
    // width below.
    float x = 30 + title->size().width + 14;
    // GetInt8 works on eight numbers, of which seven are used. They start at 0, and a 0 is skipped
    // below without leaving a gap, since `x` doesn't move.
    int maps[8] = {};
    file.GetInt8(section.c_str(), "maps", maps);
    for (int i = 0; i < kMaps; ++i) {
      if (maps[i] < 1) continue;
      std::string name = guideText(file, "map_" + std::to_string(maps[i]), "MapName");
      if (name.empty()) name = coreText("Label_NULL");
      Button* const link = OlderButton::create();
      link->setTitle(name, style(12, kGreen));
      // The width follows the name but isn't under 80: a name of 60 gives 80, one of 90 gives 102.
      link->setSize({std::max(kWidth, link->title()->size().width + 12), 17});
      link->setName(name);
      link->whenClicked([map = maps[i]] { movemapCallBack(map); });
      add(link, {x + link->size().width / 2, y}, 1);
      x += link->size().width;
    }
  }

  static void movemapCallBack(int map) {
    constexpr int kToMap = 3;
    ask(request::UseSystemShop{kToMap, map});
  }
};

}  // namespace

GuidePage* makeMapPage(engine::Size size, const char* file) { return make<MapPage>(size, file); }
