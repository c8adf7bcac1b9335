/*
 * Turns the path of a sprite into keys of the picture cache, loading its frames from the packs
 * when they aren't there yet. A key is the id of the lowercase path and the frame's number, so the
 * case of a path doesn't matter. Sizes and animations are built on sprFrame, whose empty result
 * marks a missing frame.
 */
#include "older/windows/kit/SprFrame.h"

#include <set>

#include "core/files/Paths.h"
#include "core/packs/Kgetinidata.h"
#include "core/text/Strings.h"

namespace {

void reportMissing(const std::string& path) {
  constexpr size_t kMostReports = 500;  // names come from others' chat lines, too
  static std::set<std::string> reported;
  if (!path.empty() && reported.size() < kMostReports && reported.insert(path).second)
    logLine(LogLevel::Info, "sprites", "no such sprite: " + path);
}

}  // namespace

std::string sprFrame(const std::string& path, int frame) {
  std::string name = path;
  g_StrLower(name.data());
  std::string key = textf("%u-%d", g_FileName2Id(name.c_str()), frame);
  if (app().pictures.texture(key)) return key;
  int width = 0, height = 0, frames = 0;
  // Called for what it puts into the picture cache; the sizes aren't used, and the second look at
  // the cache tells whether the frame exists.
  _getinidata.findinidata_new(name.c_str(), 0, width, height, frames);
  if (app().pictures.texture(key)) return key;
  // A missing later frame is no error: sprAnimation finds the end of a sprite that way.
  if (frame == 0) reportMissing(path);
  return "";
}

Size sprSize(const std::string& path) { return Sprite::create(sprFrame(path, 0))->size(); }

Animation* sprAnimation(const std::string& path, float secondsPerFrame) {
  if (secondsPerFrame <= 0) {
    std::string name = path;
    g_StrLower(name.data());
    int width = 0, height = 0, count = 0;
    SPRFRAMSINFO info{};
    _getinidata.findinidata_one(name.c_str(), 0, width, height, count, &info);
    constexpr float kUsual = 0.1f;  // for sprites that don't say
    // The interval is in milliseconds: 80 gives 0.08 seconds.
    secondsPerFrame = info.interval > 0 ? static_cast<float>(info.interval) / 1000 : kUsual;
  }
  std::vector<RefPtr<Frame>> frames;
  // The number of frames so far is the index of the next one.
  for (std::string key; !(key = sprFrame(path, static_cast<int>(frames.size()))).empty();)
    frames.emplace_back(app().pictures.picture(key));
  return Animation::create(std::move(frames), secondsPerFrame);
}

std::string packPicture(const std::string& path) {
  std::string name = path;
  g_StrLower(name.data());
  return _getinidata.getpicPath(name.c_str()) ? textf("%u-0", g_FileName2Id(name.c_str())) : "";
}
