/*
 * Caches textures, atlas pieces, frames and animations by text key, and loads what is missing on
 * demand. picture tries frame first, which may read a sheet through addAtlas, and then the file
 * itself through load and add. Textures are held strongly until dropUnused finds that nobody else
 * has them; frames are only watched, and are made again when their last user is gone. Atlas pieces
 * stay, so a dropped sheet can be loaded again from its key.
 */
#include <unordered_map>
#include <unordered_set>

#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/picture/Atlas.h"
#include "engine/picture/Graphics.h"
#include "engine/picture/Picture.h"
#include "engine/system/Files.h"

namespace engine {

struct Pictures::Inside {
  struct Piece {
    Atlas::Piece shape;
    std::string sheet;      // the key of its texture, for reloading it after it was dropped
    WeakPtr<Frame> living;  // shared by all users while any of them holds it
  };
  std::unordered_map<std::string, RefPtr<Texture>> textures;
  std::unordered_map<std::string, Piece> pieces;
  std::unordered_map<std::string, WeakPtr<Frame>> wholes;  // whole-texture frames, shared in the same way
  std::unordered_map<std::string, RefPtr<Animation>> animations;
  std::unordered_set<std::string> atlases;  // loaded ones
  std::unordered_set<std::string> tried;    // sheets guessed from a frame name that weren't found
  std::unordered_set<std::string> reported;

