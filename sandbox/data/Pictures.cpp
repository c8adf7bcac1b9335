// Imports the output of sandbox/pictures: files and sheets unchanged, strips as sprite groups.
#include <algorithm>
#include <climits>
#include <cstring>
#include <functional>
#include <future>
#include <stdexcept>
#include <unordered_map>

#include "core/settings/Json.h"
#include "sandbox/data/GrpWriter.h"
#include "sandbox/data/Makers.h"
#include "sandbox/data/SprWriter.h"
#include "sandbox/data/TextTable.h"

namespace {

namespace fs = std::filesystem;

// The formats for a group: `moving` when its list is animated, `still` otherwise.
struct Storage {
  GrpKind still, moving;
};

engine::Pixels pictureOf(const FileSet& drawn, const std::string& name) {
  const auto file = drawn.find(name);
  auto picture = file == drawn.end() ? std::nullopt : engine::decodePicture(engine::bytesOf(file->second));
  if (!picture) throw std::runtime_error("no picture was drawn as " + name);
  return std::move(*picture);
}

// Copies the box, given as left, top, width and height in pixels, row by row. For the box 10, 2,
// 3, 4 in a strip 100 wide, a row has 12 bytes and the first one comes from (2 * 100 + 10) * 4 =
// 840. The box has to lie inside the strip.
engine::Pixels cut(const engine::Pixels& strip, const rapidjson::Value& box) {
  const size_t left = box[0].GetUint(), top = box[1].GetUint(), row = size_t{4} * box[2].GetUint();
  engine::Pixels part{.width = box[2].GetInt(), .height = box[3].GetInt()};
  part.rgba.resize(row * box[3].GetUint());
  for (size_t y = 0; y < box[3].GetUint(); ++y)
    std::memcpy(&part.rgba[y * row], &strip.rgba[((top + y) * static_cast<size_t>(strip.width) + left) * 4],
                row);
  return part;
}

// Rounding red, green and blue separately to 16 levels turns gray into purple. Of the eight nearest colors,
// this prefers one that is slightly too light or dark to one of another hue.
void roundInHue(engine::Pixels& picture) {
  std::unordered_map<int, std::array<uint8_t, 3>> known;
  for (uint8_t *rgb = picture.rgba.data(), *end = rgb + picture.rgba.size(); rgb != end; rgb += 4) {
    if (rgb[3] == 0) continue;
    // Each color is worked out once; when it is found again, isNew is false and the loop below
    // doesn't run.
    const auto [best, isNew] = known.try_emplace(rgb[0] << 16 | rgb[1] << 8 | rgb[2]);
    for (int corner = 0, least = INT_MAX; isNew && corner < 8; ++corner) {
      std::array<uint8_t, 3> near;
      // The 16 levels are the multiples of 17 from 0 to 255. A bit of `corner` picks the level
      // below or the one above: 100 gives 85 or 102. The cap keeps 255 from going to 272.
      for (size_t i = 0; i < 3; ++i) near[i] = std::min(rgb[i] / 17 + (corner >> i & 1), 15) * 17;
      const int r = near[0] - rgb[0], g = near[1] - rgb[1], b = near[2] - rgb[2];
      // The last two terms punish a shift between the channels. For (94, 93, 94), rounding each
      // channel gives (102, 85, 102) with an error of 192 + 2304 = 2496, while the gray (102, 102,
      // 102) has only 218 and wins.
      const int error = r * r + g * g + b * b + 6 * (r - g) * (r - g) + 3 * (b - g) * (b - g);
      if (error < least) best->second = near;
      least = std::min(least, error);
    }
    std::memcpy(rgb, best->second.data(), 3);
  }
}

// The list is explained in sandbox/pictures/groups.py. Numbers that it leaves out stay empty.
std::vector<uint8_t> groupOf(const FileSet& drawn, const fs::path& listName, Storage storage) {
  rapidjson::Document list;
  if (list.Parse(drawn.at(listName).c_str()).HasParseError())
    throw std::runtime_error("can't read " + listName.string());
  const bool animated = list["animated"].GetBool();
  const GrpKind kind = animated ? storage.moving : storage.still;

  GrpWriter group;
  std::string stripName;
  engine::Pixels strip;
  int next = 0;
  for (const auto& picture : list["pictures"].GetArray()) {
    // Fills up to the picture's number, so numbers must ascend in the list. Stills numbered 0 and
    // 3 get transparent 1x1 frames as 1 and 2; an animated group gets animations without frames
    // there. In an animated list, a further picture with the same number skips the loop and joins
    // the animation already begun.
    for (const int number = picture["frame"].GetInt(); next <= number; ++next) {
      if (animated)
        group.animation(picture["delay"].GetUint());
      else if (next < number)
        group.frame({.width = 1, .height = 1, .rgba = {0, 0, 0, 0}}, kind);
    }
    // Only the last strip is kept decoded, so pictures that share one are best listed together.
    if (stripName != picture["strip"].GetString()) {
      stripName = picture["strip"].GetString();
      strip = pictureOf(drawn, listName.parent_path() / stripName);
      if (kind.format == kRuns4444.format) roundInHue(strip);
    }
    const auto &at = picture["at"], &canvas = picture["canvas"];
    group.frame(cut(strip, picture["box"]), kind,
                {at[0].GetInt(), at[1].GetInt(), canvas[0].GetInt(), canvas[1].GetInt()});
  }
  return group.file();
}

// The strip and its list are explained in sandbox/pictures/older/sprites.py.
std::string spriteOf(const FileSet& drawn, const std::string& listName) {
  rapidjson::Document list;
  if (list.Parse(drawn.at(listName).c_str()).HasParseError())
    throw std::runtime_error("can't read " + listName);
  const auto &size = list["size"], &center = list["center"];
  SprDrawing drawing{.width = size[0].GetInt(),
                     .height = size[1].GetInt(),
                     .centerX = center[0].GetInt(),
                     .centerY = center[1].GetInt(),
                     .directions = list["directions"].GetInt(),
                     .interval = list["interval"].GetInt(),
                     .steps = {}};
  const engine::Pixels strip = pictureOf(drawn, fs::path(listName).replace_extension(".png"));
  for (const auto& frame : list["frames"].GetArray())
    drawing.steps.push_back({cut(strip, frame["box"]), frame["at"][0].GetInt(), frame["at"][1].GetInt()});
  return sprOf(drawing);
}

// Encoding is slow, so each result is kept under a hash of its list, its strips and the encoder's sources.
class EncodingCache {
 public:
  EncodingCache(const fs::path& tables, const fs::path& drawnFolder) {
    // These texts go into every key, so that a change to one of them makes all earlier results
    // unused. groups.txt is among them because it sets the formats in which groups are stored.
    for (const char* source : {"../Pictures.cpp", "../GrpWriter.h", "../SprWriter.cpp", "groups.txt"})
      m_encoder += readFile(tables / source);
    const char* const chosen = std::getenv("PICTURE_CACHE");
    m_folder = fs::path(chosen ? chosen : drawnFolder.string() + ".cache") / "groups";
  }

