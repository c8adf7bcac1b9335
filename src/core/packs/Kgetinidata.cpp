/*
 * Turns sprite frames and packed pictures into textures, looking in the picture cache before it
 * decodes anything. Sprites come through m_ImageStore, which supplies the header and raw frames;
 * PNG and JPEG content goes from g_pPakList to the picture cache as it is. Keys have the form
 * "id-frame", but findinidata_one uses the image store's id while the other two methods use
 * g_FileName2Id. A sprite requested through both sprite methods therefore has separate textures.
 */
#include "core/packs/Kgetinidata.h"

#include <string>
#include <string_view>

#include "core/files/Paths.h"
#include "core/packs/KImageStore2.h"
#include "core/packs/KPakList.h"
#include "core/text/Strings.h"

Kgetinidata _getinidata;

namespace {

// A folder whose sprites keep their alpha. Its Chinese name is stored in this wrongly converted form.
constexpr std::string_view kPlainFolder = "\xEF\xBF\xBD\xEF\xBF\xBD\xCF\xB7\xEF\xBF\xBD\xEF\xBF\xBD\xD4\xB4";

std::string keyOf(uint32_t id, int frame) { return engine::textf("%u-%d", id, frame); }

// Matches anywhere in the path, not just at its end, and is case-sensitive.
bool has(const char* path, std::string_view part) {
  return path && std::string_view(path).find(part) != std::string_view::npos;
}

engine::Texture* addFrame(const std::string& key, const SprHeader& header, const SprFrame* frame,
                          uint32_t length, bool limitAlpha) {
  // A missing or undecodable frame gives no pixels and so no texture.
  const auto pixels = decodeSprFrame(header, frame, length, limitAlpha);
  return pixels ? engine::app().pictures.add(key, *pixels) : nullptr;
}

}  // namespace

engine::Texture* Kgetinidata::findinidata_one(const char* path, int frame, int& width, int& height,
                                              int& frames, SPRFRAMSINFO* info, int kind) {
  // The request must be read before the next line resets it, which happens even if the call then
  // fails.
  bool limitAlpha = info && info->blend != 0;
  if (info) info->blend = 0;
  if (!has(path, ".spr")) return nullptr;
  uint32_t id = 0;
  int hint = -1;
  ImageFrame image;
  const SprHeader* header = m_ImageStore.GetImage(path, id, hint, frame, KImageStore2::kSprite, image, kind);
  // From here on image.data is set, as GetImage returns null without a frame.
  if (!header) return nullptr;
  if (info) {
    // For these two header values the folder decides, overriding what the caller asked for. The
    // assignment below builds the whole new value first, so info->option is carried over.
    if (header->blend == 1 || header->blend == 2) limitAlpha = !has(path, kPlainFolder);
    *info = {static_cast<int16_t>(header->frames),
             header->width,
             header->height,
             header->centerX,
             header->centerY,
             image.data->width,
             image.data->height,
             image.data->offsetX,
             image.data->offsetY,
             header->interval,
             0,
             info->option,
             id};
  }
  frames = header->frames;
  const std::string key = keyOf(id, frame);
  // The texture is sought only after GetImage, because the key needs the id computed there, and
  // the sizes come from the frame.
  engine::Texture* texture = engine::app().pictures.texture(key);
  if (!texture) texture = addFrame(key, *header, image.data, image.length, limitAlpha);
  if (!texture) return nullptr;
  width = image.data->width;
  height = image.data->height;
  return texture;
}

engine::Texture* Kgetinidata::findinidata_new(const char* path, int, int& width, int& height, int& frames,
                                              int kind) {
  // Tested before ".spr", so a path containing both is treated as a picture.
  if (has(path, ".png") || has(path, ".jpg")) {
    engine::Texture* texture = getpicPath(path, kind);
    if (!texture) return nullptr;
    width = static_cast<int>(texture->size().width);
    height = static_cast<int>(texture->size().height);
    frames = 1;
    return texture;
  }
  if (!has(path, ".spr")) return nullptr;
  uint32_t id = 0;
  int hint = -1;
  ImageFrame image;
  const SprHeader* header = m_ImageStore.GetImage(path, id, hint, 0, KImageStore2::kSprite, image, kind);
  if (!header) return nullptr;
  frames = header->frames;
  width = header->width;
  height = header->height;
  const engine::Pictures& pictures = engine::app().pictures;
  const uint32_t keyId = g_FileName2Id(path);
  // The first frame stands for the whole sprite: if it is cached, no other frame is checked or
  // decoded.
  if (engine::Texture* first = pictures.texture(keyOf(keyId, 0))) return first;
  for (int frame = 0; frame < header->frames; ++frame) {
    const std::string key = keyOf(keyId, frame);
    if (pictures.texture(key)) continue;
    uint32_t length = 0;
    // `id` and `hint` were filled by GetImage, so the name is not hashed again for each frame.
    const SprFrame* data = m_ImageStore.GetSprFrameData(path, id, hint, frame, length);
    // A frame that yields no texture is skipped. Past this line `data` can't be null, because
    // addFrame would have failed.
    if (!addFrame(key, *header, data, length, false)) continue;
    width = data->width;
    height = data->height;
  }
  // Null if frame 0 could not be decoded, even if later frames were.
  return pictures.texture(keyOf(keyId, 0));
}

engine::Texture* Kgetinidata::getpicPath(const char* path, int kind) {
  if (!path) return nullptr;
  std::string name = path;
  // Lowered before hashing, so spellings that differ only in case share one texture.
  g_StrLower(name.data());
  const std::string key = keyOf(g_FileName2Id(name.c_str()), 0);
  engine::Pictures& pictures = engine::app().pictures;
  if (engine::Texture* texture = pictures.texture(key)) return texture;
  XPackElemFileRef ref;
  if (!g_pPakList || !g_pPakList->pGetFilePath(name.c_str(), ref, kind)) return nullptr;
  const auto content = g_pPakList->ReadElemFile(ref);
  return content ? pictures.add(key, *content) : nullptr;
}