  void report(const std::string& fault, const std::string& name) {
    // insert succeeds once for a name, so a name is logged once, whatever faults follow.
    if (reported.insert(name).second) logLine(LogLevel::Info, "engine", fault + ": " + name);
  }
};

Pictures::Pictures() : m_inside(std::make_unique<Inside>()) {}
Pictures::~Pictures() = default;

Texture* Pictures::texture(const std::string& key) const {
  const auto found = m_inside->textures.find(key);
  return found == m_inside->textures.end() ? nullptr : found->second.get();
}

Texture* Pictures::load(const std::string& file) {
  // Only successes are cached. A missing file is looked for again at each call, though it is
  // reported once.
  if (Texture* known = texture(file)) return known;
  if (file.empty()) return nullptr;
  const auto bytes = app().files.read(file);
  if (!bytes) {
    m_inside->report("no such picture", file);
    return nullptr;
  }
  return add(file, Bytes(*bytes));
}

Texture* Pictures::add(const std::string& key, Bytes encoded) {
  if (Texture* known = texture(key)) return known;
  // When the backend needs no pixels, the size in a PNG header is enough and decoding is skipped.
  // Other formats are decoded even then, as the size is read only from PNG here.
  const auto size = app().graphics.needsPixels() ? std::nullopt : readPngSize(encoded);
  auto pixels = size ? std::nullopt : decodePicture(encoded);
  Texture* made = size ? Texture::empty(*size) : pixels ? Texture::create(std::move(*pixels)) : nullptr;
  if (made) {
    m_inside->textures[key] = made;
  } else {
    m_inside->report("not a readable picture", key);
  }
  return made;
}

Texture* Pictures::add(const std::string& key, const Pixels& pixels) {
  // A key in use keeps its texture, and the new pixels are ignored.
  if (Texture* known = texture(key)) return known;
  Texture* made = Texture::create(pixels);
  if (made) m_inside->textures[key] = made;
  return made;
}

bool Pictures::loadAtlas(const std::string& plist) {
  if (m_inside->atlases.contains(plist)) return true;
  const auto bytes = app().files.read(plist);
  if (!bytes) m_inside->report("no such sheet", plist);
  return bytes && addAtlas(plist, *bytes);
}

bool Pictures::addAtlas(const std::string& plist, Bytes list) {
  const auto atlas = readAtlas(list);
  if (!atlas) {
    m_inside->report("not a readable sheet", plist);
    return false;
  }
  const size_t slash = plist.find_last_of("/\\"), dot = plist.find_last_of('.');
  // A dot counts only after the last slash. Without a picture name in the list, "UI/x.plist" leads
  // to "UI/x.png" and "v1.2/x" to "v1.2/x.png"; a named picture is looked for in the list's own
  // folder.
  const bool dotted = dot != std::string::npos && (slash == std::string::npos || dot > slash);
  const std::string folder = slash == std::string::npos ? "" : plist.substr(0, slash + 1);
  const std::string sheet = atlas->picture.empty() ? plist.substr(0, dotted ? dot : plist.size()) + ".png"
                                                   : folder + atlas->picture;
  // Nothing is registered before the texture is there, so a failed sheet leaves no pieces and
  // loadAtlas can try it again.
  if (!load(sheet)) return false;
  // The first sheet to bring a name keeps it: try_emplace leaves an existing piece and its living
  // frame alone.
  for (const auto& piece : atlas->pieces) m_inside->pieces.try_emplace(piece.name, piece, sheet, nullptr);
  m_inside->atlases.insert(plist);
  return true;
}

Frame* Pictures::frame(const std::string& name) {
  auto& pieces = m_inside->pieces;
  auto found = pieces.find(name);
  if (found == pieces.end()) {
    const size_t slash = name.find_last_of("/\\");
    if (slash == std::string::npos) return nullptr;
    const std::string sheet = name.substr(0, slash) + ".plist";
    // A sheet that is loaded but lacks the name, or that failed before, isn't read again.
    // Otherwise each lookup of a plain file would cost a read.
    if (m_inside->atlases.contains(sheet) || m_inside->tried.contains(sheet)) return nullptr;
    const auto list = app().files.read(sheet);  // a guess: most folders have none
    if (!list || !addAtlas(sheet, *list)) m_inside->tried.insert(sheet);
    found = pieces.find(name);
    if (found == pieces.end()) return nullptr;
  }
  auto& piece = found->second;
  // Users share one frame while it lives.
  if (Frame* living = piece.living) return living;
  const auto& shape = piece.shape;
  // Loads the sheet again if it was dropped. If that fails, create returns null and the next call
  // tries again.
  Frame* made = Frame::create(load(piece.sheet), shape.pixels, shape.offset, shape.whole, shape.turned);
  piece.living = made;
  return made;
}

Frame* Pictures::picture(const std::string& name) {
  if (name.empty()) return nullptr;
  if (Frame* known = frame(name)) return known;
  Texture* const texture = load(name);
  if (!texture) return nullptr;
  // The entry is made only after the texture has loaded, so missing files leave none behind.
  WeakPtr<Frame>& whole = m_inside->wholes[name];
  if (!whole) whole = Frame::create(texture);
  return whole;
}

Animation* Pictures::animation(const std::string& key) const {
  const auto found = m_inside->animations.find(key);
  return found == m_inside->animations.end() ? nullptr : found->second.get();
}

void Pictures::add(const std::string& key, Animation* animation) {
  if (animation) m_inside->animations[key] = animation;
}

void Pictures::dropAnimation(const std::string& key) { m_inside->animations.erase(key); }

// Runs at the start of the next frame, when the objects created in this frame have their owners.
void Pictures::dropUnused() {
  app().later([] {
    // Reached through the app when the task runs, not captured earlier.
    Inside& inside = *app().pictures.m_inside;
    // Gives sheets that weren't found another chance.
    inside.tried.clear();
    std::erase_if(inside.wholes, [](const auto& entry) { return !entry.second; });
    for (auto entry = inside.textures.begin(); entry != inside.textures.end();) {
      // Finds out whether the cache is the last owner: it watches the texture weakly, lets go of
      // its own reference and takes the texture back if it survived. The weak pointer must be made
      // first, or there would be nothing to take it back from. A living frame holds its texture
      // and so keeps it here.
      const WeakPtr<Texture> watched = entry->second;
      entry->second = nullptr;
      entry->second = watched.get();  // null: it had no other owner
      entry = entry->second ? std::next(entry) : inside.textures.erase(entry);
    }
  });
}

}  // namespace engine