  std::string group(const FileSet& drawn, const fs::path& listName, Storage storage) const {
    // The list a/1.json owns the strips that begin with a/1_; the underscore keeps out those of
    // a/12.json.
    const std::string strips = (listName.parent_path() / listName.stem()).string() + "_";
    return encoded(drawn, listName, strips, [&] { return asText(groupOf(drawn, listName, storage)); });
  }
  std::string sprite(const FileSet& drawn, const std::string& listName) const {
    const std::string strip = fs::path(listName).replace_extension(".png");
    return encoded(drawn, listName, strip, [&] { return spriteOf(drawn, listName); });
  }

 private:
  std::string encoded(const FileSet& drawn, const std::string& listName, const std::string& strips,
                      const std::function<std::string()>& encode) const {
    const std::hash<std::string> hash;
    std::string key = textf("%zx %zx", hash(m_encoder), hash(drawn.at(listName)));
    // The files are sorted by name, so those with this prefix stand together from lower_bound on.
    for (auto file = drawn.lower_bound(strips); file != drawn.end() && file->first.starts_with(strips);
         ++file)
      key += textf(" %zx", hash(file->second));
    const fs::path cached = m_folder / textf("%zx.encoded", hash(key));
    if (fs::exists(cached)) return readFile(cached);
    std::string bytes = encode();
    writeFile(cached, bytes);
    return bytes;
  }

  std::string m_encoder;
  fs::path m_folder;
};

}  // namespace

void addPictures(DataBundle& bundle, const fs::path& tables, const fs::path& drawnFolder) {
  const FileSet drawn = readFolder(drawnFolder);
  constexpr Storage kSoft{kRuns4444, kTiledRuns4444};
  std::map<std::string, Storage> storages;
  readTable(tables / "groups.txt", [&](Line& line) {
    storages[line.text("name")] = line.choice<Storage>("stored", {{"4444", kSoft},
                                                                  {"5551", {kRuns5551, kTiledRuns5551}},
                                                                  {"dxt1", {kDxt1, kDxt1}},
                                                                  {"dxt3", {kDxt3, kDxt3}}});
  });

  const EncodingCache cache(tables, drawnFolder);
  // Declared after `drawn` and `cache`, which the tasks use by reference: if something throws, the
  // futures are destroyed first, and their destructors wait for the running tasks.
  std::map<std::string, std::future<std::string>> encoded;
  for (const auto& [name, bytes] : drawn) {
    const fs::path path = name;
    const bool isList = path.extension() == ".json";
    if (name.starts_with("groups/") && isList) {
      const std::string folder = path.parent_path().lexically_relative("groups");
      // groups/effects/12.json becomes effects/00012.grp. emplace leaves a storage read from the
      // table as it is and adds the 4444 formats for a folder that the table doesn't name. The
      // task gets its own copy of the storage.
      encoded[textf("%s/%05d.grp", folder.c_str(), std::stoi(path.stem()))] =
          std::async(std::launch::async, &EncodingCache::group, &cache, std::cref(drawn), path,
                     storages.emplace(folder, kSoft).first->second);
    } else if (name.starts_with("sprites/") && isList) {
      rapidjson::Document list;
      list.Parse(bytes.c_str());
      encoded[list["name"].GetString()] =
          std::async(std::launch::async, &EncodingCache::sprite, &cache, std::cref(drawn), name);
    } else if (name.starts_with("older/")) {
      // Cuts off "older" but keeps the slash: older/a/b.spr is added as \a\b.spr.
      std::string packed = name.substr(5);
      std::ranges::replace(packed, '/', '\\');
      bundle.add(packed, bytes);
    } else if (!name.starts_with("groups/") && !name.starts_with("sprites/")) {
      // The strips in groups/ and sprites/ don't get here, since they are only input for the
      // encoders.
      bundle.add(name, bytes);
    }
  }
  // get() waits for a task and rethrows what it threw. The tasks don't touch the bundle; their
  // results are added here, in the order of the names.
  for (auto& [name, file] : encoded) bundle.add(name, file.get());
}
